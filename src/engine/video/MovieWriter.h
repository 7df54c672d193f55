/// Makes an MP4 file of pictures and a sound, for tools and tests.
#pragma once

#include "engine/draw/assets/Picture.h"

#include <functional>
#include <span>

namespace engine {

struct MovieRecipe {
    int width = 0; ///< Both sides are even.
    int height = 0;
    int frameRate = 30;
    int frameCount = 0;
    /// Asked for each frame in turn.
    std::function<Picture(int frame)> picture;
    /// Left and right in turn, at the mixer's rate; empty for a silent movie.
    std::span<const float> sound = {};
    /// From 0, without loss, to 51, the smallest file.
    int coarseness = 28;
};

/// Raises an Error when that fails.
void WriteMovie(const std::string& path, const MovieRecipe& recipe);

} // namespace engine
