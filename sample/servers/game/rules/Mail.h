/// The players' mailboxes, for all features that send something.
///
///     SendMail(call, call.userNo(), {.type = PostType::RewardWeeklyPvp, .message = "MAIL_PVP_SEASON.3",
///                                    .itemType = ItemType::Goods, .itemID = 1, .quantity = 500});
#pragma once

#include "records/server/MailRecords.h"
#include "sample/servers/game/Call.h"

namespace standin {

struct Mail {
    game::TableEnum::PostType type = game::TableEnum::PostType::RewardEvent;
    /// The key of a text, then its arguments, each after a ".". The title is the text of the key with "_TITLE".
    std::string message;
    // What is attached, as `Call::Grant` takes it.
    Call::ItemType itemType = Call::ItemType::Goods;
    std::int32_t itemID = 0;
    std::int32_t quantity = 1;
    std::int64_t keptSeconds = 7 * 24 * 3600;
    /// Who gives the friendship points. A box holds one mail of either type of them for each sender.
    UserNo sender = Everybody;
};

void SendMail(Call& call, UserNo receiver, const Mail& mail);

/// The caller's, without those that have expired.
std::vector<game::PostInfo>& Mails(Call& call);
/// For the replies that tell it.
std::int32_t UnreadMailCount(Call& call);

} // namespace standin
