#include "battle/flow/BattleDeckTF.h"

#include "assets/loader/AssetLoads.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/MABattleLog.h"
#include "battle/pvp/ReplayControlTF.h"
#include "battle/skills/MASkillBase.h"
#include "core/util/GameConfig.h"
#include "engine/base/StableSort.h"
#include "screens/battle/cards/Medal.h"
#include "state/Holder.h"
#include "state/inventory/QZMedal.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "triggers/ai/autoplay/QZUserAITriggerSystem.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

namespace game {

CLASS_TABLE(BattleDeckTF)

namespace {

constexpr float TagGaugeStep = 1.0f / BattleDeckTF::tagGaugeDivideCount;

bool IsOffField(const BattleDeckTF::DeckInfo& deck) {
    return deck.status == DeckStatus::Bench || deck.status == DeckStatus::Drag;
}

void StopBenchCounters(BattleDeckTF::DeckInfo& deck) {
    deck.healDelta = DeltaImp::zero();
    deck.skillHealDelta = DeltaImp::zero();
}

/// In a real-time match the bench doesn't wait for slow motion, which the peer may not have.
DeltaImp BenchCounter(float elapsed, float length) {
    DeltaImp counter(length, VariationType::Increase, Holder<BattleRuleTF>().ruleType() == BattleRuleType::PvP);
    counter.SetValue(elapsed);
    return counter;
}

MASkillBase::SkillPtr ActiveSkillOf(const engine::Ref<QZActor>& actor) {
    return actor && actor->skillBase() ? actor->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0) : nullptr;
}

void TakeIntoSlot(QZActor& actor, BattleDeckTF::DeckInfo& deck, const unique::id& medalID, std::int32_t team) {
    actor.SetUniqueID(medalID);
    deck.actorUniqueID = medalID;
    actor.isPlayableActor = team == QZActor::localPlayerTeam;
    actor.dontDestroyImmediate = true;
}

engine::Vector3 CentreOfTagArea(const BattleDeckTF::RestrictiveTagArea& area, const engine::GameObject& unit) {
    const engine::Vector3 forward =
        area.space == RestrictiveTagAreaSpace::World ? engine::Vector3::Forward() : unit.Forward();
    const engine::Vector3 direction = engine::Quaternion::Euler({0.0f, area.angle, 0.0f}) * forward;
    return unit.Position() + direction * Medal::maxTagDistance * area.distRatio;
}

} // namespace

void BattleDeckTF::OnCreate() {
    ListeningComponent::OnCreate();
    m_maxTagCooltime = static_cast<float>(SundriesFunc::GetGameConfigInt("TAG_COOL"));
    benchHealRatio = SundriesFunc::GetGameConfigFloat("PITIN_HEAL") * 0.01f;
    benchHealMaxRatio = static_cast<float>(SundriesFunc::GetGameConfigInt("PITIN_MAXHEAL")) * 0.01f;
    benchSkillHealSecond = static_cast<float>(SundriesFunc::GetGameConfigInt("PITIN_MAXSKILL"));
    BeginTagGauge();
    m_aiTriggerSystem = std::make_shared<QZUserAITriggerSystem>();
}

void BattleDeckTF::OnBattleEnded() {
    doUpdate = false;
    ClearDeck();
    BeginTagGauge();
    enableTag = true;
    expectedDropPosition = dropPickPosition = {};
    userAITableID = 0;
}

void BattleDeckTF::OnFrame() {
    if (!doUpdate) return;
    UpdateTagCooltime();
    UpdateHeal();
    UpdateRestrictiveTagArea();
    m_aiTriggerSystem->Update();
}

// The slots

BattleDeckTF::DeckInfo* BattleDeckTF::BeginSlot(const engine::Ref<QZMedal>& medal, std::int32_t deckIndex) {
    DeckInfo* deck = GetDeck(deckIndex);
    if (!deck || !medal) return nullptr;
    deck->charListTableID = medal->charListTableID();
    deck->status = DeckStatus::None;
    return deck;
}

