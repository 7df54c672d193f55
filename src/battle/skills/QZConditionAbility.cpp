/*
 * Carries one condition skill from its table row through arming, listening, firing and removal.
 * Create builds it and hands it to the hitter, and arming picks the reference actors and clears
 * the condition flags. Events then enter through the handlers, which end in CheckConditionAbility;
 * when formula and sub-condition hold, AddAbility rolls and Fire starts the mixed action, whose
 * signals fetch their abilities with OnAbility. Update drives cooldown and duration and only marks
 * the end with State::Remove, while Remove does the cleaning up. Many tests compare m_state with <
 * and >, so the numeric order of State matters.
 */
#include "battle/skills/QZConditionAbility.h"

#include "battle/abilities/AbilityTable.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "core/CommonConst.h"
#include "engine/math/Scalar.h"
#include "tables/GTableMng.h"

namespace game {

namespace {

// Summons, the dead and actors of another using type don't count. The actor itself is in the
// searched list too, so a last survivor gives 1, not 0: with two of three members dead and one
// summon standing, the count is still 1.
bool IsLastOfTeam(const QZActor& actor) {
    const auto fightsBeside = [&](const engine::Ref<QZActor>& other) {
        return IsInPlay(other) && !other->IsDie() && other->usingType() == UsingType::Battle && !other->isSummonActor &&
               other->stateBase()->team == actor.stateBase()->team;
    };
    return std::ranges::count_if(Association<QZActor>::listObject, fightsBeside) == 1;
}

std::optional<float> SkillGaugeOf(const QZActor& actor) {
    const auto skill = actor.skillBase() ? actor.skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0) : nullptr;
    return skill ? std::optional(skill->coolTime.ratio()) : std::nullopt;
}

AbilityPtr CreateConditionsAbility(std::int32_t skillAbilityID) {
    return QZAbility::CreateAbility(skillAbilityID, CommonConst::ABILITY_DEFAULT_TIME, TableEnum::SkillType::Normal);
}

} // namespace

// All_Action leaves isSuccess alone, because Initialize has already set it. For other codes the
// flag is only ever raised here, never lowered, so a condition once met stays met until
// ResetConditions.
bool QZConditionAbility::ConditionAction::CheckCondition(ActionCondition code) {
    if (actionCondition == ActionCondition::All_Action) return true;
    if (code != actionCondition) return false;
    isSuccess = true;
    return true;
}

// Making

std::shared_ptr<QZConditionAbility> QZConditionAbility::Create(std::int32_t conditionID, QZActor& hitter,
                                                               std::string actionName) {
    using Type = TableEnum::conditionSkillType;
    const auto* row = GTableMng::Instance().Key2Item<THConditionSkill>(conditionID);
    if (!row) return nullptr;

    const Type type = row->conditionSkillType;
    MASkillBase::SkillPtr skill;
    if (actionName.empty() && (type == Type::Normal || type == Type::Active || type == Type::Tag)) {
        // The cast carries the number over, so Normal, Active and Tag must have the same values in
        // both enums.
        skill = hitter.skillBase()->GetSkillInfo(static_cast<TableEnum::SkillType>(type), 0);
        if (!skill) return nullptr;
        actionName = skill->actionName;
    } else if (actionName.empty() && type != Type::Passive && type != Type::none) {
        // Types other than the three skills are bound to an action named like the enum value.
        // Passive and none keep an empty name, which makes isSkillDependence false: such an
        // ability is not armed by an action's name and doesn't end with an action.
        actionName = engine::EnumText(type);
    }

    const auto ability = std::make_shared<QZConditionAbility>(*row, hitter, std::move(actionName));
    hitter.AddConditionAbility(ability, true);
    // The first ability made for a skill keeps this place; later ones are held by the hitter's
    // component alone.
    if (skill && !skill->conditionAbility) skill->conditionAbility = ability;
    return ability;
}

