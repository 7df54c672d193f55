#include "engine/canvas/widgets/TapRun.h"

#include "engine/draw/device/Screen.h"

namespace engine {

namespace {

constexpr double LongestToNext = 0.4; // seconds
/// Whoever still taps on what has come up means it by then. The third of three quick taps comes sooner.
constexpr double SecondsUntilSeen = 1.0;
/// So much may a button grow, as one that pulses.
constexpr float InchesOfGrowth = 0.05f;

Rect Grown(const Rect& place) {
    const float by = InchesOfGrowth * Screen::Density();
    return Rect::FromEdges(place.Left() - by, place.Bottom() - by, place.Right() + by, place.Top() + by);
}

/// Whether what the next tap presses was the frontmost at its place.
bool WasInFront(const Tap& next, const std::vector<Tap::Sight>& sights) {
    for (const Tap::Sight& sight : sights) {
        if (next.pressed == sight.target && Grown(sight.place).Contains(next.place)) return true;
        if (sight.place.Contains(next.place)) return false;
    }
    return false;
}

} // namespace

bool TapTarget::operator==(const TapTarget& other) const {
    // A button that went with its popup isn't the scene behind that.
    const bool isSame = object == other.object && object.WasSet() == other.object.WasSet();
    return meaning == other.meaning && (isSame || !meaning.name.empty());
}

bool Tap::Showed(const Tap& next) const {
    if (next.pressed == pressed) return true;
    const auto isCovered = [&](const Sight& sight) { return sight.place.Contains(next.place); };
    if (next.pressed == TapTarget()) return std::ranges::none_of(around, isCovered);
    return WasInFront(next, around) || WasInFront(next, behindVeil);
}

bool TapRun::IsOver(double time) const {
    return time - m_endTime > LongestToNext;
}

bool TapRun::GoesOnAt(const Vector2& place) const {
    return Distance(place, m_endPlace) <= Tap::FarthestToNext * Screen::Density();
}

bool TapRun::Counts(const Tap& next) {
    if (next.pressed.meaning.takesEachTap || ShowedAlready(next)) return true;
    if (!m_met || !m_met->Showed(next)) m_met = next;
    return next.time - m_met->time >= SecondsUntilSeen;
}

void TapRun::Add(const Tap& tap, double time, const Vector2& place, bool hasPressed) {
    m_endTime = time;
    m_endPlace = place;
    // Who taps on through a veil, as while a server is asked, still means what was there before.
    if (!hasPressed && !ShowedAlready(tap)) return;
    m_last = tap;
    m_met.reset();
}

} // namespace engine
