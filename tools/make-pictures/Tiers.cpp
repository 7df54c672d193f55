// The badges of the arena's tiers, and its other signs.
#include "Emblems.h"

namespace {

Shape Crest() {
    return Both(Box({0.56f, 0.3f}, 0.14f, {0, 0.36f}), Common(Leaf(0.8f, 0.56f), Box({1, 0.6f}, 0, {0, -0.4f})));
}

/// A higher tier has more feathers on its wings.
Drawing Badge(Shades shades, int feathers, const Shape& sign) {
    Drawing wings;
    for (int feather = feathers - 1; feather >= 0; --feather) {
        const float step = static_cast<float>(feather);
        const Shape one =
            Moved(Turned(Leaf(0.3f, 0.11f), 38 + 24 * step), {0.66f - 0.03f * step * step, 0.4f - 0.32f * step});
        wings = Pile({wings, Solid(Mirrored(one), Snow, shades.light)});
    }
    return Pile({wings, Solid(Crest(), shades.light, shades.dark), Flat(Grown(Crest(), -0.1f), shades.dark, 0.45f),
                 Flat(Moved(Scaled(sign, 0.46f), {0, 0.06f}), Snow), Gleam({-0.36f, 0.46f})});
}

Drawing CrossedBlades() {
    const Shape blade = Scaled(Blade(), 0.92f);
    return Pile({Solid(Turned(blade, -90), 0xFFFFFF, 0x9DB8D9), Solid(blade, 0xFFE896, 0xF0A52E)});
}

std::vector<NamedDrawing> Tiers() {
    const Shape sprout =
        Both(Mirrored(Moved(Turned(Leaf(0.5f, 0.24f), 50), {0.38f, 0.26f})), Line({0, 0}, {0, -0.7f}, 0.2f));
    const Shape star = Grown(Star(0.8f, 0.38f), 0.06f);
    return {
        {"Star", Badge({0xC9A8FF, 0x7A52D9}, 3, star), 320},
        {"Gold", Badge({0xFFE066, 0xE8A01E}, 3, Tribes()[5].sign), 320},
        {"Silver", Badge({0xE3ECF5, 0x8CA0B8}, 2, Twinkle(1.1f)), 320},
        {"Bronze", Badge({0xF0B482, 0xB0693A}, 1, Chevrons()), 320},
        {"Sprout", Badge({0x9BE070, 0x35A052}, 0, sprout), 320},
        {"Arena", CrossedBlades(), 320},
        {"Play", Flat(Grown(Polygon({{-0.4f, -0.56f}, {-0.4f, 0.56f}, {0.6f, 0}}), 0.14f), Snow), 96},
    };
}

const Sheet TiersSheet("Assets/Resources", "UI/Tiers", Tiers);

} // namespace

Drawing AttackEffect(int light, int dark) {
    return Token(Disc(0.81f), {"", {light, dark}, Blade()});
}
