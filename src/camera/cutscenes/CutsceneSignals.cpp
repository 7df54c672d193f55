// What the signals of a cutscene's actions do, and how a dialog holds an action in a loop until it has been read.

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/actors/stats/MAState.h"
#include "battle/stage/QZStage.h"
#include "camera/cutscenes/PellowRTT.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/cutscenes/TraceLine.h"
#include "camera/dialogs/DialogUI.h"
#include "camera/rig/GCamera.h"
#include "effects/camera/CameraEffects.h"
#include "effects/environment/DefaultEnvironment.h"
#include "effects/environment/IntegratedEnvironment.h"
#include "effects/materials/MaterialChanger.h"
#include "engine/base/TextCase.h"
#include "engine/objects/Clock.h"
#include "screens/gacha/directing/GachaDirectingCutScene.h"
#include "tables/rows/CharacterRows.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::Ref;
using engine::Vector3;

namespace {

// The life given to an effect that must outlast a loop of unknown length.
constexpr float EndlessSeconds = std::numeric_limits<float>::max();

/// Absent for a slot that isn't placed, or is empty.
template <class Record>
Ref<CutsceneSlot> SlotOf(const QZCutscene& cutscene, const Record& record) {
    // Chosen at compile time by the record's own field, so one template serves the avatar's
    // signals and the actors'.
    if constexpr (requires { record.avatarType; })
        return cutscene.FindAvatar(record.avatarType);
    else
        return cutscene.FindActor(record.actorType);
}

/// The running effect of a signal that starts one.
Ref<LEBase> LayerEffectOf(const ActionSignal& signal) {
    // 0 stands for no effect, which is also the answer for signals of all other kinds. The id is
    // written into the signal's record when its effect starts, so this finds nothing before that.
    std::int32_t id = 0;
    if (const auto* burn = signal.As<LayerEffect_BurnSignal>()) id = burn->effectUniqueID;
    if (const auto* image = signal.As<LayerEffect_ImageSignal>()) id = image->effectUniqueID;
    if (const auto* fade = signal.As<LayerEffect_FadeSignal>()) id = fade->effectUniqueID;
    return id == 0 ? nullptr : LayerEffectMng::Instance().FindEffect(id);
}

Ref<IntegratedEnvironment> StageEnvironment() {
    return QZStage::currentStage() ? QZStage::currentStage()->enviBase() : nullptr;
}

Ref<DefaultEnvironment> StageLight() {
    return StageEnvironment() ? StageEnvironment()->GetComponent<DefaultEnvironment>() : nullptr;
}

Ref<GCameraBase> ActiveCameraKind() {
    return GCamera::main() ? GCamera::main()->activeCamera() : nullptr;
}

MBAniBase::Repeat RepeatOf(bool loop) {
    return loop ? MBAniBase::Repeat::Loop : MBAniBase::Repeat::Once;
}

void StopActionOf(const QZActor& actor) {
    // -1 means that no action is running.
    if (actor.GetCurrentActionIndex() != -1) actor.actionBase()->StopAction(MBActionBase::Objects::DestroyImmediate);
}

} // namespace

/// One step for each kind of signal, or for a pair of kinds that differ only in their slots.
struct QZCutscene::Steps {
    // The three values with defaults matter only on entering or during a range. Leaving and
    // rewinding build Steps without them, so the steps used there must not read the times or
    // firstEnterSignal.
    QZCutscene& cutscene;
    ActionSignal& signal;
    int signalArrayIndex = 0;
    // In seconds, on the same clock as Clock::Now.
    double signalStartTime = 0.0;
    double signalEndTime = 0.0;
    bool firstEnterSignal = false;

    using Table = std::unordered_map<std::string_view, void (Steps::*)()>;

    // A signal whose name isn't in the table is passed over here; OnSignal still hands it to the
    // action base.
    void Run(const Table& table) {
        if (const auto found = table.find(signal.signalName); found != table.end()) (this->*found->second)();
    }

    /// The step of a record alone.
    template <class Record, void (Steps::*Step)(Record&)>
    void With() {
        // The table is keyed by name, but the record's type is checked as well: a signal that
        // carries another record does nothing.
        if (Record* record = signal.As<Record>()) (this->*Step)(*record);
    }
    /// The step of a record that names a slot.
    template <class Record, void (Steps::*Step)(Record&, CutsceneSlot&, QZActor&)>
    void OnSlot() {
        Record* record = signal.As<Record>();
        // SlotOf answers null for an empty slot, which is why the actor can be dereferenced
        // without a check of its own.
        if (const Ref<CutsceneSlot> slot = record ? SlotOf(cutscene, *record) : nullptr)
            (this->*Step)(*record, *slot, *slot->actorBase());
    }

