/// One row of the table of marketing events. Its class is found by the name of its type: `level_achieved_10` is a
/// `MarketingEventData_LevelAchieved10`, and a type without a class of its own is a plain one.
#pragma once

#include "records/stages/QuestData.h"

namespace game {

class MarketingEventData {
    ENGINE_RECORD(MarketingEventData)

public:
    static std::unique_ptr<MarketingEventData> Create(TableEnum::eventLog eventType);
    virtual ~MarketingEventData() = default;

    void SetData(TableEnum::eventLog eventType, TableEnum::goalValueType goalValueType, std::int32_t goalValue,
                 QuestData::CompareType compareType, TableEnum::ItemType itemType, std::int32_t itemQty);
    TableEnum::eventLog eventType() const { return m_eventType; }
    const QuestData::GoalValue& goalValue() const { return m_goalValue; }
    TableEnum::ItemType itemType() const { return m_itemType; }
    std::int32_t itemQty() const { return m_itemQty; }
    /// What the services call it.
    std::string eventName() const;

    /// Whether one of the values meets its goal; never without a goal.
    virtual bool IsValid(const std::vector<std::int32_t>& values) const;
    /// Tells those of the two services that run.
    virtual void CallEvent() const;

protected:
    virtual void SendConversionEvent() const { MeasureConversion(std::nullopt); }
    virtual void SendAttributionEvent() const;
    void MeasureConversion(std::optional<std::int32_t> level) const;

private:
    TableEnum::eventLog m_eventType{};
    QuestData::GoalValue m_goalValue;
    TableEnum::ItemType m_itemType{};
    std::int32_t m_itemQty = 0;
};

} // namespace game
