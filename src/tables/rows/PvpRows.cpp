/*
 * Lists the columns of the tables for battles between players: for each row struct of the header,
 * one entry names the struct and then its own members in the order of their declaration. The
 * entries hold no values, as the defaults stand in the header. A member that is added, renamed or
 * removed there needs the same change in its list here.
 */
#include "tables/rows/PvpRows.h"

namespace game {

// The five ability ids don't stand in one run: after fixedTermAbilityID2 come three texts, then
// fixedTermAbilityID3. Reach them by name, not by counting on from the first.
CLASS_TABLE(THTier, FIELD(tierID), FIELD(tierGrade), FIELD(tierUp), FIELD(tierUpRate), FIELD(tierUpPoint),
            FIELD(resetPoint), FIELD(pointType), FIELD(icon), FIELD(stageID), FIELD(fixedTermAbilityID1),
            FIELD(fixedTermAbilityID2), FIELD(name), FIELD(skillAbilityDesc), FIELD(prefabName),
            FIELD(fixedTermAbilityID3), FIELD(fixedTermAbilityID4), FIELD(fixedTermAbilityID5))

CLASS_TABLE(THLeaderboard, FIELD(boardID))

CLASS_TABLE(THPvpDummy, FIELD(country), FIELD(nickName), FIELD(uID), FIELD(userLevel), FIELD(point), FIELD(userAI),
            FIELD(charID1), FIELD(charLevel1), FIELD(charID2), FIELD(charLevel2), FIELD(charID3), FIELD(charLevel3),
            FIELD(charID4), FIELD(charLevel4), FIELD(charID5), FIELD(charLevel5), FIELD(charID6), FIELD(charLevel6),
            FIELD(playerCharListID), FIELD(hair), FIELD(eye), FIELD(top), FIELD(bottom), FIELD(shoes), FIELD(hat),
            FIELD(glasses), FIELD(UserFrameID))

CLASS_TABLE(THPvpMatch, FIELD(winCount), FIELD(rankMin), FIELD(rankMax), FIELD(userAI), FIELD(tierTableID),
            FIELD(searchLevel))

CLASS_TABLE(THPvpNpc, FIELD(userLevelMin), FIELD(userLevelMax), FIELD(npcSlot), FIELD(npcLevel), FIELD(npcPoint),
            FIELD(name), FIELD(playerCharListID), FIELD(coolTime), FIELD(stageID), FIELD(userAI), FIELD(tierTableID),
            FIELD(UserFrameID))

CLASS_TABLE(THPvpReward, FIELD(rewardID), FIELD(tierID), FIELD(rewardCount), FIELD(itemType), FIELD(itemValue),
            FIELD(itemQty), FIELD(pvpType))

CLASS_TABLE(THTierPoint, FIELD(pointType), FIELD(gapMin), FIELD(gapMax), FIELD(winPoint), FIELD(losePoint))

} // namespace game
