/// Quests, tutorials and the season pass.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A quest.
struct THQuestList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THQuestList, TableHeaderInt)
    TableEnum::QuestType questType{};
    int32_t questRepeat = 0; ///< THQuestRepeat
    int32_t requireID1 = 0;  ///< quest whose reward must have been taken, as the next
    int32_t requireID2 = 0;
    int32_t level = 0;
    std::string_view npc;   ///< text id of who gives it
    int32_t stage = 0;      ///< THStageList
    int32_t stageGroup = 0; ///< THStageRepeat.stageGroup
    int32_t goal = 0;       ///< THGoalTable
    int32_t goalValue1 = 0; ///< what the goal's conditions ask for
    int32_t goalValue2 = 0;
    int32_t goalComplete = 0; ///< the count to reach
    int32_t rewardUserXp = 0;
    int32_t use = 0;
    std::string_view icon;
    std::string_view boardIOS;
    std::string_view boardAOS; ///< the achievement on the phone's platform
    std::string_view title;
    std::string_view desc;
    std::string_view story;
    int32_t openStageType = 0;
    int32_t openStageValue = 0;
    std::string_view triggerName; ///< without ".xml"
    std::string_view questItemIcon;
    std::string_view specialReward; ///< sprite path
    std::string_view nameTag;
    TableEnum::AchvCategory achvCategory{};
    std::string_view libraryTrigger; ///< in place of triggerName when the story is replayed
    int32_t libraryStage = 0;
    int32_t moveToturialScene = 0; ///< 1: played in the tutorial scene
    int32_t loadImmediate = 0;     ///< 1: its trigger is loaded at once
    int32_t achievePoint = 0;
    TableEnum::directType directType{}; ///< where its button leads
    int32_t directValue = 0;
    int32_t eventGroupID = 0; ///< for missions of a season THPassGrade.seasonGroup
    int32_t pMission = 0;     ///< above 0: counts for premium players only
    std::string_view sMissionIcon;
};

/// How a quest comes back.
struct THQuestRepeat : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THQuestRepeat, TableHeaderInt)
    std::string_view npc;
    int32_t resetTime = 0;
    int32_t requireID = 0;
    std::string_view npcIcon;
    std::string_view waitingMent; ///< text id of the line until then
    TableEnum::resetType resetType{};
};

/// What a quest counts.
struct THGoalTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THGoalTable, TableHeaderInt)
    TableEnum::goalCompleteType goalCompleteType{};
    int32_t goalCompleteStreak = 0;
    TableEnum::goalValueType goalValue1Type{}; ///< what THQuestList.goalValue1 names
    int32_t goalValue1Compare = 0;
    int32_t goalValue1Condition = 0;
    TableEnum::goalValueType goalValue2Type{};
    int32_t goalValue2Compare = 0;
    int32_t goalValue2Condition = 0;
};

/// A page of a tutorial.
struct THTutorial : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THTutorial, TableHeaderInt)
    TableEnum::TutorialScene tutorialScene{};
    int32_t step = 0;
    std::string_view title;
    std::string_view desc;
    std::string_view img;
    int32_t contentsID = 0; ///< shared by the pages of one tutorial
};

/// A grade of a season pass.
struct THPassGrade : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPassGrade, TableHeaderInt)
    int32_t grade = 0;     ///< from 1
    int32_t needPoint = 0; ///< since the start of the season
    int32_t seasonGroup = 0;
    int32_t nRewardGroup = 0; ///< THRewardGroup for all
    int32_t pRewardGroup = 0; ///< THRewardGroup for premium players
};

} // namespace game
