#include "battle/hits/QZStageProp.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/stage/QZStage.h"
#include "battle/stage/QuadtreeObject.h"
#include "core/scene/SceneObjects.h"
#include "core/util/MathEx.h"
#include "effects/materials/MaterialChanger.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Layers.h"

namespace game {

CLASS_TABLE(QZStageProp)
CLASS_TABLE(QZStagePropParts, FIELD(actionPath), FIELD(initObjectPath), FIELD(dieCount), FIELD(size))

void QZStageProp::OnCreate() {
    ComponentEx::OnCreate();
    actionBase = GetComponent<MBActionBase>();
    quadBase = GetComponent<QuadtreeObject>();
    hitBase = GetComponent<MBHitableObject>();
    materialChangerBase = GetComponent<MaterialChanger>();
    if (!actionBase) return;
    if (const engine::Ref<MBAniBase> animation = actionBase->aniBase()) animation->animationDefaultLoop = false;
    actionBase->destroyGameObjectImmediate = true;
}

void QZStageProp::OnEnable() {
    if (quadBase) quadBase->RegisterRepresentationClass<QZStageProp>();
}

void QZStageProp::OnDisable() {
    if (quadBase) quadBase->UnregisterRepresentationClass<QZStageProp>();
}

void QZStageProp::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    if (const engine::Ref<QZStage> stage = QZStage::currentStage(); stage && quadBase)
        stage->AddObjectToQuadtree(quadBase);
    if (!actionBase) return;
    actionBase->InsertSignalReceiver(MBActionBase::OnSignalFunc::To<&QZStageProp::OnSignal>(this),
                                     MBActionBase::Insert::Replace);
    actionBase->InsertOutRangeSignalReceiver(
        MBActionBase::OnOutRangeSignalFunc::To<&QZStageProp::OnOutRangeSignal>(this));
}

void QZStageProp::OnDestroy() {
    if (actionBase) {
        if (!actionBase->GetCurrentAction().empty()) actionBase->StopAction();
        actionBase->RemoveSignalReceiver(MBActionBase::OnSignalFunc::To<&QZStageProp::OnSignal>(this));
        actionBase->RemoveOutRangeSignalReceiver(
            MBActionBase::OnOutRangeSignalFunc::To<&QZStageProp::OnOutRangeSignal>(this));
    }
    m_transparentLayerUse.GiveBack();
    if (const engine::Ref<QZStage> stage = QZStage::currentStage(); stage && quadBase)
        stage->RemoveObjectToQuadtree(quadBase);
    ComponentEx::OnDestroy();
}

bool QZStageProp::Initialize(std::int32_t ownTeam, std::int32_t dieCnt, float size) {
    PreCalculateSignals();
    maxDieCount = dieCount = dieCnt;
    team = ownTeam;
    SetActionQueue("Idle", 0, QZActor::DefaultBlendFrames, 0.0f);
    if (hitBase) hitBase->listHitInfo = {{.radius = size}};
    return true;
}

void QZStageProp::LoadAction(const std::string& path) {
    if (actionBase) actionBase->LoadAction(path);
}

bool QZStageProp::LoadPropModel(const std::string& path) {
    baseObject = SundriesFunc::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>(path), UsePool::No);
    if (!baseObject) return true;
    baseObject->SetParent(&Owner(), engine::KeepPlace::Local);
    if (actionBase && actionBase->aniBase()) actionBase->aniBase()->RefreshInfo();
    if (materialChangerBase) materialChangerBase->Initialize(*baseObject);
    return true;
}

// Hits

bool QZStageProp::CanHitable(const engine::Ref<MBHitableObject>& attacker, HitTargetFilter applyTargetFilter,
                             bool ignoreHitableState) const {
    if (!attacker) return false;
    if (const engine::Ref<QZActor> actor = MBHitableObject::ActorOf(attacker)) {
        using enum HitTargetFilter;
        const bool isAlly = actor->stateBase()->team == team;
        const bool wantsAlly = applyTargetFilter == Alliance || applyTargetFilter == AllianceWithMyself;
        if (applyTargetFilter == Myself || (applyTargetFilter == Enemy && isAlly) || (wantsAlly && !isAlly))
            return false;
    }
    return !IsDie() && hitable;
}

void QZStageProp::OnDamage(HitResult& hitResult) {
    dieCount = engine::Clamp(dieCount - 1, 0, maxDieCount);
    lastHitDir = -hitResult.attackDir;
    SetActionQueue(IsDie() ? "Die" : "Hit", 0, QZActor::DefaultBlendFrames, 0.0f);
}

// Actions

void QZStageProp::SetActionQueue(const std::string& actionName, int loopCount, float blendFrame, float startFrame) {
    if (!actionBase) return;
    actionBase->SetActionQueue(actionName, loopCount, blendFrame, startFrame);
    RefreshPreCalculateActionState(actionName);
}

bool QZStageProp::IsState(ActionState state) const {
    return HasAny(actionState, state);
}

