/// Small pictures of avatars for lists of players. They are made by a server, fetched one after the other, and kept.
#pragma once

#include "assets/thumbnails/LocalCache.h"
#include "core/ComponentEx.h"
#include "core/ITFBase.h"
#include "engine/objects/Callback.h"

#include <deque>
#include <memory>

namespace game {

struct UserPartsData;

class ThumbnailTF : public ComponentEx, public ITFBase {
    ENGINE_CLASS(ThumbnailTF, ComponentEx)

public:
    enum class Quality : std::int32_t { Low = 0 };
    /// Hears of the picture in a later frame, unless its owner is gone; of one that can't be had it never hears.
    using ThumbnailLoaded = engine::Callback<const engine::Ref<engine::Texture>&>;
    /// Expires when the picture has come, or is no longer fetched.
    using Request = std::weak_ptr<const void>;
    Request GetThumbnailAsync(const UserPartsData& data, ThumbnailLoaded callback);
    /// One that needs no wait, since somebody shows it already. Absent for others.
    engine::Ref<engine::Texture> FindLoaded(const UserPartsData& data) const;
    /// For who shows the picture no longer.
    void UnloadCache(const UserPartsData& data);
    /// Forgets the requests of parts that aren't active, and the pictures that nobody shows. For a closed list.
    void ClearCache();

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    struct CaptureThumbnailInfo;

    /// The picture ends above what these parts cover.
    static UserPartsData RemoveUnuseData(UserPartsData data);
    /// Whether the avatars' own looks have changed since the last start.
    static bool CheckAvatarBundleHasChanged();

    engine::Routine ProcessQueue();
    engine::Routine RequestThumbnailAsync(UserPartsData data);

    std::unique_ptr<LocalCache> m_cache;
    std::deque<std::shared_ptr<CaptureThumbnailInfo>> m_queue; ///< The first is being fetched.
    engine::RoutineHandle m_processing;
};

} // namespace game
