/*
 * Plays the actions of a loaded file: one main track, and mixed tracks kept by action name. Queued
 * starts wait until UpdateQueue hands them to SetAction or SetMixedAction; UpdateAction then turns
 * the clock into a frame, has signals tested from prevFrame on and lets PassEnd loop, change or
 * end the action. Listeners run inside these steps and may stop or restart a track, so the updates
 * compare its run number before and after calling them. Mixed infos come from a pool and go back
 * through GiveBack once they are out of their map.
 */
#include "battle/actions/player/MBActionBase.h"

#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/motion/MBAniBase.h"
#include "battle/flow/GameTimerTF.h"
#include "core/util/RaisedFlag.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(MBActionBase)

namespace {

/// Sets a player's switch for as long as this lives.
class ObjectsEnding {
public:
    ObjectsEnding(MBActionBase& player, MBActionBase::Objects objects)
        : m_switch(player.destroyGameObjectImmediate),
          m_before(std::exchange(m_switch, objects == MBActionBase::Objects::DestroyImmediate)) {}
    ObjectsEnding(const ObjectsEnding&) = delete;
    // Puts back the value found, not false, so that one of these can live inside another.
    ~ObjectsEnding() { m_switch = m_before; }

private:
    // Declared before m_before, whose initialiser writes through it.
    bool& m_switch;
    bool m_before;
};

/// Null for a name that the map lacks.
template <class Info>
Info* TakeOut(engine::OrderedMap<std::string, Info*>& infos, const std::string& actionName) {
    // The caller owns the info from here on and has to give it back or put it in a map.
    const auto found = infos.find(actionName);
    if (found == infos.end()) return nullptr;
    Info* info = found->second;
    infos.erase(found);
    return info;
}

template <class Info>
void GiveBack(Info* info) {
    // Clearing comes before the return to the pool, and raises an update info's run, by which
    // UpdateMixedActions sees that a track it has listed is over.
    info->Clear();
    Info::Remove(info);
}

/// A looping mixed action that is started again plays once more and ends, unless its caller stops it first.
bool UnUseNextActionOfRepeated(bool asked, bool present) {
    // False comes out just for asked true and present false. Started with false and then again
    // with false, the action gets true; a third start with true keeps true.
    return !asked || present;
}

bool IsStageTimeRunning() {
    const engine::Ref<GameTimerTF> timers = GameTimerTF::Instance();
    return !timers || timers->GetRootTimeScale(TimerType::Stage) > 0.0f;
}

/// Where an action ends, and how it goes on from there.
struct ActionEnd {
    // A forced loop needs a start of at least 0 and an end after it but below the length;
    // otherwise it is ignored. In an action of 60 frames, 10 to 20 gives an end at 20 and a loop
    // start at 10.
    ActionEnd(const ActionUpdateInfo& info, const ActionElement& element)
        : isForced(info.forceLoopStartFrame >= 0 && info.forceLoopStartFrame < info.forceLoopEndFrame &&
                   info.forceLoopEndFrame < element.length),
          loops(isForced || info.loopCount >= 1 || info.loopCount == MBActionBase::LoopForever),
          returnsIntoItself(isForced || element.nextActionName == element.name),
          frame(static_cast<float>(isForced ? info.forceLoopEndFrame : element.length)),
          loopStart(static_cast<float>(isForced ? info.forceLoopStartFrame : element.nextActionFrame)) {}

    /// The frame at which the same or the next action is entered.
    float Entry(float overshoot) const {
        // Loop start 10, end 20, overshoot 1.5: entry at 11.5; an overshoot of 15 is capped at 20.
        // A plain loop carries the overshoot from frame 0, while a following action drops it and
        // enters just before its frame, 11.999 for 12.
        if (returnsIntoItself) return std::min(loopStart + overshoot, frame);
        if (loops) return overshoot;
        return loopStart == 0.0f ? 0.0f : loopStart - 0.001f;
    }

