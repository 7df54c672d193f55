/// The banners of events, and the signs of the attendance boards. A banner leaves its left half to its title.

#include "Brushes.h"

namespace {

// Builds each banner as a pile of layers, from the sky through rays and hills to the things on
// top, cuts the pile to a rounded card and draws it into its own picture. The small drawings are
// made around the origin at about unit size, and Placed turns, shrinks and moves copies of them,
// so one drawing can appear several times in a banner. The calendar leaf and the gift serve twice:
// in a banner and as signs of the attendance boards.
constexpr int BannerWidth = 680;
constexpr int BannerHeight = 220;

// Works on its own copy of the drawing. The move must come last: turning or scaling happens around
// the origin and would carry a shape that had already been moved away from its place.
Drawing Placed(Drawing drawing, Vector2 center, float size, float degrees = 0.0f) {
    for (Layer& layer : drawing)
        layer.shape = Moved(Scaled(Turned(layer.shape, degrees), size), center);
    return drawing;
}

Drawing Blossom(int light, int dark) {
    // The disc fills the middle where the petals meet. They are joined into one shape before Solid
    // sees them, so the rim runs around the whole flower and not between petals.
    Shape petals = Disc(0.3f);
    for (int petal = 0; petal < 5; ++petal)
        petals = Both(petals, Turned(Ellipse({0.3f, 0.4f}, {0, 0.46f}), 72.0f * static_cast<float>(petal)));
    return Pile({Solid(petals, light, dark), Solid(Disc(0.17f), 0xFFEE8C, 0xF5A829)});
}

Drawing Sprout() {
    // The pot comes last so that it hides the stem, which starts at -0.7, up to the pot's upper
    // edge at -0.36.
    return Pile(
        {Solid(Line({0, -0.7f}, {0, 0.1f}, 0.14f), 0x9BE070, 0x46A04A),
         Solid(Mirrored(Moved(Turned(Leaf(0.46f, 0.24f), 52), {0.38f, 0.32f})), 0xB6F08A, 0x46A04A),
         Solid(Polygon({{-0.46f, -0.36f}, {0.46f, -0.36f}, {0.32f, -0.86f}, {-0.32f, -0.86f}}), 0xF2A66B, 0xC2652D)});
}

Drawing GoldenStar() {
    return Pile({Solid(Grown(Star(0.72f, 0.36f), 0.08f), 0xFFEE8C, 0xF5A829), Gleam({-0.16f, 0.2f})});
}

Drawing Gift() {
    // The bow lies lowest, so the lid covers its knot. The ribbon reaches from -0.82 to 0.46,
    // which is exactly from the bottom of the box to the top of the lid.
    return Pile({Solid(Mirrored(Moved(Turned(Leaf(0.3f, 0.15f), 60), {0.26f, 0.64f})), 0xFFEE8C, 0xF5A829),
                 Solid(Box({0.62f, 0.5f}, 0.1f, {0, -0.32f}), 0xFF9DB0, 0xD9486B),
                 Solid(Box({0.74f, 0.16f}, 0.08f, {0, 0.3f}), 0xFF9DB0, 0xD9486B),
                 Flat(Box({0.11f, 0.64f}, 0, {0, -0.18f}), 0xFFE27A)});
}

Drawing CalendarLeaf() {
    const Shape leaf = Box({0.72f, 0.7f}, 0.16f, {0, -0.08f});
    // The coloured band would end at 0.66, above the paper's edge at 0.62; Common cuts it there
    // and gives it the paper's round corners.
    return Pile({Solid(leaf, 0xFFFFFF, 0xEADFCB), Flat(Common(leaf, Box({1, 0.2f}, 0, {0, 0.46f})), 0xE8604C),
                 Solid(Mirrored(Line({0.36f, 0.52f}, {0.36f, 0.78f}, 0.1f)), 0xFFFFFF, 0xC9C0B0),
                 Flat(Lines({{-0.32f, -0.24f}, {-0.08f, -0.48f}, {0.34f, -0.02f}}, 0.18f), 0x2F9A68)});
}

/// Rays and hills behind the things.
engine::Picture Banner(int skyTop, int skyBottom, int hill, const Drawing& things) {
    // Half the width is one unit, so the upper edge is at 220 / 680, about 0.32.
    constexpr float Top = static_cast<float>(BannerHeight) / BannerWidth;
    constexpr Vector2 Sun = {0.6f, 0.0f};

    Drawing all = {{Box({1, Top}, 0), Paint(skyTop), Paint(skyBottom)}};
    // Twelve beams at steps of 30 degrees close the circle. They are turned around the origin
    // before they move to the sun, and the disc of 0.5 cuts their straight ends at 0.7 into an
    // arc.
    for (int ray = 0; ray < 12; ++ray) {
        const Shape beam = Turned(Polygon({{0, 0}, {-0.09f, 0.7f}, {0.09f, 0.7f}}), 30.0f * static_cast<float>(ray));
        all = Pile({all, Flat(Common(Moved(beam, Sun), Disc(0.5f, Sun)), 0xFFFFFF, 0.2f)});
    }
    all = Pile({all, Flat(Ellipse({0.8f, 0.2f}, {-0.45f, -0.36f}), hill, 0.55f),
                Flat(Ellipse({0.75f, 0.2f}, {0.55f, -0.37f}), hill), things});
    // Things are cut as well, so nothing sticks out of the round corners. The margin of 0.003 is
    // about one pixel, as a unit has 340.
    for (Layer& layer : all)
        layer.shape = Common(layer.shape, Box({0.997f, Top - 0.003f}, 0.06f));

    engine::Picture picture(BannerWidth, BannerHeight);
    Draw(all, picture, 0, 0, BannerWidth, BannerHeight);
    return picture;
}

std::vector<NamedDrawing> BoardSigns() {
    // The heart is scaled as a shape, before Solid, so its rim stays 0.09 wide like that of the
    // other signs.
    return {{"Calendar", CalendarLeaf()},
            {"Welcome", Gift()},
            {"Return", Solid(Scaled(SmallHeart(), 1.6f), 0xFF9DB0, 0xD9486B)}};
}

const Sheet BoardSheet("Assets/Resources", "UI/Atlas/BoardSigns", BoardSigns);

} // namespace

