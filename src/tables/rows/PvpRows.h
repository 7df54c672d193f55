/// Battles between players.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A rank of player-versus-player battles. A condition of 0 doesn't count.
struct THTier : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THTier, TableHeaderInt)
    int32_t tierID = 0;
    int32_t tierGrade = 0;
    int32_t tierUp = 0;
    int32_t tierUpRate = 0;
    int32_t tierUpPoint = 0;
    int32_t resetPoint = 0;
    int32_t pointType = 0;
    std::string_view icon;
    int32_t stageID = 0;
    int32_t fixedTermAbilityID1 = 0; ///< THFixedTermAbility; the third to fifth stand at the end
    int32_t fixedTermAbilityID2 = 0;
    std::string_view name;
    std::string_view skillAbilityDesc;
    std::string_view prefabName; ///< trophy in the lobby
    int32_t fixedTermAbilityID3 = 0;
    int32_t fixedTermAbilityID4 = 0;
    int32_t fixedTermAbilityID5 = 0;
};

/// A leaderboard of the phone's platform; its key is the place in the server's reply, from 1.
struct THLeaderboard : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THLeaderboard, TableHeaderInt)
    std::string_view boardID;
};

/// A made-up opponent.
struct THPvpDummy : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPvpDummy, TableHeaderInt)
    TableEnum::Country country{};
    std::string_view nickName;
    int32_t uID = 0;
    int32_t userLevel = 0;
    int32_t point = 0;
    int32_t userAI = 0;
    int32_t charID1 = 0;
    int32_t charLevel1 = 0;
    int32_t charID2 = 0;
    int32_t charLevel2 = 0;
    int32_t charID3 = 0;
    int32_t charLevel3 = 0;
    int32_t charID4 = 0;
    int32_t charLevel4 = 0;
    int32_t charID5 = 0;
    int32_t charLevel5 = 0;
    int32_t charID6 = 0;
    int32_t charLevel6 = 0;
    int32_t playerCharListID = 0;
    int32_t hair = 0;
    int32_t eye = 0;
    int32_t top = 0;
    int32_t bottom = 0;
    int32_t shoes = 0;
    int32_t hat = 0;
    int32_t glasses = 0;
    int32_t UserFrameID = 0;
};

/// Who is matched with whom.
struct THPvpMatch : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPvpMatch, TableHeaderInt)
    int32_t winCount = 0;
    int32_t rankMin = 0;
    int32_t rankMax = 0;
    int32_t userAI = 0;
    int32_t tierTableID = 0;
    int32_t searchLevel = 0;
};

/// An opponent played by the computer.
struct THPvpNpc : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPvpNpc, TableHeaderInt)
    int32_t userLevelMin = 0;
    int32_t userLevelMax = 0;
    int32_t npcSlot = 0;
    int32_t npcLevel = 0;
    int32_t npcPoint = 0;
    std::string_view name;
    int32_t playerCharListID = 0;
    int32_t coolTime = 0;
    int32_t stageID = 0;
    int32_t userAI = 0;
    int32_t tierTableID = 0;
    int32_t UserFrameID = 0;
};

/// What a tier gives.
struct THPvpReward : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPvpReward, TableHeaderInt)
    int32_t rewardID = 0;
    int32_t tierID = 0;
    int32_t rewardCount = 0;
    TableEnum::ItemType itemType{};
    int32_t itemValue = 0;
    int32_t itemQty = 0;
    int32_t pvpType = 0;
};

/// Points won and lost by the gap between two players.
struct THTierPoint : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THTierPoint, TableHeaderInt)
    int32_t pointType = 0;
    int32_t gapMin = 0;
    int32_t gapMax = 0;
    int32_t winPoint = 0;
    int32_t losePoint = 0;
};

} // namespace game
