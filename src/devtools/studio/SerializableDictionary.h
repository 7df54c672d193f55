/// A saved data asset that is a map: its file lists keys and values side by side.
#pragma once

#include "devtools/studio/CSVLoader.h"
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

    /// Replaces the content by the rows of a text, each under its PrimaryKey. The header is split at tabs, the rows at
    /// any of `delemeter`. False, and nothing changes, for a text without a header.
    bool Load(std::string_view text, std::string_view delemeter)
        requires CSVTable<Value, Key>
    {
        auto rows = CSVLoader::Parse<Key, Value>(text, delemeter, CSVLoader::LineBreaks::Escaped);
        if (!rows) return false;
        dictionary = std::move(*rows);
        // Saving and copying go by the two lists.
        keys.clear();
        values.clear();
        for (const auto& [key, value] : dictionary) {
            keys.push_back(key);
            values.push_back(value);
        }
        return true;
    }

protected:
    std::vector<Key> keys;
    std::vector<Value> values;
};

} // namespace game::Vantor
