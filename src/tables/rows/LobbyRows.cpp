/*
 * Lists the fields of the rows for the profile and the lobby. Decorations and music meet in
 * decoGroupID, which both THLobbyDecoTable and THBgmDecoTable carry. Renaming a THUserTagFilter
 * field would break the triggers that look its columns up by name.
 */
#include "tables/rows/LobbyRows.h"

namespace game {

CLASS_TABLE(THUserFrame, FIELD(unlockType), FIELD(unlockValue1), FIELD(unlockValue2), FIELD(bgResources))

CLASS_TABLE(THUserLevel, FIELD(userLevelExp), FIELD(energyMax))

CLASS_TABLE(THUserTagFilter, FIELD(unitTypeFilter), FIELD(activeTagType), FIELD(benchTagType), FIELD(offenceTendency),
            FIELD(defenceTendency), FIELD(activeTargetTeam), FIELD(activeTargetFilter), FIELD(activeTargetCondition1),
            FIELD(activeTargetCondition2), FIELD(tagTargetTeam), FIELD(tagTargetFilter), FIELD(tagTargetCondition1),
            FIELD(tagTargetCondition2), FIELD(charIndex))

CLASS_TABLE(THLobbyDecoTable, FIELD(decoType), FIELD(prefabName), FIELD(unlockType), FIELD(unlockValue1),
            FIELD(unlockValue2), FIELD(visibleCheck), FIELD(decoGroupID))

CLASS_TABLE(THLobbyInteract, FIELD(charID), FIELD(dialog), FIELD(emotion))

CLASS_TABLE(THBgmDecoTable, FIELD(decoGroupID), FIELD(bgmTitle), FIELD(musicRsc))

} // namespace game
