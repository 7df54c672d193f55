// The surfaces and signs that screens are built from.

#include "Drawings.h"

#include <cmath>

namespace {

/// A rounded plate with a rim, and a lip below that makes it stand out. Lengths in pixels.
Drawing Plate(int side, float corner, float rim, float lip, Color edge, Color top, Color bottom) {
    // The square is 2 units wide, so this is the length of one pixel. It holds only if the drawing
    // is also rendered at `side` pixels, as the sizes in Surfaces do: "Panel" gives 112 to both.
    const float pixel = 2.0f / static_cast<float>(side);
    // The face loses the rim on the left and right, and the rim and the lip together in height.
    // The shift up by half of their difference then leaves exactly the rim above and the lip
    // below: for "Panel", 4 pixels on three sides and 8 at the bottom.
    const Vector2 half = {1.0f - rim * pixel, 1.0f - (rim + lip) / 2 * pixel};
    // The face lies over the edge. Its corner is smaller by the rim, 44 pixels instead of 48 for
    // "Panel", which keeps the rim equally wide around the upper corners, so the corner must be
    // larger than the rim.
    return {{Box({1, 1}, corner * pixel), edge, edge},
            {Box(half, (corner - rim) * pixel, {0, (lip - rim) / 2 * pixel}), top, bottom}};
}

Drawing White(Shape shape) {
    return {{std::move(shape), Color::White(), Color::White()}};
}

// A shape gives a number below zero inside and above zero outside. Here the radius to compare with
// changes with the angle, which makes the teeth.
Shape Gear() {
    return [](Vector2 point) {
        // With x given first, the angle counts from straight up, so a tooth points upwards. The
        // cosine goes round eight times, and the clamp flattens its peaks and valleys: the radius
        // stays at 0.85 on a tooth and at 0.63 between two.
        const float teeth = std::clamp(std::cos(std::atan2(point.x, point.y) * 8) * 1.6f, -1.0f, 1.0f);
        return std::hypot(point.x, point.y) - 0.74f - teeth * 0.11f;
    };
}

Shape Person(float size, Vector2 place) {
    // The box keeps the upper half of the ellipse, up to y 0. The head ends at 0.5 - 0.46 = 0.04,
    // so a thin gap parts it from the shoulders.
    const Shape body = Common(Ellipse({0.95f, 1.0f}, {0, -1.0f}), Box({1, 0.5f}, 0.1f, {0, -0.5f}));
    // Scaling comes before moving, so `place` is in the units of the whole picture whatever the
    // size.
    return Moved(Scaled(Both(Disc(0.46f, {0, 0.5f}), body), size), place);
}

Shape Heart() {
    // The middle of the turned square's upper right side is at 0.47 * cos 45 = 0.33 both ways. A
    // disc of radius 0.47 there covers that side from corner to corner, so the lobes run into the
    // square without a step.
    return Both(Turned(Box({0.47f, 0.47f}, 0.04f), 45), Mirrored(Disc(0.47f, {0.33f, 0.33f})));
}

Drawing Medal() {
    // Eighteen waves around a circle, with the radius going between 0.885 and 0.955.
    const Shape rim = [](Vector2 point) {
        return std::hypot(point.x, point.y) - 0.92f - 0.035f * std::cos(std::atan2(point.x, point.y) * 18);
    };
    // Each layer is smaller than the one before and leaves a ring of it in view. The second is the
    // rim shrunk by 0.045, so its waves follow those of the edge.
    return {{rim, Paint(0xC27A1C), Paint(0x935411)},
            {Grown(rim, -0.045f), Paint(0xFFE07A), Paint(0xF0A62C)},
            {Disc(0.74f), Paint(0xC98A26), Paint(0xD99A32)},
            {Disc(0.7f), Paint(0xFFFBEA), Paint(0xFCE9BE)}};
}

} // namespace

