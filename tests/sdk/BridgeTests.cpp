/*
 * Exercises the path between the game-side kits and the native layer: lookup and lifetime of
 * native objects, decoding of JSON replies by handler number, the session with its codes, the
 * state kept on the device, and the registry that merges kit descriptors. ReplyTest pushes raw
 * text at the receiver and looks at what its listener heard, while SessionTest makes a call and
 * runs one engine frame to get the answer. Its callbacks save options, restriction and history in
 * the fixture, and later steps read them there, so the steps can't be reordered freely.
 */
#include "engine/base/Files.h"
#include "engine/objects/Scenes.h"
#include "sdk/core/Kit.h"
#include "sdk/core/KitSettings.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/game/Configuration.h"
#include "tests/ExpectedErrors.h"
#include "tests/core/ClientFixture.h"
#include "tests/sdk/SdkFixture.h"

using namespace game;
using namespace game::ZanthorS;
using engine::NullableText;

namespace {

// The native layer

TEST(Native, AMethodIsFoundByAllOfItsSignature) {
    // Two overloads share the name "report" and differ only in their parameters, so the lookup has
    // to weigh the argument types as well. VERSION is registered as text.
    Desktop::Natives()
        .Class("Scores")
        .Field("VERSION", "2")
        .Static("report", [](const NativeText& board, std::int64_t) { return board ? "long" : "none"; })
        .Static("report", [](const std::string&) { return "short"; });
    const NativeClass scores("Scores");
    EXPECT_EQ(scores.Call<std::string>("report", "a", std::int64_t{1}), "long");
    // An empty NativeText still carries its type, so it finds the overload with two parameters,
    // and the lambda sees it as null.
    EXPECT_EQ(scores.Call<std::string>("report", NativeText(), std::int64_t{1}), "none");
    EXPECT_EQ(scores.Call<std::string>("report", "a"), "short");
    // A plain 1 is an int and not the int64 of the first overload, and nothing widens it, so the
    // lookup throws. The next lines fail likewise: no return value asked of a method that gives
    // text, a number asked of a text field, and a class name that was not registered.
    EXPECT_THROW(scores.Call<std::string>("report", "a", 1), NativeError);
    EXPECT_THROW(scores.Call("report", "a"), NativeError);
    EXPECT_THROW(scores.Field<std::int32_t>("VERSION"), NativeError);
    EXPECT_THROW(NativeClass("Score"), NativeError);
}

TEST(Native, AnObjectLivesAsLongAsItsHandles) {
    struct Counter : NativeInstance {
        std::int32_t count = 0;
    };
    // Watches the instance without owning it, so the handles alone decide when it dies.
    std::weak_ptr<Counter> made;
    Desktop::Natives()
        .Class("Counter")
        .Constructor([&](std::int32_t first) {
            const auto counter = std::make_shared<Counter>();
            counter->count = first;
            made = counter;
            return counter;
        })
        .Method("add", [](Counter& counter, std::int32_t more) { return counter.count += more; });
    // The constructor starts the count at 3, and adding 4 to the same instance gives 7.
    NativeObject counter = NativeClass("Counter").Make(3);
    EXPECT_EQ(counter.Call<std::int32_t>("add", 4), 7);
    // This was the last owner, so the instance is destroyed at once. A call through the emptied
    // handle has to throw.
    counter = {};
    EXPECT_TRUE(made.expired());
    EXPECT_THROW(counter.Call<std::int32_t>("add", 4), NativeError);
}

// Replies

class ReplyTest : public SdkFixture {
protected:
    ReplyTest() {
        // The native method must be replaced before the delegate is set, because setting the
        // delegate is what passes the handler number down. Without that number AnswerListener
        // could not address the listener.
        NativeKit("Session").Static("ztg_session_setChannelSignIn", [this](std::int32_t number) { m_number = number; });
        session().SetChannelSignInDelegate([this](const Result& result, std::int32_t channelCode) {
            // The code is written in hexadecimal and the channel in decimal: code 196611 with
            // channel 12 becomes "30003 12".
            m_heard.push_back(engine::Format("{0:x} {1}", result.Code(), channelCode));
        });
    }
    /// With the listener's number in the place of "#".
    void AnswerListener(std::string text) {
        // Only the first "#" is replaced. Text without one goes out unchanged, which lets a case
        // name a fixed handler or none.
        if (const size_t at = text.find('#'); at != std::string::npos) text.replace(at, 1, std::to_string(m_number));
        Answer(text);
    }

