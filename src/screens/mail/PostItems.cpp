#include "screens/mail/PostItems.h"

#include "core/scene/SceneObjects.h"
#include "net/http/SessionManager.h"
#include "net/packets/MailPackets.h"
#include "records/server/PacketUtility.h"
#include "screens/mail/PostItem.h"
#include "screens/mail/PostUI.h"
#include "state/Holder.h"
#include "state/inventory/MedalInven.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(PostItems, FIELD(onRefreshViews), FIELD(onClickView), FIELD(onSetView), FIELD(tabType), FIELD(itemPerPage),
            NEEDED_FIELD(pagePoint), NEEDED_FIELD(postCountText), NEEDED_FIELD(acquireAllButton),
            NEEDED_FIELD(beforeButton), NEEDED_FIELD(nextButton), METHOD(RefreshPostItems), METHOD(SetPostItems),
            METHOD(OnClickSwitchTab), METHOD(OnClickBeforePage), METHOD(OnClickNextPage), METHOD(OnClickAcquirePost),
            METHOD(OnClickAcquireAllPost))
CLASS_TABLE(PostItemsRemainingTime)

namespace {

/// Empty before the holders are made.
const PostTF::Posts& PostsOfTab(PostTF::PostTab tab) {
    static const PostTF::Posts none;
    const auto holder = FindHolder<PostTF>();
    return holder ? holder->GetPostItemsByType(tab) : none;
}

bool HasRoomForMail(const std::shared_ptr<PostData>& mail) {
    return PostItems::IsFriendshipPost(*mail) || !mail->item() || HasRoomForReward(*mail->item());
}

} // namespace

// Pages

void PostItems::RefreshPostItems() {
    if (!ChangePage(m_pageIndex)) SetPostItems();
}

void PostItems::SetPostItems() {
    m_itemData.clear();
    acquireAllButton->SetInteractable(false);
    if (tabType == PostTF::PostTab::MAIL_TYPE_NOTICE && !std::exchange(m_receivedNoticePost, true))
        engine::AsyncStepExecutor::Start(FetchNotices(this));
    else
        ShowPage();
}

engine::Routine PostItems::FetchNotices(engine::Ref<PostItems> self) {
    self->RemoveAllViews();
    if (const auto holder = FindHolder<PostTF>()) co_await holder->RequestNoticeList();
    if (self) self->ShowPage();
}

void PostItems::ShowPage() {
    const PostTF::Posts& posts = PostsOfTab(tabType);
    const auto count = static_cast<std::int32_t>(posts.size());
    const std::int32_t first = std::min(count, m_pageIndex * itemPerPage);
    m_itemData.assign(posts.begin() + first, posts.begin() + std::min(count, first + itemPerPage));
    SetItemsAndMoveToFirstPosition(m_itemData, Tween::Yes);
    acquireAllButton->SetInteractable(!m_itemData.empty() && tabType != PostTF::PostTab::MAIL_TYPE_NOTICE);
    ShowPageBar(count);
}

void PostItems::ShowPageBar(std::int32_t count) {
    const std::int32_t pageCount = PageCount(count);
    std::int32_t dotCount = 0;
    for (const auto& dot : pagePoint->GetComponentsInChildren<PairSpriteIcon>(engine::Search::WithInactive)) {
        Parts::Show(dot, dotCount < pageCount);
        dot->SetSprite(dotCount++ == m_pageIndex);
    }
    beforeButton->SetInteractable(m_pageIndex > 0);
    nextButton->SetInteractable(m_pageIndex < std::min(pageCount, dotCount) - 1);
    postCountText->SetText(engine::Format("{0} / {1}", count, PostTF::MAX_POST_CAPACITY));
}

bool PostItems::ChangePage(std::int32_t target) {
    const std::int32_t page =
        std::clamp(target, 0, PageCount(static_cast<std::int32_t>(PostsOfTab(tabType).size())) - 1);
    if (page == std::exchange(m_pageIndex, page)) return false;
    SetPostItems();
    return true;
}

void PostItems::OnClickSwitchTab(const std::string& tabName) {
    using enum PostTF::PostTab;
    const PostTF::PostTab tab = tabName == "Present"   ? MAIL_TYPE_NORMAL
                                : tabName == "Friends" ? MAIL_TYPE_FRIENDS
                                : tabName == "Notice"  ? MAIL_TYPE_NOTICE
                                                       : NONE;
    if (tab == std::exchange(tabType, tab)) return;
    m_pageIndex = 0;
    RefreshPostItems();
}

// Taking mails

void PostItems::OnClickAcquirePost(int, Item record) {
    if (record && HasRoomForMail(record)) Acquire({record});
}

void PostItems::OnClickAcquireAllPost() {
    if (m_itemData.empty() || tabType == PostTF::PostTab::MAIL_TYPE_NOTICE) return;
    if (std::ranges::all_of(m_itemData, HasRoomForMail) && MedalInven::CheckInvenToGet(true, 1)) Acquire(m_itemData);
}

void PostItems::Acquire(const ItemList& records) {
    std::vector<std::int64_t> mailNos;
    std::vector<ListForms::NumberPair> friendMails;
    for (const Item& record : records)
        if (IsFriendshipPost(*record))
            friendMails.emplace_back(record->sendUserNo, static_cast<std::int32_t>(record->fsPointType));
        else
            mailNos.push_back(record->no);
    AcquireMailItemRequest mails;
    mails.mailNo = ListForms::IdList(mailNos);
    AcquireFriendshipPointRequest points;
    points.friendMailNo = PacketUtility::PairsToStringWithToken(',', ':', friendMails);

    const engine::Ref<PostUI> screen = SundriesFunc::FindInParents<PostUI>(&Owner());
    screen->WaitReceiveItemsPackets(static_cast<std::int32_t>(mailNos.size()), !points.friendMailNo.empty());
    if (!mailNos.empty())
        SessionManager::Instance().RequestHttpPost(mails, [screen](bool succeeded) {
            if (screen && !succeeded) screen->StopWaitingForMails();
        });
    if (!points.friendMailNo.empty())
        SessionManager::Instance().RequestHttpPost(points, [screen](bool succeeded) {
            if (screen && !succeeded) screen->StopWaitingForFriendship();
        });
}

// Expiry

void PostItemsRemainingTime::OnEnable() {
    m_updateTime = engine::AsyncStepExecutor::Start(UpdateTime(GetComponent<PostItems>()));
}

engine::Routine PostItemsRemainingTime::UpdateTime(engine::Ref<PostItems> postItems) {
    while (postItems) {
        if (std::ranges::any_of(postItems->Items(), &PostData::hasExpired)) postItems->RefreshPostItems();
        co_await engine::WaitRealSeconds(1.0f);
    }
}

} // namespace game