    bool isForced;
    bool loops;
    bool returnsIntoItself;
    float frame;
    float loopStart;
};

} // namespace

MBActionBase::MBActionBase() {
    m_onSignalDelegate.Add<&MBActionBase::OnSignal>(this);
    m_onChangeActionDelegate.Add<&MBActionBase::OnChangeAction>(this);
    m_onOutRangeSignalDelegate.Add<&MBActionBase::OnOutRangeSignal>(this);
    m_onAdditionalDelegate.Add<&MBActionBase::OnAdditionalAnimation>(this);
    CheckPreSignalFunc.Add<&MBActionBase::CheckPreSignal>(this);
    CheckPostSignalFunc.Add(Func(&CheckPostSignal));
}

void MBActionBase::OnFrame() {
    {
        // Raised for the queue alone: StartTrack reads it, and a start made by a listener during
        // the updates below must not count as queued.
        const RaisedFlag startingQueue(m_isStartingQueue);
        UpdateQueue();
    }
    UpdateAction(m_updateMainActionInfo, m_fps);
    UpdateMixedActions();
}

void MBActionBase::OnLateFrame() {
    UpdateGameObjectMaintenance();
    UpdateSoundMaintenance();
}

void MBActionBase::OnDisable() {
    // Closes open ranges and stops mixed tracks, but the main track keeps its action.
    FlushOutRangeCurrentAction();
    if (IsInPool()) RestoreOwnLooks(); // no part comes to life by it any more
}

void MBActionBase::OnDestroy() {
    // A pool switches its copy off only after this step, when nothing is left to say which ranges were open.
    FlushOutRangeCurrentAction();
    ActionBase::OnDestroy();
    ClearMaintenanceGameObject(Ending::KeptByActions);
    ClearMaintenanceSound(Ending::KeptByActions);
    ClearActionInfo();
    // An owner that is still active is left to OnDisable, which restores it once it is in the
    // pool.
    if (!Owner().IsActive()) RestoreOwnLooks();
}

void MBActionBase::ClearActionInfo() {
    m_mainActionQueue.Clear();
    for (const auto& [name, queued] : m_dicMixedActionQueue)
        GiveBack(queued);
    m_dicMixedActionQueue.clear();
    m_updateMainActionInfo.Clear();
    for (const auto& [name, playing] : m_dicUpdateMixedActionInfo)
        GiveBack(playing);
    m_dicUpdateMixedActionInfo.clear();
}

engine::Ref<MBAniBase> MBActionBase::aniBase() {
    if (!m_aniBaseCache) m_aniBaseCache = GetComponent<MBAniBase>();
    return m_aniBaseCache;
}

const std::vector<engine::Ref<engine::Renderer>>& MBActionBase::listRenderer() {
    if (!m_listRendererCache) m_listRendererCache = Owner().GetComponents<engine::Renderer>();
    return *m_listRendererCache;
}

// The clips of a file

void MBActionBase::OnLoadAction() {
    ActionBase::OnLoadAction();
    for (const std::string& clip : ListMissingAnimations())
        aniBase()->LoadAnimation(clip);
    CalcElementAniLength();
}

engine::Routine MBActionBase::OnLoadActionAsync(UsingType usingType) {
    co_await ActionBase::OnLoadActionAsync(usingType);
    std::vector<engine::RoutineHandle> loads;
    for (const std::string& clip : ListMissingAnimations()) {
        // The component may go while this waits, so it is checked anew for each clip; the
        // remaining clips are then not loaded.
        if (!m_aniBaseCache) break;
        loads.push_back(engine::AsyncStepExecutor::Start(m_aniBaseCache->LoadAnimationAsync(clip)));
        if (usingType == UsingType::Lobby) co_await loads.back(); // the player is looking on
    }
    for (const engine::RoutineHandle& load : loads)
        co_await load;
    CalcElementAniLength();
}

