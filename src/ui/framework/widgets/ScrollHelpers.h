/// Small helpers around scroll views and layouts.
#pragma once

#include "core/ComponentEx.h"
#include "engine/canvas/CanvasRect.h"

namespace engine {
class LayoutGroup;
class ScrollView;
} // namespace engine

namespace game {

/// Keeps the objects that a scroll view's content was made with, to take some out.
class ScrollViewContent : public ComponentEx {
    ENGINE_CLASS(ScrollViewContent, ComponentEx)

public:
    const std::vector<engine::Ref<engine::GameObject>>& listItem() const { return listItems; }
    /// False for what isn't listed.
    bool RemoveItem(const engine::Ref<engine::GameObject>& item);
    bool RemoveItem(int index);
    void RemoveAll();

protected:
    void OnFirstFrame() override;

private:
    std::vector<engine::Ref<engine::GameObject>> listItems;
};

/// Gives a scroll view another elasticity while it rests.
class ScrollRectBallaster : public engine::Component {
    ENGINE_CLASS(ScrollRectBallaster, engine::Component)

public:
    void OnValueChanged(engine::Vector2 position);

protected:
    void OnCreate() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    float ballastElasticity = 0.4f;
    float thresholds = 0.001f;

    engine::Ref<engine::ScrollView> m_scrollBase;
    bool m_onUpdateScroll = false; // since the last late step
    float m_reserveElasticity = 0.0f;
};

/// Gives a frame the size that the layout inside it would like to have.
class LayoutGroupContentSizeFitter : public engine::Component {
    ENGINE_CLASS(LayoutGroupContentSizeFitter, engine::Component)

public:
    void Fit();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    float preferredContentValue() const;

    engine::Ref<engine::LayoutGroup> layout;
    engine::Ref<engine::CanvasRect> layoutTransform;
    engine::Ref<engine::CanvasRect> rootTransform; // an outer frame that grows along
    engine::Ref<engine::GameObject> blocker;       // shows while the content is smaller than at first
    engine::Axis axis = engine::Axis::Horizontal;

    float m_maxValue = 0.0f;       // the frame's size at first
    float m_firstRootValue = 0.0f; // what the outer frame has around it
    float m_savedPreferredContentValue = 0.0f;
};

} // namespace game
