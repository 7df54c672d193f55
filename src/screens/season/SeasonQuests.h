/// The lists of the season's missions, and their cell.
#pragma once

#include "screens/quest/QuestItem.h"
#include "screens/quest/QuestItems.h"

namespace game {

class MyItemSimplePrefabParts;

/// By itself it lists the daily missions, and counts down to the first end among them.
class SeasonQuests : public QuestItems {
    ENGINE_CLASS(SeasonQuests, QuestItems)

public:
    using QuestItems::SetItems;
    void SetItems(Tween tween) override;

    void ClearSelect();
    /// For the scroll view's event.
    void CloseTooltip(engine::Vector2 position);

protected:
    QuestListForData& questListForData() const override;
    /// Tells the screen when the missions are over.
    virtual void SetRemainingTime(std::int64_t time);

    void OnCreate() override;
    void OnDisable() override;

private:
    static constexpr std::int64_t FarFuture = 4102412400;

    void Fill(Tween tween);

    engine::Ref<engine::CanvasRect> contents;
    float closeTooltipValue = 0.1f;
    float prevY = 0.0f;
    std::int64_t nextTime = FarFuture;
    bool changeFullRankPointIcon = false; // the cells show exchange points in place of season points
    bool m_hasPremiumPass = false;        // they show no locks
};

class SeasonLimitedQuests : public SeasonQuests {
    ENGINE_CLASS(SeasonLimitedQuests, SeasonQuests)

protected:
    QuestListForData& questListForData() const override;
    void SetRemainingTime(std::int64_t time) override;
};

class SeasonWeeklyQuests : public SeasonQuests {
    ENGINE_CLASS(SeasonWeeklyQuests, SeasonQuests)

protected:
    QuestListForData& questListForData() const override;
    void SetRemainingTime(std::int64_t time) override;
};

class SeasonDailyQuests : public SeasonQuests {
    ENGINE_CLASS(SeasonDailyQuests, SeasonQuests)

protected:
    QuestListForData& questListForData() const override;
    void SetRemainingTime(std::int64_t time) override;
};

class SeasonQuestItem : public QuestItem {
    ENGINE_CLASS(SeasonQuestItem, QuestItem)

public:
    using QuestItem::Set;
    bool Set() override;

    void OnClickTooltip();
    void CloseTooltip();
    /// Has its list unselect all cells.
    void ClearSelect();

protected:
    void OnDisable() override { CloseTooltip(); }

private:
    void SetBackground(const QuestData& mission);

    static inline engine::Ref<engine::CanvasRect> tooltipRoot;

    std::vector<Parts::ObjectRef> background; // limited, weekly, daily, premium
    Parts::TextRef gaugeDescText;
    Parts::TextRef pointText;
    engine::Ref<LoadSpriteInSpriteAtlasImage> image;
    Parts::ImageRef gauge;
    Parts::ObjectRef premiumLock;
    engine::Ref<MyItemSimplePrefabParts> itemParts;
    std::shared_ptr<BaseItemData> reward; // null for a mission without points
    std::string descString;
};

} // namespace game
