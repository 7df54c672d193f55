#include "ui/framework/notices/ToastManager.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "core/time/TimeManager.h"
#include "engine/base/StableSort.h"
#include "net/chat/ChatTF.h"
#include "net/packets/ChatPackets.h"
#include "net/packets/StagePackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/ToastUI.h"

namespace game {

using engine::Ref;

CLASS_TABLE(ToastManager, METHOD(OnReceiveWantedStageList), PROTOCOL_METHOD("ListWantedStage", First),
            METHOD(OnRecvGetHushelMessage), PROTOCOL_METHOD("ChatResNotifyHushelMessage", First),
            METHOD(OnRecvNotifyFriendlyMatch), PROTOCOL_METHOD("ChatResNotifyFriendlyMatch", First),
            METHOD(OnRecvCancelFriendlyMatch), PROTOCOL_METHOD("ChatResCancelFriendlyMatch", First))

namespace {

/// Toasts that the player has seen, so that they don't come again.
constexpr const char* CompletedNewToastPrefsKey = "CompletedNewToast";

} // namespace

// What the servers tell

void ToastManager::OnReceiveWantedStageList(const ListWantedStageResponse& response) {
    if (response.IsFail()) return;
    const SeenList seen = GetSavedToastList();
    for (const auto& info : response.wantedStageList)
        if (info->userNo != UserInfoTF::usn) AddNewToast(ToastData::Make(*info), seen);
    ClearOldSavedToast();
    ShowToastUIIfNeeded();
}

void ToastManager::OnRecvGetHushelMessage(const ChatResNotifyHushelMessage& response) {
    constexpr std::int32_t WantedDungeonOpened = 8;
    if (std::ranges::find(response.hushel, WantedDungeonOpened, &ChatHushel::type) != response.hushel.end())
        WantedDungeonTF::RequestListWantedStage();
}

void ToastManager::OnRecvNotifyFriendlyMatch(const ChatResNotifyFriendlyMatch& response) {
    const engine::Ref<ChatTF> chat = FindHolder<ChatTF>();
    if (chat && chat->CheckAutoDenyFriendlyMatch()) return;
    AddNewToast(ToastData::Make(response), GetSavedToastList());
    ClearOldSavedToast();
    ShowToastUIIfNeeded();
}

void ToastManager::OnRecvCancelFriendlyMatch(const ChatResCancelFriendlyMatch& response) {
    const auto isTheirs = [&](const ToastData& toast) {
        return toast.toastType == ToastType::FriendlyMatchRequest && toast.ownerUsn == response.targetUserNo;
    };
    ClearToast(isTheirs, false, true);
}

void ToastManager::AddNewToast(const ToastDataRef& toast, const SeenList& seen) {
    const auto isSame = [&](const ToastDataRef& other) { return *other == *toast; };
    if (std::ranges::find(seen, *toast) != seen.end() || std::ranges::any_of(m_newToastList, isSame)) return;
    m_newToastList.push_back(toast);
}

// Showing

void ToastManager::ShowToastUIIfNeeded() {
    if (!HasNewToast() || !ToastUI::CheckValidState()) return;
    if (const Ref<ToastUI> view = UI::Manager::GetPlaying<ToastUI>())
        view->RefreshToastItems();
    else if (!m_opening.IsRunning())
        m_opening = StartRoutine(ToastUI::OpenView());
}

void ToastManager::HideToastUI() {
    const Ref<ToastUI> view = UI::Manager::GetPlaying<ToastUI>();
    if (view && view->IsVisible()) view->Close(Tween::No);
}

bool ToastManager::HasNewToastByType(ToastType toastType, std::int64_t usn) const {
    return std::ranges::any_of(m_newToastList, [&](const ToastDataRef& toast) {
        return !toast->callSkip && toast->toastType == toastType && (usn == 0 || toast->ownerUsn == usn);
    });
}

ToastManager::ToastList ToastManager::GetSortedNewToastList() const {
    ToastList list = m_newToastList;
    engine::StableSort(list,
                       [](const auto& left, const auto& right) { return left->receiveTime > right->receiveTime; });
    return list;
}

void ToastManager::InvokeOnCheckToast(const ToastDataRef& data, ToastEnd end) {
    m_onCheckToast.Call(data, end);
    ClearNewToast(data);
}

// Forgetting, and remembering what was seen

void ToastManager::ClearNewToast(const ToastDataRef& data) {
    if (std::erase(m_newToastList, data) > 0) SaveToastList({data});
}

void ToastManager::ClearNewToastList() {
    SaveToastList(m_newToastList);
    std::erase_if(m_newToastList, [](const ToastDataRef& toast) {
        return toast->callSkip || toast->toastType != ToastType::FriendlyMatchRequest;
    });
}

void ToastManager::ClearToastByType(ToastType toastType, bool callInvoke, bool refreshUI) {
    ClearToast([toastType](const ToastData& toast) { return toast.toastType == toastType; }, callInvoke, refreshUI);
}

void ToastManager::ClearToast(const Match& match, bool callInvoke, bool refreshUI) {
    if (callInvoke) {
        for (const ToastDataRef& toast : ToastList(m_newToastList))
            if (match(*toast)) toast->SkipToast(ToastEnd::Dismissed);
    }
    std::erase_if(m_newToastList, [&](const ToastDataRef& toast) { return match(*toast); });
    ClearSavedToasts(match);
    if (!refreshUI) return;
    if (const Ref<ToastUI> view = UI::Manager::GetPlaying<ToastUI>()) view->RefreshToastItems();
}

ToastManager::SeenList ToastManager::GetSavedToastList() {
    return UserPlayerPrefs::GetList<ToastData>(CompletedNewToastPrefsKey).value_or(SeenList());
}

void ToastManager::SetSavedToastList(SeenList list) {
    // Invitations are over by the next start.
    std::erase_if(list, [](const ToastData& toast) { return toast.toastType != ToastType::WantedDungeon; });
    if (!list.empty())
        UserPlayerPrefs::SetList(CompletedNewToastPrefsKey, list);
    else if (UserPlayerPrefs::HasKey(CompletedNewToastPrefsKey))
        UserPlayerPrefs::DeleteKey(CompletedNewToastPrefsKey);
}

void ToastManager::SaveToastList(const ToastList& toasts) {
    SeenList seen = GetSavedToastList();
    for (const ToastDataRef& toast : toasts)
        seen.push_back(*toast);
    SetSavedToastList(std::move(seen));
}

void ToastManager::ClearSavedToasts(const Match& match) {
    SeenList seen = GetSavedToastList();
    if (std::erase_if(seen, match) > 0) SetSavedToastList(std::move(seen));
}

void ToastManager::ClearOldSavedToast() {
    const std::int64_t yesterday = TimeManager::Instance()->now() - TimeManager::DaySecond;
    ClearSavedToasts([yesterday](const ToastData& toast) { return toast.receiveTime < yesterday; });
}

} // namespace game
