/// Quests by their ids and in an order. The list sorts itself at the first ordered read after a change, and remembers
/// the answers of named searches until the next change.
#pragma once

#include "records/stages/QuestData.h"

#include <compare>
#include <unordered_map>

namespace game {

class QuestList {
public:
    using Match = std::function<bool(const QuestData&)>;

    explicit QuestList(std::string name) : m_name(std::move(name)) {}
    virtual ~QuestList() = default;

    const std::string& name() const { return m_name; }

    /// False for an id that is there already.
    bool Add(QuestRef quest);
    /// The quest of that id, or else that very record.
    bool Remove(const QuestRef& quest);
    void Clear();
    /// For whoever has changed a quest in a way that the order or a search depends on.
    void SetDirty();
    bool IsDirty() const { return m_isOrderDirty || m_isListDirty; }
    // These tell whether there was anything to do.
    bool ClearSortDirty();
    bool ClearListDirty();

    bool ContainsQuestID(std::int32_t id) const { return m_dictionary.contains(id); }
    /// Null for none.
    QuestRef TryGetByQuestID(std::int32_t id) const;

    // As the quests stand, sorted or not.

    const Quests& list() const { return m_list; }
    std::int32_t Count() const { return static_cast<std::int32_t>(m_list.size()); }
    QuestRef& Item(std::size_t index) { return m_list.at(index); }
    auto begin() const { return m_list.begin(); }
    auto end() const { return m_list.end(); }

    const Quests& sorted();

    // A key must name the test and all that the test depends on.

    /// The first in the sorted list; null for none.
    QuestRef Find(const Match& match);
    QuestRef Find(const std::string& methodKey, const Match& match);
    Quests FindAll(const Match& match, bool sorted);
    /// The answer lasts until a search follows a change.
    const Quests& FindAll(const std::string& methodKey, const Match& match, bool sorted);

    virtual std::partial_ordering Compare(const QuestData& q1, const QuestData& q2) const = 0;

    /// The server's time of the last change, or later: it grows with each change, also within one second. Screens
    /// rebuild when it differs from the one they saw.
    std::int64_t lastUpdatedTime = 0;

private:
    std::string m_name;
    Quests m_list;
    std::unordered_map<std::int32_t, QuestRef> m_dictionary;
    bool m_isOrderDirty = false;
    bool m_isListDirty = false;
    std::unordered_map<std::string, QuestRef> m_cacheOfFind;
    std::unordered_map<std::string, Quests> m_cacheOfFindAll;
};

/// In the order in which the game picks the quest of a stage or an area.
class QuestListForAll final : public QuestList {
public:
    using QuestList::QuestList;
    std::partial_ordering Compare(const QuestData& q1, const QuestData& q2) const override;
};

/// In the order in which screens show quests.
class QuestListForData final : public QuestList {
public:
    using QuestList::QuestList;
    std::partial_ordering Compare(const QuestData& q1, const QuestData& q2) const override;
    /// A quest that leads to the stage, chapter or world that the player is looking at comes first.
    static std::strong_ordering CompareToCurrentUI(const QuestData& q1, const QuestData& q2);
};

} // namespace game
