// A set to save up for, in the colours of the night; and the trophies.
#include "Furniture.h"
#include "Sculpture.h"
#include "engine/math/Matrix4.h"

namespace {

constexpr int Night = 0x4B4F9E;
constexpr int Dusk = 0x8C7FE0;
constexpr int Mist = 0xDAD6FF;
constexpr int Cloud = 0xFBFAFF;
constexpr int Gold = 0xFFD04A;
constexpr int Silver = 0xD5DEEA;
constexpr int Bronze = 0xDB9459;
constexpr int Blush = 0xFFB3D1;
constexpr int Aqua = 0x7FE3E8;
constexpr int Glow = 0xFFDD70;
constexpr Color Moonbeam = {0.9f, 0.7f, 0.25f};
constexpr float Tolerance = 0.012f;
// For the trophies, which are about 0.7 high, while the furniture reaches up to 3.
constexpr float FineTolerance = 0.005f;

// Every measure is a share of the radius, so stars of different sizes keep the same proportions.
// The tips reach the full radius, 0.86 and the 0.14 that it is grown by.
Solid PlumpStar(const Vector3& center, float radius) {
    return Cushion(Grown(Star(radius * 0.86f, radius * 0.42f), radius * 0.14f), radius * 1.1f, radius * 0.32f,
                   radius * 0.5f)
        .Moved(center);
}

Solid Crescent(const Vector3& center, float radius) {
    // The smaller disc is shifted to the upper right by about 0.53 of the radius. It breaks
    // through the rim there, which opens the sickle, and leaves it thickest at the lower left.
    // Growing by 0.08 rounds the horns and brings the outer edge to the full radius.
    const Shape sickle = Without(Disc(radius * 0.92f), Disc(radius * 0.78f, Vector2{0.45f, 0.28f} * radius));
    return Cushion(Grown(sickle, radius * 0.08f), radius * 1.1f, radius * 0.24f, radius * 0.25f).Moved(center);
}

Solid Rod(const Vector3& from, const Vector3& to, float radius) {
    return Tube({{from, radius}, {to, radius}});
}

/// About as wide as twice the size.
void AddCloud(Sculpture& piece, const Vector3& center, float size) {
    // Adds one piece whose three balls flow together. The lowest point is 0.43 of the size below
    // the centre: the hedge's bush, of size 1.15 at a height of 0.42, dips 0.07 into the ground
    // and so shows no gap.
    piece.Add(Cloud, Ball(center + Vector3{0, 0.1f, 0} * size, 0.5f * size))
        .Melt(Ball(center + Vector3{0.55f, -0.05f, 0} * size, 0.36f * size))
        .Melt(Ball(center + Vector3{-0.55f, -0.05f, 0} * size, 0.38f * size));
}

/// Where the picket fence stands: all around the back, but for the cottage.
Surface CloudHedge() {
    Sculpture bush;
    AddCloud(bush, {0, 0.42f, 0}, 1.15f);
    bush.Add(Gold, PlumpStar({0.35f, 1.2f, -0.1f}, 0.24f));
    const Surface one = bush.ToSurface(0.03f);
    Surface hedge;
    // The steps run from -90 to 94 degrees, since the limit lies a little beyond 90 so that the
    // far end gets its bush too. The circle is stretched to 13 by 9 and its middle moved back by
    // 3.
    for (float degrees = -90; degrees < 95; degrees += 11.5f) {
        const Vector3 place = Scale(Around(degrees), {13, 0, 9}) + Vector3{0, 0, 3};
        // Leaves the cottage free: no bush is placed where x is between -3.1 and 0.1.
        if (std::abs(place.x + 1.5f) > 1.6f)
            hedge.Append(one,
                         engine::Matrix4::Transform(place, Quaternion::Euler(0, degrees * 0.7f, 0), Vector3::One()));
    }
    return hedge;
}

/// Flat fans, one upon the other.
Surface StarChart() {
    Surface rug;
    float height = 0.012f;
    // Adds one fan to the shared mesh: a middle, then its rim. With equal radii the rim is a
    // circle; with two different ones every other point lies further in, so 10 points make a star
    // with five tips.
    const auto lay = [&](Rgb color, Vector3 center, uint32_t points, float outer, float inner) {
        const auto first = static_cast<uint32_t>(rug.vertices.size());
        // Each layer lies 0.002 above the one before, as layers at the same height would flicker
        // through each other. The height of the centre that was passed in is overwritten.
        center.y = height += 0.002f;
        const Vertex middle = {.position = center, .normal = Vector3::Up(), .color = color};
        rug.vertices.push_back(middle);
        for (uint32_t point = 0; point < points; ++point) {
            // Starts as a copy of the middle to take over its normal and colour; only the position
            // is moved outwards.
            rug.vertices.push_back(middle);
            rug.vertices.back().position +=
                Around(360.0f * static_cast<float>(point) / static_cast<float>(points)) * (point % 2 ? inner : outer);
            // The remainder closes the fan: of 10 points, the last is joined to the first and not
            // to a vertex that doesn't exist. Indices count from the fan's own first vertex,
            // because earlier fans are in the same list.
            rug.corners.insert(rug.corners.end(), {first, first + point + 1, first + (point + 1) % points + 1});
        }
    };
    lay(Gold, {}, 64, 1.95f, 1.95f);
    lay(Night, {}, 64, 1.83f, 1.83f);
    lay(Dusk, {}, 64, 1.15f, 1.15f);
    lay(Glow, {}, 10, 0.95f, 0.45f);
    const float starsHeight = height;
    // Ten small stars on the dark ring, halfway between its edges at 1.15 and 1.83. They don't
    // touch one another, so the height is set back each time and all of them share one layer.
    for (float degrees = 18; degrees < 360; degrees += 36) {
        height = starsHeight;
        lay(Cloud, Around(degrees) * 1.49f, 10, 0.19f, 0.09f);
    }
    return rug;
}

Surface StarMobile() {
    // Gives the arch's height at x, from 3 in the middle to about 2.69 at 1.5. Tube and strings
    // both use it, so the strings stay attached when the curve is changed.
    const auto onArch = [](float x) { return Vector3{x, 3 - 0.14f * x * x, 0}; };
    Sculpture arch;
    // Only the right half is described. Its mirror image meets it at x = 0, so the last point has
    // to stay there.
    arch.AddPair(Dusk, Tube({{{2.1f, 0, 0}, 0.09f}, {{2.1f, 2, 0}, 0.07f}, {onArch(1.5f), 0.06f}, {onArch(0), 0.06f}}));
    for (const auto& [x, drop] : {Vector2{-1.45f, 0.6f}, {-0.75f, 1.05f}, {0.75f, 1.05f}, {1.45f, 0.6f}}) {
        const Vector3 end = onArch(x) - Vector3{0, drop, 0};
        arch.Add(Mist, Rod(onArch(x), end, 0.025f));
        arch.Add(std::abs(x) > 1 ? Blush : Aqua, PlumpStar(end, 0.28f));
    }
    arch.Add(Mist, Rod(onArch(0), {0, 2.6f, 0}, 0.025f));
    arch.Add(Gold, Crescent({0, 2.25f, 0}, 0.42f));
    return arch.ToSurface(Tolerance);
}

Surface Telescope() {
    Sculpture telescope;
    for (const float degrees : {0.0f, 120.0f, 240.0f})
        telescope.Add(Dusk, Rod(Around(degrees) * 0.6f, {0, 1.1f, 0}, 0.06f));
    telescope.Add(Gold, Ball({0, 1.12f, 0}, 0.16f));
    const Vector3 eye = {-0.65f, 0.98f, 0};
    const Vector3 lens = {0.8f, 1.8f, 0};
    // The plane through the lens cuts the tube's round end flat. Gold then goes on both ends,
    // before a tenth and beyond 0.86 of the length, and the lens is painted last: with 0.2 against
    // the tube's 0.28 it leaves a golden rim.
    telescope.Add(Night, Tube({{eye, 0.11f}, {lens, 0.28f}}).Without(Beyond(lens, lens - eye), 0.04f))
        .Paint(Gold, Beyond(Lerp(eye, lens, 0.86f), lens - eye).With(Beyond(Lerp(eye, lens, 0.1f), eye - lens)))
        .Paint(Aqua, Ball(lens, 0.2f));
    return telescope.ToSurface(Tolerance);
}

Surface CloudBed() {
    Sculpture bed;
    // The piece is kept by reference, so that the eight balls of the loop melt into this cloud and
    // don't become pieces of their own.
    Piece& cloud = bed.Add(Cloud, Egg({0, 0.32f, 0}, {1.1f, 0.32f, 0.6f}));
    for (const float x : {-0.9f, -0.3f, 0.3f, 0.9f})
        cloud.Melt(Ball({x, 0.28f, -0.38f}, 0.29f)).Melt(Ball({x, 0.36f, 0.38f}, 0.34f));
    bed.Add(Night, Block({0.28f, 0.6f, 0}, {0.62f, 0.12f, 0.5f}, 0.11f))
        .Paint(Dusk, Stripes({}, Vector3::Right(), 0.4f));
    bed.Add(Blush, Egg({-0.6f, 0.7f, 0}, {0.24f, 0.13f, 0.36f}));
    bed.Add(Gold, Crescent({-0.62f, 1.22f, 0.35f}, 0.68f));
    return bed.ToSurface(Tolerance);
}

Surface MoonShelf() {
    Sculpture shelf;
    shelf.Add(Gold, Crescent({0, 1.08f, 0}, 0.95f));
    AddCloud(shelf, {0, 0.18f, 0}, 0.62f);
    shelf.Add(Dusk, Block({0.2f, 0.72f, 0}, {0.62f, 0.045f, 0.24f}, 0.035f));
    float x = -0.08f;
    for (const auto& [color, half] : {std::pair{Night, 0.28f}, {Blush, 0.22f}, {Aqua, 0.26f}, {Mist, 0.2f}}) {
        // The centre is half a height above 0.77, so books of different heights all stand on the
        // board, whose top is at 0.765. They are 0.18 wide and 0.22 apart, which leaves a gap of
        // 0.04.
        shelf.Add(color, Block({x, 0.77f + half, -0.03f}, {0.09f, half, 0.17f}, 0.035f));
        x += 0.22f;
    }
    return shelf.ToSurface(Tolerance);
}

Surface StargazersTent() {
    Sculpture tent;
    // The entrance is only painted on, after the stripes so that it covers them.
    tent.Add(Night, Drum({}, 1.35f, 0.8f, 0.68f, 0.05f))
        .Paint(Dusk, Stripes({}, Vector3::Right(), 0.44f))
        .Paint(Glow, Egg({0, 0, -0.75f}, {0.34f, 1.05f, 0.4f}));
    tent.Add(Mist, Drum({0, 1.32f, 0}, 0.9f, 0.92f, 0.05f, 0.05f)).Paint(Gold, Below(1.44f));
    tent.Add(Gold, PlumpStar({0, 2.36f, 0}, 0.25f));
    return tent.ToSurface(Tolerance);
}

Surface PlanetTable() {
    Sculpture table;
    table.Add(Dusk, Ball({0, 0.52f, 0}, 0.52f)).Paint(Blush, Stripes({}, Vector3::Up(), 0.3f));
    table.Add(Gold, Drum({0, 0.6f, 0}, 0.1f, 0.82f, 0.82f, 0.045f));
    for (const float x : {-1.15f, 1.15f})
        AddCloud(table, {x, 0.18f, -0.2f}, 0.42f);
    // Stands at 0.7, which is the top of the disc: 0.6 and its height of 0.1.
    table.AddPair(Aqua, Drum({0.58f, 0.7f, -0.3f}, 0.14f, 0.07f, 0.1f, 0.02f));
    return table.ToSurface(Tolerance);
}

Surface WishChest() {
    Sculpture chest;
    // The lower block ends at 0.72, and the rounder one, centred there, makes the lid. The two
    // straps come from one tall block that is mirrored and reaches through the whole chest, so
    // they run over the front, top and back alike.
    chest.Add(Night, Block({0, 0.36f, 0}, {0.7f, 0.36f, 0.42f}, 0.06f))
        .Melt(Block({0, 0.72f, 0}, {0.7f, 0.34f, 0.42f}, 0.3f))
        .Paint(Gold, Block({0.45f, 0.5f, 0}, {0.07f, 1, 1}, 0).BothSides().With(Above(0.6f).Within(Below(0.68f))));
    chest.Add(Glow, PlumpStar({0, 0.62f, -0.45f}, 0.22f));
    return chest.ToSurface(Tolerance);
}

Surface MoonLamp() {
    // Two sculptures, because Lit takes the parts that shine separately from those that don't.
    Sculpture lamp;
    Sculpture light;
    AddCloud(lamp, {0, 0.15f, 0}, 0.55f);
    lamp.Add(Dusk, Rod({}, {0, 2.1f, 0}, 0.065f));
    light.Add(Glow, Crescent({0, 2.55f, 0}, 0.58f));
    light.Add(Aqua, PlumpStar({0.36f, 2.74f, 0}, 0.2f));
    return Lit(lamp, light, Tolerance);
}

Surface FallenStar() {
    Sculpture lamp;
    Sculpture light;
    AddCloud(lamp, {0, 0.16f, 0}, 0.6f);
    // Tilted while its centre is still at the origin, so it leans in place; after the move, the
    // turn would swing it sideways off the cloud.
    light.Add(Glow, PlumpStar({}, 0.42f).Turned(Vector3{0, 0, 14}).Moved({0, 0.76f, 0}));
    return Lit(lamp, light, Tolerance);
}

Surface CometLantern() {
    Sculpture lamp;
    Sculpture light;
    // The post sways to both sides and ends at 1.55, which is 0.05 inside the ball of light, so
    // the two are joined.
    lamp.Add(Night, Drum({}, 0.2f, 0.3f, 0.18f, 0.05f))
        .Melt(Tube({{{}, 0.07f}, {{0.14f, 0.6f, 0}, 0.06f}, {{-0.1f, 1.1f, 0}, 0.06f}, {{0, 1.55f, 0}, 0.06f}}));
    lamp.Add(Gold, Hoop({}, 0.4f, 0.04f).Turned(Vector3{-15, 0, 22}).Moved({0, 1.77f, 0}));
    light.Add(Aqua, Ball({0, 1.77f, 0}, 0.27f));
    return Lit(lamp, light, Tolerance);
}

// Trophies

Sculpture Plinth() {
    // The top is at 0.12, and whatever is put on it starts from there.
    Sculpture trophy;
    trophy.Add(0x6B4A34, Block({0, 0.06f, 0}, {0.2f, 0.06f, 0.16f}, 0.02f))
        .Paint(Gold, Block({0, 0.06f, -0.16f}, {0.1f, 0.025f, 0.03f}, 0));
    return trophy;
}

Surface Cup(Rgb metal) {
    Sculpture cup = Plinth();
    // The egg is cut at 0.58 to open the cup. The foot reaches up to 0.3 while the bowl begins at
    // 0.26, so they overlap and can melt together.
    cup.Add(metal, Egg({0, 0.52f, 0}, {0.2f, 0.26f, 0.2f}).Within(Below(0.58f), 0.02f))
        .Melt(Drum({0, 0.12f, 0}, 0.18f, 0.1f, 0.035f, 0.015f), Root, 0.03f)
        .MeltPair(Hoop({}, 0.085f, 0.025f).Turned(Vector3{90, 0, 0}).Moved({0.22f, 0.46f, 0}), Root, 0.01f);
    return cup.ToSurface(FineTolerance);
}

// The figure isn't moved, so it has to come at its final height. The stand ends at 0.28, and a
// figure needs to begin below that or it floats: the sprout begins at 0.2 and the gem at 0.24.
Surface OnPlinth(Rgb color, const Solid& figure) {
    Sculpture trophy = Plinth();
    trophy.Add(Gold, Drum({0, 0.12f, 0}, 0.16f, 0.08f, 0.03f, 0.012f));
    trophy.Add(color, figure);
    return trophy.ToSurface(FineTolerance);
}

Solid Sprout() {
    return Rod({0, 0.2f, 0}, {0, 0.4f, 0}, 0.028f)
        .With(Leaf({0, 0.38f, 0}, {0.28f, 0.62f, 0}, 0.1f, {0, 0.3f, -1}).BothSides(), 0.01f);
}

Solid Gem() {
    return Cushion(Polygon({{0, -0.2f}, {0.23f, 0.06f}, {0.13f, 0.19f}, {-0.13f, 0.19f}, {-0.23f, 0.06f}}), 0.3f, 0.09f,
                   0.1f)
        .Moved({0, 0.44f, 0});
}

} // namespace

