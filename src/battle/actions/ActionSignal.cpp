/*
 * Decides whether a signal fires between two frames, and keeps the mutes of each holder in a table
 * made on demand.
 */
#include "battle/actions/ActionSignal.h"

#include "battle/actions/ActionBase.h"

namespace game {

int ActionSignal::CompareTo(const ActionSignal& other) const {
    const auto comparison = std::tie(startFrame, order) <=> std::tie(other.startFrame, other.order);
    return (comparison > 0) - (comparison < 0);
}

bool ActionSignal::CheckSignal(float prevFrame, float curFrame, bool& checkFirstCall,
                               bool& insideRangeButFixedCheck) const {
    checkFirstCall = insideRangeButFixedCheck = false;
    if (IsIgnore(currentActionBase)) return false;

    const float start = startFrame;
    const float end = endFrame;
    if (start <= curFrame && curFrame < end) {
        // First when entered from before the start, or when time stood still or ran back. For 10
        // to 20, going from 8 to 12 or from 14 to 12 is first; 12 to 14 is not.
        checkFirstCall = prevFrame >= curFrame || prevFrame < start;
        if (!fixedFrameCheck) return true;
        insideRangeButFixedCheck = true;
        // From 12.3 to 12.8 nothing fires; to 13.1 it does. Frame 0 is let through, as a start
        // from 0 to 0 changes no whole frame.
        return curFrame == 0.0f || std::trunc(prevFrame) != std::trunc(curFrame);
    }
    // A step from 8 to 25 jumps over 10 to 20 and still fires once.
    checkFirstCall = curFrame >= end && prevFrame < start;
    return checkFirstCall;
}

bool ActionSignal::IsIgnore(const ActionBase* holder) const {
    if (!holder || !m_dicIgnore) return false;
    const auto found = m_dicIgnore->find(holder->InstanceId());
    return found != m_dicIgnore->end() && found->second;
}

void ActionSignal::IsIgnore(const ActionBase* holder, bool ignore) {
    if (holder) EditMutes()[holder->InstanceId()] = ignore;
}

void ActionSignal::ResetIgnore(const ActionBase* holder) {
    if (holder && m_dicIgnore) m_dicIgnore->erase(holder->InstanceId());
}

ActionSignal ActionSignal::Clone() const {
    // Makes the table before copying; otherwise the copy and the original would each make their
    // own later and share no mutes.
    EditMutes();
    return *this;
}

ActionSignal::Mutes& ActionSignal::EditMutes() const {
    if (!m_dicIgnore) m_dicIgnore = std::make_shared<Mutes>();
    return *m_dicIgnore;
}

void ActionSignal::RaiseOtherKind(const ISignalStructure& record, const engine::ClassTable& expected) const {
    throw engine::Error("the signal " + signalName + " carries a " + record.Kind().name + ", not a " + expected.name);
}

} // namespace game
