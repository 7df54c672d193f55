/// Moves an actor over the ground. Once a frame it adds up root motion, its walk, a knock-back and its fall, and hands
/// the sum to the character controller. Its object hears "OnStop" when a walk ends and "OnDrop" when it lands.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "battle/actors/control/MAMovementBase.h"
#include "core/util/DeltaImp.h"

#include <optional>

namespace engine {
class CapsuleMover;
}

namespace game {

class MAState;
class MBAniBase;

class MAWalkMovement : public MAMovementBase {
    ENGINE_CLASS(MAWalkMovement, MAMovementBase)

public:
    /// A fall begins with steps of `gravityBeginValue` a frame, which grow by the square of `gravityVelocity` a second.
    static constexpr float gravityVelocity = 0.8f;
    static constexpr float gravityBeginValue = 0.1f;

    void MoveToWorld(const engine::Vector3& offset) override { m_movement += offset; }
    void MoveForward(float distance) override { m_movement += m_moveDir * distance; }
    void MoveRight(float distance) override;
    engine::Vector3 GetCurrentMovement() const override { return m_movement; }

    bool MovePos(const engine::Vector3& pos, const engine::Vector2& arrivalLookDir,
                 const MoveOptions& options) override;
    void MoveTarget(const engine::Ref<QZActor>& targetActor, float stopDistance, UnitSizes unitSizes,
                    const MoveOptions& options) override;
    void ResetMove() override;
    void MoveImmediate(const engine::Vector3& pos) override;
    /// Its destination or the next node of its path; zero while it doesn't walk.
    engine::Vector3 GetMovePos() const { return m_movePos.value_or(engine::Vector3{}); }
    const engine::Vector3& GetMoveDir() const { return m_moveDir; }
    void SetMoveDir(const engine::Vector3& moveDir) { m_moveDir = moveDir; }

    void LookDir(const engine::Vector2& lookDir, Immediate immediate) override;
    void LookTarget(const engine::Ref<QZActor>& actor) override { m_targetLookActor = actor; }
    void ResetLook() override;
    /// Zero while it doesn't turn.
    const engine::Vector2& GetTargetLookDir() const { return m_targetLookDir; }
    /// Where it faces once it has turned.
    engine::Vector3 GetLookDir() const;

    void SetVelocity(const engine::Vector3& velocity, const engine::Vector3& velocityResistance,
                     const engine::Vector3& velocityForward) override;
    engine::Vector3 GetVelocity() const override { return m_velocity; }
    engine::Vector3 GetVelocityResistance() const override { return m_velocityResistance; }
    float GetGravityOffset() const override { return m_gravityOffset; }
    void ResetGravityOffset() override { m_gravityOffset = 0.0f; }
    void SetZigZagMoveTarget(float angle, float delta) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    /// False when there is no path.
    bool Plan(engine::Vector3 pos, engine::Vector2 arrivalLookDir, const MoveOptions& options);
    void UpdateMovement();
    /// How far the clip moves the actor in this frame, in the actor's own axes.
    engine::Vector3 RootMotion() const;
    void UpdateWalk();
    float StepLength(bool walksToActor) const;
    engine::Vector3 ZigZag(const engine::Vector3& dir);
    void PassNode(const engine::Vector3& reached);
    float TurnOfFrame() const;
    bool IsWithinTurn(const engine::Vector2& dir) const;
    void UpdateLookActor(bool followsPath);
    void UpdateTurn();
    engine::Vector3 UpdateKnockBack();
    engine::Vector3 WithinOpenGround(const engine::Vector3& push) const;
    void MoveController();
    void Report();

    engine::Vector3 m_movement; // gathered for this frame

    std::optional<engine::Vector3> m_movePos;
    engine::Vector3 m_moveDir;
    std::vector<engine::Vector3> m_listPathNode; // the next one first
    engine::Vector2 m_arrivalLookDir;
    Held<QZActor> m_targetMoveActor;
    float m_targetMoveStopDistance = 0.0f;
    bool m_doMoveToActor = false;
    bool m_refreshZVector = false;             // it faces its way
    bool m_pathMoveInterruptCollision = false; // its last move along a path ran into something
    bool m_updateWarp = false;
    float m_zigzagMoveTargetAngle = 0.0f;
    DeltaImp m_zigzagDelta{0.0f, VariationType::Increase, false};

    engine::Vector2 m_targetLookDir;
    Held<QZActor> m_targetLookActor;

    engine::Vector3 m_velocity;
    engine::Vector3 m_velocityResistance;
    engine::Vector3 m_velocityZVector;
    float m_gravityOffset = 0.0f;

    // What this frame has to report.
    bool m_onStop = false;
    bool m_onDrop = false;

    engine::Ref<QZActor> m_actorBase;
    engine::Ref<MBAniBase> m_aniBase;
    engine::Ref<MAState> m_stateBase;
    engine::Ref<engine::CapsuleMover> m_ccBase;
};

} // namespace game
