#include "battle/flow/QZStage.h"

#include "effects/environment/IntegratedEnvironment.h"
#include "effects/environment/LightmapToPrefab.h"
#include "effects/reflection/PlanarReflection.h"
#include "engine/draw/SkinnedRenderer.h"

namespace game {

CLASS_TABLE(QZStage)

namespace {

std::vector<engine::Ref<engine::Renderer>> SkinnedRenderersOf(const engine::GameObject& object) {
    const auto skinned = object.GetComponentsInChildren<engine::SkinnedRenderer>(engine::Search::WithInactive);
    return {skinned.begin(), skinned.end()};
}

} // namespace

void QZStage::OnCreate() {
    ComponentEx::OnCreate();
    m_lightmapBase = GetComponent<LightmapToPrefab>();
    m_enviBase = GetComponent<IntegratedEnvironment>();
    listPlanarReflection = Owner().GetComponentsInChildren<PlanarReflection>(engine::Search::WithInactive);
    s_currentStage = this;
}

void QZStage::OnDestroy() {
    ComponentEx::OnDestroy();
    s_currentStage = nullptr;
    dicUsingLayerCounter.clear();
}

void QZStage::RemoveUsingLayerCount(int layerIndex, int count) {
    int& users = dicUsingLayerCounter[layerIndex];
    users = std::max(users - count, 0);
}

void QZStage::ApplyEnvPreset(const std::string& name) {
    if (m_enviBase) m_enviBase->ApplyPreset(name);
}

void QZStage::AddDynamicReflectionRenderer(const engine::GameObject& object) {
    for (const auto& mirror : listPlanarReflection)
        if (mirror) mirror->AddReflectionRenderers(SkinnedRenderersOf(object));
}

void QZStage::RemoveDynamicReflectionRenderer(const engine::GameObject& object) {
    for (const auto& mirror : listPlanarReflection)
        if (mirror) mirror->RemoveReflectionRenderers(SkinnedRenderersOf(object));
}

} // namespace game
