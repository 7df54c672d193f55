#include "screens/stage/Opponents.h"

#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRuleRows.h"
#include "triggers/Holder.h"

namespace game {

CLASS_TABLE(Opponents, LIST_EVENTS, OVERLOAD(SetItems, void))

void Opponents::SetItems() {
    SetItemsByStageID(Holder<StageTF>().StageID());
}

void Opponents::SetItemsByStageID(std::int32_t stageID) {
    ItemList opponents;
    for (const THStageBalance* row : GTableMng::Instance().Value2Items<THStageBalance>("stageID", stageID))
        if (const auto opponent = std::make_shared<OpponentData>(); opponent->Set(row)) opponents.push_back(opponent);
    SetItems(std::move(opponents));
}

} // namespace game
