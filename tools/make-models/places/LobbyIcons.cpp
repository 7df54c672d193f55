/*
 * Draws the lobby's icons from flat shapes and writes each as a PNG. AllIcons pairs a sprite name
 * with its parts, Inked turns the parts into a drawing with dark rims, and WriteLobbyIcons draws
 * that into a square picture. Parts are painted in their listed order, so later ones cover earlier
 * ones. Coordinates have their origin in the middle of the icon, with y upwards, and stay within
 * about 1 each way.
 */
#include "Furniture.h"
#include "ModelWriter.h"
#include "engine/draw/assets/Picture.h"

namespace {

// The two ends of a part's shading from top to bottom, as 0xRRGGBB.
struct Tone {
    int top;
    int bottom;
};
constexpr Tone Gold = {0xFFE27A, 0xF5B32E};
constexpr Tone Red = {0xFF8E7E, 0xE8564C};
constexpr Tone Blue = {0x8AD8F0, 0x4CA4DC};
constexpr Tone Green = {0xA4E070, 0x52B25A};
constexpr Tone Violet = {0xC4B0FF, 0x8E78E0};
constexpr Tone Paper = {0xFFFDF5, 0xFBE9C6};
constexpr Tone Wood = {0xE2B074, 0xB98048};

using Parts = std::vector<std::pair<Shape, Tone>>;

/// Each part has a dark rim of its own.
Drawing Inked(const Parts& parts) {
    // One colour at both ends keeps the rim flat, while the part itself is shaded.
    constexpr Color Ink = Paint(0x5A3E28);
    Drawing drawing;
    for (const auto& [shape, tone] : parts) {
        // The rim is a larger copy laid down first, so 0.06 of it stays visible around the part.
        // Since the rim comes with each part and not with the whole icon, parts that overlap are
        // still set apart by a line.
        drawing.push_back({Grown(shape, 0.06f), Ink, Ink});
        drawing.push_back({shape, Paint(tone.top), Paint(tone.bottom)});
    }
    return drawing;
}

// Growing rounds the corners but also pushes the outline out by 0.06, and Inked adds as much
// again. A corner at 0.8 therefore ends near 0.92, so leave that room to the icon's edge.
Shape Rounded(std::vector<Vector2> corners) {
    return Grown(Polygon(std::move(corners)), 0.06f);
}

// The inner corners lie at 0.48 of the radius, so a star of 0.3 has them at 0.144 before it grows
// by 0.04. It is moved last, because the star is built around the origin.
Shape SoftStar(float radius, Vector2 center = {}) {
    return Moved(Grown(Star(radius, radius * 0.48f), 0.04f), center);
}

// Just the right half is described: a disc for the lobe and a triangle down to the tip. The
// triangle has two corners on x = 0, so the mirrored halves join without a gap.
Shape Heart() {
    return Mirrored(Both(Disc(0.42f, {0.36f, 0.28f}), Rounded({{0, -0.72f}, {0.62f, 0.02f}, {0, 0.3f}})));
}

// The names become file names in WriteLobbyIcons, so renaming one here also renames the sprite
// that the lobby's screens refer to.
std::vector<std::pair<std::string, Parts>> AllIcons() {
    // Five petals: two mirrored pairs and one on top, each about 0.31 to 0.33 from (0, 0.32),
    // where the icon that uses the flower puts its golden centre.
    const Shape flower =
        Both(Mirrored(Both(Disc(0.24f, {0.31f, 0.42f}), Disc(0.24f, {0.2f, 0.08f}))), Disc(0.24f, {0, 0.63f}));
    // Symmetric parts give their right half to Mirrored, as in the house of the first icon, whose
    // outline starts and ends on x = 0. Shapes joined by Both or Melted share one rim; listed as
    // separate parts they would get a line between them.
    return {
        {"btn_navi_icon_deco",
         {{Mirrored(Rounded(
               {{0, 0.42f}, {0.3f, 0.62f}, {0.8f, 0.3f}, {0.6f, 0}, {0.42f, 0.1f}, {0.42f, -0.64f}, {0, -0.64f}})),
           Blue},
          {SoftStar(0.2f, {0, -0.12f}), Gold}}},
        {"btn_navi_icon_post",
         {{Box({0.8f, 0.56f}, 0.12f), Paper},
          {Rounded({{-0.7f, 0.48f}, {0.7f, 0.48f}, {0, -0.08f}}), Paper},
          {Disc(0.16f, {0, -0.08f}), Red}}},
        {"btn_navi_icon_dictionary",
         {{Box({0.6f, 0.7f}, 0.12f, {0.04f, -0.1f}), Paper},
          {Box({0.62f, 0.66f}, 0.12f, {0, 0.12f}), Green},
          {SoftStar(0.28f, {0, 0.12f}), Gold}}},
        {"btn_navi_icon_worldmap",
         {{Rounded({{-0.78f, 0.45f},
                    {-0.26f, 0.58f},
                    {0.26f, 0.42f},
                    {0.78f, 0.56f},
                    {0.78f, -0.56f},
                    {0.26f, -0.7f},
                    {-0.26f, -0.54f},
                    {-0.78f, -0.68f}}),
           Paper},
          {Melted(Disc(0.25f, {-0.35f, -0.05f}), Ellipse({0.36f, 0.2f}, {0.22f, -0.25f}), 0.2f), Green},
          {Both(Disc(0.3f, {0.2f, 0.55f}), Rounded({{0.02f, 0.4f}, {0.38f, 0.4f}, {0.2f, 0}})), Red},
          {Disc(0.07f, {0.2f, 0.56f}), Paper}}},
        {"btn_navi_icon_calendar",
         {{Box({0.7f, 0.68f}, 0.14f, {0, -0.06f}), Paper},
          {Box({0.7f, 0.17f}, 0.12f, {0, 0.48f}), Red},
          {Lines({{-0.3f, -0.2f}, {-0.06f, -0.42f}, {0.34f, 0}}, 0.14f), Green}}},
        {"btn_navi_icon_upgrade",
         {{Rounded({{0, 0.78f},
                    {0.62f, 0.1f},
                    {0.26f, 0.1f},
                    {0.26f, -0.68f},
                    {-0.26f, -0.68f},
                    {-0.26f, 0.1f},
                    {-0.62f, 0.1f}}),
           Green},
          {SoftStar(0.28f, {0.52f, -0.45f}), Gold}}},
        {"btn_navi_icon_trophy",
         {{Mirrored(Ring(0.22f, 0.1f, {0.56f, 0.36f})), Gold},
          {Both(Common(Ellipse({0.52f, 0.85f}, {0, 0.62f}), Box({1, 0.5f}, 0, {0, 0.22f})),
                Box({0.1f, 0.3f}, 0, {0, -0.35f})),
           Gold},
          {Box({0.42f, 0.13f}, 0.06f, {0, -0.66f}), Wood}}},
        {"btn_navi_icon_deco_lobby",
         {{Line({0, 0}, {0, -0.4f}, 0.1f), Green},
          {flower, Red},
          {Disc(0.14f, {0, 0.32f}), Gold},
          {Rounded({{-0.38f, -0.42f}, {0.38f, -0.42f}, {0.26f, -0.8f}, {-0.26f, -0.8f}}), Wood}}},
        {"btn_navi_icon_seasonpass",
         {{Turned(Without(Box({0.8f, 0.48f}, 0.1f), Mirrored(Disc(0.17f, {0.8f, 0}))), -14), Violet},
          {SoftStar(0.28f), Gold}}},
        {"MenuMedals",
         {{Mirrored(Rounded({{0.1f, -0.2f}, {0.42f, -0.15f}, {0.6f, -0.74f}, {0.22f, -0.78f}})), Red},
          {Disc(0.62f, {0, 0.2f}), Gold},
          {SoftStar(0.32f, {0, 0.2f}), Paper}}},
        {"MenuDeck",
         {{Turned(Box({0.4f, 0.58f}, 0.1f, {-0.3f, 0}), -16), Blue},
          {Turned(Box({0.4f, 0.58f}, 0.1f, {0.3f, 0}), 16), Green},
          {Box({0.42f, 0.62f}, 0.1f, {0, 0.04f}), Paper},
          {Scaled(Heart(), 0.34f), Red}}},
        {"MenuShop",
         {{Box({0.62f, 0.48f}, 0.08f, {0, -0.26f}), Paper},
          {Box({0.18f, 0.26f}, 0.08f, {0, -0.47f}), Blue},
          {Mirrored(Box({0.25f, 0.3f}, 0.2f, {0.54f, 0.38f})), Red},
          {Box({0.25f, 0.3f}, 0.2f, {0, 0.38f}), Paper}}},
        {"MenuSummon",
         {{Disc(0.62f, {0, 0.18f}), Violet},
          {SoftStar(0.3f, {0, 0.2f}), Paper},
          {Box({0.5f, 0.14f}, 0.1f, {0, -0.62f}), Gold}}},
        {"MenuEvents",
         {{Mirrored(Turned(Ellipse({0.28f, 0.16f}, {0.1f, 0.64f}), 18)), Gold},
          {Box({0.6f, 0.48f}, 0.08f, {0, -0.28f}), Red},
          {Box({0.72f, 0.14f}, 0.08f, {0, 0.28f}), Red},
          {Box({0.11f, 0.59f}, 0.02f, {0, -0.17f}), Gold}}},
        {"MenuCamera",
         {{Both(Box({0.78f, 0.52f}, 0.16f, {0, -0.1f}), Box({0.3f, 0.2f}, 0.1f, {0, 0.42f})), Blue},
          {Disc(0.34f, {0, -0.08f}), Paper},
          {Disc(0.15f, {0, -0.08f}), Violet}}},
        {"MenuHourglass",
         {{Both(Rounded({{-0.38f, 0.6f}, {0.38f, 0.6f}, {0, -0.05f}}),
                Rounded({{-0.38f, -0.6f}, {0.38f, -0.6f}, {0, 0.05f}})),
           Blue},
          {Box({0.56f, 0.09f}, 0.08f, {0, 0.7f}), Wood},
          {Box({0.56f, 0.09f}, 0.08f, {0, -0.7f}), Wood}}},
        {"MenuTurn",
         {{Box({0.36f, 0.62f}, 0.12f, {-0.38f, 0.12f}), Paper}, {Box({0.62f, 0.36f}, 0.12f, {0.16f, -0.38f}), Blue}}},
        {"MenuLike", {{Heart(), Red}}},
    };
}

} // namespace

void WriteLobbyIcons(const Order& order) {
    constexpr int Side = 128;
    for (const auto& [name, parts] : AllIcons()) {
        engine::Picture picture(Side, Side);
        // The drawing fills the whole picture, from its corner at 0, 0 over the full side. Shapes
        // are measured in units of the icon and not in pixels, so another Side changes the
        // sharpness and leaves the layout alone.
        Draw(Inked(parts), picture, 0, 0, Side, Side);
        WriteFile(order.Downloaded("UI/OutGame/Lobby/Sprite/" + name + ".png"), picture.ToPng());
    }
}
