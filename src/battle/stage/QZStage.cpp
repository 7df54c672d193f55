/*
 * Makes a stage from its table rows and serves as the point through which its ground, effects,
 * music, mirrors and actors' pushes are reached. Creation copies the template, loads its triggers
 * and then initializes the stage, either at once or as a routine that waits for each asset.
 * OnCreate gathers the components and must have run before either form of Initialize, which relies
 * on them. Several components are optional, and the methods that use those do less or return a
 * default without them.
 */
#include "battle/stage/QZStage.h"

#include "assets/loader/AssetLoads.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/stage/EventArea.h"
#include "battle/stage/HeightDivision.h"
#include "battle/stage/QuadtreeGrid.h"
#include "battle/stage/TileAttribute.h"
#include "camera/cutscenes/InvisibleCutsceneProp.h"
#include "effects/environment/IntegratedEnvironment.h"
#include "effects/environment/LightmapToPrefab.h"
#include "effects/reflection/PlanarReflection.h"
#include "engine/base/Log.h"
#include "engine/content/TextAsset.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/physics/Rays.h"
#include "engine/sound/AudioClip.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRows.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

CLASS_TABLE(QZStage)

namespace {

// The id names an entry of the list, and that entry names the row. Null if either is missing.
const THStageTable* FindStageRow(std::int32_t stageListTableID) {
    const THStageList* entry = GTableMng::Instance().Key2Item<THStageList>(stageListTableID);
    return entry ? GTableMng::Instance().Key2Item<THStageTable>(entry->stageTableID) : nullptr;
}

// Returns null so that a caller can report and leave in one statement, whether it returns a
// pointer or a reference.
std::nullptr_t ReportNoStage(std::int32_t stageListTableID, std::string_view lacking) {
    engine::Log::Error("the stage " + std::to_string(stageListTableID) + " lacks " + std::string(lacking));
    return nullptr;
}

/// The copy's triggers are left for the caller to load. Absent unless the template makes a whole stage.
engine::Ref<QZStage> InstantiateStage(std::int32_t stageListTableID, const engine::Ref<engine::GameObject>& loaded) {
    if (!loaded) return ReportNoStage(stageListTableID, "its template");
    // Tested on the template, so that an unfit one is never copied. Later code uses the trigger
    // system of a stage made here without testing for it.
    if (!loaded->GetComponent<QZStage>() || !loaded->GetComponent<QZTriggerSystem>())
        return ReportNoStage(stageListTableID, "a QZStage or a QZTriggerSystem");

    // The flag is static and so holds for every QZTriggerSystem, which is why it is off for the
    // copying alone.
    QZTriggerSystem::loadOnCreate = false;
    const engine::Ref<engine::GameObject> object = SundriesFunc::Instantiate(loaded, UsePool::No);
    QZTriggerSystem::loadOnCreate = true;
    return object ? object->GetComponent<QZStage>() : nullptr;
}

std::string MusicPath(std::string_view name, SundriesFunc::CheckVariant checkVariant) {
    return SundriesFunc::GetAssetPath(name, ".ogg", checkVariant);
}

QZStage::Renderers SkinnedRenderersOf(const engine::GameObject& object) {
    // Inactive renderers count too, so parts that were hidden or shown between adding and removing
    // don't change the set.
    const auto skinned = object.GetComponentsInChildren<engine::SkinnedRenderer>(engine::Search::WithInactive);
    return {skinned.begin(), skinned.end()};
}

} // namespace

// Making it

engine::Ref<QZStage> QZStage::CreateStage(std::int32_t stageListTableID) {
    const THStageTable* row = FindStageRow(stageListTableID);
    if (!row) return ReportNoStage(stageListTableID, "a row");
    const std::string path = SundriesFunc::GetAssetPath(row->prefabName, ".prefab");
    const engine::Ref<QZStage> stage =
        InstantiateStage(stageListTableID, SundriesFunc::LoadAsset<engine::GameObject>(path, {.usePool = UsePool::No}));
    if (!stage) return nullptr;

    // The triggers are loaded before the stage is initialized, as in the asynchronous form. A row
    // without a trigger name leaves the system as it was copied.
    if (!row->triggerName.empty())
        stage->GetComponent<QZTriggerSystem>()->Load(SundriesFunc::GetAssetPath(row->triggerName, ".xml"));
    stage->Initialize(stageListTableID);
    return stage;
}

