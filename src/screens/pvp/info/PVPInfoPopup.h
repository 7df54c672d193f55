/// The rankings, the history and the tiers of PvP, each in a tab.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class TabView;

class PVPInfoPopup : public ViewControllerInMain {
    ENGINE_CLASS(PVPInfoPopup, ViewControllerInMain)

public:
    using ViewControllerInMain::Open;
    static void Open(std::int32_t firstTab);

    /// "tabIndex" counts from 1.
    void SetParameters(const ViewParameters& parameters) override;
    void SetFirstTab(std::int32_t index) { firstTab = index; }
    /// Holds the screen back until the server has answered, whatever it says.
    void WaitRequestRanking(bool first, Action done);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    static engine::Routine CreateAndOpen(std::int32_t firstTab);

    engine::Ref<TabView> tabView;
    std::int32_t firstTab = 0;
};

/// The content of one of its tabs.
class PVPInfoItemsView : public View {
    ENGINE_CLASS(PVPInfoItemsView, View)
};

/// Stands over a battle; what it shows of the opponent is up to its template.
class PvPEnemyInfoUI : public ViewControllerInCommon {
    ENGINE_CLASS(PvPEnemyInfoUI, ViewControllerInCommon)
};

} // namespace game
