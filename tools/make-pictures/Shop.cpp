/// The shop's goods, and the numbers of the collection book's slots.

#include "Brushes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr int WareSide = 192;

Drawing Placed(Drawing drawing, float size, Vector2 center, float degrees = 0) {
    for (Layer& layer : drawing)
        layer.shape = Moved(Turned(Scaled(layer.shape, size), degrees), center);
    return drawing;
}

Drawing ValuableNamed(std::string_view name) {
    const std::vector<NamedDrawing> valuables = Valuables();
    return std::ranges::find(valuables, name, &NamedDrawing::name)->layers;
}

Shape Twinkle(float size, Vector2 center) {
    return Moved(Both(Leaf(size, size / 4), Turned(Leaf(size, size / 4), 90)), center);
}

Drawing Heap(const Drawing& piece) {
    return Pile({Placed(piece, 0.55f, {0, 0.3f}), Placed(piece, 0.55f, {-0.4f, -0.3f}, -14),
                 Placed(piece, 0.55f, {0.4f, -0.3f}, 14), Flat(Twinkle(0.18f, {0.68f, 0.56f}), 0xFFD24D)});
}

Drawing Chest(const Drawing& piece, int light, int dark) {
    return Pile({Placed(piece, 0.42f, {0, 0.5f}), Placed(piece, 0.42f, {-0.42f, 0.22f}, -20),
                 Placed(piece, 0.42f, {0.42f, 0.22f}, 20), Solid(Box({0.78f, 0.4f}, 0.12f, {0, -0.4f}), light, dark),
                 Flat(Mirrored(Box({0.08f, 0.4f}, 0, {0.5f, -0.4f})), 0xFFE27A),
                 Solid(Disc(0.12f, {0, -0.26f}), 0xFFEE8C, 0xF5A829)});
}

Drawing Basket(const Drawing& left, const Drawing& right) {
    const Shape bowl = Common(Ellipse({0.8f, 0.82f}, {0, -0.02f}), Box({1, 0.45f}, 0, {0, -0.5f}));
    return Pile({Solid(Ring(0.62f, 0.05f, {0, 0.18f}), 0xE0B070, 0xB07A4A), Placed(left, 0.46f, {-0.28f, 0.2f}, -14),
                 Placed(right, 0.46f, {0.3f, 0.18f}, 14), Solid(bowl, 0xF0C98A, 0xB07A4A),
                 Solid(Box({0.8f, 0.07f}, 0.07f, {0, -0.1f}), 0xFF9DB0, 0xD9486B)});
}

Drawing Capsule(int light, int dark) {
    const Shape ball = Disc(0.72f);
    return Pile({Solid(ball, light, dark), Flat(Common(ball, Ring(0.9f, 0.16f, {0.75f, -0.95f})), 0xFFFFFF, 0.45f),
                 Flat(Turned(Grown(Star(0.36f, 0.17f), 0.04f), -12), 0xFFF6C8), Gleam({-0.42f, 0.36f}),
                 Flat(Both(Twinkle(0.2f, {0.74f, 0.7f}), Twinkle(0.14f, {-0.78f, -0.66f})), 0xFFD24D)});
}

std::vector<NamedDrawing> WareDrawings() {
    const Drawing coin = ValuableNamed("Coin");
    const Drawing gem = ValuableNamed("Gem");
    const Drawing starCoin = Pile({Solid(Disc(0.82f), 0xC2A3FF, 0x7A52D9), Flat(Ring(0.66f, 0.05f), 0xFFFFFF, 0.6f),
                                   Flat(Grown(Star(0.44f, 0.2f), 0.04f), 0xFFEB80)});
    const Drawing pass = Pile({Solid(Box({0.8f, 0.52f}, 0.14f), 0xFFEE8C, 0xF5A829),
                               Flat(Box({0.04f, 0.4f}, 0.04f, {0.44f, 0}), 0xFFFFFF, 0.7f),
                               Solid(Moved(Turned(Leaf(0.34f, 0.16f), 35), {-0.18f, 0}), 0xC2A3FF, 0x7A52D9)});
    return {
        {"GoldHeap", Heap(coin), WareSide},
        {"GoldChest", Chest(coin, 0xC99560, 0x8A5630), WareSide},
        {"CrystalHeap", Heap(gem), WareSide},
        {"CrystalChest", Chest(gem, 0x9ED0FF, 0x4580D9), WareSide},
        {"Basket", Basket(coin, gem), WareSide},
        {"StarBasket", Basket(starCoin, gem), WareSide},
        {"StarCoin", starCoin, WareSide},
        {"PremiumPass", Placed(pass, 1, {}, -12), WareSide},
        {"Capsule", Capsule(0x8FE0A8, 0x2F9A68), WareSide},
        {"GoldCapsule", Capsule(0xFFD166, 0xF0862E), WareSide},
        {"StarCapsule", Capsule(0xC2A3FF, 0x7A52D9), WareSide},
    };
}

