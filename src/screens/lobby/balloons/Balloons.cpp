/*
 * Shows speech balloons over things in the lobby and fades them in and out. The base class ties a
 * balloon to an object, copies what that object opens, and offers the checks and the fading that
 * the others build on. The guide's balloon fades by how far its actor stands from the middle of
 * the view; the avatar's balloon stays for a configured time and then fades by the clock. Triggers
 * set the actor's id first, which fills in the balloon, and OnFrame decides its alpha from then
 * on.
 */
#include "screens/lobby/balloons/Balloons.h"

#include "battle/actors/QZActor.h"
#include "battle/stage/QZStage.h"
#include "camera/input/TouchReceiver.h"
#include "camera/rig/GCamera.h"
#include "core/util/GameConfig.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Clock.h"
#include "screens/lobby/FirstUnitOf.h"
#include "screens/lobby/LobbyFrame.h"
#include "screens/lobby/balloons/TooltipProp.h"
#include "screens/profile/UserProfileUI.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "state/guide/HushelGuideTF.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/making/OpenScene.h"
#include "ui/framework/making/OpenViewController.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/widgets/FollowWorld.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(ObjectTooltipBalloonUI, NEEDED_FIELD(contentsText), FIELD(bubble))
CLASS_TABLE(HushelTooltipBalloonUI, FIELD(pivotOffset), FIELD(wakeDistance), FIELD(alphaCurve), NEEDED_FIELD(btnLink),
            WRITE_ONLY_PROPERTY(attachActorID, SetAttachActorID), TRIGGER_ACCESS, METHOD(OnClickOpenUI),
            METHOD(OnLobbyViewWillAppear), CUSTOM_EVENT(OnLobbyViewWillAppear, First),
            CUSTOM_EVENT(RefreshHushelGuide, First))
CLASS_TABLE(UserCharacterTooltipBalloonUI, FIELD(offset), FIELD(alphaCurve), NEEDED_FIELD(canvasGroup),
            WRITE_ONLY_PROPERTY(targetActorID, SetTargetActorID), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(showBalloon, SetShowBalloon), TRIGGER_ACCESS, PROPERTY(UpdateBalloon, SetUpdateBalloon),
            TRIGGER_ACCESS, METHOD(OnClickBalloon), METHOD(OnRecvChangeUserIntroMessage),
            PROTOCOL_METHOD("ChangeUserIntroMessage", Last))

namespace {

engine::Ref<engine::Component> CopyComponent(const engine::Component& source, engine::GameObject& to) {
    const engine::ClassTable& type = source.GetClass();
    // A component of the type that is already there is reused, so attaching a balloon again does
    // not pile up copies.
    const engine::Ref<engine::Component> copy = to.FindComponent(type) ? to.FindComponent(type) : to.AddComponent(type);
    // Copies the fields listed in the class table; members outside it keep their values.
    for (const engine::Member* field : type.Fields())
        field->type->Copy(field->In(copy.Get()), field->In(&source));
    return copy;
}

bool IsInFriendLobby() {
    return LobbyFrame::Instance() && LobbyFrame::Instance()->IsVisitFriendLobby();
}

} // namespace

engine::Ref<engine::Component> CopyOpenControllers(const engine::GameObject& from, engine::GameObject& to) {
    engine::Ref<engine::Component> copy;
    if (const auto view = from.GetComponent<OpenViewController>()) copy = CopyComponent(*view, to);
    // With both on the object, both are copied, but the scene's is returned and so becomes the one
    // that a tap opens.
    if (const auto scene = from.GetComponent<OpenScene>()) copy = CopyComponent(*scene, to);
    return copy;
}

// ObjectTooltipBalloonUI

void ObjectTooltipBalloonUI::OnCreate() {
    ViewControllerInGame::OnCreate();
    FindParts();
}

void ObjectTooltipBalloonUI::FindParts() {
    // These may be missing, so whoever uses them checks first; followBase is the exception, as
    // SetInfo needs it.
    aniBase = GetComponent<engine::ClipPlayer>();
    followBase = GetComponent<MUFollowWorldTransform>();
    groupBase = GetComponent<engine::CanvasGroup>();
    newmarkUpdater = GetComponent<LobbyNewMarkUpdater>();
    hideCamBase = GetComponent<MUHideByCameraType>();
}

engine::Vector3 ObjectTooltipBalloonUI::InViewport(const engine::GameObject& object) {
    return GCamera::main()->cameraBase()->WorldToViewport(object.Position());
}

float ObjectTooltipBalloonUI::CentreFade(const engine::Vector3& viewportPos, float wakeDistance,
                                         const engine::Curve& alphaCurve) {
    // Viewport x runs from 0 to 1, with 0.5 in the middle. With a wakeDistance of 0.25, x = 0.6
    // reads the curve at 0.1 / 0.25 = 0.4, and x = 0.8 reads it at 1. A distance of 0 also gives
    // 1, without a division.
    const float offCentre = std::abs(viewportPos.x - 0.5f);
    return alphaCurve.Evaluate(offCentre < wakeDistance ? offCentre / wakeDistance : 1.0f);
}

