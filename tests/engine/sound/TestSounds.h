/// Sounds made while a test runs, and what to hold the mixed output against.
#pragma once

#include "engine/base/Files.h"
#include "engine/sound/SoundData.h"

#include <cmath>
#include <cstdio>
#include <functional>
#include <gtest/gtest.h>
#include <numbers>
#include <sndfile.h>
#include <string>
#include <unistd.h>
#include <vector>

namespace engine::test {

inline constexpr int Wav = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
inline constexpr int Ogg = SF_FORMAT_OGG | SF_FORMAT_VORBIS;

/// The bytes of a sound file whose samples come from `wave`, called with the frame's number.
inline std::string MakeFile(int format, int sampleRate, int channels, int frames,
                            const std::function<double(int)>& wave) {
    const std::string path = testing::TempDir() + "sound-" + std::to_string(getpid());
    SF_INFO info = {};
    info.samplerate = sampleRate;
    info.channels = channels;
    info.format = format;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    EXPECT_NE(file, nullptr);
    std::vector<float> samples(static_cast<size_t>(frames) * channels);
    float* next = samples.data();
    for (int frame = 0; frame < frames; ++frame)
        next = std::fill_n(next, channels, static_cast<float>(wave(frame)));
    // In parts: the Vorbis encoder takes a long piece onto the stack.
    for (int done = 0; done < frames; done += 4096) {
        sf_writef_float(file, samples.data() + static_cast<ptrdiff_t>(done) * channels, std::min(4096, frames - done));
    }
    sf_close(file);
    std::string bytes = *Files::Read(path);
    std::remove(path.c_str());
    return bytes;
}

/// A sine of half the full volume.
inline double Sine(double frequency, double seconds) {
    return 0.5 * std::sin(2.0 * std::numbers::pi * frequency * seconds);
}

inline std::shared_ptr<const SoundData> MakeSine(double frequency, int frames, int sampleRate = 48000,
                                                 int format = Wav) {
    return SoundData::Read("sine", MakeFile(format, sampleRate, 1, frames, [&](int frame) {
                               return Sine(frequency, static_cast<double>(frame) / sampleRate);
                           }));
}

inline std::shared_ptr<const SoundData> MakeConstant(double value, int frames, int channels = 1) {
    return SoundData::Read("constant", MakeFile(Wav, 48000, channels, frames, [&](int) { return value; }));
}

/// The largest distance between the left channel and `wave`, called with the number of the frame since the first.
inline double LargestError(const std::vector<float>& output, const std::function<double(int)>& wave) {
    double largest = 0.0;
    for (size_t i = 0; i < output.size(); i += 2) {
        largest = std::max(largest, std::abs(output[i] - wave(static_cast<int>(i / 2))));
    }
    return largest;
}

/// The largest step from one sample of the left channel to the next: what is heard as a click.
inline double LargestStep(const std::vector<float>& output) {
    double largest = 0.0;
    for (size_t i = 2; i < output.size(); i += 2) {
        largest = std::max(largest, static_cast<double>(std::abs(output[i] - output[i - 2])));
    }
    return largest;
}

} // namespace engine::test
