/// Something that an actor throws or shoots. It plays an action file of its own and hits in its owner's name, with the
/// stats that the owner had when it was fired. A mover on the same object moves it.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "battle/actors/acting/PictureChanges.h"
#include "battle/hits/MBHitableObject.h"
#include "battle/projectiles/IQZProjectile.h"
#include "records/medals/MBStateBase.h"

namespace game {

class MBActionBase;
class QZProjectile;
struct ProjectileSignal;

/// Who fires a projectile, and from where.
struct ProjectileFiring {
    engine::Ref<QZActor> ownerActor;
    const MBStateBase& ownerState;
    const MBAbilityState& ownerAbilityState;
    engine::GameObject& baseTrans;
    const ProjectileSignal& signal;
    std::shared_ptr<DamageCommonSignal> damageSignal; ///< the signal's shared record
    TableEnum::SkillType skillType = TableEnum::SkillType::Normal;
    std::int32_t skillIndex = 0;
    engine::Ref<QZActor> parentIsProjectilePrevTarget = {};
    engine::Ref<QZActor> setConditionSkillTarget = {};
    engine::Ref<QZProjectile> parentProjectile = {};
    std::string takenActionName = {};
};

class QZProjectile : public ComponentEx {
    ENGINE_CLASS(QZProjectile, ComponentEx)

public:
    using ProjectileState = game::ProjectileState;
    using ParentCondition = game::ParentCondition;
    using ProjectileTargetType = TableEnum::ProjectileTargetType;

    /// From the signal's pool; absent if it has none or the pool declines. The mover chooses the target when it starts.
    static engine::Ref<QZProjectile> CreateProjectile(const ProjectileFiring& firing);
    /// Hands all that an actor owns or is aimed at by over to its new body.
    static void ApplyChangeActorToTarget(const engine::Ref<QZActor>& origActor,
                                         const engine::Ref<QZActor>& changeActor);
    /// Empties the list of those that fly; with `destroyObject` they end too.
    static void Flush(bool destroyObject);
    static const std::vector<engine::Ref<QZProjectile>>& listCreatedProjectile() { return s_created; }

    virtual void Initialize(const engine::Ref<QZActor>& ownerActor, const MBStateBase& ownerState,
                            const MBAbilityState& ownerAbilityState, std::shared_ptr<DamageCommonSignal> damageSignal);
    void SetAbility(TableEnum::SkillType skillType, std::int32_t skillIndex);

    bool IsState(ProjectileState flags) const;
    void SetActionQueue(const std::string& actionName, int loopCount, float blendFrame, float startFrame,
                        bool ignoreSameAction);
    /// Queues the action with the usual blend, unless it is the current one.
    void RequestAction(const std::string& actionName);
    const std::string& GetCurrentAction() const;
    /// Level: the way that it last moved, or else the way that it faces.
    engine::Vector3 GetAttackDir() const;
    void ClearLastHitResult();
    engine::Ref<MBActionBase> actionBase() const { return m_actionBase; }

    virtual void OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                          bool firstEnterSignal);
    /// Ends a camera effect early, as of a rumbling shot that hits.
    virtual void OnOutRangeSignal(ActionSignal& signal, int signalArrayIndex);
    virtual void OnChangeAction(bool isMixedAction, int changeActionIndex, int prevActionIndex);

    /// Absent once it has gone to its pool: the shot flies on, and hits nobody.
    engine::Ref<QZActor> OwnerInPlay() const { return m_ownerInPlay; }

    engine::Ref<QZActor> ownerActor;                              ///< even in its pool
    std::shared_ptr<DamageCommonSignal> representationDamageInfo; ///< in place of those of its own hit signals
    Held<QZActor> targetActor;
    Held<QZActor> parentIsProjectilePrevTarget; ///< the target of the projectile that fired it
    Held<QZActor> conditionSkillTarget;
    ProjectileState state = ProjectileState::None;
    engine::Ref<IQZProjectile> scriptBase;
    ProjectileTargetType targetType{};
    std::vector<ParentCondition> parentCondition;
    std::string parentConditionDoAction;
    HitableObjects listLastHitResult;
    HitableObjects listLastAbilityResult;
    engine::Vector3 origScale;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    void Place(const ProjectileFiring& firing, float scaleFactor);
    void PrepareMover(const ProjectileFiring& firing, float scaleFactor);
    void ForgetHits();
    HitSource Source() const;
    void HitWithDamage(const ActionSignal& signal);
    void HitWithAbility(ActionSignal& signal);
    void FireChild(const ActionSignal& signal, const ProjectileSignal& record);
    bool Holds(ParentCondition conditions) const;

    static inline std::vector<engine::Ref<QZProjectile>> s_created;

    Held<QZActor> m_ownerInPlay;
    engine::Ref<MBActionBase> m_actionBase;
    DamageIgnoreLists dicHitSignalHitedActor;
    AbilityIgnoreLists dicAbilitySignalHitedActor;
    MBStateBase m_ownerState;
    engine::Ref<MBAbilityState> m_ownerAbilityState;
    TableEnum::SkillType m_skillType = TableEnum::SkillType::Normal;
    std::int32_t m_skillIndex = 0;
    engine::Vector3 lastForward;
    engine::Vector3 prevPosition;
    std::string ownerLastAction;
    Held<QZProjectile> parentProjectile;
    bool insertActionEventReceiver = false;
    PictureChanges m_pictureChanges;
    std::string takenActionName; // the owner's action in which it was fired
};

} // namespace game
