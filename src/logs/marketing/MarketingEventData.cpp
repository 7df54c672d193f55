#include "logs/marketing/MarketingEventData.h"

#include "engine/base/TextCase.h"
#include "logs/MarketingLogManager.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/marketing/Trackers.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"

namespace game {

/// The analytics service tells of the opening by itself.
class MarketingEventData_AppOpenEvent : public MarketingEventData {
    ENGINE_DERIVED_RECORD(MarketingEventData_AppOpenEvent, MarketingEventData)
    void CallEvent() const override {}
};

class MarketingEventData_LevelAchieved : public MarketingEventData {
    ENGINE_DERIVED_RECORD(MarketingEventData_LevelAchieved, MarketingEventData)
    void SendConversionEvent() const override {
        const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
        MeasureConversion(user ? user->level() : 0);
    }
};

CLASS_TABLE(MarketingEventData)
CLASS_TABLE(MarketingEventData_AppOpenEvent)
CLASS_TABLE(MarketingEventData_LevelAchieved)

/// A kind that does what its base does.
#define MARKETING_EVENT(Kind, BaseKind)                                                                                \
    class Kind : public BaseKind {                                                                                     \
        ENGINE_DERIVED_RECORD(Kind, BaseKind)                                                                          \
    };                                                                                                                 \
    CLASS_TABLE(Kind)

MARKETING_EVENT(MarketingEventData_Registration, MarketingEventData)
MARKETING_EVENT(MarketingEventData_Login, MarketingEventData)
MARKETING_EVENT(MarketingEventData_TutorialComplete, MarketingEventData)
MARKETING_EVENT(MarketingEventData_Invite, MarketingEventData)
MARKETING_EVENT(MarketingEventData_Share, MarketingEventData)
MARKETING_EVENT(MarketingEventData_Rated, MarketingEventData)
MARKETING_EVENT(MarketingEventData_Chapter1Clear, MarketingEventData)
MARKETING_EVENT(MarketingEventData_NightModeClear, MarketingEventData)
MARKETING_EVENT(MarketingEventData_LevelAchieved10, MarketingEventData_LevelAchieved)
MARKETING_EVENT(MarketingEventData_LevelAchieved20, MarketingEventData_LevelAchieved)
MARKETING_EVENT(MarketingEventData_LevelAchieved30, MarketingEventData_LevelAchieved)
MARKETING_EVENT(MarketingEventData_LevelAchieved40, MarketingEventData_LevelAchieved)

#undef MARKETING_EVENT

std::unique_ptr<MarketingEventData> MarketingEventData::Create(TableEnum::eventLog eventType) {
    static const std::vector<const engine::ClassTable*> kinds = engine::Classes::DerivedFrom(Class());
    std::string name = engine::EnumText(eventType);
    std::erase(name, '_');
    for (const engine::ClassTable* kind : kinds)
        if (engine::EqualsIgnoreCase(kind->name, "MarketingEventData_" + name))
            return std::unique_ptr<MarketingEventData>(static_cast<MarketingEventData*>(kind->make()));
    return std::make_unique<MarketingEventData>();
}

void MarketingEventData::SetData(TableEnum::eventLog eventType, TableEnum::goalValueType goalValueType,
                                 std::int32_t goalValue, QuestData::CompareType compareType,
                                 TableEnum::ItemType itemType, std::int32_t itemQty) {
    m_eventType = eventType;
    m_goalValue = {goalValueType, {goalValue}, compareType, QuestData::CompareCondition::Or};
    m_itemType = itemType;
    m_itemQty = itemQty;
}

std::string MarketingEventData::eventName() const {
    const std::string name = engine::EnumText(m_eventType);
    return name.starts_with('_') ? name.substr(1) : name;
}

bool MarketingEventData::IsValid(const std::vector<std::int32_t>& values) const {
    return m_goalValue.condition != TableEnum::goalValueType::NONE && m_goalValue.Compare(values);
}

void MarketingEventData::CallEvent() const {
    SendConversionEvent();
    SendAttributionEvent();
}

void MarketingEventData::MeasureConversion(std::optional<std::int32_t> level) const {
    if (!MarketingLogManager::UseConversionTracker()) return;
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    ConversionTracker::SetUser(std::to_string(UserInfoTF::usn), user ? user->userName() : "");
    ConversionTracker::MeasureEvent(eventName(), level);
}

void MarketingEventData::SendAttributionEvent() const {
    if (MarketingLogManager::UseAttributionTracker())
        AttributionTracker::SendEvent(eventName(), "user_id", Plugins::zanthorS().clientID());
}

} // namespace game
