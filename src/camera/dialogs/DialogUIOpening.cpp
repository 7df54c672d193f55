// Which dialog plays, and how its view comes to open.
#include "camera/dialogs/DialogUI.h"

#include "battle/flow/BattleRuleTF.h"
#include "screens/battle/stage/BattleMenu.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/DialogRows.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"

namespace game {

// Groups

const THDialogGroup* DialogUI::GetDialogGroup(std::int32_t stageID, TableEnum::dialog_value2 when, bool manually) {
    QuestTF& quests = Holder<QuestTF>();
    QuestRef quest = quests.GetQuestFromStageIDs(stageID, manually);
    if (!quest) quest = quests.GetQuestFromLibraryStage(stageID);
    if (!quest) return nullptr;
    return GTableMng::Instance().FindItem<THDialogGroup>([&](const THDialogGroup& group) {
        return group.value1 == quest->questID && (when == TableEnum::dialog_value2::NONE || group.value2 == when);
    });
}

const THDialogGroup* DialogUI::GetDialogGroupByQuestID(std::int32_t questID, TableEnum::dialog_value2 when) {
    return GTableMng::Instance().FindItem<THDialogGroup>(
        [&](const THDialogGroup& group) { return group.value1 == questID && group.value2 == when; });
}

std::vector<const THDialog*> DialogUI::GetDialogs(const THDialogGroup& group) {
    return GTableMng::Instance().Value2Items<THDialog>("dialogGroup", group.key);
}

// Opening

namespace {

/// A dialog's view on its way to the screen, which takes no touches while it is made. One that doesn't get there is
/// destroyed, also when whoever waits for it has gone.
class ComingDialog {
public:
    using Creation = std::shared_ptr<CreateUIViewAsyncOperation<DialogUI>>;

    ComingDialog() { UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, false); }
    ComingDialog(const ComingDialog&) = delete;
    ~ComingDialog() {
        AllowTouches();
        if (creation) engine::AsyncStepExecutor::Start(Discard(creation));
    }

    void AllowTouches() {
        if (std::exchange(m_holdsTouches, false)) UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, true);
    }

    Creation creation;

private:
    static engine::Routine Discard(Creation unwanted) {
        if (const engine::Ref<DialogUI> view = co_await unwanted) engine::Destroy(&view->Owner());
    }

    bool m_holdsTouches = true;
};

} // namespace

engine::Routine DialogUI::OpenAndWait(const THDialogGroup* dialogGroupTableItem, Options options) {
    ComingDialog coming;
    engine::Ref<DialogUI> view;
    if (dialogGroupTableItem) {
        // The row is looked up again, as the tables may be loaded anew meanwhile.
        const std::int32_t key = dialogGroupTableItem->key;
        coming.creation = CreateUIViewAsyncOperation<DialogUI>::Start(NAME, LoadingManager::Object::None);
        view = co_await coming.creation;
        const THDialogGroup* group = GTableMng::Instance().Key2Item<THDialogGroup>(key);
        if (view && !(group && view->Initialize(*group, options))) view = nullptr;
    }
    coming.AllowTouches();
    while (view && BattlePauseUI::enableBattlePause)
        co_await engine::NextFrame();

    if (view) {
        coming.creation = nullptr;
        view->Open();
    }
    if (options.openCallback) options.openCallback(view);
    // A dialog without pages has closed by now.
    if (view && !view->m_hasEnded)
        view->onDisappearCallback = std::move(options.disappearCallback);
    else
        options.disappearCallback();
}

engine::Routine DialogUI::OpenAndWait(std::int32_t dialogGroupTableID, Options options) {
    return OpenAndWait(GTableMng::Instance().Key2Item<THDialogGroup>(dialogGroupTableID), std::move(options));
}

engine::Routine DialogUI::OpenAndWaitByStage(std::int32_t stageID, TableEnum::dialog_value2 when, bool manually,
                                             Options options) {
    return OpenAndWait(GetDialogGroup(stageID, when, manually), std::move(options));
}

engine::Routine DialogUI::OpenAndWaitByQuest(std::int32_t questID, TableEnum::dialog_value2 when, Options options) {
    return OpenAndWait(GetDialogGroupByQuestID(questID, when), std::move(options));
}

std::optional<engine::Routine> DialogUI::OpenAndWaitByQuest(TableEnum::dialog_value2 when, bool manually,
                                                            Options options) {
    const engine::Ref<BattleRuleTF> battle = FindHolder<BattleRuleTF>();
    const THDialogGroup* group = battle ? GetDialogGroup(battle->stageListTableID, when, manually) : nullptr;
    if (!group) return std::nullopt;
    if (group->replay == TableEnum::replay::STAGE_FIRST && battle->isClearedStageAsBoolean()) return std::nullopt;
    if (group->replay == TableEnum::replay::QUEST_CLEAR) {
        const QuestRef quest = Holder<QuestTF>().GetQuestFromStageIDs(battle->stageListTableID, false);
        if (!quest || quest->currentInClient < quest->goalComplete()) return std::nullopt;
    }
    return OpenAndWait(group, std::move(options));
}

} // namespace game
