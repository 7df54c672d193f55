/*
 * Turns poses, which know nothing of build, into joint positions, rotations and a scale for one
 * skeleton. The constructor first learns the body from its vertices: where each bone's bulk lies,
 * which points can touch the ground, and how far it topples when lying. Each frame is then struck
 * as a stance: trunk and limbs are turned, the body is stretched, and last it is raised by its
 * lowest point. With the whole clip in hand, a second pass makes loose parts lag behind on
 * springs.
 */
#include "Performer.h"

using engine::Matrix4;

Performer::Performer(const Manner& manner, const Skeleton& skeleton, const Surface& body, float size)
    : m_manner(manner), m_skeleton(skeleton), m_size(size) {
    std::array<float, BoneCount> counts = {};
    for (const Vertex& vertex : body.vertices) {
        const Bone bone = vertex.bones[0];
        const Vector3 local = vertex.position - skeleton.Joints().at(bone);
        // A running mean of the vertices led by this bone, measured from its joint: 2 and then 4
        // give 2, then 2 + 2 / 2 = 3.
        m_tips[bone] += (local - m_tips[bone]) / ++counts[bone];
        const bool isArm = bone >= Arm && bone <= LeftForearm && manner.gait != Gait::Trot;
        const bool isPerch = manner.gait == Gait::Float && (bone == Tail || bone == TailTip);
        // Points that may carry the body. Loose parts are left out so that a dangling ear cannot
        // hold it up, and arms count only for those that trot on them. A floating build may also
        // rest on its tail.
        if (isPerch || (Bones[bone].looseness < 0.5f && !isArm)) m_supports.emplace_back(bone, local);
    }
    // Has to come after the loop, since it measures with the supports gathered there.
    m_lyingAngle = FindLyingAngle();
}

Quaternion Performer::Toppled(float degrees) const {
    return m_manner.fall == Fall::OnBack ? Quaternion::Euler(-degrees, 0, 0) : Quaternion::Euler(0, 0, degrees);
}

/// A big head or a wide cap keeps a body from lying level: it rests where its hips come lowest.
float Performer::FindLyingAngle() const {
    Stance stance = Strike({}, 0);
    std::pair best = {-HUGE_VALF, 0.0f};
    // Tries 70 to 90 degrees in steps of 5. The higher the lowest point, the less the body reaches
    // below its hips. Pairs compare the angle second, so a tie goes to the flatter pose.
    for (float angle = 70; angle <= 90; angle += 5) {
        stance[Hips].rotation = Toppled(angle);
        best = std::max(best, {LowestPoint(stance), angle});
    }
    return best.second;
}

void Performer::TurnTrunk(Stance& stance, const Pose& pose) const {
    const float upright = m_manner.fall == Fall::OnBack ? 1.0f : 0.55f; // long bodies dip far at a small angle
    // Flip is not scaled by `upright`: 360 * 0.55 would stop at 198 degrees instead of coming full
    // circle. The topple stands on the right, so it is applied first and the pitch, turn and roll
    // act on the fallen body.
    stance[Hips].rotation = Quaternion::Euler(pose[Pitch] * upright + pose[Flip], pose[Turn], pose[Roll]) *
                            Toppled(pose[Fallen] * m_lyingAngle);
    const Vector3 head = {pose[Nod], pose[Look], pose[Tilt]};
    const Vector3 chest = {pose[Bend], pose[Twist], pose[Lean]};
    stance[Head].rotation = Quaternion::Euler(head);
    // Without a head bone the spine acts for both: a Bend of 10 and a Nod of 20 give 7 + 10 = 17
    // degrees.
    stance[Spine].rotation = Quaternion::Euler(m_skeleton.Has(Head) ? chest : chest * 0.7f + head * 0.5f);
    stance[Crest].rotation = Quaternion::Euler(pose[Droop] * 0.3f, 0, 0);
    stance[CrestTip].rotation = Quaternion::Euler(pose[Droop] * 0.7f, 0, 0);
    // A tail that points backward gets out of the way of a body that lies on it.
    const float aside = m_manner.fall == Fall::OnBack ? pose[Fallen] * Normalize(m_tips[Tail]).z : 0;
    stance[Tail].rotation = Quaternion::Euler(aside * 80, pose[Wag] + aside * 25, 0);
    stance[TailTip].rotation = Quaternion::Euler(0, pose[Wag] * 0.5f, 0);
}

