/// A thing in the lobby that leads somewhere. It has a balloon with its name while it is near the middle of the screen,
/// and a marker at the screen's edge while it is out of sight.
#pragma once

#include "engine/math/Curve.h"
#include "net/http/ListeningComponent.h"
#include "screens/lobby/balloons/LobbyNavigationItem.h"

namespace engine {
class Camera;
} // namespace engine

namespace game {

class EffectPrefab;
class ObjectTooltipBalloonUI;
class TouchReceiver;
struct AccessRewardResponse;

/// Whether nothing is open over the lobby's own screen.
bool IsLobbyBare();

class TooltipProp : public ComponentEx {
    ENGINE_CLASS(TooltipProp, ComponentEx)

public:
    /// For the season's poster while there is no season, which gets neither balloon nor marker.
    bool IsOutOfSeason() const;

    void MakeProps();
    void DestoryProps();
    void OpenBalloon();
    void MakeNavigation();

    void ApplyMyLobbyState();
    void ApplyFriendLobbyState();
    void ApplyCaptureLobbyState();

protected:
    void OnCreate() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    void SetShown(bool isShown);
    void CloseBalloon();

    std::string stringID;
    float wakeDistance = 0.1f; // from the middle, in widths of the screen
    engine::Vector2 pivotOffset;
    engine::Vector2 navigationOffset;
    engine::Curve alphaCurve = {{0.0f, 1.0f}, {1.0f, 0.0f}};
    engine::Ref<EffectPrefab> visibleEffect;
    bool enableFriendLobby = false;
    NEWMARK_TYPE newMarkType = NEWMARK_TYPE::NONE;
    NAVIGATION_TYPE navigationType = NAVIGATION_TYPE::NONE;

    engine::Ref<ObjectTooltipBalloonUI> balloonUI;
    engine::Ref<LobbyNavigationItem> navigationUI;
    engine::Ref<TouchReceiver> touchBase;
    engine::Ref<engine::Camera> mainCamera;
    bool isFriendLobby = false;
};

/// Takes the season's poster away while there is no season. It stands on another object than the poster.
class SeasonPassDataNullHideObject : public ListeningComponent {
    ENGINE_CLASS(SeasonPassDataNullHideObject, ListeningComponent)

public:
    void Show();

protected:
    void OnCreate() override;

private:
    void SetShown(bool isShown);
    void OnReceiveSeasonData(const AccessRewardResponse& response);

    engine::Ref<TooltipProp> root;
    bool isShow = true;
};

} // namespace game
