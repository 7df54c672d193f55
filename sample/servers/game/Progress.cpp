/*
 * Decides which quests an account holds and which areas are open to it. OfferQuests clears the
 * ended quests and then adds the table rows whose conditions are met, while OpenAreas adds to the
 * player's first areas those that rewarded quests open. Both rely on RewardedQuests, which reads
 * the account's own list, so a quest dropped from that list no longer counts as rewarded.
 */
#include "sample/servers/game/Progress.h"

#include "records/QuestData.h"
#include "sample/servers/game/Calendar.h"
#include "tables/rows/StageRows.h"

namespace standin {

using namespace game;
using TableEnum::QuestType;

CLASS_TABLE(FirstAreas, FIELD(areas))

namespace {

/// The missions of a series take turns, one each day.
bool IsTodaysMission(const Call& call, const THQuestList& mission, const Calendar& calendar) {
    // The mission is in its own series, so the size is never zero. With three rows on day 20000,
    // 20000 % 3 = 2 picks the third.
    const auto series =
        call.tables.Where<THQuestList>([&](const THQuestList& row) { return row.questRepeat == mission.questRepeat; });
    return series[static_cast<std::size_t>(calendar.midnight / 86400) % series.size()] == &mission;
}

// A quest of another type gets neither time, which OfferQuests takes as having no end.
QuestInfo StartQuest(const THQuestList& row, std::int64_t now, const Calendar& calendar) {
    QuestInfo quest{.qID = row.key, .questRepeat = row.questRepeat, .regTime = now};
    if (row.questType == QuestType::Repeat_Quest || row.questType == QuestType::Daily_Reset_Quest)
        quest.nextTime = calendar.midnight;
    else if (row.questType == QuestType::Weekly_Reset_Quest)
        quest.nextTime = calendar.weekEnd;
    else if (row.questType == QuestType::Limited_Quest)
        quest.endTime = calendar.weekEnd; // as the sample's events, it is held anew each week
    return quest;
}

} // namespace

void OfferQuests(Call& call) {
    Account& account = call.account();
    // Must come before the offers: a daily quest that ended is no longer held, so the loop below
    // can offer it again in the same call. An end equal to the present time has passed.
    std::erase_if(account.quests, [&](const QuestInfo& quest) {
        const std::int64_t end = quest.nextTime != 0 ? quest.nextTime : quest.endTime;
        return end != 0 && end <= call.now;
    });

    const Calendar calendar = Calendar::At(call.now);
    const std::set<std::int32_t> rewarded = RewardedQuests(account);
    // A required quest of 0 stands for no requirement.
    const auto isDone = [&](std::int32_t questID) { return questID == 0 || rewarded.contains(questID); };
    for (const THQuestList* row : call.tables.All<THQuestList>()) {
        const bool isHeld = std::ranges::count(account.quests, row->key, &QuestInfo::qID) != 0;
        if (isHeld || !isDone(row->requireID1) || !isDone(row->requireID2) || row->level > account.info.level) continue;
        if (row->questRepeat == 0 || IsTodaysMission(call, *row, calendar))
            account.quests.push_back(StartQuest(*row, call.now, calendar));
    }
}

std::set<std::int32_t> RewardedQuests(const Account& account) {
    std::set<std::int32_t> ids;
    for (const QuestInfo& quest : account.quests)
        if (static_cast<QuestClearState>(quest.qst) == QuestClearState::Rewarded) ids.insert(quest.qID);
    return ids;
}

std::set<std::int32_t> OpenAreas(Call& call) {
    const std::vector<std::int32_t>& first = call.Own<FirstAreas>().areas;
    std::set<std::int32_t> areas(first.begin(), first.end());
    for (const std::int32_t questID : RewardedQuests(call.account())) {
        const THQuestList* quest = call.tables.Find<THQuestList>(questID);
        // A rewarded quest that the table doesn't have opens nothing.
        if (!quest) continue;
        const bool opensArena = questID == call.tables.Setting("USERINFO_PVP_MOVE_UNLOCK");
        // One match is enough. A quest may open a single area by its key or all areas of a
        // chapter.
        const auto isOpened = [&](const THAreaTable& area) {
            return (opensArena && area.chapterTable == call.tables.Setting("PVP_CHAPTER_ID")) ||
                   (quest->openStageType == OpenStage::Area && area.key == quest->openStageValue) ||
                   (quest->openStageType == OpenStage::Chapter && area.chapterTable == quest->openStageValue);
        };
        for (const THAreaTable* area : call.tables.Where<THAreaTable>(isOpened))
            areas.insert(area->key);
    }
    return areas;
}

} // namespace standin
