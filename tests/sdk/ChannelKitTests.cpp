/*
 * Checks the channel kits through one table of cases and a fixture for what a table can't express.
 * A case prepares the stored device state, calls a kit, and turns whatever its callback receives
 * into one line of text, which is compared with the expected line. The Shown overloads and Telling
 * do that conversion for every kind of data, so a new case seldom needs its own formatting. The
 * fixture takes the other direction: it registers a callback, feeds a hand-written reply to its
 * handler number and reads the same kind of text back. Stored state must be written before the
 * call that reads it.
 */
#include "engine/base/Files.h"
#include "engine/draw/assets/Texture.h"
#include "engine/platform/Folders.h"
#include "sdk/channels/ChannelKitSettings.h"
#include "sdk/channels/Facebook.h"
#include "sdk/channels/GameCenter.h"
#include "sdk/channels/Google.h"
#include "sdk/channels/PluginsGameCenter.h"
#include "sdk/channels/SignInWithApple.h"
#include "sdk/channels/Twitter.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/desktop/channels/ProfileStandIn.h"
#include "sdk/desktop/channels/SocialStandIns.h"
#include "sdk/game/Configuration.h"
#include "sdk/game/Plugins.h"
#include "sdk/kits/Profile.h"
#include "sdk/kits/Util.h"
#include "tests/ExpectedErrors.h"
#include "tests/sdk/KitCases.h"

using namespace game;
using namespace game::ZanthorS;
using engine::Format;
using engine::JsonValue;

