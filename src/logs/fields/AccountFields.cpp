// The fields of the device and the account.
#include "core/text/Hashing.h"
#include "core/text/StringExtension.h"
#include "core/time/TimeUtility.h"
#include "engine/base/NumberFormat.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemFacts.h"
#include "logs/ZTLogBuilder.h"
#include "logs/ZTLogManager.h"
#include "sdk/channels/Facebook.h"
#include "sdk/channels/GameCenter.h"
#include "sdk/channels/Google.h"
#include "sdk/channels/Twitter.h"
#include "sdk/core/Session.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"

namespace game {

namespace {

// Pads each part with zeros, so month 3 becomes 03 and the text has a fixed width for years of up
// to four digits.
std::string LogTimeText(const DateTime& time) {
    return engine::Format("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}", time.year, time.month, time.day, time.hour,
                          time.minute, time.second);
}

/// The SDK's code of each channel, and the log service's.
constexpr std::pair<std::int32_t, std::int32_t> LoggedChannels[] = {
    {ZanthorS::Facebook::CHANNEL_CODE, 1},
    {ZanthorS::Google::CHANNEL_CODE, 2},
    {ZanthorS::GameCenter::CHANNEL_CODE, 3},
    {ZanthorS::Twitter::CHANNEL_CODE, 6},
};

struct ConnectedChannel {
    std::int32_t logCode;
    std::string channelID;
};

// Lists the channels that have an id in the session, in the order of LoggedChannels. That order
// matters, because AddHashed_ChannelUserId takes the first entry. Without a session the list is
// empty.
std::vector<ConnectedChannel> ConnectedChannels() {
    std::vector<ConnectedChannel> connected;
    ZanthorS::Session* session = ZanthorS::Session::GetInstance();
    if (!session) return connected;
    // A channel without an id counts as not connected. TextOrEmpty turns a missing id into an
    // empty text before the test.
    for (const auto& [channelCode, logCode] : LoggedChannels)
        if (std::string id = engine::TextOrEmpty(session->GetChannelID(channelCode)); !id.empty())
            connected.push_back({logCode, std::move(id)});
    return connected;
}

} // namespace

// The device

ZTLogBuilder& ZTLogBuilder::AddNow() {
    return AddToMap("Now", LogTimeText(TimeUtility::GetLocalNow()));
}

ZTLogBuilder& ZTLogBuilder::AddChannelType(ChannelType channelType) {
    // The codes are worked out when nothing is saved yet or a refresh is asked for. The "0" for no
    // channel is saved as well, so while that text is kept, a channel connected later shows up
    // only after a call with ChannelType::Refreshed.
    if (savedChannelType.empty() || channelType == ChannelType::Refreshed) {
        std::string codes;
        for (const ConnectedChannel& channel : ConnectedChannels())
            AppendArgs(codes, {channel.logCode});
        savedChannelType = codes.empty() ? "0" : codes;
    }
    return AddToMap("ChannelType", savedChannelType);
}

ZTLogBuilder& ZTLogBuilder::AddHashed_ChannelUserId(std::int64_t userNo) {
    // Without a session the field is left empty instead of falling back to the user number.
    if (!ZanthorS::Session::GetInstance()) return AddToMap("Hashed_ChannelUserId", "");
    const std::vector<ConnectedChannel> channels = ConnectedChannels();
    // The first connected channel gives the id to hash, so Facebook wins over Google when both are
    // connected. With no channel at all the user number is hashed instead, which means the value
    // changes once a channel is connected.
    const std::string id = channels.empty() ? std::to_string(userNo) : channels.front().channelID;
    return AddToMap("Hashed_ChannelUserId", SundriesFunc::MD5Hash(id));
}

ZTLogBuilder& ZTLogBuilder::AddDeviceID() {
    return AddToMap("DeviceId", Plugins::zanthorS().GetZTDeviceKey("none"));
}

ZTLogBuilder& ZTLogBuilder::AddAppVersion() {
    return AddToMap("AppVersion", engine::SystemFacts::Current().applicationVersion);
}

ZTLogBuilder& ZTLogBuilder::AddPatchCount() {
    return AddToMap("PatchCount", engine::Settings::GetInt(ZTLogManager::SavedPatchCountKey));
}

// How far the player has come. These open logs of the title too, when there are no holders yet.

ZTLogBuilder& ZTLogBuilder::AddUserType() {
    // These fields test the holder first and fall back to a default or 0, so the same log can be
    // built before and after login.
    return AddToMap("UserType", userInfoTF() ? userInfoTF()->userType() : UserInfoTF::UserType::Default);
}

ZTLogBuilder& ZTLogBuilder::AddLevel(std::int32_t level) {
    // Levels start at 1, so a level of 0 asks for the one in the holder. AddLevel(12) writes 12,
    // while AddLevel(0) writes the player's present level, or 0 if there is no holder.
    if (level >= 1) return AddToMap("Level", level);
    return AddToMap("Level", userInfoTF() ? userInfoTF()->level() : 0);
}

ZTLogBuilder& ZTLogBuilder::AddTopClear() {
    return AddToMap("TopClear", stageTF() ? stageTF()->LastClearStageID() : 0);
}

ZTLogBuilder& ZTLogBuilder::AddTopClear(bool isFirstClear, std::int32_t newStageID) {
    // On a first clear the caller's stage is written, so the result does not depend on whether
    // StageTF already knows of the clear.
    return isFirstClear ? AddToMap("TopClear", newStageID) : AddTopClear();
}

ZTLogBuilder& ZTLogBuilder::AddTopQuest() {
    return AddToMap("TopQuest", questTF() ? questTF()->LastMainQuestID() : 0);
}

ZTLogBuilder& ZTLogBuilder::AddFQ7() {
    return AddToMap("FQ7", userInfoTF() ? userInfoTF()->fq() : 0);
}

ZTLogBuilder& ZTLogBuilder::AddLastLoginTime() {
    // Without a holder the time is tick 0, and the field still gets a well-formed date.
    const std::int64_t time = userInfoTF() ? userInfoTF()->lastLoginTime() : 0;
    return AddToMap("LastLogin", LogTimeText(TimeUtility::GetDateTimeFromServerTick(time)));
}

// The account

std::int64_t ZTLogBuilder::beforeExp() const {
    // From here on most fields use the holders without a check, so they belong in logs sent once
    // those holders exist. The experience is the one held now, which counts as the value before a
    // reply while that reply has not been applied.
    return userInfoTF()->experience();
}

ZTLogBuilder& ZTLogBuilder::AddBeforeLevel() {
    return AddToMap("BeforeLevel", userInfoTF()->level());
}

ZTLogBuilder& ZTLogBuilder::AddAccountLevelInfo(Record<AccountLevelInfo> info) {
    // Written first from the holder. The gain below is also measured against the holder's
    // experience, so the reply must not have been applied yet.
    AddBeforeLevel();
    // The service knows the gain as a text, and as the number 0 where a reply has no level.
    if (!info) return AddLevel(0).AddToMap("GetExp", 0).AddToMap("MyExp", beforeExp());
    // The reply carries the new total experience, not the gain, which is why Rise gets both
    // totals.
    return AddToMap("Level", info->level).AddToMap("GetExp", Rise(beforeExp(), info->exp)).AddToMap("MyExp", info->exp);
}

ZTLogBuilder& ZTLogBuilder::AddTopMedal() {
    // An inventory may have no top medal; the three fields are then written as 0 instead of being
    // left out.
    const engine::Ref<QZMedal> medal = medalInvenTF()->GetTopMedal();
    return AddToMap("TopMedal_ID", medal ? medal->charListTableID() : 0)
        .AddToMap("TopMedal_Level", medal ? medal->level() : 0)
        .AddToMap("TopMedal_Grade", medal ? medal->curRank() : 0);
}

ZTLogBuilder& ZTLogBuilder::AddMyLike() {
    return AddToMap("MyLike", userInfoTF()->fromLikeIt());
}

ZTLogBuilder& ZTLogBuilder::AddPvpTier() {
    // Looked up with FindHolder because this holder may not be there; the tier is then 0.
    const engine::Ref<PvPStageTF> pvp = FindHolder<PvPStageTF>();
    return AddToMap("PvpTier", pvp ? pvp->myTier() : 0);
}

ZTLogBuilder& ZTLogBuilder::AddInvenUpgradeInfo(TableEnum::InvenType invenType, std::int32_t medalSlotCnt,
                                                std::int32_t itemSlotCnt) {
    // Any type other than MEDAL is treated as the item inventory. The sizes before come from the
    // inventories and the sizes after from the arguments, so call this before the new size is
    // stored.
    const bool isOfMedals = invenType == TableEnum::InvenType::MEDAL;
    return AddToMap("InvenType", invenType)
        .AddToMap("BeforeSlotNum", isOfMedals ? medalInvenTF()->maxMedalCount() : itemInvenTF()->maxItemCount())
        .AddToMap("AfterSlotNum", isOfMedals ? medalSlotCnt : itemSlotCnt);
}

ZTLogBuilder& ZTLogBuilder::AddFriendMailInfo(const std::vector<std::string>& friendMails) {
    std::string list = StringExtension::ToStringWithToken(friendMails, ",");
    // Colons are replaced after joining, so none is left in the list: "a:b" and "c" become
    // "a-b,c". The commas stay as separators.
    std::ranges::replace(list, ':', '-');
    return AddToMap("ArrFriendMailInfo", list);
}

ZTLogBuilder& ZTLogBuilder::AddMyCharacterInfo(const UserPartsData& data) {
    // A character that counts as empty is replaced by the default parts, so whatever was left in
    // its fields does not reach the log.
    const UserPartsData parts = data.IsEmpty() ? UserPartsData() : data;
    return AddToMap("MyCharacter_ID", parts.charID)
        .AddToMap("MyCharacter_Hair", parts.hair)
        .AddToMap("MyCharacter_Face", parts.face)
        .AddToMap("MyCharacter_Top", parts.top)
        .AddToMap("MyCharacter_Bottom", parts.bottom)
        .AddToMap("MyCharacter_Shoes", parts.shoes)
        .AddToMap("MyCharacter_Cap", parts.cap)
        .AddToMap("MyCharacter_Glasses", parts.glasses);
}

ZTLogBuilder& ZTLogBuilder::AddEmptyMyCharacterInfo() {
    // The braces make a default UserPartsData, so the keys are the same as for a real character.
    return AddMyCharacterInfo({});
}

ZTLogBuilder& ZTLogBuilder::AddMyConsumeItems(Key key, TableEnum::ItemType itemType) {
    CountsByItemID counts;
    // Several stacks of one item are added up before writing: stacks of 30 and 12 with the same id
    // give one entry of 42. With no items of the type the list is an empty text.
    for (const engine::Ref<QZItem>& item : itemInvenTF()->GetItemsByType(itemType))
        counts[item->itemID()] += item->qty();
    std::string list;
    for (const auto& [itemID, count] : counts)
        AppendArgs(list, {itemID, count});
    return AddToMap(key, list);
}

} // namespace game
