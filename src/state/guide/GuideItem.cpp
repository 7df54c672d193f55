#include "state/guide/GuideItem.h"

#include "core/time/TimeManager.h"
#include "engine/base/Random.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/events/EventTF.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/InvenTF.h"
#include "state/mail/PostTF.h"
#include "state/quests/QuestTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/stages/StageTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"

namespace game {

using TableEnum::HushelGuideType;

namespace {

/// A default value for an empty list.
template <class T>
T AnyOf(const std::vector<T>& list) {
    if (list.empty()) return {};
    return list[static_cast<std::size_t>(engine::Random::Shared().Range(0, static_cast<std::int32_t>(list.size())))];
}

// Kinds that only ask another holder

/// Says any of its rows while the test holds.
template <bool (*Holds)()>
class GuideItemWhen : public GuideItem {
    using GuideItem::GuideItem;
    bool Applies() override { return Holds(); }
};

bool HasQuestReward() {
    QuestTF& quests = Holder<QuestTF>();
    const auto isCleared = [](const QuestRef& quest) { return quest->clearState() == QuestClearState::Cleared; };
    return std::ranges::any_of(quests.playingStoryQuests, isCleared) ||
           std::ranges::any_of(quests.playingOrWaitingMissionQuests, isCleared) ||
           std::ranges::any_of(quests.playingOrWaitingEventQuests, isCleared);
}

bool HasAchievementReward() {
    return Holder<QuestTF>().playingOrWaitingAchievements.Find("isNewAchievement", &QuestData::isNewAchievement) !=
           nullptr;
}

bool HasSeasonReward() {
    return Holder<SeasonPassTF>().currentSeasonNo() != 0 && Holder<SeasonPassTF>().CheckReceiveReward();
}

bool HasNewMedal() {
    return std::ranges::any_of(InvenTF::Medals()->listMedal(),
                               [](const auto& medal) { return medal->newState() == NewState::New; });
}

bool HasNewEquipment() {
    return std::ranges::any_of(InvenTF::Items()->listItems(), [](const auto& item) {
        const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(item->itemID());
        return item->newState() == NewState::New && row && row->inven == TableEnum::Inven::Equip;
    });
}

using GuideItemTalk = GuideItem;
using GuideItemQuestReward = GuideItemWhen<HasQuestReward>;
using GuideItemAchieveReward = GuideItemWhen<HasAchievementReward>;
using GuideItemSeasonPassReward = GuideItemWhen<HasSeasonReward>;
using GuideItemNewMedal = GuideItemWhen<HasNewMedal>;
using GuideItemNewItem = GuideItemWhen<HasNewEquipment>;
using GuideItemBatteryMax = GuideItemWhen<[] { return !WealthTF::IsPossibleToGetEnergy(); }>;
using GuideItemTicketMax = GuideItemWhen<[] { return !WealthTF::IsPossibleToGetPvPBattery(); }>;
using GuideItemNewQZ = GuideItemWhen<[] { return Holder<DictionaryTF>().HasNewCollection(CollectionType::General); }>;
using GuideItemNewMail = GuideItemWhen<[] { return Holder<PostTF>().unreadCount() > 0; }>;

// Kinds whose rows are each about something else

/// Says the first row whose condition's value passes the test.
template <bool (*Holds)(std::int32_t conditionValue)>
class GuideItemOfFirstRow : public GuideItem {
    using GuideItem::GuideItem;

    bool Applies() override {
        const auto found = std::ranges::find_if(m_tableDatas, Holds, &THHushelMessage::conditionValue);
        m_found = found == m_tableDatas.end() ? nullptr : *found;
        return m_found != nullptr;
    }
    bool Pick() override { return Select(m_found); }

    const THHushelMessage* m_found = nullptr;
};

bool IsStoryQuestPlaying(std::int32_t questID) {
    const auto isIt = [questID](const QuestData& quest) {
        return quest.questID == questID && quest.clearState() == QuestClearState::Playing;
    };
    return Holder<QuestTF>().playingStoryQuests.Find("questType.IsPlaying:" + std::to_string(questID), isIt) != nullptr;
}

bool HasItemOfType(std::int32_t itemType) {
    return !InvenTF::Items()->GetItemsByType(static_cast<TableEnum::ItemType>(itemType)).empty();
}

using GuideItemQuestEvent = GuideItemOfFirstRow<IsStoryQuestPlaying>;
using GuideItemNotUsed = GuideItemOfFirstRow<HasItemOfType>;

class GuideItemDay : public GuideItem {
    using GuideItem::GuideItem;

    bool Pick() override {
        Rows today = m_tableDatas;
        std::erase_if(today,
                      [](const auto* row) { return row->conditionValue != TimeManager::Instance()->dayOfWeek(); });
        return Select(AnyOf(today));
    }
};

// Kinds that the server tells of

using ToldByServer = IConditionValue<std::int64_t, std::int64_t>;

/// A mail or an offer.
struct TimedThing {
    std::int64_t id;
    std::int64_t endTime;

