#include "battle/flow/BattlePlayLog.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/pvp/PacketRecordTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "engine/base/Log.h"
#include "records/server/PacketUtility.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZMedal.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game {

namespace {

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

BattlePlayLog::GamePlayLog BattlePlayLog::CalculateGamePlayLog() {
    GamePlayLog log;
    for (const unique::id& id : Holder<DeckTF>().GetCurrentDeck()) {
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

std::vector<std::string> BattlePlayLog::CalculateRemainHp() {
    std::vector<std::string> remainHp;
    for (const unique::id& id : Holder<DeckTF>().GetCurrentDeck()) {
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

std::string BattlePlayLog::CalculateReplayData() {
    PacketRecordTF& recorder = Holder<PacketRecordTF>();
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

void BattlePlayLog::ResetGamePlayLog() {
    damages.Clear();
    killedOpponents.Clear();
    questItems.Clear();
    activeSkillCount = 0;
    tagSkillCount = 0;
    Holder<QuestTF>().ResetCurrentInClient();
}

} // namespace game
