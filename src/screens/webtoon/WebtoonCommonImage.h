/// A picture of a comic page that may have lettering, and so a sprite for each language. It is shown by the
/// LoadSpriteInSpriteAtlasImage of the same object.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/objects/GameObject.h"

namespace game {

class WebtoonCommonImage : public engine::Component {
    ENGINE_CLASS(WebtoonCommonImage, engine::Component)

public:
    /// An empty path clears the picture.
    void SetImage(const std::string& assetPath);
    /// The path that was chosen for the player's language.
    const std::string& SpriteAssetPatch() const { return m_assetPath; }
    void SetSpriteAssetPatch(std::string assetPath) { m_assetPath = std::move(assetPath); }

    // The paths, by "Default" and the names of languages. What isn't there reads as none, and can't be set.

    std::int32_t Count() const { return static_cast<std::int32_t>(localizedNameList.size()); }
    /// -1 for an unknown key.
    std::int32_t GetIndex(std::string_view key) const;
    bool ContainsKey(std::string_view key) const { return GetIndex(key) >= 0; }
    engine::NullableText GetKey(std::int32_t index) const;
    engine::NullableText operator[](std::int32_t index) const;
    engine::NullableText operator[](std::string_view key) const { return (*this)[GetIndex(key)]; }
    void Set(std::int32_t index, std::string value);
    void Set(std::string_view key, std::string value) { Set(GetIndex(key), std::move(value)); }
    /// Sets the path of a key, which may be new, and answers it.
    std::string Add(std::string_view key, std::string value);

protected:
    void OnCreate() override;

private:
    bool isLocalized = false;
    std::vector<std::string> localizedNameList;
    std::vector<std::string> localizedPathList; // of the key at the same place

    std::string m_assetPath;
};

} // namespace game
