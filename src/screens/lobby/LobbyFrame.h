/// The root of the lobby scene: builds the stage, lets its actors in, routes taps to what stands there, switches
/// between the player's lobby and a friend's, and releases it all at the end. What stands where is the business of the
/// stage's trigger file.
#pragma once

#include "core/CustomEventManager.h"
#include "core/ISceneFrame.h"
#include "net/http/ListeningComponent.h"
#include "screens/lobby/LobbyActorCreateScheduler.h"

namespace engine {
class Camera;
} // namespace engine

namespace game {

class QZLobbyStage;
class QZStage;
class TooltipProp;
class TouchReceiver;

class LobbyFrame : public ListeningComponent, public IEventListener, public ISceneFrame {
    ENGINE_CLASS(LobbyFrame, ListeningComponent)

public:
    /// Absent outside the lobby.
    static engine::Ref<LobbyFrame> Instance() { return s_instance; }

    bool isLoadingComplete() override { return completeLoadScene; }
    bool IsVisitFriendLobby() const { return m_isVisitFriendLobby; }

    void CreateLobby();
    engine::Routine CreateLobbyAsync();

    // The actors of the lobby's deck.

    /// Dropped while a job of the same character waits.
    void AddActorJob(const CreateActorJob& job);
    /// Empties the queue, and stops holding it back.
    void ClearWaitingCreateActor();
    /// Ends when all actors that the lobby waits for are made.
    engine::Routine WaitCreateQueueAll();
    /// Ends when the one under way is made; the others never are.
    engine::Routine WaitCreateQueueAndCleanup();
    /// Lets taps reach the actor.
    void OnActorCreateComplete(const engine::Ref<QZActor>& actor);

    /// No job starts until the lobby's screen has been shown.
    bool IsWaitingCreateActorProcess = true;
    /// The friend whose lobby is to be entered once the scene has started; 0 for none.
    std::int64_t reservedVisitFriendUSN = 0;
    /// Kept for the screens: the object of the stage that the camera is to look at first.
    std::string reservedFirstLookDecoName;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    enum class Clear { No, Yes };

    engine::Routine LoadLobby();
    void TakeStage(const engine::Ref<QZStage>& stage);
    void FinishLobby();
    void StartGame();
    void FindTouchReceivers(Clear clear);
    void ForEachTooltipProp(void (TooltipProp::*step)()) const;
    engine::Routine RefreshLobbyDeck();

    void OnShortTab(engine::Vector2 screenPoint);
    void OnRecvChangeLobbyDeck(const HttpResponsePacket& response);
    void OnSwitchLobby(const CustomEvent& event);
    void OnChangeFriendLobby(const CustomEvent& event);

    static inline engine::Ref<LobbyFrame> s_instance;

    LobbyActorCreateScheduler createScheduler;
    std::vector<engine::Ref<TouchReceiver>> touchReceiverList;
    std::vector<engine::Ref<TooltipProp>> tooltipPropList;
    engine::Ref<QZLobbyStage> currentStage;
    engine::Ref<engine::Camera> mainCamera;
    bool completeLoadScene = false;
    bool firstUpdate = false;
    bool m_isVisitFriendLobby = false;
};

} // namespace game