    // While the range lasts

    template <class Record>
    void PlayAnimation(Record& record, CutsceneSlot& slot, QZActor& actor) {
        // Ends a running action first, so that the clip doesn't compete with it for the actor.
        StopActionOf(actor);
        actor.aniBase()->ChangeAnimation(record.clipName, record.startFrame, record.blendFrame, RepeatOf(record.loop));
        slot.EnableCalculateRootmotionInsideAniBase(record.applyRootMotion);
    }

    template <class Record>
    void PlayAction(Record& record, CutsceneSlot& slot, QZActor& actor) {
        // A blend needs something to blend from: there is none if no action is running, and a
        // signal at frame 0 is meant to cut straight into its pose.
        const bool blends = actor.GetCurrentActionIndex() != -1 && signal.startFrame != 0;
        actor.SetActionQueue(record.actionName, QZActor::SameAction::Restart, 0,
                             blends ? QZActor::DefaultBlendFrames : 0.0f);
        actor.actionBase()->ForceUpdate();
        slot.EnableCalculateRootmotionInsideAniBase(false);
    }

    template <class Record>
    void Activate(Record& record, CutsceneSlot&, QZActor& actor) {
        // Stops the action while the actor is still active, and with it the objects that the
        // action has made.
        if (!record.active) StopActionOf(actor);
        actor.Owner().SetActive(record.active);
    }

    template <class Record>
    Attachment AttachmentOf(const Record& record) const {
        // The signal's index goes along as the maintenance index, which ties the created object to
        // the signal that made it.
        return {record.parentBone, signalArrayIndex, record.maintenanceAction, record.offset, record.rotate};
    }

    template <class Record>
    void CreateObject(Record& record, CutsceneSlot&, QZActor& actor) {
        cutscene.CreateGameObjectByTarget(record.prefabObject, actor, AttachmentOf(record), record.scale);
    }

    void CreateNameTag(CutsceneActor_NameTagSignal& record, CutsceneSlot&, QZActor& actor) {
        cutscene.CreateNameTagByTarget(record.prefabObject, actor, AttachmentOf(record));
    }

    void TellOfNewMedal() {
        // There is a current scene only while a draw is being shown; elsewhere the signal does
        // nothing.
        if (const auto draw = GachaDirectingCutScene::currentScene) draw->OpenNewCharacter();
    }

    void CreateOnCanvas(GameObjectToUISignal& record) {
        const GameObjectRef object = SundriesFunc::Instantiate(record.prefabObject);
        if (!object) return;
        SundriesFunc::ChangeLayer(object, "Effect_UI");
        object->SetParent(UI::Manager::transformOfCanvas(), engine::KeepPlace::Local);
        // Registered with the action base like the objects in the world, so the record's
        // maintenance action decides what becomes of it.
        cutscene.m_actionBase->AddGameObjectMaintenance(
            object, {.maintenanceIndex = signalArrayIndex, .maintenanceAction = record.maintenanceAction});
    }

    template <class Record>
    void Move(Record& record, CutsceneSlot& slot, QZActor& actor) {
        const Ref<TraceLine> line = slot.FindTraceLineBase(record.traceKeyName);
        if (!line) return;
        const double seconds = signalEndTime - signalStartTime;
        // The share of the range that has passed: from 10.0 to 12.0 seconds, at 10.5, it is 0.25.
        // A range without length counts as finished and puts the actor at the curve's value for 1.
        const double passed = seconds > 0.0 ? (engine::Clock::Now() - signalStartTime) / seconds : 1.0;
        UpdateTraceLine(*line, actor, record.weightCurve.Evaluate(static_cast<float>(passed)));
    }

    void SetFace(CutsceneAvatar_FaceControlSignal& record, CutsceneSlot&, QZActor& actor) {
        if (actor.faceControlBase()) actor.faceControlBase()->SetFace(record.faceName);
    }

    void OpenDialog(Cutscene_DialogSignal& record) {
        // A signal is reported repeatedly while its range lasts, so only the first report may open
        // the dialog, and none does during a skip.
        if (firstEnterSignal && !cutscene.doSkip) cutscene.OpenDialog(signal, record);
    }

