#include "Place.h"

#include <fmt/format.h>

namespace {

/// Rolls between about -1 and 1, once in some six units.
float Waves(Vector2 at) {
    return 0.6f * std::sin(at.x + 1.3f * std::sin(at.y * 0.7f)) *
               std::cos(at.y * 0.9f + 1.1f * std::sin(at.x * 0.6f + 2)) +
           0.4f * std::sin(at.x * 0.43f - at.y * 0.57f + 1);
}

float Rise(float share) {
    share = engine::Clamp01(share);
    return share * share * (3 - 2 * share);
}

Shape Wobbly(Shape shape, float amount, float pace = 1.3f) {
    return [=](Vector2 at) { return shape(at) + amount * Waves(at * pace); };
}

Shape Blotches(float pace, float rarity) {
    return [=](Vector2 at) { return (rarity - Waves(at * pace + Vector2{3, 8})) / pace; };
}

/// The belt from `near` to `far` outside of the shape.
Shape Belt(Shape shape, float near, float far) {
    return Without(Grown(shape, far), Grown(shape, near));
}

/// A number from 0 to 1 for each cell of a lattice.
float Chance(float column, float row) {
    return engine::Repeat(std::sin(column * 12.9898f + row * 78.233f) * 437.585f, 1);
}

/// Rounded stones in staggered rows, as far as their middles lie in the area. `share` of them are there.
Shape Cobbles(Shape area, float pitch, float size, float share = 1) {
    return [=](Vector2 at) {
        const float row = std::round(at.y / pitch);
        const float shift = engine::Repeat(row, 2) / 2;
        const float column = std::round(at.x / pitch - shift);
        const Vector2 middle = Vector2{column + shift, row} * pitch;
        if (area(middle) > 0 || Chance(column, row) > share) return 0.3f;
        const float half = size * (0.8f + 0.2f * Chance(row, column));
        const float play = (pitch / 2 - size) * (Chance(row + 5, column) - 0.5f);
        return Box({half, half * 0.9f}, half * 0.7f, middle + Vector2{play, -play})(at);
    };
}

std::string Copy(std::string_view common, const Vector3& at, std::string_view more = "") {
    return fmt::format("copy \"Stage/Common/{}\" {{ position ({}, {}, {}) {} }}\n", common, at.x, at.y, at.z, more);
}

/// What hangs between two points: `kind` is Bunting or FairyLights.
std::string Garland(std::string_view kind, const Vector3& from, const Vector3& to) {
    const Vector3 way = to - from;
    return Copy(kind, from, fmt::format("change \"End\" {{ position ({:g}, {:g}, {:g}) }}", way.x, way.y, way.z));
}

/// Two lanterns with flags between them by day and lights by night.
void AddGarland(Place& place, Vector2 left, Vector2 right) {
    constexpr float Size = 1.25f;
    place.Put("Lantern", left, Size);
    place.Put("Lantern", right, Size);
    const Vector3 from = {left.x, 2.15f * Size, left.y};
    const Vector3 to = {right.x, from.y, right.y};
    place.day.extras += Garland("Bunting", from, to);
    place.night.extras += Garland("FairyLights", from, to);
}

const Mood Noon = {{0.68f, 0.76f, 0.86f}, {0.34f, 0.26f, 0.13f}, Paint(0xDDF4F6), Paint(0x6CC0F5), Color::White()};
const Mood Moonlight = {{0.25f, 0.3f, 0.6f}, {0.1f, 0.15f, 0.2f}, Paint(0x5A56A4), Paint(0x171C52), Paint(0xCDD0F5)};
const Shape BattleField = Box({5.5f, 7.5f}, 4);
/// What an upright camera sees beyond the field.
const Shape Backdrop = Box({13, 5}, 1, {0, 14});

Place Garden() {
    const Shape pond = Wobbly(Ellipse({2.1f, 1.7f}, {3.3f, 6}), 0.15f);
    const Shape lanes =
        Both(Lines({{0, 2}, {0.1f, 5}, {-1.1f, 7.5f}, {-1.4f, 10}}, 1.5f),
             Both(Lines({{-8, 2.6f}, {-5, 2.8f}, {-2, 2}}, 1.1f), Lines({{2, 1.6f}, {5, 1.2f}, {8.5f, 2.2f}}, 1.1f)));
    const Shape walk = Melted(Melted(Ellipse({2.9f, 3.3f}, {0, 0.2f}), lanes, 1),
                              Lines({{0, -1}, {-0.4f, -5}, {0.6f, -9}, {0, -20}}, 1.6f), 1);
    // Inside the fence nothing tall grows: the furniture stands there.
    const Shape yard = Both(Ellipse({13, 9}, {0, 3}), Box({13, 12}, 0, {0, -9}));
    Place place = {.name = "Garden",
                   .field = Box({10.5f, 7}, 5, {0, 2.5f}),
                   .hills = 0.9f,
                   .isHome = true,
                   .ground = Paint(0x92D466),
                   .farGround = Paint(0x7CCB74),
                   .patches = Blotches(1.2f, 0.2f),
                   .patchColor = Paint(0xA6DE70),
                   .paths = Both(Wobbly(walk, 0.08f, 3), Grown(pond, 0.3f)),
                   .pathColor = Paint(0xEED9A6),
                   .stones = Cobbles(Grown(walk, -0.3f), 0.8f, 0.33f, 0.85f),
                   .stoneColor = Paint(0xFCF0D4),
                   .water = pond,
                   .shallows = Paint(0x8CE4E6),
                   .depths = Paint(0x52BCE8),
                   .day = Noon,
                   .night = Moonlight};
    place.Put("Cottage", {-1.5f, 11.2f}, 0.92f, -8);
    place.Put("BlossomTree", {4.4f, 12.7f}, 1.3f);
    place.Put("AppleTree", {-5.6f, 12.4f}, 1.2f, 70);
    place.Put("BlossomTree", {-10, 10.2f}, 1.25f, 140);
    place.Put("AppleTree", {9.4f, 10.6f}, 1.2f, 200);
    place.Put("LilyPads", {2.5f, 5.5f});
    place.Put("LilyPads", {3.7f, 6.6f}, 0.9f, 120);
    place.Put("MossyRock", {5.5f, 5.2f}, 0.7f);
    place.Put("BerryBush", {-4.3f, 10.4f});
    place.Put("Bush", {0.7f, 10.9f}, 0.9f);
    place.Put("Bush", {6.2f, 9.6f});
    place.Put("Sunflowers", {-7.7f, 8.6f});
    place.Put("Sunflowers", {8.4f, 8.3f});
    place.Put("Toadstools", {-2.5f, -2.6f});
    place.Put("Toadstools", {4.4f, 3.6f});
    for (const Vector2 spot : {Vector2{-4.4f, -3.2f}, {7.2f, -4.6f}, {-9.6f, 0.4f}, {10.2f, 0.2f}})
        place.Put(spot.x < 0 ? "BerryBush" : "Bush", spot, 0.85f, spot.x * 20);
    place.Scatter({"AppleTree", "BlossomTree", "AppleTree"}, 20,
                  Without(Belt(yard, 1.5f, 8), Box({3.4f, 9}, 0, {-0.5f, 13})), 2.7f, 1.1f);
    place.Scatter({"Bush", "BerryBush"}, 12, Belt(yard, 0.9f, 3), 1.6f);
    place.Scatter({"Pinks", "Daisies", "Violets"}, 36, Common(Belt(place.paths, 0.45f, 1.1f), Grown(place.field, 1)),
                  1.1f);
    place.Scatter({"Tuft", "Tuft", "Daisies"}, 36, Without(Grown(place.field, 1), Grown(place.paths, 0.5f)), 1.2f);
    place.day.extras += Copy("Petals", {1.5f, 4.5f, 6});
    place.night.extras += Copy("Fireflies", {0, 1, 4}) + Copy("Wisp", {2.9f, 1, 6});
    // From tree to tree over the cottage's door, for guests.
    const Vector3 ends[] = {{-5.4f, 4.2f, 10.6f}, {-1.6f, 4.4f, 9.6f}, {4.2f, 4.4f, 11}};
    for (size_t end = 1; end < std::size(ends); ++end) {
        place.day.party += Garland("Bunting", ends[end - 1], ends[end]);
        place.night.party += Garland("FairyLights", ends[end - 1], ends[end]);
    }
    return place;
}

Place Meadow() {
    const Shape clearing = Wobbly(Melted(Ellipse({3.5f, 5.2f}, {0, -0.5f}),
                                         Lines({{0, -20}, {-0.8f, -9}, {0, 0}, {0.3f, 7}, {2.2f, 11}}, 1.5f), 1.5f),
                                  0.22f);
    Place place = {.name = "Meadow",
                   .field = BattleField,
                   .hills = 1.7f,
                   .ground = Paint(0xB4DA5E),
                   .farGround = Paint(0xA0D060),
                   .patches = Blotches(0.9f, 0.1f),
                   .patchColor = Paint(0xCAE46C),
                   .paths = clearing,
                   .pathColor = Paint(0xEBC88C),
                   .stones = Cobbles(Grown(clearing, -0.4f), 0.9f, 0.2f, 0.3f),
                   .stoneColor = Paint(0xF8E0B0),
                   .day = Noon,
                   .night = Moonlight};
    place.day.horizon = Paint(0xE8F8EC);
    const Vector3 mill = place.Put("Windmill", {2.4f, 12.2f}).position;
    Placed& sails = place.Put("Sails", {});
    sails.position = mill + Vector3{0, 3.4f, -1.6f};
    sails.components = "ClipPlayer { m_clip = \"Stage/Common/Sails\" }";
    place.Put("GoldenTree", {-4.4f, 9.5f}, 1.15f);
    place.Put("AppleTree", {6.3f, 7.5f}, 1.1f, 40);
    place.Put("GoldenTree", {6.6f, -1}, 1.1f, 90);
    place.Put("AppleTree", {-6.5f, 1.5f}, 1.1f, 160);
    place.Put("AppleTree", {-4.6f, -8.6f}, 1, 220);
    place.Put("Haystack", {-1.7f, 10.6f});
    place.Put("Haystack", {-0.6f, 11.8f}, 0.8f);
    AddGarland(place, {-2.3f, 7.7f}, {3.2f, 7.4f});
    for (const Vector2 spot : {Vector2{-4.5f, 6}, {4.7f, 5.4f}, {-5.3f, 4}, {4.6f, 9.6f}, {-3, 9}})
        place.Put("Sunflowers", spot, 1, spot.x * 4);
    for (const float x : {-8.0f, -6.0f, -4.0f, -2.0f, 5.2f, 7.2f})
        place.Put("Paling", {x, 12.8f});
    place.Put("MossyRock", {4.7f, 2.4f});
    place.Put("Lantern", {-4.2f, -2.6f}, 1.1f);
    place.Put("Lantern", {4.3f, -3.6f}, 1.1f);
    place.Put("Toadstools", {-4, 2.6f}, 1.2f);
    place.Scatter({"GoldenTree", "AppleTree"}, 14, Without(Backdrop, Box({3.6f, 9}, 0, {0.8f, 13})), 2.5f);
    place.Scatter({"Bush", "MossyRock", "BerryBush"}, 16, Belt(place.field, 0.3f, 3), 1.7f);
    place.Scatter({"Tuft", "Daisies", "Tuft", "Violets", "Tuft", "Pinks"}, 64,
                  Without(Grown(place.field, 2), Grown(clearing, 0.35f)), 0.95f, 1.1f);
    place.day.extras += Copy("Kite", {-1.7f, 1.2f, 10.6f});
    place.night.extras += Copy("Fireflies", {0, 1, 2}) + Copy("Wisp", {0, 1.6f, 8.5f});
    return place;
}

Place Shore() {
    const Shape land =
        Wobbly(Melted(Ellipse({6.3f, 9}, {-0.9f, -1.6f}), Box({12, 18}, 5, {-15.5f, -4}), 3), 0.4f, 0.9f);
    const Shape sea = [=](Vector2 at) { return -land(at); };
    Place place = {.name = "Shore",
                   .field = BattleField,
                   .hills = 0.7f,
                   .hasTwoEnds = true,
                   .ground = Paint(0xFAE6B0),
                   .farGround = Paint(0xF8E0A8),
                   .patches = [](Vector2 at) { return Blotches(1, 0.15f)({at.x * 0.6f, at.y * 1.9f}); },
                   .patchColor = Paint(0xFFF1C8),
                   .paths = Grown(sea, 0.65f),
                   .pathColor = Paint(0xECCB94),
                   .stones = Cobbles(Grown(land, -1), 0.8f, 0.13f, 0.13f),
                   .stoneColor = Paint(0xF0D29C),
                   .water = sea,
                   .shallows = Paint(0x7EEADC),
                   .depths = Paint(0x2CB0E4),
                   .day = Noon,
                   .night = Moonlight};
    place.day.ambient = {0.78f, 0.75f, 0.84f};
    place.day.sun = {0.23f, 0.25f, 0.15f};
    const Vector3 lighthouse = place.Put("Lighthouse", {2.9f, 14}).position;
    place.Put("Palm", {-4.6f, 7.2f}, 1.15f);
    place.Put("Palm", {-5.2f, 10.5f}, 1.3f, -40);
    place.Put("Palm", {-6.1f, 0.5f}, 1.1f, 20);
    place.Put("Palm", {4.7f, -4.5f}, 1, 10);
    place.Put("Parasol", {-2.5f, 5.8f});
    place.Put("Sandcastle", {2.2f, 4.4f}, 1.1f, 15);
    place.Put("Lantern", {-3.4f, 2.4f}, 1.1f);
    place.Put("Lantern", {3.8f, 1.2f}, 1.1f);
    place.Put("Lantern", {-3.7f, -4}, 1.1f);
    for (const Vector2 spot : {Vector2{5, 7.6f}, {-1.4f, 12}, {6.2f, 11.5f}, {-4.7f, -1}})
        place.Put("ShoreRock", spot, 1, spot.y * 40);
    place.Put("PinkCoral", {4.2f, 7}, 1);
    place.Put("LilacCoral", {5, 4.2f}, 0.9f);
    place.Put("LilacCoral", {-0.6f, 11.4f}, 0.8f);
    place.Put("PinkCoral", {-4.3f, -0.2f}, 0.8f);
    place.Scatter({"Palm", "Bush", "Palm", "BerryBush"}, 18,
                  Without(Box({7, 15}, 1, {-8, 0}), Grown(place.field, 0.6f)), 2);
    place.Scatter({"Shells"}, 11, Without(Grown(place.field, 1), Ellipse({2.8f, 4.2f})), 1.9f, 1.1f);
    // What the second player of a live match looks at.
    place.Put("Palm", {-5.4f, -17.2f}, 1.2f, 150);
    place.Put("Palm", {-8.6f, -15.4f}, 1.3f, 200);
    place.Put("BerryBush", {-7.2f, -18.2f}, 1.1f, 180);
    place.Put("Bush", {-10.4f, -18.4f}, 1.2f, 160);
    place.Put("ShoreRock", {3.2f, -14.2f}, 1.1f, 200);
    place.Put("LilacCoral", {2.2f, -13.4f}, 0.9f, 180);
    place.Put("PinkCoral", {5.2f, -11.4f}, 1, 180);
    place.Put("ShoreRock", {-0.8f, -17.4f}, 1.2f, 60);
    place.night.extras += Copy("Beam", lighthouse + Vector3{0, 3.8f, 0});
    return place;
}

Place Snowfield() {
    const Shape lake = Wobbly(Ellipse({3.7f, 5.8f}, {0, -0.3f}), 0.3f, 1);
    Place place = {
        .name = "Snowfield",
        .field = BattleField,
        .hills = 2.2f,
        .ground = Paint(0xEAF3FF),
        .farGround = Paint(0xDCE6FC),
        .patches = Blotches(1, 0.1f),
        .patchColor = Paint(0xFAFDFF),
        .paths = Grown(lake, 0.28f),
        .pathColor = Paint(0xC8DCF8),
        .stones = Cobbles(Lines({{0.3f, 6.4f}, {-0.6f, 8}, {-1.4f, 9.5f}}, 0.75f), 0.5f, 0.15f),
        .stoneColor = Paint(0xC8DCF8),
        .water = lake,
        .shallows = Paint(0xBCEEFA),
        .depths = Paint(0x88CCF2),
        .isFrozen = true,
        .day = {{0.74f, 0.79f, 0.94f}, {0.26f, 0.21f, 0.06f}, Paint(0xFCE8F0), Paint(0x8CB8F5), Paint(0xF8FAFF)},
        .night = {{0.24f, 0.28f, 0.55f}, {0.08f, 0.16f, 0.16f}, Paint(0x3C5C9C), Paint(0x12184A), Paint(0xCDD6F8)}};
    place.Put("Igloo", {-1.8f, 11.6f}, 1, -12);
    place.Put("Snowman", {2.4f, 6.6f}, 1.15f, 15);
    place.Put("Pine", {4.2f, 9.2f}, 1.25f);
    place.Put("Pine", {-5, 7.6f}, 1.15f, 50);
    place.Put("Pine", {6.1f, 3.4f}, 1.1f, 90);
    place.Put("Pine", {-6.2f, 0.5f}, 1.1f, 130);
    place.Put("Pine", {4.9f, -7.6f}, 1, 170);
    place.Put("BlueCrystals", {-3.5f, 5.2f}, 1.25f);
    place.Put("PinkCrystals", {4.3f, 3.6f}, 1.15f);
    place.Put("PinkCrystals", {-4.3f, -1.8f}, 0.9f);
    place.Put("BlueCrystals", {4.1f, -2.8f}, 0.9f);
    place.Put("SnowyRock", {-4.7f, 3});
    AddGarland(place, {-3.4f, 8.4f}, {1.3f, 9.4f});
    place.Scatter({"Pine"}, 24, Without(Backdrop, Box({2.6f, 9}, 0, {-1, 12})), 2.1f, 1.05f);
    place.Scatter({"SnowBush", "SnowyRock", "Pine"}, 18, Belt(place.field, 0.5f, 3.5f), 1.7f, 0.9f);
    place.Scatter({"SnowBush", "SnowyRock"}, 8, Belt(lake, 0.9f, 2), 1.8f, 0.5f);
    place.extras = Copy("Snowfall", {0, 8, 1});
    place.night.extras += Copy("Aurora", {-14, 3, 34});
    return place;
}

} // namespace

