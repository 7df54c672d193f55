// The furniture that every garden begins with, and the garden's fixtures.
#include "Furniture.h"
#include "Sculpture.h"
#include "engine/math/Matrix4.h"

namespace {

constexpr int Bark = 0xA9744A;
constexpr int Timber = 0xE2B074;
constexpr int Cream = 0xFFF3DA;
constexpr int Berry = 0xF2645A;
constexpr int Teal = 0x56B8C4;
constexpr int Honey = 0xFFD23E;
constexpr int Rose = 0xFF9FBA;
constexpr int Lilac = 0xA892F5;
constexpr int Moss = 0x6CC060;
constexpr int Candle = 0xFFE08A;
constexpr Color Lamplight = {0.95f, 0.6f, 0.14f};
constexpr float Tolerance = 0.012f;

// `turn` is in degrees around the upright axis, and `size` is the same in all directions.
engine::Matrix4 At(const Vector3& position, float size = 1.0f, float turn = 0.0f) {
    return engine::Matrix4::Transform(position, Quaternion::Euler(0, turn, 0), Vector3::One() * size);
}

// Works on its own copy of the surface and returns it, so calls can be nested to add several
// props. It takes finished meshes, which is why pieces go through ToSurface first.
Surface With(Surface surface, std::string_view prop, const engine::Matrix4& place) {
    surface.Append(PropNamed(prop).surface, place);
    return surface;
}

// The rounding of the edges is fixed at 0.035, so keep each half size above that; the thinnest
// board here has 0.04.
Solid Board(const Vector3& center, const Vector3& halfSize) {
    return Block(center, halfSize, 0.035f);
}

Solid Post(const Vector3& base, float height, float radius = 0.07f) {
    return Tube({{base, radius}, {base + Vector3{0, height, 0}, radius}});
}

// AddPair mirrors a part from x to -x, so two depths give four legs. `height` is measured from the
// ground, and the legs must reach into the body above them.
void AddLegs(Sculpture& piece, Rgb color, float x, float z, float height) {
    for (const float depth : {-z, z})
        piece.AddPair(color, Post({x, 0, depth}, height));
}

// The ridge is 0.6 of the half width above the eaves, and growing the outline rounds it and adds
// 0.06. For the bookshelf's 0.85 that is 0.51 + 0.06, so the roof ends 0.57 above `height`. The
// 0.1 added to the half width is more than the outline grows by.
void AddGable(Sculpture& piece, Rgb color, float halfWidth, float height, float halfDepth) {
    piece.Add(color, Cushion(Grown(Polygon({{-halfWidth, 0}, {0, halfWidth * 0.6f}, {halfWidth, 0}}), 0.06f),
                             halfWidth + 0.1f, halfDepth, 0.05f)
                         .Moved({0, height, 0}));
}

// `base` is the middle of the pot's underside. The leaves start 0.17 above it, inside the pot that
// is 0.24 high, so no gap shows; the bloom is moved towards the front and ends at 0.56.
void AddPot(Sculpture& piece, const Vector3& base, Rgb bloom) {
    piece.Add(0xE0835A, Drum(base, 0.24f, 0.11f, 0.16f, 0.03f));
    piece.Add(Moss, Ball(base + Vector3{0, 0.33f, 0}, 0.16f));
    piece.Add(bloom, Ball(base + Vector3{0.02f, 0.47f, -0.06f}, 0.09f));
}

// The set

/// All around the back of the garden, but for where the cottage stands.
Surface PicketFence() {
    // An ellipse, 13 wide and 9 deep to each side of its middle at z = 3, with 0 degrees at the
    // back. The camera for the wall's icon in Furniture.cpp aims at a point on this line, so the
    // two have to change together.
    const auto along = [](float degrees) { return Scale(Around(degrees), {13, 0, 9}) + Vector3{0, 0, 3}; };
    Surface fence;
    // The inner loop moves the same angle on until the chord is 2.2 long. Equal steps in degrees
    // would give panels of different lengths, because the ellipse is wider than it is deep. The
    // end is tested just where a panel starts, so the last one may reach past 95 degrees.
    for (float degrees = -92; degrees < 95; degrees += 0.1f) {
        const Vector3 from = along(degrees);
        while (Distance(from, along(degrees)) < 2.2f)
            degrees += 0.1f;
        const Vector3 way = along(degrees) - from;
        const Vector3 middle = from + way / 2;
        // Leaves out panels with their middle between x = -2.7 and -0.3, which is the gap for the
        // cottage.
        if (std::abs(middle.x + 1.5f) > 1.2f)
            fence = With(fence, "Pickets", At(middle, 1.12f, std::atan2(-way.z, way.x) * 180 / engine::Pi));
    }
    return fence;
}

/// Flat discs, one upon the other, make a daisy.
Surface DaisyRug() {
    Surface rug;
    // Each disc lies 0.003 above the one before, from 0.015 up to 0.03. At one height they would
    // flicker through each other.
    float height = 0.012f;
    const auto lay = [&](Rgb color, float radius, float lobes, float notch) {
        constexpr uint32_t Points = 192;
        // Index of the disc's middle in the shared vertex list. Its rim follows directly after,
        // from first + 1 to first + 192.
        const auto first = static_cast<uint32_t>(rug.vertices.size());
        const Vertex middle = {.position = {0, height += 0.003f, 0}, .normal = Vector3::Up(), .color = color};
        rug.vertices.push_back(middle);
        for (uint32_t point = 0; point < Points; ++point) {
            const float share = static_cast<float>(point) / Points;
            // Between 1 - notch and 1, with `lobes` round petals in a full turn; the root makes
            // them blunt with narrow cuts between. The outermost disc swings between 1.81 and
            // 1.95, and a notch of 0 gives a plain circle. With 192 points, 24 petals get 8 points
            // each.
            const float reach = 1 - notch + notch * std::sqrt(std::abs(std::sin(share * lobes * engine::Pi)));
            // The rim point starts as a copy of the middle, which gives it the same height, normal
            // and colour.
            rug.vertices.push_back(middle);
            rug.vertices.back().position += Around(share * 360) * (radius * reach);
            // The remainder closes the fan: the last triangle joins rim point 192 to rim point 1.
            rug.corners.insert(rug.corners.end(), {first, first + point + 1, first + (point + 1) % Points + 1});
        }
    };
    // From the largest to the smallest, since each disc covers the middle of those below it and
    // leaves their borders to be seen.
    lay(0xFFF8EA, 1.95f, 24, 0.07f);
    lay(0xF79A8E, 1.74f, 0, 0);
    lay(0xFFE9D2, 1.56f, 0, 0);
    lay(0x8FD6CE, 1.48f, 0, 0);
    lay(0xFFFDF5, 1.3f, 12, 0.45f);
    lay(0xFFD86A, 0.45f, 0, 0);
    return rug;
}

Surface Garland() {
    // The rope hangs at 2.15 in the middle and at 2.64 by the posts, a little below their tops at
    // 2.7.
    const auto onRope = [](float x) { return Vector3{x, 2.15f + 0.11f * x * x, 0}; };
    Sculpture garland;
    garland.AddPair(Timber, Post({2.1f, 0, 0}, 2.7f, 0.075f));
    garland.AddPair(Honey, Ball({2.1f, 2.82f, 0}, 0.14f));
    garland.Add(Bark, Tube({{onRope(-2.1f), 0.03f},
                            {onRope(-1), 0.03f},
                            {onRope(0), 0.03f},
                            {onRope(1), 0.03f},
                            {onRope(2.1f), 0.03f}}));
    // Seven pennants, 0.56 apart, run from -1.68 to 1.68, so the row is centred. Another colour in
    // the list needs a new start or step.
    float x = -1.68f;
    for (const int color : {Berry, Honey, Teal, Cream, Rose, Honey, Lilac}) {
        // The rope's slope at x is 0.22 * x, about 12.6 degrees for each unit, so a turn of x * 12
        // keeps the pennant's edge along it. It is turned before it is moved, or else it would
        // swing around the foot of the garland.
        garland.Add(color, Cushion(Polygon({{-0.22f, 0}, {0.22f, 0}, {0, -0.5f}}), 0.55f, 0.035f, 0.03f)
                               .Turned(Vector3{0, 0, x * 12})
                               .Moved(onRope(x)));
        x += 0.56f;
    }
    return garland.ToSurface(Tolerance);
}

Surface PottingBench() {
    Sculpture bench;
    bench.Add(Timber, Board({0, 0.85f, 0}, {0.95f, 0.06f, 0.42f}));
    bench.Add(Teal, Board({0, 1.15f, 0.38f}, {0.9f, 0.3f, 0.045f}));
    bench.Add(Timber, Board({0, 0.3f, 0}, {0.82f, 0.045f, 0.33f}));
    AddLegs(bench, Teal, 0.8f, 0.3f, 0.8f);
    // The bench top ends at 0.91, so pots at 0.9 sink in slightly and don't seem to float.
    AddPot(bench, {-0.55f, 0.9f, 0}, Rose);
    AddPot(bench, {0, 0.9f, -0.05f}, Honey);
    AddPot(bench, {0.55f, 0.9f, 0}, Lilac);
    return bench.ToSurface(Tolerance);
}

Surface DayBed() {
    Sculpture bed;
    bed.Add(Timber, Board({0, 0.3f, 0}, {1.15f, 0.1f, 0.6f}));
    AddLegs(bed, Bark, 1.1f, 0.55f, 0.75f);
    bed.Add(Timber, Block({-1.12f, 0.7f, 0}, {0.06f, 0.42f, 0.55f}, 0.05f));
    bed.Add(Cream, Block({0, 0.5f, 0}, {1.05f, 0.14f, 0.55f}, 0.12f));
    // The blanket is thicker and wider than the mattress and so encloses it. It begins at x =
    // -0.45, which leaves the head end free for the pillow.
    bed.Add(Berry, Block({0.3f, 0.54f, 0}, {0.75f, 0.17f, 0.6f}, 0.14f))
        .Paint(Cream, Stripes({}, Vector3::Right(), 0.42f));
    bed.Add(0xFFFDF5, Egg({-0.76f, 0.72f, 0}, {0.26f, 0.14f, 0.4f}));
    return bed.ToSurface(Tolerance);
}

Surface Bookshelf() {
    Sculpture shelf;
    // The two hollows reach out past the front at z = -0.28 but stop at 0.15, so a back wall 0.13
    // thick remains. Their floors are at 0.16 and 0.92.
    shelf.Add(Timber, Block({0, 0.85f, 0}, {0.72f, 0.85f, 0.28f}, 0.05f)
                          .Without(Board({0, 0.48f, -0.15f}, {0.6f, 0.32f, 0.3f}))
                          .Without(Board({0, 1.24f, -0.15f}, {0.6f, 0.32f, 0.3f})));
    AddGable(shelf, Moss, 0.85f, 1.72f, 0.38f);
    int count = 0;
    for (const int color : {Berry, Teal, Honey, Lilac, Cream, Rose, Moss, Berry}) {
        // The remainder runs 0, 2, 1 and repeats, so the books are 0.42, 0.54 and 0.48 high by
        // turns. All fit into a hollow of 0.64.
        const float half = 0.21f + 0.03f * static_cast<float>(count * 5 % 3);
        // Four books to a shelf. Adding `half` to the height of the hollow's floor makes each
        // stand on it; these two heights must follow the cuts above.
        shelf.Add(color,
                  Board({-0.42f + 0.27f * static_cast<float>(count % 4), (count < 4 ? 0.16f : 0.92f) + half, -0.08f},
                        {0.11f, half, 0.17f}));
        ++count;
    }
    return shelf.ToSurface(Tolerance);
}

Surface Wardrobe() {
    Sculpture wardrobe;
    wardrobe.Add(Teal, Block({0, 1.05f, 0}, {0.7f, 0.92f, 0.4f}, 0.08f));
    // Each door spans 0.05 to 0.59, so a gap of 0.1 stays between the two, and it stands out 0.04
    // from the body's front.
    wardrobe.AddPair(Cream, Block({0.32f, 1.05f, -0.39f}, {0.27f, 0.74f, 0.05f}, 0.045f))
        .Paint(Rose, Ball({0.32f, 1.42f, -0.44f}, 0.13f));
    wardrobe.AddPair(Honey, Ball({0.14f, 0.98f, -0.47f}, 0.06f));
    AddGable(wardrobe, Berry, 0.85f, 1.98f, 0.5f);
    AddLegs(wardrobe, Bark, 0.55f, 0.28f, 0.15f);
    return wardrobe.ToSurface(Tolerance);
}

Surface TeaTable() {
    Sculpture table;
    table.Add(Cream, Drum({0, 0.6f, 0}, 0.16f, 0.68f, 0.62f, 0.05f)).Paint(Rose, Stripes({}, Vector3::Right(), 0.34f));
    table.Add(Bark, Drum({}, 0.62f, 0.26f, 0.13f, 0.04f));
    // The pot's belly starts at 0.74, just inside the table top that ends at 0.76. Spout and knob
    // are melted on to flow into the belly.
    table.Add(Teal, Egg({0, 0.92f, 0.08f}, {0.21f, 0.18f, 0.21f}))
        .Melt(Tube({{{0.15f, 0.88f, 0.08f}, 0.05f}, {{0.33f, 1.03f, 0.08f}, 0.035f}}))
        .Melt(Ball({0, 1.12f, 0.08f}, 0.05f));
    table.AddPair(Honey, Drum({0.33f, 0.75f, -0.25f}, 0.13f, 0.07f, 0.1f, 0.02f));
    table.AddPair(Berry, Egg({1, 0.3f, -0.1f}, {0.3f, 0.16f, 0.3f})).Paint(Cream, Ball({1.05f, 0.45f, -0.22f}, 0.09f));
    table.AddPair(Cream, Drum({1, 0, -0.1f}, 0.28f, 0.15f, 0.12f, 0.03f));
    return table.ToSurface(Tolerance);
}

Surface Dresser() {
    Sculpture dresser;
    dresser.Add(Timber, Block({0, 0.62f, 0}, {0.72f, 0.5f, 0.36f}, 0.06f));
    // Drawer fronts from 0.22 to 0.58 and from 0.67 to 1.03, both within the body that spans 0.12
    // to 1.12.
    for (const auto& [height, color] : {std::pair{0.4f, Teal}, {0.85f, Rose}}) {
        dresser.Add(color, Board({0, height, -0.35f}, {0.6f, 0.18f, 0.045f}));
        dresser.AddPair(Cream, Ball({0.3f, height, -0.42f}, 0.055f));
    }
    AddLegs(dresser, Bark, 0.58f, 0.25f, 0.15f);
    AddPot(dresser, {0.35f, 1.1f, 0}, Berry);
    return dresser.ToSurface(Tolerance);
}

Surface BellflowerLamp() {
    Sculpture lamp;
    Sculpture light;
    lamp.Add(0x4FA548, Tube({{{}, 0.11f},
                             {{-0.1f, 1.6f, 0}, 0.07f},
                             {{0.1f, 2.75f, 0}, 0.06f},
                             {{0.55f, 2.9f, 0}, 0.05f},
                             {{0.75f, 2.65f, 0}, 0.05f}}));
    lamp.AddPair(Moss, Leaf({0, 0.1f, 0}, {0.65f, 0.85f, 0}, 0.18f, {0, 1, -1}));
    lamp.Add(Lilac, Drum({0.75f, 2.2f, 0}, 0.48f, 0.4f, 0.17f, 0.1f));
    // Hangs out of the bell's mouth at 2.2. Its centre is also the lamp position given in
    // CottageSet, so move both together.
    light.Add(Candle, Ball({0.75f, 2.15f, 0}, 0.23f));
    return Lit(lamp, light, Tolerance);
}

Surface ToadstoolLamp() {
    Sculpture lamp;
    Sculpture light;
    lamp.Add(Cream, Drum({}, 0.6f, 0.2f, 0.13f, 0.05f));
    // The cap is the part of the egg above 0.56, and the stem, 0.6 high, ends inside it.
    light.Add(0xFFB86A, Egg({0, 0.6f, 0}, {0.48f, 0.4f, 0.48f}).Within(Above(0.56f), 0.06f))
        .Paint(0xFFF6D0, Ball({0.2f, 0.85f, -0.27f}, 0.12f).With(Ball({-0.25f, 0.74f, -0.36f}, 0.1f)));
    return Lit(lamp, light, Tolerance);
}

// Fixtures

Surface Signpost() {
    Sculpture sign;
    sign.Add(Bark, Post({}, 1.75f, 0.085f));
    const Shape arrow =
        Grown(Polygon({{-0.4f, 0.12f}, {0.38f, 0.12f}, {0.55f, 0}, {0.38f, -0.12f}, {-0.4f, -0.12f}}), 0.04f);
    float height = 1.55f;
    // The arrow's tip is at +x, so the turn of 176 degrees points the middle board the other way.
    // The boards hang at 1.55, 1.15 and 0.75, in front of the post.
    for (const auto& [color, turn] : {std::pair{Berry, 8.0f}, {Honey, 176.0f}, {Teal, -6.0f}}) {
        sign.Add(color, Cushion(arrow, 0.65f, 0.05f, 0.03f).Turned(Vector3{0, 0, turn}).Moved({0, height, -0.1f}));
        height -= 0.4f;
    }
    return With(sign.ToSurface(Tolerance), "Daisies", At({0.15f, 0, -0.2f}));
}

Surface Mailbox() {
    Sculpture box;
    box.Add(Bark, Post({}, 0.9f));
    box.Add(0x5C9BE0, Block({0, 1.12f, 0}, {0.3f, 0.28f, 0.4f}, 0.2f));
    box.Add(Cream, Board({0, 1.1f, -0.4f}, {0.18f, 0.12f, 0.045f})).Paint(Berry, Ball({0, 1.1f, -0.45f}, 0.06f));
    box.Add(Berry, Post({0.33f, 1.1f, 0}, 0.5f, 0.035f)).Melt(Board({0.45f, 1.53f, 0}, {0.13f, 0.09f, 0.04f}));
    return box.ToSurface(Tolerance);
}

Surface Cauldron() {
    Sculpture pot;
    Sculpture brew;
    // The egg would close at 1.17; cutting it at 0.98 opens the pot, and the hoop forms a lip over
    // the cut. The brew's radius of 0.48 must stay close to the hoop's 0.52, or a gap shows.
    pot.Add(0x6E6A9E, Egg({0, 0.62f, 0}, {0.68f, 0.55f, 0.68f}).Within(Below(0.98f)))
        .Melt(Hoop({0, 1, 0}, 0.52f, 0.1f));
    pot.Add(Honey, Cushion(Grown(Star(0.2f, 0.09f), 0.03f), 0.3f, 0.06f, 0.04f).Moved({0, 0.6f, -0.67f}));
    AddLegs(pot, 0x55507E, 0.35f, 0.3f, 0.25f);
    pot.Add(Timber, Tube({{{0.15f, 0.95f, 0.1f}, 0.05f}, {{0.55f, 1.7f, 0.25f}, 0.06f}}));
    brew.Add(0x9CF0C8, Egg({0, 0.99f, 0}, {0.48f, 0.08f, 0.48f})).Melt(Ball({-0.15f, 1.08f, -0.1f}, 0.12f));
    brew.Add(0xC8FFE4, Ball({-0.2f, 1.42f, 0}, 0.1f));
    brew.Add(0xC8FFE4, Ball({0.05f, 1.66f, 0}, 0.07f));
    return Lit(pot, brew, Tolerance);
}

/// Four trophies stand on its two steps, and the player's tier on top.
Surface TrophyStand() {
    Sculpture stand;
    // The steps end at 0.4 and 1.1, and the paint covers the top 0.07 of each. Trophies need these
    // heights to stand on, so the garden's layout depends on them.
    stand.Add(Timber, Block({0, 0.2f, -0.3f}, {1.05f, 0.2f, 0.32f}, 0.05f)).Paint(Berry, Above(0.33f));
    stand.Add(Timber, Block({0, 0.55f, 0.3f}, {1.05f, 0.55f, 0.32f}, 0.05f)).Paint(Berry, Above(1.03f));
    stand.AddPair(Cream, Post({1, 0, 0.58f}, 2, 0.07f));
    stand.Add(Teal, Board({0, 2, 0.58f}, {1.15f, 0.1f, 0.14f}));
    stand.Add(Honey, Cushion(Grown(Star(0.2f, 0.09f), 0.03f), 0.3f, 0.06f, 0.04f).Moved({0, 2, 0.42f}));
    return stand.ToSurface(Tolerance);
}

Surface Mirror() {
    Sculpture frame;
    Sculpture glass;
    frame.Add(
        Honey,
        Cushion(Without(Ellipse({0.52f, 0.78f}), Ellipse({0.39f, 0.65f})), 0.85f, 0.08f, 0.05f).Moved({0, 1.1f, 0}));
    frame.AddPair(Bark, Tube({{{0.6f, 0, -0.1f}, 0.08f}, {{0.57f, 1.1f, 0}, 0.055f}}));
    frame.AddPair(Rose, Egg({0.16f, 1.9f, -0.06f}, {0.17f, 0.11f, 0.08f}));
    // The glass is 0.05 larger each way than the hole in the frame, which hides its edge.
    glass.Add(0xBFEAF8, Egg({0, 1.1f, 0}, {0.44f, 0.7f, 0.05f}))
        .Paint(0xF4FDFF, Stripes({0, 1.25f, 0}, Normalize(Vector3{-1, 1, 0}), 0.5f).Within(Above(0.95f)));
    return Lit(frame, glass, Tolerance);
}

Surface Wheelbarrow() {
    Sculpture barrow;
    barrow.Add(Berry, Block({0, 0.58f, 0}, {0.6f, 0.24f, 0.42f}, 0.14f));
    barrow.Add(Moss, Egg({0, 0.8f, 0}, {0.52f, 0.16f, 0.35f}));
    barrow.Add(Bark, Cushion(Disc(0.28f), 0.3f, 0.08f, 0.05f).Moved({0.65f, 0.28f, -0.2f}))
        .Paint(Honey, Ball({0.65f, 0.28f, -0.28f}, 0.11f));
    // The handles lie side by side in z, while AddPair would mirror them in x, hence the loop.
    for (const float z : {-0.3f, 0.3f})
        barrow.Add(Timber, Tube({{{-0.4f, 0.5f, z}, 0.05f}, {{-1.1f, 0.8f, z}, 0.055f}}))
            .Melt(Post({-0.45f, 0, z}, 0.5f, 0.055f));
    return With(With(barrow.ToSurface(Tolerance), "Pinks", At({-0.15f, 0.85f, -0.1f})), "Violets",
                At({0.25f, 0.87f, 0}));
}

Surface NoticeBoard() {
    Sculpture board;
    board.AddPair(Bark, Post({0.55f, 0, 0}, 1.8f));
    board.Add(Timber, Board({0, 1.2f, 0}, {0.55f, 0.55f, 0.05f}));
    AddGable(board, Teal, 0.72f, 1.8f, 0.2f);
    return board.ToSurface(Tolerance);
}

} // namespace

