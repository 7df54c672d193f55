/*
 * Turns the channel settings into what a phone build needs: named strings and, for Facebook and
 * Twitter, entries of a property list. GetInfoPlists receives the list by value, changes that copy
 * and returns it, so a caller must go on with the result.
 */
#include "sdk/channels/ChannelKitSettings.h"

namespace game::ZanthorS {

CLASS_TABLE_NAMED("ZanthorS.GoogleKitSetting", GoogleKitSetting, FIELD(gmsAppId), FIELD(clientId), FIELD(clientSecret),
                  METHOD(getInstance))
CLASS_TABLE_NAMED("ZanthorS.FacebookKitSetting", FacebookKitSetting, FIELD(appId), FIELD(graphHost),
                  METHOD(getInstance))
CLASS_TABLE_NAMED("ZanthorS.TwitterKitSetting", TwitterKitSetting, FIELD(ConsumerKey), FIELD(ConsumerSecret),
                  METHOD(getInstance))

engine::JsonValue GoogleKitSetting::GetStrings() const {
    engine::JsonValue strings;
    strings["gms_app_id"] = gmsAppId;
    strings["GOOGLE_CLIENT_ID"] = clientId;
    strings["GOOGLE_CLIENT_SECRET"] = clientSecret;
    return strings;
}

engine::JsonValue FacebookKitSetting::GetStrings() const {
    engine::JsonValue strings;
    strings["facebook_app_id"] = appId;
    // An appId of 123 gives the scheme "fb123", the same form that GetInfoPlists adds to the URL
    // schemes.
    strings["fb_login_protocol_scheme"] = "fb" + appId;
    return strings;
}

engine::JsonValue FacebookKitSetting::GetInfoPlists(engine::JsonValue dic) const {
    engine::JsonValue::Items schemes = UrlSchemes(dic);
    if (const engine::JsonValue* oldId = dic.Find("FacebookAppID")) {
        // The earlier id may be stored as a text or as a number; both 123 and "123" give "fb123".
        const engine::JsonValue oldScheme = "fb" + (oldId->IsText() ? *oldId->AsText() : oldId->NumberText());
        // Without this step a changed appId would leave its former scheme behind, and an unchanged
        // one would be listed twice.
        if (const auto found = std::ranges::find(schemes, oldScheme); found != schemes.end()) schemes.erase(found);
    }
    schemes.emplace_back("fb" + appId);
    SetUrlSchemes(dic, std::move(schemes));

    engine::JsonValue& queried = dic["LSApplicationQueriesSchemes"];
    // Adds just the missing schemes, so a list that has been through here before gets no repeats.
    for (const engine::JsonValue scheme : {"fbapi", "fb-messenger-api", "fbauth2", "fbshareextension"})
        if (!std::ranges::count(queried.GetItems(), scheme)) queried.Add(scheme);
    dic["FacebookAppID"] = appId;
    return dic;
}

engine::JsonValue TwitterKitSetting::GetStrings() const {
    engine::JsonValue strings;
    strings["twitter_consumer_key"] = ConsumerKey;
    strings["twitter_consumer_secret"] = ConsumerSecret;
    return strings;
}

engine::JsonValue TwitterKitSetting::GetInfoPlists(engine::JsonValue dic) const {
    AddNew(dic, "TwitterConsumerKey", ConsumerKey);
    AddNew(dic, "TwitterConsumerSecret", ConsumerSecret);
    return dic;
}

} // namespace game::ZanthorS
