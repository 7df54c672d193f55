/// A balloon with a title and a description beside the thing that it explains. There is one at a time.
///
///     ToolTip::Show(icon, title, description);      // on press
///     ToolTip::CloseToolTip();                      // on release
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;

class ToolTip : public ViewControllerInAlert {
    ENGINE_CLASS(ToolTip, ViewControllerInAlert)

public:
    using TargetRef = engine::Ref<engine::CanvasRect>;
    static constexpr const char* NAME = "NewToolTip";
    static constexpr float WIDTH = 432.0f;

    /// Without a pivot it opens towards the middle of the screen. (0, 0) stands at the target's upper right, (1, 0) at
    /// its upper left.
    static engine::Ref<ToolTip> Show(const TargetRef& targetObject, std::string_view title,
                                     std::string_view description, std::optional<engine::Vector2> pivot = {},
                                     float width = WIDTH);
    /// Loads its template over frames.
    static engine::Routine ShowAsync(TargetRef targetObject, std::string title, std::string description);
    static engine::Vector2 GetAutoPivot(const TargetRef& target);
    /// False when none is open.
    static bool CloseToolTip();

    virtual void Open(const TargetRef& targetObject, std::string_view title, std::string_view description,
                      engine::Vector2 pivot, float width = WIDTH);
    using ViewController::Open;
    using ViewController::Show;

    void SetTargetObject(const TargetRef& targetObject);
    void SetDescription(std::string_view text);
    /// For buttons.
    void CloseStatic() { CloseToolTip(); }

protected:
    void OnFrame() override;

private:
    /// False when the target is gone.
    bool SetTargetPosition();

    engine::Ref<LocalizeText> title;
    engine::Ref<LocalizeText> description;

    TargetRef m_targetTransform;
};

} // namespace game
