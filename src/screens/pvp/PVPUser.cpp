#include "screens/pvp/PVPUser.h"

#include "records/server/PvpRecords.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

CLASS_TABLE(PVPUser, FIELD(thumbnailPrefab), FIELD(userLevel), FIELD(userName), FIELD(tierPoint))

void PVPUser::SetInfo(const std::shared_ptr<PVPUserInfo>& userInfo) {
    if (!userInfo) return;
    SetUserName(userInfo->nick.Get());
    SetUserLevel(userInfo->level);
    SetTierPoint(userInfo->rankInfo ? userInfo->rankInfo->point : 0);
    SetThumbnail(UserPartsData::FromText(userInfo->avatarInfo), userInfo->frameID);
}

void PVPUser::SetUserName(const std::string& name) {
    Parts::SetPlayersText(userName, name);
}

void PVPUser::SetUserLevel(std::int32_t level) {
    Parts::SetTextKey(userLevel, "LEVEL_MARK", {level});
}

void PVPUser::SetTierPoint(std::int32_t point) {
    Parts::SetText(tierPoint, std::to_string(point));
}

void PVPUser::SetThumbnail(const UserPartsData& parts, std::int32_t frameID) {
    if (const auto thumbnail = thumbnailPrefab ? thumbnailPrefab->PartsComponent() : nullptr)
        thumbnail->Set(parts, frameID, ThumbnailTF::Quality::Low);
}

} // namespace game
