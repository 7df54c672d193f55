/*
 * Builds a mailbox cell's data from either of two server records, a mail or a notice. Fields that
 * the source doesn't fill keep their defaults, such as the title of a mail or the sender of a
 * notice.
 */
#include "records/items/PostData.h"

namespace game {

PostData::PostData(const PostInfo& mail)
    : no(mail.no),
      sendUserNo(mail.sNo),
      type(static_cast<TableEnum::PostType>(mail.mType)),
      sendUserName(mail.nm.Get()),
      message(mail.msgText.Get()),
      remainTime(mail.kt),
      sendTime(mail.st),
      items{std::make_shared<PostReward>(PostReward{mail.aType, mail.aID, mail.aQty})},
      fsPointType(static_cast<FriendPointType>(mail.fsPntType)) {}

PostData::PostData(const NoticePostInfo& notice)
    : no(notice.no),
      type(static_cast<TableEnum::PostType>(notice.mType)),
      title(notice.title.Get()),
      message(notice.msg.Get()),
      remainTime(notice.et),
      sendTime(notice.st),
      items(notice.nRewards),
      isAlreadyRead(notice.readYN == 1),
      link(notice.link),
      imageURL(notice.img) {
    // Set for notices only; a mail keeps the inherited value.
    viewType = 1;
}

} // namespace game