    std::int32_t m_number = 0;
    std::vector<std::string> m_heard;
};

TEST_F(ReplyTest, ABadOneHarmsNothing) {
    // Numbers may come as text, and a missing or null channel code reads as 0. A result that is
    // missing, empty or no object becomes code 0x30005, and the listener is still called. Handler
    // 0 or no handler passes in silence, while an unknown handler, a malformed code or broken JSON
    // costs one error and no call. 4294967296 is 2 to the power of 32, one more than 32 bits can
    // hold.
    const struct {
        const char* text;
        const char* heard; // null: the listener hears nothing
        size_t errors;
    } cases[] = {
        {R"({"handlerNum":#,"result":{"domain":"D","code":0,"detailCode":0,"message":""},"channelCode":5})", "0 5", 0},
        {R"({"handlerNum":"#","result":{"code":"196611"},"channelCode":"12"})", "30003 12", 0},
        {R"({"handlerNum":#,"result":{"code":0},"channelCode":null})", "0 0", 0},
        {R"({"handlerNum":#})", "30005 0", 0},
        {R"({"handlerNum":#,"result":{}})", "30005 0", 0},
        {R"({"handlerNum":#,"result":[0]})", "30005 0", 0},
        {R"({"handlerNum":0,"result":{"code":0}})", nullptr, 0},
        {R"({"result":{"code":0}})", nullptr, 0},
        {R"({"handlerNum":999,"otp":"SECRET"})", nullptr, 1},
        {R"({"handlerNum":#,"result":{"code":"abc"},"otp":"SECRET"})", nullptr, 1},
        {R"({"handlerNum":#,"result":{"code":4294967296}})", nullptr, 1},
        {R"({"handlerNum":#,"otp":"SECRET)", nullptr, 1},
        {R"(["SECRET"])", nullptr, 1},
        {"", nullptr, 1},
        {R"({"handlerNum":#,"result":{"code":0},"channelCode":1,"more":[{"otp":"SECRET"},"a://b?token=SECRET"]})",
         "0 1", 0},
    };
    // Logging has to be on, or the search for SECRET at the end would have nothing to look
    // through.
    Configuration::SetUseLog(true);
    engine::ErrorWatch errors;
    for (const auto& [text, heard, errorCount] : cases) {
        SCOPED_TRACE(text);
        AnswerListener(text);
        // The exchange empties the list, so each case is judged by its own call. Take also has to
        // return just the errors since the previous case, or the last row could not expect 0 after
        // rows with 1.
        EXPECT_EQ(std::exchange(m_heard, {}), heard ? std::vector<std::string>{heard} : std::vector<std::string>());
        EXPECT_EQ(errors.Take().size(), errorCount);
    }
    // Shows that replies do reach the log, without which the absence of SECRET would prove
    // nothing.
    EXPECT_TRUE(WasLogged("[SessionCallback] ChannelSignInCallback: {"));
    EXPECT_FALSE(WasLogged("SECRET"));
}

TEST_F(ReplyTest, TheLogSwitchSilencesAllButErrorsAndMissingKeys) {
    const ExpectedErrors expected("an error");
    Configuration::SetUseLog(false);
    // The reply lacks channelCode, and that is reported even with the switch off. The exact
    // comparison below also shows that neither the callback's own line nor the warning got
    // through.
    AnswerListener(R"({"handlerNum":#,"result":{"domain":"D","code":0,"detailCode":0,"message":""}})");
    Log::Warning("a warning");
    Log::Error("an error");
    EXPECT_EQ(m_log, "key not found : channelCode\nan error\n");
}

TEST_F(ReplyTest, ThereIsOneReceiverAndHandlersOutliveIt) {
    const char* const reply = R"({"handlerNum":#,"result":{"code":0},"channelCode":5})";
    const auto first = CallbackManager::ZanthorCallbackReceiver();
    // The second receiver does not last: after one reply it is gone and the first is still in use.
    // The count of 1 further down also shows that this reply was not heard twice.
    const auto second = engine::GameObject::Make("ZTCallbackReceiver")->AddComponent<ZTCallbackReceiver>();
    AnswerListener(reply);
    EXPECT_FALSE(second);
    EXPECT_EQ(CallbackManager::ZanthorCallbackReceiver(), first);

    // With no receiver the next reply is lost. Asking the manager for one then creates it in the
    // kept scene, and the handler registered by the fixture's constructor hears the reply after
    // that, so handlers do not live in the receiver.
    engine::DestroyNow(&first->Owner());
    AnswerListener(reply);
    EXPECT_EQ(m_heard.size(), 1u) << "lost while there is none";
    EXPECT_EQ(CallbackManager::ZanthorCallbackReceiver()->Owner().GetScene(), &engine::Scenes::Kept());
    AnswerListener(reply);
    EXPECT_EQ(m_heard.size(), 2u);
}

TEST(Result, ShowsANegativeCodeInItsThirtyTwoBits) {
    // The code is -101104, which in two's complement is 0xFFFE7510. DetailCode is -1 because this
    // form of the constructor takes none.
    EXPECT_EQ(Result("D", Result::PLAYERID_MOVED, "moved").ToString(),
              "[Result] Domain(D), Code(0xFFFE7510), DetailCode(-1), Message(moved)");
}

using StubTest = ClientFixture;

TEST_F(StubTest, WithoutANativeSideTheKitsAnswerNothing) {
    PretendPlatform("ios");
    EXPECT_TRUE(Session::CreateSession());
    EXPECT_FALSE(Session::CreateSession());
    Session& session = *Session::GetInstance();
    // The callback fails the test if it is ever reached, and the two frames give a late answer
    // time to arrive.
    session.SignIn([](const Result&) { ADD_FAILURE(); });
    m_engine->RunFrames(2);
    EXPECT_EQ(session.GetPlayerID(), std::nullopt);
    EXPECT_EQ(Cipher(CipherType::RC4_40, "k", "v").Encrypt("text"), std::nullopt);
    EXPECT_TRUE(Configuration::GetUseLog());
    EXPECT_EQ(Configuration::GetNativePluginVersion(), "0.0.0");

    // The getter that returned true above now returns false. This must stay the last step, since
    // nothing after it could run a frame.
    m_engine.reset();
    EXPECT_FALSE(Configuration::GetUseLog()) << "there can be no receiver";
}

// The session over its stand-in

class SessionTest : public SdkFixture {
protected:
    static constexpr std::int32_t Channel = 5;

    /// Makes the call, and waits for the result that it hands to the callback.
    Result Await(const std::function<void(Session::SignInDelegate)>& call) {
        // Stays empty until the callback runs, which has to happen in the single frame below. If
        // no answer came, value() throws and the test fails there.
        std::optional<Result> answer;
        call([&](const Result& result) { answer = result; });
        EXPECT_FALSE(answer) << "never inside the call";
        m_engine.RunFrame();
        return answer.value();
    }
    Result Connect() {
        // The inner callback copies "done" because it runs after this lambda has returned. It
        // saves the options first, so they are in place when Await returns.
        return Await([&](auto done) {
            session().ConnectToChannel(Channel, [=, this](const Result& result, const auto& options) {
                m_options = options;
                done(result);
            });
        });
    }
    Result Select(ChannelConnectOptionType type) {
        // The search result is dereferenced unchecked, so m_options must hold an option of this
        // type, normally from a Connect just before.
        const ChannelConnectOption option = *std::ranges::find(m_options, type, &ChannelConnectOption::Type);
        return Await([&](auto done) { session().SelectChannelConnectOption(option, done); });
    }
    Result Copy(const NullableText& code) {
        // The restriction is overwritten by each answer, so it describes the latest attempt only.
        return Await([&](auto done) {
            session().CopyPlayerIDWithOTP(code, [=, this](const Result& result, const auto& restriction) {
                m_restriction = restriction;
                done(result);
            });
        });
    }
    NullableText Issue() {
        // Capturing locals by reference works because the frame that brings the answer runs before
        // this method returns. Without an answer the result is null.
        NullableText issued;
        session().IssueOTP([&](const Result&, const NullableText& code, const auto& history) {
            issued = code;
            m_history = history;
        });
        m_engine.RunFrame();
        return issued;
    }

    std::vector<ChannelConnectOption> m_options;
    std::optional<RestrictOTPInput> m_restriction;
    std::vector<OTPAuthenticationHistory> m_history;
};

TEST_F(SessionTest, AChannelOfAnotherPlayerLeavesAChoice) {
    const NullableText first = session().GetPlayerID();
    EXPECT_TRUE(Connect().IsSuccess());
    const NullableText channelId = session().GetChannelID(Channel);
    ASSERT_TRUE(channelId);

    // The channel stays tied to the first player after the reset, so the second player's attempt
    // ends in a choice and not in a connection.
    session().ResetSession();
    const NullableText second = session().GetPlayerID();
    EXPECT_NE(second, first);
    EXPECT_EQ(Connect().Code(), Result::CONNECT_CHANNEL_OPTION_USED_CHANNELID);
    EXPECT_EQ(m_options.at(0).ToString(), "[ChannelConnectOption] Type(LoadChannelConnection), PlayerId(" + *first +
                                              "), ChannelCode(5), ChannelId(" + *channelId + "), Region(local)");
    EXPECT_TRUE(Select(ChannelConnectOptionType::Cancel).IsSuccess());
    EXPECT_EQ(session().GetChannelID(Channel), std::nullopt);

    // Replaces the offered options with one naming a player the session did not offer. Select
    // finds it in the list, and the session itself has to refuse it.
    m_options = {{ChannelConnectOptionType::LoadChannelConnection, "a stranger", Channel, channelId, "local"}};
    EXPECT_FALSE(Select(ChannelConnectOptionType::LoadChannelConnection).IsSuccess());

    // Fetches real options again, since the list made above has no update option. Updating then
    // gives the channel to the second player.
    Connect();
    EXPECT_TRUE(Select(ChannelConnectOptionType::UpdateChannelConnection).IsSuccess());
    EXPECT_EQ(session().GetChannelID(Channel), channelId);
    // The reset brings in yet another player. Loading returns the second and not the first, which
    // shows that the update really moved the channel.
    session().ResetSession();
    Connect();
    EXPECT_TRUE(Select(ChannelConnectOptionType::LoadChannelConnection).IsSuccess());
    EXPECT_EQ(session().GetPlayerID(), second);

    EXPECT_TRUE(Await([&](auto done) { session().DisconnectFromChannel(Channel, done); }).IsSuccess());
    EXPECT_EQ(session().GetChannelID(Channel), std::nullopt);
}

TEST_F(SessionTest, ACodeBringsItsPlayerBackOnce) {
    const NullableText player = session().GetPlayerID();
    const NullableText code = Issue();
    // Puts a different player in place, so that the return of the first one below can only come
    // from the code.
    session().ResetSession();

    std::optional<OTPInfo> info;
    session().RequestOTPInfo(code, [&](const Result&, const auto& told, const auto&) { info = told; });
    m_engine.RunFrame();
    // The code is in its field but not in the text of ToString.
    EXPECT_EQ(info.value().OTP, code);
    EXPECT_EQ(info->ToString(), "[OTPInfo] PlayerId(" + *player + "), Region(local), otpAuthenticationHistoryList()");

    EXPECT_TRUE(Copy(code).IsSuccess());
    EXPECT_EQ(session().GetPlayerID(), player);
    // The first use spent the code, so the same text is no longer valid.
    EXPECT_EQ(Copy(code).Code(), Result::OTP_IS_NOT_VALID);
    Issue();
    EXPECT_EQ(m_history.at(0).PlayerID, player);
    EXPECT_TRUE(m_history.at(0).ToString().ends_with("PlayerId(" + *player + "), CreationDate(" +
                                                     m_history.at(0).CreationData.value() + ")"));
}

TEST_F(SessionTest, OldCodesAndGuessesAreRefused) {
    // With a life cycle of 0 the code has already expired when Copy presents it, one frame after
    // it was issued.
    Configuration::SetOTPLifeCycle(0);
    EXPECT_EQ(Copy(Issue()).Code(), Result::OTP_WAS_EXPIRED);

    Configuration::SetOTPLifeCycle(1);
    const NullableText code = Issue();
    // After five wrong tries even the right code is refused, and the answer carries the number of
    // failures and a time for the next try.
    for (int guess = 0; guess < 5; ++guess)
        Copy("wrong");
    EXPECT_EQ(Copy(code).Code(), Result::OTP_INPUT_RESTRICT);
    EXPECT_EQ(m_restriction.value().FailCount, 5);
    EXPECT_TRUE(m_restriction->RetryDateTime);
}

TEST_F(SessionTest, NoTokenCodeOrKeyIsLoggedOrStored) {
    Configuration::SetUseLog(true);
    const NullableText player = session().GetPlayerID();
    EXPECT_TRUE(Await([&](auto done) { session().SignIn(done); }).IsSuccess());
    EXPECT_EQ(session().GetPlayerID(), player);
    const NullableText code = Issue();
    // Nobody waits for this reply here. The frame inside Copy delivers it, so its log line exists
    // before the log is read.
    session().RequestOTPInfo(code, [](const auto&...) {});
    Copy(code);
    const Cipher cipher = *session().GetCipherData(CipherType::AES_128_CBC);

    // Joins the log and the content of each stored file into one text, so one search per secret
    // covers both.
    std::string written = m_log;
    const auto files = engine::Files::List(engine::Folders::PersistentData(), engine::Files::ListDepth::AllSubfolders);
    for (const std::string& file : *files)
        written += *engine::Files::Read(engine::Folders::PersistentData() + "/" + file);
    // These two lines prove that the callback was logged and the codes were recorded, so the
    // searches below are not passing on empty text.
    EXPECT_TRUE(WasLogged("RequestOTPInfoCallback"));
    EXPECT_NE(written.find("oneTimeCodes"), std::string::npos);
    for (const NullableText& secret : {session().GetGameToken(), code, cipher.SecretKey(), cipher.AESInitialVector()})
        EXPECT_EQ(written.find(secret.value()), std::string::npos) << *secret;
}

using DeviceStateTest = ClientFixture;

TEST_F(DeviceStateTest, ThePlayerOutlastsTheRunAndDamageKeepsACopy) {
    const std::string player = Desktop::Accounts::PlayerId();
    const engine::FolderSet own = engine::Folders::Below(m_folder.Path());

    engine::Folders::Use(engine::Folders::Below(m_folder.Path() + "/other"));
    const std::string file = engine::Folders::PersistentData() + "/" + Desktop::DeviceState::FileName;
    // The cut-off JSON has to be written before the first access under these folders. As it can't
    // be read, a new player is made, and the damaged bytes are kept unchanged in a file beside it.
    ASSERT_TRUE(engine::Files::Write(file, "{\"accounts"));
    EXPECT_NE(Desktop::Accounts::PlayerId(), player);
    EXPECT_EQ(*engine::Files::Read(file + ".damaged"), "{\"accounts");

    // Back in the first folders the old player returns, so the id comes from the stored file and
    // not from the last one used.
    engine::Folders::Use(own);
    EXPECT_EQ(Desktop::Accounts::PlayerId(), player);
}

// What a build for a phone reads

class KitRegistryTest : public ClientFixture {
protected:
    KitRegistryTest() {
        // Supplies the game code and app id that show up below in the property list and the
        // strings of the Core kit.
        m_folder.Write("content/CoreKit.asset",
                       R"(ZanthorS.CoreKitSetting { gameCode = "garden", googleAppId = "1:2" })");
        engine::Resources::SetFolders({m_folder.Path() + "/content"});
    }
    static void Describe(const std::string& file, std::string_view text) {
        const std::string folder = engine::Folders::ApplicationData() + "/ZanthorS/Kits/more/";
        // A failed ASSERT leaves only this helper. The failure is recorded, but the calling test
        // goes on.
        ASSERT_TRUE(engine::Files::MakeFolders(folder) && engine::Files::Write(folder + file, text));
    }
};

TEST_F(KitRegistryTest, CollectsTheDescriptorsInOrder) {
    Describe("a.ztplugin", R"({"Core": {"Setting": "CoreKitSetting", "Android": {"lib": ["x", "y"]},
                                        "iOS": {"UiView": {"1": true}, "DeepLink": {"n": 2}, "Framework": "f"}}})");
    // "Odd" gets an entry with a null setting, yet its libraries are merged all the same.
    // "Unknown" gets no entry, which leaves two kits.
    Describe("b.ztplugin", R"({"Odd": {"Setting": "Plugin", "Android": {"lib": "z"}, "iOS": {"Framework": 3}},
                               "Unknown": {"Setting": "Nothing"}})");
    Describe("notes.txt", "no descriptor");
    ZTGPlugin::Setting& registry = ZTGPlugin::Setting::Instance();
    registry.refreshKits();
    EXPECT_EQ(registry.kits.size(), 2u);
    EXPECT_FALSE(registry.kits.at("Odd"));
    EXPECT_EQ(registry.pluginAndroid.ToText(), R"({"lib":["x","y","z"]})");
    // Values turn into text, so true becomes "True" and 3 becomes "3". UiView stays one object,
    // while DeepLink and Framework are gathered into lists, even from a single value.
    EXPECT_EQ(registry.pluginiOS.ToText(), R"({"UiView":{"1":"True"},"DeepLink":[{"n":"2"}],"Framework":["f","3"]})");

    const auto list = engine::JsonValue::Parse(R"({"CFBundleURLTypes":[{"CFBundleURLSchemes":["own"]}]})");
    // The scheme already present is kept, and "ztgarden", made with the game code "garden", joins
    // it in the same entry.
    EXPECT_EQ(registry.kits.at("Core")->GetInfoPlists(*list).ToText(),
              R"({"CFBundleURLTypes":[{"CFBundleURLSchemes":["own","ztgarden"]}],)"
              R"("NSAppTransportSecurity":{"NSAllowsArbitraryLoads":true},)"
              R"("NSCameraUsageDescription":"","NSPhotoLibraryUsageDescription":""})");

    EXPECT_EQ(registry.kits.at("Core")->GetStrings().ToText(), R"({"google_app_id":"1:2"})");

    // Uses the UiView key "1" again, which a.ztplugin has already set. The refresh has to throw
    // and not let the later descriptor win.
    Describe("c.ztplugin", R"({"Second": {"iOS": {"UiView": {"1": "again"}}}})");
    EXPECT_THROW(registry.refreshKits(), engine::Error);
}

} // namespace
