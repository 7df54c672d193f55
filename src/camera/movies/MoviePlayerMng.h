/// Plays movies over the whole screen.
#pragma once

#include "core/Singleton.h"

namespace game {

class MoviePlayerMng : public Singleton<MoviePlayerMng> {
    friend Singleton;
    // TODO: play movies.
    MoviePlayerMng() = default;
};

} // namespace game
