/// Shows pictures that are chosen at run time in the image of its object: icons, portraits, banners. They come from the
/// sprite atlas that holds the folder of the picture.
#pragma once

#include "core/ComponentEx.h"
#include "engine/canvas/Image.h"

#include <string>

namespace game {

class LoadSpriteInSpriteAtlasImage : public ComponentEx {
    ENGINE_CLASS(LoadSpriteInSpriteAtlasImage, ComponentEx)

public:
    /// A picture as an entry of a list (records/items/SpriteViewItem.h).
    class ViewItem;

    /// By the picture's asset path. False when nothing new is shown; without such a picture it is the empty one.
    bool LoadAndSetPortrait(const std::string& assetPath);
    /// By the tag of an atlas and the name of a sprite in it.
    bool LoadAndSetPortrait(const std::string& spriteAtlasName, const std::string& spriteName);
    bool LoadAndSetPortraitByViewItem(const ViewItem& viewItem);

    /// False without an image on the object.
    bool SetPortrait(const engine::Ref<engine::Sprite>& sprite);
    /// Shows the sprite that is set for that, or else hides the object.
    bool SetEmptyPortrait();
    /// Does what `SetEmptyPortrait` does, and the next request counts as new.
    void ResetPortrait();

    engine::Ref<engine::Image> portrait() const { return GetComponent<engine::Image>(); }

private:
    bool cacheLastSprite = true; ///< Passes over a request for the sprite name that was asked for last.
    engine::AssetRef<engine::Sprite> emptySprite;

    std::string m_lastName;
};

} // namespace game
