/*
 * Tells whether an effect is hidden at the player's quality level. Callers get a copy of the
 * loaded asset; OnLoaded turns its two lists into sets by path and by name, and both checks look
 * there through IsHidden.
 */
#include "effects/objects/EffectTable.h"

#include "assets/loader/AssetLoads.h"

namespace game {

CLASS_TABLE(EffectTable::Effect, FIELD(effectName), FIELD(resourcePath), FIELD(assetDirectory), FIELD(assetName),
            FIELD(assetPath), FIELD(quality))
CLASS_TABLE(EffectTable, FIELD(ignoreMidList), FIELD(ignoreLowList))

namespace {

engine::Ref<EffectTable> CopyOfTable(const engine::Ref<EffectTable>& loaded) {
    return loaded ? static_cast<EffectTable*>(engine::CopyOf(*loaded).Get()) : nullptr;
}

} // namespace

engine::Ref<EffectTable> EffectTable::GetForAssetBundle() {
    return CopyOfTable(SundriesFunc::LoadAsset<EffectTable>(AssetPath));
}

engine::Routine EffectTable::GetForAssetBundleAsync(std::function<void(const engine::Ref<EffectTable>&)> callback) {
    // The callback also runs when the asset is absent, with an empty reference.
    callback(CopyOfTable(co_await LoadAssetAsyncOperation<EffectTable>::Start(AssetPath)));
}

void EffectTable::OnLoaded() {
    for (const Effect& effect : ignoreLowList) {
        hashLowByPath.insert(effect.resourcePath);
        hashLowByName.insert(effect.effectName);
    }
    for (const Effect& effect : ignoreMidList) {
        hashMidByPath.insert(effect.resourcePath);
        hashMidByName.insert(effect.effectName);
    }
}

// At High nothing is hidden. A key of the mid list is hidden at every lower level, one that is
// only in the low list at Low alone.
bool EffectTable::IsHidden(std::string_view key, const Keys& fromMid, const Keys& atLow) {
    const QualityLevelEnum level = GameOption::Instance().qualityLevel();
    if (level == QualityLevelEnum::High) return false;
    return fromMid.contains(key) || (level == QualityLevelEnum::Low && atLow.contains(key));
}

} // namespace game
