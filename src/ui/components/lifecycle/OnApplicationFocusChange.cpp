/*
 * Merges focus and pause reports into one state, so leaving the client fires the events once even
 * if both arrive.
 */
#include "ui/components/lifecycle/OnApplicationFocusChange.h"

namespace game {

CLASS_TABLE(OnApplicationFocusChange, FIELD(onSetFalse), FIELD(onSetTrue), FIELD(onChange))

bool OnApplicationFocusChange::SetApplicationFocus(bool focus) {
    // Stored before the events, so listeners already read the new state.
    if (std::exchange(m_lastApplicationFocus, focus) == focus) return false;
    onChange.Call(focus);
    (focus ? onSetTrue : onSetFalse).Call();
    return true;
}

} // namespace game
