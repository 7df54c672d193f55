/// The triggers of quests and tutorials, which run in every scene.
#pragma once

#include "core/Singleton.h"
#include "engine/objects/Routine.h"
#include "triggers/engine/core/TriggerEvent.h"

#include <any>
#include <string>
#include <vector>

namespace game {

class QZQuestTriggerManager : public Singleton<QZQuestTriggerManager> {
    friend Singleton;

public:
    /// Once a frame.
    void Update() {}

    /// Tells them what happened, with up to five arguments. Without a manager nobody hears it.
    static void OnEvent(TriggerEvent::EventType eventType, const std::vector<std::any>& arguments = {}) {}

    /// No trigger is being loaded.
    static bool isLoadingComplete() { return true; }
    static engine::Routine ReloadTriggersAsync() { co_return; }
    /// The triggers that wait for that scene.
    static engine::Routine LoadReserveTriggerAsync(std::string sceneName) { co_return; }

private:
    QZQuestTriggerManager() = default;
};

} // namespace game
