/// What the start of the client shows: the mark of the sample's makers, and small things of the title and the comics.

#include "Brushes.h"
#include "engine/math/Scalar.h"

namespace {

constexpr const char* FrameNames[] = {"Mark01", "Mark02", "Mark03", "Mark04", "Mark05", "Mark06",
                                      "Mark07", "Mark08", "Mark09", "Mark10", "Mark11", "Mark12"};

/// A sprout that has risen that far from a teacup.
Drawing CupWithSprout(float grown) {
    const float top = engine::Lerp(-0.08f, 0.3f, engine::Clamp01(grown * 1.8f));
    const float unfolded = engine::Clamp01((grown - 0.3f) / 0.7f);
    const float size = 0.05f + 0.95f * std::sin(unfolded * 1.9f) / std::sin(1.9f); // a little too far, and back
    const Shape leaf = Turned(Moved(Leaf(0.3f, 0.16f), {0, 0.3f}), engine::Lerp(10.0f, 54.0f, unfolded));
    const Shape sprout = Both(Line({0, -0.3f}, {0, top}, 0.07f), Moved(Scaled(Mirrored(leaf), size), {0, top}));
    const Shape cup = Common(Grown(Ellipse({0.5f, 0.56f}, {0, -0.12f}), 0.02f), Box({1, 0.3f}, 0, {0, -0.38f}));
    const auto thin = [](const Shape& shape, int light, int dark) {
        return Pile({Flat(Grown(shape, 0.045f), 0x5A3E28), {{shape, Paint(light), Paint(dark)}}});
    };
    return Pile({thin(sprout, 0xB6F08A, 0x46A04A),
                 thin(Line({-0.58f, -0.76f}, {0.58f, -0.76f}, 0.09f), 0xFFB8A0, 0xE8604C),
                 thin(Ring(0.17f, 0.07f, {0.57f, -0.33f}), 0xFFFFFF, 0xF2E2C4), thin(cup, 0xFFFFFF, 0xEBD5AE),
                 Flat(Grown(Moved(Scaled(SmallHeart(), 0.32f), {0, -0.35f}), 0.02f), 0xE8604C)});
}

std::vector<NamedDrawing> MarkFrames() {
    std::vector<NamedDrawing> frames;
    for (const char* name : FrameNames)
        frames.push_back({name, CupWithSprout(static_cast<float>(frames.size()) / (std::size(FrameNames) - 1)), 252});
    return frames;
}

std::vector<NamedDrawing> TitleThings() {
    constexpr int Ink = 0x3A2A1E;
    const Shape balloon = Box({0.9f, 0.9f}, 0.8f);
    // The tail's white covers the balloon's rim where the two meet.
    const Shape tail = Polygon({{-0.55f, 0.9f}, {0.55f, 0.9f}, {-0.35f, -0.7f}});
    return {
        {"DriftingPetal", {{Turned(Leaf(0.8f, 0.45f), 30), Paint(0xFFE3EC), Paint(0xFF9DB8)}}, 64},
        {"ComicBalloon", Pile({Flat(Grown(balloon, 0.085f), Ink), Flat(balloon, 0xFFFFFF)}), 144, 68},
        {"ComicTail",
         Pile({Flat(Common(Grown(tail, 0.16f), Box({1, 0.8f}, 0, {0, -0.22f})), Ink), Flat(tail, 0xFFFFFF)}), 76},
        {"ComicFrame", Flat(Without(Box({1, 1}, 0.4f), Box({0.6f, 0.6f}, 0.12f)), Ink), 48, 22},
    };
}

const Sheet SplashSheet("Resources", "UI/Splash/Mark", MarkFrames);
const Sheet TitleSheet("Resources", "UI/Kit/Title", TitleThings);

} // namespace
