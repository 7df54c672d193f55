#include "screens/story/DialogReplayChapterItems.h"

#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/rows/DialogRows.h"

namespace game {

CLASS_TABLE(DialogReplayChapterItems, FIELD(onClickView), NEEDED_FIELD(hushelMessage), METHOD(SetData),
            METHOD(SetItemUI), METHOD(OnReceiveQuestReward), PROTOCOL_METHOD("GetQuestReward", Last))
CLASS_TABLE(DialogReplayChapterItem, NEEDED_FIELD(contentText), NEEDED_FIELD(clearSignPanel), NEEDED_FIELD(lockUI))

void DialogReplayChapterItems::SetData() {
    itemData.clear();
    std::int32_t highest = -1;
    for (const THDialogLibrary* row : GTableMng::Instance().FindItems<THDialogLibrary>([](auto&) { return true; })) {
        if (row->chapter > highest) {
            highest = row->chapter;
            itemData.emplace_back(std::make_shared<ViewItem>())->firstStepData = row;
        }
        if (!itemData.empty()) itemData.back()->lastStepData = row;
    }
    CheckReward();
}

void DialogReplayChapterItems::CheckReward() {
    QuestTF& quests = Holder<QuestTF>();
    const bool isWaiting = std::ranges::any_of(
        itemData, [&](const Item& chapter) { return quests.IsCleared(chapter->lastStepData->rewardQuest); });
    hushelMessage->SetTextByTableID(isWaiting ? "DIARY_REWARD_NOTICE" : "DIARY_INFO");
}

void DialogReplayChapterItems::OnReceiveQuestReward() {
    CheckReward();
    RefreshActiveViews();
}

bool DialogReplayChapterItem::Set() {
    const std::shared_ptr<DialogReplayChapter> chapter = Data();
    if (!chapter) return false;
    const engine::Ref<QuestTF> questTF = FindHolder<QuestTF>();
    lockUI->SetActive(chapter->firstStepData->questID != 0 && !questTF->IsRewarded(chapter->firstStepData->questID));
    contentText->Owner().SetActive(true);
    contentText->SetTextByTableID("DIARY_BTN_CHAPTER" + std::to_string(chapter->firstStepData->chapter));
    clearSignPanel->SetActive(questTF->IsRewarded(chapter->lastStepData->rewardQuest));
    return true;
}

} // namespace game
