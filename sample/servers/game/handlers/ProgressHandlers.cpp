// The player's quests, and the worlds that are open to them.

#include "net/packets/AccountPackets.h"
#include "net/packets/QuestPackets.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Progress.h"
#include "tables/rows/StageRows.h"

namespace standin {

using namespace game;

namespace {

template <class Request, class Response>
void TellQuests(Call& call, const Request&, Response& reply) {
    const std::set<std::int32_t> rewarded = RewardedQuests(call.account());
    reply.quest = WeekOfQuests(call);
    reply.quest->qInfo = Shared(call.account().quests);
    reply.quest->comIDs = std::vector(rewarded.begin(), rewarded.end());
}

/// The entry with that id, which is added if the list has none.
template <class Record>
Record& EntryOf(RecordList<Record>& list, std::int32_t Record::* id, std::int32_t value) {
    if (const auto found = std::ranges::find(list, value, id); found != list.end()) return **found;
    Record& added = *list.emplace_back(std::make_shared<Record>());
    added.*id = value;
    return added;
}

void TellOpenedWorlds(Call& call, const LoginRequest&, LoginResponse& reply) {
    for (const std::int32_t areaID : OpenAreas(call)) {
        const auto& chapterRow = call.RowOf<THChapterTable>(call.RowOf<THAreaTable>(areaID).chapterTable);
        OpenedWorld& world = EntryOf(reply.openedWorlds, &OpenedWorld::worldID, chapterRow.worldTable);
        OpenedChapter& chapter = EntryOf(world.chapters, &OpenedChapter::chapterID, chapterRow.key);
        EntryOf(chapter.areas, &OpenedArea::areaID, areaID);
    }
}

} // namespace

void AddProgressHandlers(Handlers& handlers) {
    handlers.Add(TellQuests<LoginRequest, LoginResponse>);
    handlers.Add(TellQuests<GetQuestListRequest, GetQuestListResponse>);
    handlers.Add(TellOpenedWorlds);
}

} // namespace standin
