// The player's name.

#include "engine/base/Utf16.h"
#include "net/packets/ProfilePackets.h"
#include "sample/servers/game/Handlers.h"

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

} // namespace

void AddProfileHandlers(Handlers& handlers) {
    handlers.Add(ChangeUserNick);
}

} // namespace standin
