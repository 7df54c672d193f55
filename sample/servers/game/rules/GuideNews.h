/// What the guide in a player's garden speaks of, and the client can't know by itself: requests of friendship, chases,
/// the arena's rewards and sales.
#pragma once

#include "net/packets/ChatPackets.h"
#include "sample/servers/game/Call.h"

namespace standin {

/// What has come up for the caller's guide since it was last asked for. After a login that is all.
std::vector<game::ChatHushel> NewsForGuide(Call& call);

/// The news for one who is playing. A new chase waits for the next login: at such news the client asks for the list of
/// all chases, and takes no touch meanwhile.
std::vector<game::ChatHushel> NewsWhilePlaying(Call& call);

} // namespace standin
