// What a stage is marked with: the sign of its type, which the stage's screen finds by this name, and that of an event.

#include "Emblems.h"

namespace {

Drawing Coin(int light, int dark, const Shape& sign) {
    return Token(Disc(0.81f), {"", {light, dark}, sign});
}

Shape Pennant() {
    return Both(Line({-0.46f, -0.8f}, {-0.46f, 0.8f}, 0.2f),
                Grown(Polygon({{-0.4f, 0.68f}, {0.76f, 0.28f}, {-0.4f, -0.12f}}), 0.07f));
}

Shape Blossom() {
    Shape petals = Disc(0.3f, {0, 0.5f});
    for (const float degrees : {72.0f, 144.0f, 216.0f, 288.0f})
        petals = Both(petals, Turned(Disc(0.3f, {0, 0.5f}), degrees));
    return Without(petals, Disc(0.2f));
}

Shape Keyhole() {
    return Both(Disc(0.4f, {0, 0.28f}), Polygon({{-0.16f, 0.1f}, {0.16f, 0.1f}, {0.36f, -0.76f}, {-0.36f, -0.76f}}));
}

Shape Engine() {
    return All({Box({0.78f, 0.26f}, 0.1f, {0, -0.12f}), Box({0.28f, 0.48f}, 0.08f, {0.5f, 0.14f}),
                Box({0.12f, 0.26f}, 0.04f, {-0.46f, 0.34f}), Mirrored(Disc(0.24f, {0.44f, -0.52f}))});
}

std::vector<NamedDrawing> StageSigns() {
    const Shape flame = Tribes()[2].sign;
    return {
        {"Bonus", Coin(0xFFC15E, 0xE8452E, flame), 112},
        {"icon_n01_pve", Coin(0x8CE0A0, 0x2F9A68, Pennant()), 72},
        {"icon_n01_event", Coin(0xFFA8D0, 0xD94F8F, Blossom()), 72},
        {"icon_n01_eventrental", Coin(0xFFA3B8, 0xE04F7A, Scaled(SmallHeart(), 1.6f)), 72},
        {"icon_n01_weekly1", Coin(0x9FDBFF, 0x3F8CE8, Keyhole()), 72},
        {"icon_n01_wanted", Coin(0xFFCB61, 0xD9791C, Grown(Star(0.8f, 0.36f), 0.05f)), 72},
        {"icon_n01_train", Coin(0xA9A3F0, 0x4A4399, Engine()), 72},
    };
}

const Sheet StageSignsSheet("Assets/Resources", "UI/StageSigns", StageSigns);

} // namespace
