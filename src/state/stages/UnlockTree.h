/// What the player has opened, as a tree: world groups, worlds, chapters, areas, stages.
///
/// Nodes are only ever added, and live as long as their tree. Whether a node is open isn't stored: it is while a stage
/// below it is, and a wanted stage comes and goes with its dungeon.
#pragma once

#include "engine/base/OrderedMap.h"
#include "records/stages/MapData.h"
#include "records/stages/StageData.h"

namespace game {

/// A node with children, in the order in which they were added.
template <class CHILD>
class UnlockedSub {
public:
    explicit UnlockedSub(std::int32_t id) : m_id(id) {}
    UnlockedSub(const UnlockedSub&) = delete;
    virtual ~UnlockedSub() = default;

    std::int32_t id() const { return m_id; }

    /// False when the id is taken: the earlier child stays.
    bool AddSub(std::int32_t subID, std::unique_ptr<CHILD> child) {
        return m_subs.emplace(subID, std::move(child)).second;
    }
    /// Null when the id is taken, or no such child can be made.
    CHILD* CreateAndAddSub(std::int32_t subID) {
        std::unique_ptr<CHILD> child = CreateSub(subID);
        return child && AddSub(subID, std::move(child)) ? TryGetSub(subID) : nullptr;
    }
    /// Open or not.
    CHILD* AddOrGetSub(std::int32_t subID) {
        CHILD* child = TryGetSub(subID);
        return child ? child : CreateAndAddSub(subID);
    }
    /// The child, if it is open or that doesn't matter.
    CHILD* HasSub(std::int32_t subID, bool alsoImpossible = false) const {
        CHILD* child = TryGetSub(subID);
        return child && (alsoImpossible || child->IsPossible()) ? child : nullptr;
    }
    /// Whether any child is open.
    bool HasAnySub() const {
        return std::ranges::any_of(m_subs, [](const auto& entry) { return entry.second->IsPossible(); });
    }
    bool IsPossible() const { return HasAnySub(); }

protected:
    /// Open or not.
    std::vector<CHILD*> subs() const {
        std::vector<CHILD*> children;
        for (const auto& [subID, child] : m_subs)
            children.push_back(child.get());
        return children;
    }

private:
    virtual std::unique_ptr<CHILD> CreateSub(std::int32_t subID) = 0;

    CHILD* TryGetSub(std::int32_t subID) const {
        const auto found = m_subs.find(subID);
        return found == m_subs.end() ? nullptr : found->second.get();
    }

    std::int32_t m_id;
    engine::OrderedMap<std::int32_t, std::unique_ptr<CHILD>> m_subs;
};

template <class PARENT>
class UnlockedParent {
public:
    explicit UnlockedParent(PARENT& parent) : m_parent(parent) {}
    PARENT& parent() const { return m_parent; }

private:
    PARENT& m_parent;
};

template <class PARENT, class CHILD>
class UnlockedSubWithParent : public UnlockedSub<CHILD>, public UnlockedParent<PARENT> {
public:
    UnlockedSubWithParent(PARENT& parent, std::int32_t id) : UnlockedSub<CHILD>(id), UnlockedParent<PARENT>(parent) {}
};

class Unlocked;
class UnlockedWorldGroup;
class UnlockedWorld;
class UnlockedChapter;
class UnlockedArea;

class UnlockedStage : public UnlockedParent<UnlockedArea> {
public:
    UnlockedStage(UnlockedArea& area, std::shared_ptr<StageData> data)
        : UnlockedParent(area), stageData(std::move(data)) {}

    std::int32_t stageID() const { return stageData->stageID; }
    bool IsPossible() const;

