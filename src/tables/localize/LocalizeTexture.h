/// Pictures on meshes and from atlases that differ by language.
#pragma once

#include "engine/objects/GameObject.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Puts a texture into the materials of the mesh on its object.
class LocalizeTexture : public engine::Component {
    ENGINE_CLASS(LocalizeTexture, engine::Component)

public:
    /// Loads the texture at once; nothing happens without it or without a mesh.
    void SetTexture(const std::string& texturePath);

protected:
    void OnCreate() override;

private:
    /// Empty for a key that isn't listed.
    std::string PathOf(std::string_view key) const;

    // Templates know them by these names.
    std::string assetPath;                      // the one that was chosen
    std::vector<std::string> localizedNameList; // languages, and "Default" for all others
    std::vector<std::string> localizedPathList; // the texture of each, at the same place
    bool isLocalized = false;                   // without it all languages get the default
    std::string materialName;                   // a part of the names of the materials to change
    std::string textureName;                    // the property that gets the texture
};

/// Shows a sprite in the atlas of the language, by the atlas loader on its object.
class LocalizedImageLoader : public engine::Component {
    ENGINE_CLASS(LocalizedImageLoader, engine::Component)

public:
    void SetImage();

protected:
    void OnCreate() override { SetImage(); }

private:
    // Templates know them by these names. The last two only tell authors where the sprite lies.
    std::string path;
    std::string directory;
    std::string name;
};

} // namespace game
