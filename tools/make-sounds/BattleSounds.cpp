#include "tools/make-sounds/Sounds.h"
#include "tools/make-sounds/Synthesizer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace sounds {

namespace {

double Sine(double cycles) {
    return std::sin(2.0 * std::numbers::pi * cycles);
}

/// The cycles of a tone whose pitch moves by that many octaves over its length.
double Glide(const Tone& tone, double time, double octaves) {
    const double rate = octaves * std::numbers::ln2 / tone.seconds;
    return tone.frequency * std::expm1(rate * time) / rate;
}

/// Noise in the two octaves around a tone: many partials that share no period.
double Hiss(double cycles) {
    constexpr int Partials = 120;
    constexpr double GoldenRatio = 0.6180339887; // its multiples lie evenly, and never alike
    double sum = 0.0;
    for (int partial = 1; partial <= Partials; ++partial) {
        const double scatter = 2.0 * std::fmod(partial * GoldenRatio, 1.0) - 1.0;
        // Phases without an order: with one, the partials would meet as a whistle that falls.
        sum += Sine(cycles * std::exp2(scatter) + std::numbers::sqrt2 * partial * partial);
    }
    return sum / std::sqrt(Partials);
}

/// Up to its peak at that share of the tone, and down to nothing at its end.
double Swell(const Tone& tone, double time, double peak) {
    const double share = std::min(time / tone.seconds, 1.0);
    return share < peak ? share / peak : std::pow((1.0 - share) / (1.0 - peak), 2.0);
}

double Whoosh(const Tone& tone, double time) {
    return Hiss(Glide(tone, time, 1.2)) * Swell(tone, time, 0.35);
}

double Blast(const Tone& tone, double time) {
    return Hiss(Glide(tone, time, -1.5)) * Swell(tone, time, 0.015);
}

double Bubble(const Tone& tone, double time) {
    return Sine(Glide(tone, time, 1.3)) * Swell(tone, time, 0.12);
}

double Sigh(const Tone& tone, double time) {
    const double cycles = Glide(tone, time, -1.0) + 0.9 * Sine(8.0 * time);
    return (Sine(cycles) + 0.25 * Sine(2.0 * cycles)) * Swell(tone, time, 0.1);
}

double Zap(const Tone& tone, double time) {
    const double cycles = Glide(tone, time, -2.0);
    return Sine(cycles + 0.5 * Sine(1.41 * cycles)) * (0.6 + 0.4 * Sine(55.0 * time)) * Swell(tone, time, 0.02);
}

/// The moment of contact, which a phone's speaker has of a blow.
double Crack(const Tone& tone, double time) {
    return (Hiss(2.0 * tone.frequency * time) + 0.5 * Sine(tone.frequency * time)) * std::exp(-time / tone.seconds);
}

struct Voice {
    Instrument instrument;
    double volume;
    const char* notes; ///< Their lengths are in seconds.
    double side = 0.0;
};

struct Recipe {
    const char* name;
    double seconds;
    double loudness;
    std::vector<Voice> voices;
};

using loudness::Blow, loudness::Body, loudness::Event, loudness::State;

/// Every hit has a thump and a crack, and over them the voice of its tribe.
const std::vector<Recipe> Hits = {
    {"Hit_Kindle",
     0.6,
     Blow,
     {{Kick, 0.5, "C2/0.1"},
      {Crack, 0.7, "E6/0.012"},
      {Blast, 0.9, "A5/0.4"},
      {Shaker, 0.4, "-/0.08 C4/0.07 C4/0.11 C4/0.1", 0.4}}},
    {"Hit_Lustral",
     0.6,
     Blow,
     {{Kick, 0.4, "E2/0.1"},
      {Crack, 0.6, "B6/0.01"},
      {Bubble, 0.9, "A5/0.08 E6/0.07 C6/0.06 G6/0.08", -0.3},
      {Bubble, 0.5, "-/0.05 E6/0.06 A6/0.07 D7/0.09", 0.4}}},
    {"Hit_Stout",
     0.6,
     Blow,
     {{Kick, 0.45, "A1/0.15"},
      {Crack, 0.8, "A5/0.02"},
      {Wood, 1.2, "D5/0.07 A4/0.08 F4/0.1"},
      {Blast, 0.6, "A4/0.25"}}},
    {"Hit_Arcane",
     0.8,
     Blow,
     {{Kick, 0.5, "G2/0.1"},
      {Crack, 0.6, "E6/0.012"},
      {Bell, 0.4, "E6/0.04 B6/0.04 G#6/0.04 E7/0.1", 0.3},
      {Bell, 0.25, "-/0.06 B5/0.04 E6/0.04 B6/0.1", -0.4}}},
    {"Hit_Gloam",
     0.7,
     Blow,
     {{Kick, 0.5, "C2/0.1"}, {Crack, 0.7, "D5/0.02"}, {Sigh, 0.6, "D5+G#5/0.3"}, {Bubble, 0.6, "D4/0.12 G#4/0.12"}}},
    {"Hit_Driftor",
     0.6,
     Blow,
     {{Kick, 0.4, "E2/0.1"},
      {Crack, 0.6, "C6/0.015"},
      {Whoosh, 0.9, "C6/0.25", -0.3},
      {Whoosh, 0.6, "-/0.05 G6/0.2", 0.4}}},
    {"Hit_Valor",
     0.8,
     Blow,
     {{Kick, 0.6, "C2/0.1"},
      {Snare, 0.6, "C4/0.1"},
      {Crack, 0.5, "A5/0.015"},
      {Brass, 0.5, "D5+A5/0.12"},
      {Bell, 0.15, "D6+D#7/0.1", 0.3}}},
    {"Hit_Fluxen", 0.5, Blow, {{Kick, 0.4, "C2/0.1"}, {Crack, 0.5, "A6/0.01"}, {Zap, 0.9, "A6/0.1 E6/0.2"}}},
    {"Hit_Umbral",
     0.8,
     Blow,
     {{Kick, 0.7, "G1/0.15"}, {Crack, 0.7, "G5/0.015"}, {Blast, 0.7, "C5/0.4"}, {Bell, 0.4, "D#4+A4/0.07 D5/0.1"}}},
    {"Hit_Nethral",
     0.7,
     Blow,
     {{Kick, 0.4, "C2/0.1"},
      {Crack, 0.6, "D#6/0.015"},
      {Sigh, 0.6, "A5+D#6/0.4", 0.2},
      {Strings, 0.3, "E5+A#5/0.2", -0.4}}},
    {"ProjectileBurst",
     0.9,
     Blow,
     {{Kick, 0.9, "C2/0.1"},
      {Crack, 0.7, "E6/0.012"},
      {Blast, 0.9, "E5/0.5"},
      {Bell, 0.2, "-/0.08 G6/0.06 D7/0.06 B6/0.1"}}},
};

const std::vector<Recipe> Skills = {
    {"Slash", 0.4, State, {{Whoosh, 1.0, "A5/0.18"}, {Whoosh, 0.5, "-/0.07 E6/0.16"}}},
    {"Projectile", 0.5, Body, {{Bubble, 0.8, "E5/0.16"}, {Whoosh, 0.5, "E5/0.35"}}},
    {"Heal", 1.5, State, {{Bell, 0.6, "F5/0.09 A5/0.09 C6/0.09 E6/0.09 G6/0.3", 0.2}, {Pad, 0.5, "F4+A4+C5/0.6"}}},
    {"Shield", 1.2, State, {{Bubble, 0.7, "G3/0.22"}, {Bell, 0.5, "-/0.16 G5+D6+G6/0.3"}}},
    {"Poison", 1.1, State, {{Bubble, 0.9, "E4/0.14 A#4/0.1 F4/0.16 C#5/0.09 G4/0.13 D5/0.1"}, {Whoosh, 0.2, "C5/0.8"}}},
    {"Summon",
     1.9,
     Event,
     {{Whoosh, 0.4, "A4/0.8"}, {Bell, 0.5, "A4/0.1 C5/0.1 E5/0.1 G#5/0.1 A5+E6+A6/0.4"}, {Kick, 0.7, "-/0.4 C2/0.1"}}},
    {"Buff", 0.9, State, {{Brass, 0.5, "C5/0.07 E5/0.07 G5/0.07 C6/0.2"}, {Bubble, 0.4, "C5/0.35"}}},
    {"Debuff", 0.9, State, {{ElectricPiano, 0.7, "G4/0.12 F#4/0.12 D#4/0.25"}, {Sigh, 0.4, "G4/0.55"}}},
    {"Stun", 1.0, State, {{Wood, 0.9, "E4/0.1"}, {Bubble, 0.35, "-/0.15 C6/0.07 E6/0.07 -/0.12 C6/0.07 E6/0.07"}}},
    {"Burn", 0.9, State, {{Whoosh, 1.0, "A4/0.6"}, {Shaker, 0.3, "-/0.15 C4/0.13 C4/0.06 C4/0.17 C4/0.1"}}},
    {"Death", 1.2, Event, {{Blast, 0.8, "C5/0.3"}, {Sigh, 0.5, "-/0.1 E5/0.75"}}},
    {"Entrance", 1.3, Event, {{Blast, 0.5, "C6/0.3"}, {Kick, 0.9, "C2/0.1"}, {Bell, 0.5, "G5/0.07 C6/0.07 E6+G6/0.3"}}},
};

} // namespace

std::vector<NamedSound> BattleSounds() {
    constexpr double OneBeatASecond = 60.0;
    std::vector<NamedSound> sounds;
    for (const std::vector<Recipe>& recipes : {Hits, Skills})
        for (const Recipe& recipe : recipes) {
            Track track(OneBeatASecond, recipe.seconds, Ends::Open);
            for (const Voice& voice : recipe.voices)
                track.Play({voice.instrument, voice.volume, voice.side, 0.25}, 0.0, voice.notes);
            sounds.push_back({recipe.name, track.Finish(recipe.loudness)});
        }
    return sounds;
}

} // namespace sounds
