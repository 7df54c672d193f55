#include "battle/skills/MAConditionSkillBase.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/QZItemFormula.h"

namespace game {

CLASS_TABLE(MAConditionSkillBase)

namespace {

/// Whether a condition may hold already when somebody starts to listen for it.
bool IsLastingCondition(TableEnum::ActionCondition code) {
    using enum TableEnum::ActionCondition;
    static constexpr TableEnum::ActionCondition Lasting[] = {Die, Freeze, Stun, Slow, Poision, Burn, Shock, All_Action};
    return std::ranges::count(Lasting, code) > 0;
}

} // namespace

/// A call may add condition skills, or end the actor and with it the list.
template <class Call>
void MAConditionSkillBase::FromLastToFirst(Call call) {
    for (size_t index = m_myConditionAbilityList.size(); index-- > 0;)
        if (index < m_myConditionAbilityList.size()) call(ConditionPtr(m_myConditionAbilityList[index]));
}

void MAConditionSkillBase::OnCreate() {
    ComponentEx::OnCreate();
    m_actorBase = GetComponent<QZActor>();
}

void MAConditionSkillBase::OnFrame() {
    if (!m_actorBase || !m_actorBase->initializeComplete) return;
    FromLastToFirst([](const ConditionPtr& ability) {
        ability->Update();
        if (ability->isRemove()) ability->Remove();
    });
}

void MAConditionSkillBase::OnDestroy() {
    Initialize();
    ComponentEx::OnDestroy();
}

void MAConditionSkillBase::Initialize() {
    for (const ConditionPtr& ability : m_myConditionAbilityList)
        for (const engine::Ref<QZActor>& actor : ability->refTargetList())
            if (actor) ability->ConditionsSkillBaseRemoveDic(*actor);
    m_myConditionAbilityList.clear();
    m_conditionDic.clear();
}

void MAConditionSkillBase::Initialize(std::int32_t itemID, std::int32_t soulID) {
    for (const std::int32_t id : {itemID, soulID}) {
        const ConditionPtr ability = QZItemFormula::CreateItemConditionAbility(id, m_actorBase);
        if (!ability) continue;
        ability->skillType = TableEnum::SkillType::Passive;
        AddItemConditionAbility(ability);
        ability->Initialize(QZConditionAbility::Everywhere, QZConditionAbility::Count::Init);
    }
}

// Handlers

void MAConditionSkillBase::Register(const ConditionPtr& ability, const QZConditionAbility::ConditionAction& condition) {
    m_conditionDic[condition.actionCondition].push_back({ability, condition.callback});
}

void MAConditionSkillBase::AddConditionAbility(const ConditionPtr& ability, Add what) {
    if (what == Add::List) {
        if (std::ranges::count(m_myConditionAbilityList, ability) == 0) m_myConditionAbilityList.push_back(ability);
        return;
    }
    for (const QZConditionAbility::ConditionAction& condition : ability->conditionActionList()) {
        Register(ability, condition);
        if (IsLastingCondition(condition.actionCondition)) IsConditionSkill(condition.actionCondition);
    }
}

void MAConditionSkillBase::AddItemConditionAbility(const ConditionPtr& ability) {
    if (ability->applyCheckType() != TableEnum::applyCheckType::Myself) return;
    for (const QZConditionAbility::ConditionAction& condition : ability->conditionActionList())
        Register(ability, condition);
}

void MAConditionSkillBase::RemoveHandlers(const QZConditionAbility& ability) {
    const auto isOwn = [&](const Handler& handler) { return handler.ability.lock().get() == &ability; };
    for (const QZConditionAbility::ConditionAction& condition : ability.conditionActionList()) {
        const auto entry = m_conditionDic.find(condition.actionCondition);
        if (entry == m_conditionDic.end()) continue;
        std::vector<Handler>& chain = entry->second;
        const auto last = std::find_if(chain.rbegin(), chain.rend(), isOwn);
        if (last != chain.rend()) chain.erase(std::prev(last.base()));
        if (chain.empty()) m_conditionDic.erase(entry);
    }
}

bool MAConditionSkillBase::IsConditionSkill(ActionCondition key) {
    auto entry = m_conditionDic.find(key);
    if (entry == m_conditionDic.end()) entry = m_conditionDic.find(ActionCondition::All_Action);
    if (entry == m_conditionDic.end()) return false;

    // Handlers arm and remove condition skills; those that were there at the start are all called.
    const auto [code, chain] = *entry;
    bool answer = false;
    for (const Handler& handler : chain)
        if (const ConditionPtr ability = handler.ability.lock(); ability && m_actorBase)
            answer = ((*ability).*handler.callback)(code, *m_actorBase);
    return answer;
}

void MAConditionSkillBase::IsConditionSkills(std::span<const ActionCondition> keys) {
    for (const ActionCondition key : keys)
        IsConditionSkill(key);
}

// For all of the actor's own

void MAConditionSkillBase::OnChangeActionInCondition(bool isMixedAction, std::string_view changeActionName,
                                                     std::string_view prevActionName) {
    FromLastToFirst([&](const ConditionPtr& ability) {
        ability->OnChangeActionInCondition(isMixedAction, changeActionName, prevActionName);
    });
}

void MAConditionSkillBase::InitializeSignalList(std::string_view actionName, float duration, float radius) {
    FromLastToFirst([&](const ConditionPtr& ability) {
        ability->InitializeSignal(actionName, TableEnum::checkSection::specific, duration, radius);
    });
}

void MAConditionSkillBase::ClearTargetList(std::string_view actionName) {
    FromLastToFirst([&](const ConditionPtr& ability) { ability->ClearTriggerTargetList(actionName); });
}

QZConditionAbility::TriggerTargets* MAConditionSkillBase::GetTriggerTargetList(std::string_view actionName) {
    return m_myConditionAbilityList.empty() ? nullptr : m_myConditionAbilityList[0]->GetTriggerTargetList(actionName);
}

bool MAConditionSkillBase::IsReviveIncludeAbility(ActionCondition action) const {
    return std::ranges::any_of(m_myConditionAbilityList,
                               [&](const ConditionPtr& ability) { return ability->IsReviveIncludeAbility(action); });
}

bool MAConditionSkillBase::ContainsActionXml(std::string_view xmlName) const {
    return std::ranges::any_of(m_myConditionAbilityList,
                               [&](const ConditionPtr& ability) { return ability->ContainsActionXml(xmlName); });
}

void MAConditionSkillBase::EnableConditionSkill(bool enable) {
    if (!enable) {
        FromLastToFirst([](const ConditionPtr& ability) { ability->Remove(); });
        return;
    }
    FromLastToFirst([this](const ConditionPtr& ability) {
        if (ability->skillType != TableEnum::SkillType::Passive) return;
        RemoveHandlers(*ability); // it may be on already
        AddItemConditionAbility(ability);
        ability->Initialize(QZConditionAbility::Everywhere, QZConditionAbility::Count::Keep);
    });
    ResetCooltime();
}

void MAConditionSkillBase::ResetCooltime() {
    for (const ConditionPtr& ability : m_myConditionAbilityList)
        ability->ResetCooltime();
}

void MAConditionSkillBase::Clone(MAConditionSkillBase& targetBase) const {
    targetBase.FromLastToFirst([this](const ConditionPtr& target) {
        const auto own = std::ranges::find(m_myConditionAbilityList, target->conditionSkillID(),
                                           &QZConditionAbility::conditionSkillID);
        if (own != m_myConditionAbilityList.end()) (*own)->Clone(*target);
    });
}

} // namespace game