ActionNames MBActionBase::ListMissingAnimations() {
    ActionNames clips;
    if (!aniBase()) return clips;
    m_onAdditionalDelegate.Call(clips);
    std::erase_if(clips, [this](const std::string& clip) { return aniBase()->ExistAnimation(clip); });
    return clips;
}

void MBActionBase::OnAdditionalAnimation(ActionNames& listAnimationName) {
    ActionCoreMng::Instance().GetUsingAnimations(actionFileName, GetUsingElementList(), listAnimationName);
}

// Starting

bool MBActionBase::StartTrack(ActionUpdateInfo& info, const ActionStart& start, float offsetFps) {
    const int index = GetElementIndex(start.actionName);
    const std::shared_ptr<ActionElement> element = GetElement(index);
    // An unknown action leaves the track untouched, as nothing is written before this check.
    if (!element) return false;
    info.Set(start, index, element->listSignal.size(), GetTime(), offsetFps);
    // Only what the queue starts in the player's own step is sure to be tested at frame 0 itself.
    if (!m_isStartingQueue) info.StandBeforeStart();

    if (element->linkAniName && aniBase()) {
        aniBase()->ChangeAnimationLayer(*element->linkAniName, 0, start.boneName);
        aniBase()->ChangeAnimation(*element->linkAniName, std::max(start.startFrame, 0.0f), start.blendFrame);
    }
    // Comes last, when the track is complete, because a listener may start or stop it again;
    // PassEnd finds that out by run.
    m_onChangeActionDelegate.Call(!IsMain(info), index, GetElementIndex(start.prevActionName));
    return true;
}

void MBActionBase::SetAction(const std::string& actionName, float frame, float blendFrame, int loopCount) {
    if (GetElementIndex(actionName) == -1) return;
    const ActionStart start{.actionName = actionName,
                            .prevActionName = m_updateMainActionInfo.actionName,
                            .startFrame = frame,
                            .blendFrame = blendFrame,
                            .loopCount = loopCount};
    // Open ranges get their exit on a new action or a restart from 0; a jump to another frame of
    // the same action fires none.
    if (frame == 0.0f || start.actionName != start.prevActionName) FlushOutRangeSignal(m_updateMainActionInfo);
    StartTrack(m_updateMainActionInfo, start, m_fps);
}

void MBActionBase::SetActionQueue(const std::string& actionName, int loopCount, float blendFrame, float startFrame) {
    // One slot: a second call before the update replaces the first. A blend below 0 stands for the
    // blend of the action then playing.
    m_mainActionQueue.Set(
        {.actionName = actionName, .startFrame = startFrame, .blendFrame = blendFrame, .loopCount = loopCount},
        GetElementIndex(actionName));
}

void MBActionBase::SetMixedAction(const ActionStart& start) {
    StopMixedAction(start.prevActionName);
    ActionUpdateInfo* info = ActionUpdateInfo::Create();
    // isLoaded is asked after the start, whose listeners may have unloaded the file.
    if (!StartTrack(*info, start, m_mixedFps) || !isLoaded()) return GiveBack(info);
    if (ActionUpdateInfo* replaced = std::exchange(m_dicUpdateMixedActionInfo[info->actionName], info)) {
        info->unUseNextAction = UnUseNextActionOfRepeated(info->unUseNextAction, replaced->unUseNextAction);
        // The new run leaves the ranges that are open, for it may be stopped before it comes to them again.
        info->outRangeFlag.swap(replaced->outRangeFlag);
        // No exit fires for the old run, as its open ranges live on in the new one.
        GiveBack(replaced);
    }
}

void MBActionBase::SetMixedActionQueue(const ActionStart& start) {
    ActionQueueInfo*& queued = m_dicMixedActionQueue[start.actionName];
    // Worked out before Set overwrites the queued flag.
    const bool unUseNextAction =
        queued ? UnUseNextActionOfRepeated(start.unUseNextAction, queued->unUseNextAction) : start.unUseNextAction;
    if (!queued) queued = ActionQueueInfo::Create();
    queued->Set(start, GetElementIndex(start.actionName));
    queued->unUseNextAction = unUseNextAction;
}