std::vector<NamedDrawing> Surfaces() {
    const Color white = Color::White();
    const Color shade = {0.76f, 0.76f, 0.76f};
    // After the layers come the side in pixels and the border that SpriteLine writes for all four
    // sides. Twice the border must stay below the side: "Panel" keeps 112 - 2 * 52 = 8 pixels
    // between its borders, and "Pill" keeps 2. The border also has to take in the corner, as 52
    // does for the corner of 48. In "Tab" the lower box fills up the two rounded corners at the
    // bottom.
    return {
        {"Medal", Medal(), 192},
        {"Panel", Plate(112, 48, 4, 8, Paint(0xE5CFA9), Paint(0xFFFEFB), Paint(0xFFFAF0)), 112, 52},
        {"Button", Plate(96, 40, 3, 10, shade, white, {0.91f, 0.91f, 0.91f}), 96, 44},
        {"Card", Plate(80, 32, 3, 5, {0.85f, 0.85f, 0.85f}, white, white), 80, 36},
        {"Inset", Plate(80, 32, 3, 2, Paint(0xD9C29A), Paint(0xF6EAD3), Paint(0xFBF3E3)), 80, 36},
        {"Round", White(Box({1, 1}, 32 / 36.0f)), 72, 34},
        {"Pill", White(Disc(1)), 64, 31},
        {"Bar", White(Disc(1)), 40, 19},
        {"Tab", White(Both(Box({1, 1}, 0.8f), Box({1, 0.6f}, 0, {0, -0.5f}))), 80, 36},
        {"Ring", White(Ring(0.84f, 0.26f)), 96},
        {"Glow", {{Disc(0.5f), white, white, 1.0f}}, 96},
    };
}

