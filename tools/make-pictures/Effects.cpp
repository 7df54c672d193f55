// The pictures of effects. On the particle sheet grey stands for a particle's own colour, black for a darker rim of
// that colour and white for itself, so one cell serves every tribe.
#include "Drawings.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// Makes the textures of effects in two ways. The particle sheet and the frost are layers of shapes
// that Draw paints, while the others are computed pixel by pixel from a function of the place in
// the picture. Tone and the helpers built on it keep the sheet's cells to plain greys, and Cells
// lists them in the order in which ParticleSheet lays them out. What looks random comes from
// Chance, which depends on its arguments alone, so each run yields the same pictures.
constexpr float FullTurn = 2 * std::numbers::pi_v<float>;

// Upper and lower colour are the same, so a cell has no shading but what its layers give it.
Layer Tone(Shape shape, float grey, float alpha = 1.0f, float softness = 0.0f) {
    return {std::move(shape), {grey, grey, grey, alpha}, {grey, grey, grey, alpha}, softness};
}

Layer Body(Shape shape) {
    return Tone(std::move(shape), 0.5f);
}

Layer Shine(Shape shape) {
    return Tone(std::move(shape), 1.0f);
}

/// The shape with a rim, like the creatures.
Drawing Inked(const Shape& shape, const Drawing& details = {}) {
    Drawing layers = {Tone(Grown(shape, 0.08f), 0.0f), Body(shape)};
    layers.insert(layers.end(), details.begin(), details.end());
    return layers;
}

/// White at heart, coloured at the edge.
Drawing Lit(const Shape& shape, float edge) {
    // The bright heart is the same shape, shrunk by `edge`, which leaves a band of that width in
    // the particle's own colour.
    return {Body(shape), Shine(Grown(shape, -edge))};
}

// Turns count from the top by way of the right, hence the sine for x: a quarter turn with length 1
// gives {1, 0}.
Vector2 Towards(float turns, float length) {
    return Vector2{std::sin(turns * FullTurn), std::cos(turns * FullTurn)} * length;
}

/// Corners at these distances from the middle, evenly around it.
Shape Spiked(const std::vector<float>& lengths) {
    std::vector<Vector2> corners;
    for (const float length : lengths)
        corners.push_back(Towards(static_cast<float>(corners.size()) / static_cast<float>(lengths.size()), length));
    return Polygon(corners);
}

Shape Around(int count, const Shape& shape) {
    return [=](Vector2 point) {
        const float part = 1.0f / static_cast<float>(count);
        // Folds the angle into the one slice around the upward axis and asks the shape there. With
        // a count of 6 a slice is 60 degrees wide, so a point at 70 degrees is looked up at 10.
        // The shape must fit into that slice, as whatever crosses its edge is cut off.
        return shape(Towards(std::remainder(std::atan2(point.x, point.y) / FullTurn, part), Length(point)));
    };
}

Shape Sparkle() {
    // Eight corners, long and short in turn; the tips up and down, at 0.88, are longer than those
    // to the sides.
    return Spiked({0.88f, 0.22f, 0.7f, 0.22f, 0.88f, 0.22f, 0.7f, 0.22f});
}

Shape Drop() {
    return Melted(Disc(0.52f, {0, -0.3f}), Polygon({{-0.38f, 0.05f}, {0, 0.82f}, {0.38f, 0.05f}}), 0.1f);
}

/// `phase` goes from 0 to 1 in one flicker.
Drawing Flame(float phase) {
    const auto flickering = [phase](const Shape& shape) -> Shape {
        return [=](Vector2 point) {
            // The sway grows with the height above -0.55 and is zero below, so the foot of the
            // flame stands still. Phases 0 and 1 give the same picture, which lets the flicker
            // repeat without a jump.
            const float sway = std::sin(point.y * 5.0f - phase * FullTurn) * 0.13f * std::max(point.y + 0.55f, 0.0f);
            return shape({point.x + sway, point.y});
        };
    };
    const Shape tongue = Moved(Scaled(Turned(Drop(), 18), 0.55f), {0.34f, -0.08f + 0.08f * std::sin(phase * FullTurn)});
    return {Tone(flickering(Melted(Grown(Drop(), 0.06f), tongue, 0.08f)), 0.3f),
            Tone(flickering(Moved(Scaled(Drop(), 0.78f), {0, -0.14f})), 0.55f),
            Tone(flickering(Moved(Scaled(Drop(), 0.45f), {0, -0.36f})), 0.92f)};
}

