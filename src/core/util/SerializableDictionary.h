/// A saved data asset that is a map: its file lists keys and values side by side.
#pragma once

#include "engine/base/Error.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Asset.h"

#include <vector>

namespace game::Vantor {

/// A class that derives from it names engine::DataAsset as its base, and lists FIELD(keys) and FIELD(values).
template <class Key, class Value>
class SerializableDictionary : public engine::DataAsset {
public:
    engine::OrderedMap<Key, Value> dictionary;

    int count() const { return static_cast<int>(dictionary.size()); }

    /// Of two values with one key the later one stays.
    void OnLoaded() override {
        if (values.size() < keys.size()) throw engine::Error(Name() + " has more keys than values");
        dictionary.clear();
        for (size_t index = 0; index < keys.size(); ++index)
            dictionary[keys[index]] = values[index];
    }

    // TODO: Load(text, delimiters), which fills the map from lines of text under each row's PrimaryKey. It waits for
    // CSVLoader::MakeLookupColumn and CSVLoader::SetFieldValue.

protected:
    std::vector<Key> keys;
    std::vector<Value> values;
};

} // namespace game::Vantor
