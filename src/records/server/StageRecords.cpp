/*
 * Describes the stage, quest and ranking records to the engine, and answers two questions that
 * need more than their fields. Whether the player has joined a wanted dungeon depends on the user
 * number in UserInfoTF. A usage entry makes its character when first asked and keeps it.
 */
#include "records/server/StageRecords.h"

#include "records/medals/MedalData.h"
#include "state/UserInfoTF.h"

namespace game {

// Areas, chapters and worlds all accept "id" as a second key; the nesting of the lists tells them
// apart.
CLASS_TABLE(OpenedArea, FIELD(areaID), ALIAS("id"))
CLASS_TABLE(OpenedChapter, FIELD(chapterID), ALIAS("id"), FIELD(areas))
CLASS_TABLE(OpenedWorld, FIELD(worldID), ALIAS("id"), FIELD(chapters))
CLASS_TABLE(OpenStage, FIELD(openType), FIELD(openVal))
CLASS_TABLE(StageClearInfo, FIELD(clearCount), ALIAS("cc"), FIELD(stageID), ALIAS("id"), FIELD(ownerUserNo))
CLASS_TABLE(QuestInfo, FIELD(qID), FIELD(qcnt), FIELD(qst), FIELD(questRepeat), FIELD(rcnt), FIELD(regTime),
            FIELD(nextTime), FIELD(endTime), FIELD(rsTime))
CLASS_TABLE_NAMED("Quest.Cleared", Quest::Cleared, FIELD(id), FIELD(cc))
CLASS_TABLE(Quest, FIELD(lastrw), FIELD(weekcc), FIELD(weekResetTime), FIELD(qInfo), FIELD(comIDs))
CLASS_TABLE(WantedStageInfo, FIELD(userNo), FIELD(nick), FIELD(ownerLevel), FIELD(avatarInfo), FIELD(frameID),
            FIELD(cur), FIELD(wantedID), FIELD(TTL), FIELD(introMessage), FIELD(userTag), FIELD(joiningUsers))
CLASS_TABLE(StageRankingInfo, FIELD(rank), FIELD(pRank), FIELD(cTime))
CLASS_TABLE(UserInfoWithRanking, FIELD(profile), FIELD(clearInfo))
CLASS_TABLE(MedalUsageStatInfo, FIELD(fennikID), FIELD(per), FIELD(cRank), FIELD(pRank))

bool WantedStageInfo::IsJoinedStage() const {
    // The map's keys are text, so the user number has to be converted before the search.
    const auto found = joiningUsers.find(std::to_string(UserInfoTF::usn));
    // Being listed isn't enough: a negative value counts as not joined, while 0 counts as joined.
    return found != joiningUsers.end() && found->second >= 0;
}

const std::shared_ptr<MedalData>& MedalUsageStatInfo::GetMedalData() {
    // A fennikID that changes after the first call has no effect on the character returned.
    if (m_medalData) return m_medalData;
    m_medalData = std::make_shared<MedalData>();
    m_medalData->Set(fennikID, 1, 0, 0);
    return m_medalData;
}

} // namespace game
