#include "camera/cutscenes/QZCutscene.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/projectiles/QZProjectile.h"
#include "battle/stage/QZStage.h"
#include "camera/cutscenes/CutsceneUI.h"
#include "camera/input/InputHandler.h"
#include "camera/input/TouchReceiver.h"
#include "camera/rig/SimpleCameras.h"
#include "effects/environment/IntegratedEnvironment.h"
#include "effects/layers/LayerEffectComponents.h"
#include "engine/draw/scene/Camera.h"
#include "engine/sound/AudioListener.h"
#include "screens/battle/SkillCutsceneEffect.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

using engine::Ref;
using engine::Search;

ENUM_TABLE(CutsceneSkipType, MEMBER(Never), MEMBER(SkipButton), MEMBER(ScreenTouch))
// The cutscene's late step comes before that of the camera's active kind, which applies the field of view.
CLASS_TABLE(QZCutscene, LATE_ORDER(9), FIELD(entryActionName), FIELD(skipType), FIELD(deactiveStageLayerEffect))

namespace {

/// The stage's receivers without those that have been switched off for another reason.
std::vector<Ref<TouchReceiver>> EnabledReceivers(const QZStage& stage) {
    std::vector<Ref<TouchReceiver>> receivers =
        stage.Owner().GetComponentsInChildren<TouchReceiver>(Search::WithInactive);
    std::erase_if(receivers, [](const Ref<TouchReceiver>& receiver) { return !receiver->IsEnabled(); });
    return receivers;
}

} // namespace

Ref<QZCutscene> QZCutscene::FindCreatedCutscene(std::string_view objectName) {
    const auto found = dicCreatedCutscene.find(objectName);
    return found == dicCreatedCutscene.end() ? nullptr : found->second;
}

bool QZCutscene::HasStage() {
    return std::ranges::any_of(s_started, [](const Ref<QZCutscene>& one) { return one && one->m_hasStage; });
}

bool QZCutscene::Hides(const engine::GameObject& fighter) {
    // From its start on: its first frame, when it takes the stage, comes after what the fight does meanwhile.
    if (std::ranges::none_of(s_started, &Ref<QZCutscene>::operator bool)) return false;
    const Ref<QZProjectile> shot = fighter.GetComponent<QZProjectile>();
    const Ref<QZActor> actor = shot ? shot->OwnerInPlay() : fighter.GetComponent<QZActor>();
    if (!actor) return shot || !fighter.GetComponentInParents<QZCutscene>(Search::WithInactive);
    return actor->usingType() != UsingType::Cutscene && actor->usingType() != UsingType::UI;
}

// A cutscene's life

void QZCutscene::OnCreate() {
    ComponentEx::OnCreate();
    m_actionBase = GetComponent<MBActionBase>();
    if (m_actionBase) {
        if (m_actionBase->aniBase()) m_actionBase->aniBase()->animationDefaultLoop = false;
        m_actionBase->destroyGameObjectImmediate = true;
    }
    InputHandler::AddTouchDownEvent(InputHandler::TouchDownHandler::To<&Self::OnTouchDown>(this));
    if (!FindCreatedCutscene(Name())) dicCreatedCutscene[Name()] = this;
}

void QZCutscene::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    if (!doImmediate) PlayInternal(deactiveStageLayerEffect);
    s_instance = this;
    LendStage(true);
    if (skipType != CutsceneSkipType::SkipButton) return;
    // On the shared runner: a button that comes after the cutscene has ended must still be taken away.
    engine::AsyncStepExecutor::Start(CutsceneUI::OpenMine([self = Ref<QZCutscene>(this)](const Ref<CutsceneUI>& view) {
        if (self)
            self->cutsceneUI = view;
        else if (view)
            view->Close(Tween::No);
    }));
}

