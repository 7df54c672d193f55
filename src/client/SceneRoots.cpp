#include "client/SceneRoots.h"

#include "assets/loader/AssetLoads.h"
#include "client/MainFrame.h"
#include "devtools/DeveloperOptions.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/Scenes.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/making/ViewTable.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(FirstScene)
CLASS_TABLE(LobbyScene)
CLASS_TABLE(BattleScene, FIELD(firstObjects))

namespace {

void OpenOwnViewsIfStartedHere(std::string_view sceneName) {
    if (MainFrame::startupSceneName() != sceneName) return;
    DeepLinkManager::MoveWithDeepLinkAsync(UI::Manager::viewTable().GetDeepLinkInScene(sceneName));
}

void KeepInPool(const engine::Ref<ViewController>& view) {
    view->SetDestroyWhenClose(false);
    // The scene made it without the view table, which knows it by its template's name.
    if (view->viewName().empty()) view->SetViewName(view->Name());
    ViewPool::Instance()->AddToPool(view);
}

} // namespace

void FirstScene::OnFirstFrame() {
    UI::Manager::Instance();
    if (DeveloperOptions::isDevelopment())
        UI::Manager::ShowFirstSplash();
    else
        DeveloperOptions::DoSequence();
}

void LobbyScene::OnFirstFrame() {
    OpenOwnViewsIfStartedHere(NAME);
}

void BattleScene::OnCreate() {
    MakeFirstObjects();
    OpenViewsOfScene();
}

void BattleScene::MakeFirstObjects() const {
    for (const std::string& name : firstObjects) {
        const std::string path = SundriesFunc::GetAssetPath(name, ".prefab");
        const auto object = SundriesFunc::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>(path));
        if (const auto view = object ? object->GetComponent<ViewController>() : nullptr) KeepInPool(view);
    }
}

void BattleScene::OpenViewsOfScene() {
    for (const engine::Ref<engine::Canvas>& canvas : engine::Scenes::Find<engine::Canvas>()) {
        if (canvas->Owner().GetComponentInParents<UI::Manager>(engine::Search::WithInactive)) continue;
        const std::vector<engine::Ref<engine::GameObject>> children = canvas->Owner().Children();
        for (auto child = children.rbegin(); child != children.rend(); ++child) {
            const auto view = *child ? (*child)->GetComponent<ViewController>() : nullptr;
            if (!view) continue;
            view->Open();
            KeepInPool(view);
        }
    }
}

void BattleScene::OnFirstFrame() {
    OpenOwnViewsIfStartedHere(NAME);
}

} // namespace game