Drawing Puff() {
    const Shape cloud = Both(Both(Disc(0.5f, {0, 0.28f}), Mirrored(Disc(0.38f, {0.48f, -0.08f}))),
                             Mirrored(Disc(0.38f, {0.2f, -0.36f})));
    // The cloud's overlap with a copy moved up and to the left is lighter, which leaves a shaded
    // band along the lower right.
    return {Tone(cloud, 0.36f), Tone(Common(cloud, Moved(cloud, {-0.06f, 0.16f})), 0.56f)};
}

Drawing Sigil() {
    // Around repeats a dot twelve times and a small ring six times. Each is placed straight above
    // the middle, where its slice lies.
    const Shape lines = Both(Both(Ring(0.92f, 0.06f), Ring(0.68f, 0.035f)),
                             Both(Around(12, Disc(0.045f, {0, 0.8f})), Around(6, Ring(0.22f, 0.035f, {0, 0.42f}))));
    const Shape all = Both(lines, Scaled(Sparkle(), 0.25f));
    return {Tone(Disc(0.92f), 0.45f, 0.35f), Tone(Grown(all, 0.02f), 0.4f), Tone(all, 0.85f)};
}

Drawing Wisp() {
    const Shape ghost = Melted(Disc(0.52f, {0, 0.25f}), Lines({{0, 0}, {0.05f, -0.45f}, {0.35f, -0.7f}}, 0.22f), 0.45f);
    return Inked(ghost,
                 {Tone(Grown(ghost, -0.1f), 0.85f), Tone(Mirrored(Ellipse({0.07f, 0.12f}, {0.2f, 0.25f})), 0.0f)});
}

Shape Swirl() {
    std::vector<Vector2> points;
    // Steps of 0.05 turns are 18 degrees, short enough for the line to look round. Meanwhile the
    // radius grows from 0.08 to about 0.75.
    for (float turns = 0.0f; turns < 1.8f; turns += 0.05f)
        points.push_back(Towards(turns, 0.08f + turns * 0.38f));
    return Lines(points, 0.15f);
}

