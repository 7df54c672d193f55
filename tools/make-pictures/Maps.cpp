// The maps of the world and its chapters, the views of the stages, and the signs that stand on them.

#include "Brushes.h"
#include "engine/base/Random.h"
#include "engine/base/StableSort.h"

#include <algorithm>
#include <cmath>

namespace {

// What grows and stands on the land. Each has its foot near the bottom of its square.

Drawing Shadow() {
    // Lies between y -0.93 and -0.63, around the foot. Those who use it put it first in their
    // pile, so that the trunk or wall covers it.
    return Flat(Ellipse({0.6f, 0.15f}, {0, -0.78f}), 0x1F4D2E, 0.22f);
}

Drawing Tree(int light, int dark) {
    // The trunk ends at y 0, well inside the crown, which is drawn over it and hides its end.
    const Shape crown = Melted(Disc(0.5f, {0, 0.34f}), Mirrored(Disc(0.4f, {0.36f, -0.02f})), 0.06f);
    return Pile({Shadow(), Solid(Line({0, -0.72f}, {0, 0}, 0.18f), 0xB07A4A, 0x8A5630), Solid(crown, light, dark),
                 Flat(Ellipse({0.2f, 0.12f}, {-0.16f, 0.52f}), 0xFFFFFF, 0.3f)});
}

Drawing Fir() {
    // The lower triangle ends at y 0.4 and the upper one starts at 0.08. The upper one is drawn
    // later and covers the tip, so the two look like tiers.
    return Pile({Shadow(), Solid(Line({0, -0.74f}, {0, 0}, 0.14f), 0xB07A4A, 0x8A5630),
                 Solid(Polygon({{-0.6f, -0.5f}, {0.6f, -0.5f}, {0, 0.4f}}), 0x55B87A, 0x2B8560),
                 Solid(Polygon({{-0.42f, 0.08f}, {0.42f, 0.08f}, {0, 0.86f}}), 0x6BCC88, 0x2B8560)});
}

Drawing Mountain() {
    const Shape rock = Grown(Polygon({{-0.8f, -0.6f}, {0.8f, -0.6f}, {0, 0.62f}}), 0.08f);
    // Just the jagged lower edge matters. The rest reaches far past the rock and is cut off by
    // Common below.
    const Shape snow = Polygon(
        {{-0.6f, 0.1f}, {-0.22f, 0.26f}, {-0.06f, 0.06f}, {0.14f, 0.26f}, {0.6f, 0.06f}, {0.6f, 1}, {-0.6f, 1}});
    return Pile({{{Grown(rock, 0.035f), Paint(0x5C6488), Paint(0x5C6488)}, {rock, Paint(0xB9C2DE), Paint(0x8F9BC2)}},
                 Flat(Common(rock, snow), 0xFFFFFF),
                 Flat(Common(rock, Polygon({{0, 0.8f}, {0.22f, -0.8f}, {1, -0.8f}, {1, 0.8f}})), 0x404878, 0.18f)});
}

Drawing Flower(int colour) {
    // The thin star grown by 0.22 turns into round petals. The stem ends at y 0, below the
    // blossom's middle, and is covered by it.
    return Pile({Flat(Line({0, -0.8f}, {0, 0}, 0.16f), 0x46A04A),
                 Flat(Moved(Grown(Star(0.42f, 0.1f), 0.22f), {0, 0.2f}), colour),
                 Flat(Disc(0.2f, {0, 0.2f}), 0xFFC533)});
}

Drawing Tuft() {
    return Flat(Both(Line({0, -0.6f}, {0, 0.4f}, 0.2f), Mirrored(Line({0.2f, -0.6f}, {0.55f, 0.1f}, 0.2f))), 0x3D9450,
                0.45f);
}

Drawing Mushroom() {
    // The box starts at y -0.1, the middle of the ellipse, so the cap is its upper half with a
    // flat underside at the widest place.
    const Shape cap = Common(Ellipse({0.76f, 0.74f}, {0, -0.1f}), Box({1, 0.5f}, 0, {0, 0.4f}));
    return Pile({Shadow(), Solid(Line({0, -0.55f}, {0, 0}, 0.4f), 0xFFF6E2, 0xEAD5AE), Solid(cap, 0xFF9A80, 0xD9483F),
                 Flat(Both(Disc(0.15f, {-0.28f, 0.22f}), Disc(0.11f, {0.26f, 0.32f})), 0xFFFFFF)});
}

Drawing House(int roof, int roofShade) {
    return Pile({Shadow(), Solid(Box({0.5f, 0.38f}, 0.04f, {0, -0.34f}), 0xFFF6E2, 0xF1DFBD),
                 Solid(Polygon({{-0.72f, 0}, {0.72f, 0}, {0, 0.7f}}), roof, roofShade),
                 Flat(Box({0.14f, 0.24f}, 0.1f, {0, -0.48f}), 0x8A5630)});
}

Drawing Tent(int stripe) {
    const Shape cloth = Polygon({{-0.76f, -0.7f}, {0.76f, -0.7f}, {0.56f, -0.05f}, {0, 0.5f}, {-0.56f, -0.05f}});
    // The pennant comes first, so the cloth hides its lower end. The stripes are wider than the
    // cloth at some heights and are cut to it; a change to the cloth's outline needs no change to
    // them.
    return Pile({Shadow(), Solid(Polygon({{0, 0.56f}, {0.34f, 0.72f}, {0, 0.86f}}), 0xFFDE66, 0xF5A829),
                 Solid(cloth, 0xFFFFFF, 0xF1DFBD),
                 Flat(Common(cloth, Mirrored(Polygon({{0, 0.5f}, {0.3f, -0.8f}, {0.62f, -0.8f}}))), stripe),
                 Flat(Polygon({{-0.18f, -0.7f}, {0.18f, -0.7f}, {0, -0.15f}}), 0x5A3E28)});
}

Drawing Ripple() {
    return Flat(Lines({{-0.8f, 0}, {-0.4f, 0.18f}, {0, 0}, {0.4f, 0.18f}, {0.8f, 0}}, 0.14f), 0xFFFFFF, 0.55f);
}

// Returned as a shape, not a drawing, so that each user can give it a size and colours of its own.
Shape CloudShape() {
    return Melted(Both(Box({0.86f, 0.22f}, 0.22f, {0, -0.2f}), Disc(0.4f, {-0.14f, 0.1f})), Disc(0.3f, {0.38f, 0.02f}),
                  0.04f);
}

/// A picture whose places count in pixels from its middle, y up.
class Sketch {
public:
    Sketch(int width, int height) : m_picture(width, height), m_width(width), m_height(height) {}

