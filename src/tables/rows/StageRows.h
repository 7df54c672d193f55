/// Worlds, their chapters and areas, and the stages in them.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A world of the map.
struct THWorldTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THWorldTable, TableHeaderInt)
    int32_t step = 0;
    std::string_view name;
    int32_t toggle = 0; ///< a TableEnum::WorldMode
    int32_t group = 0;  ///< shared by the day and night forms of one world
};

/// A chapter of a world.
struct THChapterTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THChapterTable, TableHeaderInt)
    int32_t worldTable = 0; ///< THWorldTable
    int32_t step = 0;
    TableEnum::ChapterType chapterType{};
    std::string_view name;
    int32_t pinX = 0; ///< place of its pin on the map
    int32_t pinY = 0;
    std::string_view img;
    /// object of the map shown while the chapter is locked; with "!" in front, once it is unlocked
    std::string_view blind;
};

/// How chapters of a type are listed.
struct THChapterTypeRule : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THChapterTypeRule, TableHeaderInt)
    TableEnum::ChapterType chapterType{};
    int32_t viewType = 0;
    TableEnum::WorldMode worldMode{}; ///< worlds that list them
    int32_t showWhenLocked = 0;       ///< not 0: listed while locked
};

/// An area of a chapter.
struct THAreaTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THAreaTable, TableHeaderInt)
    int32_t chapterTable = 0; ///< THChapterTable
    int32_t step = 0;         ///< place in the chapter, from 1
    int32_t pinX = 0;         ///< place of its pin on the map
    int32_t pinY = 0;
    std::string_view name;
};

/// The scene of a stage.
struct THStageTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THStageTable, TableHeaderInt)
    std::string_view prefabName;  ///< object template
    std::string_view triggerName; ///< without ".xml"
    std::string_view preset;      ///< the scene's light and air
};

/// A stage.
struct THStageList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THStageList, TableHeaderInt)
    TableEnum::StageType stageType{};
    int32_t area = 0;               ///< THAreaTable
    int32_t step = 0;               ///< place in the area; in weekly dungeons the difficulty
    int32_t requireTicketCount = 0; ///< the entry cost, in requireTicketType
    int32_t dailyCount = 0;
    int32_t stageTableID = 0; ///< THStageTable
    int32_t charExp = 0;
    std::string_view name;
    int32_t deckSave = 0;
    std::string_view bgm01;
    std::string_view bgm02;
    int32_t requireTicketType = 0; ///< kind of wealth; 0 if free
    int32_t wantedProb = 0;
    int32_t wantedGID = 0;
    int32_t time = 0;
    std::string_view bgImage;
    int32_t level = 0;
    int32_t eventGroupID = 0;
    std::string_view bannerImg;
    int32_t abusingTime = 0;
    int32_t keyUnit = 0;        ///< THCharList that an EventRental stage puts into the deck
    int32_t keySlot = 0;        ///< its slot, from 1
    int32_t overloadItemID = 0; ///< THItemList
};

/// An opponent that a stage's screen shows.
struct THStageInfo : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THStageInfo, TableHeaderInt)
    int32_t stageID = 0; ///< THStageList
    std::string_view desc;
    int32_t charID = 0; ///< THCharList
    TableEnum::mobType type{};
    int32_t skillID1 = 0; ///< THCharSkill, as the next five
    int32_t skillID2 = 0;
    int32_t skillID3 = 0;
    int32_t skillID4 = 0;
    int32_t skillID5 = 0;
    int32_t skillID6 = 0;
};

} // namespace game
