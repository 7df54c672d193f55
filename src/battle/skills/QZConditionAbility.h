/// A condition skill: an effect of a skill, an item or a soul that waits for events of the battle.
///
/// While it is armed it listens on its reference actors. When it fires, its owner, the hitter, plays a mixed action
/// whose signals deliver the abilities.
#pragma once

#include "battle/abilities/QZAbility.h"
#include "battle/actions/signals/SignalEnums.h"
#include "tables/rows/SkillRows.h"

#include <limits>

namespace game {

enum class PseudoRandomType : std::int32_t;

class QZConditionAbility : public std::enable_shared_from_this<QZConditionAbility> {
public:
    using ActionCondition = TableEnum::ActionCondition;
    using ActorList = std::vector<engine::Ref<QZActor>>;
    using TriggerTargets = std::vector<Held<QZActor>>;
    /// A handler: gets the code and the actor that it was raised on.
    using Condition = bool (QZConditionAbility::*)(ActionCondition, QZActor&);

    /// As many uses as this, or more, never run out.
    static constexpr std::int32_t INFINITY_COUNT = 999;
    static constexpr float Everywhere = std::numeric_limits<float>::max();

    enum class State {
        End = -99,   ///< not bound to an action, and used up
        Remove = -1, ///< to be removed in this frame
        None = 0,
        Ready = 1,      ///< waits to be armed
        Update = 2,     ///< armed
        PlayAction = 3, ///< has fired, and its mixed action plays
        WaitApply = 4,  ///< its time is over, but its mixed action still plays
    };
    /// Whether arming gives it all its uses again.
    enum class Count { Keep, Init };

    struct ConditionAction {
        void Initialize() { isSuccess = actionCondition == ActionCondition::All_Action; }
        /// Notes that the condition is met, if the code is its own.
        bool CheckCondition(ActionCondition code);

        ActionCondition actionCondition{};
        bool isSuccess = false; ///< Met since the last roll or arming.
        Condition callback = nullptr;
    };

    struct ShortAbilityData {
        std::int32_t skillAbilityID = 0;
        bool apply = false; ///< Fired, and not yet taken by a signal.
    };

    /// Makes one and hands it to the hitter's component. Without an action, the row's type says which it is bound to.
    /// Null without the row, or without the skill that the row names.
    static std::shared_ptr<QZConditionAbility> Create(std::int32_t conditionID, QZActor& hitter,
                                                      std::string actionName);
    /// For Create alone.
    QZConditionAbility(const THConditionSkill& row, QZActor& hitter, std::string actionName);

    // Arming

    void OnChangeActionInCondition(bool isMixedAction, std::string_view changeActionName,
                                   std::string_view prevActionName);
    void Initialize(std::string_view actionName, TableEnum::checkSection section);
    /// Arms it anew, for that many seconds.
    void InitializeSignal(std::string_view actionName, TableEnum::checkSection section, float time, float radius);
    void Initialize(float radius, Count count);
    /// One frame. False when it doesn't run; it may then ask for its removal.
    bool Update();
    void Remove();
    void ConditionsSkillBaseRemoveDic(QZActor& actor);
    void ResetCooltime() { m_coolTime.Reset(true); }
    /// Gives the target its uses and its state.
    void Clone(QZConditionAbility& targetAbility) const;

    /// True when formula and sub-condition hold, whatever comes of the roll.
    bool CheckConditionAbility(ActionCondition condition, QZActor& checkActor);
    bool CheckSubCondition(QZActor& checkActor) const;

    // For the signals of its mixed action

    /// Null for another action, or an index without an ability.
    AbilityPtr OnAbility(SkillAbilityIndex index, std::string_view takenActionName);
    /// The actors who set it off, once for each firing. Null unless it has fired with that action.
    TriggerTargets* GetTriggerTargetList(std::string_view actionName);
    void ClearTriggerTargetList(std::string_view actionName);

    bool IsReviveIncludeAbility(ActionCondition action) const;
    bool ContainsActionXml(std::string_view xmlName) const;

    std::int32_t conditionSkillID() const { return m_conditionItem.key; }
    TableEnum::Formula formula() const { return m_conditionItem.formula; }
    TableEnum::applyCheckType applyCheckType() const { return m_conditionItem.applyCheckType; }
    TableEnum::checkRange checkRange() const { return m_conditionItem.checkRange; }
    TableEnum::checkSection checkSection() const { return m_conditionItem.checkSection; }
    TableEnum::subCondition subCondition() const { return m_conditionItem.subCondition; }
    std::int32_t applycount() const { return m_conditionItem.applycount; }
    std::string_view actionXmlAssetPath() const { return m_conditionItem.actorName; }
    const std::string& setActionName() const { return m_setActionName; }
    std::int32_t skillDamageID() const { return m_conditionItem.skillDamge; }

    const std::vector<ConditionAction>& conditionActionList() const { return m_conditionActionList; }
    const std::vector<ShortAbilityData>& abilityList() const { return m_abilityList; }
    const ActorList& refTargetList() const { return m_refTargetList; }
    const std::string& maintenanceAction() const { return m_maintenanceAction; }
    bool isSkillDependence() const { return !m_maintenanceAction.empty(); }
    PseudoRandomType randomType() const { return m_randomType; }
    std::int32_t checkCount() const { return m_checkCount; }
    State state() const { return m_state; }
    bool isRemove() const { return m_state == State::Remove; }

    TableEnum::SkillType skillType = TableEnum::SkillType::Normal;
    bool skillDamageApply = false; ///< Its damage waits to take the place of the skill's own.
    float rate = 0.0f;             ///< The chance to fire, from 0 to 1.

private:
    void Bind(ActionCondition code);
    void SetReferenceTarget(float radius);
    engine::Ref<QZActor> FindTarget(float radius) const;
    void AddActorReference();
    void AddAbility();
    void Fire();
    void ExchangeSkillDamage();
    void ResetConditions();
    bool IsArmedBy(std::string_view actionName, TableEnum::checkSection section) const;
    bool IsFormulaMet() const;
    bool UpdateDuration();
    bool Stays();
    bool IsPlaying() const;
    bool IsCounted() const { return applycount() < INFINITY_COUNT; }

    // The handlers. Most codes ask nothing of the actor, and share the first.
    bool ActionConditionBase(ActionCondition condition, QZActor& checkActor);
    bool ActionConditionDie(ActionCondition condition, QZActor& checkActor);
    bool ActionConditionGameStart(ActionCondition condition, QZActor& checkActor);
    template <TableEnum::AbilityID Id>
    bool TargetListIsApplyAbility(ActionCondition condition, QZActor& checkActor);

    const THConditionSkill& m_conditionItem;
    std::string m_setActionName;
    engine::Ref<QZActor> m_hitter;
    engine::Ref<QZActor> m_triggerTarget;
    TriggerTargets m_triggerTargetList;
    ActorList m_refTargetList;
    std::vector<ConditionAction> m_conditionActionList;
    std::vector<ShortAbilityData> m_abilityList;
    DeltaImp m_coolTime;
    std::optional<DeltaImp> m_duration; // of the signal that armed it
    std::string m_maintenanceAction;
    std::int32_t m_checkCount = 0;
    State m_state = State::None;
    TableEnum::Apply m_revive{};
    PseudoRandomType m_randomType{};
};

} // namespace game
