/// Templates, models and sounds that an earlier test of the process has read are taken over by the next one's client:
/// reading them again was a good part of each test.
#pragma once

#include "engine/content/AssetLoaders.h"

#include <map>
#include <mutex>

namespace game {

/// The client must have registered its assets. Pictures are left out, for they are read in another way where there is a
/// graphics context.
inline void KeepPreparations() {
    using engine::AssetLoaders::Preparation;
    static constexpr const char* Extensions[] = {".prefab", ".scene", ".asset", ".anim", ".glb", ".ogg", ".wav"};
    static const std::map<std::string, Preparation> own = [] {
        std::map<std::string, Preparation> preparations;
        for (const char* extension : Extensions)
            preparations[extension] = *engine::AssetLoaders::PreparationFor(extension);
        return preparations;
    }();
    using Key = std::tuple<std::string, size_t, size_t>; // extension, length and hash of the bytes
    static auto& kept = *new std::map<Key, std::shared_ptr<const void>>;
    static std::mutex mutex;

    for (const auto& [extension, preparation] : own) {
        const auto prepare = [extension, prepare = preparation.prepare](std::string_view bytes) {
            const Key key(extension, bytes.size(), std::hash<std::string_view>()(bytes));
            std::unique_lock lock(mutex);
            if (const auto found = kept.find(key); found != kept.end()) return found->second;
            lock.unlock();
            std::shared_ptr<const void> prepared = prepare(bytes);
            lock.lock();
            return kept.try_emplace(key, std::move(prepared)).first->second;
        };
        engine::AssetLoaders::RegisterPreparation(extension, {prepare, preparation.references});
    }
}

} // namespace game
