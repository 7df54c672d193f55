/// The wanted dungeons that the player may enter, one for each player who has opened one. A wanted stage is open only
/// while there is a dungeon for it.
#pragma once

#include "core/ITFBase.h"
#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "records/server/ServerRecord.h"
#include "records/stages/WantedDungeonData.h"

namespace game {

struct FinishStageResponse;
struct ListWantedStageResponse;
struct LoginResponse;

class WantedDungeonTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(WantedDungeonTF, ListeningComponent)

public:
    using DungeonRef = std::shared_ptr<WantedDungeonData>;
    using Dungeons = std::vector<DungeonRef>;
    using InfoRef = std::shared_ptr<WantedStageInfo>;

    static constexpr const char* SeenWantedDungeonPrefKey = "SeenWantedDungeon";
    /// A dungeon that its owner opens again has another end, and so is new again.
    struct SeenWantedDungeon {
        ENGINE_RECORD(SeenWantedDungeon)
        std::int64_t userNo = 0;
        std::int64_t TTL = 0;

        bool operator==(const SeenWantedDungeon&) const = default;
    };
    using SeenList = std::vector<SeenWantedDungeon>;

    static void RequestListWantedStage(std::function<void(bool succeeded)> callback = nullptr);

    /// In the order of their arrival.
    const Dungeons& wantedDungeons() const { return m_dungeons; }
    std::int32_t wantedDungeonCount() const { return static_cast<std::int32_t>(m_dungeons.size()); }
    /// The dungeon of that player; null for none.
    DungeonRef Get(std::int64_t userNo) const;
    bool ExistsWantedStage(std::int32_t stageID) const;
    bool ExistsWantedChapter(std::int32_t chapterID) const { return !GetWantedChapter(chapterID).empty(); }
    Dungeons GetWantedChapter(std::int32_t chapterID) const;
    /// The player's own, unless it has been seen on the notice board.
    DungeonRef GetMineNew() const;
    bool HasMineNew() const { return GetMineNew() != nullptr; }
    void SetAllNewInPoster(bool isNew);

    /// An empty list ends all dungeons. Otherwise one that the list leaves out stays until its time is over.
    void UpdateWantedStages(const RecordList<WantedStageInfo>& addWantedStageInfo, bool isNewInPoster);
    void UpdateWantedStage(const InfoRef& wantedStageInfo, bool isNew, bool isNewInPoster);
    void RefreshStageIfWantedExpired();

    // These tell whether a dungeon was added or removed.

    bool Add(const InfoRef& wantedStageInfo, bool isNew, bool isNewInPoster);
    /// A dungeon that is there already keeps its marks.
    bool AddOrUpdate(const InfoRef& wantedStageInfo, bool isNew, bool isNewInPoster);
    bool Remove(std::int64_t userNo);
    bool RemoveExpired();
    void Clear() { m_dungeons.clear(); }

    bool IsNewWantedDungeon(const InfoRef& wantedStageInfo) const;
    /// The seen dungeons, as the device has stored them.
    static std::optional<SeenList> GetSeenWantedDungeonList();
    /// Counts all that are held as seen.
    void SaveCurrentWantedDungeonList();

    /// A callback is called after every update, and once however often it was added.
    void AddRefreshCallback(const engine::Callback<>& callback);
    void RemoveRefreshCallback(const engine::Callback<>& callback) { m_onRefresh.Remove(callback); }
    void InvokeRefreshCallback() const { m_onRefresh.Call(); }

private:
    /// Adds or updates it, and opens its stage. True if it was added.
    bool Take(const InfoRef& wantedStageInfo, bool isNew, bool isNewInPoster);

    void OnLogin(const LoginResponse& response);
    void OnReceiveQuestsListWantedStage(const ListWantedStageResponse& response);
    void OnReceiveWhenFinishStage(const FinishStageResponse& response);

    Dungeons m_dungeons;
    SeenList m_seen;
    engine::BoundEvent<> m_onRefresh;
};

} // namespace game
