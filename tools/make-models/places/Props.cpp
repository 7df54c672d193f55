/*
 * Builds the furnishing models in code and keeps them in one table. Most builders add coloured
 * solids to a Sculpture and have it turned into a triangle Surface at a given tolerance; small
 * flowers and crystals write their vertices directly. Where something glows, a second Sculpture
 * holds the glowing parts, and Lit joins the two with the glow marked by zero alpha. AllProps runs
 * the builders once and adds ground radius and lamp data by hand, so a change of shape may need a
 * change there too. PropNamed looks up that table, and the Prop methods measure the finished
 * vertices.
 */
#include "Props.h"

#include "Sculpture.h"
#include "engine/base/Error.h"

namespace {

constexpr int Bark = 0xA9744A;
constexpr int Timber = 0xD9A566;
constexpr int Cream = 0xFFF3DA;
constexpr int Berry = 0xF2645A;
constexpr int Snow = 0xF7FBFF;
constexpr int Stalk = 0x4FA548;
constexpr int Candle = 0xFFE08A;
constexpr Color Lamplight = {0.95f, 0.6f, 0.14f};

// Tolerances for ToSurface: the larger one suits big plain shapes, the smaller one props with fine
// detail.
constexpr float Coarse = 0.022f;
constexpr float Fine = 0.009f;

/// Copies that spiral out from the middle, each turned and sized a little differently.
Surface Clump(const std::vector<Surface>& kinds, size_t count, float spacing) {
    // Copy n sits spacing * sqrt(n) from the middle, 137.5 degrees on from the one before, which
    // spreads the copies evenly without visible rows. Copy 0 stays in the middle at 1.2 times its
    // size; with a spacing of 0.33, copy 1 lies 0.33 out at about 0.94. Kinds take turns by index,
    // so the list must not be empty when count is above 0.
    Surface clump;
    for (size_t index = 0; index < count; ++index) {
        const auto step = static_cast<float>(index);
        clump.Append(kinds[index % kinds.size()],
                     engine::Matrix4::Transform(Around(step * 137.5f) * (spacing * std::sqrt(step)),
                                                Quaternion::Euler(0, 35 * std::sin(step * 2.4f), 0),
                                                Vector3::One() * (1 + 0.2f * std::cos(step * 1.9f))));
    }
    return clump;
}

// The petals' centres lie on the rim of the middle disc, so the whole spreads to reach + size. Ten
// petals stand 36 degrees apart; a count of 0 leaves the plain disc.
Shape Petals(int count, float reach, float size) {
    Shape petals = Disc(reach);
    for (int petal = 0; petal < count; ++petal)
        petals = Both(petals,
                      Turned(Disc(size, {0, reach}), 360.0f * static_cast<float>(petal) / static_cast<float>(count)));
    return petals;
}

/// Puffs around a larger one, lighter towards the top.
void AddFoliage(Sculpture& plant, Rgb low, Rgb high, const Vector3& center, float radius) {
    Piece& crown = plant.Add(low, Ball(center + Vector3{0, radius * 0.3f, 0}, radius * 0.8f));
    // Six puffs, at 20, 80 and so on up to 320 degrees. Their heights differ by up to 0.12 of the
    // radius either way, so that the ring does not look regular.
    for (float angle = 20; angle < 360; angle += 60)
        crown.Melt(Ball(center + Around(angle) * (radius * 0.7f) +
                            Vector3{0, radius * 0.12f * std::sin(angle) - radius * 0.15f, 0},
                        radius * 0.52f),
                   Root, radius * 0.05f);
    crown.Blush(high, Above(center.y + radius * 0.25f), radius);
}

// Sets dots on the skin of the first piece, which must therefore be the cap or foliage and be
// added before this call. The distance has to start outside that piece, as each dot is found by
// looking back towards the center.
void AddDots(Sculpture& plant, Rgb color, const Vector3& center, float distance, float size, int count) {
    for (int dot = 0; dot < count; ++dot) {
        // The remainder scatters the pitch between -8 and -62 degrees: dot 3 gives 69 % 55 = 14
        // and so -22. The yaw moves on by 137.5 degrees each time, which keeps neighbours apart.
        const Quaternion way =
            Quaternion::Euler(-8 - static_cast<float>(dot * 23 % 55), static_cast<float>(dot) * 137.5f, 0);
        const Vector3 outward = way * Vector3::Forward();
        // A ray that misses adds no dot, so count is an upper limit. Dots already added are later
        // pieces and do not get in the way.
        if (const auto skin = plant.FirstPiece().Whole().Hit(center + outward * distance, -outward))
            plant.Add(color, Ball(*skin, size));
    }
}

Surface Tree(Rgb low, Rgb high, Rgb fruit) {
    Sculpture tree;
    AddFoliage(tree, low, high, {0, 2.35f, 0}, 1.25f);
    AddDots(tree, fruit, {0, 2.3f, 0}, 2.5f, 0.13f, 7);
    // The trunk comes after the fruit because AddDots measures the first piece, which has to be
    // the foliage. It starts 0.1 below the ground to leave no gap on uneven land.
    tree.Add(Bark, Tube({{{0, -0.1f, 0}, 0.36f}, {{0.06f, 0.6f, 0}, 0.21f}, {{-0.03f, 2, 0}, 0.19f}}))
        .Melt(Tube({{{0.05f, 1, 0}, 0.13f}, {{0.6f, 1.8f, 0}, 0.1f}}));
    return tree.ToSurface(0.019f);
}

Surface Bush(Rgb low, Rgb high, Rgb berries) {
    Sculpture bush;
    AddFoliage(bush, low, high, {0, 0.3f, 0}, 0.6f);
    AddDots(bush, berries, {0, 0.3f, 0}, 1.5f, 0.075f, 8);
    return bush.ToSurface(0.019f);
}

Surface Pine() {
    Sculpture pine;
    pine.Add(Bark, Drum({0, -0.1f, 0}, 1, 0.26f, 0.2f, 0.04f));
    for (const auto& [base, radius] : {std::pair{0.6f, 1.35f}, {1.5f, 1.05f}, {2.35f, 0.75f}}) {
        // Snow covers a tier from 0.62 above its base. Seven balls centred at that height reach
        // below it and give the snow a scalloped edge. Adding base * 40 to their angle turns the
        // scallops by 24, 60 and 94 degrees, so those of the tiers do not line up.
        Solid cap = Above(base + 0.62f);
        for (float angle = 0; angle < 360; angle += 51.5f)
            cap = cap.With(
                Ball(Around(angle + base * 40) * (radius * 0.62f) + Vector3{0, base + 0.62f, 0}, radius * 0.28f));
        pine.Add(0x3E9C8A, Drum({0, base, 0}, 1.4f, radius, 0.1f, 0.12f)).Paint(Snow, cap);
    }
    return pine.ToSurface(0.03f);
}

Surface Palm() {
    const Vector3 top = {0.55f, 3.1f, 0};
    Sculpture palm;
    palm.Add(Timber, Tube({{{0, -0.1f, 0}, 0.28f}, {{0.12f, 1.5f, 0}, 0.18f}, {top, 0.15f}}))
        .Paint(0xBC8450, Stripes({}, Vector3::Up(), 0.7f));
    for (int leaf = 0; leaf < 7; ++leaf) {
        // Leaves alternate: even ones hang to 0.45 below the top, odd ones rise 0.1 above it. The
        // crown thus has two layers, told apart by colour as well.
        const Vector3 tip =
            top + Around(static_cast<float>(leaf) * 51.5f) * 1.75f + Vector3{0, leaf % 2 ? 0.1f : -0.45f, 0};
        palm.Add(leaf % 2 ? 0x74D05C : 0x48B45E, Leaf(top, tip, 0.38f, Vector3::Up(), 0.42f));
    }
    for (const float angle : {140.0f, 220.0f})
        palm.Add(0x8A5A3A, Ball(top + Around(angle) * 0.27f - Vector3{0, 0.2f, 0}, 0.19f));
    return palm.ToSurface(Coarse);
}

Surface Sunflower() {
    // Petals and heart go through the same turn and lift to stay together. The turn has to come
    // first, while the head is still at the origin; afterwards it would swing the head away from
    // the stem.
    const auto asHead = [](const Solid& solid) { return solid.Turned(Vector3{22, 0, 0}).Moved({0, 1.2f, -0.03f}); };
    Sculpture flower;
    flower.Add(0xFFD23E, asHead(Cushion(Petals(10, 0.285f, 0.075f), 0.36f, 0.06f, 0.07f)));
    flower.Add(0x8A5A3A, asHead(Egg({0, 0, -0.04f}, {0.2f, 0.2f, 0.1f})));
    flower.Add(Stalk, Tube({{{0, 0, 0.05f}, 0.043f}, {{0, 1.17f, 0.04f}, 0.036f}}));
    flower.AddPair(Stalk, Leaf({0, 0.3f, 0.04f}, {0.43f, 0.66f, 0}, 0.125f, {0, 1, -1}));
    return flower.ToSurface(0.02f);
}

/// A flat shape with round lobes that faces -z: small flowers are many, and sculpting them would cost too much.
Surface Rosette(Rgb color, int lobes, uint32_t rimPoints, float hollow) {
    Surface rosette;
    // Vertex 0 is the centre of a fan of triangles; the rim vertices follow from index 1.
    rosette.vertices.push_back({.normal = -Vector3::Forward(), .color = color});
    for (uint32_t point = 0; point < rimPoints; ++point) {
        const float angle = 2 * engine::Pi * static_cast<float>(point) / static_cast<float>(rimPoints);
        // The reach swings between 1 - hollow and 1, with a dip wherever the sine is zero, which
        // happens once per lobe. With 5 lobes and a hollow of 0.55 the dips are at 0.45, and 30
        // rim points give each lobe six steps. The square root rounds the lobes and keeps the dips
        // sharp. No lobes and no hollow give a plain circle.
        const float reach = 1 - hollow + hollow * std::sqrt(std::abs(std::sin(angle * static_cast<float>(lobes) / 2)));
        rosette.vertices.push_back(rosette.vertices[0]);
        rosette.vertices.back().position = Vector3{std::sin(angle), std::cos(angle), 0} * reach;
        // The remainder closes the fan: with 12 rim points the last triangle is 0, 12, 1.
        rosette.corners.insert(rosette.corners.end(), {0, point + 1, (point + 1) % rimPoints + 1});
    }
    return rosette;
}

Surface Flower(Rgb petals, Rgb heart, float height, float size) {
    // Rosettes have a radius of 1, so the scale is the radius in the finished flower.
    const auto tilted = [](const Vector3& at, float degrees, float radius) {
        return engine::Matrix4::Transform(at, Quaternion::Euler(degrees, 0, 0), Vector3::One() * radius);
    };
    Surface flower;
    flower.Append(Rosette(Stalk, 3, 12, 0.8f), tilted({0, size * 0.55f, 0.03f}, 55, size * 1.35f));
    flower.Append(Rosette(petals, 5, 30, 0.55f), tilted({0, height, -0.03f}, 50, size));
    // The heart sits slightly higher and further forward than the petals. At the same tilt it
    // would otherwise share their plane and flicker against them.
    flower.Append(Rosette(heart, 0, 9, 0), tilted({0, height + 0.01f, -0.04f}, 50, size * 0.32f));
    return flower;
}

Surface Flowers(Rgb one, Rgb other) {
    // Clump alternates the two kinds, so four copies make two of each.
    return Clump({Flower(one, 0xFFD23E, 0.2f, 0.16f), Flower(other, 0xFFB03A, 0.15f, 0.125f)}, 4, 0.27f);
}

Surface Tuft() {
    Sculpture tuft;
    Piece& blades = tuft.Add(0x62B84C, Tube({{{0, 0, 0}, 0.055f}, {{0.01f, 0.3f, 0}, 0.02f}}));
    blades.MeltPair(Tube({{{0.05f, 0, 0}, 0.05f}, {{0.17f, 0.2f, 0}, 0.02f}}), Root, 0.01f)
        .Blush(0xA5DE66, Above(0.17f), 0.3f);
    // One tuft is sculpted and then copied, which costs less than sculpting both.
    return Clump({tuft.ToSurface(0.014f)}, 2, 0.33f);
}

Surface Toadstools() {
    Sculpture toadstool;
    // The cap has to be the first piece, since AddDots looks for its skin. The stalk follows later
    // and ends at 0.3, inside the cap, whose underside is cut at 0.25.
    toadstool.Add(Berry, Egg({0, 0.27f, 0}, {0.27f, 0.22f, 0.27f}).Within(Above(0.25f), 0.05f));
    AddDots(toadstool, Cream, {0, 0.3f, 0}, 1, 0.045f, 6);
    toadstool.Add(Cream, Tube({{{}, 0.11f}, {{0, 0.3f, 0}, 0.08f}}));
    return Clump({toadstool.ToSurface(Fine)}, 2, 0.45f);
}

Surface Rock(Rgb stone, Rgb cover) {
    const Solid lump = Block({0, 0.2f, 0}, {0.55f, 0.48f, 0.45f}, 0.36f).Turned(Vector3{8, 25, 12});
    Sculpture rock;
    // The two balls are no solids of their own: they mark where the lump takes the cover's colour,
    // so moss or snow follows the shape of the stone.
    rock.Add(stone, lump).Paint(cover, Ball({-0.15f, 0.85f, 0}, 0.52f).With(Ball({0.25f, 0.75f, -0.2f}, 0.33f)));
    rock.Add(stone, Egg({0.62f, 0.05f, -0.3f}, {0.3f, 0.26f, 0.27f}));
    return rock.ToSurface(0.016f);
}

Surface Fence(Rgb paint) {
    Sculpture fence;
    // With their partners on the other side the pickets stand 0.5 apart, and the rail runs from -1
    // to 1. Sections set end to end, 2 apart, therefore keep the same spacing across the joint.
    for (const float x : {0.25f, 0.75f})
        fence.AddPair(paint,
                      Block({x, 0.3f, 0}, {0.12f, 0.4f, 0.05f}, 0.04f).With(Egg({x, 0.68f, 0}, {0.12f, 0.17f, 0.05f})));
    fence.Add(Timber, Block({0, 0.42f, 0.07f}, {1, 0.06f, 0.035f}, 0.025f));
    return fence.ToSurface(0.014f);
}

Surface Lantern() {
    Sculpture post;
    post.Add(Bark, Tube({{{0, 0, 0}, 0.1f}, {{0, 0.3f, 0}, 0.06f}, {{0, 1.55f, 0}, 0.05f}}))
        .Melt(Egg({0, 1.55f, 0}, {0.17f, 0.05f, 0.17f}));
    post.Add(Berry, Drum({0, 1.92f, 0}, 0.24f, 0.36f, 0.04f, 0.03f)).Melt(Ball({0, 2.2f, 0}, 0.06f));
    // The glowing part needs a sculpture of its own because Lit clears the alpha of everything in
    // it. Its centre at 1.77 is repeated as the lamp position in AllProps.
    Sculpture light;
    light.Add(Candle, Egg({0, 1.77f, 0}, {0.21f, 0.24f, 0.21f}));
    return Lit(post, light, Fine);
}

/// A round-topped door in a wall that is `depth` before the middle.
void AddDoor(Sculpture& house, Rgb paint, float depth) {
    // A thick line with round ends gives the arch its top. Its lower end lies at -0.5 so that the
    // cut at the ground goes through the straight sides, not the rounding. A radius of 0.52 puts
    // the top at 0.75 + 0.52 = 1.27.
    const auto arch = [&](float radius, float out) {
        return Cushion(Line({0, -0.5f}, {0, 0.75f}, radius * 2), 1.5f, out, 0.08f)
            .Within(Above(0))
            .Moved({0, 0, -depth});
    };
    house.Add(Bark, arch(0.52f, 0.16f));
    // The leaf is narrower than the frame but comes out 0.05 further, otherwise it would be buried
    // in it.
    house.Add(paint, arch(0.41f, 0.21f));
    house.Add(0xFFD23E, Ball({0.22f, 0.55f, -depth - 0.23f}, 0.06f));
}

void AddWindow(Sculpture& house, Sculpture& lights, float angle, float depth, float height, float radius) {
    // Moves the part out to the wall first and then turns it about the house's upright axis, so it
    // faces outwards at whatever angle. An angle of 0 is the front. Frame and pane must both pass
    // through here to stay aligned.
    const auto inWall = [&](const Solid& solid) {
        return solid.Moved({0, height, -depth}).Turned(Vector3{0, angle, 0});
    };
    const Shape bars = Both(Line({-radius, 0}, {radius, 0}, 0.07f), Line({0, -radius}, {0, radius}, 0.07f));
    house.Add(Bark, inWall(Cushion(Both(Ring(radius, 0.11f), bars), radius + 0.1f, 0.11f, 0.03f)));
    // The pane goes to the lights so that it glows. It is shallower than the frame, which leaves
    // the bars standing out before it.
    lights.Add(Candle, inWall(Egg({}, {radius, radius, 0.07f})));
}

/// A toadstool to live in.
Surface Cottage() {
    Sculpture house;
    Sculpture lights;
    Piece& roof = house.Add(Berry, Egg({0, 1.85f, 0}, {2.15f, 1.55f, 2.15f}).Within(Above(1.8f), 0.25f));
    for (int spot = 0; spot < 13; ++spot) {
        // Scaling a unit direction by the radii of the roof's egg gives a point on its surface.
        // The centre and radii here must match those of the roof above. The pitch climbs from -17
        // to about -72 degrees over the 13 spots.
        const Vector3 way =
            Quaternion::Euler(-17 - static_cast<float>(spot) * 4.6f, static_cast<float>(spot) * 137.5f + 172, 0) *
            Vector3::Forward();
        // Painted rather than added, the spots lie flush with the roof.
        roof.Paint(Cream, Ball(Vector3{0, 1.85f, 0} + Scale(way, {2.15f, 1.55f, 2.15f}), spot % 2 ? 0.26f : 0.36f));
    }
    // The wall is cut at 2, while the roof begins at 1.8: they overlap, so no gap opens under the
    // brim, and the rest of the egg does not push up into the roof.
    house.Add(Cream, Egg({0, 0.7f, 0}, {1.5f, 2.1f, 1.5f}).Within(Above(-0.1f)).Within(Below(2)));
    house.Add(0xC9B8C8, Drum({1.15f, 2.7f, 0}, 0.85f, 0.24f, 0.22f, 0.04f))
        .Melt(Drum({1.15f, 3.45f, 0}, 0.2f, 0.32f, 0.32f, 0.05f));
    AddDoor(house, 0x56B8C4, 1.42f);
    for (const float angle : {-42.0f, 42.0f})
        AddWindow(house, lights, angle, 1.48f, 1.05f, 0.27f);
    return Lit(house, lights, 0.014f);
}

Surface Windmill() {
    Sculpture mill;
    Sculpture lights;
    mill.Add(Cream, Drum({0, -0.1f, 0}, 3.6f, 1.45f, 0.95f, 0.1f)).Paint(0xC9B8B0, Below(0.4f));
    mill.Add(0x5C9BE0, Drum({0, 3.3f, 0}, 1.4f, 1.4f, 0.08f, 0.12f)).Melt(Ball({0, 4.75f, 0}, 0.16f));
    // The axle sticks out at the front at a height of 3.4. The sails are a prop of their own,
    // modelled about the origin so that they can turn.
    mill.Add(Bark, Tube({{{0, 3.4f, 0}, 0.13f}, {{0, 3.4f, -1.55f}, 0.13f}}));
    AddDoor(mill, Berry, 1.32f);
    // The depth has to follow the taper of the wall. At 2.05 the drum has narrowed to 1.45 - 0.5 *
    // 2.15 / 3.6, about 1.15; a larger depth would leave the window hanging in the air.
    AddWindow(mill, lights, 0, 1.15f, 2.05f, 0.28f);
    return Lit(mill, lights, 0.016f);
}

/// The sails turn about the origin.
Surface Sails() {
    Sculpture sails;
    sails.Add(Berry, Ball({}, 0.24f));
    for (const float angle : {0.0f, 90.0f, 180.0f, 270.0f}) {
        sails.Add(Bark, Tube({{{}, 0.07f}, {{0, 2.1f, 0}, 0.05f}}).Turned(Vector3{0, 0, angle}));
        // The cloth covers x from 0 to 0.64, thus one side of its arm. Stripes are laid over the
        // already turned block, so their direction must be turned by the same angle to keep
        // running across each sail.
        sails.Add(0xFFFDF5, Block({0.32f, 1.3f, 0.03f}, {0.32f, 0.76f, 0.04f}, 0.035f).Turned(Vector3{0, 0, angle}))
            .Paint(0xFFB84A, Stripes({}, Quaternion::Euler(0, 0, angle) * Vector3::Up(), 0.62f));
    }
    return sails.ToSurface(0.016f);
}

Surface Lighthouse() {
    Sculpture tower;
    Sculpture lights;
    tower.Add(0xFFFDF5, Drum({}, 3.3f, 1.05f, 0.68f, 0.05f)).Paint(Berry, Stripes({0, 0.35f, 0}, Vector3::Up(), 1.35f));
    tower.Add(0xB5A8B8, Egg({0, -0.1f, 0}, {1.9f, 0.55f, 1.7f}))
        .Melt(Ball({1.4f, 0, -0.8f}, 0.55f))
        .Melt(Ball({-1.5f, 0, -0.5f}, 0.65f));
    tower.Add(0x4C7FC4, Drum({0, 3.25f, 0}, 0.22f, 0.85f, 0.98f, 0.05f));
    tower.Add(0x4C7FC4, Drum({0, 4.1f, 0}, 0.65f, 0.88f, 0.05f, 0.06f)).Melt(Ball({0, 4.8f, 0}, 0.12f));
    // The lamp reaches from 3.4 to 4.2, so its ends are hidden in the gallery and the roof. Its
    // middle, 3.8, is the lamp height in AllProps.
    lights.Add(Candle, Drum({0, 3.4f, 0}, 0.8f, 0.52f, 0.52f, 0.05f));
    AddWindow(tower, lights, 0, 0.8f, 2.35f, 0.2f);
    AddWindow(tower, lights, 0, 0.95f, 1.05f, 0.2f);
    return Lit(tower, lights, 0.016f);
}

Surface Igloo() {
    Sculpture igloo;
    igloo.Add(Snow, Ball({}, 1.75f).Within(Above(-0.1f))).Paint(0xD3E8FA, Stripes({}, Vector3::Up(), 0.76f));
    igloo.Add(Snow,
              Cushion(Ring(0.68f, 0.32f, {0, 0.2f}), 1.2f, 0.55f, 0.1f).Moved({0, 0, -1.6f}).Within(Above(-0.1f)));
    igloo.Add(Bark, Tube({{{0, 1.7f, 0}, 0.04f}, {{0, 2.6f, 0}, 0.04f}}));
    igloo.Add(Berry, Cushion(Polygon({{0, 0.22f}, {0.7f, 0}, {0, -0.22f}}), 0.8f, 0.04f, 0.04f).Moved({0, 2.35f, 0}));
    Sculpture lights;
    // The glow is a thin sheet set back inside the entrance, whose rim stands further out.
    lights.Add(0xFFC468, Egg({0, 0.2f, -1.8f}, {0.6f, 0.6f, 0.1f}));
    return Lit(igloo, lights, 0.016f);
}

Surface Snowman() {
    Sculpture snowman;
    snowman.Add(Snow, Ball({0, 0.42f, 0}, 0.55f)).Melt(Ball({0, 1.15f, 0}, 0.4f));
    snowman.Add(Berry, Hoop({0, 0.87f, 0}, 0.32f, 0.09f))
        .Melt(Tube({{{0.2f, 0.85f, -0.33f}, 0.08f}, {{0.3f, 0.55f, -0.48f}, 0.08f}}));
    snowman.Add(0x4C7FC4, Drum({0, 1.42f, 0}, 0.36f, 0.28f, 0.2f, 0.04f));
    snowman.Add(0xFF9440, Tube({{{0, 1.14f, -0.36f}, 0.065f}, {{0, 1.12f, -0.65f}, 0.02f}}));
    snowman.AddPair(0x3A2C34, Ball({0.15f, 1.25f, -0.34f}, 0.05f));
    snowman.AddPair(Bark, Tube({{{0.45f, 0.65f, 0}, 0.04f}, {{0.9f, 1, 0}, 0.035f}}));
    return snowman.ToSurface(Fine);
}

Surface Crystals(Rgb low, Rgb high) {
    Surface crystal;
    // Each face gets three vertices of its own with one shared normal. Sharing corners between
    // faces would smooth the edges that make it look like crystal.
    const auto addFace = [&](const Vector3& a, const Vector3& b, const Vector3& c) {
        const Vector3 normal = Normalize(Cross(b - a, c - a));
        for (const Vector3& corner : {a, b, c}) {
            crystal.corners.push_back(static_cast<uint32_t>(crystal.vertices.size()));
            // Height and the direction of the face both shift the colour, so neighbouring faces
            // differ even though they shine by themselves. At the tip, 1.4 high, height alone
            // gives 0.77 of the way to the high colour. Zero alpha marks the vertex as shining.
            const Color color = Lerp(low, high, corner.y * 0.55f + 0.3f * normal.x + 0.3f * normal.y);
            crystal.vertices.push_back({.position = corner, .normal = normal, .color = color.WithAlpha(0)});
        }
    };
    // Six sides, each with two triangles that widen from 0.16 to 0.26 at the shoulder and one that
    // closes to the tip. The foot stays open, as it stands in the ground.
    for (float angle = 15; angle < 360; angle += 60) {
        const Vector3 left = Around(angle);
        const Vector3 right = Around(angle + 60);
        const Vector3 shoulder = Vector3::Up();
        addFace(left * 0.16f, right * 0.16f, right * 0.26f + shoulder);
        addFace(left * 0.16f, right * 0.26f + shoulder, left * 0.26f + shoulder);
        addFace(left * 0.26f + shoulder, right * 0.26f + shoulder, shoulder * 1.4f);
    }
    // The cluster starts as a copy, so that the single crystal stays unchanged as the source of
    // the three smaller ones. Those lean by 30 degrees and sink by 0.06 to hide their open feet.
    Surface cluster = crystal;
    for (const auto& [angle, size] : {std::pair{100.0f, 0.7f}, {250.0f, 0.6f}, {175.0f, 0.42f}})
        cluster.Append(crystal, engine::Matrix4::Transform(Around(angle) * 0.2f - Vector3{0, 0.06f, 0},
                                                           Quaternion::Euler(30, angle, 0), Vector3::One() * size));
    return cluster;
}

Surface Haystack() {
    Sculpture hay;
    hay.Add(0xF6CF5E, Egg({0, 0.15f, 0}, {0.72f, 0.9f, 0.72f})).Melt(Drum({0, 1, 0}, 0.3f, 0.08f, 0.2f, 0.04f));
    hay.Add(Berry, Hoop({0, 1.06f, 0}, 0.14f, 0.05f));
    // The ring must fit the stack at its height: a third of the way up from the egg's centre the
    // radius is 0.72 * sqrt(1 - 1/9), about 0.68. Half of the ring's thickness then shows.
    hay.Add(0xC99640, Hoop({0, 0.45f, 0}, 0.68f, 0.04f));
    return hay.ToSurface(0.014f);
}

Surface Parasol() {
    const Vector3 tilt = {-8, 0, 10};
    // The sine changes sign ten times around the axis, which divides the canopy into ten wedges of
    // 36 degrees, five of them painted. Height plays no part in it. The wedges must get the same
    // tilt as the canopy, or they would not meet at its tip.
    const Solid wedges = {
        [](const Vector3& point) { return std::sin(5 * std::atan2(point.z, point.x)) * 0.2f; }, {}, {}};
    Sculpture parasol;
    parasol.Add(0xFFFDF5, Egg({0, 1.55f, 0}, {1.2f, 0.62f, 1.2f}).Within(Above(1.68f), 0.04f).Turned(tilt))
        .Paint(0xFF7FA0, wedges.Turned(tilt));
    parasol.Add(Timber, Tube({{{}, 0.045f}, {{0, 2.3f, 0}, 0.045f}}).Turned(tilt));
    parasol.Add(0x56B8E8, Ball({0.55f, 0.27f, -0.6f}, 0.28f))
        .Paint(0xFFFDF5, Stripes({0.55f, 0.27f, -0.6f}, Normalize(Vector3{1, 0.5f, 0}), 0.32f));
    return parasol.ToSurface(0.014f);
}

Surface Sandcastle() {
    constexpr int Sand = 0xF0CC88;
    Sculpture castle;
    // Walls and towers melt into one piece of sand. The gate is merely painted: the tube lies at z
    // = -0.3, on the front of the wall, and colours an arch up to 0.17 + 0.13 = 0.3.
    castle.Add(Sand, Block({0, 0.15f, 0}, {0.55f, 0.25f, 0.3f}, 0.05f))
        .MeltPair(Drum({0.55f, 0, -0.1f}, 0.6f, 0.25f, 0.19f, 0.03f), Root, 0.02f)
        .Melt(Drum({0, 0, 0.1f}, 0.9f, 0.33f, 0.24f, 0.03f), Root, 0.02f)
        .Paint(0x9A6C48, Tube({{{0, 0, -0.3f}, 0.13f}, {{0, 0.17f, -0.3f}, 0.13f}}));
    castle.Add(Berry, Drum({0, 0.88f, 0.1f}, 0.42f, 0.32f, 0.02f, 0.03f));
    castle.AddPair(0x56B8E8, Drum({0.55f, 0.58f, -0.1f}, 0.3f, 0.25f, 0.02f, 0.03f));
    return castle.ToSurface(Fine);
}

Surface Coral(Rgb low, Rgb high) {
    Sculpture coral;
    coral.Add(low, Tube({{{}, 0.13f}, {{0.04f, 0.5f, 0}, 0.1f}, {{-0.03f, 0.95f, 0}, 0.1f}}))
        .Melt(Tube({{{0, 0.2f, 0}, 0.09f}, {{0.32f, 0.38f, 0}, 0.08f}, {{0.4f, 0.72f, 0}, 0.09f}}))
        .Melt(Tube({{{0, 0.3f, 0}, 0.09f}, {{-0.3f, 0.42f, -0.1f}, 0.08f}, {{-0.38f, 0.65f, -0.1f}, 0.08f}}))
        .Blush(high, Above(0.6f), 0.7f);
    return Clump({coral.ToSurface(0.014f)}, 2, 0.5f);
}

Surface Shells() {
    // Shapes are drawn upright, facing the front; a quarter turn about x lays them on the ground.
    const auto lying = [](const Solid& solid) { return solid.Turned(Vector3{90, 0, 0}); };
    Sculpture shells;
    shells.Add(0xFF8E6A, lying(Cushion(Grown(Star(0.24f, 0.08f), 0.04f), 0.3f, 0.08f, 0.07f)));
    shells.Add(0xFFE6F0,
               lying(Cushion(Common(Petals(10, 0.15f, 0.055f), Polygon({{0, -0.1f}, {0.4f, 0.25f}, {-0.4f, 0.25f}})),
                             0.3f, 0.08f, 0.06f))
                   .Moved({0.6f, 0, 0.3f}));
    return shells.ToSurface(Fine);
}

Surface LilyPads() {
    Sculpture lily;
    // The notch runs from the centre to 0.4, beyond the rim at 0.3, so it cuts right through the
    // edge.
    const Shape pad = Without(Disc(0.3f), Polygon({{0, 0}, {0.12f, -0.4f}, {-0.12f, -0.4f}}));
    // The position also sets the turn: 0.62 * 150 = 93 degrees, so the notches of the two pads
    // point different ways.
    for (const Vector3& at : {Vector3{0, 0.02f, 0}, Vector3{0.62f, 0.02f, 0.35f}})
        lily.Add(0x6CC858, Cushion(pad, 0.32f, 0.025f, 0.03f).Turned(Vector3{90, at.x * 150, 0}).Moved(at));
    lily.Add(0xFFB4D2,
             Cushion(Petals(6, 0.1f, 0.06f), 0.2f, 0.05f, 0.05f).Turned(Vector3{90, 0, 0}).Moved({0, 0.09f, 0.05f}));
    lily.Add(0xFFD23E, Ball({0, 0.13f, 0.05f}, 0.05f));
    return lily.ToSurface(Fine);
}

Surface Cloud() {
    Sculpture cloud;
    cloud.Add(0xFFFFFF, Ball({0, 0.4f, 0}, 1))
        .Melt(Ball({1.2f, 0.15f, 0}, 0.72f))
        .Melt(Ball({-1.15f, 0.1f, 0}, 0.62f))
        .Melt(Egg({0, -0.1f, 0}, {2.3f, 0.45f, 0.9f}), Root, 0.15f);
    return cloud.ToSurface(0.025f);
}

Surface Kite() {
    Sculpture kite;
    // The two painted blocks meet at (0, 0.12), where the kite's diagonals cross, and cover
    // opposite quarters. They are far deeper than the kite, so both faces get the pattern.
    kite.Add(Berry, Cushion(Polygon({{0, 0.5f}, {0.38f, 0.12f}, {0, -0.55f}, {-0.38f, 0.12f}}), 0.6f, 0.04f, 0.04f))
        .Paint(0xFFD23E,
               Block({0.5f, 0.62f, 0}, {0.5f, 0.5f, 1}, 0).With(Block({-0.5f, -0.38f, 0}, {0.5f, 0.5f, 1}, 0)));
    return kite.ToSurface(Fine);
}

/// One side of a crate, which stands on its lower edge.
Surface CrateWall() {
    Sculpture wall;
    wall.Add(0xE8B873, Block({0, 0.4f, 0}, {0.36f, 0.36f, 0.025f}, 0.01f))
        .Paint(0xD39A55, Stripes({0, 0.4f, 0}, Vector3::Up(), 0.36f));
    // Bars and posts end flush: 0.36 + 0.06 = 0.42 is the half width of the bars, and the bars
    // span heights from 0 to 0.8. The frame is thicker than the panel and stands out on both
    // sides.
    Piece& frame = wall.Add(Bark, Block({0, 0.06f, -0.01f}, {0.42f, 0.06f, 0.045f}, 0.015f));
    frame.Melt(Block({0, 0.74f, -0.01f}, {0.42f, 0.06f, 0.045f}, 0.015f))
        .MeltPair(Block({0.36f, 0.4f, -0.01f}, {0.06f, 0.4f, 0.045f}, 0.015f));
    wall.Add(Bark, Tube({{{-0.3f, 0.12f, -0.02f}, 0.045f}, {{0.3f, 0.68f, -0.02f}, 0.045f}}));
    return wall.ToSurface(Fine);
}

Surface Bow() {
    Sculpture bow;
    bow.AddPair(0x56B8E8, Tube({{{}, 0.025f}, {{0.1f, 0, 0}, 0.06f}}));
    return bow.ToSurface(Fine);
}

} // namespace

