/// Loads one table in whichever form it is stored.
#pragma once

#include "assets/loader/LoadDataAssetOrTextAssetOperation.h"
#include "tables/GTable.h"
#include "tables/GTableDataAsset.h"

namespace game {

// Fills one GTable, made at construction, from whichever asset the base class finds; what the
// table's own loading returns decides the result, and so whether table() gives anything.
class LoadTableOperation : public LoadDataAssetOrTextAssetOperation<GTableDataAsset> {
public:
    LoadTableOperation(LoadTextAssetType form, AssetLoadOptions::From from, std::string path,
                       std::string inverseSearchField = {})
        : LoadDataAssetOrTextAssetOperation(std::move(path), form, {.from = from, .usePool = UsePool::No}),
          m_table(std::make_shared<GTable>()) {
        m_table->SetInverseSearchField(std::move(inverseSearchField));
    }

    /// Null after a failed load.
    std::shared_ptr<GTable> table() const { return result() ? m_table : nullptr; }

protected:
    // False for a text asset that the table can't read, which sends the base on to the data asset
    // if the form allows one.
    bool GetResultOfTextAsset(const engine::Ref<engine::TextAsset>& textAsset) override {
        return m_table->Load(textAsset);
    }
    bool GetResultOfDataAsset(const engine::Ref<GTableDataAsset>& dataAsset) override {
        return m_table->LoadDataAsset(dataAsset);
    }

private:
    std::shared_ptr<GTable> m_table;
};

} // namespace game
