/// The player's mails and notices, and how many are unread. The mailbox's screens send the requests that take and read
/// them; the replies come here.
#pragma once

#include "core/ITFBase.h"
#include "engine/base/OrderedMap.h"
#include "net/http/ListeningComponent.h"
#include "records/items/PostData.h"

#include <functional>

namespace game {

struct AccessRewardResponse;
struct AcquireFriendshipPointResponse;
struct AcquireMailItemResponse;
struct GetMailListResponse;
struct GetNoticeListResponse;
struct ReadNoticeResponse;
struct UnreadMailCountResponseBundle;

class PostTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(PostTF, ListeningComponent)

public:
    enum class PostTab : std::int32_t { NONE = 0, MAIL_TYPE_NORMAL = 1, MAIL_TYPE_FRIENDS = 2, MAIL_TYPE_NOTICE = 3 };

    using PostData = game::PostData;
    using Posts = std::vector<std::shared_ptr<PostData>>;

    /// The order of every tab: the unread first, then what expires sooner, then the higher number.
    struct MailComparer {
        bool operator()(const std::shared_ptr<PostData>& first, const std::shared_ptr<PostData>& second) const;
    };

    static constexpr std::int32_t MAX_POST_CAPACITY = 100;

    std::int32_t unreadPostCount = 0;
    std::int32_t unreadNoticePostCount = 0;
    std::int32_t unreadCount() const {
        return static_cast<std::int32_t>(std::int64_t{unreadPostCount} + unreadNoticePostCount);
    }

    /// Drops what has expired. The list stays in its place until `ClearAllMails`, and later changes show in it.
    Posts& GetPostItemsByType(PostTab tab);
    Posts& GetPostItemsByType(TableEnum::PostType postType);
    void ClearAllMails() { m_dicPostItems.clear(); }

    // These find expired mails too.

    PostTab GetPostType(std::int64_t mailNo) const;
    /// NONE searches all tabs. Null when it isn't there.
    std::shared_ptr<PostData> GetPostData(std::int64_t mailNo, PostTab tab = PostTab::NONE) const;
    /// Absent for absent numbers.
    RecordList<PostData> GetPostInfoList(const engine::NullableList<std::int64_t>& mailNos) const;

    // These end when the tabs are filled, or the request has failed.

    engine::Routine RequestGetPostList();
    engine::Routine RequestNoticeList();
    /// Fills the tabs of mails over several frames, after any filling that is under way.
    engine::Routine CreatePostData(GetMailListResponse response, std::function<void()> onComplete = nullptr);

private:
    void AddMail(const PostInfo& mail);
    void TakeUnreadPostCount(std::int32_t count);

    void onRecvRefreshMailCount(const UnreadMailCountResponseBundle& response);
    void OnRecvRefreshNoticeMailCount(const AccessRewardResponse& response);
    void OnRecvReceiveNoticePost(const GetNoticeListResponse& response);
    void OnRecvReceivePost(const AcquireMailItemResponse& response);
    void OnRecvReceiveFriendPost(const AcquireFriendshipPointResponse& response);
    void OnRecvReadNoticePost(const ReadNoticeResponse& response);

    engine::OrderedMap<PostTab, Posts> m_dicPostItems;
    bool m_isFilling = false;
};
ENGINE_ENUM(PostTF::PostTab)

} // namespace game
