// The two giants that wait at the ends of the sample's stages.

#include "Character.h"

namespace {

constexpr Vector3 Up = Vector3::Up();

/// An old oak in its autumn crown, up on its roots and out of temper.
Character Gnarloak() {
    // All measures are in sculpting units, and .size doubles them later for the mesh in SkinsOf
    // and for the joints in WriteFigure, so joints and shapes must be edited in the same units.
    // The outfit stays unset, which is what makes WriteActor treat the oak as a creature with a
    // face of its own.
    Character oak = {.name = "Gnarloak",
                     .manner = {.skill = Skill::Stomp, .liveliness = 0.5f, .pace = 1.6f, .swing = 0.75f},
                     .skeleton = {{Hips, {0, 0.34f, 0}},
                                  {Spine, {0, 0.42f, 0}},
                                  {Head, {0, 1.05f, 0}},
                                  {Crest, {0, 1.25f, 0}},
                                  {Arm, {0.33f, 0.86f, 0}},
                                  {Forearm, {0.62f, 0.7f, 0.02f}},
                                  {Leg, {0.19f, 0.32f, 0}}},
                     .face = {.center = {0, 0.78f},
                              .reach = 0.29f,
                              .eyes = Eyes::Glaring,
                              .iris = 0xFFDD55,
                              .eyeSize = 1.15f,
                              .mouth = Mouth::Jagged,
                              .mouthHeight = -0.36f,
                              .cheeks = Cheeks::Plain},
                     .size = 2};
    constexpr Rgb Bark = 0xA9784E;
    constexpr Rgb Furrow = 0x6E4730;
    constexpr Rgb Moss = 0x7DB84A;
    Sculpture& body = oak.body;
    // The trunk has to be the first piece, because SkinsOf lays the face patch on
    // body.FirstPiece(). Each Piece reference in this function is finished with before the next
    // piece is added, so nothing here depends on how Sculpture stores them.
    Piece& trunk = body.Add(Bark, Drum({0, 0.22f, 0}, 0.95f, 0.36f, 0.34f, 0.08f), Spine);
    trunk.MeltPair(Tube({{{0.18f, 1, 0}, 0.15f}, {{0.4f, 1.25f, 0}, 0.08f}}), Head, 0.08f);
    for (const float angle : {62.0f, 97.0f, 130.0f, 163.0f}) {
        // The distances 0.36, 0.355 and 0.345 shrink with height as the trunk narrows from 0.36 to
        // 0.34, which keeps the groove at the surface. The shifts of -6 and +4 degrees make it
        // waver.
        const Solid furrow = Tube({{Around(angle - 6) * 0.36f + Up * 0.3f, 0.012f},
                                   {Around(angle + 4) * 0.355f + Up * 0.6f, 0.028f},
                                   {Around(angle) * 0.345f + Up * 0.98f, 0.012f}});
        trunk.Paint(Furrow, furrow.BothSides());
    }
    trunk.Blush(0xE0B57E, Ball({0, 0.76f, 0.36f}, 0.2f), 0.25f);
    // The three puffs rise outwards and draw back in z, staying about 0.35 from the trunk's axis:
    // 0.07 and 0.34 give 0.347, 0.22 and 0.28 give 0.356. Moving one sideways alone would sink it
    // or lift it off the bark.
    body.AddPair(
        Moss,
        Puffs({{{0.07f, 0.885f, 0.34f}, 0.04f}, {{0.14f, 0.915f, 0.32f}, 0.052f}, {{0.22f, 0.945f, 0.28f}, 0.058f}}),
        Spine);
    body.Add(Moss,
             Puffs({{{0, 0.47f, 0.31f}, 0.11f},
                    {{0.13f, 0.5f, 0.29f}, 0.085f},
                    {{-0.13f, 0.5f, 0.29f}, 0.085f},
                    {{0.05f, 0.36f, 0.33f}, 0.075f},
                    {{-0.06f, 0.38f, 0.33f}, 0.07f},
                    {{0, 0.28f, 0.35f}, 0.045f}}),
             Spine);

    Piece& root = body.AddPair(Bark, Tube({{{0.18f, 0.34f, 0}, 0.16f}, {{0.25f, 0.13f, 0}, 0.13f}}), Leg);
    // Each toe ends at height 0.04 with radius 0.04, so it just touches the ground at 0, as the
    // leg does with 0.13 and 0.13.
    for (const float angle : {-5.0f, 50.0f, 115.0f})
        root.Melt(Tube({{{0.25f, 0.12f, 0}, 0.1f}, {Vector3{0.25f, 0.04f, 0} + Around(angle) * 0.26f, 0.04f}}), Leg,
                  0.04f);
    root.Blush(Furrow, Below(0.06f), 0.2f);

    Piece& arm = body.AddPair(Bark, Tube({{{0.32f, 0.86f, 0}, 0.11f}, {{0.62f, 0.7f, 0.02f}, 0.09f}}), Arm);
    // The forearm starts with the very point and radius that end the upper arm, which is also the
    // Forearm joint, so the limb bends where its two tubes meet.
    arm.Melt(Tube({{{0.62f, 0.7f, 0.02f}, 0.09f}, {{0.72f, 0.42f, 0.12f}, 0.165f}}), Forearm, 0.03f)
        .Melt(Tube({{{0.56f, 0.76f, 0}, 0.04f}, {{0.68f, 0.93f, 0}, 0.022f}}), Arm, 0.03f);
    for (const float angle : {-50.0f, 15.0f, 80.0f})
        arm.Melt(Ball(Vector3{0.73f, 0.31f, 0.13f} + Around(angle) * 0.11f, 0.075f), Forearm, 0.02f);
    arm.Blush(Furrow, Below(0.3f), 0.25f);
    // The leaf starts beside the end of the twig at {0.68, 0.93, 0} and shares its bone, Arm, so
    // the two stay together when the arm swings.
    body.AddPair(0xF2A03A, Leaf({0.67f, 0.91f, 0}, {0.84f, 1.05f, 0.03f}, 0.055f, Vector3::Forward()), Arm);

    std::vector<Knot> crown = {{{0, 1.42f, -0.04f}, 0.31f}};
    // Eight puffs, at 0 to 315 degrees; stopping short of 360 avoids a second one on top of the
    // first. Scale turns the circle into an oval, 0.46 wide and 0.33 deep.
    for (float angle = 0; angle < 360; angle += 45)
        crown.push_back(
            {Scale(Around(angle), {0.46f, 0, 0.33f}) + Vector3{0, 1.27f + 0.03f * Around(angle).z, -0.06f}, 0.21f});
    for (float angle = 36; angle < 360; angle += 72)
        crown.push_back({Scale(Around(angle), {0.3f, 0, 0.22f}) + Vector3{0, 1.49f, -0.05f}, 0.19f});
    // The lower ring reaches about 1.27 + 0.03 + 0.21 = 1.51, under the line at 1.55, so the
    // lighter colour falls on the upper ring and the middle puff.
    body.Add(0xE0582E, Puffs(crown), Crest).Blush(0xFFC247, Above(1.55f), 0.55f);
    // Added singly and not as pairs, so these grow on one side of the trunk. The paint starts at
    // the centre's height and covers the upper half of each.
    for (const Knot& shelf : {Knot{{-0.3f, 0.48f, 0.19f}, 0.1f}, Knot{{-0.33f, 0.39f, 0.12f}, 0.075f}})
        body.Add(0xFFE9C4, Egg(shelf.center, Vector3{1, 0.35f, 1} * shelf.radius), Spine)
            .Paint(0xE5484D, Above(shelf.center.y));
    return oak;
}

/// A whale that swims in the sky, and wears its own thunderstorm.
Character Rumblewhale() {
    // There is no Head joint here: AddDummies asks for one and gets the nearest that the skeleton
    // has. Fall::OnSide also tells Portrait to turn the whale further, by 32 degrees instead of
    // 14.
    Character whale = {.name = "Rumblewhale",
                       .manner = {.gait = Gait::Float,
                                  .strike = Strike::Spit,
                                  .skill = Skill::Cast,
                                  .fall = Fall::OnSide,
                                  .liveliness = 0.55f,
                                  .pace = 1.6f},
                       .skeleton = {{Hips, {0, 0.48f, 0}},
                                    {Spine, {0, 0.48f, 0.05f}},
                                    {Crest, {0, 0.88f, 0}},
                                    {Tail, {0, 0.45f, -0.35f}},
                                    {TailTip, {0, 0.62f, -0.82f}},
                                    {Arm, {0.46f, 0.36f, 0.14f}}},
                       .face = {.center = {0, 0.56f},
                                .reach = 0.43f,
                                .eyes = Eyes::Glaring,
                                .iris = 0xFFE95C,
                                .eyeSize = 0.9f,
                                .eyeSpacing = 0.56f,
                                .mouth = Mouth::Jagged,
                                .mouthHeight = -0.33f,
                                .cheeks = Cheeks::Plain},
                       .size = 2};
    constexpr Rgb Storm = 0x5878C8;
    constexpr Rgb Deep = 0x3C4F9E;
    constexpr Rgb Flash = 0xFFE14D;
    Sculpture& body = whale.body;
    // The plane leans, so its height is 0.4 + 0.2 * (z - 0.6): 0.4 at the front, where z is 0.6,
    // but 0.2 at z = -0.4. The pale underside thus thins out towards the tail.
    const Solid belly = Beyond({0, 0.4f, 0.6f}, {0, -1, 0.2f});
    // First piece again, for the face patch. The colours go on in order, so the belly must follow
    // the blush and the stripes must follow the belly; shrinking the belly by 0.09 ends the
    // stripes before its edge.
    body.Add(Storm, Block({0, 0.47f, 0.14f}, {0.52f, 0.44f, 0.54f}, 0.42f), Spine)
        .Melt(Tube({{{0, 0.45f, -0.2f}, 0.36f}, {{0, 0.44f, -0.6f}, 0.2f}, {{0, 0.6f, -0.82f}, 0.115f}}), Tail, 0.1f)
        .Melt(Tube({{{0, 0.6f, -0.82f}, 0.11f}, {{0, 0.82f, -0.92f}, 0.07f}}), TailTip, 0.03f)
        .Blush(Deep, Above(0.85f), 0.45f)
        .Paint(0xE6F1FF, belly)
        .Paint(0xBCD2F2, belly.Grown(-0.09f).Within(Stripes({}, {1, 0, 0}, 0.17f).Grown(-0.024f)));
    // The ball of the blush is centred on the leaf's end point, as for the fins below, so moving a
    // tip means changing both places.
    body.AddPair(Deep, Leaf({0, 0.78f, -0.9f}, {0.46f, 1.06f, -1}, 0.15f, {0, 0.3f, 1}), TailTip)
        .Blush(0x8FD8FF, Ball({0.46f, 1.06f, -1}, 0.12f), 0.3f);
    body.AddPair(Deep, Leaf({0.4f, 0.38f, 0.16f}, {0.94f, 0.2f, 0.04f}, 0.15f, {0.2f, 1, 0.7f}, 0.03f), Arm)
        .Blush(0x8FD8FF, Ball({0.94f, 0.2f, 0.04f}, 0.12f), 0.3f);
    body.Add(Flash, Bolt(0.58f).Turned(Vector3{24, 0, 0}).Moved({0, 0.82f, 0.44f}), Spine);

    std::vector<Knot> cloud = {{{0, 1.04f, -0.04f}, 0.25f}};
    // Seven puffs, at 50 to 308 degrees, which leaves a wider gap than the steps of 43. The sine
    // keeps each radius between 0.14 and 0.20.
    for (float angle = 50; angle < 320; angle += 43)
        cloud.push_back({Around(angle) * 0.36f + Vector3{0, 0.88f, 0.02f}, 0.17f + 0.03f * std::sin(angle)});
    cloud.push_back({{0.22f, 1.06f, 0.06f}, 0.16f});
    cloud.push_back({{-0.24f, 1.04f, 0.03f}, 0.17f});
    body.Add(0x9D9BC8, Puffs(cloud), Crest).Blush(0xFBFAFF, Above(0.98f), 0.35f);
    // Bound to Crest like the cloud, so these bolts move with it, while the large one above is
    // bound to Spine and moves with the body.
    body.AddPair(Flash, Bolt(0.3f).Turned(Vector3{0, 0, -62}).Moved({0.46f, 0.92f, 0.06f}), Crest);
    return whale;
}

} // namespace

// Builds both giants anew on each call. CastOf keeps this order.
std::vector<Character> Bosses() {
    return {Gnarloak(), Rumblewhale()};
}
