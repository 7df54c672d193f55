/// The commands that change the player's lobby, avatar and profile.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/InventoryRecords.h"
#include "records/server/WealthRecords.h"

namespace game {

// Describes the whole lobby in 17 numbers. There is no mark for a part that stays as it is: a slot
// left out is 0, so fill in all of them even when one part changes.
struct CustomUserLobbyRequest : HttpRequestPacket {
    HTTP_REQUEST(CustomUserLobbyRequest, "CustomUserLobby")
    std::int32_t wall = 0;
    std::int32_t floor = 0;
    std::int32_t curtain = 0;
    std::int32_t desk = 0;
    std::int32_t bed = 0;
    std::int32_t bookshelf = 0;
    std::int32_t wardrobe = 0;
    std::int32_t table = 0;
    std::int32_t cabinet = 0;
    std::int32_t lightmain = 0;
    std::int32_t lightbed = 0;
    std::int32_t lightstand = 0;
    // The place lies in the name, so moving a trophy from the first place to the third changes
    // both trophy1 and trophy3.
    std::int32_t trophy1 = 0;
    std::int32_t trophy2 = 0;
    std::int32_t trophy3 = 0;
    std::int32_t trophy4 = 0;
    std::int32_t trophy5 = 0;
};

// lobbyData is one string where the request has separate numbers, so the two cannot be compared
// field by field. Balances that were not set stay Unchanged, and cInfo and eInfo stay null.
struct CustomUserLobbyResponse : HttpResponsePacket {
    HTTP_RESPONSE(CustomUserLobbyResponse)
    std::string lobbyData;
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
};

// Unlocking and placing are two commands: this one names a single part, and CustomUserLobbyRequest
// says which parts stand in the lobby.
struct UnlockUserLobbyPartRequest : HttpRequestPacket {
    HTTP_REQUEST(UnlockUserLobbyPartRequest, "UnlockUserLobbyPart")
    std::int32_t partsID = 0;
};

struct UnlockUserLobbyPartResponse : HttpResponsePacket {
    HTTP_RESPONSE(UnlockUserLobbyPartResponse)
    std::int64_t gold = Unchanged;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<ItemInfo> item;
    // Empty when not set, so test it before it replaces the lobby text already held.
    std::string lobbyData;
};

// charID picks the character and the seven parts after it dress it. Like the lobby slots they
// start at 0, with no mark for a part that stays the same.
struct ChangeUserCharacterRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeUserCharacterRequest, "ChangeUserCharacter")
    std::int32_t charID = 0;
    std::int32_t hair = 0;
    std::int32_t eye = 0; ///< The face.
    std::int32_t top = 0;
    std::int32_t bottom = 0;
    std::int32_t shoes = 0;
    std::int32_t hat = 0; ///< The cap.
    std::int32_t glasses = 0;
};

struct ChangeUserCharacterResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeUserCharacterResponse)
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::string characterInfo; ///< The text form of UserPartsData.
};

// The part goes together with the character it belongs to, so both numbers have to be set.
struct UnlockUserCharPartsRequest : HttpRequestPacket {
    HTTP_REQUEST(UnlockUserCharPartsRequest, "UnlockUserCharParts")
    std::int32_t charID = 0;
    std::int32_t partsID = 0;
};

// Has no pvpCoin, unlike ChangeUserCharacterResponse, so code shared by the two must not expect
// it.
struct UnlockUserCharPartsResponse : HttpResponsePacket {
    HTTP_RESPONSE(UnlockUserCharPartsResponse)
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<ItemInfo> item;
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    // Has the name of the field in ChangeUserCharacterResponse and is empty when not set.
    std::string characterInfo;
};

struct ChangeUserFrameRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeUserFrameRequest, "ChangeUserFrame")
    std::int32_t frameID = 0;
};

// Repeats frameID, so the new frame can be taken from the reply; 0 means that the field was not
// set or was sent as 0.
struct ChangeUserFrameResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeUserFrameResponse)
    std::int32_t frameID = 0;
    std::int64_t gold = Unchanged;
    std::shared_ptr<CashInfo> cInfo;
};

struct UnlockUserFramePartsReqeust : HttpRequestPacket {
    HTTP_REQUEST(UnlockUserFramePartsReqeust, "UnlockUserFrameParts")
    std::int32_t frameID = 0;
};

// Does not repeat the frame number, unlike ChangeUserFrameResponse, so a handler that needs it has
// to keep the request.
struct UnlockUserFramePartsResponse : HttpResponsePacket {
    HTTP_RESPONSE(UnlockUserFramePartsResponse)
    std::shared_ptr<ItemInfo> item;
    std::int64_t gold = Unchanged;
    std::shared_ptr<CashInfo> cInfo;
};

// The constructor encodes the plain nickname, so callers must not encode it themselves. It is
// explicit, so a bare string does not turn into a request by accident.
struct ChangeUserNickRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeUserNickRequest, "ChangeUserNick")
    explicit ChangeUserNickRequest(std::string_view plainNick)
        : HttpRequestPacket(NAME), nick(Base64String::Convert(plainNick)) {}

    // Written directly, this must already be encoded, since the conversion happens just in the
    // constructor.
    std::string nick; ///< In Base64.
};

struct ChangeUserNickResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeUserNickResponse)
    std::shared_ptr<CashInfo> cInfo;
    std::int64_t gold = Unchanged;
    // Base64String and not std::string, so the type itself shows that this is not yet the readable
    // name.
    Base64String newNick;
};

// Works like ChangeUserNickRequest: pass plain text, and the constructor encodes it once.
struct ChangeUserIntroMessageRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeUserIntroMessageRequest, "ChangeUserIntroMessage")
    explicit ChangeUserIntroMessageRequest(std::string_view plainMessage)
        : HttpRequestPacket(NAME), introMessage(Base64String::Convert(plainMessage)) {}

    std::string introMessage; ///< In Base64.
};

// Brings no balance, unlike the nickname reply, so the new text is the one thing to take over.
struct ChangeUserIntroMessageResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeUserIntroMessageResponse)
    Base64String newIntroMessage;
};

struct ChangeUserRepresentativeMedalRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeUserRepresentativeMedalRequest, "ChangeUserRepresentativeMedal")
    std::int64_t medalNo = 0;
};

// Repeats the number of the chosen medal, so the change can be applied from the reply and not from
// what was asked.
struct ChangeUserRepresentativeMedalResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeUserRepresentativeMedalResponse)
    std::int64_t medalNo = 0;
};

} // namespace game
