/// The pages of the collection book, their entries, and the record by which a cell shows one.
#pragma once

#include "records/medals/MedalData.h"

namespace game {

enum class CollectionType : std::int32_t { General = 0, Legendary = 1 };
enum class CollectionState : std::int32_t { None = 0, NotGet = 1, Get = 2 };
enum class CollectionGroupRewardState : std::int32_t { InProgress = 0, Rewardable = 1, Rewarded = 2, NoReward = 3 };

/// One entry of a page.
struct Collection {
    std::int32_t dataID = 0;             ///< Its row in the table of pages.
    std::int32_t collectionTargetID = 0; ///< The character to be got.
    std::int32_t sortOrder = 0;
    CollectionState state = CollectionState::NotGet;
    bool isNew = false;
};

/// One page.
struct CollectionGroup {
    CollectionGroup(CollectionType collectionType, std::int32_t pageID, std::int32_t collectionMaxCount,
                    TableEnum::pageType pageType)
        : collectionType(collectionType), pageID(pageID), pageType(pageType), collectionMaxCount(collectionMaxCount) {}

    void AddCollection(std::int32_t dataID, std::int32_t collectionTargetID, std::int32_t sortOrder);
    void SortCollection();
    /// Null for a character that isn't on the page.
    std::shared_ptr<Collection> GetCollection(std::int32_t collectionTargetID) const;
    bool ExistsCollection(std::int32_t collectionTargetID) const {
        return GetCollection(collectionTargetID) != nullptr;
    }

    void SetCollected(const std::vector<std::int32_t>& collectTargetIds, bool isNew);
    void UpdateRewardState();
    void SetRewarded() { rewardState = CollectionGroupRewardState::Rewarded; }
    bool HasNewCollection() const;
    void ClearNewCollection();

    CollectionType collectionType;
    std::int32_t pageID;
    TableEnum::pageType pageType;
    std::vector<std::shared_ptr<Collection>> collections;
    CollectionGroupRewardState rewardState = CollectionGroupRewardState::InProgress;
    std::int32_t collectionMaxCount; ///< A page with fewer entries has no reward.
};

/// What the popups show for a medal that is new in the book.
struct CollectionAlarm {
    std::shared_ptr<CollectionGroup> group;
    std::int32_t collectionTargetID = 0;
};

class CollectionData : public CharacterData {
public:
    static std::shared_ptr<CollectionData> CreateDummyData() { return std::make_shared<CollectionData>(); }

    std::string_view prefix() const override { return "Collection"; }
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<CollectionData>(*this); }

    const std::shared_ptr<Collection>& collection() const { return m_collection; }
    /// The entry's state when the record was set.
    CollectionState collectionState() const { return m_collectionState; }
    TableEnum::pageType pageType() const { return m_pageType; }
    bool isNew() const { return m_collection && m_collection->isNew; }
    std::int32_t collectionTargetID() const { return m_collection ? m_collection->collectionTargetID : 0; }

    using CharacterData::Set;
    bool Set(std::shared_ptr<Collection> collection, const CollectionGroup& group);
    /// The entry alone, without its character.
    bool SetCollection(std::shared_ptr<Collection> collection);

    std::int32_t number = 0; ///< On its page; the screen counts it.

private:
    std::shared_ptr<Collection> m_collection;
    CollectionState m_collectionState{};
    TableEnum::pageType m_pageType{};
};

} // namespace game
