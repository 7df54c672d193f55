/// Keeps its object half a screen away from its parent's middle, or in the middle itself.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/objects/GameObject.h"

namespace game {

enum class AnchorPreset : std::int32_t {
    LeftBottom = 0,
    LeftMiddle = 1,
    LeftTop = 2,
    Bottom = 3,
    Center = 4,
    Top = 5,
    RightBottom = 6,
    RightMiddle = 7,
    RightTop = 8,
};
ENGINE_ENUM(AnchorPreset)

class Anchor : public engine::Component {
    ENGINE_CLASS(Anchor, engine::Component)

protected:
    void OnFrame() override;

private:
    AnchorPreset pivot = AnchorPreset::LeftBottom;
};

} // namespace game
