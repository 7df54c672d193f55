/*
 * Lists under CLASS_TABLE the columns of the map and stage rows. The rows refer to each other by
 * integer ids: a stage names its area, the area its chapter and the chapter its world, while
 * stageTableID leads from a stage to its scene. Opponent rows point back at their stage through
 * stageID. A member added to a struct in the header needs its FIELD entry here as well.
 */
#include "tables/rows/StageRows.h"

namespace game {

CLASS_TABLE(THWorldTable, FIELD(step), FIELD(name), FIELD(toggle), FIELD(group))

CLASS_TABLE(THChapterTable, FIELD(worldTable), FIELD(step), FIELD(chapterType), FIELD(name), FIELD(pinX), FIELD(pinY),
            FIELD(img), FIELD(blind))

CLASS_TABLE(THChapterTypeRule, FIELD(chapterType), FIELD(viewType), FIELD(worldMode), FIELD(showWhenLocked))

CLASS_TABLE(THAreaTable, FIELD(chapterTable), FIELD(step), FIELD(pinX), FIELD(pinY), FIELD(name))

CLASS_TABLE(THStageTable, FIELD(prefabName), FIELD(triggerName), FIELD(preset))

CLASS_TABLE(THStageList, FIELD(stageType), FIELD(area), FIELD(step), FIELD(requireTicketCount), FIELD(dailyCount),
            FIELD(stageTableID), FIELD(charExp), FIELD(name), FIELD(deckSave), FIELD(bgm01), FIELD(bgm02),
            FIELD(requireTicketType), FIELD(wantedProb), FIELD(wantedGID), FIELD(time), FIELD(bgImage), FIELD(level),
            FIELD(eventGroupID), FIELD(bannerImg), FIELD(abusingTime), FIELD(keyUnit), FIELD(keySlot),
            FIELD(overloadItemID))

CLASS_TABLE(THStageInfo, FIELD(stageID), FIELD(desc), FIELD(charID), FIELD(type), FIELD(skillID1), FIELD(skillID2),
            FIELD(skillID3), FIELD(skillID4), FIELD(skillID5), FIELD(skillID6))

} // namespace game
