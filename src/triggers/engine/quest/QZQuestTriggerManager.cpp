#include "triggers/engine/quest/QZQuestTriggerManager.h"

#include "core/scene/AssetLoads.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Scenes.h"
#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

namespace {

using QuestEvent = TriggerEvent::EventType;

const THQuestList* FindQuestRow(std::int32_t questID) {
    return GTableMng::Instance().Key2Item<THQuestList>(questID);
}

/// Counts a load for as long as it lasts, however it ends.
class CountedLoad {
public:
    explicit CountedLoad(std::int32_t& count) : m_count(count) { ++m_count; }
    CountedLoad(const CountedLoad&) = delete;
    CountedLoad& operator=(const CountedLoad&) = delete;
    ~CountedLoad() { --m_count; }

private:
    std::int32_t& m_count;
};

} // namespace

void TellStageAndQuests(TriggerEvent::EventType eventType, const TriggerArguments& arguments) {
    QZTriggerSystem::OnEvent(eventType, arguments);
    QZQuestTriggerManager::OnEvent(eventType, arguments);
}

// Actions add quests, so the list is walked by index; those that are added hear the event too.
void QZQuestTriggerManager::OnEvent(TriggerEvent::EventType eventType, const TriggerArguments& arguments) {
    const std::vector<QuestTriggerInfo>& quests = Instance().listQuestTrigger;
    for (std::size_t index = 0; index < quests.size(); ++index)
        quests[index].triggerSystem->OnEvent(eventType, arguments);
}

void QZQuestTriggerManager::Finalization() {
    Singleton::Finalization();
    ++m_session;
    listReserveRemove.clear();
    listReservedLoadQuest.clear();
    for (const QuestTriggerInfo& quest : std::exchange(listQuestTrigger, {}))
        quest.triggerSystem->Free();
}

void QZQuestTriggerManager::Update() {
    RemoveReserved();

    const float scaled = engine::Clock::Delta();
    const float elapsed = scaled > 0.0f ? scaled : engine::Clock::UnscaledDelta();
    for (std::size_t index = 0; index < listQuestTrigger.size(); ++index) {
        QZQuestTriggerSystem& system = *listQuestTrigger[index].triggerSystem;
        system.questTime += elapsed;
        system.Update();
    }
}

void QZQuestTriggerManager::RemoveReserved() {
    for (std::size_t index = 0; index < listReserveRemove.size();) {
        const SystemPointer system = listReserveRemove[index];
        if (system->hasProcessingAction()) {
            ++index;
            continue;
        }
        OnEvent(QuestEvent::QuestOnFinishQuest);
        system->Free();
        std::erase_if(listQuestTrigger, [&](const QuestTriggerInfo& quest) { return quest.triggerSystem == system; });
        std::erase(listReserveRemove, system);
    }
}

QZQuestTriggerManager::SystemPointer QZQuestTriggerManager::AddQuestTrigger(const THQuestList* questListItem,
                                                                            bool useDialogTrigger) {
    if (!questListItem) return nullptr;
    const std::string_view name = useDialogTrigger ? questListItem->libraryTrigger : questListItem->triggerName;
    auto system = std::make_shared<QZQuestTriggerSystem>();
    if (!system->Load(SundriesFunc::GetAssetPath(name, ".xml"))) return nullptr;

    system->questID = questListItem->key;
    listQuestTrigger.push_back({system, useDialogTrigger});
    return system;
}

void QZQuestTriggerManager::AddQuestTriggerAsync(std::int32_t questID, std::function<void(bool)> callback) {
    const THQuestList* row = FindQuestRow(questID);
    if (!row) {
        if (callback) callback(false);
        return;
    }
    if (engine::Scenes::Active().Name() == "TitleScene") {
        listReservedLoadQuest.push_back(questID);
        if (callback) callback(true);
        return;
    }
    if (row->loadImmediate == 1) {
        if (const SystemPointer system = AddQuestTrigger(row, false)) system->OnEvent(QuestEvent::QuestOnStartQuest);
        return;
    }
    engine::AsyncStepExecutor::Start(AddQuestTriggerAsync(row, [callback](const SystemPointer& system) {
        if (callback) callback(system != nullptr);
        if (system) system->OnEvent(QuestEvent::QuestOnStartQuest);
    }));
}