void MBActionBase::CloneMixedAction(MBActionBase& actionBase) const {
    for (const auto& [name, playing] : m_dicUpdateMixedActionInfo)
        actionBase.SetMixedActionQueue({.actionName = playing->actionName, .blendFrame = 3.0f});
}

// Not checked here: ActionEnd ignores an unfit range, and the next start of the track puts both
// frames back to -1.
void MBActionBase::SetForceLoopMainAction(int startFrame, int endFrame) {
    m_updateMainActionInfo.forceLoopStartFrame = startFrame;
    m_updateMainActionInfo.forceLoopEndFrame = endFrame;
}

void MBActionBase::SetActionFrame(float frame, Signals signals) {
    const std::shared_ptr<ActionElement> element = GetCurrentActionElement();
    if (!element) return;
    ActionUpdateInfo& info = m_updateMainActionInfo;
    // actionTime stays, so with a rate above 0 the next UpdateAction takes the frame from the
    // clock again.
    info.prevFrame = std::exchange(info.curFrame, frame);
    if (element->linkAniName && aniBase())
        aniBase()->SetAniFrame(*element->linkAniName, frame / ActionFramesPerSecond, MBAniBase::Sample::Now);
    if (signals == Signals::Fire) ProcessSignal(*element, frame, ActionFramesPerSecond, info);
}

// Stopping

void MBActionBase::StopAction(Objects objects) {
    const int previous = m_updateMainActionInfo.actionIndex;
    // Before Clear, which drops the flags that say which ranges are open.
    FlushOutRangeSignal(m_updateMainActionInfo);
    m_updateMainActionInfo.Clear();
    if (aniBase()) aniBase()->StopAnimation();
    const ObjectsEnding ending(*this, objects);
    m_onChangeActionDelegate.Call(false, -1, previous);
    // Comes after the listeners, so what they have queued for the main track is dropped as well.
    m_mainActionQueue.Clear();
}

void MBActionBase::StopMixedAction(const std::string& actionName, Objects objects) {
    const int index = GetElementIndex(actionName);
    // A playing track goes first; if the same name is also queued, that start stays in the queue.
    if (ActionUpdateInfo* playing = TakeOut(m_dicUpdateMixedActionInfo, actionName)) {
        StopMixedTrack(*playing);
        const ObjectsEnding ending(*this, objects);
        m_onChangeActionDelegate.Call(true, -1, index);
    } else if (ActionQueueInfo* queued = TakeOut(m_dicMixedActionQueue, actionName)) {
        GiveBack(queued);
    }
}

/// The track is out of the map already, so no listener can stop it a second time.
void MBActionBase::StopMixedTrack(ActionUpdateInfo& info) {
    FlushOutRangeSignal(info);
    const std::shared_ptr<ActionElement> element = GetElement(info.actionIndex);
    if (element && !engine::IsNoneOrEmpty(element->linkAniName) && aniBase())
        aniBase()->StopAnimation(*element->linkAniName);
    GiveBack(&info);
}

void MBActionBase::StopAllMixedAction(Listeners listeners, Objects objects, ConditionActions conditionActions) {
    const ObjectsEnding ending(*this, objects);
    const bool restarts = conditionActions == ConditionActions::RestartPlaying;
    // Queued condition actions survive unless playing ones are to restart; then the whole queue
    // goes, and the loop below queues the playing condition actions anew.
    for (auto queued = m_dicMixedActionQueue.begin(); queued != m_dicMixedActionQueue.end();) {
        if (!restarts && queued->second->isConditionAction) {
            ++queued;
            continue;
        }
        GiveBack(queued->second);
        queued = m_dicMixedActionQueue.erase(queued);
    }
    // The count is taken before, so that tracks which listeners start meanwhile can't keep this
    // going for ever.
    for (size_t left = m_dicUpdateMixedActionInfo.size(); left > 0 && !m_dicUpdateMixedActionInfo.empty(); --left) {
        ActionUpdateInfo& playing = *m_dicUpdateMixedActionInfo.front().second;
        m_dicUpdateMixedActionInfo.erase(m_dicUpdateMixedActionInfo.begin());
        if (restarts && playing.isConditionAction) SetMixedActionQueue(playing.Again());
        StopMixedTrack(playing);
    }
    if (listeners == Listeners::Told) m_onChangeActionDelegate.Call(true, -1, -1);
}

