// The collection book: what the player has had, and the rewards of its full pages.

#include "net/packets/AccountPackets.h"
#include "net/packets/QuestPackets.h"
#include "sample/servers/game/Handlers.h"
#include "tables/rows/DialogRows.h"
#include "tables/rows/RewardRows.h"

namespace standin {

using namespace game;

namespace {

struct RewardedPages {
    ENGINE_RECORD(RewardedPages)

    std::vector<std::int32_t> general;
    std::vector<std::int32_t> legendary;
};
CLASS_TABLE(RewardedPages, FIELD(general), FIELD(legendary))

/// Refuses a page that lacks a character or a reward, or is among the `rewarded` already.
template <class Entry>
void RewardPage(Call& call, std::int32_t pageID, std::int32_t Entry::* page, std::int32_t Entry::* character,
                std::vector<std::int32_t>& rewarded) {
    const auto entries = call.tables.Where<Entry>([=](const Entry& entry) { return entry.*page == pageID; });
    const auto groups = call.tables.Where<THRewardGroup>([=](const THRewardGroup& group) {
        return group.rewardType == TableEnum::rewardType::REWARD_CODEXA && group.contentsID == pageID;
    });
    Require(!entries.empty() && !groups.empty() && std::ranges::count(rewarded, pageID) == 0);
    for (const Entry* entry : entries)
        Require(std::ranges::count(call.account().collectedMedals, entry->*character) > 0, Code::NotOwned);

    rewarded.push_back(pageID);
    for (const THRewardGroup* group : groups)
        for (const THRewardList* reward : call.tables.All<THRewardList>())
            if (reward->rewardListID == group->rewardListID)
                call.Grant(reward->itemType, reward->itemValue, reward->itemQtyMin);
    call.Count(Call::Goal::COUNT_COMP_PAGE);
}

void CompleteGeneralPage(Call& call, const CompleteGeneralPageRequest& request, CompleteGeneralPageResponse& reply) {
    RewardPage(call, request.pgID, &THGeneralPage::pageID, &THGeneralPage::charID, call.Own<RewardedPages>().general);
    reply.pgID = request.pgID;
}

void CompleteLegendPage(Call& call, const CompleteLegendPageRequest& request, CompleteLegendPageResponse& reply) {
    RewardPage(call, request.pgID, &THLegendaryPage::legendaryID, &THLegendaryPage::materialID,
               call.Own<RewardedPages>().legendary);
    reply.pgID = request.pgID;
    reply.medal = std::make_shared<MedalInfo>(call.account().medals.back());
}

void TellCollection(Call& call, const LoginRequest&, LoginResponse& reply) {
    reply.pages = std::make_shared<DictionaryInfo>();
    reply.pages->collectedMedals = call.account().collectedMedals;
    reply.pages->rewardedGeneralPages = call.Own<RewardedPages>().general;
    reply.pages->rewardedLegendPages = call.Own<RewardedPages>().legendary;
}

} // namespace

void AddCollectionHandlers(Handlers& handlers) {
    handlers.Add(CompleteGeneralPage);
    handlers.Add(CompleteLegendPage);
    handlers.Add(TellCollection);
}

} // namespace standin