void Performer::TurnLimbs(Stance& stance, const Pose& pose, float wingPhase) const {
    const bool beats = m_manner.gait == Gait::Float;
    const float beat = beats ? 26 * std::sin(wingPhase + 0.7f) * (1 - pose[Landed]) : 0;
    for (const float side : {1.0f, -1.0f}) {
        // Angles are written for the right side.
        const auto turn = [&](Bone bone, const Vector3& degrees) {
            // Mirroring keeps the turn about x and reverses those about y and z.
            stance[side > 0 ? bone : Twin(bone)].rotation = Quaternion::Euler(Scale(degrees, {1, side, side}));
        };
        const float right = side > 0 ? 1 : 0;
        const float forward = (pose[ArmsForward] + pose[ArmSwing] * side + pose[RightForward] * right) * m_manner.swing;

        const float elbow = pose[Elbows] + pose[RightElbow] * right;
        const Vector3 arm = Normalize(m_tips[Arm]);
        // Heads are big: raised all the way, an arm stands only a little above level.
        const float rest = Angle({arm.x, arm.y, 0}, -Vector3::Up());
        // Scaled so that ArmsOut at 90 brings an arm to 115 degrees from straight down, whatever
        // its rest: from 45 it moves by 70. Arms that rest near level would barely move, so the
        // factor stops at 0.4.
        const float out = (pose[ArmsOut] + pose[RightOut] * right) * std::max((115 - rest) / 90, 0.4f);
        // An arm that hangs swings forward about x, one that is held out about y.
        const float level = engine::Clamp01((rest + out - 25) / 75);
        if (m_manner.gait == Gait::Trot)
            turn(Arm, {-forward * 0.7f - out * 0.25f, 0, out * 0.15f});
        else
            turn(Arm, {-forward * (1 - level * 0.7f), -forward * level * 0.7f, out});
        // Undoing the arm's rotation keeps the held thing steady while the arm swings, leaving
        // just the chop. It reads the right arm, so that has to be turned first; the pass for the
        // left side sets the same value again.
        if (m_manner.holdsSomething)
            stance[Forearm].rotation = Inverse(stance[Arm].rotation) *
                                       Quaternion::Euler(m_tips[Forearm].y > 0 ? pose[Chop] : -pose[Chop], 0, 0);
        else
            turn(Forearm, Lerp(Vector3{-elbow, -elbow * 0.3f, 0}, {0, 0, elbow}, out / 60)); // a raised arm bends up
        const float step = (pose[LegsForward] + pose[Stride] * side) * m_manner.swing;
        const float knee = pose[Knees] + pose[KneeSwing] * side;
        turn(Leg, {-step - (m_skeleton.Has(Shin) ? knee * 0.2f : 0), 0, pose[LegsOut]});
        // A knee that KneeSwing takes below 0 is held straight, not bent backward.
        turn(Shin, {std::max(knee, 0.0f), 0, 0});
        turn(Ear, {0, 0, -pose[Droop] * 0.7f});
        turn(Wing, {0, (beat - pose[Spread]) * 0.6f, beat * 0.5f + pose[Spread] * 0.5f});
    }
}

Performer::Stance Performer::Strike(const Pose& pose, float wingPhase) const {
    Stance stance;
    for (const auto& [bone, place] : m_skeleton.Joints())
        stance[bone].position = bone == Root ? place : place - m_skeleton.Joints().at(m_skeleton.ParentOf(bone));
    TurnTrunk(stance, pose);
    TurnLimbs(stance, pose, wingPhase);

    // Width shrinks by the root of the height, which keeps the volume: a Stretch of 0.2 at
    // liveliness 1 is 1.17 high and about 0.92 wide. The height must stay above 0.
    const float height = 1 + pose[Stretch] * m_manner.liveliness * 0.85f;
    stance[Root].scale = Vector3{1 / std::sqrt(height), height, 1 / std::sqrt(height)} * (1 - pose[Shrink]);

    // In the air the body turns about its middle; near the ground it rests on its lowest point.
    const float hover = m_manner.gait == Gait::Float ? 0.28f * (1 - pose[Landed]) : 0;
    const float lift = hover + pose[Lift] * (0.4f + 0.6f * m_manner.liveliness);
    // Measured after the turns and the scale, as both move the lowest point.
    const float lowest = LowestPoint(stance);
    // At a lift of 0 the lowest point is put exactly on the ground; from 0.28 up it no longer
    // counts, and between the two it fades out. The max keeps a body that hangs low from sinking
    // into the floor.
    const float rise = std::max(lift * m_size - lowest * engine::Clamp01(1 - lift / 0.28f), -lowest);
    stance[Root].position += {0, rise, pose[Ahead] * std::sqrt(m_size)};
    return stance;
}

