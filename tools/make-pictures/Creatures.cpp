// The creatures on the sample's medals.

#include "Drawings.h"

#include <cmath>

namespace {

// Paints the medal and the creatures from back to front into a list of layers, where whatever is
// added later covers what came before. Each creature has a skin of three colours, and Add puts a
// body part on the list as two layers, the grown rim below and the shaded shape above. Feet and
// ears come before the body that hides their inner ends, and the face is put on a body that is
// already there. The order of the calls is therefore part of the picture.
struct Skin {
    Color edge;
    Color top;
    Color bottom;
};

// Always appends exactly two layers, rim first; Sprout relies on that number when it moves its
// leaves.
void Add(Drawing& drawing, const Shape& shape, const Skin& skin) {
    drawing.push_back({Grown(shape, 0.055f), skin.edge, skin.edge});
    drawing.push_back({shape, skin.top, skin.bottom});
}

/// Eyes, cheeks and a smile, around a point between the eyes.
void AddFace(Drawing& drawing, Vector2 place, float width = 0.27f) {
    const Color dark = Paint(0x35221C);
    const Color white = Color::White();
    const Color blush = Paint(0xFF7F6E, 0.45f);
    // The box begins at the disc's middle, so only the lower half of the disc is left: a smile
    // with a straight upper edge.
    const Shape mouth = Common(Disc(0.11f, {0, -0.1f}), Box({0.2f, 0.1f}, 0.02f, {0, -0.2f}));
    drawing.push_back({Moved(Mirrored(Ellipse({0.11f, 0.07f}, {width + 0.13f, -0.15f})), place), blush, blush});
    drawing.push_back({Moved(Mirrored(Ellipse({0.085f, 0.12f}, {width, 0})), place), dark, dark});
    // A loop and not Mirrored, because both glints sit to the upper right of their eye, as if lit
    // from one side.
    for (const float side : {-width, width})
        drawing.push_back({Disc(0.038f, {place.x + side + 0.025f, place.y + 0.05f}), white, white});
    drawing.push_back({Moved(mouth, place), dark, Paint(0xB5443C)});
}

void AddFeet(Drawing& drawing, const Skin& skin) {
    // To be called before the body is added, which then covers the upper part of the feet.
    Add(drawing, Mirrored(Ellipse({0.19f, 0.12f}, {0.28f, -0.8f})), skin);
}

Drawing Medal() {
    // Eighteen waves around the edge, with a radius from 0.885 to 0.955.
    const Shape rim = [](Vector2 point) {
        return std::hypot(point.x, point.y) - 0.92f - 0.035f * std::cos(std::atan2(point.x, point.y) * 18);
    };
    return {{rim, Paint(0xC27A1C), Paint(0x935411)},
            {Grown(rim, -0.045f), Paint(0xFFE07A), Paint(0xF0A62C)},
            {Disc(0.74f), Paint(0xC98A26), Paint(0xD99A32)},
            {Disc(0.7f), Paint(0xFFFBEA), Paint(0xFCE9BE)}};
}

Drawing Sprout() {
    const Skin skin = {Paint(0x3F7A37), Paint(0xD2EE96), Paint(0x7DBE4E)};
    Drawing drawing;
    AddFeet(drawing, skin);
    Add(drawing, Line({0, 0.2f}, {0, 0.5f}, 0.08f), skin);
    Add(drawing, Mirrored(Turned(Moved(Ellipse({0.32f, 0.16f}), {0.3f, 0}), -32.0f)), {skin.edge, skin.top, skin.top});
    // Lifts the last two layers, the rim and the fill of the leaves, to the tip of the stem at
    // 0.5. Feet, stem and leaves make six layers here, so these are numbers 4 and 5. The loop must
    // directly follow the Add of the leaves; anything added in between would be lifted in their
    // place.
    for (Layer& leaf : drawing)
        if (&leaf >= &drawing[drawing.size() - 2]) leaf.shape = Moved(leaf.shape, {0, 0.5f});
    Add(drawing, Ellipse({0.68f, 0.58f}, {0, -0.25f}), skin);
    drawing.push_back({Ellipse({0.4f, 0.26f}, {0, -0.5f}), Paint(0xF4FBD6, 0.7f), Paint(0xF4FBD6, 0.7f)});
    AddFace(drawing, {0, -0.16f});
    return drawing;
}

Drawing Ember() {
    const Skin skin = {Paint(0x9E3A1C), Paint(0xFFC94F), Paint(0xF0663A)};
    // The two side flames differ in height and lean, so they are written out and not mirrored.
    // Melted then joins all three to the body without a crease.
    const Shape flames = Both(Grown(Polygon({{-0.3f, 0.1f}, {0.3f, 0.1f}, {0.08f, 0.86f}}), 0.04f),
                              Both(Grown(Polygon({{-0.56f, 0}, {-0.1f, 0.1f}, {-0.42f, 0.56f}}), 0.04f),
                                   Grown(Polygon({{0.56f, 0}, {0.1f, 0.1f}, {0.48f, 0.5f}}), 0.04f)));
    Drawing drawing;
    AddFeet(drawing, skin);
    Add(drawing, Melted(Ellipse({0.66f, 0.56f}, {0, -0.27f}), flames, 0.14f), skin);
    drawing.push_back({Ellipse({0.4f, 0.26f}, {0, -0.5f}), Paint(0xFFF0B8, 0.75f), Paint(0xFFF0B8, 0.75f)});
    AddFace(drawing, {0, -0.16f});
    return drawing;
}

Drawing Drip() {
    const Skin skin = {Paint(0x24558C), Paint(0xB6ECFA), Paint(0x4B9FE2)};
    // The bent line makes the drop's tip lean to the right, and the wide melting of 0.5 draws it
    // smoothly out of the disc.
    const Shape drop = Melted(Disc(0.6f, {0, -0.26f}), Lines({{0, 0.3f}, {0.06f, 0.62f}, {0.2f, 0.82f}}, 0.1f), 0.5f);
    Drawing drawing;
    AddFeet(drawing, skin);
    Add(drawing, drop, skin);
    drawing.push_back(
        {Turned(Ellipse({0.07f, 0.16f}, {-0.42f, 0}), -16), Paint(0xFFFFFF, 0.75f), Paint(0xFFFFFF, 0.75f)});
    AddFace(drawing, {0, -0.22f});
    return drawing;
}

Drawing Cub() {
    const Skin skin = {Paint(0x6A4127), Paint(0xE9BE90), Paint(0xB98052)};
    Drawing drawing;
    AddFeet(drawing, skin);
    Add(drawing, Mirrored(Disc(0.22f, {0.48f, 0.34f})), skin);
    drawing.push_back({Mirrored(Disc(0.11f, {0.48f, 0.34f})), Paint(0xF6D9C0), Paint(0xF6D9C0)});
    Add(drawing, Ellipse({0.7f, 0.62f}, {0, -0.2f}), skin);
    drawing.push_back({Ellipse({0.27f, 0.19f}, {0, -0.3f}), Paint(0xFBEBDA), Paint(0xFBEBDA)});
    AddFace(drawing, {0, -0.1f}, 0.32f);
    // The nose comes after the face and the light muzzle before it, so the nose lies on top of
    // both.
    drawing.push_back({Ellipse({0.08f, 0.055f}, {0, -0.17f}), Paint(0x35221C), Paint(0x35221C)});
    return drawing;
}

Drawing Twinkle() {
    const Skin skin = {Paint(0xA96D15), Paint(0xFFF0A0), Paint(0xFFC037)};
    Drawing drawing;
    Add(drawing, Moved(Grown(Star(0.74f, 0.46f), 0.13f), {0, -0.06f}), skin);
    AddFace(drawing, {0, -0.02f}, 0.23f);
    return drawing;
}

Drawing Mush() {
    const Color white = Color::White();
    // The box begins at -0.06, the middle of the ellipse, and so keeps its upper half. Its corners
    // round the brim.
    const Shape cap = Common(Ellipse({0.86f, 0.78f}, {0, -0.06f}), Box({1, 0.6f}, 0.16f, {0, 0.54f}));
    Drawing drawing;
    const Skin stalk = {Paint(0x7C3B54), Paint(0xFFF8EA), Paint(0xF4DEC6)};
    AddFeet(drawing, stalk);
    Add(drawing, Box({0.46f, 0.5f}, 0.34f, {0, -0.34f}), stalk);
    AddFace(drawing, {0, -0.32f}, 0.22f);
    // The cap follows the face, unlike the bodies above, so that it hangs over the top of the
    // stalk.
    Add(drawing, cap, {stalk.edge, Paint(0xF58FA6), Paint(0xD9486F)});
    // Common with the cap keeps the spots from reaching over its edge.
    drawing.push_back(
        {Common(cap, Both(Disc(0.15f, {0.06f, 0.36f}), Mirrored(Disc(0.12f, {0.5f, 0.14f})))), white, white});
    return drawing;
}

} // namespace

std::vector<NamedDrawing> Creatures() {
    return {{"Medal", Medal(), 192}, {"Sprout", Sprout(), 160},   {"Ember", Ember(), 160}, {"Drip", Drip(), 160},
            {"Cub", Cub(), 160},     {"Twinkle", Twinkle(), 160}, {"Mush", Mush(), 160}};
}
