/// The bones that all characters choose from. Equal names let actions and effects find their place on any of them.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

/// Parents stand before their children, and a left bone right after its right twin.
// clang-format off
enum Bone : uint8_t {
    Root, ///< Carries the way that a clip travels, and squash and stretch. It never turns.
    Hips, Spine, Head, Crest, CrestTip, Tail, TailTip,
    Arm, LeftArm, Forearm, LeftForearm, Leg, LeftLeg, Shin, LeftShin, Ear, LeftEar, Wing, LeftWing,
    BoneCount
};

struct BoneFacts {
    const char* name;
    Bone parent;
    float looseness = 0.0f; ///< How much it trails behind and swings on, 0 to 1.
};

inline constexpr std::array<BoneFacts, BoneCount> Bones = {{
    {"c_c1", Root}, {"Hips", Root}, {"Spine", Hips}, {"Head", Spine, 0.2f},
    {"Crest", Head, 0.7f}, {"Crest_Tip", Crest, 1.0f}, {"Tail", Hips, 0.7f}, {"Tail_Tip", Tail, 1.0f},
    {"Arm_R", Spine}, {"Arm_L", Spine}, {"Forearm_R", Arm}, {"Forearm_L", LeftArm},
    {"Leg_R", Hips}, {"Leg_L", Hips}, {"Shin_R", Leg}, {"Shin_L", LeftLeg},
    {"Ear_R", Head, 0.9f}, {"Ear_L", Head, 0.9f}, {"Wing_R", Spine, 0.5f}, {"Wing_L", Spine, 0.5f},
}};
// clang-format on

/// The same bone on the other side; one in the middle is its own twin.
constexpr Bone Twin(Bone bone) {
    if (bone < Arm) return bone;
    return static_cast<Bone>((bone - Arm) % 2 ? bone - 1 : bone + 1);
}
