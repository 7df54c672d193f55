#include "screens/stage/Opponents.h"

#include "tables/GTableMng.h"
#include "tables/rows/StageRuleRows.h"

namespace game {

CLASS_TABLE(Opponents, LIST_EVENTS)

void Opponents::SetItemsByStageID(std::int32_t stageID) {
    ItemList opponents;
    for (const THStageBalance* row : GTableMng::Instance().Value2Items<THStageBalance>("stageID", stageID))
        if (const auto opponent = std::make_shared<OpponentData>(); opponent->Set(row)) opponents.push_back(opponent);
    SetItems(std::move(opponents));
}

} // namespace game
