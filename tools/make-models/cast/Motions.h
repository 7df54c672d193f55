/// What characters do, written once as key poses and acted by each in its own build.
#pragma once

#include "Character.h"

inline constexpr int FramesPerSecond = 30;

/// The dials of a pose; all are 0 at rest. Ways are in units for a character of common size, turns in degrees.
enum Dial {
    Lift,
    Ahead,
    Stretch, ///< 0.1 is a tenth higher, and thinner for it.
    Shrink,  ///< 1 is gone.
    Fallen,  ///< 1 lies as flat as the build allows.
    Landed,  ///< 1 brings a flyer to the ground.
    // The whole body: forward, to its right, and tipping to its left. A flip is a pitch that no build tones down.
    Pitch,
    Flip,
    Turn,
    Roll,
    // The chest and then the head, each in the same three ways.
    Bend,
    Twist,
    Lean,
    Nod,
    Look,
    Tilt,
    // Both arms; the right one forward and the left one back; the right one alone.
    ArmsForward,
    ArmsOut,
    Elbows,
    ArmSwing,
    RightForward,
    RightOut,
    RightElbow,
    LegsForward,
    LegsOut,
    Knees,
    Stride,
    KneeSwing,
    Chop,  ///< Tips what the right hand holds forward.
    Droop, ///< Lets ears and crest hang.
    Wag,
    Spread, ///< Opens the wings.
    DialCount
};

struct Pose {
    Pose() = default;
    Pose(std::initializer_list<std::pair<Dial, float>> settings);

    float operator[](Dial dial) const { return dials[dial]; }
    float& operator[](Dial dial) { return dials[dial]; }

    std::array<float, DialCount> dials = {};
};

enum class Playing { Once, Loop };

struct Motion {
    /// The clip's name, then those of other actions that show the same.
    std::vector<std::string> names;
    Playing playing = Playing::Once;
    std::vector<Pose> frames; ///< A loop's last one equals its first.
};

std::vector<Motion> CreatureMotions(const Manner& manner);
std::vector<Motion> AvatarMotions(const Manner& manner);
