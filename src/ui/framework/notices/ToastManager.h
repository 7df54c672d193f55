/// Collects what other players did (a wanted dungeon, an invitation) and shows it as cards over any screen. Each event
/// is shown once.
#pragma once

#include "core/ComponentSingleton.h"
#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "ui/framework/notices/ToastData.h"

namespace game {

struct ChatResCancelFriendlyMatch;
struct ChatResNotifyHushelMessage;
struct ListWantedStageResponse;

class ToastManager : public ListeningComponent, public ComponentSingleton<ToastManager> {
    ENGINE_CLASS(ToastManager, ListeningComponent)

public:
    using ToastList = std::vector<ToastDataRef>;

    /// Shows what is new, if the player may be disturbed now.
    void ShowToastUIIfNeeded();
    void HideToastUI();

    bool HasNewToast() const { return !m_newToastList.empty(); }
    /// Whether a toast of the type wasn't dismissed yet; only that player's count, unless `usn` is 0.
    bool HasNewToastByType(ToastType toastType, std::int64_t usn = 0) const;
    /// The latest first.
    ToastList GetSortedNewToastList() const;

    /// The player has seen it.
    void ClearNewToast(const ToastDataRef& data);
    /// The player has seen them all. Who has invited the player still waits for an answer, so that card stays.
    void ClearNewToastList();
    /// Forgets cards of a kind. With `callInvoke` an open card is answered with no.
    void ClearToastByType(ToastType toastType, bool callInvoke, bool refreshUI);

    /// A card that ended by itself, or was dismissed, says so here.
    void InvokeOnCheckToast(const ToastDataRef& data, ToastEnd end);
    engine::BoundEvent<ToastDataRef, ToastEnd>& onCheckToast() { return m_onCheckToast; }

    // What the servers tell.

    void OnReceiveWantedStageList(const ListWantedStageResponse& response);
    void OnRecvGetHushelMessage(const ChatResNotifyHushelMessage& response);
    void OnRecvNotifyFriendlyMatch(const ChatResNotifyFriendlyMatch& response);
    void OnRecvCancelFriendlyMatch(const ChatResCancelFriendlyMatch& response);

private:
    using SeenList = std::vector<ToastData>;
    using Match = std::function<bool(const ToastData&)>;

    void AddNewToast(const ToastDataRef& toast, const SeenList& seen);
    void ClearToast(const Match& match, bool callInvoke, bool refreshUI);

    static SeenList GetSavedToastList();
    static void SetSavedToastList(SeenList list);
    static void SaveToastList(const ToastList& toasts);
    static void ClearSavedToasts(const Match& match);
    static void ClearOldSavedToast();

    ToastList m_newToastList;
    engine::BoundEvent<ToastDataRef, ToastEnd> m_onCheckToast;
    engine::RoutineHandle m_opening;
};

} // namespace game
