/// Turns poses into the places of one character's bones. It keeps the body on the ground, and lets ears, tails and
/// leaves trail behind and swing on.
#pragma once

#include "ModelWriter.h"
#include "Motions.h"

class Performer {
public:
    using Stance = std::array<Placement, BoneCount>;

    /// Skeleton and body are in their final size.
    Performer(const Manner& manner, const Skeleton& skeleton, const Surface& body, float size);

    /// One stance for each frame.
    std::vector<Stance> Perform(const Motion& motion) const;

private:
    using Matrices = std::array<engine::Matrix4, BoneCount>;

    Stance Strike(const Pose& pose, float wingPhase) const;
    void TurnTrunk(Stance& stance, const Pose& pose) const;
    void TurnLimbs(Stance& stance, const Pose& pose, float wingPhase) const;
    Quaternion Toppled(float degrees) const;
    float FindLyingAngle() const;

    /// What leads from each bone's own space to the model's.
    Matrices Place(const Stance& stance) const;
    float LowestPoint(const Stance& stance) const;
    void Trail(Bone bone, const std::vector<Matrices>& places, Playing playing, std::vector<Stance>& stances) const;

    Manner m_manner;
    Skeleton m_skeleton;
    float m_size;
    /// Points of the body that can bear its weight, each relative to its bone.
    std::vector<std::pair<Bone, Vector3>> m_supports;
    float m_lyingAngle = 0;
    std::array<Vector3, BoneCount> m_tips = {}; ///< Where the weight of each bone's flesh is, relative to the bone.
};
