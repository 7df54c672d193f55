// A battle's continues, the times of its units on the field, and when skills were last used.
#include "battle/flow/BattleRuleTF.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleObserver.h"
#include "battle/flow/MABattleLog.h"
#include "engine/base/StableSort.h"
#include "engine/objects/Clock.h"
#include "net/http/SessionManager.h"
#include "net/packets/StagePackets.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/StageRuleRows.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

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
    if (!BattleObserver::Current().HasPlayer()) return callback(false);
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
                    .cancelCallback = [=] { callback(false); },
                    .isUnasked = true}); // amid touches for the fight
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

} // namespace game