// The row gives the rate in ten-thousandths: 2500 becomes 0.25. m_conditionItem is a reference, so
// the table row must outlive the ability.
QZConditionAbility::QZConditionAbility(const THConditionSkill& row, QZActor& hitter, std::string actionName)
    : rate(static_cast<float>(row.rate) * 0.0001f),
      m_conditionItem(row),
      m_setActionName(row.actionName),
      m_hitter(&hitter),
      m_coolTime(row.coolTIme, VariationType::Decrease, false),
      m_maintenanceAction(std::move(actionName)),
      m_state(State::Ready) {
    for (const std::int32_t id : {row.skillAbilityID1, row.skillAbilityID2, row.skillAbilityID3}) {
        if (id <= 0) continue;
        m_abilityList.push_back({id});
        const auto data = AbilityTable::Instance().GetData(id);
        // One reviving ability among the three is enough. IsReviveIncludeAbility answers from this
        // flag without going to the table again.
        if (data && data->revive == TableEnum::Apply::Apply) m_revive = TableEnum::Apply::Apply;
    }
    Bind(row.conditionId1);
    // An unused second code must not be bound. Under Formula::And its flag would have to be raised
    // as well, and the ability would wait for an event None.
    if (row.conditionId2 != ActionCondition::None) Bind(row.conditionId2);
    ResetCooltime();
    if (!row.actorName.empty()) hitter.actionBase()->AddLoadAction(std::string(row.actorName), m_setActionName);
}

void QZConditionAbility::Bind(ActionCondition code) {
    using Self = QZConditionAbility;
    using Code = ActionCondition;
    using Id = TableEnum::AbilityID;
    using Stream = PseudoRandomType;
    struct Binding {
        Code code;
        Stream stream;
        Condition callback = &Self::ActionConditionBase;
    };
    // Any other code has the plain handler, and rolls on the State stream.
    static constexpr Binding Bindings[] = {
        {Code::Atk, Stream::Hit},
        {Code::Hit, Stream::Hit},
        {Code::Down, Stream::Hit},
        {Code::attackCritical, Stream::Hit},
        {Code::skillCritical, Stream::Hit},
        {Code::hitDamage, Stream::Hit},
        {Code::Skill_Hit, Stream::Hit},
        {Code::Tag_Skill_Hit, Stream::Hit},
        {Code::Skill, Stream::Skill},
        {Code::Tag_Skill, Stream::Skill},
        {Code::cancleActiveSkill, Stream::Skill},
        {Code::Die, Stream::State, &Self::ActionConditionDie},
        {Code::gameStart, Stream::State, &Self::ActionConditionGameStart},
        {Code::Freeze, Stream::State, &Self::TargetListIsApplyAbility<Id::Freeze>},
        {Code::Stun, Stream::State, &Self::TargetListIsApplyAbility<Id::Stun>},
        {Code::Slow, Stream::State, &Self::TargetListIsApplyAbility<Id::Slow>},
        {Code::Poision, Stream::State, &Self::TargetListIsApplyAbility<Id::Poison>},
        {Code::Burn, Stream::State, &Self::TargetListIsApplyAbility<Id::Burn>},
        {Code::Shock, Stream::State, &Self::TargetListIsApplyAbility<Id::Shock>},
    };
    const Binding* found = std::ranges::find(Bindings, code, &Binding::code);
    const Binding binding = found == std::end(Bindings) ? Binding{code, Stream::State} : *found;
    // The last code bound decides the stream for the whole ability: Atk followed by Die rolls on
    // State, not on Hit. All_Action leaves the choice to the other code.
    if (code != Code::All_Action) m_randomType = binding.stream;
    m_conditionActionList.push_back({.actionCondition = code, .callback = binding.callback});
    // Needed for All_Action, whose flag has to stand from the start.
    m_conditionActionList.back().Initialize();
}

// Copies neither targets, flags nor duration, so the target keeps its own.
void QZConditionAbility::Clone(QZConditionAbility& targetAbility) const {
    targetAbility.m_checkCount = m_checkCount;
    targetAbility.m_state = m_state;
}

// Arming

void QZConditionAbility::OnChangeActionInCondition(bool isMixedAction, std::string_view changeActionName,
                                                   std::string_view) {
    // Mixed actions are skipped, since they play beside the current action and must not arm what
    // is bound to it. Abilities of another section wait for a signal instead.
    if (!isMixedAction) Initialize(changeActionName, TableEnum::checkSection::none);
}

bool QZConditionAbility::IsArmedBy(std::string_view actionName, TableEnum::checkSection section) const {
    return checkSection() == section && !m_coolTime.isActive() && isSkillDependence() &&
           m_maintenanceAction == actionName;
}

