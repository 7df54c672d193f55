/*
 * Holds the abilities on an actor and the stat sums they feed. Basic abilities go straight into
 * the sums, while a timed one is handed to a kind, an updater that exists once per AbilityID and
 * is entered in both m_updateAbilityDic and m_updateAbilityList. OnFrame updates the kinds but
 * only queues those that have finished. OnLateFrame then drops the queued kinds, carries out a
 * requested clear, deletes the queued abilities and rebuilds the flags, in that order.
 */
#include "battle/abilities/MBAbilityState.h"

#include "battle/abilities/kinds/BarrierAbility.h"
#include "battle/abilities/kinds/BaseUpdate.h"
#include "battle/abilities/kinds/CastAuraUpdate.h"
#include "battle/abilities/kinds/FreezeAbility.h"
#include "battle/abilities/kinds/ReviveAbility.h"
#include "battle/abilities/kinds/ShieldAbility.h"
#include "battle/abilities/kinds/ShockDamageAbility.h"
#include "battle/abilities/kinds/SummonAbility.h"
#include "battle/abilities/kinds/TransActorAbility.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/stats/MAState.h"
#include "battle/hits/IMBHitableObject.h"
#include "core/util/RaisedFlag.h"
#include "engine/math/Scalar.h"

namespace game {

CLASS_TABLE(MBAbilityState)

std::span<const MBAbilityState::Sum> MBAbilityState::Sums() {
    using State = MBAbilityState;
    // Resetting, limiting and copying all walk this table, so a sum that isn't listed here would
    // keep stale values.
    static constexpr Sum All[] = {
        &State::attack,         &State::skillAttack,  &State::maxHp,         &State::defence,        &State::critical,
        &State::criticalDamage, &State::attackSpeed,  &State::moveSpeed,     &State::attackCoolTime, &State::shield,
        &State::absorbHP,       &State::damageImmune, &State::reflectDamage, &State::allDamage};
    return All;
}

void MBAbilityState::SetHitableBase(IMBHitableObject* hitable) {
    m_hitableBase = hitable;
    m_hitableObject = dynamic_cast<ComponentEx*>(hitable);
}

void MBAbilityState::SetRefreshIcons(bool value) {
    m_flags.Assign(RefreshIcons, value);
    // Lowering the flag isn't counted, so GetBuffIcons can acknowledge a change without looking
    // like a new one.
    if (value) ++m_iconChangeCount;
}

void MBAbilityState::RefreshOwner() {
    if (m_stateBase) m_stateBase->RefreshState(false, 1.0f);
}

// Steps

void MBAbilityState::OnCreate() {
    ComponentEx::OnCreate();
    m_stateBase = GetComponent<MBState>();
    m_actionBase = GetComponent<MBActionBase>();
}

void MBAbilityState::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    StartSpeedRoutine();
}

void MBAbilityState::OnEnable() {
    StartSpeedRoutine();
}

void MBAbilityState::OnDisable() {
    StopAllRoutines();
    // A copy, since Clear may change the list.
    for (const Kind& kind : std::vector(m_updateAbilityList))
        kind->Clear();
    UpdateDeleteAbility();
}

void MBAbilityState::OnFrame() {
    for (size_t index = m_updateAbilityList.size(); index-- > 0;) {
        // Asked on each pass because an update can raise these flags or shrink the list. If 5
        // kinds shrink to 2 while the last updates, index 3 ends the loop and the rest wait for
        // the next frame.
        if (m_flags.Check(CallUninitialize | PauseUpdate) || index >= m_updateAbilityList.size()) return;
        const Kind kind = m_updateAbilityList[index];
        if (!kind->UpdateRoutine()) AddDeleteUpdateAbilityKey(kind->GetAbilityID());
        if (!IsActiveAndEnabled()) return;
    }
}

void MBAbilityState::OnLateFrame() {
    DropQueuedKinds();
    if (m_flags.Check(AbilityClearAsked)) ClearKinds();
    UpdateDeleteAbility();
    // After the deletions, since those raise CCRemove.
    CrowdControlRoutine();
}

void MBAbilityState::DropQueuedKinds() {
    while (!m_deleteUpdateAbilityKey.empty()) {
        const AbilityID id = m_deleteUpdateAbilityKey.front();
        // Taken out before Uninitialize runs, so the loop copes with keys that are queued or
        // withdrawn meanwhile.
        m_deleteUpdateAbilityKey.erase(m_deleteUpdateAbilityKey.begin());
        const Kind kind = FindKind(id);
        if (!kind) continue;
        kind->Uninitialize();
        // If Uninitialize has already removed the kind from the list, the ID may belong to a newer
        // kind, so the dictionary entry is left alone.
        if (std::erase(m_updateAbilityList, kind) > 0) m_updateAbilityDic.erase(id);
    }
}

