/// The button of the platform's game service. It signs the player in, and then folds out achievements and leaderboards.
#pragma once

#include "core/CustomEventManager.h"

namespace game {

class PlatformGameCenter : public engine::Component, public IEventListener {
    ENGINE_CLASS(PlatformGameCenter, engine::Component)

public:
    void Refresh();

    // For the template.
    void OnClickConnect();
    void OnClickAchievements();
    void OnClickLeaderboards();

protected:
    void OnCreate() override;
    void OnEnable() override { Refresh(); }
    void OnDestroy() override;

private:
    engine::Routine RefreshAsync();
    engine::Routine ConnectAsync();
    void ShowItems(bool show);

    engine::Ref<engine::GameObject> googlePlay;
    engine::Ref<engine::GameObject> gameCenter;
    bool checkConnected = true; // the button shows only to a player who is signed in to the service
    std::vector<engine::Ref<engine::GameObject>> googlePlayItems;
    std::vector<engine::Ref<engine::GameObject>> gameCenterItems;

    bool m_toggleOnOff = false; // the items are folded out
    engine::RoutineHandle m_refreshAsync;
    engine::RoutineHandle m_connectAsync;
};

} // namespace game
