#include "tools/make-sounds/Synthesizer.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <string>

namespace sounds {

namespace {

constexpr double LongestRelease = 3.0;
constexpr double Inaudible = 1e-5;
constexpr double HighestPeak = 0.7; // several sounds play at once

double Wave(double cycles) {
    return std::sin(2.0 * std::numbers::pi * cycles);
}

/// Rises within `attack`, holds, and dies away after the key is let go.
double Held(const Tone& tone, double time, double attack, double release) {
    const double rise = std::min(time / attack, 1.0);
    const double fall = time <= tone.seconds ? 1.0 : std::exp(-(time - tone.seconds) / release);
    return rise * rise * (3.0 - 2.0 * rise) * fall;
}

/// Struck: dies away from the start, and faster once the key is let go.
double Struck(const Tone& tone, double time, double decay, double release) {
    return std::min(time / 0.002, 1.0) * std::exp(-time / decay) * Held(tone, time, 0.001, release);
}

/// Overtones up to what can be heard, each softer than the last by a power of its number.
double Overtones(double frequency, double time, int most, double softness) {
    double sum = 0.0;
    for (int number = 1; number <= most && number * frequency < 11000.0; ++number) {
        sum += Wave(number * frequency * time) * std::pow(number, -softness);
    }
    return sum;
}

/// The same noise for the same time on the track.
double Noise(double time) {
    auto bits = static_cast<uint32_t>(static_cast<int64_t>(std::llround(time * SampleRate))) * 2654435769u;
    bits = (bits ^ (bits >> 15)) * 2246822519u;
    bits = (bits ^ (bits >> 13)) * 3266489917u;
    return static_cast<double>(bits ^ (bits >> 16)) / 2147483648.0 - 1.0;
}

/// Noise around 8 kHz, without the low part.
double BrightNoise(double time) {
    constexpr double Sample = 1.0 / SampleRate;
    return (2.0 * Noise(time) - Noise(time + Sample) - Noise(time + 2.0 * Sample)) / 2.0;
}

/// Leaves out what a phone's small speaker can't move: the two octaves below some 250 Hz.
class SmallSpeaker {
public:
    double Play(double sample) {
        for (double& low : m_low) {
            low += Share * (sample - low);
            sample -= low;
        }
        return sample;
    }

private:
    static constexpr double Share = 2.0 * std::numbers::pi * 250.0 / SampleRate;
    std::array<double, 2> m_low = {};
};

/// In decibels, of both channels in turn.
double LoudnessOf(const std::vector<float>& samples) {
    constexpr size_t Window = SampleRate / 5 * 2;
    std::array<SmallSpeaker, 2> speakers;
    std::vector<double> powers;
    double sum = 0.0;
    double most = Inaudible * Inaudible;
    for (size_t i = 0; i < samples.size(); ++i) {
        powers.push_back(std::pow(speakers[i % 2].Play(samples[i]), 2.0));
        sum += powers[i] - (i < Window ? 0.0 : powers[i - Window]);
        most = std::max(most, 2.0 * sum / Window);
    }
    return 10.0 * std::log10(most);
}

double Frequency(std::string_view name) {
    constexpr std::string_view Letters = "C D EF G A B";
    const size_t step = Letters.find(name.front());
    const int sharp = name.size() == 3 && name[1] == '#' ? 1 : 0;
    const int octave = name.back() - '0';
    if (step == std::string_view::npos || name.size() != 2u + static_cast<size_t>(sharp)) {
        throw std::runtime_error("No such note: " + std::string(name));
    }
    return 440.0 * std::exp2((static_cast<int>(step) + sharp - 9 + 12 * (octave - 4)) / 12.0);
}

/// Takes the text up to a separator off the front.
std::string_view TakeUntil(std::string_view& text, char separator) {
    const size_t end = std::min(text.find(separator), text.size());
    const std::string_view taken = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return taken;
}

} // namespace

double ElectricPiano(const Tone& tone, double time) {
    const double bite = 1.1 * std::exp(-time / 0.35) + 0.15;
    const double body = Wave(tone.frequency * time + bite / (2.0 * std::numbers::pi) * Wave(tone.frequency * time));
    const double tine = 0.06 * Wave(7.0 * tone.frequency * time) * std::exp(-time / 0.06);
    return (body + tine) * Struck(tone, time, 1.3, 0.18);
}

double Pad(const Tone& tone, double time) {
    const double near = Overtones(tone.frequency * 0.9985, time, 6, 1.9);
    const double far = Overtones(tone.frequency * 1.0015, time, 6, 1.9);
    return 0.5 * (near + far) * Held(tone, time, 0.45, 0.35);
}

double Flute(const Tone& tone, double time) {
    const double vibrato = 0.0012 * std::min(std::max(time - 0.2, 0.0) / 0.4, 1.0) * Wave(5.2 * time);
    const double breath = 0.02 * Noise(tone.start + time) * std::exp(-time / 0.05);
    const double cycles = tone.frequency * time + vibrato * tone.frequency / 5.2;
    const double body = Wave(cycles) + 0.3 * Wave(2.0 * cycles) + 0.13 * Wave(3.0 * cycles) + 0.05 * Wave(4.0 * cycles);
    return (body + breath) * Held(tone, time, 0.06, 0.09) * (0.75 + 0.25 * std::exp(-time / 0.5));
}

double Bell(const Tone& tone, double time) {
    const double body = Wave(tone.frequency * time) * std::exp(-time / 0.4);
    const double shine = 0.3 * Wave(3.0 * tone.frequency * time) * std::exp(-time / 0.18);
    const double strike = 0.12 * Wave(6.8 * tone.frequency * time) * std::exp(-time / 0.04);
    return (body + shine + strike) * std::min(time / 0.0015, 1.0);
}

double SoftBass(const Tone& tone, double time) {
    return Overtones(tone.frequency, time, 5, 1.6) * Held(tone, time, 0.02, 0.08) * (0.6 + 0.4 * std::exp(-time / 0.5));
}

double DrivingBass(const Tone& tone, double time) {
    const double softness = 1.15 + 1.2 * std::min(time / 0.2, 1.0);
    return Overtones(tone.frequency, time, 14, softness) * Held(tone, time, 0.004, 0.03);
}

double Strings(const Tone& tone, double time) {
    const double near = Overtones(tone.frequency * 0.998, time, 10, 1.4);
    const double far = Overtones(tone.frequency * 1.002, time, 10, 1.4);
    return 0.4 * (near + far) * Held(tone, time, 0.03, 0.08);
}

double Brass(const Tone& tone, double time) {
    const double softness = 1.3 + 0.9 * std::exp(-time / 0.04) + 0.25 * std::min(time / 0.6, 1.0);
    const double vibrato = 0.0015 * std::min(std::max(time - 0.25, 0.0) / 0.3, 1.0) * Wave(5.5 * time);
    return 0.7 * Overtones(tone.frequency, time + vibrato / 5.5, 12, softness) * Held(tone, time, 0.02, 0.06);
}

double Wood(const Tone& tone, double time) {
    const double body = Wave(tone.frequency * time) * std::exp(-time / 0.018);
    return body + 0.4 * Wave(2.7 * tone.frequency * time) * std::exp(-time / 0.006);
}

double Kick(const Tone& tone, double time) {
    const double cycles = 0.73 * tone.frequency * time + 5.5 * (1.0 - std::exp(-time / 0.03));
    return Wave(cycles) * std::exp(-time / 0.11) + 0.15 * Noise(tone.start + time) * std::exp(-time / 0.004);
}

double Snare(const Tone& tone, double time) {
    const double rattle = 0.9 * BrightNoise(tone.start + time) * std::exp(-time / 0.08);
    return 0.5 * Wave(185.0 * time) * std::exp(-time / 0.05) + rattle;
}

double Shaker(const Tone& tone, double time) {
    return BrightNoise(tone.start + time) * std::min(time / 0.008, 1.0) * std::exp(-time / 0.028);
}

Track::Track(double beatsPerMinute, double beats, Ends ends)
    : m_secondsPerBeat(60.0 / beatsPerMinute),
      m_ends(ends),
      m_dry(static_cast<size_t>(std::llround(beats * m_secondsPerBeat * SampleRate))),
      m_room(m_dry.size()) {}

void Track::Play(const Part& part, double beat, std::string_view notes) {
    while (!notes.empty()) {
        std::string_view note = TakeUntil(notes, ' ');
        std::string_view names = TakeUntil(note, '/');
        double beats = 0.0;
        if (std::from_chars(note.data(), note.data() + note.size(), beats).ec != std::errc{}) {
            throw std::runtime_error("A note without its beats: " + std::string(names));
        }
        while (!names.empty()) {
            const std::string_view name = TakeUntil(names, '+');
            if (name != "-") {
                AddTone(part, beat, {Frequency(name), beats * m_secondsPerBeat, beat * m_secondsPerBeat});
            }
        }
        beat += beats;
    }
}

void Track::AddTone(const Part& part, double beat, const Tone& tone) {
    const auto start = static_cast<size_t>(std::llround(beat * m_secondsPerBeat * SampleRate));
    const auto frames = static_cast<size_t>((tone.seconds + LongestRelease) * SampleRate);
    const double angle = (part.side + 1.0) * std::numbers::pi / 4.0;
    double loudest = 0.0;
    for (size_t i = 0; i < frames; ++i) {
        if (start + i >= m_dry.size() && m_ends == Ends::Open) return;
        const double sample = part.volume * part.instrument(tone, static_cast<double>(i) / SampleRate);
        Frame& frame = m_dry[(start + i) % m_dry.size()];
        frame[0] += sample * std::cos(angle);
        frame[1] += sample * std::sin(angle);
        m_room[(start + i) % m_dry.size()] += sample * part.room;
        // Most notes are over long before the longest release: look once every few milliseconds.
        loudest = std::max(loudest, std::abs(sample));
        if (i % 512 != 511) continue;
        if (loudest < Inaudible) return;
        loudest = 0.0;
    }
}

/// Eight delays that feed one another, each a little duller with every round.
std::vector<Track::Frame> Track::Reverberate() const {
    constexpr std::array<size_t, 8> Lengths = {709, 829, 937, 1063, 1187, 1319, 1451, 1597};
    constexpr double SecondsToSilence = 1.5;
    constexpr double Dullness = 0.15;
    std::array<std::vector<double>, 8> lines;
    std::array<double, 8> last = {};
    std::array<double, 8> keeps = {};
    for (size_t line = 0; line < lines.size(); ++line) {
        lines[line].resize(Lengths[line]);
        keeps[line] = std::pow(10.0, -3.0 * static_cast<double>(Lengths[line]) / SampleRate / SecondsToSilence);
    }

    std::vector<Frame> wet(m_room.size());
    // A joined track goes round twice, so that the second round begins with the end still ringing.
    const size_t frames = m_room.size() * (m_ends == Ends::Joined ? 2 : 1);
    for (size_t i = 0; i < frames; ++i) {
        double sum = 0.0;
        for (size_t line = 0; line < lines.size(); ++line) {
            last[line] += (1.0 - Dullness) * (lines[line][i % Lengths[line]] * keeps[line] - last[line]);
            sum += last[line];
        }
        Frame& frame = wet[i % wet.size()];
        frame = {last[0] - last[2] + last[4] - last[6], last[1] - last[3] + last[5] - last[7]};
        for (size_t line = 0; line < lines.size(); ++line) {
            lines[line][i % Lengths[line]] = m_room[i % m_room.size()] + last[line] - sum / 4.0;
        }
    }
    return wet;
}

std::vector<float> Track::Finish(double loudness) {
    const std::vector<Frame> wet = Reverberate();
    const double fadeFrames = m_ends == Ends::Open ? static_cast<double>(m_dry.size()) / 4.0 : 0.0;
    std::vector<float> samples;
    double peak = Inaudible;
    for (size_t i = 0; i < m_dry.size(); ++i) {
        const auto left = static_cast<double>(m_dry.size() - 1 - i);
        const double volume = left < fadeFrames ? left / fadeFrames : 1.0;
        for (size_t side = 0; side < 2; ++side) {
            samples.push_back(static_cast<float>(volume * (m_dry[i][side] + 0.5 * wet[i][side])));
            peak = std::max(peak, static_cast<double>(std::abs(samples.back())));
        }
    }
    const double gain = std::min(std::pow(10.0, (loudness - LoudnessOf(samples)) / 20.0), HighestPeak / peak);
    for (float& sample : samples)
        sample *= static_cast<float>(gain);
    return samples;
}

} // namespace sounds
