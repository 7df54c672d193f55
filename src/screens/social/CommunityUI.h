/// The screen of the player's friends. Its list does the work (CommunityItems.h); "CommunityUI?tabIndex=2" opens it on
/// a tab, counted from 0.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class TabView;

class CommunityUI : public ViewControllerInMain {
    ENGINE_CLASS(CommunityUI, ViewControllerInMain)

public:
    static engine::Routine OpenMine();

    void SetParameters(const ViewParameters& parameters) override;

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDestroy() override;

private:
    static constexpr std::int32_t NoTab = -1;

    engine::Ref<TabView> tabView;

    std::int32_t m_firstTabIndex = NoTab; // chosen at every appearance
};

} // namespace game
