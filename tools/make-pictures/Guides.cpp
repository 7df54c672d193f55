/// The hand that leads a new player, and the picture of how to tag.
#include "Brushes.h"

#include <cmath>

namespace {

/// A white glove. Its finger points up, and ends at (-0.2, 0.88).
Drawing Hand() {
    const Shape finger = Line({-0.2f, 0.72f}, {-0.2f, -0.1f}, 0.3f);
    const Shape knuckles =
        Both(Both(Disc(0.16f, {0.08f, 0.14f}), Disc(0.155f, {0.33f, 0.08f})), Disc(0.14f, {0.55f, -0.02f}));
    const Shape palm = Box({0.5f, 0.36f}, 0.3f, {0.18f, -0.26f});
    const Shape thumb = Line({-0.62f, 0.0f}, {-0.28f, -0.36f}, 0.27f);
    const Shape glove = Melted(Both(finger, knuckles), Melted(palm, thumb, 0.06f), 0.04f);
    const Shape cuff = Box({0.4f, 0.11f}, 0.09f, {0.18f, -0.74f});
    return Pile({Flat(Grown(Both(glove, cuff), 0.075f), 0x4A3322),
                 {{glove, Paint(0xFFFFFF), Paint(0xF1E4D0)}},
                 Flat(Line({-0.05f, 0.18f}, {-0.05f, -0.02f}, 0.04f), 0xB99F82),
                 Flat(Line({0.21f, 0.16f}, {0.21f, -0.04f}, 0.04f), 0xB99F82),
                 Flat(Line({0.45f, 0.08f}, {0.45f, -0.09f}, 0.04f), 0xB99F82),
                 Flat(Grown(cuff, 0.04f), 0x4A3322),
                 {{cuff, Paint(0xFFD75E), Paint(0xF5A21F)}}});
}

std::vector<NamedDrawing> GuideDrawings() {
    return {
        {"GuideHand", Hand(), 256},
        {"GuideLight", Pile({{{Disc(0.5f), Paint(0xFFC93C), Paint(0xFFC93C), 0.9f}}, Flat(Disc(0.3f), 0xFFFBE6)}), 64}};
}

const Sheet GuideSheet("Assets/Resources", "UI/Tutorial/Guide", GuideDrawings);

Drawing Placed(Drawing drawing, float scale, Vector2 center) {
    for (Layer& layer : drawing)
        layer.shape = Moved(Scaled(layer.shape, scale), center);
    return drawing;
}

Drawing WithFace(Drawing creature) {
    return Pile({std::move(creature), Flat(Mirrored(Ellipse({0.06f, 0.1f}, {0.2f, -0.08f})), 0x3A2A20),
                 Flat(Lines({{-0.08f, -0.26f}, {0, -0.32f}, {0.08f, -0.26f}}, 0.05f), 0x3A2A20)});
}

} // namespace

Drawing TagHelp() {
    constexpr Vector2 Card = {-0.5f, -0.62f};
    constexpr Vector2 Fighter = {0.42f, 0.5f};
    Drawing way;
    for (int dot = 2; dot < 9; ++dot) {
        const float share = static_cast<float>(dot) / 11;
        const Vector2 bow = Vector2{-0.22f, 0.18f} * std::sin(share * 3.14f);
        way = Pile({way, Flat(Disc(0.035f, Card + (Fighter - Card) * share + bow), 0xFFFFFF)});
    }
    return Pile({{{Box({0.98f, 0.98f}, 0.1f), Paint(0xA5DB6A), Paint(0x7CC653)}},
                 Flat(Ellipse({0.75f, 0.5f}, {0.15f, 0.3f}), 0xEBCB8F),
                 Flat(Ellipse({0.3f, 0.14f}, Fighter - Vector2{0, 0.22f}), 0x8FD8FF),
                 Flat(Box({0.9f, 0.26f}, 0.1f, {0, -0.66f}), 0xFFF3DA),
                 way,
                 Placed(WithFace(Solid(Drop(), 0x9FE3FF, 0x3591E8)), 0.34f, Fighter),
                 Placed(Solid(Ring(0.85f, 0.14f), 0xFFE98A, 0xF5A21F), 0.24f, Card),
                 Placed(WithFace(Solid(Grown(Star(0.66f, 0.38f), 0.1f), 0xFFE98A, 0xF5B81F)), 0.2f, Card),
                 Placed(Hand(), 0.3f, {-0.1f, -0.2f})});
}
