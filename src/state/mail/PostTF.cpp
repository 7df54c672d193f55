/*
 * Keeps the mails in tabs by their type and changes them as the replies to the game's requests
 * come in. A full list is fetched by RequestGetPostList, which hands the reply to CreatePostData;
 * that empties the mail tabs, fills them over several frames and sorts them at the end. Taking or
 * reading a mail changes single entries in place. The unread counts are kept apart from the tabs:
 * they come from the server, except that reading a notice lowers its count by one here.
 */
#include "state/mail/PostTF.h"

#include "core/util/RaisedFlag.h"
#include "engine/base/NumberParse.h"
#include "net/http/ForShow.h"
#include "net/http/SessionManager.h"
#include "net/packets/MailPackets.h"
#include "net/packets/ResponseBundles.h"
#include "records/RecordLists.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"

namespace game {

using TableEnum::PostType;

// clang-format off
ENUM_TABLE(PostTF::PostTab, MEMBER(NONE), MEMBER(MAIL_TYPE_NORMAL), MEMBER(MAIL_TYPE_FRIENDS), MEMBER(MAIL_TYPE_NOTICE))
CLASS_TABLE(PostTF,
    METHOD(onRecvRefreshMailCount), FOR_SHOW,
        PROTOCOL_METHOD("Login", Last), PROTOCOL_METHOD("SyncPVPEnterLobby", Last),
        PROTOCOL_METHOD("NonSyncPVPEnterLobby", Last), PROTOCOL_METHOD("AttendanceInfo", Last),
        PROTOCOL_METHOD("BuyGoods", Last),
    METHOD(OnRecvRefreshNoticeMailCount), PROTOCOL_METHOD("AccessReward", Last),
    METHOD(OnRecvReceiveNoticePost), PROTOCOL_METHOD("GetNoticeList", First),
    METHOD(OnRecvReceivePost), PROTOCOL_METHOD("AcquireMailItem", First),
    METHOD(OnRecvReceiveFriendPost), PROTOCOL_METHOD("AcquireFriendshipPoint", First),
    METHOD(OnRecvReadNoticePost), PROTOCOL_METHOD("ReadNotice", First))
// clang-format on

namespace {

// A higher number fills the tabs in fewer frames but makes each of these frames longer.
constexpr int MailsInAFrame = 10;
constexpr const char* NoticeIsGone = "E0140011";
constexpr const char* NoticeWasRead = "E0140012";

// The types of notices are taken as one unbroken range of the enum, so a type put between its ends
// counts as a notice. What is neither a notice nor friend points goes to the normal tab.
PostTF::PostTab TabOf(PostType type) {
    using enum PostTF::PostTab;
    if (type >= PostType::NoticeNormal && type <= PostType::NoticePromotion) return MAIL_TYPE_NOTICE;
    return type == PostType::FriendPointSend || type == PostType::FriendPointHelp ? MAIL_TYPE_FRIENDS
                                                                                  : MAIL_TYPE_NORMAL;
}

// Takes out at most one mail, and does nothing when none has the number. The member says which
// number is compared: the mail's own or its sender's.
void RemoveFirstPost(PostTF::Posts& posts, std::int64_t number, std::int64_t PostData::* member) {
    if (const auto found = std::ranges::find(posts, number, member); found != posts.end()) posts.erase(found);
}

/// The pair is the sender and the kind of point, as "1001:2". One sender may have a mail of each kind.
void RemoveFriendPost(PostTF::Posts& posts, std::string_view pair) {
    // Without a colon, both parts are the whole text: npos + 1 wraps to 0, so "1001" gives 1001 as
    // the sender and as the kind. If no mail has that kind, the search by sender below decides.
    const std::size_t colon = pair.find(':');
    const auto sender = engine::ParseInt64(pair.substr(0, colon));
    if (!sender) return;
    const auto kind = engine::ParseInt32(pair.substr(colon + 1));
    const auto exact = std::ranges::find_if(posts, [&](const std::shared_ptr<PostData>& post) {
        return post->sendUserNo == *sender && kind == static_cast<std::int32_t>(post->fsPointType);
    });
    // When no mail fits both sender and kind, the first one of the sender goes instead.
    if (exact != posts.end())
        posts.erase(exact);
    else
        RemoveFirstPost(posts, *sender, &PostData::sendUserNo);
}

} // namespace

// The numbers are swapped between the two sides, which turns their order round: of two unread
// mails with the same remaining time, number 12 comes before number 9. The read flag needs no
// swap, as false sorts before true.
bool PostTF::MailComparer::operator()(const std::shared_ptr<PostData>& first,
                                      const std::shared_ptr<PostData>& second) const {
    return std::tie(first->isAlreadyRead, first->remainTime, second->no) <
           std::tie(second->isAlreadyRead, second->remainTime, first->no);
}

// The tabs

auto PostTF::GetPostItemsByType(PostTab tab) -> Posts& {
    // Makes an empty tab if there is none yet, so the caller always gets a list. As mails may be
    // erased here, iterators into the same tab don't outlive a call.
    Posts& posts = m_dicPostItems[tab];
    std::erase_if(posts, std::mem_fn(&PostData::hasExpired));
    return posts;
}

auto PostTF::GetPostItemsByType(PostType postType) -> Posts& {
    return GetPostItemsByType(TabOf(postType));
}

// Gives NONE for a number that no tab has. Callers that change a tab check for it first, or they
// would make a tab for NONE.
auto PostTF::GetPostType(std::int64_t mailNo) const -> PostTab {
    for (const auto& [tab, posts] : m_dicPostItems)
        if (FindRecord(posts, mailNo, &PostData::no)) return tab;
    return PostTab::NONE;
}

std::shared_ptr<PostData> PostTF::GetPostData(std::int64_t mailNo, PostTab tab) const {
    const auto found = m_dicPostItems.find(tab == PostTab::NONE ? GetPostType(mailNo) : tab);
    return found == m_dicPostItems.end() ? nullptr : FindRecord(found->second, mailNo, &PostData::no);
}

// The result follows the order of the numbers asked for, and a number without a mail is left out.
// Numbers that are present but match nothing give an empty list, not an absent one.
RecordList<PostData> PostTF::GetPostInfoList(const engine::NullableList<std::int64_t>& mailNos) const {
    if (!mailNos.IsPresent()) return {};
    auto found = RecordList<PostData>::Empty();
    for (const std::int64_t mailNo : mailNos)
        for (const auto& [tab, posts] : m_dicPostItems)
            if (auto post = FindRecord(posts, mailNo, &PostData::no)) found.push_back(std::move(post));
    return found;
}

// Fetching

engine::Routine PostTF::RequestGetPostList() {
    // The tabs are filled by a routine of the holder, which goes on if the caller gives up.
    const auto filling = std::make_shared<engine::RoutineHandle>();
    // The handle is shared because the reply's handler may run when this routine is already gone.
    // For the same reason the holder is checked before it is used.
    const auto fill = [self = engine::Ref<PostTF>(this), filling](bool succeeded, const GetMailListResponse& response) {
        if (self && succeeded) *filling = self->StartRoutine(self->CreatePostData(response));
    };
    co_await SessionManager::Instance().RequestHttpPostAsync<GetMailListResponse>(GetMailListRequest(), fill);
    // The reply only starts the filling, so its end has to be awaited separately.
    co_await *filling;
}

engine::Routine PostTF::RequestNoticeList() {
    co_await SessionManager::Instance().RequestHttpPostAsync(GetNoticeListRequest());
}

// The response is taken by value because the routine goes on over later frames, when the caller's
// own may be gone.
engine::Routine PostTF::CreatePostData(GetMailListResponse response, std::function<void()> onComplete) {
    // Two fillings at once would each add their mails to the same tabs.
    while (m_isFilling)
        co_await engine::NextFrame();
    {
        // No frame passes between the end of the wait above and this line, so two waiting routines
        // can't both go on. The block ends before onComplete is called, so the callback may ask
        // for another filling.
        const RaisedFlag filling(m_isFilling);
        LoadingIndicatorHold indicator("POST_DATA");
        indicator.Begin();
        m_dicPostItems[PostTab::MAIL_TYPE_NORMAL].clear();
        m_dicPostItems[PostTab::MAIL_TYPE_FRIENDS].clear();
        int count = 0;
        for (const RecordList<PostInfo>* mails : {&response.mailList, &response.friendMailList}) {
            for (const auto& mail : *mails) {
                AddMail(*mail);
                // Pauses after the 1st, 11th, 21st mail and so on, so 25 mails take three pauses.
                // Until the sorting below, the tabs show mails in the order of the reply.
                if (count++ % MailsInAFrame == 0) co_await engine::NextFrame();
            }
        }
        for (auto tab = m_dicPostItems.begin(); tab != m_dicPostItems.end(); ++tab)
            engine::StableSort(tab.value(), MailComparer());
    }
    if (onComplete) onComplete();
}

// The mail's type picks the tab, not the list of the reply that it came in. The tab is looked up
// anew for each mail, since ClearAllMails may run between two frames.
void PostTF::AddMail(const PostInfo& mail) {
    const PostTab tab = TabOf(static_cast<PostType>(mail.mType));
    // The notices aren't emptied before, so one that comes with each list of mails is there already.
    if (tab == PostTab::MAIL_TYPE_NOTICE && GetPostData(mail.no, tab)) return;
    GetPostItemsByType(tab).push_back(std::make_shared<PostData>(mail));
}

// Replies

void PostTF::TakeUnreadPostCount(std::int32_t count) {
    if (count != Unchanged) unreadPostCount = count;
}

void PostTF::onRecvRefreshMailCount(const UnreadMailCountResponseBundle& response) {
    if (response.IsSuccess()) TakeUnreadPostCount(response.unreadMailCount);
}

void PostTF::OnRecvRefreshNoticeMailCount(const AccessRewardResponse& response) {
    if (response.IsFail()) return;
    unreadPostCount = response.unreadMailCount;
    unreadNoticePostCount = response.unreadNoticeCnt;
}

// Replaces all notices in one go, without pauses. The list object itself stays, so a screen that
// holds a reference to it sees the new notices.
void PostTF::OnRecvReceiveNoticePost(const GetNoticeListResponse& response) {
    if (response.IsFail()) return;
    Posts& notices = m_dicPostItems[PostTab::MAIL_TYPE_NOTICE];
    notices.clear();
    for (const auto& notice : response.noticeList)
        notices.push_back(std::make_shared<PostData>(*notice));
    engine::StableSort(notices, MailComparer());
}

// The reply names only mail numbers, so the tab of each is searched for. A number that is no
// longer in a tab is passed over.
void PostTF::OnRecvReceivePost(const AcquireMailItemResponse& response) {
    if (response.IsFail()) return;
    for (const std::int64_t mailNo : response.mailNos)
        if (const PostTab tab = GetPostType(mailNo); tab != PostTab::NONE)
            RemoveFirstPost(m_dicPostItems[tab], mailNo, &PostData::no);
    TakeUnreadPostCount(response.unreadMailCount);
}

void PostTF::OnRecvReceiveFriendPost(const AcquireFriendshipPointResponse& response) {
    if (response.IsSuccess()) {
        Posts& posts = GetPostItemsByType(PostTab::MAIL_TYPE_FRIENDS);
        for (const std::string_view pair : response.friendMailNos)
            RemoveFriendPost(posts, pair);
    }
    TakeUnreadPostCount(response.unreadMailCount); // a refusal may tell it too
}

// A notice that the server calls already read is handled like a success, so that the local state
// catches up. One that is gone is taken out of its tab, and any other error changes nothing.
void PostTF::OnRecvReadNoticePost(const ReadNoticeResponse& response) {
    if (response.IsFail() && !response.HasError(NoticeWasRead)) {
        if (response.HasError(NoticeIsGone))
            RemoveFirstPost(GetPostItemsByType(PostTab::MAIL_TYPE_NOTICE), response.noticeNo, &PostData::no);
        return;
    }
    const std::shared_ptr<PostData> notice = GetPostData(response.noticeNo, PostTab::MAIL_TYPE_NOTICE);
    // Only the change from unread to read goes on, so a second reply for the same notice doesn't
    // lower the count again.
    if (!notice || std::exchange(notice->isAlreadyRead, true)) return;
    if (unreadNoticePostCount > 0) --unreadNoticePostCount;
    // The notice now belongs behind the unread ones.
    engine::StableSort(GetPostItemsByType(PostTab::MAIL_TYPE_NOTICE), MailComparer());
}

} // namespace game
