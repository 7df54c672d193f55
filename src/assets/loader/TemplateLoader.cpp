#include "assets/loader/TemplateLoader.h"

#include "core/util/AssetLoads.h"

namespace game {

CLASS_TABLE(TemplateLoader, FIELD(m_Guid), FIELD(m_TemplatePath), FIELD(m_LoadAsync))

std::string TemplateLoader::AssetPath() const {
    return SundriesFunc::GetAssetPath(m_TemplatePath, ".prefab");
}

void TemplateLoader::OnCreate() {
    ComponentEx::OnCreate();
    if (!m_LoadAsync && !m_placed) Place(SundriesFunc::LoadAsset<engine::GameObject>(AssetPath()));
}

void TemplateLoader::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    if (m_LoadAsync && !m_placed) StartRoutine(LoadAndPlace());
}

engine::Routine TemplateLoader::LoadAndPlace() {
    const auto load = LoadAssetAsyncOperation<engine::GameObject>::Start(AssetPath(), {.usePool = UsePool::No});
    co_await load;
    Place(load->Asset());
}

void TemplateLoader::Place(const engine::Ref<engine::GameObject>& loaded) {
    m_placed = SundriesFunc::Instantiate(loaded);
    if (m_placed) m_placed->SetParent(&Owner(), engine::KeepPlace::Local);
}

} // namespace game
