/// The signs of tribes and roles, and the strokes that they are made of: cells and the battle show the same ones.
#pragma once

#include "Brushes.h"

#include <cmath>

struct Shades {
    int light;
    int dark;
};

inline constexpr int Ink = 0x4A3322;
inline constexpr int Snow = 0xFFFFFF;

inline Color Darker(int colour) {
    const Color shade = Paint(colour);
    return {shade.r * 0.68f, shade.g * 0.62f, shade.b * 0.68f, 1.0f};
}

inline Shape All(std::initializer_list<Shape> shapes) {
    Shape all = *shapes.begin();
    for (auto shape = shapes.begin() + 1; shape != shapes.end(); ++shape)
        all = Both(all, *shape);
    return all;
}

/// A piece of a circle's line, from one angle to another: degrees, clockwise from the top.
inline Shape Arc(Vector2 center, Vector2 radii, float from, float to, float width) {
    constexpr int Steps = 20;
    std::vector<Vector2> points;
    for (int step = 0; step <= Steps; ++step) {
        const float angle = (from + (to - from) * static_cast<float>(step) / Steps) * 0.0174533f;
        points.push_back({center.x + radii.x * std::sin(angle), center.y + radii.y * std::cos(angle)});
    }
    return Lines(points, width);
}

inline Shape Twinkle(float size, Vector2 place = {}) {
    const Shape spike =
        Polygon({{0, 0.84f}, {0.22f, 0.22f}, {0.22f, -0.22f}, {0, -0.84f}, {-0.22f, -0.22f}, {-0.22f, 0.22f}});
    return Moved(Scaled(Grown(Both(spike, Turned(spike, 90)), 0.04f), size), place);
}

// Signs, each within a circle of about 0.8.

struct Emblem {
    const char* name;
    Shades shades;
    Shape sign;
};

inline Shape Blade() {
    const Shape blade = Polygon({{-0.15f, -0.3f}, {-0.15f, 0.66f}, {0, 0.92f}, {0.15f, 0.66f}, {0.15f, -0.3f}});
    return Turned(All({blade, Line({-0.32f, -0.36f}, {0.32f, -0.36f}, 0.18f), Line({0, -0.4f}, {0, -0.8f}, 0.18f)}),
                  45);
}

inline Shape Chevrons() {
    const Shape chevron = Lines({{-0.48f, -0.18f}, {0, 0.22f}, {0.48f, -0.18f}}, 0.26f);
    return Both(Moved(chevron, {0, 0.28f}), Moved(chevron, {0, -0.28f}));
}

inline std::vector<Emblem> Tribes() {
    const Shape flame = Melted(Drop(), Mirrored(Moved(Turned(Scaled(Drop(), 0.5f), 20), {0.38f, 0.04f})), 0.05f);
    const Shape cap = Common(Ellipse({0.8f, 0.76f}, {0, -0.04f}), Box({1, 0.5f}, 0.1f, {0, 0.44f}));
    const Shape spots = Both(Disc(0.13f, {-0.3f, 0.26f}), Disc(0.16f, {0.24f, 0.36f}));
    const Shape crown = Polygon({{-0.52f, -0.44f},
                                 {-0.64f, 0.38f},
                                 {-0.28f, 0.04f},
                                 {0, 0.58f},
                                 {0.28f, 0.04f},
                                 {0.64f, 0.38f},
                                 {0.52f, -0.44f}});
    const Shape peaks = Polygon({{-0.68f, -0.4f}, {-0.14f, 0.6f}, {0.2f, 0.0f}, {0.36f, 0.2f}, {0.68f, -0.4f}});
    const Shape bolt =
        Polygon({{0.2f, 0.8f}, {-0.5f, -0.12f}, {-0.06f, -0.12f}, {-0.2f, -0.8f}, {0.5f, 0.14f}, {0.06f, 0.14f}});
    const Shape ghost = All({Disc(0.56f, {0, 0.18f}), Box({0.56f, 0.34f}, 0, {0, -0.16f}), Disc(0.19f, {0, -0.5f}),
                             Mirrored(Disc(0.19f, {0.37f, -0.5f}))});
    return {
        {"Lustral", {0x7FD0FF, 0x2F80E0}, Drop()},
        {"Gloam", {0xE08CD9, 0x9C3FA8}, Both(Without(cap, spots), Box({0.22f, 0.32f}, 0.14f, {0, -0.44f}))},
        {"Kindle", {0xFFA05C, 0xE8452E}, Without(flame, Moved(Scaled(Drop(), 0.42f), {0, -0.36f}))},
        {"Arcane", {0xFFA8C9, 0xE8568F}, Twinkle(1.0f)},
        {"Driftor", {0x9BE070, 0x35A052}, Turned(Without(Leaf(0.86f, 0.46f), Line({0, -0.9f}, {0, 0.25f}, 0.1f)), 40)},
        {"Valor", {0xFFC15E, 0xD9791C}, Grown(crown, 0.06f)},
        {"Stout", {0xCFA675, 0x8A5E36}, Grown(peaks, 0.07f)},
        {"Fluxen", {0xFFE04D, 0xDBA10F}, Grown(bolt, 0.05f)},
        {"Umbral", {0x8F8AE8, 0x433C9E}, Without(Disc(0.72f), Disc(0.6f, {0.4f, 0.26f}))},
        {"Nethral", {0x6FE0D1, 0x1F948F}, Without(ghost, Mirrored(Ellipse({0.1f, 0.15f}, {0.22f, 0.16f})))},
    };
}

inline std::vector<Emblem> Roles() {
    const Shape shield =
        Both(Box({0.58f, 0.34f}, 0.12f, {0, 0.32f}), Common(Leaf(0.86f, 0.58f), Box({1, 0.6f}, 0, {0, -0.5f})));
    return {
        {"Attack", {0xFF9A80, 0xD9483F}, Blade()},
        {"Armor", {0x9DB8D9, 0x4F6FA3}, shield},
        {"Vital", {0xFFA3B8, 0xE04F7A}, Scaled(Both(SmallHeart(), Disc(0.15f)), 1.5f)},
        {"Weaken", {0xC2A3FF, 0x7A52D9}, Turned(Chevrons(), 180)},
        {"Support", {0xFFCB61, 0xE08A1E}, Chevrons()},
        {"Recovery", {0x8CE0A0, 0x2F9A68}, Both(Box({0.66f, 0.22f}, 0.1f), Box({0.22f, 0.66f}, 0.1f))},
    };
}

/// On a plate with a white edge, which sets it off from any picture below.
inline Drawing Token(const Shape& plate, const Emblem& emblem) {
    return Pile({Flat(Grown(plate, 0.17f), Ink, 0.3f),
                 Flat(Grown(plate, 0.12f), Snow),
                 {{plate, Paint(emblem.shades.light), Paint(emblem.shades.dark)}},
                 Flat(Scaled(emblem.sign, 0.72f), Snow)});
}
