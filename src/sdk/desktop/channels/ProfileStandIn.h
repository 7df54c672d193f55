/// The native side of the Profile and Util kits: what the device knows of who plays on it, and of itself.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/classes/ClassTable.h"

#include <vector>

namespace game::Desktop {

struct ProfileTag {
    ENGINE_RECORD(ProfileTag)
    std::string playerId;
    std::string characterId; ///< empty for a tag of the player
    std::string text;
};

struct ProfileState {
    ENGINE_RECORD(ProfileState)
    static constexpr const char* Section = "profile";
    std::string deviceId; ///< made at the first question
    engine::NullableText characterId;
    std::vector<ProfileTag> tags;
};

} // namespace game::Desktop
