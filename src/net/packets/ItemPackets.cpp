/*
 * Lists the fields of the packets that sell, enchant and use items and expand the inventory. Each
 * entry pairs a struct from the header with the names of its members, so the two have to change
 * together. There is no logic here beyond these tables.
 */
#include "net/packets/ItemPackets.h"

namespace game {

// A member added to a struct is not part of its table until it has a FIELD here.
CLASS_TABLE(SellItemRequest, FIELD(type), FIELD(items))
CLASS_TABLE(SellItemResponse, FIELD(gold), FIELD(sellItems))
CLASS_TABLE(SellSoulRequest, FIELD(soulItemIsn))
CLASS_TABLE(SellSoulResponse, FIELD(gold))
CLASS_TABLE(EnchantItemRequest, FIELD(targetItemIsn), FIELD(items))
CLASS_TABLE(EnchantItemResponse, FIELD(enchantSuccess), FIELD(gold), FIELD(item), FIELD(items), FIELD(delEquipItems))
CLASS_TABLE(ChargeEnergyByItemRequest, FIELD(items))
CLASS_TABLE(ChargeEnergyByItemResponse, FIELD(items), FIELD(eInfo))
CLASS_TABLE(AbilityActivateByItemRequest, FIELD(item))
CLASS_TABLE(AbilityActivateByItemResponse, FIELD(item), FIELD(userPeriodSkillList))
CLASS_TABLE(RandomPickByItemRequest, FIELD(item))
CLASS_TABLE(RandomPickByItemResponse, FIELD(medals), FIELD(quest), FIELD(items), FIELD(rewards))
CLASS_TABLE(ChoiceItemRequest, FIELD(item), FIELD(selectedItem))
CLASS_TABLE(ChoiceItemResponse, FIELD(medals), FIELD(quest), FIELD(items), FIELD(rewards))
CLASS_TABLE(ExpandInventoryRequest, FIELD(invenType))
CLASS_TABLE(ExpandInventoryResponse, FIELD(gold), FIELD(cInfo), FIELD(maxMedalCnt), FIELD(maxInvenCnt),
            FIELD(invenType))

} // namespace game
