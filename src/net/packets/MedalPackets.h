/// The commands that raise, equip, name and sell medals.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/InventoryRecords.h"
#include "records/server/WealthRecords.h"

namespace game {

struct FennikLevelUpRequest : HttpRequestPacket {
    // The command string has a small u in Levelup, unlike the type, so a rename of the type must
    // leave the string as it is.
    HTTP_REQUEST(FennikLevelUpRequest, "FennikLevelup")
    std::int64_t targetFennik = 0;
    std::string materialFennikList; ///< A list of medal numbers.
};

// Reports the change in separate parts: the raised medal as a record, then the removed medals and
// the removed items by number. A handler has to deal with both lists, not with the medals alone.
struct FennikLevelUpResponse : HttpResponsePacket {
    HTTP_RESPONSE(FennikLevelUpResponse)
    std::shared_ptr<MedalInfo> medal;
    engine::NullableList<std::int64_t> delMedals;
    engine::NullableList<std::int64_t> delEquipItems;
    std::int64_t gold = Unchanged;
};

struct RankUpRequest : HttpRequestPacket {
    HTTP_REQUEST(RankUpRequest, "RankUpFennik")
    std::int64_t medalNo = 0;
    std::string delMedals; ///< A list of medal numbers.
    std::string items;     ///< Pairs: an item's number, a count.
};

// Tells of items in two ways, as records in items and as bare numbers in delEquipItems, and both
// need handling.
struct RankUpResponse : HttpResponsePacket {
    HTTP_RESPONSE(RankUpResponse)
    std::shared_ptr<MedalInfo> medal;
    engine::NullableList<std::int64_t> delMedals;
    engine::NullableList<std::int64_t> delEquipItems;
    RecordList<ItemInfo> items;
    std::int64_t gold = Unchanged;
};

/// The types and the value are those of the recipe in THCharFusion.
struct FusionRequest : HttpRequestPacket {
    HTTP_REQUEST(FusionRequest, "FusionFennik")
    std::int32_t fusionType = 0;
    std::int64_t baseMedalNo = 0;
    // A 64-bit number like baseMedalNo, while the type and value beside it have 32 bits.
    std::int64_t materialNo = 0;
    std::int32_t materialType = 0;
    std::int32_t materialVal = 0;
};

// Repeats baseMedalNo, materialType and materialNo from the request, so a handler can work from
// the reply alone. medal and reward are separate pointers and each may be null, so test both.
struct FusionResponse : HttpResponsePacket {
    HTTP_RESPONSE(FusionResponse)
    std::shared_ptr<MedalInfo> medal;
    std::shared_ptr<RewardInfo> reward;
    std::int64_t baseMedalNo = 0;
    std::int32_t materialType = 0;
    std::int64_t materialNo = 0;
    engine::NullableList<std::int64_t> delItems;
    // Starts at 0, so a count that was not set cannot be told from a material that is used up.
    std::int32_t materialRemainCnt = 0;
};

// Pays with exactly one medal, so delMedal is a plain number and not a text list as in
// RankUpRequest. SkillUpFennikByItemRequest is the way that pays with an item.
struct SkillUpFennikRequest : HttpRequestPacket {
    HTTP_REQUEST(SkillUpFennikRequest, "SkillUpFennik")
    std::int64_t medalNo = 0;
    std::int64_t delMedal = 0;
};

struct SkillUpFennikResponse : HttpResponsePacket {
    HTTP_RESPONSE(SkillUpFennikResponse)
    std::int64_t gold = Unchanged;
    std::shared_ptr<MedalInfo> medal;
    // One number here, but a list in delEquipItems, since one medal can take several items with
    // it.
    std::int64_t delMedal = 0;
    engine::NullableList<std::int64_t> delEquipItems;
};

// Uses the pair form of ExpUpFennikByItemRequest, cut down to one pair with the count 1, so one
// request spends one book.
struct SkillUpFennikByItemRequest : HttpRequestPacket {
    HTTP_REQUEST(SkillUpFennikByItemRequest, "SkillUpFennikByItem")
    std::int64_t medalNo = 0;
    std::string items; ///< The pair of the book's number and 1.
};

struct SkillUpFennikByItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(SkillUpFennikByItemResponse)
    RecordList<ItemInfo> items;
    std::shared_ptr<MedalInfo> medal;
    std::int64_t gold = Unchanged;
};

struct ExpUpFennikByItemRequest : HttpRequestPacket {
    HTTP_REQUEST(ExpUpFennikByItemRequest, "ExpUpFennikByItem")
    std::int64_t medalNo = 0;
    std::string items; ///< Pairs: an item's number, a count.
};

// Has the same fields as SkillUpFennikByItemResponse but is a type of its own, so the two replies
// stay apart by type.
struct ExpUpFennikByItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(ExpUpFennikByItemResponse)
    RecordList<ItemInfo> items;
    std::shared_ptr<MedalInfo> medal;
    std::int64_t gold = Unchanged;
};

