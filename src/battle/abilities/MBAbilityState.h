/// The abilities that act on an actor, or the sums of them that a projectile carries along.
///
/// An ability takes effect at once; one that ends leaves the lists late in the frame. Any effect may kill the owner,
/// clear this state or change the owner's body, in the middle of a walk over its lists.
///
/// Its sources: MBAbilityState.cpp (bookkeeping) and AbilityEffects.cpp (values, immunity, dispel and steal).
#pragma once

#include "battle/abilities/AbilityValue.h"
#include "battle/abilities/ImmunityTable.h"
#include "battle/abilities/kinds/IAbility.h"
#include "core/ComponentEx.h"

#include <map>
#include <span>

namespace game {

class MBActionBase;
class MBState;

class MBAbilityState : public ComponentEx, public ImmunityTable {
    ENGINE_CLASS(MBAbilityState, ComponentEx)

public:
    using AbilityID = TableEnum::AbilityID;
    using RemoveAbilityID = TableEnum::RemoveAbilityID;

    enum class Basics { Keep, Clear };
    /// Whether the limits of the game's options are installed.
    enum class Limits { Keep, Set };
    /// Whether a full clear also undoes what the kinds did to their holder: a frozen pose, a shield, another body.
    enum class Kinds { Clear, Uninitialize };

    /// Back to no abilities at once. The kinds are dropped without being asked.
    virtual void Initialize(Basics basics);
    virtual void InitValue(Limits limits);
    /// Ends all abilities but the basic ones, late in the frame.
    virtual void AbilityClear(Kinds kinds);
    virtual void AbilityClear(std::int32_t abilityGroupID);

    /// A modifier that stays for good. False if the state has that instance already.
    virtual bool AddBasicAbilityData(const AbilityPtr& ability);
    void AddBasicAbilityData(std::span<const AbilityPtr> abilities);
    /// Takes the instance over, and gives it back to its pool when it refuses it: for a dead or an immune owner, say.
    /// Only one that is bound to an action stays the caller's, when the owner is no actor.
    virtual bool AddAbilityData(const AbilityPtr& ability, const AbilityPtr& cloneAbility = {});
    /// Adds several, without their instant effects on HP. `cloneAbilities` may be empty.
    void AddAbilityData(std::span<const AbilityPtr> abilities, std::span<const AbilityPtr> cloneAbilities);

    /// Gives the target the basic abilities, the sums and the flags.
    void Clone(MBAbilityState& target);
    void Clone(IMBHitableObject* hitable, MBAbilityState& target);
    /// For a projectile, which has no stats for abilities to act on: the target forgets its last owner, and gets the
    /// sums alone.
    void CloneSums(IMBHitableObject* hitable, MBAbilityState& target) const;

    // Queries. Abilities that are basic or bound to an action don't count.

    bool IsApplyAbility(AbilityID id) const { return m_updateAbilityDic.contains(id); }
    bool IsApplyAbilityByGroupID(std::int32_t groupID) const;
    /// No longer in its thaw, though the ability still counts as applied then.
    bool IsFrozen() const;
    bool IsExistsBuffType(TableEnum::BuffType type) const { return GetBuffCountByType(type) > 0; }
    int GetBuffCountByType(TableEnum::BuffType type) const;
    int GetAbilityCount(AbilityID id) const;
    /// The instances that have an icon; resets `refreshIcons`.
    AbilityList GetBuffIcons();
    const AbilityList& timeAbilityList() const { return m_timeAbilityList; }
    const AbilityList& basicsAbilityList() const { return m_basicsAbilityList; }

