/// A data table saved as an asset: the cells' places in one list of values for each type.
#pragma once

#include "engine/objects/Asset.h"
#include "tables/TableFile.h"

namespace game {

class GTableDataAsset : public engine::DataAsset {
    ENGINE_CLASS(GTableDataAsset, engine::DataAsset)

public:
    struct FieldData {
        ENGINE_RECORD(FieldData)
        std::string fieldName;
        TableFile::FieldType fieldType = TableFile::FieldType::None;
    };

    bool isStringKey = false;
    /// The key first; its type doesn't count.
    std::vector<FieldData> fields;
    /// Row by row, where in the list of its type each cell's value stands.
    std::vector<int32_t> values;
    std::vector<int32_t> intValues;
    std::vector<int64_t> longValues;
    std::vector<float> floatValues;
    std::vector<uint8_t> boolValues;
    std::vector<std::string> stringValues;
    std::vector<int32_t> enumValues;
};

} // namespace game
