// The twelve creatures that are on medals. Each stands on the ground around the origin; flyers rise in their clips.

#include "Character.h"

namespace {

constexpr Vector3 Up = Vector3::Up();
constexpr Vector3 Front = Vector3::Forward();
// Shared by the cub's face and belly and the ram's snout. Colours that belong to one creature are
// declared inside its function.
constexpr Rgb Cream = 0xFFF3D6;

/// A stubby leg with a round foot.
Solid Paw(float apart, float hipHeight, float radius) {
    // The foot's centre is as high as its half-height, 0.75 of the radius, so its sole touches y =
    // 0 whatever the radius. For a radius of 0.09 both are 0.0675. The leg ends inside the foot, a
    // little above the ground, and the fixed blend of 0.04 hides the joint. The foot is longer in
    // z and set forward by half a radius, so the toes show in front.
    return Tube({{{apart, hipHeight, 0}, radius}, {{apart + 0.01f, radius, 0}, radius * 0.9f}})
        .With(Egg({apart + 0.02f, radius * 0.75f, radius * 0.5f}, Vector3{1.1f, 0.75f, 1.45f} * radius), 0.04f);
}

/// A tube that winds inward around the x axis, starting upward from the front and drifting to the right.
Solid Coil(const Vector3& center, float radius, float turns, float thickness, float endThickness, float drift) {
    std::vector<Knot> knots;
    // Seven steps for each turn, rounded to a whole number: 1.35 turns give 9.45, so 9 steps and
    // 10 knots. It must come to at least one step, because the share below divides by it.
    const float steps = std::round(turns * 7);
    for (float step = 0; step <= steps; ++step) {
        // Runs from 0 to exactly 1, as both numbers are whole, so the last knot gets the full
        // drift and the end thickness.
        const float share = step / steps;
        const float angle = share * turns * 2 * engine::Pi;
        // The spiral closes in to a fifth of its radius and not to zero, which leaves an eye in
        // the middle. At angle 0 the knot lies straight ahead in z, and the sine then lifts it.
        const float reach = radius * (1 - 0.8f * share);
        knots.push_back({center + Vector3{drift * share, std::sin(angle) * reach, std::cos(angle) * reach},
                         engine::Lerp(thickness, endThickness, share)});
    }
    return Tube(knots);
}

/// A tongue of fire that starts along `way` and licks upward.
Solid Flame(const Vector3& root, const Vector3& way, float radius) {
    // `way` is not a direction of length one: its length is the length of the flame, and the
    // upward lick is a share of it, so long and short flames bend alike. With `way` {0, 0, -0.22}
    // the tip ends 0.202 behind the root and 0.079 above it, although `way` itself does not rise
    // at all.
    const float length = Length(way);
    return Tube({{root, radius * 0.8f},
                 {root + way * 0.4f, radius},
                 {root + way * 0.78f + Up * (length * 0.1f), radius * 0.52f},
                 {root + way * 0.92f + Up * (length * 0.36f), 0.014f}});
}

/// A lion cub with a mane of fire.
Character Embercub() {
    // The manner is left out, so the cub walks, swipes, whirls and falls on its back. Arm, leg and
    // ear are given for the side with positive x; the skeleton adds the other side. Members have
    // to be named in the order in which Character declares them.
    Character cub = {.name = "Embercub",
                     .skeleton = {{Hips, {0, 0.26f, 0}},
                                  {Spine, {0, 0.34f, 0}},
                                  {Head, {0, 0.55f, 0}},
                                  {Crest, {0, 1.05f, -0.05f}},
                                  {Tail, {0, 0.22f, -0.17f}},
                                  {TailTip, {0.12f, 0.28f, -0.42f}},
                                  {Arm, {0.19f, 0.46f, 0.02f}},
                                  {Leg, {0.12f, 0.22f, 0}},
                                  {Ear, {0.26f, 1, 0.08f}}},
                     .face = {.center = {0, 0.78f},
                              .reach = 0.31f,
                              .eyes = Eyes::Bold,
                              .iris = 0xD9621E,
                              .mouth = Mouth::Muzzle,
                              .mouthHeight = -0.36f}};
    constexpr Rgb Fur = 0xFFB347;
    constexpr Rgb Paws = 0xE8642C;
    // A reference, so that the pieces end up in the character that is returned and not in a copy
    // of its body.
    Sculpture& body = cub.body;
    // The head has to be the first piece, because the face goes on that one. The cheeks and the
    // snout are melted into it rather than added as pieces, so the face finds one continuous
    // surface. The cream patch is a flat outline in x and y: a wide oval for the muzzle, run
    // together with a lower one for the chin.
    body.Add(Fur, Egg({0, 0.8f, 0.03f}, {0.37f, 0.31f, 0.32f}), Head)
        .MeltPair(Egg({0.17f, 0.7f, 0.09f}, {0.21f, 0.16f, 0.2f}), Head)
        .Melt(Egg({0, 0.69f, 0.28f}, {0.13f, 0.09f, 0.09f}), Head)
        .Paint(Cream, Stencil(Melted(Ellipse({0.15f, 0.11f}, {0, 0.66f}), Ellipse({0.3f, 0.1f}, {0, 0.55f}), 0.08f)));
    // The paint ball is centred at z = 0.17, just before the ear's front at 0.16, and reaches back
    // to 0.095. It colours the inside of the ear and leaves the back in fur.
    body.AddPair(Fur, Egg({0.29f, 1.06f, 0.1f}, {0.115f, 0.115f, 0.06f}), Ear)
        .Paint(Paws, Ball({0.29f, 1.06f, 0.17f}, 0.075f));

    // The reference is used up before the next piece is added to the body, so nothing here depends
    // on how the sculpture stores its pieces. Keep it that way when adding flames.
    Piece& mane = body.Add(0xF0482B, Egg({0, 0.8f, -0.12f}, {0.42f, 0.37f, 0.27f}), Head);
    mane.Melt(Flame({0, 1.02f, -0.06f}, {0.03f, 0.36f, -0.03f}, 0.15f), Crest, 0.04f);
    // Each flame starts 0.85 of its own way out from the middle of the mane, which is still inside
    // the mane's egg, so no flame hangs loose. The second one, for example, starts at {0.289,
    // 0.885, -0.134}. Only the first element names its type; the list takes it from there.
    for (const Vector3 way :
         {Vector3{0.2f, 0.27f, -0.08f}, {0.34f, 0.1f, -0.04f}, {0.36f, -0.08f, -0.02f}, {0.25f, -0.22f, 0}})
        mane.MeltPair(Flame(Vector3{0, 0.8f, -0.1f} + way * 0.85f, way, 0.125f), Head, 0.03f);
    // Two more flames close the back, on the middle line, so they are melted singly. Above(-1)
    // takes in the whole cub, as it stands on y = 0; without the ball, what remains is everything
    // further than 0.6 from the middle of the mane. That is how the yellow reaches the tips alone:
    // the top flame ends about 0.66 away.
    mane.Melt(Flame({0, 0.92f, -0.24f}, {0, 0.16f, -0.2f}, 0.14f), Head, 0.03f)
        .Melt(Flame({0, 0.68f, -0.22f}, {0, 0, -0.22f}, 0.12f), Head, 0.03f)
        .Blush(0xFFD84A, Above(-1).Without(Ball({0, 0.82f, -0.08f}, 0.6f)), 0.22f);

    // Belly, chest and legs are one piece that follows three bones, so the skin stays closed when
    // the legs swing. The belly ends at y = 0.1, which keeps the paint below 0.085 on the feet.
    body.Add(Fur, Egg({0, 0.29f, 0}, {0.23f, 0.19f, 0.2f}), Hips)
        .Melt(Egg({0, 0.43f, 0}, {0.18f, 0.17f, 0.16f}), Spine)
        .MeltPair(Paw(0.12f, 0.2f, 0.09f), Leg, 0.04f)
        .Paint(Cream, Stencil(Ellipse({0.13f, 0.15f}, {0, 0.33f})))
        .Paint(Paws, Below(0.085f));
    // The paint ball lies a little beyond the end of the arm and is wider than it, so the whole
    // round end becomes a paw while the upper arm stays in fur.
    body.AddPair(Fur, Tube({{{0.18f, 0.46f, 0.02f}, 0.06f}, {{0.34f, 0.32f, 0.08f}, 0.078f}}), Arm)
        .Paint(Paws, Ball({0.38f, 0.28f, 0.1f}, 0.105f));
    body.Add(Fur,
             Tube({{{0, 0.22f, -0.15f}, 0.045f}, {{0.06f, 0.2f, -0.33f}, 0.036f}, {{0.17f, 0.3f, -0.46f}, 0.034f}}),
             Tail);
    // The flame starts within the last knot of the tail, close to the TailTip joint, so it can
    // flicker on its own bone without coming off. The blush begins at y = 0.48, above the flame's
    // root at 0.3.
    body.Add(0xF0482B, Flame({0.16f, 0.3f, -0.45f}, {0.09f, 0.2f, -0.06f}, 0.085f), TailTip)
        .Blush(0xFFD84A, Above(0.48f), 0.2f);
    return cub;
}

/// A drop of water in a lifebuoy.
Character Tideling() {
    // There are no legs, head or forearms in this skeleton. Whoever asks for such a bone through
    // Nearest gets the closest one above it that does exist.
    Character drop = {
        .name = "Tideling",
        .manner = {.gait = Gait::Hop, .strike = Strike::Spit, .skill = Skill::Cast, .liveliness = 1.2f},
        .skeleton = {{Hips, {0, 0.25f, 0}},
                     {Spine, {0, 0.3f, 0}},
                     {Crest, {0, 0.85f, 0}},
                     {CrestTip, {0, 1.08f, 0}},
                     {Tail, {0, 0.16f, -0.3f}},
                     {Arm, {0.33f, 0.44f, 0.08f}},
                     {Ear, {0.32f, 0.66f, 0}}},
        .face = {.center = {0, 0.57f}, .reach = 0.29f, .iris = 0x2F7FE0, .eyeSize = 1.08f, .mouthHeight = -0.24f}};
    constexpr Rgb Water = 0x62C6F5;
    constexpr Rgb Deep = 0x3F8FE8;
    Sculpture& body = drop.body;
    // One skin over four bones, from the hips to the tip of the curl. The tube on Crest ends at
    // {0, 1.04, -0.01} and the one on CrestTip begins at that same point with nearly the same
    // radius, so the curl can flop over without a step. The wide blends of 0.1 and 0.14 make a
    // drop out of separate balls. The gleam on the forehead is a short line with a dot above it.
    body.Add(Water, Egg({0, 0.5f, 0}, {0.39f, 0.38f, 0.36f}), Spine)
        .Melt(Egg({0, 0.2f, 0}, {0.3f, 0.2f, 0.28f}), Hips, 0.1f)
        .Melt(Tube({{{0, 0.72f, 0}, 0.22f}, {{0, 1.04f, -0.01f}, 0.085f}}), Crest, 0.14f)
        .Melt(Tube({{{0, 1.04f, -0.01f}, 0.08f},
                    {{-0.05f, 1.19f, -0.02f}, 0.055f},
                    {{-0.17f, 1.25f, -0.02f}, 0.04f},
                    {{-0.24f, 1.17f, -0.02f}, 0.025f}}),
              CrestTip, 0.03f)
        .Blush(0xC4F3FF, Above(1.05f), 0.55f)
        .Blush(Deep, Below(0.15f), 0.3f)
        .Paint(0xF2FDFF, Stencil(Both(Line({0.17f, 0.8f}, {0.115f, 0.89f}, 0.055f), Disc(0.022f, {0.085f, 0.955f}))));
    // Both fins on a side grow from one root near the Ear joint and differ in their tips. The
    // blush is centred on the tip, so it follows when a tip is changed.
    for (const Vector3 tip : {Vector3{0.56f, 0.88f, -0.05f}, {0.63f, 0.72f, -0.05f}})
        body.AddPair(Deep, Leaf({0.28f, 0.63f, 0}, tip, 0.075f, Front), Ear).Blush(0xB4EEFF, Ball(tip, 0.12f), 0.2f);
    body.AddPair(Water, Tube({{{0.32f, 0.45f, 0.08f}, 0.06f}, {{0.46f, 0.4f, 0.17f}, 0.06f}}), Arm);
    // The flukes start 0.036 from the middle of the tail's last knot, which has a radius of 0.04,
    // so they are rooted inside it.
    body.Add(Deep, Tube({{{0, 0.14f, -0.2f}, 0.11f}, {{0, 0.09f, -0.45f}, 0.07f}, {{0, 0.2f, -0.62f}, 0.04f}}), Tail)
        .MeltPair(Leaf({0, 0.17f, -0.6f}, {0.2f, 0.38f, -0.7f}, 0.08f, Front), Tail, 0.02f)
        .Blush(0xB4EEFF, Above(0.34f), 0.2f);
    // A shape is a function of a point that is negative inside. This one is negative near both
    // diagonals, where |x| and |y| are almost equal, which gives four bands. At {0.3, 0.3} it
    // yields -0.095, inside; at {0.39, 0} it yields 0.178, outside. The factor 0.7 stands near one
    // over the root of two, and turns the difference into a true distance from the diagonal.
    const Shape quarters = [](Vector2 point) {
        return std::abs(std::abs(point.x) - std::abs(point.y)) * 0.7f - 0.095f;
    };
    // The ring lies flat around the belly, so the pattern, which is drawn in x and y, has to be
    // laid down by a quarter turn about x. Without it the bands would be projected from the front.
    body.Add(0xFFFBF2, Hoop({0, 0.25f, 0}, 0.39f, 0.105f), Hips)
        .Paint(0xFF6B6B, Stencil(quarters).Turned(Vector3{-90, 0, 0}));
    return drop;
}

/// A ram whose fleece is a flowering cushion of moss.
Character Mosshorn() {
    // It stands on four legs: Arm holds the front pair, at z = 0.16, and Leg the hind pair, at z =
    // -0.4. The body is long in z, which goes with falling on its side.
    Character ram = {.name = "Mosshorn",
                     .manner = {.gait = Gait::Trot,
                                .strike = Strike::Butt,
                                .skill = Skill::Stomp,
                                .fall = Fall::OnSide,
                                .liveliness = 0.75f,
                                .pace = 1.15f},
                     .skeleton = {{Hips, {0, 0.55f, -0.2f}},
                                  {Spine, {0, 0.55f, -0.05f}},
                                  {Head, {0, 0.66f, 0.3f}},
                                  {Crest, {0, 0.98f, 0.42f}},
                                  {Tail, {0, 0.62f, -0.65f}},
                                  {Arm, {0.24f, 0.4f, 0.16f}},
                                  {Leg, {0.25f, 0.4f, -0.4f}}},
                     .face = {.center = {0, 0.69f},
                              .reach = 0.27f,
                              .iris = 0x5C9A3A,
                              .eyeSize = 0.92f,
                              .eyeSpacing = 0.52f,
                              .mouth = Mouth::Muzzle,
                              .mouthHeight = -0.48f}};
    constexpr Rgb Hide = 0xE3B581;
    constexpr Rgb Moss = 0x6DB648;
    constexpr Rgb Fresh = 0xB2DD5E;
    Sculpture& body = ram.body;
    // The head comes first for the face. The painted egg is bigger than the snout and set further
    // forward and down, so the cream covers its front and leaves a border of hide behind.
    body.Add(Hide, Egg({0, 0.72f, 0.48f}, {0.31f, 0.28f, 0.27f}), Head)
        .Melt(Egg({0, 0.58f, 0.64f}, {0.19f, 0.13f, 0.15f}), Head, 0.09f)
        .Paint(Cream, Egg({0, 0.53f, 0.72f}, {0.2f, 0.13f, 0.2f}));
    // Both turns use the coil's own centre as pivot, so the horn changes its direction but not its
    // place; the last move then sets it against the head. The order matters: first it rolls about
    // x, which shifts where the winding starts, then it swings outward about y. The drift of 0.28
    // carries the tip sideways, where the pale blush from x = 0.56 catches it.
    body.AddPair(0xB57F50,
                 Coil({0.26f, 0.8f, 0.33f}, 0.23f, 1.35f, 0.105f, 0.04f, 0.28f)
                     .Turned(Vector3{-48, 0, 0}, {0.26f, 0.8f, 0.33f})
                     .Turned(Vector3{0, -32, 0}, {0.26f, 0.8f, 0.33f})
                     .Moved({0.07f, 0, -0.06f}),
                 Head)
        .Blush(0xF7E3B5, Beyond({0.56f, 0, 0}, {1, 0, 0}), 0.25f);
    body.Add(Fresh, Puffs({{{0, 1, 0.52f}, 0.12f}, {{0.12f, 0.96f, 0.55f}, 0.085f}, {{-0.12f, 0.96f, 0.55f}, 0.09f}}),
             Crest);

    // This egg is the core that fills the fleece. The balls that follow stand in its surface and
    // make it lumpy.
    Piece& fleece = body.Add(Moss, Egg({0, 0.64f, -0.17f}, {0.42f, 0.37f, 0.5f}), Hips);
    // Four balls on each side, at 22, 67, 112 and 157 degrees from the front. Starting at 22 keeps
    // them off the middle line, where a ball and its twin would fall together. The first two
    // follow the spine and the others the hips, so the fleece bends between front and back. The
    // ring is stretched in z like the egg that it surrounds.
    for (float angle = 22; angle < 180; angle += 45) {
        const Vector3 out = Scale(Around(angle), {0.33f, 0, 0.4f});
        fleece.MeltPair(Ball(Vector3{0, 0.46f, -0.17f} + out, 0.21f), angle < 90 ? Spine : Hips, 0.03f);
    }
    // The upper ring goes all the way round with single balls, since it has one at 0 and one at
    // 180 degrees, on the middle line. One more ball closes the top.
    for (float angle = 0; angle < 360; angle += 60)
        fleece.Melt(Ball(Vector3{0, 0.84f, -0.2f} + Scale(Around(angle), {0.26f, 0, 0.29f}), 0.2f), Hips, 0.03f);
    fleece.Melt(Ball({0, 1, -0.2f}, 0.21f), Hips, 0.03f).Blush(Fresh, Above(1), 0.55f);
    // The flowers are pieces of their own, so they need the bone of the fleece beneath them, the
    // hips, to stay on it. Their centres are given by hand: when the fleece changes its size, they
    // have to be moved along.
    AddFlower(body, {0.13f, 1.19f, -0.12f}, {0.5f, 1, 0.5f}, 0.11f, 0xFFFFFF, Hips);
    AddFlower(body, {-0.36f, 0.99f, -0.08f}, {-0.8f, 1, 0.3f}, 0.1f, 0xFF9CB8, Hips);
    AddFlower(body, {0.38f, 0.93f, -0.44f}, {1, 0.8f, -0.4f}, 0.1f, 0xFF9CB8, Hips);
    body.Add(Fresh, Ball({0, 0.68f, -0.75f}, 0.11f), Tail);
    // Each leg stands on y = 0 straight below its joint, with the same x and z as in the skeleton.
    // It is 0.46 tall, and the core of the fleece begins at 0.27, so the top stays hidden when the
    // leg swings.
    for (const auto& [bone, place] : {std::pair{Arm, Vector3{0.24f, 0, 0.16f}}, {Leg, {0.25f, 0, -0.4f}}})
        body.AddPair(Hide, Drum(place, 0.46f, 0.115f, 0.135f, 0.04f), bone).Paint(0x6B4630, Below(0.09f));
    return ram;
}

/// A star that has gone to magic school.
Character Lumipip() {
    // Float keeps it in the air, and the small swing holds the arms and legs nearly still, which
    // are points of a star here. There is no head bone: the face sits on the Spine.
    Character star = {
        .name = "Lumipip",
        .manner = {.gait = Gait::Float, .strike = Strike::Throw, .skill = Skill::Cast, .swing = 0.4f},
        .skeleton = {{Hips, {0, 0.42f, 0}},
                     {Spine, {0, 0.44f, 0}},
                     {Crest, {0, 0.82f, 0}},
                     {CrestTip, {0, 1.06f, 0}},
                     {Tail, {0, 0.62f, -0.18f}},
                     {Arm, {0.24f, 0.54f, 0}},
                     {Leg, {0.14f, 0.28f, 0}}},
        .face = {.center = {0, 0.46f}, .reach = 0.25f, .iris = 0x8A5BE0, .eyeSize = 1.12f, .mouthHeight = -0.28f}};
    constexpr Rgb Robe = 0x7A5BD6;
    constexpr Rgb Gold = 0xFFD84F;
    Sculpture& body = star.body;
    // Five points around a flat egg: the upper one stays with the spine, the others with arms and
    // legs. All are melted into one piece, so it still reads as a star in motion. The orange takes
    // what lies further than 0.5 from the middle, the points; the pale ball before the belly makes
    // the middle glow.
    body.Add(Gold, Egg({0, 0.46f, 0}, {0.32f, 0.31f, 0.22f}), Spine)
        .Melt(Tube({{{0, 0.6f, 0}, 0.17f}, {{0, 0.88f, 0}, 0.07f}}), Spine, 0.05f)
        .MeltPair(Tube({{{0.22f, 0.53f, 0}, 0.16f}, {{0.53f, 0.58f, 0}, 0.045f}}), Arm, 0.05f)
        .MeltPair(Tube({{{0.13f, 0.3f, 0}, 0.16f}, {{0.31f, 0.045f, 0}, 0.045f}}), Leg, 0.05f)
        .Blush(0xFFA53A, Above(-1).Without(Ball({0, 0.46f, 0}, 0.5f)), 0.25f)
        .Blush(0xFFF2A6, Ball({0, 0.46f, 0.2f}, 0.17f), 0.25f);

    // Brim, crown and ribbon are built upright and then get this same turn about this same pivot,
    // so they stay fitted to each other. The bent tip and the star on it are given in their final
    // places and are not turned. A change of tilt means moving those by hand.
    const Vector3 tilt = {-10, 0, -9};
    const Vector3 brim = {0, 0.77f, 0};
    // The hat hangs on three bones in a row: the brim stays on the body, the crown follows Crest
    // and the tip CrestTip. The ribbon is a disc of radius 0.3, wider than the crown's 0.21, so it
    // colours a band all round. It starts 0.055 above the middle of the brim, whose half-thickness
    // is 0.04, and so leaves the brim alone.
    body.Add(Robe, Egg(brim, {0.35f, 0.04f, 0.32f}).Turned(tilt, brim), Spine)
        .Melt(Drum(brim, 0.28f, 0.21f, 0.11f, 0.02f).Turned(tilt, brim), Crest, 0.03f)
        .Melt(Tube({{{0.04f, 1.01f, -0.04f}, 0.115f},
                    {{0.09f, 1.17f, -0.07f}, 0.07f},
                    {{0.22f, 1.24f, -0.08f}, 0.042f},
                    {{0.32f, 1.17f, -0.08f}, 0.02f}}),
              CrestTip, 0.03f)
        .Paint(0xFF8FB8, Drum(brim + Up * 0.055f, 0.07f, 0.3f, 0.3f, 0).Turned(tilt, brim));
    // The star hangs at the end of the bent tip and shares its bone. With the rounding its outline
    // reaches 0.082 from its middle, within the 0.1 that is handed to Cushion.
    body.Add(0xFFF6C2, Cushion(Grown(Star(0.07f, 0.034f), 0.012f), 0.1f, 0.03f, 0.035f).Moved({0.35f, 1.1f, -0.08f}),
             CrestTip);
    // A thin shell is left when a second egg, set further forward, is taken out of the first. At
    // the back the outer egg ends at z = -0.37 and the inner one at -0.29, so the cloth is about
    // 0.08 thick there. In front the inner egg reaches further than the outer one, which opens the
    // cape.
    const Solid cape =
        Egg({0, 0.22f, -0.17f}, {0.4f, 0.52f, 0.2f}).Without(Egg({0, 0.17f, -0.05f}, {0.42f, 0.5f, 0.24f}), 0.03f);
    // The cut at 0.14 gives a level hem, and the paint below 0.2 a border of 0.06. The cape hangs
    // on the Tail bone, as there is no tail.
    body.Add(Robe, cape.Within(Above(0.14f), 0.03f), Tail).Paint(0xFF8FB8, Below(0.2f));
    return star;
}

/// A shy toadstool that carries its young on its cap.
Character Capling() {
    // Crest does not lie on the middle line here: it stands at x = 0.24, at the foot of the larger
    // young toadstool, so both young ones sway from there.
    Character toadstool = {.name = "Capling",
                           .manner = {.strike = Strike::Butt, .skill = Skill::Whirl, .pace = 0.9f},
                           .skeleton = {{Hips, {0, 0.2f, 0}},
                                        {Spine, {0, 0.24f, 0}},
                                        {Head, {0, 0.66f, 0}},
                                        {Crest, {0.24f, 1.02f, 0}},
                                        {Arm, {0.23f, 0.33f, 0.03f}},
                                        {Leg, {0.12f, 0.15f, 0}}},
                           .face = {.center = {0, 0.43f},
                                    .reach = 0.225f,
                                    .eyes = Eyes::Lashes,
                                    .iris = 0xB0479A,
                                    .eyeSize = 1.05f,
                                    .mouthHeight = -0.28f,
                                    .cheeks = Cheeks::Freckled}};
    constexpr Rgb Stalk = 0xFFF1DC;
    constexpr Rgb Cap = 0xD9509A;
    constexpr Rgb Spots = 0xE4F78A;
    Sculpture& body = toadstool.body;
    // The face belongs on the stalk, so that is the first piece, although the skeleton has a head.
    // The Head bone carries the cap alone.
    body.Add(Stalk, Tube({{{0, 0.35f, 0}, 0.27f}, {{0, 0.66f, 0}, 0.22f}}), Spine).Blush(0xE9C7D8, Below(0.12f), 0.2f);
    body.AddPair(Stalk, Tube({{{0.22f, 0.33f, 0.03f}, 0.05f}, {{0.37f, 0.24f, 0.08f}, 0.055f}}), Arm);
    body.AddPair(0x9A4C9E, Paw(0.12f, 0.14f, 0.072f), Leg);

    // The cap and everything painted on it are built upright and then turned by this tilt about
    // the neck. A new layer needs the same turn, or it slides off its place.
    const Vector3 tilt = {-14, 0, 5};
    const Vector3 neck = {0, 0.66f, 0};
    // A flat egg with a dome on it, cut level at 0.67 for the underside. The cut has to come
    // before the bumps: those hang down to 0.72 - 0.095 = 0.625 and would lose their lower edge.
    Solid cap = Egg({0, 0.72f, 0}, {0.55f, 0.25f, 0.52f})
                    .With(Egg({0, 0.88f, 0}, {0.3f, 0.25f, 0.3f}), 0.16f)
                    .Within(Above(0.67f), 0.06f);
    Solid spots = Ball({-0.05f, 1.13f, 0.08f}, 0.1f);
    // Ten bumps along the rim, the first at 18 degrees, so that a gap and not a bump points to the
    // front before the tilt.
    for (float angle = 0; angle < 360; angle += 36)
        cap = cap.With(Ball(Around(angle + 18) * 0.47f + Up * 0.72f, 0.095f), 0.07f);
    // Five big spots at 14 degrees and on, five small ones lower down at 50 and on. The difference
    // of 36 is half the step of 72, so each small spot lies midway between two big ones.
    for (float angle = 0; angle < 360; angle += 72)
        spots = spots.With(Ball(Around(angle + 14) * 0.35f + Up * 0.94f, 0.1f))
                    .With(Ball(Around(angle + 50) * 0.5f + Up * 0.81f, 0.06f));
    // The pale disc reaches from y = 0.5 to 0.7 and so takes in the underside at 0.67. Its radius
    // of 0.42 is less than the cap's, which leaves the rim in the cap's colour.
    body.Add(Cap, cap.Turned(tilt, neck), Head)
        .Blush(0x9450C8, Above(1.05f), 0.45f)
        .Paint(Spots, spots.Turned(tilt, neck))
        .Paint(0xF8D5DC, Drum({0, 0.5f, 0}, 0.2f, 0.42f, 0.42f, 0).Turned(tilt, neck));
    // Knot serves here as a plain pair of place and size. The stem starts lower and nearer to the
    // middle than the top, at {0.24, 0.98, -0.02} for the first one, inside the big cap. Each
    // small cap is the upper half of a ball, cut through its middle and then tipped about the same
    // point, so it stays on its stem.
    for (const auto& [top, radius] : {Knot{{0.33f, 1.2f, -0.02f}, 0.115f}, Knot{{0.45f, 1.06f, 0.04f}, 0.075f}}) {
        body.Add(Stalk, Tube({{{top.x - 0.09f, top.y - 0.22f, top.z}, radius * 0.4f}, {top, radius * 0.33f}}), Crest);
        body.Add(0xFF8FB8, Ball(top, radius).Within(Above(top.y), 0.03f).Turned(Vector3{0, 0, -22}, top), Crest);
    }
    return toadstool;
}

/// A seedling with its first two leaves, and a fern's curl for a tail.
Character Fernling() {
    Character sprout = {.name = "Fernling",
                        .manner = {.strike = Strike::Butt, .liveliness = 1.15f, .pace = 0.9f},
                        .skeleton = {{Hips, {0, 0.25f, 0}},
                                     {Spine, {0, 0.28f, 0}},
                                     {Crest, {0, 0.86f, 0}},
                                     {CrestTip, {0, 1.06f, 0}},
                                     {Tail, {0, 0.26f, -0.33f}},
                                     {Arm, {0.37f, 0.42f, 0.06f}},
                                     {Leg, {0.17f, 0.18f, 0}}},
                        .face = {.center = {0, 0.54f}, .reach = 0.32f, .iris = 0x4C9A34, .mouthHeight = -0.2f}};
    constexpr Rgb Skin = 0xAEDD62;
    constexpr Rgb Green = 0x4FAE4A;
    Sculpture& body = sprout.body;
    // The body is head and trunk in one, so the face needs no head bone. The green star is drawn
    // upright, laid flat by a quarter turn about x and lifted to y = 0.95, where it wraps the foot
    // of the sprout like sepals.
    body.Add(Skin, Egg({0, 0.47f, 0}, {0.44f, 0.38f, 0.39f}), Spine)
        .Melt(Tube({{{0, 0.74f, 0}, 0.12f}, {{0, 0.92f, 0}, 0.042f}, {{0.01f, 1.07f, 0}, 0.036f}}), Crest, 0.1f)
        .Paint(0xF7FBD2, Stencil(Ellipse({0.25f, 0.17f}, {0, 0.2f})))
        .Paint(
            Green,
            Cushion(Grown(Star(0.25f, 0.12f), 0.035f), 1, 0.3f, 0.01f).Turned(Vector3{90, 0, 0}).Moved({0, 0.95f, 0}));
    // Two leaves of different size, not a mirrored pair. Both grow from the upper end of the
    // sprout and follow CrestTip. The sideways part of `facing` is opposite to the tip's x, so
    // each leaf turns its face towards the middle: the tip at 0.58 gives -0.29. The vein runs
    // along four fifths of the leaf, to {0.464, 1.248} on the first, before it is shifted.
    for (const auto& [tip, width] : {Knot{{0.58f, 1.3f, 0}, 0.17f}, Knot{{-0.48f, 1.33f, 0}, 0.145f}}) {
        const Vector3 stalk = {0, 1.04f, 0};
        const Vector3 facing = {-tip.x * 0.5f, 0.6f, 0.8f};
        body.Add(Green, Leaf(stalk, tip, width, facing, 0.04f), CrestTip)
            .Blush(0x93D655, Ball(tip, 0.2f), 0.4f)
            .Paint(0xCDEE8E, Stencil(Line(stalk.XY(), Lerp(stalk, tip, 0.8f).XY(), 0.024f)).Moved({0, 0.035f, -0.2f}));
    }
    body.AddPair(Skin, Tube({{{0.36f, 0.42f, 0.06f}, 0.065f}, {{0.51f, 0.32f, 0.12f}, 0.065f}}), Arm);
    body.AddPair(Green, Paw(0.17f, 0.17f, 0.095f), Leg);
    // With no drift the curl stays in one plane. Half a turn about z leaves its start in front,
    // towards the body, but makes it wind downward first instead of upward. Then it leans by 20
    // degrees. Both turns keep the centre in place, so the start remains near the Tail joint.
    body.Add(Green,
             Coil({0, 0.42f, -0.6f}, 0.2f, 1.4f, 0.05f, 0.04f, 0)
                 .Turned(Vector3{0, 0, 180}, {0, 0.42f, -0.6f})
                 .Turned(Vector3{20, 0, 0}, {0, 0.42f, -0.6f})
                 .Moved({0, 0, 0.03f}),
             Tail);
    return sprout;
}

/// An acorn knight, with its cup for a helmet, a thorn for a sword and a leaf for a shield.
Character Acornet() {
    // The sword hangs on Forearm, and `holdsSomething` keeps it upright while the arm moves. The
    // skeleton mirrors the forearm as well, but the shield is fixed to the left upper arm.
    Character knight = {.name = "Acornet",
                        .manner = {.liveliness = 0.9f, .holdsSomething = true},
                        .skeleton = {{Hips, {0, 0.32f, 0}},
                                     {Spine, {0, 0.36f, 0}},
                                     {Crest, {0, 1.08f, 0}},
                                     {CrestTip, {0, 1.3f, -0.12f}},
                                     {Tail, {0, 0.5f, -0.28f}},
                                     {Arm, {0.29f, 0.48f, 0.04f}},
                                     {Forearm, {0.46f, 0.4f, 0.15f}},
                                     {Leg, {0.13f, 0.28f, 0}}},
                        .face = {.center = {0, 0.6f},
                                 .reach = 0.27f,
                                 .eyes = Eyes::Bold,
                                 .iris = 0x3E7BC8,
                                 .eyeSize = 0.95f,
                                 .mouthHeight = -0.28f}};
    constexpr Rgb Nut = 0xE9A85A;
    constexpr Rgb Bark = 0x8A5836;
    constexpr Rgb Red = 0xE5484D;
    Sculpture& body = knight.body;
    // The nut narrows to a point at the bottom, which hangs free between the legs. The belt is the
    // slab between y = 0.33 and 0.39, and the buckle sits at 0.36, its middle; these three heights
    // belong together.
    body.Add(Nut, Egg({0, 0.62f, 0}, {0.34f, 0.4f, 0.32f}), Spine)
        .Melt(Tube({{{0, 0.4f, 0}, 0.2f}, {{0, 0.17f, 0}, 0.03f}}), Spine, 0.1f)
        .Blush(0xFBDCA0, Ball({0, 0.6f, 0.32f}, 0.22f), 0.25f)
        .Paint(Bark, Above(0.33f).Within(Below(0.39f)))
        .Paint(0xFFD84F, Stencil(Box({0.05f, 0.045f}, 0.015f, {0, 0.36f})));

    // The cup is put together upright and turned as a whole about the rim. The plume is given
    // where it ends up after that turn.
    const Vector3 tilt = {-9, 0, 0};
    const Vector3 rim = {0, 0.8f, 0};
    Solid cup = Egg({0, 0.83f, 0}, {0.39f, 0.27f, 0.37f}).Within(Above(0.79f), 0.04f);
    // Twelve scales in the lower ring and nine in the upper one, which is narrower. The small
    // blend of 0.015 leaves a crease around each. They are joined after the level cut, so the
    // lower ones hang a little over the edge at 0.79.
    for (float angle = 0; angle < 360; angle += 30)
        cup = cup.With(Ball(Around(angle) * 0.335f + Up * 0.84f, 0.085f), 0.015f);
    for (float angle = 20; angle < 360; angle += 40)
        cup = cup.With(Ball(Around(angle) * 0.245f + Up * 0.955f, 0.085f), 0.015f);
    body.Add(Bark, cup.With(Tube({{{0, 1.05f, 0}, 0.06f}, {{0, 1.17f, 0}, 0.04f}}), 0.04f).Turned(tilt, rim), Spine)
        .Blush(0xB47C4A, Above(1.02f), 0.25f);
    // The two tubes share the knot {0, 1.29, -0.1} with the same radius, so the plume bends at
    // CrestTip without a break.
    body.Add(Red, Tube({{{0, 1.15f, -0.05f}, 0.035f}, {{0, 1.29f, -0.1f}, 0.085f}}), Crest)
        .Melt(Tube({{{0, 1.29f, -0.1f}, 0.085f},
                    {{0, 1.33f, -0.26f}, 0.1f},
                    {{0, 1.2f, -0.42f}, 0.065f},
                    {{0, 1.08f, -0.52f}, 0.015f}}),
              CrestTip, 0.02f);
    // A leaf for a cloak, turned to face backwards. It uses the Tail bone, whose joint lies behind
    // the back.
    body.Add(Red, Leaf({0, 0.74f, -0.3f}, {0, 0.1f, -0.48f}, 0.25f, -Front, 0.02f), Tail);

    // The ball is the fist. It sits on the Forearm joint but belongs to Arm, so the sword can turn
    // inside a fist that stays on its arm.
    body.AddPair(Bark, Tube({{{0.28f, 0.48f, 0.04f}, 0.045f}, {{0.44f, 0.41f, 0.13f}, 0.04f}}), Arm)
        .Melt(Ball({0.46f, 0.4f, 0.15f}, 0.07f), Arm, 0.02f);
    body.AddPair(Bark, Paw(0.14f, 0.3f, 0.06f), Leg)
        .Melt(Egg({0.16f, 0.06f, 0.04f}, {0.085f, 0.06f, 0.125f}), Leg)
        .Paint(Red, Below(0.13f));
    // The same point as the Forearm joint in the skeleton, and as the fist above. All three have
    // to change together, or the sword turns about a point outside the hand.
    const Vector3 hand = {0.46f, 0.4f, 0.15f};
    // Given length one, so the factors below are real lengths: the sword runs from 0.08 behind the
    // hand to 0.72 beyond it.
    const Vector3 blade = Normalize(Vector3{0.3f, 0.8f, 0.5f});
    body.Add(0xE6F0F7, Leaf(hand - blade * 0.08f, hand + blade * 0.72f, 0.07f, Front), Forearm);
    // The ring is made flat at the origin, tipped until its axis lies along the blade, and only
    // then moved. Turned after the move, it would swing away from the hand. At 0.09 it lies just
    // outside the fist, which has a radius of 0.07.
    body.Add(0xFFD84F, Hoop({}, 0.065f, 0.03f).Turned(Quaternion::FromTo(Up, blade)).Moved(hand + blade * 0.09f),
             Forearm);
    // Leaf and veins are both drawn around the origin and then get the same turn and move, which
    // keeps the veins on the leaf. The x is negative and the bone named outright, since there is
    // one shield and no pair.
    const Vector3 shield = {-0.5f, 0.42f, 0.23f};
    const Shape veins =
        Both(Line({0, 0.17f}, {0, -0.18f}, 0.024f),
             Mirrored(Both(Line({0, 0.06f}, {0.1f, 0.12f}, 0.02f), Line({0, -0.06f}, {0.1f, 0.01f}, 0.02f))));
    body.Add(0x55B04B,
             Leaf({0, 0.25f, 0}, {0, -0.28f, 0}, 0.19f, Front, 0.03f).Turned(Vector3{0, -30, 0}).Moved(shield), LeftArm)
        .Paint(0xD5F08E, Stencil(veins).Turned(Vector3{0, -30, 0}).Moved(shield));
    return knight;
}

/// A bumblebee that is charged to the tips of its feelers.
Character Bumblevolt() {
    // A wing beat takes four frames in place of the usual thirty. There is no gap between beats to
    // rest in, as it floats all the time.
    Character bee = {
        .name = "Bumblevolt",
        .manner = {.gait = Gait::Float, .strike = Strike::Spit, .fall = Fall::OnSide, .pace = 0.8f, .wingBeat = 4},
        .skeleton = {{Hips, {0, 0.42f, -0.1f}},
                     {Spine, {0, 0.44f, 0}},
                     {Head, {0, 0.52f, 0.1f}},
                     {Tail, {0, 0.4f, -0.2f}},
                     {Arm, {0.16f, 0.28f, 0.14f}},
                     {Leg, {0.16f, 0.16f, -0.15f}},
                     {Ear, {0.12f, 0.84f, 0.26f}},
                     {Wing, {0.12f, 0.68f, -0.14f}}},
        .face = {.center = {0, 0.57f},
                 .reach = 0.27f,
                 .iris = 0x1FB5C9,
                 .eyeSize = 1.1f,
                 .mouth = Mouth::Fang,
                 .mouthHeight = -0.3f}};
    constexpr Rgb Yellow = 0xFFD233;
    constexpr Rgb Dark = 0x463A5C;
    constexpr Rgb Spark = 0x7DF0FF;
    Sculpture& body = bee.body;
    // The hood joins three volumes: what lies above 0.8, what lies behind z = 0.16, and a point
    // that runs down the forehead to 0.72. The point starts at 0.84, inside the first volume, so
    // no yellow shows between them.
    body.Add(Yellow, Egg({0, 0.6f, 0.25f}, {0.33f, 0.29f, 0.28f}), Head)
        .Paint(Dark, Above(0.8f)
                         .With(Beyond({0, 0, 0.16f}, -Front))
                         .With(Stencil(Polygon({{-0.13f, 0.84f}, {0.13f, 0.84f}, {0, 0.72f}})), 0.03f));
    // The abdomen follows Tail and can bob behind the rest. The stripes run along a line that
    // rises slightly towards the front, so the rings lean.
    body.Add(Yellow, Egg({0, 0.4f, -0.28f}, {0.36f, 0.34f, 0.43f}), Tail)
        .Paint(Dark, Stripes({0, 0.4f, -0.24f}, {0, 0.15f, 1}, 0.27f));
    std::vector<Knot> ruff;
    // Nine balls on a ring that is tipped by 75 degrees about x, so it stands around the neck
    // instead of lying flat. Neighbours are about 0.2 apart with a radius of 0.125, so they
    // overlap and the collar has no gaps.
    for (float angle = 0; angle < 360; angle += 40)
        ruff.push_back({Vector3{0, 0.52f, 0.06f} + Quaternion::Euler(75, 0, 0) * Around(angle) * 0.29f, 0.125f});
    body.Add(0xFFFBEA, Puffs(ruff), Spine);
    // The bolt stands on the origin, so both turns go about its foot: first its flat side is
    // turned to the side, then it is leant over backwards. The foot ends at z = -0.66, inside the
    // abdomen, which reaches to -0.71.
    body.Add(Spark, Bolt(0.46f).Turned(Vector3{0, 90, 0}).Turned(Vector3{-55, 0, 0}).Moved({0, 0.4f, -0.66f}), Tail);
    // Each of the three tubes starts exactly where the one before it ends, with the same radius,
    // so the zigzag is closed. The spark at the end is a piece of its own for its colour, and
    // overlaps the last tube.
    const Solid feeler = Tube({{{0.11f, 0.84f, 0.26f}, 0.022f}, {{0.21f, 0.97f, 0.28f}, 0.022f}})
                             .With(Tube({{{0.21f, 0.97f, 0.28f}, 0.022f}, {{0.13f, 1.01f, 0.3f}, 0.022f}}))
                             .With(Tube({{{0.13f, 1.01f, 0.3f}, 0.022f}, {{0.24f, 1.14f, 0.32f}, 0.022f}}));
    body.AddPair(Dark, feeler, Ear);
    body.AddPair(Spark, Ball({0.26f, 1.17f, 0.32f}, 0.068f), Ear);
    // Upper and lower wing start from one root near the Wing joint. A root further out would trace
    // an arc with each beat and come off the back.
    for (const auto& [tip, width] : {Knot{{0.68f, 1.1f, -0.26f}, 0.17f}, Knot{{0.7f, 0.74f, -0.36f}, 0.115f}})
        body.AddPair(0xF2FDFF, Leaf({0.1f, 0.66f, -0.14f}, tip, width, {0, 0.3f, 1}), Wing)
            .Blush(0x9FE4FA, Ball(tip, 0.2f), 0.35f);
    body.AddPair(Dark, Tube({{{0.16f, 0.28f, 0.14f}, 0.04f}, {{0.23f, 0.16f, 0.28f}, 0.055f}}), Arm);
    body.AddPair(Dark, Tube({{{0.16f, 0.16f, -0.15f}, 0.04f}, {{0.2f, 0.055f, -0.08f}, 0.055f}}), Leg);
    return bee;
}

/// An owl in the colours of the night, with the moon on its head.
Character Noctuft() {
    // The wings are arms here, without a Wing bone, so they swing and throw like arms. The mouth
    // is None because the beak is modelled.
    Character owl = {.name = "Noctuft",
                     .manner = {.strike = Strike::Throw, .skill = Skill::Cast, .liveliness = 0.9f},
                     .skeleton = {{Hips, {0, 0.28f, 0}},
                                  {Spine, {0, 0.34f, 0}},
                                  {Head, {0, 0.62f, 0}},
                                  {Crest, {0, 1.1f, 0}},
                                  {Tail, {0, 0.24f, -0.28f}},
                                  {Arm, {0.34f, 0.6f, 0}},
                                  {Leg, {0.14f, 0.14f, 0.03f}},
                                  {Ear, {0.28f, 1.02f, 0.05f}}},
                     .face = {.center = {0, 0.8f},
                              .reach = 0.34f,
                              .eyes = Eyes::Round,
                              .iris = 0xF5A623,
                              .eyeSize = 1.22f,
                              .eyeSpacing = 0.5f,
                              .mouth = Mouth::None,
                              .cheeks = Cheeks::Plain}};
    constexpr Rgb Night = 0x6660BE;
    constexpr Rgb Dusk = 0x484396;
    constexpr Rgb Pale = 0xE9E4FF;
    constexpr Rgb Moon = 0xFFE27A;
    // One star in the middle of the chest, and a smaller one that is mirrored to both sides above
    // it. All three become one shape and are painted in one go.
    Shape stars = Moved(Grown(Star(0.05f, 0.022f), 0.008f), {0, 0.3f});
    stars = Both(stars, Mirrored(Moved(Grown(Star(0.036f, 0.016f), 0.006f), {0.115f, 0.41f})));
    Sculpture& body = owl.body;
    // Here too the head is the first piece, for the face. The two pale discs have a radius of
    // 0.175 and lie 0.165 from the middle, so they just meet between the eyes and melt into one
    // mask.
    body.Add(Night, Egg({0, 0.83f, 0.02f}, {0.43f, 0.31f, 0.35f}), Head)
        .Melt(Egg({0, 0.42f, 0}, {0.38f, 0.35f, 0.34f}), Spine, 0.1f)
        .Paint(0xAFA8EE, Stencil(Ellipse({0.24f, 0.22f}, {0, 0.33f})))
        .Paint(Pale, Stencil(Melted(Disc(0.175f, {0.165f, 0.825f}), Disc(0.175f, {-0.165f, 0.825f}), 0.03f)))
        .Paint(Moon, Stencil(stars));
    body.Add(0xFFAA3C, Tube({{{0, 0.77f, 0.35f}, 0.052f}, {{0, 0.74f, 0.41f}, 0.038f}, {{0, 0.68f, 0.42f}, 0.012f}}),
             Head);
    body.AddPair(Dusk, Leaf({0.16f, 0.98f, 0.12f}, {0.56f, 1.22f, 0.05f}, 0.085f, Front), Ear)
        .Melt(Leaf({0.2f, 0.97f, 0.1f}, {0.58f, 1.06f, 0.03f}, 0.06f, Front), Ear, 0.01f);
    // The smaller disc is shifted up and sideways by about 0.096. On that side it reaches beyond
    // the larger one and opens the ring; on the other side about 0.11 of the width remains.
    // Growing the outline afterwards rounds the sharp horns.
    const Shape crescent = Grown(Without(Disc(0.19f), Disc(0.175f, {0.045f, 0.085f})), 0.016f);
    // The moon's lowest point is near y = 1.1 and the top of the head at 1.14, so it is set into
    // the head and does not hover.
    body.Add(Moon, Cushion(crescent, 0.24f, 0.05f, 0.06f).Moved({0, 1.31f, 0.04f}), Crest);

    // Three feathers fan out from this one point and face the same way, so they lie on each other
    // like a folded wing and move with one bone.
    const Vector3 shoulder = {0.32f, 0.68f, 0};
    const Vector3 outward = {1, 0.3f, 0.5f};
    body.AddPair(Dusk, Leaf(shoulder, {0.58f, 0.16f, -0.04f}, 0.14f, outward, 0.04f), Arm)
        .Melt(Leaf(shoulder, {0.5f, 0.22f, 0.14f}, 0.09f, outward, 0.04f), Arm, 0.01f)
        .Melt(Leaf(shoulder, {0.58f, 0.26f, -0.22f}, 0.09f, outward, 0.04f), Arm, 0.01f)
        .Blush(0x8F7BE8, Below(0.24f), 0.25f);
    body.Add(Dusk, Leaf({0, 0.26f, -0.22f}, {0, 0.16f, -0.66f}, 0.1f, Up), Tail)
        .MeltPair(Leaf({0, 0.26f, -0.22f}, {0.2f, 0.17f, -0.58f}, 0.08f, Up), Tail, 0.01f);
    // This reference too is used before anything else is added. The toes spread evenly around 12
    // degrees, not 0, so each foot points slightly outward. At their ends the toes are as high as
    // they are thick, 0.034, which puts them right on the ground.
    Piece& foot = body.AddPair(0xFFAA3C, Tube({{{0.14f, 0.16f, 0.03f}, 0.045f}, {{0.15f, 0.05f, 0.05f}, 0.04f}}), Leg);
    for (const float angle : {-28.0f, 12.0f, 52.0f})
        foot.Melt(
            Tube({{{0.15f, 0.04f, 0.05f}, 0.036f}, {Vector3{0.15f, 0.034f, 0.07f} + Around(angle) * 0.12f, 0.034f}}),
            Leg, 0.015f);
    return owl;
}

/// A ghost that was woken, and has come with its lantern to see why.
Character Dozewisp() {
    // Without legs the lower body is a tail of two bones, Tail and TailTip. Forearm is where the
    // lantern hangs, and `holdsSomething` keeps that upright.
    Character ghost = {.name = "Dozewisp",
                       .manner = {.gait = Gait::Float,
                                  .strike = Strike::Throw,
                                  .skill = Skill::Cast,
                                  .pace = 1.3f,
                                  .holdsSomething = true},
                       .skeleton = {{Hips, {0, 0.45f, 0}},
                                    {Spine, {0, 0.5f, 0}},
                                    {Crest, {0, 1.05f, 0}},
                                    {CrestTip, {-0.2f, 1.3f, -0.05f}},
                                    {Tail, {0, 0.34f, -0.02f}},
                                    {TailTip, {-0.08f, 0.12f, -0.18f}},
                                    {Arm, {0.27f, 0.56f, 0.06f}},
                                    {Forearm, {0.52f, 0.56f, 0.22f}}},
                       .face = {.center = {0, 0.72f},
                                .reach = 0.29f,
                                .eyes = Eyes::Sleepy,
                                .iris = 0x3FB8A6,
                                .eyeSize = 1.2f,
                                .mouth = Mouth::Fang,
                                .mouthHeight = -0.32f}};
    constexpr Rgb Sheet = 0xF3F5FF;
    constexpr Rgb Iron = 0x5A4A78;
    Sculpture& body = ghost.body;
    // The sheet narrows in three steps. Where one tube ends the next begins, at {0, 0.25, -0.06},
    // so the trailing end can lag behind without tearing.
    body.Add(Sheet, Egg({0, 0.75f, 0}, {0.37f, 0.35f, 0.34f}), Spine)
        .Melt(Tube({{{0, 0.5f, 0}, 0.27f}, {{0, 0.25f, -0.06f}, 0.16f}}), Tail, 0.1f)
        .Melt(Tube({{{0, 0.25f, -0.06f}, 0.15f},
                    {{-0.1f, 0.1f, -0.2f}, 0.1f},
                    {{-0.28f, 0.1f, -0.32f}, 0.06f},
                    {{-0.38f, 0.24f, -0.36f}, 0.018f}}),
              TailTip, 0.04f)
        .Blush(0x7FE0D2, Below(0.25f), 0.5f);
    body.AddPair(Sheet, Tube({{{0.26f, 0.56f, 0.06f}, 0.08f}, {{0.47f, 0.56f, 0.2f}, 0.05f}}), Arm);

    // The dome of the nightcap and its hem turn about the middle of the body's own egg, which is
    // almost a ball. So they slide over the head and stay close to it. The hanging part and the
    // bobble are given in their final places.
    const Vector3 tilt = {-10, 0, 12};
    const Vector3 middle = {0, 0.75f, 0};
    body.Add(0x5B6FD8, Egg({0, 0.97f, 0}, {0.31f, 0.22f, 0.29f}).Within(Above(0.95f)).Turned(tilt, middle), Spine)
        .Melt(Tube({{{-0.05f, 1.05f, -0.04f}, 0.21f}, {{-0.19f, 1.29f, -0.06f}, 0.125f}}), Crest)
        .Melt(Tube({{{-0.19f, 1.29f, -0.06f}, 0.12f},
                    {{-0.38f, 1.35f, -0.06f}, 0.085f},
                    {{-0.54f, 1.22f, -0.04f}, 0.055f},
                    {{-0.58f, 1.07f, -0.02f}, 0.03f}}),
              CrestTip, 0.03f)
        .Paint(0xBFD0FF, Stripes({0, 1.12f, 0}, {-0.75f, 0.66f, 0}, 0.17f));
    // The hem is a separate piece for its colour, with the same turn as the dome, whose cut edge
    // it covers.
    body.Add(0xFFE9A8, Hoop({0, 0.96f, 0}, 0.29f, 0.058f).Turned(tilt, middle), Spine);
    body.Add(0xFFE9A8, Ball({-0.58f, 1, -0.02f}, 0.088f), CrestTip);

    // The lantern's parts are all placed from this point, whose x is that of the Forearm joint, so
    // it hangs straight below the hand. One thing does not follow: the glow is a band between the
    // absolute heights 0.27 and 0.35, and has to be shifted along when the lantern is raised.
    const Vector3 lantern = {0.52f, 0.2f, 0.23f};
    body.Add(0xFFC83D, Egg(lantern + Up * 0.11f, {0.115f, 0.125f, 0.115f}), Forearm)
        .Blush(0xFFFBD0, Above(0.27f).Within(Below(0.35f)), 0.08f);
    // Lid, base and handle are joined with no blend, which keeps the edges of the metal hard. The
    // handle is a flat ring, set upright by the quarter turn about x and twisted a little about y.
    // It reaches up to the height of the hand.
    body.Add(Iron, Drum(lantern + Up * 0.2f, 0.07f, 0.115f, 0.035f, 0.012f), Forearm)
        .Melt(Drum(lantern - Up * 0.03f, 0.045f, 0.085f, 0.085f, 0.012f), Forearm, 0)
        .Melt(Hoop({}, 0.058f, 0.016f).Turned(Vector3{90, 50, 0}).Moved(lantern + Up * 0.32f), Forearm, 0);
    return ghost;
}

/// A snail whose house is a castle.
Character Coilkeep() {
    Character snail = {
        .name = "Coilkeep",
        .manner = {.gait = Gait::Slide,
                   .strike = Strike::Butt,
                   .skill = Skill::Stomp,
                   .fall = Fall::OnSide,
                   .liveliness = 0.8f,
                   .pace = 1.3f},
        .skeleton = {{Hips, {0, 0.2f, -0.15f}},
                     {Spine, {0, 0.16f, 0.25f}},
                     {Head, {0, 0.42f, 0.4f}},
                     {Tail, {0, 0.1f, -0.5f}},
                     {Arm, {0.15f, 0.3f, 0.46f}},
                     {Ear, {0.12f, 0.78f, 0.42f}}},
        .face = {.center = {0, 0.58f}, .reach = 0.235f, .iris = 0x1E9E96, .eyeSize = 1.08f, .mouthHeight = -0.28f}};
    constexpr Rgb Skin = 0x8FE3CF;
    constexpr Rgb Shell = 0xFF9E8A;
    constexpr Rgb Roof = 0x4C7FE0;
    Sculpture& body = snail.body;
    // Neck and sole would reach below the ground, the sole down to 0.06 - 0.15 = -0.09. Both are
    // cut at y = 0, so the snail lies flat on what it slides over. The cream colour joins a strip
    // along the ground with an egg before the throat.
    body.Add(Skin, Egg({0, 0.6f, 0.44f}, {0.29f, 0.25f, 0.25f}), Head)
        .Melt(Tube({{{0, 0.17f, 0.3f}, 0.21f}, {{0, 0.42f, 0.4f}, 0.17f}}).Within(Above(0)), Spine, 0.08f)
        .Melt(Egg({0, 0.06f, -0.02f}, {0.33f, 0.15f, 0.6f}).Within(Above(0), 0.04f), Hips, 0.08f)
        .Melt(Tube({{{0, 0.1f, -0.45f}, 0.1f}, {{0, 0.07f, -0.7f}, 0.06f}, {{0, 0.15f, -0.84f}, 0.025f}}), Tail)
        .Paint(0xF2FBE0, Below(0.055f).With(Egg({0, 0.13f, 0.52f}, {0.14f, 0.23f, 0.16f}), 0.05f));
    // The stalks hang on Ear. The yellow ball is slightly larger than the knob and set further up
    // and out, so just a sliver of skin remains at the lower inner edge.
    body.AddPair(
            Skin,
            Tube({{{0.11f, 0.78f, 0.42f}, 0.035f}, {{0.16f, 0.92f, 0.45f}, 0.025f}, {{0.24f, 1.02f, 0.48f}, 0.022f}}),
            Ear)
        .Melt(Ball({0.25f, 1.04f, 0.48f}, 0.06f), Ear, 0.02f)
        .Paint(0xFFE27A, Ball({0.26f, 1.06f, 0.48f}, 0.075f));
    body.AddPair(Skin, Tube({{{0.14f, 0.3f, 0.46f}, 0.045f}, {{0.27f, 0.24f, 0.54f}, 0.048f}}), Arm);

    const Vector3 house = {0, 0.56f, -0.22f};
    // The shell is a narrow egg with a spiral on each flank. The line painted on it is a second,
    // thinner coil with the same two turns, set further out so that it meets the outer surface of
    // the spiral. If the turns differed, the line would leave the winding. The paint coil is made
    // for one side, so BothSides has to carry it over to the other.
    body.Add(Shell, Egg(house, {0.26f, 0.41f, 0.41f}), Hips)
        .MeltPair(Coil(house + Vector3{0.09f, 0, 0}, 0.29f, 2, 0.15f, 0.065f, 0.2f), Hips, 0.015f)
        .Paint(0xFFE9CF, Coil(house + Vector3{0.225f, 0, 0}, 0.3f, 2, 0.055f, 0.035f, 0.13f).BothSides());
    // The foot of the tower, which lies 0.09 below the top of the shell, so no gap shows on the
    // curve. Roof, pole and flag are placed from here.
    const Vector3 tower = {0, 0.88f, -0.22f};
    // The rounding of 0.044 is almost the half-width of 0.045, which makes the ends of the window
    // round. Its height of 1.08 is absolute and does not follow the tower. The shift to the
    // tower's z lets the quarter turn below, about the tower, bring it to the sides.
    const Solid windows = Stencil(Box({0.045f, 0.07f}, 0.044f, {0, 1.08f})).Moved({0, 0, tower.z});
    body.Add(0xF6EFE2, Drum(tower, 0.36f, 0.19f, 0.17f, 0.015f), Hips)
        .Paint(0x4A4470, windows.With(windows.Turned(Vector3{0, 90, 0}, tower).BothSides()));
    // The roof starts 0.33 above the foot, while the tower is 0.36 tall, so the wall ends inside
    // the roof.
    body.Add(Roof, Drum(tower + Up * 0.33f, 0.27f, 0.26f, 0.012f, 0.015f), Hips);
    body.Add(0xFFD84F, Tube({{tower + Up * 0.55f, 0.016f}, {tower + Up * 0.74f, 0.016f}}), Hips);
    // The edge at the pole lies on x = 0, so the turn about y swings the flag around the pole and
    // not around its own middle.
    const Solid flag = Cushion(Grown(Polygon({{0, -0.05f}, {0.19f, 0}, {0, 0.05f}}), 0.012f), 0.22f, 0.016f, 0.016f);
    body.Add(0xE5484D, flag.Turned(Vector3{0, 40, 0}).Moved(tower + Up * 0.68f), Hips);
    return snail;
}

/// The garden's dragon, with a collar of petals and antlers in blossom.
Character Bloomwyrm() {
    Character dragon = {.name = "Bloomwyrm",
                        .manner = {.strike = Strike::Spit, .skill = Skill::Cast, .liveliness = 0.85f, .pace = 1.15f},
                        .skeleton = {{Hips, {0, 0.36f, -0.05f}},
                                     {Spine, {0, 0.5f, 0}},
                                     {Head, {0, 1.02f, 0.06f}},
                                     {Tail, {0, 0.28f, -0.3f}},
                                     {TailTip, {0.2f, 0.24f, -0.72f}},
                                     {Arm, {0.18f, 0.68f, 0.12f}},
                                     {Leg, {0.21f, 0.32f, -0.02f}},
                                     {Ear, {0.26f, 1.32f, 0.04f}},
                                     {Wing, {0.12f, 0.76f, -0.14f}}},
                        .face = {.center = {0, 1.29f},
                                 .reach = 0.31f,
                                 .eyes = Eyes::Lashes,
                                 .iris = 0x2FAE7C,
                                 .eyeSize = 1.05f,
                                 .eyeSpacing = 0.54f,
                                 .mouthHeight = -0.42f}};
    constexpr Rgb Scales = 0xFFF0F2;
    constexpr Rgb Petal = 0xFF7FAE;
    constexpr Rgb Green = 0x4FC08D;
    Sculpture& body = dragon.body;
    // The coloured crown is made like a hood: all above 1.49, all behind z = -0.04, and a point on
    // the forehead that starts a little higher, at 1.52, to overlap. The nostrils are one small
    // oval, mirrored.
    body.Add(Scales, Egg({0, 1.29f, 0.1f}, {0.36f, 0.28f, 0.29f}), Head)
        .Melt(Egg({0, 1.15f, 0.33f}, {0.21f, 0.115f, 0.19f}), Head, 0.05f)
        .MeltPair(Tube({{{0.24f, 1.18f, 0.08f}, 0.1f}, {{0.45f, 1.17f, -0.04f}, 0.015f}}), Head, 0.03f)
        .Paint(0xFFB8D0, Above(1.49f)
                             .With(Beyond({0, 0, -0.04f}, -Front))
                             .With(Stencil(Polygon({{-0.13f, 1.52f}, {0.13f, 1.52f}, {0, 1.38f}})), 0.03f))
        .Paint(Petal, Stencil(Mirrored(Ellipse({0.018f, 0.012f}, {0.065f, 1.215f}))));
    // From the belly to the tip of the tail this is one piece over four bones. The tail's tubes
    // share the knot {0.2, 0.22, -0.72}, which lies at the TailTip joint, so it can curl there.
    // The plates on the belly are an oval cut into stripes along Up. That oval is smaller than the
    // pale one beneath it, which leaves a plain border.
    body.Add(Scales, Egg({0, 0.38f, -0.04f}, {0.3f, 0.29f, 0.3f}), Hips)
        .Melt(Tube({{{0, 0.55f, 0}, 0.22f}, {{0, 0.8f, 0.04f}, 0.14f}, {{0, 1.1f, 0.05f}, 0.12f}}), Spine, 0.1f)
        .Melt(Tube({{{0, 0.3f, -0.22f}, 0.19f}, {{0.05f, 0.19f, -0.52f}, 0.125f}, {{0.2f, 0.22f, -0.72f}, 0.09f}}),
              Tail, 0.08f)
        .Melt(Tube({{{0.2f, 0.22f, -0.72f}, 0.088f}, {{0.4f, 0.36f, -0.8f}, 0.06f}, {{0.5f, 0.58f, -0.76f}, 0.035f}}),
              TailTip, 0.02f)
        .Blush(0xFFB8D0, Beyond({0, 0, -0.5f}, -Front), 0.6f)
        .Paint(0xBFEFD2, Stencil(Melted(Ellipse({0.18f, 0.22f}, {0, 0.38f}), Ellipse({0.08f, 0.3f}, {0, 0.7f}), 0.1f)))
        .Paint(0x9CDFBB, Stencil(Ellipse({0.145f, 0.2f}, {0, 0.4f})).Within(Stripes({0, 0.4f, 0}, Up, 0.13f)));
    // The foot reaches forward to z = 0.25, so the paint from 0.19 on colours just the toes.
    body.AddPair(Scales, Egg({0.23f, 0.26f, 0}, {0.14f, 0.18f, 0.17f}), Leg)
        .Melt(Egg({0.26f, 0.07f, 0.08f}, {0.11f, 0.07f, 0.17f}), Leg)
        .Paint(Petal, Beyond({0, 0, 0.19f}, Front));
    body.AddPair(Scales, Tube({{{0.17f, 0.68f, 0.1f}, 0.06f}, {{0.3f, 0.56f, 0.22f}, 0.055f}}), Arm)
        .Paint(Petal, Ball({0.34f, 0.52f, 0.26f}, 0.07f));

    const Vector3 neck = {0, 1, 0.05f};
    // Four petals on each side, at 22.5 degrees and every 45 after that, make an even ring of
    // eight with none on the middle line. The tips droop more in front than behind: by about 0.23
    // at 22.5 degrees, but by 0.05 at 157.5. So the collar lies over the chest and lifts off the
    // back.
    for (float angle = 22.5f; angle < 180; angle += 45) {
        const Vector3 tip = neck + Around(angle) * 0.42f + Up * (-0.14f - 0.1f * Around(angle).z);
        body.AddPair(Petal, Leaf(neck, tip, 0.125f, Up, 0.03f), Spine).Blush(0xFFD3E2, Ball(tip, 0.1f), 0.25f);
    }
    body.AddPair(Green, Leaf({0.28f, 1.33f, 0.04f}, {0.6f, 1.48f, -0.06f}, 0.075f, Front), Ear);
    // The antlers follow Head and not Ear, so they stay still when the ears twitch. The short
    // branch starts inside the main stem, just below its second knot.
    body.AddPair(0xA8744C,
                 Tube({{{0.12f, 1.48f, 0.06f}, 0.04f}, {{0.18f, 1.66f, 0}, 0.032f}, {{0.32f, 1.8f, -0.04f}, 0.024f}}),
                 Head)
        .Melt(Tube({{{0.18f, 1.65f, 0}, 0.026f}, {{0.11f, 1.8f, 0}, 0.02f}}), Head, 0.02f);
    // AddFlower places a single flower, so the pair is made here: the sign turns both the place
    // and the facing. The blossoms sit at the upper ends of the antlers.
    for (const float side : {-1.0f, 1.0f})
        AddFlower(body, {0.33f * side, 1.81f, -0.01f}, {0.3f * side, 0.4f, 1}, 0.1f, Petal, Head);
    // A larger flower at the end of the tail, on TailTip, so it goes along with the curl.
    AddFlower(body, {0.51f, 0.63f, -0.75f}, {0.3f, 0.7f, 0.6f}, 0.19f, Petal, TailTip);
    // Three leaves from one root near the Wing joint, each lower and narrower than the one before,
    // spread like a fan that beats as one wing.
    for (const auto& [tip, width] :
         {Knot{{0.84f, 1.2f, -0.36f}, 0.16f}, Knot{{0.88f, 0.84f, -0.38f}, 0.135f}, Knot{{0.68f, 0.54f, -0.34f}, 0.1f}})
        body.AddPair(Green, Leaf({0.1f, 0.74f, -0.14f}, tip, width, {0.3f, 0, 1}, -0.03f), Wing)
            .Blush(0xBDF09A, Ball(tip, 0.2f), 0.45f);
    return dragon;
}

} // namespace

// Each call models all twelve afresh and hands over new characters, so a caller may change them
// freely but should keep the result rather than call again. The list's elements are const, so each
// one is copied into the vector. A new creature has to be entered here, as its function cannot be
// reached from outside.
std::vector<Character> Creatures() {
    return {Embercub(), Tideling(),   Mosshorn(), Lumipip(),  Capling(),  Fernling(),
            Acornet(),  Bumblevolt(), Noctuft(),  Dozewisp(), Coilkeep(), Bloomwyrm()};
}
