/// Owns the scripts of the running quests and tutorials, and passes the game's events on to them in every scene.
///
/// A quest has one script at a time, beside the one that replays its story. It begins anew with each report on the
/// quest's progress: the newer copy hears the start event, and the earlier one only ends what it is doing. A guide that
/// it has open is a part of that.
#pragma once

#include "core/Singleton.h"
#include "engine/objects/Routine.h"
#include "triggers/engine/core/TriggerEvent.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

class QZQuestTriggerSystem;
struct THQuestList;

/// Tells the stage's script what happened, then those of the quests.
void TellStageAndQuests(TriggerEvent::EventType eventType, const TriggerArguments& arguments = {});

class QZQuestTriggerManager : public Singleton<QZQuestTriggerManager> {
    friend Singleton;

public:
    using SystemPointer = std::shared_ptr<QZQuestTriggerSystem>;

    /// Tells every quest's script what happened, in the order in which they were added.
    static void OnEvent(TriggerEvent::EventType eventType, const TriggerArguments& arguments = {});

    /// Another stage begins. Medals have the same ids there as in the last one.
    static void ForgetStage();

    void Finalization() override;
    /// Once a frame: removes the scripts that are to go and have come to rest, then runs the others.
    void Update();

    /// Loads the quest's script, or the one that replays its story, at once and without a start event. Null when it
    /// can't be loaded.
    SystemPointer AddQuestTrigger(const THQuestList* questListItem, bool useDialogTrigger);
    /// Loads and starts the quest's script; on the title it waits for the next scene. The callback hears whether that
    /// worked, except for a quest whose row wants it loaded at once.
    void AddQuestTriggerAsync(std::int32_t questID, std::function<void(bool)> callback = {});
    /// Loads it over frames, without a start event; `result` gets null when it can't be loaded.
    engine::Routine AddQuestTriggerAsync(const THQuestList* questListItem, std::function<void(SystemPointer)> result);
    /// Starts the scripts that were asked for on the title, as far as they belong in that scene.
    engine::Routine LoadReserveTriggerAsync(std::string currentSceneName);
    /// No script is being loaded.
    bool isLoadingComplete() const { return loadingTriggerAsyncCount == 0; }

    /// The script goes in the first update in which none of its triggers is running. One that waits or loads doesn't
    /// start. With `canRemoveLibraryTrigger` it is the script that replays the quest's story, and the own one stays.
    void RemoveQuestTrigger(std::int32_t questID, bool checkDontDestroyImmidiate, bool canRemoveLibraryTrigger);

    /// Null for a quest without a script.
    SystemPointer GetQuestTrigger(std::int32_t questID) const;
    /// Whether a trigger of the quest's script has passed.
    bool IsWorkingQuestTrigger(std::int32_t questID) const;
    bool ExistQuestTrigger() const { return !listQuestTrigger.empty(); }

    /// After a scene load: the scripts find their scene objects again.
    void ReloadTriggers();
    engine::Routine ReloadTriggersAsync();

private:
    struct QuestTriggerInfo {
        SystemPointer triggerSystem;
        /// True for a script that replays the quest's story.
        bool useLibraryTrigger = false;
        bool hasNewerCopy = false;

        bool IsCopyOf(const QuestTriggerInfo& other) const;
        /// A replaced script only ends what it is doing. One that is to outlive its quest's reward isn't replaced.
        bool IsReplaced() const;
        bool Hears(TriggerEvent::EventType eventType) const;
    };

    QZQuestTriggerManager() = default;

    const QuestTriggerInfo* Find(std::int32_t questID) const;
    bool AnswersClicks(const QuestTriggerInfo& quest) const;
    void Add(const SystemPointer& system, bool useLibraryTrigger);
    void End(SystemPointer system);
    void RemoveReserved();
    void RemoveReplaced();
    void ShareOutClicks();
    void DropLoading(std::int32_t questID);

    std::vector<QuestTriggerInfo> listQuestTrigger;
    std::vector<SystemPointer> listReserveRemove;
    std::vector<std::int32_t> listReservedLoadQuest;
    /// The scripts that are being loaded over frames, as long as they are still wanted.
    std::vector<SystemPointer> m_loading;
    std::int32_t loadingTriggerAsyncCount = 0;
    /// Counts the finalisations: the next player's quests wait for a scene of their own.
    std::uint32_t m_session = 0;
};

} // namespace game
