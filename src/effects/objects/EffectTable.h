/// Which effects aren't shown while the player wants lower quality. Loading and copying templates ask it.
#pragma once

#include "core/prefs/GameOption.h"
#include "engine/objects/Asset.h"

#include <functional>
#include <set>
#include <string_view>

namespace game {

class EffectTable : public engine::DataAsset {
    ENGINE_CLASS(EffectTable, engine::DataAsset)

public:
    /// Only the name and the resource path filter. The list that it stands in tells at which levels.
    struct Effect {
        ENGINE_RECORD(Effect)

        std::string effectName;
        std::string resourcePath; ///< As loading is asked for it: "Assets/Resources/Effect/Petals.prefab".
        std::string assetDirectory;
        std::string assetName;
        std::string assetPath;
        QualityLevelEnum quality = QualityLevelEnum::High;
    };

    static constexpr const char* AssetPath = "Assets/Resources/ViewTable/EffectTable.asset";

    /// A copy, since what was loaded goes with its bundle. Absent without the asset.
    static engine::Ref<EffectTable> GetForAssetBundle();
    static engine::Routine GetForAssetBundleAsync(std::function<void(const engine::Ref<EffectTable>&)> callback);

    bool CheckIgnoreByAssetPath(std::string_view path) const { return IsHidden(path, hashMidByPath, hashLowByPath); }
    bool CheckIgnoreByEffectName(std::string_view name) const { return IsHidden(name, hashMidByName, hashLowByName); }

    const std::vector<Effect>& ignoreMidQualityLevel() const { return ignoreMidList; }
    const std::vector<Effect>& ignoreLowQualityLevel() const { return ignoreLowList; }

    void OnLoaded() override;

private:
    using Keys = std::set<std::string, std::less<>>;

    static bool IsHidden(std::string_view key, const Keys& fromMid, const Keys& atLow);

    std::vector<Effect> ignoreMidList; // hidden at low quality too
    std::vector<Effect> ignoreLowList;

    Keys hashLowByPath;
    Keys hashMidByPath;
    Keys hashLowByName;
    Keys hashMidByName;
};

} // namespace game