void QZConditionAbility::Initialize(std::string_view actionName, TableEnum::checkSection section) {
    // The Ready test keeps an ability that is already armed or playing from starting over, and
    // with it from getting its uses back.
    if (m_state == State::Ready && IsArmedBy(actionName, section)) Initialize(Everywhere, Count::Init);
}

void QZConditionAbility::InitializeSignal(std::string_view actionName, TableEnum::checkSection section, float time,
                                          float radius) {
    if (!IsArmedBy(actionName, section)) return;
    // Remove must come before Initialize, which empties the list of reference actors without
    // taking the handlers off them. It also clears the old duration, so the new one can be set
    // only afterwards.
    Remove();
    Initialize(radius, Count::Init);
    m_duration.emplace(time, VariationType::Decrease, false);
}

// With Count::Keep the uses left from the last arming go on. Everything else starts afresh,
// including targets, flags and abilities not yet taken.
void QZConditionAbility::Initialize(float radius, Count count) {
    if (count == Count::Init) m_checkCount = applycount();
    skillDamageApply = false;
    m_state = State::Update;
    m_refTargetList.clear();
    m_triggerTargetList.clear();
    m_triggerTarget = nullptr;
    ResetConditions();
    ResetCooltime();
    for (ShortAbilityData& ability : m_abilityList)
        ability.apply = false;
    SetReferenceTarget(radius);
}

void QZConditionAbility::ResetConditions() {
    for (ConditionAction& condition : m_conditionActionList)
        condition.Initialize();
}

// A radius of 0 means no limit, but only for checkRange All; FindTarget gets the radius as it is.
// Whatever the range, the list is then cut down to actors in play that the hitter's abilities may
// hit, so it can end up empty.
void QZConditionAbility::SetReferenceTarget(float radius) {
    if (checkRange() == TableEnum::checkRange::All) {
        const float reach = engine::Approximately(radius, 0.0f) ? Everywhere : radius;
        QZActor::Search(m_hitter->Owner().Position(), reach, m_refTargetList);
    } else {
        m_refTargetList = {checkRange() == TableEnum::checkRange::Target ? FindTarget(radius) : m_hitter};
    }
    const auto filter = static_cast<HitTargetFilter>(applyCheckType());
    // FindTarget may have put a null into the list, so IsInPlay has to come before the actor is
    // used.
    std::erase_if(m_refTargetList, [&](const engine::Ref<QZActor>& actor) {
        return !IsInPlay(actor) || !actor->CanAbilityHitable(m_hitter->hitBase(), filter, true);
    });
    // An ability without an action only keeps its list here and isn't handed to the actors.
    if (isSkillDependence()) AddActorReference();
}

// The controller's current target goes first, and the search by radius is the fallback. Null
// without a controller.
engine::Ref<QZActor> QZConditionAbility::FindTarget(float radius) const {
    const engine::Ref<MAAIController> mind = m_hitter->aiBase();
    if (!mind) return nullptr;
    const engine::Ref<QZActor> target = mind->targetActor();
    return target ? target : mind->NearestSearchTarget(radius); // not its square: the signals' radii are tuned to that
}

void QZConditionAbility::AddActorReference() {
    // Walks a copy, so the loop holds even if a call changes m_refTargetList. shared_from_this
    // needs an owning shared_ptr, which is why none of this can run in the constructor.
    for (const engine::Ref<QZActor>& actor : ActorList(m_refTargetList))
        if (IsInPlay(actor)) actor->AddConditionAbility(shared_from_this(), false);
}

// Listening

bool QZConditionAbility::ActionConditionBase(ActionCondition condition, QZActor& checkActor) {
    // Turns away End and Remove, the two states below None.
    return m_state >= State::None && CheckConditionAbility(condition, checkActor);
}

bool QZConditionAbility::ActionConditionDie(ActionCondition condition, QZActor& checkActor) {
    return checkActor.stateBase()->status.hp <= 0.0f && CheckConditionAbility(condition, checkActor);
}

bool QZConditionAbility::ActionConditionGameStart(ActionCondition condition, QZActor& checkActor) {
    return checkActor.isStartActor && ActionConditionBase(condition, checkActor);
}

template <TableEnum::AbilityID Id>
bool QZConditionAbility::TargetListIsApplyAbility(ActionCondition condition, QZActor& checkActor) {
    return checkActor.stateBase()->abilityStateBase->IsApplyAbility(Id) && CheckConditionAbility(condition, checkActor);
}

