/// Small parts of the stage's screen. One without an entry for the stage's type changes nothing.
#pragma once

#include "ui/parts/families/OpponentParts.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

/// Beside a NavigationButtonPrefabParts.
class RefreshNavigationButtonsByStage : public SetByStage {
    LEAF_PART(RefreshNavigationButtonsByStage, SetByStage)

public:
    struct Data {
        ENGINE_RECORD(Data)
        TableEnum::StageType type{};
        bool showQuestButton = false;
        bool showSeasonButton = false;
        bool showSeasonComicButton = false;
    };

private:
    std::vector<Data> refresh;
};

/// Takes the anchored position of another rectangle.
class MovePositionByStageType : public SetByStage {
    LEAF_PART(MovePositionByStageType, SetByStage)

public:
    struct Data {
        ENGINE_RECORD(Data)
        TableEnum::StageType stageType{};
        engine::Ref<engine::CanvasRect> targetTransform;
    };

private:
    std::vector<Data> searchList;
};

/// An opponent's cell that triggers can tell from the others.
class StageOpponentItem : public SetToAllOpponentComponents {
    ENGINE_CLASS(StageOpponentItem, SetToAllOpponentComponents)

public:
    std::int32_t charID() const { return Data() ? Data()->CharacterID() : 0; }
};

} // namespace game
