/// The bundles that the studio library has loaded, by their file names without extension.
#pragma once

#include "engine/content/bundles/AssetBundle.h"

#include <map>
#include <string>
#include <string_view>

namespace game::Vantor {

class AssetBundleTable {
public:
    bool Exists(std::string_view name) const { return static_cast<bool>(Find(name)); }
    /// A bundle of that name which is loaded already stays.
    void Load(const std::string& bundleFileName, const std::string& outputDirectory);
    /// What was taken from the bundle stays usable.
    void Unload(const std::string& name);

    /// Looks only in the bundle that is named like the path's first folder: "ui/Coin" and "ui/Coin.png" both mean
    /// "Assets/Resources/ui/Coin.png" of the bundle "ui".
    engine::Ref<engine::Object> LoadAsset(std::string_view assetPath, const engine::ClassTable& assetClass) const;
    template <class T>
    engine::Ref<T> LoadAsset(std::string_view assetPath) const {
        return static_cast<T*>(LoadAsset(assetPath, T::Class()).Get());
    }

private:
    engine::Ref<engine::AssetBundle> Find(std::string_view name) const;

    std::map<std::string, engine::Ref<engine::AssetBundle>, std::less<>> m_dictionary;
};

} // namespace game::Vantor
