/// A value over time: keys joined by cubic Hermite pieces. Between keys it may overshoot their values.
#pragma once

#include <initializer_list>
#include <vector>

namespace engine {

/// Given as time and value alone, the tangents are flat.
struct CurveKey {
    float time = 0.0f;
    float value = 0.0f;
    float inTangent = 0.0f;
    float outTangent = 0.0f;

    constexpr bool operator==(const CurveKey&) const = default;
};

/// What a curve gives before its first and after its last key.
enum class CurveEnd { Hold, Loop };

class Curve {
public:
    Curve() = default;
    Curve(std::initializer_list<CurveKey> keys) : Curve(std::vector<CurveKey>(keys)) {}
    explicit Curve(std::vector<CurveKey> keys, CurveEnd before = CurveEnd::Hold, CurveEnd after = CurveEnd::Hold);

    /// The straight line between two points.
    static Curve Linear(float startTime, float startValue, float endTime, float endValue);

    /// Keys may come in any order. Of two at one time the later added holds from there on.
    void AddKey(const CurveKey& key);

    /// 0 when there are no keys.
    float Evaluate(float time) const;

    const std::vector<CurveKey>& Keys() const { return m_keys; }
    CurveEnd Before() const { return m_before; }
    CurveEnd After() const { return m_after; }
    void SetEnds(CurveEnd before, CurveEnd after);

    bool operator==(const Curve&) const = default;

private:
    std::vector<CurveKey> m_keys;
    CurveEnd m_before = CurveEnd::Hold;
    CurveEnd m_after = CurveEnd::Hold;
};

} // namespace engine
