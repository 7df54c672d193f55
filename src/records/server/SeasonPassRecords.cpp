/*
 * Lists the keys of a season and of the player's progress in it; getters such as banner(), which
 * returns path_3, are no keys themselves.
 */
#include "records/server/SeasonPassRecords.h"

namespace game {

CLASS_TABLE_NAMED("SeasonPassData.Path", SeasonPassData::Path, FIELD(path_1), FIELD(path_2), FIELD(path_3),
                  FIELD(path_4))
CLASS_TABLE(SeasonPassData, FIELD(spNo), FIELD(spGrp), FIELD(title), FIELD(sTime), FIELD(eTime), FIELD(rReward),
            FIELD(resPath))
CLASS_TABLE(SeasonPassInfo, FIELD(nowSpNo), FIELD(spNo), FIELD(spPnt), FIELD(buyYN), FIELD(rw), FIELD(prw),
            FIELD(lastGrd), FIELD(exchgPnt), FIELD(comYN), FIELD(rwComYN))

} // namespace game
