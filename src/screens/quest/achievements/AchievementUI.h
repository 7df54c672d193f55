/// The screen of achievements: first their categories, then those of one category.
#pragma once

#include "records/stages/QuestData.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class AchievementCategoryList;
class AchievementList;
class AnimationPlayer;
struct AchievementCategoryViewItem;

class AchievementUI : public ViewControllerInMain {
    ENGINE_CLASS(AchievementUI, ViewControllerInMain)

public:
    static constexpr const char* KEY_ACHIEVEMENT_ID = "achievementID";

    /// At that achievement; with null, at the categories.
    static engine::Routine OpenView(QuestRef startAchievementData);
    void SetParameters(const ViewParameters& parameters) override;
    void OnBackPressed(bool pressed) override;

    // For the template.
    void OnClickCategoryItem(int index, std::shared_ptr<AchievementCategoryViewItem> viewItem);
    void OnClickBackToCategory();
    /// Only the buttons on an achievement's cell do something.
    void OnClickAchievementItem(int index, QuestRef viewItem) {}

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    void SetCategories(Tween tween, TableEnum::AchvCategory category);
    void SetItems(Tween tween, TableEnum::AchvCategory category, const QuestRef& start);

    engine::Ref<AchievementCategoryList> m_Categories;
    engine::Ref<AchievementList> m_Items;
    engine::Ref<AnimationPlayer> m_ContentsAnimationPlayer; // forward to the achievements, back to the categories
    QuestRef startAchievementData;
};

} // namespace game
