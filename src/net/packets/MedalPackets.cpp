/*
 * Lists the fields of the packets that raise, fuse, equip, lock, name and sell medals. Each table
 * joins one struct of the header to the names of its members, with a request followed by its
 * reply. Replies that use up medals name them in delMedals or delMedal, apart from the items lost,
 * which stand in delEquipItems. ChangeLobbyDeckResponse has a table without fields of its own.
 */
#include "net/packets/MedalPackets.h"

namespace game {

// A member needs its FIELD here as well as its declaration. The same name can have different types
// on the two sides: items is text in the requests and a list of records in the replies, and
// delMedals is text in RankUpRequest but numbers in RankUpResponse.
CLASS_TABLE(FennikLevelUpRequest, FIELD(targetFennik), FIELD(materialFennikList))
CLASS_TABLE(FennikLevelUpResponse, FIELD(medal), FIELD(delMedals), FIELD(delEquipItems), FIELD(gold))
CLASS_TABLE(RankUpRequest, FIELD(medalNo), FIELD(delMedals), FIELD(items))
CLASS_TABLE(RankUpResponse, FIELD(medal), FIELD(delMedals), FIELD(delEquipItems), FIELD(items), FIELD(gold))
CLASS_TABLE(FusionRequest, FIELD(fusionType), FIELD(baseMedalNo), FIELD(materialNo), FIELD(materialType),
            FIELD(materialVal))
CLASS_TABLE(FusionResponse, FIELD(medal), FIELD(reward), FIELD(baseMedalNo), FIELD(materialType), FIELD(materialNo),
            FIELD(delItems), FIELD(materialRemainCnt))
CLASS_TABLE(SkillUpFennikRequest, FIELD(medalNo), FIELD(delMedal))
CLASS_TABLE(SkillUpFennikResponse, FIELD(gold), FIELD(medal), FIELD(delMedal), FIELD(delEquipItems))
CLASS_TABLE(SkillUpFennikByItemRequest, FIELD(medalNo), FIELD(items))
CLASS_TABLE(SkillUpFennikByItemResponse, FIELD(items), FIELD(medal), FIELD(gold))
CLASS_TABLE(ExpUpFennikByItemRequest, FIELD(medalNo), FIELD(items))
CLASS_TABLE(ExpUpFennikByItemResponse, FIELD(items), FIELD(medal), FIELD(gold))
CLASS_TABLE(LockFennikRequest, FIELD(medalNo))
CLASS_TABLE(LockFennikResponse, FIELD(medal))
CLASS_TABLE(ChangeMedalNameRequest, FIELD(name), FIELD(medalNo))
CLASS_TABLE(ChangeMedalNameResponse, FIELD(medal), FIELD(gold), FIELD(cInfo))
CLASS_TABLE(SellMedalRequest, FIELD(medalNo))
CLASS_TABLE(SellMedalResponse, FIELD(gold), FIELD(delMedals), FIELD(delEquipItems))
CLASS_TABLE(CreateSoulRequest, FIELD(medalNo))
CLASS_TABLE(CreateSoulResponse, FIELD(medalNo), FIELD(item))
CLASS_TABLE(EquipSoulRequest, FIELD(medalNo), FIELD(soulNo), FIELD(equipYn))
CLASS_TABLE(EquipSoulResponse, FIELD(cInfo), FIELD(medal), FIELD(item))
CLASS_TABLE(EquipItemRequest, FIELD(tMedalNo), FIELD(itemNo), FIELD(equipYn))
CLASS_TABLE(EquipItemResponse, FIELD(medal), FIELD(medals), FIELD(items), FIELD(gold))
CLASS_TABLE(ChangeLobbyDeckRequest, FIELD(medalNo1), FIELD(medalNo2), FIELD(medalNo3), FIELD(medalNo4), FIELD(medalNo5),
            FIELD(medalNo6))
CLASS_TABLE(ChangeLobbyDeckResponse)
CLASS_TABLE(SetFavoriteRequest, FIELD(uniqueID), FIELD(favorite))
CLASS_TABLE(SetFavoriteResponse, FIELD(uniqueID), FIELD(favorite))

} // namespace game
