/*
 * Builds the models and actor paths that the cutscenes load, and writes them where the order says.
 * The surface functions each sculpt one part out of simple solids and return it as a coloured
 * mesh; WriteGacha gathers these under their names in a single glb file, with one material for
 * all. WritePath has nothing to do with meshes and stores waypoints as plain numbers. WriteShows
 * is the way in and asks the order which of the two shows is wanted. The parts share no state, but
 * body, lever and heap are modelled apart, so their measures have to agree.
 */
#include "Shows.h"

#include "ModelWriter.h"
#include "Props.h"
#include "Sculpture.h"
#include "engine/base/ByteWriter.h"
#include "engine/base/Random.h"

namespace {

constexpr int Brass = 0xFFC83D;
constexpr int Cream = 0xFFF6E4;
constexpr int Hollow = 0x3A2A55;
constexpr int Starlight = 0xFFE680;
constexpr float Tolerance = 0.005f;

struct Tint {
    const char* name;
    int color;
};
constexpr Tint MachineTints[] = {{"Red", 0xF2545B}, {"Teal", 0x2EC4B6}, {"Violet", 0x9A6BF2}};
constexpr Tint CapsuleTints[] = {{"Blue", 0x4DB2FF}, {"Gold", 0xFFC62E}, {"Purple", 0xB566FF}};

// The star is drawn at 0.86 of the radius and then grown by 0.14 of it, so the rounded tips end at
// the full radius: for 0.5 that is 0.43 and 0.07.
Shape RoundStar(float radius) {
    return Grown(Star(radius * 0.86f, radius * 0.42f), radius * 0.14f);
}

Solid StuffedStar(const Vector3& center, float radius) {
    return Cushion(RoundStar(radius), radius * 1.1f, radius * 0.32f, radius * 0.5f).Moved(center);
}

/// A disc that faces -z, from the centre towards the viewer.
Solid Dial(const Vector3& center, float radius, float depth) {
    // The drum rises along y, and the quarter turn lays that axis towards -z. The turn goes around
    // the origin, so it has to come before the move, or it would carry the centre away.
    return Drum({}, depth, radius, radius, depth * 0.4f).Turned(Vector3{-90, 0, 0}).Moved(center);
}

engine::Matrix4 PlaceAt(const Vector3& position, const Vector3& degrees = {}, float scale = 1) {
    return engine::Matrix4::Transform(position, Quaternion::Euler(degrees), Vector3::One() * scale);
}

// The machine. Its globe's centre is 2.45 high, its lever's 1.08.

Surface MachineBody(int color) {
    Sculpture body;
    const Solid mouth = Block({0, 0.4f, -1}, {0.25f, 0.2f, 0.36f}, 0.17f);
    // The body stands from 0.08 to 1.68 and narrows from a radius of 1 to 0.78, which the heights
    // and distances below rely on. The dark paint reaches 0.03 beyond the mouth, so that it covers
    // the walls which the cut leaves.
    body.Add(color, Drum({0, 0.08f, 0}, 1.6f, 1, 0.78f, 0.16f).Without(mouth, 0.04f))
        .Paint(Cream, Above(0.8f).Within(Below(1.36f)))
        .Paint(Hollow, mouth.Grown(0.03f));
    body.Add(Brass, Hoop({0, 0.1f, 0}, 0.98f, 0.1f));
    body.Add(Brass, Block({0, 0.17f, -1.05f}, {0.32f, 0.05f, 0.22f}, 0.05f));
    // This ring lies on the body's upper edge, 0.77 below the globe's centre, and the cap begins
    // at 3.22, 0.77 above it. A globe of another size needs both moved.
    body.Add(Brass, Hoop({0, 1.68f, 0}, 0.72f, 0.13f));
    body.Add(Brass, Dial({0, 1.08f, -0.72f}, 0.4f, 0.18f)).Paint(Hollow, Ball({0, 1.08f, -0.9f}, 0.33f));
    body.Add(color, Egg({0, 3.27f, 0}, {0.58f, 0.3f, 0.58f}).Within(Above(3.22f), 0.04f));
    // The flat drum fills the ring from 3.18 to 3.24, which gives the cap a floor for those who
    // look up at it.
    body.Add(Brass, Hoop({0, 3.25f, 0}, 0.56f, 0.07f)).Melt(Drum({0, 3.18f, 0}, 0.06f, 0.54f, 0.54f, 0.02f));
    body.Add(Brass, Ball({0, 3.58f, 0}, 0.1f));

    Sculpture lights;
    // The count is even, so the two colours still alternate where the circle closes.
    for (int bulb = 0; bulb < 14; ++bulb)
        lights.Add(bulb % 2 ? 0xFFFFFF : Starlight,
                   Ball(Around(static_cast<float>(bulb) * 360 / 14) * 0.85f + Vector3{0, 1.68f, 0}, 0.065f));
    // Each star is made at the back, 0.86 out, which is about the body's radius at this height,
    // and is then swung around the upright axis. The angles leave 124 degrees free at the front,
    // where the dial is.
    for (const float degrees : {0.0f, 62.0f, 118.0f, -62.0f, -118.0f})
        body.Add(color, StuffedStar({0, 1.08f, 0.86f}, 0.17f).Turned(Vector3{0, degrees, 0}));
    return Lit(body, lights, Tolerance);
}

// The hub is the origin rather than 1.08 high, so a turn around z spins the lever in place.
Surface Lever() {
    Sculpture lever;
    lever.Add(Cream, Dial({}, 0.28f, 0.07f));
    lever.Add(Brass, Block({0, 0, -0.12f}, {0.07f, 0.27f, 0.07f}, 0.06f)).Melt(Ball({0, 0, -0.11f}, 0.115f));
    lever.Add(0xFF6F91, Ball({0, 0.22f, -0.23f}, 0.105f));
    return lever.ToSurface(0.003f);
}

/// The heap in the globe, around the globe's centre.
Surface CapsuleHeap() {
    constexpr float Radius = 0.2f;
    constexpr int Colors[] = {0x4DB2FF, 0xFF8FB4, 0xFFC62E, 0x7ADB6A, 0xB566FF, 0xFF9A52};
    // Each colour is sculpted once; the heap consists of moved copies of these six meshes.
    std::vector<Surface> kinds;
    for (const int color : Colors) {
        Sculpture capsule;
        capsule.Add(color, Ball({}, Radius)).Paint(0xFFFFFF, Below(0));
        kinds.push_back(capsule.ToSurface(0.004f));
    }
    engine::Random random(7);
    std::vector<Vector3> places;
    Surface heap;
    // Tries about 980 places from the bottom up and keeps those that fit, so the heap grows in
    // layers without any physics. The fixed seed makes it come out alike from run to run.
    for (float height = -0.66f; height < 0.32f; height += 0.001f) {
        const Vector3 place = Around(random.Range(0.0f, 360.0f)) * random.Range(0.0f, 0.74f) + Vector3{0, height, 0};
        // Centres may be 0.36 apart although two capsules measure 0.4 together. The slight overlap
        // makes the heap look packed.
        const auto touches = [&](const Vector3& other) { return Distance(other, place) < Radius * 1.8f; };
        if (Length(place) > 0.73f || std::ranges::any_of(places, touches)) continue;
        heap.Append(kinds[places.size() % kinds.size()],
                    PlaceAt(place, {random.Range(-60.0f, 60.0f), 0, random.Range(-60.0f, 60.0f)}));
        // The list is what later tries are tested against, and its length also picks the next
        // colour, so it may only grow when a capsule was really added.
        places.push_back(place);
    }
    return heap;
}

Surface ShiningStar() {
    Sculpture star;
    star.Add(0xFFD84D, StuffedStar({}, 0.4f));
    return Lit({}, star, Tolerance);
}

// The capsule that comes out, 0.5 in radius.

Surface CapsuleLid(int color) {
    Sculpture lid;
    // Lid and cup are halves of the same ball around the same centre. They close at height 0
    // without being moved, and the cup's ring hides the seam.
    lid.Add(color, Ball({}, 0.5f).Within(Above(0), 0.02f))
        .Paint(0xFFFFFF, Stencil(RoundStar(0.15f)).Turned(Vector3{0, 180, 0}).Turned(Vector3{32, 0, 0}));
    return lid.ToSurface(0.003f);
}

Surface CapsuleCup() {
    Sculpture cup;
    cup.Add(0xFFFFFF, Ball({}, 0.5f).Within(Below(0), 0.02f));
    cup.Add(Brass, Hoop({}, 0.495f, 0.035f));
    return cup.ToSurface(0.003f);
}

// The place

/// Its top is the ground, at height 0. The machine stands on the origin, and creatures 3.2 in front of it.
Surface Podium() {
    const Vector3 middle = {0, 0, -1.3f};
    const Vector3 spot = {0, 0, -3.2f};
    const auto around = [](const Vector3& center, float radius) {
        // Reaches from 1 below the given centre to 1 above it, so it passes through the ground and
        // colours a full circle there.
        return Drum(center - Vector3::Up(), 2, radius, radius, 0);
    };
    Sculpture podium;
    // The drum starts 0.5 down and is 0.5 high, which puts its top at 0. The paints go from the
    // widest to the smallest, as a later one covers an earlier one: the star has to come after the
    // circle that it lies in.
    podium.Add(0x6F63D2, Drum(middle - Vector3{0, 0.5f, 0}, 0.5f, 3.7f, 3.9f, 0.1f))
        .Paint(0x8C80EA, around(middle, 3.45f))
        .Paint(0xA99FF7, around({}, 1.5f))
        .Paint(0xA99FF7, around(spot, 1.25f))
        .Paint(Starlight, Stencil(RoundStar(1.05f)).Turned(Vector3{90, 0, 0}).Moved(spot + Vector3::Up()));
    podium.Add(Brass, Hoop(middle - Vector3{0, 0.04f, 0}, 3.88f, 0.1f));

    Sculpture lights;
    for (int bulb = 0; bulb < 28; ++bulb)
        lights.Add(bulb % 2 ? 0xFFFFFF : Starlight,
                   Ball(middle + Around(static_cast<float>(bulb) * 360 / 28) * 3.65f, 0.08f));
    return Lit(podium, lights, 0.004f);
}

Surface Puff(float tolerance) {
    Sculpture puff;
    puff.Add(0xFBDDF2, Ball({0, 0.1f, 0}, 0.5f))
        .Melt(Ball({0.55f, -0.05f, 0.1f}, 0.36f))
        .Melt(Ball({-0.55f, -0.05f, 0}, 0.4f))
        .Melt(Ball({0.1f, -0.1f, -0.35f}, 0.34f))
        .Blush(0xC9A8F5, Below(0.05f), 0.45f);
    return puff.ToSurface(tolerance);
}

/// One that is seen from close by. The sun shines through it, so no part has the hard shade of solid things.
Surface LargePuff() {
    Surface puff = Puff(0.002f);
    // Bends the normals upwards. One that points sideways, {1, 0, 0}, becomes about {0.45, 0.89,
    // 0}, and one that points down ends up pointing up. As 2 is more than a normal's length, the
    // sum can't be zero.
    for (Vertex& vertex : puff.vertices)
        vertex.normal = Normalize(vertex.normal + Vector3{0, 2, 0});
    return puff;
}

/// A wreath around the podium, and a sea of them below.
Surface Clouds() {
    // Coarser than the large puff, because this mesh is copied 59 times.
    const Surface one = Puff(0.008f);
    engine::Random random(3);
    Surface clouds;
    const auto ring = [&](int count, float radius, float height, float size) {
        for (int index = 0; index < count; ++index) {
            // Shifts each puff by up to a fifth of a step, so neighbours stay at least 0.6 of a
            // step apart and no gap or clump stands out.
            const float degrees =
                (static_cast<float>(index) + random.Range(-0.2f, 0.2f)) * 360 / static_cast<float>(count);
            clouds.Append(one, PlaceAt(Around(degrees) * radius + Vector3{0, height + random.Range(-0.15f, 0.15f), 0},
                                       {0, degrees, 0}, size * random.Range(0.85f, 1.2f)));
        }
    };
    ring(17, 4.3f, -1.05f, 1.45f);
    ring(15, 6.4f, -2.3f, 2.3f);
    ring(13, 11, -3.4f, 4.2f);
    ring(14, 19, -5.0f, 6.5f);
    return clouds;
}

/// Behind the machine: bands of colour that shine by themselves.
Surface Rainbow() {
    constexpr int Bands[] = {0xFF9EC4, 0xFFE08A, 0x9BE8D8, 0x9DB8FF};
    const auto arc = [](float radius, float thickness) {
        return Hoop({}, radius, thickness).Turned(Vector3{90, 0, 0}).Within(Above(-2.4f));
    };
    Sculpture bands;
    float radius = 3.3f;
    // The radius shrinks before each use, so the first colour is the outermost band: 3.06, then
    // 2.82, 2.58 and 2.34.
    for (const int color : Bands)
        bands.Add(color, arc(radius -= 0.24f, 0.15f));
    return Lit({}, bands, 0.012f);
}

void WriteGacha(const Order& order) {
    ModelWriter model;
    const auto add = [&model](const std::string& name, const Surface& surface) {
        model.AddMesh(name, surface, "Stage/Furniture/Painted");
    };
    for (const Tint& tint : MachineTints)
        add(std::string("Body") + tint.name, MachineBody(tint.color));
    for (const Tint& tint : CapsuleTints)
        add(std::string("Lid") + tint.name, CapsuleLid(tint.color));
    add("Lever", Lever());
    add("Heap", CapsuleHeap());
    add("Star", ShiningStar());
    add("Cup", CapsuleCup());
    add("Podium", Podium());
    add("Puff", LargePuff());
    add("Clouds", Clouds());
    add("Rainbow", Rainbow());
    WriteFile(order.Downloaded("Cutscene/Gacha/Gacha_Model.glb"), model.ToBytes());
}

// Paths

/// The path leaves a point against its handle.
struct Waypoint {
    Vector3 position;
    Vector3 handle = {};
};

// After the head come the number of waypoints and six floats for each, position before handle. The
// order of these writes is the file's format, so whatever reads it has to change along with it.
void WritePath(const Order& order, const std::string& name, std::initializer_list<Waypoint> waypoints) {
    engine::ByteWriter file;
    file.WriteText("TracelineAsset");
    file.WriteBool(false);
    file.WriteInt32(static_cast<std::int32_t>(waypoints.size()));
    for (const Waypoint& waypoint : waypoints)
        for (const Vector3& vector : {waypoint.position, waypoint.handle})
            for (const float number : {vector.x, vector.y, vector.z})
                file.WriteFloat(number);
    WriteFile(order.Downloaded("Cutscene/Opening/" + name + ".bytes"), {file.bytes().begin(), file.bytes().end()});
}

} // namespace

void WriteShows(const Order& order) {
    if (order.Wants("Gacha")) WriteGacha(order);
    // Whatever is added below this line is written for the opening only.
    if (!order.Wants("Opening")) return;
    // Each is in the space of its actor's slot.
    WritePath(order, "Flight", {{{8, -1.5f, 7}}, {{0, 0, -0.4f}, {0, 0, 4}}});
    // The first handle points down and to the front, so the fall begins with a hop up and back,
    // towards {0, 3, 4}, before it drops to -25.
    WritePath(order, "Fall", {{{0, 0, 0}, {0, -3, -4}}, {{-1.9f, -25, 14}, {0, 10, -3}}});
}
