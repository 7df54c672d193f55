/// Finds the hit and ability records of loaded files by a key that both sides of a match work out alike, so that a hit
/// travels with its key in place of its record.
#pragma once

#include "core/text/Hashing.h"

#include <memory>
#include <unordered_map>

namespace game {

/// T keeps its own key in a field `hashCode`.
template <class T>
class SignalHashContainer {
public:
    /// `signalIndex` is the signal's place in the sorted list of its action.
    static int32_t MakeStringHash(std::string_view fileName, std::string_view elementName, int signalIndex) {
        const auto hash = [](std::string_view text) {
            return static_cast<uint32_t>(SundriesFunc::MakeStringHash(text));
        };
        return static_cast<int32_t>(static_cast<uint32_t>(signalIndex) + hash(fileName) + hash(elementName));
    }

    /// False when the key is taken; the record stays as it is then.
    static bool AddSignal(std::string_view fileName, std::string_view elementName, int signalIndex,
                          const std::shared_ptr<T>& signal) {
        const int32_t key = MakeStringHash(fileName, elementName, signalIndex);
        if (!dicSearch().try_emplace(key, signal).second) return false;
        signal->hashCode = key;
        return true;
    }

    static void RemoveSignal(std::string_view fileName, std::string_view elementName, int signalIndex) {
        dicSearch().erase(MakeStringHash(fileName, elementName, signalIndex));
    }
    /// A record that was never registered removes nobody's key.
    static void RemoveSignal(const T& signal) {
        if (const int32_t key = signal.hashCode; Search(key).get() == &signal) dicSearch().erase(key);
    }

    static std::shared_ptr<T> Search(int32_t hashCode) {
        const auto found = dicSearch().find(hashCode);
        return found == dicSearch().end() ? nullptr : found->second;
    }

    static void Reset() { dicSearch().clear(); }

private:
    using Records = std::unordered_map<int32_t, std::shared_ptr<T>>;

    static Records& dicSearch() {
        static Records& records = *new Records; // for the process: records hold assets, which end with the engine
        return records;
    }
};

} // namespace game
