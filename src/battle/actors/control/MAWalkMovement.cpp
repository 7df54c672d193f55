/*
 * Carries out walks, turns, knock-backs and falls in one pass per frame. Most orders just record a
 * goal, a facing or speeds, or add to m_movement, while a warp and an immediate turn act at once.
 * UpdateMovement gathers the frame's shares in m_movement, moves the capsule by the sum and clears
 * it for the next frame. The order of its steps counts, because a push is tested from where the
 * shares before it would lead. The ends of walks and falls are noted on the way, and Report
 * announces them once the actor has moved.
 */
#include "battle/actors/control/MAWalkMovement.h"

#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/stage/HeightDivision.h"
#include "core/util/MathEx.h"
#include "engine/objects/Clock.h"
#include "engine/physics/CapsuleMover.h"

namespace game {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

CLASS_TABLE(MAMovementBase)
CLASS_TABLE(MAWalkMovement)

namespace {

/// How near counts as there, for an actor that makes no way.
constexpr float ArrivalWithoutStep = 0.1f;
/// How far a standing actor is pressed down in each frame, to follow the ground.
constexpr float GroundPress = 0.3f;
/// A move that changes the height by less is a level one.
constexpr float LevelTolerance = 0.01f;

/// In these, an actor's clip shows what a blow does to it.
constexpr ActionState StateOfBlows = ActionState::Hit | ActionState::Down | ActionState::Air | ActionState::Die;

float AngleBetween(const Vector2& a, const Vector2& b) {
    // Rounding can bring the product of two unit vectors just above 1, where acos has no result;
    // hence the clamp. Both vectors must have unit length.
    return MathEx::Rad2Deg(std::acos(std::clamp(Dot(a, b), -1.0f, 1.0f)));
}

/// The way that a knock-back makes along one axis in this frame. Its speed ends at 0, and never turns round.
float Slide(float& speed, float resistance) {
    constexpr float Most = std::numeric_limits<float>::max();
    const float before = speed;
    const float way = MathEx::CalcMovement(speed, engine::Clock::Delta(), before > 0.0f ? Most : 0.0f,
                                           before > 0.0f ? 0.0f : -Most, resistance);
    // A changed sign counts as a stop: a speed of 2 that comes out as -0.5 gives a product of -1,
    // and so becomes 0.
    if (before * speed <= 0.0f) speed = 0.0f;
    return way;
}

} // namespace

void MAWalkMovement::OnCreate() {
    MAMovementBase::OnCreate();
    m_gravityOffset = 0.0f;
    moveAccelRatio = 1.0f;
    m_movement = {};
    // A command may come before the first frame.
    m_actorBase = GetComponent<QZActor>();
    m_aniBase = GetComponent<MBAniBase>();
    m_stateBase = GetComponent<MAState>();
    m_ccBase = GetComponent<engine::CapsuleMover>();
}

void MAWalkMovement::OnEnable() {
    ResetMove();
    ResetLook();
    m_velocity = m_velocityResistance = {};
}

void MAWalkMovement::OnFrame() {
    MAMovementBase::OnFrame();
    UpdateMovement();
    Report();
}

// Orders

void MAWalkMovement::MoveRight(float distance) {
    m_movement += Cross(m_moveDir, Owner().Up()) * distance;
}

bool MAWalkMovement::MovePos(const Vector3& pos, const Vector2& arrivalLookDir, const MoveOptions& options) {
    const bool hasPath = Plan(pos, arrivalLookDir, options);
    if (hasPath || !options.notMoveIfCantMovePos) m_targetMoveActor = nullptr;
    return hasPath;
}

void MAWalkMovement::MoveTarget(const Ref<QZActor>& targetActor, float stopDistance, UnitSizes unitSizes,
                                const MoveOptions& options) {
    if (!IsInPlay(targetActor)) return;
    m_targetMoveActor = targetActor;
    m_targetMoveStopDistance = stopDistance;
    if (unitSizes == UnitSizes::Include)
        m_targetMoveStopDistance += m_stateBase->unitSize() + targetActor->stateBase()->unitSize();
    Plan(targetActor->Owner().Position(), {}, options);
    // Set after Plan, which clears it. UpdateWalk needs it to notice that the actor it walks to
    // has gone.
    m_doMoveToActor = true;
}

// Both vectors are taken by value because MoveImmediate passes the last node of the very list that
// is cleared here; a reference to it would dangle.
bool MAWalkMovement::Plan(Vector3 pos, Vector2 arrivalLookDir, const MoveOptions& options) {
    const Vector3 from = Owner().Position();
    m_listPathNode.clear();
    m_doMoveToActor = false;
    // Without a path finder or a grid this counts as having a path, but the list stays empty and
    // UpdateWalk heads straight for m_movePos.
    const bool hasPath = !options.usePathFinder || !currentHeight || currentHeight->FindPath(from, pos, m_listPathNode);
    if (!hasPath && options.notMoveIfCantMovePos) {
        m_listPathNode.clear();
        return false;
    }

    m_arrivalLookDir = arrivalLookDir;
    m_movePos = pos;
    m_refreshZVector = options.refreshLookDir;
    if (options.refreshLookDir) m_targetLookDir = Normalize(OnGround(pos - from));
    if (options.refreshMoveDir) m_moveDir = Normalize(pos - from);
    return hasPath;
}

void MAWalkMovement::ResetMove() {
    m_movePos.reset();
    m_targetMoveActor = nullptr;
    m_doMoveToActor = false;
    m_listPathNode.clear();
}

void MAWalkMovement::MoveImmediate(const Vector3& pos) {
    Owner().SetPosition(pos);
    // Lets the next MoveController check the result of its move even if the actor isn't in the
    // Move state.
    m_updateWarp = true;
    if (!m_movePos || m_listPathNode.empty()) return;
    Plan(m_targetLookActor ? m_targetLookActor->Owner().Position() : m_listPathNode.back(), m_arrivalLookDir,
         {.refreshLookDir = m_refreshZVector});
}

void MAWalkMovement::LookDir(const Vector2& lookDir, Immediate immediate) {
    if (immediate == Immediate::Yes) Owner().SetForward(FromGround(lookDir));
    m_targetLookDir = immediate == Immediate::Yes ? Vector2{} : lookDir;
}

void MAWalkMovement::ResetLook() {
    m_targetLookDir = {};
    m_targetLookActor = nullptr;
}

Vector3 MAWalkMovement::GetLookDir() const {
    return m_targetLookDir == Vector2{} ? Owner().Forward() : FromGround(m_targetLookDir);
}

void MAWalkMovement::SetVelocity(const Vector3& velocity, const Vector3& velocityResistance,
                                 const Vector3& velocityForward) {
    m_velocity = velocity;
    m_velocityResistance = velocityResistance;
    m_velocityZVector = velocityForward;
}

void MAWalkMovement::SetZigZagMoveTarget(float angle, float delta) {
    m_zigzagMoveTargetAngle = angle;
    m_zigzagDelta.Reset(delta, false);
}

// Each frame

void MAWalkMovement::UpdateMovement() {
    m_onStop = m_onDrop = false;
    // The exchange empties m_movement before the check runs. WithinOpenGround adds m_movement to
    // the push it tests, so the same push would otherwise count twice.
    m_movement = WithinOpenGround(std::exchange(m_movement, {})); // Others have pushed since the last frame.
    Vector3 rootMotion = Owner().Rotation() * RootMotion();
    if (m_actorBase->IsState(StateOfBlows)) rootMotion = WithinOpenGround(rootMotion);
    m_movement += rootMotion;

    // Noted before UpdateWalk, which may drop the last node of the path.
    const bool followsPath = m_movePos && !m_listPathNode.empty();
    if (m_movePos) UpdateWalk();
    // Comes after the walk, so that an actor to look at overrules the way it goes; UpdateTurn then
    // carries out whichever direction is left.
    UpdateLookActor(followsPath);
    UpdateTurn();

    m_movement += WithinOpenGround(UpdateKnockBack());
    // Any other vertical share holds the fall back for this frame. In a frame of 0.05 seconds the
    // offset grows by 0.8 * 0.8 * 0.05 = 0.032, so a fall that begins at 0.1 first goes down by
    // 0.132.
    if (m_movement.y == 0.0f && m_gravityOffset > 0.0f) {
        m_gravityOffset += gravityVelocity * gravityVelocity * engine::Clock::Delta();
        m_movement.y = -m_gravityOffset;
    }

    const float height = Owner().Position().y;
    MoveController();
    const Vector3 position = Owner().Position();
    ignoreRootMotionPosition = position - rootMotion;
    // It was sent downwards but is no lower than before the move, so the ground has stopped it.
    if (m_gravityOffset > 0.0f && position.y >= height) {
        m_gravityOffset = 0.0f;
        m_onDrop = true;
    }
    m_movement = {};
    if (currentHeight && currentHeight->GetAttribute(position) == 0) lastValidateValidAttributeBlock = position;
}

Vector3 MAWalkMovement::RootMotion() const {
    return m_aniBase ? m_aniBase->calcAniDistnace() : Vector3{};
}

void MAWalkMovement::UpdateWalk() {
    const bool walksToActor = bool(m_targetMoveActor);
    const bool followsPath = !m_listPathNode.empty();
    // On the last stretch it aims at where the other actor is now, since that one may have moved
    // after the path was planned.
    const Vector3 target = walksToActor && m_listPathNode.size() <= 1 ? m_targetMoveActor->Owner().Position()
                           : followsPath                              ? m_listPathNode.front()
                                                                      : *m_movePos;
    const Vector3 way = Level(target - Owner().Position());
    const float distance = Length(way);
    const float step = StepLength(walksToActor);
    const Vector3 dir = ZigZag(Normalize(way));
    const float delta = engine::Clock::Delta();

    if (distance <= (step > 0.0f ? step : step + ArrivalWithoutStep)) {
        // Near an actor, the remaining distance still contains the stop distance, so only a
        // fraction is walked: 2 in a frame of 0.02 seconds gives 0.04. Any other goal is closed in
        // on by the whole rest.
        m_movement += walksToActor ? dir * distance * delta : dir * distance;
        PassNode(target);
    } else if (m_pathMoveInterruptCollision && distance <= m_stateBase->unitSize()) {
        if (!walksToActor) m_movement += dir * distance;
        // A node less than a body's size away counts as reached once the last move ran into
        // something; otherwise it could go on pushing towards a place it can't get to.
        PassNode(target);
    } else {
        // With no turn pending it faces its way at once; a pending one is left to UpdateTurn,
        // which goes by the turning speed.
        if (followsPath || m_refreshZVector)
            LookDir(Normalize(OnGround(dir)), m_targetLookDir == Vector2{} ? Immediate::Yes : Immediate::No);
        m_moveDir = dir;
        m_movement += dir * m_stateBase->status.moveSpeed * moveAccelRatio * delta;
        // The actor it was walking to is gone, so the walk ends with this step.
        if (m_doMoveToActor && !walksToActor) m_onStop = true;
    }
    // Scales all that was gathered so far, pushes and root motion included. The knock-back and the
    // fall are added later and keep their size.
    m_movement = m_movement * (m_actorBase->actionBase()->fps() / ActionFramesPerSecond);
}

/// How far from its goal it is there.
float MAWalkMovement::StepLength(bool walksToActor) const {
    const float speed = m_stateBase->status.moveSpeed;
    float step =
        speed > 0.0f ? speed * moveAccelRatio * engine::Clock::Delta() : Length(Vector2{m_movement.x, m_movement.y});
    if ((step == 0.0f || speed > 0.0f) && !m_actorBase->IsState(ActionState::Move))
        step += Length(OnGround(RootMotion()));
    // A speed of 5 with a factor of 1 makes a step of 0.1 in 0.02 seconds. With a stop distance of
    // 2.2 the walk is over from 2.3 on.
    return walksToActor ? step + m_targetMoveStopDistance : step;
}

Vector3 MAWalkMovement::ZigZag(const Vector3& dir) {
    Vector3 turned = dir;
    if (m_zigzagMoveTargetAngle != 0.0f && m_zigzagDelta.Update(1.0f)) {
        // Starts at the full angle and fades out: 30 degrees are down to 15 at a ratio of 0.5.
        const float angle = engine::LerpAngle(m_zigzagMoveTargetAngle, 0.0f, m_zigzagDelta.ratio());
        turned = engine::Quaternion::AngleAxis(angle, Vector3::Up()) * dir;
    }
    if (!m_zigzagDelta.isActive()) m_zigzagMoveTargetAngle = 0.0f;
    return turned;
}

void MAWalkMovement::PassNode(const Vector3& reached) {
    if (!m_listPathNode.empty()) m_listPathNode.erase(m_listPathNode.begin());
    if (m_listPathNode.empty()) {
        // The goal itself is kept until Report, so the rest of this frame still sees a walk.
        m_onStop = true;
        return;
    }
    m_movePos = m_listPathNode.front();
    m_targetLookDir = Normalize(OnGround(*m_movePos - reached));
}

float MAWalkMovement::TurnOfFrame() const {
    return m_stateBase->rotateSpeed * engine::Clock::Delta();
}

bool MAWalkMovement::IsWithinTurn(const Vector2& dir) const {
    return AngleBetween(dir, OnGround(Owner().Forward())) <= TurnOfFrame();
}

void MAWalkMovement::UpdateLookActor(bool followsPath) {
    if (!m_targetLookActor || m_stateBase->abilityStateBase->IsApplyAbility(TableEnum::AbilityID::Freeze)) return;
    const Vector2 dir = Normalize(OnGround(m_targetLookActor->Owner().Position() - Owner().Position()));
    // The direction is zero when both stand on the same spot, and there is nothing to face then.
    if (dir != Vector2{}) LookDir(dir, IsWithinTurn(dir) ? Immediate::Yes : Immediate::No);
    if (!followsPath) m_targetLookDir = dir;
}

void MAWalkMovement::UpdateTurn() {
    if (m_targetLookDir == Vector2{}) return;
    // A direction of another length would never be reached.
    const Vector2 dir = Normalize(m_targetLookDir);
    // With 360 degrees a second and a frame of 0.02 seconds a turn is 7.2 degrees. From 20 degrees
    // off, the first frame leaves 12.8; the second leaves 5.6, which is within one turn, and the
    // check below snaps to the direction.
    if (!IsWithinTurn(dir)) {
        const bool turnsLeft = Cross(FromGround(dir), Owner().Forward()).y > 0.0f;
        Owner().SetRotation(Owner().Rotation() *
                            engine::Quaternion::AngleAxis(turnsLeft ? -TurnOfFrame() : TurnOfFrame(), Vector3::Up()));
    }
    if (IsWithinTurn(dir)) LookDir(dir, Immediate::Yes);
}

Vector3 MAWalkMovement::UpdateKnockBack() {
    Vector3 way;
    if (m_velocity.x != 0.0f)
        way += Cross(m_velocityZVector, Vector3::Up()) * Slide(m_velocity.x, m_velocityResistance.x);
    if (m_velocity.y != 0.0f) {
        way += Vector3::Up() * Slide(m_velocity.y, m_velocityResistance.y);
        // The vertical speed has just run out, and here the fall begins. The height is zeroed
        // because UpdateMovement lets the actor fall only in a frame without other vertical
        // movement.
        if (m_velocity.y == 0.0f) {
            m_gravityOffset = gravityBeginValue;
            way.y = 0.0f;
        }
    }
    if (m_velocity.z != 0.0f) way += m_velocityZVector * Slide(m_velocity.z, m_velocityResistance.z);
    return way;
}

/// What a push may add to this frame's move. It drives nobody from open ground to where one can't walk, since no way
/// would lead back from there. At the edge one slides along.
Vector3 MAWalkMovement::WithinOpenGround(const Vector3& push) const {
    const auto isOpen = [this](const Vector3& place) { return currentHeight->GetAttribute(place) == 0; };
    const Vector3 position = Owner().Position();
    // An actor already off open ground may be pushed freely, so that it can get out. The grid is
    // tested first because isOpen uses it.
    if (!currentHeight || !isOpen(position)) return push;
    // For a push of (1, 0, 2) it tries the whole, then (1, 0, 0), then (0, 0, 2). If all of them
    // end on closed cells, just the height remains.
    for (const Vector3& way : {push, Vector3{push.x, push.y, 0.0f}, Vector3{0.0f, push.y, push.z}})
        if (isOpen(position + m_movement + way)) return way;
    return {0.0f, push.y, 0.0f};
}

void MAWalkMovement::MoveController() {
    if (!m_actorBase->IsState(ActionState::Die) && m_movement.y == 0.0f && m_gravityOffset == 0.0f &&
        m_ccBase->Radius() > 0.0f)
        m_movement.y = -GroundPress;

    const Vector3 from = Owner().Position();
    const engine::Contacts contacts = m_ccBase->Move(m_movement);
    // Cleared before the early return, so that a collision doesn't outlast the walk in which it
    // happened.
    m_pathMoveInterruptCollision = false;
    if (!m_actorBase->IsState(ActionState::Move) && !m_updateWarp) return;

    // The controller may not carry it farther than it was asked to.
    const Vector3 moved = Owner().Position() - from;
    // Asked for (0.1, -0.3, 0) but carried 0.5 along the ground, it compares 0.25 with 0.1 and is
    // put back to 0.1 from its start. Moves that change the height, as on steps, are left alone.
    if (LengthSquared(OnGround(moved)) > LengthSquared(m_movement) && std::abs(moved.y) < LevelTolerance)
        Owner().SetPosition(from + Level(m_movement));
    m_pathMoveInterruptCollision = contacts.sides && contacts.below && !m_listPathNode.empty();
    m_updateWarp = false;
}

void MAWalkMovement::Report() {
    if (m_onStop) {
        // The walk is cleared before the message goes out, so that a receiver can order a new one
        // without losing it here.
        m_movePos.reset();
        m_doMoveToActor = false;
        m_targetMoveActor = nullptr;
        if (m_arrivalLookDir != Vector2{}) LookDir(std::exchange(m_arrivalLookDir, {}), Immediate::Yes);
        Owner().SendMessage("OnStop");
    }
    if (m_onDrop) Owner().SendMessage("OnDrop");
}

} // namespace game
