/*
 * Changes the language by starting the client again from the first splash. A click on a language
 * other than the current one asks for confirmation, and SwitchLanguage then looks up the server's
 * code for it. With a login, that code is posted first and the restart waits for the answer;
 * without one, the restart follows at once.
 */
#include "screens/settings/SettingLanguage.h"

#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "state/UserInfoTF.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/widgets/Switches.h"

namespace game {

CLASS_TABLE(SettingLanguage, FIELD(languageKey), NEEDED_FIELD(toggle), METHOD(OnClickItem))

namespace {

void RestartInLanguage(const std::string& languageKey) {
    // The language changes before the reset, so that the splash already starts under the new one.
    LocalizationManager::Instance().ChangeLanguage(languageKey);
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

} // namespace

void SwitchLanguage(std::string languageKey) {
    const engine::Ref<LocalizeTable> table = LocalizationManager::Instance().localizeTable();
    if (!table) return;
    ChangeLanguageCodeRequest request;
    request.lang = table->Get(languageKey).locale().server();
    if (request.lang.empty()) return;
    if (!UserInfoTF::login) return RestartInLanguage(languageKey);
    // The callback owns the key, since the parameter ends with this function. It can be moved here
    // because the lookup above is done with it.
    SessionManager::Instance().RequestHttpPost(request, [languageKey = std::move(languageKey)](bool isTaken) {
        if (isTaken) RestartInLanguage(languageKey);
    });
}

void SettingLanguage::OnEnable() {
    toggle->SetSwitch(IsCurrent());
}

bool SettingLanguage::IsCurrent() const {
    return LocalizationManager::Instance().currentLocalizeInfo().key() == languageKey;
}

void SettingLanguage::OnClickItem() {
    if (IsCurrent()) return;
    const StringMng& texts = StringMng::Instance();
    // The key is copied into the callback, so the answer doesn't depend on this button still
    // existing.
    MessageBox::ShowSelection(
        texts.GetString("SETTING_LANGUAGE"), texts.GetString("SETTING_LANGUAGE_POP_MSG"), "",
        [key = languageKey] { SwitchLanguage(key); }, texts.GetString("BTN_CANCEL"));
}

} // namespace game
