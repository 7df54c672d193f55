/// The contents of the stage screen's tabs, which differ by the kind of stage.
#pragma once

#include "ui/parts/stages/StageParts.h"

namespace game {

/// It hides all contents; the tab view shows the selected one.
class TabContentsFromStageType : public SetByStage {
    LEAF_PART(TabContentsFromStageType, SetByStage)

public:
    struct Data {
        ENGINE_RECORD(Data)
        TableEnum::StageType stageType{}; ///< All stands for the types without an entry.
        std::vector<engine::Ref<engine::GameObject>> contents;
    };

    /// Absent for a tab without a content.
    engine::Ref<engine::GameObject> GetContents(std::int32_t index) const { return Parts::SafeGet(selected, index); }

private:
    std::vector<Data> datas;

    std::vector<engine::Ref<engine::GameObject>> selected;
};

} // namespace game
