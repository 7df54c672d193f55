/// The faces of an actor: sheets of textures, each divided into cells.
#pragma once

#include "engine/draw/assets/Texture.h"

#include <vector>

namespace game {

class TexturesInfo : public engine::DataAsset {
    ENGINE_CLASS(TexturesInfo, engine::DataAsset)

public:
    int column = 3;
    int row = 3;
    std::vector<engine::AssetRef<engine::Texture>> textures;
};

} // namespace game
