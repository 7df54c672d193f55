/*
 * Names the fields of the packets that check, start, revive and finish a stage, and of related
 * commands for the MurrowTrain, wanted stages, healing by item and rankings. A run goes from
 * PossibleStage to StartStage, whose reply brings a gameKey; the revive and finish requests send a
 * gameKey together with the stageID. The ForNewMedal commands take the same steps with shorter
 * requests and without a revive. MurrowTrain has a lobby, a start and a finish of its own, which
 * have no gameKey; its finish has hpInfo in both directions.
 */
#include "net/packets/StagePackets.h"

namespace game {

// The names medalNo1 to medalNo6 matter beyond these tables: GetDeckSlots and SetDeckSlots reach
// them by name in whatever request they are given, so StartStageRequest and
// MurrowTrainStartRequest need all six. A nested type is listed with its full name as text, such
// as MurrowTrainEnterLobbyResponse.PlayInfo, and comes before the table of its outer class.
// Packets without fields, such as ListWantedStageRequest, have a table too. In the ranking packets
// the reply repeats rankVal or targetUserNo from the request, which lets a view match the answer
// to what it asked for.
CLASS_TABLE(PossibleStageRequest, FIELD(stageID))
CLASS_TABLE(PossibleStageResponse, FIELD(stageID), FIELD(status), FIELD(qzps), FIELD(friends), FIELD(systemFriends),
            FIELD(userPeriodSkillList), FIELD(usedMedal))
CLASS_TABLE(StartStageRequest, FIELD(stageID), FIELD(medalNo1), FIELD(medalNo2), FIELD(medalNo3), FIELD(medalNo4),
            FIELD(medalNo5), FIELD(medalNo6), FIELD(friendUserNo), FIELD(friendSlotNo), FIELD(ownerUserNo),
            FIELD(overloadItemISN))
CLASS_TABLE(StartStageResponse, FIELD(gameKey), FIELD(stageID), FIELD(cleared), FIELD(eInfo), FIELD(items),
            FIELD(isFriendCallUp), FIELD(isOverloadMode))
CLASS_TABLE(ReviveStageRequest, FIELD(stageID), FIELD(gameKey))
CLASS_TABLE(ReviveStageResponse, FIELD(cInfo), FIELD(gold), FIELD(enchantSuccess))
CLASS_TABLE(FinishStageRequest, FIELD(finished), FIELD(stageID), FIELD(clearTime), FIELD(gameKey), FIELD(kqz),
            FIELD(uqz), FIELD(udm), FIELD(acsk), FIELD(tgsk), FIELD(qitem))
CLASS_TABLE(FinishStageResponse, FIELD(finishStage), FIELD(gameKey), FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin),
            FIELD(cInfo), FIELD(eInfo), FIELD(medals), FIELD(items), FIELD(rewards), FIELD(userPeriodSkillList),
            FIELD(quest), FIELD(spInfo), FIELD(sInfo), FIELD(openWantedStage), FIELD(events), FIELD(deckInfo),
            FIELD(isOverloadMode))
CLASS_TABLE(PossibleStageForNewMedalRequest, FIELD(stageID))
CLASS_TABLE(PossibleStageForNewMedalResponse, FIELD(stageID), FIELD(systemFriends), FIELD(friends),
            FIELD(sampleSystemFriend))
CLASS_TABLE(StartStageForNewMedalRequest, FIELD(stageID))
CLASS_TABLE(StartStageForNewMedalResponse, FIELD(gameKey), FIELD(stageID), FIELD(cleared))
CLASS_TABLE(FinishStageForNewMedalRequest, FIELD(finished), FIELD(stageID), FIELD(gameKey), FIELD(clearTime))
CLASS_TABLE(FinishStageForNewMedalResponse, FIELD(gameKey), FIELD(finishStage), FIELD(quest), FIELD(systemFriends),
            FIELD(events))
CLASS_TABLE(MurrowTrainEnterLobbyRequest)
CLASS_TABLE_NAMED("MurrowTrainEnterLobbyResponse.StageInfo", MurrowTrainEnterLobbyResponse::StageInfo, FIELD(rType),
                  FIELD(cTime), FIELD(stageID))
CLASS_TABLE_NAMED("MurrowTrainEnterLobbyResponse.StagePlayInfo", MurrowTrainEnterLobbyResponse::StagePlayInfo,
                  FIELD(level), FIELD(gt), FIELD(stageList))
CLASS_TABLE_NAMED("MurrowTrainEnterLobbyResponse.PlayInfo", MurrowTrainEnterLobbyResponse::PlayInfo, FIELD(stage),
                  FIELD(orderID), FIELD(level), FIELD(usedMedal), FIELD(stagePlayInfo))
CLASS_TABLE_NAMED("MurrowTrainEnterLobbyResponse.Record", MurrowTrainEnterLobbyResponse::Record, FIELD(prevOrderID),
                  FIELD(cTime), FIELD(level), FIELD(stageID), FIELD(honorRank), FIELD(allClear))
CLASS_TABLE(MurrowTrainEnterLobbyResponse, FIELD(mtPlayInfo), FIELD(prevRecord), FIELD(seasonFirst))
CLASS_TABLE(MurrowTrainStartRequest, FIELD(stageID), FIELD(medalNo1), FIELD(medalNo2), FIELD(medalNo3), FIELD(medalNo4),
            FIELD(medalNo5), FIELD(medalNo6), FIELD(friendUserNo), FIELD(friendSlotNo))
CLASS_TABLE(MurrowTrainStartResponse)
CLASS_TABLE(MurrowTrainFinishRequest, FIELD(hpInfo))
CLASS_TABLE(MurrowTrainFinishResponse, FIELD(hpInfo))
CLASS_TABLE(ReviveAndHealByItemRequest, FIELD(medalNo), FIELD(item))
CLASS_TABLE(ReviveAndHealByItemResponse, FIELD(resultHp), FIELD(item))
CLASS_TABLE(ListWantedStageRequest)
CLASS_TABLE(ListWantedStageResponse, FIELD(wantedStageList))
CLASS_TABLE(ExchangeWantedItemRequest, FIELD(wantedItemNo), FIELD(makeCharCnt))
CLASS_TABLE(ExchangeWantedItemResponse, FIELD(medals), FIELD(rewards), FIELD(item))
CLASS_TABLE(StageRankingViewRequest, FIELD(rankTy), FIELD(rankVal))
CLASS_TABLE(StageRankingViewResponse, FIELD(rankVal), FIELD(nct), FIELD(myRankInfo), FIELD(topRanks))
CLASS_TABLE(StageRankingUserDetailRequest, FIELD(targetUserNo), FIELD(rankTy), FIELD(rankVal))
CLASS_TABLE(StageRankingUserDetailResponse, FIELD(targetUserNo), FIELD(clearDeck))
CLASS_TABLE(StageUsageStatViewRequest, FIELD(rankVal))
CLASS_TABLE(StageUsageStatViewResponse, FIELD(rankVal), FIELD(nct), FIELD(usageStat))

} // namespace game