    bool HasEnded() const { return endTime <= ServerNow(); }
};

class GuideItemPvpReward : public GuideItem, public ToldByServer, public IModifyConditionValue<std::int64_t> {
    using GuideItem::GuideItem;

    bool Applies() override { return !std::ranges::all_of(m_mailList, &TimedThing::HasEnded); }
    void SetValue(std::int64_t mailID, std::int64_t endTime) override { m_mailList.push_back({mailID, endTime}); }
    void ModifyValue(std::int64_t mailID) override {
        if (const auto taken = std::ranges::find(m_mailList, mailID, &TimedThing::id); taken != m_mailList.end())
            m_mailList.erase(taken);
    }

    std::vector<TimedThing> m_mailList;
};

class GuideItemShopEvent : public GuideItem, public ToldByServer {
    using GuideItem::GuideItem;

    bool Applies() override {
        std::erase_if(m_eventList, [](const TimedThing& offer) {
            return offer.HasEnded() || Holder<EventTF>().HasUsedUpShopEvent(offer.id);
        });
        return !m_eventList.empty();
    }
    bool Pick() override {
        if (m_eventList.empty()) return false;
        const auto row = std::ranges::find(m_tableDatas, AnyOf(m_eventList).id, &THHushelMessage::conditionValue);
        return Select(row == m_tableDatas.end() ? nullptr : *row);
    }
    void SetValue(std::int64_t itemId, std::int64_t endTime) override { m_eventList.push_back({itemId, endTime}); }

    std::vector<TimedThing> m_eventList;
};

class GuideItemWantedEvent : public GuideItem, public ToldByServer {
    using GuideItem::GuideItem;

    bool Applies() override { return StageTF::EnableWorldNight() && m_endTime > ServerNow(); }
    void SetValue(std::int64_t, std::int64_t endTime) override { m_endTime = endTime; }

    std::int64_t m_endTime = 0;
};

class GuideItemNewFriend : public GuideItem, public ToldByServer, public IModifyConditionValue<> {
    using GuideItem::GuideItem;

    bool Applies() override { return m_reqCount > 0; }
    void SetValue(std::int64_t requestCount, std::int64_t) override { m_reqCount = requestCount; }
    void ModifyValue() override {
        if (m_reqCount > 0) --m_reqCount;
    }

    std::int64_t m_reqCount = 0;
};

} // namespace

std::shared_ptr<GuideItem> GuideItem::Create(HushelGuideType type) {
    // clang-format off
    switch (type) {
    case HushelGuideType::Talk:             return std::make_shared<GuideItemTalk>(type);
    case HushelGuideType::QuestReward:      return std::make_shared<GuideItemQuestReward>(type);
    case HushelGuideType::QuestEvent:       return std::make_shared<GuideItemQuestEvent>(type);
    case HushelGuideType::PvpReward:        return std::make_shared<GuideItemPvpReward>(type);
    case HushelGuideType::ShopEvent:        return std::make_shared<GuideItemShopEvent>(type);
    case HushelGuideType::Day:              return std::make_shared<GuideItemDay>(type);
    case HushelGuideType::BatteryMax:       return std::make_shared<GuideItemBatteryMax>(type);
    case HushelGuideType::TicketMax:        return std::make_shared<GuideItemTicketMax>(type);
    case HushelGuideType::WantedEvent:      return std::make_shared<GuideItemWantedEvent>(type);
    case HushelGuideType::NewQZ:            return std::make_shared<GuideItemNewQZ>(type);
    case HushelGuideType::NewMedal:         return std::make_shared<GuideItemNewMedal>(type);
    case HushelGuideType::NewItem:          return std::make_shared<GuideItemNewItem>(type);
    case HushelGuideType::NotUsed:          return std::make_shared<GuideItemNotUsed>(type);
    case HushelGuideType::NewFriend:        return std::make_shared<GuideItemNewFriend>(type);
    case HushelGuideType::NewMail:          return std::make_shared<GuideItemNewMail>(type);
    case HushelGuideType::AchieveReward:    return std::make_shared<GuideItemAchieveReward>(type);
    case HushelGuideType::SeasonPassReward: return std::make_shared<GuideItemSeasonPassReward>(type);
    }
    // clang-format on
    return nullptr;
}

GuideItem::GuideItem(HushelGuideType type)
    : m_tableDatas(GTableMng::Instance().Value2Items<THHushelMessage>("conditionType", type)), m_type(type) {}

bool GuideItem::IsValid() {
    return !m_tableDatas.empty() && std::max(1, Holder<UserInfoTF>().level()) >= RequireLevel() && Applies();
}

bool GuideItem::Pick() {
    return Select(AnyOf(m_tableDatas));
}

bool GuideItem::Select(const THHushelMessage* row) {
    m_selectedData = row;
    return row != nullptr;
}

std::string GuideItem::GetDesc() const {
    return m_selectedData ? StringMng::Get(m_selectedData->text) : std::string();
}

} // namespace game
