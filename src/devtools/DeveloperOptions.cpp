#include "devtools/DeveloperOptions.h"

#include "core/config/Config.h"
#include "core/config/ConfigDownloads.h"
#include "core/config/TestConfig.h"
#include "core/log/Debug.h"
#include "devtools/DeveloperButtons.h"
#include "devtools/options/SetSelectable.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Settings.h"
#include "sdk/core/Session.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(DeveloperOptions, NEEDED_FIELD(developerOptions), NEEDED_FIELD(buttons), METHOD(OnClickDoSequence),
            METHOD(OnClickResetSession), METHOD(OnClickResetPlayerPrefs), METHOD(OnClickResetConfigurations),
            METHOD(OnValueChangedSetConfigurationsBy))

namespace {

/// For the box that tells of a failed download. The title loads them anew, so the language isn't kept as a choice.
void LoadBuiltInTexts() {
    if (StringMng::isInitialized()) return;
    const std::string chosen = engine::Settings::GetText(LocalizationManager::LanguagePrefsKey);
    LocalizationManager::Instance().Initialization();
    StringMng::Instance().Initialization();
    engine::Settings::SetText(LocalizationManager::LanguagePrefsKey, chosen);
}

} // namespace

bool DeveloperOptions::isDevelopment() {
    const engine::Ref<MainFrameSettings> settings = Config::Instance().buildConfig();
    return Debug::isDebugBuild() && settings && settings->useDeveloperOptions();
}

void DeveloperOptions::DoSequence() {
    if (const auto bar = UI::Manager::developerButtons()) bar->SetActive(Config::Instance().showDeveloperButtons());
    UI::Manager::LoadScene("TitleScene");
}

void DeveloperOptions::OnFirstFrame() {
    ViewControllerInMain::OnFirstFrame();
    developerOptions->SetActive(true);
    StartRoutine(DownloadZone());
}

void DeveloperOptions::OnClickDoSequence() {
    developerOptions->SetActive(false);
    DoSequence();
}

void DeveloperOptions::OnClickResetSession() {
    ZanthorS::Session::CreateSession();
    ZanthorS::Session::GetInstance()->ResetSession();
    engine::Engine::Quit();
}

void DeveloperOptions::OnClickResetPlayerPrefs() {
    engine::Settings::DeleteAll();
    // Also those that a reset of the options leaves alone: their stored values are gone.
    Config::Instance().ResetTestConfigValues(true, true);
    Config::Instance().testConfig().enableLatencyPref.SetAsDefaultValue();
    Refresh();
    OnClickResetConfigurations();
}

void DeveloperOptions::OnClickResetConfigurations() {
    Config::Instance().ResetTestConfigValues(true, false);
    OnValueChangedSetConfigurationsBy();
}

void DeveloperOptions::OnValueChangedSetConfigurationsBy() {
    if (Config::Instance().setConfigurationsBy() == SetConfigurationsBy::CDN)
        StartRoutine(DownloadZone());
    else
        Refresh();
}

void DeveloperOptions::Refresh() {
    for (const auto& option : developerOptions->GetComponentsInChildren<SetSelectable>(engine::Search::WithInactive))
        option->Set();
}

void DeveloperOptions::Wait(bool wait) {
    for (const engine::Ref<engine::Button>& button : buttons)
        button->SetInteractable(!wait);
}

engine::Routine DeveloperOptions::DownloadZone() {
    co_await engine::EndOfFrame();
    if (Config::Instance().setConfigurationsBy() == SetConfigurationsBy::CDN) co_await DownloadConfig();
    Refresh();
}

engine::Routine DeveloperOptions::DownloadConfig() {
    Wait(true);
    LoadBuiltInTexts();
    const auto config = DownloadConfigAsyncOperation::Start(isDevelopment() ? WhenFailed::GoOn : WhenFailed::Restart);
    co_await config;
    configResult = config->result();
    if (configResult == Result::STOP_NEXT_STEP) co_return;
    co_await DownloadServerConfigAsyncOperation::Start(Config::Instance().webServerTarget());
    Wait(false);
}

} // namespace game
