#include "engine/canvas/widgets/TapRun.h"

namespace engine {

namespace {

/// Whoever still taps on what has come up means it by then. The third of three quick taps comes sooner.
constexpr float SecondsUntilSeen = 1.0f;

} // namespace

bool TapTarget::operator==(const TapTarget& other) const {
    // A button that went with its popup isn't the scene behind that.
    const bool isSame = object == other.object && object.WasSet() == other.object.WasSet();
    return meaning == other.meaning && (isSame || !meaning.name.empty());
}

void TapRun::Add(const Tap& tap) {
    End();
    m_last = tap;
}

bool TapRun::Counts(const TapTarget& pressed, Look look) {
    if (!m_last || m_last->IsFor(pressed) || pressed.meaning.takesEachTap) return true;
    const TapTarget inSight = look(m_last->place);
    if (m_last->IsFor(inSight)) return true; // nothing has come up: the finger went to what lies beside it
    if (m_met != inSight) {
        m_met = inSight;
        m_metFor = 0.0f;
    }
    return m_metFor >= SecondsUntilSeen;
}

} // namespace engine