    template <class Record>
    void SetOutline(Record& record, CutsceneSlot&, QZActor& actor) {
        // The signal's address is the key of the change; RestoreOutline takes back the width under
        // the same key.
        if (const Ref<MaterialChanger> materials = actor.materialChangerBase())
            materials->ChangeOutlineWidth(&signal, record.width);
    }

    void AddBloom(CameraEffect_BloomSignal& record) {
        if (firstEnterSignal) cutscene.AddBloom(signal, record, signalEndTime);
    }

    void SendEvent(Cutscene_SendTriggerEventSignal& record) {
        // A trigger may end the cutscene during this call, so nothing after it may rely on
        // m_actionBase without looking again.
        QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnRecvEvent, {record.eventID});
    }

    void ChangeLight(Cutscene_ChangeCharacterLightSignal& record) {
        if (!firstEnterSignal || !StageLight()) return;
        // The record holds angles; turning the forward axis by them gives the unit direction that
        // the light wants.
        const Vector3 direction = Normalize(engine::Quaternion::Euler(record.direction) * Vector3::Forward());
        // A signal that reports its end gets a cover, keyed by cutscene and signal, which
        // RestoreLight lifts with the same key.
        if (signal.checkOutRange)
            StageLight()->CoverCharGlobalLight(
                {&cutscene, &signal}, {direction, record.rampTexture, record.diffuseIntensity, record.rimIntensity});
        else // it stays when the cutscene has ended
            StageEnvironment()->ChangeCharGlobalLight(0.0f, direction, record.rampTexture, record.diffuseIntensity,
                                                      record.rimIntensity);
    }

    // When it is left

    void RestoreFace(CutsceneAvatar_FaceControlSignal& record, CutsceneSlot&, QZActor& actor) {
        if (actor.faceControlBase() && record.setIdleOnEnd) actor.faceControlBase()->SetFaceIdle();
    }

    void LeaveDialog(Cutscene_DialogSignal& record) { cutscene.LeaveDialog(signal, record); }

    template <class Record>
    void RestoreOutline(Record&, CutsceneSlot&, QZActor& actor) {
        if (const Ref<MaterialChanger> materials = actor.materialChangerBase()) materials->RestoreOutlineWidth(&signal);
    }

    void RemoveBloom() { cutscene.RemoveBloom(); }

    void RestoreLight() {
        if (StageLight()) StageLight()->UncoverCharGlobalLight({&cutscene, &signal});
    }

    // When a loop dialog turns or ends

    template <class Record>
    void RewindClip(float curFrame, float blendFrame, Rewind rewind) {
        const Record* record = signal.As<Record>();
        const Ref<CutsceneSlot> slot = record ? SlotOf(cutscene, *record) : nullptr;
        // While the loop turns, an actor that is playing an action is left to that action. The
        // finishing pass doesn't ask, since it has to clear away the copy in any case.
        if (!slot || (rewind == Rewind::Turning && !slot->actorBase()->GetCurrentAction().empty())) return;
        MBAniBase& clips = *slot->actorBase()->aniBase();
        const std::string& clip = record->clipName;
        // The clip's frame that belongs to curFrame: a clip begun at its frame 10 by a signal at
        // frame 30 is at frame 30 when the action is at 50.
        const float frame = record->startFrame + (curFrame - signal.startFrame);
        // Leaves the actor alone if the signal hasn't begun by curFrame, or if its clip would be
        // over by then.
        if (frame < 0.0f || frame >= clips.GetAniLength(clip) * ActionFramesPerSecond) return;

        // A clip can't fade into itself, so the loop takes turns with a copy of it.
        const std::string clone = clip + "_Clone";
        engine::ClipPlayer& player = *clips.animationBase();
        if (rewind == Rewind::Finishing) {
            if (!player.FindState(clone)) return; // the dialog was read before the first turn
            // The copy lives only as long as the loop; the original clip takes over at the frame
            // where the action goes on.
            clips.RemoveAnimation(clone);
            clips.ChangeAnimation(clip, frame, blendFrame, RepeatOf(record->loop));
            return slot->EnableCalculateRootmotionInsideAniBase(record->applyRootMotion);
        }
        // Made on the first turn and used again on the later ones.
        if (!player.FindState(clone)) player.AddClip(player.FindState(clip)->Clip(), clone);
        // The first turn goes from the clip to its copy, the second from the copy back to the
        // clip, and so on, so the two names always differ.
        const std::string& next = clips.GetAnimationName() == clip ? clone : clip;
        // Freezes the outgoing clip before the change, so that the blend starts from a still pose.
        if (record->dialogLoopBlendStopPrevAni) clips.SetCurrentAnimationSpeed(0.0f);
        clips.ChangeAnimation(next, frame, record->dialogLoopBlendFrame, RepeatOf(record->loop));
        // Root motion stays off while the clip keeps jumping back; the finishing pass returns it
        // to what the record asks for.
        slot->EnableCalculateRootmotionInsideAniBase(false);
    }
};