engine::Matrix4 Placed::ToWorld() const {
    return engine::Matrix4::Transform(position, Quaternion::Euler(0, turn, 0), Vector3::One() * size);
}

float Place::HeightAt(Vector2 spot) const {
    const float level = std::min(field(spot) - 3, water(spot) - 1.5f);
    const float rolling = hills * Rise(level / 7) * (0.75f + 0.6f * Waves(spot * 0.42f));
    // The land falls away behind the last hills, so that the sky is seen from above too.
    const float beyond = std::max(spot.y - 17, 0.0f);
    return rolling - beyond * beyond * 0.06f * Rise((water(spot) - 1.5f) / 4);
}

bool Place::IsTaken(Vector2 spot, float margin) const {
    return std::ranges::any_of(props, [&](const Placed& placed) {
        return placed.prop->radius > 0 && Distance(placed.Spot(), spot) < placed.prop->radius * placed.size + margin;
    });
}

Placed& Place::Put(std::string_view prop, Vector2 spot, float size, float turn) {
    return props.emplace_back(Placed{&PropNamed(prop), {spot.x, HeightAt(spot), spot.y}, turn, size});
}

void Place::Scatter(const std::vector<std::string_view>& kinds, int count, const Shape& area, float spacing,
                    float size) {
    size_t done = 0;
    for (int attempt = 0; attempt < 20000 && std::cmp_less(done, count); ++attempt) {
        const Vector2 spot = {random.Range(-14.0f, 14.0f), random.Range(-12.0f, 19.0f)};
        const auto isNear = [&](const Placed& other) { return Distance(other.Spot(), spot) < spacing; };
        if (area(spot) > 0 || water(spot) < 0.5f || paths(spot) < 0.3f || IsTaken(spot, 0.3f) ||
            std::ranges::any_of(props, isNear))
            continue;
        const float ownSize = size * random.Range(0.85f, 1.15f);
        Put(kinds[done++ % kinds.size()], spot, ownSize, random.Range(-50.0f, 50.0f));
    }
}

std::vector<Place> AllPlaces() {
    return {Garden(), Meadow(), Shore(), Snowfield()};
}
