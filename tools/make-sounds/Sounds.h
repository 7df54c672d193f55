/// The sample's own sounds, each as finished samples.
#pragma once

#include <vector>

namespace sounds {

/// 40 s in C major, played in a circle.
std::vector<float> MenuTheme();
/// The map by night: 34 s in D minor, played in a circle.
std::vector<float> NightTheme();
/// 30 s in A minor; from 3.3333 s on it repeats.
std::vector<float> BattleTheme();
/// 27 s in D minor; from 3 s on it repeats.
std::vector<float> BossTheme();
/// A fanfare, and from 4 s on a tune to count one's rewards by, which repeats.
std::vector<float> VictoryTheme();
/// A lullaby, for a garden that has the whole starlight set.
std::vector<float> StarlightTheme();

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

/// What bodies do.
std::vector<NamedSound> BodySounds();
/// The sounds of hits, skills and states, named like their effects.
std::vector<NamedSound> BattleSounds();
/// The sounds of the opening and of the gacha.
std::vector<NamedSound> ShowSounds();

} // namespace sounds