    /// The ground, whose shapes are in pixels too.
    void Lay(Drawing layers) {
        // Draw takes half the width as one unit, so all lengths in pixels are divided by it. On a
        // map 1200 wide, a disc of radius 150 becomes 0.25. Heights use the same unit, or circles
        // would turn into ellipses.
        const float half = static_cast<float>(m_width) / 2;
        for (Layer& layer : layers) {
            layer.shape = Scaled(layer.shape, 1 / half);
            // Softness is a length as well, and without this the soft edge would be far too wide.
            layer.softness /= half;
        }
        // The ground goes into the picture at once, while things wait for Finish. Several calls
        // would lie over each other in their order.
        Draw(layers, m_picture, 0, 0, m_width, m_height);
    }

    // Only notes the thing down. `place` is its middle and `side` its size in pixels; parts may
    // reach past the edge of the picture.
    void Put(Drawing thing, Vector2 place, int side) { m_things.push_back({std::move(thing), place, side}); }

    /// Tries that many places in the room, and takes those that keep their distance from what stands already.
    void Scatter(const std::vector<Drawing>& kinds, const Shape& room, int side, int tries) {
        const auto size = static_cast<float>(side);
        // Failed tries are not repeated, so `tries` is the most that can be placed, not the number
        // that will be. Each try takes numbers from the one random row of this sketch, so a change
        // to an early call also changes what later calls place.
        for (int attempt = 0; attempt < tries; ++attempt) {
            // Braces fix the order: x is taken from the random row before y. As arguments of a
            // plain call the order would be left to the compiler, and the maps could differ
            // between them.
            const Vector2 place = {static_cast<float>(m_random.Range(-m_width / 2, m_width / 2)),
                                   static_cast<float>(m_random.Range(-m_height / 2, m_height / 2))};
            // Less than half of both sides together, so neighbours may overlap a little. Two trees
            // of 84 need about 55 pixels between their middles.
            const auto isNear = [&](const Thing& other) {
                return std::hypot(other.place.x - place.x, other.place.y - place.y) <
                       (size + static_cast<float>(other.side)) * 0.33f;
            };
            // The middle has to lie at least half a side inside the room, 42 pixels for a side of
            // 84, so that the thing does not hang over a road or shore. The cheap look at the room
            // comes before the search through all things.
            if (room(place) > -size / 2 || std::ranges::any_of(m_things, isNear)) continue;
            // The kind follows the number of the try, so a kind listed twice gets twice as many
            // tries. The list must not be empty. The size varies by up to an eighth, after the
            // distance was checked with the plain side.
            Put(kinds[static_cast<size_t>(attempt) % kinds.size()], place, side + m_random.Range(-side / 8, side / 8));
        }
    }

