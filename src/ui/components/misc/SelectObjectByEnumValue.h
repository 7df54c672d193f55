/// Shows one of several decorations, depending on a value: the template says which objects belong to which.
///
///     OBJECT_SELECTOR(SellTypeSelector, SellTypeSelectorData, SellType)
///     // in the source
///     OBJECT_SELECTOR_TABLES(SellTypeSelector, SellTypeSelectorData)
///
/// After the enumeration may stand settings that each entry has, and in the source their FIELDs.
#pragma once

#include "engine/objects/GameObject.h"

#include <span>
#include <vector>

#define OBJECT_SELECTOR(Selector, Entry, Enumeration, ...)                                                             \
    struct Entry : SelectObjectData<Enumeration> {                                                                     \
        ENGINE_RECORD(Entry)                                                                                           \
        __VA_ARGS__                                                                                                    \
    };                                                                                                                 \
    struct Selector : SelectObjectByEnumValue<Entry> {                                                                 \
        ENGINE_RECORD(Selector)                                                                                        \
    };

#define OBJECT_SELECTOR_TABLES(Selector, Entry, ...)                                                                   \
    CLASS_TABLE(Entry, FIELD(enumValue), FIELD(mappedObjects) __VA_OPT__(, ) __VA_ARGS__)                              \
    CLASS_TABLE(Selector, FIELD(dataList))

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
