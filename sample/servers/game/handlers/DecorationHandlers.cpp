// The furniture and the trophies of the player's lobby.

#include "engine/base/TextCase.h"
#include "net/packets/ProfilePackets.h"
#include "sample/servers/game/Handlers.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/LobbyRows.h"

#include <set>

namespace standin {

namespace {

using game::TableEnum::decoType;

void PutIntoSlot(Call& call, const std::string& slot, std::int32_t itemID) {
    Require(itemID == 0 || call.account().Owns(itemID), Code::NotOwned);
    std::string& lobbyData = call.account().info.lobbyData;
    engine::JsonValue slots = engine::JsonValue::Parse(lobbyData).value_or(nullptr);
    if (!slots.IsObject()) slots = engine::JsonValue::Object();
    slots[slot] = itemID;
    lobbyData = slots.ToText();
}

void PutUpPiece(Call& call, const game::THLobbyDecoTable& piece) {
    PutIntoSlot(call, engine::ToLower(engine::EnumText(piece.decoType)), piece.key);
}

/// Furniture 0 stays as it is; trophy 0 empties its shelf.
void CustomUserLobby(Call& call, const game::CustomUserLobbyRequest& request, game::CustomUserLobbyResponse& reply) {
    std::int32_t kind = 0;
    for (const std::int32_t itemID :
         {request.wall, request.floor, request.curtain, request.desk, request.bed, request.bookshelf, request.wardrobe,
          request.table, request.cabinet, request.lightmain, request.lightbed, request.lightstand}) {
        ++kind;
        if (itemID == 0) continue;
        const auto& piece = call.RowOf<game::THLobbyDecoTable>(itemID);
        Require(piece.decoType == decoType(kind));
        PutUpPiece(call, piece);
    }
    std::set<std::int32_t> shown;
    int shelf = 0;
    for (const std::int32_t itemID :
         {request.trophy1, request.trophy2, request.trophy3, request.trophy4, request.trophy5}) {
        Require(itemID == 0 || (call.tables.Find<game::THTrophyTable>(itemID) && shown.insert(itemID).second));
        PutIntoSlot(call, "trophy" + std::to_string(++shelf), itemID);
    }
    reply.lobbyData = call.account().info.lobbyData;
}

/// What is bought stands in its slot at once.
void UnlockUserLobbyPart(Call& call, const game::UnlockUserLobbyPartRequest& request,
                         game::UnlockUserLobbyPartResponse& reply) {
    const auto& piece = call.RowOf<game::THLobbyDecoTable>(request.partsID);
    Require(piece.unlockType == game::TableEnum::unlockType::GOODS && !call.account().Owns(piece.key));
    call.Pay(game::WealthType(piece.unlockValue1), piece.unlockValue2);
    call.Grant(call.RowOf<game::THItemList>(piece.key).itemType, piece.key, 1);
    reply.item = std::make_shared<game::ItemInfo>(call.account().items.back());
    PutUpPiece(call, piece);
    reply.lobbyData = call.account().info.lobbyData;
}

} // namespace

void AddDecorationHandlers(Handlers& handlers) {
    handlers.Add(CustomUserLobby);
    handlers.Add(UnlockUserLobbyPart);
}

} // namespace standin
