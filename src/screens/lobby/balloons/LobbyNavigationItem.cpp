#include "screens/lobby/balloons/LobbyNavigationItem.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/CommonConst.h"
#include "engine/base/NumberFormat.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/draw/scene/Camera.h"
#include "screens/lobby/balloons/Balloons.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/manager/Manager.h"

namespace game {

ENUM_TABLE(NAVIGATION_TYPE, MEMBER(NONE), MEMBER(USERCUMA), MEMBER(MAILBOX), MEMBER(DICTIONARY), MEMBER(WORLDMAP),
           MEMBER(ATTENDANCE), MEMBER(UPGRADEBOX), MEMBER(TROPHY), MEMBER(LOBBYDECO), MEMBER(POSTER))
CLASS_TABLE(LobbyNavigationItem, NEEDED_FIELD(directionBg), FIELD(pivotOffset), NEEDED_FIELD(icon),
            FIELD(fadeStartRatio), FIELD(activeFaderCurve), FIELD(activeFaderTime), READ_ONLY_PROPERTY(naviType),
            TRIGGER_ACCESS)

namespace {

/// In the order of NAVIGATION_TYPE.
constexpr std::array NavigationSprites = {
    "",
    "btn_navi_icon_deco",
    "btn_navi_icon_post",
    "btn_navi_icon_dictionary",
    "btn_navi_icon_worldmap",
    "btn_navi_icon_calendar",
    "btn_navi_icon_upgrade",
    "btn_navi_icon_trophy",
    "btn_navi_icon_deco_lobby",
    "btn_navi_icon_seasonpass",
};

} // namespace

void LobbyNavigationItem::OnCreate() {
    ViewControllerInGame::OnCreate();
    groupBase = GetComponent<engine::CanvasGroup>();
    newmarkUpdater = GetComponent<LobbyNewMarkUpdater>();
}

void LobbyNavigationItem::SetData(NAVIGATION_TYPE type, NEWMARK_TYPE newMarkType, const engine::GameObject& target,
                                  const engine::Vector3& initPos, const engine::Vector2& offset) {
    navigationType = type;
    fixPosition = initPos;
    pivotOffset = offset;
    dirOffsetX = offset.x;
    icon->LoadAndSetPortrait(engine::Format(CommonConst::FORMAT_OF_LOBBY_NAVIGATION_SPRITE,
                                            NavigationSprites.at(static_cast<std::size_t>(type))));
    if (newmarkUpdater) newmarkUpdater->Set(newMarkType);
    CopyOpenControllers(target, Owner());

    const engine::Rect viewport = UI::Manager::renderCamera()->Viewport();
    viewportMin = viewport.x;
    viewportMax = viewport.width;
    rightFadeStart = viewport.width * (1.0f - fadeStartRatio);
    leftFadeStart = fadeStartRatio;
}

float LobbyNavigationItem::alpha() const {
    return groupBase ? groupBase->Alpha() : 0.0f;
}

void LobbyNavigationItem::SetAlpha(float alpha) {
    if (!groupBase) return;
    groupBase->SetAlpha(alpha);
    groupBase->SetBlocksTouches(alpha > 0.0f);
}

void LobbyNavigationItem::TurnTo(Edge edge) {
    if (directionBg.at(edge)->IsActiveSelf()) return;
    for (const engine::Ref<engine::GameObject>& background : directionBg)
        background->SetActive(background == directionBg[edge]);
    dirOffsetX = edge == Left ? pivotOffset.x : -pivotOffset.x;
}

void LobbyNavigationItem::Process(const engine::Vector3& viewportPos, bool isVisible) {
    if (!isVisible) {
        activeFaderTimer.Reset(activeFaderTime, false);
        return SetAlpha(0.0f);
    }

    const float x = engine::Clamp(viewportPos.x, viewportMin, viewportMax);
    float alpha = 0.0f;
    if (x <= leftFadeStart) {
        alpha = 1.0f - x / leftFadeStart;
        TurnTo(Left);
    } else if (x >= rightFadeStart) {
        alpha = 1.0f - (viewportMax - x) / fadeStartRatio;
        TurnTo(Right);
    }
    if (activeFaderTimer.Update(1.0f)) alpha *= activeFaderCurve.Evaluate(activeFaderTimer.ratio());
    SetAlpha(alpha);
    if (alpha <= 0.0f) return;

    engine::Vector3 place = UI::Manager::renderCamera()->ViewportToWorld({x, viewportPos.y, viewportPos.z});
    place.x += dirOffsetX;
    place.y = fixPosition.y + pivotOffset.y;
    place = Inverse(Owner().LocalToWorld()).Direction(place);
    Owner().SetLocalPosition({place.x, place.y, 0.0f});
}

} // namespace game
