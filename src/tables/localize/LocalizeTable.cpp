/*
 * Finds the LocalizeInfo of a language and the place of a font file. Both forms of Get search
 * m_Data from the front and end in GetDefault, so callers get a valid reference in any case, if
 * need be to an empty entry. GetFontPath goes by the location of the font and, for those that
 * vary, by the language passed in.
 */
#include "tables/localize/LocalizeTable.h"

#include "engine/content/AssetLoaders.h"
#include "sdk/game/Language.h"

#include <algorithm>

namespace engine {

ENUM_TABLE(SystemLanguage, MEMBER(Unknown), MEMBER(Korean), MEMBER(Japanese), MEMBER(English), MEMBER(Thai),
           MEMBER(SimplifiedChinese), MEMBER(TraditionalChinese), MEMBER(Turkish), MEMBER(Arabic), MEMBER(French),
           MEMBER(Italian), MEMBER(German), MEMBER(Spanish), MEMBER(Portuguese), MEMBER(Indonesian), MEMBER(Russian),
           MEMBER(Dutch), MEMBER(Vietnamese))

} // namespace engine

namespace game {

// The location picks the directory in GetFontPath and tells FontData whether a font comes with the
// client or from asset bundles. LoadType groups the mesh text fonts whose looks FontData loads and
// drops together.
ENUM_TABLE(FontLocation, MEMBER(BuiltIn), MEMBER(Global), MEMBER(Variant))
ENUM_TABLE(LoadType, MEMBER(Required), MEMBER(Webtoon), MEMBER(Pellow))

CLASS_TABLE(LocaleInfo, FIELD(m_Variant), FIELD(m_StringVariant), FIELD(m_System), FIELD(m_ZanthorS), FIELD(m_Server))
CLASS_TABLE(LocalizeInfo, FIELD(m_Key), FIELD(m_Locale), FIELD(m_StringTableAssetPath), FIELD(m_FontAssetDirectory),
            FIELD(m_BanWordPath), FIELD(m_WhitewordListPath))
CLASS_TABLE(EngineFontEntry, FIELD(m_FontName), FIELD(m_FontAssetDirectory), FIELD(m_FontFileName),
            FIELD(m_FontLocation))
CLASS_TABLE(MeshTextMaterialInfo, FIELD(m_MaterialName), FIELD(m_MaterialFileName))
CLASS_TABLE(MeshTextFontInfo, FIELD(m_loadType), FIELD(m_Materials))
CLASS_TABLE(LocalizeTable, FIELD(m_BuiltInStringTableResourcePath), FIELD(m_BuiltInFontResourceDirectory),
            FIELD(m_ContainedCharactersAssetPath), FIELD(m_Data), FIELD(m_Fonts), FIELD(m_MeshTextFonts),
            FIELD(m_DefaultLocaleVariant))

const LocalizeInfo& LocalizeTable::Get(std::string_view language) const {
    const auto found = std::ranges::find(m_Data, language, &LocalizeInfo::key);
    return found == m_Data.end() ? GetDefault() : *found;
}

const LocalizeInfo& LocalizeTable::Get(engine::SystemLanguage systemLanguage) const {
    // If several entries share a system language, the first in m_Data wins.
    const auto found = std::ranges::find(m_Data, systemLanguage,
                                         [](const LocalizeInfo& language) { return language.locale().system(); });
    return found == m_Data.end() ? GetDefault() : *found;
}

const LocalizeInfo& LocalizeTable::GetDefault() const {
    // Static because a reference to it is returned when the table has no default entry.
    static const LocalizeInfo none;
    // Despite its name, m_DefaultLocaleVariant is matched against the keys: Japanese would find an
    // entry with that key, its variant ja-jp would not.
    const auto found = std::ranges::find(m_Data, m_DefaultLocaleVariant, &LocalizeInfo::key);
    return found == m_Data.end() ? none : *found;
}

std::string LocalizeTable::GetFontPath(const EngineFontEntry& font, std::string_view fileName,
                                       const LocalizeInfo& language) const {
    const bool isBuiltIn = font.fontLocation() == FontLocation::BuiltIn;
    // Built-in fonts share one directory, Global ones name their own, and the rest take that of
    // the language.
    const std::string& directory = isBuiltIn                                     ? m_BuiltInFontResourceDirectory
                                   : font.fontLocation() == FontLocation::Global ? font.fontAssetDirectory()
                                                                                 : language.fontAssetDirectory();
    // Without a directory there is no path at all, rather than a bare file name.
    if (directory.empty()) return {};
    std::string path = directory;
    // The directory may be written with or without its last slash: "Fonts" and "Fonts/" lead to
    // the same path.
    if (!path.ends_with('/')) path += '/';
    return path += isBuiltIn ? engine::AssetNameOf(fileName) : fileName;
}

} // namespace game
