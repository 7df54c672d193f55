/// A picture as an entry of a list: the rewards of quests and stages make one for each of theirs.
#pragma once

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "records/ComponentItemData.h"

namespace game {

class LoadSpriteInSpriteAtlasImage::ViewItem : public ComponentItemData {
public:
    explicit ViewItem(std::string spritePath = {}) : spritePath(std::move(spritePath)) {}

    std::string_view prefix() const override { return "LoadSpriteInSpriteAtlasImage.ViewItem"; }

    std::string spritePath; ///< An asset path.
};

} // namespace game
