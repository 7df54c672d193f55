/*
 * Each frame, sets the position within the parent to half the screen's size, rounded down: 1920 by
 * 1080 gives (960, 540). Center gives (0, 0). Depth is kept.
 */
#include "ui/framework/motion/Anchor.h"

#include "engine/draw/device/Screen.h"

namespace game {

ENUM_TABLE(AnchorPreset, MEMBER(LeftBottom), MEMBER(LeftMiddle), MEMBER(LeftTop), MEMBER(Bottom), MEMBER(Center),
           MEMBER(Top), MEMBER(RightBottom), MEMBER(RightMiddle), MEMBER(RightTop))
CLASS_TABLE(Anchor, FIELD(pivot))

void Anchor::OnFrame() {
    const bool isCentred = pivot == AnchorPreset::Center;
    const int x = isCentred ? 0 : engine::Screen::Width() / 2;
    const int y = isCentred ? 0 : engine::Screen::Height() / 2;
    Owner().SetLocalPosition({static_cast<float>(x), static_cast<float>(y), Owner().LocalPosition().z});
}

} // namespace game
