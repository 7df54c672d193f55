/*
 * Lists the members of the mail and notice records, under their own short names, for the engine's
 * record system.
 */
#include "records/server/MailRecords.h"

namespace game {

CLASS_TABLE(PostInfo, FIELD(no), FIELD(sNo), FIELD(nm), FIELD(msgText), FIELD(mType), FIELD(aType), FIELD(aID),
            FIELD(aQty), FIELD(st), FIELD(kt), FIELD(fsPntType))
CLASS_TABLE(NoticePostInfo, FIELD(no), FIELD(mType), FIELD(title), FIELD(msg), FIELD(img), FIELD(link), FIELD(nRewards),
            FIELD(st), FIELD(et), FIELD(readYN))

} // namespace game