void MBActionBase::FlushOutRangeCurrentAction() {
    FlushOutRangeSignal(m_updateMainActionInfo);
    StopAllMixedAction(Listeners::Silent, Objects::DestroyImmediate, ConditionActions::KeepQueued);
}

// Updating

void MBActionBase::ForceUpdate() {
    // Unlike OnFrame this doesn't raise m_isStartingQueue, so a start at frame 0 gets prevFrame
    // -1.
    UpdateQueue();
    UpdateAction(m_updateMainActionInfo, m_fps);
    UpdateMixedActions();
}

void MBActionBase::CutToAction() {
    UpdateQueue();
    if (aniBase()) aniBase()->EndBlend();
}

void MBActionBase::UpdateQueue() {
    if (!m_mainActionQueue.actionName.empty()) {
        const ActionStart start = m_mainActionQueue;
        const std::shared_ptr<ActionElement> playing = GetElement(m_updateMainActionInfo.actionIndex);
        const float blendOfPrevious = playing ? static_cast<float>(playing->blendFrame) : 0.0f;
        SetAction(start.actionName, start.startFrame, start.blendFrame < 0.0f ? blendOfPrevious : start.blendFrame,
                  start.loopCount);
        // Another name means that a listener has queued an action during SetAction; it stays for
        // the next update.
        if (m_mainActionQueue.actionName == start.actionName) m_mainActionQueue.Clear();
    }

    // The list is borrowed, since a listener may force an update inside this one.
    ActionNames names = std::move(m_listReserveMixedQueueName);
    names.clear();
    for (const auto& [name, queued] : m_dicMixedActionQueue)
        names.push_back(name);
    for (const std::string& name : names) {
        ActionQueueInfo* queued = TakeOut(m_dicMixedActionQueue, name);
        if (!queued) continue;
        SetMixedAction(*queued);
        GiveBack(queued);
    }
    m_listReserveMixedQueueName = std::move(names);
}

void MBActionBase::UpdateMixedActions() {
    // Holds pointers with run numbers, for signals may change the map while the tracks are
    // updated.
    auto tracks = std::move(m_listUpdateMixedQueue);
    tracks.clear();
    for (const auto& [name, playing] : m_dicUpdateMixedActionInfo)
        tracks.emplace_back(playing, playing->run);

    const bool wasMixed = std::exchange(m_isMixedProcessSignal, true);
    for (const auto& [info, run] : tracks) {
        if (info->run != run) continue; // stopped meanwhile, and maybe another player's by now
        const std::string name = info->actionName;
        UpdateAction(*info, m_mixedFps);

        const auto entry = m_dicUpdateMixedActionInfo.find(name);
        if (entry == m_dicUpdateMixedActionInfo.end() || entry->second != info || info->actionName == name) continue;
        // The track has moved on to its next action, and takes the place of one that plays that already.
        m_dicUpdateMixedActionInfo.erase(entry);
        if (ActionUpdateInfo* replaced = std::exchange(m_dicUpdateMixedActionInfo[info->actionName], info)) {
            // Unlike in SetMixedAction the flags stay with their own run, so the open ranges of
            // the replaced one get their exit.
            FlushOutRangeSignal(*replaced);
            GiveBack(replaced);
        }
    }
    m_isMixedProcessSignal = wasMixed;
    m_listUpdateMixedQueue = std::move(tracks);
}

