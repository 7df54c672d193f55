// The decks that belong to no stage: the lobby's, and those for PvP.

#include "net/packets/MedalPackets.h"
#include "net/packets/PvpPackets.h"
#include "net/packets/ResponseBundles.h"
#include "sample/servers/game/Handlers.h"
#include "tables/rows/CharacterRows.h"

namespace standin {

using namespace game;

namespace {

/// Takes six of the caller's medals, no two of one theme.
template <TableEnum::StageDeck Type, class Request>
void ChangeDeck(Call& call, const Request& request, DeckResponse& reply) {
    const DeckSlots slots = GetDeckSlots(request);
    std::set<std::int32_t> themes;
    for (const std::int64_t medalNo : slots)
        Require(themes.insert(call.RowOf<THCharList>(call.Medal(medalNo).fennikID).charGroupID).second);

    std::vector<DeckInfo>& decks = call.account().decks;
    const auto deck = std::ranges::find(decks, static_cast<std::int32_t>(Type), &DeckInfo::deckID);
    Require(deck != decks.end());
    deck->medals = slots;
    reply.deckInfo = std::make_shared<DeckInfo>(*deck);
}

} // namespace

void AddDeckHandlers(Handlers& handlers) {
    using enum TableEnum::StageDeck;
    handlers.Add(ChangeDeck<Lobby, ChangeLobbyDeckRequest>);
    handlers.Add(ChangeDeck<DefensePVP, NonSyncPVPChangeDefenceDeckRequest>);
    handlers.Add(ChangeDeck<SyncPVP, ChangeSyncPVPDeckRequest>);
}

} // namespace standin
