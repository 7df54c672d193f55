/// A mail or a notice, as a cell of the mailbox shows it.
#pragma once

#include "records/ComponentItemData.h"
#include "records/server/MailRecords.h"

namespace game {

struct PostData : ComponentItemData {
    enum class FriendPointType : std::int32_t { None = 0, Present = 1, Adventure = 2 };

    PostData() = default;
    explicit PostData(const PostInfo& mail);
    explicit PostData(const NoticePostInfo& notice);

    std::int64_t no = 0;
    std::int64_t sendUserNo = 0;
    TableEnum::PostType type{};
    std::string sendUserName;
    std::string title;
    std::string message;
    std::int64_t remainTime = 0; ///< The server's time at which it expires.
    std::int64_t sendTime = 0;
    RecordList<PostReward> items;
    FriendPointType fsPointType = FriendPointType::None;
    bool isAlreadyRead = false;
    std::string link;
    std::string imageURL;

    bool hasExpired() const { return remainTime <= ServerNow(); }
    bool isItemContained() const { return !items.empty(); }
    std::shared_ptr<PostReward> item() const { return items.empty() ? nullptr : items.front(); }

    std::string_view prefix() const override { return "PostData"; }
};

} // namespace game
