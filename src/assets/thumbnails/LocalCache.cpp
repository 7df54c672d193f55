#include "assets/thumbnails/LocalCache.h"

#include "core/time/TimeUtility.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Folders.h"

#include <filesystem>

namespace game {

CLASS_TABLE(LocalCache::Meta, FIELD(id), FIELD(validKey), FIELD(isValid), FIELD(lastValidDate), FIELD(path))

namespace {

/// Several times that of a thumbnail.
constexpr int LargestSide = 1024;

std::int64_t LocalTicks() {
    constexpr std::int64_t SecondsUntil1970 = 62'135'596'800;
    return (TimeUtility::GetLocalNow().ToSeconds() + SecondsUntil1970) * 10'000'000;
}

/// What fails costs a download later on.
bool Done(const engine::FileResult<>& result) {
    if (!result) engine::Log::Warning(result.error().message);
    return static_cast<bool>(result);
}

} // namespace

LocalCache::LocalCache(const std::string& rootName, std::int64_t maxCacheSize)
    : m_directory(engine::Folders::PersistentData() + "/" + SAVE_PATH + "/" + rootName), m_maxCacheSize(maxCacheSize) {
    Done(engine::Files::MakeFolders(m_directory));
    LoadMeta();
}

LocalCache::~LocalCache() {
    UnloadAll();
    for (const auto& [id, entry] : m_entries)
        if (entry.texture) s_leftOver.push_back(entry.texture);
    CleanUp();
    SaveMeta();
}

std::string LocalCache::PathOf(std::int32_t id) const {
    return m_directory + "/" + std::to_string(id);
}

void LocalCache::LoadMeta() {
    const engine::FileResult<std::string> text = engine::Files::Read(m_directory + "/" + META_FILE);
    std::vector<Meta> metas;
    if (!text || !engine::FromJsonText(*text, metas)) return;
    for (Meta& meta : metas)
        m_entries[meta.id].meta = std::move(meta);
}

void LocalCache::SaveMeta() {
    std::vector<Meta> metas;
    for (const auto& [id, entry] : m_entries)
        if (engine::Files::Exists(PathOf(id))) metas.push_back(entry.meta);
    Done(engine::Files::Write(m_directory + "/" + META_FILE, engine::ToJsonText(metas)));
}

void LocalCache::CleanUp() {
    struct File {
        std::filesystem::file_time_type written;
        std::int64_t size;
        std::filesystem::path path;
    };
    std::vector<File> files;
    std::int64_t total = 0;
    std::error_code error;
    for (const std::filesystem::directory_entry& file : std::filesystem::directory_iterator(m_directory, error)) {
        if (file.path().filename() == META_FILE || !file.is_regular_file(error)) continue;
        files.push_back({file.last_write_time(error), static_cast<std::int64_t>(file.file_size(error)), file.path()});
        total += files.back().size;
    }
    std::ranges::sort(files, {}, &File::written);
    for (const File& file : files) {
        if (total <= m_maxCacheSize) return;
        if (Done(engine::Files::Delete(file.path.string()))) total -= file.size;
    }
}

void LocalCache::Add(std::int32_t id, const std::string& validKey, std::string_view data) {
    const std::string path = PathOf(id);
    Entry& entry = m_entries[id];
    // Without a key nothing says that a picture is the same as the last one.
    const bool isSame = entry.meta.validKey == validKey && (!validKey.empty() || data.empty());
    if (!isSame || !engine::Files::Exists(path)) {
        if (entry.texture) s_leftOver.push_back(std::exchange(entry.texture, nullptr));
        if (!Done(engine::Files::Write(path, data))) {
            m_entries.erase(id);
            return;
        }
    }
    entry.meta = {.id = id, .validKey = validKey, .isValid = true, .lastValidDate = LocalTicks(), .path = path};
}

engine::Ref<engine::Texture> LocalCache::GetAsTexture2D(std::int32_t id) {
    const auto found = m_entries.find(id);
    if (found == m_entries.end() || !found->second.meta.isValid) return nullptr;
    Entry& entry = found->second;
    entry.isUnloaded = false;
    if (entry.texture) return entry.texture;
    DestroyUnusedTextures();
    const engine::FileResult<std::string> bytes = engine::Files::Read(PathOf(id));
    if (bytes) entry.texture = engine::Texture::FromBytes(*bytes, std::to_string(id), LargestSide);
    if (entry.texture) return entry.texture;
    // With its key the server would answer for ever that this one is the latest.
    Done(engine::Files::Delete(PathOf(id)));
    m_entries.erase(found);
    return nullptr;
}

engine::Ref<engine::Texture> LocalCache::FindLoaded(std::int32_t id) const {
    const auto found = m_entries.find(id);
    return found != m_entries.end() && found->second.meta.isValid ? found->second.texture : nullptr;
}

engine::NullableText LocalCache::GetValidKey(std::int32_t id) const {
    const auto found = m_entries.find(id);
    if (found == m_entries.end() || !engine::Files::Exists(PathOf(id))) return {};
    return found->second.meta.validKey;
}

void LocalCache::ResetValidate() {
    for (auto& [id, entry] : m_entries)
        entry.meta.isValid = false;
}

void LocalCache::Unload(std::int32_t id) {
    const auto found = m_entries.find(id);
    if (found != m_entries.end()) found->second.isUnloaded = true;
    DestroyUnusedTextures();
}

void LocalCache::UnloadAll() {
    for (auto& [id, entry] : m_entries)
        entry.isUnloaded = true;
    DestroyUnusedTextures();
}

/// An image that still shows one holds it.
void LocalCache::DestroyUnusedTextures() {
    for (auto& [id, entry] : m_entries)
        if (entry.isUnloaded && !entry.texture.IsHeld()) engine::DestroyNow(std::exchange(entry.texture, nullptr));
    std::erase_if(s_leftOver, [](const engine::Ref<engine::Texture>& texture) {
        const bool isHeld = texture.IsHeld();
        if (!isHeld) engine::DestroyNow(texture);
        return !isHeld;
    });
}

} // namespace game
