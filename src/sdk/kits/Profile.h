/// Tells the platform SDK who is playing.
#pragma once

#include <string_view>

namespace game::ZanthorS {

class Profile {
public:
    /// The player's number; empty for nobody.
    // TODO: tell the SDK.
    static void SetCharacterID(std::string_view characterID) {}
};

} // namespace game::ZanthorS
