#include "screens/stage/map/WorldMapLimitScroll.h"

#include "engine/math/Scalar.h"

#include <cmath>

namespace game {

CLASS_TABLE(WorldMapLimitScroll, NEEDED_FIELD(scrollRect), NEEDED_FIELD(content), NEEDED_FIELD(inner), METHOD(OnScroll),
            METHOD(InitializeScrollPosition), METHOD(ScrollToCenter))

void WorldMapLimitScroll::OnEnable() {
    engine::CanvasRect::Of(Owner()).SizeChanged().Add<&Self::Refresh>(this);
    Refresh();
}

void WorldMapLimitScroll::OnDisable() {
    if (engine::CanvasRect* rect = engine::CanvasRect::Find(Owner())) rect->SizeChanged().Remove<&Self::Refresh>(this);
}

void WorldMapLimitScroll::Refresh() {
    InitializeScrollPosition();
    SetLimit();
}

void WorldMapLimitScroll::InitializeScrollPosition() {
    SetLeftAndRight();
    if (setLeftAndRight && !std::exchange(initializedScrollPosition, true)) ScrollToCenter();
}

void WorldMapLimitScroll::SetLeftAndRight() {
    setLeftAndRight = !engine::Approximately(scrollRect->Width(), 0.0f);
    if (!setLeftAndRight) return;
    left = (inner->Width() - content->Width()) / 2;
    right = scrollRect->Width() - content->Width() - left;
}

void WorldMapLimitScroll::SetLimit() {
    engine::Vector3 localPosition = content->Owner().LocalPosition();
    if (!setLeftAndRight || (localPosition.x >= right && localPosition.x <= left)) return;
    // In a window that is wider than the map the bounds cross, and the map would jump between them at every event.
    localPosition.x = right > left ? (left + right) / 2 : engine::Clamp(localPosition.x, right, left);
    content->Owner().SetLocalPosition(localPosition);
}

engine::Vector2 WorldMapLimitScroll::GetCenter() const {
    return {std::nearbyint(scrollRect->Width() - content->Width()) / 2, 0.0f};
}

void WorldMapLimitScroll::ScrollByItemPosition(engine::Vector2 position) {
    content->SetAnchoredPosition(GetCenter() - engine::Vector2{position.x, 0.0f});
}

} // namespace game
