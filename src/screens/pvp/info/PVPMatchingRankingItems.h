/// The rankings of PvP: the best of the player's tier, and the player among friends.
#pragma once

#include "records/server/PvpRecords.h"
#include "screens/pvp/PVPUser.h"
#include "ui/components/lists/GridList.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class TopRankingText;

class PVPMatchingRankingItem : public SetToAllComponentItemDataComponentsWithType<PVPUserInfo>, public PVPUserParts {
    ENGINE_CLASS(PVPMatchingRankingItem, SetToAllComponentItemDataComponentsWithType<PVPUserInfo>)

public:
    using SetToAllComponentItemDataComponents::Set;
    /// Does nothing for an entry of another season.
    void OnClickFriendProfile();

protected:
    bool Set() override;

private:
    engine::Ref<engine::GameObject> mine;
    engine::Ref<TopRankingText> topRankingText;
    engine::Ref<engine::GameObject> refresh; // marks an entry of another season
};

class PVPMatchingRankingItems : public GridList<PVPUserInfo> {
    ENGINE_CLASS(PVPMatchingRankingItems, GridList<PVPUserInfo>)

public:
    /// Whether entries of another season than the player's are marked.
    enum class CheckSeason { No, Yes };

    using GridList::SetItems;
    /// For its tab's appearance.
    virtual void SetItems(bool first);
    /// Takes the records as its entries, and marks them.
    virtual void SetData(const RecordList<PVPUserInfo>& users, CheckSeason checkSeason);
    /// 0 when the player isn't among the entries.
    std::int32_t GetMyUserRank() const;

protected:
    void SetMyInfo();

    engine::Ref<PrefabParts> myItem; // the player's own line
    ItemList items;
    std::shared_ptr<PVPUserInfo> myInfo;
};

/// The client ranks friends itself, by their points.
class PVPMatchingFriendRankingItems : public PVPMatchingRankingItems {
    ENGINE_CLASS(PVPMatchingFriendRankingItems, PVPMatchingRankingItems)

public:
    using PVPMatchingRankingItems::SetItems;
    void SetItems(bool first) override;
    /// Seasons are always checked. Equal points share a rank, and the next one skips the shared places.
    void SetData(const RecordList<PVPUserInfo>& users, CheckSeason checkSeason) override;
};

} // namespace game
