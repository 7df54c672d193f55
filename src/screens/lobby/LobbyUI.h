/// The lobby's own screen: the menu over the garden, with the account's timed skills and the shop's offers.
#pragma once

#include "core/CustomEventManager.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LobbyMenuEventUI;
class LobbySubMenuItem;
class RemainTimeMarkPrefabParts;

class LobbyUI : public ViewControllerInMain, public IEventListener {
    ENGINE_CLASS(LobbyUI, ViewControllerInMain)

public:
    // The lobby's trigger file keeps these.
    static inline bool LobbyEntered = false;     ///< The player has been there since the start.
    static inline bool DoingEntryAction = false; ///< What happens on the first visit is under way.

    /// "visitFriendUSN" names a friend whose lobby is entered once the scene has started.
    void SetParameters(const ViewParameters& parameters) override;
    /// Asks whether to leave the client.
    void OnBackPressed(bool pressed) override;

    void SetPeriodSkillUI();
    engine::Routine SetPeriodSkillUIAsync();
    void RefreshShopItemRemainTime();

    // For buttons.

    void OnClickGacha();
    void OnClickShop();
    void OnClickPushWorldMapUI();
    void OnClickEventBannerButton();
    /// Older templates still name these two.
    void OnClickPushShop() {}
    void OnClickSubMenuButton(engine::Ref<LobbySubMenuItem> lobbySubMenuItem) {}

    // For a developer's buttons.

    void OnClickStartGame();
    void OnClickReset();
    void OnClickPop() { Close(); }
    void OnClickShowAndHideLoading();
    void OnClickTestDialog();

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;

private:
    void RemovePeriodSkillIcons();
    void MakePeriodSkillIcons(const engine::Ref<engine::GameObject>& loaded);

    void OnRefreshPeriodAccountEffect() { isUpdatePeriodSkillUI = true; }
    void OnRefresh() { RefreshShopItemRemainTime(); }

    engine::Ref<engine::GameObject> periodSkillIconRoot;
    std::vector<engine::Ref<engine::GameObject>> sceneObjects; // switched off once it has disappeared
    engine::Ref<RemainTimeMarkPrefabParts> popupItemRemainTimeParts;
    engine::Ref<LobbyMenuEventUI> shopEventMark;

    bool isUpdatePeriodSkillUI = false;
    engine::RoutineHandle m_makingIcons;
    std::int64_t m_offerEnd = 0; // of the one that is counted down; 0 without one
};

} // namespace game
