/// Lists the bundle files of a folder with their bundles' names, in "res.csv" there. Unloads every bundle of the
/// client.
#pragma once

#include "engine/objects/Component.h"

namespace game::Zanthor::AssetBundles::Test {

class GetAssetBundleName : public engine::Component {
    ENGINE_CLASS(GetAssetBundleName, engine::Component)

public:
    std::string path;
    bool unloadEach = false; ///< Each is unloaded as soon as its name is read.
    bool reverse = false;

protected:
    void OnFirstFrame() override;
};

} // namespace game::Zanthor::AssetBundles::Test
