/*
 * Lists the fields of the banner, attendance and season pass commands and works out which
 * attendance boards were attended today. For that it joins two lists of one reply, the player's
 * states and the boards on display, by `attendanceId`.
 */
#include "net/packets/EventPackets.h"

namespace game {

// Both season pass rewards list nearly the same fields; `lvInfo` is in the exchange's reply alone,
// `grdKey` and `ty` in the other.
CLASS_TABLE(GetEventBannerRequest, FIELD(eventBannerVersion))
CLASS_TABLE(EventBannerResponse, FIELD(bannerList), FIELD(eventBannerVersion))
CLASS_TABLE(GetAttendanceInfoRequest, FIELD(attendanceVersion))
CLASS_TABLE(GetAttendanceInfoResponse, FIELD(userAttendanceList), FIELD(displayAttendList), FIELD(rewardAttendList),
            FIELD(attendanceVersion), FIELD(unreadMailCount), FIELD(fq))
CLASS_TABLE(SeasonPassLobbyRequest)
CLASS_TABLE(SeasonPassLobbyResponse, FIELD(sp), FIELD(spInfo), FIELD(lastSp), FIELD(lastSpInfo), FIELD(lastRewardYN))
CLASS_TABLE(GetSeasonPassRewardRequest, FIELD(seasonNo), FIELD(grdKey), FIELD(ty))
CLASS_TABLE(GetSeasonPassRewardResponse, FIELD(qID), FIELD(quest), FIELD(openStages), FIELD(medals), FIELD(items),
            FIELD(rewards), FIELD(pbInfo), FIELD(cInfo), FIELD(eInfo), FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin),
            FIELD(spInfo), FIELD(grdKey), FIELD(ty))
CLASS_TABLE(ExchangeSeasonPointRequest, FIELD(seasonNo), FIELD(cnt))
CLASS_TABLE(ExchangeSeasonPointResponse, FIELD(quest), FIELD(openStages), FIELD(medals), FIELD(items), FIELD(rewards),
            FIELD(pbInfo), FIELD(lvInfo), FIELD(cInfo), FIELD(eInfo), FIELD(qID), FIELD(gold), FIELD(fsPnt),
            FIELD(pvpCoin), FIELD(spInfo))

std::optional<GetAttendanceInfoResponse::AttendCounts> GetAttendanceInfoResponse::GetTodayAttendanceState() const {
    // No value means no reward; an empty map means rewards without a matching board.
    if (!ReceiveReward()) return std::nullopt;
    AttendCounts counts;
    for (const auto& state : userAttendanceList) {
        if (!state->IsAttendanceToday()) continue;
        const auto board = std::ranges::find(displayAttendList, state->attendanceId, &AttendanceInfo::attendanceId);
        // A state without a displayed board is dropped: of three states, two from today and one of
        // those without a board, one entry remains.
        if (board != displayAttendList.end()) counts.try_emplace(*board, state->attendCount);
    }
    return counts;
}

} // namespace game
