/// What cells are made of: the frames of medals and items, and the signs of ranks, tribes, roles and skills.
#include "Brushes.h"

#include <cmath>

namespace {

struct Shades {
    int light;
    int dark;
};

// Ranks and grades climb through the same colours.
constexpr Shades Stone{0xE3DED3, 0xA39B8B};
constexpr Shades Copper{0xF7C08A, 0xC97A3D};
constexpr Shades Green{0xB5EE8F, 0x4DB056};
constexpr Shades Blue{0x9FDBFF, 0x3F8CE8};
constexpr Shades Violet{0xDDB5FF, 0x9256DE};
constexpr Shades Gold{0xFFEE8C, 0xF5A21F};

constexpr int Ink = 0x4A3322;
constexpr int Snow = 0xFFFFFF;

Color Darker(int colour) {
    const Color shade = Paint(colour);
    return {shade.r * 0.68f, shade.g * 0.62f, shade.b * 0.68f, 1.0f};
}

Shape All(std::initializer_list<Shape> shapes) {
    Shape all = *shapes.begin();
    for (auto shape = shapes.begin() + 1; shape != shapes.end(); ++shape)
        all = Both(all, *shape);
    return all;
}

/// Of a circle, from one angle to another: degrees, clockwise from the top.
Shape Arc(Vector2 center, Vector2 radii, float from, float to, float width) {
    constexpr int Steps = 20;
    std::vector<Vector2> points;
    for (int step = 0; step <= Steps; ++step) {
        const float angle = (from + (to - from) * static_cast<float>(step) / Steps) * 0.0174533f;
        points.push_back({center.x + radii.x * std::sin(angle), center.y + radii.y * std::cos(angle)});
    }
    return Lines(points, width);
}

Shape Twinkle(float size, Vector2 place = {}) {
    const Shape spike =
        Polygon({{0, 0.84f}, {0.22f, 0.22f}, {0.22f, -0.22f}, {0, -0.84f}, {-0.22f, -0.22f}, {-0.22f, 0.22f}});
    return Moved(Scaled(Grown(Both(spike, Turned(spike, 90)), 0.04f), size), place);
}

// Frames.

/// The higher the rank, the more petals its rim has.
Drawing MedalRim(Shades shades, float petals, float depth) {
    const Shape rim = [=](Vector2 point) {
        return std::hypot(point.x, point.y) - 0.97f + depth * (1 - std::cos(std::atan2(point.x, point.y) * petals));
    };
    const Shape hole = Disc(0.73f);
    return {{Without(rim, hole), Darker(shades.dark), Darker(shades.dark)},
            {Without(Grown(rim, -0.035f), Grown(hole, 0.03f)), Paint(shades.light), Paint(shades.dark)},
            {Arc({}, {0.83f, 0.83f}, 18, 52, 0.04f), Paint(Snow, 0.75f), Paint(Snow, 0.75f)}};
}

Drawing Studs() {
    Shape studs = Disc(0.04f, {0, 0.85f});
    for (const float degrees : {180.0f, 90.0f, 45.0f})
        studs = Both(studs, Turned(studs, degrees));
    return Flat(Turned(studs, 12), 0xFFE9CF);
}

/// Its tribe colours it.
Drawing MedalFace() {
    return {{Disc(0.78f), Paint(0xE8E8E8), Paint(Snow)}, {Disc(0.4f, {0, -0.05f}), Paint(Snow), Paint(Snow), 0.6f}};
}

Drawing Tile(Shades shades) {
    const Color white = Color::White();
    return {{Box({0.97f, 0.97f}, 0.32f), Darker(shades.dark), Darker(shades.dark)},
            {Box({0.93f, 0.915f}, 0.28f, {0, 0.015f}), Paint(shades.light), Paint(shades.dark)},
            {Box({0.83f, 0.815f}, 0.2f, {0, 0.015f}), Lerp(Paint(shades.dark), white, 0.5f),
             Lerp(Paint(shades.light), white, 0.55f)},
            {Disc(0.42f), Paint(Snow, 0.6f), Paint(Snow, 0.6f), 0.7f}};
}

Drawing EmptyTile() {
    return {{Box({0.95f, 0.95f}, 0.3f), Paint(0xD9C29A), Paint(0xE5CFA9)},
            {Box({0.91f, 0.9f}, 0.27f, {0, -0.015f}), Paint(0xEEDFC2), Paint(0xF6EAD3)}};
}

/// Light, so that the colour of the first rank can be laid over it.
Drawing RankBadge(const Shape& letter) {
    const Shape badge = Box({0.84f, 0.84f}, 0.5f);
    return Pile({Flat(Grown(badge, 0.13f), 0x6B5540), {{badge, Paint(Snow), Paint(0xDEDEDE)}}, Flat(letter, 0x453020)});
}

std::vector<NamedDrawing> Frames() {
    constexpr int Rim = 256;
    constexpr int Side = 192;
    const Shape glints =
        All({Twinkle(0.22f, {0.74f, 0.3f}), Twinkle(0.16f, {-0.8f, -0.06f}), Twinkle(0.13f, {0.3f, 0.82f})});
    const Drawing twinkles = Pile({Flat(Grown(glints, 0.025f), 0xC9821A), Flat(glints, Snow)});
    return {
        {"RimE", MedalRim(Stone, 0, 0), Rim},
        {"RimD", Pile({MedalRim(Copper, 0, 0), Studs()}), Rim},
        {"RimC", MedalRim(Green, 12, 0.022f), Rim},
        {"RimB", MedalRim(Blue, 14, 0.03f), Rim},
        {"RimA", MedalRim(Violet, 16, 0.036f), Rim},
        {"RimS", MedalRim(Gold, 20, 0.042f), Rim},
        {"MedalFace", MedalFace(), Side},
        {"Twinkles", twinkles, Side},
        {"Grade1", Tile(Stone), Side},
        {"Grade2", Tile(Green), Side},
        {"Grade3", Tile(Blue), Side},
        {"Grade4", Tile(Violet), Side},
        {"Grade5", Tile(Gold), Side},
        {"Goods", Tile({0xFFF0CC, 0xE8BE7A}), Side},
        {"Soul", Tile({0xA79BE8, 0x5A4DA8}), Side},
        {"Empty", EmptyTile(), Side},
        {"Nothing", Flat(Disc(1), Snow, 0), 8},
    };
}

std::vector<NamedDrawing> Ranks() {
    constexpr float Pen = 0.23f;
    const Shape stem = Line({-0.28f, -0.44f}, {-0.28f, 0.44f}, Pen);
    const auto bar = [](float y, float right) { return Line({-0.28f, y}, {right, y}, Pen); };
    return {
        {"RankE", RankBadge(All({stem, bar(0.44f, 0.3f), bar(0, 0.2f), bar(-0.44f, 0.3f)}))},
        {"RankD", RankBadge(All(
                      {stem, bar(0.44f, -0.06f), bar(-0.44f, -0.06f), Arc({-0.06f, 0}, {0.42f, 0.44f}, 0, 180, Pen)}))},
        {"RankC", RankBadge(Arc({0.04f, 0}, {0.4f, 0.45f}, 135, 405, Pen))},
        {"RankB", RankBadge(All({stem, bar(0.44f, 0.04f), bar(0.02f, 0.06f), bar(-0.44f, 0.08f),
                                 Arc({0.04f, 0.23f}, {0.22f, 0.21f}, 0, 180, Pen),
                                 Arc({0.08f, -0.21f}, {0.25f, 0.23f}, 0, 180, Pen)}))},
        {"RankA", RankBadge(Both(Lines({{-0.38f, -0.44f}, {0, 0.46f}, {0.38f, -0.44f}}, Pen),
                                 Line({-0.22f, -0.18f}, {0.22f, -0.18f}, Pen * 0.9f)))},
        {"RankS", RankBadge(Both(Arc({0, 0.23f}, {0.29f, 0.23f}, 180, 420, Pen),
                                 Arc({0, -0.23f}, {0.31f, 0.23f}, 0, 240, Pen)))},
    };
}

// Signs, each within a circle of about 0.8.

struct Emblem {
    const char* name;
    Shades shades;
    Shape sign;
};

Shape Blade() {
    const Shape blade = Polygon({{-0.15f, -0.3f}, {-0.15f, 0.66f}, {0, 0.92f}, {0.15f, 0.66f}, {0.15f, -0.3f}});
    return Turned(All({blade, Line({-0.32f, -0.36f}, {0.32f, -0.36f}, 0.18f), Line({0, -0.4f}, {0, -0.8f}, 0.18f)}),
                  45);
}

Shape Chevrons() {
    const Shape chevron = Lines({{-0.48f, -0.18f}, {0, 0.22f}, {0.48f, -0.18f}}, 0.26f);
    return Both(Moved(chevron, {0, 0.28f}), Moved(chevron, {0, -0.28f}));
}

std::vector<Emblem> Tribes() {
    const Shape flame = Melted(Drop(), Mirrored(Moved(Turned(Scaled(Drop(), 0.5f), 20), {0.38f, 0.04f})), 0.05f);
    const Shape cap = Common(Ellipse({0.8f, 0.76f}, {0, -0.04f}), Box({1, 0.5f}, 0.1f, {0, 0.44f}));
    const Shape spots = Both(Disc(0.13f, {-0.3f, 0.26f}), Disc(0.16f, {0.24f, 0.36f}));
    const Shape crown = Polygon({{-0.52f, -0.44f},
                                 {-0.64f, 0.38f},
                                 {-0.28f, 0.04f},
                                 {0, 0.58f},
                                 {0.28f, 0.04f},
                                 {0.64f, 0.38f},
                                 {0.52f, -0.44f}});
    const Shape peaks = Polygon({{-0.68f, -0.4f}, {-0.14f, 0.6f}, {0.2f, 0.0f}, {0.36f, 0.2f}, {0.68f, -0.4f}});
    const Shape bolt =
        Polygon({{0.2f, 0.8f}, {-0.5f, -0.12f}, {-0.06f, -0.12f}, {-0.2f, -0.8f}, {0.5f, 0.14f}, {0.06f, 0.14f}});
    const Shape ghost = All({Disc(0.56f, {0, 0.18f}), Box({0.56f, 0.34f}, 0, {0, -0.16f}), Disc(0.19f, {0, -0.5f}),
                             Mirrored(Disc(0.19f, {0.37f, -0.5f}))});
    return {
        {"Lustral", {0x7FD0FF, 0x2F80E0}, Drop()},
        {"Gloam", {0xE08CD9, 0x9C3FA8}, Both(Without(cap, spots), Box({0.22f, 0.32f}, 0.14f, {0, -0.44f}))},
        {"Kindle", {0xFFA05C, 0xE8452E}, Without(flame, Moved(Scaled(Drop(), 0.42f), {0, -0.36f}))},
        {"Arcane", {0xFFA8C9, 0xE8568F}, Twinkle(1.0f)},
        {"Driftor", {0x9BE070, 0x35A052}, Turned(Without(Leaf(0.86f, 0.46f), Line({0, -0.9f}, {0, 0.25f}, 0.1f)), 40)},
        {"Valor", {0xFFC15E, 0xD9791C}, Grown(crown, 0.06f)},
        {"Stout", {0xCFA675, 0x8A5E36}, Grown(peaks, 0.07f)},
        {"Fluxen", {0xFFE04D, 0xDBA10F}, Grown(bolt, 0.05f)},
        {"Umbral", {0x8F8AE8, 0x433C9E}, Without(Disc(0.72f), Disc(0.6f, {0.4f, 0.26f}))},
        {"Nethral", {0x6FE0D1, 0x1F948F}, Without(ghost, Mirrored(Ellipse({0.1f, 0.15f}, {0.22f, 0.16f})))},
    };
}

std::vector<Emblem> Roles() {
    const Shape shield =
        Both(Box({0.58f, 0.34f}, 0.12f, {0, 0.32f}), Common(Leaf(0.86f, 0.58f), Box({1, 0.6f}, 0, {0, -0.5f})));
    return {
        {"Attack", {0xFF9A80, 0xD9483F}, Blade()},
        {"Armor", {0x9DB8D9, 0x4F6FA3}, shield},
        {"Vital", {0xFFA3B8, 0xE04F7A}, Scaled(Both(SmallHeart(), Disc(0.15f)), 1.5f)},
        {"Weaken", {0xC2A3FF, 0x7A52D9}, Turned(Chevrons(), 180)},
        {"Support", {0xFFCB61, 0xE08A1E}, Chevrons()},
        {"Recovery", {0x8CE0A0, 0x2F9A68}, Both(Box({0.66f, 0.22f}, 0.1f), Box({0.22f, 0.66f}, 0.1f))},
    };
}

/// On a plate with a white edge, which sets it off from any picture below.
Drawing Token(const Shape& plate, const Emblem& emblem) {
    return Pile({Flat(Grown(plate, 0.17f), Ink, 0.3f),
                 Flat(Grown(plate, 0.12f), Snow),
                 {{plate, Paint(emblem.shades.light), Paint(emblem.shades.dark)}},
                 Flat(Scaled(emblem.sign, 0.72f), Snow)});
}

std::vector<NamedDrawing> Marks() {
    const Shape plate = Disc(0.81f);
    const Shape lock = Both(Without(Box({0.56f, 0.42f}, 0.14f, {0, -0.28f}), Disc(0.13f, {0, -0.26f})),
                            Common(Ring(0.33f, 0.18f, {0, 0.28f}), Box({1, 0.5f}, 0, {0, 0.6f})));
    const Shape house = Both(Box({0.48f, 0.42f}, 0.08f, {0, -0.22f}),
                             Grown(Polygon({{-0.66f, 0.08f}, {0, 0.68f}, {0.66f, 0.08f}}), 0.08f));
    const Shades slate{0x9C8A78, 0x5E4B3A};
    const Shape pill = Disc(1);
    return {
        {"Locked", Token(plate, {"", slate, lock})},
        {"Represent", Token(plate, {"", {0xFFCB61, 0xE08A1E}, Grown(Star(0.76f, 0.36f), 0.06f)})},
        {"InLobby", Token(plate, {"", slate, house})},
        {"InArena", Token(plate, {"", slate, Scaled(Both(Blade(), Turned(Blade(), -90)), 0.9f)})},
        {"Critical", Token(Box({0.78f, 0.78f}, 0.3f), {"", {0xFFCB61, 0xE08A1E}, Twinkle(1.0f)})},
        {"Star", Solid(Grown(Star(0.78f, 0.4f), 0.07f), 0xFFF29E, 0xFFB52E), 64},
        // A bar's rim hides the corners of its fill.
        {"BarRim", Flat(Without(pill, Disc(0.68f)), Snow), 56, 27},
        {"BarFill", {{Box({2, 2}, 0), Paint(Snow), Paint(0xD1D1D1)}}, 32},
    };
}

std::vector<NamedDrawing> CellDrawings() {
    std::vector<NamedDrawing> all = Frames();
    for (const auto& part : {Ranks(), Marks()})
        all.insert(all.end(), part.begin(), part.end());
    for (const Emblem& tribe : Tribes())
        all.push_back({tribe.name, Token(Disc(0.81f), tribe)});
    for (const Emblem& role : Roles())
        all.push_back({role.name, Token(Box({0.78f, 0.78f}, 0.3f), role)});
    return all;
}

Drawing SkillTile(const Emblem& emblem) {
    const Shape face = Disc(0.9f);
    const Shape rays = [](Vector2 point) {
        return std::cos(std::atan2(point.x, point.y) * 12) * std::hypot(point.x, point.y) / 12;
    };
    const Shape sign = Scaled(emblem.sign, 0.74f);
    return Pile({Solid(face, emblem.shades.light, emblem.shades.dark), Flat(Common(rays, face), Snow, 0.16f),
                 Flat(Ring(0.85f, 0.05f), Snow, 0.55f), Flat(Moved(Grown(sign, 0.04f), {0, -0.04f}), Ink, 0.3f),
                 Flat(sign, Snow)});
}

/// The plain blow, the leap into a battle, and the great skill of each tribe.
std::vector<NamedDrawing> SkillDrawings() {
    constexpr int Side = 160;
    const Shape arrow =
        Both(Line({-0.5f, 0.32f}, {0.26f, 0.32f}, 0.22f), Polygon({{0.18f, 0.68f}, {0.72f, 0.32f}, {0.18f, -0.04f}}));
    std::vector<Emblem> emblems = Tribes();
    emblems.push_back({"Strike", {0xB8C4D6, 0x62708F}, Blade()});
    emblems.push_back({"Tag", {0x7FDCE8, 0x2A8FB0}, Both(arrow, Turned(arrow, 180))});
    std::vector<NamedDrawing> all;
    for (const Emblem& emblem : emblems)
        all.push_back({emblem.name, SkillTile(emblem), Side});
    return all;
}

std::vector<NamedDrawing> ExperienceDrawings() {
    return {{"ITEM_USER_XP",
             Pile({Solid(Grown(Star(0.76f, 0.46f), 0.1f), 0x9FF0E0, 0x2FA3C9),
                   Flat(Moved(Scaled(Chevrons(), 0.56f), {0, -0.02f}), Snow)}),
             160}};
}

const Sheet CellSheet("Assets/Resources", "UI/Cell", CellDrawings);
const Sheet SkillSheet("Assets/Resources", "UI/Skill", SkillDrawings);
const Sheet ExperienceSheet("Assets/Resources", "UI/Dynamic/Item/Exp/Sprite", ExperienceDrawings);

} // namespace
