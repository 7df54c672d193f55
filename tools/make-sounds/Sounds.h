/// The sample's own sounds, each as finished samples.
#pragma once

#include <vector>

namespace sounds {

/// 40 s in C major; from 10 s on it repeats.
std::vector<float> MenuTheme();
/// 30 s in A minor; from 3.3333 s on it repeats.
std::vector<float> BattleTheme();
/// A lullaby, for a garden that has the whole starlight set.
std::vector<float> StarlightTheme();

// What bodies do.
std::vector<float> Step();
std::vector<float> Swing();
std::vector<float> Thud();

std::vector<float> ButtonClick();
std::vector<float> Confirm();
std::vector<float> Cancel();
std::vector<float> Error();
/// A line that goes by itself.
std::vector<float> Notice();
std::vector<float> Reward();

struct NamedSound {
    const char* name;
    std::vector<float> samples;
};

/// The sounds of hits, skills and states, named like their effects.
std::vector<NamedSound> BattleSounds();
/// The sounds of the opening and of the gacha.
std::vector<NamedSound> ShowSounds();

} // namespace sounds
