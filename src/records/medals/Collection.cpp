/*
 * Keeps the pages of the collection book and the record that shows one entry. Entries are added,
 * sorted and marked as collected, and the page's reward state is worked out from them. Records
 * share the entry with its page, so they see later changes of `isNew`, but they keep their own
 * copy of its state.
 */
#include "records/medals/Collection.h"

#include "engine/base/StableSort.h"

namespace game {

void CollectionGroup::AddCollection(std::int32_t dataID, std::int32_t collectionTargetID, std::int32_t sortOrder) {
    collections.push_back(std::make_shared<Collection>(Collection{dataID, collectionTargetID, sortOrder}));
}

void CollectionGroup::SortCollection() {
    // Entries with equal sort orders stay in the order in which they were added.
    engine::StableSort(collections,
                       [](const auto& left, const auto& right) { return left->sortOrder < right->sortOrder; });
}

std::shared_ptr<Collection> CollectionGroup::GetCollection(std::int32_t collectionTargetID) const {
    const auto found = std::ranges::find(collections, collectionTargetID, &Collection::collectionTargetID);
    return found == collections.end() ? nullptr : *found;
}

void CollectionGroup::SetCollected(const std::vector<std::int32_t>& collectTargetIds, bool isNew) {
    for (const std::int32_t targetID : collectTargetIds) {
        const std::shared_ptr<Collection> entry = GetCollection(targetID);
        // Ids that aren't on this page are passed over.
        if (!entry) continue;
        entry->state = CollectionState::Get;
        entry->isNew = isNew;
    }
    UpdateRewardState();
}

void CollectionGroup::UpdateRewardState() {
    using enum CollectionGroupRewardState;
    // A reward once taken is final; without this a full page would become Rewardable again.
    if (rewardState == Rewarded) return;
    const auto collected = std::ranges::count(collections, CollectionState::Get, &Collection::state);
    // With a maximum of 10, a page of 8 entries has NoReward even if all are collected. With 10
    // entries, 9 collected give InProgress and 10 give Rewardable.
    if (std::ssize(collections) < collectionMaxCount)
        rewardState = NoReward;
    else
        rewardState = collected == std::ssize(collections) ? Rewardable : InProgress;
}

bool CollectionGroup::HasNewCollection() const {
    return std::ranges::any_of(collections,
                               [](const auto& entry) { return entry->state == CollectionState::Get && entry->isNew; });
}

void CollectionGroup::ClearNewCollection() {
    for (const auto& entry : collections)
        entry->isNew = false;
}

bool CollectionData::Set(std::shared_ptr<Collection> collection, const CollectionGroup& group) {
    // The entry goes first, because `collectionTargetID()` reads it.
    if (!SetCollection(std::move(collection)) || !SetCharacterID(collectionTargetID())) return false;
    m_pageType = group.pageType;
    return true;
}

bool CollectionData::SetCollection(std::shared_ptr<Collection> collection) {
    if (!collection) return Refuse();
    m_collectionState = collection->state;
    m_collection = std::move(collection);
    return true;
}

} // namespace game
