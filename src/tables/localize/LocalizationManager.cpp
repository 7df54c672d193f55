/*
 * Picks the language at the start, keeps its LocalizeInfo and passes the choice on to the stored
 * settings and the SDK. Both ways of initialization load the table and end in Start, which feeds
 * the result of GetDefaultLanguage to ChangeLanguage.
 */
#include "tables/localize/LocalizationManager.h"

#include "assets/loader/AssetLoads.h"
#include "core/config/Config.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"

namespace game {

void LocalizationManager::Initialization() {
    Singleton::Initialization();
    Start(SundriesFunc::LoadBuiltInResource<LocalizeTable>(LocalizeTable::RESOURCE_PATH));
}

engine::Routine LocalizationManager::InitializationAsync() {
    Singleton::Initialization();
    Start(co_await LoadAssetAsyncOperation<LocalizeTable>::StartBuiltIn(LocalizeTable::RESOURCE_PATH));
}

void LocalizationManager::Start(const engine::Ref<LocalizeTable>& table) {
    // Must be set first, since GetDefaultLanguage and ChangeLanguage both look into it.
    m_localizeTable = table;
    if (table)
        ChangeLanguage(GetDefaultLanguage());
    else
        engine::Log::Error(std::string("There is no table of languages at ") + LocalizeTable::RESOURCE_PATH);
}

std::string LocalizationManager::GetDefaultLanguage() const {
    const Config& config = Config::Instance();
    if (m_localizeTable && config.useCustomLanguage()) return m_localizeTable->Get(config.customLanguage()).key();
    // ChangeLanguage saves the language of the first start too, so from then on this wins over the
    // service and the device until ResetSavedLanguage.
    if (std::string saved = engine::Settings::GetText(LanguagePrefsKey); !saved.empty()) return saved;
    if (config.isService_Japan()) return "Japanese";
    return m_localizeTable ? m_localizeTable->Get(engine::SystemFacts::Current().language).key() : "";
}

void LocalizationManager::ChangeLanguage(std::string language) {
    m_currentLanguage = std::move(language);
    // For an unknown key this is the table's default, while m_currentLanguage keeps the key as
    // given.
    m_currentLocalizeInfo = m_localizeTable ? m_localizeTable->Get(m_currentLanguage) : LocalizeInfo();
    if (!m_localizeTable) return;
    engine::Settings::SetText(LanguagePrefsKey, m_currentLanguage);
    engine::Settings::Flush();
    const ZanthorS::Language sdkLanguage = m_currentLocalizeInfo.locale().zanthorS();
    // None leaves the SDK with the language it had.
    if (sdkLanguage != ZanthorS::Language::None) Plugins::zanthorS().SetLanguage(sdkLanguage);
}

void LocalizationManager::ResetSavedLanguage() {
    engine::Settings::Delete(LanguagePrefsKey);
}

} // namespace game