    /// A kind is for use within the call, never to be kept. Null when there is none of that class.
    template <class T>
    std::shared_ptr<T> GetUpdateAbility(AbilityID id) const {
        return std::dynamic_pointer_cast<T>(FindKind(id));
    }
    template <class T>
    std::vector<std::shared_ptr<T>> GetUpdateAbility() const {
        std::vector<std::shared_ptr<T>> kinds;
        for (const std::shared_ptr<IAbility>& kind : m_updateAbilityList)
            if (auto found = std::dynamic_pointer_cast<T>(kind)) kinds.push_back(std::move(found));
        return kinds;
    }
    template <class T>
    engine::Ref<T> GetActorBase() const {
        return dynamic_cast<T*>(m_hitableObject.Get());
    }

    /// Null without an owner, or once it has left the battle.
    IMBHitableObject* hitableBase() const { return IsInPlay(m_hitableObject) ? m_hitableBase : nullptr; }
    void SetHitableBase(IMBHitableObject* hitable);
    engine::Ref<MBState> stateBase() const { return m_stateBase; }
    engine::Ref<MBActionBase> actionBase() const { return m_actionBase; }

    bool isBarrier() const { return m_flags.Check(IsBarrier); }
    bool refreshIcons() const { return m_flags.Check(RefreshIcons); }
    /// Grows whenever `refreshIcons` is set, for those who share the icons with another reader.
    std::uint32_t iconChangeCount() const { return m_iconChangeCount; }
    /// While it is set, no kind's time runs.
    bool pauseUpdate() const { return m_flags.Check(PauseUpdate); }
    void SetIsBarrier(bool value) { m_flags.Assign(IsBarrier, value); }
    void SetRefreshIcons(bool value);
    void SetPauseUpdate(bool value) { m_flags.Assign(PauseUpdate, value); }

    float criticalRatio() const { return critical.ratio(); }
    float attackSpeedRatio() const { return attackSpeed.ratio(); }
    float moveSpeedRatio() const { return moveSpeed.ratio(); }
    float attackCoolTimeRatio() const { return attackCoolTime.ratio(); }
    float skillCoolTimeRatio() const { return skillCoolTime.ratio(); }
    float CalculateMoveSpeed(float speed) const { return moveSpeedRatio() * speed; }

    // Immunity, dispel and steal. A key is BuffAll, DebuffAll or the number of an AbilityID.

    /// A partial immunity weakens the instance and lets it through.
    bool IsImmuneAbility(QZAbility& ability);
    /// Each kind that it reaches takes one off the count, the latest first.
    void RemoveAbility(RemoveAbilityID key, std::int32_t grade, int& count);
    /// The robber gets copies with their full time.
    void LoseAbility(const engine::Ref<QZActor>& robber, RemoveAbilityID key, std::int32_t grade, int removeAmount);

    // For the kinds.

    /// Adds its modifiers, and does what it does at once.
    virtual void AddValue(const AbilityPtr& ability);
    /// Takes its modifiers and immunities back.
    virtual void RemoveValue(const AbilityPtr& ability);
    void AddDeleteAbilityList(const AbilityPtr& ability);
    void AddDeleteUpdateAbilityKey(AbilityID id);
    /// Gives the instances that have ended back to their pool.
    void UpdateDeleteAbility();
    void StartSpeedRoutine();
    void StopSpeedRoutine();
    /// Works the owner's stats out anew, without refilling its HP.
    void RefreshOwner();

