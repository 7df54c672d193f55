/// A player's panel on the screens of PvP: picture, name, level and standing. Parts that its template lacks are passed
/// over.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class LocalizeText;
class UserAvatarThumbnailPrefabParts;
struct PVPUserInfo;
struct UserPartsData;

// TODO: the icon of the player's tier, with `tierIcon` and `SetTierIcon`.
class PVPUser : public engine::Component {
    ENGINE_CLASS(PVPUser, engine::Component)

public:
    /// Stays as it is without a record.
    void SetInfo(const std::shared_ptr<PVPUserInfo>& userInfo);

    void SetUserName(const std::string& name);
    void SetUserLevel(std::int32_t level);
    void SetTierPoint(std::int32_t point);
    void SetThumbnail(const UserPartsData& parts, std::int32_t frameID);

private:
    engine::Ref<UserAvatarThumbnailPrefabParts> thumbnailPrefab;
    engine::Ref<LocalizeText> userLevel;
    engine::Ref<LocalizeText> userName;
    engine::Ref<LocalizeText> tierPoint;
};

} // namespace game