// The alpha is cleared before the body is appended, so the body's vertices keep theirs. In the
// other order everything would shine.
Surface Lit(const Sculpture& body, const Sculpture& lights, float tolerance) {
    Surface shining = lights.ToSurface(tolerance);
    for (Vertex& vertex : shining.vertices)
        vertex.color.a = 0;
    shining.Append(body.ToSurface(tolerance));
    return shining;
}

// Measured from the origin, not from the lowest vertex, so parts below the ground do not count.
// The surface must have at least one vertex, since an empty range has no maximum.
float Prop::Height() const {
    return std::ranges::max(surface.vertices, {}, [](const Vertex& vertex) { return vertex.position.y; }).position.y;
}

// Measured level from the upright axis through the origin, whatever the height; an empty surface
// gives 0.
float Prop::Reach() const {
    float reach = 0;
    for (const Vertex& vertex : surface.vertices)
        reach = std::max(reach, std::hypot(vertex.position.x, vertex.position.z));
    return reach;
}

// Treats each triangle as a point at its centre, weighted by its size. The spread follows from the
// mean square minus the square of the mean: two equal triangles centred at x = 0 and x = 2 give a
// middle of 1 and a spread of sqrt(2 - 1) = 1. The surface must have some area, as the sums are
// divided by it.
Prop::Bulk Prop::GetBulk() const {
    Vector3 sum;
    float squares = 0;
    float area = 0;
    for (size_t corner = 0; corner < surface.corners.size(); corner += 3) {
        const Vector3& a = surface.vertices[surface.corners[corner]].position;
        const Vector3& b = surface.vertices[surface.corners[corner + 1]].position;
        const Vector3& c = surface.vertices[surface.corners[corner + 2]].position;
        const Vector3 at = (a + b + c) / 3;
        // This is twice the triangle's area. The factor appears in every sum and cancels in the
        // divisions.
        const float size = Length(Cross(b - a, c - a));
        sum += at * size;
        squares += LengthSquared(at) * size;
        area += size;
    }
    const Vector3 middle = sum / area;
    return {middle, std::sqrt(squares / area - LengthSquared(middle))};
}