BattleDeckTF::ActorRef BattleDeckTF::AddDeck(const engine::Ref<QZMedal>& medal, std::int32_t deckIndex,
                                             std::int32_t team, RevisedData revisedData) {
    DeckInfo* deck = BeginSlot(medal, deckIndex);
    if (!deck) return nullptr;
    const auto data = revisedData == RevisedData::Yes ? QZActor::MedalData::Revised : QZActor::MedalData::Own;
    const ActorRef actor = QZActor::CreateActor(*medal, {.defaultTeam = team}, data);
    if (actor) TakeIntoSlot(*actor, *deck, medal->uniqueID(), team);
    StopBenchCounters(*deck);
    return actor;
}

engine::Routine BattleDeckTF::AddDeckAsync(engine::Ref<QZMedal> medal, std::int32_t deckIndex, std::int32_t team,
                                           std::function<void(ActorRef)> callback) {
    const engine::Ref<BattleDeckTF> self = this;
    ActorRef made;
    if (DeckInfo* deck = BeginSlot(medal, deckIndex)) {
        const auto take = [&, medalID = medal->uniqueID()](const ActorRef& actor) {
            made = actor;
            if (self && actor) TakeIntoSlot(*actor, *deck, medalID, team);
        };
        co_await QZActor::CreateActorAsync(*medal, {.defaultTeam = team}, take);
        if (!self) { // a reset to the title has ended the holder meanwhile
            if (made) SundriesFunc::DestroyImmediate(&made->Owner());
            co_return;
        }
        StopBenchCounters(*deck);
    }
    if (callback) callback(made);
}

std::uint16_t BattleDeckTF::GetShortUniqueID(std::int32_t deckIndex, std::int32_t team) {
    return static_cast<std::uint16_t>(deckIndex + team * 10000 + 10000);
}

void BattleDeckTF::ClearDeck() {
    for (std::int32_t index = 0; index < deckCount; ++index) {
        RemoveRestrictiveTagArea(index, AllAreas);
        SundriesFunc::DestroyImmediate(GetDeckActor(index));
        listDeck[index] = {};
    }
    m_listActiveActor.clear();
    m_aiTriggerSystem->Free();
}

BattleDeckTF::DeckInfo* BattleDeckTF::GetDeck(std::int32_t deckIndex) {
    return deckIndex >= 0 && deckIndex < deckCount ? &listDeck[deckIndex] : nullptr;
}

const BattleDeckTF::DeckInfo* BattleDeckTF::GetDeck(std::int32_t deckIndex) const {
    return deckIndex >= 0 && deckIndex < deckCount ? &listDeck[deckIndex] : nullptr;
}

BattleDeckTF::ActorRef BattleDeckTF::GetDeckActor(std::int32_t deckIndex) const {
    const DeckInfo* deck = GetDeck(deckIndex);
    return deck ? GetDeckActor(*deck) : nullptr;
}

BattleDeckTF::ActorRef BattleDeckTF::GetDeckActor(const DeckInfo& deck) {
    const ActorRef actor = QZActor::Search(deck.actorUniqueID);
    return IsInPlay(actor) ? actor : nullptr;
}

std::int32_t BattleDeckTF::GetDeckIndex(const ActorRef& actor) const {
    if (!IsInPlay(actor) || actor->uniqueID() == unique::id::zero) return -1;
    const auto found = std::ranges::find(listDeck, actor->uniqueID(), &DeckInfo::actorUniqueID);
    return found == listDeck.end() ? -1 : static_cast<std::int32_t>(found - listDeck.begin());
}

std::array<std::int64_t, BattleDeckTF::deckCount> BattleDeckTF::GetMedalNo() const {
    std::array<std::int64_t, deckCount> medalNo{};
    std::ranges::transform(listDeck, medalNo.begin(), [](const DeckInfo& deck) { return deck.actorUniqueID.osn; });
    return medalNo;
}

void BattleDeckTF::RefreshDeckActor(const ActorRef& oldActor, const ActorRef& newActor) {
    std::ranges::replace(m_listActiveActor, ActorRef(oldActor), newActor);
}

