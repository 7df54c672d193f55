#include "ui/parts/popups/MoveButton.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "assets/atlases/SpriteAtlasTables.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/stages/StageParts.h"

#include <filesystem>

namespace game {

CLASS_TABLE(MoveButton, FIELD(m_BackgroundImage), FIELD(m_BackgroundColorImage), FIELD(m_BulletImage),
            FIELD(m_TopDescriptionText), FIELD(m_TitleText), FIELD(m_NewMarkPrefabParts), FIELD(m_GoButton),
            FIELD(m_Stage), METHOD(OnClickImpossible))
CLASS_TABLE(MoveButtons, LIST_EVENTS)

MoveButtonSpriteData MoveButtonSpriteData::FromAssetPath(const std::string& assetPath) {
    const std::filesystem::path path(assetPath);
    const SpriteAtlasItem* atlas =
        UI::Manager::spriteAtlasTable().GetSpriteAtlasFromSpriteDirectory(path.parent_path().string());
    return {ShowState::Show, atlas ? atlas->name() : "", path.stem().string()};
}

void MoveButton::Set(const ComponentItemDataRef& data) {
    SetToAllComponentItemDataComponents::Set(data);
    const std::shared_ptr<ViewData> route = Data();
    if (!route) return;
    SetBackgroundImage(route->background);
    SetBackgroundColorImage(route->backgroundColor);
    SetBullet(route->bullet);
    SetTopDescription(route->topDescription);
    SetTitle(route->title);
    SetGoButton(route->showGoButton, route->interactable);
    SetIsNew(route->isNew);
    SetStage(route->stageID);
}

bool MoveButton::SetImage(const engine::Ref<LoadSpriteInSpriteAtlasImage>& image, const SpriteData& sprite) {
    if (!image) return false;
    // Not SetEmptyPortrait: a reused cell would pass over its last picture when that is asked for again.
    if (sprite.showState == SpriteData::ShowState::Hide) image->ResetPortrait();
    if (sprite.showState == SpriteData::ShowState::Show)
        image->LoadAndSetPortrait(sprite.spriteAtlasName, sprite.spriteName);
    return true;
}

bool MoveButton::SetTopDescription(const std::string& key) {
    if (!Parts::Show(m_TopDescriptionText, !key.empty())) return false;
    if (!key.empty()) m_TopDescriptionText->SetTextByTableID(key);
    return true;
}

bool MoveButton::SetTitle(const std::string& key) {
    return Parts::SetTextKey(m_TitleText, key);
}

bool MoveButton::SetGoButton(bool shown, bool interactable) {
    if (!Parts::Show(m_GoButton, shown)) return false;
    if (shown) m_GoButton->SetInteractable(interactable);
    return true;
}

bool MoveButton::SetIsNew(bool isNew) {
    if (m_NewMarkPrefabParts) m_NewMarkPrefabParts->SetNew(isNew);
    return static_cast<bool>(m_NewMarkPrefabParts);
}

bool MoveButton::SetStage(std::int32_t stageID) {
    if (!m_Stage) return false;
    const auto stage = std::make_shared<StageData>();
    stage->SetStageID(stageID);
    m_Stage->Set(stage);
    return true;
}

void MoveButton::OnClickImpossible() {
    if (const std::shared_ptr<ViewData> route = Data()) route->InvokeImpossible();
}

} // namespace game
