/// Mails and notices.
#pragma once

#include "records/server/ServerRecord.h"
#include "records/server/WealthRecords.h"

namespace game {

struct PostInfo {
    ENGINE_RECORD(PostInfo)
    std::int64_t no = 0;
    std::int64_t sNo = 0; ///< The sender's user number.
    Base64String nm;      ///< The sender's name.
    Base64String msgText;
    std::int32_t mType = 0;
    std::int32_t aType = 0; ///< The item type of what is attached.
    std::int64_t aID = 0;
    std::int32_t aQty = 0;
    std::int64_t st = 0; ///< When it was sent.
    std::int64_t kt = 0; ///< Until when it is kept.
    std::int32_t fsPntType = 0;
};

struct NoticePostInfo {
    ENGINE_RECORD(NoticePostInfo)
    std::int32_t no = 0;
    std::int32_t mType = 0;
    Base64String title;
    Base64String msg;
    std::string img;
    std::string link;
    RecordList<PostReward> nRewards;
    std::int64_t st = 0; ///< When it was published.
    std::int64_t et = 0; ///< When it ends.
    std::int32_t readYN = 0;
};

} // namespace game