void QZCutscene::OnDestroy() {
    if (!IsPlayingAction().empty()) m_actionBase->StopAction();
    LendStage(false);
    if (cutsceneUI) cutsceneUI->Close(Tween::No);
    ActivateStageLayerEffect(true);
    InputHandler::RemoveTouchDownEvent(InputHandler::TouchDownHandler::To<&Self::OnTouchDown>(this));
    startPlay = false;
    StopListening();
    if (dialogView) dialogView->Close(Tween::No);
    if (const Ref<QZStage> stage = QZStage::currentStage())
        for (const Ref<CutsceneSlot>& slot : PlacedSlots())
            stage->RemoveDynamicReflectionRenderer(slot->Owner());
    ReleaseCaching();
    RestoreCamera();
    std::erase_if(s_started, [this](const Ref<QZCutscene>& one) { return !one || one.Get() == this; });
    std::erase_if(dicCreatedCutscene, [this](const auto& entry) { return entry.second.Get() == this; });
    if (s_instance.Get() == this) s_instance = nullptr;
    ComponentEx::OnDestroy();
}

// Playing

void QZCutscene::Play(const std::string& actionName, Start start, CutsceneSkipType canSkip,
                      CustomPositions customPositions, StageLayerEffect stageLayerEffect) {
    Owner().SetActive(true);
    if (IsPlayingAction() == actionName) ClearMaintenance();
    skipType = canSkip;
    entryActionName = actionName;
    if (start == Start::Immediate) {
        doImmediate = true;
        if (m_actionBase) m_actionBase->StopAction();
        PlayInternal(stageLayerEffect == StageLayerEffect::Deactive);
    } else {
        if (!IsPlayingAction().empty()) m_actionBase->SetActionQueue(entryActionName, 0, QZActor::DefaultBlendFrames);
        deactiveStageLayerEffect = stageLayerEffect == StageLayerEffect::Deactive;
    }
    listCustomPosition = std::move(customPositions);
}

/// Without an action player it is over at once.
void QZCutscene::PlayInternal(bool deactiveLayerEffect) {
    if (m_actionBase) {
        ActivateStageLayerEffect(!deactiveLayerEffect);
        StopListening();
        m_actionBase->InsertSignalReceiver(MBActionBase::OnSignalFunc::To<&Self::OnSignal>(this),
                                           MBActionBase::Insert::Replace);
        m_actionBase->InsertOutRangeSignalReceiver(
            MBActionBase::OnOutRangeSignalFunc::To<&Self::OnOutRangeSignal>(this));
        m_actionBase->InsertOnChangeActionReceiver(MBActionBase::OnChangeActionFunc::To<&Self::OnChangeAction>(this));
        if (!startPlay) s_started.emplace_back(this);
        InitializeCamera();
        CreateAvatars();
        CreateActors();
        m_actionBase->SetActionQueue(entryActionName, 0, 0.0f);
        m_actionBase->ForceUpdate();
    }
    doSkip = false;
    skipComplete = false;
    startPlay = true;
}

void QZCutscene::StopListening() {
    if (!m_actionBase) return;
    m_actionBase->RemoveOnChangeActionReceiver(MBActionBase::OnChangeActionFunc::To<&Self::OnChangeAction>(this));
    m_actionBase->RemoveSignalReceiver(MBActionBase::OnSignalFunc::To<&Self::OnSignal>(this));
    m_actionBase->RemoveOutRangeSignalReceiver(MBActionBase::OnOutRangeSignalFunc::To<&Self::OnOutRangeSignal>(this));
}

void QZCutscene::ClearMaintenance() {
    if (!m_actionBase) return;
    m_actionBase->ClearMaintenanceGameObject(MBActionBase::Ending::All);
    m_actionBase->ClearMaintenanceSound(MBActionBase::Ending::KeptByActions);
}

void QZCutscene::Pasue() {
    m_actionBase->SetFPS(0.0f, MBActionBase::Spawned::Follow);
}

void QZCutscene::Resume() {
    m_actionBase->InitFPS();
}

bool QZCutscene::IsPlaying() const {
    return !skipComplete && (!startPlay || !IsPlayingAction().empty());
}

const std::string& QZCutscene::IsPlayingAction() const {
    static const std::string none;
    return m_actionBase ? m_actionBase->GetCurrentAction() : none;
}

