/*
 * Lists the fields of the account commands by name and holds the reply methods that need more than
 * a line. GetAccountInfoResponse looks a slot up by its number, and its user number follows from
 * that lookup. PreLoginResponse cuts its two ids at the point StartOfKeyHalf gives, so the
 * readable ids and the AES key come from one and the same split. The methods are const and work on
 * the fields as they stand, so the reply must have been read before they are called.
 */
#include "net/packets/AccountPackets.h"

namespace game {

// A member added to a struct in the header needs its FIELD here as well. Nested types use
// CLASS_TABLE_NAMED, with the outer type's name and a dot before their own.
CLASS_TABLE(GetVersionRequest, FIELD(ver))
CLASS_TABLE(GetVersionResponse)
CLASS_TABLE(GetAccountInfoRequest, FIELD(pID), FIELD(platform), FIELD(lang), FIELD(country), FIELD(de), FIELD(deviceId))
CLASS_TABLE(GetAccountInfoResponse, FIELD(dk4a), FIELD(userSlots))
CLASS_TABLE(PreLoginRequest, FIELD(pID), FIELD(platform), FIELD(lang), FIELD(country), FIELD(de), FIELD(deviceId),
            FIELD(adid), FIELD(gameToken), FIELD(client_ip), FIELD(ver), FIELD(slot))
CLASS_TABLE(PreLoginResponse, FIELD(nick), FIELD(sessID), FIELD(clientID), FIELD(userTag), FIELD(blocked),
            FIELD(userNo), FIELD(isNew))
CLASS_TABLE(LoginRequest, FIELD(ver), FIELD(appToken), FIELD(platform), FIELD(pID))
CLASS_TABLE(LoginResponse, FIELD(accountInfo), FIELD(medals), FIELD(items), FIELD(quest), FIELD(achQIDs),
            FIELD(openedWorlds), FIELD(unreadMailCount), FIELD(userPeriodSkillList), FIELD(purHisInfo), FIELD(midnight),
            FIELD(initWeek), FIELD(initMonth), FIELD(day), FIELD(userLikeItInfo), FIELD(pages), FIELD(events),
            FIELD(eventSt), FIELD(nsMyRankInfo), FIELD(pvpWeeklyReward), FIELD(sp), FIELD(spInfo),
            FIELD(nextSyncPVPRewardTime), FIELD(syncPVPRewardCount), FIELD(nextNonSyncPVPRewardTime),
            FIELD(nonSyncPVPRewardCount), FIELD(userAttendanceInfo), FIELD(fq), FIELD(defenseHistoryNew))
CLASS_TABLE(GetLoginHashRequest)
CLASS_TABLE(GetLoginHashResponse, FIELD(nick), FIELD(loginTimestamp), FIELD(loginKey), FIELD(chatServerList),
            FIELD(userNo))
CLASS_TABLE(GetHushelMessageRequest)
CLASS_TABLE_NAMED("GetHushelMessageResponse.Hushel", GetHushelMessageResponse::Hushel, FIELD(type), FIELD(value),
                  FIELD(endTime))
CLASS_TABLE(GetHushelMessageResponse, FIELD(hushel))
CLASS_TABLE(LogoutRequest, FIELD(pID))
CLASS_TABLE(LogoutResponse, FIELD(succ))
CLASS_TABLE(ChangeAccountRequest, FIELD(oldPID), FIELD(newPID), FIELD(channelCode))
CLASS_TABLE(ChangeAccountWithoutSessionRequest, FIELD(oldPID), FIELD(newPID), FIELD(channelCode))
CLASS_TABLE(ChangeAccountResponse, FIELD(curPID), FIELD(oldPID))
CLASS_TABLE(DeleteAccountSlotRequest, FIELD(pID), FIELD(slot), FIELD(dk4a))
CLASS_TABLE(DeleteAccountSlotResponse)
CLASS_TABLE(CreateUserCharacterRequest, FIELD(nick), FIELD(charID), FIELD(hair), FIELD(eye), FIELD(top), FIELD(bottom),
            FIELD(shoes))
CLASS_TABLE_NAMED("CreateUserCharacterResponse.UserCustomizeInfo", CreateUserCharacterResponse::UserCustomizeInfo,
                  FIELD(charID), FIELD(hair), FIELD(eye), FIELD(top), FIELD(bottom), FIELD(shoes), FIELD(cap),
                  FIELD(glasses), FIELD(acc))
CLASS_TABLE(CreateUserCharacterResponse, FIELD(newNick), FIELD(userCharacterInfo))
CLASS_TABLE(IamAliveRequest, FIELD(cID), FIELD(dID), FIELD(userLv), FIELD(de))
CLASS_TABLE(IamAliveResponse)
CLASS_TABLE(RenewTimeRequest)
CLASS_TABLE(RenewTimeResponse, FIELD(midnight), FIELD(initWeek), FIELD(initMonth), FIELD(day))
CLASS_TABLE(ChangeLanguageCodeRequest, FIELD(lang))
CLASS_TABLE(GetSimpleAccountInfoRequest, FIELD(pID))

namespace {

// Index where the key's characters begin: 32 for an id of 40 characters, 0 for one of 5.
std::size_t StartOfKeyHalf(const std::string& id) {
    // The min keeps the unsigned subtraction from wrapping round on a short id; substr would throw
    // on such a start.
    return id.size() - std::min(id.size(), PreLoginResponse::SUBSTRING_LENGTH_AES_KEY);
}

} // namespace

std::shared_ptr<UserSlot> GetAccountInfoResponse::GetUserSlot(std::int32_t slot) const {
    // The projection reads `slot` through each pointer, so the list must hold no null entry. With
    // duplicate numbers the first one wins.
    const auto found = std::ranges::find(userSlots, slot, &UserSlot::slot);
    return found == userSlots.end() ? nullptr : *found;
}

std::int64_t GetAccountInfoResponse::GetUserNo(std::int32_t slot) const {
    const std::shared_ptr<UserSlot> found = GetUserSlot(slot);
    // 0 stands for a slot that was not found, the value that PreLoginRequest expects for an empty
    // slot.
    return found ? found->userNo : 0;
}

std::string PreLoginResponse::realSessionID() const {
    // An id of 8 characters or fewer leaves an empty string.
    return sessID.substr(0, StartOfKeyHalf(sessID));
}

std::string PreLoginResponse::realClientID() const {
    // Same cut as in realSessionID.
    return clientID.substr(0, StartOfKeyHalf(clientID));
}

std::string PreLoginResponse::aesKey() const {
    // The session's half comes first; swapping them gives another key. Two halves of 8 make 16
    // bytes, the key size of AES-128, while a shorter id makes the key shorter.
    return sessID.substr(StartOfKeyHalf(sessID)) + clientID.substr(StartOfKeyHalf(clientID));
}

} // namespace game
