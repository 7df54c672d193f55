/*
 * Fills a stage record from its table row and matches stage types. The new mark is kept by StageTF
 * under the stage's id, so the id must be set before the mark is read or written.
 */
#include "records/stages/StageData.h"

#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"

namespace game {

bool StageData::IsValidStageType(TableEnum::StageType defined, TableEnum::StageType current) {
    // The order of the arguments matters: only the defined type may stand for a group. AllPve
    // accepts whatever IsPVE accepts, while other single types must be equal.
    switch (defined) {
    case TableEnum::StageType::AllPve:
        return StageTF::IsPVE(current);
    case TableEnum::StageType::AllPvp:
        return StageTF::IsPVP(current);
    case TableEnum::StageType::All:
        return true;
    default:
        return defined == current;
    }
}

bool StageData::isStandAlone() const {
    return stageListTableItem && StageTF::IsStandAlone(stageListTableItem->stageType);
}

NewState StageData::newState() const {
    return StageTF::GetNewStateOfStage(stageID);
}

void StageData::SetNewState(NewState state) {
    StageTF::SetNewStateOfStage(stageID, state);
}

bool StageData::SetStageID(std::int32_t id, std::int64_t end) {
    return Set(GTableMng::Instance().Key2Item<THStageList>(id), end);
}

bool StageData::Set(const THStageList* row, std::int64_t end) {
    if (!row) {
        Clear();
        stageListTableItem = nullptr;
        return false;
    }
    stageListTableItem = row;
    endTime = end;
    key = stageID = row->key;
    // Looked up from the id that was stored just above, so it has to follow that line.
    areaID = StageTF::GetAreaID(stageID);
    return true;
}

} // namespace game
