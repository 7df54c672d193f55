// The player's avatar and its wardrobe.

#include "Character.h"

namespace {

constexpr Vector3 Up = Vector3::Up();
constexpr Vector3 Front = Vector3::Forward();
constexpr Rgb Skin = 0xFFD9B8;
constexpr Rgb White = 0xFFFBF2;

constexpr Vector3 Skull = {0, 1.25f, 0};
// These joints place the skeleton as well as the limbs, sleeves and trouser legs, so that all of
// them bend at the same spots. They are for the side where x is positive. Wrist and ankle have no
// bone of their own: hands follow the forearm, and feet the shin.
constexpr Vector3 Shoulder = {0.15f, 0.87f, 0};
constexpr Vector3 Elbow = {0.26f, 0.73f, 0};
constexpr Vector3 Wrist = {0.34f, 0.6f, 0.03f};
constexpr Vector3 Hip = {0.09f, 0.52f, 0};
constexpr Vector3 Knee = {0.1f, 0.3f, 0.01f};
constexpr Vector3 Ankle = {0.105f, 0.09f, 0};

// The bare head uses 0, and hair a few hundredths more, which puts it that far outside the skin:
// 0.045 makes the half-width 0.375 instead of 0.33.
Solid Cranium(float grown) {
    return Egg(Skull, Vector3{0.33f, 0.3f, 0.3f} + Vector3::One() * grown);
}

Character Traveller(std::string name, std::vector<std::string> outfit) {
    Character child = {.name = std::move(name),
                       .manner = {.liveliness = 0.6f},
                       .skeleton = {{Hips, {0, 0.56f, 0}},
                                    {Spine, {0, 0.64f, 0}},
                                    {Head, {0, 0.96f, 0}},
                                    {Crest, {0, 1.58f, 0}},
                                    {Arm, Shoulder},
                                    {Forearm, Elbow},
                                    {Leg, Hip},
                                    {Shin, Knee},
                                    {Ear, {0.34f, 1.26f, -0.1f}}},
                       .outfit = std::move(outfit)};
    Sculpture& body = child.body;
    // The second egg fills out cheeks and chin below the middle of the skull.
    body.Add(Skin, Cranium(0), Head).Melt(Egg({0, 1.13f, 0.04f}, {0.28f, 0.17f, 0.24f}), Head);
    // The trunk is white and only its neck, above 0.9, is skin. The neck's tube begins inside the
    // trunk and ends inside the head, so no gap shows at either end.
    body.Add(White, Tube({{{0, 0.68f, 0}, 0.1f}, {{0, 0.84f, 0}, 0.09f}}), Spine)
        .Melt(Tube({{{0, 0.86f, 0}, 0.055f}, {{0, 1, 0}, 0.055f}}), Spine, 0.02f)
        .Melt(Egg({0, 0.56f, 0}, {0.125f, 0.08f, 0.09f}), Hips)
        .Paint(Skin, Above(0.9f));
    // Upper arm and forearm end at the elbow with the same radius, 0.04, so the arm is smooth
    // there although its halves hang on different bones. The knee below is made the same way with
    // 0.052.
    body.AddPair(Skin, Tube({{Shoulder, 0.042f}, {Elbow, 0.04f}}), Arm)
        .Melt(Tube({{Elbow, 0.04f}, {Wrist, 0.036f}}), Forearm, 0.01f)
        .Melt(Egg({0.37f, 0.55f, 0.04f}, {0.052f, 0.062f, 0.052f}), Forearm, 0.02f)
        .Melt(Ball({0.335f, 0.56f, 0.085f}, 0.024f), Forearm, 0.015f);
    body.AddPair(Skin, Tube({{Hip, 0.058f}, {Knee, 0.052f}}), Leg)
        .Melt(Tube({{Knee, 0.052f}, {Ankle, 0.043f}}), Shin, 0.01f)
        .Melt(Egg({0.105f, 0.05f, 0.03f}, {0.048f, 0.04f, 0.08f}), Shin, 0.02f);
    return child;
}

// Hair

enum class Headroom { Free, UnderCap };

/// A strand that lies on the head, from the crown down to a height, at an angle from the front.
Solid Lock(float angle, float tipHeight, float radius, float sweep = 0) {
    // Tips above the skull's middle are drawn inwards, as the head narrows there: at 1.31 the tip
    // lies 0.326 from the axis instead of 0.335. Lower tips keep the full 0.335.
    const float drop = std::max(tipHeight - Skull.y, 0.0f);
    // The root is turned back by the whole sweep and the middle by half of it, so the strand curls
    // sideways on its way down. A tip at 1.3 puts the middle knot at about 1.42.
    return Tube({{Around(angle - sweep) * 0.15f + Up * 1.5f, radius * 0.9f},
                 {Around(angle - sweep / 2) * 0.27f + Up * engine::Lerp(1.5f, tipHeight, 0.42f), radius},
                 {Around(angle) * (0.335f - drop * 0.15f) + Up * tipHeight, 0.014f}});
}

/// What all hair begins with: the top and the back of the head, down to the nape.
Piece& AddScalp(Sculpture& hair, Rgb color, Rgb shine, float nape, float volume) {
    // Carves the face out of the grown skull. It reaches up to 1.42, and the locks that callers
    // melt into the returned piece hang over its edge as a fringe.
    const Solid face = Egg({0, 1.13f, 0.24f}, {0.36f, 0.29f, 0.3f});
    return hair.Add(color, Cranium(volume).Within(Above(nape), 0.05f).Without(face, 0.04f), Head)
        .Blush(shine, Above(1.56f), 0.3f);
}

Sculpture Tousled(Headroom room) {
    Sculpture hair;
    Piece& piece = AddScalp(hair, 0x8A5230, 0xBC7C48, 1.03f, 0.045f);
    // Uneven angles and heights keep the fringe from looking combed; the sweep of 16 degrees lays
    // all four locks to one side.
    for (const auto& [angle, height] : {Vector2{-42, 1.31f}, {-12, 1.3f}, {18, 1.32f}, {46, 1.3f}})
        piece.Melt(Lock(angle, height, 0.075f, 16), Head, 0.015f);
    for (const float angle : {72.0f, 100.0f, 132.0f, 164.0f})
        piece.MeltPair(Lock(angle, angle < 90 ? 1.14f : 1.12f, 0.09f), Head, 0.015f);
    // What follows would stick out of a cap: the tuft rises to about 1.7 and the side curls reach
    // 0.44 outwards, while `Crown` ends at 1.67 and 0.39.
    if (room == Headroom::UnderCap) return hair;
    piece.Melt(Tube({{{0, 1.55f, 0}, 0.06f}, {{0.03f, 1.66f, 0}, 0.04f}, {{0.12f, 1.7f, 0.03f}, 0.012f}}), Crest, 0.03f)
        .MeltPair(
            Tube({{{0.25f, 1.43f, -0.03f}, 0.08f}, {{0.38f, 1.4f, -0.03f}, 0.045f}, {{0.44f, 1.44f, -0.03f}, 0.012f}}),
            Head, 0.02f);
    return hair;
}

Sculpture Spiky(Headroom room) {
    Sculpture hair;
    Piece& piece = AddScalp(hair, 0x34407A, 0x5C78C4, 1.04f, 0.035f);
    piece.Melt(Lock(0, 1.3f, 0.07f), Head, 0.015f)
        .MeltPair(Lock(34, 1.35f, 0.07f, 10), Head, 0.015f)
        .MeltPair(Lock(74, 1.16f, 0.06f), Head, 0.015f);
    // A cone from inside the hair to 0.48 from the skull's middle, with its tip bent backwards.
    // `rise` is the slope: -0.2 points a little down, 2 about 63 degrees up.
    const auto spike = [&](float angle, float rise) {
        const Vector3 way = Normalize(Around(angle) + Up * rise);
        piece.Melt(Tube({{Skull + way * 0.27f, 0.11f}, {Skull + way * 0.48f - Front * 0.07f, 0.014f}}), Head, 0.015f);
    };
    // Four spikes, at 115, 158, 201 and 244 degrees, spread about the back of the head. Their tips
    // lie near 1.16, below the edge of a cap at 1.39, so they are kept under one.
    for (float angle = 115; angle < 250; angle += 43)
        spike(angle, -0.2f);
    if (room == Headroom::UnderCap) return hair;
    // Five spikes around the sides and back with tips near 1.5, then four steep ones on top. Both
    // rows would pierce a cap.
    for (float angle = 75; angle < 290; angle += 52)
        spike(angle, 0.6f);
    for (float angle = 0; angle < 360; angle += 90)
        spike(angle, 2);
    return hair;
}

Sculpture Pigtails(Headroom room) {
    constexpr Rgb Copper = 0xE2703A;
    constexpr Rgb Shine = 0xFFA75E;
    Sculpture hair;
    AddScalp(hair, Copper, Shine, 1.01f, 0.04f)
        .Melt(Lock(0, 1.32f, 0.075f), Head, 0.015f)
        .MeltPair(Lock(36, 1.3f, 0.08f, 18), Head, 0.015f)
        .MeltPair(Lock(68, 1.06f, 0.065f, 10), Head, 0.015f);
    // Tail, shine and tie are all placed from here, so under a cap the whole pigtail moves down by
    // 0.13, clear of the cap's edge.
    const Vector3 band = {0.36f, room == Headroom::Free ? 1.33f : 1.2f, -0.1f};
    hair.AddPair(Copper,
                 Tube({{band, 0.045f},
                       {band + Vector3{0.12f, -0.04f, 0}, 0.1f},
                       {band + Vector3{0.15f, -0.22f, 0}, 0.095f},
                       {band + Vector3{0.1f, -0.36f, 0}, 0.045f},
                       {band + Vector3{0.16f, -0.44f, 0}, 0.012f}}),
                 Ear)
        .Blush(Shine, Below(band.y - 0.35f), 0.3f);
    // A hoop lies flat, so it is turned on its side to ring a tail that leaves the head sideways.
    // It must be turned before it is moved, because the turn is about the origin.
    hair.AddPair(0x4FC08D, Hoop({}, 0.055f, 0.03f).Turned(Vector3{0, 0, 90}).Moved(band + Vector3{0.015f, 0, 0}), Head);
    return hair;
}

Sculpture Bob(Headroom room) {
    Sculpture hair;
    // The window for the face, from about 0.88 to 1.32 in height. It starts a little behind the
    // middle of the head, so it goes right through the front of the hair.
    const Solid opening = Block({0, 1.1f, 0.3f}, {0.253f, 0.223f, 0.36f}, 0.13f);
    const Solid bell =
        Cranium(0.05f).With(Egg({0, 1.1f, -0.03f}, {0.39f, 0.2f, 0.33f}), 0.08f).Within(Above(0.99f), 0.06f);
    // The soft edge bends to the skin. A sharp one would hang over it, and its outline would stand apart.
    hair.Add(0x6A4A8E, bell.Without(opening, 0.1f), Head).Blush(0xA584C9, Above(1.55f), 0.35f);
    // The flower sits at 1.44, where a cap would be.
    if (room == Headroom::Free) AddFlower(hair, {0.25f, 1.44f, 0.2f}, {0.6f, 0.5f, 0.7f}, 0.085f, White, Head);
    return hair;
}

// Clothes

/// The trunk of a garment, down to its hem.
Solid Bodice(float hem, float hemRadius) {
    // A tube ends in a ball, which would hang below the hem: with a hem at 0.55 and a radius of
    // 0.18, down to 0.37. The first cut makes the hem flat, and the second trims the neck end,
    // which reaches 0.95.
    return Tube({{{0, 0.82f, 0}, 0.13f}, {{0, hem, 0}, hemRadius}})
        .Within(Above(hem), 0.03f)
        .Within(Below(0.94f), 0.03f);
}

Piece& AddLongSleeves(Sculpture& top, Rgb color, Rgb cuff) {
    // Sleeves end at 85 percent of the forearm to leave the hand free. The tube's round end beyond
    // that is cut off, and the cuff's colour begins at 60 percent.
    const Vector3 end = Lerp(Elbow, Wrist, 0.85f);
    // The sleeve starts 0.02 inside the shoulder so that it overlaps the trunk.
    return top.AddPair(color, Tube({{Shoulder - Vector3{0.02f, 0, 0}, 0.064f}, {Elbow, 0.062f}}), Arm)
        .Melt(Tube({{Elbow, 0.062f}, {end, 0.066f}}).Without(Beyond(end, Wrist - Elbow), 0.02f), Forearm, 0.01f)
        .Paint(cuff, Beyond(Lerp(Elbow, Wrist, 0.6f), Wrist - Elbow));
}

void AddHood(Sculpture& top, Rgb color) {
    top.Add(color, Hoop({0, 0.93f, -0.01f}, 0.1f, 0.042f), Spine)
        .Melt(Egg({0, 0.88f, -0.15f}, {0.14f, 0.1f, 0.08f}), Spine);
}

Sculpture Hoodie() {
    constexpr Rgb Teal = 0x2FB3A6;
    Sculpture top;
    // A stencil only reaches forward from z = 0, so pocket and cords don't show on the back. The
    // white hem is a plain height limit and goes all around.
    top.Add(Teal, Bodice(0.55f, 0.18f), Spine)
        .Paint(0x1F8A86, Stencil(Box({0.085f, 0.036f}, 0.025f, {0, 0.66f})))
        .Paint(White, Below(0.59f).With(Stencil(Mirrored(Line({0.04f, 0.89f}, {0.045f, 0.78f}, 0.018f)))));
    AddLongSleeves(top, Teal, White);
    AddHood(top, 0xFFC94F);
    return top;
}

Sculpture Blouse() {
    constexpr Rgb Rose = 0xFF6F91;
    Sculpture top;
    top.Add(White, Bodice(0.6f, 0.15f), Spine)
        .Paint(Rose, Stencil(Both(Disc(0.014f, {0, 0.76f}), Disc(0.014f, {0, 0.69f}))));
    // A ball around the upper arm makes the puffed sleeve. The arm is about 0.178 long, so the
    // rim's colour begins 0.053 past the ball's middle and covers the last 0.029 of its radius of
    // 0.082.
    top.AddPair(White, Ball(Lerp(Shoulder, Elbow, 0.25f), 0.082f), Arm)
        .Paint(Rose, Beyond(Lerp(Shoulder, Elbow, 0.55f), Elbow - Shoulder));
    top.Add(Rose, Ball({0, 0.86f, 0.135f}, 0.024f), Spine)
        .MeltPair(Tube({{{0.01f, 0.86f, 0.13f}, 0.012f}, {{0.065f, 0.855f, 0.12f}, 0.036f}}), Spine, 0.005f);
    return top;
}

Sculpture Raincoat() {
    constexpr Rgb Yellow = 0xFFCF3A;
    constexpr Rgb Navy = 0x3B4C8C;
    Sculpture top;
    // The hem is the widest of the tops, 0.26, and also the lowest, so the coat flares out over
    // what is worn below.
    top.Add(Yellow, Bodice(0.48f, 0.26f), Spine)
        .Paint(Navy,
               Below(0.51f).With(Stencil(Mirrored(Both(Disc(0.017f, {0.045f, 0.78f}), Disc(0.017f, {0.05f, 0.66f}))))));
    AddLongSleeves(top, Yellow, Navy);
    AddHood(top, Yellow);
    return top;
}

Piece& AddSeat(Sculpture& bottom, Rgb color) {
    // The waist ends at 0.63. The highest hem among the tops is the blouse's at 0.6, so the two
    // overlap; a new top with a higher hem would bare the body between them.
    return bottom.Add(color, Egg({0, 0.58f, 0}, {0.155f, 0.13f, 0.125f}).Within(Below(0.63f), 0.02f), Hips);
}

Sculpture Shorts() {
    Sculpture bottom;
    // The legs are cut at 0.35, above the knee at 0.3, so the thigh's bone alone can carry them.
    // The lighter band is the last 0.035.
    AddSeat(bottom, 0x46589C)
        .MeltPair(Tube({{Hip, 0.078f}, {{0.105f, 0.36f, 0.01f}, 0.088f}}).Within(Above(0.35f), 0.02f), Leg, 0.015f)
        .Paint(0x8FA5E0, Below(0.385f));
    return bottom;
}

Sculpture Skirt() {
    Sculpture bottom;
    // The top edge comes to 0.41 + 0.24 = 0.65, under the hem of each top.
    Piece& skirt = bottom.Add(0xF0567E, Drum({0, 0.41f, 0}, 0.24f, 0.225f, 0.125f, 0.015f), Hips);
    // Folds at 18, 54, 90, 126 and 162 degrees, each with its mirror image. Starting at half a
    // step keeps the spacing at 36 degrees across the front and the back as well.
    for (float angle = 18; angle < 180; angle += 36)
        skirt.MeltPair(
            Tube({{Around(angle) * 0.1f + Up * 0.6f, 0.025f}, {Around(angle) * 0.205f + Up * 0.44f, 0.045f}}), Hips,
            0.015f);
    skirt.Paint(White, Below(0.435f));
    return bottom;
}

Sculpture Trousers() {
    Sculpture bottom;
    // Thigh and shin tubes meet at the knee with the same radius, one for each bone. At 0.074 the
    // leg's end is wider than the shaft of the boots, 0.068, and so falls over it.
    AddSeat(bottom, 0x7A9450)
        .MeltPair(Tube({{Hip, 0.078f}, {Knee, 0.073f}}), Leg, 0.015f)
        .MeltPair(Tube({{Knee, 0.073f}, {{0.105f, 0.17f, 0}, 0.074f}}).Within(Above(0.15f), 0.02f), Shin, 0.005f)
        .Paint(0xD9D2A0, Below(0.195f));
    return bottom;
}

Piece& AddShoes(Sculpture& shoes, Rgb color, float height, float width) {
    // The egg would reach 0.03 below the ground, so it is cut at 0 for a flat sole. `height` is
    // where the shaft ends, measured from the ground, since the drum starts at 0.03 and is that
    // much shorter.
    return shoes.AddPair(color, Egg({0.108f, 0.045f, 0.045f}, {0.078f, 0.075f, 0.13f}).Within(Above(0), 0.02f), Shin)
        .Melt(Drum({0.105f, 0.03f, 0}, height - 0.03f, width - 0.004f, width, 0.012f), Shin, 0.03f);
}

Sculpture Sneakers() {
    Sculpture shoes;
    // White are the sole, the toe cap and the collar, which is the top 0.025 of the shaft.
    AddShoes(shoes, 0xE5484D, 0.14f, 0.06f)
        .Paint(White, Below(0.032f).With(Ball({0.108f, 0.03f, 0.18f}, 0.07f)).With(Above(0.115f)));
    return shoes;
}

Sculpture Boots() {
    Sculpture shoes;
    AddShoes(shoes, 0x9A6038, 0.23f, 0.068f).Paint(0x5C3A26, Below(0.028f)).Paint(0xFFE9C4, Above(0.185f));
    return shoes;
}

// What is worn on top

/// Caps are made level, and then pushed back on the head.
Solid PushedBack(const Solid& solid) {
    // Turning about the skull's middle lets a cap slide over the round head instead of lifting off
    // it. Paint that should follow a cap has to be turned in the same way.
    return solid.Turned(Vector3{-13, 0, 0}, Skull);
}

Solid Crown() {
    // Just wider than the fullest scalp, which is the skull grown by 0.05: 0.39 against 0.38
    // sideways, and a top of 1.67 against 1.6. Growing the hair further would push it through.
    return Egg({0, 1.38f, 0}, {0.39f, 0.29f, 0.38f}).Within(Above(1.39f), 0.02f);
}

Sculpture StrawHat() {
    Sculpture cap;
    // The brim is a thin drum that ends at 1.435 before the tilt. The ribbon, from 1.455 to 1.52,
    // is tilted along with the hat and so stays parallel to the brim.
    cap.Add(0xF2D488, PushedBack(Crown().With(Drum({0, 1.39f, 0}, 0.045f, 0.56f, 0.54f, 0.018f), 0.03f)), Head)
        .Paint(0x3FA7D6, PushedBack(Above(1.455f).Within(Below(1.52f))));
    AddFlower(cap, {0.3f, 1.54f, 0.19f}, {0.7f, 0.5f, 0.6f}, 0.09f, White, Head);
    return cap;
}

Sculpture SproutCap() {
    constexpr Rgb Green = 0x4FAE4A;
    Sculpture cap;
    cap.Add(0xAEDD62, PushedBack(Crown()), Head).Paint(White, Stencil(Disc(0.06f, {0, 1.57f})));
    // A whole disc set forward by 0.28: its rear part disappears in the dome, and the front shows
    // as the peak.
    cap.Add(Green, PushedBack(Drum({0, 1.39f, 0.28f}, 0.04f, 0.27f, 0.26f, 0.016f)), Head);
    // The sprout hangs on the crest's bone instead of the head's, so it can move apart from the
    // cap.
    cap.Add(Green, Tube({{{0, 1.63f, -0.09f}, 0.022f}, {{0, 1.74f, -0.1f}, 0.018f}}), Crest)
        .MeltPair(Leaf({0, 1.73f, -0.1f}, {0.21f, 1.83f, -0.1f}, 0.06f, {0, 0.6f, 1}), Crest, 0.005f);
    return cap;
}

Sculpture Glasses(Rgb color, const Shape& lens) {
    // Turns a filled outline into a band of 0.011 to either side of its edge. A point 0.005 inside
    // gives -0.006 and belongs to the frame; one 0.05 inside gives 0.039 and is open. The lens is
    // captured by value because the solid asks for it after this function has returned.
    const Shape frame = [=](Vector2 point) { return std::abs(lens(point)) - 0.011f; };
    Sculpture glasses;
    // Each rim is turned 14 degrees before it is moved into place, to follow the curve of the
    // face. The bridge starts at the middle and runs into the rim, and the temples end beside the
    // head; softness 0 keeps these joints crisp.
    glasses
        .AddPair(color, Cushion(frame, 0.16f, 0.013f, 0.013f).Turned(Vector3{0, 14, 0}).Moved({0.13f, 1.2f, 0.315f}),
                 Head)
        .Melt(Tube({{{0, 1.22f, 0.34f}, 0.011f}, {{0.035f, 1.215f, 0.338f}, 0.011f}}), Head, 0)
        .Melt(
            Tube({{{0.23f, 1.22f, 0.29f}, 0.011f}, {{0.31f, 1.23f, 0.17f}, 0.011f}, {{0.335f, 1.23f, 0.02f}, 0.011f}}),
            Head, 0);
    return glasses;
}

/// The little bell on the left wrist that calls creatures from their medals.
Sculpture Lumenbell() {
    // The wrist is given for the right, so x is negated for the left.
    const Vector3 wrist = {-Wrist.x, Wrist.y, Wrist.z};
    // Turns the hoop's upright axis to point from the left wrist to the left elbow, so that the
    // strap goes around the arm. The x difference is the reverse of the others because both joints
    // are mirrored.
    const Quaternion along = Quaternion::FromTo(Up, {Wrist.x - Elbow.x, Elbow.y - Wrist.y, Elbow.z - Wrist.z});
    const Vector3 bell = wrist + Vector3{-0.055f, 0.02f, 0.04f};
    Sculpture watch;
    watch.Add(0x7A5BD6, Hoop({}, 0.043f, 0.017f).Turned(along).Moved(wrist), LeftForearm);
    watch.Add(0xFFD84F, Ball(bell, 0.036f), LeftForearm)
        .Paint(0x7DF0FF, Ball(bell + Vector3{-0.025f, 0.005f, 0.028f}, 0.022f));
    return watch;
}

Face ChildsFace(Eyes eyes, Rgb iris, Cheeks cheeks) {
    // All children's faces share place, size and mouth, so any of them fits the same head.
    return {.center = {0, 1.17f}, .reach = 0.275f, .eyes = eyes, .iris = iris, .mouthHeight = -0.36f, .cheeks = cheeks};
}

} // namespace