/// Templates name them by their places: row by row from the upper left.
std::vector<Drawing> Cells() {
    const Shape star = Grown(Star(0.72f, 0.36f), 0.1f);
    const Shape burst = Spiked(
        {0.96f, 0.36f, 0.68f, 0.38f, 0.92f, 0.34f, 0.62f, 0.4f, 0.95f, 0.36f, 0.7f, 0.35f, 0.88f, 0.38f, 0.64f, 0.35f});
    const Shape leaf = Common(Disc(0.95f, {0.52f, 0}), Disc(0.95f, {-0.52f, 0}));
    const Shape rock = Grown(Spiked({0.7f, 0.62f, 0.72f, 0.55f, 0.7f, 0.6f}), 0.08f);
    const Shape bolt =
        Polygon({{0.3f, 0.85f}, {-0.45f, -0.1f}, {-0.05f, -0.12f}, {-0.3f, -0.85f}, {0.45f, 0.15f}, {0.05f, 0.17f}});
    const Shape moon = Grown(Without(Disc(0.72f), Disc(0.66f, {0.36f, 0.22f})), 0.04f);
    const Shape plus = Both(Box({0.68f, 0.24f}, 0.14f), Box({0.24f, 0.68f}, 0.14f));
    const Shape heart =
        Mirrored(Both(Disc(0.4f, {0.34f, 0.25f}), Polygon({{0, 0.2f}, {0.63f, -0.02f}, {0, -0.7f}, {-0.3f, 0}})));
    const Shape arrow = Grown(
        Polygon(
            {{0, 0.75f}, {0.55f, 0.1f}, {0.2f, 0.1f}, {0.2f, -0.7f}, {-0.2f, -0.7f}, {-0.2f, 0.1f}, {-0.55f, 0.1f}}),
        0.06f);
    const Shape petal = Without(Ellipse({0.5f, 0.78f}), Polygon({{0, 0.45f}, {0.25f, 0.9f}, {-0.25f, 0.9f}}));
    const Shape gem = Polygon({{0, 0.82f}, {0.48f, 0}, {0, -0.82f}, {-0.48f, 0}});
    // A lighter field inside the rim, 0.12 from the shape's edge.
    const auto inside = [](const Shape& shape) { return Drawing{Tone(Grown(shape, -0.12f), 0.82f)}; };
    // The order is the contract: a cell is found by its place, so a new one may only replace
    // another or go to the end. The 28 entries fill the sheet's 4 columns and 7 rows exactly; one
    // more needs another row in ParticleSheet.
    return {
        {Tone(Disc(0.5f), 0.5f, 0.8f, 1.0f), Tone(Disc(0.2f), 1.0f, 0.8f, 0.5f)}, // 0 glow
        {Tone(Ring(0.78f, 0.14f), 0.5f, 0.6f, 0.2f), Body(Ring(0.88f, 0.12f)), Shine(Ring(0.89f, 0.045f))},
        Lit(Grown(Sparkle(), 0.05f), 0.07f),
        Inked(star, inside(star)),
        Lit(burst, 0.13f), // 4
        Lit(Common(Disc(2.6f, {2.42f, 0}), Disc(2.6f, {-2.42f, 0})), 0.09f),
        Puff(),
        Lit(Disc(0.7f), 0.3f),
        Inked(Drop(), {Shine(Ellipse({0.1f, 0.17f}, {-0.22f, -0.25f}))}), // 8
        Inked(leaf, {Tone(Line({0, -0.65f}, {0, 0.45f}, 0.08f), 0.8f)}),
        Inked(rock, {Tone(Common(rock, Moved(rock, {-0.25f, 0.35f})), 0.7f)}),
        Inked(bolt, {Tone(Grown(bolt, -0.06f), 0.9f)}),
        Inked(moon, inside(moon)), // 12
        {Tone(Disc(0.78f), 0.5f, 0.55f), Tone(Ring(0.78f, 0.14f), 0.2f), Shine(Disc(0.16f, {-0.3f, 0.34f}))},
        Wisp(),
        Inked(gem, {Tone(Common(gem, Box({0.5f, 0.5f}, 0, {-0.5f, 0.5f})), 0.9f)}),
        Inked(plus, inside(plus)), // 16
        Inked(heart, {Shine(Disc(0.11f, {-0.38f, 0.33f}))}),
        Inked(arrow, inside(arrow)),
        Inked(Turned(arrow, 180), inside(Turned(arrow, 180))),
        Sigil(), // 20
        {Tone(petal, 0.42f), Tone(Moved(Scaled(petal, 0.7f), {0, -0.1f}), 0.68f)},
        Inked(Swirl()),
        {Tone(Disc(0.6f), 0.5f, 1.0f, 0.7f)},
        Flame(0.0f), // 24
        Flame(0.25f),
        Flame(0.5f),
        Flame(0.75f),
    };
}

engine::Picture ParticleSheet() {
    constexpr int Columns = 4, Rows = 7, Side = 160;
    engine::Picture sheet(Columns * Side, Rows * Side);
    int place = 0;
    for (const Drawing& cell : Cells()) {
        // Rows of the picture count from the bottom and cells from the top, so the row is turned
        // over. Cell 5 is in column 1 of the second row and starts at x = 160 and y = (6 - 1) *
        // 160 = 800.
        Draw(cell, sheet, place % Columns * Side, (Rows - 1 - place / Columns) * Side, Side, Side);
        ++place;
    }
    return sheet;
}

