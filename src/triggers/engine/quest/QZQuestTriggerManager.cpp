#include "triggers/engine/quest/QZQuestTriggerManager.h"

#include "assets/loader/AssetLoads.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Scenes.h"
#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "triggers/actions/guides/GuideTargets.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

using QuestEvent = TriggerEvent::EventType;

const THQuestList* FindQuestRow(std::int32_t questID) {
    return GTableMng::Instance().Key2Item<THQuestList>(questID);
}

/// A script listens to the buttons of a view from its appearing on, which for these was before the script.
void ListenToShownViews(QZQuestTriggerSystem& system) {
    for (const auto& [viewName, buttons] : std::map(system.onClickButtonSystem.dicReserveOnClickEvent)) {
        const ViewTable::Item* item = buttons.empty() ? nullptr : UI::Manager::viewTable().GetViewFromName(viewName);
        const auto open = item ? SundriesFunc::FindUIViews(item->viewClassName()) : std::nullopt;
        if (!open) continue;
        for (const engine::Ref<ViewController>& view : *open)
            if (view && view->IsShowingOrShown())
                system.OnEvent(QuestEvent::OnOpenCloseUISystem, {engine::Ref<View>(view), true, false});
    }
}

/// What a script has put into the world, the actions of its newer copy find too.
void ShareCreated(const QZQuestTriggerSystem& earlier, QZQuestTriggerSystem& newer) {
    for (const auto& [name, effects] : earlier.dicCreateObjectInfo)
        for (auto& known = newer.dicCreateObjectInfo[name]; const engine::Ref<engine::GameObject>& effect : effects)
            if (std::ranges::count(known, effect) == 0) known.push_back(effect);
    for (const std::string_view name : {GuideNames::Highlights, GuideNames::HighlightCarriers})
        if (const auto* components = earlier.GetCreateComponentInfo(name))
            for (const engine::Ref<engine::Component>& component : *components)
                newer.AddCreateComponentInfo(name, component);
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
        if (quests[index].Hears(eventType)) quests[index].triggerSystem->OnEvent(eventType, arguments);
}

bool QZQuestTriggerManager::QuestTriggerInfo::IsCopyOf(const QuestTriggerInfo& other) const {
    return triggerSystem->questID == other.triggerSystem->questID && useLibraryTrigger == other.useLibraryTrigger;
}

bool QZQuestTriggerManager::QuestTriggerInfo::IsReplaced() const {
    return hasNewerCopy && !triggerSystem->dontDestroyImmidiate;
}

/// A replaced script may still wait for a unit's death, so it goes on hearing of units. While it has a guide open it
/// hears everything, since only its own triggers close that.
bool QZQuestTriggerManager::QuestTriggerInfo::Hears(TriggerEvent::EventType eventType) const {
    using enum TriggerEvent::EventType;
    return !IsReplaced() || triggerSystem->HasOpenView() || eventType == OnUnitCreateSystem ||
           eventType == OnUnitDeadSystem || eventType == OnUnitReviveSystem || eventType == OnPlayerTagSystem;
}

void QZQuestTriggerManager::ForgetStage() {
    for (const QuestTriggerInfo& quest : Instance().listQuestTrigger)
        quest.triggerSystem->ForgetStage();
}

void QZQuestTriggerManager::Finalization() {
    Singleton::Finalization();
    ++m_session;
    listReserveRemove.clear();
    listReservedLoadQuest.clear();
    m_loading.clear();
    for (const QuestTriggerInfo& quest : std::exchange(listQuestTrigger, {}))
        quest.triggerSystem->Free();
}

void QZQuestTriggerManager::Update() {
    RemoveReserved();
    RemoveReplaced();
    ShareOutClicks();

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
        End(system);
    }
}

/// A guide that is open stays as long as the quest.
void QZQuestTriggerManager::RemoveReplaced() {
    for (std::size_t index = 0; index < listQuestTrigger.size();) {
        const QuestTriggerInfo& quest = listQuestTrigger[index];
        const QZQuestTriggerSystem& system = *quest.triggerSystem;
        const auto newer = std::ranges::find_if(listQuestTrigger, [&](const QuestTriggerInfo& other) {
            return other.IsCopyOf(quest) && !other.IsReplaced();
        });
        const bool hasNewer = newer != listQuestTrigger.end();
        if (!quest.IsReplaced() || system.hasProcessingAction() || (system.HasOpenView() && hasNewer)) {
            ++index;
            continue;
        }
        if (hasNewer) ShareCreated(system, *newer->triggerSystem); // it may have gone on for a while
        End(quest.triggerSystem);
    }
}

/// Once an update, and not at the click: its answer may close the guide, and the newer copy would hear that click too.
void QZQuestTriggerManager::ShareOutClicks() {
    for (std::size_t index = 0; index < listQuestTrigger.size(); ++index) {
        const SystemPointer system = listQuestTrigger[index].triggerSystem;
        const bool isMuted = !AnswersClicks(listQuestTrigger[index]);
        // While it was muted and replaced, it heard of no view that opened.
        if (std::exchange(system->onClickButtonSystem.isMuted, isMuted) && !isMuted) ListenToShownViews(*system);
    }
}

