#include "assets/atlases/LoadAsyncImage.h"

#include "engine/draw/assets/Material.h"

namespace game {

CLASS_TABLE(LoadAsyncImage, FIELD(cacheLastSprite), METHOD(ResetPortrait))
CLASS_TABLE(LoadSpriteAsyncImage)
CLASS_TABLE(LoadTextureAsyncImage)
CLASS_TABLE(LoadMaterialAsyncImage)

bool LoadAsyncImage::LoadAndSetPortrait(const std::string& assetPath, Load load) {
    const std::string path = SundriesFunc::GetSingleSpriteAssetPath(assetPath, ".png");
    if (cacheLastSprite && !path.empty() && path == m_lastPath) return false;
    m_loading.Stop();
    ResetPortrait();
    if (path.empty()) return false;
    m_lastPath = path;
    // Its own object is hidden meanwhile, so the shared runner takes the routine.
    if (load == Load::OverFrames)
        m_loading = engine::AsyncStepExecutor::Start(LoadOverFrames(path));
    else
        LoadAtOnce(path);
    return true;
}

void LoadAsyncImage::ResetPortrait() {
    SundriesFunc::SetActive(&Owner(), false);
    m_lastPath.clear();
}

void LoadAsyncImage::OnDestroy() {
    m_loading.Stop();
    ComponentEx::OnDestroy();
}

void LoadSpriteAsyncImage::SetPortrait(engine::Image& element, const engine::Ref<engine::Sprite>& picture) {
    element.SetSprite(picture);
}

void LoadTextureAsyncImage::SetPortrait(engine::RawImage& element, const engine::Ref<engine::Texture>& picture) {
    element.SetTexture(picture);
}

void LoadMaterialAsyncImage::SetPortrait(engine::RawImage& element, const engine::Ref<engine::Material>& picture) {
    element.SetMaterial(picture);
}

} // namespace game