void QZCutscene::OnChangeAction(bool, int, int) {
    const auto found = std::ranges::find(listCustomPosition, IsPlayingAction(), &CustomPosition::actionName);
    if (found == listCustomPosition.end()) return;
    Owner().SetPosition(found->position);
    Owner().SetLocalRotation(engine::Quaternion::LookAlong(found->direction).value_or(engine::Quaternion{}));
}

void QZCutscene::OnTouchDown(engine::Vector2) {
    constexpr float FadeOutSeconds = 0.5f;
    constexpr float FadeInSeconds = 0.2f;
    if (skipType != CutsceneSkipType::ScreenTouch || !Owner().IsActive() || std::exchange(doSkip, true)) return;
    const Ref<LoadingManager> screen = UI::Manager::loadingManager();
    if (!screen) return SkipCutscene();
    // The cover goes again also when the cutscene has ended behind it.
    screen->FadeOut(FadeOutSeconds, [screen, self = Ref<QZCutscene>(this)] {
        if (screen) screen->FadeIn(FadeInSeconds);
        if (self) self->SkipCutscene();
    });
}

// The stage

Ref<QZCutscene> QZCutscene::FindOtherStarted() const {
    const auto found =
        std::ranges::find_if(s_started, [this](const Ref<QZCutscene>& one) { return one && one.Get() != this; });
    return found == s_started.end() ? nullptr : *found;
}

/// A copy that was only cached has taken nothing. Of several that play, the last to end gives the stage back.
void QZCutscene::LendStage(bool isLent) {
    const Ref<QZStage> stage = QZStage::currentStage();
    if (std::exchange(m_hasStage, isLent) == isLent || !stage || (!isLent && FindOtherStarted())) return;
    for (const Ref<TouchReceiver>& receiver : std::exchange(s_quietReceivers, {}))
        if (receiver) receiver->SetEnabled(true);
    if (isLent) s_quietReceivers = EnabledReceivers(*stage);
    if (isLent) ClearPicture();
    for (const Ref<TouchReceiver>& receiver : s_quietReceivers)
        receiver->SetEnabled(false);
    stage->ShowInvisibleCutsceneProp(!isLent);
}

void QZCutscene::ClearPicture() {
    SkillCutsceneEffect::StopActiveEffect();
    MessageAlarmUI::HideAlarm(true);
    for (const Ref<QZActor>& actor : QZActor::Actors(Association<QZActor>::listObject))
        if (IsInPlay(actor) && Hides(actor->Owner())) actor->pictureChanges().End();
    for (const Ref<MBActionBase>& player : engine::Scenes::Find<MBActionBase>())
        if (player && Hides(player->Owner())) player->ClearOverlays(); // an overlay may have a player itself
}

void QZCutscene::ActivateStageLayerEffect(bool active) {
    const Ref<QZStage> stage = QZStage::currentStage();
    const EnvironmentInfo* preset = stage && stage->enviBase() ? stage->enviBase()->applyPresetInfo() : nullptr;
    if (!preset) return;
    if (!active) {
        listStageLayerEffect = LayerEffectMng::Instance().listEffect();
        listStagePrefab.clear();
        for (const GameObjectRef& object : preset->listVisibleObject)
            if (object)
                std::ranges::copy(object->GetComponentsInChildren<PrefabToLEComponent>(Search::WithInactive),
                                  std::back_inserter(listStagePrefab));
    }
    for (const Ref<LEBase>& effect : listStageLayerEffect)
        if (IsInPlay(effect)) effect->Owner().SetActive(active);
    for (const Ref<PrefabToLEComponent>& shown : listStagePrefab)
        if (shown) SundriesFunc::SetActive(shown->objInst(), active && shown->IsActiveAndEnabled());
    if (!active) return;
    listStageLayerEffect.clear();
    listStagePrefab.clear();
}

// The camera

