#include "records/UserInfoData.h"

#include "records/server/UserRecords.h"

namespace game {

CLASS_TABLE(UserInfoData)

void UserInfoData::SetData(const UserProfile& profile) {
    SetData(profile.userNo, profile.nick.Get(), profile.introMessage.Get(), profile.level, profile.userTag,
            profile.tier, profile.point, profile.avatarInfo, profile.frameID);
}

void UserInfoData::SetData(std::int64_t userNo, std::string nickName, std::string introMessage, std::int32_t level,
                           std::string userTag, std::int32_t tier, std::int32_t tierScore, std::string_view avatarInfo,
                           std::int32_t frameID) {
    this->userNo = userNo;
    this->nickName = std::move(nickName);
    this->introMessage = std::move(introMessage);
    this->level = level;
    this->userTag = std::move(userTag);
    this->tier = tier;
    this->tierScore = tierScore;
    this->frameID = frameID;
    partsData = UserPartsData::FromText(avatarInfo);
}

} // namespace game
