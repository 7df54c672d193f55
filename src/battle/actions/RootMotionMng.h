/// Reads the files that say how clips move their objects, and shares them.
#pragma once

#include "core/Singleton.h"

namespace game {

class RootMotionMng : public Singleton<RootMotionMng> {
    friend Singleton;
    // TODO: read and keep the motion files.
    RootMotionMng() = default;
};

} // namespace game