void ObjectTooltipBalloonUI::SetInfo(engine::GameObject& attachTrans, const engine::Vector2& offset,
                                     const std::string& stringID, NEWMARK_TYPE newMarkType) {
    if (!callAwake()) FindParts(); // it hasn't been active yet
    followBase->SetAttachTransform(&attachTrans);
    followBase->SetPivotOffset({offset.x, offset.y, 0.0f});
    Parts::SetTextKey(contentsText, stringID);
    if (newmarkUpdater) newmarkUpdater->Set(newMarkType);
    SearchOpenController(attachTrans);
}

void ObjectTooltipBalloonUI::SearchOpenController(const engine::GameObject& attachTrans) {
    // An object without an opener leaves the earlier one in place.
    if (const auto copy = CopyOpenControllers(attachTrans, Owner())) openController = copy;
}

bool ObjectTooltipBalloonUI::IsVisibleCheck() {
    const engine::Ref<GCamera> rig = GCamera::main();
    const engine::Ref<QZStage> stage = QZStage::currentStage();
    // The rig and the stage are asked for anew each time, as either can be absent while scenes
    // change.
    return rig && rig->IsActive() && stage && stage->IsActiveCamera(CameraIndex::All) &&
           !TouchReceiver::disableAllReceiver && (!hideCamBase || hideCamBase->visible());
}

float ObjectTooltipBalloonUI::alpha() const {
    return groupBase ? groupBase->Alpha() : 0.0f;
}

void ObjectTooltipBalloonUI::SetAlpha(float alpha) {
    if (!groupBase) return;
    groupBase->SetAlpha(alpha);
    // A balloon faded to 0 must let touches through to what is behind it, and its animation need
    // not run.
    groupBase->SetBlocksTouches(alpha > 0.0f);
    if (aniBase) aniBase->SetEnabled(alpha > 0.0f);
}

void ObjectTooltipBalloonUI::Lean(const engine::Vector3& viewportPos) {
    constexpr float Strength = 1.4f;
    constexpr float RoomForTail = 0.1f;
    if (!bubble) return;
    // The pivot moves further than the object does, so the balloon leans towards the middle of the
    // screen. At x = 0.7 it is 0.5 + 0.2 * 1.4 = 0.78; at x = 0.9 it would be 1.06 and is held at
    // 0.9, which leaves room for the tail.
    const float side = 0.5f + (viewportPos.x - 0.5f) * Strength;
    bubble->SetPivot({std::clamp(side, RoomForTail, 1.0f - RoomForTail), 0.0f});
}

void ObjectTooltipBalloonUI::OnPointerClick(const engine::PointerEvent&) {
    if (TouchReceiver::disableAllReceiver) return;
    // Without an opener the cast gives null and the tap does nothing.
    if (auto* opener = dynamic_cast<IOpenController*>(openController.Get())) opener->Open();
}

// HushelTooltipBalloonUI

void HushelTooltipBalloonUI::OnViewCreate() {
    ObjectTooltipBalloonUI::OnViewCreate();
    CustomEventManager::Instance()->AddListener(*this);
}

void HushelTooltipBalloonUI::OnViewDestroy() {
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    ObjectTooltipBalloonUI::OnViewDestroy();
}

void HushelTooltipBalloonUI::SetAttachActorID(std::int32_t groupID) {
    const engine::Ref<QZActor> guide = FirstUnitOf(groupID);
    // No such unit: the balloon stays with the actor it had, or hidden if it had none.
    if (!guide) return;
    attachedTrans = &guide->Owner();
    SetInfo(guide->Owner(), pivotOffset, "", NEWMARK_TYPE::NONE);
    RefreshGuideItem();
}

void HushelTooltipBalloonUI::RefreshGuideItem() {
    currentItem = Holder<HushelGuideTF>().GetItem();
    // Without an item the old text stays, but OnClickOpenUI then refuses the tap.
    if (!currentItem) return;
    contentsText->SetText(currentItem->GetDesc());
    Parts::Show(btnLink, currentItem->IsDirectBtn());
}

bool HushelTooltipBalloonUI::IsVisibleCheck() {
    // Hidden in a friend's lobby, and while the player's own is covered.
    return ObjectTooltipBalloonUI::IsVisibleCheck() && !IsInFriendLobby() && IsLobbyBare();
}

void HushelTooltipBalloonUI::OnFrame() {
    ObjectTooltipBalloonUI::OnFrame();
    // This comes before InViewport, which uses the rig unchecked; IsVisibleCheck has made sure
    // that there is one.
    if (!attachedTrans || !IsVisibleCheck()) {
        SetAlpha(0.0f);
        return;
    }
    const engine::Vector3 viewportPos = InViewport(*attachedTrans);
    SetAlpha(CentreFade(viewportPos, wakeDistance, alphaCurve));
    Lean(viewportPos);
}