    AbilityValue attack{0, 1.0f, AbilityValueType::Attack};
    AbilityValue skillAttack{0, 1.0f, AbilityValueType::SkillDamage};
    AbilityValue maxHp{0, 1.0f, AbilityValueType::MaxHp};
    AbilityValue defence{0, 1.0f, AbilityValueType::Defence};
    AbilityValue critical{0, 0.0f, AbilityValueType::Critical};
    AbilityValue criticalDamage{0, 0.0f, AbilityValueType::CriticalDamage};
    AbilityValue attackSpeed{0, 1.0f, AbilityValueType::AttackSpeed};
    AbilityValue moveSpeed{0, 1.0f, AbilityValueType::MoveSpeed};
    AbilityValue attackCoolTime{0, 1.0f, AbilityValueType::AttackCoolTime};
    /// No ability changes this one: they act on the skills' counters at once.
    AbilityValue skillCoolTime{0, 1.0f, AbilityValueType::SkillCoolTime};
    AbilityValue shield{0, 0.0f, AbilityValueType::Shield};
    AbilityValue damageImmune{0, 0.0f, AbilityValueType::DamageImmune};
    AbilityValue absorbHP{0, 0.0f, AbilityValueType::AbsorbHP};
    AbilityValue reflectDamage{0, 0.0f, AbilityValueType::ReflectDamage};
    AbilityValue allDamage{0, 1.0f, AbilityValueType::AllDamage};

protected:
    enum Flag : std::uint32_t {
        CCRemove = 1,          ///< a released instance gave a permission back, which another may still hold
        AbilityClearAsked = 2, ///< for late in the frame
        IsBarrier = 4,
        RefreshIcons = 8,
        CallUninitialize = 16, ///< the kinds stand still until the clear
        PauseUpdate = 32,
    };

    struct Flags {
        bool Check(std::uint32_t bits) const { return flag & bits; }
        void Set(std::uint32_t bits) { flag |= bits; }
        void Reset(std::uint32_t bits) { flag &= ~bits; }
        void Assign(std::uint32_t bits, bool value) { value ? Set(bits) : Reset(bits); }
        void Init() { flag = 0; }
        void Clone(Flags& target) const { target.Set(flag); }

        std::uint32_t flag = 0;
    };

    /// One instant change of the owner's HP; a negative damage heals.
    struct HpEffect {
        float damage = 0.0f;
        bool isPoison = false;
        bool isBurn = false;
        bool isCritical = false;
        float criticalDamage = 0.0f;
    };

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnEnable() override;

    virtual void AddValueUpdateRoutine(const QZAbility& ability);
    /// Tells whether a flag has changed.
    virtual bool RemoveValueUpdateRoutine(const QZAbility& ability);
    virtual engine::Routine SpeedRoutine();
    virtual void CrowdControlRoutine();
    /// Null when the ability gets no kind.
    virtual std::shared_ptr<IAbility> CreateAbilityRoutine(const QZAbility& ability);

    void ProcessHp(const QZAbility& ability, const HpEffect& effect);

    Flags m_flags;
    bool m_hasSpeedRoutine = false;

private:
    using Kind = std::shared_ptr<IAbility>;
    using Sum = AbilityValue MBAbilityState::*;

    /// The sums that abilities change.
    static std::span<const Sum> Sums();
    static Kind CreateAbility();

    Kind FindKind(AbilityID id) const;
    bool Refuses(QZAbility& ability);
    void SetBasicAbilityValue();
    void RemoveImmunities(const QZAbility& ability);
    void CopySums(MBAbilityState& target) const;
    void OnImmediateUpdateAbilityDelete();
    void DropTransformations();
    void DropQueuedKinds();
    void ClearKinds();
    void OnCheckedCondition(AbilityID id);

    void ApplyHpValue(const QZAbility& ability);
    void ApplyBurn(const QZAbility& ability);
    void ApplyExtraDamage(const QZAbility& ability);
    /// The kinds that a dispel or a steal reaches, in its order.
    std::vector<Kind> TakeKinds(RemoveAbilityID key, int& count) const;

    IMBHitableObject* m_hitableBase = nullptr;
    engine::Ref<ComponentEx> m_hitableObject; // the same object, to see its end by
    engine::Ref<MBState> m_stateBase;
    engine::Ref<MBActionBase> m_actionBase;

    AbilityList m_timeAbilityList;
    AbilityList m_deleteAbilityList;
    std::map<AbilityID, Kind> m_updateAbilityDic;
    std::vector<Kind> m_updateAbilityList; // in the order of their making
    std::vector<AbilityID> m_deleteUpdateAbilityKey;
    AbilityList m_basicsAbilityList;
    engine::RoutineHandle m_speedRoutine;
    std::uint32_t m_iconChangeCount = 0;
};

} // namespace game
