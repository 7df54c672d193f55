#include "ui/framework/making/OpenScene.h"

#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(OpenScene, FIELD(sceneName), METHOD(Open), METHOD(OnTouch))

void OpenScene::Open() {
    m_isProcessing = true;
    UI::Manager::LoadSceneAsync(sceneName);
}

void OpenScene::OnTouch() {
    if (!m_isProcessing) Open();
}

} // namespace game