void BattleDeckTF::FinishStage() {
    for (const ActorRef& actor : std::vector(m_listActiveActor))
        if (IsInPlay(actor))
            actor->actionBase()->StopAllMixedAction(MBActionBase::Listeners::Told, MBActionBase::Objects::FadeOut,
                                                    MBActionBase::ConditionActions::KeepQueued);
}

// Between field, bench and hand

void BattleDeckTF::ChangeDeckStatus(std::int32_t deckIndex, DeckStatus status) {
    DeckInfo* deck = GetDeck(deckIndex);
    if (!deck || deck->status == status) return;
    const DeckStatus before = std::exchange(deck->status, status);
    const ActorRef actor = GetDeckActor(*deck);
    if (!actor) return;

    using enum DeckStatus;
    const auto isChange = [=](DeckStatus from, DeckStatus to) { return before == from && status == to; };
    if (isChange(None, Active) || isChange(Bench, Active))
        CreateActor(*actor);
    else if (isChange(Drag, Active))
        DropActor(*actor, *deck);
    else if (isChange(Bench, Drag))
        CreateDragActor(*actor);
    else if (isChange(None, Bench))
        RefreshSkillHeal(deckIndex);
    else if (isChange(Active, Bench))
        DestroyActor(*actor, deckIndex);
    else if (isChange(Drag, Bench))
        DropCancelActor(*actor);
}

void BattleDeckTF::CreateActor(QZActor& actor) {
    actor.ChangeUsingType(UsingType::Battle);
    m_listActiveActor.push_back(&actor);
    Holder<BattleRuleTF>().RecordActorEntryTime(actor.uniqueID());
}

void BattleDeckTF::DestroyActor(QZActor& actor, std::int32_t deckIndex) {
    std::erase(m_listActiveActor, ActorRef(&actor));
    RemoveRestrictiveTagArea(deckIndex, AllAreas);
    actor.stateBase()->abilityStateBase->AbilityClear(MBAbilityState::Kinds::Uninitialize);
    const ActorRef unit = GetDeckActor(deckIndex); // a transformed one has its own body again
    if (!unit) return;
    RefreshHeal(deckIndex);
    RefreshSkillHeal(deckIndex);
    if (!ReplayControlTF::IsReplay())
        unit->IsState(ActionState::Stay) ? unit->CmdAction("Tag_Return") : unit->CmdStop("Tag_Return");
    // The unit is still seen leaving; its action puts it out of sight.
    unit->ChangeUsingType(UsingType::None, QZActor::ActiveSelf::Keep);
    ++unit->battleLogBase()->restCount;
    Holder<BattleRuleTF>().RecordActorRestTime(listDeck[deckIndex].actorUniqueID);
}

void BattleDeckTF::CreateDragActor(QZActor& actor) {
    actor.ChangeUsingType(UsingType::Exhibit);
    actor.SetActionQueue("Drag", QZActor::SameAction::Restart, 0, 0.0f);
}

void BattleDeckTF::DropActor(QZActor& actor, DeckInfo& deck) {
    StopBenchCounters(deck);
    SpendTagGauge();
    actor.ChangeUsingType(UsingType::Battle);
    m_listActiveActor.push_back(&actor);
    if (!ReplayControlTF::IsReplay()) actor.CmdUseSkill(TableEnum::SkillType::Tag, 0, QZActor::LookTarget::Yes);
    // The skill may have given the unit another body.
    if (const ActorRef unit = GetDeckActor(deck)) ++unit->battleLogBase()->battleEntryCount;
    Holder<BattleRuleTF>().RecordActorEntryTime(deck.actorUniqueID);
}

void BattleDeckTF::DropCancelActor(QZActor& actor) {
    if (actor.usingType() != UsingType::None) actor.ChangeUsingType(UsingType::None);
}

// The tag gauge

/// Empty, and at its own pace.
void BattleDeckTF::BeginTagGauge() {
    m_tagCooltime = DeltaImp(m_maxTagCooltime, VariationType::Increase, false);
    prevTagGaugeValue = 0;
}

