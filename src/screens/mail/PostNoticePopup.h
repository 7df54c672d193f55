/// A notice in full, with its picture, its link and what it gives.
#pragma once

#include "net/http/Listening.h"
#include "screens/mail/PostItem.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class DialogTextHelper;
class DialogTextPrefabParts;
class InteractableOrNotButton;
struct ReadNoticeResponse;

class PostNoticePopup : public Listening<ViewControllerInMain> {
    ENGINE_CLASS(PostNoticePopup, Listening<ViewControllerInMain>)

public:
    static engine::Routine OpenMine(std::shared_ptr<PostData> record);

    void SetData(std::shared_ptr<PostData> record) { m_postData = std::move(record); }
    /// A notice that gives nothing counts as read then.
    void Close(Tween tween = Tween::Yes) override;
    /// Nothing is sent unless all its rewards have room.
    void OnClickReceiveReward();

    bool CanComeBack() const override { return false; }

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Routine ShowContent();
    void OnRecvReceiveReward(const ReadNoticeResponse& response);

    engine::Ref<LocalizeText> title;
    engine::Ref<DialogTextPrefabParts> dialogText;
    engine::Ref<DialogTextHelper> dialogTextHelper;
    engine::Ref<LocalizeText> sendTime;
    engine::Ref<RemainingTimeText> remainTime;
    engine::Ref<engine::GameObject> rewardPanel;
    PostRewardSlots rewardSlots;
    engine::Ref<engine::GameObject> alreadyReceiveMessage;
    engine::Ref<InteractableOrNotButton> receiveButton;
    engine::Ref<engine::GameObject> accpetButton;
    engine::Ref<engine::GameObject> closeButton;

    std::shared_ptr<PostData> m_postData;
};

} // namespace game
