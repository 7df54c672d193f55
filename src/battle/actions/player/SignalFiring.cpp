/*
 * Tells listeners which signals of an action begin, go on or are left as its frames advance.
 * ProcessSignal tests the signals between the previous and the current frame, FireSignal reports
 * to the shared listeners and then to the player's own, and FlushOutRangeSignal closes what is
 * still open. They share the track's outRangeFlag, which is set after a signal fires and cleared
 * before its leaving is told. Listeners may start another action meanwhile, so the loops compare
 * info.run with the value they began with.
 */
#include "battle/actions/player/MBActionBase.h"
#include "engine/objects/Clock.h"

namespace game {

namespace {

/// Tells a signal whom it is tested for. A listener may have another player test the same signal meanwhile.
class SignalTurn {
public:
    SignalTurn(ActionSignal& signal, ActionBase& player, std::string_view actionName)
        : m_signal(signal),
          m_playerBefore(std::exchange(signal.currentActionBase, &player)),
          m_nameBefore(signal.takenActionName) {
        signal.takenActionName = actionName;
    }
    SignalTurn(const SignalTurn&) = delete;
    // Runs on `continue` and `return` too, so nested turns unwind to the player and name that each
    // found.
    ~SignalTurn() {
        m_signal.currentActionBase = m_playerBefore;
        m_signal.takenActionName = m_nameBefore;
    }

private:
    ActionSignal& m_signal;
    ActionBase* m_playerBefore;
    std::string m_nameBefore;
};

/// The others are left at the action's end, where the flush tells of them.
bool IsLeftDuringPlay(const ActionSignal& signal, const ActionElement& element, float frame) {
    // With a length of 30, a signal from 5 to 10 is left during play, while one from 0 to 30 waits
    // for the flush.
    const bool spansAction = signal.startFrame == 0 && signal.endFrame == element.length;
    return signal.checkOutRange && frame < static_cast<float>(element.length) && !spansAction;
}

} // namespace

void MBActionBase::ProcessSignal(const ActionElement& element, float frame, float updateFps, ActionUpdateInfo& info) {
    // FireSignal divides by updateFps, so a rate near zero must not get through.
    if (updateFps <= 0.001f || (!m_useUnscaledTime && engine::Approximately(engine::Clock::TimeScale(), 0.0f))) return;
    const float prevFrame = info.prevFrame;
    const uint32_t run = info.run;
    const bool isOnTrack =
        GetElement(info.actionIndex).get() == &element && info.HasFlagsFor(element.listSignal.size());
    // Once a listener has started another action, the track's flags are that one's.
    const auto ownsFlags = [&] { return isOnTrack && info.run == run; };

    for (size_t place = 0; place < element.listSignal.size() && isLoaded(); ++place) {
        // The copy keeps the signal alive should a listener unload the file.
        const std::shared_ptr<ActionSignal> signal = element.listSignal[place];
        if (signal->checkOutRange && info.run != run) continue; // nobody would undo it

        bool isFirst = false;
        bool isInside = false;
        const SignalTurn turn(*signal, *this, element.name);
        if (signal->CheckSignal(prevFrame, frame, isFirst, isInside)) {
            // A muted signal sets no flag, so its leaving is not told either.
            if (!FireSignal(*signal, frame, updateFps, isFirst)) continue;
            if (ownsFlags()) info.outRangeFlag[place] = true;
        } else if (!isInside && ownsFlags() && info.outRangeFlag[place] && IsLeftDuringPlay(*signal, element, frame)) {
            info.outRangeFlag[place] = false;
            m_onOutRangeSignalDelegate.Call(*signal, signal->signalListArrayIndex);
        }
        // The waiting main action takes over; the remaining signals are not tested.
        if (IsMain(info) && !m_mainActionQueue.actionName.empty()) return;
    }
}

/// False if a shared listener has muted it.
bool MBActionBase::FireSignal(ActionSignal& signal, float frame, float updateFps, bool firstEnterSignal) {
    // At time 10, frame 12 and 30 fps, a signal from 6 to 36 began at 9.8 and ends at 10.8.
    const double startTime = GetTime() - (frame - signal.startFrame) / updateFps;
    const double endTime = GetTime() + (signal.endFrame - frame) / updateFps;
    m_onSharedSignalDelegate.Call(signal, startTime, endTime, signal.signalListArrayIndex, firstEnterSignal);
    if (signal.IsIgnore(this)) {
        signal.ResetIgnore(this);
        return false;
    }
    m_onSignalDelegate.Call(signal, startTime, endTime, signal.signalListArrayIndex, firstEnterSignal);
    return true;
}

void MBActionBase::FlushOutRangeSignal(ActionUpdateInfo& info) {
    const std::shared_ptr<ActionElement> element = GetElement(info.actionIndex);
    const uint32_t run = info.run;
    for (size_t place = 0; element && place < element->listSignal.size() && info.run == run; ++place) {
        const std::shared_ptr<ActionSignal> signal = element->listSignal[place];
        if (!signal->checkOutRange || !info.HasFlagsFor(place + 1) || !info.outRangeFlag[place]) continue;
        // Cleared first, so that a flush from within the listener does not tell it twice.
        info.outRangeFlag[place] = false;
        m_onOutRangeSignalDelegate.Call(*signal, signal->signalListArrayIndex);
    }
}

} // namespace game
