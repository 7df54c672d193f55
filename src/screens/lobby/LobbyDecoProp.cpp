#include "screens/lobby/LobbyDecoProp.h"

#include "assets/loader/AssetLoads.h"
#include "effects/reflection/PlanarReflection.h"
#include "engine/objects/Layers.h"
#include "engine/particles/ParticleSystem.h"
#include "records/items/ItemData.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "screens/lobby/QZLobbyStage.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/LobbyRows.h"
#include "triggers/engine/core/TriggerEventArea.h"

namespace game {

CLASS_TABLE(LobbyDecoDayNightConfig, FIELD(day))
CLASS_TABLE(LobbyDecoFadeConfig)
CLASS_TABLE(LobbyDecoProp)

namespace {

/// The shader that fades in place of each of the room's.
const std::map<std::string_view, std::string_view> dicChangeShaderName = {
    {"Extern/Background/VertexLit", "Extern/Background/VertexLitTransparentFade"},
    {"Extern/Background/RealTimeShadow_Object", "Extern/Background/RealTimeShadow_Object"},
    {"Extern/Background/Alpha Blended TintColorFade", "Extern/Background/Alpha Blended TintColorFade"},
    {"Extern/Background/BG_Transparent", "Hidden/Extern/Background/BG_TransparentAndFade"},
};

int OpaqueLayer() {
    return engine::Layers::Find("Terrain");
}

int TransparentLayer() {
    return engine::Layers::Find("Terrain_Transparent");
}

} // namespace

DecoContent::DecoContent(std::shared_ptr<ItemData> item)
    : itemData(std::move(item)),
      decoTableID(itemData ? itemData->key : LobbyDecoProp::InvalidTableID),
      assetPath(LobbyDecoManager::GetPrefabPath(itemData)) {}

void LobbyDecoProp::SetPivot(const TriggerEventArea& pivot) {
    if (!pivot.keyName.empty()) m_pivotName = pivot.keyName;
    Owner().SetLocalPosition(pivot.position);
    Owner().SetLocalRotation(pivot.Facing());
    Owner().SetLocalScale(pivot.size);
}

const THLobbyDecoTable* LobbyDecoProp::TableData() const {
    return GTableMng::Instance().Key2Item<THLobbyDecoTable>(m_decoTableID);
}

bool LobbyDecoProp::HasVisibleCheck() const {
    const THLobbyDecoTable* row = TableData();
    return row && row->visibleCheck != 0;
}

// Building

void LobbyDecoProp::SetData(const DecoContent& content) {
    Release();
    m_itemData = content.itemData;
    m_decoTableID = content.decoTableID;
    Load(content.assetPath);
}

engine::Routine LobbyDecoProp::SetDataAsync(DecoContent content) {
    Release();
    m_itemData = content.itemData;
    m_decoTableID = content.decoTableID;
    co_await LoadAsync(content.assetPath);
}

void LobbyDecoProp::Load(const std::string& assetPath) {
    Build(SundriesFunc::LoadAsset<engine::GameObject>(SundriesFunc::GetAssetPath(assetPath, ".prefab"),
                                                      {.usePool = UsePool::No}));
}

engine::Routine LobbyDecoProp::LoadAsync(std::string assetPath) {
    const engine::Ref<LobbyDecoProp> self = this;
    const std::uint32_t releaseCount = m_releaseCount;
    const auto loaded = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(
        SundriesFunc::GetAssetPath(assetPath, ".prefab"), {.usePool = UsePool::No});
    if (self && m_releaseCount == releaseCount) Build(loaded);
}

void LobbyDecoProp::Build(const engine::Ref<engine::GameObject>& loaded) {
    m_goBuild = SundriesFunc::Instantiate(loaded);
    if (!m_goBuild) return;
    m_goBuild->SetParent(&Owner(), engine::KeepPlace::Local);
    m_goBuild->SetLocalPosition({});
    m_goBuild->SetLocalRotation({});

    constexpr auto All = engine::Search::WithInactive;
    propRendererList = m_goBuild->GetComponentsInChildren<engine::Renderer>(All);
    if (!propRendererList.empty()) culledBounds = propRendererList.front()->GetBounds();
    std::erase_if(propRendererList,
                  [](const auto& renderer) { return renderer->template As<engine::ParticleSystem>(); });
    planarReflection = m_goBuild->GetComponentInChildren<PlanarReflection>(All);

    const auto isTransparent = [](const auto& renderer) { return renderer->Owner().Layer() == TransparentLayer(); };
    m_transparentParts = static_cast<int>(std::ranges::count_if(propRendererList, isTransparent));
    SetLayerUses(m_transparentParts);

    dayNightConfigs = m_goBuild->GetComponentsInChildren<LobbyDecoDayNightConfig>(All);
    fadeConfigs = m_goBuild->GetComponentsInChildren<LobbyDecoFadeConfig>(All);
    ExcuteConfigByDayNight(StageTF::IsWorldDay());
    if (HasVisibleCheck()) MakeFadingMaterials();
}

void LobbyDecoProp::Release() {
    ++m_releaseCount;
    if (m_goBuild) {
        // The object goes back to its pool as it came.
        RestoreMaterials();
        SetLayerUses(0);
        Clear();
        SundriesFunc::Destroy(std::exchange(m_goBuild, nullptr));
    }
    m_itemData.reset();
    m_decoTableID = InvalidTableID;
}

void LobbyDecoProp::Clear() {
    m_fading.Stop();
    m_lastFade = Fade::In;
    m_fadingRenderers.clear();
    m_fadingMaterials.Clear();
    dayNightConfigs.clear();
    fadeConfigs.clear();
    propRendererList.clear();
    if (planarReflection) planarReflection->Clear();
    planarReflection = nullptr;
}

void LobbyDecoProp::OnDestroy() {
    Clear();
    ComponentEx::OnDestroy();
}

void LobbyDecoProp::SetLayerUses(int count) {
    const int more = count - std::exchange(m_layerUses, count);
    const engine::Ref<QZStage> stage = QZStage::currentStage();
    if (!stage || more == 0) return;
    more > 0 ? stage->AddUsingLayerCount(TransparentLayer(), more)
             : stage->RemoveUsingLayerCount(TransparentLayer(), -more);
}

// Fading

void LobbyDecoProp::MakeFadingMaterials() {
    m_fadingRenderers.clear();
    for (const engine::Ref<engine::Renderer>& renderer : propRendererList) {
        if (renderer->Name().find('@') == std::string::npos) continue;
        Materials fading;
        for (const auto& material : renderer->SharedMaterials()) {
            const auto shader = material ? dicChangeShaderName.find(material->ShaderName()) : dicChangeShaderName.end();
            if (shader == dicChangeShaderName.end()) continue;
            fading.push_back(m_fadingMaterials.Make(engine::Shader::Find(shader->second), material));
        }
        if (!fading.empty()) m_fadingRenderers.push_back({renderer, renderer->SharedMaterials(), std::move(fading)});
    }
}

void LobbyDecoProp::PlayFading(Fade fade, float duration) {
    // A piece that has faded for one close-up doesn't come back to fade for the next.
    if (m_fadingRenderers.empty() || std::exchange(m_lastFade, fade) == fade) return;
    if (fade == Fade::Out) SetLayerUses(m_transparentParts + 1);
    fadeDelta.Reset(duration, fade == Fade::Out ? VariationType::Decrease : VariationType::Increase, false);
    m_fading.Stop();
    // A slot that a script hides meanwhile must come back with its fade done.
    m_fading = engine::AsyncStepExecutor::Start(RunFading(fade));
}

engine::Routine LobbyDecoProp::RunFading(Fade fade) {
    const auto show = [this] {
        for (const FadingRenderer& fading : m_fadingRenderers)
            for (const auto& material : fading.alphaMaterials)
                material->SetFloat("_Fade", fadeDelta.ratio());
    };
    co_await engine::NextFrame();
    if (fade == Fade::Out) TakeFadingMaterials();
    while (fadeDelta.Update(1.0f)) {
        show();
        co_await engine::NextFrame();
    }
    if (fade == Fade::Out) {
        show(); // a fade of no duration has had no frame
        ExcuteConfigByFading(false);
    } else {
        SetLayerUses(m_transparentParts);
        RestoreMaterials();
        if (const engine::Ref<QZLobbyStage> stage = QZLobbyStage::Current()) stage->RefreshStageLayerEffectAndCamera();
    }
}

void LobbyDecoProp::TakeFadingMaterials() {
    for (FadingRenderer& fading : m_fadingRenderers) {
        if (!fading.renderer) continue;
        fading.renderer->SwapInMaterials(fading.alphaMaterials);
        if (fading.renderer->Owner().Layer() != OpaqueLayer()) continue;
        fading.renderer->Owner().SetLayer(TransparentLayer());
        fading.hasChangedLayer = true;
    }
}

void LobbyDecoProp::RestoreMaterials() {
    for (FadingRenderer& fading : m_fadingRenderers) {
        if (!fading.renderer) continue;
        engine::GameObject& object = fading.renderer->Owner();
        if (std::exchange(fading.hasChangedLayer, false) && object.Layer() == TransparentLayer())
            object.SetLayer(OpaqueLayer());
        fading.renderer->SwapInMaterials(fading.oriMaterials);
    }
    ExcuteConfigByFading(true);
}

void LobbyDecoProp::ExcuteConfigByDayNight(bool day) {
    for (const auto& config : dayNightConfigs)
        if (config) config->Excute(day);
}

void LobbyDecoProp::ExcuteConfigByFading(bool active) {
    for (const auto& config : fadeConfigs)
        if (config) config->Excute(active);
}

// A prop that mirrors

bool LobbyDecoProp::IsPlanarReflection() const {
    return static_cast<bool>(planarReflection);
}

void LobbyDecoProp::AddReflectionRenderers(const Renderers& renderers) {
    if (planarReflection) planarReflection->AddReflectionRenderers(renderers);
}

void LobbyDecoProp::RemoveReflectionRenderers(const Renderers& renderers) {
    if (planarReflection) planarReflection->RemoveReflectionRenderers(renderers);
}

} // namespace game