void MBActionBase::NoteUpdating(const ActionUpdateInfo& info) {
    m_currentUpdateActionName = info.actionName;
    m_currentUpdateActionIndex = info.actionIndex;
}

void MBActionBase::UpdateAction(ActionUpdateInfo& info, float offsetFps) {
    if (!isLoaded() || !info.IsPlaying()) return;
    NoteUpdating(info);
    std::shared_ptr<ActionElement> element = GetElement(info.actionIndex);
    // Written so that NaN is refused too. A rate of 0 holds the track at its frame.
    if (!(offsetFps > 0.0f) || !element) return;

    info.prevActionTime = GetTime();
    // Frame 0 at 9.5, now 10.5 and 30 fps give frame 30.
    m_currentUpdateActionTime = static_cast<float>((info.prevActionTime - info.actionTime) * offsetFps);
    const bool clockWentBack = m_currentUpdateActionTime < 0.0f;
    // A clock before frame 0 counts as past the end: an action of 60 frames goes to 61, and so
    // ends or moves on below.
    info.curFrame = clockWentBack ? static_cast<float>(element->length) + 1.0f : m_currentUpdateActionTime;

    if (info.curFrame >= ActionEnd(info, *element).frame) {
        if (!PassEnd(info, *element, offsetFps)) return;
        element = GetElement(info.actionIndex);
        if (!element) return;
    }

    const uint32_t run = info.run;
    ProcessSignal(*element, info.curFrame, offsetFps, info);
    // A listener has stopped or restarted the track, so prevFrame is no longer this step's to
    // write.
    if (info.run != run) return;
    // A frame that stands still, say 12, moves the start of the next test to 12.001. While stage
    // time stands, a changed frame leaves prevFrame alone, and the next test starts from the same
    // place again.
    if (info.curFrame == info.prevFrame)
        info.prevFrame = info.curFrame + 0.001f;
    else if (IsStageTimeRunning())
        info.prevFrame = info.curFrame;
}

/// Fires what is left of the action, and begins what follows it. False if nothing does, or a listener has decided.
bool MBActionBase::PassEnd(ActionUpdateInfo& info, const ActionElement& element, float offsetFps) {
    const ActionEnd end(info, element);
    // A forced loop is tested up to its end alone, as the frames beyond don't belong to it.
    const float frame = end.isForced ? end.frame : info.curFrame;
    const uint32_t run = info.run;
    ProcessSignal(element, frame, offsetFps, info);
    if (info.run != run) return false;

    ActionStart next = info.Again();
    next.prevActionName = info.actionName;
    // At frame 61.5 of 60 with a return to 10, the overshoot of 1.5 gives 11.5.
    next.startFrame = end.Entry(frame - end.frame);
    if (end.loops) {
        if (next.loopCount > 0) --next.loopCount;
    } else if (info.unUseNextAction || !element.nextActionName || !GetElement(*element.nextActionName)) {
        // Gives a mixed info back to the pool, so it isn't touched after this.
        EndTrack(info);
        return false;
    } else {
        next.actionName = *element.nextActionName;
        next.blendFrame = static_cast<float>(element.blendFrame);
        // A return to the same action fires no exit here, so effects of ranges still open go on
        // through the loop.
        if (!end.returnsIntoItself) FlushOutRangeSignal(info);
    }
    // Set raises run by one; another number means that a listener has acted, and its choice
    // stands.
    if (info.run != run || !StartTrack(info, next, offsetFps) || info.run != run + 1) return false;

    NoteUpdating(info);
    // Tests from a frame before the loop start: with start 10 and entry 11.5, the test begins at
    // 9, so signals at 10 aren't skipped.
    info.prevFrame = end.loopStart - 1.0f;
    return true;
}