// Flags stay up between events, so the two codes of an And needn't come together: with Atk and
// Hit, an Atk raises the first flag and returns false, and a later Hit completes the pair. A
// failed sub-condition leaves the flags up too, and the next event tests it again. In WaitApply
// nothing new may fire, as only the running mixed action is awaited.
bool QZConditionAbility::CheckConditionAbility(ActionCondition condition, QZActor& checkActor) {
    if (m_state == State::WaitApply || m_coolTime.isActive() || !IsInPlay(m_hitter)) return false;
    for (ConditionAction& action : m_conditionActionList)
        action.CheckCondition(condition);
    if (!IsFormulaMet() || !CheckSubCondition(checkActor)) return false;
    // Must be set before AddAbility, because Fire stores it in the trigger list.
    m_triggerTarget = &checkActor;
    AddAbility();
    return true;
}

bool QZConditionAbility::IsFormulaMet() const {
    switch (formula()) {
    // Only_One is treated like Or: two conditions met at once also pass.
    case TableEnum::Formula::Only_One:
    case TableEnum::Formula::Or:
        return std::ranges::any_of(m_conditionActionList, &ConditionAction::isSuccess);
    case TableEnum::Formula::And:
        return std::ranges::all_of(m_conditionActionList, &ConditionAction::isSuccess);
    }
    return false;
}

// The limits at one half are strict on both sides. With maxHp 1000, hp 500 is neither Less nor
// Over, and 499 is Less. An actor without an active skill counts as 0.5 and so fails both gauge
// tests.
bool QZConditionAbility::CheckSubCondition(QZActor& checkActor) const {
    using enum TableEnum::subCondition;
    const MAState& state = *checkActor.stateBase();
    // clang-format off
    switch (subCondition()) {
    case none:                   return true;
    case crrentHp50Less:         return state.status.hp < state.status.maxHp * 0.5f;
    case crrentHp50Over:         return state.status.hp > state.status.maxHp * 0.5f;
    case crrentSkillGauge50Less: return SkillGaugeOf(checkActor).value_or(0.5f) < 0.5f;
    case crrentSkillGauge50Over: return SkillGaugeOf(checkActor).value_or(0.5f) > 0.5f;
    case applyBuff:              return state.abilityStateBase->IsExistsBuffType(TableEnum::BuffType::Buff);
    case applyDebuff:            return state.abilityStateBase->IsExistsBuffType(TableEnum::BuffType::Debuff);
    case lastMan:                return IsLastOfTeam(checkActor);
    }
    // clang-format on
    return false;
}

// Firing

void QZConditionAbility::AddAbility() {
    // The roll comes first, also without uses left: both peers draw the same numbers.
    if (m_hitter->RandomRange(m_randomType, 0.0f, 1.0f) <= rate) {
        if (IsCounted() && m_checkCount < 1) return;
        Fire();
    }
    // Hit or miss, the conditions must be met anew before the next roll.
    ResetConditions();
}

// Without a mixed action the state stays Update, so the ability goes on listening, held back just
// by cooldown and uses.
void QZConditionAbility::Fire() {
    if (skillDamageID() > 0) ExchangeSkillDamage();
    m_triggerTargetList.push_back(m_triggerTarget);
    if (!m_setActionName.empty()) {
        for (ShortAbilityData& ability : m_abilityList)
            ability.apply = true;
        // Set before the action starts, because GetTriggerTargetList gives its signals nothing
        // while the state is still Update.
        m_state = State::PlayAction;
        // Stops a run left from an earlier firing, so that the action begins again from its start.
        m_hitter->CmdStopMixedAction(m_setActionName);
        m_hitter->CmdMixedAction(m_setActionName, QZActor::ConditionAction::Yes);
    }
    m_coolTime.Reset();
    // Rows with an applycount of 999 or more aren't counted down, so m_checkCount doesn't reach 0
    // for them.
    if (IsCounted()) --m_checkCount;
}

void QZConditionAbility::ExchangeSkillDamage() {
    const AbilityPtr damage = CreateConditionsAbility(skillDamageID());
    if (!damage) return;
    damage->actionName = m_maintenanceAction;
    // When the hitter's state doesn't make the change, the flag notes that the damage still waits,
    // and the ability made here is dropped again.
    skillDamageApply = !m_hitter->stateBase()->abilityStateBase->ChangeUpdateActionDependenceAbility(damage);
    if (skillDamageApply) damage->Remove();
}

