/// The stages of the game: which are open, which one the player has chosen, and whether the world is in its day or its
/// night.
#pragma once

#include "core/ComponentEx.h"
#include "tables/TableEnum.h"

namespace game {

struct THStageList;

class StageTF : public ComponentEx {
    ENGINE_CLASS(StageTF, ComponentEx)

public:
    /// Day until the player has opened the night.
    static TableEnum::WorldMode GetWorldType() { return TableEnum::WorldMode::Day; }
    // TODO: store the mode.
    static bool SetWorldType(TableEnum::WorldMode worldType) { return false; }
    static bool IsWorldDay() { return GetWorldType() == TableEnum::WorldMode::Day; }

    /// The stage that is being played; null for none.
    static const THStageList* CurrentStage() { return nullptr; }

    /// Whether the stage that was played last was one against other players.
    static bool IsPVP() { return false; }
    // Of a type of stages: "All" is both.

    static bool IsPVE(TableEnum::StageType stageType);
    static bool IsPVP(TableEnum::StageType stageType);
};

} // namespace game