    /// What stands lower stands in front. All is multiplied by `light`.
    engine::Picture Finish(const Color& light = Color::White()) {
        // Drawn from the top of the map down. A stable sort keeps things at the same height in the
        // order in which they were put, so the picture comes out the same each time.
        engine::StableSort(m_things, [](const Thing& one, const Thing& other) { return one.place.y > other.place.y; });
        for (const Thing& thing : m_things)
            Stamp(thing);
        // The light comes after the stamping, so ground and things darken alike. Finish works on
        // the picture itself and should be called once: a second call would stamp the things and
        // apply the light again.
        for (int y = 0; y < m_height; ++y)
            for (int x = 0; x < m_width; ++x)
                m_picture.Set(x, y, engine::Color32(Color(m_picture.At(x, y)) * light));
        return m_picture;
    }

private:
    struct Thing {
        Drawing drawing;
        Vector2 place;
        int side;
    };

    // A thing is first drawn into a picture of its own and then blended in, so its square can
    // reach past the map.
    void Stamp(const Thing& thing) {
        engine::Picture stamp(thing.side, thing.side);
        Draw(thing.drawing, stamp, 0, 0, thing.side, thing.side);
        // Turns the middle, counted from the map's middle, into a corner counted from the map's
        // corner. On a map 1200 wide, x -350 with a side of 100 gives -350 + 550 = 200, and the
        // middle falls on 250, which is 600 - 350.
        const int left = static_cast<int>(thing.place.x) + (m_width - thing.side) / 2;
        const int bottom = static_cast<int>(thing.place.y) + (m_height - thing.side) / 2;
        // The bounds keep to the part that lies on the map. With `left` at -20 the loop starts at
        // x 0 and reads column 20 of the stamp.
        for (int y = std::max(bottom, 0); y < std::min(bottom + thing.side, m_height); ++y) {
            for (int x = std::max(left, 0); x < std::min(left + thing.side, m_width); ++x) {
                const Color over(stamp.At(x - left, y - bottom));
                const Color under(m_picture.At(x, y));
                // The alpha stays that of the ground. What is transparent stays so, and the
                // rounded corners of a card are not filled by a plant that reaches over them.
                m_picture.Set(x, y, engine::Color32(Lerp(under, over, over.a).WithAlpha(under.a)));
            }
        }
    }