// Kind is both the signal's name and the stem of its record's type: KIND(Cutscene_Dialog,
// OpenDialog) pairs "Cutscene_Dialog" with With<Cutscene_DialogSignal, &Steps::OpenDialog>. A name
// that departs from this needs an entry written out by hand.
#define KIND(Kind, Step) {#Kind, &Steps::With<Kind##Signal, &Steps::Step>}
// Does the same through OnSlot, so the step is skipped when the record's slot is empty. For a step
// that is a template, the record type picks the instance.
#define SLOT_KIND(Kind, Step) {#Kind, &Steps::OnSlot<Kind##Signal, &Steps::Step>}

// Runs the cutscene's own step first, then passes the signal to the action base. The hold comes
// last because no step in this table starts a layer effect, so its id can be looked up only after
// the action base has had the signal.
void QZCutscene::OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                          bool firstEnterSignal) {
    // Built once and shared by all cutscenes; it holds only names and member pointers, and the
    // cutscene comes in through Steps.
    static const Steps::Table steps = {
        SLOT_KIND(CutsceneAvatar_PlayAnimation, PlayAnimation),
        SLOT_KIND(CutsceneActor_PlayAnimation, PlayAnimation),
        SLOT_KIND(CutsceneAvatar_PlayAction, PlayAction),
        SLOT_KIND(CutsceneActor_PlayAction, PlayAction),
        SLOT_KIND(CutsceneAvatar_Active, Activate),
        SLOT_KIND(CutsceneActor_Active, Activate),
        SLOT_KIND(CutsceneAvatar_GameObject, CreateObject),
        SLOT_KIND(CutsceneActor_GameObject, CreateObject),
        SLOT_KIND(CutsceneActor_NameTag, CreateNameTag),
        SLOT_KIND(CutsceneAvatar_MoveTraceLine, Move),
        SLOT_KIND(CutsceneActor_MoveTraceLine, Move),
        SLOT_KIND(CutsceneAvatar_FaceControl, SetFace),
        SLOT_KIND(CutsceneAvatar_ChangeOutlineWidth, SetOutline),
        SLOT_KIND(CutsceneActor_ChangeOutlineWidth, SetOutline),
        KIND(GameObjectToUI, CreateOnCanvas),
        KIND(Cutscene_Dialog, OpenDialog),
        KIND(CameraEffect_Bloom, AddBloom),
        KIND(Cutscene_SendTriggerEvent, SendEvent),
        KIND(Cutscene_ChangeCharacterLight, ChangeLight),
        {"GachaCutsceneActor_NewMedalAlarm", &Steps::TellOfNewMedal},
    };
    Steps{*this, signal, signalArrayIndex, signalStartTime, signalEndTime, firstEnterSignal}.Run(steps);
    if (!m_actionBase) return; // a trigger has answered the event by ending the cutscene
    m_actionBase->OnSignal(signal, signalStartTime, signalEndTime, signalArrayIndex, firstEnterSignal);
    if (firstEnterSignal) HoldLayerEffect(signal);
}

void QZCutscene::OnOutRangeSignal(ActionSignal& signal, int signalArrayIndex) {
    // Only kinds that leave something to undo are listed. Each must use the key or id under which
    // its counterpart in OnSignal made the change.
    static const Steps::Table steps = {
        SLOT_KIND(CutsceneAvatar_FaceControl, RestoreFace),
        SLOT_KIND(CutsceneAvatar_ChangeOutlineWidth, RestoreOutline),
        SLOT_KIND(CutsceneActor_ChangeOutlineWidth, RestoreOutline),
        KIND(Cutscene_Dialog, LeaveDialog),
        {"CameraEffect_Bloom", &Steps::RemoveBloom},
        {"Cutscene_ChangeCharacterLight", &Steps::RestoreLight},
    };
    Steps{*this, signal, signalArrayIndex}.Run(steps);
}