/// A stroke around an ellipse, anticlockwise from the first angle to the second, in degrees.
std::vector<Vector2> Arc(Vector2 center, Vector2 radii, float from, float to) {
    constexpr int Steps = 16;
    std::vector<Vector2> points;
    for (int step = 0; step <= Steps; ++step) {
        const float angle = std::lerp(from, to, static_cast<float>(step) / Steps) * std::numbers::pi_v<float> / 180;
        points.push_back({center.x + radii.x * std::cos(angle), center.y + radii.y * std::sin(angle)});
    }
    return points;
}

Shape Digit(int digit) {
    const auto stroke = [](const std::vector<Vector2>& points) { return Lines(points, 0.22f); };
    const Shape six = Both(stroke(Arc({0, -0.24f}, {0.3f, 0.32f}, 0, 360)), stroke({{0.14f, 0.56f}, {-0.26f, -0.08f}}));
    const std::array<Shape, 10> digits = {
        stroke(Arc({}, {0.3f, 0.56f}, 0, 360)),
        stroke({{-0.16f, 0.38f}, {0.08f, 0.56f}, {0.08f, -0.56f}}),
        Both(stroke(Arc({0, 0.28f}, {0.28f, 0.28f}, -35, 170)),
             stroke({{0.23f, 0.12f}, {-0.28f, -0.56f}, {0.3f, -0.56f}})),
        Both(stroke(Arc({-0.02f, 0.3f}, {0.27f, 0.26f}, -90, 150)),
             stroke(Arc({-0.02f, -0.26f}, {0.31f, 0.3f}, -150, 90))),
        stroke({{0.16f, -0.56f}, {0.16f, 0.56f}, {-0.34f, -0.24f}, {0.36f, -0.24f}}),
        Both(stroke({{0.26f, 0.56f}, {-0.18f, 0.56f}, {-0.23f, 0.04f}}),
             stroke(Arc({-0.02f, -0.21f}, {0.32f, 0.35f}, -145, 130))),
        six,
        stroke({{-0.3f, 0.56f}, {0.3f, 0.56f}, {-0.1f, -0.56f}}),
        Both(stroke(Arc({0, 0.31f}, {0.25f, 0.25f}, 0, 360)), stroke(Arc({0, -0.25f}, {0.3f, 0.31f}, 0, 360))),
        Turned(six, 180),
    };
    return digits.at(static_cast<std::size_t>(digit));
}

std::vector<NamedDrawing> NumberDrawings() {
    static std::array<std::string, 12> names;
    std::vector<NamedDrawing> numbers;
    for (std::string& name : names) {
        const int number = static_cast<int>(numbers.size()) + 1;
        name = "img_number_" + std::to_string(number);
        const Shape shape =
            number < 10 ? Digit(number) : Both(Moved(Digit(1), {-0.48f, 0}), Moved(Digit(number - 10), {0.32f, 0}));
        numbers.push_back({name.c_str(), Flat(shape, 0xFFFFFF), 64});
    }
    return numbers;
}

const Sheet WareSheet("Assets/Resources", "UI/Item/Wares", WareDrawings);
const Sheet NumberSheet("Assets/Resources", "UI/Atlas/Dictionary", NumberDrawings);

} // namespace