engine::Routine QZQuestTriggerManager::AddQuestTriggerAsync(const THQuestList* questListItem,
                                                            std::function<void(SystemPointer)> result) {
    if (!questListItem) {
        result(nullptr);
        co_return;
    }
    const CountedLoad counted(loadingTriggerAsyncCount);
    const std::uint32_t session = m_session;
    const auto system = std::make_shared<QZQuestTriggerSystem>();
    system->questID = questListItem->key;
    co_await system->LoadAsync(SundriesFunc::GetAssetPath(questListItem->triggerName, ".xml"));

    if (!system->isLoaded() || session != m_session) {
        system->Free();
        result(nullptr);
        co_return;
    }
    listQuestTrigger.push_back({system, false});
    result(system);
}

engine::Routine QZQuestTriggerManager::LoadReserveTriggerAsync(std::string currentSceneName) {
    const std::uint32_t session = m_session;
    for (std::size_t index = 0; index < listReservedLoadQuest.size();) {
        const THQuestList* row = FindQuestRow(listReservedLoadQuest[index]);
        if (row && currentSceneName == "TutorialScene" && row->moveToturialScene == 0) {
            ++index;
            continue;
        }
        co_await AddQuestTriggerAsync(row, [](const SystemPointer& system) {
            if (!system) return;
            system->OnEvent(QuestEvent::QuestOnStartQuestWhenLogin);
            system->OnEvent(QuestEvent::QuestOnStartQuest);
        });
        if (session != m_session || index >= listReservedLoadQuest.size()) co_return;
        listReservedLoadQuest.erase(listReservedLoadQuest.begin() + static_cast<std::ptrdiff_t>(index));
    }
}

void QZQuestTriggerManager::RemoveQuestTrigger(std::int32_t questID, bool checkDontDestroyImmidiate,
                                               bool canRemoveLibraryTrigger) {
    const QuestTriggerInfo* quest = Find(questID);
    if (!quest) return;
    if (checkDontDestroyImmidiate && quest->triggerSystem->dontDestroyImmidiate) return;
    if (quest->useLibraryTrigger && !canRemoveLibraryTrigger) return;
    if (std::ranges::find(listReserveRemove, quest->triggerSystem) == listReserveRemove.end())
        listReserveRemove.push_back(quest->triggerSystem);
}

const QZQuestTriggerManager::QuestTriggerInfo* QZQuestTriggerManager::Find(std::int32_t questID) const {
    for (const QuestTriggerInfo& quest : listQuestTrigger)
        if (quest.triggerSystem->questID == questID) return &quest;
    return nullptr;
}

QZQuestTriggerManager::SystemPointer QZQuestTriggerManager::GetQuestTrigger(std::int32_t questID) const {
    const QuestTriggerInfo* quest = Find(questID);
    return quest ? quest->triggerSystem : nullptr;
}

bool QZQuestTriggerManager::IsWorkingQuestTrigger(std::int32_t questID) const {
    const QuestTriggerInfo* quest = Find(questID);
    return quest && quest->triggerSystem->wasItTriggerOnce;
}

void QZQuestTriggerManager::ReloadTriggers() {
    for (const QuestTriggerInfo& quest : listQuestTrigger)
        quest.triggerSystem->ReloadSceneObject();
}

engine::Routine QZQuestTriggerManager::ReloadTriggersAsync() {
    std::vector<engine::RoutineHandle> reloads;
    for (const QuestTriggerInfo& quest : listQuestTrigger)
        reloads.push_back(engine::AsyncStepExecutor::Start(quest.triggerSystem->ReloadSceneObjectAsync()));
    while (std::ranges::any_of(reloads, &engine::RoutineHandle::IsRunning))
        co_await engine::NextFrame();
}

} // namespace game
