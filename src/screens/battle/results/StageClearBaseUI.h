/// What all screens at the end of a battle share: the ways out of it.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

struct StageClearBaseResultInfo;

class StageClearBaseUI : public ViewControllerInMain {
    ENGINE_CLASS(StageClearBaseUI, ViewControllerInMain)

public:
    void OnBackPressed(bool pressed) override;
    virtual void OnClickLobbyButton();
    virtual void OnClickWorldMapButton();
    virtual void OnClickRetryButton() { ReturnToStoredViews(); }

protected:
    /// Ends what was said during the battle.
    void OnViewWillAppear(bool first) override;
    /// Leads back to the screens that the player came from, without the stage's own if nothing is left to do on it.
    static void ReturnToStoredViews();
    /// For a battle whose result is missing. `leave` runs when the player has read why.
    static void TellOfMissingResult(std::string_view command, Action leave);
    /// Shows the layout that has as many children as there are rewards, and fills it. False without rewards.
    static bool ShowRewardCells(const StageClearBaseResultInfo& result,
                                const std::vector<engine::Ref<engine::GameObject>>& layouts);
};

/// The plainest result screen.
class StageClearUI : public StageClearBaseUI {
    ENGINE_CLASS(StageClearUI, StageClearBaseUI)

public:
    void OnClickUpgrade();
};

/// The bar of buttons that result screens have in their templates.
class StageClearBottomButtons : public engine::Component {
    ENGINE_CLASS(StageClearBottomButtons, engine::Component)

public:
    virtual void OnClickQuestButton() {}
    virtual void OnClickLobbyButton();
    virtual void OnClickWorldMapButton();
    /// Back to where the stage is started, or a line that tells why it can't be played again.
    virtual void OnClickRetryButton();
    void OnClickUpgrade();

    // Both stay hidden until the quest that unlocks them is done.

    void SetUpgradeButton(bool active) { ShowButton(upgradeButton, active); }
    void SetReplayButton(bool active) { ShowButton(replayButton, active); }

private:
    void ShowButton(const engine::Ref<engine::GameObject>& button, bool active) const;

    engine::Ref<engine::GameObject> upgradeButton;
    engine::Ref<engine::GameObject> replayButton;
    std::string questKey; // in the game's configuration
};

} // namespace game
