/*
 * Works out values between 16-bit samples as weighted sums of 16 neighbouring frames. The
 * constructor fills one row of weights for each of 257 places between two frames, and `Read`
 * blends the two rows nearest to the wanted place. The table doesn't change after that, so threads
 * can read it together.
 */
#include "engine/sound/Resampler.h"

#include <cmath>
#include <numbers>

namespace engine {

namespace {

// Divided into the weights, so that `Read` turns 16-bit samples into floats from -1 to 1 without a
// further step.
constexpr float FullScale = 32768.0f;

double Sinc(double x) {
    return std::abs(x) < 1e-9 ? 1.0 : std::sin(std::numbers::pi * x) / (std::numbers::pi * x);
}

/// Blackman's, from -1 to 1.
double Window(double x) {
    // The cosines would rise again outside this range.
    if (std::abs(x) >= 1.0) return 0.0;
    return 0.42 + 0.5 * std::cos(std::numbers::pi * x) + 0.08 * std::cos(2.0 * std::numbers::pi * x);
}

} // namespace

const Resampler& Resampler::Shared() {
    static const Resampler resampler;
    return resampler;
}

Resampler::Resampler() {
    for (int phase = 0; phase <= Phases; ++phase) {
        auto& weights = m_weights[static_cast<size_t>(phase)];
        double sum = 0.0;
        for (int tap = 0; tap < Taps; ++tap) {
            const double distance = tap - Before - static_cast<double>(phase) / Phases;
            const double weight = Sinc(distance) * Window(distance / (Taps / 2));
            weights[static_cast<size_t>(tap)] = static_cast<float>(weight);
            sum += weight;
        }
        // Makes each row sum to the same value, so that a constant signal keeps its level at every
        // phase.
        for (float& weight : weights)
            weight = static_cast<float>(weight / (sum * FullScale));
    }
}

StereoSample Resampler::Read(const int16_t* samples, int channels, float fraction) const {
    const float place = fraction * Phases;
    const int phase = static_cast<int>(place);
    const float blend = place - static_cast<float>(phase);
    const auto& near = m_weights[static_cast<size_t>(phase)];
    // A fraction just below 1 can round to 1 as a float. That gives the last row, 256, with a
    // blend of 0, and the row after it must not be touched.
    const auto& far = m_weights[static_cast<size_t>(phase + (blend > 0.0f ? 1 : 0))];
    StereoSample result;
    if (channels == 1) {
        for (int tap = 0; tap < Taps; ++tap)
            result.left += samples[tap] * (near[tap] + blend * (far[tap] - near[tap]));
        result.right = result.left;
        return result;
    }
    for (int tap = 0; tap < Taps; ++tap) {
        const float weight = near[tap] + blend * (far[tap] - near[tap]);
        result.left += samples[2 * tap] * weight;
        result.right += samples[2 * tap + 1] * weight;
    }
    return result;
}

} // namespace engine