#undef KIND
#undef SLOT_KIND

// Dialogs

void QZCutscene::OpenDialog(const ActionSignal& signal, const Cutscene_DialogSignal& record) {
    // Comes before the check for an open dialog, so the frames loop even if this signal opens
    // none.
    if (record.loopRange) m_actionBase->SetForceLoopMainAction(signal.startFrame, signal.endFrame);
    if (showDialog) return;
    // Clears what the last dialog left behind, since LeaveDialog judges by these fields whether
    // the new one is still being made.
    dialogView = nullptr;
    openDoneDialog = false;
    destroyDialogDirect = false;
    m_lastPlayedDialogValue = record.dialogValue;
    showDialog = true; // first, since a stage without such a dialog calls back at once

    const auto opened = [self = Ref<QZCutscene>(this)](const Ref<DialogUI>& view) {
        if (self)
            self->OnDialogOpened(view);
        else if (view)
            view->Close(Tween::No); // the cutscene was skipped while its dialog was being made
    };
    const auto disappeared = [this] {
        showDialog = false;
        // The pair -1, -1 lifts the forced loop. The action base may already be gone if the
        // cutscene ended before its dialog did.
        if (m_actionBase) m_actionBase->SetForceLoopMainAction(-1, -1);
    };
    // 0 stands for playing outside a stage.
    const std::int32_t stageID = QZStage::currentStage() ? QZStage::currentStage()->stageListTableID() : 0;
    engine::AsyncStepExecutor::Start(DialogUI::OpenAndWaitByStage(stageID, record.dialogValue, false,
                                                                  {.backgroundShade = DialogUI::ShadeType::Transparent,
                                                                   .touchScale = DialogUI::TouchScale::Invalid,
                                                                   .showModel = false,
                                                                   .showLetterBox = false,
                                                                   .openCallback = opened,
                                                                   .disappearCallback = {this, disappeared}}));
}

// Without a view there is nothing to read, so the loop is lifted at once and the action runs on.
// With one, destroyDialogDirect tells that the signal's range ended while the dialog was still
// being made, and the view is closed as soon as it arrives.
void QZCutscene::OnDialogOpened(const Ref<ViewController>& view) {
    dialogView = view;
    openDoneDialog = true;
    if (!view)
        m_actionBase->SetForceLoopMainAction(-1, -1);
    else if (destroyDialogDirect)
        view->Close(Tween::Yes);
}

// Without a loop the dialog ends with its range. With one, reaching the end means another turn as
// long as the dialog is being made or is visible. For a range from 30 to 90, the clips go back to
// frame 30 on each turn, and once the dialog has been read they are set to frame 90 to go on from
// there.
void QZCutscene::LeaveDialog(const ActionSignal& signal, const Cutscene_DialogSignal& record) {
    constexpr float BlendFrames = 3.0f;
    if (!record.loopRange && dialogView)
        dialogView->Close(Tween::Yes);
    else if (!record.loopRange)
        destroyDialogDirect = true;
    else if (!openDoneDialog || (dialogView && dialogView->IsVisible()))
        RewindCutsceneSignals(signal.startFrame, BlendFrames, Rewind::Turning);
    else
        RewindCutsceneSignals(signal.endFrame, BlendFrames, Rewind::Finishing);
}

// Asks whether a loop dialog lies wholly within the signal's range. For a signal from 0 to 120, a
// dialog from 40 to 80 does and one from 40 to 130 doesn't; equal ends count as inside.
bool QZCutscene::IsInsideLoopDialog(const ActionElement& element, const ActionSignal& signal) {
    const ActionElement::Signals* dialogs = element.GetSignals("Cutscene_Dialog");
    return dialogs && std::ranges::any_of(*dialogs, [&](const std::shared_ptr<ActionSignal>& dialog) {
               const auto* record = dialog->As<Cutscene_DialogSignal>();
               return record && record->loopRange && dialog->startFrame >= signal.startFrame &&
                      dialog->endFrame <= signal.endFrame;
           });
}

