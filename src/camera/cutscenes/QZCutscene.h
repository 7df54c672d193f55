/// Plays a cutscene: an object with an action player, slots for its cast and cameras that its clips move.
///
/// While it plays it has the game's camera, and the stage takes no touches. Its owner asks `IsPlaying` and then
/// destroys it, which gives everything back. The signals of its actions are handled in CutsceneSignals.cpp.
#pragma once

#include "camera/cutscenes/CutsceneSlots.h"

#include <map>

namespace engine {
class Camera;
} // namespace engine

namespace game {

class ActionSignal;
class CutsceneUI;
class LEBase;
class MBActionBase;
class PrefabToLEComponent;
class TouchReceiver;
class ViewController;
struct ActionElement;
struct CameraEffect_BloomSignal;
struct Cutscene_DialogSignal;

enum class CutsceneSkipType : std::int32_t { Never = 0, SkipButton = 1, ScreenTouch = 2 };
ENGINE_ENUM(CutsceneSkipType)

class QZCutscene : public ComponentEx {
    ENGINE_CLASS(QZCutscene, ComponentEx)

public:
    using CutsceneSkipType = game::CutsceneSkipType;
    using GameObjectRef = engine::Ref<engine::GameObject>;

    /// Where the cutscene jumps to when that action begins.
    struct CustomPosition {
        std::string actionName;
        engine::Vector3 position;
        engine::Vector3 direction;
    };
    using CustomPositions = std::vector<CustomPosition>;

    enum class Start {
        Immediate, ///< Inside the call, in place of what plays.
        Queued,    ///< At the action player's next update, or else at the cutscene's first frame.
    };
    enum class StageLayerEffect { Keep, Deactive };

    /// The one that started last.
    static engine::Ref<QZCutscene> Instance() { return s_instance; }
    /// Whether one has the stage, which takes no orders then.
    static bool HasStage();
    /// Whether that is an actor, shot or prop of the fight that goes on behind a cutscene: it leaves the picture alone.
    static bool Hides(const engine::GameObject& fighter);
    /// The first living copy of the template of that name.
    static engine::Ref<QZCutscene> FindCreatedCutscene(std::string_view objectName);

    void Play(const std::string& actionName, Start start, CutsceneSkipType canSkip,
              CustomPositions customPositions = {}, StageLayerEffect stageLayerEffect = StageLayerEffect::Deactive);
    void Pasue();
    void Resume();
    /// True also before the cutscene has started, and false once it was skipped.
    bool IsPlaying() const;
    /// Empty for none.
    const std::string& IsPlayingAction() const;
    void SkipCutscene() { skipComplete = true; }

    /// Makes the cast ahead, hidden, with the clips that it will play.
    void Caching();
    engine::Routine CachingAsync(std::function<void()> resultCallback = {});
    /// Destroys the slots that were placed.
    void ReleaseCaching();

    // Absent for a slot that isn't placed, or is empty.

    engine::Ref<QZCutsceneAvatar> FindAvatar(CutsceneAvatarType avatarType) const;
    engine::Ref<QZCutsceneActor> FindActor(CutsceneActorType actorType) const;
    /// By the name of a slot's type. A name that both kinds have means the avatar.
    engine::Ref<QZActor> FindActor(std::string_view actorAvatarTypeString) const;

    engine::Ref<MBActionBase> actionBase() const { return m_actionBase; }
    TableEnum::dialog_value2 lastPlayedDialogValue() const { return m_lastPlayedDialogValue; }

    virtual void OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                          bool firstEnterSignal);
    virtual void OnOutRangeSignal(ActionSignal& signal, int signalArrayIndex);

    /// `Play` has started it, so its first frame doesn't.
    bool doImmediate = false;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override { UpdateCamera(); }
    void OnDisable() override { ClearMaintenance(); }
    void OnDestroy() override;

private:
    using Names = CutsceneSlot::Names;
    struct Steps;
    enum class Rewind { Turning, Finishing };

    /// How a signal's object stands to its actor.
    struct Attachment {
        std::string_view parentBone;
        int maintenanceIndex = 0;
        std::string_view maintenanceAction;
        engine::Vector3 offset;
        engine::Vector3 rotate;
    };