/// The server turns the lock over.
struct LockFennikRequest : HttpRequestPacket {
    // The wanted state is not sent, so two requests in a row cancel each other out. Take the
    // result from the medal in the reply and do not assume it.
    HTTP_REQUEST(LockFennikRequest, "LockFennik")
    std::int64_t medalNo = 0;
};

struct LockFennikResponse : HttpResponsePacket {
    HTTP_RESPONSE(LockFennikResponse)
    std::shared_ptr<MedalInfo> medal;
};

// The constructor takes the plain name and encodes it, so pass the text as the player typed it;
// text already in Base64 would be encoded a second time. In Base64 the name abc is YWJj.
struct ChangeMedalNameRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeMedalNameRequest, "ChangeMedalName")
    ChangeMedalNameRequest(std::string_view plainName, std::int64_t medalNo)
        : HttpRequestPacket(NAME), name(Base64String::Convert(plainName)), medalNo(medalNo) {}

    // An assignment after construction skips the conversion, so such a value has to be encoded
    // first.
    std::string name; ///< In Base64.
    std::int64_t medalNo = 0;
};

// The change can touch gold or cash: without a new value gold stays Unchanged and cInfo stays
// null.
struct ChangeMedalNameResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeMedalNameResponse)
    std::shared_ptr<MedalInfo> medal;
    std::int64_t gold = Unchanged;
    std::shared_ptr<CashInfo> cInfo;
};

// medalNo is singular in name but holds text, so one command can sell several medals. The reply
// gives numbers back as a real list in delMedals.
struct SellMedalRequest : HttpRequestPacket {
    HTTP_REQUEST(SellMedalRequest, "SellMedal")
    std::string medalNo; ///< A list of medal numbers.
};

struct SellMedalResponse : HttpResponsePacket {
    HTTP_RESPONSE(SellMedalResponse)
    std::int64_t gold = Unchanged;
    engine::NullableList<std::int64_t> delMedals;
    engine::NullableList<std::int64_t> delEquipItems;
};

struct CreateSoulRequest : HttpRequestPacket {
    HTTP_REQUEST(CreateSoulRequest, "CreateSoul")
    std::int64_t medalNo = 0;
};

// Repeats the number of the medal, so a handler can tie the new item to it without keeping the
// request.
struct CreateSoulResponse : HttpResponsePacket {
    HTTP_RESPONSE(CreateSoulResponse)
    std::int64_t medalNo = 0;
    std::shared_ptr<ItemInfo> item;
};

struct EquipSoulRequest : HttpRequestPacket {
    HTTP_REQUEST(EquipSoulRequest, "EquipSoul")
    std::int64_t medalNo = 0;
    std::int64_t soulNo = 0;
    // A plain number that starts at 0; nothing reminds a caller who forgets to set it.
    std::int32_t equipYn = 0;
};

// Both sides of the link come back, the medal and the item, so the client need not work out either
// change itself.
struct EquipSoulResponse : HttpResponsePacket {
    HTTP_RESPONSE(EquipSoulResponse)
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<MedalInfo> medal;
    std::shared_ptr<ItemInfo> item;
};

struct EquipItemRequest : HttpRequestPacket {
    HTTP_REQUEST(EquipItemRequest, "EquipItem")
    std::int64_t tMedalNo = 0;
    std::int64_t itemNo = 0;
    std::int32_t equipYn = 0;
};

// Has medal and medals side by side, so a handler must go through both, and through items, to see
// each change.
struct EquipItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(EquipItemResponse)
    std::shared_ptr<MedalInfo> medal;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    std::int64_t gold = Unchanged;
};

// The slots are separate members and not a list: the position lies in the name, and a slot that
// gets no medal stays 0.
struct ChangeLobbyDeckRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeLobbyDeckRequest, "ChangeLobbyDeck")
    std::int64_t medalNo1 = 0;
    std::int64_t medalNo2 = 0;
    std::int64_t medalNo3 = 0;
    std::int64_t medalNo4 = 0;
    std::int64_t medalNo5 = 0;
    std::int64_t medalNo6 = 0;
};

struct ChangeLobbyDeckResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeLobbyDeckResponse)
};

// No kind of object is sent along, so uniqueID alone has to say what is marked.
struct SetFavoriteRequest : HttpRequestPacket {
    HTTP_REQUEST(SetFavoriteRequest, "SetFavorite")
    std::int64_t uniqueID = 0;
    std::int32_t favorite = 0;
};

struct SetFavoriteResponse : HttpResponsePacket {
    HTTP_RESPONSE(SetFavoriteResponse)
    std::int64_t uniqueID = 0;
    // Has 16 bits where the request has 32, so the two can agree just for values from -32768 to
    // 32767.
    std::int16_t favorite = 0;
};

} // namespace game