// A signal has no foreseeable end in two cases: it fills an action that names itself as the next
// one, or it encloses a loop dialog. With a length of 60, a signal from 0 to 60 fills the action,
// and one from 1 to 60 doesn't.
bool QZCutscene::IsEndless(const ActionElement& element, const ActionSignal& signal) const {
    const bool spansAction = signal.startFrame == 0 && signal.endFrame >= element.length;
    return (spansAction && element.nextActionName == m_actionBase->currentUpdateActionName()) ||
           IsInsideLoopDialog(element, signal);
}

void QZCutscene::RewindCutsceneSignals(float curFrame, float blendFrame, Rewind rewind) {
    // Works on the action that is current now; without one there is nothing to rewind.
    const std::shared_ptr<ActionElement> element = m_actionBase->GetCurrentActionElement();
    if (!element) return;
    for (const std::shared_ptr<ActionSignal>& signal : element->listSignal) {
        Steps steps{*this, *signal};
        // Both kinds are tried on each signal; the one that doesn't match its record returns
        // without doing anything.
        steps.RewindClip<CutsceneAvatar_PlayAnimationSignal>(curFrame, blendFrame, rewind);
        steps.RewindClip<CutsceneActor_PlayAnimationSignal>(curFrame, blendFrame, rewind);
        // Only a turn goes back in time. On finishing, the effects have already run up to the end
        // frame.
        if (rewind == Rewind::Turning) RewindEffect(*element, *signal, curFrame);
    }
}

// Effects on the picture

void QZCutscene::RewindEffect(const ActionElement& element, const ActionSignal& signal, float curFrame) {
    // Effects that aren't running at curFrame have no time to go back to, and endless ones run
    // through the loop without a jump.
    if (curFrame < signal.startFrame || curFrame > signal.endFrame || IsEndless(element, signal)) return;
    const float seconds = (curFrame - signal.startFrame) / ActionFramesPerSecond;
    if (const Ref<LEBase> effect = LayerEffectOf(signal)) {
        DeltaImp delta = effect->delta();
        // Changes a local copy, which takes effect only through SetDelta.
        delta.SetValue(seconds);
        effect->SetDelta(delta);
    } else if (signal.As<CameraEffect_BloomSignal>() && ActiveCameraKind()) {
        // The cast gives null both for an id that the camera doesn't know and for an effect of
        // another kind.
        CEBase* running = ActiveCameraKind()->FindCameraEffectFromUniqueID(cameraEffectBloomUniqueID);
        if (auto* bloom = dynamic_cast<CEBloom*>(running)) bloom->SetTimer(seconds);
    }
}

void QZCutscene::HoldLayerEffect(const ActionSignal& signal) {
    // Null for signals without a layer effect, which ends the work here before the action is
    // looked up.
    const Ref<LEBase> effect = LayerEffectOf(signal);
    const auto element = effect ? m_actionBase->GetElement(m_actionBase->currentUpdateActionName()) : nullptr;
    if (!element || !IsInsideLoopDialog(*element, signal)) return;
    DeltaImp delta = effect->delta();
    // The effect's own duration would run out while the player is still reading, so it is replaced
    // by an endless one.
    delta.Reset(EndlessSeconds, false);
    effect->SetDelta(delta);
}

void QZCutscene::AddBloom(const ActionSignal& signal, const CameraEffect_BloomSignal& record, double signalEndTime) {
    constexpr float OneFrameMore = 0.033f;
    // -1 means that no bloom of this cutscene is running. There is at most one at a time, and a
    // second signal is ignored until RemoveBloom has cleared the id.
    if (!ActiveCameraKind() || cameraEffectBloomUniqueID != -1) return;
    const std::shared_ptr<ActionElement> element = m_actionBase->GetElement(m_actionBase->currentUpdateActionName());
    // Otherwise it lasts for the rest of the range and a little more: with the end at 12.0 and now
    // at 10.0 that is 2.033 seconds, so the bloom doesn't die before the range is left.
    const float lifeTime = element && IsEndless(*element, signal)
                               ? EndlessSeconds
                               : static_cast<float>(signalEndTime - engine::Clock::Now()) + OneFrameMore;
    cameraEffectBloomUniqueID = ActiveCameraKind()->AddEffect(std::make_unique<CEBloom>(
        lifeTime, record.threshold, record.Intensity, record.blurSize, record.peakCurve, m_actionBase));
}

