/// Playing with one of the lobby's medals: it answers the player, is dizzy after a good shake, and in camera mode hides
/// somewhere in the player's room, to be found and photographed.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "engine/math/Curve.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class CanvasGroup;
class ClipPlayer;
class Image;
} // namespace engine

namespace game {

class GyroCamera;
class PhoneCamera;
class QZActor;
class SerialContentsViews;
class TopTitleBarPrefabParts;
class UITextTypeWriter;
struct THLobbyInteract;

class LobbyUnitInteractionUI : public ViewControllerInMain {
    ENGINE_CLASS(LobbyUnitInteractionUI, ViewControllerInMain)

public:
    static constexpr int CHECK_STUN_ACTION_CNT = 5;
    /// The degrees that count as 1 on the compass's curve.
    static constexpr float FADE_START_ANGLE = 20.0f;

    static engine::Routine OpenView();
    void OnBackPressed(bool pressed) override;
    bool CanComeBack() const override { return false; }
    void OnViewOverlayed() override;

    /// The lobby's trigger file names the medal that was touched by its unit group.
    void SetSelectTriggerGroupID(std::int32_t groupID);
    /// Brings back what the close-up has faded, whatever the value.
    void SetCullingOnOff(bool);

    void OnClickInteraction();
    void OnShakeListener();
    void OnClickDeckPosition();

    void OnClickAR();
    /// For the camera mode's content, when it is shown.
    void StartARMode();
    void OnClickTakeScreenShot();
    void OnClickShareScreenShot();

protected:
    void OnFrame() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;

private:
    engine::Routine Interact(const THLobbyInteract& row);
    void StopInteraction();
    /// Runs on the actor, which thus recovers also when the screen has closed.
    static engine::Routine Stun(QZActor& actor);
    void OnCameraStarted();
    void FailCameraMode();
    /// The camera may fail while `contentsList` is still opening its step, which would then count as open.
    engine::Routine LeaveOnceOpened();
    void LeaveCameraMode();
    static engine::Routine AttachGyroActor(engine::Ref<LobbyUnitInteractionUI> self, std::int32_t charID);
    void PlaceGyroActor(const engine::Ref<QZActor>& actor);

    engine::Ref<TopTitleBarPrefabParts> topTitleBarPrefabParts;
    engine::Ref<UITextTypeWriter> txtMessage;
    engine::Ref<SerialContentsViews> contentsList; // playing, then camera mode
    engine::Ref<GyroCamera> gyroCamera;
    engine::Ref<PhoneCamera> phoneCamera;
    engine::Ref<engine::GameObject> gyroObjRoot;
    engine::Ref<SerialContentsViews> screenshotContents; // the shutter, then sharing
    engine::Ref<engine::Image> compassImg;
    engine::Ref<engine::CanvasGroup> fadeGroup;
    engine::Curve compassFadeCurve;
    engine::Ref<engine::ClipPlayer> animationCamera;

    Held<QZActor> selectedActor;
    engine::Vector3 oriTargetForward;
    std::vector<const THLobbyInteract*> interactionList;
    bool isDoingInteraction = false;
    int shakeCounter = 0;
    engine::Ref<QZActor> gyroActor; // the medal's copy in camera mode
    std::string capturedPath;
    engine::RoutineHandle m_interaction;
    engine::RoutineHandle m_stun;
    std::uint32_t m_cameraTurn = 0; // a copy that was ordered in an earlier turn isn't wanted any more
};

} // namespace game
