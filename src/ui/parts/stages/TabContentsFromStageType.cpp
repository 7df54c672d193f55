#include "ui/parts/stages/TabContentsFromStageType.h"

namespace game {

CLASS_TABLE(TabContentsFromStageType::Data, FIELD(stageType), FIELD(contents))
CLASS_TABLE(TabContentsFromStageType, FIELD(datas))

void TabContentsFromStageType::Set(RecordRef data) {
    const auto type = data->hasItem() ? data->stageListTableItem->stageType : TableEnum::StageType::None;
    auto entry = std::ranges::find(datas, type, &Data::stageType);
    if (entry == datas.end()) entry = std::ranges::find(datas, TableEnum::StageType::All, &Data::stageType);
    std::vector<engine::Ref<engine::GameObject>> contents;
    if (entry != datas.end()) contents = entry->contents;
    if (!contents.empty() && contents == selected) return; // a stage that is shown again keeps its tab
    for (const Data& each : datas)
        for (const engine::Ref<engine::GameObject>& content : each.contents)
            Parts::Show(content, false);
    selected = std::move(contents);
}

} // namespace game
