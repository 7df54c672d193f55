/*
 * Chooses the tab contents for the stage's type. It hides the contents of all entries first, so
 * none of the previous stage's stays visible, and then remembers the chosen ones without showing
 * them.
 */
#include "screens/stage/TabContentsFromStageType.h"

namespace game {

CLASS_TABLE(TabContentsFromStageType::Data, FIELD(stageType), FIELD(contents))
CLASS_TABLE(TabContentsFromStageType, FIELD(datas))

void TabContentsFromStageType::Set(RecordRef data) {
    for (const Data& entry : datas)
        for (const engine::Ref<engine::GameObject>& content : entry.contents)
            Parts::Show(content, false);

    const auto type = data->hasItem() ? data->stageListTableItem->stageType : TableEnum::StageType::None;
    auto entry = std::ranges::find(datas, type, &Data::stageType);
    // The entry for All serves types without one of their own, and also the case without a stage
    // if there is no entry for None.
    if (entry == datas.end()) entry = std::ranges::find(datas, TableEnum::StageType::All, &Data::stageType);
    selected.clear();
    if (entry != datas.end()) selected = entry->contents;
}

} // namespace game