    void PlayInternal(bool deactiveLayerEffect);
    void StopListening();
    void ClearMaintenance();
    void OnChangeAction(bool isMixedAction, int changeActionIndex, int prevActionIndex);
    void OnTouchDown(engine::Vector2 position);

    /// Another that has started and still lives. One that was stopped lives until the frame's end, beside the next.
    engine::Ref<QZCutscene> FindOtherStarted() const;
    void LendStage(bool isLent);
    /// What the fight has begun before would go on over the cutscene.
    static void ClearPicture();
    void ActivateStageLayerEffect(bool active);

    void InitializeCamera();
    void UpdateCamera();
    void RestoreCamera();

    void PreCalculateUsingAnimation();
    void CreateAvatars();
    void CreateActors();
    std::vector<engine::Ref<CutsceneSlot>> PlacedSlots() const;

    void OpenDialog(const ActionSignal& signal, const Cutscene_DialogSignal& record);
    void OnDialogOpened(const engine::Ref<ViewController>& view);
    void LeaveDialog(const ActionSignal& signal, const Cutscene_DialogSignal& record);
    static bool IsInsideLoopDialog(const ActionElement& element, const ActionSignal& signal);
    /// Whether the signal's effect lasts until it is taken away.
    bool IsEndless(const ActionElement& element, const ActionSignal& signal) const;
    /// Brings the cast's clips and the effects' timers to the frame at which a loop dialog's action goes on.
    void RewindCutsceneSignals(float curFrame, float blendFrame, Rewind rewind);
    void RewindEffect(const ActionElement& element, const ActionSignal& signal, float curFrame);
    void HoldLayerEffect(const ActionSignal& signal);
    void AddBloom(const ActionSignal& signal, const CameraEffect_BloomSignal& record, double signalEndTime);
    void RemoveBloom();

    GameObjectRef CreateGameObjectByTarget(const GameObjectRef& objLoaded, const QZActor& actor,
                                           const Attachment& attachment, const engine::Vector3& scale);
    GameObjectRef CreateNameTagByTarget(const GameObjectRef& objLoaded, const QZActor& actor,
                                        const Attachment& attachment);
    GameObjectRef CreateAttached(const GameObjectRef& objLoaded, const engine::Vector3& position, const QZActor& actor,
                                 const Attachment& attachment);
    static void UpdateTraceLine(const TraceLine& traceLine, QZActor& actor, float ratio);

    static inline engine::Ref<QZCutscene> s_instance;
    static inline std::vector<engine::Ref<QZCutscene>> s_started;
    static inline std::vector<engine::Ref<TouchReceiver>> s_quietReceivers; // the stage's, while it is lent
    static inline std::map<std::string, engine::Ref<QZCutscene>, std::less<>> dicCreatedCutscene;

    std::string entryActionName;
    CutsceneSkipType skipType = CutsceneSkipType::SkipButton;
    bool deactiveStageLayerEffect = false; // for a start at the first frame
    CustomPositions listCustomPosition;
    bool startPlay = false;
    bool skipComplete = false;
    bool doSkip = false; // the screen fades out after a touch

    engine::Ref<MBActionBase> m_actionBase;
    std::map<CutsceneAvatarType, engine::Ref<QZCutsceneAvatar>> dicAvatar;
    std::map<CutsceneActorType, engine::Ref<QZCutsceneActor>> dicActor;
    std::map<CutsceneAvatarType, Names> dicAdditionalAvatarAnimation;
    std::map<CutsceneActorType, Names> dicAdditionalActorAnimation;
    std::map<CutsceneAvatarType, Names> dicAdditionalAvatarAction;
    std::map<CutsceneActorType, Names> dicAdditionalActorAction;

    std::vector<engine::Ref<engine::Camera>> listCutsceneCamera;
    int cameraEffectBloomUniqueID = -1;
    std::vector<engine::Ref<LEBase>> listStageLayerEffect;
    std::vector<engine::Ref<PrefabToLEComponent>> listStagePrefab;
    bool m_hasStage = false;

    engine::Ref<CutsceneUI> cutsceneUI;
    engine::Ref<ViewController> dialogView;
    TableEnum::dialog_value2 m_lastPlayedDialogValue{};
    bool showDialog = false;
    bool openDoneDialog = false;
    bool destroyDialogDirect = false; // its signal was over before it had opened
};

} // namespace game
