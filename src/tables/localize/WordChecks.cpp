// What players type, before others see it.

#include "assets/loader/AssetLoads.h"
#include "assets/loader/LoadTableOperation.h"
#include "engine/base/TextCase.h"
#include "engine/base/Utf16.h"
#include "engine/content/TextAsset.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/LocalizeUtility.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/TextRows.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"

namespace game {

namespace {

/// The rows of a list that is needed only now; empty if it can't be read.
template <TableRow Row, class Take>
bool ReadList(const std::string& path, Take&& take) {
    LoadTableOperation load(LoadTextAssetType::TextOrBinary, AssetLoadOptions::From::AssetBundles, path);
    // An empty path stops before any load is tried. The header type must be Row's own class,
    // because Index2Item<Row> below reads the items as that type.
    if (path.empty() || !load.Load() || load.table()->headerType() != &Row::Class()) return false;
    for (int index = 0; index < load.table()->itemCount(); ++index)
        if (const Row* row = load.table()->template Index2Item<Row>(index)) take(*row);
    return true;
}

// Bits run from the highest down within each byte: for 'A', 0x41, the byte is 8 and the shift is
// 1, so 0x40 of that byte is tested. Units beyond the end count as absent.
bool HasBit(std::string_view bits, char32_t unit) {
    const size_t byte = unit / 8;
    return byte < bits.size() && (static_cast<unsigned char>(bits[byte]) << (unit % 8) & 0x80) != 0;
}

/// Characters beyond 16 bits have two units.
bool CanDraw(std::string_view bits, char32_t character) {
    if (character < 0x10000) return HasBit(bits, character);
    // 0xD7C0 is 0xD800 - 0x40, which saves subtracting 0x10000 first. For 0x1F600 the units are
    // 0xD83D and 0xDE00, and both bits must be set.
    return HasBit(bits, 0xD7C0 + (character >> 10)) && HasBit(bits, 0xDC00 + (character & 0x3FF));
}

} // namespace

// Ban words and whitelist are read only while missing, so a list that failed is tried again at the
// next call. The drawable characters are loaded anew whenever there is a localize table. Members
// are written after suspensions, so the manager must outlive the routine.
engine::Routine StringMng::LoadBanAndWhiteStringsAsync() {
    LoadingIndicatorHold indicator("LOAD_BAN_STRING");
    co_await indicator.Show();
    const LocalizationManager& localization = LocalizationManager::Instance();
    const LocalizeInfo& language = localization.currentLocalizeInfo();
    if (!m_banStrings) {
        std::vector<std::string> words;
        const auto add = [&](const THBanWords& row) { words.push_back(engine::ToUpper(row.Text)); };
        // Set only on success: an unset list makes CheckBanWordIsContained refuse everything once
        // initialized, while a list read with no rows refuses nothing.
        if (ReadList<THBanWords>(language.banWordPath(), add)) m_banStrings = std::move(words);
    }
    if (m_whiteString.empty()) {
        ReadList<THKanjiWords>(language.whitewordListPath(), [this](const THKanjiWords& row) {
            const engine::CodePoints characters(row.text);
            // Only rows of exactly one code point count. The empty test comes first because
            // std::next must not step past the end.
            if (!row.text.empty() && std::next(characters.begin()) == characters.end())
                m_whiteString.insert(*characters.begin());
        });
    }
    if (const engine::Ref<LocalizeTable> table = localization.localizeTable()) {
        const auto characters = co_await LoadAssetAsyncOperation<engine::TextAsset>::Start(
            table->containedCharactersAssetPath(), {.usePool = UsePool::No});
        // A failed load keeps the earlier bits.
        if (characters) m_containedCharacters = characters->Bytes();
    }
    co_await indicator.Hide();
}

// Once initialized, the ban check then refuses every message, while the whitelist and drawable
// checks let every character through, until the lists are loaded again.
void StringMng::UnloadBanAndWhiteStrings() {
    m_banStrings.reset();
    m_whiteString.clear();
    m_containedCharacters.clear();
}

bool StringMng::IsAvaliable(std::string_view originalText, std::string_view targetText, const TextRules& rules,
                            std::string& errorCode) const {
    errorCode = FindError(originalText, targetText, rules);
    return errorCode.empty();
}

// The first failing rule decides the code, and an empty string means accepted, which IsAvaliable
// relies on.
const char* StringMng::FindError(std::string_view originalText, std::string_view targetText,
                                 const TextRules& rules) const {
    if (rules.checkEmpty && LocalizeUtility::IsBlank(targetText)) return "E0010004";
    if (rules.checkLength) {
        // Length counts UTF-16 units and both limits are inclusive: a single character beyond
        // 0xFFFF counts 2 and so meets a minimum of 2.
        const auto length = static_cast<int>(engine::Utf16Length(targetText));
        if (length < rules.minCharacterLength) return ERROR_ENTER_MSG_FAIL_MIN;
        if (length > rules.maxCharacterLength) return ERROR_ENTER_MSG_FAIL_MAX;
    }
    if (rules.checkSame && targetText == originalText) return "E0010005";
    if (rules.checkWhiteSpace && targetText.find(' ') != std::string_view::npos) return "E0010004";
    const bool isRefused = (rules.checkCharacterName && CheckCharacterNameIsContained(targetText)) ||
                           (rules.checkBanWord && CheckBanWordIsContained(targetText)) ||
                           (rules.checkWhitelist && !CheckWhitelistIsContained(targetText));
    return isRefused ? "NICKNAME_MSG_FAIL2" : "";
}

bool StringMng::CheckBanWordIsContained(std::string_view message) const {
    if (!isInitialized()) return false;
    if (!m_banStrings) return true;
    // Both sides are in upper case, so a listed "bad" is held as "BAD" and is found inside
    // "Badger".
    const std::string upper = engine::ToUpper(message);
    return std::ranges::any_of(*m_banStrings,
                               [&](const std::string& word) { return upper.find(word) != std::string::npos; });
}

bool StringMng::CheckWhitelistIsContained(std::string_view message) const {
    if (!isInitialized()) return false;
    // An empty message passes, as all_of is true for no characters.
    return std::ranges::all_of(engine::CodePoints(message),
                               [this](char32_t character) { return CheckWhitelistIsContained(character); });
}

bool StringMng::CheckWhitelistIsContained(char32_t character) const {
    return isInitialized() && (m_whiteString.empty() || m_whiteString.contains(character));
}

bool StringMng::CheckCharacterNameIsContained(std::string_view message) const {
    return GTableMng::Instance().ExistsItem<THCharList>([&](const THCharList& row) {
        const std::string name = GetString(row.name);
        // An empty name would be found in every message, so it is skipped. Case matters here,
        // unlike for ban words.
        return !name.empty() && message.find(name) != std::string_view::npos;
    });
}

bool StringMng::ContainedCharacter(char32_t character) const {
    return m_containedCharacters.empty() || CanDraw(m_containedCharacters, character);
}

bool StringMng::HasAllContainedCharacters(std::string_view origin, std::string& filtered) const {
    std::string drawable;
    for (const char32_t character : engine::CodePoints(origin))
        if (ContainedCharacter(character)) engine::AppendUtf8(drawable, character);
    // The comparison comes before filtered is assigned, since origin may be a view of it. With
    // only 'A' drawable, "AB" gives "A" and false.
    const bool hasAll = drawable == origin;
    filtered = std::move(drawable);
    return hasAll;
}

} // namespace game