std::vector<NamedDrawing> Signs() {
    const Shape house =
        Both(Box({0.56f, 0.5f}, 0.08f, {0, -0.32f}), Grown(Polygon({{-0.8f, 0}, {0, 0.72f}, {0.8f, 0}}), 0.1f));
    const Shape bag = Both(Box({0.7f, 0.56f}, 0.22f, {0, -0.26f}), Ring(0.36f, 0.16f, {0, 0.36f}));
    // Only the right page; "Book" mirrors it. Grown by 0.07, its inner edge lies at x 0.05, so a
    // gap of 0.1 stays between the pages.
    const Shape page = Grown(Polygon({{0.12f, 0.42f}, {0.76f, 0.56f}, {0.76f, -0.46f}, {0.12f, -0.62f}}), 0.07f);
    const Shape cup = Both(Common(Ellipse({0.52f, 0.92f}, {0, 0.74f}), Box({0.6f, 0.5f}, 0.05f, {0, 0.3f})),
                           Both(Box({0.1f, 0.3f}, 0, {0, -0.4f}), Box({0.42f, 0.12f}, 0.08f, {0, -0.72f})));
    const Shape bell =
        Both(Both(Disc(0.5f, {0, 0.2f}), Polygon({{-0.5f, 0.2f}, {0.5f, 0.2f}, {0.62f, -0.4f}, {-0.62f, -0.4f}})),
             Line({-0.66f, -0.42f}, {0.66f, -0.42f}, 0.2f));
    const Shape blade =
        Grown(Polygon({{-0.1f, -0.2f}, {0.1f, -0.2f}, {0.1f, 0.72f}, {0, 0.86f}, {-0.1f, 0.72f}}), 0.06f);
    const Shape hilt = Both(Line({-0.34f, -0.36f}, {0.34f, -0.36f}, 0.18f), Line({0, -0.4f}, {0, -0.82f}, 0.18f));
    const Shape bubble =
        Both(Ellipse({0.86f, 0.66f}, {0, 0.12f}), Polygon({{-0.6f, -0.1f}, {-0.1f, -0.4f}, {-0.62f, -0.84f}}));
    const Shape flap = Lines({{-0.8f, 0.46f}, {0, -0.12f}, {0.8f, 0.46f}}, 0.12f);
    // The box keeps the ring above y 0.1, which is where the body ends, so the shackle stands on
    // the body and does not show inside it.
    const Shape lock = Both(Box({0.58f, 0.46f}, 0.14f, {0, -0.36f}),
                            Common(Ring(0.36f, 0.18f, {0, 0.2f}), Box({1, 0.5f}, 0, {0, 0.6f})));
    // Signs have one colour, so details are holes or gaps. In "Friends" the front person, grown by
    // 0.1, is cut out of the one behind before it is added; otherwise the two would run together
    // into one blot.
    return {
        {"Home", White(Without(house, Box({0.16f, 0.3f}, 0.08f, {0, -0.56f})))},
        {"Bag", White(Without(bag, Line({-0.3f, -0.08f}, {0.3f, -0.08f}, 0.14f)))},
        {"Book", White(Without(Mirrored(page), Mirrored(Both(Line({0.28f, 0.2f}, {0.62f, 0.27f}, 0.1f),
                                                             Line({0.28f, -0.08f}, {0.62f, -0.01f}, 0.1f)))))},
        {"Trophy", White(Both(cup, Mirrored(Ring(0.24f, 0.14f, {0.56f, 0.42f}))))},
        {"Gear", White(Without(Gear(), Disc(0.32f)))},
        {"Bell", White(Both(Both(bell, Disc(0.14f, {0, 0.74f})), Disc(0.18f, {0, -0.66f})))},
        {"Friends", White(Both(Without(Person(0.62f, {0.4f, 0.06f}), Grown(Person(0.7f, {-0.26f, -0.12f}), 0.1f)),
                               Person(0.7f, {-0.26f, -0.12f})))},
        {"Sword", White(Turned(Both(blade, hilt), 45))},
        {"Heart", White(Moved(Heart(), {0, -0.08f}))},
        {"Star", White(Grown(Star(0.8f, 0.4f), 0.08f))},
        {"Chat", White(Without(bubble, Both(Disc(0.1f, {0, 0.12f}), Mirrored(Disc(0.1f, {0.36f, 0.12f})))))},
        {"Mail", White(Without(Box({0.86f, 0.62f}, 0.16f), flap))},
        {"Lock", White(Without(lock, Disc(0.13f, {0, -0.34f})))},
        {"Search", White(Both(Ring(0.46f, 0.2f, {-0.14f, 0.14f}), Line({0.26f, -0.26f}, {0.68f, -0.68f}, 0.24f)))},
        {"Menu", White(Both(Line({-0.6f, 0}, {0.6f, 0}, 0.22f), Both(Line({-0.6f, 0.5f}, {0.6f, 0.5f}, 0.22f),
                                                                     Line({-0.6f, -0.5f}, {0.6f, -0.5f}, 0.22f))))},
        {"Plus", White(Both(Line({-0.6f, 0}, {0.6f, 0}, 0.26f), Line({0, -0.6f}, {0, 0.6f}, 0.26f)))},
        {"Back", White(Lines({{0.28f, 0.6f}, {-0.32f, 0}, {0.28f, -0.6f}}, 0.28f))},
        {"Arrow", White(Lines({{-0.28f, 0.6f}, {0.32f, 0}, {-0.28f, -0.6f}}, 0.28f))},
        {"Close", White(Both(Line({-0.5f, -0.5f}, {0.5f, 0.5f}, 0.27f), Line({-0.5f, 0.5f}, {0.5f, -0.5f}, 0.27f)))},
        {"Check", White(Lines({{-0.6f, 0.02f}, {-0.16f, -0.42f}, {0.62f, 0.42f}}, 0.28f))},
    };
}

