#include "state/season/AttendanceTF.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "core/time/TimeManager.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "records/RecordLists.h"
#include "records/items/ItemData.h"

namespace game {

// clang-format off
CLASS_TABLE(AttendanceTF,
    METHOD(OnRecvAttendanceInfo), PROTOCOL_METHOD("AttendanceInfo", First),
    METHOD(OnRecvLogin), PROTOCOL_METHOD("Login", First))
// clang-format on
ENUM_TABLE(AttendanceTF::AttendancePrefabType, MEMBER(Monthly), MEMBER(Event_AType), MEMBER(ReturnUser))

namespace {

constexpr const char* SeenEventsKey = "SeenAttendanceEvent";
constexpr const char* SeenPopupKey = "SeenTodayRewardPopup";

std::pair<std::int32_t, std::int32_t> PlaceOnDisplay(const AttendanceTF::BoardRef& board) {
    return {board->category, board->sort};
}

std::shared_ptr<BaseItemData> DataOfDay(const std::shared_ptr<AttendanceDailyRewardInfo>& reward) {
    if (!reward) return nullptr;
    return BaseItemData::GetRewardData(static_cast<TableEnum::ItemType>(reward->itemType), reward->itemValue,
                                       reward->itemQty);
}

} // namespace

void AttendanceTF::RequestGetAttendanceInfo(std::function<void(bool)> callback) {
    GetAttendanceInfoRequest request;
    request.attendanceVersion = m_dataVersion;
    SessionManager::Instance().RequestHttpPostWithCooltime(
        false, request, [callback = std::move(callback)](const HttpRequestResult& outcome) {
            if (callback) callback(outcome.result);
        });
}

// Boards and days

auto AttendanceTF::GetAttendanceInfo(std::int32_t attendanceID) const -> BoardRef {
    return FindRecord(m_attendanceList, attendanceID, &AttendanceInfo::attendanceId);
}

auto AttendanceTF::GetCurrentMonthlyAttendanceInfo() const -> BoardRef {
    for (const BoardRef& board : m_attendanceList)
        if (board->CheckTime() && board->categoryAsEnum() == AttendanceCategory::Monthly) return board;
    return nullptr;
}

auto AttendanceTF::GetAttendanceListForDisplay() const -> std::vector<BoardRef> {
    std::vector<BoardRef> boards;
    std::ranges::copy_if(m_attendanceList, std::back_inserter(boards), &AttendanceInfo::CheckTimeForDisplay);
    SortRecords(boards, PlaceOnDisplay);
    return boards;
}

auto AttendanceTF::GetDailyRewardList(std::int32_t rewardID) const -> const DailyRewards* {
    const auto found = m_rewardDic.find(rewardID);
    return found == m_rewardDic.end() ? nullptr : &found->second;
}

std::shared_ptr<UserAttendanceState> AttendanceTF::GetState(std::int32_t attendanceID) const {
    const auto found = m_stateList.find(attendanceID);
    return found == m_stateList.end() ? nullptr : found->second;
}

std::int32_t AttendanceTF::GetAttendCount(std::int32_t attendanceID) const {
    const std::shared_ptr<UserAttendanceState> state = GetState(attendanceID);
    return state ? state->attendCount : 0;
}

bool AttendanceTF::IsRecvRewardToday(std::int32_t attendanceID) const {
    const std::shared_ptr<UserAttendanceState> state = GetState(attendanceID);
    return state && state->IsAttendanceToday();
}

// What the player has seen

auto AttendanceTF::GetTodayRewardedAttendanceList() const -> std::vector<BoardRef> {
    std::vector<BoardRef> boards;
    for (const BoardRef& board : m_attendanceList)
        if (board->CheckTime() && IsRecvRewardToday(board->attendanceId)) boards.push_back(board);
    SortRecords(boards, PlaceOnDisplay);
    std::ranges::reverse(boards);
    return boards;
}

bool AttendanceTF::IsSeenTodayAttendanceAlarm() {
    return UserPlayerPrefs::HasKey(SeenPopupKey) &&
           TimeManager::Instance()->IsToday(UserPlayerPrefs::GetLong(SeenPopupKey));
}

void AttendanceTF::SaveAlarmTime() {
    UserPlayerPrefs::SetLong(SeenPopupKey, ServerNow());
}

void AttendanceTF::DeleteAlarmTime() {
    UserPlayerPrefs::DeleteKey(SeenPopupKey);
}

bool AttendanceTF::IsNewAttendanceEvent(std::int32_t attendanceID) const {
    return std::ranges::count(m_newAttendanceEventList, attendanceID) > 0;
}

void AttendanceTF::SetSeenEvent(const AttendanceInfo& attendanceInfo) {
    if (attendanceInfo.categoryAsEnum() != AttendanceCategory::Event) return;
    std::erase(m_newAttendanceEventList, attendanceInfo.attendanceId);

    auto seen = UserPlayerPrefs::GetList<std::int32_t>(SeenEventsKey);
    if (UserPlayerPrefs::GetString(SeenEventsKey).empty()) seen.emplace();
    if (!seen || std::ranges::count(*seen, attendanceInfo.attendanceId) > 0) return;
    seen->push_back(attendanceInfo.attendanceId);
    UserPlayerPrefs::SetList(SeenEventsKey, *seen);
}

// Rewards for cells

std::shared_ptr<BaseItemData> AttendanceTF::CreateBonusRewardData(std::int32_t attendanceID) const {
    const BoardRef board = GetAttendanceInfo(attendanceID);
    if (!board) return nullptr;
    return BaseItemData::GetRewardData(static_cast<TableEnum::ItemType>(board->rewardType), board->rewardValue,
                                       board->rewardQty);
}

std::shared_ptr<BaseItemData> AttendanceTF::CreateLastDailyRewardData(std::int32_t rewardID) const {
    const DailyRewards* rewards = GetDailyRewardList(rewardID);
    return rewards ? DataOfDay(rewards->back()) : nullptr;
}

std::shared_ptr<BaseItemData> AttendanceTF::CreateTodayRewardData(std::int32_t attendanceID) const {
    const BoardRef board = GetAttendanceInfo(attendanceID);
    const DailyRewards* rewards = board ? GetDailyRewardList(board->rewardId) : nullptr;
    if (!rewards) return nullptr;
    return DataOfDay(FindRecord(*rewards, GetAttendCount(attendanceID), &AttendanceDailyRewardInfo::day));
}

RecordList<AttendanceRewardViewData> AttendanceTF::CreateRewardItemViewDataList(const BoardRef& info) const {
    const DailyRewards* rewards = info ? GetDailyRewardList(info->rewardId) : nullptr;
    if (!rewards) return {};
    RecordList<AttendanceRewardViewData> days;
    for (const auto& reward : *rewards)
        days.push_back(
            std::make_shared<AttendanceRewardViewData>(info->attendanceId, GetAttendCount(info->attendanceId), reward));
    return days;
}

// Replies

void AttendanceTF::SetStateList(const RecordList<UserAttendanceState>& states) {
    for (const auto& state : states)
        m_stateList[state->attendanceId] = state;
}

void AttendanceTF::SetAttendanceList(const RecordList<AttendanceInfo>& infos) {
    if (infos.empty()) return;
    m_attendanceList = infos;

    auto seen = UserPlayerPrefs::GetList<std::int32_t>(SeenEventsKey);
    if (seen) {
        std::erase_if(*seen, [this](std::int32_t id) { return !GetAttendanceInfo(id); });
        UserPlayerPrefs::SetList(SeenEventsKey, *seen);
    }
    m_newAttendanceEventList.clear();
    for (const BoardRef& board : m_attendanceList) {
        const bool isSeen = seen && std::ranges::count(*seen, board->attendanceId) > 0;
        if (board->categoryAsEnum() == AttendanceCategory::Event && !isSeen)
            m_newAttendanceEventList.push_back(board->attendanceId);
    }
}

void AttendanceTF::SetRewardDic(const RecordList<AttendanceDailyRewardInfo>& rewards) {
    if (rewards.empty()) return;
    m_rewardDic.clear();
    for (const auto& reward : rewards)
        m_rewardDic[reward->rewardId].push_back(reward);
    for (auto& [rewardID, days] : m_rewardDic)
        SortRecords(days, &AttendanceDailyRewardInfo::day);
}

void AttendanceTF::OnRecvAttendanceInfo(const GetAttendanceInfoResponse& response) {
    if (response.IsFail()) return;
    m_dataVersion = response.attendanceVersion;
    if (response.ReceiveReward()) DeleteAlarmTime();
    SetStateList(response.userAttendanceList);
    SetAttendanceList(response.displayAttendList);
    SetRewardDic(response.rewardAttendList);
}

void AttendanceTF::OnRecvLogin(const LoginResponse& response) {
    if (response.IsSuccess()) SetStateList(response.userAttendanceInfo);
}

} // namespace game
