#include "screens/lobby/balloons/TooltipProp.h"

#include "camera/input/TouchReceiver.h"
#include "effects/objects/EffectHolders.h"
#include "engine/canvas/Canvas.h"
#include "engine/draw/scene/Camera.h"
#include "net/packets/MailPackets.h"
#include "screens/lobby/LobbyFrame.h"
#include "screens/lobby/balloons/Balloons.h"
#include "state/Holder.h"
#include "state/season/SeasonPassTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(TooltipProp, LATE_ORDER(100), FIELD(stringID), FIELD(wakeDistance), FIELD(pivotOffset),
            FIELD(navigationOffset), FIELD(alphaCurve), FIELD(visibleEffect), FIELD(enableFriendLobby),
            FIELD(newMarkType), FIELD(navigationType))
CLASS_TABLE(SeasonPassDataNullHideObject, NEEDED_FIELD(root), METHOD(OnReceiveSeasonData),
            PROTOCOL_METHOD("AccessReward", Last))

bool IsLobbyBare() {
    const auto screens = UI::Manager::main();
    return !screens || !screens->HasViewsInStackExceptPopView();
}

void TooltipProp::OnCreate() {
    ComponentEx::OnCreate();
    mainCamera = engine::Camera::Main();
    touchBase = GetComponent<TouchReceiver>();
}

void TooltipProp::OnDestroy() {
    if (visibleEffect) visibleEffect->DestroyEffect();
    CloseBalloon();
    ComponentEx::OnDestroy();
}

bool TooltipProp::IsOutOfSeason() const {
    return navigationType == NAVIGATION_TYPE::POSTER && !Holder<SeasonPassTF>().IsSeasonRunning();
}

void TooltipProp::MakeProps() {
    if (IsOutOfSeason()) return;
    OpenBalloon();
    if (navigationType != NAVIGATION_TYPE::NONE) MakeNavigation();
}

void TooltipProp::DestoryProps() {
    if (const auto marker = std::exchange(navigationUI, nullptr)) marker->Close();
    CloseBalloon();
}

void TooltipProp::OpenBalloon() {
    balloonUI = CreateUIView<ObjectTooltipBalloonUI>();
    if (!balloonUI) return;
    balloonUI->SetInfo(Owner(), pivotOffset, stringID, newMarkType);
    balloonUI->Open();
    balloonUI->SetAlpha(0.0f);
}

void TooltipProp::CloseBalloon() {
    if (const auto balloon = std::exchange(balloonUI, nullptr)) balloon->Close(Tween::No);
}

void TooltipProp::MakeNavigation() {
    navigationUI = CreateUIView<LobbyNavigationItem>();
    if (!navigationUI) return;
    engine::Vector3 point = mainCamera->WorldToScreen(Owner().Position());
    point.z = UI::Manager::canvas()->PlaneDistance();
    navigationUI->Open();
    navigationUI->SetData(navigationType, newMarkType, Owner(), UI::Manager::renderCamera()->ScreenToWorld(point),
                          navigationOffset);
    navigationUI->SetAlpha(0.0f);
}

void TooltipProp::OnLateFrame() {
    const bool isVisible = balloonUI && balloonUI->IsVisibleCheck() && (isFriendLobby || IsLobbyBare());
    engine::Vector3 viewportPos = isVisible ? ObjectTooltipBalloonUI::InViewport(Owner()) : engine::Vector3{};
    float alpha = isVisible ? ObjectTooltipBalloonUI::CentreFade(viewportPos, wakeDistance, alphaCurve) : 0.0f;
    if (mainCamera) {
        const float ahead = Dot(mainCamera->Owner().Forward(), Owner().Position() - mainCamera->Owner().Position());
        if (ahead <= 0.0f) alpha = 0.0f;
        // The projection mirrors what is behind the camera.
        if (ahead < 0.0f) viewportPos.x = -viewportPos.x;
    }
    if (balloonUI) balloonUI->SetAlpha(alpha);
    if (alpha > 0.0f) balloonUI->Lean(viewportPos);
    if (navigationUI) navigationUI->Process(viewportPos, isVisible && UI::Manager::main()->HasViewsInStack());
    if (visibleEffect) visibleEffect->ShowEffect(balloonUI && balloonUI->alpha() > 0.5f);
}

// Whose lobby it is

void TooltipProp::SetShown(bool isShown) {
    Owner().SetActive(isShown);
    Parts::Show(balloonUI, isShown);
    if (isShown) return;
    // An inactive prop no longer moves its marker, which would stay where it is.
    if (navigationUI) navigationUI->SetAlpha(0.0f);
    if (visibleEffect) visibleEffect->ShowEffect(false);
}

void TooltipProp::ApplyMyLobbyState() {
    SetShown(!IsOutOfSeason());
    isFriendLobby = false;
}

void TooltipProp::ApplyFriendLobbyState() {
    SetShown(enableFriendLobby);
    // The frame's own test of taps rests while a second screen is open, as that of the visit is.
    if (enableFriendLobby && touchBase) touchBase->SetEnabled(true);
    isFriendLobby = true;
}

void TooltipProp::ApplyCaptureLobbyState() {
    SetShown(false);
}

// SeasonPassDataNullHideObject

void SeasonPassDataNullHideObject::OnCreate() {
    ListeningComponent::OnCreate();
    const engine::Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>();
    SetShown(season && season->IsSeasonRunning());
}

void SeasonPassDataNullHideObject::OnReceiveSeasonData(const AccessRewardResponse& response) {
    if (response.IsSuccess()) SetShown(response.sp && response.sp->spNo > 0);
}

void SeasonPassDataNullHideObject::SetShown(bool isShown) {
    if (std::exchange(isShow, isShown) != isShown) Show();
}

void SeasonPassDataNullHideObject::Show() {
    root->Owner().SetActive(isShow);
    root->DestoryProps();
    if (!isShow) return;
    root->MakeProps();
    // A season that begins during a visit has its poster at home.
    if (LobbyFrame::Instance() && LobbyFrame::Instance()->IsVisitFriendLobby()) root->ApplyFriendLobbyState();
}

} // namespace game
