/// What cells are made of: the frames of medals and items, and the signs of ranks, tribes, roles and skills.
#include "Emblems.h"

#include <cmath>

namespace {

// Ranks and grades climb through the same colours.
constexpr Shades Stone{0xE3DED3, 0xA39B8B};
constexpr Shades Copper{0xF7C08A, 0xC97A3D};
constexpr Shades Green{0xB5EE8F, 0x4DB056};
constexpr Shades Blue{0x9FDBFF, 0x3F8CE8};
constexpr Shades Violet{0xDDB5FF, 0x9256DE};
constexpr Shades Gold{0xFFEE8C, 0xF5A21F};

// Frames.

/// The higher the rank, the more petals its rim has.
Drawing MedalRim(Shades shades, float petals, float depth) {
    // The radius swings between 0.97 and 0.97 - 2 * depth: for 20 petals with a depth of 0.042,
    // down to 0.886. With no petals the cosine stays 1 and the rim is a plain circle. The number
    // of petals must be whole, or the one at the bottom, where the angle jumps, comes out
    // misshapen. The values are captured by copy because the shape is still called after this
    // function has returned.
    const Shape rim = [=](Vector2 point) {
        return std::hypot(point.x, point.y) - 0.97f + depth * (1 - std::cos(std::atan2(point.x, point.y) * petals));
    };
    // The coloured ring is narrower than the dark one on both sides, by 0.035 outside and 0.03 at
    // the hole, which leaves a dark line along both edges.
    const Shape hole = Disc(0.73f);
    return {{Without(rim, hole), Darker(shades.dark), Darker(shades.dark)},
            {Without(Grown(rim, -0.035f), Grown(hole, 0.03f)), Paint(shades.light), Paint(shades.dark)},
            {Arc({}, {0.83f, 0.83f}, 18, 52, 0.04f), Paint(Snow, 0.75f), Paint(Snow, 0.75f)}};
}

Drawing Studs() {
    // One stud becomes eight: each step joins the studs with a turned copy of themselves, so 180,
    // 90 and 45 degrees give two, four and eight of them, 45 degrees apart.
    Shape studs = Disc(0.04f, {0, 0.85f});
    for (const float degrees : {180.0f, 90.0f, 45.0f})
        studs = Both(studs, Turned(studs, degrees));
    return Flat(Turned(studs, 12), 0xFFE9CF);
}

/// The face is light, so that its tribe can colour it.
Drawing MedalFace() {
    return {{Disc(0.78f), Paint(0xE8E8E8), Paint(Snow)}, {Disc(0.4f, {0, -0.05f}), Paint(Snow), Paint(Snow), 0.6f}};
}

Drawing Tile(Shades shades) {
    const Color white = Color::White();
    // The inner boxes sit 0.015 higher than the outer one, so the dark edge is 0.04 wide at the
    // top but 0.07 at the bottom, and the tile looks raised. The innermost field swaps light and
    // dark, which makes it look hollow.
    return {{Box({0.97f, 0.97f}, 0.32f), Darker(shades.dark), Darker(shades.dark)},
            {Box({0.93f, 0.915f}, 0.28f, {0, 0.015f}), Paint(shades.light), Paint(shades.dark)},
            {Box({0.83f, 0.815f}, 0.2f, {0, 0.015f}), Lerp(Paint(shades.dark), white, 0.5f),
             Lerp(Paint(shades.light), white, 0.55f)},
            {Disc(0.42f), Paint(Snow, 0.6f), Paint(Snow, 0.6f), 0.7f}};
}

Drawing EmptyTile() {
    // The inner box is shifted down here, the reverse of Tile: the edge is wider at the top, so
    // the place looks sunken.
    return {{Box({0.95f, 0.95f}, 0.3f), Paint(0xD9C29A), Paint(0xE5CFA9)},
            {Box({0.91f, 0.9f}, 0.27f, {0, -0.015f}), Paint(0xEEDFC2), Paint(0xF6EAD3)}};
}

/// Light, so that the colour of the first rank can be laid over it.
Drawing RankBadge(const Shape& letter) {
    // Grown by 0.13 for its outline, the badge reaches 0.97 and just fits the picture.
    const Shape badge = Box({0.84f, 0.84f}, 0.5f);
    return Pile({Flat(Grown(badge, 0.13f), 0x6B5540), {{badge, Paint(Snow), Paint(0xDEDEDE)}}, Flat(letter, 0x453020)});
}

std::vector<NamedDrawing> Frames() {
    // Sides of the pictures in pixels. The five grades leave out the copper that the six ranks
    // have, so a grade and a rank with the same position in their rows don't always share a
    // colour.
    constexpr int Rim = 256;
    constexpr int Side = 192;
    // The glints are joined first, so that one grown copy below can serve as the outline of all
    // three.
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
    // The width of the letters' strokes. Angles of an Arc count from the top by way of the right:
    // 0 to 180 is the bow of the D, and 135 to 405 is a C that is open to the right.
    constexpr float Pen = 0.23f;
    const Shape stem = Line({-0.28f, -0.44f}, {-0.28f, 0.44f}, Pen);
    // Bars begin on the stem's middle line, so they join it without a gap; only their height and
    // right end differ.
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

std::vector<NamedDrawing> Marks() {
    const Shape plate = Disc(0.81f);
    // The box cuts the ring off below 0.1, and the lock's body reaches up to 0.14, so the shackle
    // always overlaps it a little.
    const Shape lock = Both(Without(Box({0.56f, 0.42f}, 0.14f, {0, -0.28f}), Disc(0.13f, {0, -0.26f})),
                            Common(Ring(0.33f, 0.18f, {0, 0.28f}), Box({1, 0.5f}, 0, {0, 0.6f})));
    const Shape house = Both(Box({0.48f, 0.42f}, 0.08f, {0, -0.22f}),
                             Grown(Polygon({{-0.66f, 0.08f}, {0, 0.68f}, {0.66f, 0.08f}}), 0.08f));
    const Shades slate{0x9C8A78, 0x5E4B3A};
    // A circle of 56 pixels whose border of 27 is kept on all sides leaves 2 pixels in the middle
    // to stretch, which turns it into a pill of any length.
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
    // Tribes get a round plate and roles a square one with round corners, so the two kinds can be
    // told apart by their outline.
    std::vector<NamedDrawing> all = Frames();
    // The braced list holds copies of both vectors and lives until the loop ends, so the
    // references into it stay valid.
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
    // Negative values are inside, so this gives twelve wedges of 15 degrees, with a gap at the
    // top. The factor of radius / 12 undoes the cosine's steepness near the middle: along a
    // wedge's edge the value then changes about as fast as the distance, and the edge is equally
    // sharp at every radius.
    const Shape rays = [](Vector2 point) {
        return std::cos(std::atan2(point.x, point.y) * 12) * std::hypot(point.x, point.y) / 12;
    };
    // The sign is drawn twice: first grown and lowered by 0.04 as a faint shadow, then in its own
    // size on top of it.
    const Shape sign = Scaled(emblem.sign, 0.74f);
    return Pile({Solid(face, emblem.shades.light, emblem.shades.dark), Flat(Common(rays, face), Snow, 0.16f),
                 Flat(Ring(0.85f, 0.05f), Snow, 0.55f), Flat(Moved(Grown(sign, 0.04f), {0, -0.04f}), Ink, 0.3f),
                 Flat(sign, Snow)});
}

/// The plain blow, the leap into a battle, and the great skill of each tribe.
std::vector<NamedDrawing> SkillDrawings() {
    constexpr int Side = 160;
    // Points to the right above the middle. The copy turned by 180 degrees lies below it and
    // points to the left, so together they show an exchange.
    const Shape arrow =
        Both(Line({-0.5f, 0.32f}, {0.26f, 0.32f}, 0.22f), Polygon({{0.18f, 0.68f}, {0.72f, 0.32f}, {0.18f, -0.04f}}));
    // A copy, to which the two skills that belong to no tribe are added. Here a tribe's name
    // stands for its skill; the cells use the same names for the tribes' tokens, in a sheet of
    // their own.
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
// Both this and the cells hold drawings named after tribes, so the two can't be merged without
// renaming one set.
const Sheet SkillSheet("Assets/Resources", "UI/Skill", SkillDrawings);
const Sheet ExperienceSheet("Assets/Resources", "UI/Dynamic/Item/Exp/Sprite", ExperienceDrawings);

} // namespace