void QZCutscene::RemoveBloom() {
    // The first check also covers a missing main camera, so the second can use it directly.
    if (!ActiveCameraKind() || !GCamera::main()->IsActive() || cameraEffectBloomUniqueID == -1) return;
    // Resets the id in the same step, which lets the next bloom signal add its own.
    ActiveCameraKind()->RemoveEffect(std::exchange(cameraEffectBloomUniqueID, -1));
}

// Objects

QZCutscene::GameObjectRef QZCutscene::CreateAttached(const GameObjectRef& objLoaded, const Vector3& position,
                                                     const QZActor& actor, const Attachment& attachment) {
    // Built on the cutscene's rotation, not the actor's. It holds only for an object that ends up
    // on no bone.
    const engine::Quaternion rotation = Owner().Rotation() * engine::Quaternion::Euler(attachment.rotate);
    const GameObjectRef object = SundriesFunc::Instantiate(objLoaded, position, rotation, UsePool::No);
    if (!object) return nullptr;
    SundriesFunc::ChangeLayer(object, "Effect");

    // "parent", in any case of letters, isn't a bone but means the cutscene's own object.
    const bool wantsBone = !attachment.parentBone.empty() && !engine::EqualsIgnoreCase(attachment.parentBone, "parent");
    if (const GameObjectRef bone = wantsBone ? actor.aniBase()->GetBoneTransform(attachment.parentBone) : nullptr) {
        // On a bone, offset and angles count in the bone's space and replace the place given at
        // creation, so they have to be set after the parent.
        object->SetParent(bone, engine::KeepPlace::Local);
        object->SetLocalEulerAngles(attachment.rotate);
        object->SetLocalPosition(attachment.offset);
    } else if (!attachment.parentBone.empty()) {
        // Reached by "parent" and also by a bone name that the actor doesn't have. With an empty
        // name the object gets no parent.
        object->SetParent(&Owner());
    }
    m_actionBase->AddGameObjectMaintenance(
        object, {.maintenanceIndex = attachment.maintenanceIndex, .maintenanceAction = attachment.maintenanceAction});
    return object;
}

QZCutscene::GameObjectRef QZCutscene::CreateGameObjectByTarget(const GameObjectRef& objLoaded, const QZActor& actor,
                                                               const Attachment& attachment, const Vector3& scale) {
    // Turns the offset with the actor: for one that faces backwards, (0, 0, 1) moves the object by
    // (0, 0, -1).
    const Vector3 position = actor.Owner().Position() + actor.Owner().Rotation() * attachment.offset;
    const GameObjectRef object = CreateAttached(objLoaded, position, actor, attachment);
    // Multiplies the scale that the object already has, so a record's scale of 1 keeps the
    // prefab's size.
    if (object) object->SetLocalScale(Scale(object->LocalScale(), scale));
    return object;
}

QZCutscene::GameObjectRef QZCutscene::CreateNameTagByTarget(const GameObjectRef& objLoaded, const QZActor& actor,
                                                            const Attachment& attachment) {
    // The search includes inactive children, since a template's parts may be switched off.
    const Ref<PellowRTT> name =
        objLoaded ? objLoaded->GetComponentInChildren<PellowRTT>(engine::Search::WithInactive) : nullptr;
    const THCharList* character = QZActor::GetCharListItem(actor.charListTableID());
    // Returns before the template is touched, so a tag is made only with both a text field and a
    // character to name.
    if (!name || !character) return nullptr;

    // The template itself is prepared; its copy takes the text over.
    name->AddMaintenanceAction(m_actionBase, attachment.maintenanceIndex, std::string(attachment.maintenanceAction));
    name->RefreshPellow(std::string(character->name), character->tribe);
    // The rank mark is optional; a template without one still becomes a tag.
    if (const auto rank = objLoaded->GetComponentInChildren<PellowRankEffect>(engine::Search::WithInactive))
        rank->SetRank(static_cast<int>(actor.stateBase()->eRank));
    return CreateAttached(objLoaded, attachment.offset, actor, attachment);
}

void QZCutscene::UpdateTraceLine(const TraceLine& traceLine, QZActor& actor, float ratio) {
    // The line gives its points in its own space, so moving the line's object moves the whole
    // path.
    const Vector3 point = traceLine.Owner().LocalToWorld().Point(traceLine.GetPointAt(ratio));
    // Read before the actor is moved, because it is turned to face along the step from here to the
    // new point.
    const Vector3 before = actor.Owner().Position();
    actor.Owner().SetPosition(point);
    actor.Owner().SetForward(Normalize(point - before));
}

} // namespace game
