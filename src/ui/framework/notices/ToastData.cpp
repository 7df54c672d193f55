#include "ui/framework/notices/ToastData.h"

#include "battle/pvp/RelayControlTF.h"
#include "core/CustomEventManager.h"
#include "core/time/TimeManager.h"
#include "core/util/GameConfig.h"
#include "net/chat/ChatTF.h"
#include "net/packets/ChatPackets.h"
#include "net/packets/StagePackets.h"
#include "screens/pvp/live/FriendshipPopups.h"
#include "screens/quest/QuestUI.h"
#include "state/Holder.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/SpecialModeRows.h"

namespace game {

ENUM_TABLE(ToastType, MEMBER(WantedDungeon), MEMBER(FriendlyMatchRequest), MEMBER(All))
ENUM_TABLE(ToastEnd, MEMBER(Dismissed), MEMBER(TimedOut))
CLASS_TABLE(ToastData, FIELD(toastType), FIELD(title), FIELD(desc1), FIELD(desc2), FIELD(receiveTime), FIELD(ownerUsn))

namespace {

std::string PortraitOfWanted(std::int32_t wantedID) {
    const GTableMng& tables = GTableMng::Instance();
    const auto* group = tables.Key2Item<THWantedGroup>(wantedID);
    const auto* creature = group ? tables.Key2Item<THCharList>(group->charID) : nullptr;
    return creature ? std::string(creature->portraitName) : std::string();
}

} // namespace

ToastDataRef ToastData::Make(const WantedStageInfo& info) {
    const StringMng& texts = StringMng::Instance();
    const auto toast = std::make_shared<ToastData>();
    toast->toastType = ToastType::WantedDungeon;
    toast->title = texts.GetString("WANTED_TOAST_TITLE");
    toast->desc1 = texts.GetFormattedString("WANTED_TOAST_NAME", info.nick.Get());
    toast->desc2 = texts.GetString("WANTED_TOAST_MSG");
    toast->receiveTime = info.TTL - SundriesFunc::GetGameConfigInt("WANTED_TIME");
    toast->ownerUsn = info.userNo;
    toast->portrait = PortraitOfWanted(info.wantedID);
    toast->toastPopupTime = 5.0f;
    toast->clickCallback = [] {
        constexpr int WantedTab = 2;
        if (const auto relay = FindHolder<RelayControlTF>()) relay->DisconnectIfNotNone();
        QuestUI::OpenView(WantedTab);
    };
    return toast;
}

ToastDataRef ToastData::Make(const ChatResNotifyFriendlyMatch& notice) {
    const StringMng& texts = StringMng::Instance();
    const auto toast = std::make_shared<ToastData>();
    toast->toastType = ToastType::FriendlyMatchRequest;
    toast->title = texts.GetString("PVP_FB_REQUEST_POPUP_TITLE");
    toast->desc1 = texts.GetFormattedString("PVP_FB_MATCHING_MSG_REQ_WAIT", notice.nick);
    toast->desc2 = texts.GetString("PVP_FB_REQUEST_ALARM_DESC");
    toast->receiveTime = TimeManager::Instance()->now();
    toast->ownerUsn = notice.targetUserNo;
    toast->toastPopupTime = static_cast<float>(SundriesFunc::GetGameConfigInt("FR_PVP_MATCH_WATING_TIME"));
    toast->clickCallback = [notice, receiveTime = toast->receiveTime] {
        engine::AsyncStepExecutor::Start(PVPFriendshipPushPopup::OpenMine(
            notice.targetUserNo, notice.nick, notice.avatarInfo, notice.frameID, receiveTime));
    };
    toast->skipCallback = [usn = notice.targetUserNo](ToastEnd end) {
        if (end != ToastEnd::Dismissed)
            CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshFriendMatchInfo,
                                                     {{"targetUserNo", usn}});
        else if (const engine::Ref<ChatTF> chat = FindHolder<ChatTF>())
            chat->RefuseUnseen(usn, ChatTF::DeniedByPlayer);
    };
    return toast;
}

bool ToastData::operator==(const ToastData& other) const {
    return toastType == other.toastType && title == other.title && desc1 == other.desc1 && desc2 == other.desc2 &&
           receiveTime == other.receiveTime;
}

float ToastData::GetPopupTime() const {
    if (toastType != ToastType::FriendlyMatchRequest) return toastPopupTime;
    return std::max(0.0f, toastPopupTime - static_cast<float>(TimeManager::Instance()->now() - receiveTime));
}

void ToastData::ClickToast() const {
    if (clickCallback) clickCallback();
}

void ToastData::SkipToast(ToastEnd end) {
    callSkip = true;
    if (skipCallback) skipCallback(end);
}

} // namespace game
