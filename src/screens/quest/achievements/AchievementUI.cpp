#include "screens/quest/achievements/AchievementUI.h"

#include "core/CustomEventManager.h"
#include "screens/quest/achievements/AchievementCategoryList.h"
#include "screens/quest/achievements/AchievementList.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/motion/AnimationPlayer.h"

namespace game {

CLASS_TABLE(AchievementUI, NEEDED_FIELD(m_Categories), NEEDED_FIELD(m_Items), NEEDED_FIELD(m_ContentsAnimationPlayer),
            METHOD(OnClickCategoryItem), METHOD(OnClickBackToCategory), METHOD(OnClickAchievementItem))

engine::Routine AchievementUI::OpenView(QuestRef startAchievementData) {
    const engine::Ref<AchievementUI> view = co_await CreateUIViewAsyncOperation<AchievementUI>::Start();
    if (!view) co_return;
    view->startAchievementData = std::move(startAchievementData);
    view->Open();
}

void AchievementUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    if (!parameters.contains(KEY_ACHIEVEMENT_ID)) return;
    const std::optional<std::int32_t> id = GetIntParameter(parameters, KEY_ACHIEVEMENT_ID);
    if (!id)
        startAchievementData = nullptr;
    else if (QuestRef achievement = Holder<QuestTF>().playingOrWaitingAchievements.TryGetByQuestID(*id))
        startAchievementData = std::move(achievement);
}

void AchievementUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first) return;
    const QuestRef start = std::exchange(startAchievementData, nullptr);
    SetCategories(Tween::No, start ? start->achievementCategory() : TableEnum::AchvCategory::None);
    if (start) SetItems(Tween::No, start->achievementCategory(), start);
}

void AchievementUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshHushelGuide);
}

void AchievementUI::OnBackPressed(bool pressed) {
    if (m_Items->Owner().IsActive())
        OnClickBackToCategory();
    else
        Base::OnBackPressed(pressed);
}

void AchievementUI::OnClickCategoryItem(int, std::shared_ptr<AchievementCategoryViewItem> viewItem) {
    if (viewItem) SetItems(Tween::Yes, viewItem->category, nullptr);
}

void AchievementUI::OnClickBackToCategory() {
    SetCategories(Tween::Yes, TableEnum::AchvCategory::None);
    m_Items->StopMovement();
    m_Items->HideFilter();
}

void AchievementUI::SetCategories(Tween tween, TableEnum::AchvCategory category) {
    if (tween == Tween::Yes)
        m_ContentsAnimationPlayer->PlayReverse();
    else
        m_ContentsAnimationPlayer->SetPlayedReverse();
    m_Categories->SetItems(category);
}

void AchievementUI::SetItems(Tween tween, TableEnum::AchvCategory category, const QuestRef& start) {
    if (tween == Tween::Yes)
        m_ContentsAnimationPlayer->PlayForward();
    else
        m_ContentsAnimationPlayer->SetPlayedForward();
    m_Items->SetItems(category, start);
}

} // namespace game
