/// The texts of the current language by their ids, its fonts, and the checks of what players type.
///
///     m_title->SetText(StringMng::Get("SHOP_TITLE"));
///     StringMng::Instance().GetFormattedString("SHOP_PRICE", price);
///
/// A text that isn't there shows as its id. Before the initialization there are no texts at all, only empty ones.
#pragma once

#include "core/Singleton.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Routine.h"
#include "tables/localize/FontData.h"

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

namespace engine {
class TextAsset;
}

namespace game {

class GTable;

/// What a text that others will see must be like. Lengths are in UTF-16 units.
struct TextRules {
    int minCharacterLength = 0;
    int maxCharacterLength = 0;
    bool checkEmpty = true;
    bool checkLength = true;
    /// Refuses the text that it was before.
    bool checkSame = false;
    bool checkWhiteSpace = false;
    bool checkCharacterName = false;
    bool checkBanWord = true;
    bool checkWhitelist = true;
};

class StringMng : public Singleton<StringMng> {
    friend Singleton;

public:
    static constexpr const char* ERROR_ENTER_MSG_FAIL_MIN = "ENTER_MSG_FAIL_MIN";
    static constexpr const char* ERROR_ENTER_MSG_FAIL_MAX = "ENTER_MSG_FAIL_MAX";

    // The stages of the start: what ships with the client, then what comes from the asset bundles.

    void Initialization() override;
    engine::Routine InitializationAsync();
    void InitializationPost();
    engine::Routine InitializationPostFontAsync();
    engine::Routine InitializationPostStringAsync();
    void Finalization() override;
    /// Whether the texts of the language are there, and not only those that ship with the client.
    bool isInitializedPost() const { return m_isInitializedPost; }

    // Texts. An id without a text shows as itself.

    /// For tests and scripted runs: such an id is logged as an error if it is written like a key, as SHOP_TITLE. Others
    /// are texts or a server's codes, which callers pass through on purpose.
    static void SetMissingTextsAreErrors(bool areErrors);
    std::string GetString(std::string_view id) const;
    static std::string Get(std::string_view id) { return Instance().GetString(id); }
    /// Null for an id without a text.
    const std::string* FindString(std::string_view id) const { return Find(m_strings, id); }
    bool HasString(std::string_view id) const { return FindString(id) != nullptr; }
    static bool Has(std::string_view id) { return Instance().HasString(id); }
    /// One of the texts that ship with the client, there before anything is downloaded.
    std::string GetBuiltInString(std::string_view id) const;
    /// With "{0}", "{1:#,0}" and so on filled in. Looks among the built-in texts too.
    std::string GetFormattedString(std::string_view id, std::span<const engine::FormatArgument> arguments) const;
    template <class... Arguments>
        requires(std::convertible_to<const Arguments&, engine::FormatArgument> && ...)
    std::string GetFormattedString(std::string_view id, const Arguments&... arguments) const {
        const std::array<engine::FormatArgument, sizeof...(Arguments)> list{engine::FormatArgument(arguments)...};
        return GetFormattedString(id, std::span<const engine::FormatArgument>(list));
    }

    // Fonts. Records without a font stand for keys that the language doesn't load.

    const FontRecord& GetEngineFontInfo(std::string_view fontName) const { return m_fonts.GetEngineFont(fontName); }
    const FontRecord& GetMeshTextFontInfo(std::string_view lookName) const { return m_fonts.GetMeshTextFont(lookName); }
    /// For screens with fonts of their own, from their creation to their destruction.
    void LoadFontByLoadType(LoadType loadType, FontData::From from);
    void UnloadFontByLoadType(LoadType loadType);

    // What players type. Screens with an input field load the lists when they appear.

    engine::Routine LoadBanAndWhiteStringsAsync();
    void UnloadBanAndWhiteStrings();

    /// Whether a text may be sent. If not, `errorCode` is the id of the text that tells why; else it is empty.
    bool IsAvaliable(std::string_view originalText, std::string_view targetText, const TextRules& rules,
                     std::string& errorCode) const;
    /// Whether it holds a word that nobody may use, in any case. Without the list every text does; before the
    /// initialization none does.
    bool CheckBanWordIsContained(std::string_view message) const;
    /// Whether all characters are allowed; without a list they are, before the initialization they are not.
    bool CheckWhitelistIsContained(std::string_view message) const;
    bool CheckWhitelistIsContained(char32_t character) const;
    /// Whether it holds the name of one of the game's characters.
    bool CheckCharacterNameIsContained(std::string_view message) const;
    bool ContainedCharacter(char32_t character) const;
    /// Whether the fonts can draw all of it. `filtered` is what they can.
    bool HasAllContainedCharacters(std::string_view origin, std::string& filtered) const;

private:
    using Texts = engine::OrderedMap<std::string, std::string>;

    StringMng() = default;

    static const std::string* Find(const Texts& texts, std::string_view id);
    const char* FindError(std::string_view originalText, std::string_view targetText, const TextRules& rules) const;
    static std::string BuiltInPath();
    void SetBuiltInStrings(const engine::Ref<engine::TextAsset>& file);
    void SetStrings(const GTable* table);

    FontData m_fonts;
    Texts m_builtInStrings;
    Texts m_strings;
    bool m_isLoadingBuiltInStrings = false; // over frames, in which a download that outlives a reset asks for texts
    bool m_isInitializedPost = false;

    std::optional<std::vector<std::string>> m_banStrings; // in upper case
    std::unordered_set<char32_t> m_whiteString;
    std::string m_containedCharacters; // a bit for each UTF-16 unit, the highest of a byte first
};

} // namespace game
