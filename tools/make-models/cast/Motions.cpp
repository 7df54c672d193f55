/*
 * Builds the clips that characters play, as lists of poses with one pose per frame. Two makers do
 * the sampling: one runs smooth curves through a few keys set on frame numbers, the other asks a
 * function for a pose at each step of a repeating cycle. The motions are written on top of these,
 * largely as sums of small named poses. Two functions outside the unnamed namespace gather the
 * clips: both start from a common list, then the creature one appends battle and state clips, some
 * picked by its manner, and the avatar one appends a throw and the dressing clips.
 */
#include "Motions.h"

// Dials that are not named stay 0, and if one is named twice the later value wins.
Pose::Pose(std::initializer_list<std::pair<Dial, float>> settings) {
    for (const auto& [dial, value] : settings)
        dials[dial] = value;
}

namespace {

using Frames = std::vector<Pose>;

// A key given as just a frame number, such as {27}, is the rest pose, which is how many clips
// begin and end.
struct Key {
    int frame;
    Pose pose = {};
};

// Adds dial by dial, so a dial that both poses name is shifted, not replaced: Crouch with a
// further Stretch of -0.04 comes to -0.28. The left pose is taken by value, so the shared
// constants stay as they are.
Pose operator+(Pose pose, const Pose& more) {
    std::ranges::transform(pose.dials, more.dials, pose.dials.begin(), std::plus());
    return pose;
}

/// A dial's speed at a key. It rests at the ends and where it turns back, so nothing swings past a key by itself.
float SpeedAt(const std::vector<Key>& keys, size_t index, size_t dial) {
    // Must come first, because the slopes below read a neighbour on both sides of the key.
    if (index == 0 || index + 1 == keys.size()) return 0;
    // Slope in dial units per frame from one key to the next. Two keys on the same frame would
    // divide by zero, so key frames have to rise strictly.
    const auto speed = [&](size_t from) {
        return (keys[from + 1].pose.dials[dial] - keys[from].pose.dials[dial]) /
               static_cast<float>(keys[from + 1].frame - keys[from].frame);
    };
    const float before = speed(index - 1);
    const float after = speed(index);
    // The harmonic mean leans to the gentler slope: 2 and 6 give 24 / 8 = 3, not 4. It stays below
    // twice the smaller one, which keeps the curve from overshooting a key. The test for a
    // positive product also rules out a zero sum below the line.
    return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

// Needs at least one key, and the first on frame 0 if key frames are to match positions in the
// result. Each span yields its first key and the frames between, and leaves its end to the next
// span, so a last key on 27 makes 28 poses.
Frames Keys(const std::vector<Key>& keys) {
    Frames frames;
    for (size_t index = 0; index + 1 < keys.size(); ++index) {
        const auto span = static_cast<float>(keys[index + 1].frame - keys[index].frame);
        for (float frame = 0; frame < span; ++frame) {
            const float t = frame / span;
            // The reference holds until the next emplace_back, which may move the poses, so it is
            // filled within this pass.
            Pose& pose = frames.emplace_back();
            // A cubic Hermite curve: the Lerp eases from key to key as if both were at rest, and
            // the second term bends it to the speeds at the two ends. That term is 0 at t = 0, so
            // keys are hit exactly. Speeds are per frame, hence the factor `span`.
            for (size_t dial = 0; dial < DialCount; ++dial)
                pose.dials[dial] =
                    engine::Lerp(keys[index].pose.dials[dial], keys[index + 1].pose.dials[dial], t * t * (3 - 2 * t)) +
                    span * t * (1 - t) * (SpeedAt(keys, index, dial) * (1 - t) - SpeedAt(keys, index + 1, dial) * t);
        }
    }
    frames.push_back(keys.back().pose);
    return frames;
}

/// Swings between -1 and 1 for a cycle.
struct Beat {
    float share;

    /// `times` in a cycle, and late by a share of one swing.
    float operator()(float times = 1, float delay = 0) const {
        // With `times` 2 and `delay` 0.25, a quarter of the way through gives sin(0.25 * 2 pi) =
        // 1, where no delay would give 0. A negative delay runs ahead. `times` has to be whole, or
        // a loop's last pose will not meet its first.
        return std::sin((share * times - delay) * 2 * engine::Pi);
    }
};

template <class PoseAt>
Frames Cycle(float length, PoseAt&& poseAt) {
    // Both ends are included, so a length of 48 gives 49 poses, with shares 0 and 1 falling on the
    // same point of the wave. Rounding makes the last share exactly 1. The rounded length must be
    // at least 1, or the share becomes 0 / 0.
    Frames frames;
    length = std::round(length);
    for (float frame = 0; frame <= length; ++frame)
        frames.push_back(poseAt(Beat{frame / length}));
    return frames;
}

// Standing and going

Frames Stand(const Manner& manner) {
    const bool floats = manner.gait == Gait::Float;
    // The return type is spelled out because a braced list of dials gives a lambda nothing to
    // deduce from; the other cycles need it too.
    return Cycle(48 * manner.pace, [&](Beat beat) -> Pose {
        if (floats)
            return {{Lift, 0.06f * beat()},         {Stretch, 0.03f * beat(1, -0.2f)}, {Roll, 3 * beat(1, 0.25f)},
                    {ArmsOut, 12 * beat(1, 0.35f)}, {LegsOut, 8 * beat(1, 0.4f)},      {Wag, 12 * beat(1, 0.1f)}};
        // The stretch runs twice in a cycle while the sway runs once, and the delays let tilt, nod
        // and arms follow a little later, so the parts do not move in step.
        return {{Stretch, 0.028f * beat(2)}, {Lean, 2.2f * beat()},         {Tilt, 3 * beat(1, 0.12f)},
                {Nod, 1.5f * beat(2, 0.2f)}, {ArmsOut, 5 * beat(2, 0.15f)}, {Elbows, 10},
                {Wag, 16 * beat()},          {Spread, 8 * beat(2, 0.2f)}};
    });
}

Frames Hop(float length, float haste) {
    // Places keys by share of the hop: a length of 19.2 puts them on frames 0, 4, 10, 15 and 19.
    // The length must be long enough that no two round to the same frame.
    const auto at = [&](float share) { return static_cast<int>(std::lround(share * length)); };
    // Used for both the first and the last key, so the hop closes as a loop. Dials rest at end
    // keys, so there is no jerk at the seam either.
    const Pose crouch = {{Stretch, -0.17f}, {Pitch, 4 * haste}, {ArmsOut, -15}};
    return Keys({{0, crouch},
                 {at(0.22f), {{Lift, 0.1f * haste}, {Stretch, 0.17f}, {Pitch, 11 * haste}, {ArmsOut, 10}}},
                 {at(0.5f), {{Lift, 0.22f * haste}, {Pitch, 3 * haste}, {ArmsOut, 45}}},
                 {at(0.8f), {{Stretch, 0.08f}, {Pitch, -4}, {ArmsOut, 35}}},
                 {at(1), crouch}});
}

/// `haste` is 1 for a walk, and about 1.6f for a run.
Frames Go(const Manner& manner, float haste) {
    // More haste means a shorter cycle: at pace 1 a walk takes 24 frames and a run at 1.6 takes
    // 15.
    const float length = 24 * manner.pace / haste;
    // 0 for a walk, so terms scaled by it appear only as the pace picks up.
    const float rush = haste - 1;
    // Hopping is keyed, not a wave, so it leaves before the cycle below and takes four fifths of
    // the length.
    if (manner.gait == Gait::Hop) return Hop(length * 0.8f, haste);
    return Cycle(length, [&](Beat beat) -> Pose {
        if (manner.gait == Gait::Float)
            return {{Lift, 0.04f * beat()},     {Pitch, 13 * haste + 3 * beat(1, 0.25f)},
                    {Nod, -8 * haste},          {Roll, 5 * beat(1, 0.1f)},
                    {ArmsForward, -25 * haste}, {ArmsOut, 16 * beat(1, 0.3f)},
                    {LegsForward, -18 * haste}, {Stride, 14 * beat()},
                    {Wag, 16 * beat(1, 0.2f)}};
        // No stride here: the body moves along by stretching, with Ahead a quarter cycle behind
        // the stretch.
        if (manner.gait == Gait::Slide)
            return {
                {Stretch, 0.09f * beat()},      {Ahead, 0.05f * beat(1, 0.25f)}, {Bend, 6 * haste - 11 * beat(1, 0.1f)},
                {Nod, -4 + 9 * beat(1, 0.15f)}, {ArmSwing, 30 * beat()},         {Wag, 14 * beat()}};
        // The remaining gaits step. 1 + beat is never negative, so Lift stays at or above 0, from
        // 0 to 0.03 in a walk. Stride and ArmSwing have opposite signs, so an arm goes back as the
        // leg on its side goes forward. Knees and KneeSwing share one size, so a knee bends from 0
        // to 32 degrees in a walk, and straightens fully once a cycle without bending the wrong
        // way.
        return {{Lift, (0.015f + 0.08f * rush) * (1 + beat(2, 0.2f))},
                {Stretch, 0.04f * haste * beat(2, 0.05f)},
                {Pitch, 2 + 17 * rush},
                {Nod, -13 * rush + 2 * beat(2, 0.3f)},
                {Roll, 5 * beat(1, 0.25f) / haste},
                {Turn, -6 * beat()},
                {Twist, 11 * beat()},
                {Tilt, -3 * beat(1, 0.3f)},
                {Stride, 33 * haste * beat()},
                {Knees, 16 * haste * haste},
                {KneeSwing, 16 * haste * haste * beat(1, -0.3f)},
                {ArmSwing, -32 * haste * beat(1, 0.04f)},
                {Elbows, 15 + 80 * rush},
                {Wag, 14 * beat(1, 0.2f)},
                {Spread, 12 * beat(2)}};
    });
}

Frames Charge(const Manner& manner) {
    Frames frames = Go(manner, 1.85f);
    // The same offset goes on each frame, so the last pose still equals the first and the clip can
    // loop.
    for (Pose& pose : frames)
        pose = pose + Pose{{Bend, 5}, {ArmsForward, -20}, {ArmsOut, 14}, {Droop, 12}};
    return frames;
}

// Fighting. Every plain attack lands on frame 11, and every skill on frame 22.

Frames Attack(Strike strike) {
    const Pose settle = {{Stretch, -0.05f}, {Pitch, -3}};
    if (strike == Strike::Butt) {
        const Pose back = {{Ahead, -0.16f}, {Stretch, -0.2f}, {Pitch, -16}, {Nod, -12}, {ArmsForward, 35}};
        const Pose rammed = {{Ahead, 0.5f}, {Pitch, 34}, {Nod, 22}, {ArmsForward, -65}, {LegsForward, -30}};
        // The hit falls between the keys on 10 and 12: the body stretches by 0.24 as it flies in
        // and squashes by 0.16 once it has struck. Moving either key shifts what is seen on frame
        // 11.
        return Keys({{0},
                     {6, back},
                     {8, back + Pose{{Stretch, -0.04f}, {Pitch, -3}}},
                     {10, rammed + Pose{{Ahead, -0.1f}, {Lift, 0.1f}, {Stretch, 0.24f}}},
                     {12, rammed + Pose{{Lift, 0.06f}, {Stretch, -0.16f}}},
                     {17, {{Ahead, 0.22f}, {Lift, 0.2f}, {Pitch, -10}, {Stretch, 0.06f}, {ArmsOut, 40}}},
                     {21, {{Stretch, -0.14f}, {ArmsOut, 10}}},
                     {24, {{Stretch, 0.04f}}},
                     {27}});
    }
    if (strike == Strike::Spit) {
        const Pose full = {{Ahead, -0.1f}, {Stretch, 0.18f}, {Shrink, -0.08f}, {Pitch, -16},
                           {Nod, -20},     {ArmsOut, 50},    {Spread, 30}};
        const Pose spat = {{Ahead, 0.18f}, {Stretch, -0.17f},  {Pitch, 18},  {Bend, 10},
                           {Nod, -12},     {ArmsForward, -50}, {Spread, -20}};
        // The body fills up until frame 8, then snaps from a stretch of 0.18 to -0.17 in the three
        // frames before the hit.
        return Keys({{0},
                     {2, {{Stretch, -0.07f}}},
                     {8, full},
                     {11, spat},
                     {13, spat + Pose{{Ahead, -0.08f}, {Pitch, -2}}},
                     {18, {{Ahead, -0.12f}, {Stretch, 0.06f}, {Pitch, -8}, {ArmsOut, 20}}},
                     {23, settle},
                     {27}});
    }
    // Strikes other than Butt and Spit end up here, Throw included. A swipe carries the body 0.42
    // forward, the others 0.4 of that, about 0.17.
    const float reach = strike == Strike::Swipe ? 1 : 0.4f;
    const Pose wound = {{Ahead, -0.1f}, {Stretch, -0.12f}, {Pitch, -9},     {Turn, 22},       {Twist, 22},
                        {Look, -32},    {RightOut, 80},    {ArmSwing, -45}, {RightElbow, 50}, {Chop, -50}};
    const Pose struck = {
        {Ahead, 0.42f * reach}, {Pitch, 16},        {Turn, -28},    {Twist, -24}, {Look, 36}, {Nod, -8},
        {ArmSwing, 45},         {RightForward, 55}, {RightOut, 12}, {Stride, 30}, {Chop, 70}};
    // From 8 to 11 the body turns from 27 degrees to -28, which gives the blow its speed. The turn
    // runs on to -40 by frame 14 before it comes back, so the arm follows through.
    return Keys({{0},
                 {6, wound},
                 {8, wound + Pose{{Turn, 5}, {RightOut, 10}}},
                 {11, struck + Pose{{Stretch, 0.13f}, {Lift, 0.05f}}},
                 {14, struck + Pose{{Stretch, -0.12f}, {Turn, -12}, {RightOut, -30}, {Pitch, 5}}},
                 {19, {{Ahead, 0.16f * reach}, {Lift, 0.08f * reach}, {Turn, -12}, {Stretch, 0.04f}}},
                 {23, settle},
                 {27}});
}

// These building blocks leave Pitch, Flip, Turn and Roll at 0, so a motion can add its own spin or
// tilt to them without a clash. They are built at program start, so motions should not be made
// from another file's static initializers.
const Pose Crouch = {{Stretch, -0.24f}, {Bend, 10}, {Nod, 8}, {ArmsForward, -35}, {Knees, 40}, {LegsForward, 20}};
const Pose TakeOff = {{Lift, 0.2f}, {Stretch, 0.24f}, {Nod, -10}, {ArmsOut, 50}, {Spread, 30}};
const Pose Landing = {{Stretch, -0.27f}, {Nod, 10}, {ArmsOut, 25}, {LegsOut, 12}, {Knees, 36}, {LegsForward, 18}};
const Pose Rebound = {{Stretch, 0.07f}, {Nod, -3}};
const Pose Cheering = {{Stretch, 0.08f}, {Nod, -14}, {ArmsOut, 80}, {ArmsForward, 20}, {Spread, 35}};

Frames UseSkill(Skill skill) {
    if (skill == Skill::Whirl) {
        // Two whole turns. Dials are blended as plain numbers, so a spin has to count on to -720
        // and stay there; going back to 0 would unwind it in view. As a rotation -720 looks the
        // same as 0, so the clip still ends at rest.
        const Pose round = {{Turn, -720}};
        const Pose wide = {{Lift, 0.25f}, {ArmsOut, 50}, {LegsOut, 25}, {Roll, 10}, {Chop, 55}};
        // Turn first winds up to 58 the other way, then runs through -110, -430 and -690 to -736,
        // and settles back by 16 degrees.
        return Keys({{0},
                     {9, Crouch + Pose{{Turn, 50}}},
                     {12, Crouch + Pose{{Turn, 58}, {Stretch, -0.04f}}},
                     {16, TakeOff + Pose{{Turn, -110}}},
                     {22, wide + Pose{{Turn, -430}}},
                     {28, round + Pose{{Turn, 30}, {Stretch, 0.08f}, {ArmsOut, 55}}},
                     {31, round + Landing + Pose{{Turn, -16}}},
                     {37, round + Rebound},
                     {42, round}});
    }
    if (skill == Skill::Stomp) {
        const Pose high = {{Lift, 0.75f}, {Pitch, -22}, {ArmsOut, 85}, {ArmsForward, 50}, {LegsForward, 25}};
        // Landed takes away the hover of a floating build, so that it too meets the ground.
        const Pose down = Landing + Pose{{Stretch, -0.14f}, {Pitch, 12}, {ArmsForward, 55}, {Landed, 1}};
        // It hangs near the top from 16 to 19, then drops from a Lift of 0.79 to 0.2 in two frames
        // and to 0 on 22. Spacing the fall more evenly would take the weight out of it.
        return Keys({{0},
                     {8, Crouch},
                     {11, TakeOff + Pose{{Pitch, -12}}},
                     {16, high},
                     {19, high + Pose{{Lift, 0.04f}, {Pitch, -5}}},
                     {21, {{Lift, 0.2f}, {Stretch, 0.25f}, {ArmsForward, 80}, {Pitch, 6}}},
                     {22, down},
                     {28, down + Pose{{Stretch, 0.14f}}},
                     {35, Rebound},
                     {42}});
    }
    // Skills other than Whirl and Stomp use this one.
    const Pose gathered = {{Stretch, -0.2f}, {Bend, 14},    {Nod, 16},  {ArmsForward, 65},
                           {ArmsOut, -15},   {Spread, -30}, {Droop, 20}};
    const Pose released = Cheering + Pose{{Lift, 0.36f}, {Pitch, -12}, {LegsOut, 20}, {Shrink, -0.08f}};
    // The roll flips sign every two frames from 11 to 15, a tremble before the release. Stretch
    // then goes from -0.28 on 18 to 0.26 on 22.
    return Keys({{0},
                 {8, gathered},
                 {11, gathered + Pose{{Roll, 5}}},
                 {13, gathered + Pose{{Roll, -5}}},
                 {15, gathered + Pose{{Roll, 5}, {Stretch, -0.04f}}},
                 {18, gathered + Pose{{Stretch, -0.08f}}},
                 {22, released + Pose{{Stretch, 0.18f}}},
                 {29, released + Pose{{Lift, 0.06f}}},
                 {35, {{Stretch, -0.15f}, {ArmsOut, 20}}},
                 {39, Rebound},
                 {42}});
}

/// Drops in from above, and lands on frame 8.
Frames TagIn() {
    const Pose diving = {{Stretch, 0.3f}, {ArmsOut, 85}};
    // The fall speeds up: Lift loses 0.7 in the first four frames and 1.6 in the next three. The
    // clip starts up in the air, not at rest, and the deepest squash comes on 9, just after
    // touching down.
    return Keys({{0, diving + Pose{{Lift, 2.4f}}},
                 {4, diving + Pose{{Lift, 1.7f}}},
                 {7, diving + Pose{{Lift, 0.1f}}},
                 {9, Landing + Pose{{Stretch, -0.12f}}},
                 {12, Landing},
                 {17, Rebound + Pose{{Lift, 0.08f}}},
                 {21, {{Stretch, -0.05f}}},
                 {24}});
}

Frames TagOut() {
    // Ends shrunk and high up, without a return to rest. Shrink stops at 0.98 because the
    // performer inverts bone matrices for trailing parts, and a scale of 0 has no inverse.
    return Keys({{0},
                 {5, Crouch},
                 {8, TakeOff + Pose{{Turn, 40}}},
                 {15, {{Lift, 1.5f}, {Stretch, 0.4f}, {Turn, 380}, {Shrink, 0.98f}}}});
}

// Being hit

const Pose Struck = {{Pitch, -17}, {Bend, -5}, {Nod, -7}, {ArmsForward, 50}, {ArmsOut, 30}, {LegsForward, 25}};
// The shared meeting point of the falling and rising clips: ThenLie ends on it, moved only by its
// `ahead`, and GetUp and Revive start from it. A change here has to suit them all.
const Pose Lying = {{Fallen, 1}, {Landed, 1}, {Nod, 22}, {ArmsOut, 40}, {LegsOut, 16}, {LegsForward, 14}, {Droop, 15}};
const Pose Tossed = {{Fallen, 0.7f}, {Lift, 1}, {ArmsForward, 50}, {ArmsOut, 35}, {LegsForward, 35}};

Frames Flinch() {
    // The body is thrown back to a Pitch of -17, then swings past upright to 7 on frame 10 before
    // it rests.
    return Keys({{0},
                 {2, Struck + Pose{{Ahead, -0.16f}, {Stretch, -0.18f}}},
                 {5, Struck + Pose{{Ahead, -0.2f}, {Stretch, 0.07f}, {Pitch, 4}}},
                 {10, {{Ahead, -0.05f}, {Pitch, 7}, {Nod, 8}, {Stretch, -0.05f}}},
                 {15}});
}

/// Hits the ground on `frame`, bounces once and lies still.
std::vector<Key> ThenLie(std::vector<Key> keys, int frame, float ahead) {
    // The keys passed in must end before `frame`. The slide is spread over the bounce: with
    // `ahead` at -1 the body is at -0.82 on landing, -0.94 at the top of the bounce and -1 after
    // it.
    keys.push_back({frame, Lying + Pose{{Ahead, ahead * 0.82f}, {Stretch, -0.25f}, {LegsForward, 30}}});
    keys.push_back(
        {frame + 4,
         Lying + Pose{{Ahead, ahead * 0.94f}, {Lift, 0.13f}, {Stretch, 0.05f}, {LegsForward, 45}, {ArmsForward, 40}}});
    keys.push_back({frame + 8, Lying + Pose{{Ahead, ahead}, {Stretch, -0.1f}}});
    // The same place as the key before, without the squash, so the body comes to a stop here. The
    // clip lasts until 13 frames after the landing.
    keys.push_back({frame + 13, Lying + Pose{{Ahead, ahead}}});
    return keys;
}

Frames KnockedDown() {
    // Tossed brings a Lift of 1, so the -0.65 leaves it 0.35 off the ground. The body moves
    // backward throughout, from -0.2 over -0.55 to -1.
    return Keys(ThenLie({{0},
                         {2, Struck + Pose{{Ahead, -0.2f}, {Stretch, -0.15f}}},
                         {6, Tossed + Pose{{Lift, -0.65f}, {Ahead, -0.55f}}}},
                        11, -1));
}

Frames GetUp() {
    // Fallen first goes to 1.12, a little past lying, with the legs drawn up to 69 degrees; from
    // that swing the body is thrown onto its feet.
    return Keys({{0, Lying},
                 {5, Lying + Pose{{LegsForward, 55}, {Fallen, 0.12f}, {Stretch, -0.1f}}},
                 {11, {{Lift, 0.28f}, {Pitch, 14}, {Stretch, 0.12f}, {ArmsOut, 45}}},
                 {15, Landing},
                 {18, Rebound + Pose{{Look, 20}}},
                 {21, {{Look, -16}}},
                 {25}});
}

Frames Die() {
    const Pose limp = {{Nod, 14}, {ArmsOut, -15}, {Droop, 30}, {Landed, 0.5f}};
    // It staggers to one side and the other before it drops from 25 to 31. With `ahead` at 0 the
    // last pose is exactly Lying, which is also the first pose of the Die_Loop_Common cycle, so
    // the two clips join without a jump.
    return Keys(ThenLie({{0},
                         {2, Struck + Pose{{Stretch, -0.15f}}},
                         {7, Struck + Pose{{Lift, 0.16f}, {Stretch, 0.12f}, {Turn, 25}}},
                         {13, limp + Pose{{Roll, 14}, {Turn, 14}, {Stretch, -0.12f}}},
                         {20, limp + Pose{{Roll, -12}, {Pitch, 8}, {Turn, -14}}},
                         {25, limp + Pose{{Fallen, 0.15f}, {Stretch, 0.05f}}}},
                        31, 0));
}

Frames Revive() {
    const Pose round = {{Turn, 360}};
    // Once Turn has reached 360 the later keys have to carry it, or the body would spin back while
    // landing.
    return Keys({{0, Lying},
                 {6, Lying + Pose{{Stretch, -0.1f}}},
                 {15, {{Fallen, 0.5f}, {Lift, 0.45f}, {ArmsOut, 10}, {Turn, 60}}},
                 {24, round + Cheering + Pose{{Lift, 0.6f}}},
                 {30, round + Landing},
                 {35, round + Rebound},
                 {39, round}});
}

// Feelings

Frames Cheer() {
    const Pose round = {{Turn, 360}};
    // Already holds the full turn, so the keys that use it must not add `round` again.
    const Pose proud = round + Pose{{RightOut, 85}, {RightForward, 20}, {Lean, 7}, {Tilt, 8}, {Nod, -9}, {Spread, 30}};
    return Keys({{0},
                 {5, Crouch},
                 {8, TakeOff},
                 {12, Cheering + Pose{{Lift, 0.35f}, {LegsOut, 22}}},
                 {17, Landing},
                 {20, TakeOff + Pose{{Turn, 40}}},
                 {26, Cheering + Pose{{Lift, 0.65f}, {Turn, 250}, {Knees, 60}}},
                 {32, round + Landing},
                 {37, proud + Rebound},
                 {42, proud},
                 {52, proud + Pose{{Wag, 25}}},
                 {60, round}});
}

Frames Delight() {
    const Pose left = Cheering + Pose{{Lift, 0.32f}, {Roll, 13}, {Wag, 35}, {LegsOut, 20}};
    const Pose right = Cheering + Pose{{Lift, 0.32f}, {Roll, -13}, {Wag, -35}, {LegsOut, 20}};
    // Two equal hops twelve frames apart, the second leaning and wagging the other way.
    return Keys({{0},
                 {4, Crouch},
                 {7, TakeOff},
                 {11, left},
                 {16, Landing},
                 {19, TakeOff},
                 {23, right},
                 {28, Landing},
                 {33, Rebound},
                 {38}});
}

/// Pops up out of nothing, as from a medal.
Frames Appear() {
    const Pose curled = {{Bend, 25}, {Nod, 20}, {ArmsForward, 60}, {LegsForward, 50}, {Knees, 70}};
    const Pose over = {{Flip, 360}};
    // Starts at a Shrink of 0.98, not 1, so that bone matrices can still be inverted. Growth
    // overshoots: -0.12 on frame 13 makes the body 1.12 times its size before it settles. The
    // somersault is over by then, and `over` keeps it at 360 to the end.
    return Keys({{0, curled + Pose{{Shrink, 0.98f}, {Lift, 0.3f}}},
                 {7, curled + Pose{{Lift, 0.9f}, {Flip, 200}, {Shrink, 0.15f}}},
                 {13, over + Cheering + Pose{{Lift, 0.85f}, {Shrink, -0.12f}, {LegsOut, 30}}},
                 {19, over + TakeOff + Pose{{Lift, -0.15f}}},
                 {21, over + Landing},
                 {28, over + Cheering},
                 {38, over + Cheering + Pose{{Tilt, 10}, {Stretch, -0.06f}}},
                 {46, over}});
}

Frames Greet() {
    const Pose raised = {{RightOut, 58}, {RightForward, 34}, {RightElbow, 22}, {Lean, 7}, {Tilt, 8}, {Stretch, 0.04f}};
    const Pose up = raised + Pose{{RightOut, 18}, {RightElbow, 10}, {Wag, 25}, {Roll, 3}};
    const Pose down = raised + Pose{{RightOut, -18}, {RightElbow, -15}, {Wag, -25}, {Stretch, -0.05f}};
    // A wave of three ups and two downs, five frames apart. RightOut swings between 76 and 40, and
    // the tail goes with it.
    return Keys({{0},
                 {4, {{Stretch, -0.1f}}},
                 {9, up},
                 {14, down},
                 {19, up},
                 {24, down},
                 {29, up},
                 {36, {{Stretch, -0.04f}}},
                 {42}});
}

Frames LookAround() {
    const Pose left = {{Look, -34}, {Twist, -10}, {Tilt, -7}, {Stretch, 0.04f}};
    const Pose right = {{Look, 34}, {Twist, 10}, {Tilt, 7}, {Stretch, 0.04f}};
    const Pose dip = {{Stretch, -0.06f}, {Nod, 5}};
    // Played as a loop although it is made of keys: the first and last are both rest, and dials
    // stand still at end keys, so the seam does not show. Each look is held for 17 frames, with a
    // dip whenever the head changes sides.
    return Keys({{0},
                 {10, dip},
                 {18, left},
                 {35, left + Pose{{Wag, 25}, {Stretch, -0.03f}}},
                 {42, dip},
                 {50, right},
                 {67, right + Pose{{Wag, -25}, {Stretch, -0.03f}}},
                 {76, dip},
                 {90}});
}

Frames Startle() {
    const Pose stiff = {{Ahead, -0.14f}, {Pitch, -10}, {ArmsOut, 60}, {Elbows, 60}, {Droop, -20}, {Spread, 40}};
    // Ducks for two frames, then leaps; the short squash is what makes the jump look sudden.
    return Keys({{0},
                 {2, {{Stretch, -0.16f}}},
                 {5, stiff + Pose{{Lift, 0.28f}, {Stretch, 0.25f}, {LegsOut, 25}}},
                 {11, stiff + Pose{{Stretch, -0.14f}}},
                 {15, stiff},
                 {22, stiff + Pose{{ArmsOut, -12}}},
                 {30}});
}

Frames Talk() {
    // Nod, stretch and arms run at 3, 4 and 2 beats to the cycle, so the gestures do not fall
    // together. Elbows stay between 25 and 65 degrees, so the arms are never quite straight.
    return Cycle(40, [](Beat beat) -> Pose {
        return {{Stretch, 0.03f * beat(4)},   {Nod, 5 * beat(3)},         {Tilt, 6 * beat()},
                {Twist, 6 * beat(1, 0.2f)},   {ArmsForward, 22},          {ArmSwing, 16 * beat(1, 0.1f)},
                {ArmsOut, 10 + 10 * beat(2)}, {Elbows, 45 + 20 * beat(2)}};
    });
}

Frames Mope() {
    // Landed at 0.6 lets a floating build sink to 0.4 of its hover instead of setting it down.
    return Cycle(60, [](Beat beat) -> Pose {
        return {{Stretch, -0.08f + 0.025f * beat(2)},
                {Bend, 9},
                {Nod, 14},
                {Look, 10 * beat()},
                {ArmsOut, -18},
                {ArmsForward, 12},
                {Droop, 40},
                {Spread, -25},
                {Landed, 0.6f}};
    });
}

Frames Doze() {
    // Unlike the sad clip this sets a floating build right down, with Landed at 1. The constant
    // parts hold the slump, and the waves around them are slow breathing.
    return Cycle(90, [](Beat beat) -> Pose {
        return {{Stretch, -0.13f + 0.05f * beat()}, {Lean, 6},      {Tilt, 10},
                {Nod, 14 - 6 * beat(1, 0.1f)},      {ArmsOut, -14}, {ArmsForward, 20},
                {Droop, 30 - 8 * beat(1, 0.15f)},   {Spread, -30},  {Landed, 1}};
    });
}

Frames Reel() {
    // Roll and Pitch are a quarter cycle apart, so the body's tilt goes round in a circle instead
    // of rocking along one line.
    return Cycle(36, [](Beat beat) -> Pose {
        return {{Stretch, -0.06f},
                {Roll, 8 * beat()},
                {Pitch, 7 * beat(1, 0.25f)},
                {Tilt, 13 * beat(1, 0.12f)},
                {Nod, 6 + 10 * beat(1, 0.37f)},
                {ArmSwing, 14 * beat(1, 0.2f)},
                {Droop, 26},
                {Landed, 0.6f}};
    });
}

/// Hangs from the player's finger, and kicks.
Frames Dangle() {
    return Cycle(24, [](Beat beat) -> Pose {
        return {{Lift, 0.5f},       {Stretch, 0.1f},        {Pitch, 12}, {Nod, -10},
                {Roll, 7 * beat()}, {Stride, 38 * beat(2)}, {Knees, 25}, {ArmsOut, 35 + 24 * beat(3)},
                {Wag, 25 * beat()}};
    });
}

// The avatar's own

/// Looks at a piece of clothing, by way of two poses.
Frames Admire(const Pose& first, const Pose& second) {
    const Pose dip = {{Stretch, -0.07f}};
    // Each look arrives with a little extra stretch from Rebound and then settles into the plain
    // pose, which is held until the next one begins.
    return Keys(
        {{0}, {4, dip}, {11, first + Rebound}, {21, first}, {29, second + Rebound}, {40, second}, {47, dip}, {52}});
}

void AddDressing(std::vector<Motion>& motions) {
    const Pose touchesHead = {{RightOut, 75}, {RightForward, 20}, {RightElbow, 45}, {Tilt, -10}};
    const Pose touchesCheeks = {{ArmsForward, 70}, {Elbows, 75}};
    const Pose looksDown = {{Nod, 20}, {Bend, 7}, {ArmsOut, 28}};
    const Pose showsFoot = looksDown + Pose{{Stride, 15}, {LegsForward, 13}, {Pitch, -4}};
    // One motion serves several kinds: {"Hair", "Cap"} with "01" is named Equip_Hair01 and
    // Equip_Cap01. The reference to the new motion stays good because nothing else is appended
    // while its names are filled in.
    const auto add = [&](const std::vector<std::string>& kinds, const char* variation, const Frames& frames) {
        Motion& motion = motions.emplace_back(Motion{{}, Playing::Once, frames});
        for (const std::string& kind : kinds)
            motion.names.push_back("Equip_" + kind + variation);
    };
    add({"Hair", "Cap"}, "01",
        Admire(touchesHead + Pose{{Look, -20}}, touchesHead + Pose{{Look, 14}, {RightElbow, 20}}));
    add({"Hair", "Cap"}, "02", Admire({{Look, -42}, {Tilt, -9}, {Twist, -12}}, {{Look, 42}, {Tilt, 9}, {Twist, 12}}));
    add({"Face", "Glasses"}, "01", Admire(touchesCheeks + Pose{{Tilt, 13}}, touchesCheeks + Pose{{Tilt, -13}}));
    add({"Face", "Glasses"}, "02",
        Admire({{Bend, 16}, {Nod, -16}, {ArmsForward, -40}, {Tilt, 10}},
               {{Bend, 16}, {Nod, -16}, {ArmsForward, -40}, {Tilt, -10}}));
    add({"Top"}, "01",
        Admire(looksDown + Pose{{Look, 36}, {RightOut, 28}, {RightForward, 35}},
               looksDown + Pose{{Look, -36}, {ArmsOut, 28}, {ArmSwing, -30}}));
    // Kinds are shared out so that each has one "01" and one "02". A name must not be given twice
    // when a kind is added to a list.
    add({"Top", "Bottom"}, "02",
        Admire(looksDown + Pose{{Turn, 48}, {Look, -25}}, looksDown + Pose{{Turn, -48}, {Look, 25}}));
    // A leg steps by LegsForward plus or minus Stride: first 13 + 15 = 28 for the right and -2 for
    // the left, then the other way round, so each foot is shown in turn.
    add({"Bottom", "Shoes"}, "01", Admire(showsFoot, showsFoot + Pose{{Stride, -30}}));
    // Knees and KneeSwing at 45 bend one knee by 90 degrees and leave the other straight; the
    // second pose swaps them.
    add({"Shoes"}, "02",
        Admire(looksDown + Pose{{Knees, 45}, {KneeSwing, 45}, {Look, 45}, {Twist, 20}},
               looksDown + Pose{{Knees, 45}, {KneeSwing, -45}, {Look, -45}, {Twist, -20}}));
    add({"Complete"}, "01", Greet());
    add({"Complete"}, "02", Cheer());
}

/// What creatures and the avatar both do.
std::vector<Motion> CommonMotions(const Manner& manner) {
    using enum Playing;
    // Clips marked Loop must end on the pose they start with. The cycles do so by their whole
    // beats, the hop and LookAround by equal first and last keys.
    return {{{"Stand"}, Loop, Stand(manner)},  {{"Walk"}, Loop, Go(manner, 1)},
            {{"Run"}, Loop, Go(manner, 1.6f)}, {{"Lobby_Stand"}, Loop, LookAround()},
            {{"Greet"}, Once, Greet()},        {{"Talk"}, Loop, Talk()},
            {{"Happy"}, Once, Delight()},      {{"Sad"}, Loop, Mope()},
            {{"Surprise"}, Once, Startle()},   {{"Win01"}, Once, Cheer()}};
}

} // namespace

std::vector<Motion> CreatureMotions(const Manner& manner) {
    using enum Playing;
    // Built on Tossed, so the body stays up and tipped while arms and legs thrash a quarter cycle
    // apart.
    const auto flail = [](Beat beat) {
        return Tossed + Pose{{Lift, 0.05f * beat()}, {ArmSwing, 30 * beat()}, {Stride, 30 * beat(1, 0.25f)}};
    };
    const auto breathe = [](Beat beat) { return Lying + Pose{{Stretch, 0.025f * beat()}}; };
    std::vector<Motion> motions = CommonMotions(manner);
    // Only the manner's strike and skill choose between different clips here; its gait and pace
    // shape the charge, and the rest are the same poses for each creature.
    motions.insert(
        motions.end(),
        {{{"RunBattle"}, Loop, Charge(manner)},
         {{"Atk"}, Once, Attack(manner.strike)},
         {{"Skill"}, Once, UseSkill(manner.skill)},
         {{"Tag"}, Once, TagIn()},
         {{"Tag_Return", "Trans_Return"}, Once, TagOut()},
         {{"Drag"}, Loop, Dangle()},
         {{"Hit01"}, Once, Flinch()},
         {{"Hit_Down"}, Once, KnockedDown()},
         {{"Down_WakeUp"}, Once, GetUp()},
         {{"Hit_Air"},
          Once,
          Keys({{0},
                {2, Struck + Pose{{Stretch, -0.2f}}},
                {5, Struck + Pose{{Lift, 0.7f}, {Stretch, 0.25f}, {Ahead, -0.2f}}},
                {12, Tossed + Pose{{Ahead, -0.4f}}}})},
         {{"Air_Loop"}, Loop, Cycle(14, flail)},
         {{"Air_Fall"}, Once, Keys(ThenLie({{0, Tossed}, {4, Tossed + Pose{{Lift, -0.35f}, {Fallen, 0.2f}}}}, 7, 0))},
         {{"Stun_Common", "Lobby_Stun", "Barrier_Break"}, Loop, Reel()},
         {{"Die"}, Once, Die()},
         {{"Die_Loop_Common"}, Loop, Cycle(60, breathe)},
         {{"Revive"}, Once, Revive()},
         {{"Appear"}, Once, Appear()},
         {{"Sleep"}, Loop, Doze()}});
    return motions;
}

std::vector<Motion> AvatarMotions(const Manner& manner) {
    std::vector<Motion> motions = CommonMotions(manner);
    // The strike is fixed here, whatever the manner asks for, and takes the short-step branch of
    // Attack.
    motions.push_back({{"Throw"}, Playing::Once, Attack(Strike::Throw)});
    AddDressing(motions);
    return motions;
}