namespace {

using Report = KitCase::Report;

/// Player "P" is connected to every channel, and knows somebody who plays and somebody who doesn't.
void PrepareChannels() {
    // Channel 1 is read by the Facebook cases, 5 by the Google ones and 12 by the Twitter ones.
    // All three ids belong to player "P".
    Desktop::DeviceState::Write(Desktop::AccountsState{"P", "KR", {{1, "F", "P"}, {5, "G", "P"}, {12, "T", "P"}}});
    Desktop::SocialState social;
    social.ownerName = "Me";
    // An empty fourth value means that the person doesn't play. The flag on Ann makes her an
    // inviter, which the inviter cases depend on.
    social.acquaintances = {
        {1, "F1", "Ann", "P1", true}, {1, "F2", "Bob", ""}, {5, "G1", "Cy", "P2"}, {5, "G2", "Di", ""}};
    Desktop::DeviceState::Write(social);
}

// The overloads for plain types have to stand above the templates that call Shown on their
// contents. For a standard type such as std::string, a template finds only the overloads declared
// before it.
std::string Shown(const std::string& text) {
    return text;
}
std::string Shown(std::int32_t number) {
    return std::to_string(number);
}
std::string Shown(const engine::Ref<engine::Texture>& texture) {
    return texture ? Format("{0}x{1}", texture->Width(), texture->Height()) : "none";
}
std::string Shown(const Facebook::TextMap& texts) {
    std::string shown;
    // Each entry ends in a semicolon, the last one too, as in "name=Me;facebookId=F;".
    for (const auto& [key, text] : texts)
        shown += key + "=" + text + ";";
    return shown;
}
// The return type is spelled out so that this overload drops out for types without a ToString,
// instead of failing to compile when it is chosen.
auto Shown(const auto& profile) -> decltype(profile.ToString()) {
    return profile.ToString();
}
template <class T>
std::string Shown(const std::optional<T>& value) {
    // The content is shown by the overload for its own type, so a missing profile and a missing
    // text both read "none".
    return value ? Shown(*value) : "none";
}
template <class T>
std::string Shown(const engine::NullableList<T>& list) {
    std::string shown;
    // An absent list is walked as well and must yield no entries. The text keeps three states
    // apart: "none" for absent, "{}" for empty and "{a;}" for one entry.
    for (const T& entry : list)
        shown += Shown(entry) + ";";
    return list.IsPresent() ? "{" + shown + "}" : "none";
}

/// A callback of any kit: it reports the result's code and the data.
auto Telling(Report report) {
    return [report](const Result& result, const auto&... data) {
        // The fold starts with the code in hexadecimal and appends a space and the text of each
        // further argument. Code 0x30003 with two absent lists gives "30003 none none", and a
        // callback without data gives the code alone.
        report((Format("{0:X}", result.Code()) + ... + (" " + Shown(data))));
    };
}

auto TellingLastPost(Report report) {
    return [report](const Result&) {
        // Reads the post at index 0, so it suits cases that make a single post. If nothing was
        // posted, at() throws and the case fails.
        const Desktop::SocialPost post = Desktop::DeviceState::Read<Desktop::SocialState>().posts.at(0);
        report(Format("{0} {1} {2}", post.text, post.picture, post.link));
    };
}

// Each row holds a name, the action and the exact text it must report. The name should be unique,
// as it tells the rows apart when a case fails.
const KitCase ChannelCases[] = {
    {"GoogleProfileWithoutSignIn", [](Report report) { Google::RequestMyProfile(Telling(report)); }, "30001 none"},
    {"GoogleProfileAfterSignIn",
     [](Report report) {
         // The channel id has no player yet, so PlayerId comes out empty. No social state is
         // written, and the nickname is therefore "Traveller" and not "Me".
         Desktop::DeviceState::Write(Desktop::AccountsState{"P", "KR", {{5, "G", ""}}});
         Google::Authenticate([=](const Result&) { Google::RequestMyProfile(Telling(report)); });
     },
     "0 [GoogleProfile] PlayerId(), GoogleId(G), Nickname(Traveller), ProfileImageUrl()"},
    {"GoogleFriends",
     [](Report report) {
         // The callback gets two lists: friends who play come first, here Cy, and those who don't
         // come second, here Di.
         PrepareChannels();
         Google::RequestFriends(Telling(report));
     },
     "0 {[GoogleProfile] PlayerId(P2), GoogleId(G1), Nickname(Cy), ProfileImageUrl();} "
     "{[GoogleProfile] PlayerId(), GoogleId(G2), Nickname(Di), ProfileImageUrl();}"},
    {"GoogleScope",
     [](Report report) {
         Google::SetAddPlusScope(true);
         report(Format("{0}", Google::GetAddPlusScope()));
     },
     "True"},

    {"FacebookProfile",
     [](Report report) {
         PrepareChannels();
         Facebook::RequestMyProfile(Telling(report));
     },
     "0 [FacebookProfile] PlayerId(P), FacebookId(F), Name(Me)"},
    {"FacebookFriends",
     [](Report report) {
         // Only Ann is listed, because Bob has no player id.
         PrepareChannels();
         Facebook::RequestFriends(Telling(report));
     },
     "0 {[FacebookProfile] PlayerId(P1), FacebookId(F1), Name(Ann);}"},
    {"FacebookInvitation",
     [](Report report) {
         // The invitation goes the other way and reaches Bob alone, as Ann already plays.
         PrepareChannels();
         Facebook::InviteFriends("Come", "Play", Telling(report));
     },
     "0 {F2;}"},
    {"FacebookInviterKept",
     [](Report report) {
         // An empty list of ids deletes nobody, and a null callback is accepted. Ann must still be
         // there afterwards.
         PrepareChannels();
         Facebook::DeleteInviters({}, nullptr);
         Facebook::RequestInviters(Telling(report));
     },
     "0 {[FacebookProfile] PlayerId(P1), FacebookId(F1), Name(Ann);}"},
    {"FacebookInviterDeleted",
     [](Report report) {
         PrepareChannels();
         // The inviters are requested inside the callback so that the deletion is done by then.
         // The answer is an empty list, not an absent one.
         Facebook::DeleteInviters({"F1"}, [=](const Result&) { Facebook::RequestInviters(Telling(report)); });
     },
     "0 {}"},
    {"FacebookEntries",
     [](Report report) {
         // "age" is not a known entry and is left out without making the whole request fail.
         PrepareChannels();
         Facebook::RequestProfiles({"name", "age", "facebookId"}, Telling(report));
     },
     "0 name=Me;facebookId=F;"},
    {"FacebookStatusWithMessage",
     [](Report report) {
         PrepareChannels();
         // This overload begins with a message, and the message becomes the text of the post.
         Facebook::PostStatusUpdate("message", "name", "picture", "link", "caption", "description",
                                    TellingLastPost(report));
     },
     "message picture link"},
    {"FacebookStatusWithExtras",
     [](Report report) {
         PrepareChannels();
         // This overload has no message, so the name takes its place as the text. The extras do
         // not disturb the picture or the link.
         Facebook::PostStatusUpdate("name", "picture", "link", "caption", "description", Facebook::TextMap{{"a", "b"}},
                                    TellingLastPost(report));
     },
     "name picture link"},
    {"FacebookPhoto",
     [](Report report) {
         PrepareChannels();
         Facebook::PostPhoto("Look", *engine::Texture::Make(3, 2), [=](const Result&) {
             // The post holds the full path of the saved picture. The folder is cut off because it
             // differs between runs, and the file is decoded again to show that it is a real
             // picture 3 pixels wide.
             const std::string path = Desktop::DeviceState::Read<Desktop::SocialState>().posts.at(0).picture;
             report(Format("{0} {1}", path.substr(engine::Folders::PersistentData().size()),
                           engine::Picture::FromBytes(*engine::Files::Read(path))->Width()));
         });
     },
     "/PostPhoto.png 3"},
    {"FacebookSwitches",
     [](Report report) {
         Facebook::Initialize();
         Facebook::SetAutoLogAppEventsEnabled(true);
         Facebook::SetAdvertiserIDCollectionEnabled(false);
         // The same permission is given twice and must be stored once.
         Facebook::AddPermissions({"email", "email"});
         const auto social = Desktop::DeviceState::Read<Desktop::SocialState>();
         report(Format("{0} {1} {2}", social.logsAppEvents, social.collectsAdvertiserId,
                       engine::ToJsonText(social.permissions)));
     },
     R"(True False ["email"])"},
    {"FacebookPictures",
     [](Report report) {
         // The picture and its thumbnail differ only in the size asked for. A profile without an
         // id has no address at all, which reads "none".
         const FacebookProfile profile({}, "7", {});
         report(Format("{0} {1} {2}", profile.ProfileImageURL(), profile.ProfileThumbnailImageURL(),
                       Shown(FacebookProfile({}, {}, {}).ProfileImageURL())));
     },
     "http://graph.social.example/7/picture?type=large http://graph.social.example/7/picture?type=small none"},

    {"TwitterProfile",
     [](Report report) {
         PrepareChannels();
         Twitter::RequestMyProfile(Telling(report));
     },
     "0 [TwitterProfile] PlayerID(P), TwitterID(T), Nickname(Me), ProfileImageURL(), formattedScreenName(@Me)"},
    {"TwitterValues",
     [](Report report) {
         PrepareChannels();
         // The values are returned directly, with no callback, and the unknown "age" is missing
         // from the object.
         report(Twitter::GetValues({"twitterId", "age"}).ToText());
     },
     R"({"twitterId":"T"})"},

    {"GameCenterSignIn",
     [](Report report) {
         // A null callback must be tolerated even though the channel is not supported here. The
         // second call shows the full result that such a channel gives.
         GameCenter::Authenticate(nullptr);
         GameCenter::Authenticate([=](const Result& result) { report(result.ToString()); });
     },
     "[Result] Domain(ZANTHORS_DOMAIN), Code(0x00030003), DetailCode(-1), Message(Not supported channel)"},
    {"GameCenterFriends", [](Report report) { GameCenter::RequestFriends(Telling(report)); }, "30003 none none"},
    {"GameCenterPicture", [](Report report) { GameCenterProfile({}, "C", {}).LoadProfileImage(Telling(report)); },
     "30003 none"},
    {"GameCenterThumbnail",
     [](Report report) { GameCenterProfile({}, "C", {}).LoadProfileThumbnailImage(Telling(report)); }, "30003 none"},
    {"GameCenterStatus",
     [](Report report) {
         // The status arrives without any sign-in having been asked for. It is cast to int because
         // the text holds its number.
         GameCenter::ObserveAuthStatus([=](GameCenterAuthStatus status) {
             report(Format("{0} {1} {2}", static_cast<int>(status), GameCenter::IsAuthenticated(),
                           Shown(GameCenter::PlayerID())));
         });
     },
     "2 False none"},
    {"AppleCredential", [](Report report) { SignInWithApple::GetCredentialStateForUserID("A", Telling(report)); },
     "30003 -1"},
    {"AppleScopes",
     [](Report report) {
         // Setting the scopes has no effect here: reading them back gives "none", just like the
         // user id.
         SignInWithApple::SetRequestedScopes({"email"});
         report(Shown(SignInWithApple::RequestedScopes()) + " " + Shown(SignInWithApple::UserID()));
     },
     "none none"},

    {"PlayerTags",
     [](Report report) {
         // Tag "a" belongs to the player and tag "b" to character "7". The request without a
         // character must return only "a".
         Profile::SetTag("a", nullptr);
         Profile::SetTag("b", "7", nullptr);
         Profile::RequestMyTag(Telling(report));
     },
     "0 {a;}"},
    {"CharacterTags",
     [](Report report) {
         Profile::SetTag("a", nullptr);
         // The same two tags are read from the character's side, inside the callback of the second
         // call, and only "b" may appear.
         Profile::SetTag("b", "7", [=](const Result&) { Profile::RequestMyTag("7", Telling(report)); });
     },
     "0 {b;}"},
    {"CharacterID",
     [](Report report) {
         Profile::SetCharacterID("7");
         // The first value has to be read before the next line clears it, since both calls write
         // to the same field.
         const std::string set = Shown(Desktop::DeviceState::Read<Desktop::ProfileState>().characterId);
         Profile::SetCharacterID(std::nullopt);
         report(set + " " + Shown(Desktop::DeviceState::Read<Desktop::ProfileState>().characterId));
     },
     "7 none"},
    {"Device",
     [](Report report) {
         using ZanthorS::Util;
         // The key is fetched twice to show that it stays the same between calls, and it must have
         // 32 characters.
         const engine::NullableText key = Util::GetZTDeviceKey();
         report(Format("{0} {1} {2} {3}", key->size(), key == Util::GetZTDeviceKey(), Util::GetTimeZone()->size(),
                       Shown(Util::GetPlatformADID())));
     },
     "32 True 5 none"},
};

class ChannelKits : public SdkFixture {
protected:
    /// What the handler's callback reports of a successful reply with these further members.
    std::string Decoded(std::int32_t handlerNum, std::string_view members) {
        // Set before the reply goes out, so a callback that is not reached can be told from one
        // that reported something.
        m_seen = "no call";
        // Doubled braces are literal ones in the format. Handler 7 with the member "authStatus":1
        // gives {"handlerNum":7,"result":{"code":0},"authStatus":1}. The text is read right after
        // Answer, so the reply has to be delivered before that returns.
        Answer(Format(R"({{"handlerNum":{0},"result":{{"code":0}},{1}}})", handlerNum, members));
        return m_seen;
    }

