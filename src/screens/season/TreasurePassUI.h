/// The screen of the season's pass: the tower of rewards, the offer of the premium pass, and the exchange.
#pragma once

#include "screens/quest/PendingCreation.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/Pieces.h"

namespace game {

class AnimationPlayer;
class InteractableOrNotButton;
class MUEffect;
class MyItemSimplePrefabParts;
class RewardItemData;
class SeasonGradeItems;

class TreasurePassUI : public ViewControllerInMain {
    ENGINE_CLASS(TreasurePassUI, ViewControllerInMain)

public:
    /// Opens it when the server has told of the season, or draws an open one anew. It always shows the player's grade.
    static void OpenVeiw(std::int32_t viewGrade);
    void OnBackPressed(bool pressed) override;

    void Set();
    void PlayAnimation() { StartRoutine(Animate()); }

    // For the template's buttons.
    void OpenExchangePopup();
    void GetSeasonPassRewardAll();
    void OnClickBanner();

protected:
    void OnFirstFrame() override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;
    void OnViewDestroy() override;

private:
    static engine::Routine CreateAndOpen();
    /// Has the server tell of the season, and fills the view.
    static engine::Routine Request(engine::Ref<TreasurePassUI> view, Action onRefused);
    void BuildTower();
    void HideLoadingScreen();
    engine::Routine Animate();

    static inline PendingCreation<TreasurePassUI> createUIOperation;

    engine::Ref<LoadSpriteInSpriteAtlasImage> bannerImg;
    Parts::TextRef limitTimeText;
    Parts::ObjectRef buyPremiumRewardPassBtn;
    engine::Ref<InteractableOrNotButton> seasonPassRewardAllButton;
    engine::Ref<SeasonGradeItems> items;
    engine::Ref<AnimationPlayer> animationPlayer;
    std::vector<engine::Ref<MUEffect>> showEffect;
    Parts::ObjectRef exchangePointRoot;
    Parts::TextRef exchangePointText;
    engine::Ref<MyItemSimplePrefabParts> pointItemPrefabParts;
    std::shared_ptr<RewardItemData> pointItemData;
    bool m_isFilled = false; // since it has appeared
    std::int32_t m_towerSeasonNo = 0;
    bool m_showsLoadingScreen = false;
};

/// The points that count once the season is complete.
std::shared_ptr<RewardItemData> ExchangePointsAsReward();

} // namespace game
