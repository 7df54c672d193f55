/// Shows one of several decorations, depending on a value: the template says which objects belong to which.
///
///     struct SellTypeSelectorData : SelectObjectData<SellType> { ENGINE_RECORD(SellTypeSelectorData) };
///     struct SellTypeSelector : SelectObjectByEnumValue<SellTypeSelectorData> { ENGINE_RECORD(SellTypeSelector) };
///     CLASS_TABLE(SellTypeSelectorData, FIELD(enumValue), FIELD(mappedObjects))
///     CLASS_TABLE(SellTypeSelector, FIELD(dataList))
#pragma once

#include "engine/objects/GameObject.h"

#include <span>
#include <vector>

namespace game {

template <class Enumeration>
struct SelectObjectData {
    using Value = Enumeration;

    void SetActive(bool active) const {
        for (const engine::Ref<engine::GameObject>& object : mappedObjects)
            if (object) object->SetActive(active);
    }

    Enumeration enumValue{};
    std::vector<engine::Ref<engine::GameObject>> mappedObjects;
};

template <class Data>
struct SelectObjectByEnumValue {
    using Value = typename Data::Value;

    /// An object of several values stays on if one of them is meant.
    void Set(Value value) {
        currentEnumValue = value;
        SetMultiple(std::span(&value, 1));
    }
    void SetMultiple(std::span<const Value> values) {
        const auto isMeant = [&](const Data& data) {
            return std::find(values.begin(), values.end(), data.enumValue) != values.end();
        };
        for (const Data& data : dataList)
            if (!isMeant(data)) data.SetActive(false);
        for (const Data& data : dataList)
            if (isMeant(data)) data.SetActive(true);
    }

    /// The first entry of the value; null for none.
    const Data* GetData(Value value) const {
        const auto found = std::ranges::find(dataList, value, &Data::enumValue);
        return found == dataList.end() ? nullptr : &*found;
    }
    const Data* GetCurrentData() const { return GetData(currentEnumValue); }

    std::vector<Data> dataList;
    Value currentEnumValue{};
};

} // namespace game
