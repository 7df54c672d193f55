#include "screens/quest/QuestRewardsPopup.h"

#include "state/Holder.h"
#include "state/inventory/DictionaryTF.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(QuestRewardsPopupList, LIST_EVENTS)
CLASS_TABLE(QuestRewardsPopupListItem)
CLASS_TABLE(QuestRewardsPopup, NEEDED_FIELD(list))

engine::Routine QuestRewardsPopup::OpenAndWaitQuestRewards(Quests quests, Action closeViewCallback) {
    if (const engine::Ref<DictionaryTF> book = FindHolder<DictionaryTF>()) book->NewMedalAlarmClose = false;
    co_await OpenAndWaitRewards("QUEST_COMP_TITLE", "QUEST_COMP_MSG", std::move(quests), std::move(closeViewCallback));
}

engine::Routine QuestRewardsPopup::OpenAndWaitAchievementRewards(Quests achievements, Action closeViewCallback) {
    return OpenAndWaitRewards("ACHV_COMP_TITLE", "ACHV_COMP_MSG", std::move(achievements),
                              std::move(closeViewCallback));
}

engine::Routine QuestRewardsPopup::OpenAndWaitRewards(std::string titleKey, std::string messageKey, Quests quests,
                                                      Action closeViewCallback) {
    const CurrentScene scene;
    const engine::Ref<QuestRewardsPopup> popup = co_await CreateUIViewAsyncOperation<QuestRewardsPopup>::Start();
    if (popup) {
        popup->SetTitleByTableID(titleKey).SetMessageByTableID(messageKey).SetPositiveButton();
        popup->questData = std::move(quests);
        popup->Open();
    }
    co_await UntilClosed(popup, scene);
    if (!scene.IsOver()) closeViewCallback();
}

engine::Ref<ViewControllerStack> QuestRewardsPopup::ViewStack() const {
    return UI::Manager::modal();
}

void QuestRewardsPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first) return;
    // The given records keep the places and heights that they have in the list below this popup.
    Quests records;
    for (const QuestRef& given : questData)
        if (const auto record = std::make_shared<QuestData>(); record->Set(given->optionalQuestInfo, false))
            records.push_back(record);
    list->SetItems(std::move(records), ShowItems::Now, Tween::Yes);
}

} // namespace game
