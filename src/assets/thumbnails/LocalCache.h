/// A small store of downloaded pictures that outlives the client: each by a number, with the key that the server gave
/// to this version of it.
///
/// When the store goes, the pictures that were written first are deleted until the rest fits.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/classes/ClassTable.h"
#include "engine/draw/assets/Texture.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

class LocalCache {
public:
    static constexpr const char* SAVE_PATH = "LocalCache";
    static constexpr const char* META_FILE = "meta";

    /// The name is that of its folder.
    LocalCache(const std::string& rootName, std::int64_t maxCacheSize);
    ~LocalCache();
    LocalCache(const LocalCache&) = delete;
    LocalCache& operator=(const LocalCache&) = delete;

    /// Stores a picture, or finds the stored one valid again when its key is still the same.
    void Add(std::int32_t id, const std::string& validKey, std::string_view data);
    /// Absent unless a valid one is there. The texture lives until it is unloaded and nobody shows it.
    engine::Ref<engine::Texture> GetAsTexture2D(std::int32_t id);
    /// Absent unless the file needn't be read for it.
    engine::Ref<engine::Texture> FindLoaded(std::int32_t id) const;
    /// What to ask the server with, whether this version is still the latest; none without a stored picture.
    engine::NullableText GetValidKey(std::int32_t id) const;

    /// Has the server asked about all pictures before they are used again.
    void ResetValidate();

    // Give textures up; the files stay.

    void Unload(std::int32_t id);
    void UnloadAll();

private:
    struct Meta {
        ENGINE_RECORD(Meta)
        std::int32_t id = 0;
        engine::NullableText validKey;
        bool isValid = false;
        std::int64_t lastValidDate = 0; ///< on the device's calendar, in steps of 100 nanoseconds from the year 1 on
        std::string path;
    };
    struct Entry {
        Meta meta;
        engine::Ref<engine::Texture> texture;
        bool isUnloaded = false; ///< The texture goes when nobody shows it any more.
    };

    std::string PathOf(std::int32_t id) const;
    void LoadMeta();
    void SaveMeta();
    void CleanUp();
    void DestroyUnusedTextures();

    std::string m_directory;
    std::int64_t m_maxCacheSize;
    std::unordered_map<std::int32_t, Entry> m_entries;
    /// Replaced by a newer version, or left behind by an earlier store, while somebody shows them.
    static inline std::vector<engine::Ref<engine::Texture>> s_leftOver;
};

} // namespace game
