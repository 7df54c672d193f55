#include "screens/sample/SampleQuestsUI.h"

#include "records/ItemData.h"
#include "state/TFMng.h"
#include "state/quests/QuestTF.h"
#include "ui/parts/popups/RewardDetailPopup.h"
#include "ui/parts/stages/StageOpponentDetailPopup.h"

namespace game {

CLASS_TABLE(SampleQuestGrid, LIST_EVENTS)
CLASS_TABLE(SampleQuestsUI, NEEDED_FIELD(quests), METHOD(OnClickQuest))

void SampleQuestsUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (const engine::Ref<QuestTF> holder = TFMng::Instance().GetTF<QuestTF>())
        holder->AddRefreshCallback(engine::Callback<>::To<&SampleQuestsUI::Refresh>(this));
    Refresh();
}

void SampleQuestsUI::Refresh() {
    const engine::Ref<QuestTF> holder = TFMng::Instance().GetTF<QuestTF>();
    if (!holder) return;
    Quests shown;
    // Rewards that wait come first.
    for (const QuestClearState state : {QuestClearState::Cleared, QuestClearState::Playing})
        for (QuestListForData* list : {&holder->playingStoryQuests, &holder->seasonDailyQuests,
                                       &holder->playingOrWaitingEventQuests, &holder->playingOrWaitingAchievements})
            for (const QuestRef& quest : list->sorted())
                if (quest->clearState() == state) shown.push_back(quest);
    quests->SetItems(std::move(shown));
}

void SampleQuestsUI::OnClickQuest(int index, std::shared_ptr<QuestData> quest) {
    if (!quest) return;
    if (quest->hasStages()) return StageOpponentDetailPopup::Open(quest->stageIDs.front());
    const auto item = std::make_shared<RewardItemData>();
    if (item->Set(TableEnum::rewardType::REWARD_QUEST, quest->questID, 0))
        RewardDetailPopup::OpenAndWaitAsyncOperation(item, RewardDetailPopup::ButtonViewType::Normal, {}, {});
}

} // namespace game