/// Of a script's copies one answers clicks: that whose guide was opened last, or else the newest.
bool QZQuestTriggerManager::AnswersClicks(const QuestTriggerInfo& quest) const {
    const QuestTriggerInfo* guiding = nullptr;
    for (const QuestTriggerInfo& other : listQuestTrigger)
        if (other.IsCopyOf(quest) && other.triggerSystem->HasOpenView()) guiding = &other;
    return guiding && guiding->IsReplaced() ? guiding == &quest : !quest.IsReplaced();
}

void QZQuestTriggerManager::End(SystemPointer system) {
    system->Free();
    std::erase_if(listQuestTrigger, [&](const QuestTriggerInfo& quest) { return quest.triggerSystem == system; });
    std::erase(listReserveRemove, system);
}

void QZQuestTriggerManager::Add(const SystemPointer& system, bool useLibraryTrigger) {
    const QuestTriggerInfo added{system, useLibraryTrigger};
    for (QuestTriggerInfo& quest : listQuestTrigger) {
        if (!quest.IsCopyOf(added)) continue;
        quest.hasNewerCopy = true;
        system->wasItTriggerOnce |= quest.triggerSystem->wasItTriggerOnce; // the quest is as far as it was
        ShareCreated(*quest.triggerSystem, *system);
    }
    listQuestTrigger.push_back(added);
    ListenToShownViews(*system);
    for (const QuestTriggerInfo& quest : listQuestTrigger)
        if (quest.IsCopyOf(added)) quest.triggerSystem->onClickButtonSystem.isMuted = !AnswersClicks(quest);
}

QZQuestTriggerManager::SystemPointer QZQuestTriggerManager::AddQuestTrigger(const THQuestList* questListItem,
                                                                            bool useDialogTrigger) {
    if (!questListItem) return nullptr;
    const std::string_view name = useDialogTrigger ? questListItem->libraryTrigger : questListItem->triggerName;
    auto system = std::make_shared<QZQuestTriggerSystem>();
    if (!system->Load(SundriesFunc::GetAssetPath(name, ".xml"))) return nullptr;

    system->questID = questListItem->key;
    Add(system, useDialogTrigger);
    return system;
}

void QZQuestTriggerManager::AddQuestTriggerAsync(std::int32_t questID, std::function<void(bool)> callback) {
    const THQuestList* row = FindQuestRow(questID);
    if (!row) {
        if (callback) callback(false);
        return;
    }
    // A script that waits for its scene, or is being loaded, has yet to begin.
    const bool isComing =
        std::ranges::count(listReservedLoadQuest, questID) > 0 ||
        std::ranges::count(m_loading, questID, [](const auto& system) { return system->questID; }) > 0;
    if (isComing || engine::Scenes::Active().Name() == "TitleScene") {
        if (!isComing) listReservedLoadQuest.push_back(questID);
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
    const auto system = std::make_shared<QZQuestTriggerSystem>();
    system->questID = questListItem->key;
    DropLoading(system->questID);
    m_loading.push_back(system);
    co_await system->LoadAsync(SundriesFunc::GetAssetPath(questListItem->triggerName, ".xml"));

    const bool isWanted = std::erase(m_loading, system) > 0;
    if (!isWanted || !system->isLoaded()) {
        system->Free();
        result(nullptr);
        co_return;
    }
    Add(system, false);
    result(system);
}

void QZQuestTriggerManager::DropLoading(std::int32_t questID) {
    std::erase_if(m_loading, [=](const SystemPointer& system) { return system->questID == questID; });
}

engine::Routine QZQuestTriggerManager::LoadReserveTriggerAsync(std::string currentSceneName) {
    const auto belongsHere = [&](std::int32_t questID) {
        const THQuestList* row = FindQuestRow(questID);
        return currentSceneName != "TutorialScene" || !row || row->moveToturialScene != 0;
    };
    // Quests may be added and removed while one of them loads.
    for (const std::uint32_t session = m_session; session == m_session;) {
        const auto next = std::ranges::find_if(listReservedLoadQuest, belongsHere);
        if (next == listReservedLoadQuest.end()) co_return;
        const THQuestList* row = FindQuestRow(*next);
        listReservedLoadQuest.erase(next);
        co_await AddQuestTriggerAsync(row, [](const SystemPointer& system) {
            if (!system) return;
            system->OnEvent(QuestEvent::QuestOnStartQuestWhenLogin);
            system->OnEvent(QuestEvent::QuestOnStartQuest);
        });
    }
}

void QZQuestTriggerManager::RemoveQuestTrigger(std::int32_t questID, bool checkDontDestroyImmidiate,
                                               bool canRemoveLibraryTrigger) {
    if (!canRemoveLibraryTrigger) {
        std::erase(listReservedLoadQuest, questID);
        DropLoading(questID);
    }
    for (const QuestTriggerInfo& quest : listQuestTrigger) {
        const SystemPointer& system = quest.triggerSystem;
        if (system->questID != questID || quest.useLibraryTrigger != canRemoveLibraryTrigger) continue;
        if (quest.IsReplaced() || (checkDontDestroyImmidiate && system->dontDestroyImmidiate)) continue;
        if (std::ranges::find(listReserveRemove, system) == listReserveRemove.end())
            listReserveRemove.push_back(system);
    }
}

const QZQuestTriggerManager::QuestTriggerInfo* QZQuestTriggerManager::Find(std::int32_t questID) const {
    for (const QuestTriggerInfo& quest : listQuestTrigger)
        if (quest.triggerSystem->questID == questID && !quest.IsReplaced()) return &quest;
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
