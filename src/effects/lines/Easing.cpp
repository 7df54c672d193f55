/*
 * Works out an easing from the number of its type. Only the soft start of each family is stored,
 * and the other two forms are derived from it, so the order of EaseType must match SoftStarts,
 * with three types to a family.
 */
#include "effects/lines/Easing.h"

#include "engine/math/Scalar.h"

namespace game {

ENUM_TABLE(EaseType, MEMBER(Linear), MEMBER(InQuad), MEMBER(OutQuad), MEMBER(InOutQuad), MEMBER(InCubic),
           MEMBER(OutCubic), MEMBER(InOutCubic), MEMBER(InQuart), MEMBER(OutQuart), MEMBER(InOutQuart), MEMBER(InQuint),
           MEMBER(OutQuint), MEMBER(InOutQuint), MEMBER(InSine), MEMBER(OutSine), MEMBER(InOutSine), MEMBER(InExpo),
           MEMBER(OutExpo), MEMBER(InOutExpo), MEMBER(InCirc), MEMBER(OutCirc), MEMBER(InOutCirc))

namespace {

/// The first of each three types; the other two are made by mirroring it.
constexpr float (*SoftStarts[])(float) = {
    [](float share) { return share * share; },
    [](float share) { return std::pow(share, 3.0f); },
    [](float share) { return std::pow(share, 4.0f); },
    [](float share) { return std::pow(share, 5.0f); },
    [](float share) { return 1.0f - std::cos(share * engine::Pi / 2.0f); },
    [](float share) { return share > 0.0f ? std::exp2(10.0f * (share - 1.0f)) : 0.0f; },
    [](float share) { return 1.0f - std::sqrt(1.0f - share * share); },
};

} // namespace

float Ease(EaseType type, float share) {
    share = engine::Clamp01(share);
    if (type < EaseType::InQuad || type > EaseType::InOutCirc) return share;
    // OutCubic is 5: 4 divided by 3 gives family 1, the cubic one, and form 1, the soft end.
    const auto [family, form] = std::div(static_cast<int>(type) - 1, 3);
    const auto softStart = SoftStarts[family];
    if (form == 0) return softStart(share);
    if (form == 1) return 1.0f - softStart(1.0f - share);
    // Each half is a soft start at half size, the second one mirrored: InOutQuad gives 0.125 at
    // 0.25 and 0.875 at 0.75.
    return share < 0.5f ? softStart(2.0f * share) / 2.0f : 1.0f - softStart(2.0f - 2.0f * share) / 2.0f;
}

} // namespace game
