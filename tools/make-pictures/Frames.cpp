// What frames a screen or a window: the band at its top, its ground, the rim of a player's picture.

#include "Drawings.h"

#include <cmath>

namespace {

const Shape Everything = Box({2, 2}, 0);

Shape Leaf(Vector2 place, float degrees, float size) {
    const Shape blade = Common(Disc(1.2f, {0.7f, 0}), Disc(1.2f, {-0.7f, 0}));
    const Shape leaf = Both(Without(blade, Line({0, -0.8f}, {0, 0.45f}, 0.1f)), Line({0, -1.3f}, {0, -0.9f}, 0.16f));
    return Moved(Turned(Scaled(leaf, size), degrees), place);
}

/// Repeats without a seam, as nothing touches its sides.
Drawing Leaves() {
    const Shape leaves = Both(Leaf({-0.5f, 0.5f}, 35, 0.24f), Leaf({0.5f, -0.5f}, -40, 0.24f));
    const Shape seeds = Both(Disc(0.05f, {0.5f, 0.5f}), Disc(0.05f, {-0.5f, -0.5f}));
    return {{Both(leaves, seeds), Color::White(), Color::White()}};
}

/// The head of a window: its upper corners are those of the panel.
Drawing Header() {
    const Shape outline = Both(Box({1, 1}, 48 / 56.0f), Box({1, 0.5f}, 0, {0, -0.5f}));
    const Shape face =
        Common(Grown(Both(outline, Box({1, 1}, 0, {0, -1})), -4 / 56.0f), Box({2, 1}, 0, {0, 10 / 56.0f}));
    return {{outline, Paint(0x237550), Paint(0x237550)}, {face, Paint(0x45B57C), Paint(0x2F9A68)}};
}

/// Round at both ends once it is stretched to eight times its height.
Drawing Gauge() {
    const Shape bar = [](Vector2 point) {
        return (std::hypot(std::max(std::abs(point.x) * 8 - 7, 0.0f), point.y) - 0.98f) / 4;
    };
    return {{bar, Color::White(), {0.84f, 0.84f, 0.84f}}};
}

Drawing PortraitRim() {
    const Shape hole = Box({0.84f, 0.84f}, 0.26f);
    return {{Without(Box({1, 1}, 0.4f), hole), Paint(0xB86B14), Paint(0x8C4D0D)},
            {Without(Box({0.965f, 0.965f}, 0.37f), Grown(hole, 0.025f)), Paint(0xFFE896), Paint(0xF0A62C)}};
}

Drawing Sunburst() {
    const Shape rays = [](Vector2 point) {
        return std::max(std::cos(std::atan2(point.x, point.y) * 12) * -0.25f, std::hypot(point.x, point.y) - 0.75f);
    };
    return {{rays, Color::White(), Color::White(), 0.45f}, {Disc(0.3f), Color::White(), Color::White(), 0.4f}};
}

std::vector<NamedDrawing> FrameDrawings() {
    const Color white = Color::White();
    return {
        {"Leaves", Leaves(), 256},
        {"Sunburst", Sunburst(), 256},
        {"PortraitRim", PortraitRim(), 192},
        {"Gauge", Gauge(), 192},
        {"PortraitSky", {{Box({1, 1}, 0.36f), Paint(0x9BDAF5), Paint(0xE4F6E0)}}, 96},
        {"Header", Header(), 112, 52},
        {"Band", {{Everything, Paint(0x3DAE76), Paint(0x2A8C5E)}}, 64, 4},
        {"Shade", {{Everything, white, white.WithAlpha(0)}}, 64, 4},
        {"Tail", {{Polygon({{-0.7f, 1}, {0.7f, 1}, {-0.3f, -0.9f}}), white, white}}, 64},
    };
}

const Sheet FramesSheet("Resources", "UI/Kit/Frames", FrameDrawings);

} // namespace
