/// Before a match: both players face to face, with their medals. It goes by itself.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class MyItemSimplePrefabParts;
class PVPUser;
struct PVPTargetUserDetail;
struct PVPUserInfo;

class PvPBattleIntroUI : public ViewControllerInGame {
    ENGINE_CLASS(PvPBattleIntroUI, ViewControllerInGame)

public:
    /// One side of the screen.
    struct UserInfo {
        ENGINE_RECORD(UserInfo)

        engine::Ref<PVPUser> userInfo;
        std::vector<engine::Ref<MyItemSimplePrefabParts>> medalItem;
    };

    /// The cell of a medal that the client doesn't know stays as it is.
    static void SetInfo(const UserInfo& target, const std::shared_ptr<PVPUserInfo>& userInfo,
                        const std::shared_ptr<PVPTargetUserDetail>& detailInfo);

protected:
    void OnViewWillAppear(bool first) override;

private:
    static void ShowRoomUser(const UserInfo& target, std::int32_t team);
    engine::Routine CloseInTime();

    UserInfo localUserInfo;
    UserInfo enemyUserInfo;
    float closeDuration = 5.0f; // real seconds
};

} // namespace game