// A piece's name becomes part of its file names, and "Wall" and "Floor" also choose the camera for
// the icon. The first three pieces give no radius and so get no shadow. Lamp positions are
// relative to the piece's origin.
FurnitureSet CottageSet() {
    return {"Cottage",
            {{"Wall", PicketFence()},
             {"Floor", DaisyRug()},
             {"Curtain", Garland()},
             {"Desk", PottingBench(), 1.2f},
             {"Bed", DayBed(), 1.5f},
             {"Bookshelf", Bookshelf(), 1},
             {"Wardrobe", Wardrobe(), 1},
             {"Table", TeaTable(), 1.3f},
             {"Cabinet", Dresser(), 1},
             {"LightMain", BellflowerLamp(), 0.5f, {0.75f, 2.15f, 0}, Lamplight},
             {"LightBed", ToadstoolLamp(), 0.5f, {0, 0.75f, 0}, Lamplight},
             {"LightStand", PropNamed("Lantern").surface, 0.4f, {0, 1.77f, 0}, Lamplight}}};
}

// None of these has a lamp colour, so even the cauldron and the mirror, which are made with Lit,
// get no halo at night.
FurnitureSet Fixtures() {
    return {"Fixture",
            {{"Signpost", Signpost(), 0.5f},
             {"Mailbox", Mailbox(), 0.5f},
             {"Cauldron", Cauldron(), 0.9f},
             {"TrophyStand", TrophyStand(), 1.4f},
             {"Mirror", Mirror(), 0.8f},
             {"Wheelbarrow", Wheelbarrow(), 1.1f},
             {"NoticeBoard", NoticeBoard(), 0.8f}}};
}
