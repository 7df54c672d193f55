/// The icons of boxes and other things that the inventory brings, and the paper that boxes are wrapped in.

#include "Brushes.h"

namespace {

// Draws each icon as a pile of layers in which later ones cover earlier ones, mostly from shapes
// that Solid gives two shades and a rim. Present is the common body of the two boxes: bow, box and
// lid, with the caller's sign on top. BoxDrawings makes the icons for the sheet, while Wrapping is
// called from elsewhere and returns a drawing that fills its whole square.
Drawing Present(int light, int dark, const Drawing& sign) {
    return Pile({Solid(Mirrored(Moved(Turned(Leaf(0.3f, 0.15f), 60), {0.26f, 0.66f})), 0xFFEE8C, 0xF5A829),
                 Solid(Box({0.62f, 0.5f}, 0.1f, {0, -0.32f}), light, dark),
                 Solid(Box({0.74f, 0.16f}, 0.08f, {0, 0.32f}), light, dark), sign});
}

std::vector<NamedDrawing> BoxDrawings() {
    const Shape tick = Lines({{-0.28f, -0.34f}, {-0.07f, -0.56f}, {0.3f, -0.12f}}, 0.16f);
    // Cutting a slightly larger disc out of the upper left leaves a crescent, thick at the lower
    // right.
    const Shape pepper = Without(Disc(0.66f, {0, -0.1f}), Disc(0.68f, {-0.5f, 0.22f}));
    const Shape pot = Both(Ellipse({0.58f, 0.48f}, {0, -0.22f}), Line({-0.45f, -0.3f}, {-0.78f, 0.14f}, 0.18f));
    // Drawn upright and then turned by 45 degrees; grip and guard below get the same turn, so the
    // three stay in line. Turned, the tip at 1.08 lies about 0.76 across and up, inside the
    // picture.
    const Shape blade =
        Turned(Polygon({{-0.17f, -0.4f}, {-0.17f, 0.74f}, {0, 1.08f}, {0.17f, 0.74f}, {0.17f, -0.4f}}), 45);
    const Shape pencil =
        Both(Box({0.2f, 0.58f}, 0.06f, {0, 0.26f}), Polygon({{-0.2f, -0.44f}, {0.2f, -0.44f}, {0, -0.9f}}));
    return {
        {"SurpriseBox",
         Present(0xFF9DB0, 0xD9486B, Flat(Moved(Grown(Star(0.28f, 0.13f), 0.03f), {0, -0.36f}), 0xFFF6C8))},
        {"WishBox", Present(0x9ED0FF, 0x4580D9, Flat(tick, 0xFFFFFF))},
        {"Pepper", Pile({Solid(Line({0.2f, 0.45f}, {0.36f, 0.78f}, 0.14f), 0x9BE070, 0x46A04A),
                         Solid(pepper, 0xFF8A66, 0xD93A2B)})},
        {"Teapot", Pile({Solid(Ring(0.24f, 0.1f, {0.58f, -0.16f}), 0xFFFFFF, 0xD9E6E0),
                         Solid(Ellipse({0.28f, 0.14f}, {0, 0.34f}), 0xA8E07A, 0x5CAD66), Solid(pot, 0xFFFFFF, 0xC9DED6),
                         Flat(Moved(Turned(Leaf(0.24f, 0.11f), 40), {0, -0.22f}), 0x5CAD66)})},
        {"MoonBlade",
         Pile({Solid(Turned(Line({0, -0.9f}, {0, -0.4f}, 0.18f), 45), 0x8F85E0, 0x4A4299),
               Solid(blade, 0xF2FBFF, 0x9CC4F0),
               Solid(Turned(Moved(Turned(Leaf(0.46f, 0.12f), 90), {0, -0.42f}), 45), 0xFFEE8C, 0xF5A829)})},
        {"Pencil", Flat(Turned(pencil, 45), 0xFFFFFF)},
    };
}

const Sheet BoxSheet("Assets/Resources", "UI/Item/Boxes", BoxDrawings);

} // namespace

Drawing Wrapping(int light, int dark) {
    // Solid's rim widens the box from 0.94 to 1.03, past the picture's edge at 1, so no side shows
    // a gap. The same ribbon, grown by 0.03, lies below as its outline.
    const Shape ribbon = Both(Box({0.16f, 0.94f}, 0), Box({0.94f, 0.16f}, 0));
    return Pile(
        {Solid(Box({0.94f, 0.94f}, 0), light, dark), Flat(Grown(ribbon, 0.03f), 0xD98F1F), Flat(ribbon, 0xFFE27A)});
}
