/// The desktop's counterpart of a phone's key store. No key is written down: each is worked out from a random salt of
/// the installation and the system's own id, so a copy of the data folder doesn't give them away.
#pragma once

#include <string>
#include <string_view>

namespace game::Desktop {

/// 64 hexadecimal digits, the same for the same text as long as the client is installed. The text can't be got back.
std::string KeyFor(std::string_view text);

} // namespace game::Desktop
