/// Parts of object templates that name sprite atlases.
#pragma once

#include "core/ComponentEx.h"
#include "engine/canvas/Image.h"
#include "engine/draw/assets/SpriteAtlas.h"

#include <string>
#include <vector>

namespace game {

/// Shows a sprite of a fixed atlas in the image of its object. The name may change: numbers, ranks, states.
class ImageWithSpriteAtlas : public ComponentEx {
    ENGINE_CLASS(ImageWithSpriteAtlas, ComponentEx)

public:
    const std::string& spriteName() const { return m_SpriteName; }
    void SetSpriteName(std::string spriteName);
    engine::Ref<engine::SpriteAtlas> atlas() const { return m_Atlas; }
    /// Shows nothing new by itself.
    void SetAtlas(const engine::Ref<engine::SpriteAtlas>& atlas) { m_Atlas = atlas; }
    /// False without an atlas.
    bool SetSpriteInAtlas();
    engine::Ref<engine::Image> image() const { return GetComponent<engine::Image>(); }

protected:
    void OnFirstFrame() override;

private:
    engine::AssetRef<engine::SpriteAtlas> m_Atlas;
    std::string m_SpriteName;
};

/// Has an atlas loaded before the pictures of a screen ask for it.
class PreloadSpriteAtlas : public engine::Component {
    ENGINE_CLASS(PreloadSpriteAtlas, engine::Component)

public:
    engine::Routine Preload();

private:
    std::string nameOfSpriteAtlas; ///< Its tag.
};

/// Keeps atlases for as long as the object is there.
class UsingSpriteAtlantes : public engine::Component {
    ENGINE_CLASS(UsingSpriteAtlantes, engine::Component)

private:
    std::vector<engine::AssetRef<engine::SpriteAtlas>> m_SpriteAtlantes;
};

} // namespace game
