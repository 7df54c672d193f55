/// Keeps a map that scrolls sideways within bounds, and brings a place on it to the middle. The window and the content
/// have their pivots at their left edges.
#pragma once

#include "engine/canvas/CanvasRect.h"

namespace game {

class WorldMapLimitScroll : public engine::Component {
    ENGINE_CLASS(WorldMapLimitScroll, engine::Component)

public:
    /// For the scroll view's event, which also follows a position that was set by code.
    void OnScroll() { SetLimit(); }

    /// Scrolls to the middle once the window has a width, and never again.
    void InitializeScrollPosition();
    void ScrollToCenter() { content->SetAnchoredPosition(GetCenter()); }
    /// `position` counts from the content's middle.
    void ScrollByItemPosition(engine::Vector2 position);
    engine::Vector2 GetCenter() const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Refresh();
    void SetLeftAndRight();
    void SetLimit();

    engine::Ref<engine::CanvasRect> scrollRect;
    engine::Ref<engine::CanvasRect> content;
    engine::Ref<engine::CanvasRect> inner; // the middle part of the content, which alone may be seen

    bool setLeftAndRight = false;
    bool initializedScrollPosition = false;
    // The content's x at both ends.
    float left = 0.0f;
    float right = 0.0f;
};

} // namespace game
