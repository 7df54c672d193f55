/// The native side of the social kits: lists on the device in place of the networks.
#pragma once

#include "engine/classes/ClassTable.h"

#include <vector>

namespace game::Desktop {

/// Somebody whom the device's owner knows in a channel.
struct Acquaintance {
    ENGINE_RECORD(Acquaintance)
    std::int32_t channelCode = 0;
    std::string channelId;
    std::string name;
    std::string playerId; ///< empty for somebody who doesn't play
    bool hasInvitedOwner = false;
    bool isInvited = false;
};

struct SocialPost {
    ENGINE_RECORD(SocialPost)
    std::string text;
    std::string picture;
    std::string link;
};

struct SocialState {
    ENGINE_RECORD(SocialState)
    static constexpr const char* Section = "social";
    std::string ownerName = "Traveller";
    bool isGameAccountSignedIn = false;
    bool addsPlusScope = false;
    bool logsAppEvents = false;
    bool collectsAdvertiserId = false;
    std::vector<std::string> permissions;
    std::vector<Acquaintance> acquaintances;
    std::vector<SocialPost> posts;
};

} // namespace game::Desktop