// The callback is called with null when the row or the template is missing, and otherwise after
// the last step. The stage can go away during a wait, so it is tested again before each further
// step.
engine::Routine QZStage::CreateStageAsync(std::int32_t stageListTableID,
                                          std::function<void(engine::Ref<QZStage>)> callback) {
    const THStageTable* row = FindStageRow(stageListTableID);
    if (!row) co_return callback(ReportNoStage(stageListTableID, "a row"));
    // Made before the first wait, so that nothing is read from the table's row after one.
    const std::string triggerPath = SundriesFunc::GetAssetPath(row->triggerName, ".xml");
    const auto loaded = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(
        SundriesFunc::GetAssetPath(row->prefabName, ".prefab"));

    const engine::Ref<QZStage> stage = InstantiateStage(stageListTableID, loaded);
    if (stage && !triggerPath.empty()) {
        const auto triggers = co_await LoadAssetAsyncOperation<engine::TextAsset>::Start(triggerPath);
        if (stage) co_await stage->GetComponent<QZTriggerSystem>()->LoadAsync(triggers);
    }
    if (stage) co_await stage->InitializeAsync(stageListTableID);
    callback(stage);
}

bool QZStage::LacksScript() const {
    const THStageTable* row = FindStageRow(m_stageListTableID);
    // A stage whose row names no triggers lacks nothing. One that names them counts as lacking
    // until its trigger system reports them as loaded, so this is also true while they are still
    // on their way.
    return row && !row->triggerName.empty() && !GetComponent<QZTriggerSystem>()->triggerSystem->isLoaded();
}

void QZStage::OnCreate() {
    ComponentEx::OnCreate();
    // Components looked up here may be absent, and stay null then. The attribute effects are added
    // rather than looked up, so they are used without a test.
    m_quadGridBase = GetComponent<QuadtreeGrid>();
    m_heightBase = GetComponent<HeightDivision>();
    m_eventAreaContainer = GetComponent<EventAreaContainer>();
    m_tileBase = GetComponent<TileAttribute>();
    m_lightmapBase = GetComponent<LightmapToPrefab>();
    m_attrEffectBase = SundriesFunc::AddComponent<StageAttributeEffectControl>(Owner());
    m_enviBase = GetComponent<IntegratedEnvironment>();
    listPlanarReflection = Owner().GetComponentsInChildren<PlanarReflection>(engine::Search::WithInactive);
    CalculateDefineCamera();
    InitializeCamera();
    s_currentStage = this;
}

void QZStage::Initialize(std::int32_t stageListTableID) {
    // Stored before anything else, because InitializeScenery and LacksScript find the row through
    // it.
    m_stageListTableID = stageListTableID;
    const THStageList* entry = GTableMng::Instance().Key2Item<THStageList>(stageListTableID);
    if (!entry) return;

    m_attrEffectBase->Initialize();
    InitializeScenery();
    // Both are appended in this order whatever loading yields, so index 0 belongs to bgm01 and
    // index 1 to bgm02.
    for (const std::string_view music : {entry->bgm01, entry->bgm02})
        listReserveBGM.push_back(
            SundriesFunc::LoadAsset<engine::AudioClip>(MusicPath(music, SundriesFunc::CheckVariant::No)));
    m_monsterControl.Initialize(stageListTableID);
}

engine::Routine QZStage::InitializeAsync(std::int32_t stageListTableID) {
    m_stageListTableID = stageListTableID;
    const THStageList* entry = GTableMng::Instance().Key2Item<THStageList>(stageListTableID);
    if (!entry) co_return;
    // The paths are strings of their own, made before the first wait, so the entry isn't needed
    // after it.
    const std::string music[] = {MusicPath(entry->bgm01, SundriesFunc::CheckVariant::Yes),
                                 MusicPath(entry->bgm02, SundriesFunc::CheckVariant::Yes)};

    // The routine itself doesn't keep the stage alive. This reference tells, after the wait for
    // the effects, whether there is still a stage whose members can be touched.
    const engine::Ref<QZStage> self = this;
    co_await m_attrEffectBase->InitializeAsync();
    if (!self) co_return;
    InitializeScenery();
    for (const std::string& path : music)
        listReserveBGM.push_back(co_await LoadAssetAsyncOperation<engine::AudioClip>::Start(path));
    m_monsterControl.Initialize(stageListTableID);
}

void QZStage::InitializeScenery() {
    // Without an environment component the preset and the effect layers are both left alone, while
    // the props below are still gathered.
    if (const THStageTable* row = FindStageRow(m_stageListTableID); row && m_enviBase) {
        ApplyEnvPreset(std::string(row->preset));
        CalculateStageEffectLayer(CheckVisible::Yes);
    }
    // Gathered once, so ShowInvisibleCutsceneProp doesn't reach props that are added to the stage
    // later.
    listInvisibleCutsceneProp = Owner().GetComponentsInChildren<InvisibleCutsceneProp>();
}

void QZStage::OnDestroy() {
    ComponentEx::OnDestroy();
    FinalizeCamera();
    listEffectLayerObject.clear();
    dicUsingLayerCounter.clear();
    s_currentStage = nullptr;
}

// Scenery and music

void QZStage::ApplyEnvPreset(const std::string& name) {
    if (m_enviBase) m_enviBase->ApplyPreset(name);
}