void QZStageProp::LookDir(const engine::Vector3& dir) {
    Owner().SetForward(MathEx::IgnoreYAxis(dir));
}

void QZStageProp::PreCalculateSignals() {
    if (!actionBase || !actionBase->isLoaded()) return;
    dicPreCalculateActionState.clear();
    for (const std::shared_ptr<ActionElement>& element : *actionBase->listActionElement())
        if (auto state = StateSignal::FirstOf(*element))
            dicPreCalculateActionState.emplace(element->name, std::move(state));
}

void QZStageProp::RefreshPreCalculateActionState(const std::string& actionName) {
    const auto found = dicPreCalculateActionState.find(actionName);
    if (found != dicPreCalculateActionState.end()) TakeState(*found->second);
}

void QZStageProp::TakeState(const StateSignal& record) {
    actionState = AllOf(Counted(record.state, record.stateCount));
    hitable = record.hitable;
}

// Signals

void QZStageProp::OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                           bool firstEnterSignal) {
    if (const auto* state = signal.As<StateSignal>()) {
        TakeState(*state);
    } else if (const auto* look = signal.As<LockLookSignal>()) {
        if (firstEnterSignal && look->enable) LookDir(lastHitDir);
    } else if (const auto* fade = signal.As<Object_TransparentEffectSignal>()) {
        // Started at every firing, the fade would never get past its beginning.
        if (firstEnterSignal) Fade(signal, *fade, signalEndTime - signalStartTime);
    } else {
        actionBase->OnSignal(signal, signalStartTime, signalEndTime, signalArrayIndex, firstEnterSignal);
    }
}

void QZStageProp::Fade(const ActionSignal& signal, const Object_TransparentEffectSignal& record, double seconds) {
    const std::shared_ptr<ActionElement> action = actionBase->GetCurrentActionElement();
    const bool loops =
        action && signal.startFrame == 0 && signal.endFrame == action->length && action->nextActionName == action->name;
    if (materialChangerBase) {
        materialChangerBase->AddMaterialEffect(
            signal.signalName, MaterialLayer::Body,
            engine::Shader::Find("Hidden/Extern/Background/BG_UnlitAndFade (Lightmap + Ambient)"));
        materialChangerBase->AddMaterialEffect(signal.signalName, MaterialLayer::Outline,
                                               engine::Shader::Find("Extern/Toon/Toony-OutlineAlphaOnly"));
        materialChangerBase->ApplyAllMaterialEffect(
            signal.signalName, static_cast<float>(seconds) + engine::Clock::Delta(), record.fadeCurve, loops);
    }
    SundriesFunc::ChangeLayer(&Owner(), "Terrain_Transparent");
    m_transparentLayerUse.Take(engine::Layers::Find("Terrain_Transparent"));
}

void QZStageProp::OnOutRangeSignal(ActionSignal& signal, int signalArrayIndex) {
    if (!signal.As<Object_TransparentEffectSignal>()) return;
    if (materialChangerBase) materialChangerBase->RevertAllMaterialEffect();
    SundriesFunc::ChangeLayer(&Owner(), "Terrain");
    m_transparentLayerUse.GiveBack();
}

// Building one in a stage

void QZStagePropParts::OnCreate() {
    ComponentEx::OnCreate();
    if (Prop || !GenerateParts()) return;
    MakeBaseObject(initObjectPath);
    Prop->Initialize(QZActor::localPlayerTeam + 1, dieCount, size);
    Prop->LoadAction(actionPath);
    // What was queued before the file was there starts nothing, and without a state the prop could never be hit.
    Prop->SetActionQueue("Idle", 0, QZActor::DefaultBlendFrames, 0.0f);
}

bool QZStagePropParts::GenerateParts() {
    constexpr int DontSave = 52;
    Parts = engine::GameObject::Make("Parts", &Owner());
    Parts->SetHideFlags(DontSave);
    Parts->AddComponent<QuadtreeObject>();
    const engine::Ref<MBHitableObject> hit = Parts->AddComponent<MBHitableObject>();
    Parts->AddComponent<MBAniBase>();
    Parts->AddComponent<MBActionBase>();
    Parts->AddComponent<MaterialChanger>();
    Prop = Parts->AddComponent<QZStageProp>(); // last, so that it finds the others
    hit->representationClass = Prop;
    return static_cast<bool>(Prop);
}

void QZStagePropParts::GenerateParts(const std::string& path) {
    if (path.empty()) return;
    Parts = SundriesFunc::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>(path), UsePool::No);
    if (!Parts) return;
    Parts->SetParent(&Owner(), engine::KeepPlace::Local);
    Prop = Parts->GetComponent<QZStageProp>();
}

void QZStagePropParts::MakeBaseObject(const std::string& path) {
    if (path.empty()) return;
    Prop->LoadPropModel(path);
    BaseObject = Prop->baseObject;
}

} // namespace game
