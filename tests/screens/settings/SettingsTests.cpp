#include "core/config/Config.h"
#include "core/prefs/GameOption.h"
#include "effects/layers/LayerEffects.h"
#include "engine/draw/device/Quality.h"
#include "engine/draw/device/Screen.h"
#include "engine/platform/Settings.h"
#include "screens/settings/ChannelOperations.h"
#include "screens/settings/ConnectToChannelItem.h"
#include "screens/settings/ConnectToChannelList.h"
#include "sdk/core/Session.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/Desktop.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/kits/Push.h"
#include "sdk/kits/PushManager.h"
#include "tests/client/PlayerFixture.h"

namespace game {
namespace {

using ZanthorS::Result;
using OptionType = ZanthorS::ChannelConnectOptionType;

class SettingsScreen : public PlayerFixture {
protected:
    SettingsScreen() {
        Config::Instance().buildConfig()->SetUseZanthorS(true);
        ZanthorS::Session::CreateSession();
        PushManager::Instance().Load();
        Steps(3);
    }

    static NativeRegistry::Members& NativeKit(std::string_view kit) {
        return Desktop::Natives().Class(NativeNames::Kit(kit));
    }
    template <class Operation>
    static std::shared_ptr<Operation> Begin(auto... arguments) {
        const auto operation = std::make_shared<Operation>(arguments...);
        operation->DoSomethingAndWait();
        return operation;
    }
    void Finish(const std::shared_ptr<engine::AsyncOperation>& operation) {
        WaitUntil([&] { return !operation->keepWaiting(); });
    }
    void AnswerAccountQuestions(int count) {
        for (int answered = 0; answered < count; ++answered) {
            WaitUntil([&] { return std::ranges::count(m_server.Commands(), "GetAccountInfo") == 1; });
            m_server.Reply(R"({"userSlots": []})");
        }
    }
};

TEST_F(SettingsScreen, EachControlReachesWhatItSays) {
    using namespace engine;
    const std::pair<const char*, std::function<bool()>> cases[] = {
        {"drag Music/Slider/Handle by -400 0", [] { return SoundMng::Instance().bgmVolume() == 0.0f; }},
        {"drag Sounds/Slider/Handle by 380 0", [] { return SoundMng::Instance().effectVolume() == 1.0f; }},
        {"touch Vibration", [] { return !GameOption::Instance().tagVibrate(); }},
        {"touch KeepAwake", [] { return Screen::Sleep() == ScreenSleep::AfterAWhile; }},
        {"touch PushGame", [] { return !PushManager::Instance().allowLocalPush(); }},
        {"touch DisplayTab\ntouch Quality/High", [] { return Quality::GetLevel() == Quality::Level::High; }},
        {"touch Quality/Low", [] { return Quality::GetLevel() == Quality::Level::Low; }},
        {"touch FrameRate/High", [] { return Engine::TargetFrameRate() == 45; }},
        {"touch Edges/Low", [] { return GameOption::Instance().antiAlias() == AntiAliasEnum::Low; }},
        {"touch Effects/Hidden", [] { return !LEBase::CheckSupport(); }},
        {"touch Resolution/Low", [] { return Screen::Width() == Screen::NativeWidth() * 5 / 8; }},
    };
    Settings::SetText("GameOption_GraphicImageProcess", "1");
    Settings::SetText("GameOption_Sound_Effect", "NaN");
    Play("open SettingUI\nwait 1s");
    EXPECT_EQ(SoundMng::Instance().effectVolume(), 0.0f);
    for (const auto& [touches, isInEffect] : cases) {
        EXPECT_FALSE(isInEffect()) << touches;
        Play(touches);
        EXPECT_TRUE(isInEffect()) << touches;
    }
}

TEST_F(SettingsScreen, ARefusedConsentTurnsBackAndIsNotSentAgain) {
    using Consent = ZanthorS::AllowPushNotification;
    const auto sent = std::make_shared<int>(0);
    NativeKit("Push").Static("ztg_push_setAllowPushNotification", [sent](Consent, Consent, Consent, int handler) {
        ++*sent;
        Desktop::Reply(handler, Desktop::Failure(Result::TIMEOUT, "late"));
    });
    Play(R"(open SettingUI
            touch PushNotice
            wait 1s
            wait for PushNotice/Switch/On
            wait for PushAll/Switch/On)");
    EXPECT_EQ(*sent, 1);

    NativeKit("Push").Static("ztg_push_getAllowPushNotification",
                             [](int handler) { Desktop::Reply(handler, Desktop::Failure(Result::TIMEOUT, "late")); });
    Play(R"(touch PushNotice
            wait for PushGame/Switch/Off
            wait for PushAll/Switch/Off
            touch AboutTab
            touch GeneralTab
            wait for Push/Unknown)");
    EXPECT_EQ(*sent, 2);
}

TEST_F(SettingsScreen, ThePhonesChannelIsConnectedOnlyWithTheAccountThatTheDeviceUses) {
    Desktop::DeviceState::Write(Desktop::AccountsState{
        .playerId = "Ann", .channels = {{5, "on the device", ""}, {5, "earlier", "Ann"}, {6, "earlier", "Ann"}}});
    Play(R"(open ConnectToChannelPopup
            wait 1s
            expect no Phone/Cover)");
    const auto games = UI::Manager::GetPlaying<ConnectToChannelPopup>()
                           ->Owner()
                           .GetComponentInChildren<ConnectToChannelItemGameCenter>(engine::Search::WithInactive);
    games->Set(6);
    EXPECT_TRUE(games->ConnectToChannelItem::IsConnected());
    EXPECT_FALSE(games->isConnected()) << "the device has no such account";
    Play("touch Phone/Connect");

    // The new player of the first option has no id to ask for.
    AnswerAccountQuestions(2);
    Play(R"(expect Option1 $ACCOUNT_OPTION_BEGIN
            touch Option2/Choose
            expect MessageBox/Message $ACCOUNT_SELECT_POP_MSG_2
            touch MessageBox/Positive
            expect MessageBox/Message $CONNECT_COMPLETE_POP_MSG
            wait for Phone/Disconnect)");
}

TEST_F(SettingsScreen, WithoutAnOptionToStayThePresentAccountsComeFirstAndAreNoChoice) {
    const auto selections = std::make_shared<int>(0);
    NativeKit("Session")
        .Static("ztg_session_connectToChannel",
                [](int, int handler) {
                    const auto options = engine::JsonValue::Parse(R"([{"type": 2, "playerId": "Bob"}])");
                    const Result used = Desktop::Failure(Result::CONNECT_CHANNEL_OPTION_USED_CHANNELID, "used");
                    Desktop::Reply(handler, used, Desktop::Keys({{"channelConnectOptionList", *options}}));
                })
        .Static("ztg_session_selectChannelConnectOption",
                [selections](OptionType, int, const NativeText&, const NativeText&, const NativeText&, int handler) {
                    ++*selections;
                    Desktop::Reply(handler, Desktop::Failure(Result::TIMEOUT, "late"));
                });

    const auto staying = Begin<ConnectToChannelAndSelectOptionAsyncOperation>(1);
    AnswerAccountQuestions(2);
    Play("expect Option1 $ACCOUNT_OPTION_STAY\ntouch Option1/Choose\nwait gone Option1");
    Finish(staying);
    EXPECT_EQ(*selections, 0);

    const auto refused = Begin<ConnectToChannelAndSelectOptionAsyncOperation>(1);
    AnswerAccountQuestions(2);
    Play(R"(touch Option2/Choose
            expect MessageBox/Message $ACCOUNT_SELECT_POP_MSG_1
            touch MessageBox/Positive
            touch MessageBox_Build/Negative
            wait 1s
            expect no MessageBox)");
    Finish(refused);
    EXPECT_EQ(*selections, 1);
    EXPECT_FALSE(refused->isSuccess());
    EXPECT_EQ(refused->optionType(), OptionType::LoadChannelConnection);
}

TEST_F(SettingsScreen, TheOtherPlatformsServiceIsNeitherConnectedNorDisconnected) {
    const auto connecting = Begin<ConnectToChannelAndSelectOptionAsyncOperation>(6);
    Finish(connecting);
    EXPECT_EQ(connecting->result.value().Code(), Result::NOT_SUPPORTED);
    EXPECT_TRUE(GameCenterOption::notAuthenticated);
    Play("touch MessageBox/Positive\nwait gone MessageBox");

    const auto disconnecting = Begin<DisconnectFromChannelAsyncOperation>(6);
    Play("expect MessageBox/Message $DISCONNECT_FAILED_POP_TITLE_GAMECENTER");
    EXPECT_TRUE(disconnecting->done() && !disconnecting->result);
}

TEST_F(SettingsScreen, AFailedSignInToTheGameServiceIsSilentOnlyIfAskedTo) {
    NativeKit("Google").Static("ztg_google_authenticate",
                               [](int handler) { Desktop::Reply(handler, Desktop::Failure(Result::TIMEOUT, "late")); });
    const auto silent = Begin<AuthenticateGameCenterChannelAsyncOperation>(ShowAlert::No);
    Finish(silent);
    EXPECT_TRUE(silent->done() && !silent->isSuccess());

    const auto asking = Begin<AuthenticateGameCenterChannelAsyncOperation>(ShowAlert::Yes);
    Play("touch MessageBox_Build/Negative");
    Finish(asking);
    EXPECT_FALSE(asking->done());
}

} // namespace
} // namespace game