void MBAbilityState::ClearKinds() {
    const std::vector<Kind> kinds = m_updateAbilityList;
    // Newest first, as kinds are appended when they are created.
    for (auto kind = kinds.rbegin(); kind != kinds.rend(); ++kind)
        (*kind)->Clear();
    Initialize(Basics::Keep);
    // Initialize has stopped all routines, this one included.
    StartSpeedRoutine();
    m_flags.Reset(CallUninitialize | AbilityClearAsked);
}

void MBAbilityState::UpdateDeleteAbility() {
    if (m_deleteAbilityList.empty()) return;
    for (const AbilityPtr& ability : m_deleteAbilityList) {
        // An ability that is no longer in the timed list was dealt with before and must not be
        // removed twice.
        if (std::erase(m_timeAbilityList, ability) == 0) continue;
        if (!ability->iconName().empty()) SetRefreshIcons(true);
        if (RemoveValueUpdateRoutine(*ability)) m_flags.Set(CCRemove);
        ability->Remove();
    }
    m_deleteAbilityList.clear();
    RefreshOwner();
}

void MBAbilityState::AddDeleteAbilityList(const AbilityPtr& ability) {
    if (std::ranges::count(m_deleteAbilityList, ability) == 0) m_deleteAbilityList.push_back(ability);
}

void MBAbilityState::AddDeleteUpdateAbilityKey(AbilityID id) {
    if (std::ranges::count(m_deleteUpdateAbilityKey, id) == 0) m_deleteUpdateAbilityKey.push_back(id);
}

// Flags

void MBAbilityState::AddValueUpdateRoutine(const QZAbility& ability) {
    if (ability.barrier() == TableEnum::Apply::Apply) m_flags.Set(IsBarrier);
}

bool MBAbilityState::RemoveValueUpdateRoutine(const QZAbility& ability) {
    if (ability.barrier() != TableEnum::Apply::Apply || !isBarrier()) return false;
    // Another barrier may still be on; the true result makes UpdateDeleteAbility raise CCRemove,
    // and CrowdControlRoutine restores the flag from it.
    m_flags.Reset(IsBarrier);
    return true;
}

void MBAbilityState::CrowdControlRoutine() {
    if (!m_flags.Check(CCRemove)) return;
    for (const AbilityPtr& ability : m_timeAbilityList)
        AddValueUpdateRoutine(*ability);
    m_flags.Reset(CCRemove);
}

engine::Routine MBAbilityState::SpeedRoutine() {
    co_return;
}

void MBAbilityState::StartSpeedRoutine() {
    // The earlier routine goes first, otherwise a restart would leave two running.
    StopSpeedRoutine();
    if (m_hasSpeedRoutine && IsActiveAndEnabled()) m_speedRoutine = StartRoutine(SpeedRoutine());
}

void MBAbilityState::StopSpeedRoutine() {
    m_speedRoutine.Stop();
}

// Adding

bool MBAbilityState::AddBasicAbilityData(const AbilityPtr& ability) {
    if (std::ranges::count(m_basicsAbilityList, ability) > 0) return false;
    // Listed first, because AddAbilityData tells a basic ability by this list; unlisted, it would
    // be treated as a timed one.
    m_basicsAbilityList.push_back(ability);
    AddAbilityData(ability);
    return true;
}

void MBAbilityState::AddBasicAbilityData(std::span<const AbilityPtr> abilities) {
    for (const AbilityPtr& ability : abilities)
        AddBasicAbilityData(ability);
}

void MBAbilityState::AddAbilityData(std::span<const AbilityPtr> abilities, std::span<const AbilityPtr> cloneAbilities) {
    std::optional<RaisedFlag> withoutHpEffects;
    if (m_stateBase) withoutHpEffects.emplace(m_stateBase->notCallHpProcess);
    // With 3 abilities and 1 clone, the first gets the clone and the others null.
    for (size_t index = 0; index < abilities.size(); ++index)
        AddAbilityData(abilities[index], index < cloneAbilities.size() ? cloneAbilities[index] : nullptr);
}

