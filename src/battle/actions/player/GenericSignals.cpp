/*
 * Carries out the generic signals of an action: spawns objects, plays sounds, switches parts,
 * fades materials, runs layer effects, vibrates or destroys the owner. OnSignal acts for a signal
 * whose range the action has reached, and OnOutRangeSignal reverses part switches and ends layer
 * effects when the range is left. Alphas and part states are noted before their first change, and
 * RestoreOwnLooks puts them back. A running effect is known by the id kept in its signal.
 */
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/rig/GCamera.h"
#include "core/config/Config.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/objects/Clock.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"

namespace game {

using engine::Ref;

namespace {

/// Keeps what the thing had before its first change.
template <class Thing, class Value>
void NoteOwn(std::vector<std::pair<Ref<Thing>, Value>>& own, const Ref<Thing>& thing, Value value) {
    // A thing may be changed again and again; from alpha 1 to 0.5 to 0.2, the note stays 1.
    if (std::ranges::find(own, thing, &std::pair<Ref<Thing>, Value>::first) == own.end())
        own.emplace_back(thing, value);
}

/// Null for a signal that is no layer effect.
int32_t* LayerEffectIdOf(const ActionSignal& signal) {
    // Points into the signal itself, so callers can both test the kind and write the id.
    if (auto* fade = signal.As<LayerEffect_FadeSignal>()) return &fade->effectUniqueID;
    if (auto* burn = signal.As<LayerEffect_BurnSignal>()) return &burn->effectUniqueID;
    if (auto* image = signal.As<LayerEffect_ImageSignal>()) return &image->effectUniqueID;
    return nullptr;
}

int32_t CreateLayerEffect(const ActionSignal& signal, float duration, const Ref<MBActionBase>& player) {
    LayerEffectMng& effects = LayerEffectMng::Instance();
    if (const auto* fade = signal.As<LayerEffect_FadeSignal>())
        return effects.Create<LEFadeInOut>(fade->layerType)->Initialize(duration, fade->color, fade->peakCurve, player);
    if (const auto* burn = signal.As<LayerEffect_BurnSignal>())
        return effects.Create<LEBurnDissolve>(burn->layerType)
            ->Initialize(duration, burn->burnColor, burn->lineWidth, burn->peakCurve, burn->mainTexture,
                         burn->noiseTexture, player);
    // Neither fade nor burn, so it has to be an image: call this just for signals that
    // LayerEffectIdOf knows.
    const auto* image = signal.As<LayerEffect_ImageSignal>();
    return effects.Create<LEImage>(image->layerType)
        ->Initialize(image->blendType, duration, image->mainTexture, image->color, image->peakCurve, duration,
                     image->aspectRatio, player);
}

} // namespace

void MBActionBase::OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                            bool firstEnterSignal) {
    if (const auto* object = signal.As<GameObjectSignal>()) {
        CreateGameObjectInternal(object->prefabObject,
                                 {.canDuplicate = object->canDuplicate,
                                  .maintenanceIndex = signalArrayIndex,
                                  .maintenanceAction = object->maintenanceAction,
                                  .offset = object->offset,
                                  .rot = object->rotate,
                                  .scale = object->scale,
                                  .parentBone = object->parentBone,
                                  .maintenanceDestroyImmediate = object->maintenanceDestroyImmediate});
    } else if (auto* sound = signal.As<SoundSignal>()) {
        PlaySoundInternal(*sound, signalArrayIndex, sound->maintenanceAction);
    } else if (signal.As<DestroySignal>()) {
        if (!Owner().IsActive()) return;
        // Comes before the destruction, so that open ranges still get their exit while the owner
        // is there.
        FlushOutRangeCurrentAction();
        SundriesFunc::Destroy(GameObjectRef(&Owner()));
    } else if (const auto* children = signal.As<ActiveChildObjectSignal>()) {
        if (firstEnterSignal) SetPartsActive(*children, children->active);
    } else if (const auto* blend = signal.As<AlphaBlendSignal>()) {
        // The curve runs over the signal's share of time: from 2.0 to 4.0, time 2.5 gives 0.25. A
        // signal without length takes the curve's value at 1.
        const double length = signalEndTime - signalStartTime;
        SetAlpha(blend->alphaCurve.Evaluate(length > 0.0 ? static_cast<float>((GetTime() - signalStartTime) / length)
                                                         : 1.0f));
    } else if (LayerEffectIdOf(signal)) {
        if (firstEnterSignal) StartLayerEffect(signal, signalEndTime);
    } else if (const auto* overlay = signal.As<GameObjectToLayerEffectSignal>()) {
        SpawnOnEffectLayer(*overlay, signalArrayIndex);
    } else if (signal.As<VibrateSignal>()) {
        if (!Config::isEditor()) Plugins::utility().CallVibrate();
    }
}

