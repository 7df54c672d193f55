/// What the channels' kits need when the application is built for a phone. A studio supplies the values as assets; none
/// belongs into a repository.
#pragma once

#include "sdk/core/KitSettings.h"

namespace game::ZanthorS {

class GoogleKitSetting : public Plugin {
    ENGINE_CLASS(GoogleKitSetting, Plugin)

public:
    static engine::Ref<GoogleKitSetting> getInstance() { return LoadOrMake<GoogleKitSetting>("GoogleKit"); }

    engine::JsonValue GetStrings() const override;

    std::string gmsAppId;
    std::string clientId;
    std::string clientSecret;
};

class FacebookKitSetting : public Plugin {
    ENGINE_CLASS(FacebookKitSetting, Plugin)

public:
    static engine::Ref<FacebookKitSetting> getInstance() { return LoadOrMake<FacebookKitSetting>("FacebookKit"); }

    engine::JsonValue GetStrings() const override;
    /// The URL scheme of this `appId` takes the place of an earlier one's.
    engine::JsonValue GetInfoPlists(engine::JsonValue dic) const override;

    std::string appId;
    /// Where profile pictures come from; the one value here that the running game reads.
    std::string graphHost = "graph.social.example";
};

class TwitterKitSetting : public Plugin {
    ENGINE_CLASS(TwitterKitSetting, Plugin)

public:
    static engine::Ref<TwitterKitSetting> getInstance() { return LoadOrMake<TwitterKitSetting>("TwitterKit"); }

    engine::JsonValue GetStrings() const override;
    /// Raises an Error for a property list that has one of the two already.
    engine::JsonValue GetInfoPlists(engine::JsonValue dic) const override;

    std::string ConsumerKey;
    std::string ConsumerSecret;
};

} // namespace game::ZanthorS