void MBActionBase::EndTrack(ActionUpdateInfo& info) {
    // Passes a copy, for the name is wiped while the call still holds a reference to it.
    if (!IsMain(info)) return StopMixedAction(std::string(info.actionName));
    const uint32_t run = info.run;
    FlushOutRangeSignal(info);
    // The end of the main track isn't told to m_onChangeActionDelegate, and a start made by an
    // exit listener is kept.
    if (info.run == run) info.Clear();
}

// Questions

const std::string& MBActionBase::GetCurrentAction() const {
    // A queued action counts as current before it has started.
    return m_mainActionQueue.actionName.empty() ? m_updateMainActionInfo.actionName : m_mainActionQueue.actionName;
}

int MBActionBase::GetCurrentActionIndex() const {
    return m_mainActionQueue.actionName.empty() ? m_updateMainActionInfo.actionIndex : m_mainActionQueue.actionIndex;
}

bool MBActionBase::ExistMixedAction(std::string_view actionName) const {
    return m_dicMixedActionQueue.contains(actionName) || m_dicUpdateMixedActionInfo.contains(actionName);
}

bool MBActionBase::IsInsideSignalRange(const ActionUpdateInfo& info, std::string_view signalName) const {
    const ActionElement::Signals* signals = GetSignals(info.actionIndex, signalName);
    return signals && std::ranges::any_of(*signals, [&](const std::shared_ptr<ActionSignal>& signal) {
               // The end is outside: a range of 10 to 20 holds at 10 and not at 20.
               return signal->startFrame <= info.curFrame && info.curFrame < signal->endFrame;
           });
}

bool MBActionBase::IsInsideSignalRange(std::string_view signalName) const {
    return IsInsideSignalRange(m_updateMainActionInfo, signalName);
}

bool MBActionBase::IsInsideMixedSignalRange(std::string_view signalName) const {
    return std::ranges::any_of(m_dicUpdateMixedActionInfo,
                               [&](const auto& entry) { return IsInsideSignalRange(*entry.second, signalName); });
}

// Time

double MBActionBase::GetTime() const {
    return m_useUnscaledTime ? engine::Clock::UnscaledNow() : engine::Clock::Now();
}

void MBActionBase::SetUseUnscaledTime(bool useUnscaledTime) {
    m_useUnscaledTime = useUnscaledTime;
    if (aniBase()) aniBase()->useUnscaledTime = useUnscaledTime;
}

void MBActionBase::KeepFrame(ActionUpdateInfo& info, float changeFps) const {
    // Moves frame 0 so that the frame stays: frame 30 last set at time 10 gives 9.5 at 60 fps, and
    // (10 - 9.5) * 60 is 30 again.
    info.actionTime =
        changeFps > 0.0f ? info.prevActionTime - static_cast<double>(info.curFrame) / changeFps : GetTime();
}

void MBActionBase::SetFPS(float changeFps, Spawned spawned) {
    if (changeFps == m_fps) return;
    KeepFrame(m_updateMainActionInfo, changeFps);
    m_fps = changeFps;
    if (aniBase()) aniBase()->SetFPS(changeFps, 0);
    applyFrameByMaintenanceObject = spawned == Spawned::Follow;
    m_changeFpsFrame = engine::Clock::Frame();
    // Called last, so listeners find the new rate in place; false stands for the main track.
    m_onChangeFrameRateDelegate.Call(false, m_fps);
}

void MBActionBase::SetMixedFPS(float changeFps) {
    if (changeFps == m_mixedFps) return;
    // Without this each playing track would jump to another frame at its next update, since the
    // one rate serves them together.
    for (const auto& [name, playing] : m_dicUpdateMixedActionInfo)
        KeepFrame(*playing, changeFps);
    m_mixedFps = changeFps;
    if (aniBase()) aniBase()->SetFPS(changeFps, 1);
    m_onChangeFrameRateDelegate.Call(true, m_mixedFps);
}

void MBActionBase::InitFPS() {
    SetFPS(ActionFramesPerSecond, Spawned::Follow);
    SetMixedFPS(ActionFramesPerSecond);
}

} // namespace game
