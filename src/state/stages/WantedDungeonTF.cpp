#include "state/stages/WantedDungeonTF.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/StagePackets.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "tables/rows/SpecialModeRows.h"

namespace game {

// clang-format off
CLASS_TABLE(WantedDungeonTF,
            METHOD(OnLogin), PROTOCOL_METHOD("Login", Second),
            METHOD(OnReceiveQuestsListWantedStage), PROTOCOL_METHOD("ListWantedStage", Second),
            METHOD(OnReceiveWhenFinishStage), PROTOCOL_METHOD("FinishStage", Second))
// clang-format on
CLASS_TABLE_NAMED("WantedDungeonTF.SeenWantedDungeon", WantedDungeonTF::SeenWantedDungeon, FIELD(userNo), FIELD(TTL))

namespace {

void RefreshWantedStages() {
    if (const engine::Ref<StageTF> stages = FindHolder<StageTF>()) stages->RefreshCleared();
}

} // namespace

void WantedDungeonTF::RequestListWantedStage(std::function<void(bool)> callback) {
    SessionManager::Instance().RequestHttpPost(ListWantedStageRequest(), std::move(callback));
}

WantedDungeonTF::DungeonRef WantedDungeonTF::Get(std::int64_t userNo) const {
    const auto found = std::ranges::find_if(
        m_dungeons, [userNo](const DungeonRef& dungeon) { return dungeon->wantedStageInfo->userNo == userNo; });
    return found == m_dungeons.end() ? nullptr : *found;
}

bool WantedDungeonTF::ExistsWantedStage(std::int32_t stageID) const {
    return std::ranges::any_of(m_dungeons,
                               [stageID](const DungeonRef& dungeon) { return dungeon->stageID == stageID; });
}

WantedDungeonTF::Dungeons WantedDungeonTF::GetWantedChapter(std::int32_t chapterID) const {
    Dungeons found;
    for (const DungeonRef& dungeon : m_dungeons)
        if (dungeon->wantedGroupTableItem->chapterID == chapterID) found.push_back(dungeon);
    return found;
}

WantedDungeonTF::DungeonRef WantedDungeonTF::GetMineNew() const {
    const auto found = std::ranges::find_if(
        m_dungeons, [](const DungeonRef& dungeon) { return dungeon->isMine() && dungeon->isNewInPoster; });
    return found == m_dungeons.end() ? nullptr : *found;
}

void WantedDungeonTF::SetAllNewInPoster(bool isNew) {
    for (const DungeonRef& dungeon : m_dungeons)
        dungeon->isNewInPoster = isNew;
}

void WantedDungeonTF::UpdateWantedStages(const RecordList<WantedStageInfo>& addWantedStageInfo, bool isNewInPoster) {
    bool hasChanged = addWantedStageInfo.empty() && !m_dungeons.empty();
    if (addWantedStageInfo.empty()) Clear();
    hasChanged |= RemoveExpired();

    for (const InfoRef& info : addWantedStageInfo)
        hasChanged |= Take(info, IsNewWantedDungeon(info), isNewInPoster);
    InvokeRefreshCallback();
    if (hasChanged) RefreshWantedStages();
}

void WantedDungeonTF::UpdateWantedStage(const InfoRef& wantedStageInfo, bool isNew, bool isNewInPoster) {
    const bool hasExpired = RemoveExpired();
    const bool isAdded = Take(wantedStageInfo, isNew, isNewInPoster);
    InvokeRefreshCallback();
    if (hasExpired || isAdded) RefreshWantedStages();
}

bool WantedDungeonTF::Take(const InfoRef& wantedStageInfo, bool isNew, bool isNewInPoster) {
    const bool isAdded = AddOrUpdate(wantedStageInfo, isNew, isNewInPoster);
    const DungeonRef dungeon = wantedStageInfo ? Get(wantedStageInfo->userNo) : nullptr;
    if (const engine::Ref<StageTF> stages = FindHolder<StageTF>(); dungeon && stages)
        stages->UnlockArea(StageTF::GetAreaID(dungeon->stageID));
    return isAdded;
}

void WantedDungeonTF::RefreshStageIfWantedExpired() {
    if (RemoveExpired()) RefreshWantedStages();
}

bool WantedDungeonTF::Add(const InfoRef& wantedStageInfo, bool isNew, bool isNewInPoster) {
    if (!wantedStageInfo || Get(wantedStageInfo->userNo)) return false;
    auto dungeon = std::make_shared<WantedDungeonData>();
    if (!dungeon->Set(wantedStageInfo)) return false;
    dungeon->SetIsNew(isNew);
    dungeon->isNewInPoster = isNewInPoster;
    m_dungeons.push_back(std::move(dungeon));
    return true;
}

bool WantedDungeonTF::AddOrUpdate(const InfoRef& wantedStageInfo, bool isNew, bool isNewInPoster) {
    const DungeonRef dungeon = wantedStageInfo ? Get(wantedStageInfo->userNo) : nullptr;
    if (!dungeon) return Add(wantedStageInfo, isNew, isNewInPoster);

    const std::int32_t formerStageID = dungeon->stageID;
    if (!dungeon->Set(wantedStageInfo)) std::erase(m_dungeons, dungeon);
    if (dungeon->stageID != formerStageID) RefreshWantedStages();
    return false;
}

bool WantedDungeonTF::Remove(std::int64_t userNo) {
    return std::erase(m_dungeons, Get(userNo)) != 0;
}

bool WantedDungeonTF::RemoveExpired() {
    return std::erase_if(m_dungeons, [](const DungeonRef& dungeon) { return !dungeon->wantedStageInfo->IsOpened(); }) !=
           0;
}

bool WantedDungeonTF::IsNewWantedDungeon(const InfoRef& wantedStageInfo) const {
    return wantedStageInfo &&
           std::ranges::find(m_seen, SeenWantedDungeon{wantedStageInfo->userNo, wantedStageInfo->TTL}) == m_seen.end();
}

std::optional<WantedDungeonTF::SeenList> WantedDungeonTF::GetSeenWantedDungeonList() {
    return UserPlayerPrefs::GetList<SeenWantedDungeon>(SeenWantedDungeonPrefKey);
}

void WantedDungeonTF::SaveCurrentWantedDungeonList() {
    if (m_dungeons.empty()) return UserPlayerPrefs::DeleteKey(SeenWantedDungeonPrefKey);
    m_seen.clear();
    for (const DungeonRef& dungeon : m_dungeons)
        m_seen.push_back({dungeon->wantedStageInfo->userNo, dungeon->wantedStageInfo->TTL});
    UserPlayerPrefs::SetList(SeenWantedDungeonPrefKey, m_seen);
}

void WantedDungeonTF::AddRefreshCallback(const engine::Callback<>& callback) {
    m_onRefresh.Remove(callback);
    m_onRefresh.Add(callback);
}

void WantedDungeonTF::OnLogin(const LoginResponse& response) {
    if (response.IsSuccess()) m_seen = GetSeenWantedDungeonList().value_or(SeenList());
}

void WantedDungeonTF::OnReceiveQuestsListWantedStage(const ListWantedStageResponse& response) {
    if (response.IsSuccess()) UpdateWantedStages(response.wantedStageList, false);
}

void WantedDungeonTF::OnReceiveWhenFinishStage(const FinishStageResponse& response) {
    if (response.IsSuccess()) UpdateWantedStage(response.openWantedStage, true, true);
}

} // namespace game
