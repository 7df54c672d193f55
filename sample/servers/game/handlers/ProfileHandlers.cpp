// The player's name, and the parts that the avatar may wear.

#include "engine/base/Utf16.h"
#include "net/packets/ProfilePackets.h"
#include "sample/servers/game/Handlers.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace standin {

namespace {

constexpr const char* SameNickname = "E0010005";

void ChangeUserNick(Call& call, const game::ChangeUserNickRequest& request, game::ChangeUserNickResponse& reply) {
    game::Base64String nick;
    nick.Set(request.nick);
    const auto length = static_cast<std::int32_t>(engine::Utf16Length(nick.Get()));
    Require(length >= call.tables.Setting("NICKNAME_MIN") && length <= call.tables.Setting("NICKNAME_MAX"));
    Require(nick.Get() != call.account().info.nick.Get(), SameNickname);
    call.Pay(game::WealthType(call.tables.Setting("NICKNAME_CHANGE_ITEM_ID")),
             call.tables.Setting("NICKNAME_CHANGE_ITEM_QTY"));
    reply.newNick = call.account().info.nick = nick;
}

void UnlockUserCharParts(Call& call, const game::UnlockUserCharPartsRequest& request,
                         game::UnlockUserCharPartsResponse& reply) {
    const game::THPartsTable& part = call.RowOf<game::THPartsTable>(request.partsID);
    Require(part.unlockType == game::TableEnum::unlockType::GOODS && part.playerCharID == request.charID);
    Require(std::ranges::count(call.account().items, part.key, &game::ItemInfo::itemID) == 0);
    call.Pay(game::WealthType(part.unlockValue1), part.unlockValue2);
    call.Grant(call.RowOf<game::THItemList>(part.key).itemType, part.key, 1);
    reply.characterInfo = call.account().info.avatarInfo;
}

} // namespace

void AddProfileHandlers(Handlers& handlers) {
    handlers.Add(ChangeUserNick);
    handlers.Add(UnlockUserCharParts);
}

} // namespace standin
