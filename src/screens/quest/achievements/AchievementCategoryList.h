/// The categories that have achievements, each with how many of them are done.
#pragma once

#include "tables/TableEnum.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

namespace Parts {
class Progress;
} // namespace Parts

/// "Enum_Story"
std::string TextKeyOfAchievements(TableEnum::AchvCategory category);

struct AchievementCategoryViewItem : ComponentItemData {
    std::string_view prefix() const override { return "AchievementCategoryList.ViewItem"; }

    std::string categoryKey;
    TableEnum::AchvCategory category{};
    std::int32_t clearedOrRewardedCount = 0;
    std::int32_t totalCount = 0;
};

class AchievementCategoryList : public GridList<AchievementCategoryViewItem> {
    ENGINE_CLASS(AchievementCategoryList, GridList<AchievementCategoryViewItem>)

public:
    using ViewItem = AchievementCategoryViewItem;

    using GridList::SetItems;
    void SetItems() { SetItems(TableEnum::AchvCategory::None); }
    /// Shows the list with that category in sight.
    void SetItems(TableEnum::AchvCategory category);

private:
    engine::Ref<Parts::Progress> m_Progress; // of all together
    std::optional<std::int64_t> lastUpdatedTime;
    TableEnum::AchvCategory lastCategory{};
};

/// Counts the achievements whose reward waits.
class AchievementsNewMarkPrefabParts : public AbstractNewMarkPrefabParts {
    ENGINE_CLASS(AchievementsNewMarkPrefabParts, AbstractNewMarkPrefabParts)

public:
    /// Before the call the category is `None`, which stands for all.
    void SetCategory(TableEnum::AchvCategory counted);
    std::int32_t GetNewCount() override;

private:
    TableEnum::AchvCategory category{};
};

class AchievementCategoryListItem : public SetToAllComponentItemDataComponentsWithType<AchievementCategoryViewItem> {
    ENGINE_CLASS(AchievementCategoryListItem, SetToAllComponentItemDataComponentsWithType)

protected:
    bool Set() override;

private:
    engine::Ref<LocalizeText> m_TitleText;
    engine::Ref<Parts::Progress> m_Progress;
    engine::Ref<AchievementsNewMarkPrefabParts> m_NewMark;
    std::vector<engine::Ref<engine::GameObject>> m_Signs; // one for each category, from the first after None
};

} // namespace game
