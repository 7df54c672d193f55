#include "sample/servers/game/rules/Progress.h"

#include "records/stages/QuestData.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/rules/Days.h"
#include "sample/servers/game/rules/Festival.h"
#include "sample/servers/game/rules/Mail.h"
#include "sample/servers/game/rules/SeasonPass.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/StageRows.h"

namespace standin {

using namespace game;
using TableEnum::QuestType;

CLASS_TABLE(FirstAreas, FIELD(areas))

namespace {

/// Those whose experience and trophies are still to be given.
struct EndedQuests {
    ENGINE_RECORD(EndedQuests)
    std::vector<std::int32_t> ids;
};
CLASS_TABLE(EndedQuests, FIELD(ids))

/// The missions of a series take turns, one each day.
bool IsTodaysMission(const Call& call, const THQuestList& mission, const Calendar& calendar) {
    const auto series =
        call.tables.Where<THQuestList>([&](const THQuestList& row) { return row.questRepeat == mission.questRepeat; });
    return series[static_cast<std::size_t>(calendar.midnight / 86400) % series.size()] == &mission;
}

bool IsOfSeason(const Call& call, const THQuestList& row) {
    return !call.tables
                .Where<THPassGrade>([&](const THPassGrade& grade) { return grade.seasonGroup == row.eventGroupID; })
                .empty();
}

/// The festival's stages are closed in some weeks.
bool IsPaused(Call& call, const THQuestList& row) {
    const THStageList* stage = call.tables.Find<THStageList>(row.stage);
    return stage && IsOfFestival(*stage) && !FestivalRuns(call);
}

QuestInfo StartQuest(Call& call, const THQuestList& row, const Calendar& calendar) {
    QuestInfo quest{.qID = row.key, .questRepeat = row.questRepeat, .regTime = call.now};
    if (row.questType == QuestType::Repeat_Quest || row.questType == QuestType::Daily_Reset_Quest)
        quest.nextTime = calendar.midnight;
    else if (row.questType == QuestType::Weekly_Reset_Quest)
        quest.nextTime = calendar.weekEnd;
    else if (row.questType == QuestType::Limited_Quest) // as the sample's events, it is held anew each week
        quest.endTime = IsOfSeason(call, row) ? CurrentSeason(call).eTime + 1 : calendar.weekEnd;
    // The client takes a new round of a quest in place of the old one only within a series.
    if (quest.questRepeat == 0 && (quest.nextTime != 0 || quest.endTime != 0)) quest.questRepeat = row.key;
    return quest;
}

bool IsOver(const Call& call, const QuestInfo& quest) {
    const std::int64_t end = quest.nextTime != 0 ? quest.nextTime : quest.endTime;
    return end != 0 && end <= call.now;
}

/// Ends the quests that are over and were done in time, and mails their rewards: one mail for all of a kind.
void MailUnclaimedRewards(Call& call) {
    // The season may be over as well: what its pass has earned is asked for before the next one begins.
    const bool isPremium = call.Own<SeasonProgress>().isPremium;
    std::vector<QuestInfo>& quests = call.account().quests;
    const auto findUnclaimed = [&] {
        return std::ranges::find_if(quests, [&](const QuestInfo& quest) {
            const auto* row = call.tables.Find<THQuestList>(quest.qID);
            return row && IsOver(call, quest) && static_cast<QuestClearState>(quest.qst) == QuestClearState::Cleared &&
                   (row->pMission < 1 || isPremium);
        });
    };
    std::map<std::pair<TableEnum::ItemType, std::int32_t>, std::int32_t> quantities;
    // One that ends may complete another, which counts missions.
    for (auto quest = findUnclaimed(); quest != quests.end(); quest = findUnclaimed()) {
        for (const THRewardList* reward : RewardsOf(call, call.RowOf<THQuestList>(quest->qID)))
            quantities[{reward->itemType, reward->itemValue}] += reward->itemQtyMin;
        EndQuest(call, *quest);
    }
    for (const auto& [kind, quantity] : quantities)
        SendMail(call, call.userNo(),
                 {.message = "MAIL_QUEST_LEFT", .itemType = kind.first, .itemID = kind.second, .quantity = quantity});
}

} // namespace

void OfferQuests(Call& call) {
    MailUnclaimedRewards(call);
    Account& account = call.account();
    std::erase_if(account.quests, [&](const QuestInfo& quest) { return IsOver(call, quest); });

    const Calendar calendar = Calendar::At(call.now);
    const std::set<std::int32_t> rewarded = RewardedQuests(account);
    const auto isDone = [&](std::int32_t questID) { return questID == 0 || rewarded.contains(questID); };
    for (const THQuestList* row : call.tables.All<THQuestList>()) {
        const auto held = std::ranges::find(account.quests, row->key, &QuestInfo::qID);
        const bool isHeld = held != account.quests.end();
        if (isHeld && held->regTime == 0) { // a prepared account says only how far it has come
            const QuestInfo prepared = std::exchange(*held, StartQuest(call, *row, calendar));
            held->qcnt = prepared.qcnt;
            held->qst = prepared.qst;
        }
        if (isHeld || !isDone(row->requireID1) || !isDone(row->requireID2) || row->level > account.info.level ||
            IsPaused(call, *row))
            continue;
        if (row->questRepeat == 0 || IsTodaysMission(call, *row, calendar))
            account.quests.push_back(StartQuest(call, *row, calendar));
    }
}

void EndQuest(Call& call, QuestInfo& held) {
    held.qst = static_cast<std::int32_t>(QuestClearState::Rewarded);
    const auto& quest = call.RowOf<THQuestList>(held.qID);
    if (quest.questType == QuestType::Repeat_Quest) ++call.Own<Visits>().missionsDone;
    // Both kinds are called daily missions.
    const QuestType counted =
        quest.questType == QuestType::Daily_Reset_Quest ? QuestType::Repeat_Quest : quest.questType;
    call.Count(Call::Goal::COUNT_COMPLETE, 1,
               {{TableEnum::goalValueType::QuestType, static_cast<std::int32_t>(counted)},
                {TableEnum::goalValueType::QuestID, quest.key}});
    call.Own<EndedQuests>().ids.push_back(quest.key);
}

std::shared_ptr<Quest> WeekOfQuests(Call& call) {
    const Visits& visits = call.Own<Visits>();
    const auto week = std::make_shared<Quest>();
    week->weekResetTime = visits.weekEnd;
    week->weekcc.push_back(std::make_shared<Quest::Cleared>(
        Quest::Cleared{.id = static_cast<std::int32_t>(QuestType::Repeat_Quest), .cc = visits.missionsDone}));
    return week;
}

std::vector<const THRewardList*> RewardsOf(const Call& call, const THQuestList& quest) {
    const auto isOfQuest = [&](const THRewardGroup& group) {
        return group.rewardType == TableEnum::rewardType::REWARD_QUEST && group.contentsID == quest.key;
    };
    std::vector<const THRewardList*> rewards;
    for (const THRewardGroup* group : call.tables.Where<THRewardGroup>(isOfQuest)) {
        const auto isInList = [&](const THRewardList& row) { return row.rewardListID == group->rewardListID; };
        if (const auto list = call.tables.Where<THRewardList>(isInList); !list.empty()) rewards.push_back(list.front());
    }
    return rewards;
}

std::set<std::int32_t> RewardedQuests(const Account& account) {
    std::set<std::int32_t> ids;
    for (const QuestInfo& quest : account.quests)
        if (static_cast<QuestClearState>(quest.qst) == QuestClearState::Rewarded) ids.insert(quest.qID);
    return ids;
}

std::vector<OpenStage> OpenedBy(const Call& call, const THQuestList& quest) {
    std::vector<OpenStage> opened;
    if (quest.openStageType != 0) opened.push_back({quest.openStageType, quest.openStageValue});
    if (quest.key == call.tables.Setting("USERINFO_PVP_MOVE_UNLOCK"))
        opened.push_back({OpenStage::Chapter, call.tables.Setting("PVP_CHAPTER_ID")});
    return opened;
}

std::set<std::int32_t> OpenAreas(Call& call) {
    const std::vector<std::int32_t>& first = call.Own<FirstAreas>().areas;
    std::set<std::int32_t> areas(first.begin(), first.end());
    for (const std::int32_t questID : RewardedQuests(call.account())) {
        const THQuestList* quest = call.tables.Find<THQuestList>(questID);
        if (!quest) continue;
        for (const OpenStage& opened : OpenedBy(call, *quest)) {
            const auto isOpened = [&](const THAreaTable& area) {
                return opened.openVal == (opened.openType == OpenStage::Area ? area.key : area.chapterTable);
            };
            for (const THAreaTable* area : call.tables.Where<THAreaTable>(isOpened))
                areas.insert(area->key);
        }
    }
    if (!FestivalRuns(call))
        for (const THStageList* stage : call.tables.All<THStageList>())
            if (IsOfFestival(*stage)) areas.erase(stage->area);
    return areas;
}

void GrantForEndedQuests(Call& call) {
    std::set<std::int32_t> rewarded = RewardedQuests(call.account());
    for (const std::int32_t questID : std::exchange(call.Own<EndedQuests>().ids, {})) {
        if (const auto* quest = call.tables.Find<THQuestList>(questID)) call.GrantExperience(quest->rewardUserXp);
        rewarded.insert(questID); // its time may be over, and the player hold it no more
    }
    for (const THTrophyTable* trophy : call.tables.All<THTrophyTable>()) {
        if (trophy->unlockType != TableEnum::unlockType::QUEST || !rewarded.contains(trophy->unlockValue1)) continue;
        if (call.account().Owns(trophy->key)) continue;
        call.GrantFor(trophy->unlockValue1, call.RowOf<THItemList>(trophy->key).itemType, trophy->key, 1);
    }
}

} // namespace standin
