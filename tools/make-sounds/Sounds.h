/// The sample's own sounds, each as finished samples.
#pragma once

#include <vector>

namespace sounds {

/// 40 s in C major; from 10 s on it repeats.
std::vector<float> MenuTheme();
/// 30 s in A minor; from 3.3333 s on it repeats.
std::vector<float> BattleTheme();

std::vector<float> ButtonClick();
std::vector<float> Confirm();
std::vector<float> Cancel();
std::vector<float> Error();
std::vector<float> Reward();

} // namespace sounds
