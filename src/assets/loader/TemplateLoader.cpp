#include "assets/loader/TemplateLoader.h"

#include "assets/loader/AssetLoads.h"
#include "core/scene/SceneObjects.h"
#include "engine/particles/ParticleSystem.h"
#include "ui/framework/views/ViewController.h"

namespace game {

CLASS_TABLE(TemplateLoader, FIELD(m_Guid), FIELD(m_TemplatePath), FIELD(m_LoadAsync))

std::string TemplateLoader::AssetPath() const {
    return SundriesFunc::GetAssetPath(m_TemplatePath, ".prefab");
}

void TemplateLoader::OnCreate() {
    ComponentEx::OnCreate();
    if (!m_LoadAsync && !m_placed) Place(SundriesFunc::LoadAsset<engine::GameObject>(AssetPath()));
}

void TemplateLoader::OnEnable() {
    if (listParticles.empty()) return;
    const auto view = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (!view || view->IsPossibleTween()) return;
    for (const engine::Ref<engine::ParticleSystem>& particles : listParticles) {
        if (!particles) continue;
        particles->Simulate(particles->Duration(), engine::ParticleReach::Alone, engine::SimulateFrom::Start);
        particles->Play(engine::ParticleReach::Alone);
    }
}

void TemplateLoader::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    if (m_LoadAsync && !m_placed) StartRoutine(LoadAndPlace());
}

void TemplateLoader::OnDestroy() {
    // On its way to a pool the object gives the copy back too, and takes one anew with its next use.
    if (IsInPool()) {
        SundriesFunc::DestroyImmediate(std::exchange(m_placed, nullptr).Get());
        listParticles.clear();
    }
    ComponentEx::OnDestroy();
}

engine::Routine TemplateLoader::LoadAndPlace() {
    Place(co_await LoadAssetAsyncOperation<engine::GameObject>::Start(AssetPath(), {.usePool = UsePool::No}));
}

void TemplateLoader::Place(const engine::Ref<engine::GameObject>& loaded) {
    m_placed = SundriesFunc::Instantiate(loaded);
    if (!m_placed) return;
    m_placed->SetParent(&Owner(), engine::KeepPlace::Local);
    listParticles = SundriesFunc::GetComponentsInChildren<engine::ParticleSystem>(*m_placed);
}

} // namespace game
