/// What players call themselves and their medals. Everybody reads that, so it is checked whatever the client let pass.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

inline constexpr const char* BannedWord = "NICKNAME_MSG_FAIL2"; ///< the client's own word for it

/// `kind` begins the names of the settings for its length: "NICKNAME" has NICKNAME_MIN and NICKNAME_MAX.
void RequireName(const Call& call, const std::string& name, const std::string& kind);

} // namespace standin
