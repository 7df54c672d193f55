/// The mailbox. Its list sends the requests that take mails (PostItems.h); the screen gathers their replies into one
/// popup of rewards.
#pragma once

#include "net/http/Listening.h"
#include "records/server/ServerRecord.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class BaseItemData;
class PostNewMarkPrefabParts;
struct AcquireFriendshipPointResponse;
struct AcquireMailItemResponse;
struct RewardInfo;

class PostUI : public Listening<ViewControllerInMain> {
    ENGINE_CLASS(PostUI, Listening<ViewControllerInMain>)

public:
    /// The action runs when the player has left it, but not when it goes with its scene.
    static engine::Routine OpenMine(Action closeCallback = {});

    void RefreshNewMarks();
    /// Waits for the reply that takes that many mails, if any, and for that of the friendship points; then shows what
    /// came. A wait that is under way is given up.
    void WaitReceiveItemsPackets(std::int32_t postItemRequestCount, bool friendshipPacket);
    /// For a request that has ended without any reply.
    void StopWaitingForMails() { m_waitForPostItem = false; }
    void StopWaitingForFriendship() { m_waitForFriendshipItem = false; }

protected:
    void OnViewCreate() override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDestroy() override;

private:
    engine::Routine RequestPosts();
    engine::Routine ShowReceivedItems();
    void AddReceivedWealth(const RecordList<RewardInfo>& rewards);

    void OnRecvAcquirePost(const AcquireMailItemResponse& response);
    void OnRecvFriendshipPost(const AcquireFriendshipPointResponse& response);
    void OnRecvReadNoticePost() { onReceiveReward.Call(); }

    engine::BoundEvent<> onReceivePosts;
    engine::BoundEvent<> onReceiveReward;

    std::vector<engine::Ref<PostNewMarkPrefabParts>> m_newMarks;

    engine::RoutineHandle m_receiving;
    std::vector<std::shared_ptr<BaseItemData>> m_receiveItems;
    RecordList<RewardInfo> m_rewards;
    std::int32_t m_postItemRequestCount = 0;
    bool m_waitForPostItem = false;
    bool m_waitForFriendshipItem = false;
    bool m_isMailSkipped = false;
};

} // namespace game
