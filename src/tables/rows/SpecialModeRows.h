/// Wanted dungeons and trains.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A timed dungeon that the server opens for a wanted medal.
struct THWantedGroup : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THWantedGroup, TableHeaderInt)
    int32_t wantedGID = 0;
    int32_t prob = 0;
    int32_t charID = 0; ///< THCharList
    std::string_view portraitMaterial;
    std::string_view name;
    std::string_view desc;
    int32_t chapterID = 0; ///< THChapterTable that lists it
    std::string_view chapterName;
    int32_t stageID = 0; ///< THStageList
    TableEnum::Mode mode{};
};

/// How many wanted marks buy a medal.
struct THWantedItem : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THWantedItem, TableHeaderInt)
    int32_t itemID = 0; ///< THItemList of the mark
    int32_t charID = 0; ///< THCharList
    int32_t qty = 0;
};

/// A train of up to three stages.
struct THMurrowTrainSetList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THMurrowTrainSetList, TableHeaderInt)
    int32_t orderID = 0;  ///< the set, as the server names it
    int32_t level = 0;    ///< within the set
    int32_t stageID1 = 0; ///< THStageList, as the next two
    int32_t stageID2 = 0;
    int32_t stageID3 = 0;
    std::string_view bgImage;
    int32_t goldStageID1 = 0;
    int32_t goldStageID2 = 0;
    int32_t goldStageID3 = 0;
    std::string_view trainName;
    std::string_view trainDesc;
};

} // namespace game
