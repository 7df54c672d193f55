/// Which object template belongs to a class of view parts.
#pragma once

#include "engine/objects/Asset.h"
#include "engine/objects/GameObject.h"

#include <vector>

namespace game {

class PrefabPartsTable : public engine::DataAsset {
    ENGINE_CLASS(PrefabPartsTable, engine::DataAsset)

public:
    /// "WealthItem" and "WealthItemPrefabParts" are the same; absent for a name that it doesn't know.
    engine::Ref<engine::GameObject> GetPrefabParts(std::string partsScriptName) const;

private:
    struct Fields {
        ENGINE_RECORD(Fields)

        std::string prefabName;
        engine::AssetRef<engine::GameObject> templateObject;
    };

    std::vector<Fields> fields;
};

} // namespace game
