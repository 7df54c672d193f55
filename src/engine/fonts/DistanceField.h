/// Turns the picture of a shape into distances from its edge.
#pragma once

#include "engine/fonts/FontFace.h"

#include <cstdint>
#include <vector>

namespace engine {

struct DistanceField {
    int left = 0; ///< From the pen position, in texels, as is `bottom`.
    int bottom = 0;
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> texels; ///< From 0, `spread` texels outside, to 255, as far inside. Row 0 is the lowest.
};

/// Each texel stands for `oversampling` by `oversampling` pixels. The field reaches `spread` texels beyond the shape.
DistanceField MakeDistanceField(const CoverageImage& image, int oversampling, int spread);

} // namespace engine
