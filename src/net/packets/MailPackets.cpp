/*
 * Lists the fields of the mailbox, notice and unread-count packets, one table for each struct in
 * the header. Requests without parameters still get an entry, with no fields.
 * AcquireFriendshipPointResponse names just its own field, since the mail fields stand under its
 * base, AcquireMailItemResponse.
 */
#include "net/packets/MailPackets.h"

namespace game {

CLASS_TABLE(GetMailListRequest)
CLASS_TABLE(GetMailListResponse, FIELD(mailList), FIELD(friendMailList))
CLASS_TABLE(AcquireMailItemRequest, FIELD(mailNo))
CLASS_TABLE(AcquireMailItemResponse, FIELD(mailNos), FIELD(medals), FIELD(items), FIELD(rewards), FIELD(gold),
            FIELD(fsPnt), FIELD(pvpCoin), FIELD(eInfo), FIELD(pbInfo), FIELD(cInfo), FIELD(unreadMailCount),
            FIELD(spInfo))
CLASS_TABLE(AcquireFriendshipPointRequest, FIELD(friendMailNo))
CLASS_TABLE(AcquireFriendshipPointResponse, FIELD(friendMailNos))
CLASS_TABLE(GetNoticeListRequest)
CLASS_TABLE(GetNoticeListResponse, FIELD(noticeList))
CLASS_TABLE(ReadNoticeRequest, FIELD(noticeNo))
CLASS_TABLE(ReadNoticeResponse, FIELD(noticeNo), FIELD(medals), FIELD(items), FIELD(rewards), FIELD(gold), FIELD(fsPnt),
            FIELD(pvpCoin), FIELD(eInfo), FIELD(pbInfo), FIELD(cInfo), FIELD(spInfo))
CLASS_TABLE(AccessRewardRequest)
CLASS_TABLE(AccessRewardResponse, FIELD(unreadMailCount), FIELD(unreadNoticeCnt), FIELD(sp))

} // namespace game
