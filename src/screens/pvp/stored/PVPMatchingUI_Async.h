/// The lobby of battles against stored decks: the one opponent on offer, the rewards for wins and the streak's bonus.
#pragma once

#include "core/CustomEventManager.h"
#include "net/http/Listening.h"
#include "screens/pvp/PVPMatchingUI.h"

namespace engine {
class Image;
class LayoutElement;
} // namespace engine

namespace game {

class PVPMatchingStreakBonus;
struct NonSyncPVPStartResponse;

namespace Parts::Medals {
class DeckUserPrefabParts;
}

class PVPMatchingUI_Async : public Listening<ViewControllerInMain>, public PVPStandingParts, public IEventListener {
    ENGINE_CLASS(PVPMatchingUI_Async, Listening<ViewControllerInMain>)

public:
    /// One step of the rewards for wins.
    struct RewardGroup {
        ENGINE_RECORD(RewardGroup)

        /// The step that the next win earns is larger than the others.
        void Selected();
        void UnSelected();

        engine::Ref<MyItemSimplePrefabParts> rewardIcon;
        engine::Ref<engine::LayoutElement> layoutElement;
        engine::Ref<engine::GameObject> block; ///< Lies over a step that is won, or closed.
        float originWidth = 0.0f;
        float originHeight = 0.0f;
        bool hasOrigin = false;
    };

    /// Holds the screen back until the server has named an opponent; after a refusal it closes. Where a link has closed
    /// the screen before it, it comes at once: the garden would be seen meanwhile.
    void WaitRequestMatchEnterLobby(bool first, Action done);
    void RequestRefreshMatch();

    void OnClickBattle();
    void OnClickRequestRefreshMatchList();
    void OnClickRequestRefreshMatchListInPopup() {}
    void OnClickWinRewardReset();
    void OnClickEditDeck();
    void OnClickPVPShop();
    /// Explains the streak's bonus.
    void OnSelected(engine::Ref<engine::GameObject> button);
    void OnDeselected();
    /// For the countdown `winRewardRefreshTime`.
    void OnUpdateRemainingTimeByWinReward(std::int64_t deltaSeconds);

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;
    void OnViewDestroy() override;

private:
    void UpdateUI();
    void UpdateStreakBonus();
    void SetWinRewardItems();
    void UpdateRewardState();
    void UpdateWinRewardItems();
    void OpenRefreshConfirmPopup();
    void AskToPayForRewardReset();
    void RequestRewardReset();

    void OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& response);
    void OnRefreshPeriodAccountEffect() { UpdateStreakBonus(); }

    engine::Ref<PVPUser> enemyUserInfo;
    engine::Ref<MyItemSimplePrefabParts> rewardItem;
    engine::Ref<Parts::Medals::DeckUserPrefabParts> enemyDeckParts;
    engine::Ref<PVPMatchingStreakBonus> streakBonus;
    engine::Ref<LocalizeText> streakBonusMsg;
    engine::Ref<LocalizeText> streakBonusCount; // its parent is hidden without a streak
    std::vector<RewardGroup> winRewardItems;
    engine::Ref<RemainingTimeText> winRewardRefreshTime;
    engine::Ref<engine::GameObject> winRewardRoot; // shown while wins are rewarded
    engine::Ref<engine::Image> winRewardGauge;
};

} // namespace game
