/// The list of a stage's opponents.
#pragma once

#include "records/OpponentData.h"
#include "ui/components/lists/GridList.h"

namespace game {

class Opponents : public GridList<OpponentData> {
    ENGINE_CLASS(Opponents, GridList<OpponentData>)

public:
    using GridList::SetItems;
    /// Of the current stage.
    void SetItems();
    /// Those that the stage describes.
    // TODO: the order and the selection of the stage's screen.
    void SetItemsByStageID(std::int32_t stageID);
};

} // namespace game
