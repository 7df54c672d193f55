/// Small things on the lobby's menu and in its garden that keep themselves up to date.
#pragma once

#include "core/CustomEventManager.h"
#include "net/http/ListeningComponent.h"
#include "tables/TableEnum.h"

namespace engine {
class Renderer;
} // namespace engine

namespace game {

class LocalizeText;
struct AccessRewardResponse;

/// Shows while an event is being promoted.
class LobbyEventBannerIcon : public ListeningComponent {
    ENGINE_CLASS(LobbyEventBannerIcon, ListeningComponent)

public:
    void refresh();

protected:
    void OnCreate() override;

private:
    void OnRecvEventBanner(const HttpResponsePacket& response);

    engine::Ref<engine::GameObject> icon;
};

/// Hears the client's events from its creation to its destruction.
class LobbyEventListener : public ComponentEx, public IEventListener {
    ENGINE_CLASS(LobbyEventListener, ComponentEx)

protected:
    void OnCreate() override;
    void OnDestroy() override;
};

/// Shows while the shop has goods of one kind of sale.
class LobbyMenuEventUI : public LobbyEventListener {
    ENGINE_CLASS(LobbyMenuEventUI, LobbyEventListener)

public:
    void CheckedEvent();
    void ShowEventUI() { root->SetActive(true); }
    void HideEventUI() { root->SetActive(false); }
    bool isActive() const { return root->IsActiveSelf(); }

protected:
    void OnFirstFrame() override;

private:
    void OnRefresh() { CheckedEvent(); }

    engine::Ref<engine::GameObject> root;
    std::vector<TableEnum::GoodsCategory> categories;
    std::int32_t CheckedSellType = 99;
};

/// Puts the season's picture on a poster.
class LobbyPosterChanger : public ListeningComponent {
    ENGINE_CLASS(LobbyPosterChanger, ListeningComponent)

public:
    void SetTexture();

protected:
    void OnCreate() override;

private:
    void OnReceiveSeasonData(const AccessRewardResponse& response);

    engine::Ref<engine::Renderer> render;
    std::string assetPath; // also one that couldn't be loaded
};

/// Tells that wins against other players earn a reward, or how long it takes until they do again.
class LobbyPVPWinRewardIcon : public LobbyEventListener {
    ENGINE_CLASS(LobbyPVPWinRewardIcon, LobbyEventListener)

public:
    /// False while the quest that opens those matches isn't done.
    bool CheckQuestClear() const;

protected:
    void OnEnable() override;

private:
    void OnRefresh();
    engine::Routine UpdateCooltime();

    engine::Ref<LocalizeText> timer;
    engine::Ref<engine::GameObject> rewardIcon;
    engine::Ref<engine::GameObject> timerIcon;
    std::string questKey; // of the game's configuration

    engine::RoutineHandle updateCooltimeCoruotine;
    bool m_isDue = false; // at the next switching on
};

} // namespace game
