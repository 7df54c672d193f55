/// Pictures on meshes and from atlases that differ by language.
#pragma once

#include "engine/classes/MapType.h"
#include "engine/objects/GameObject.h"

#include <string>

namespace game {

/// Puts a texture into the materials of the mesh on its object.
class LocalizeTexture : public engine::Component {
    ENGINE_CLASS(LocalizeTexture, engine::Component)

protected:
    void OnCreate() override;

private:
    // Templates know them by these names.
    engine::OrderedMap<std::string, std::string> dicLocalizedPath; // by language, and "Default" for all others
    bool isLocalized = false;                                      // without it all languages get the default
    std::string materialName;                                      // a part of the names of the materials to change
    std::string textureName;                                       // the property that gets the texture
};

/// Shows a sprite in the atlas of the language, by the atlas loader on its object.
class LocalizedImageLoader : public engine::Component {
    ENGINE_CLASS(LocalizedImageLoader, engine::Component)

protected:
    void OnCreate() override;

private:
    std::string path; // templates know it by this name
};

} // namespace game
