/*
 * Picks the sprite path for the player's language from two parallel lists, names and paths, and
 * hands it to the sprite loader on the same object. A text key is first turned into an index by a
 * linear search. An unknown key becomes -1, which the index overloads treat as out of range, so a
 * read gives none and a write does nothing.
 */
#include "screens/webtoon/WebtoonCommonImage.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "tables/localize/LocalizationManager.h"

namespace game {

CLASS_TABLE(WebtoonCommonImage, FIELD(isLocalized), FIELD(localizedNameList), FIELD(localizedPathList))

void WebtoonCommonImage::OnCreate() {
    // A language without a path leaves this empty, and the next line then falls back to "Default".
    // An image that isn't localized keeps a path set earlier.
    if (isLocalized) m_assetPath = (*this)[LocalizationManager::Instance().currentLanguage()].value_or("");
    if (m_assetPath.empty()) m_assetPath = (*this)["Default"].value_or("");
    SetImage(m_assetPath);
}

void WebtoonCommonImage::SetImage(const std::string& assetPath) {
    GetComponent<LoadSpriteInSpriteAtlasImage>()->LoadAndSetPortrait(assetPath);
}

std::int32_t WebtoonCommonImage::GetIndex(std::string_view key) const {
    const auto found = std::ranges::find(localizedNameList, key);
    return found == localizedNameList.end() ? -1 : static_cast<std::int32_t>(found - localizedNameList.begin());
}

engine::NullableText WebtoonCommonImage::GetKey(std::int32_t index) const {
    if (index < 0 || index >= Count()) return std::nullopt;
    return localizedNameList[static_cast<size_t>(index)];
}

engine::NullableText WebtoonCommonImage::operator[](std::int32_t index) const {
    if (index < 0 || index >= Count() || index >= std::ssize(localizedPathList)) return std::nullopt;
    return localizedPathList[static_cast<size_t>(index)];
}

void WebtoonCommonImage::Set(std::int32_t index, std::string value) {
    if (index < 0 || index >= Count()) return;
    // Brings both lists to one length: with three names and one path, two empty paths are appended
    // before the write.
    localizedPathList.resize(localizedNameList.size());
    localizedPathList[static_cast<size_t>(index)] = std::move(value);
}

std::string WebtoonCommonImage::Add(std::string_view key, std::string value) {
    // The name must go in first, because Set ignores a key that isn't listed.
    if (!ContainsKey(key)) localizedNameList.emplace_back(key);
    Set(key, value);
    return value;
}

} // namespace game
