/// The light of a place, worked out ahead.
#pragma once

#include "Place.h"

enum class Lamps { Off, On };

struct BakedLight {
    static constexpr int PropsInRow = 16;

    engine::Picture ground;
    engine::Picture props; ///< A texel for each, in their order, row by row.
};

BakedLight Bake(const Place& place, const Mood& mood, Lamps lamps);

/// A picture of the whole ground with that many pixels each way.
engine::Picture MapOfGround(int side, const std::function<Color(Vector2 spot)>& colorAt);