void QZCutscene::InitializeCamera() {
    listCutsceneCamera = Owner().GetComponentsInChildren<engine::Camera>(Search::WithInactive);
    for (const Ref<engine::Camera>& camera : listCutsceneCamera) {
        camera->SetLayerMask(0);
        camera->SetClear(engine::ClearMode::Nothing);
        if (const auto listener = camera->GetComponent<engine::AudioListener>()) listener->SetEnabled(false);
    }
    if (const Ref<GCamera> rig = GCamera::main()) rig->Lend(this);
}

void QZCutscene::UpdateCamera() {
    const auto shooting = std::ranges::find_if(
        listCutsceneCamera, [](const Ref<engine::Camera>& camera) { return camera && camera->IsActiveAndEnabled(); });
    const Ref<GCamera> rig = GCamera::main();
    if (shooting == listCutsceneCamera.end() || !rig) return;
    if (!rig->IsActive<GEmptyCamera>()) rig->Lend(this); // what a script has chosen meanwhile is for afterwards

    const engine::Camera& camera = **shooting;
    rig->Owner().SetPosition(camera.Owner().Position());
    rig->Owner().SetLocalRotation(camera.Owner().Rotation());
    rig->activeCamera()->targetFov = camera.FieldOfView();
    rig->ChangeClipPlanes(this, {camera.NearPlane(), camera.FarPlane()});

    // Clips zoom by the scale of the camera's parent: hundreds of degrees across the short side of a 3:4 picture.
    const float zoom = camera.Owner().Parent() ? camera.Owner().Parent()->LocalScale().x : 1.0f;
    if (std::abs(zoom - 1.0f) <= 0.01f) return;
    const float halfWidth = std::tan(engine::Radians(zoom * 100.0f) * 0.5f);
    rig->activeCamera()->targetFov = engine::Degrees(2.0f * std::atan(halfWidth * 4.0f / 3.0f));
}

void QZCutscene::RestoreCamera() {
    const Ref<GCamera> rig = GCamera::main();
    if (!rig || !rig->cameraBase()) return;
    rig->RestoreClipPlanes(this);
    rig->GiveBack(this, ActiveCameraEffect::MovePosition, 1.0f);
}

// The cast

void QZCutscene::PreCalculateUsingAnimation() {
    if (!m_actionBase || !m_actionBase->isLoaded()) return;
    dicAdditionalAvatarAnimation.clear();
    dicAdditionalActorAnimation.clear();
    dicAdditionalAvatarAction.clear();
    dicAdditionalActorAction.clear();
    const auto add = [](Names& names, const std::string& name) {
        if (!name.empty()) AddNames(names, {name});
    };
    for (const std::shared_ptr<ActionElement>& element : *m_actionBase->listActionElement()) {
        for (const std::shared_ptr<ActionSignal>& signal : element->listSignal) {
            if (const auto* record = signal->As<CutsceneAvatar_PlayAnimationSignal>())
                add(dicAdditionalAvatarAnimation[record->avatarType], record->clipName);
            if (const auto* record = signal->As<CutsceneActor_PlayAnimationSignal>())
                add(dicAdditionalActorAnimation[record->actorType], record->clipName);
            if (const auto* record = signal->As<CutsceneAvatar_PlayActionSignal>())
                add(dicAdditionalAvatarAction[record->avatarType], record->actionName);
            if (const auto* record = signal->As<CutsceneActor_PlayActionSignal>())
                add(dicAdditionalActorAction[record->actorType], record->actionName);
        }
    }
}

void QZCutscene::Caching() {
    PreCalculateUsingAnimation();
    for (const Ref<QZCutsceneAvatar>& slot : Owner().GetComponentsInChildren<QZCutsceneAvatar>(Search::WithInactive))
        if (!dicAvatar.contains(slot->avatarType))
            slot->CreateAvatar(CutsceneSlot::AllocOnly::Yes, dicAdditionalAvatarAnimation[slot->avatarType]);
    for (const Ref<QZCutsceneActor>& slot : Owner().GetComponentsInChildren<QZCutsceneActor>(Search::WithInactive))
        if (!dicActor.contains(slot->actorType))
            slot->CreateActor(CutsceneSlot::AllocOnly::Yes, dicAdditionalActorAnimation[slot->actorType]);
}

