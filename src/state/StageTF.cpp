#include "state/StageTF.h"

#include "tables/rows/RuleGetters.h"

namespace game {

using TableEnum::StageType;

CLASS_TABLE(StageTF)

bool StageTF::IsPVE(StageType stageType) {
    return stageType == StageType::AllPve || stageType == StageType::All ||
           THStageDeckSaveGetter::GetVersusType(stageType) == TableEnum::StageVersus::Pve;
}

bool StageTF::IsPVP(StageType stageType) {
    return stageType == StageType::AllPvp || stageType == StageType::All ||
           THStageDeckSaveGetter::GetVersusType(stageType) == TableEnum::StageVersus::Pvp;
}

} // namespace game
