/*
 * Lists the columns of the tables for quests, tutorials and the season pass, member by member in
 * the order of the header's structs. Each list has to change together with its struct.
 */
#include "tables/rows/QuestRows.h"

namespace game {

// The quest row leans on two tables listed below: questRepeat leads to THQuestRepeat and goal to
// THGoalTable, whose conditions give goalValue1 and goalValue2 their meaning. moveToturialScene is
// spelled as the header declares it, so a rename must cover both places.
CLASS_TABLE(THQuestList, FIELD(questType), FIELD(questRepeat), FIELD(requireID1), FIELD(requireID2), FIELD(level),
            FIELD(npc), FIELD(stage), FIELD(stageGroup), FIELD(goal), FIELD(goalValue1), FIELD(goalValue2),
            FIELD(goalComplete), FIELD(rewardUserXp), FIELD(use), FIELD(icon), FIELD(boardIOS), FIELD(boardAOS),
            FIELD(title), FIELD(desc), FIELD(story), FIELD(openStageType), FIELD(openStageValue), FIELD(triggerName),
            FIELD(questItemIcon), FIELD(specialReward), FIELD(nameTag), FIELD(achvCategory), FIELD(libraryTrigger),
            FIELD(libraryStage), FIELD(moveToturialScene), FIELD(loadImmediate), FIELD(achievePoint), FIELD(directType),
            FIELD(directValue), FIELD(eventGroupID), FIELD(pMission), FIELD(sMissionIcon))

CLASS_TABLE(THQuestRepeat, FIELD(npc), FIELD(resetTime), FIELD(requireID), FIELD(npcIcon), FIELD(waitingMent),
            FIELD(resetType))

CLASS_TABLE(THGoalTable, FIELD(goalCompleteType), FIELD(goalCompleteStreak), FIELD(goalValue1Type),
            FIELD(goalValue1Compare), FIELD(goalValue1Condition), FIELD(goalValue2Type), FIELD(goalValue2Compare),
            FIELD(goalValue2Condition))

CLASS_TABLE(THTutorial, FIELD(tutorialScene), FIELD(step), FIELD(title), FIELD(desc), FIELD(img), FIELD(contentsID))

CLASS_TABLE(THPassGrade, FIELD(grade), FIELD(needPoint), FIELD(seasonGroup), FIELD(nRewardGroup), FIELD(pRewardGroup))

} // namespace game
