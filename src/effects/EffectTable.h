/// Which effects aren't shown while the player wants lower quality.
#pragma once

#include "engine/objects/Asset.h"

#include <string_view>

namespace game {

class EffectTable : public engine::DataAsset {
    ENGINE_CLASS(EffectTable, engine::DataAsset)

public:
    static constexpr const char* AssetPath = "Assets/Resources/ViewTable/EffectTable.asset";

    // TODO: look the path up among the effects that low quality hides.
    bool CheckIgnoreByAssetPath(std::string_view path) const { return false; }
    // TODO: look the name up among them.
    bool CheckIgnoreByEffectName(std::string_view name) const { return false; }
};

} // namespace game
