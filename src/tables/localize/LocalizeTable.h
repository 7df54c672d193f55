/// The languages that the client speaks, with the files and fonts of each: the saved data asset "Table/LocalizeTable".
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/objects/Asset.h"
#include "engine/platform/SystemFacts.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

ENGINE_ENUM(SystemLanguage)

} // namespace engine

namespace game::ZanthorS {

enum class Language : std::int32_t;

} // namespace game::ZanthorS

namespace game {

/// Where a font lies.
enum class FontLocation : std::int32_t {
    BuiltIn, ///< ships with the client
    Global,  ///< in the asset bundles, in a folder of its own
    Variant, ///< in the asset bundles, in the folder of the language
};
ENGINE_ENUM(FontLocation)

/// When a font is loaded.
enum class LoadType : std::int32_t {
    Required, ///< at the start
    Webtoon,  ///< with the reader of comics
    Pellow,   ///< with the texts on things in the lobby
};
ENGINE_ENUM(LoadType)

/// The words by which others know a language.
class LocaleInfo {
    ENGINE_RECORD(LocaleInfo)

public:
    /// The language's word in asset paths, as "ja-jp".
    const std::string& variant() const { return m_Variant; }
    /// The column of the built-in texts.
    const std::string& stringVariant() const { return m_StringVariant; }
    /// Devices in this language start with it.
    engine::SystemLanguage system() const { return m_System; }
    /// None isn't told to the platform SDK.
    ZanthorS::Language zanthorS() const { return m_ZanthorS; }
    /// For the game server; may be empty.
    const std::string& server() const { return m_Server; }

private:
    std::string m_Variant;
    std::string m_StringVariant;
    engine::SystemLanguage m_System = engine::SystemLanguage::Unknown;
    ZanthorS::Language m_ZanthorS = {};
    std::string m_Server;
};

class LocalizeInfo {
    ENGINE_RECORD(LocalizeInfo)

public:
    /// What players' settings and templates call the language: "Japanese".
    const std::string& key() const { return m_Key; }
    const LocaleInfo& locale() const { return m_Locale; }
    const std::string& stringTableAssetPath() const { return m_StringTableAssetPath; }
    const std::string& fontAssetDirectory() const { return m_FontAssetDirectory; }
    const std::string& banWordPath() const { return m_BanWordPath; }
    /// Empty for a language that allows every character in names.
    const std::string& whitewordListPath() const { return m_WhitewordListPath; }

private:
    std::string m_Key;
    LocaleInfo m_Locale;
    std::string m_StringTableAssetPath;
    std::string m_FontAssetDirectory;
    std::string m_BanWordPath;
    std::string m_WhitewordListPath;
};

/// A font that labels know by its name.
class EngineFontEntry {
    ENGINE_RECORD(EngineFontEntry)

public:
    const std::string& fontName() const { return m_FontName; }
    /// The folder of a global font.
    const std::string& fontAssetDirectory() const { return m_FontAssetDirectory; }
    /// With its extension. An empty one switches the entry off.
    const std::string& fontFileName() const { return m_FontFileName; }
    FontLocation fontLocation() const { return m_FontLocation; }

private:
    std::string m_FontName;
    std::string m_FontAssetDirectory;
    std::string m_FontFileName;
    FontLocation m_FontLocation = FontLocation::BuiltIn;
};

/// A look that labels know by its name; its file lies beside the font and holds a TextLook.
class MeshTextMaterialInfo {
    ENGINE_RECORD(MeshTextMaterialInfo)

public:
    const std::string& materialName() const { return m_MaterialName; }
    /// With its extension. An empty one switches the look off.
    const std::string& materialFileName() const { return m_MaterialFileName; }

private:
    std::string m_MaterialName;
    std::string m_MaterialFileName;
};

/// A font that comes in several looks.
class MeshTextFontInfo : public EngineFontEntry {
    ENGINE_DERIVED_RECORD(MeshTextFontInfo, EngineFontEntry)

public:
    LoadType loadType() const { return m_loadType; }
    const std::vector<MeshTextMaterialInfo>& materials() const { return m_Materials; }

private:
    LoadType m_loadType = LoadType::Required;
    std::vector<MeshTextMaterialInfo> m_Materials;
};

class LocalizeTable : public engine::DataAsset {
    ENGINE_CLASS(LocalizeTable, engine::DataAsset)

public:
    static constexpr const char* RESOURCE_PATH = "Table/LocalizeTable";

    const std::string& builtInStringTableResourcePath() const { return m_BuiltInStringTableResourcePath; }
    const std::string& containedCharactersAssetPath() const { return m_ContainedCharactersAssetPath; }
    const std::vector<LocalizeInfo>& data() const { return m_Data; }
    const std::vector<EngineFontEntry>& fonts() const { return m_Fonts; }
    const std::vector<MeshTextFontInfo>& meshTextFonts() const { return m_MeshTextFonts; }

    /// The language with that key or, like the next one, the default if there is none.
    const LocalizeInfo& Get(std::string_view language) const;
    const LocalizeInfo& Get(engine::SystemLanguage systemLanguage) const;
    /// An entry without any words when the table names no default.
    const LocalizeInfo& GetDefault() const;

    /// Where the file of a font, or one beside it, is loaded from: a resource path for a built-in font, else an asset
    /// path. Empty without a folder.
    std::string GetFontPath(const EngineFontEntry& font, std::string_view fileName, const LocalizeInfo& language) const;

private:
    std::string m_BuiltInStringTableResourcePath;
    std::string m_BuiltInFontResourceDirectory;
    std::string m_ContainedCharactersAssetPath;
    std::vector<LocalizeInfo> m_Data;
    std::vector<EngineFontEntry> m_Fonts;
    std::vector<MeshTextFontInfo> m_MeshTextFonts;
    std::string m_DefaultLocaleVariant; // a key of a language, not its variant word
};

} // namespace game