AbilityPtr QZConditionAbility::OnAbility(SkillAbilityIndex index, std::string_view takenActionName) {
    // Any index other than the second and third means the first place.
    size_t place = 0;
    if (index == SkillAbilityIndex::ConditionReferenceAbilityID2) place = 1;
    if (index == SkillAbilityIndex::ConditionReferenceAbilityID3) place = 2;
    if (m_setActionName != takenActionName || place >= m_abilityList.size()) return nullptr;
    m_abilityList[place].apply = false;
    return CreateConditionsAbility(m_abilityList[place].skillAbilityID);
}

QZConditionAbility::TriggerTargets* QZConditionAbility::GetTriggerTargetList(std::string_view actionName) {
    // Answers in PlayAction and WaitApply, so signals that come after the duration has run out
    // still find their targets. The pointer leads into this object and must not outlive it.
    return m_state > State::Update && m_setActionName == actionName ? &m_triggerTargetList : nullptr;
}

void QZConditionAbility::ClearTriggerTargetList(std::string_view actionName) {
    if (TriggerTargets* targets = GetTriggerTargetList(actionName)) targets->clear();
}

bool QZConditionAbility::IsReviveIncludeAbility(ActionCondition action) const {
    // True only if one of the ability's own conditions is the code asked for, so a revive tied to
    // another event doesn't count.
    return m_state >= State::None && m_revive == TableEnum::Apply::Apply &&
           std::ranges::count(m_conditionActionList, action, &ConditionAction::actionCondition) > 0;
}

bool QZConditionAbility::ContainsActionXml(std::string_view xmlName) const {
    return m_state >= State::None && actionXmlAssetPath().find(xmlName) != std::string_view::npos;
}

// Running and ending

bool QZConditionAbility::IsPlaying() const {
    return m_hitter->ExistMixedAction(m_setActionName);
}

bool QZConditionAbility::Update() {
    // The cooldown runs in every state, also while Ready, since IsArmedBy refuses to arm until it
    // is over.
    m_coolTime.Update(1.0f);
    if (m_state < State::Update) return false;
    const bool isAlive = UpdateDuration();
    if (Stays() && isAlive) return true;
    m_state = State::Remove;
    return false;
}

/// False when the signal that armed it is over, and no mixed action is left to wait for.
bool QZConditionAbility::UpdateDuration() {
    if (!m_duration) return true;
    m_duration->Update(1.0f);
    if (m_duration->isActive()) return true;
    // While the mixed action plays, WaitApply stops further firing but lets the signals deliver.
    // Once the action ends, a later frame returns false here and Update marks the ability for
    // removal.
    if (m_state == State::Update || !IsPlaying()) return false;
    m_state = State::WaitApply;
    return true;
}

bool QZConditionAbility::Stays() {
    const bool hasFired = m_state > State::Update;
    // Bound to an action, it lasts as long as that action, or until its own mixed action has
    // finished if it has fired.
    if (isSkillDependence()) return m_hitter->GetCurrentAction() == m_maintenanceAction || (hasFired && IsPlaying());
    if (!hasFired) return true;
    // With an applycount of 2, the first firing leaves 1, and the ability listens again when its
    // mixed action ends. The second leaves 0, and it goes once that action is over.
    if (m_checkCount < 1) return IsPlaying();
    // A dead hitter's ability stays but isn't set back to Update.
    if (!m_hitter->IsDie() && !IsPlaying()) m_state = State::Update;
    return true;
}

void QZConditionAbility::Remove() {
    if (IsPlaying()) m_hitter->CmdStopMixedAction(m_setActionName);
    for (const engine::Ref<QZActor>& actor : m_refTargetList)
        if (actor) ConditionsSkillBaseRemoveDic(*actor);
    // A bound ability can be armed again by its action, which refills its uses. An unbound one
    // ends for good when none are left.
    m_state = isSkillDependence() || m_checkCount > 0 ? State::Ready : State::End;
    m_triggerTarget = nullptr;
    m_triggerTargetList.clear();
    m_duration.reset();
}

void QZConditionAbility::ConditionsSkillBaseRemoveDic(QZActor& actor) {
    if (const auto conditions = actor.GetComponent<MAConditionSkillBase>()) conditions->RemoveHandlers(*this);
}

} // namespace game
