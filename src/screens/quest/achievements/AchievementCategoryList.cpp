#include "screens/quest/achievements/AchievementCategoryList.h"

#include "state/Holder.h"
#include "state/quests/QuestExtension.h"
#include "state/quests/QuestTF.h"
#include "ui/parts/common/SmallParts.h"

namespace game {

CLASS_TABLE(AchievementCategoryList, NEEDED_FIELD(m_Progress), LIST_EVENTS, OVERLOAD(SetItems, void))
CLASS_TABLE(AchievementsNewMarkPrefabParts, METHOD(SetCategory))
CLASS_TABLE(AchievementCategoryListItem, NEEDED_FIELD(m_TitleText), NEEDED_FIELD(m_Progress), NEEDED_FIELD(m_NewMark),
            FIELD(m_Signs))

std::string TextKeyOfAchievements(TableEnum::AchvCategory category) {
    return "Enum_" + std::string(engine::EnumText(category));
}

void AchievementCategoryList::SetItems(TableEnum::AchvCategory category) {
    const QuestList& achievements = Holder<QuestTF>().playingOrWaitingAchievements;
    if (lastUpdatedTime == achievements.lastUpdatedTime && lastCategory == category) return;
    lastUpdatedTime = achievements.lastUpdatedTime;
    lastCategory = category;

    std::map<TableEnum::AchvCategory, ViewItem> counted;
    std::int32_t doneCount = 0;
    for (const QuestRef& achievement : achievements) {
        ViewItem& item = counted[achievement->achievementCategory()];
        ++item.totalCount;
        if (!QuestExtension::IsDone(achievement->clearState())) continue;
        ++item.clearedOrRewardedCount;
        ++doneCount;
    }

    ItemList items;
    for (auto& [itsCategory, item] : counted) {
        item.category = itsCategory;
        item.categoryKey = TextKeyOfAchievements(itsCategory);
        items.push_back(std::make_shared<ViewItem>(item));
    }
    const int index = FindRecordIndex(items, [category](const Item& item) { return item->category == category; });
    if (index >= 0)
        SetItemsAndMoveToSelectedPosition(std::move(items), index, Tween::Yes);
    else
        SetItemsAndMoveToFirstPosition(std::move(items), Tween::Yes);
    m_Progress->Set(doneCount, achievements.Count());
}

void AchievementsNewMarkPrefabParts::SetCategory(TableEnum::AchvCategory counted) {
    category = counted;
    Refresh();
}

std::int32_t AchievementsNewMarkPrefabParts::GetNewCount() {
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    if (!quests) return 0;
    QuestList& all = quests->playingOrWaitingAchievements;
    const auto isOfCategory = [this](const QuestData& quest) { return quest.achievementCategory() == category; };
    const Quests& achievements =
        category == TableEnum::AchvCategory::None
            ? all.list()
            : all.FindAll("achievementCategory:" + std::string(engine::EnumText(category)), isOfCategory, true);
    return static_cast<std::int32_t>(std::ranges::count_if(achievements, &QuestData::isNewAchievement));
}

bool AchievementCategoryListItem::Set() {
    if (!Base::Set()) return true;
    const auto item = Data();
    m_TitleText->SetTextByTableID(item->categoryKey);
    m_Progress->Set(item->clearedOrRewardedCount, item->totalCount);
    m_NewMark->SetCategory(item->category);
    for (std::int32_t number = 1; const engine::Ref<engine::GameObject>& sign : m_Signs)
        Parts::Show(sign, number++ == static_cast<std::int32_t>(item->category));
    return true;
}

} // namespace game
