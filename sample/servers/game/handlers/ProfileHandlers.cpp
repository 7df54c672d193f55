// The player's name, first looks, message and frame.

#include "engine/base/Utf16.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ProfilePackets.h"
#include "records/UserPartsData.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Names.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/LobbyRows.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace standin {

namespace {

constexpr const char* SameNickname = "E0010005";

/// Once for each account. An empty name keeps the one that it has.
void CreateUserCharacter(Call& call, const game::CreateUserCharacterRequest& request,
                         game::CreateUserCharacterResponse& reply) {
    Require(!std::exchange(call.account().hasMadeCharacter, true));
    call.RowOf<game::THPlayerCharList>(request.charID);
    for (const std::int32_t partsID : {request.hair, request.eye, request.top, request.bottom, request.shoes}) {
        const auto& part = call.RowOf<game::THPartsTable>(partsID);
        Require(part.playerCharID == request.charID);
        Require(part.unlockType != game::TableEnum::unlockType::GOODS || call.account().Owns(partsID), Code::NotOwned);
    }
    game::LoginAccountInfo& info = call.account().info;
    info.nick.Set(request.nick);
    if (!request.nick.empty()) RequireName(call, info.nick.Get(), "NICKNAME");
    info.avatarInfo =
        game::UserPartsData{request.charID, request.hair, request.eye, request.top, request.bottom, request.shoes}
            .ToString();
    reply.newNick = info.nick;
    using Look = game::CreateUserCharacterResponse::UserCustomizeInfo;
    reply.userCharacterInfo = std::make_shared<Look>(
        Look{request.charID, request.hair, request.eye, request.top, request.bottom, request.shoes});
}

void ChangeUserNick(Call& call, const game::ChangeUserNickRequest& request, game::ChangeUserNickResponse& reply) {
    game::Base64String nick;
    nick.Set(request.nick);
    Require(nick.Get() != call.account().info.nick.Get(), SameNickname);
    RequireName(call, nick.Get(), "NICKNAME");
    call.Pay(game::WealthType(call.tables.Setting("NICKNAME_CHANGE_ITEM_ID")),
             call.tables.Setting("NICKNAME_CHANGE_ITEM_QTY"));
    reply.newNick = call.account().info.nick = nick;
}

void ChangeUserIntroMessage(Call& call, const game::ChangeUserIntroMessageRequest& request,
                            game::ChangeUserIntroMessageResponse& reply) {
    game::Base64String message;
    message.Set(request.introMessage);
    const auto length = static_cast<std::int32_t>(engine::Utf16Length(message.Get()));
    Require(length >= call.tables.Setting("USERMESSAGE_MIN") && length <= call.tables.Setting("USERMESSAGE_MAX"));
    Require(!call.tables.HoldsBannedWord(message.Get()), BannedWord);
    reply.newIntroMessage = call.account().info.introMessage = message;
}

void ChangeUserFrame(Call& call, const game::ChangeUserFrameRequest& request, game::ChangeUserFrameResponse& reply) {
    Require(call.account().Owns(call.RowOf<game::THUserFrame>(request.frameID).key), Code::NotOwned);
    reply.frameID = call.account().info.frameID = request.frameID;
}

/// What was bought is worn at once.
void UnlockUserFrameParts(Call& call, const game::UnlockUserFramePartsReqeust& request,
                          game::UnlockUserFramePartsResponse& reply) {
    const auto& frame = call.RowOf<game::THUserFrame>(request.frameID);
    Require(frame.unlockType == game::TableEnum::unlockType::GOODS && !call.account().Owns(frame.key));
    call.Pay(game::WealthType(frame.unlockValue1), frame.unlockValue2);
    call.Grant(Call::ItemType::User_Frame, frame.key, 1);
    reply.item = std::make_shared<game::ItemInfo>(call.account().items.back());
    call.account().info.frameID = frame.key;
}

} // namespace

void AddProfileHandlers(Handlers& handlers) {
    handlers.Add(CreateUserCharacter);
    handlers.Add(ChangeUserNick);
    handlers.Add(ChangeUserIntroMessage);
    handlers.Add(ChangeUserFrame);
    handlers.Add(UnlockUserFrameParts);
}

} // namespace standin
