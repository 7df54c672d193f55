/// Ways from 0 to 1 that start softly, end softly, or both.
#pragma once

#include "engine/classes/EnumTable.h"

namespace game {

/// Templates may hold these by number.
enum class EaseType {
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InSine,
    OutSine,
    InOutSine,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
};
ENGINE_ENUM(EaseType)

/// The share is clamped to 0..1. A number that names no type is linear.
float Ease(EaseType type, float share);

} // namespace game