Performer::Matrices Performer::Place(const Stance& stance) const {
    Matrices places;
    for (const auto& [bone, rest] : m_skeleton.Joints()) {
        const Matrix4 local = Matrix4::Transform(stance[bone].position, stance[bone].rotation, stance[bone].scale);
        // Relies on the skeleton listing parents before their children, as the parent's matrix
        // must be ready.
        places[bone] = bone == Root ? local : places[m_skeleton.ParentOf(bone)] * local;
    }
    return places;
}

float Performer::LowestPoint(const Stance& stance) const {
    const Matrices places = Place(stance);
    // With no supports this would stay infinite and spoil the rise, so a body needs at least one.
    float lowest = HUGE_VALF;
    for (const auto& [bone, point] : m_supports)
        lowest = std::min(lowest, places[bone].Point(point).y);
    return lowest;
}

/// A weight on a spring follows the bone's tip, and the bone points at the weight.
void Performer::Trail(Bone bone, const std::vector<Matrices>& places, Playing playing,
                      std::vector<Stance>& stances) const {
    constexpr int Steps = 4;
    constexpr float Seconds = 1.0f / (FramesPerSecond * Steps);
    constexpr float Stiffness = 330;
    constexpr float Damping = 9;
    constexpr float WidestSwing = 30;
    // Only the direction comes from the bone; the fixed length makes short and long parts swing
    // alike.
    const Vector3 tip = Normalize(m_tips[bone]) * (0.34f * m_size);
    const size_t last = places.size() - 1;

    std::vector<Vector3> weights(places.size(), places[0][bone].Point(tip));
    Vector3 weight = weights[0];
    Vector3 speed;
    for (int round = 0; round < (playing == Playing::Loop ? 5 : 1); ++round) { // a loop has to swing in
        // Weight and speed carry over from the end of the last round, so a loop begins with the
        // swing it ends with.
        weights[0] = weight;
        for (size_t frame = 1; frame <= last; ++frame) {
            for (float step = 1; step <= Steps; ++step) {
                const Vector3 goal =
                    Lerp(places[frame - 1][bone].Point(tip), places[frame][bone].Point(tip), step / Steps);
                // Speed is updated before the weight moves by it, in four small steps a frame,
                // which keeps the stiff spring from blowing up.
                speed += ((goal - weight) * Stiffness - speed * Damping) * Seconds;
                weight += speed * Seconds;
            }
            weights[frame] = weight;
        }
    }

    for (size_t frame = 0; frame <= last; ++frame) {
        const Vector3 lag = Inverse(places[frame][bone]).Point(weights[frame]) - tip;
        const Vector3 axis = Cross(tip, lag) / LengthSquared(tip);
        // A clip that plays once loses its swing over the last five frames, 0.4 of it being left
        // two frames before the end, so it finishes exactly on its pose.
        const float calm = playing == Playing::Loop ? 1 : engine::Clamp01(static_cast<float>(last - frame) / 5);
        // Small angles pass almost unchanged and large ones level off below 30: 30 degrees becomes
        // about 23.
        const float swing = WidestSwing * std::tanh(engine::Degrees(Length(axis)) / WidestSwing);
        Quaternion& rotation = stances[frame][bone].rotation;
        rotation = rotation * Quaternion::AngleAxis(swing * Bones[bone].looseness * calm, axis);
    }
}

std::vector<Performer::Stance> Performer::Perform(const Motion& motion) const {
    // Needs at least two frames, since the wing phase divides by this.
    const auto length = static_cast<float>(motion.frames.size() - 1);
    // Whole beats let the wings close with a loop: 48 frames at a wing beat of 10 make 5 beats,
    // not 4.8.
    const float beats = std::max(std::round(length / m_manner.wingBeat), 1.0f);
    std::vector<Stance> stances;
    std::vector<Matrices> places;
    for (const Pose& pose : motion.frames) {
        stances.push_back(Strike(pose, static_cast<float>(stances.size()) / length * beats * 2 * engine::Pi));
        places.push_back(Place(stances.back()));
    }
    // The matrices are from before the swinging, so the order of the bones does not matter, and a
    // loose part does not feel the lag of its parent.
    for (const auto& [bone, rest] : m_skeleton.Joints())
        if (Bones[bone].looseness > 0 && m_tips[bone] != Vector3{}) Trail(bone, places, motion.playing, stances);
    return stances;
}
