#include "sample/servers/game/rules/Progress.h"

#include "records/stages/QuestData.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/rules/Days.h"
#include "sample/servers/game/rules/SeasonPass.h"
#include "tables/rows/StageRows.h"

namespace standin {

using namespace game;
using TableEnum::QuestType;

CLASS_TABLE(FirstAreas, FIELD(areas))

namespace {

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

QuestInfo StartQuest(Call& call, const THQuestList& row, const Calendar& calendar) {
    QuestInfo quest{.qID = row.key, .questRepeat = row.questRepeat, .regTime = call.now};
    if (row.questType == QuestType::Repeat_Quest || row.questType == QuestType::Daily_Reset_Quest)
        quest.nextTime = calendar.midnight;
    else if (row.questType == QuestType::Weekly_Reset_Quest)
        quest.nextTime = calendar.weekEnd;
    else if (row.questType == QuestType::Limited_Quest) // as the sample's events, it is held anew each week
        quest.endTime = IsOfSeason(call, row) ? CurrentSeason(call).eTime : calendar.weekEnd;
    // The client takes a new round of a quest in place of the old one only within a series.
    if (quest.questRepeat == 0 && (quest.nextTime != 0 || quest.endTime != 0)) quest.questRepeat = row.key;
    return quest;
}

} // namespace

void OfferQuests(Call& call) {
    Account& account = call.account();
    std::erase_if(account.quests, [&](const QuestInfo& quest) {
        const std::int64_t end = quest.nextTime != 0 ? quest.nextTime : quest.endTime;
        return end != 0 && end <= call.now;
    });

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
        if (isHeld || !isDone(row->requireID1) || !isDone(row->requireID2) || row->level > account.info.level) continue;
        if (row->questRepeat == 0 || IsTodaysMission(call, *row, calendar))
            account.quests.push_back(StartQuest(call, *row, calendar));
    }
}

std::shared_ptr<Quest> WeekOfQuests(Call& call) {
    const Visits& visits = call.Own<Visits>();
    const auto week = std::make_shared<Quest>();
    week->weekResetTime = visits.weekEnd;
    week->weekcc.push_back(std::make_shared<Quest::Cleared>(
        Quest::Cleared{.id = static_cast<std::int32_t>(QuestType::Repeat_Quest), .cc = visits.missionsDone}));
    return week;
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
        if (!quest) continue;
        const bool opensArena = questID == call.tables.Setting("USERINFO_PVP_MOVE_UNLOCK");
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