std::int32_t BattleDeckTF::GetTagGaugeValue() const {
    return engine::ToInt32(m_tagCooltime.ratio() / TagGaugeStep);
}

void BattleDeckTF::UpdateTagCooltime() {
    if (!enableTag) return;
    m_tagCooltime.Update(1.0f);
    const std::int32_t value = GetTagGaugeValue();
    if (value != std::exchange(prevTagGaugeValue, value))
        QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnChargeTagCooltime, {value});
}

void BattleDeckTF::SpendTagGauge() {
    ResetTagCooltime(std::max(m_tagCooltime.ratio() - TagGaugeStep, 0.0f));
}

void BattleDeckTF::ResetTagCooltime(float ratio) {
    m_tagCooltime.SetValue(ratio * m_tagCooltime.maxValue());
}

void BattleDeckTF::ResetTagCooltimeSpeed(float ratio) {
    // A gauge that stands still keeps what it holds, which an infinite length would lose.
    constexpr float NeverFull = 1e30f;
    const float filled = m_tagCooltime.ratio();
    m_tagCooltime.Reset(ratio > 0.0f ? m_maxTagCooltime / ratio : NeverFull, VariationType::Increase,
                        m_tagCooltime.ignoreFps());
    ResetTagCooltime(filled);
}

void BattleDeckTF::ResetCooltimeTimeScale(TimeBase timeBase) {
    m_tagCooltime.SetIgnoreFps(timeBase == TimeBase::Unscaled);
}

// The bench

void BattleDeckTF::RefreshHeal(std::int32_t deckIndex) {
    const ActorRef actor = GetDeckActor(deckIndex);
    if (!actor) return;
    DeckInfo& deck = listDeck[deckIndex];
    const MBStateBase& status = actor->stateBase()->status;
    if (benchHealRatio <= 0.0f || status.maxHp <= 0.0f) {
        deck.targetHealValue = status.hp;
        deck.healDelta = DeltaImp::zero();
        return;
    }
    deck.targetHealValue = engine::Clamp(status.hp + status.maxHp * benchHealMaxRatio, 0.0f, status.maxHp);
    deck.healDelta =
        BenchCounter(status.hp / status.maxHp / benchHealRatio, deck.targetHealValue / status.maxHp / benchHealRatio);
}

void BattleDeckTF::RefreshSkillHeal(std::int32_t deckIndex) {
    const MASkillBase::SkillPtr skill = ActiveSkillOf(GetDeckActor(deckIndex));
    if (!skill) return;
    DeckInfo& deck = listDeck[deckIndex];
    const DeltaImp& charge = skill->coolTime;
    deck.targetSkillHealValue = engine::Clamp(charge.value() + benchSkillHealSecond, 0.0f, charge.maxValue());
    deck.skillHealDelta = BenchCounter(charge.value(), deck.targetSkillHealValue);
}

void BattleDeckTF::UpdateHeal() {
    if (!enableTag) return;
    for (DeckInfo& deck : listDeck) {
        const ActorRef actor = IsOffField(deck) ? GetDeckActor(deck) : nullptr;
        if (!actor || !actor->stateBase()->enableMetabolism) continue;
        if (deck.healDelta.Update(1.0f)) actor->stateBase()->status.hp = deck.targetHealValue * deck.healDelta.ratio();
        if (!deck.skillHealDelta.Update(1.0f)) continue;
        if (const MASkillBase::SkillPtr skill = ActiveSkillOf(actor))
            skill->coolTime.SetValue(deck.targetSkillHealValue * deck.skillHealDelta.ratio());
    }
}

void BattleDeckTF::RefreshBenchUnitStatus(float hpRatio, float skillRatio) {
    for (std::int32_t index = 0; index < deckCount; ++index) {
        const ActorRef actor = IsOffField(listDeck[index]) ? GetDeckActor(index) : nullptr;
        if (!actor) continue;
        actor->stateBase()->RefreshState(true, hpRatio);
        if (actor->skillBase()) actor->skillBase()->ChargeSkillGauge(skillRatio, MASkillBase::Gauge::Set);
        RefreshHeal(index);
        RefreshSkillHeal(index);
    }
}

