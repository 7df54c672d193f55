/*
 * Shows the button of the device's game service and leads the player from signing in to the
 * service's own screens. A refresh asks the service whether somebody is signed in, sets the
 * buttons by the answer and folds the items in. A click asks the same question again: a signed-in
 * player folds the items out or in, and anybody else goes through the sign-in, followed by a
 * refresh. Refresh and click each run as a routine that a newer call replaces.
 */
#include "screens/settings/PlatformGameCenter.h"

#include "core/config/Config.h"
#include "core/scene/SceneObjects.h"
#include "screens/settings/ChannelOperations.h"
#include "screens/settings/ConnectToChannelItem.h"
#include "sdk/channels/GameCenter.h"
#include "sdk/channels/PluginsGameCenter.h"
#include "sdk/game/Plugins.h"

namespace game {

CLASS_TABLE(PlatformGameCenter, FIELD(googlePlay), FIELD(gameCenter), FIELD(checkConnected), FIELD(googlePlayItems),
            FIELD(gameCenterItems), METHOD(OnClickConnect), METHOD(OnClickAchievements), METHOD(OnClickLeaderboards),
            METHOD(Refresh), CUSTOM_EVENT(ConnectToChannelAndSelectOption, First),
            CUSTOM_EVENT(RefreshChannelDisconnected, First))

namespace {

// The answer goes into a local of the calling routine, which stays alive because the caller awaits
// this one. An empty id counts as not signed in, so a device that is neither Android nor iOS ends
// with false.
engine::Routine AskGameService(bool& isSignedIn) {
    std::string accountID;
    if (Config::isDevice_Android()) co_await RequestGoogleID(accountID);
    if (Config::isDevice_IOS()) accountID = ZanthorS::GameCenter::PlayerID().value_or("");
    isSignedIn = !accountID.empty();
}

} // namespace

void PlatformGameCenter::OnCreate() {
    if (const auto events = CustomEventManager::Instance()) events->AddListener(*this);
}

void PlatformGameCenter::OnDestroy() {
    if (const auto events = CustomEventManager::Instance()) events->RemoveListener(*this);
}

void PlatformGameCenter::Refresh() {
    // An inactive object can skip this, since OnEnable refreshes it once it is activated.
    if (!Owner().IsActive()) return;
    // Stops the question before, so that an older answer can't overwrite the newer one.
    m_refreshAsync.Stop();
    m_refreshAsync = StartRoutine(RefreshAsync());
}

engine::Routine PlatformGameCenter::RefreshAsync() {
    if (Config::Instance().useGameCenter()) {
        bool isSignedIn = false;
        co_await AskGameService(isSignedIn);
        // With checkConnected off, the button shows without a sign-in too, so that a click on it
        // can start one.
        const bool show = !checkConnected || isSignedIn;
        SundriesFunc::SetActive(googlePlay, show && Config::isDevice_Android());
        SundriesFunc::SetActive(gameCenter, show && Config::isDevice_IOS());
    } else {
        Owner().SetActive(false);
    }
    ShowItems(false);
}

void PlatformGameCenter::ShowItems(bool show) {
    m_toggleOnOff = show;
    const auto setActive = [](const auto& items, bool active) {
        for (const auto& item : items)
            SundriesFunc::SetActive(item, active);
    };
    // Hiding covers both lists, showing only that of the device: on Android, ShowItems(true) turns
    // on googlePlayItems and leaves gameCenterItems alone.
    if (!show || Config::isDevice_Android()) setActive(googlePlayItems, show);
    if (!show || Config::isDevice_IOS()) setActive(gameCenterItems, show);
}

void PlatformGameCenter::OnClickConnect() {
    m_connectAsync.Stop();
    m_connectAsync = StartRoutine(ConnectAsync());
}

engine::Routine PlatformGameCenter::ConnectAsync() {
    bool isSignedIn = false;
    co_await AskGameService(isSignedIn);
    if (isSignedIn) co_return ShowItems(!m_toggleOnOff);
    const auto signingIn = std::make_shared<AuthenticateGameCenterChannelAsyncOperation>(ShowAlert::Yes);
    signingIn->DoSomethingAndWait();
    co_await signingIn;
    if (signingIn->isSuccess()) Plugins::gameCenter().SetViewForPopups();
    // Runs after a failed sign-in too, so the buttons follow what the service answers and not this
    // attempt's result.
    Refresh();
}

void PlatformGameCenter::OnClickAchievements() {
    Plugins::gameCenter().ShowAchievements();
}

void PlatformGameCenter::OnClickLeaderboards() {
    Plugins::gameCenter().ShowLeaderboards();
}

} // namespace game
