/// The parts of a history of live matches. The server keeps none, so the list stays empty and the popup asks for
/// nothing.
#pragma once

#include "records/server/PvpRecords.h"
#include "screens/pvp/PVPUser.h"
#include "ui/components/lists/GridList.h"
#include "ui/framework/views/ViewController.h"

namespace game {

/// One match.
class SyncPVPMatchingHistoryItem : public SetToAllComponentItemDataComponentsWithType<PVPHistoryInfo>,
                                   public PVPUserParts {
    ENGINE_CLASS(SyncPVPMatchingHistoryItem, SetToAllComponentItemDataComponentsWithType<PVPHistoryInfo>)

public:
    struct ResultObjects {
        ENGINE_RECORD(ResultObjects)
        std::vector<engine::Ref<engine::GameObject>> objects;
    };

    /// A result below 0 hides both.
    bool SetResultAndPoint(std::int32_t result, std::int32_t point);

    void OnClickFriendProfile();
    /// Live matches aren't recorded.
    void OnClickReplay() {}

protected:
    bool Set() override;

private:
    engine::Ref<engine::GameObject> resultObjectRoot;
    std::vector<ResultObjects> listResultObjects; // for a win, a defeat and a draw
};

class SyncPVPMatchingHistoryItems : public GridList<PVPHistoryInfo> {
    ENGINE_CLASS(SyncPVPMatchingHistoryItems, GridList<PVPHistoryInfo>)

public:
    using Base::SetItems;
    void SetItems() {}
};

class SyncPVPMatchingHistoryPopup : public ViewControllerInModal {
    ENGINE_CLASS(SyncPVPMatchingHistoryPopup, ViewControllerInModal)

public:
    void RequestSyncMatchHistories() {}

private:
    engine::Ref<SyncPVPMatchingHistoryItems> items;
};

} // namespace game
