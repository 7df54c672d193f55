/// The end of a match of either kind: both players side by side, with their points and the rewards.
#pragma once

#include "battle/flow/BattleTypes.h"
#include "screens/battle/results/StageClearBaseUI.h"
#include "screens/pvp/PVPUser.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

struct PvPStageClearResultInfo;

namespace Parts {
class Fever;
}

/// One player's side.
class PVPUserResult : public PVPUser {
    ENGINE_CLASS(PVPUserResult, PVPUser)

public:
    enum class ProfileButton { Off, On };

    using PVPUser::SetInfo;
    void SetInfo(const std::shared_ptr<PVPUserInfo>& userInfo, std::int32_t modifyPoint, BattleResultType resultType,
                 ProfileButton profileButton);
    /// The marks of that result. One that has none changes nothing.
    void SetActive(BattleResultType resultType);
    /// A live match isn't about points.
    void HideBattlePoint();
    void OnClickProfile();

private:
    using Objects = std::vector<engine::Ref<engine::GameObject>>;

    engine::Ref<LocalizeText> modifyPointText;
    Objects winVisibleObject;
    Objects loseVisibleObject;
    Objects drawVisibleObject;
    Objects arrSyncPVPHideTarget;

    bool profileButtonActive = false;
    std::shared_ptr<PVPUserInfo> pvpUserInfo;
};

class PvPStageResultUI : public StageClearBaseUI {
    ENGINE_CLASS(PvPStageResultUI, StageClearBaseUI)

public:
    using StageClearResultInfo = PvPStageClearResultInfo;

    void OnBackPressed(bool pressed) override;
    void OnClickRetryButton() override { ReturnToMatching(); }

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;

private:
    /// The clips of its template, in their order.
    enum class Clip { WinWithRewards, Win, NoWin };

    static void ReturnToMatching();
    void ShowPlayers(const StageClearResultInfo& result, BattleResultType resultType);
    void ShowLiveNotice(bool showsRewards);
    void HideButtons();
    void PlayClip(const StageClearResultInfo& result, BattleResultType resultType);

    engine::Ref<PVPUserResult> localUserInfo;
    engine::Ref<PVPUserResult> enemyUserInfo;
    engine::Ref<LocalizeText> clearTimeText;
    engine::Ref<engine::GameObject> SyncPVPRewardNotice;
    engine::Ref<engine::GameObject> SyncPVPCooltimeNotice;
    engine::Ref<Parts::Fever> fever;
    std::vector<engine::Ref<engine::GameObject>> rewardItemRoots; // one layout for each number of rewards

    engine::Ref<engine::ClipPlayer> aniBase;
};

} // namespace game