bool MBAbilityState::AddAbilityData(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    // Left untouched, so that a derived class can still bind it to its action.
    if (!ability->actionName.empty()) return false;
    if (std::ranges::count(m_basicsAbilityList, ability) > 0) {
        // Basic abilities get no kind and no refusal check.
        AddValue(ability);
        return true;
    }
    if (Refuses(*ability)) {
        ability->Remove();
        return false;
    }

    const AbilityID id = ability->abilityID();
    // The kind may already be queued for dropping; without this, DropQueuedKinds would take it
    // away along with the ability it gains here.
    std::erase(m_deleteUpdateAbilityKey, id);
    if (const Kind kind = FindKind(id)) {
        kind->AddAbility(ability, cloneAbility);
        return true;
    }

    if (const Kind kind = CreateAbilityRoutine(*ability)) {
        kind->Initialize({.abilityState = this,
                          .timeAbilityList = &m_timeAbilityList,
                          .hitable = hitableBase(),
                          .id = id,
                          .buffType = ability->buffType(),
                          .stack = ability->stack(),
                          .abnormalStackMax = ability->abnormalStackMax()});
        // Registered in both containers before AddAbility, so a lookup made meanwhile already
        // finds the kind.
        m_updateAbilityDic[id] = kind;
        m_updateAbilityList.push_back(kind);
        kind->AddAbility(ability, cloneAbility);
    } else {
        // No kind, so nothing would end the instance later. The result is still true: Steal_All,
        // for one, has done its work by now.
        ability->Remove();
    }
    OnCheckedCondition(id);
    return true;
}

bool MBAbilityState::Refuses(QZAbility& ability) {
    const bool lasts = ability.abilityType() == TableEnum::AbilityType::Update;
    // Only the Update type needs time; another type may come with a holding time of 0.
    if (lasts && engine::Approximately(ability.holdingTime.value(), 0.0f)) return true;
    const IMBHitableObject* owner = hitableBase();
    if (ability.isDieStateApply() != TableEnum::Apply::Apply && owner && owner->IsDie()) return true;
    return IsImmuneAbility(ability);
}

MBAbilityState::Kind MBAbilityState::CreateAbility() {
    return std::make_shared<BaseUpdate>();
}

MBAbilityState::Kind MBAbilityState::CreateAbilityRoutine(const QZAbility& ability) {
    const IMBHitableObject* owner = hitableBase();
    switch (ability.abilityID()) {
    case AbilityID::Revive:
    case AbilityID::Revive_2:
        return owner && owner->IsPossibleRevive() ? std::make_shared<ReviveAbility>() : nullptr;
    case AbilityID::Steal_All:
        LoseAbility(ability.hitData.attacker, RemoveAbilityID::BuffAll, ability.grade(),
                    static_cast<int>(ability.stealAmount()));
        return nullptr;
    case AbilityID::Shield:
        return std::make_shared<ShieldAbility>();
    case AbilityID::Barrier:
        return std::make_shared<BarrierAbility>();
    case AbilityID::Freeze:
        return std::make_shared<FreezeAbility>();
    case AbilityID::Shock_Damage:
        return std::make_shared<ShockDamageAbility>();
    case AbilityID::Summon:
        return std::make_shared<SummonAbility>();
    case AbilityID::TransActor1:
    case AbilityID::TransActor2:
        // The two IDs have separate kinds, so FindKind alone wouldn't let one transformation
        // replace the other.
        DropTransformations();
        return std::make_shared<TransActorAbility>();
    case AbilityID::Extra_Damage:
        return owner && owner->CanHitable({}, HitTargetFilter::Everything, false) ? CreateAbility() : nullptr;
    case AbilityID::Aura_Main_Common:
        return std::make_shared<CastAuraUpdate>();
    default:
        return CreateAbility();
    }
}

/// Without changing the body back: the next transformation starts from the one that the owner has.
void MBAbilityState::DropTransformations() {
    for (const Kind kind : GetUpdateAbility<TransActorAbility>()) {
        kind->Clear();
        m_updateAbilityDic.erase(kind->GetAbilityID());
        std::erase(m_updateAbilityList, kind);
    }
}

// Clearing and copying

void MBAbilityState::Initialize(Basics basics) {
    StopAllRoutines();
    // The kinds are let go without Clear or Uninitialize. Whoever needs their effects undone must
    // do that first, as ClearKinds does.
    m_updateAbilityList.clear();
    m_updateAbilityDic.clear();
    ClearImmunities();
    m_deleteUpdateAbilityKey.clear();
    for (const AbilityPtr& ability : m_timeAbilityList)
        ability->Remove();
    m_timeAbilityList.clear();
    m_deleteAbilityList.clear();
    m_flags.Init();
    ++m_iconChangeCount;
    // Before InitValue, which applies each basic ability that is still listed.
    if (basics == Basics::Clear) m_basicsAbilityList.clear();
    InitValue(Limits::Set);
}

