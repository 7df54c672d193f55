/// What the coloured icons are drawn with, so that they look of one hand.
#pragma once

#include "Drawings.h"

/// A shape in two shades of one colour, with a dark rim.
inline Drawing Solid(const Shape& shape, int light, int dark) {
    const Color shade = Paint(dark);
    const Color rim = {shade.r * 0.55f, shade.g * 0.5f, shade.b * 0.6f, 1.0f};
    return {{Grown(shape, 0.09f), rim, rim}, {shape, Paint(light), shade}};
}

inline Drawing Flat(const Shape& shape, int colour, float alpha = 1.0f) {
    return {{shape, Paint(colour, alpha), Paint(colour, alpha)}};
}

inline Drawing Pile(std::initializer_list<Drawing> drawings) {
    Drawing all;
    for (const Drawing& drawing : drawings)
        all.insert(all.end(), drawing.begin(), drawing.end());
    return all;
}

inline Drawing Gleam(Vector2 center) {
    return Flat(Moved(Turned(Ellipse({0.09f, 0.17f}), 35), center), 0xFFFFFF, 0.7f);
}

inline Shape Drop() {
    return Melted(Disc(0.54f, {0, -0.26f}), Polygon({{-0.4f, 0.05f}, {0, 0.8f}, {0.4f, 0.05f}}), 0.1f);
}

inline Shape Leaf(float length, float width) {
    const float radius = (length * length + width * width) / (2 * width);
    return Common(Disc(radius, {radius - width, 0}), Disc(radius, {width - radius, 0}));
}

inline Shape SmallHeart() {
    return Both(Mirrored(Disc(0.27f, {0.22f, 0.16f})), Polygon({{-0.43f, -0.01f}, {0.43f, -0.01f}, {0, -0.48f}}));
}
