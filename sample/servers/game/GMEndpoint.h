/// What the developers' GM tool asks of the test server: an account is changed without the game's rules.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// Carries out a request of `game::GMTool`. Refuses one for an account, a medal, a character or an item that there
/// isn't.
void CarryOutForGM(Call& call, std::string_view json);

} // namespace standin
