#include "engine/canvas/widgets/TapRun.h"

namespace engine {

namespace {

/// Whoever still taps on what has come up means it by then. The third of three quick taps comes sooner.
constexpr float SecondsUntilSeen = 1.2f;

} // namespace

bool TapTarget::operator==(const TapTarget& other) const {
    // A button that went with its popup isn't the scene behind that.
    const bool isSame = object == other.object && object.WasSet() == other.object.WasSet();
    return meaning == other.meaning && (isSame || !meaning.name.empty());
}

void TapRun::Add(const Tap& tap) {
    if (tap.count == 1) End();
    if (!m_meant) {
        m_meant = tap.seen;
        m_meansScene = !tap.pressed.object;
    } else if (tap.isMeant && tap.pressed.object) {
        m_meant = tap.pressed;
    }
    if (!m_watched) m_inSightFor = 0.0f;
    m_watched = tap.place;
}

void TapRun::FramePassed(float seconds, bool isTouched, Look look) {
    m_restedFor = isTouched ? 0.0f : m_restedFor + seconds;
    if (!m_watched) return;
    if (m_restedFor > SecondsUntilSeen) return End(); // nobody taps on any more
    const std::optional<TapTarget> target = look(*m_watched);
    if (!target) return;
    m_inSightFor = *target == m_inSight ? m_inSightFor + seconds : 0.0f;
    m_inSight = *target;
    if (m_inSightFor < SecondsUntilSeen) return;
    // A button that is away for a while, as while the canvas is closed to touches, is still meant when it comes back.
    m_meansScene = !target->object;
    if (target->object) m_meant = target;
    m_watched.reset();
}

bool TapRun::Counts(const TapTarget& pressed) const {
    const bool isMeantScene = m_meansScene && pressed == TapTarget();
    return pressed.meaning.takesEachTap || !m_meant || *m_meant == pressed || isMeantScene;
}

} // namespace engine
