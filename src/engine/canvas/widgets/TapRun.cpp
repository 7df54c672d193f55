#include "engine/canvas/widgets/TapRun.h"

#include "engine/draw/device/Screen.h"

namespace engine {

namespace {

constexpr double LongestToNext = 0.4; // seconds
/// Whoever still taps on what has come up means it by then. The third of three quick taps comes sooner.
constexpr double SecondsUntilSeen = 1.0;

} // namespace

bool TapTarget::operator==(const TapTarget& other) const {
    // A button that went with its popup isn't the scene behind that.
    const bool isSame = object == other.object && object.WasSet() == other.object.WasSet();
    return meaning == other.meaning && (isSame || !meaning.name.empty());
}

bool Tap::Showed(const Tap& next) const {
    const auto isNext = [&next](const TapTarget& target) { return target == next.pressed; };
    const auto wasInFront = [&](bool withClosed) {
        const auto front = std::ranges::find_if(around, [&](const Sight& sight) {
            return (withClosed || !sight.isClosed) && sight.place.Contains(next.place);
        });
        return isNext(front == around.end() ? TapTarget() : front->target);
    };
    if (isNext(pressed) || wasInFront(false)) return true;
    // Who has pressed nothing may have meant what was closed.
    if (pressed == TapTarget() && wasInFront(true)) return true;
    // Who has missed what moves may follow it. Behind a press, something else may have moved up.
    return !isOnButton &&
           std::ranges::any_of(around, [&](const Sight& sight) { return !sight.isClosed && isNext(sight.target); });
}

bool TapRun::IsOver(double time) const {
    return time - m_endTime > LongestToNext;
}

bool TapRun::GoesOnAt(const Vector2& place) const {
    return Distance(place, m_endPlace) <= Tap::FarthestToNext * Screen::Density();
}

bool TapRun::Counts(const Tap& next) const {
    if (next.pressed.meaning.takesEachTap || ShowedAlready(next)) return true;
    const auto seen = LastSeen(next.time);
    return seen != m_since.end() && seen->Showed(next);
}

void TapRun::Add(const Tap& tap, double time, const Vector2& place, bool isStray, const std::optional<Tap>& met) {
    m_endTime = time;
    m_endPlace = place;
    // Who taps on through a veil, as while a server is asked, still means what was there before. So does who taps on at
    // a button that is switched off by now, as while its view goes.
    const bool isOff = !tap.isOnButton && m_last && m_last->isOnButton && m_last->pressed == tap.pressed;
    if (isOff || ((isStray || !tap.isOnButton) && !ShowedAlready(tap))) {
        m_since.push_back(tap);
    } else {
        m_last = tap;
        m_since.clear();
    }
    if (met) m_since.push_back(*met);
    if (const auto seen = LastSeen(time); seen != m_since.end()) m_since.erase(m_since.begin(), seen);
}

std::vector<Tap>::const_iterator TapRun::LastSeen(double time) const {
    const auto isSeen = [time](const Tap& tap) { return time - tap.time >= SecondsUntilSeen; };
    const auto found = std::find_if(m_since.rbegin(), m_since.rend(), isSeen);
    return found == m_since.rend() ? m_since.end() : std::prev(found.base());
}

} // namespace engine