engine::Ref<engine::AudioClip> QZStage::GetReserveBGM(std::int32_t index) const {
    // An index out of range gives null, and so does a track that InitializeAsync hasn't loaded
    // yet.
    if (index < 0 || index >= std::ssize(listReserveBGM)) return nullptr;
    return listReserveBGM[index];
}

void QZStage::ShowInvisibleCutsceneProp(bool show) {
    // A prop may have been destroyed since the list was made, hence the test.
    for (const engine::Ref<InvisibleCutsceneProp>& prop : listInvisibleCutsceneProp)
        if (prop) prop->Owner().SetActive(show);
}

// The ground

float QZStage::GetTerrainHeight(const engine::Vector3& pos) {
    // The ray starts 1 above the place and is 10 long, so it finds terrain from 1 above to 9
    // below.
    const engine::Ray down{pos + engine::Vector3::Up(), -engine::Vector3::Up()};
    const auto hit = engine::Rays::Nearest(down, 10.0f, engine::Rays::MaskOf({"Terrain"}));
    // Taking off 1.005 instead of 1 leaves the result 0.005 above the ground: for a y of 2 over
    // terrain at 1.5 the distance is 1.5 and the result 1.505. Without a hit the height stays as
    // given.
    return hit ? pos.y - (hit->distance - 1.005f) : pos.y;
}

std::uint8_t QZStage::GetTileAttribute(const engine::Vector3& pos) const {
    return m_tileBase ? m_tileBase->GetAttribute(pos) : 0;
}

// Only looks the effect up, by the tile under the target. The overload below picks the tile in the
// same way, but creates the effect.
AttributeEffectInfo QZStage::OriginateAttributeEvent(const engine::GameObject& targetTrans,
                                                     TableEnum::UnitAttributeType unitAttributeType,
                                                     AttributeEventType eventType) const {
    return m_attrEffectBase->GetEffect(unitAttributeType, eventType, GetTileAttribute(targetTrans.Position()));
}

void QZStage::OriginateAttributeEvent(const engine::GameObject& targetTrans,
                                      TableEnum::UnitAttributeType unitAttributeType, AttributeEventType eventType,
                                      const engine::Vector3& offset, const engine::Vector3& scale) const {
    m_attrEffectBase->CreateEffect(unitAttributeType, eventType, GetTileAttribute(targetTrans.Position()), targetTrans,
                                   offset, scale);
}

// Knock-back

void QZStage::SetActorLimitVelocity(float velocity, float velocityResistance) {
    // Kept for later calls of ApplyActorVelocity. Zero switches a limit off, and each works
    // without the other.
    limitVelocity = velocity;
    limitVelocityResistance = velocityResistance;
}

void QZStage::ApplyActorVelocity(const engine::Ref<QZActor>& target, engine::Vector3 velocity,
                                 engine::Vector3 velocityResistance, const engine::Vector3& velocityForward) const {
    if (!IsInPlay(target) || !target->movementBase()) return;
    // Only z is limited. With limits of 8 and 5, a velocity of 12 falls to 8 and a resistance of 3
    // rises to 5, while values already within them pass unchanged.
    if (limitVelocity != 0.0f) velocity.z = std::min(velocity.z, limitVelocity);
    if (limitVelocityResistance != 0.0f) velocityResistance.z = std::max(velocityResistance.z, limitVelocityResistance);
    target->movementBase()->SetVelocity(velocity, velocityResistance, velocityForward);
}

// Objects

void QZStage::AddObjectToQuadtree(const engine::Ref<QuadtreeObject>& quadObject) {
    if (!quadObject) return;
    // A stage without a quadtree still shows the object in its mirrors, so the two steps don't
    // depend on each other.
    if (m_quadGridBase) m_quadGridBase->AddObject(quadObject);
    AddDynamicReflectionRenderer(quadObject->Owner());
}

void QZStage::RemoveObjectToQuadtree(const engine::Ref<QuadtreeObject>& quadObject) {
    if (!quadObject) return;
    if (m_quadGridBase) m_quadGridBase->RemoveObject(quadObject);
    // The renderers are searched for anew, so this must be called while they are still below the
    // object.
    RemoveDynamicReflectionRenderer(quadObject->Owner());
}

void QZStage::AddDynamicReflectionRenderer(const engine::GameObject& object) {
    // A mirror may be gone by now, and is then passed over.
    for (const auto& mirror : listPlanarReflection)
        if (mirror) mirror->AddReflectionRenderers(SkinnedRenderersOf(object));
}

void QZStage::RemoveDynamicReflectionRenderer(const engine::GameObject& object) {
    for (const auto& mirror : listPlanarReflection)
        if (mirror) mirror->RemoveReflectionRenderers(SkinnedRenderersOf(object));
}

} // namespace game
