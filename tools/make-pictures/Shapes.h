/// Pictures as piles of shapes. A shape tells how far a point is outside of it, on a square from -1 to 1.
#pragma once

#include "engine/draw/assets/Picture.h"
#include "engine/math/Vector2.h"

#include <functional>
#include <string>
#include <vector>

using engine::Color;
using engine::Vector2;

using Shape = std::function<float(Vector2 point)>;

Shape Disc(float radius, Vector2 center = {});
Shape Ring(float radius, float width, Vector2 center = {});
Shape Ellipse(Vector2 radii, Vector2 center = {});
Shape Box(Vector2 halfSize, float corner, Vector2 center = {});
/// Corners in either direction around it.
Shape Polygon(std::vector<Vector2> corners);
Shape Star(float outer, float inner);
/// A stroke with round ends.
Shape Line(Vector2 from, Vector2 to, float width);
Shape Lines(const std::vector<Vector2>& points, float width);

Shape Grown(Shape shape, float distance);
Shape Moved(Shape shape, Vector2 way);
/// Clockwise, in degrees.
Shape Turned(Shape shape, float degrees);
Shape Scaled(Shape shape, float factor);
/// The shape on both sides of the vertical middle line.
Shape Mirrored(Shape shape);
Shape Both(Shape one, Shape other);
/// Grown together over about that distance.
Shape Melted(Shape one, Shape other, float distance);
Shape Common(Shape one, Shape other);
Shape Without(Shape shape, Shape hole);

constexpr Color Paint(int html, float alpha = 1.0f) {
    return {static_cast<float>(html >> 16 & 255) / 255, static_cast<float>(html >> 8 & 255) / 255,
            static_cast<float>(html & 255) / 255, alpha};
}

struct Layer {
    Shape shape;
    Color top;
    Color bottom;
    float softness = 0.0f; ///< Over how much of the square it fades out.
};

using Drawing = std::vector<Layer>;

/// The square's sides are left and right edge; a higher or lower picture shows more or less of the plane above and
/// below.
void Draw(const Drawing& layers, engine::Picture& picture, int left, int bottom, int width, int height);