    engine::Picture m_picture;
    int m_width;
    int m_height;
    // A fixed start, so each sketch places its things the same way on every run.
    engine::Random m_random{7};
    std::vector<Thing> m_things;
};

// Far larger than any map here, whose edges lie at most 800 from the middle. Scatter can therefore
// use it as a room without its own edge getting in the way.
const Shape Everywhere = Box({4000, 4000}, 0);
// Alpha is 1 because Finish multiplies by this colour, and a lower value would make the map
// transparent.
constexpr Color Moonlight = {0.42f, 0.47f, 0.8f, 1.0f};

/// A stroke that rounds its corners off.
Shape Winding(std::vector<Vector2> points, float width) {
    // Each round puts two points on every stretch, at a quarter and at three quarters, and drops
    // the old corners. The two ends stay. This doubles the number of points, so 6 become 48 after
    // three rounds. The stroke then passes inside the given corners, not through them. At least
    // one point is needed.
    for (int round = 0; round < 3; ++round) {
        std::vector<Vector2> finer = {points.front()};
        for (size_t index = 1; index < points.size(); ++index)
            for (const float share : {0.25f, 0.75f})
                finer.push_back(points[index - 1] + (points[index] - points[index - 1]) * share);
        finer.push_back(points.back());
        points = std::move(finer);
    }
    return Lines(points, width);
}

Drawing Water(const Shape& shape) {
    // The rim is 7 units wide, which are pixels here, so this is meant for Sketch::Lay and not for
    // the small square drawings.
    return Pile({Flat(Grown(shape, 7), 0xE4F6E0), Flat(shape, 0x7FD0F0)});
}

Drawing Road(const Shape& shape) {
    return Pile({Flat(Grown(shape, 5), 0xD9B877), Flat(shape, 0xF7E3B0)});
}

std::vector<Drawing> Trees() {
    // Scatter goes through the list in turn, so the first green, listed twice, gets half of the
    // tries and the pink tree a quarter.
    return {Tree(0xA5E673, 0x46A04A), Tree(0x85D96E, 0x35904F), Tree(0xA5E673, 0x46A04A), Tree(0xFFD1E3, 0xF08CB4)};
}

std::vector<Drawing> Woods() {
    return {Fir(), Tree(0x6BCC70, 0x2B8050), Fir()};
}

std::vector<Drawing> Flowers() {
    return {Flower(0xFFFFFF), Tuft(), Flower(0xFFB3D1), Tuft(), Tuft()};
}

// The places of the pins are those of the tables of chapters and areas.

engine::Picture World(const Color& light) {
    const Shape land = Melted(Melted(Ellipse({430, 330}, {-70, -230}), Ellipse({400, 330}, {110, 190}), 90),
                              Both(Ellipse({300, 250}, {-210, 300}), Disc(150, {340, -330})), 70);
    // Shrinking the land by 24 keeps the forest off the shore.
    const Shape forest = Common(Grown(land, -24), Ellipse({290, 230}, {230, 170}));
    // Runs on past the southern shore. It is cut to the land and its beach when it is laid, so its
    // mouth follows the coast.
    const Shape river = Winding({{-40, 330}, {-110, 110}, {90, -40}, {60, -280}, {210, -400}, {170, -600}}, 34);
    const Shape road = Winding({{-330, -370}, {-200, -340}, {-170, -190}, {-20, -130}, {180, -60}, {190, 130}}, 24);
    // The room for things: the land without its border of 16, the river and the road.
    const Shape open = Without(Grown(land, -16), Both(river, road));

    Sketch map(1200, 1600);
    // From the sea up to the road, each layer over the last. The brown one is the beach moved down
    // by 14, of which a strip shows below the beach like a low cliff. The forest's 50 is its
    // softness in pixels.
    map.Lay(Pile({{{Everywhere, Paint(0x6CC4EE), Paint(0x4FB0E3)}},
                  Flat(Grown(land, 78), 0xFFFFFF, 0.16f),
                  Flat(Grown(land, 40), 0xFFFFFF, 0.3f),
                  Flat(Moved(Grown(land, 20), {0, -14}), 0xD9B877),
                  Flat(Grown(land, 20), 0xFBEBBE),
                  {{land, Paint(0x8FD477), Paint(0xB4E67E)}, {forest, Paint(0x63B86B), Paint(0x63B86B), 50}},
                  Water(Common(river, Grown(land, 16))),
                  Road(road)}));
    // The mountains, houses and the tent have fixed places and must be put before the first
    // Scatter, which keeps away from what stands already and would otherwise plant trees in their
    // spots.
    for (const Vector2 place : {Vector2{-330, 390}, {-30, 440}, {-180, 450}, {130, 450}})
        map.Put(Mountain(), place, 240);
    map.Put(House(0xFF9A80, 0xD9483F), {-350, -310}, 100);
    map.Put(House(0x9BDAF5, 0x3D8CF0), {-270, -410}, 84);
    map.Put(Tent(0xF08CB4), {-330, -60}, 84);
    // The big things come first and the small ones fill what is left. In the other order the many
    // flowers would keep the trees out. The 2500 tries make the forest dense, while 110 leave the
    // open land with single trees.
    map.Scatter(Woods(), Common(open, Grown(forest, 20)), 84, 2500);
    map.Scatter(Trees(), open, 78, 110);
    map.Scatter(Flowers(), open, 26, 600);
    // Ripples stay at least 70 from the land, and half their side, 32, comes on top through
    // Scatter.
    map.Scatter({Ripple()}, Without(Everywhere, Grown(land, 70)), 64, 110);
    return map.Finish(light);
}

engine::Picture Meadow() {
    // The ends lie at 520, past the map's edge at 480, so the round ends of the stroke are not
    // seen. The road does the same at 840 against 800.
    const Shape brook = Winding({{-520, -20}, {-200, -130}, {60, -140}, {300, -20}, {520, 130}}, 64);
    // The three ellipses widen the road where the pins stand. They are set by hand, so a place
    // that moves needs its ellipse and the bend of the road moved too.
    const Shape road = Both(
        Winding({{-60, -840}, {40, -560}, {-240, -340}, {190, -190}, {170, 70}, {-220, 220}, {60, 520}, {20, 840}}, 52),
        Both(Both(Ellipse({96, 56}, {-130, -350}), Ellipse({96, 56}, {140, -10})), Ellipse({96, 56}, {-110, 230})));
    const Shape open = Without(Everywhere, Both(brook, road));

    Sketch map(960, 1600);
    map.Lay(Pile({{{Everywhere, Paint(0x96D977), Paint(0xB9E882)}},
                  Flat(Both(Ellipse({300, 190}, {300, -470}), Ellipse({260, 170}, {250, 330})), 0xFFFFFF, 0.13f),
                  Water(brook),
                  Road(road)}));
    map.Put(Tent(0xF08CB4), {-280, 330}, 150);
    map.Put(Tent(0x59BFF2), {100, 320}, 130);
    map.Put(House(0xFF9A80, 0xD9483F), {190, -450}, 170);
    // The box keeps trees out of the middle, where the road and its pins run. Flowers are low and
    // may stand there.
    map.Scatter(Trees(), Without(open, Box({200, 560}, 160)), 140, 110);
    map.Scatter(Flowers(), open, 38, 420);
    return map.Finish();
}

/// A road that widens at each of the places on it.
Shape RoadThrough(Vector2 from, const std::vector<Vector2>& places, Vector2 to) {
    std::vector<Vector2> points = {from};
    for (const Vector2 place : places)
        points.push_back({place.x * 1.6f, place.y});
    points.push_back(to);
    Shape road = Winding(points, 52);
    for (const Vector2 place : places)
        road = Both(road, Ellipse({96, 56}, place));
    return road;
}

engine::Picture Hollow() {
    const Shape pond = Ellipse({130, 76}, {-250, -230});
    // The same places are meant for the road and for the pins, so they are given once. The ends
    // lie past the lower and upper edges.
    const Shape road = RoadThrough({-40, -840}, {{110, -340}, {-130, -20}, {130, 250}}, {-60, 840});
    const Shape open = Without(Everywhere, Both(pond, road));

    Sketch map(960, 1600);
    map.Lay(Pile({{{Everywhere, Paint(0x4A9E66), Paint(0x78C470)}},
                  {{Ellipse({280, 520}, {0, -60}), Paint(0xA5DB7A), Paint(0xA5DB7A), 120}},
                  Water(pond),
                  Road(road)}));
    // Put before the woods, so that they leave room for it: a tree of 150 has to stay (150 + 300)
    // * 0.33, about 148 pixels, away.
    map.Put(Tree(0xD1E066, 0x6B9E3D), {290, -190}, 300);
    map.Scatter(Woods(), Without(open, Box({210, 470}, 160, {0, -40})), 150, 700);
    map.Scatter({Mushroom(), Tuft(), Tuft()}, open, 48, 260);
    return map.Finish();
}

engine::Picture Peaks() {
    const Shape lake = Ellipse({150, 80}, {-230, -70});
    // This road ends just beyond its last place, at the foot of the mountains, and does not leave
    // the map at the top.
    const Shape road = RoadThrough({60, -840}, {{-120, -340}, {140, -50}, {-60, 240}}, {-50, 250});
    const Shape open = Without(Everywhere, Both(lake, road));

    Sketch map(960, 1600);
    map.Lay(Pile({{{Everywhere, Paint(0xC9DAF0), Paint(0xF7FBFF)}},
                  Flat(Both(Ellipse({300, 170}, {280, -480}), Ellipse({260, 150}, {-260, 90})), 0x8F9BC2, 0.14f),
                  Flat(Grown(lake, 7), 0xFFFFFF),
                  Flat(lake, 0xB5E6F7),
                  Flat(Grown(road, 5), 0xA9B8D6),
                  Flat(road, 0xDDE6F5)}));
    // The order here does not matter, as Finish draws the upper ones first. The outer ones reach
    // past the edges and are cut by Stamp.
    for (const Vector2 place : {Vector2{-340, 470}, {270, 400}, {-30, 560}, {-250, 720}, {300, 700}})
        map.Put(Mountain(), place, 420);
    map.Put(House(0x9BDAF5, 0x3D8CF0), {170, -400}, 160);
    map.Scatter({Fir()}, Without(open, Box({200, 470}, 160, {0, -40})), 140, 160);
    return map.Finish();
}

// The train

Drawing Wheel(Vector2 place, float radius) {
    // Works in any unit, as the hub is a share of the radius: Carriage gives pixels and TrainSign
    // parts of the square.
    return Pile({Flat(Disc(radius, place), 0x39304F), Flat(Disc(radius * 0.45f, place), 0xFFD166)});
}

/// A carriage from the side, whose wall is left free for the stages. The engine has a funnel.
engine::Picture Carriage(int light, int dark, int roof, bool hasFunnel = false) {
    const Shape body = Box({316, 158}, 34, {0, -6});
    // Without a funnel this stays empty and adds no layers to the pile.
    Drawing funnel;
    if (hasFunnel)
        funnel = Pile({Flat(Moved(Scaled(CloudShape(), 50), {-150, 198}), 0xFFFFFF, 0.9f),
                       Flat(Polygon({{-258, 150}, {-212, 150}, {-200, 216}, {-270, 216}}), 0x39304F)});

    Sketch picture(680, 460);
    // The funnel comes before the body and the roof, which hide its foot at y 150. The wheels
    // reach down to -218 and the rail up to -216, so they touch. Nothing is put on this sketch,
    // and Finish just hands the picture over.
    picture.Lay(Pile({Flat(Box({340, 6}, 0, {0, -222}), 0x8F9BC2),
                      Flat(Box({338, 9}, 9, {0, -140}), 0x39304F),
                      funnel,
                      Flat(Grown(body, 6), 0x39304F),
                      {{body, Paint(light), Paint(dark)}},
                      Flat(Box({310, 5}, 0, {0, -136}), 0xFFD166),
                      Flat(Box({336, 28}, 26, {0, 146}), 0x39304F),
                      Flat(Box({330, 22}, 21, {0, 146}), roof),
                      Wheel({-220, -180}, 38),
                      Wheel({-130, -180}, 38),
                      Wheel({130, -180}, 38),
                      Wheel({220, -180}, 38)}));
    return picture.Finish();
}

Drawing TrainSign() {
    return Pile({Solid(Polygon({{-0.56f, 0.1f}, {-0.3f, 0.1f}, {-0.24f, 0.56f}, {-0.62f, 0.56f}}), 0x6C74A8, 0x39304F),
                 Solid(Both(Box({0.74f, 0.3f}, 0.16f, {0, -0.12f}), Box({0.32f, 0.5f}, 0.1f, {0.42f, 0.14f})), 0xFF9A80,
                       0xD9483F),
                 Flat(Box({0.18f, 0.15f}, 0.05f, {0.42f, 0.32f}), 0xFFF6C2), Wheel({-0.42f, -0.5f}, 0.22f),
                 Wheel({0.38f, -0.44f}, 0.3f)});
}

/// A seal from a wanted poster.
Drawing Mark(int light, int dark, const Shape& sign) {
    // Twelve waves around a circle, with the radius going between 0.74 and 0.82.
    const Shape seal = [](Vector2 point) {
        return std::hypot(point.x, point.y) - 0.78f - 0.04f * std::cos(std::atan2(point.x, point.y) * 12);
    };
    return Pile({Solid(seal, light, dark), Flat(Ring(0.58f, 0.05f), 0xFFFFFF, 0.6f), Flat(sign, 0xFFFFFF, 0.92f)});
}

std::vector<NamedDrawing> WantedMarks() {
    return {{"StormMark", Mark(0xA8B4F5, 0x5C4DB3, Scaled(CloudShape(), 0.48f))},
            {"ShellMark", Mark(0xFFB98A, 0xD9703F, Both(Ring(0.32f, 0.1f), Disc(0.13f)))}};
}

// Enters itself in the list of sheets before main runs, so nothing else has to name it. It gets an
// atlas of its own, apart from that of the items.
const Sheet WantedMarksSheet("Assets/Resources", "UI/Item/Marks", WantedMarks);

/// A card with a sky, hills and a ground, whose middle is left free for the stage's boss.
engine::Picture View(int hills, int ground, const std::vector<Drawing>& plants, const Color& light = Color::White()) {
    // Half of 680 by 400, so the card fills the picture and leaves just its rounded corners
    // transparent. Hills and ground reach past it and have to be cut to it.
    const Shape card = Box({340, 200}, 26);
    const Shape far = Both(Ellipse({330, 130}, {-190, -50}), Ellipse({300, 110}, {220, -50}));

    Sketch view(680, 400);
    view.Lay(Pile({{{card, Paint(0x7FCBF2), Paint(0xFFF9E0)}},
                   Flat(Moved(Scaled(CloudShape(), 70), {-210, 130}), 0xFFFFFF, 0.9f),
                   Flat(Moved(Scaled(CloudShape(), 52), {200, 140}), 0xFFFFFF, 0.9f),
                   Flat(Common(card, far), hills),
                   Flat(Common(card, Ellipse({700, 200}, {0, -205})), ground)}));
    size_t kind = 0;
    // Plants stand on both sides and leave the middle open. Those further out than 250 are nearer
    // and larger, 150 pixels against 100. The kinds are taken in turn, so `plants` may be shorter
    // than the four places but not empty.
    for (const Vector2 place : {Vector2{-285, 20}, {-195, 38}, {290, 10}, {205, 34}})
        view.Put(plants[kind++ % plants.size()], place, std::abs(place.x) > 250 ? 150 : 100);
    view.Scatter({Tuft()}, Box({330, 80}, 0, {0, -115}), 30, 70);
    return view.Finish(light);
}

std::vector<NamedDrawing> MapSigns() {
    // Ten rays, with the radius going between 0.68 and 0.84. The flat disc of 0.5 lies inside them
    // all.
    const Shape rays = [](Vector2 point) {
        return std::hypot(point.x, point.y) - 0.76f - 0.08f * std::cos(std::atan2(point.x, point.y) * 10);
    };
    const Shape pin = Melted(Disc(0.72f, {0, 0.18f}), Polygon({{-0.3f, -0.4f}, {0.3f, -0.4f}, {0, -0.86f}}), 0.06f);
    // The last number of each is the side in pixels. The first four fill a row of the atlas,
    // ending at 1004 of 1024, and the next sign starts a new row above the tallest, the cloud of
    // 384.
    return {
        {"Sun", Pile({Solid(rays, 0xFFD166, 0xF5A829), Flat(Disc(0.5f), 0xFFEE8C)}), 160},
        {"Moon", Solid(Without(Disc(0.76f), Disc(0.6f, {0.42f, 0.26f})), 0xFFF6C2, 0xF5D060), 160},
        {"Cloud", {{CloudShape(), Color::White(), Paint(0xD5E6F7)}}, 384},
        {"Pin",
         Pile({Flat(Grown(pin, 0.05f), 0x8A5630),
               Flat(pin, 0xFFF6E2),
               {{Disc(0.6f, {0, 0.18f}), Paint(0x9BDAF5), Paint(0xE4F6E0)}}}),
         288},
        {"Flag",
         Pile({Solid(Line({-0.4f, -0.76f}, {-0.4f, 0.76f}, 0.12f), 0xB07A4A, 0x8A5630),
               Solid(Polygon({{-0.3f, 0.72f}, {0.72f, 0.34f}, {-0.3f, -0.06f}}), 0xFF9A80, 0xD9483F)}),
         160},
        {"Quest",
         Pile({Solid(Disc(0.8f), 0xFFDE66, 0xF5A829),
               Flat(Both(Line({0, 0.42f}, {0, -0.04f}, 0.24f), Disc(0.14f, {0, -0.42f})), 0x5A3E28)}),
         112},
        {"Festival", Tent(0xF08CB4), 144},
        {"Train", TrainSign(), 160},
    };
}

const Sheet MapSignsSheet("Assets/Resources", "UI/MapSigns", MapSigns);

} // namespace