// Each outfit name must be one that `AvatarParts` gives to a part; rename them in both places.
std::vector<Character> Travellers() {
    return {Traveller("TravellerBoy", {"Hair_Tousled", "Face_Bright", "Top_Hoodie", "Bottom_Shorts", "Shoes_Sneakers"}),
            Traveller("TravellerGirl", {"Hair_Pigtails", "Face_Gentle", "Top_Blouse", "Bottom_Skirt", "Shoes_Boots"})};
}

std::vector<AvatarPart> AvatarParts() {
    // Face parts carry only a face, and the others only a sculpture.
    std::vector<AvatarPart> parts = {
        {.name = "Face_Bright", .face = ChildsFace(Eyes::Round, 0x9A5A2A, Cheeks::Rosy)},
        {.name = "Face_Gentle", .face = ChildsFace(Eyes::Lashes, 0x2FAE7C, Cheeks::Rosy)},
        {.name = "Face_Freckled", .face = ChildsFace(Eyes::Round, 0x3E8BE0, Cheeks::Freckled)},
        {"Top_Hoodie", Hoodie()},
        {"Top_Blouse", Blouse()},
        {"Top_Raincoat", Raincoat()},
        {"Bottom_Shorts", Shorts()},
        {"Bottom_Skirt", Skirt()},
        {"Bottom_Trousers", Trousers()},
        {"Shoes_Sneakers", Sneakers()},
        {"Shoes_Boots", Boots()},
        {"Cap_Straw", StrawHat()},
        {"Cap_Sprout", SproutCap()},
        {"Glasses_Round", Glasses(0xD9534F, Disc(0.108f))},
        {"Glasses_Star", Glasses(0xFF5FA2, Grown(Star(0.12f, 0.085f), 0.016f))},
        {"Watch_Lumenbell", Lumenbell()}};
    // Each hair style is built twice, the second time cut down to fit below a cap and with
    // `_Capped` after its name. The four styles add eight parts to the sixteen above.
    for (const auto& [name, style] : {std::pair{"Hair_Tousled", &Tousled},
                                      {"Hair_Pigtails", &Pigtails},
                                      {"Hair_Bob", &Bob},
                                      {"Hair_Spiky", &Spiky}}) {
        parts.push_back({name, style(Headroom::Free)});
        parts.push_back({std::string(name) + "_Capped", style(Headroom::UnderCap)});
    }
    return parts;
}