// Restrictive tag areas

bool BattleDeckTF::AddRestrictiveTagArea(std::int32_t deckIndex, std::int32_t key, RestrictiveTagAreaSpace space,
                                         float angle, float distRatio, float radius,
                                         const engine::Ref<engine::GameObject>& effectObject) {
    DeckInfo* deck = GetDeck(deckIndex);
    return deck && deck->dicRestrictiveTagArea.insert({key, {space, angle, distRatio, radius, effectObject}}).second;
}

const BattleDeckTF::RestrictiveTagArea* BattleDeckTF::GetRestrictiveTagArea(std::int32_t deckIndex,
                                                                            std::int32_t key) const {
    const DeckInfo* deck = GetDeck(deckIndex);
    return deck && deck->dicRestrictiveTagArea.contains(key) ? &deck->dicRestrictiveTagArea.at(key) : nullptr;
}

bool BattleDeckTF::HasRestrictiveTagArea(std::int32_t deckIndex) const {
    const DeckInfo* deck = GetDeck(deckIndex);
    return deck && !deck->dicRestrictiveTagArea.empty();
}

void BattleDeckTF::RemoveRestrictiveTagArea(std::int32_t deckIndex, std::int32_t key) {
    if (!HasRestrictiveTagArea(deckIndex)) return;
    auto& areas = listDeck[deckIndex].dicRestrictiveTagArea;
    for (const auto& [areaKey, area] : std::exchange(areas, {}))
        if (key == AllAreas || key == areaKey)
            SundriesFunc::DestroyImmediate(area.effectObject);
        else
            areas.emplace(areaKey, area);
}

bool BattleDeckTF::IsInsideRestrictiveTagArea(std::int32_t deckIndex) const {
    const ActorRef actor = GetDeckActor(deckIndex);
    if (!actor || !HasRestrictiveTagArea(deckIndex)) return true;
    for (const auto& [key, area] : listDeck[deckIndex].dicRestrictiveTagArea)
        if (engine::LengthSquared(CentreOfTagArea(area, actor->Owner()) - dropPickPosition) <=
            area.radius * area.radius)
            return true;
    return false;
}

void BattleDeckTF::UpdateRestrictiveTagArea() {
    for (const DeckInfo& deck : listDeck) {
        if (deck.status != DeckStatus::Active || deck.dicRestrictiveTagArea.empty()) continue;
        const ActorRef actor = GetDeckActor(deck);
        if (!actor) continue;
        for (const auto& [key, area] : deck.dicRestrictiveTagArea)
            if (area.space == RestrictiveTagAreaSpace::World && area.effectObject)
                area.effectObject->SetPosition(CentreOfTagArea(area, actor->Owner()));
    }
}

// The user AI

void BattleDeckTF::InitializeUserAI(std::int32_t team) {
    if (ReplayControlTF::IsReplay() || userAITableID == 0) return;
    const THUserAITable* row = GTableMng::Instance().Key2Item<THUserAITable>(userAITableID);
    if (!row) return;
    m_aiTriggerSystem->SetBattleDeckTF(this, team);
    m_aiTriggerSystem->Load(SundriesFunc::GetAssetPath(row->triggerName, ".xml"));
    m_aiTriggerSystem->OnEvent(TriggerEvent::EventType::OnGameInitialize);
    m_aiTriggerSystem->OnEvent(TriggerEvent::EventType::OnGameStart);
}

void BattleDeckTF::OnEvent(TriggerEvent::EventType eventType, const TriggerArguments& arguments) {
    if (doUpdate) m_aiTriggerSystem->OnEvent(eventType, arguments);
}

void BattleDeckTF::SortByLastHitTime(std::vector<ActorRef>& actors) {
    const auto timeOf = [](const ActorRef& actor) { return actor ? actor->lastHitTime : 0.0f; };
    engine::StableSort(actors, [&](const ActorRef& one, const ActorRef& other) { return timeOf(one) < timeOf(other); });
}

} // namespace game
