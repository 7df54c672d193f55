// The frames around players' pictures with their backdrops, and the signs of the friends' screens.

#include "Brushes.h"

namespace {

Drawing Rim(int light, int dark) {
    const Shape hole = Box({0.82f, 0.82f}, 0.26f);
    const Color shade = Paint(dark);
    const Color edge = {shade.r * 0.65f, shade.g * 0.6f, shade.b * 0.6f, 1.0f};
    return {{Without(Box({1, 1}, 0.4f), hole), edge, edge},
            {Without(Box({0.965f, 0.965f}, 0.37f), Grown(hole, 0.025f)), Paint(light), shade}};
}

/// A rim with an ornament on two opposite corners. The ornament is drawn as large as a whole picture.
Drawing Adorned(int light, int dark, const Drawing& ornament) {
    Drawing frame = Rim(light, dark);
    for (const auto& [corner, size] : {std::pair(Vector2{-0.68f, 0.68f}, 0.33f), {{0.74f, -0.74f}, 0.26f}})
        for (Layer layer : ornament) {
            layer.shape = Moved(Scaled(layer.shape, size), corner);
            frame.push_back(layer);
        }
    return frame;
}

Shape Petals() {
    Shape petals = Disc(0.3f);
    for (int petal = 0; petal < 5; ++petal)
        petals = Both(petals, Turned(Disc(0.34f, {0, 0.5f}), 72.0f * static_cast<float>(petal)));
    return petals;
}

Drawing Backdrop(int top, int bottom) {
    return {{Box({1, 1}, 0.36f), Paint(top), Paint(bottom)}};
}

std::vector<NamedDrawing> PortraitFrames() {
    const Drawing ivy = Pile({Solid(Moved(Turned(Leaf(0.62f, 0.32f), -10), {-0.3f, -0.15f}), 0x9FE07A, 0x3F9A45),
                              Solid(Moved(Turned(Leaf(0.62f, 0.32f), 80), {0.2f, 0.35f}), 0xC4F08F, 0x57B04F)});
    const Drawing drop = Pile({Solid(Drop(), 0xD5F4FF, 0x4FB2F0), Gleam({-0.2f, -0.15f})});
    const Drawing blossom = Pile({Solid(Petals(), 0xFFF1F6, 0xFFA9C9), Flat(Disc(0.24f), 0xFFCF4A)});
    const Drawing flame =
        Pile({Solid(Drop(), 0xFFB347, 0xF0582C), Flat(Moved(Scaled(Drop(), 0.5f), {0, -0.28f}), 0xFFF0A0)});
    const Drawing moon = Solid(Without(Disc(0.8f), Disc(0.66f, {0.42f, -0.3f})), 0xFFF8C9, 0xFFD45C);
    constexpr int Side = 192;
    return {
        {"BrassFrame", Rim(0xFFE896, 0xF0A62C), Side},
        {"IvyFrame", Adorned(0xC99A62, 0x96642F, ivy), Side},
        {"TideFrame", Adorned(0x9BE3F5, 0x3A8FD9, drop), Side},
        {"BlossomFrame", Adorned(0xFFD3E3, 0xF27BA8, blossom), Side},
        {"EmberFrame", Adorned(0xFF9A5C, 0xC9382B, flame), Side},
        {"MoonFrame", Adorned(0xB9A9F5, 0x5E4BB8, moon), Side},
        {"SkyBackdrop", Backdrop(0x9BDAF5, 0xE4F6E0)},
        {"IvyBackdrop", Backdrop(0xBDE8A0, 0xF3F9D8)},
        {"TideBackdrop", Backdrop(0x6FC9E8, 0xD8F7F2)},
        {"BlossomBackdrop", Backdrop(0xFFDDE9, 0xFFF7EA)},
        {"EmberBackdrop", Backdrop(0xFFC27A, 0xFFF0CF)},
        {"MoonBackdrop", Backdrop(0x35306E, 0x8A7FD0)},
    };
}

/// White, for whoever shows it to colour.
Drawing PlaceMedal() {
    const Shape ribbons =
        Mirrored(Polygon({{0.05f, -0.3f}, {0.5f, -0.2f}, {0.72f, -0.85f}, {0.44f, -0.76f}, {0.28f, -0.95f}}));
    return Pile({Solid(Scaled(ribbons, 0.94f), 0xD9D9D9, 0xBFBFBF), Solid(Disc(0.68f, {0, 0.18f}), 0xFFFFFF, 0xE0E0E0),
                 Flat(Ring(0.54f, 0.05f, {0, 0.18f}), 0x000000, 0.14f)});
}

std::vector<NamedDrawing> FriendSigns() {
    const Drawing friends =
        Pile({Solid(Common(Disc(0.5f, {0.36f, -0.55f}), Box({1, 0.4f}, 0, {0, -0.26f})), 0xFFC2D6, 0xF27BA8),
              Solid(Disc(0.3f, {0.36f, 0.3f}), 0xFFE9CF, 0xF5C396),
              Solid(Common(Disc(0.56f, {-0.28f, -0.68f}), Box({1, 0.4f}, 0, {0, -0.4f})), 0x8FE0B0, 0x2F9A68),
              Solid(Disc(0.35f, {-0.28f, 0.24f}), 0xFFE9CF, 0xF5C396),
              Flat(Moved(Mirrored(Disc(0.05f, {0.13f, 0})), {-0.28f, 0.23f}), 0x5A3E28),
              Flat(Moved(Mirrored(Disc(0.045f, {0.11f, 0})), {0.41f, 0.3f}), 0x5A3E28)});
    return {
        {"PlaceMedal", PlaceMedal(), 160},
        {"Risen", Flat(Box({1, 1}, 0.95f), 0x2F9A68), 64, 31},
        {"Fallen", Flat(Box({1, 1}, 0.95f), 0xDD5A45), 64, 31},
        {"PageOn", Flat(Disc(0.9f), 0x2F9A68), 48},
        {"PageOff", Flat(Disc(0.7f), 0xC9AC80), 48},
        {"TwoFriends", friends, 160},
    };
}

const Sheet PortraitSheet("Assets/Resources", "UI/Item/Portraits", PortraitFrames);
const Sheet FriendSheet("Assets/Resources", "UI/Social", FriendSigns);

} // namespace