// The lamps' last position is where their light comes from. It repeats the height at which
// MoonLamp, FallenStar and CometLantern place their shining part, 2.55, 0.76 and 1.77, so change
// both together.
FurnitureSet StarlightSet() {
    return {"Starlight",
            {{"Wall", CloudHedge()},
             {"Floor", StarChart()},
             {"Curtain", StarMobile()},
             {"Desk", Telescope(), 0.9f},
             {"Bed", CloudBed(), 1.5f},
             {"Bookshelf", MoonShelf(), 1},
             {"Wardrobe", StargazersTent(), 1.1f},
             {"Table", PlanetTable(), 1.3f},
             {"Cabinet", WishChest(), 1},
             {"LightMain", MoonLamp(), 0.6f, {0, 2.55f, 0}, Moonbeam},
             {"LightBed", FallenStar(), 0.6f, {0, 0.76f, 0}, Moonbeam},
             {"LightStand", CometLantern(), 0.4f, {0, 1.77f, 0}, Moonbeam}}};
}

FurnitureSet Trophies() {
    return {"Trophy",
            {{"Sprout", OnPlinth(0x6CC060, Sprout())},
             {"Bronze", Cup(Bronze)},
             {"Silver", Cup(Silver)},
             {"Gold", Cup(Gold)},
             {"Star", OnPlinth(Gold, PlumpStar({0, 0.42f, 0}, 0.23f))},
             {"Gem", OnPlinth(Aqua, Gem())}}};
}