std::vector<NamedPicture> MapPictures() {
    // Each picture is made from a new sketch with the same random start, so day and night show the
    // same trees in the same places and differ in light alone. "Stage/Shore" gives the colour of
    // the sea for the hills and that of the beach for the ground.
    return {
        {"World/map_01", World(Color::White())},
        {"World/map_01_night", World(Moonlight)},
        {"Chapter/map_101", Meadow()},
        {"Chapter/map_102", Hollow()},
        {"Chapter/map_103", Peaks()},
        {"Stage/Meadow", View(0x8FD477, 0xB4E67E, Trees())},
        {"Stage/Hollow", View(0x4A9E66, 0x78C470, Woods(), {0.72f, 0.74f, 0.92f, 1.0f})},
        {"Stage/Shore", View(0x6CC4EE, 0xFBEBBE, {Tree(0xA5E673, 0x46A04A)})},
        {"Stage/Snowfield", View(0xC9DAF0, 0xF7FBFF, {Fir()})},
        {"Stage/ShoreNight", View(0x6CC4EE, 0xFBEBBE, {Tree(0xA5E673, 0x46A04A)}, Moonlight)},
        {"Stage/SnowfieldNight", View(0xC9DAF0, 0xF7FBFF, {Fir()}, Moonlight)},
        {"Train/Mail", Carriage(0x6BCC88, 0x2B8560, 0xF1DFBD)},
        {"Train/Sleeper", Carriage(0x7FB4F0, 0x4A6BC9, 0xF1DFBD)},
        {"Train/Sleeper_gold", Carriage(0xFFDE66, 0xE8961F, 0xFFF6E2)},
        {"Train/Engine", Carriage(0xFF9A80, 0xC9403A, 0xFFD166, true)},
    };
}