    std::string m_seen;
    const Report m_report = [this](std::string seen) { m_seen = std::move(seen); };
};

TEST_F(ChannelKits, AnAbsentListIsNoEmptyOneAndADamagedOneReachesNobody) {
    const std::int32_t friends = GameCenterCallback::SetRequestFriendsCallback(Telling(m_report));
    // The first list is present but empty and the second has no key in the reply, hence "{}" and
    // "none".
    EXPECT_EQ(Decoded(friends, R"("appFriendProfileList":[])"), "0 {} none");
    const ExpectedErrors expected("is no object");
    // One entry that is no object spoils the whole reply: an error is logged and the callback does
    // not run, so it never sees half a list.
    EXPECT_EQ(Decoded(friends, R"("appFriendProfileList":["C"])"), "no call");
}

TEST_F(ChannelKits, RepliesOfOtherPlatformsAreReadByTheirOwnKeys) {
    const std::int32_t profile = GameCenterCallback::SetRequestMyProfileCallback(Telling(m_report));
    // The profile is read under exactly this spelling of the key. The next check sends the other
    // spelling and gets no profile. The id 7 comes as a number and is read as text.
    EXPECT_EQ(Decoded(profile, R"("gameCeterProfile":{"playerId":"P","gameCenterId":7})"),
              "0 [GameCenterProfile] PlayerId(P), GameCenterId(7), nickname()");
    EXPECT_EQ(Decoded(profile, R"("gameCenterProfile":{})"), "0 none");
    EXPECT_EQ(Decoded(SignInWithAppleCallback::SetCredentialStateForUserIDCallback(Telling(m_report)),
                      R"("credentialState":2)"),
              "0 2");
    // This callback receives a status and no Result, so Telling does not fit it.
    const auto onStatus = [&](GameCenterAuthStatus status) { m_report(Shown(static_cast<int>(status))); };
    EXPECT_EQ(Decoded(GameCenterCallback::SetObserveAuthStatusCallback(onStatus), R"("authStatus":1)"), "1");
}

TEST_F(ChannelKits, AProfilePictureComesOnlyFromTheCacheAndHasItsOwnSize) {
    const std::string cache = engine::Folders::TemporaryCache();
    const std::string png = engine::Picture(3, 2).ToPng();
    // All three files must exist first. The second is a proper picture outside the cache, so
    // "none" for it can't be put down to a missing file.
    ASSERT_TRUE(engine::Files::Write(cache + "/me.png", png) && engine::Files::Write(cache + "/../secret.png", png) &&
                engine::Files::Write(cache + "/torn.png", "no picture"));
    const std::int32_t picture = GameCenterCallback::SetLoadProfileImageCallback(Telling(m_report));
    // A readable picture keeps its own size of 3x2, whatever the reply claims. For the torn file
    // the size of the reply is used but kept within limits: 2000000000 becomes 2048 and -1 becomes
    // 1.
    for (const auto& [name, expected] :
         {std::pair{"me.png", "0 3x2"}, {"../secret.png", "0 none"}, {"gone.png", "0 none"}, {"torn.png", "0 2048x1"}})
        EXPECT_EQ(Decoded(picture, Format(R"("imageFileName":"{0}","imageWidth":2000000000,"imageHeight":-1)", name)),
                  expected)
            << name;
}

TEST_F(ChannelKits, WithoutANativeSideNobodyAnswers) {
    Configuration::SetUseLog(true);
    PretendPlatform("linux");
    Google::Authenticate(Telling(m_report));
    GameCenter::Authenticate(Telling(m_report));
    Facebook::PostPhoto("Look", *engine::Texture::Make(1, 1), Telling(m_report));
    m_engine.RunFrames(3);
    // Still the initial empty text, since Decoded was not called in this test. Three frames have
    // given late answers time to arrive.
    EXPECT_EQ(m_seen, "");
    EXPECT_FALSE(engine::Files::Exists(engine::Folders::PersistentData() + "/PostPhoto.png"));
    EXPECT_TRUE(Twitter::GetValues({}).IsNull());
    // A missing version text would give npos, the largest value, and this comparison would still
    // pass. That is why the next line checks that the text is there.
    EXPECT_LT(m_log.find("[Google] Authenticate"), m_log.find("1.2.0.4000(0.0.0.0000)"));
    EXPECT_TRUE(WasLogged("1.2.0.4000(0.0.0.0000)"));
}

TEST_F(ChannelKits, TheSettingsEditAPropertyList) {
    FacebookKitSetting::getInstance()->appId = "2";
    const JsonValue before = *JsonValue::Parse(R"({"CFBundleURLTypes":[{"CFBundleURLSchemes":["fb1","own"]}],)"
                                               R"("LSApplicationQueriesSchemes":["fbauth2"],"FacebookAppID":"1"})");
    // The old app id in the list is "1", so its scheme "fb1" gives way to "fb2", while "own"
    // stays. "fbauth2" is already listed and is not added twice.
    const JsonValue after = FacebookKitSetting::getInstance()->GetInfoPlists(before);
    EXPECT_EQ(after.ToText(),
              R"({"CFBundleURLTypes":[{"CFBundleURLSchemes":["own","fb2"]}],"LSApplicationQueriesSchemes":)"
              R"(["fbauth2","fbapi","fb-messenger-api","fbshareextension"],"FacebookAppID":"2"})");
    // A second pass over its own result changes nothing.
    EXPECT_EQ(FacebookKitSetting::getInstance()->GetInfoPlists(after), after);

    const auto twitter = TwitterKitSetting::getInstance();
    twitter->ConsumerKey = "k";
    const auto google = GoogleKitSetting::getInstance();
    google->gmsAppId = "g";
    EXPECT_EQ(FacebookKitSetting::getInstance()->GetStrings().ToText(),
              R"({"facebook_app_id":"2","fb_login_protocol_scheme":"fb2"})");
    EXPECT_EQ(twitter->GetStrings().ToText(), R"({"twitter_consumer_key":"k","twitter_consumer_secret":""})");
    EXPECT_EQ(google->GetStrings().ToText(), R"({"gms_app_id":"g","GOOGLE_CLIENT_ID":"","GOOGLE_CLIENT_SECRET":""})");
    // Unlike the Facebook setting, applying the Twitter one to its own result has to end in an
    // error.
    EXPECT_THROW(twitter->GetInfoPlists(twitter->GetInfoPlists(before)), engine::Error);
}

TEST_F(ChannelKits, TheGameServiceShowsWhatWasCompleteAndTheBestScores) {
    PluginsGameCenter& service = Plugins::gameCenter();
    const std::string ids[] = {"first_win", "half_way", "without_percent"};
    // There are three ids but only two percentages, and the third id must do no harm. Only the
    // first reached 100, so the sheet shows one row; 99 is not enough.
    service.ReportAchievements(ids, std::array{100, 99});
    service.ShowAchievements();
    Play("expect Sheet/Row \"First win\"\n expect no Sheet/Row#2\n back\n wait gone Sheet");

    // A score of 0 leaves no row. 5,000,000,000 does not fit in 32 bits and must survive
    // unshortened, and the later 1 must not replace it as the best.
    service.ReportScore("nothing", 0);
    service.ReportScore("arena", 5'000'000'000);
    service.ReportScore("arena", 1);
    service.ShowLeaderboards();
    Play("expect Sheet/Row=Arena \"5,000,000,000\"\n expect no Sheet/Row#2");

    // From here on the plugin's class is gone. Both the existing service and a newly made one have
    // to put up with that without throwing.
    Desktop::Natives().Remove(NativeNames::Plugin("PluginGooglePlus"));
    EXPECT_NO_THROW(service.ReportScore("arena", 1));
    EXPECT_NO_THROW(PluginsGameCenterForAndroid().ShowAchievements());
}

} // namespace

// The names of the tests come from printing each case, so that text has to be unique and fit for a
// test name.
INSTANTIATE_TEST_SUITE_P(Channels, KitCases, testing::ValuesIn(ChannelCases), testing::PrintToStringParamName());
