/*
 * Keeps keys sorted by time and interpolates between the two around a moment. Each key enters
 * through AddKey, and Evaluate depends on that order for its binary search.
 */
#include "engine/math/Curve.h"

#include "engine/math/Scalar.h"

#include <algorithm>

namespace engine {

Curve::Curve(std::vector<CurveKey> keys, CurveEnd before, CurveEnd after) : m_before(before), m_after(after) {
    m_keys.reserve(keys.size());
    for (const CurveKey& key : keys)
        AddKey(key);
}

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    // Two points at one time have no slope; 0 avoids the division by zero.
    const float slope = startTime == endTime ? 0.0f : (endValue - startValue) / (endTime - startTime);
    return {{startTime, startValue, 0.0f, slope}, {endTime, endValue, slope, 0.0f}};
}

namespace {

std::vector<CurveKey>::const_iterator FirstAfter(const std::vector<CurveKey>& keys, float time) {
    return std::upper_bound(keys.begin(), keys.end(), time,
                            [](float value, const CurveKey& key) { return value < key.time; });
}

} // namespace

void Curve::AddKey(const CurveKey& key) {
    // Goes behind keys of the same time, so equal times keep the order in which they were added.
    m_keys.insert(FirstAfter(m_keys, key.time), key);
}

void Curve::SetEnds(CurveEnd before, CurveEnd after) {
    m_before = before;
    m_after = after;
}

float Curve::Evaluate(float time) const {
    if (m_keys.empty()) return 0.0f;

    const float first = m_keys.front().time;
    const float last = m_keys.back().time;
    const bool loops = (time < first && m_before == CurveEnd::Loop) || (time > last && m_after == CurveEnd::Loop);
    // With keys from 1 to 4, time 5.5 becomes 1 + Repeat(4.5, 3) = 2.5. The last key's own time
    // isn't wrapped and gives its value.
    if (loops && last > first) time = first + Repeat(time - first, last - first);

    const auto right = FirstAfter(m_keys, time);
    if (right == m_keys.begin()) return m_keys.front().value;
    if (right == m_keys.end()) return m_keys.back().value;

    const auto left = right - 1;
    // Never zero: `left` is at or before the time, and `right` strictly after it.
    const float length = right->time - left->time;
    const float t = (time - left->time) / length;
    const float rest = 1.0f - t;
    // Tangents are slopes per unit of time, so they are multiplied by the length of the piece.
    return rest * rest * ((1.0f + 2.0f * t) * left->value + t * length * left->outTangent) +
           t * t * ((3.0f - 2.0f * t) * right->value - rest * length * right->inTangent);
}

} // namespace engine
