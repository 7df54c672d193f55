/// A player's picture, name, level and standing, on the panels and cells of PvP.
#pragma once

#include "ui/parts/common/PVPUserTier.h"

/// For the class table of whatever has a PVPUserParts.
#define PVP_USER_FIELDS FIELD(thumbnailPrefab), FIELD(userLevel), FIELD(userName), FIELD(tierIcon), FIELD(tierPoint)

namespace game {

class UserAvatarThumbnailPrefabParts;
struct PVPUserInfo;
struct UserPartsData;

/// Stands beside the base of a panel or a cell. A setter whose part the template lacks answers false.
class PVPUserParts {
public:
    bool SetUserName(const std::string& name);
    bool SetUserLevel(std::int32_t level);
    bool SetTierIcon(std::int32_t tier);
    bool SetTierPoint(std::int32_t point);
    void SetThumbnail(const UserPartsData& parts, std::int32_t frameID);

protected:
    /// All five. A player without a standing has no tier and no points.
    void ShowUser(const PVPUserInfo& user);

    engine::Ref<UserAvatarThumbnailPrefabParts> thumbnailPrefab;
    engine::Ref<LocalizeText> userLevel;
    engine::Ref<LocalizeText> userName;
    engine::Ref<PVPUserTierIcon> tierIcon;
    engine::Ref<LocalizeText> tierPoint;
};

class PVPUser : public engine::Component, public PVPUserParts {
    ENGINE_CLASS(PVPUser, engine::Component)

public:
    /// Stays as it is without a record.
    void SetInfo(const std::shared_ptr<PVPUserInfo>& userInfo);
};

/// Shows the opponent of the coming or the running match by itself, and hides when there is none.
class PVPUserCurrent : public PVPUser {
    ENGINE_CLASS(PVPUserCurrent, PVPUser)

protected:
    void OnFirstFrame() override;

private:
    void SetByStageUI();
    void SetByBattle();
    void SetOrHide(const std::shared_ptr<PVPUserInfo>& opponent);
};

} // namespace game