// These go into the kit at their own size and, through WithSide, into the icon atlases at 64 and
// 32 pixels, so the details have to survive the smallest of these.
std::vector<NamedDrawing> Valuables() {
    const Color white = Color::White();
    const Shape stone = Polygon({{-0.42f, 0.58f}, {0.42f, 0.58f}, {0.74f, 0.2f}, {0, -0.7f}, {-0.74f, 0.2f}});
    const Shape flash =
        Polygon({{0.15f, 0.68f}, {-0.42f, -0.1f}, {-0.05f, -0.1f}, {-0.15f, -0.68f}, {0.42f, 0.12f}, {0.05f, 0.12f}});
    // The light facet of "Gem" repeats the corners (-0.42, 0.58) and (-0.74, 0.2) of the stone. If
    // the stone changes, the facet has to follow.
    return {
        {"Coin",
         {{Disc(0.92f), Paint(0xB86B14), Paint(0x8C4D0D)},
          {Disc(0.8f), Paint(0xFFDE66), Paint(0xF5A829)},
          {Star(0.55f, 0.25f), Paint(0xFFF7BF), Paint(0xFFE680)}}},
        {"Gem",
         {{Grown(stone, 0.13f), Paint(0x1A73BF), Paint(0x1A338C)},
          {stone, Paint(0x8CF2FF), Paint(0x338CF2)},
          {Polygon({{-0.42f, 0.58f}, {0, 0.58f}, {-0.28f, 0.2f}, {-0.74f, 0.2f}}), white.WithAlpha(0.6f),
           white.WithAlpha(0.2f)}}},
        {"Energy",
         {{Disc(0.92f), Paint(0x338033), Paint(0x1A5226)},
          {Disc(0.8f), Paint(0x80D966), Paint(0x339E4D)},
          {flash, Paint(0xFFFFD9), Paint(0xFFEB66)}}},
        {"Ticket",
         {{Box({0.92f, 0.6f}, 0.14f), Paint(0x9E336B), Paint(0x731F52)},
          {Box({0.8f, 0.48f}, 0.08f), Paint(0xFFA8C7), Paint(0xEB6B9E)},
          {Star(0.36f, 0.16f), white, white}}},
    };
}

Drawing Garden() {
    // All below the wave counts as inside, without a lower end. The height above the wave is more
    // than the distance to a slope beside the point, and the factor of 0.9 makes up for that.
    const auto hill = [](float height, float swing, float waves, float shift) -> Shape {
        return [=](Vector2 point) { return (point.y - height - swing * std::sin(point.x * waves + shift)) * 0.9f; };
    };
    const Shape cloud = Both(Both(Ellipse({0.3f, 0.07f}), Disc(0.11f, {-0.1f, 0.06f})), Disc(0.14f, {0.07f, 0.08f}));
    const Color white = Color::White();
    // Half the width is one unit, so at 720 by 1280 pixels the picture reaches to about 1.78 above
    // and below, and the sky's box of 2 covers it all. The hills go from far to near: as each
    // fills all below its line, another order would hide the nearer ones.
    return {
        {Box({2, 2}, 0), Paint(0x9FDCEB), Paint(0xFFF6DC)},
        {Disc(0.34f, {0.5f, 0.95f}), Paint(0xFFF7D0, 0.9f), Paint(0xFFF7D0, 0.9f), 0.5f},
        {Moved(cloud, {-0.5f, 1.2f}), white.WithAlpha(0.85f), white.WithAlpha(0.85f), 0.02f},
        {Moved(Scaled(cloud, 0.8f), {0.62f, 0.62f}), white.WithAlpha(0.8f), white.WithAlpha(0.8f), 0.02f},
        {Moved(Scaled(cloud, 0.6f), {-0.66f, 0.42f}), white.WithAlpha(0.7f), white.WithAlpha(0.7f), 0.02f},
        {hill(0.12f, 0.12f, 2.6f, 0.6f), Paint(0xD3ECC0), Paint(0xBFE0AE)},
        {hill(-0.06f, 0.1f, 3.1f, 2.9f), Paint(0xBDE3A6), Paint(0xA3D391)},
        {hill(-0.34f, 0.08f, 2.2f, 5.0f), Paint(0xA9D992), Paint(0x86C07A)},
    };
}
