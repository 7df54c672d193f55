/// Keeps tokens, codes and keys out of texts that are logged or leave the device.
#pragma once

#include <string>
#include <string_view>

namespace game {

/// Puts "***" for each value whose name tells of a secret (`"gameToken": "abc"`, `?loginKey=abc`, `otp : 123`), and for
/// the login in an address. A secret without such a name beside it can't be known. JSON comes back without its layout.
std::string WithoutSecrets(std::string_view text);

} // namespace game
