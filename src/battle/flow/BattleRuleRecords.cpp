// A battle's second chances and its records: continues, revives, times on the field and the play log.
#include "battle/flow/BattleRuleTF.h"

#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/kinds/ReviveAbility.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/MABattleLog.h"
#include "battle/pvp/PacketRecordTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "devtools/simulation/SimulationFrame.h"
#include "engine/base/Log.h"
#include "engine/base/StableSort.h"
#include "engine/objects/Clock.h"
#include "net/http/SessionManager.h"
#include "net/packets/StagePackets.h"
#include "records/server/PacketUtility.h"
#include "state/TFMng.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZMedal.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/StageRuleRows.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

namespace {

std::vector<std::shared_ptr<ReviveAbility>> ReviveAbilitiesOf(const engine::Ref<QZActor>& actor) {
    if (!IsInPlay(actor)) return {};
    return actor->stateBase()->abilityStateBase->GetUpdateAbility<ReviveAbility>();
}

std::int32_t DeathOrderOf(const engine::Ref<QZActor>& actor) {
    return actor ? actor->dieSort : 0;
}

float HpPercentOf(const QZActor& actor) {
    const MBStateBase& status = actor.stateBase()->status;
    return status.hp / status.maxHp * 100.0f;
}

/// A medal comes into the battle with whole percent, which the division gives back a hair too low.
std::int32_t WholePercent(float percent) {
    constexpr float RoundingError = 0.001f;
    return engine::ToInt32(std::floor(percent + RoundingError));
}

std::string DashedPair(std::int64_t first, std::int64_t second) {
    return PacketUtility::PairToStringWithToken(first, second, '-');
}

} // namespace

// Continues

void BattleRuleTF::RefreshConitnueInfo() {
    listContinueInfo.clear();
    const THStageList* stage = StageTF::CurrentStage();
    if (!stage) return;
    std::vector<const THContinue*> rows = GTableMng::Instance().FindItems<THContinue>(
        [=](const THContinue& row) { return row.stageType == stage->stageType; });
    engine::StableSort(rows, [](const THContinue* a, const THContinue* b) { return a->continueNum < b->continueNum; });
    for (const THContinue* row : rows)
        listContinueInfo.push_back({row->priceType, row->priceValue, row->priceQty});
}

void BattleRuleTF::ContinueBattle(ResultCallback callback) {
    if (SimulationFrame::IsRunning()) return callback(false);
    if (listContinueInfo.empty() || listContinueInfo.front().priceType != TableEnum::ItemType::Goods)
        return callback(false);

    const auto buy = [self = engine::Ref(this), callback] {
        self->RequestReviveStage([=](bool succeeded) {
            callback(succeeded);
            if (succeeded && self) ++self->m_reviveStageCount;
        });
    };
    const ContinueInfo& next = listContinueInfo.front();
    BuyPopup::Show({.priceType = static_cast<WealthType>(next.priceValue),
                    .price = next.qty,
                    .title = StringMng::Get("CONTINUE_POP_TITLE"),
                    .message = StringMng::Get("CONTINUE_POP_CONTENTS"),
                    .confirmText = StringMng::Get("CONTINUE_BTN_CONTINUE"),
                    .cancelText = StringMng::Get("CONTINUE_BTN_CANCEL"),
                    .confirmCallback = buy,
                    .cancelCallback = [=] { callback(false); }});
}

