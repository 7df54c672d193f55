/// The best players of some stages, and the medals that they took there. Each tab's list fetches what it shows
/// (RankingUserItems.h, RankingStatisticsItems.h); the popup holds the stages to choose from.
#pragma once

#include "ui/framework/making/ViewControllerWithData.h"

namespace game {

class LocalizeText;
class TabView;
struct THStageList;
enum class StageRankingTab : std::int32_t;

struct RankingCategoryData {
    std::int32_t categoryID = 0;   ///< A stage.
    std::string categoryName = {}; ///< The key of a text; empty for the stage's own name.
};

struct RankingPopupData : IViewControllerData {
    RankingPopupData() = default;
    RankingPopupData(std::vector<RankingCategoryData> categories, std::int32_t selectCategory,
                     std::vector<StageRankingTab> hideTabs)
        : categories(std::move(categories)),
          selectCategory(selectCategory),
          hideTabs(std::move(hideTabs)),
          m_has(true) {}

    std::string viewName() const override { return "RankingPopup"; }
    bool has() const override { return m_has; }

    std::vector<RankingCategoryData> categories;
    std::int32_t selectCategory = 0;
    std::vector<StageRankingTab> hideTabs;

private:
    bool m_has = false;
};

class RankingPopup : public ViewControllerInWithData<RankingPopupData> {
    ENGINE_CLASS(RankingPopup, ViewControllerInWithData<RankingPopupData>)

public:
    /// The tabs stand in its order.
    using TabType = StageRankingTab;
    using CategoryData = RankingCategoryData;
    using ViewControllerData = RankingPopupData;

    static engine::Routine OpenMine(std::vector<CategoryData> categories, std::int32_t selectCategory,
                                    std::vector<TabType> hideTabs);
    /// Opens it with the stages of all trains of that order.
    static engine::Routine OpenWithMurrowTrain(std::int32_t orderID, std::int32_t selectCategory);
    /// With one category for each of the stages, and no hall of fame. Nothing opens without a stage.
    static engine::Routine OpenWithWeeklyDungeon(std::vector<const THStageList*> stages);

    bool SetData(std::shared_ptr<const IViewControllerData> data) override;
    void ShowTab(TabType type, bool show);
    /// The seconds until the server works the rankings out again.
    void SetRefreshText(std::int64_t leftTime);

    TabType tabType() const;
    const std::vector<CategoryData>& categoryList() const { return m_categoryList; }
    /// The id of the one that a tab begins with.
    std::int32_t selectCategory() const { return m_selectCategory; }

private:
    engine::Ref<TabView> tabView;
    engine::Ref<LocalizeText> refreshInfoText;

    std::vector<CategoryData> m_categoryList;
    std::int32_t m_selectCategory = 0;
};

} // namespace game
