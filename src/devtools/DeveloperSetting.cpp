#include "devtools/DeveloperSetting.h"

#include "camera/movies/MoviePlayerMng.h"
#include "core/config/Config.h"
#include "devtools/CheatFunction.h"
#include "engine/draw/device/Screen.h"
#include "engine/platform/Settings.h"
#include "logs/MarketingLogManager.h"
#include "screens/events/AttendanceAlarmPopup.h"
#include "screens/settings/SettingLanguage.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/kits/PushManager.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/LocalizeText.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

CLASS_TABLE(DeveloperSetting, FIELD(pidText), FIELD(userNoText), FIELD(fileNameText), FIELD(fpsText),
            FIELD(updateInterval), METHOD(OnClickChangeLanguage), METHOD(OnClickResetSavedLanguage),
            METHOD(OnClickTestAttendanceAlarmPopup), METHOD(OnClickVideo), METHOD(OnClickCopyPID),
            METHOD(OnClickCopyUserNo), METHOD(OnClickDeeplink), METHOD(OnClickUseDeeplink), METHOD(OnClickNoticeView),
            METHOD(OnClickPromotionView), METHOD(OnClickReviewView), METHOD(OnClickSendScheme),
            METHOD(OnClickGetCommonLogElements), METHOD(OnClickDeleteAllPlayerPrefs), METHOD(OnClickDebugLocalPush))

namespace {

void CopyAndTell(const std::string& text, const std::string& alarm) {
    Plugins::utility().SetClipboardText(text);
    MessageAlarmUI::ShowAlarm(alarm);
}

} // namespace

void DeveloperSetting::OnFirstFrame() {
    if (pidText) pidText->SetText(Plugins::zanthorS().clientID());
    if (userNoText) userNoText->SetText(engine::ToText(UserInfoTF::usn));
    if (fileNameText) fileNameText->SetText(Config::Instance().fileName());
    m_meter.Start(updateInterval);
}

void DeveloperSetting::OnFrame() {
    if (!fpsText) return;
    if (const std::optional<float> rate = m_meter.CountFrame(updateInterval))
        fpsText->SetText(engine::Format("fps : {2:0.0}", engine::Screen::Width(), engine::Screen::Height(), *rate));
}

void DeveloperSetting::OnClickChangeLanguage(const std::string& languageKey) {
    SwitchLanguage(languageKey);
}

void DeveloperSetting::OnClickResetSavedLanguage() {
    LocalizationManager::Instance().ResetSavedLanguage();
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

void DeveloperSetting::OnClickTestAttendanceAlarmPopup() {
    const engine::Ref<AttendanceTF> attendance = FindHolder<AttendanceTF>();
    if (!attendance) return;
    attendance->RequestGetAttendanceInfo([self = engine::Ref<DeveloperSetting>(this), attendance](bool) {
        if (self && attendance)
            self->StartRoutine(AttendanceAlarmPopup::Show(attendance->GetTodayRewardedAttendanceList(), 0));
    });
}

void DeveloperSetting::OnClickVideo() {
    StartRoutine(MoviePlayerMng::Instance().Play("Movie/TestMovie02.mp4", "Movie/TestMovieCaption",
                                                 {.showSkipButton = true, .showSkipMessage = true}));
}

void DeveloperSetting::OnClickCopyPID() {
    if (const std::string id = Plugins::zanthorS().clientID(); !id.empty())
        CopyAndTell(id, "*PlayerID가 복사되었습니다.");
}

void DeveloperSetting::OnClickCopyUserNo() {
    if (UserInfoTF::usn != 0) CopyAndTell(engine::ToText(UserInfoTF::usn), "*UserNo가 복사되었습니다.");
}

void DeveloperSetting::OnClickDeeplink() {
    const std::string address = Plugins::utility().GetDeeplinkURI(false);
    CopyAndTell(address, "deeplink가 복사되었습니다 : " + address);
}

void DeveloperSetting::OnClickUseDeeplink() {
    MarketingLogManager& marketing = MarketingLogManager::Instance();
    const bool uses = !marketing.useConversionTrackerDeepLink();
    marketing.SetUseConversionTrackerDeepLink(uses);
    MessageAlarmUI::ShowAlarm(engine::Format("useConversionTrackerDeepLink : {0}", uses ? "True" : "False"));
}

void DeveloperSetting::OnClickNoticeView() {
    Plugins::zanthorS().ShowNoticeView_Intro(nullptr);
}

void DeveloperSetting::OnClickPromotionView() {
    Plugins::zanthorS().ShowPromotionView(nullptr);
}

void DeveloperSetting::OnClickReviewView() {
    Plugins::utility().ShowReview(nullptr);
}

void DeveloperSetting::OnClickSendScheme() {
    Plugins::utility().SendSceheme("ztfennik://application/ShopUI?shopType=1&category=1");
}

void DeveloperSetting::OnClickGetCommonLogElements() {
    CheatFunction::ShowCommonLogElements();
}

void DeveloperSetting::OnClickDeleteAllPlayerPrefs() {
    engine::Settings::DeleteAll();
}

void DeveloperSetting::OnClickDebugLocalPush() {
    PushManager::Instance().debugMode = true;
    MessageAlarmUI::ShowAlarmByText("LocalPush Allowed");
}

} // namespace game
