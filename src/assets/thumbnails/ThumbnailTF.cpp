#include "assets/thumbnails/ThumbnailTF.h"

#include "assets/bundles/AssetBundleManager.h"
#include "core/config/Config.h"
#include "engine/base/NumberFormat.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "records/UserPartsData.h"

namespace game {

CLASS_TABLE(ThumbnailTF)

struct ThumbnailTF::CaptureThumbnailInfo {
    UserPartsData partsData;
    ThumbnailLoaded callback;
    int reqCount = 0; ///< downloads tried so far
};

namespace {

constexpr std::int64_t MaxCacheSize = 5 * 1024 * 1024;
constexpr int MaxRequests = 3;
constexpr const char* AvatarBundles = "actor_npc";

bool IsActive(engine::Object* part) {
    const engine::Component* component = part ? part->As<engine::Component>() : nullptr;
    return component && component->IsActiveAndEnabled();
}

} // namespace

void ThumbnailTF::OnCreate() {
    ComponentEx::OnCreate();
    m_cache = std::make_unique<LocalCache>("ThumbnailTF", MaxCacheSize);
    if (!Config::Instance().useThumbnailCache() || CheckAvatarBundleHasChanged()) m_cache->ResetValidate();
}

void ThumbnailTF::OnDestroy() {
    m_processing.Stop();
    m_queue.clear();
    m_cache.reset();
    ComponentEx::OnDestroy();
}

UserPartsData ThumbnailTF::RemoveUnuseData(UserPartsData data) {
    data.bottom = 0;
    data.shoes = 0;
    return data;
}

bool ThumbnailTF::CheckAvatarBundleHasChanged() {
    const auto& catalogue = AssetBundleManager::Instance()->allPatchInfo();
    if (!Config::Instance().useAssetBundle() || !catalogue) return true;
    bool hasChanged = false;
    for (const std::shared_ptr<PatchInfo>& bundle : catalogue->TryGetPatchInfosByKeyword(AvatarBundles)) {
        const std::string known = engine::Settings::GetText(bundle->fullName);
        if (known == bundle->fileInfo.hash) continue;
        hasChanged |= !known.empty();
        engine::Settings::SetText(bundle->fullName, bundle->fileInfo.hash);
    }
    engine::Settings::Flush();
    return hasChanged;
}

ThumbnailTF::Request ThumbnailTF::GetThumbnailAsync(const UserPartsData& data, ThumbnailLoaded callback) {
    m_queue.push_back(
        std::make_shared<CaptureThumbnailInfo>(CaptureThumbnailInfo{RemoveUnuseData(data), std::move(callback)}));
    if (!m_processing.IsRunning()) m_processing = StartRoutine(ProcessQueue());
    return m_queue.back();
}

engine::Ref<engine::Texture> ThumbnailTF::FindLoaded(const UserPartsData& data) const {
    return m_cache->FindLoaded(RemoveUnuseData(data).GetHashCode());
}

void ThumbnailTF::UnloadCache(const UserPartsData& data) {
    m_cache->Unload(RemoveUnuseData(data).GetHashCode());
}

void ThumbnailTF::ClearCache() {
    std::erase_if(m_queue, [](const auto& request) { return !IsActive(request->callback.Owner()); });
    m_cache->UnloadAll();
    m_processing.Stop(); // it may be at one of those
    if (!m_queue.empty()) m_processing = StartRoutine(ProcessQueue());
}

engine::Routine ThumbnailTF::ProcessQueue() {
    // Who asks gets no answer inside the call.
    co_await engine::NextFrame();
    while (!m_queue.empty()) {
        const std::shared_ptr<CaptureThumbnailInfo> request = m_queue.front();
        const std::int32_t id = request->partsData.GetHashCode();
        engine::Ref<engine::Texture> texture = request->callback ? m_cache->GetAsTexture2D(id) : nullptr;
        if (request->callback && !texture) {
            ++request->reqCount;
            co_await RequestThumbnailAsync(request->partsData);
            texture = m_cache->GetAsTexture2D(id);
        }
        m_queue.pop_front();
        if (!request->callback) continue;
        if (texture)
            request->callback(texture);
        else if (request->reqCount < MaxRequests)
            m_queue.push_back(request);
        co_await engine::NextFrame();
    }
}

engine::Routine ThumbnailTF::RequestThumbnailAsync(UserPartsData data) {
    const Config& config = Config::Instance();
    const auto request = engine::HttpRequest::Create(
        engine::HttpMethod::Get, engine::Format("{0}/{1}/{2}/{3}_Low.png", config.avatarThumbnailRootURL(), data.charID,
                                                data.face, data.ToString()));
    const std::int32_t id = data.GetHashCode();
    const engine::NullableText validKey = m_cache->GetValidKey(id);
    if (config.useThumbnailCache() && !engine::IsNoneOrEmpty(validKey)) request->SetHeader("If-None-Match", *validKey);
    request->SetLargestBody(MaxCacheSize);
    request->Send();
    while (!request->IsDone())
        co_await engine::NextFrame();
    if (!request->IsSuccess()) co_return;
    const engine::HttpResponse& response = *request->Response();
    constexpr int NotModified = 304; // comes without the picture, and may come without its key
    const std::string key = response.status == NotModified ? engine::TextOrEmpty(validKey) : "";
    m_cache->Add(id, response.Header("ETag").value_or(key), response.body);
}

} // namespace game
