#include "tools/make-sounds/Sounds.h"
#include "tools/make-sounds/Synthesizer.h"

#include <initializer_list>

namespace sounds {

namespace {

/// Notes whose lengths are seconds.
struct Line {
    Part part;
    double start;
    std::string_view notes;
};

std::vector<float> Jingle(double seconds, double loudness, std::initializer_list<Line> lines) {
    Track track(60.0, seconds, Ends::Open);
    for (const Line& line : lines)
        track.Play(line.part, line.start, line.notes);
    return track.Finish(loudness);
}

constexpr Part Chimes = {Bell, 0.8, 0.2, 0.5};
constexpr Part Horns = {Brass, 0.4, -0.15, 0.4};
constexpr Part Choir = {Pad, 0.5, 0.0, 0.6};
constexpr Part Knocks = {Wood, 0.8, 0.0, 0.08};
constexpr Part Rattle = {Shaker, 0.4, 0.1, 0.1};
constexpr Part Bass = {SoftBass, 0.7, 0.0, 0.1};
constexpr Part Boom = {Kick, 0.9, 0.0, 0.25};

} // namespace

// The three ranks share their tunes: each higher one begins higher, is louder and has more voices.
std::vector<NamedSound> ShowSounds() {
    using loudness::Button;
    constexpr double Event = loudness::Event + loudness::OverMusic;
    constexpr double State = loudness::State + loudness::OverMusic;
    constexpr double Body = loudness::Body + loudness::OverMusic;
    return {
        {"Gacha_Wake",
         Jingle(2.0, Event, {{Chimes, 0, "G4/0.12 C5/0.12 E5/0.12 G5/0.12 D6/0.5"}, {Choir, 0, "C4+G4/1"}})},
        {"Gacha_Click", Jingle(0.14, Button, {{Knocks, 0, "E5/0.03 B5/0.05"}, {Rattle, 0, "C4/0.03"}})},
        {"Gacha_Rumble",
         Jingle(1.2, Body,
                {{Knocks, 0,
                  "C4/0.07 G4/0.05 D4/0.08 A4/0.05 E4/0.06 C5/0.07 G4/0.05 D5/0.06 A4/0.05 E5/0.06 C5/0.05 G5/0.1"},
                 {Rattle, 0, "C4/0.1 C4/0.1 C4/0.1 C4/0.1 C4/0.1 C4/0.1 C4/0.1"},
                 {{SoftBass, 0.25, 0.0, 0.1}, 0, "C2/0.25 E2/0.25 G2/0.25"}})},
        {"Gacha_Bounce", Jingle(0.4, Body, {{Knocks, 0, "G4/0.04 D5/0.08"}, {Boom, 0, "G2/0.1"}})},
        {"Gacha_RiseBlue", Jingle(1.4, State, {{Chimes, 0, "C5/0.08 E5/0.08 G5/0.3"}})},
        {"Gacha_RiseGold",
         Jingle(1.8, State + 1.5, {{Chimes, 0, "F5/0.07 A5/0.07 C6/0.07 F6/0.4"}, {Horns, 0.14, "F4+A4+C5/0.45"}})},
        {"Gacha_RisePurple", Jingle(2.2, State + 3.0,
                                    {{Chimes, 0, "G5/0.06 B5/0.06 D6/0.06 G6/0.06 A6/0.06 B6/0.5"},
                                     {Horns, 0.12, "G4+B4+D5/0.6"},
                                     {Choir, 0, "G3+D4+A4/1"},
                                     {Boom, 0, "G1/0.4"}})},
        {"Gacha_RevealBlue", Jingle(2.2, Event,
                                    {{Knocks, 0, "C6/0.05"},
                                     {Chimes, 0.05, "E5/0.12 G5/0.12 C6/0.12 -/0.12 G5/0.12 C6+E6/0.6"},
                                     {Bass, 0.05, "C3/0.48 G2/0.12 C3/0.6"}})},
        {"Gacha_RevealGold", Jingle(3.0, Event + 1.5,
                                    {{Boom, 0, "C2/0.3"},
                                     {Horns, 0.05, "G4/0.13 G4/0.13 G4/0.13 C5+E5/0.4 D5+F5/0.2 C5+E5+G5/1"},
                                     {Chimes, 0.44, "C6/0.1 E6/0.1 G6/0.4 C6/0.08 E6/0.08 G6/0.08 C7/0.7"},
                                     {Bass, 0.44, "C3/0.4 G2/0.2 C3/1"}})},
        {"Gacha_RevealPurple",
         Jingle(4.0, Event + 3.0,
                {{Boom, 0, "C2/0.44 C2/0.4 C2/0.4 C2/0.5"},
                 {Horns, 0.05, "G4/0.13 C5/0.13 E5/0.13 G#4+C5+D#5/0.4 A#4+D5+F5/0.4 C5+E5+G5+C6/1.5"},
                 {Choir, 0.44, "G#3+D#4/0.4 A#3+F4/0.4 C4+G4+E5/1.7"},
                 {Chimes, 1.24, "C6/0.07 E6/0.07 G6/0.07 C7/0.07 G6/0.07 E6/0.07 G6/0.07 C7/0.07 E7/0.9"},
                 {Bass, 0.44, "G#2/0.4 A#2/0.4 C3/1.5"}})},
        {"Opening_Whale",
         Jingle(4.0, State,
                {{Choir, 0, "A2+E3/1.2 F2+C3/1.8"}, {{Flute, 0.4, -0.3, 0.8}, 0.3, "E4/0.5 A4/0.4 F4/1.2"}})},
        {"Opening_Star",
         Jingle(2.0, State, {{Chimes, 0, "E7/0.13 C7/0.13 A6/0.13 G6/0.13 E6/0.13 C6/0.13 A5/0.13 G5/0.3"}})},
    };
}

} // namespace sounds
