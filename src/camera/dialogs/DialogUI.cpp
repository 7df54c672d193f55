#include "camera/dialogs/DialogUI.h"

#include "state/TFMng.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/DialogRows.h"

namespace game {

CLASS_TABLE(DialogUI)

// TODO: make the view and play the group's lines.
engine::Routine DialogUI::OpenAndWait(std::int32_t dialogGroupTableID, Options options) {
    if (options.openCallback) options.openCallback(nullptr);
    options.disappearCallback();
    co_return;
}

engine::Routine DialogUI::OpenAndWaitByStage(std::int32_t stageID, TableEnum::dialog_value2 when, bool manually,
                                             Options options) {
    const THDialogGroup* group = GetDialogGroup(stageID, when, manually);
    return OpenAndWait(group ? group->key : 0, std::move(options));
}

// TODO: find the group of the battle's stage, ask its rule for replays, and open it.
std::optional<engine::Routine> DialogUI::OpenAndWaitByQuest(TableEnum::dialog_value2 when, bool manually,
                                                            Options options) {
    return std::nullopt;
}

const THDialogGroup* DialogUI::GetDialogGroup(std::int32_t stageID, TableEnum::dialog_value2 when, bool manually) {
    const engine::Ref<QuestTF> quests = TFMng::Instance().GetTF<QuestTF>();
    QuestRef quest = quests->GetQuestFromStageIDs(stageID, manually);
    if (!quest) quest = quests->GetQuestFromLibraryStage(stageID);
    if (!quest) return nullptr;
    return GTableMng::Instance().FindItem<THDialogGroup>([&](const THDialogGroup& group) {
        return group.value1 == quest->questID && (when == TableEnum::dialog_value2::NONE || group.value2 == when);
    });
}

} // namespace game
