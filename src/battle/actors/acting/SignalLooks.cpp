// The signals of an actor that are seen and heard.

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/acting/ActorSignals.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/stage/QZStage.h"
#include "battle/stage/StageAttributeEffectControl.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/rig/GCamera.h"
#include "camera/rig/GUseSkillFrontAngleCamera.h"
#include "core/scene/SceneObjects.h"
#include "core/sound/SoundMng.h"
#include "core/util/LooksRandom.h"
#include "effects/materials/MaterialChanger.h"
#include "effects/shadows/ActorShadowControl.h"
#include "engine/draw/assets/Shader.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Layers.h"
#include "screens/battle/AbilityAlarmHUD.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/framework/widgets/FollowWorld.h"

namespace game {

using engine::Ref;

namespace {

/// A material effect outlasts its signal by a frame, so that no gap shows before the next.
constexpr float EffectOverlap = 0.033f;

struct EffectShader {
    std::string_view kind;
    MaterialLayer layer;
    std::string_view shader;
};

constexpr EffectShader EffectShaders[] = {
    {"Object_OutlineEffect", MaterialLayer::Post, "Extern/Toon/Toony-Outline_EffectOnly"},
    {"Object_DistortEffect", MaterialLayer::Post, "Extern/Toon/Toony-EntryEffectOnly"},
    {"Object_TransparentEffect", MaterialLayer::Body, "Extern/Toon/Toony-BodyAlphaOnly"},
    {"Object_TransparentEffect", MaterialLayer::Outline, "Extern/Toon/Toony-OutlineAlphaOnly"},
    {"Object_DiffuseEffect", MaterialLayer::Body, "Extern/Toon/Toony-BodyOnly"},
};

/// The playing view of the template's class, or else the stack itself.
Ref<engine::GameObject> InGameParent(const Ref<engine::GameObject>& viewTemplate) {
    const Ref<ViewControllerStack> stack = UI::Manager::inGame();
    if (!stack) return nullptr;
    const Ref<ViewController> wanted = viewTemplate ? viewTemplate->GetComponent<ViewController>() : nullptr;
    const auto view = wanted ? stack->GetPlaying(wanted->GetClass()) : nullptr;
    return view ? &view->Owner() : &stack->Owner();
}

} // namespace

// Objects and sounds

void ActorSignals::Object() {
    const GameObjectSignal& object = record<GameObjectSignal>();
    if (!object.prefabObject) return;
    m_generic = Generic::Skip;
    if (IsUnseen()) return;
    m_player.CreateGameObjectInternal(object.prefabObject,
                                      {.canDuplicate = object.canDuplicate,
                                       .maintenanceIndex = m_firing.signalArrayIndex,
                                       .maintenanceAction = object.maintenanceAction,
                                       .offset = object.offset,
                                       .rot = object.rotate,
                                       .scale = object.scale,
                                       .parentBone = object.parentBone,
                                       .scaleFactor = m_actor.stateBase()->scaleFactor,
                                       .maintenanceDestroyImmediate = object.maintenanceDestroyImmediate});
}

void ActorSignals::ObjectToUI() {
    const GameObjectToUISignal& object = record<GameObjectToUISignal>();
    if (!object.prefabObject || IsUnseen()) return;
    const auto made =
        m_player.CreateGameObjectInternal(object.prefabObject, {.canDuplicate = true,
                                                                .maintenanceIndex = m_firing.signalArrayIndex,
                                                                .maintenanceAction = object.maintenanceAction,
                                                                .affectedParentPlaybackSpeed = false});
    if (!made) return;
    SundriesFunc::ChangeLayer(made, "Effect_UI");
    if (const auto parent = InGameParent(object.parentUIPrefab)) made->SetParent(parent, engine::KeepPlace::Local);
    made->SetLocalRotation({});

    Ref<MUFollowWorldTransform> follow = made->GetComponent<MUFollowWorldTransform>();
    if (!follow) follow = made->AddComponent<MUFollowWorldTransform>();
    const auto bone = object.parentBone.empty() ? nullptr : m_actor.aniBase()->GetBoneTransform(object.parentBone);
    follow->SetAttachTransform(bone ? bone : Ref<engine::GameObject>(&m_actor.Owner()));
    follow->SetPivotOffset(object.offset);
}

void ActorSignals::Sound() {
    if (IsUnseen()) m_generic = Generic::Skip;
}

void ActorSignals::AttributeEvent() {
    const Ref<QZStage> stage = QZStage::currentStage();
    if (!stage || m_actor.usingType() == UsingType::UI) return;
    const AttributeEventSignal& event = record<AttributeEventSignal>();
    const MAState& state = *m_actor.stateBase();
    const AttributeEffectInfo answer =
        stage->OriginateAttributeEvent(m_actor.Owner(), state.unitAttributeType, event.eventType);

    if (answer.soundLoaded) {
        const float volume = LooksRandom().Range(event.volumeRangeMin, event.volumeRangeMax);
        const float pitch = LooksRandom().Range(event.pitchRangeMin, event.pitchRangeMax);
        SoundMng::Instance().PlaySound(answer.soundLoaded, volume, pitch);
    }
    if (!answer.effectLoaded) return;
    // One for each action and kind of event, clear of the places of signals.
    const int maintenanceIndex = static_cast<int>(event.eventType) + 100 * m_player.GetCurrentActionIndex() + 10000;
    m_player.CreateGameObjectInternal(answer.effectLoaded, {.canDuplicate = event.canDuplicate,
                                                            .maintenanceIndex = maintenanceIndex,
                                                            .maintenanceAction = event.maintenanceAction,
                                                            .offset = event.offset,
                                                            .scale = event.scale,
                                                            .parentBone = event.parentBone,
                                                            .scaleFactor = state.scaleFactor});
}

void ActorSignals::AbilityAlarm() {
    const AbilityAlarmSignal& alarm = record<AbilityAlarmSignal>();
    AbilityAlarmHUD::CreateAbilityAlarm(static_cast<std::int32_t>(alarm.aniType), &m_actor, alarm.stringID,
                                        alarm.topColor, alarm.bottomColor);
}

// Material effects

void ActorSignals::AddMaterialEffects(const QZActor& actor, const ActionSignal& signal) {
    for (const EffectShader& effect : EffectShaders)
        if (effect.kind == signal.signalName && actor.materialChangerBase())
            actor.materialChangerBase()->AddMaterialEffect(effect.kind, effect.layer,
                                                           engine::Shader::Find(effect.shader));
}

void ActorSignals::NumberMaterialEffect(ActionSignal& signal) {
    // One count for all actors: they share their files' records, and borrow actions that others have prepared.
    static std::int32_t effectUniqueCount = 0;
    const auto number = [](auto* effect) {
        if (effect) effect->effectUniqueID = effectUniqueCount++;
    };
    number(signal.As<Object_OutlineEffectSignal>());
    number(signal.As<Object_DistortEffectSignal>());
    number(signal.As<Object_TransparentEffectSignal>());
    number(signal.As<Object_DiffuseEffectSignal>());
}

template <class Record>
bool ActorSignals::MayStartEffect(const Record& effect) const {
    return effect.objectEffectOrder >= m_changes.currentObjectEffectOrder &&
           effect.effectUniqueID != m_changes.currentObjectEffectUniqueID;
}

template <class Record>
void ActorSignals::NoteEffect(const Record& effect) {
    m_changes.currentObjectEffectUniqueID = effect.effectUniqueID;
    m_changes.currentObjectEffectOrder = effect.objectEffectOrder;
    m_changes.currentObjectEffectActionName = m_player.currentUpdateActionName();
}

bool ActorSignals::SpansMixedAction() const {
    const auto action = m_player.GetElement(m_player.currentUpdateActionName());
    return action && m_player.isMixedProcessSignal() && m_signal.startFrame == 0 && m_signal.endFrame == action->length;
}

bool ActorSignals::IsActionLooping() const {
    const auto action = m_player.GetElement(m_player.currentUpdateActionName());
    return action && action->nextActionName == action->name;
}

void ActorSignals::OutlineEffect() {
    const auto& outline = record<Object_OutlineEffectSignal>();
    if (!MayStartEffect(outline)) return;
    const auto* effect = m_actor.materialChangerBase()->ApplyMaterialEffect(
        m_signal.signalName, RemainingTime() + EffectOverlap, outline.fadeCurve, SpansMixedAction());
    if (!effect) return;
    effect->SetTexture("_ShineTex", outline.texture);
    effect->SetColor("_OutlineColor", outline.color);
    effect->SetFloat("_OutlineWidth", outline.outlineWidth);
    effect->SetFloat("_USpeed", outline.uScrollSpeed);
    effect->SetFloat("_VSpeed", outline.vScrollSpeed);
    NoteEffect(outline);
}

void ActorSignals::DistortEffect() {
    const auto& distort = record<Object_DistortEffectSignal>();
    if (!MayStartEffect(distort)) return;
    const auto* effect = m_actor.materialChangerBase()->ApplyMaterialEffect(
        m_signal.signalName, Length() + EffectOverlap, distort.fadeCurve, SpansMixedAction());
    if (!effect) return;
    effect->SetTexture("_NoiseTex", distort.noiseTexture);
    effect->SetTexture("_EffectTex", distort.effectTexture);
    effect->SetColor("_TintColorIn", distort.insideColor);
    effect->SetColor("_TintColorOut", distort.outsideColor);
    effect->SetFloat("_RimRange", distort.rimRange);
    effect->SetFloat("_DistortSpeed", distort.distortSpeed);
    effect->SetFloat("_DistortX", distort.uStrength);
    effect->SetFloat("_DistortY", distort.vStrength);
    effect->SetFloat("_TileScaleU", distort.uTileScale);
    effect->SetFloat("_TileScaleV", distort.vTileScale);
    NoteEffect(distort);
}

void ActorSignals::TransparentEffect() {
    const auto& transparent = record<Object_TransparentEffectSignal>();
    if (!MayStartEffect(transparent)) return;
    m_actor.materialChangerBase()->ApplyAllMaterialEffect(m_signal.signalName, Length() + engine::Clock::Delta(),
                                                          transparent.fadeCurve,
                                                          SpansMixedAction() && IsActionLooping());
    NoteEffect(transparent);
}

void ActorSignals::DiffuseEffect() {
    const auto& diffuse = record<Object_DiffuseEffectSignal>();
    if (!MayStartEffect(diffuse)) return;
    auto* effect = m_actor.materialChangerBase()->ApplyMaterialEffect(
        m_signal.signalName, Length() + EffectOverlap, diffuse.fadeCurve, SpansMixedAction() && IsActionLooping());
    if (!effect) return;
    effect->diffuseColor = diffuse.color;
    NoteEffect(diffuse);
}

void ActorSignals::RevertEffects() {
    m_actor.materialChangerBase()->RevertAllMaterialEffect();
    m_changes.currentObjectEffectOrder = 0;
    m_changes.currentObjectEffectUniqueID = -1;
}

// Face, shadow and layers

void ActorSignals::Face() {
    if (m_actor.faceControlBase()) m_actor.faceControlBase()->SetFace(record<FaceControlSignal>().faceName);
}

void ActorSignals::RestoreFace() {
    if (m_actor.faceControlBase() && record<FaceControlSignal>().setIdleOnEnd) m_actor.faceControlBase()->SetFaceIdle();
}

void ActorSignals::HideShadow() {
    if (m_actor.shadowBase()) m_actor.shadowBase()->SetRootAlpha(0.0f);
}

void ActorSignals::ShowShadow() {
    if (m_actor.shadowBase()) m_actor.shadowBase()->SetRootAlpha(1.0f);
}

void ActorSignals::Exclusive() {
    if (m_actor.Owner().Layer() == engine::Layers::Find("Actor") && !IsBehindCutscene())
        m_changes.exclusiveLayer.Begin(&m_actor.Owner(), engine::Layers::Find("Actor_Exclusive"));
}

void ActorSignals::EndExclusive() {
    m_changes.exclusiveLayer.End();
}

void ActorSignals::ChangeLayer() {
    const int layer = engine::Layers::Find(record<ChangeLayerSignal>().layer);
    if (layer != -1 && layer != m_actor.Owner().Layer())
        m_changes.changeLayerOrigin[&m_signal].Begin(&m_actor.Owner(), layer);
}

void ActorSignals::RestoreLayer() {
    m_changes.changeLayerOrigin[&m_signal].End();
    m_changes.changeLayerOrigin.erase(&m_signal);
}

// Cameras

void ActorSignals::LookCamera() {
    const Ref<GCamera> camera = GCamera::main();
    if (!camera || !camera->IsActive() || !camera->activeCamera()) return;
    const LookCameraSignal& look = record<LookCameraSignal>();
    m_actor.movementBase()->ResetLook();
    const engine::Vector3 way = camera->Owner().Position() - m_actor.Owner().Position();
    m_actor.Owner().SetForward(
        {look.ignoreXAxis ? 0.0f : way.x, look.ignoreYAxis ? 0.0f : way.y, look.ignoreZAxis ? 0.0f : way.z});
}

bool ActorSignals::IsBehindCutscene() const {
    // A unit goes on with its action when a cutscene borrows it. What that action had begun to do to the picture must
    // not begin again.
    const bool isFromBefore = m_actor.usingType() == UsingType::Cutscene && !m_firing.isFirst;
    return isFromBefore || QZCutscene::Hides(m_actor.Owner());
}

void ActorSignals::BlackOut() {
    const Ref<GCamera> camera = GCamera::main();
    if (!camera || camera->IsLent()) return;
    const auto& shot = record<CameraEffect_BlackOutSignal>();
    if (const auto closeUp = camera->SetActive<GUseSkillFrontAngleCamera>())
        closeUp->Initialize(&m_actor, &m_player, RemainingTime(),
                            {shot.yawAngleMin, shot.pitchAngleMin, shot.distanceMin, shot.heightMin},
                            {shot.yawAngleMax, shot.pitchAngleMax, shot.distanceMax, shot.heightMax});
}

void ActorSignals::Quake() {
    if (!IsBehindCutscene()) m_changes.Quake(record<CameraEffect_QuakeSignal>(), RemainingTime(), &m_player);
}

void ActorSignals::EndQuake() {
    m_changes.EndQuake();
}

void ActorSignals::MotionBlur() {
    if (!IsBehindCutscene()) m_changes.MotionBlur(record<CameraEffect_MotionBlurSignal>(), RemainingTime(), &m_player);
}

void ActorSignals::EndMotionBlur() {
    m_changes.EndMotionBlur();
}

void ActorSignals::Zoom() {
    if (m_actor.IsLocalActor() && !IsBehindCutscene())
        m_changes.Zoom(record<CameraEffect_ZoomSignal>(), RemainingTime(), &m_player);
}

void ActorSignals::DeactiveCamera() {
    const Ref<QZStage> stage = QZStage::currentStage();
    if (!stage || IsBehindCutscene()) return;
    const auto& cameras = record<DeactiveCameraSignal>();
    for (const CameraIndex index : Counted(cameras.cameraIndex, cameras.indexCount)) {
        stage->SetActiveCamera(index, false);
        m_changes.modifyDeactiveCamera.insert(index);
    }
}

void ActorSignals::ReactivateCamera() {
    const auto& cameras = record<DeactiveCameraSignal>();
    for (const CameraIndex index : Counted(cameras.cameraIndex, cameras.indexCount))
        m_changes.ReactivateCamera(index);
}

// Time

void ActorSignals::TimeControl() {
    using Type = TimeControlSignal::controlTypeEnum;
    if (!m_actor.IsLocalActor() || m_changes.timeControlUniqueID != -1) return;
    const TimeControlSignal& control = record<TimeControlSignal>();

    if (control.controlType == Type::OnlyMe) {
        m_actor.SetFPS(control.speed * ActionFramesPerSecond);
    } else if (control.controlType == Type::All || control.controlType == Type::ExceptMe) {
        const Ref<GameTimerTF> timer = GameTimerTF::Instance();
        // A peer's time can't be slowed, and a cutscene's isn't the fight's to slow.
        if (!timer || m_actor.IsRule(BattleRuleType::PvP) || IsBehindCutscene()) return;
        const auto keepPace = [actor = Ref<QZActor>(&m_actor)](std::int32_t order, float scale) {
            if (!IsInPlay(actor)) return;
            actor->SetFPS(order == 0 && scale > 0.0f ? ActionFramesPerSecond / scale : ActionFramesPerSecond);
        };
        m_changes.timeControlUniqueID = timer->ChangeTimeScale(
            TimerType::Stage, control.speed, IsActionLooping() ? std::numeric_limits<float>::max() : RemainingTime(), 0,
            control.controlType == Type::ExceptMe ? GameTimerTF::ModifyScaleAction(keepPace) : nullptr);
    }
    m_actor.modifyTimeControl = true;
}

void ActorSignals::EndTimeControl() {
    m_changes.EndTimeControl();
}

} // namespace game
