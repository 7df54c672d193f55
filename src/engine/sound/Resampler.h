/// Reads a sound between its samples: a windowed sinc over the 16 samples around the place.
#pragma once

#include <array>
#include <cstdint>

namespace engine {

struct StereoSample {
    float left = 0.0f;
    float right = 0.0f;
};

class Resampler {
public:
    /// Samples needed: this many, from `Before` ahead of the place's own.
    static constexpr int Taps = 16;
    static constexpr int Before = Taps / 2 - 1;

    /// The one table that all voices share. The first call builds it.
    static const Resampler& Shared();

    /// `samples` holds `Taps` frames, channels in turn; `fraction` is from 0 to 1 after frame `Before`.
    StereoSample Read(const int16_t* samples, int channels, float fraction) const;

private:
    static constexpr int Phases = 256;

    Resampler();

    std::array<std::array<float, Taps>, Phases + 1> m_weights;
};

} // namespace engine
