/// How an actor is moved: the operations that commands, signals and abilities use. This base stands still.
///
/// A direction in two dimensions is the x and z of one in three. Angles are in degrees.
#pragma once

#include "battle/actors/ActorTypes.h"
#include "core/ComponentEx.h"

namespace game {

class HeightDivision;

/// A direction as seen from above, and back.
inline engine::Vector2 OnGround(const engine::Vector3& direction) {
    return {direction.x, direction.z};
}
inline engine::Vector3 FromGround(const engine::Vector2& direction) {
    return {direction.x, 0.0f, direction.y};
}
/// The way without its height.
inline engine::Vector3 Level(const engine::Vector3& way) {
    return {way.x, 0.0f, way.z};
}

struct MoveOptions {
    bool refreshLookDir = true; ///< it faces its way
    bool refreshMoveDir = true;
    bool usePathFinder = true;
    bool notMoveIfCantMovePos = false; ///< otherwise it walks straight on where there is no path
};

class MAMovementBase : public ComponentEx {
    ENGINE_CLASS(MAMovementBase, ComponentEx)

public:
    /// Whether a distance to another actor is that between their bodies.
    enum class UnitSizes { Ignore, Include };

    // Added to this frame's move.
    virtual void MoveToWorld(const engine::Vector3& offset) {}
    virtual void MoveForward(float distance) {}
    virtual void MoveRight(float distance) {}
    virtual engine::Vector3 GetCurrentMovement() const { return {}; }

    /// False when there is no path. A zero `arrivalLookDir` stands for none.
    virtual bool MovePos(const engine::Vector3& pos, const engine::Vector2& arrivalLookDir,
                         const MoveOptions& options) {
        return true;
    }
    virtual void MoveTarget(const engine::Ref<QZActor>& targetActor, float stopDistance, UnitSizes unitSizes,
                            const MoveOptions& options) {}
    /// Ends a walk without a word.
    virtual void ResetMove() {}
    /// A warp; a walk along a path goes on from there.
    virtual void MoveImmediate(const engine::Vector3& pos) {}

    virtual void LookDir(const engine::Vector2& lookDir, Immediate immediate) {}
    /// Keeps facing it.
    virtual void LookTarget(const engine::Ref<QZActor>& actor) {}
    virtual void ResetLook() {}

    /// A knock-back: speeds and their accelerations sideways, upwards and along `velocityForward`.
    virtual void SetVelocity(const engine::Vector3& velocity, const engine::Vector3& velocityResistance,
                             const engine::Vector3& velocityForward) {}
    virtual engine::Vector3 GetVelocity() const { return {}; }
    virtual engine::Vector3 GetVelocityResistance() const { return {}; }
    /// How far it falls in a frame; 0 on the ground.
    virtual float GetGravityOffset() const { return 0.0f; }
    virtual void ResetGravityOffset() {}
    /// Turns its walk aside by the angle, and back within `delta` seconds.
    virtual void SetZigZagMoveTarget(float angle, float delta) {}

    float moveAccelRatio = 1.0f;                     ///< a factor on its walking speed
    engine::Vector3 ignoreRootMotionPosition;        ///< where it would be without this frame's root motion
    engine::Ref<HeightDivision> currentHeight;       ///< the stage's grid; without one no paths are sought
    engine::Vector3 lastValidateValidAttributeBlock; ///< where it last stood on a free cell
};

} // namespace game
