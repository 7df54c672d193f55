/// The friends' tab of the live matches' lobby: who is online, and a button to invite each.
#pragma once

#include "core/CustomEventManager.h"
#include "net/http/Listening.h"
#include "records/server/PvpRecords.h"
#include "screens/pvp/PVPMatchingUI.h"
#include "ui/components/lists/GridList.h"

namespace game {

class SyncPVPMatchingUserItem : public PVPMatchingRivalItem<PVPMatchingFriendInfo> {
    ENGINE_CLASS(SyncPVPMatchingUserItem, PVPMatchingRivalItem<PVPMatchingFriendInfo>)

public:
    void OnClickBattle() override;
    void OnClickFriendProfile() override;

    /// A question whether the friend is online is under way.
    bool requestWait = false;

protected:
    bool Set() override;
    void OnDestroy() override;

private:
    void RefreshOnlineState();
};

class SyncPVPMatchingUserItems : public Listening<GridList<PVPMatchingFriendInfo>>, public IEventListener {
    ENGINE_CLASS(SyncPVPMatchingUserItems, Listening<GridList<PVPMatchingFriendInfo>>)

public:
    using Base::SetItems;
    /// The friends of the lobby's reply.
    void SetItems(bool withTween);
    /// Sorts those who are online first, then by their nicks.
    static bool SortCompare(const Item& left, const Item& right);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void UpdateLastOnlineState();
    void OnRecvOnlineUser();
    void OnRecvFriendlyMatchPacket() { RefreshAllViews(); }

    std::map<std::int64_t, bool> dicLastOnlineState; // as the cells show it
};

class SyncPVPMatchingUser : public View {
    ENGINE_CLASS(SyncPVPMatchingUser, View)

public:
    /// Empties the list.
    void SetItems();

protected:
    void OnViewDidAppear(bool first) override;

private:
    engine::Ref<SyncPVPMatchingUserItems> items;
    engine::Ref<engine::GameObject> emptyNotifyMessage;
};

} // namespace game