// Parts get the opposite of the signal's switch, not the state they had before. The effect's id is
// zeroed as it is handed over, so a second exit destroys nothing.
void MBActionBase::OnOutRangeSignal(ActionSignal& signal, int) {
    if (const auto* children = signal.As<ActiveChildObjectSignal>())
        SetPartsActive(*children, !children->active);
    else if (int32_t* effectUniqueID = LayerEffectIdOf(signal); effectUniqueID && *effectUniqueID != 0)
        LayerEffectMng::Instance().DestroyByUniqueID(std::exchange(*effectUniqueID, 0));
}

void MBActionBase::SetAlpha(float alpha) {
    for (const Ref<engine::Renderer>& renderer : listRenderer()) {
        const Ref<engine::Material> material = renderer ? renderer->OwnMaterial() : nullptr;
        if (!material) continue;
        engine::Color color = material->MainColor();
        NoteOwn(m_ownAlphas, material, color.a);
        color.a = alpha;
        material->SetMainColor(color);
    }
}

void MBActionBase::SetPartsActive(const ActiveChildObjectSignal& record, bool active) {
    for (const std::string& name : Counted(record.objectName, record.objectCount)) {
        const GameObjectRef part = SundriesFunc::FindChildObject(&Owner(), name);
        if (!part) continue;
        // The owner's own state isn't noted, so RestoreOwnLooks doesn't switch the owner itself.
        if (part.Get() != &Owner()) NoteOwn(m_ownParts, part, part->IsActiveSelf());
        part->SetActive(active);
    }
}

void MBActionBase::RestoreOwnLooks() {
    // Taking the list out leaves an empty one, so the next change notes fresh values.
    for (const auto& [material, alpha] : std::exchange(m_ownAlphas, {})) {
        if (!material) continue;
        engine::Color color = material->MainColor();
        color.a = alpha;
        material->SetMainColor(color);
    }
    // A part that is gone or now hangs under another object is left alone.
    for (const auto& [part, active] : std::exchange(m_ownParts, {}))
        if (part && part->IsDescendantOf(Owner())) part->SetActive(active);
}

void MBActionBase::StartLayerEffect(const ActionSignal& signal, double signalEndTime) {
    const Ref<GCamera> camera = GCamera::main();
    int32_t& effectUniqueID = *LayerEffectIdOf(signal);
    // An effect that ended by its own time has left its id here.
    const bool isRunning = effectUniqueID != 0 && LayerEffectMng::Instance().FindEffect(effectUniqueID);
    // An effect that still runs is left as it is, so being asked again doesn't stack a second one.
    if (isRunning || !camera || !camera->IsActive() || !camera->activeCamera() || QZCutscene::Hides(Owner())) return;

    constexpr float OneFrameMore = 0.033f;
    const std::shared_ptr<ActionElement> action = GetElement(m_currentUpdateActionName);
    // Endless when the range spans the whole of an action that returns into itself, such as frames
    // 0 to 60 of 60. PassEnd fires no exit on such a return, so an effect of finite length would
    // run out while the action loops on.
    const bool isEndless =
        action && signal.startFrame == 0 && signal.endFrame >= action->length && action->nextActionName == action->name;
    // With the end at 5.0 and now 4.5 the effect lasts 0.533 seconds, a little past the range.
    const float duration =
        isEndless ? std::numeric_limits<float>::max() : static_cast<float>(signalEndTime - GetTime()) + OneFrameMore;
    effectUniqueID = CreateLayerEffect(signal, duration, this);
}

void MBActionBase::SpawnOnEffectLayer(const GameObjectToLayerEffectSignal& record, int signalArrayIndex) {
    const Ref<engine::Camera> camera = GCamera::main() ? GCamera::main()->cameraBase() : nullptr;
    if (!camera || QZCutscene::Hides(Owner())) return;
    // Offset and rotation are left out here, because they are set below in the camera's space.
    const GameObjectRef go =
        CreateGameObjectInternal(record.prefabObject, {.canDuplicate = record.canDuplicate,
                                                       .maintenanceIndex = signalArrayIndex,
                                                       .maintenanceAction = record.maintenanceAction,
                                                       .scale = record.scale});
    if (!go) return;
    const auto layer = record.applyCustomLayer ? record.layerType : LayerEffectMng::Instance().currentTopLayer();
    go->SetLayerOfTree(LayerEffectMng::RenderLayerOf(layer));

    // The record's x and y run from -1 to 1 across the picture.
    const float distance = LayerEffectMng::layerEffectCameraNearDistance;
    // Half the picture's height at that depth: with a depth of 1 and a field of view of 60 degrees
    // it is 0.577; at aspect 1.78 half the width is 1.03.
    const float halfHeight = (camera->NearPlane() + distance) * std::tan(engine::Radians(camera->FieldOfView() / 2.0f));
    // Parenting comes first, so that the local position below is measured along the camera's axes.
    go->SetParent(&camera->Owner());
    go->SetPosition(camera->Owner().Position() + camera->Owner().Forward() * distance);
    // Offset z is added unscaled; x 0.5 with a half width of 1.03 adds about 0.51 to the local x.
    go->SetLocalPosition(go->LocalPosition() +
                         engine::Scale(record.offset, {halfHeight * camera->Aspect(), halfHeight, 1.0f}));
    go->SetLocalEulerAngles(record.rotate);
}

} // namespace game
