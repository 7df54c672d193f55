/// The mailbox's list: one page of one tab, with its page bar and the requests that take mails.
#pragma once

#include "state/mail/PostTF.h"
#include "ui/components/lists/GridList.h"

namespace game {

class InteractableOrNotButton;
class LocalizeText;

class PostItems : public GridList<PostData> {
    ENGINE_CLASS(PostItems, GridList<PostData>)

public:
    static bool IsFriendshipPost(const PostData& record) {
        return record.fsPointType != PostData::FriendPointType::None;
    }

    /// Goes back to the last page if the present one has gone, and fills it.
    void RefreshPostItems();
    /// The notices are fetched first, when their tab is first shown.
    void SetPostItems();
    std::int32_t maxPageCount() const { return static_cast<std::int32_t>(pagePoint->ChildCount()); }

    /// "Present", "Friends" or "Notice".
    void OnClickSwitchTab(const std::string& tabName);
    void OnClickBeforePage() { ChangePage(m_pageIndex - 1); }
    void OnClickNextPage() { ChangePage(m_pageIndex + 1); }

    // Nothing is sent unless all that is asked for has room.

    void OnClickAcquirePost(int index, Item record);
    /// Receives all mails of the present page.
    void OnClickAcquireAllPost();

private:
    static engine::Routine FetchNotices(engine::Ref<PostItems> self);
    void ShowPage();
    void ShowPageBar(std::int32_t count);
    std::int32_t PageCount(std::int32_t count) const { return std::max(1, (count - 1) / itemPerPage + 1); }
    /// False when it stays on its page.
    bool ChangePage(std::int32_t target);
    void Acquire(const ItemList& records);

    PostTF::PostTab tabType = PostTF::PostTab::MAIL_TYPE_NORMAL;
    std::int32_t itemPerPage = 20;
    engine::Ref<engine::GameObject> pagePoint; // its children are the dots
    engine::Ref<LocalizeText> postCountText;
    engine::Ref<InteractableOrNotButton> acquireAllButton;
    engine::Ref<InteractableOrNotButton> beforeButton;
    engine::Ref<InteractableOrNotButton> nextButton;

    ItemList m_itemData;
    std::int32_t m_pageIndex = 0;
    bool m_receivedNoticePost = false;
};

/// Beside the list: takes mails off the page as they expire.
class PostItemsRemainingTime : public engine::Component {
    ENGINE_CLASS(PostItemsRemainingTime, engine::Component)

protected:
    void OnEnable() override;
    void OnDisable() override { m_updateTime.Stop(); }

private:
    static engine::Routine UpdateTime(engine::Ref<PostItems> postItems);

    engine::RoutineHandle m_updateTime;
};

} // namespace game