    const std::shared_ptr<StageData> stageData;
};

class UnlockedArea : public UnlockedSubWithParent<UnlockedChapter, UnlockedStage> {
public:
    using UnlockedSubWithParent::UnlockedSubWithParent;
    std::int32_t areaID() const { return id(); }
    std::vector<UnlockedStage*> stages() const { return subs(); }

private:
    std::unique_ptr<UnlockedStage> CreateSub(std::int32_t subID) override;
};

class UnlockedChapter : public UnlockedSubWithParent<UnlockedWorld, UnlockedArea> {
public:
    using UnlockedSubWithParent::UnlockedSubWithParent;
    std::int32_t chapterID() const { return id(); }
    std::vector<UnlockedArea*> areas() const { return subs(); }
    /// A new record; null without the chapter's row.
    std::shared_ptr<ChapterData> GetChapterData() const;

private:
    std::unique_ptr<UnlockedArea> CreateSub(std::int32_t subID) override;
};

class UnlockedWorld : public UnlockedSubWithParent<UnlockedWorldGroup, UnlockedChapter> {
public:
    using UnlockedSubWithParent::UnlockedSubWithParent;
    std::int32_t worldID() const { return id(); }
    std::vector<UnlockedChapter*> chapters() const { return subs(); }

private:
    std::unique_ptr<UnlockedChapter> CreateSub(std::int32_t subID) override;
};

class UnlockedWorldGroup : public UnlockedSubWithParent<Unlocked, UnlockedWorld> {
public:
    using UnlockedSubWithParent::UnlockedSubWithParent;
    std::int32_t worldGroupID() const { return id(); }
    std::vector<UnlockedWorld*> worlds() const { return subs(); }

private:
    std::unique_ptr<UnlockedWorld> CreateSub(std::int32_t subID) override;
};

/// The root.
class Unlocked : public UnlockedSub<UnlockedWorldGroup> {
public:
    template <class Node>
    using Reachable = engine::OrderedMap<std::int32_t, Node*>;

    Unlocked() : UnlockedSub(0) {}

    std::vector<UnlockedWorldGroup*> worldGroups() const { return subs(); }

    // The node in the place that the tables give it, with all above it. Null where a row is missing.

    UnlockedWorldGroup* AddOrGetWorldGroup(std::int32_t worldGroup) { return AddOrGetSub(worldGroup); }
    UnlockedWorld* AddOrGetWorld(std::int32_t worldID);
    UnlockedChapter* AddOrGetChapter(std::int32_t chapterID);
    UnlockedArea* AddOrGetArea(std::int32_t areaID);
    /// Also false for a stage that is there already.
    bool AddStage(std::int32_t stageID);

    // The node, if it is open at this moment.

    UnlockedWorld* HasWorld(std::int32_t worldID) const;
    UnlockedChapter* HasChapter(std::int32_t chapterID) const;
    UnlockedArea* HasArea(std::int32_t areaID) const;
    UnlockedStage* HasStage(std::int32_t stageID) const;

    // The nodes that were open at the last refresh. Screens ask these, many times over.

    const Reachable<UnlockedWorld>& unlockedWorlds() const { return m_worlds; }
    const Reachable<UnlockedChapter>& unlockedChapters() const { return m_chapters; }
    const Reachable<UnlockedArea>& unlockedAreas() const { return m_areas; }
    const Reachable<UnlockedStage>& unlockedStages() const { return m_stages; }
    /// The server's time of the last refresh.
    std::int64_t lastUpdatedTime() const { return m_lastUpdatedTime; }

    void SetDirty() { m_isDirty = true; }
    bool isDirty() const { return m_isDirty; }
    /// Refreshes a dirty tree.
    Unlocked& GetRefreshed();

private:
    std::unique_ptr<UnlockedWorldGroup> CreateSub(std::int32_t subID) override;
    void RefreshUnlocked();
    void RefreshChapter(UnlockedChapter& chapter);

    Reachable<UnlockedWorld> m_worlds;
    Reachable<UnlockedChapter> m_chapters;
    Reachable<UnlockedArea> m_areas;
    Reachable<UnlockedStage> m_stages;
    std::int64_t m_lastUpdatedTime = 0;
    bool m_isDirty = true;
};

} // namespace game
