/// The contents of the stage screen's tabs, which differ by the kind of stage.
#pragma once

#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

// TODO: be a SetByStage, with `datas`, and pick `selected` by the stage's type.
class TabContentsFromStageType : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(TabContentsFromStageType, BindFiendsByViewTableEditor)

public:
    /// Absent for a tab without a content.
    engine::Ref<engine::GameObject> GetContents(std::int32_t index) const;

private:
    std::vector<engine::Ref<engine::GameObject>> m_selected;
};

} // namespace game
