/// The triggers of quests and tutorials, which run in every scene.
#pragma once

#include "core/Singleton.h"
#include "engine/objects/Routine.h"
#include "triggers/engine/core/TriggerEvent.h"

#include <any>
#include <functional>
#include <string>
#include <vector>

namespace game {

struct THQuestList;

class QZQuestTriggerManager : public Singleton<QZQuestTriggerManager> {
    friend Singleton;

public:
    /// Once a frame.
    // TODO: run the triggers.
    void Update() {}

    /// Tells them what happened, with up to five arguments. Without a manager nobody hears it.
    // TODO: pass the event to the triggers.
    static void OnEvent(TriggerEvent::EventType eventType, const std::vector<std::any>& arguments = {}) {}

    // TODO: load and start the quest's trigger, or the one that replays its story.
    static void AddQuestTrigger(const THQuestList* questListItem, bool useDialogTrigger) {}
    // TODO: load and start the quest's trigger over frames, and call back with whether it runs.
    static void AddQuestTriggerAsync(std::int32_t questID, const std::function<void(bool)>& callback, bool useDebug) {
        if (callback) callback(false);
    }
    // TODO: end the quest's trigger.
    static void RemoveQuestTrigger(std::int32_t questID, bool checkDontDestroyImmidiate, bool canRemoveLibraryTrigger) {
    }
    // TODO: answer by the quest's trigger.
    static bool IsWorkingQuestTrigger(std::int32_t questID) { return false; }

    /// No trigger is being loaded.
    // TODO: answer by the loads under way.
    static bool isLoadingComplete() { return true; }
    // TODO: load the triggers anew.
    static engine::Routine ReloadTriggersAsync() { co_return; }
    /// The triggers that wait for that scene.
    // TODO: load them.
    static engine::Routine LoadReserveTriggerAsync(std::string sceneName) { co_return; }

private:
    QZQuestTriggerManager() = default;
};

} // namespace game
