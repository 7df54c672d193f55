#include "tools/make-sounds/Sounds.h"
#include "tools/make-sounds/Synthesizer.h"

#include <tuple>

namespace sounds {

namespace {

constexpr double OneBeatASecond = 60.0;

} // namespace

// Each in three pitches, which take turns in the actions.
std::vector<NamedSound> BodySounds() {
    std::vector<NamedSound> sounds;
    for (const auto& [name, sole, grass] :
         {std::tuple("Step", "D4/0.08", "C4/0.05"), std::tuple("Step2", "C4/0.08", "-/0.01 C4/0.05"),
          std::tuple("Step3", "E4/0.08", "-/0.02 C4/0.04")}) {
        Track track(OneBeatASecond, 0.15, Ends::Open);
        track.Play({Wood, 1.0, 0.0, 0.02}, 0.0, sole);
        track.Play({Shaker, 0.3, 0.0, 0.02}, 0.0, grass);
        sounds.push_back({name, track.Finish(loudness::Body)});
    }
    for (const auto& [name, air] : {std::pair("Swing", "E4/0.03 A4/0.03 E5/0.03 A5/0.05"),
                                    std::pair("Swing2", "D4/0.03 G4/0.03 D5/0.04 F#5/0.05"),
                                    std::pair("Swing3", "F#4/0.04 B4/0.03 F#5/0.03 B5/0.04")}) {
        Track track(OneBeatASecond, 0.3, Ends::Open);
        track.Play({Shaker, 0.8, 0.0, 0.15}, 0.0, "C4/0.03 C4/0.03 C4/0.03 C4/0.06");
        track.Play({Flute, 0.25, 0.0, 0.1}, 0.0, air);
        sounds.push_back({name, track.Finish(loudness::Body)});
    }
    for (const auto& [name, ground] :
         {std::pair("Thud", "A4/0.05 E4/0.05 A3/0.1"), std::pair("Thud2", "G4/0.06 D4/0.05 G3/0.1"),
          std::pair("Thud3", "B4/0.04 F4/0.05 B3/0.1")}) {
        Track track(OneBeatASecond, 0.5, Ends::Open);
        track.Play({Kick, 0.6, 0.0, 0.12}, 0.0, "C2/0.25");
        track.Play({Wood, 1.2, 0.0, 0.15}, 0.0, ground);
        track.Play({Snare, 0.4, 0.0, 0.05}, 0.0, "C4/0.05");
        sounds.push_back({name, track.Finish(loudness::Event)});
    }
    return sounds;
}

std::vector<float> ButtonClick() {
    Track track(OneBeatASecond, 0.12, Ends::Open);
    track.Play({Wood, 1.0, 0.0, 0.05}, 0.0, "A5/0.1");
    return track.Finish(loudness::Button);
}

std::vector<float> Confirm() {
    Track track(OneBeatASecond, 0.8, Ends::Open);
    track.Play({Bell, 1.0, 0.0, 0.25}, 0.0, "G5/0.08 C6/0.3");
    track.Play({ElectricPiano, 0.5, 0.0, 0.1}, 0.0, "G4/0.08 C5/0.2");
    return track.Finish(loudness::Button);
}

std::vector<float> Cancel() {
    Track track(OneBeatASecond, 0.5, Ends::Open);
    track.Play({ElectricPiano, 1.0, 0.0, 0.15}, 0.0, "E5/0.08 A4/0.12");
    return track.Finish(loudness::Button);
}

std::vector<float> Error() {
    Track track(OneBeatASecond, 0.6, Ends::Open);
    track.Play({Strings, 1.0, 0.0, 0.08}, 0.0, "D#4+A4/0.1 -/0.05 D#4+A4/0.18");
    return track.Finish(loudness::Button);
}

std::vector<float> Notice() {
    Track track(OneBeatASecond, 0.5, Ends::Open);
    track.Play({Bell, 0.7, 0.0, 0.2}, 0.0, "D5/0.07 A5/0.15");
    track.Play({Wood, 0.4, 0.0, 0.05}, 0.0, "D5/0.07 A5/0.05");
    return track.Finish(loudness::Button);
}

std::vector<float> Reward() {
    Track track(OneBeatASecond, 2.4, Ends::Open);
    track.Play({Bell, 0.8, 0.2, 0.5}, 0.0, "C5/0.1 E5/0.1 G5/0.1 C6/0.1 E6/0.1 G6/0.6");
    track.Play({Brass, 0.35, -0.1, 0.4}, 0.0, "G4/0.1 -/0.1 G4/0.1 -/0.1 C5+E5+G5/0.8");
    track.Play({SoftBass, 0.6, 0.0, 0.1}, 0.4, "C3/0.8");
    return track.Finish(loudness::Event + loudness::OverMusic);
}

} // namespace sounds