void MBAbilityState::InitValue(Limits limits) {
    for (const Sum sum : Sums())
        (this->*sum).Init();
    SetBasicAbilityValue();
    if (limits == Limits::Keep) return;
    // Limits can follow the sums because they bound the readings only.
    for (const Sum sum : Sums())
        (this->*sum).SetLimitValue();
}

void MBAbilityState::SetBasicAbilityValue() {
    const AbilityList basics = m_basicsAbilityList;
    // Immunities aren't reset with the sums, and would count twice.
    for (const AbilityPtr& ability : basics)
        RemoveImmunities(*ability);
    for (const AbilityPtr& ability : basics)
        AddValue(ability);
}

void MBAbilityState::AbilityClear(Kinds kinds) {
    // Only a request: ClearKinds fulfils it in the next OnLateFrame.
    m_flags.Set(AbilityClearAsked);
    if (kinds != Kinds::Uninitialize) return;
    // Transformations are undone now; the kinds themselves are dropped by DropQueuedKinds, and
    // until then CallUninitialize keeps OnFrame from updating them.
    OnImmediateUpdateAbilityDelete();
    for (const Kind& kind : m_updateAbilityList)
        AddDeleteUpdateAbilityKey(kind->GetAbilityID());
    m_flags.Set(CallUninitialize);
}

void MBAbilityState::OnImmediateUpdateAbilityDelete() {
    for (const auto& kind : GetUpdateAbility<TransActorAbility>())
        kind->Uninitialize();
}

void MBAbilityState::AbilityClear(std::int32_t abilityGroupID) {
    for (const Kind& kind : m_updateAbilityList)
        kind->RemoveGroup(abilityGroupID);
}

void MBAbilityState::Clone(MBAbilityState& target) {
    target.AddBasicAbilityData(AbilityList(m_basicsAbilityList));
    // AddBasicAbilityData has just added the new basics; the reset rebuilds everything from the
    // list, so each counts once before this state's readings are laid over the sums.
    target.InitValue(Limits::Set);
    CopySums(target);
    m_flags.Clone(target.m_flags);
}

void MBAbilityState::Clone(IMBHitableObject* hitable, MBAbilityState& target) {
    target.SetHitableBase(hitable);
    Clone(target);
}

void MBAbilityState::CloneSums(IMBHitableObject* hitable, MBAbilityState& target) const {
    target.SetHitableBase(hitable);
    // Initialize would wipe the very sums that are to be copied.
    if (&target == this) return;
    target.Initialize(Basics::Clear);
    CopySums(target);
}

void MBAbilityState::CopySums(MBAbilityState& target) const {
    for (const Sum sum : Sums())
        (this->*sum).Clone(target.*sum);
}

// Queries

MBAbilityState::Kind MBAbilityState::FindKind(AbilityID id) const {
    const auto found = m_updateAbilityDic.find(id);
    return found == m_updateAbilityDic.end() ? nullptr : found->second;
}

// Looks at timed abilities alone; basic and action-bound ones aren't found.
bool MBAbilityState::IsApplyAbilityByGroupID(std::int32_t groupID) const {
    return std::ranges::count(m_timeAbilityList, groupID, &QZAbility::abilityGroupId) > 0;
}

int MBAbilityState::GetBuffCountByType(TableEnum::BuffType type) const {
    return static_cast<int>(std::ranges::count(m_timeAbilityList, type, &QZAbility::buffType));
}

bool MBAbilityState::IsFrozen() const {
    const Kind frost = FindKind(AbilityID::Freeze);
    // An empty kind can stay registered until OnLateFrame drops it, so its existence alone proves
    // nothing.
    return frost && frost->AbilityListCount() > 0;
}

int MBAbilityState::GetAbilityCount(AbilityID id) const {
    return static_cast<int>(std::ranges::count(m_timeAbilityList, id, &QZAbility::abilityID));
}

AbilityList MBAbilityState::GetBuffIcons() {
    AbilityList shown;
    for (const AbilityPtr& ability : m_timeAbilityList)
        if (!ability->iconName().empty()) shown.push_back(ability);
    SetRefreshIcons(false);
    return shown;
}

} // namespace game