/// A number from 0 to 1, the same for the same numbers.
float Chance(int x, int y) {
    // The unsigned products are meant to wrap around, which is well defined and mixes the bits.
    // The lowest 16 bits of the result become the share, with both 0 and 1 possible.
    uint32_t bits = static_cast<uint32_t>(x) * 2654435769u + static_cast<uint32_t>(y) * 40503u + 977u;
    bits = (bits ^ bits >> 15) * 2246822519u;
    return static_cast<float>((bits ^ bits >> 13) & 0xFFFF) / 0xFFFF;
}

float Smooth(float from, float to, float value) {
    // `from` may be greater than `to`, and the curve then falls: from 0.98 to 0.82 a value of 0.9
    // gives a share of 0.5. The two must differ, as their distance is the divisor.
    const float share = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

/// Soft hills that repeat with the picture, that many across and up.
float Hills(Vector2 uv, int across, int up) {
    const Vector2 at{uv.x * static_cast<float>(across), uv.y * static_cast<float>(up)};
    // The casts cut off the fraction, which is the same as rounding down only while uv isn't
    // negative.
    const int x = static_cast<int>(at.x), y = static_cast<int>(at.y);
    // The remainders lead the neighbour of the last column or line back to the first, so opposite
    // edges of the picture meet without a seam.
    const auto row = [&](int line) {
        return std::lerp(Chance(x % across, line % up), Chance((x + 1) % across, line % up),
                         Smooth(0, 1, at.x - std::floor(at.x)));
    };
    return std::lerp(row(y), row(y + 1), Smooth(0, 1, at.y - std::floor(at.y)));
}

engine::Picture Computed(int width, int height, const std::function<Color(Vector2 uv)>& colorAt) {
    engine::Picture picture(width, height);
    // Samples lie in the middle of the pixels: across 256 pixels the first is at 0.5 / 256, and
    // neither 0 nor 1 is ever reached.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            picture.Set(x, y,
                        engine::Color32(colorAt({(static_cast<float>(x) + 0.5f) / static_cast<float>(width),
                                                 (static_cast<float>(y) + 0.5f) / static_cast<float>(height)})));
    return picture;
}

Color Veil(float alpha) {
    return Color::White().WithAlpha(alpha);
}

Color Rays(Vector2 uv) {
    // 24 hills across but only 2 up stretch the noise into upright streaks. The threshold sharpens
    // them, and the gaps keep an alpha of 0.3.
    return Veil(0.3f + 0.7f * Smooth(0.45f, 0.65f, Hills(uv, 24, 2)));
}

/// The lines of a honeycomb.
Color Comb(Vector2 uv) {
    // Measures how far the nearest cell of one grid is, such that a hexagon's border is at 0.5. A
    // honeycomb consists of two such grids, half a step apart both ways, so the smaller of the two
    // distances counts. At uv {0.5, 0} they are 0.5 and 0.75: the smaller is 0.5, which is on a
    // line.
    const auto toMiddle = [&](float shift) {
        const float x = std::abs(std::remainder(uv.x + shift, 1.0f));
        const float y = std::abs(std::remainder(uv.y + shift, 1.0f)) * std::numbers::sqrt3_v<float>;
        return std::max(x, (x + y * std::numbers::sqrt3_v<float>) / 2);
    };
    return Veil(0.25f + 0.75f * Smooth(0.44f, 0.475f, std::min(toMiddle(0), toMiddle(0.5f))));
}

/// Two different soft unrests, for what ripples or burns.
Color Noise(Vector2 uv) {
    // A coarse layer and one three times as fine, whose weights add up to 1. Both paces are whole
    // numbers, so the result repeats with the picture. Red and green hold different paces and
    // don't move alike.
    const auto unrest = [&](int pace) { return 0.65f * Hills(uv, pace, pace) + 0.35f * Hills(uv, 3 * pace, 3 * pace); };
    return {unrest(5), unrest(4), 0.0f};
}

