/*
 * Keeps where one playing clip stands: its time, its weight with a fade under way, and whether it
 * has just begun. A step moves the weight first, then the time, then gathers the events passed on
 * the way, and answers whether the clip goes on. The time runs on over all rounds without
 * wrapping; only the pose time and the events fold it into the clip's length.
 */
#include "engine/animation/ClipState.h"
#include "engine/base/StableSort.h"
#include "engine/math/Scalar.h"

namespace engine {

ClipState::ClipState(std::string name, const Ref<AnimationClip>& clip)
    : m_name(std::move(name)), m_clip(clip), m_length(clip->Length()), m_wrap(clip->Wrap()) {}

void ClipState::SetTime(float seconds) {
    // Infinity or NaN would stay in the time through every later step.
    m_time = std::isfinite(seconds) ? seconds : 0.0;
}

float ClipState::NormalizedTime() const {
    return m_length > 0.0f ? static_cast<float>(m_time / m_length) : 0.0f;
}

void ClipState::SetWeight(float weight) {
    m_weight = Clamp01(weight);
    m_fadeSpeed = 0.0f;
}

void ClipState::SetEnabled(bool enabled) {
    // Only a change from off to on makes it fresh; enabling it again doesn't hold up the time.
    m_isFresh = m_isFresh || (enabled && !m_enabled);
    m_enabled = enabled;
}

void ClipState::AddMixing(const Ref<GameObject>& object) {
    m_mixing.push_back(object);
    m_isBound = false;
}

float ClipState::PoseTime() const {
    if (m_length <= 0.0f || !Repeats()) return static_cast<float>(Clamp(m_time, 0.0, double{m_length}));
    // With length 2, time 2.5 is round 1, 0.5 in: a loop shows 0.5, a ping-pong on its way back
    // 1.5.
    const double cycle = std::floor(m_time / m_length);
    const auto within = static_cast<float>(m_time - cycle * m_length);
    const bool isWayBack = m_wrap == WrapMode::PingPong && std::fmod(cycle, 2.0) != 0.0;
    return isWayBack ? m_length - within : within;
}

void ClipState::FadeTo(float weight, float seconds) {
    m_isFadeFresh = true;
    m_fadeTarget = weight;
    m_fadeSpeed = std::abs(weight - m_weight) / seconds;
}

bool ClipState::Advance(float delta, std::vector<ClipEvent>& events) {
    // The flag is used up here in any case, so a new fade starts moving one step later.
    if (const bool isFadeFresh = std::exchange(m_isFadeFresh, false); m_fadeSpeed > 0.0f && !isFadeFresh) {
        const float step = m_fadeSpeed * delta;
        if (std::abs(m_fadeTarget - m_weight) <= step) {
            SetWeight(m_fadeTarget);
            // Faded out: the clip ends without moving on or calling events in this step.
            if (m_weight == 0.0f) return false;
        } else {
            m_weight += m_fadeTarget > m_weight ? step : -step;
        }
    }
    const double from = m_time;
    // A fresh clip stands still for one step, so its first pose is the one it starts from.
    if (!m_isFresh) m_time += double{delta} * m_speed;
    if (m_speed != 0.0f) CollectEvents(from, m_time, events);
    m_isFresh = false;
    if (m_wrap != WrapMode::Once) return true;
    return m_speed == 0.0f || (m_speed > 0.0f ? m_time < m_length : m_time > 0.0);
}

/// What lies where it starts is called, what lies where it stops is left to the next step, unless a round ends there.
void ClipState::CollectEvents(double from, double to, std::vector<ClipEvent>& events) const {
    if (!m_clip || m_clip->Events().empty()) return;
    const bool isForward = m_speed > 0.0f;
    const double low = std::min(from, to), high = std::max(from, to);
    std::vector<std::pair<double, const ClipEvent*>> met;
    const auto meet = [&](const ClipEvent& event, double time, bool isLast) {
        // Forwards from 0.5 to 1, an event at 1 waits for the next step, but is called now if the
        // length is 1, as no step may follow.
        const bool isMet =
            isLast ? (isForward ? low < time && time <= high : low <= time && time < high) || (m_isFresh && low == time)
                   : (isForward ? low <= time && time < high : low < time && time <= high);
        if (isMet) met.emplace_back(isForward ? time : -time, &event);
    };
    if (!Repeats() || m_length <= 0.0f) {
        for (const ClipEvent& event : m_clip->Events())
            meet(event, event.time, isForward ? event.time >= m_length : event.time <= 0.0f);
    } else {
        // After a long stall the last rounds tell enough.
        const double last = std::floor(high / m_length);
        // From 0.5 to 10.5 with length 1, only rounds 9 and 10 are gone through.
        for (double cycle = std::max(std::floor(low / m_length), last - 1.0); cycle <= last; ++cycle) {
            const bool isWayBack = m_wrap == WrapMode::PingPong && std::fmod(cycle, 2.0) != 0.0;
            for (const ClipEvent& event : m_clip->Events()) {
                const float place = isWayBack ? m_length - event.time : event.time;
                const bool isFirst = isForward ? place <= 0.0f : place >= m_length;
                if (isFirst && m_wrap == WrapMode::PingPong && cycle != 0.0) continue; // the turn before had it
                meet(event, cycle * m_length + place, isForward ? place >= m_length : place <= 0.0f);
            }
        }
    }
    // Stable, so events at the same time keep the clip's order.
    StableSort(met, [](const auto& left, const auto& right) { return left.first < right.first; });
    for (const auto& [time, event] : met)
        events.push_back(*event);
}

// The weight stays as it is, 0 after a fade-out.
void ClipState::End() {
    m_enabled = false;
    m_time = 0.0;
    m_fadeSpeed = 0.0f;
}

} // namespace engine
