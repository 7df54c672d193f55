/*
 * Fits a new upright box around the eight transformed corners of an old one.
 */
#include "engine/math/Bounds.h"

namespace engine {

Bounds Bounds::Transformed(const Matrix4& matrix) const {
    Bounds result = Nothing();
    // Infinite corners would turn into NaN when multiplied by zeros.
    if (IsNothing()) return result;
    for (const float x : {min.x, max.x}) {
        for (const float y : {min.y, max.y}) {
            for (const float z : {min.z, max.z})
                result.Enclose(matrix.Point({x, y, z}));
        }
    }
    return result;
}

} // namespace engine
