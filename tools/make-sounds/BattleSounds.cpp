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
    constexpr int Partials = 60;
    double sum = 0.0;
    for (int partial = 1; partial <= Partials; ++partial) {
        const double scatter = std::sin(partial * partial * 12.9898);
        sum += Sine(cycles * std::exp2(scatter) + 97.0 * scatter);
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

struct Voice {
    Instrument instrument;
    double volume;
    const char* notes; ///< Their lengths are in seconds.
};

struct Recipe {
    const char* name;
    double seconds;
    double peak;
    std::vector<Voice> voices;
};

std::vector<Recipe> Recipes() {
    // Every hit has this thump, and over it the voice of its tribe.
    const Voice thump{Kick, 0.9, "C2/0.1"};
    return {
        {"Hit_Kindle", 0.6, 0.55, {thump, {Blast, 0.9, "A5/0.4"}, {Shaker, 0.3, "-/0.1 C4/0.07 C4/0.11 C4/0.1"}}},
        {"Hit_Lustral", 0.6, 0.5, {thump, {Blast, 0.4, "C7/0.2"}, {Bubble, 0.7, "A4/0.08 E5/0.07 C5/0.06 G5/0.08"}}},
        {"Hit_Stout", 0.6, 0.6, {thump, {Blast, 1.0, "A3/0.35"}, {Wood, 0.6, "D3/0.13 A3/0.08 F3/0.1"}}},
        {"Hit_Arcane", 0.8, 0.5, {thump, {Bell, 0.4, "E6/0.04 B6/0.04 G#6/0.04 E7/0.1"}}},
        {"Hit_Gloam", 0.6, 0.5, {thump, {Blast, 0.5, "E4/0.3"}, {Bubble, 0.8, "D3/0.12 G#3/0.12"}}},
        {"Hit_Driftor", 0.6, 0.5, {thump, {Whoosh, 0.6, "C6/0.22"}, {Shaker, 0.4, "C4/0.06 C4/0.07 C4/0.1"}}},
        {"Hit_Valor", 0.8, 0.55, {thump, {Snare, 0.4, "C4/0.1"}, {Bell, 0.4, "D6+A6+D#7/0.1"}}},
        {"Hit_Fluxen", 0.5, 0.5, {thump, {Zap, 0.7, "A6/0.1 E6/0.2"}}},
        {"Hit_Umbral", 0.8, 0.5, {thump, {Blast, 0.5, "C5/0.4"}, {Bell, 0.4, "D#4+A4/0.07 D5/0.1"}}},
        {"Hit_Nethral", 0.7, 0.5, {thump, {Sigh, 0.5, "A5+D#6/0.5"}}},
        {"Slash", 0.4, 0.4, {{Whoosh, 1.0, "A5/0.18"}, {Whoosh, 0.5, "-/0.07 E6/0.16"}}},
        {"Projectile", 0.5, 0.35, {{Bubble, 0.8, "E5/0.16"}, {Whoosh, 0.5, "E5/0.35"}}},
        {"ProjectileBurst", 0.9, 0.55, {thump, {Blast, 0.9, "E5/0.5"}, {Bell, 0.2, "-/0.08 G6/0.06 D7/0.06 B6/0.1"}}},
        {"Heal", 1.5, 0.4, {{Bell, 0.6, "F5/0.09 A5/0.09 C6/0.09 E6/0.09 G6/0.3"}, {Pad, 0.5, "F4+A4+C5/0.6"}}},
        {"Shield", 1.2, 0.4, {{Bubble, 0.7, "G3/0.22"}, {Bell, 0.5, "-/0.16 G5+D6+G6/0.3"}}},
        {"Poison",
         1.1,
         0.4,
         {{Bubble, 0.9, "E3/0.14 A#3/0.1 F3/0.16 C#4/0.09 G3/0.13 D4/0.1"}, {Whoosh, 0.2, "C5/0.8"}}},
        {"Summon",
         1.9,
         0.5,
         {{Whoosh, 0.4, "A4/0.8"},
          {Bell, 0.5, "A4/0.1 C5/0.1 E5/0.1 G#5/0.1 A5+E6+A6/0.4"},
          {Kick, 0.7, "-/0.4 C2/0.1"}}},
        {"Buff", 0.9, 0.4, {{Brass, 0.5, "C5/0.07 E5/0.07 G5/0.07 C6/0.2"}, {Bubble, 0.4, "C5/0.35"}}},
        {"Debuff", 0.9, 0.4, {{ElectricPiano, 0.7, "G4/0.12 F#4/0.12 D#4/0.25"}, {Sigh, 0.4, "G4/0.55"}}},
        {"Stun", 1.0, 0.35, {{Wood, 0.9, "E4/0.1"}, {Bubble, 0.35, "-/0.15 C6/0.07 E6/0.07 -/0.12 C6/0.07 E6/0.07"}}},
        {"Burn", 0.9, 0.4, {{Whoosh, 1.0, "A3/0.6"}, {Shaker, 0.3, "-/0.15 C4/0.13 C4/0.06 C4/0.17 C4/0.1"}}},
        {"Death", 1.2, 0.45, {{Blast, 0.8, "C5/0.3"}, {Sigh, 0.5, "-/0.1 E5/0.75"}}},
        {"Entrance", 1.3, 0.5, {{Blast, 0.5, "C6/0.3"}, thump, {Bell, 0.5, "G5/0.07 C6/0.07 E6+G6/0.3"}}},
    };
}

} // namespace

std::vector<NamedSound> BattleSounds() {
    constexpr double OneBeatASecond = 60.0;
    std::vector<NamedSound> sounds;
    for (const Recipe& recipe : Recipes()) {
        Track track(OneBeatASecond, recipe.seconds, Ends::Open);
        for (const Voice& voice : recipe.voices)
            track.Play({voice.instrument, voice.volume, 0.0, 0.15}, 0.0, voice.notes);
        sounds.push_back({recipe.name, track.Finish(recipe.peak)});
    }
    return sounds;
}

} // namespace sounds
