/// A player as rankings, profiles and lists of friends show one.
#pragma once

#include "engine/classes/ClassTable.h"
#include "records/ComponentItemData.h"
#include "records/UserPartsData.h"

namespace game {

struct UserProfile;

class UserInfoData : public ComponentItemData {
    ENGINE_RECORD(UserInfoData)

public:
    std::string_view prefix() const override { return "UserInfo"; }

    void SetData(const UserProfile& profile);
    void SetData(std::int64_t userNo, std::string nickName, std::string introMessage, std::int32_t level,
                 std::string userTag, std::int32_t tier, std::int32_t tierScore, std::string_view avatarInfo,
                 std::int32_t frameID);

    std::int64_t userNo = 0;
    std::string nickName;
    std::string introMessage;
    std::int32_t level = 0;
    std::string userTag;
    std::int32_t tier = 0;
    std::int32_t tierScore = 0;
    UserPartsData partsData;
    std::int32_t frameID = 0; ///< The item that frames the thumbnail.
};

} // namespace game
