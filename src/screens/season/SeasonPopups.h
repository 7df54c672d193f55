/// The small popups of the season: a new grade, and the offers of the premium pass.
#pragma once

#include "screens/quest/PendingCreation.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/Pieces.h"

namespace game {

class MUEffect;
class PlaySoundInActive;

/// Celebrates a new grade, and goes by itself.
class SeasonUpgradeUI : public ViewControllerInModal {
    ENGINE_CLASS(SeasonUpgradeUI, ViewControllerInModal)

public:
    using Effects = std::vector<engine::Ref<MUEffect>>;
    using Sounds = std::vector<engine::Ref<PlaySoundInActive>>;

    void OnClick();
    bool TakesEachTap() const override { return true; }

    static void CreateEffect(const Effects& effects, const Sounds& sounds);
    // For the events of its clip.
    void CreateTakeEffect() { CreateEffect(listTakeEffect, listTakeSound); }
    void CreateGradeEffect() { CreateEffect(listGradeEffect, listGradeupSound); }

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Routine CloseInTime();

    Parts::TextRef titleGradeText;
    Parts::TextRef prevGradeText;
    Parts::TextRef gradeText;
    Effects listTakeEffect;
    Effects listGradeEffect;
    Sounds listTakeSound;
    Sounds listGradeupSound;
    Parts::ObjectRef fullRankObject;
    float closeTime = 2.0f;
};

class SeasonBuyUI : public ViewControllerInModal {
    ENGINE_CLASS(SeasonBuyUI, ViewControllerInModal)

public:
    void OnClickGoToShop();
};

/// A season may name a template of its own for it.
class TreasurePassAdUI : public ViewControllerInCommon {
    ENGINE_CLASS(TreasurePassAdUI, ViewControllerInCommon)

public:
    /// A popup that is open only gets the new callback.
    static void OpenVeiw(Action close);
    void Close(Tween tween = Tween::Yes) override;
    void OnClickGoToShop();

protected:
    void OnViewDidAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;

private:
    static engine::Routine CreateAndOpen(Action close);
    static engine::Routine GoToShop(engine::Ref<TreasurePassAdUI> popup);

    static inline PendingCreation<TreasurePassAdUI> createUIOperation;

    Action closeCallback;
};

/// Shows only what its template has.
class TreasureRewardUI : public ViewControllerInModal {
    ENGINE_CLASS(TreasureRewardUI, ViewControllerInModal)
};

/// Opens the shop where it sells the premium pass.
engine::Routine OpenShopAtPremiumPass();

} // namespace game
