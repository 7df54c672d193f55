/*
 * Fetches one listed asset over several frames. The word in customValue picks the class; script
 * and XML paths give just their bare name as text, and everything else goes through an
 * asynchronous load that is awaited.
 */
#include "battle/actions/files/PreloadData.h"

#include "battle/actions/files/SignalValues.h"
#include "engine/content/AssetLoaders.h"

namespace game {

CLASS_TABLE_NAMED("ActionDataAsset.PreloadData", PreloadData, FIELD(typeName), FIELD(customValue), FIELD(key),
                  FIELD(usingGroups), FIELD(usingElements))

namespace {

/// The load of an asset whose class is known only at run time.
class LoadAnyAssetOperation : public AbstractLoadAssetAsyncOperation {
public:
    static std::shared_ptr<LoadAnyAssetOperation> Start(std::string path, const engine::ClassTable& assetClass) {
        auto operation = std::make_shared<LoadAnyAssetOperation>();
        engine::AsyncStepExecutor::Start(LoadObject(operation, std::move(path), assetClass, {}));
        return operation;
    }

    engine::AssetRef<engine::Object> Result() const { return m_asset; }
};

} // namespace

engine::Routine PreloadData::Load(ISignalStructure::TextRef& result) const {
    const engine::ClassTable* assetClass = SignalValues::AssetClassOf(customValue);
    if (typeName != "Object" || !assetClass) co_return;

    const std::string_view extension = engine::ExtensionOf(key);
    // Nothing is loaded here, since the name alone is the result: "TextAssetPath" with
    // "Table/Drops.xml" gives the text "Drops".
    if ((customValue == "TextAsset" && key.starts_with(SignalValues::ScriptFolder) && extension == ".cs") ||
        (customValue == "TextAssetPath" && extension == ".xml")) {
        result = std::string(engine::AssetNameOf(key));
        co_return;
    }
    // The result is written only for an asset that was found, so a failed load keeps what the
    // caller had there. A key with ".." raises an Error in AssetPathOf.
    if (const auto asset = co_await LoadAnyAssetOperation::Start(SignalValues::AssetPathOf(key), *assetClass))
        result = asset;
}

} // namespace game
