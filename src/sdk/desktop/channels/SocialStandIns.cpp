/*
 * Answers the Google, Facebook and Twitter kits from SocialState, which holds the owner's name,
 * acquaintances, posts and switches. Requests with a handler mostly run through Serve, which
 * checks the sign-in, does the work and replies; only the game account's own sign-in replies by
 * itself. People are picked from the single list of acquaintances by channel and a condition, then
 * written in the form of their channel by ProfileOf. The owner is put into the same form, so own
 * and foreign profiles have the same keys.
 */
#include "sdk/desktop/channels/SocialStandIns.h"

#include "sdk/channels/Facebook.h"
#include "sdk/channels/Google.h"
#include "sdk/channels/Twitter.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/desktop/StandIns.h"

namespace game::Desktop {

CLASS_TABLE_NAMED("Desktop.Acquaintance", Acquaintance, FIELD(channelCode), FIELD(channelId), FIELD(name),
                  FIELD(playerId), FIELD(hasInvitedOwner), FIELD(isInvited))
CLASS_TABLE_NAMED("Desktop.SocialPost", SocialPost, FIELD(text), FIELD(picture), FIELD(link))
CLASS_TABLE_NAMED("Desktop.SocialState", SocialState, FIELD(ownerName), FIELD(isGameAccountSignedIn),
                  FIELD(addsPlusScope), FIELD(logsAppEvents), FIELD(collectsAdvertiserId), FIELD(permissions),
                  FIELD(acquaintances), FIELD(posts))

namespace {

namespace Social {

using engine::JsonValue;
using Text = const std::string&;

constexpr std::int32_t Google = ZanthorS::Google::CHANNEL_CODE;
constexpr std::int32_t Facebook = ZanthorS::Facebook::CHANNEL_CODE;
constexpr std::int32_t Twitter = ZanthorS::Twitter::CHANNEL_CODE;

// A channel counts as signed in when Accounts has it connected. Google has a second way in: the
// flag that Authenticate sets, which lasts in the device's state without any connection in
// Accounts.
bool IsSignedIn(std::int32_t channelCode) {
    return Accounts::ConnectedChannelId(channelCode) ||
           (channelCode == Google && DeviceState::Read<SocialState>().isGameAccountSignedIn);
}

/// Replies with the keys that `work` gives, or with a failure while the owner isn't signed in to the channel.
void Serve(std::int32_t channelCode, std::int32_t handlerNum, const std::function<JsonValue()>& work) {
    // The work runs here, before Serve returns, so callers may capture their locals by reference.
    // It doesn't run at all without a sign-in, so a refused request changes no state.
    if (IsSignedIn(channelCode)) return Reply(handlerNum, Success(), work());
    Reply(handlerNum, Failure(ZanthorS::Result::NOT_AUTHENTICATED, "The channel isn't signed in"));
}

// Each channel has its own keys for the same facts, and even their spelling differs:
// "profileImageUrl" for Google, "profileImageURL" for Twitter. Keep them apart when changing one.
// A person of any channel but the first two gets the Twitter form.
JsonValue ProfileOf(const Acquaintance& person) {
    if (person.channelCode == Facebook)
        return Keys({{"playerId", person.playerId}, {"facebookId", person.channelId}, {"name", person.name}});
    if (person.channelCode == Google)
        return Keys({{"playerId", person.playerId},
                     {"googleId", person.channelId},
                     {"nickname", person.name},
                     {"profileImageUrl", ""}});
    return Keys({{"playerId", person.playerId},
                 {"twitterId", person.channelId},
                 {"nickname", person.name},
                 {"profileImageURL", ""},
                 {"formattedScreenName", "@" + person.name}});
}

JsonValue OwnersProfile(std::int32_t channelCode) {
    const ChannelAccount account = Accounts::DeviceAccount(channelCode);
    // The owner is dressed up as an acquaintance so that ProfileOf can write both. The values
    // follow the field order of Acquaintance: channel, channel id, name, player id.
    return ProfileOf({channelCode, account.channelId, DeviceState::Read<SocialState>().ownerName, account.playerId});
}

auto RequestMyProfile(std::int32_t channelCode, const char* key) {
    // This lambda is registered and called much later, so it copies what it needs. Of the key it
    // copies only the pointer, which must therefore point to a text that lasts, such as a literal.
    return [=](std::int32_t handlerNum) {
        Serve(channelCode, handlerNum, [&] { return Keys({{key, OwnersProfile(channelCode)}}); });
    };
}

// The condition goes through std::invoke, so it may be a function such as Plays or a pointer to a
// bool field such as hasInvitedOwner.
JsonValue ProfilesOf(std::int32_t channelCode, const auto& isWanted) {
    JsonValue profiles = JsonValue::List();
    for (const Acquaintance& person : DeviceState::Read<SocialState>().acquaintances)
        if (person.channelCode == channelCode && std::invoke(isWanted, person)) profiles.Add(ProfileOf(person));
    return profiles;
}

bool Plays(const Acquaintance& person) {
    return !person.playerId.empty();
}

/// What is no JSON array of texts gives none.
std::vector<std::string> TextsOf(Text json) {
    std::vector<std::string> texts;
    engine::FromJsonText(json, texts);
    return texts;
}

/// The entries of the owner's profile that the JSON array names.
JsonValue OwnersEntries(std::int32_t channelCode, Text names) {
    const JsonValue profile = OwnersProfile(channelCode);
    JsonValue entries = JsonValue::Object();
    // Names that the profile doesn't have are left out without an error. For Facebook,
    // ["name","age"] gives an object with "name" alone.
    for (Text name : TextsOf(names))
        if (const JsonValue* entry = profile.Find(name)) entries[name] = *entry;
    return entries;
}

// Makes a native setter for whichever flag the pointer names, so the on/off calls need no function
// each.
auto Switch(bool SocialState::* flag) {
    return [flag](bool isOn) { DeviceState::Change<SocialState>([&](SocialState& state) { state.*flag = isOn; }); };
}

void Authenticate(std::int32_t handlerNum) {
    // Only the flag is set; no account is connected. From here on IsSignedIn is true for Google,
    // so the requests for the profile and the friends are served.
    DeviceState::Change<SocialState>([](SocialState& state) { state.isGameAccountSignedIn = true; });
    // The result is spelled out because this reply carries the game account's own domain, not the
    // one that Success() would give.
    Reply(handlerNum, {ZanthorS::Result::GOOGLEPLUS_DOMAIN, ZanthorS::Result::SUCCESS, "Success"});
}

void RequestGameFriends(std::int32_t handlerNum) {
    // One list and its opposite: with Plays and its negation every Google acquaintance lands in
    // exactly one of the two.
    Serve(Google, handlerNum, [] {
        return Keys({{"appFriendProfileList", ProfilesOf(Google, &Plays)},
                     {"nonAppFriendProfileList", ProfilesOf(Google, std::not_fn(&Plays))}});
    });
}

// The condition is copied into the registered lambda, as it has to outlive this call.
auto RequestPeople(auto isWanted) {
    return [=](std::int32_t handlerNum) {
        Serve(Facebook, handlerNum, [&] { return Keys({{"facebookProfileList", ProfilesOf(Facebook, isWanted)}}); });
    };
}

/// Invites all who don't play and have no invitation yet.
void InviteFriends(Text, Text, std::int32_t handlerNum) {
    Serve(Facebook, handlerNum, [] {
        // Marking people and collecting their ids happen in the same change, so the reply names
        // just those who were newly invited. std::exchange must stay last in the condition: it
        // sets isInvited whenever it is reached, and the earlier tests keep it from players and
        // other channels. If Ann plays, Bo has no invitation and Cy has one, only Bo's id is
        // returned, and a second call returns an empty list.
        return DeviceState::Change<SocialState>([](SocialState& state) {
            JsonValue ids = JsonValue::List();
            for (Acquaintance& person : state.acquaintances)
                if (person.channelCode == Facebook && !Plays(person) && !std::exchange(person.isInvited, true))
                    ids.Add(person.channelId);
            return Keys({{"facebookIdList", ids}});
        });
    });
}

void DeleteInviters(Text idList, std::int32_t handlerNum) {
    // The ids are read once, before the sign-in is checked. Those that match nobody have no
    // effect.
    Serve(Facebook, handlerNum, [ids = TextsOf(idList)] {
        DeviceState::Change<SocialState>([&](SocialState& state) {
            for (Acquaintance& person : state.acquaintances)
                if (person.channelCode == Facebook && std::ranges::count(ids, person.channelId))
                    person.hasInvitedOwner = false;
        });
        // There is nothing to tell beyond the success itself, so the reply gets an empty value.
        return JsonValue();
    });
}

void Post(const SocialPost& post, std::int32_t handlerNum) {
    Serve(Facebook, handlerNum, [&] {
        DeviceState::Change<SocialState>([&](SocialState& state) { state.posts.push_back(post); });
        return JsonValue();
    });
}

// Needs no sign-in and gives no reply. New permissions are added to those already held, each once;
// none is ever taken away here.
void AddPermissions(Text permissions) {
    DeviceState::Change<SocialState>([&](SocialState& state) {
        for (Text permission : TextsOf(permissions))
            if (!std::ranges::count(state.permissions, permission)) state.permissions.push_back(permission);
    });
}

void RequestProfiles(Text names, std::int32_t handlerNum) {
    Serve(Facebook, handlerNum, [&] { return Keys({{"profiles", OwnersEntries(Facebook, names)}}); });
}

// The answer is the return value, so there is no handler to give a failure to. Without a sign-in
// the caller gets an empty object, as if none of the keys were known.
std::string GetValues(Text keys) {
    return (IsSignedIn(Twitter) ? OwnersEntries(Twitter, keys) : JsonValue::Object()).ToText();
}

} // namespace Social

} // namespace

void AddSocialKits(NativeRegistry& natives) {
    using namespace Social;
    natives.Class(NativeNames::Kit("Google"))
        .Field("VERSION", Version)
        .Static("ztg_google_setAddPlusScope", Switch(&SocialState::addsPlusScope))
        .Static("ztg_google_getAddPlusScope", [] { return DeviceState::Read<SocialState>().addsPlusScope; })
        .Static("ztg_google_authenticate", &Authenticate)
        .Static("ztg_google_requestMyProfile", RequestMyProfile(Google, "googleProfile"))
        .Static("ztg_google_requestFriends", &RequestGameFriends);

    natives.Class(NativeNames::Kit("Facebook"))
        .Field("VERSION", Version)
        .Static("ztg_facebook_requestMyProfile", RequestMyProfile(Facebook, "facebookProfile"))
        .Static("ztg_facebook_requestFriends", RequestPeople(&Plays))
        .Static("ztg_facebook_inviteFriends", &InviteFriends)
        .Static("ztg_facebook_requestInviters", RequestPeople(&Acquaintance::hasInvitedOwner))
        .Static("ztg_facebook_deleteInviters", &DeleteInviters)
        .Static("ztg_facebook_postPhoto",
                [](Text message, Text path, std::int32_t handlerNum) { Post({message, path, ""}, handlerNum); })
        .Static("ztg_facebook_postStatusUpdateWithMessage",
                [](Text message, Text, Text picture, Text link, Text, Text, std::int32_t handlerNum) {
                    // A post has room for a text, a picture and a link. The other arguments have
                    // no name in the list above and are dropped.
                    Post({message, picture, link}, handlerNum);
                })
        .Static("ztg_facebook_postStatusUpdate",
                [](Text name, Text picture, Text link, Text, Text, Text, std::int32_t handlerNum) {
                    // Here the name takes the place of the message, since this call's first
                    // argument becomes the post's text.
                    Post({name, picture, link}, handlerNum);
                })
        .Static("ztg_facebook_addPermissions", &AddPermissions)
        .Static("ztg_facebook_requestProfiles", &RequestProfiles)
        .Static("ztg_facebook_setAutoLogAppEventsEnabled", Switch(&SocialState::logsAppEvents))
        .Static("ztg_facebook_initialize", [] {}) // lists need no start
        .Static("ztg_facebook_setAdvertiserIDCollectionEnabled", Switch(&SocialState::collectsAdvertiserId));

    natives.Class(NativeNames::Kit("Twitter"))
        .Field("VERSION", Version)
        .Static("ztg_twitter_requestMyProfile", RequestMyProfile(Twitter, "twitterProfile"))
        .Static("ztg_twitter_getValues", &GetValues);
}

} // namespace game::Desktop
