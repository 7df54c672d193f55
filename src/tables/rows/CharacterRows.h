/// Medals, what they look like in the world, and how they grow.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A medal: a character that players collect.
struct THCharList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THCharList, TableHeaderInt)
    std::string_view name;
    int32_t actorTableID = 0; ///< THActorTable
    int32_t charGroupID = 0;  ///< medals of one group count as the same character in a deck
    TableEnum::PositionType type{};
    TableEnum::RANK rank{}; ///< at the start
    TableEnum::TRIBE tribe{};
    int32_t statusID = 0; ///< first part of the THStatus key
    int32_t hpFactor = 0;
    int32_t attackFactor = 0;
    int32_t defenseFactor = 0;
    float moveSpeed = 0.0f;
    int32_t critical = 0;
    float cri_dam = 0.0f;     ///< as written, not in ten-thousandths
    int32_t shieldFactor = 0; ///< the shield is 1 plus this
    int32_t skillGroupID = 0; ///< THCharSkill.skillGroupID
    std::string_view portraitName;
    int32_t transActor1 = 0; ///< THCharList of the first transformed form; 0 or less for none
    int32_t transActor2 = 0; ///< THCharList of the second transformed form
    TableEnum::UnitAttributeType attributeType{};
    TableEnum::limitedType limitedType{};
};

/// What a character looks like in the world. Sizes are in world units, before the actor's own scale.
struct THActorTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THActorTable, TableHeaderInt)
    std::string_view prefabName; ///< object template
    std::string_view actionName; ///< action file
    float unitSize = 0.0f;       ///< body radius
    int32_t mass = 0;
    float rotateSpeed = 0.0f;
    float height = 0.0f;
    std::string_view aiTriggerName; ///< the trigger files of the AI; a battle rule's own one is read by its name
    std::string_view aiTriggerNameGuard;
    std::string_view aiTriggerNameDefence;
    std::string_view aiTriggerNameInfiltration;
    std::string_view aiTriggerNameLobby;
    std::string_view rootMotionName;
    float shadowSize = 0.0f;
    std::string_view nameTagName;
    int32_t zoomDialog = 0; ///< scale in dialogs
    int32_t yDialog = 0;    ///< height offset in dialogs
};

/// A body for the player's avatar.
struct THPlayerCharList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPlayerCharList, TableHeaderInt)
    int32_t charID = 0; ///< THCharList that the avatar is built from
    TableEnum::Gender gender{};
};

/// A medal's growth at one level. The key is statusID * 10000000 + rank * 100000 + rankUp * 1000 + level.
struct THStatus : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THStatus, TableHeaderInt)
    int32_t statusID = 0;
    int32_t rank = 0;
    int32_t rankUp = 0;
    int32_t level = 0;
    int32_t exp = 0;       ///< total at which the medal leaves this level
    int32_t statusSum = 0; ///< hit points, attack and defence come from this and the factors of THCharList
};

/// What a medal of this rank and level gives as material for another's level.
struct THLevelUp : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THLevelUp, TableHeaderInt)
    int32_t rank = 0;
    int32_t rankUp = 0;
    int32_t level = 0;
    int32_t exp = 0;       ///< given
    int32_t goldCount = 0; ///< the cost
};

/// What a character's next rank-up takes.
struct THRankUp : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THRankUp, TableHeaderInt)
    int32_t charID = 0;       ///< THCharList
    int32_t rank = 0;         ///< rank-ups so far
    int32_t materialRank = 0; ///< that a material medal must have, or the grade of an item
    int32_t materialQty = 0;
    int32_t price = 0;
};

/// A recipe that makes one medal of two materials.
struct THCharFusion : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THCharFusion, TableHeaderInt)
    int32_t fusionCharID = 0; ///< THCharList that is made
    int32_t fusionType = 0;
    int32_t baseCharID = 0;    ///< THCharList of the first material
    int32_t materialType = 0;  ///< a TableEnum::ItemType
    int32_t materialID = 0;    ///< THCharList for a medal, item group for equipment, else THItemList
    int32_t materialValue = 0; ///< level of a medal, else a quantity
};

/// One grade of an enchanting curve.
struct THCharEquip : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THCharEquip, TableHeaderInt)
    int32_t upgradeType = 0; ///< THItemList.upgradeType
    int32_t equipLevel = 0;  ///< grade of the item
    int32_t prob = 0;        ///< how likely the upgrade succeeds
    int32_t upgradeGold = 0;
    int32_t addProb = 0; ///< that the item adds as material
};

/// A medal that a system friend lends for some content.
struct THRavokMedal : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THRavokMedal, TableHeaderInt)
    int32_t systemFriend = 0; ///< user number
    int32_t userLevelMin = 0;
    int32_t userLevelMax = 0;
    int32_t coolTime = 0;
    int32_t charID = 0; ///< THCharList
    int32_t baseRank = 0;
    int32_t rankUp = 0;
    int32_t level = 0;
    int32_t itemID = 0;
    std::string_view skillAbilityID; ///< several ids
    int32_t useContentsType = 0;
    int32_t useContentsValue = 0; ///< for stages their id
};

/// How strong a summoned unit is, beside the one that summons it.
struct THSummonTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THSummonTable, TableHeaderInt)
    int32_t attackRatio = 0;
    int32_t vitalRatio = 0;
    int32_t defenceRatio = 0;
    int32_t criticalRatio = 0;
    int32_t criticalDamageRatio = 0;
};

/// How the player's units fight by themselves.
struct THUserAITable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THUserAITable, TableHeaderInt)
    std::string_view triggerName; ///< path without ".xml"
};

} // namespace game
