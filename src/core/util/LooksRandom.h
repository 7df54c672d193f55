/// Draws for what is only seen or heard. Effects and sounds may begin a frame sooner or later, as their files are read,
/// and must not move the numbers of a battle, which both sides of a match compute.
#pragma once

#include "engine/base/Random.h"

namespace game {

inline engine::Random& LooksRandom() {
    static engine::Random generator;
    return generator;
}

} // namespace game
