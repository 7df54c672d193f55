#include "tools/make-sounds/Sounds.h"
#include "tools/make-sounds/Synthesizer.h"

#include <array>
#include <span>
#include <string>

namespace sounds {

namespace {

constexpr double BeatsPerBar = 4.0;

struct Bar {
    const char* bass;
    const char* chord;
    const char* melody;
    const char* snare = "-/1 C4/2 C4/1";
};

/// The notes of a chord, low to high, as eighths that rise and fall.
std::string Broken(const std::string& chord) {
    std::vector<std::string> notes = {""};
    for (const char letter : chord) {
        if (letter == '+') {
            notes.emplace_back();
        } else {
            notes.back() += letter;
        }
    }
    std::string text;
    for (const size_t step : {0u, 1u, 2u, 3u, 2u, 3u, 1u, 2u})
        text += notes[step % notes.size()] + "/0.5 ";
    text.pop_back();
    return text;
}

/// The note as an eighth, eight times, the third and the sixth an octave up.
std::string Pulse(const std::string& note) {
    std::string high = note;
    ++high.back();
    return note + "/0.5 " + note + "/0.5 " + high + "/0.5 " + note + "/0.5 " + note + "/0.5 " + high + "/0.5 " + note +
           "/0.5 " + note + "/0.5";
}

/// Drums, a driving bass, and brass over it.
std::vector<float> March(double beatsPerMinute, const char* kicks, std::span<const Bar> bars) {
    constexpr Part Bass = {DrivingBass, 0.2, 0.0, 0.03};
    constexpr Part Chords = {Strings, 0.05, -0.35, 0.35};
    constexpr Part Melody = {Brass, 0.17, 0.15, 0.35};
    constexpr Part Low = {Kick, 0.55, 0.0, 0.03};
    constexpr Part Back = {Snare, 0.3, 0.05, 0.2};
    constexpr Part High = {Shaker, 0.1, 0.4, 0.1};

    Track track(beatsPerMinute, static_cast<double>(bars.size()) * BeatsPerBar, Ends::Joined);
    double beat = 0.0;
    for (const Bar& bar : bars) {
        const std::string chord = bar.chord;
        track.Play(Bass, beat, Pulse(bar.bass));
        track.Play(Chords, beat,
                   chord + "/0.75 " + chord + "/0.75 " + chord + "/0.5 " + chord + "/0.75 " + chord + "/0.75 " + chord +
                       "/0.5");
        track.Play(Melody, beat, bar.melody);
        track.Play(High, beat, "C4/0.5 C4/0.5 C4/0.5 C4/0.5 C4/0.5 C4/0.5 C4/0.5 C4/0.5");
        track.Play(Low, beat, kicks);
        track.Play(Back, beat, bar.snare);
        beat += BeatsPerBar;
    }
    return track.Finish(loudness::Fight);
}

} // namespace

std::vector<float> MenuTheme() {
    // The introduction ends with the bars that the repeated part ends with, so that both lead into it alike.
    constexpr Bar Turn = {"D2/3 A2/1", "F3+A3+C4+E4", "F5/1 E5/1 D5/1 A4/1"};
    constexpr Bar Close = {"G2/3 D3/1", "G3+B3+D4+F4", "D5/1 B4/1.5 -/0.5 G4/0.5 B4/0.5"};
    constexpr std::array<Bar, 16> Bars = {{
        {"F2/4", "F3+A3+C4+E4", "-/4"},
        {"E2/4", "E3+G3+B3+D4", "-/3 G4/0.5 A4/0.5"},
        Turn,
        Close,

        {"C2/3 G2/1", "C3+G3+B3+E4", "E5/1.5 D5/0.5 C5/1 G4/1"},
        {"B1/3 G2/1", "D3+G3+B3+D4", "D5/1.5 C5/0.5 B4/1 G4/1"},
        {"A1/3 E2/1", "C3+G3+A3+E4", "C5/1.5 B4/0.5 A4/1 E5/1"},
        {"F2/3 C3/1", "F3+A3+C4+G4", "C5/1.5 A4/0.5 G4/2"},

        {"C2/3 G2/1", "C3+G3+B3+E4", "E5/1.5 D5/0.5 E5/1 G5/1"},
        {"E2/3 B2/1", "E3+G3+B3+D4", "G5/1.5 E5/0.5 D5/1 B4/1"},
        {"F2/3 C3/1", "F3+A3+C4+E4", "A4/1 C5/1 E5/1.5 D5/0.5"},
        {"G2/3 D3/1", "D3+G3+B3+D4", "D5/3 -/1"},

        {"A1/3 E2/1", "C3+G3+A3+E4", "A5/1.5 G5/0.5 E5/1 C5/1"},
        {"F2/3 C3/1", "F3+A3+C4+E4", "A5/1.5 G5/0.5 E5/2"},
        Turn,
        Close,
    }};
    constexpr Part Piano = {ElectricPiano, 0.16, -0.25, 0.35};
    constexpr Part Chords = {Pad, 0.055, 0.2, 0.5};
    constexpr Part Bass = {SoftBass, 0.19, 0.0, 0.05};
    constexpr Part Melody = {Flute, 0.23, 0.1, 0.5};
    constexpr Part Sparkle = {Bell, 0.07, 0.4, 0.7};
    constexpr Part Rhythm = {Shaker, 0.06, -0.4, 0.15};

    Track track(96.0, Bars.size() * BeatsPerBar, Ends::Joined);
    double beat = 0.0;
    for (const Bar& bar : Bars) {
        track.Play(Chords, beat, std::string(bar.chord) + "/4");
        track.Play(Piano, beat, Broken(bar.chord));
        track.Play(Bass, beat, bar.bass);
        track.Play(Melody, beat, bar.melody);
        if (beat >= 2 * BeatsPerBar) {
            track.Play(Rhythm, beat, "-/0.5 C4/0.5 -/0.5 C4/0.5 -/0.5 C4/0.5 -/0.5 C4/0.25 C4/0.25");
        }
        beat += BeatsPerBar;
    }
    track.Play(Sparkle, 0.0, "-/1 E5/0.5 G5/0.5 C6/1 A5/1 -/1 D5/0.5 G5/0.5 B5/2");
    track.Play(Sparkle, 8 * BeatsPerBar,
               "-/2.5 C6/0.5 E6/1 -/2.5 B5/0.5 D6/1 -/2.5 A5/0.5 C6/1 -/1 G5/0.5 B5/0.5 D6/2");
    return track.Finish(loudness::Music);
}

std::vector<float> StarlightTheme() {
    constexpr std::array<Bar, 8> Bars = {{
        {"F2/4", "F3+A3+C4+E4", "A5/1 C6/1 E6/2"},
        {"D2/4", "D3+F3+A3+C4", "D6/1.5 C6/0.5 A5/2"},
        {"G2/4", "D3+G3+B3+D4", "G5/1 B5/1 D6/1 B5/1"},
        {"C2/4", "C3+G3+B3+E4", "C6/1.5 B5/0.5 G5/2"},
        {"A1/4", "C3+G3+A3+E4", "E5/1 A5/1 C6/2"},
        {"E2/4", "E3+G3+B3+D4", "B5/1.5 G5/0.5 E5/2"},
        {"D2/4", "D3+F3+A3+C4", "F5/1 A5/1 G5/1 D5/1"},
        {"C2/4", "C3+G3+C4+E4", "E5/3 G5/1"},
    }};
    Track track(72.0, Bars.size() * BeatsPerBar, Ends::Joined);
    double beat = 0.0;
    for (const Bar& bar : Bars) {
        track.Play({Pad, 0.06, 0.2, 0.6}, beat, std::string(bar.chord) + "/4");
        track.Play({ElectricPiano, 0.1, -0.25, 0.5}, beat, Broken(bar.chord));
        track.Play({SoftBass, 0.14, 0.0, 0.05}, beat, bar.bass);
        track.Play({Bell, 0.16, 0.15, 0.7}, beat, bar.melody);
        beat += BeatsPerBar;
    }
    return track.Finish(loudness::Music);
}

std::vector<float> BattleTheme() {
    constexpr Bar Close = {"E2", "E4+G#4+B4", "E5/1.5 -/2.5",
                           "-/1 C4/1 C4/0.5 C4/0.25 C4/0.25 C4/0.25 C4/0.25 C4/0.25 C4/0.25"};
    constexpr std::array<Bar, 18> Bars = {{
        {"A1", "E4+A4+C5", "A4/0.5 -/1 A4/0.5 -/1 C5/0.5 D5/0.5"},
        Close,

        {"A1", "E4+A4+C5", "A4/1.5 E5/1.5 D5/1"},
        {"A1", "E4+A4+C5", "C5/0.5 B4/0.5 A4/1 E4/1 A4/0.5 B4/0.5"},
        {"F1", "F4+A4+C5", "C5/1.5 F5/1.5 E5/1"},
        {"G1", "D4+G4+B4", "D5/0.5 C5/0.5 B4/1 G4/1 B4/1"},
        {"A1", "E4+A4+C5", "A4/1.5 E5/1.5 D5/1"},
        {"A1", "E4+A4+C5", "C5/0.5 D5/0.5 E5/1 A5/1 G5/1"},
        {"F1", "F4+A4+C5", "F5/1.5 E5/1.5 C5/1"},
        {"E2", "E4+G#4+B4", "B4/1 G#4/1 B4/1 E5/1"},

        {"C2", "E4+G4+C5", "G5/2 E5/1 G5/1"},
        {"G1", "D4+G4+B4", "F5/0.5 E5/0.5 D5/2 B4/1"},
        {"A1", "E4+A4+C5", "C5/1.5 D5/0.5 E5/1 A5/1"},
        {"F1", "F4+A4+C5", "A5/1.5 G5/0.5 F5/1 C5/1"},
        {"D2", "D4+F4+A4", "D5/1 F5/1 A5/1 F5/1"},
        {"F1", "F4+A4+C5", "F5/1.5 E5/0.5 C5/1 A4/1"},
        {"E2", "E4+G#4+B4", "E5/1.5 D5/0.5 B4/1 G#4/1"},
        Close,
    }};
    return March(144.0, "C2/1.5 C2/1 C2/1.5", Bars);
}

std::vector<float> BossTheme() {
    constexpr Bar Close = {"A1", "E4+G4+C#5", "A4/1.5 -/2.5",
                           "C4/0.5 C4/0.5 C4/0.5 C4/0.5 C4/0.25 C4/0.25 C4/0.5 C4/1"};
    constexpr std::array<Bar, 18> Bars = {{
        {"D2", "F4+A4+D5", "D4/0.5 -/0.5 D4/0.5 -/0.5 F4/0.5 E4/0.5 D4/0.5 C#4/0.5"},
        Close,

        {"D2", "F4+A4+D5", "D4/1 A4/1.5 G4/0.5 F4/1"},
        {"D2", "F4+A4+D5", "E4/0.5 F4/0.5 E4/0.5 D4/0.5 A4/2"},
        {"A#1", "F4+A#4+D5", "D4/1 A#4/1.5 A4/0.5 G4/1"},
        {"A1", "E4+G4+C#5", "A4/1.5 G4/0.5 E4/1 C#4/1"},
        {"D2", "F4+A4+D5", "D4/1 A4/1.5 C5/0.5 D5/1"},
        {"F1", "F4+A4+C5", "F5/1.5 E5/0.5 D5/1 C5/1"},
        {"G1", "G4+A#4+D5", "A#4/1 D5/1 G4/1 A#4/1"},
        {"A1", "E4+G4+C#5", "A4/2 C#5/1 E5/1"},

        {"A#1", "F4+A#4+D5", "F5/1.5 D5/1.5 F5/1"},
        {"C2", "E4+G4+C5", "G5/1.5 E5/1.5 G5/1"},
        {"D2", "F4+A4+D5", "A5/2 F5/1 D5/1"},
        {"D2", "F4+A4+D5", "C5/0.5 D5/0.5 F5/1 D5/2"},
        {"G1", "G4+A#4+D5", "D5/1 A#4/1 G4/1 A#4/1"},
        {"D#2", "G4+A#4+D#5", "G4/1 A#4/1 D#5/2"},
        {"A1", "E4+G4+C#5", "C#5/1 E5/1 G5/1 E5/1"},
        Close,
    }};
    return March(160.0, "C2/1 C2/0.5 C2/1 C2/0.5 C2/1", Bars);
}

std::vector<float> VictoryTheme() {
    // The fanfare is one bar long, and its answer is what the repeated part ends with.
    constexpr Bar Close = {"G2/3 D3/1", "D3+G3+B3+F4", "B5/1 A5/0.5 F5/0.5 G5/2"};
    constexpr std::array<Bar, 10> Bars = {{
        {"C2/3 G2/1", "C3+G3+C4+E4", "-/4"},
        Close,

        {"C2/3 G2/1", "C3+G3+C4+E4", "E5/1 G5/0.5 E5/0.5 C5/1 D5/1"},
        {"A1/3 E2/1", "C3+G3+A3+E4", "C5/1.5 B4/0.5 A4/1 C5/1"},
        {"F2/3 C3/1", "F3+A3+C4+E4", "A4/1 C5/0.5 A4/0.5 F5/1 E5/1"},
        {"G2/3 D3/1", "D3+G3+B3+D4", "D5/3 -/1"},
        {"C2/3 G2/1", "C3+G3+C4+E4", "E5/1 G5/0.5 E5/0.5 C6/1 B5/1"},
        {"A1/3 E2/1", "C3+G3+A3+E4", "A5/1.5 G5/0.5 E5/2"},
        {"F2/3 C3/1", "F3+A3+C4+E4", "F5/1 E5/0.5 D5/0.5 C5/1 A4/1"},
        Close,
    }};
    Track track(120.0, Bars.size() * BeatsPerBar, Ends::Joined);
    track.Play({Brass, 0.3, 0.1, 0.4}, 0.0, "C5+E5/0.5 G4+C5/0.25 C5+E5/0.25 E5+G5/1.25 -/0.25 D5+F5/0.5 E5+G5/0.8");
    track.Play({Kick, 0.6, 0.0, 0.1}, 0.0, "C2/1 C2/3");
    track.Play({Snare, 0.2, 0.05, 0.2}, 0.0, "-/3 C4/0.25 C4/0.25 C4/0.5");
    double beat = 0.0;
    for (const Bar& bar : Bars) {
        track.Play({Pad, 0.05, 0.2, 0.5}, beat, std::string(bar.chord) + "/4");
        track.Play({ElectricPiano, 0.16, -0.25, 0.35}, beat, Broken(bar.chord));
        track.Play({SoftBass, 0.19, 0.0, 0.05}, beat, bar.bass);
        track.Play({Flute, 0.2, 0.1, 0.5}, beat, bar.melody);
        track.Play({Shaker, 0.08, -0.4, 0.15}, beat, "-/0.5 C4/0.5 -/0.5 C4/0.5 -/0.5 C4/0.5 -/0.5 C4/0.25 C4/0.25");
        beat += BeatsPerBar;
    }
    return track.Finish(loudness::Music);
}

std::vector<float> NightTheme() {
    constexpr std::array<Bar, 12> Bars = {{
        {"D2/3 A2/1", "D3+A3+C4+F4", "A4/1.5 C5/0.5 D5/2"},
        {"G2/3 D3/1", "G3+B3+D4+F4", "B4/1 A4/0.5 G4/0.5 A4/2"},
        {"D2/3 A2/1", "D3+A3+C4+F4", "F5/1.5 E5/0.5 D5/1 C5/1"},
        {"A1/3 E2/1", "A3+C4+E4+G4", "A4/3 -/1"},
        {"A#1/3 F2/1", "A#3+D4+F4+A4", "D5/1.5 F5/0.5 A5/2"},
        {"C2/3 G2/1", "G3+C4+E4+G4", "G5/1 E5/1 C5/2"},
        {"F2/3 C3/1", "F3+A3+C4+E4", "A4/1 C5/1 E5/1 D5/1"},
        {"A1/3 E2/1", "A3+C#4+E4+G4", "C#5/3 -/1"},

        {"D2/4", "D3+A3+C4+F4", "-/4"},
        {"A#1/4", "A#3+D4+F4+A4", "-/4"},
        {"G2/4", "G3+A#3+D4+F4", "-/4"},
        {"A1/4", "A3+C#4+E4+G4", "-/3 E4/0.5 G4/0.5"},
    }};
    Track track(84.0, Bars.size() * BeatsPerBar, Ends::Joined);
    double beat = 0.0;
    for (const Bar& bar : Bars) {
        track.Play({Pad, 0.07, 0.2, 0.6}, beat, std::string(bar.chord) + "/4");
        track.Play({ElectricPiano, 0.12, -0.25, 0.5}, beat, Broken(bar.chord));
        track.Play({SoftBass, 0.16, 0.0, 0.05}, beat, bar.bass);
        track.Play({Flute, 0.2, 0.1, 0.6}, beat, bar.melody);
        track.Play({Wood, 0.05, -0.5, 0.5}, beat, "-/1.5 A5/0.5 -/1 E5/0.25 A5/0.75"); // something in the trees
        beat += BeatsPerBar;
    }
    track.Play({Bell, 0.09, 0.4, 0.7}, 8 * BeatsPerBar,
               "-/1 A5/0.5 D6/0.5 F6/1 E6/1 -/1 D6/0.5 A5/0.5 F5/2 -/1 G5/0.5 A#5/0.5 D6/1 A#5/1 C#6/1 E6/1 A5/2");
    return track.Finish(loudness::Music);
}

} // namespace sounds
