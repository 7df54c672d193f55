/*
 * Keeps quests in a map by id and in a vector for the order, and the two must hold the same
 * records. A change marks both the order and the remembered searches as stale; the next read sorts
 * the vector or empties the caches as it needs. The order comes from Compare in the derived class,
 * which chains several keys and ends with the quest's id.
 */
#include "state/quests/QuestList.h"

#include "core/time/TimeManager.h"
#include "engine/base/StableSort.h"
#include "state/quests/QuestExtension.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "ui/framework/manager/Manager.h"

namespace game {

bool QuestList::Add(QuestRef quest) {
    // The map decides about duplicates before the vector is touched, so a refused quest leaves
    // both as they were.
    if (!m_dictionary.emplace(quest->questID, quest).second) return false;
    m_list.push_back(std::move(quest));
    SetDirty();
    return true;
}

bool QuestList::Remove(const QuestRef& quest) {
    // The id goes first: if the list holds another record under the same id, that one is removed
    // and not the one passed in.
    const QuestRef byID = TryGetByQuestID(quest->questID);
    const QuestRef listed = byID ? byID : quest; // a copy: `quest` may be the list's own entry
    if (std::erase(m_list, listed) == 0 && !byID) return false;
    if (byID)
        m_dictionary.erase(byID->questID);
    else // it has lost the id that it was filed under
        std::erase_if(m_dictionary, [&](const auto& entry) { return entry.second == listed; });
    SetDirty();
    return true;
}

void QuestList::Clear() {
    m_dictionary.clear();
    m_list.clear();
    SetDirty();
}

void QuestList::SetDirty() {
    m_isOrderDirty = m_isListDirty = true;
    const engine::Ref<TimeManager> clock = TimeManager::Instance();
    // With 1000 stored and the clock at 1000 this gives 1001, and at 1005 it gives 1005. Without a
    // clock it still grows by one.
    lastUpdatedTime = std::max(lastUpdatedTime + 1, clock ? clock->now() : 0);
}

bool QuestList::ClearSortDirty() {
    if (!m_isOrderDirty) return false;
    // Compare is no strict weak order across mixed types, which std::sort and std::stable_sort
    // require, so don't put one of them here.
    engine::StableSort(m_list, [this](const QuestRef& q1, const QuestRef& q2) { return Compare(*q1, *q2) < 0; });
    m_isOrderDirty = false;
    return true;
}

bool QuestList::ClearListDirty() {
    if (!m_isListDirty) return false;
    m_cacheOfFind.clear();
    m_cacheOfFindAll.clear();
    m_isListDirty = false;
    return true;
}

QuestRef QuestList::TryGetByQuestID(std::int32_t id) const {
    const auto found = m_dictionary.find(id);
    return found == m_dictionary.end() ? nullptr : found->second;
}

const Quests& QuestList::sorted() {
    ClearSortDirty();
    return m_list;
}

QuestRef QuestList::Find(const Match& match) {
    ClearListDirty();
    // `match` runs during the walk over the list and must not add or remove quests.
    for (const QuestRef& quest : sorted())
        if (match(*quest)) return quest;
    return nullptr;
}

QuestRef QuestList::Find(const std::string& methodKey, const Match& match) {
    ClearSortDirty();
    ClearListDirty();
    // A null result is remembered too, so a search that found nothing isn't repeated until the
    // next change.
    if (const auto known = m_cacheOfFind.find(methodKey); known != m_cacheOfFind.end()) return known->second;
    // The search on the right runs before the key is inserted, so a `match` that throws leaves no
    // empty entry behind.
    return m_cacheOfFind[methodKey] = Find(match);
}

Quests QuestList::FindAll(const Match& match, bool sorted) {
    if (sorted) ClearSortDirty();
    ClearListDirty();
    Quests found;
    for (const QuestRef& quest : m_list)
        if (match(*quest)) found.push_back(quest);
    return found;
}

const Quests& QuestList::FindAll(const std::string& methodKey, const Match& match, bool sorted) {
    if (sorted) ClearSortDirty();
    ClearListDirty();
    // `sorted` is not part of the key. The first call fixes the order of the kept answer, so
    // sorted and unsorted searches need different keys.
    if (const auto known = m_cacheOfFindAll.find(methodKey); known != m_cacheOfFindAll.end()) return known->second;
    // Inserting other keys doesn't move the elements of an unordered_map, so references given out
    // earlier stay valid until the cache is emptied.
    return m_cacheOfFindAll[methodKey] = FindAll(match, sorted);
}

namespace {

/// The first of these that tells two quests apart.
std::partial_ordering FirstDifference(std::initializer_list<std::partial_ordering> orders) {
    for (const std::partial_ordering order : orders)
        if (order != 0) return order;
    return std::partial_ordering::equivalent;
}

std::partial_ordering CompareProgress(const QuestData& q1, const QuestData& q2) {
    return QuestExtension::GetCompareClearStateOrder(q1) <=> QuestExtension::GetCompareClearStateOrder(q2);
}

bool IsOnMainStack(std::string_view viewClass) {
    const engine::ClassTable* table = engine::Classes::Find(viewClass);
    return table && UI::Manager::IsPlayingHash(*table, ViewStackType::Main);
}

} // namespace

// Looking at the type of q1 alone is enough: withinGroup matters only if CompareTypeGroup finds
// the two equal, and then both are of one family or one type. The clear states are compared in
// reverse, so the higher state comes first.
std::partial_ordering QuestListForAll::Compare(const QuestData& q1, const QuestData& q2) const {
    using namespace QuestExtension;
    const QuestType type = q1.questType();
    std::partial_ordering withinGroup = std::partial_ordering::equivalent;
    if (IsStory(type))
        withinGroup = type <=> q2.questType();
    else if (IsAchievement(type))
        withinGroup = CompareProgress(q1, q2);
    else if (IsMission(type))
        withinGroup = q1.nextTime() <=> q2.nextTime();
    return FirstDifference({CompareTypeGroup(type, q2.questType()), withinGroup, q2.clearState() <=> q1.clearState(),
                            q1.questID <=> q2.questID});
}

// Cleared quests lead whatever their type: a cleared mission has -1 and stands before a main quest
// in play with 0. Then a story quest goes by type, progress and the later nextTime, a mission by
// progress and the earlier nextTime, and others by progress.
std::partial_ordering QuestListForData::Compare(const QuestData& q1, const QuestData& q2) const {
    using namespace QuestExtension;
    std::partial_ordering byType = CompareProgress(q1, q2);
    if (IsStory(q1.questType()))
        byType = FirstDifference(
            {GetCompareQuestType(q1) <=> GetCompareQuestType(q2), byType, q2.nextTime() <=> q1.nextTime()});
    else if (IsMission(q1.questType()))
        byType = FirstDifference({byType, q1.nextTime() <=> q2.nextTime()});

    const std::partial_ordering order = FirstDifference(
        {GetCompareClearStateOrderForCompleted(q1) <=> GetCompareClearStateOrderForCompleted(q2), byType});
    // The screens are consulted only on a tie, which spares the lookups for most keys that already
    // differ.
    return order != 0 ? order : FirstDifference({CompareToCurrentUI(q1, q2), q1.questID <=> q2.questID});
}

std::strong_ordering QuestListForData::CompareToCurrentUI(const QuestData& q1, const QuestData& q2) {
    const engine::Ref<StageTF> stages = QuestTF::stageTF();
    if (!stages) return std::strong_ordering::equal;

    struct Level {
        const char* view;
        bool (QuestData::*leadsTo)(std::int32_t) const;
        std::int32_t id;
    };
    // From the narrowest to the widest, which the loop relies on. With the chapter map open, the
    // stage is skipped, and chapter and world are compared.
    const Level levels[] = {{"StageUI", &QuestData::HasStage, stages->StageID()},
                            {"ChapterMapUI", &QuestData::HasChapter, stages->ChapterID()},
                            {"WorldMapUI", &QuestData::HasWorld, stages->worldID()}};
    bool isLookedAt = false; // who looks at a stage also looks at its chapter and its world
    for (const Level& level : levels) {
        isLookedAt = isLookedAt || IsOnMainStack(level.view);
        if (!isLookedAt) continue;
        // q2 stands on the left because false sorts before true: if only q1 leads there, the
        // result is less and q1 comes first.
        if (const auto order = (q2.*level.leadsTo)(level.id) <=> (q1.*level.leadsTo)(level.id); order != 0)
            return order;
    }
    return std::strong_ordering::equal;
}

} // namespace game
