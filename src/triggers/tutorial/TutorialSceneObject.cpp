#include "core/ComponentEx.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"

namespace game {

/// Stands in the tutorial's scene, and tells the scripts of quests when that is loaded.
class TutorialSceneObject : public ComponentEx {
    ENGINE_CLASS(TutorialSceneObject, ComponentEx)

protected:
    void OnFrame() override {
        if (!firstUpdate || UI::Manager::doSceneLoading()) return;
        firstUpdate = false;
        QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnStartScene,
                                       {QZQuestTriggerSystem::SceneType::Tutorial});

        // A script that has gone on to another scene needs the loading screen still.
        const engine::Ref<LoadingManager> loading = UI::Manager::loadingManager();
        if (loading && !UI::Manager::doSceneLoading()) loading->HideLoadingScreen(Tween::Yes);
    }

private:
    bool firstUpdate = true;
};

CLASS_TABLE(TutorialSceneObject)

} // namespace game