void HushelTooltipBalloonUI::OnClickOpenUI() {
    // The button may still get a tap after the balloon has faded out, so the alpha is asked again.
    if (alpha() <= 0.0f || !currentItem) return;
    const std::string link(currentItem->GetDeepLink());
    if (currentItem->LinkType() == TableEnum::UILinkType::UI) {
        DeepLinkManager::MoveWithDeepLinkAsync(link, Tween::Yes);
    } else if (currentItem->LinkType() == TableEnum::UILinkType::Scene) {
        // The part before the first slash names the scene, and the rest, slash included, is the
        // link inside it: "Town/Shop/3" gives "Town" and "/Shop/3". Without a slash the whole is
        // the scene and the inner link is empty.
        const std::size_t slash = std::min(link.find('/'), link.size());
        UI::Manager::LoadSceneAsync(link.substr(0, slash), {.deepLink = link.substr(slash)});
    }
}

// UserCharacterTooltipBalloonUI

void UserCharacterTooltipBalloonUI::OnViewCreate() {
    ObjectTooltipBalloonUI::OnViewCreate();
    SetShowBalloon(true);
}

void UserCharacterTooltipBalloonUI::SetTargetActorID(std::int32_t groupID) {
    const engine::Ref<QZActor> avatar = FirstUnitOf(groupID);
    if (!avatar) return;
    SetInfo(avatar->Owner(), {offset.x, offset.y}, "", NEWMARK_TYPE::NONE);
    // The kind of actor tells whose message this is: a lobby actor speaks for the player, another
    // for the friend being visited. OnFrame and OnClickBalloon go by this flag too.
    isMyMsg = avatar->usingType() == UsingType::Lobby;
    SetUserMessage(isMyMsg ? Holder<UserInfoTF>().introMessage() : Holder<VisitFriendTF>().introMessage());
}

void UserCharacterTooltipBalloonUI::SetUserMessage(const std::string& message) {
    // An empty message is replaced by a default from the table, so the balloon is never blank for
    // want of one.
    if (message.empty())
        contentsText->SetTextByTableID("USERMESSAGE_DEFAULT");
    else
        Parts::SetPlayersText(contentsText, message);
}

void UserCharacterTooltipBalloonUI::SetShowBalloon(bool show) {
    // False is ignored: hiding is the business of SetUpdateBalloon. True starts the configured
    // time over, and OnFrame waits for a bare lobby before it goes on.
    if (!show) return;
    deltaImp.Reset(SundriesFunc::GetGameConfigFloat("USERMESSAGE_LOBBY_TIME"), VariationType::Decrease, true);
    _updateBalloon = false;
}

void UserCharacterTooltipBalloonUI::SetUpdateBalloon(bool update) {
    _updateBalloon = update;
    // Switching off hides the balloon at once and resets the time, so the message is shown from
    // its beginning when it is switched on again.
    if (update) return;
    alphaTick = 0.0f;
    canvasGroup->SetAlpha(0.0f);
    deltaImp.Reset(true);
}

void UserCharacterTooltipBalloonUI::OnFrame() {
    ObjectTooltipBalloonUI::OnFrame();
    // Once the balloon shows, it keeps being updated even if a screen covers the lobby; otherwise
    // it would stand still at its last alpha instead of being hidden below.
    if (IsLobbyBare() || canvasGroup->Alpha() > 0.0f) _updateBalloon = true;
    if (IsInFriendLobby()) {
        // In a friend's lobby the friend's balloon runs and the player's own is held at 0. As its
        // update ends below, its touches are switched off here.
        SetUpdateBalloon(!isMyMsg);
        if (isMyMsg) canvasGroup->SetBlocksTouches(false);
    }
    if (!_updateBalloon) return;

    const bool isVisible = IsVisibleCheck() && (IsInFriendLobby() || IsLobbyBare());
    // The fade advances only while the balloon is visible, so none of it is lost behind another
    // screen.
    const float alpha = isVisible ? AdvanceAlpha() : 0.0f;
    canvasGroup->SetAlpha(alpha);
    canvasGroup->SetBlocksTouches(alpha > 0.0f);
}

float UserCharacterTooltipBalloonUI::AdvanceAlpha() {
    // Full alpha for as long as the countdown runs, which also sets the starting point of the
    // fade.
    if (deltaImp.Update(1.0f)) return alphaTick = 1.0f;
    // Falls from 1 to 0 within a second of clock time: 0.3 seconds into the fade, the curve is
    // read at 0.7.
    alphaTick = std::max(0.0f, alphaTick - engine::Clock::Delta());
    return alphaCurve.Evaluate(alphaTick);
}

void UserCharacterTooltipBalloonUI::OnClickBalloon() {
    // A friend's message is for reading; only the player's own leads to the profile.
    if (isMyMsg) engine::AsyncStepExecutor::Start(UserProfileUI::Open());
}

void UserCharacterTooltipBalloonUI::OnRecvChangeUserIntroMessage() {
    SetUserMessage(Holder<UserInfoTF>().introMessage());
    // The countdown starts again, so the new message gets its full time.
    SetShowBalloon(true);
}

} // namespace game
