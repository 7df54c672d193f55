/*
 * Fills the record of one stage opponent from a balance row and compares such records. Setting it
 * is a chain of lookups that stops at the first one to answer false. The order counts: the status
 * step reads its ID and rank from the character row that the step before it found.
 */
#include "records/medals/OpponentData.h"

#include "battle/actors/QZActorFormula.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRows.h"
#include "tables/rows/StageRuleRows.h"

namespace game {

bool OpponentData::Equals(const BaseItemData& other) const {
    // The cast gives null for a record of another type. An other without an item equals nothing.
    const auto* opponent = dynamic_cast<const OpponentData*>(&other);
    return opponent && opponent->HasItem() && CharacterID() == opponent->CharacterID() &&
           stageBalanceItem == opponent->stageBalanceItem && statusItem == opponent->statusItem &&
           stageInfoItem == opponent->stageInfoItem;
}

// SetStageBalance turns a null row away first, so row->charID is read only from a real row.
bool OpponentData::Set(const THStageBalance* row) {
    return SetStageBalance(row) && SetCharacterID(row->charID) &&
           SetStatus(CharListItem()->statusID, static_cast<std::int32_t>(CharListItem()->rank)) &&
           SetStageInfo(row->stageID, row);
}

bool OpponentData::SetStageBalance(const THStageBalance* row) {
    if (!row) return Refuse();
    stageBalanceItem = row;
    return true;
}

bool OpponentData::SetStatus(std::int32_t statusID, std::int32_t rank) {
    const auto* row =
        GTableMng::Instance().Key2Item<THStatus>(QZActorFormula::GetConvertStatusID(statusID, rank, rank, 1));
    if (!row) return Refuse();
    statusItem = row;
    return true;
}

bool OpponentData::SetStageInfo(std::int32_t stageID, const THStageBalance* row) {
    if (!row) return false;
    const auto ofStage = GTableMng::Instance().Value2Items<THStageInfo>("stageID", stageID);
    const auto found = std::ranges::find_if(
        ofStage, [row](const THStageInfo* info) { return info->charID == row->charID && info->type == row->type; });
    // Assigned before the empty check, so no row of an earlier stage is left behind.
    stageInfoItem = found == ofStage.end() ? nullptr : *found;
    if (ofStage.empty()) return false;
    return stageInfoItem || Refuse();
}

} // namespace game
