/// What happens to a phone's application from outside. On a desktop nothing does, unless somebody stages it here.
#pragma once

#include <string>

namespace game::Desktop {

/// The player has followed a link into the game.
void OpenWithLink(const std::string& uri);
/// The link that was followed last; empty for none.
std::string& SavedLink();
/// The maker has granted a reward.
void AnnounceReward();

} // namespace game::Desktop
