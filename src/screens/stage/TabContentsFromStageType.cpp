#include "screens/stage/TabContentsFromStageType.h"

namespace game {

CLASS_TABLE(TabContentsFromStageType)

engine::Ref<engine::GameObject> TabContentsFromStageType::GetContents(std::int32_t index) const {
    if (index < 0 || std::cmp_greater_equal(index, m_selected.size())) return nullptr;
    return m_selected[static_cast<std::size_t>(index)];
}

} // namespace game
