/*
 * Turns the text that a trigger gives for an object into the object itself. Text that contains
 * "Assets/" is loaded as an asset, after its path has been converted to a variant; other text is
 * looked up among the children of the current stage. The routines hand their result to a callback,
 * and LoadPreloadData picks the kind of load from the variable's type.
 */
#include "triggers/engine/core/TriggerAssets.h"

#include "assets/loader/AssetLoads.h"
#include "battle/stage/QZStage.h"
#include "engine/sound/AudioClip.h"

namespace game {

bool TriggerAssets::NamesAnAsset(std::string_view path) {
    // The folder may stand anywhere in the text, not just at its start.
    return path.find("Assets/") != std::string_view::npos;
}

engine::Ref<engine::GameObject> TriggerAssets::FindInStage(const std::string& nameOrPath) {
    const engine::Ref<QZStage> stage = QZStage::currentStage();
    // Without a current stage the result is null, the same as for no stage object to search.
    return stage ? SundriesFunc::FindChildObject(&stage->Owner(), nameOrPath) : nullptr;
}

engine::Ref<engine::GameObject> TriggerAssets::LoadSceneObject(const std::string& path) {
    if (!NamesAnAsset(path)) return FindInStage(path);
    return SundriesFunc::LoadAsset<engine::GameObject>(SundriesFunc::GetAssetPathConvertedVariant(path));
}

// Path and callback are taken by value because a routine can outlive the caller's arguments while
// it waits for the load.
engine::Routine TriggerAssets::LoadSceneObjectAsync(std::string path,
                                                    std::function<void(engine::Ref<engine::GameObject>)> callback) {
    if (!NamesAnAsset(path)) {
        // A stage object needs no loading, so the callback runs without any wait in this routine.
        callback(FindInStage(path));
        co_return;
    }
    callback(
        co_await LoadAssetAsyncOperation<engine::GameObject>::Start(SundriesFunc::GetAssetPathConvertedVariant(path)));
}

engine::Routine TriggerAssets::LoadPreloadData(TriggerVariable::VariableType variableType,
                                               TriggerSystemVariable::SystemType systemType, std::string path,
                                               std::function<void(engine::Ref<engine::Object>)> callback) {
    using SystemType = TriggerSystemVariable::SystemType;
    // The system type counts only for a system value; for any other variable it is ignored.
    const bool isSystemValue = variableType == TriggerVariable::VariableType::SystemValue;
    if (isSystemValue && systemType == SystemType::AudioClip) {
        callback(co_await LoadAssetAsyncOperation<engine::AudioClip>::Start(
            SundriesFunc::GetAssetPathConvertedVariant(path)));
    } else if (isSystemValue && systemType == SystemType::GameObject) {
        // The callback for a plain object is accepted here because a Ref to a GameObject converts
        // to one to its base.
        co_await LoadSceneObjectAsync(path, callback);
    } else {
        // Other types have nothing to preload, but the callback still runs, so a caller that waits
        // for it gets an answer.
        callback(nullptr);
    }
}

} // namespace game
