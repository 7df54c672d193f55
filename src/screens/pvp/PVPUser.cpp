#include "screens/pvp/PVPUser.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "net/packets/RelayPackets.h"
#include "net/tcp/NetworkUtility.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

CLASS_TABLE(PVPUser, PVP_USER_FIELDS)
CLASS_TABLE(PVPUserCurrent)

bool PVPUserParts::SetUserName(const std::string& name) {
    return Parts::SetPlayersText(userName, name);
}

bool PVPUserParts::SetUserLevel(std::int32_t level) {
    return Parts::SetTextKey(userLevel, "LEVEL_MARK", {level});
}

bool PVPUserParts::SetTierIcon(std::int32_t tier) {
    return tierIcon && tierIcon->Set(tier);
}

bool PVPUserParts::SetTierPoint(std::int32_t point) {
    return Parts::SetText(tierPoint, std::to_string(point));
}

void PVPUserParts::SetThumbnail(const UserPartsData& parts, std::int32_t frameID) {
    if (const auto thumbnail = thumbnailPrefab ? thumbnailPrefab->PartsComponent() : nullptr)
        thumbnail->Set(parts, frameID, ThumbnailTF::Quality::Low);
}

void PVPUserParts::ShowUser(const PVPUserInfo& user) {
    SetUserName(user.nick.Get());
    SetUserLevel(user.level);
    SetTierIcon(user.rankInfo ? user.rankInfo->tier : 0);
    SetTierPoint(user.rankInfo ? user.rankInfo->point : 0);
    SetThumbnail(UserPartsData::FromText(user.avatarInfo), user.frameID);
}

void PVPUser::SetInfo(const std::shared_ptr<PVPUserInfo>& userInfo) {
    if (userInfo) ShowUser(*userInfo);
}

void PVPUserCurrent::OnFirstFrame() {
    if (UI::Manager::curSceneName() == "LobbyScene")
        SetByStageUI();
    else if (UI::Manager::isBattleScene())
        SetByBattle();
}

void PVPUserCurrent::SetByStageUI() {
    SetOrHide(Holder<PvPStageTF>().asyncMatchList());
}

void PVPUserCurrent::SetByBattle() {
    const BattleRuleType rule = Holder<BattleRuleTF>().ruleType();
    if (rule == BattleRuleType::PvPAsync) return SetOrHide(Holder<AsyncPvPTF>().targetUserInfo);
    if (rule != BattleRuleType::PvP) return;

    const auto peer = Holder<RelayControlTF>().GetRoomUserInfoByTeam(std::abs(QZActor::localPlayerTeam - 1));
    if (!peer) return SetOrHide(nullptr);
    const auto info = std::make_shared<PVPUserInfo>(NetworkUtility::ReplaceProtoBufPacketToClass<PVPUserInfo>(*peer));
    SetInfo(info);
}

void PVPUserCurrent::SetOrHide(const std::shared_ptr<PVPUserInfo>& opponent) {
    if (!opponent) return Owner().SetActive(false);
    SetInfo(opponent);
}

} // namespace game
