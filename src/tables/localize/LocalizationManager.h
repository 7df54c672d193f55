/// Decides which language the client shows and says what belongs to it.
///
/// Nobody is told of a change: texts, fonts and labels take the language when they are made, so a reset of the client
/// follows every change.
#pragma once

#include "core/Singleton.h"
#include "engine/objects/Routine.h"
#include "tables/localize/LocalizeTable.h"

#include <string>

namespace game {

class LocalizationManager : public Singleton<LocalizationManager> {
    friend Singleton;

public:
    /// Where the player's choice is stored.
    static constexpr const char* LanguagePrefsKey = "Language";

    void Initialization() override;
    engine::Routine InitializationAsync();

    /// Absent when the client ships without.
    engine::Ref<LocalizeTable> localizeTable() const { return m_localizeTable; }
    /// The key as it was asked for; the table may not know it.
    const std::string& currentLanguage() const { return m_currentLanguage; }
    const LocalizeInfo& currentLocalizeInfo() const { return m_currentLocalizeInfo; }
    /// The word of the current language in asset paths, as "ja-jp".
    const std::string& variant() const { return m_currentLocalizeInfo.locale().variant(); }

    /// What the client starts with: the build's language, the player's, the service's or the device's.
    std::string GetDefaultLanguage() const;
    /// The language is also that of the next starts.
    void ChangeLanguage(std::string language);
    void ResetSavedLanguage();

private:
    LocalizationManager() = default;

    void Start(const engine::Ref<LocalizeTable>& table);

    engine::AssetRef<LocalizeTable> m_localizeTable;
    std::string m_currentLanguage;
    LocalizeInfo m_currentLocalizeInfo;
};

} // namespace game
