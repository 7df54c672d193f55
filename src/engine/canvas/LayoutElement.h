/// What a single object says to layouts, or does with its own size.
#pragma once

#include "engine/canvas/Layout.h"

namespace engine {

/// Sizes that stand over what the object's other components ask for.
class LayoutElement : public Component, public LayoutSource {
    ENGINE_CLASS(LayoutElement, Component)

public:
    LayoutSize GetLayoutSize(Axis axis) const override;
    void SetLayoutSize(Axis axis, const LayoutSize& size);
    void SetMinimum(Axis axis, float length);
    void SetPreferred(Axis axis, float length);

    int LayoutPriority() const override { return m_priority; }
    /// The layout around it passes it over.
    bool IgnoresLayout() const { return m_ignoreLayout; }
    void SetIgnoresLayout(bool ignores);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void MarkChanged();

    bool m_ignoreLayout = false;
    float m_minimumWidth = -1.0f;
    float m_minimumHeight = -1.0f;
    float m_preferredWidth = -1.0f;
    float m_preferredHeight = -1.0f;
    float m_flexibleWidth = -1.0f;
    float m_flexibleHeight = -1.0f;
    int m_priority = 1;
};

enum class FitMode { Off, Minimum, Preferred };
ENGINE_ENUM(FitMode)

/// Gives its object the size that its content asks for.
class ContentSizeFitter : public Component {
    ENGINE_CLASS(ContentSizeFitter, Component)

public:
    FitMode Fit(Axis axis) const { return axis == Axis::Horizontal ? m_horizontalFit : m_verticalFit; }
    void SetFit(Axis axis, FitMode mode);

protected:
    void OnEnable() override;

private:
    friend class LayoutPass;
    void Apply(Axis axis);

    FitMode m_horizontalFit = FitMode::Off;
    FitMode m_verticalFit = FitMode::Off;
};

enum class AspectMode {
    Off,
    WidthFromHeight,
    HeightFromWidth,
    FitInParent, ///< As large as the parent has room for.
    CoverParent, ///< As small as leaves none of the parent free.
};
ENGINE_ENUM(AspectMode)

/// Keeps width by height at one ratio.
class AspectFitter : public Component {
    ENGINE_CLASS(AspectFitter, Component)

public:
    AspectMode Mode() const { return m_mode; }
    void SetMode(AspectMode mode);
    float Aspect() const { return m_aspect; }
    void SetAspect(float aspect);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    friend class LayoutPass;
    void Apply();

    AspectMode m_mode = AspectMode::Off;
    float m_aspect = 1.0f;
};

} // namespace engine