engine::Routine QZCutscene::CachingAsync(std::function<void()> resultCallback) {
    PreCalculateUsingAnimation();
    const auto avatars = Owner().GetComponentsInChildren<QZCutsceneAvatar>(Search::WithInactive);
    const auto actors = Owner().GetComponentsInChildren<QZCutsceneActor>(Search::WithInactive);
    for (const Ref<QZCutsceneAvatar>& slot : avatars)
        if (slot && !dicAvatar.contains(slot->avatarType))
            co_await slot->CreateAvatarAsync(CutsceneSlot::AllocOnly::Yes,
                                             dicAdditionalAvatarAnimation[slot->avatarType],
                                             dicAdditionalAvatarAction[slot->avatarType]);
    for (const Ref<QZCutsceneActor>& slot : actors)
        if (slot && !dicActor.contains(slot->actorType))
            co_await slot->CreateActorAsync(CutsceneSlot::AllocOnly::Yes, dicAdditionalActorAnimation[slot->actorType],
                                            dicAdditionalActorAction[slot->actorType]);
    if (resultCallback) resultCallback();
}

void QZCutscene::CreateAvatars() {
    for (const Ref<QZCutsceneAvatar>& slot : Owner().GetComponentsInChildren<QZCutsceneAvatar>(Search::WithInactive)) {
        if (!slot->IsActiveAndEnabled() || dicAvatar.contains(slot->avatarType)) continue;
        slot->CreateAvatar(CutsceneSlot::AllocOnly::No, dicAdditionalAvatarAnimation[slot->avatarType]);
        if (const Ref<QZStage> stage = QZStage::currentStage()) stage->AddDynamicReflectionRenderer(slot->Owner());
        dicAvatar[slot->avatarType] = slot;
    }
}

void QZCutscene::CreateActors() {
    for (const Ref<QZCutsceneActor>& slot : Owner().GetComponentsInChildren<QZCutsceneActor>(Search::WithInactive)) {
        if (!slot->IsActiveAndEnabled() || dicActor.contains(slot->actorType)) continue;
        slot->CreateActor(CutsceneSlot::AllocOnly::No, dicAdditionalActorAnimation[slot->actorType]);
        if (const Ref<QZStage> stage = QZStage::currentStage()) stage->AddDynamicReflectionRenderer(slot->Owner());
        dicActor[slot->actorType] = slot;
    }
}

std::vector<Ref<CutsceneSlot>> QZCutscene::PlacedSlots() const {
    std::vector<Ref<CutsceneSlot>> slots;
    for (const auto& [type, slot] : dicAvatar)
        if (slot) slots.emplace_back(slot);
    for (const auto& [type, slot] : dicActor)
        if (slot) slots.emplace_back(slot);
    return slots;
}

void QZCutscene::ReleaseCaching() {
    for (const Ref<CutsceneSlot>& slot : PlacedSlots())
        if (slot) engine::DestroyNow(GameObjectRef(&slot->Owner()));
    dicAvatar.clear();
    dicActor.clear();
}

Ref<QZCutsceneAvatar> QZCutscene::FindAvatar(CutsceneAvatarType avatarType) const {
    const auto found = dicAvatar.find(avatarType);
    return found != dicAvatar.end() && found->second && found->second->actorBase() ? found->second : nullptr;
}

Ref<QZCutsceneActor> QZCutscene::FindActor(CutsceneActorType actorType) const {
    const auto found = dicActor.find(actorType);
    return found != dicActor.end() && found->second && found->second->actorBase() ? found->second : nullptr;
}

Ref<QZActor> QZCutscene::FindActor(std::string_view actorAvatarTypeString) const {
    Ref<CutsceneSlot> slot;
    if (const auto avatarType = engine::EnumFromText<CutsceneAvatarType>(actorAvatarTypeString))
        slot = FindAvatar(*avatarType);
    else if (const auto actorType = engine::EnumFromText<CutsceneActorType>(actorAvatarTypeString))
        slot = FindActor(*actorType);
    return slot ? slot->actorBase() : nullptr;
}

} // namespace game
