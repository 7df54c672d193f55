#include "screens/battle/SkillCutsceneEffect.h"

#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "tables/rows/DialogRows.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(SkillCutsceneEffect, NEEDED_FIELD(portraitRenderBase), FIELD(skillNameText))

namespace {

/// Empty for a skill without a cut-in.
std::string CutInTemplateOf(std::int32_t cutsceneTableID) {
    const THCutSceneTable* row = Parts::RowOf<THCutSceneTable>(cutsceneTableID);
    return row && !row->basicPreFab.empty() ? SundriesFunc::GetAssetPath(row->basicPreFab, ".prefab") : std::string();
}

Ref<engine::Material> PortraitOf(const THCutSceneTable& row) {
    return SundriesFunc::LoadAsset<engine::Material>(SundriesFunc::GetAssetPath(row.portraitMaterial, ".mat"));
}

} // namespace

SkillCutsceneEffect::EffectRef SkillCutsceneEffect::Create(const Ref<QZActor>& parentActor,
                                                           std::int32_t cutsceneTableID, AllocOnly allocOnly) {
    const std::string path = CutInTemplateOf(cutsceneTableID);
    if (path.empty()) return nullptr;
    return CreateFrom(SundriesFunc::LoadAsset<GameObject>(path), parentActor, cutsceneTableID, allocOnly);
}

engine::RoutineHandle SkillCutsceneEffect::CreateAsync(Ref<QZActor> parentActor, std::int32_t cutsceneTableID,
                                                       AllocOnly allocOnly,
                                                       std::function<void(const EffectRef&)> callback) {
    return engine::AsyncStepExecutor::Start(
        LoadAndCreate(parentActor, cutsceneTableID, allocOnly, std::move(callback)));
}

engine::Routine SkillCutsceneEffect::LoadAndCreate(Ref<QZActor> parentActor, std::int32_t cutsceneTableID,
                                                   AllocOnly allocOnly,
                                                   std::function<void(const EffectRef&)> callback) {
    const Held<QZActor> parent = parentActor;
    EffectRef effect;
    if (const std::string path = CutInTemplateOf(cutsceneTableID); !path.empty()) {
        const auto loaded = co_await LoadAssetAsyncOperation<GameObject>::Start(path);
        effect = CreateFrom(loaded, parent, cutsceneTableID, allocOnly);
    }
    if (callback) callback(effect);
}

SkillCutsceneEffect::EffectRef SkillCutsceneEffect::CreateFrom(const Ref<GameObject>& loaded,
                                                               const Ref<QZActor>& parentActor,
                                                               std::int32_t cutsceneTableID, AllocOnly allocOnly) {
    if (!loaded) return nullptr;
    if (allocOnly == AllocOnly::Yes) {
        ObjectPoolMng::Instance().Allocation(loaded, 1);
        // Reading the portrait takes longer than a frame, so it isn't left to the skill's first use.
        if (const THCutSceneTable* row = Parts::RowOf<THCutSceneTable>(cutsceneTableID)) PortraitOf(*row);
        return nullptr;
    }
    // Nothing would end a banner whose actor has gone while it was loaded.
    if (!IsInPlay(parentActor) || !loaded->GetComponent<SkillCutsceneEffect>()) return nullptr;
    const Ref<GameObject> object = SundriesFunc::Instantiate(loaded);
    if (!object) return nullptr;
    const EffectRef effect = object->GetComponent<SkillCutsceneEffect>();
    effect->Initialize(cutsceneTableID);
    SundriesFunc::ChangeLayer(object, "Effect_UI");
    object->SetParent(UI::Manager::transformOfCanvas(), engine::KeepPlace::Local);
    parentActor->actionBase()->AddGameObjectMaintenance(
        object, {.maintenanceIndex = -1, .maintenanceDestroyImmediate = false, .affectedParentPlaybackSpeed = true});
    s_activedEffect = effect;
    return effect;
}

void SkillCutsceneEffect::Initialize(std::int32_t cutsceneTableID) {
    const THCutSceneTable* row = Parts::RowOf<THCutSceneTable>(cutsceneTableID);
    if (!row) return;
    portraitRenderBase->SetSharedMaterial(PortraitOf(*row));
    if (skillNameText && skillNameText->TextId() != row->name) skillNameText->SetTextByTableID(std::string(row->name));
}

void SkillCutsceneEffect::StopActiveEffect() {
    if (s_activedEffect && s_activedEffect->Owner().IsActive()) SundriesFunc::Destroy(&s_activedEffect->Owner());
}

} // namespace game
