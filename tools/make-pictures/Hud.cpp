/// What a battle shows over its field: digits, bars, marks and the icons of buffs. All of it is one picture, so that
/// the gauges of many actors are drawn in one go.
#include "Emblems.h"
#include "engine/base/StableSort.h"

#include <deque>

namespace {

constexpr Shades Gold{0xFFE98A, 0xF5A21F};
constexpr Shades Ember{0xFFB05C, 0xE8452E};
constexpr Shades Venom{0xD9A3FF, 0x8F45D1};
constexpr Shades Sky{0x9FE3FF, 0x3591E8};

/// A drawing's name is a plain pointer; this keeps those that are put together.
const char* Kept(std::string name) {
    static std::deque<std::string> names;
    return names.emplace_back(std::move(name)).c_str();
}

/// For a picture that is shown `ratio` times as wide as high; the shape is given as it will be seen.
Shape Stretched(Shape shape, float ratio) {
    const Vector2 scale = ratio > 1 ? Vector2{ratio, 1} : Vector2{1, 1 / ratio};
    return [=](Vector2 point) { return shape({point.x * scale.x, point.y * scale.y}) * 2 / (scale.x + scale.y); };
}

/// With the dark outline and the shadow that keep it readable on any ground.
Drawing Outlined(const Shape& shape, Shades shades, int outline, float width = 0.13f) {
    return Pile({Flat(Moved(Grown(shape, width), {0, -0.06f}), outline),
                 Flat(Grown(shape, width), outline),
                 {{shape, Paint(shades.light), Paint(shades.dark)}}});
}

// Digits

Shape Digit(int digit) {
    constexpr float Pen = 0.31f;
    const Shape six =
        Both(Arc({0, -0.23f}, {0.33f, 0.35f}, 0, 360, Pen), Arc({0.2f, -0.2f}, {0.53f, 0.78f}, 270, 358, Pen));
    const Shape digits[] = {
        Arc({}, {0.34f, 0.58f}, 0, 360, Pen),
        Lines({{-0.24f, 0.38f}, {0.08f, 0.58f}, {0.08f, -0.58f}}, Pen),
        Both(Arc({0, 0.27f}, {0.32f, 0.31f}, -75, 125, Pen),
             Lines({{0.26f, 0.09f}, {-0.32f, -0.57f}, {0.35f, -0.57f}}, Pen)),
        Both(Arc({-0.02f, 0.31f}, {0.31f, 0.27f}, -60, 180, Pen), Arc({-0.02f, -0.27f}, {0.35f, 0.31f}, 0, 245, Pen)),
        Lines({{0.18f, -0.58f}, {0.18f, 0.58f}, {-0.39f, -0.26f}, {0.39f, -0.26f}}, Pen * 0.93f),
        Both(Lines({{0.3f, 0.57f}, {-0.22f, 0.57f}, {-0.27f, 0.04f}}, Pen),
             Arc({-0.02f, -0.22f}, {0.36f, 0.36f}, -42, 238, Pen)),
        six,
        Lines({{-0.34f, 0.57f}, {0.35f, 0.57f}, {-0.1f, -0.58f}}, Pen),
        Both(Arc({0, 0.32f}, {0.28f, 0.27f}, 0, 360, Pen * 0.93f),
             Arc({0, -0.27f}, {0.34f, 0.32f}, 0, 360, Pen * 0.93f)),
        Turned(six, 180),
    };
    return Turned(digits[digit], 5);
}

std::vector<NamedDrawing> Digits() {
    const struct {
        const char* name;
        Shades shades;
        int outline;
    } styles[] = {
        {"Hurt", {0xFFC2B0, 0xFF3B30}, 0x5C1414},
        {"Dealt", {0xFFFFFF, 0xFFD84D}, 0x5C3A1E},
        {"Healed", {0xEBFFD6, 0x4DE05C}, 0x14502B},
        {"Added", {0xFFEBFF, 0xC98CFF}, 0x40206B},
    };
    std::vector<NamedDrawing> all;
    for (const auto& style : styles)
        for (int digit = 0; digit < 10; ++digit)
            all.push_back(
                {Kept(style.name + std::to_string(digit)), Outlined(Digit(digit), style.shades, style.outline)});
    // Not everybody sees the difference between red and green.
    const Shape plus = Both(Line({-0.34f, 0}, {0.34f, 0}, 0.29f), Line({0, -0.34f}, {0, 0.34f}, 0.29f));
    all.push_back({"HealedPlus", Outlined(plus, {0xEBFFD6, 0x4DE05C}, 0x14502B)});
    return all;
}

// Marks

Shape Burst() {
    std::vector<Vector2> corners;
    for (int corner = 0; corner < 24; ++corner) {
        const float angle = static_cast<float>(corner) * 0.2617994f;
        const float radius = corner % 2 ? 0.56f : corner % 4 ? 0.78f : 0.9f;
        corners.push_back({std::sin(angle) * radius, std::cos(angle) * radius});
    }
    return Polygon(std::move(corners));
}

Shape SignOf(const std::vector<Emblem>& emblems, std::string_view name) {
    return std::ranges::find(emblems, name, &Emblem::name)->sign;
}

Shape Flame() {
    return SignOf(Tribes(), "Kindle");
}

Shape Skull() {
    const Shape head = Both(Ellipse({0.66f, 0.58f}, {0, 0.16f}), Box({0.36f, 0.3f}, 0.12f, {0, -0.42f}));
    return Without(head,
                   Both(Mirrored(Disc(0.18f, {0.27f, 0.08f})), Mirrored(Line({0.13f, -0.5f}, {0.13f, -0.8f}, 0.08f))));
}

Shape Question() {
    return All({Arc({0, 0.33f}, {0.33f, 0.3f}, -80, 150, 0.28f),
                Lines({{0.16f, 0.07f}, {0, -0.06f}, {0, -0.16f}}, 0.28f), Disc(0.17f, {0, -0.58f})});
}

Shape Hush() {
    const Shape bubble =
        Both(Ellipse({0.76f, 0.56f}, {0, 0.1f}), Polygon({{-0.44f, -0.2f}, {-0.5f, -0.74f}, {0, -0.36f}}));
    return Without(bubble, Moved(Mirrored(Lines({{0.22f, 0.22f}, {0, 0}, {0.22f, -0.22f}}, 0.17f)), {0, 0.1f}));
}

Drawing Glow(const Shape& shape, int colour, float softness) {
    return {{shape, Paint(colour), Paint(colour), softness}};
}

Drawing ReadyRing() {
    const Shape spark = Twinkle(0.22f, {0, 0.78f});
    const Shape sparks = All({spark, Turned(spark, 120), Turned(spark, 240)});
    return Pile({{{Ring(0.78f, 0.17f), Paint(0xFFC21F), Paint(0xFF9A1F), 0.2f}},
                 Flat(Ring(0.78f, 0.055f), 0xFFFBE0),
                 Flat(Grown(sparks, 0.025f), 0xE8821A),
                 Flat(sparks, Snow)});
}

std::vector<NamedDrawing> Marks() {
    const Shape arrow = Grown(Polygon({{-0.24f, 0.66f},
                                       {0.24f, 0.66f},
                                       {0.24f, 0.08f},
                                       {0.58f, 0.08f},
                                       {0, -0.62f},
                                       {-0.58f, 0.08f},
                                       {-0.24f, 0.08f}}),
                              0.08f);
    const Shape exclamation =
        Both(Grown(Polygon({{-0.12f, 0.62f}, {0.12f, 0.62f}, {0, -0.14f}}), 0.11f), Disc(0.18f, {0, -0.58f}));
    return {
        {"CriticalBurst", Pile({Outlined(Burst(), Ember, 0x8C2414, 0.04f), Glow(Disc(0.36f), 0xFFE27A, 0.5f)}), 160},
        {"HealBurst", Pile({Outlined(Burst(), {0xFFF7B0, 0xA8E86B}, 0x2F7A3D, 0.04f), Glow(Disc(0.36f), Snow, 0.5f)}),
         160},
        {"ReadyRing", ReadyRing(), 256},
        {"TagArrow", Outlined(arrow, Sky, Snow, 0.11f), 128},
        {"Wary", Outlined(Question(), Gold, 0x5C3A1E), 128},
        {"Alarmed", Outlined(exclamation, Ember, 0x5C1414), 128},
        {"BurnMark", Outlined(Scaled(Flame(), 0.9f), Ember, 0x5C1414), 64},
        {"PoisonMark", Outlined(Skull(), Venom, 0x40206B), 64},
        {"Hushed", Token(Disc(0.81f), {"", {0x9C8A9E, 0x54405E}, Hush()}), 64},
        {"Spark", Pile({{{Disc(0.4f), Paint(Snow, 0.6f), Paint(Snow, 0.6f), 0.9f}}, Flat(Twinkle(1.05f), Snow)}), 64},
    };
}

// Bars and plates

std::vector<NamedDrawing> Plates() {
    const Color white = Color::White();
    const Shape bar = Stretched(Box({7.95f, 0.96f}, 0.96f), 8);
    const Shape gloss = Stretched(Box({7.3f, 0.2f}, 0.2f, {0, 0.42f}), 8);
    const Shape cell = Stretched(Box({0.97f, 2.97f}, 0.97f), 1 / 3.0f);
    const Shape shine = Stretched(Box({0.17f, 1.5f}, 0.17f, {-0.42f, 0.8f}), 1 / 3.0f);
    const Shape tail = Polygon({{-0.95f, 0.8f}, {1, 0.8f}, {1, -0.8f}, {-0.95f, -0.8f}, {-0.35f, 0}});
    const Shape sheen =
        Common(Disc(0.96f), Turned(Both(Box({2, 0.2f}, 0, {0, 0.2f}), Box({2, 0.06f}, 0, {0, -0.2f})), -40));
    return {
        {"HudPlate", Flat(Disc(1), Snow), 36, 17},
        {"HudBar", Pile({{{bar, Paint(0xF2F2F2), Paint(0xC7C7C7)}}, Flat(gloss, Snow)}), 160},
        {"HudDisc", Flat(Disc(0.97f), Snow), 128},
        {"HudArc", Flat(Ring(0.8f, 0.3f), Snow), 128},
        {"HudHalo", {{Disc(0.55f), white, white, 0.85f}}, 96},
        {"TagCell", Pile({{{cell, Paint(0x8FE6F5), Paint(0x3AA3D9)}}, Flat(shine, Snow, 0.45f)}), 160},
        {"TagCellFull", Pile({{{cell, Paint(0xFFF6A8), Paint(0xFFA81F)}}, Flat(shine, Snow, 0.75f)}), 160},
        {"RibbonTail", {{tail, Paint(0xD1D1D1), Paint(0xA8A8A8)}}, 128},
        {"Hologram", {{sheen, Paint(0xFFC2F5, 0.5f), Paint(0x9FF0FF, 0.5f)}}, 128},
    };
}

/// White, to be coloured by whoever shows them.
std::vector<NamedDrawing> ButtonSigns() {
    const Shape eye = Both(Without(Turned(Leaf(0.92f, 0.56f), 90), Disc(0.36f)), Disc(0.2f));
    const Shape slash = Line({-0.64f, -0.64f}, {0.64f, 0.64f}, 0.18f);
    const Shape flag = Both(Line({-0.56f, -0.8f}, {-0.56f, 0.8f}, 0.2f),
                            Grown(Polygon({{-0.5f, 0.68f}, {0.72f, 0.28f}, {-0.5f, -0.12f}}), 0.07f));
    return {
        {"PauseSign", Flat(Mirrored(Box({0.21f, 0.7f}, 0.14f, {0.38f, 0})), Snow)},
        {"EyeSign", Flat(eye, Snow)},
        {"ShutEyeSign", Flat(Both(Without(eye, Grown(slash, 0.1f)), slash), Snow)},
        {"ClockSign", Flat(Both(Ring(0.76f, 0.2f), Lines({{0, 0.42f}, {0, 0}, {0.3f, -0.2f}}, 0.19f)), Snow)},
        {"FlagSign", Flat(flag, Snow)},
    };
}

// Buffs

std::vector<NamedDrawing> Buffs() {
    constexpr Shades Helps{0x7FDC8F, 0x238F57};
    constexpr Shades Harms{0xFF8F85, 0xC9353F};
    const Shape shield = SignOf(Roles(), "Armor");
    const Shape heart = SignOf(Roles(), "Vital");
    const Shape spoke = Line({0, -0.74f}, {0, 0.74f}, 0.2f);
    const Shape star = Grown(Star(0.76f, 0.36f), 0.06f);
    const Shape crack = Lines({{0.16f, 0.95f}, {-0.2f, 0.22f}, {0.2f, -0.06f}, {-0.12f, -0.95f}}, 0.2f);
    const Emblem buffs[] = {
        {"AttackUp", Helps, Blade()},
        {"AttackDown", Harms, Turned(Blade(), 180)},
        {"ArmorUp", Helps, shield},
        {"ArmorDown", Harms, Without(shield, crack)},
        {"CriticalUp", Helps, Twinkle(1)},
        {"CriticalDown", Harms, Without(Twinkle(1), crack)},
        {"SpeedUp", Helps, Turned(Chevrons(), 90)},
        {"SpeedDown", Harms, Turned(Chevrons(), -90)},
        {"HealthUp", Helps, heart},
        {"Drain", Helps, Drop()},
        {"Immune", Gold, Both(Ring(0.68f, 0.18f), Scaled(star, 0.52f))},
        {"Reflect", Sky, Without(shield, Lines({{-0.3f, 0.3f}, {0, -0.2f}, {0.3f, 0.3f}}, 0.2f))},
        {"Shielded", Sky, shield},
        {"Barred", Venom, Both(Ring(0.68f, 0.18f), Scaled(shield, 0.55f))},
        {"Provoked", Harms, Both(Ring(0.62f, 0.2f), Disc(0.24f))},
        {"Stunned", Gold, star},
        {"Frozen", Sky, All({spoke, Turned(spoke, 60), Turned(spoke, 120)})},
        {"Silenced", Harms, Hush()},
        {"Poisoned", Venom, Skull()},
        {"Burning", Ember, Flame()},
        {"Shocked", Gold, SignOf(Tribes(), "Fluxen")},
        {"Confused", Venom, Question()},
    };
    std::vector<NamedDrawing> all;
    for (const Emblem& buff : buffs)
        all.push_back({buff.name, Token(Box({0.78f, 0.78f}, 0.3f), {"", buff.shades, Scaled(buff.sign, 1.12f)}), 80});
    return all;
}

std::vector<NamedDrawing> HudDrawings() {
    std::vector<NamedDrawing> all;
    for (const auto& part : {Marks(), Plates(), Digits(), ButtonSigns(), Buffs()})
        all.insert(all.end(), part.begin(), part.end());
    for (const Emblem& role : Roles())
        all.push_back({Kept(std::string("Role") + role.name), Token(Disc(0.81f), role), 80});
    engine::StableSort(all, [](const auto& left, const auto& right) {
        return left.side > right.side;
    }); // rows of one height waste least
    return all;
}

const Sheet HudSheet("Assets/Resources", "UI/Hud", HudDrawings);

} // namespace
