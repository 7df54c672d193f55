/*
 * Runs the settings screen around its option controls. It loads the options on creation, has them
 * saved once the view has appeared and sends their log when the view is destroyed. In between it
 * fills in the version and the player's details, and passes the clicks on community, support,
 * terms and policy to the SDK. The login decides how much is shown: without it the info roots are
 * hidden, and tag and cash are not read.
 */
#include "screens/settings/SettingUI.h"

#include "core/config/Config.h"
#include "core/prefs/GameOption.h"
#include "core/scene/SceneObjects.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

CLASS_TABLE(SettingUI, FIELD(myInfoRoots), FIELD(connectToChannelRoot), FIELD(versionText), FIELD(userTagText),
            FIELD(playerIDText), FIELD(cashText), FIELD(cashPayText), METHOD(OnClickCopy), METHOD(OnClickCommunity),
            METHOD(OnClickCustomerSupport), METHOD(OnClickTerms), METHOD(OnClickPolicy),
            METHOD(OnClickShowChannelConnectionRewardPopup), METHOD(OnClickLogout))

void SettingUI::OnCreate() {
    ViewControllerInModal::OnCreate();
    // Must come before OnViewDidAppear, which saves the current values.
    GameOption::Instance().LoadSetting();
}

void SettingUI::OnViewWillAppear(bool first) {
    ViewControllerInModal::OnViewWillAppear(first);
    if (versionText) versionText->SetText(engine::SystemFacts::Current().applicationVersion);
    // Sets the roots either way at each appearance, so they are also hidden again when there is no
    // login.
    for (const auto& root : myInfoRoots)
        SundriesFunc::SetActive(root, UserInfoTF::login);
    SundriesFunc::SetActive(connectToChannelRoot, Config::Instance().useConnectToChannel());
}

void SettingUI::OnViewDidAppear(bool first) {
    ViewControllerInModal::OnViewDidAppear(first);
    // Reads the details anew at each appearance, so a balance that has changed in the meantime is
    // brought up to date.
    SetMyInfo();
    GameOption::Instance().SaveCurrentValues();
}

void SettingUI::OnViewDestroy() {
    ViewControllerInModal::OnViewDestroy();
    GameOption::Instance().SendZTLog();
}

void SettingUI::SetMyInfo() {
    // Stands before the login check because the id comes from the SDK and not from the account's
    // data.
    if (playerIDText) playerIDText->SetText(Plugins::zanthorS().clientID());
    if (!UserInfoTF::login) return;
    WealthTF& wealth = Holder<WealthTF>();
    // The template may leave out any of these texts, so each is checked by itself.
    if (userTagText) userTagText->SetText(Holder<UserInfoTF>().userTag());
    if (cashText) cashText->SetText(wealth.GetCashText());
    if (cashPayText) cashPayText->SetText(wealth.GetCashPayText());
}

void SettingUI::OnClickCopy() {
    // Copies the user tag, not the player id that is shown in playerIDText.
    Plugins::utility().SetClipboardText(Holder<UserInfoTF>().userTag());
    MessageAlarmUI::ShowAlarm("OPTION_MSG_IDCOPY");
}

void SettingUI::OnClickCommunity() {
    Plugins::zanthorS().ShowCommunity();
}

void SettingUI::OnClickCustomerSupport() {
    Plugins::zanthorS().ShowCustomerSupportView({});
}

void SettingUI::OnClickTerms() {
    Plugins::zanthorS().ShowTermsOfServiceWebView();
}

void SettingUI::OnClickPolicy() {
    Plugins::zanthorS().ShowPrivacyPolicyWebView();
}

void SettingUI::OnClickShowChannelConnectionRewardPopup() {
    Plugins::zanthorS().ShowChannelConnectView_Link({});
}

void SettingUI::OnClickLogout() {
    // The reset runs from the callback of RequestLogout and not right after the call. Neither
    // lambda captures anything, so they don't depend on this screen still existing.
    const auto logOut = [] {
        Holder<UserInfoTF>().RequestLogout([] { UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal); });
    };
    const StringMng& texts = StringMng::Instance();
    // Only the OK button is given an action; cancelling leaves the player logged in.
    MessageBox::ShowSelection("", texts.GetString("SETTING_ACCOUNT_POP_CHANGEACCOUNT"),
                              texts.GetString("SETTING_ACCOUNT_BTN_OK"), logOut,
                              texts.GetString("SETTING_ACCOUNT_BTN_CANCEL"));
}

} // namespace game
