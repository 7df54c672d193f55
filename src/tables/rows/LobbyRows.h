/// The player's profile and the lobby.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A frame around the player's picture; its key is its item id.
struct THUserFrame : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THUserFrame, TableHeaderInt)
    TableEnum::unlockType unlockType{};
    int32_t unlockValue1 = 0;     ///< a quest id, or the kind of wealth paid
    int32_t unlockValue2 = 0;     ///< the amount paid
    std::string_view bgResources; ///< sprite path
};

/// A level of the player.
struct THUserLevel : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THUserLevel, TableHeaderInt)
    int32_t userLevelExp = 0; ///< total at which the level is left
    int32_t energyMax = 0;
};

/// What a character looks for in automatic battles; its key is a THCharList. Triggers read its columns by name.
struct THUserTagFilter : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THUserTagFilter, TableHeaderInt)
    int32_t unitTypeFilter = 0;
    int32_t activeTagType = 0;
    int32_t benchTagType = 0;
    int32_t offenceTendency = 0;
    int32_t defenceTendency = 0;
    std::string_view activeTargetTeam;
    int32_t activeTargetFilter = 0;
    std::string_view activeTargetCondition1;
    std::string_view activeTargetCondition2;
    std::string_view tagTargetTeam;
    int32_t tagTargetFilter = 0;
    std::string_view tagTargetCondition1;
    std::string_view tagTargetCondition2;
    std::string_view charIndex;
};

/// A decoration for the lobby; its key is its item id.
struct THLobbyDecoTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THLobbyDecoTable, TableHeaderInt)
    TableEnum::decoType decoType{};
    std::string_view prefabName;
    TableEnum::unlockType unlockType{};
    int32_t unlockValue1 = 0; ///< a quest id, or the kind of wealth paid
    int32_t unlockValue2 = 0; ///< the amount paid
    int32_t visibleCheck = 0; ///< not 0: fades out when it hides the view
    int32_t decoGroupID = 0;  ///< the set; THBgmDecoTable has its music
};

/// A line that a character in the lobby says.
struct THLobbyInteract : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THLobbyInteract, TableHeaderInt)
    int32_t charID = 0; ///< THCharList
    std::string_view dialog;
    std::string_view emotion; ///< action
};

/// The music of a complete set of decorations.
struct THBgmDecoTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THBgmDecoTable, TableHeaderInt)
    int32_t decoGroupID = 0; ///< THLobbyDecoTable.decoGroupID
    std::string_view bgmTitle;
    std::string_view musicRsc;
};

} // namespace game
