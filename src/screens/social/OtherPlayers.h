/// What other players wrote or chose can be anything. These make it fit to be shown.
#pragma once

#include "records/UserPartsData.h"

namespace game::OtherPlayers {

/// Empty unless the text is a whole avatar.
UserPartsData AvatarOf(std::string_view avatarInfo);
/// For a name within a sentence: on one line, without tags, and cut short where it is longer than any that a player can
/// take.
std::string NameInSentence(std::string_view nick);

} // namespace game::OtherPlayers
