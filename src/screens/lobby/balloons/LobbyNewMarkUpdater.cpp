#include "screens/lobby/balloons/LobbyNewMarkUpdater.h"

#include "core/scene/SceneObjects.h"
#include "screens/lobby/LobbyFrame.h"
#include "state/Holder.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "state/mail/PostTF.h"
#include "state/quests/QuestExtension.h"
#include "state/quests/QuestTF.h"
#include "state/season/AttendanceTF.h"
#include "state/season/SeasonPassTF.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

using engine::Ref;
using TableEnum::ItemType;

ENUM_TABLE(NEWMARK_TYPE, MEMBER(NONE), MEMBER(TROPHY), MEMBER(MAILBOX), MEMBER(USERCUMA), MEMBER(DICTIONARY),
           MEMBER(ATTENDANCE), MEMBER(LOBBYDECO), MEMBER(POSTER))
CLASS_TABLE(LobbyNewMarkUpdater, FIELD(newMarkParts), FIELD(receivedAlarm), METHOD(Set))

namespace {

/// 1 if an item of a type from `first` to `last` is new.
std::int32_t CountNewItems(ItemType first, ItemType last) {
    const Ref<ItemInven> items = InvenTF::Items();
    if (!items) return 0;
    for (auto type = static_cast<std::int32_t>(first); type <= static_cast<std::int32_t>(last); ++type)
        for (const Ref<QZItem>& item : items->GetItemsByType(ItemType(type)))
            if (item && item->newState() == NewState::New) return 1;
    return 0;
}

std::int32_t CountTrophies() {
    const Ref<LobbyFrame> lobby = LobbyFrame::Instance();
    return lobby && !lobby->IsVisitFriendLobby() ? CountNewItems(ItemType::TROPHY, ItemType::TROPHY) : 0;
}

std::int32_t CountMail() {
    const Ref<PostTF> post = FindHolder<PostTF>();
    return post ? post->unreadCount() : 0;
}

std::int32_t CountAvatarParts() {
    return CountNewItems(ItemType::Parts_Hair, ItemType::Parts_Glasses);
}

std::int32_t CountCollections() {
    const Ref<DictionaryTF> book = FindHolder<DictionaryTF>();
    for (const CollectionType type : {CollectionType::General, CollectionType::Legendary})
        if (book && (book->HasRewardableCollection(type) || book->HasNewCollection(type))) return 1;
    return 0;
}

std::int32_t CountAttendance() {
    const Ref<AttendanceTF> attendance = FindHolder<AttendanceTF>();
    return attendance ? attendance->GetNewAttendanceEventCount() : 0;
}

std::int32_t CountDecorations() {
    return CountNewItems(ItemType::Lobbydeco_Wall, ItemType::Lobbydeco_LightStand);
}

bool HasNewSeasonMission() {
    const Ref<QuestTF> quests = FindHolder<QuestTF>();
    const auto isNew = [](const QuestRef& quest) {
        return QuestExtension::IsPremiumMissionCleared(*quest) &&
               (quest->newState() == NewState::New || QuestExtension::IsCleared(quest->clearState()));
    };
    return quests && (std::ranges::any_of(quests->seasonLimitedQuests, isNew) ||
                      std::ranges::any_of(quests->seasonWeeklyQuests, isNew) ||
                      std::ranges::any_of(quests->seasonDailyQuests, isNew));
}

} // namespace

void LobbyNewMarkUpdater::Set(NEWMARK_TYPE newMarkType) {
    SundriesFunc::SetActive(receivedAlarm, false);
    if (!newMarkParts) return;
    switch (newMarkType) {
    case NEWMARK_TYPE::NONE:
        break;
    case NEWMARK_TYPE::TROPHY:
        newMarkParts->SetCountListener(CountTrophies);
        break;
    case NEWMARK_TYPE::MAILBOX:
        newMarkParts->SetCountListener(CountMail);
        break;
    case NEWMARK_TYPE::USERCUMA:
        newMarkParts->SetCountListener(CountAvatarParts);
        break;
    case NEWMARK_TYPE::DICTIONARY:
        newMarkParts->SetCountListener(CountCollections);
        break;
    case NEWMARK_TYPE::ATTENDANCE:
        newMarkParts->SetCountListener(CountAttendance);
        break;
    case NEWMARK_TYPE::LOBBYDECO:
        newMarkParts->SetCountListener(CountDecorations);
        break;
    case NEWMARK_TYPE::POSTER:
        newMarkParts->SetCountListener(
            [self = Ref<LobbyNewMarkUpdater>(this)] { return self ? self->CountSeason() : 0; });
        break;
    }
    newMarkParts->Refresh();
}

std::int32_t LobbyNewMarkUpdater::CountSeason() {
    const Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>();
    const bool hasReward = season && season->CheckReceiveReward();
    SundriesFunc::SetActive(receivedAlarm, hasReward);
    const bool hasNews = season && (season->CheckLuckyBoxExchange() || season->CheckLobbyNewMark());
    return hasReward || hasNews || HasNewSeasonMission() ? 1 : 0;
}

} // namespace game
