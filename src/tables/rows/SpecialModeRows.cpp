/*
 * Lists under CLASS_TABLE the columns of the wanted dungeon, wanted mark and train rows; a member
 * added to one of these structs needs its FIELD entry here too.
 */
#include "tables/rows/SpecialModeRows.h"

namespace game {

CLASS_TABLE(THWantedGroup, FIELD(wantedGID), FIELD(prob), FIELD(charID), FIELD(portraitMaterial), FIELD(name),
            FIELD(desc), FIELD(chapterID), FIELD(chapterName), FIELD(stageID), FIELD(mode))

CLASS_TABLE(THWantedItem, FIELD(itemID), FIELD(charID), FIELD(qty))

CLASS_TABLE(THMurrowTrainSetList, FIELD(orderID), FIELD(level), FIELD(stageID1), FIELD(stageID2), FIELD(stageID3),
            FIELD(bgImage), FIELD(goldStageID1), FIELD(goldStageID2), FIELD(goldStageID3), FIELD(trainName),
            FIELD(trainDesc))

} // namespace game
