/*
 * Names the fields of the quest and collection page packets and turns a set of quest ids into the
 * text that the reward request sends. Each table repeats the members of one struct in the header,
 * so the two have to change together. The constructor hands NAME to the base and copies the ids
 * into a new list, which ListForms::IdList writes out as qID.
 */
#include "net/packets/QuestPackets.h"

#include "records/server/ListForms.h"

namespace game {

// The same field name can have another type in another packet: qID is text in
// GetQuestRewardRequest, a single number in CompleteQuestRequest and a list in both replies.
CLASS_TABLE(GetQuestListRequest, FIELD(type), FIELD(questID), FIELD(repeatID), FIELD(delta), FIELD(clientNow))
CLASS_TABLE(GetQuestListResponse, FIELD(quest))
CLASS_TABLE(GetQuestRewardRequest, FIELD(qID))
CLASS_TABLE(GetQuestRewardResponse, FIELD(quest), FIELD(qID), FIELD(openStages), FIELD(medals), FIELD(items),
            FIELD(rewards), FIELD(lvInfo), FIELD(cInfo), FIELD(eInfo), FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin),
            FIELD(spInfo))
CLASS_TABLE(CompleteQuestRequest, FIELD(qID))
CLASS_TABLE(CompleteQuestResponse, FIELD(quest), FIELD(openStages), FIELD(medals), FIELD(items), FIELD(rewards),
            FIELD(lvInfo), FIELD(cInfo), FIELD(eInfo), FIELD(qID), FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin),
            FIELD(spInfo))
CLASS_TABLE(CompleteGeneralPageRequest, FIELD(pgID))
CLASS_TABLE(CompleteGeneralPageResponse, FIELD(pgID), FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin), FIELD(cInfo),
            FIELD(eInfo), FIELD(medals), FIELD(items), FIELD(rewards), FIELD(spInfo))
CLASS_TABLE(CompleteLegendPageRequest, FIELD(pgID))
CLASS_TABLE(CompleteLegendPageResponse, FIELD(pgID), FIELD(medal), FIELD(rewards))

GetQuestRewardRequest::GetQuestRewardRequest(const std::vector<std::int32_t>& questIDs)
    : HttpRequestPacket(NAME), qID(ListForms::IdList({questIDs.begin(), questIDs.end()})) {}

} // namespace game