const std::vector<Prop>& AllProps() {
    // A local static is built once, even when several threads call at the same time, and lives
    // until the program ends, so references to its props stay valid. Fields left out take their
    // defaults: no radius means it can be walked through, no lamp colour means no light. Lamp
    // positions repeat numbers from the builders, such as the windmill's window height of 2.05,
    // and must be changed with them.
    static const std::vector<Prop> props = {
        {"AppleTree", Tree(0x4AAE54, 0x9CDC5E, Berry), 0.5f},
        {"BlossomTree", Tree(0xF590B8, 0xFFD0E0, 0xFFFAF0), 0.5f},
        {"GoldenTree", Tree(0xF0923C, 0xFFD65A, 0xE85A48), 0.5f},
        {"Pine", Pine(), 0.9f},
        {"Palm", Palm(), 0.4f},
        {"Bush", Bush(0x46A858, 0x8CD660, 0xFFF6E8), 0.7f},
        {"BerryBush", Bush(0x3E9E68, 0x7CCE6C, 0xFF7FA0), 0.7f},
        {"SnowBush", Bush(0x9CC8E0, Snow, Berry), 0.7f},
        {"Daisies", Flowers(0xFFFFFF, 0xFFE873)},
        {"Pinks", Flowers(0xFF8FB4, 0xFFFFFF)},
        {"Violets", Flowers(0xA892F5, 0x7CC4FF)},
        {"Sunflowers", Clump({Sunflower()}, 3, 0.55f), 0.6f},
        {"Tuft", Tuft()},
        {"Toadstools", Toadstools()},
        {"MossyRock", Rock(0xB8B4C4, 0x8CD060), 0.7f},
        {"SnowyRock", Rock(0x909CC4, Snow), 0.7f},
        {"ShoreRock", Rock(0xB89C9C, 0xD8C0B4), 0.7f},
        {"Pickets", Fence(0xFFFAF0), 0.6f},
        {"Paling", Fence(0xC89058), 0.6f},
        {"Lantern", Lantern(), 0.25f, {0, 1.77f, 0}, Lamplight},
        {"Cottage", Cottage(), 1.7f, {0, 1, -1.7f}, Lamplight},
        {"Windmill", Windmill(), 1.6f, {0, 2.05f, -1.3f}, Lamplight},
        {"Sails", Sails()},
        {"Lighthouse", Lighthouse(), 2, {0, 3.8f, 0}, Lamplight},
        {"Igloo", Igloo(), 2, {0, 0.4f, -2.1f}, Lamplight},
        {"Snowman", Snowman(), 0.6f},
        {"BlueCrystals", Crystals(0x4C9CF0, 0xC8F8FF), 0.5f, {0, 0.7f, 0}, {0.12f, 0.5f, 0.55f}},
        {"PinkCrystals", Crystals(0xA070E8, 0xFFD4F8), 0.5f, {0, 0.7f, 0}, {0.55f, 0.2f, 0.45f}},
        {"Haystack", Haystack(), 0.8f},
        {"Parasol", Parasol(), 0.4f},
        {"Sandcastle", Sandcastle(), 0.8f},
        {"PinkCoral", Coral(0xF56A8C, 0xFFB8C0), 0.5f},
        {"LilacCoral", Coral(0x9A78E8, 0xD8C0FF), 0.5f},
        {"Shells", Shells()},
        {"LilyPads", LilyPads()},
        {"Cloud", Cloud()},
        {"Kite", Kite()},
        {"Bow", Bow()},
        {"CrateWall", CrateWall()},
    };
    return props;
}

const Prop& PropNamed(std::string_view name) {
    // Searches in table order, so the first of two equal names would win. The result refers into
    // the table and is not a copy.
    const auto found = std::ranges::find(AllProps(), name, &Prop::name);
    if (found == AllProps().end()) throw engine::Error("there is no prop " + std::string(name));
    return *found;
}
