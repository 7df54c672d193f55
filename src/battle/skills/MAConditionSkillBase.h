/// An actor's condition skills, and the handlers that listen on this actor: of its own skills and of others'.
#pragma once

#include "battle/skills/QZConditionAbility.h"
#include "core/ComponentEx.h"

#include <map>
#include <span>

namespace game {

class MAConditionSkillBase : public ComponentEx {
    ENGINE_CLASS(MAConditionSkillBase, ComponentEx)

public:
    using ActionCondition = TableEnum::ActionCondition;
    using ConditionPtr = std::shared_ptr<QZConditionAbility>;

    /// Whether a condition skill joins this actor's own, or starts to listen on this actor.
    enum class Add { Handlers, List };

    /// Forgets all condition skills and handlers.
    void Initialize();
    /// Makes and arms those of an item and a soul.
    void Initialize(std::int32_t itemID, std::int32_t soulID);
    /// A handler for a state that the actor may be in already is asked at once.
    void AddConditionAbility(const ConditionPtr& ability, Add what);
    /// Lets one listen that looks at its hitter alone.
    void AddItemConditionAbility(const ConditionPtr& ability);
    /// Takes one handler for each of its conditions out.
    void RemoveHandlers(const QZConditionAbility& ability);

    /// Raises an event on this actor, and gives the last handler's answer. Handlers of All_Action hear only of the
    /// codes that nobody else listens for.
    bool IsConditionSkill(ActionCondition key);
    void IsConditionSkills(std::span<const ActionCondition> keys);
    bool ExistCondition(ActionCondition key) const { return m_conditionDic.contains(key); }

    void OnChangeActionInCondition(bool isMixedAction, std::string_view changeActionName,
                                   std::string_view prevActionName);
    void InitializeSignalList(std::string_view actionName, float duration, float radius);
    void ClearTargetList(std::string_view actionName);
    /// Asks the first condition skill only.
    QZConditionAbility::TriggerTargets* GetTriggerTargetList(std::string_view actionName);
    bool IsReviveIncludeAbility(ActionCondition action) const;
    bool ContainsActionXml(std::string_view xmlName) const;

    /// Off removes all; on arms the Passive ones again, with the uses that they have left.
    void EnableConditionSkill(bool enable);
    void ResetCooltime();
    /// For a change of body: those that both have go on in the target as they are here.
    void Clone(MAConditionSkillBase& targetBase) const;

    const std::vector<ConditionPtr>& myConditionAbilityList() const { return m_myConditionAbilityList; }
    engine::Ref<QZActor> actorBase() const { return m_actorBase; }

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    struct Handler {
        std::weak_ptr<QZConditionAbility> ability; // its hitter may leave the battle before this actor
        QZConditionAbility::Condition callback = nullptr;
    };

    void Register(const ConditionPtr& ability, const QZConditionAbility::ConditionAction& condition);
    template <class Call>
    void FromLastToFirst(Call call);

    engine::Ref<QZActor> m_actorBase;
    std::vector<ConditionPtr> m_myConditionAbilityList;
    std::map<ActionCondition, std::vector<Handler>> m_conditionDic;
};

} // namespace game
