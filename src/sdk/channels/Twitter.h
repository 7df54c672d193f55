/// The kit of a message network's sign-in channel: the player's profile there, and the values that its module holds.
#pragma once

#include "sdk/core/Result.h"

#include <functional>
#include <set>

namespace engine {
class JsonValue;
}

namespace game::ZanthorS {

class TwitterProfile {
public:
    TwitterProfile(engine::NullableText playerId, engine::NullableText twitterId, engine::NullableText nickname,
                   engine::NullableText profileImageURL, engine::NullableText formattedScreenName)
        : m_playerId(std::move(playerId)),
          m_twitterId(std::move(twitterId)),
          m_nickname(std::move(nickname)),
          m_profileImageURL(std::move(profileImageURL)),
          m_formattedScreenName(std::move(formattedScreenName)) {}

    const engine::NullableText& PlayerID() const { return m_playerId; }
    const engine::NullableText& TwitterID() const { return m_twitterId; }
    const engine::NullableText& Nickname() const { return m_nickname; }
    const engine::NullableText& ProfileImageURL() const { return m_profileImageURL; }
    const engine::NullableText& FormattedScreenName() const { return m_formattedScreenName; }
    std::string ToString() const;

private:
    engine::NullableText m_playerId;
    engine::NullableText m_twitterId;
    engine::NullableText m_nickname;
    engine::NullableText m_profileImageURL;
    engine::NullableText m_formattedScreenName;
};

class Twitter {
public:
    static constexpr std::int32_t CHANNEL_CODE = 12;
    static constexpr const char* VERSION = "2.0.0.4300.1";

    using RequestMyProfileDelegate = std::function<void(const Result&, const std::optional<TwitterProfile>&)>;

    /// The callback may be empty. It comes a frame later or more, and never where there is no native side.
    static void RequestMyProfile(RequestMyProfileDelegate callback);
    /// An object; null where there is no native side. Any other answer of the native side raises an Error.
    static engine::JsonValue GetValues(const std::set<std::string>& keys);
};

} // namespace game::ZanthorS
