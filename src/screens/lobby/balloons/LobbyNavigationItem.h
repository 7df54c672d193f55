/// The marker at the screen's edge for a thing of the lobby that is out of sight. It opens what the thing opens.
#pragma once

#include "core/util/DeltaImp.h"
#include "engine/math/Curve.h"
#include "screens/lobby/balloons/LobbyNewMarkUpdater.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class CanvasGroup;
} // namespace engine

namespace game {

class LoadSpriteInSpriteAtlasImage;

enum class NAVIGATION_TYPE : std::int32_t {
    NONE,
    USERCUMA,
    MAILBOX,
    DICTIONARY,
    WORLDMAP,
    ATTENDANCE,
    UPGRADEBOX,
    TROPHY,
    LOBBYDECO,
    POSTER,
};
ENGINE_ENUM(NAVIGATION_TYPE)

class LobbyNavigationItem : public ViewControllerInGame {
    ENGINE_CLASS(LobbyNavigationItem, ViewControllerInGame)

public:
    /// `initPos` gives its height, and `offset` its way from there and from the edge; both in the interface's world.
    void SetData(NAVIGATION_TYPE type, NEWMARK_TYPE newMarkType, const engine::GameObject& target,
                 const engine::Vector3& initPos, const engine::Vector2& offset);
    /// Once a frame, with the thing's place in the viewport.
    void Process(const engine::Vector3& viewportPos, bool isVisible);

    /// As a number, which is how trigger files compare it.
    std::int32_t naviType() const { return static_cast<std::int32_t>(navigationType); }
    float alpha() const;
    /// The item takes touches only while it can be seen.
    void SetAlpha(float alpha);

protected:
    void OnCreate() override;

private:
    enum Edge : std::size_t { Left, Right };
    void TurnTo(Edge edge);

    std::vector<engine::Ref<engine::GameObject>> directionBg; // by Edge
    engine::Vector2 pivotOffset;
    engine::Ref<LoadSpriteInSpriteAtlasImage> icon;
    float fadeStartRatio = 0.05f; // the width of the band in which it fades in
    engine::Curve activeFaderCurve = {{0.0f, 1.0f}, {1.0f, 0.0f}};
    float activeFaderTime = 0.5f;

    NAVIGATION_TYPE navigationType = NAVIGATION_TYPE::NONE;
    engine::Ref<engine::CanvasGroup> groupBase;
    engine::Ref<LobbyNewMarkUpdater> newmarkUpdater;
    engine::Vector3 fixPosition;
    float viewportMin = 0.0f;
    float viewportMax = 1.0f;
    float leftFadeStart = 0.0f;
    float rightFadeStart = 1.0f;
    float dirOffsetX = 0.0f;
    DeltaImp activeFaderTimer{0.0f, VariationType::Decrease, false};
};

} // namespace game