/// Ice around a high picture.
engine::Picture Frost() {
    constexpr int Width = 360, Height = 640;
    constexpr Vector2 Edge{1, static_cast<float>(Height) / Width};
    const Shape twigs = Both(Line({0, 0.35f}, {0.24f, 0.56f}, 0.09f), Line({0, 0.62f}, {0.18f, 0.78f}, 0.08f));
    // One arm with its twigs points up, and Around makes six of it.
    const Shape flake = Around(6, Both(Line({0, 0}, {0, 0.92f}, 0.1f), Mirrored(twigs)));

    // The negated box turns inside and outside around, so this layer covers the corners and, with
    // its softness of 0.5, fades towards the middle.
    const Shape outside = [=](Vector2 at) { return -Box(Edge, 0.3f)(at); };
    Drawing ice = {{outside, Veil(0.9f), Veil(0.9f), 0.5f}};
    for (int index = 0; index < 44; ++index) {
        const Vector2 way = Towards(static_cast<float>(index) / 44, 3);
        // Stretches the direction until it meets the nearer edge. For index 0 it is {0, 3}: the
        // division by zero gives infinity, the minimum takes 1.78 / 3, and the flake lands at the
        // upper edge. The factor after it pulls flakes inwards by up to 14 percent.
        const float toEdge = std::min(Edge.x / std::abs(way.x), Edge.y / std::abs(way.y));
        const Vector2 place = way * toEdge * (0.86f + 0.14f * Chance(index, 0));
        const float size = 0.07f + 0.16f * Chance(index, 1);
        const Color color = Veil(0.5f + 0.4f * Chance(index, 2));
        // Up to 60 degrees of turn is enough, as the flake looks the same after each sixth of a
        // circle.
        ice.push_back({Moved(Scaled(Turned(flake, 60 * Chance(index, 3)), size), place), color, color});
    }
    engine::Picture picture(Width, Height);
    Draw(ice, picture, 0, 0, Width, Height);
    return picture;
}

/// Lines that point to the middle of a high picture.
Color Focus(Vector2 uv) {
    // The factor 1.6 is the picture's height over its width, 576 / 360, so lengths count the same
    // both ways.
    const Vector2 way{uv.x * 2 - 1, (uv.y * 2 - 1) * 1.6f};
    // Splits the circle into 90 slices of 4 degrees. The whole part numbers the ray, and the
    // fraction tells where in its slice the point lies.
    const float ray = (std::atan2(way.x, way.y) / FullTurn + 0.5f) * 90;
    const int number = static_cast<int>(ray);
    const float tip = 0.75f + 0.55f * Chance(number, 1);
    const float fromMiddleLine = std::abs(ray - static_cast<float>(number) - 0.5f);
    // A ray begins at its tip and widens outwards. With a tip at 0.9, half its width at a distance
    // of 1.4 is 0.25 of a slice: the middle line is opaque there, and the ray has faded out a
    // quarter slice to either side.
    return Veil(Smooth(0.0f, 0.12f, (Length(way) - tip) * 0.5f - fromMiddleLine));
}

/// How wide a blade's trail is along its way: its tip is at the right.
Color Trail(Vector2 uv) {
    // Rises slowly up to 0.8 and falls quickly between 0.82 and 0.98. Only uv.x matters, so a
    // picture two pixels high is enough.
    return Veil(Smooth(0.02f, 0.8f, uv.x) * Smooth(0.98f, 0.82f, uv.x));
}

} // namespace

std::vector<NamedPicture> EffectPictures() {
    return {{"Particles", ParticleSheet()},       {"Rays", Computed(256, 64, Rays)},
            {"Comb", Computed(64, 128, Comb)},    {"Trail", Computed(128, 2, Trail)},
            {"Noise", Computed(128, 128, Noise)}, {"Frost", Frost()},
            {"Focus", Computed(360, 576, Focus)}};
}