void BattleRuleTF::RequestReviveStage(ResultCallback callback) const {
    ReviveStageRequest request;
    request.stageID = stageListTableID;
    request.gameKey = gameKey;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void BattleRuleTF::OnRecvReviveStage(const ReviveStageResponse& response) {
    if (response.IsSuccess() && !listContinueInfo.empty()) listContinueInfo.erase(listContinueInfo.begin());
}

// Revives

bool BattleRuleTF::AddReviveWaitDic(const engine::Ref<QZActor>& caster, const engine::Ref<QZActor>& reviveActor,
                                    std::int32_t applayCount) {
    if (!caster || !reviveActor) return false;
    return AddReviveWaitList(reviveWaitDic[caster->uniqueID()], reviveActor, applayCount);
}

bool BattleRuleTF::AddReviveWaitList(ReviveWaitList& list, const engine::Ref<QZActor>& actor, std::int32_t applyCount) {
    const bool isListed = std::ranges::find(list, actor) != list.end();
    const bool hasRoom = applyCount == 0 || std::ssize(list) < applyCount;
    // The list is sorted, so if any died before this unit, the first one did.
    const bool takesPlace = !isListed && !hasRoom && !list.empty() && DeathOrderOf(list.front()) < actor->dieSort;
    engine::Ref<QZActor> displaced;
    if (takesPlace)
        displaced = std::exchange(list.front(), actor);
    else if (!isListed && hasRoom)
        list.push_back(actor);
    engine::StableSort(list, [](const auto& a, const auto& b) { return DeathOrderOf(a) < DeathOrderOf(b); });
    for (const std::shared_ptr<ReviveAbility>& ability : ReviveAbilitiesOf(displaced))
        ability->Uninitialize();

    // All that are added in one frame rise together at its end.
    m_reviveRoutine.Stop();
    m_reviveRoutine = StartRoutine(OnReviveRoutine());
    return takesPlace || (!isListed && hasRoom);
}

engine::Routine BattleRuleTF::OnReviveRoutine() {
    co_await engine::EndOfFrame();
    OnReviveStart();
}

void BattleRuleTF::OnReviveStart() {
    // A unit that several casters revive is on the list of each.
    std::vector<engine::Ref<QZActor>> units;
    // A revival may add new waits, which get a pass of their own.
    for (const auto& [caster, list] : std::exchange(reviveWaitDic, {}))
        for (const engine::Ref<QZActor>& actor : list)
            if (std::ranges::find(units, actor) == units.end()) units.push_back(actor);

    for (const engine::Ref<QZActor>& actor : units)
        for (const std::shared_ptr<ReviveAbility>& ability : ReviveAbilitiesOf(actor)) {
            if (actor->IsDie())
                ability->OnRevive();
            else
                ability->Uninitialize(); // another ability has revived it
        }
}

// Times on the field

void BattleRuleTF::AddActorBattleTimeRecord(std::string recordName) {
    actorBattleTimeRecords.push_back({std::move(recordName), static_cast<float>(battleTime)});
}

void BattleRuleTF::CalculateActorActiveTime(std::int32_t stageClearTime) {
    constexpr std::int32_t Closed = -1;
    m_actorActiveTimeDic.clear();
    engine::OrderedMap<std::string, std::int32_t> entries;
    for (const TimeRecordData& record : actorBattleTimeRecords) {
        if (std::ranges::count(record.recordName, '.') != 1) continue;
        const std::string id = record.recordName.substr(record.recordName.find('.') + 1);
        if (record.recordName.starts_with("ENTRY.")) {
            entries[id] = record.timeAsSeconds();
        } else if (record.recordName.starts_with("REST.")) {
            // A unit without an entry was there from the start. One that rests twice, dead and then benched, counts
            // once.
            const std::int32_t start = std::exchange(entries[id], Closed);
            if (start != Closed) m_actorActiveTimeDic[id] += record.timeAsSeconds() - start;
        }
    }
    for (const auto& [id, start] : entries)
        if (start != Closed) m_actorActiveTimeDic[id] += stageClearTime - start;
}

std::int32_t BattleRuleTF::GetActorActiveTime(const unique::id& id) const {
    const auto found = m_actorActiveTimeDic.find(id.ToString());
    return found == m_actorActiveTimeDic.end() ? 0 : found->second;
}

std::int32_t BattleRuleTF::GetDPS(const unique::id& id) const {
    const std::int32_t seconds = GetActorActiveTime(id);
    const engine::Ref<QZActor> actor = QZActor::Search(id);
    if (seconds <= 0 || !IsInPlay(actor) || !actor->battleLogBase()) return 0;
    return engine::ToInt32(std::ceil(static_cast<double>(actor->battleLogBase()->totalGiveDamage) / seconds));
}

// The last use of skills

void BattleRuleTF::UpdateUseSkill(std::int32_t team, TableEnum::SkillType skillType) {
    dicLastUseSkillTime[{team, skillType}] = static_cast<float>(engine::Clock::UnscaledNow());
}

float BattleRuleTF::GetLastUseSkillTime(std::int32_t team, TableEnum::SkillType skillType) const {
    const auto found = dicLastUseSkillTime.find({team, skillType});
    return found == dicLastUseSkillTime.end() ? 0.0f : found->second;
}

// The play log

BattleRuleTF::GamePlayLog BattleRuleTF::CalculateGamePlayLog() {
    GamePlayLog log;
    for (const unique::id& id : TFMng::Instance().GetTF<DeckTF>()->GetCurrentDeck()) {
        const engine::Ref<QZMedal> medal = QZMedal::Search(id);
        const std::int32_t character = medal ? medal->charListTableID() : 0;
        const THCharList* row = medal ? GTableMng::Instance().Key2Item<THCharList>(character) : nullptr;
        const engine::Ref<QZActor> actor = medal ? QZActor::Search(id) : nullptr;
        const std::int32_t percent = IsInPlay(actor) ? WholePercent(HpPercentOf(*actor)) : 0;

        log.characters.push_back(character);
        log.tribes.push_back(row ? static_cast<std::int32_t>(row->tribe) : -1);
        log.groups.push_back(row ? row->charGroupID : -1);
        log.survives.push_back(DashedPair(character, percent));
        if (percent > 0) ++log.survive;
    }
    return log;
}

std::vector<std::string> BattleRuleTF::CalculateRemainHp() {
    std::vector<std::string> remainHp;
    for (const unique::id& id : TFMng::Instance().GetTF<DeckTF>()->GetCurrentDeck()) {
        const engine::Ref<QZActor> actor = QZActor::Search(id);
        if (!QZMedal::Search(id)) {
            remainHp.push_back(DashedPair(-1, 0));
        } else if (!IsInPlay(actor)) {
            remainHp.push_back(DashedPair(0, 0));
        } else {
            const float percent = HpPercentOf(*actor);
            remainHp.push_back(
                DashedPair(id.osn, percent < 1.0f ? engine::ToInt32(std::ceil(percent)) : WholePercent(percent)));
        }
    }
    return remainHp;
}

std::string BattleRuleTF::CalculateReplayData() {
    PacketRecordTF& recorder = *TFMng::Instance().GetTF<PacketRecordTF>();
    if (!recorder.doUpdate || ReplayControlTF::IsReplay()) return {};
    recorder.doUpdate = false;
    try {
        return recorder.CreateRecordData();
    } catch (const std::exception& error) {
        // The result is worth more than its replay.
        engine::Log::Warning(std::string("the battle's record can't be written: ") + error.what());
        return BattleRecord::NoRecord;
    }
}

void BattleRuleTF::ResetGamePlayLog() {
    damages.Clear();
    killedOpponents.Clear();
    questItems.Clear();
    activeSkillCount = 0;
    tagSkillCount = 0;
    TFMng::Instance().GetTF<QuestTF>()->ResetCurrentInClient();
}

} // namespace game