std::vector<NamedPicture> BannerPictures() {
    // Made once, because the festival's banner places both blossoms twice.
    const Drawing pink = Blossom(0xFFD6E2, 0xF585A8);
    const Drawing white = Blossom(0xFFFFFF, 0xF2D9E6);
    return {
        {"Season", Banner(0x8FDBC4, 0xE9F7C4, 0x6FBF6A,
                          Pile({Placed(Sprout(), {0.6f, 0.0f}, 0.29f), Placed(GoldenStar(), {0.88f, 0.17f}, 0.08f, 15),
                                Placed(GoldenStar(), {0.33f, -0.1f}, 0.06f, -20)}))},
        {"Festival", Banner(0xF7A8C4, 0xFFE9D9, 0x8FCB7A,
                            Pile({Placed(pink, {0.6f, 0.02f}, 0.25f, 10), Placed(white, {0.87f, -0.14f}, 0.12f, 40),
                                  Placed(white, {0.31f, -0.17f}, 0.1f), Placed(pink, {0.89f, 0.2f}, 0.07f, 25)}))},
        {"Visits",
         Banner(0x8FC4F5, 0xE3F4FF, 0x7AC48A,
                Pile({Placed(CalendarLeaf(), {0.54f, 0.02f}, 0.27f, -8), Placed(Gift(), {0.82f, -0.12f}, 0.16f, 10)}))},
        {"Feats",
         Banner(0xA98FE0, 0xFBE3F0, 0x8A74C4,
                Pile({Placed(GoldenStar(), {0.6f, 0.0f}, 0.3f), Placed(GoldenStar(), {0.89f, -0.15f}, 0.09f, 20),
                      Placed(GoldenStar(), {0.32f, 0.16f}, 0.07f, -15)}))},
    };
}
