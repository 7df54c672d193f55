/// The collection book: which characters the player has had, which pages have a reward, and the showing of new medals.
#pragma once

#include "core/ITFBase.h"
#include "engine/base/OrderedMap.h"
#include "net/http/ListeningComponent.h"
#include "records/medals/Collection.h"
#include "records/server/WealthRecords.h"

#include <functional>

namespace game {

struct CompleteGeneralPageResponse;
struct CompleteLegendPageResponse;
struct LoginResponse;
struct MedalInfoResponseBundle;

class DictionaryTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(DictionaryTF, ListeningComponent)

public:
    static constexpr std::int32_t GENERAL_ITEM_COUNT = 12;
    static constexpr std::int32_t LEGENDARY_MATERIAL_COUNT = 6;
    static constexpr std::int32_t LEGENDARY_ITEM_COUNT = 1;

    using PageRef = std::shared_ptr<CollectionGroup>;
    /// By their ids, in the order of the table.
    using Pages = engine::OrderedMap<std::int32_t, PageRef>;
    using Ids = std::vector<std::int32_t>;
    using Action = std::function<void()>;

    /// Builds all pages anew, with nothing collected.
    void InitializeData();

    // What isn't in the book gives null. A search through both sections starts with the legendary one.

    const Pages& GetCollectionGroupDic(CollectionType type) const;
    PageRef GetCollectionGroup(CollectionType type, std::int32_t pageID) const;
    std::vector<PageRef> GetCollectionGroupsByTargetID(std::int32_t collectionTargetID) const;
    PageRef GetCollectionGroupByTargetID(std::int32_t collectionTargetID) const;
    std::shared_ptr<Collection> GetCollectionByTargetID(CollectionType type, std::int32_t targetID) const;
    std::optional<CollectionAlarm> CreateCollectionAlarm(std::int32_t itemID) const;
    std::vector<std::shared_ptr<CollectionData>> CreateCollectionDataList(CollectionType type,
                                                                          std::int32_t pageID) const;
    static std::vector<std::shared_ptr<CollectionData>> CreateCollectionDataList(const PageRef& page);

    /// The first page that a new entry has made rewardable.
    PageRef HasNewRewardableCollection(CollectionType type) const;
    bool HasRewardableCollection(CollectionType type) const;
    bool HasNewCollection(CollectionType type) const;
    void ClearNewCollection(CollectionType type, std::int32_t pageID);

    void SetRewarded_GeneralCollection(std::int32_t pageID) { SetRewarded(CollectionType::General, {pageID}); }
    void SetRewarded_GeneralCollection(const Ids& pageIDs) { SetRewarded(CollectionType::General, pageIDs); }
    void SetRewarded_LegendCollection(std::int32_t pageID) { SetRewarded(CollectionType::Legendary, {pageID}); }
    void SetRewarded_LegendCollection(const Ids& pageIDs) { SetRewarded(CollectionType::Legendary, pageIDs); }
    /// Marks the entries on all pages that list them.
    void SetCollected(const engine::NullableList<std::int32_t>& collectTargetIds, bool isNew);
    void SetNewRewardCollected(const RecordList<RewardInfo>& rewards);
    /// Marks one reward as new, whatever its type.
    void SetNewRewardCollected(const std::shared_ptr<RewardInfo>& reward);

    // New medals are shown one after the other: the character, if `showDialog`, then its place in the book. That ends
    // with the scene, and then without `onCloseView`.

    /// Each character once.
    static Ids GetNewMedalIDList(const RecordList<RewardInfo>& rewards);
    static void ShowNewMedalList(const RecordList<RewardInfo>& rewards, bool showDialog, Action onCloseView);
    static engine::Routine ShowNewMedalListAsync(const RecordList<RewardInfo>& rewards, bool showDialog,
                                                 Action onCloseView);
    static engine::Routine ShowNewMedalListAsync(Ids newMedalIds, bool showDialog, Action onCloseView);
    static engine::Routine ShowNewMedalAsync(std::int32_t newMedalId, bool showDialog, Ids nextMedalIds,
                                             Action onCloseView);

    /// The showing has ended during a tutorial, whose triggers wait for this.
    bool NewMedalAlarmClose = false;

protected:
    void OnCreate() override;

private:
    void SetRewarded(CollectionType type, const Ids& pageIDs);

    void OnRecvLogin(const LoginResponse& response);
    void OnRecvCompleteGeneralPage(const CompleteGeneralPageResponse& response);
    void OnRecvCompleteLegendPage(const CompleteLegendPageResponse& response);
    void OnReceiveMedalInfo(const MedalInfoResponseBundle& response);

    Pages m_generalPages;
    Pages m_legendPages;
};

} // namespace game
