// The attendance boards. Each day's first question fills one day of every board that runs, and mails its reward.
#include "core/time/TimeManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/Spoken.h"
#include "sample/servers/game/rules/Days.h"
#include "sample/servers/game/rules/Mail.h"
#include "state/season/AttendanceTF.h"
#include "tables/rows/EventRows.h"

namespace standin {

using namespace game;

namespace {

/// A board as it runs for one player.
struct BoardRun {
    ENGINE_RECORD(BoardRun)
    UserAttendanceState state;
    std::int64_t start = 0;
    std::int64_t end = 0;
};
CLASS_TABLE(BoardRun, FIELD(state), FIELD(start), FIELD(end))

struct Attendance {
    ENGINE_RECORD(Attendance)
    std::vector<BoardRun> runs;
};
CLASS_TABLE(Attendance, FIELD(runs))

using Look = AttendanceTF::AttendancePrefabType;

/// Its id is that of its look, and the `rewardID` of its rows in THLoginBonus.
struct Board {
    Look look;
    const char* icon;
    std::int32_t host; ///< the character on its panel
    Wording title;
    Wording note;

    std::int32_t id() const { return static_cast<std::int32_t>(look); }
};

const Board Boards[] = {
    {Look::Monthly,
     "Calendar",
     0,
     {"This Month", "이달의 출석", "今月のログイン", "本月签到"},
     {"28 gifts, one for each day that you come by.", "들르는 날마다 하나씩, 선물 28개를 드려요.",
      "来てくれた日に1個ずつ、\n28個のプレゼント。", "共28份礼物，每来一天送一份。"}},
    {Look::Event_AType,
     "Welcome",
     1007,
     {"First Week", "첫 일주일", "はじめの一週間", "新手七日"},
     {"Seven gifts for newcomers, and a medal with the last.",
      "새 여행자를 위한 일곱 가지 선물. 마지막 날에는 친구도 와요.", "新しい旅人へ七つの贈り物。最後の日には仲間も。",
      "送给新旅人的七份礼物，最后一天还有伙伴。"}},
    {Look::ReturnUser,
     "Return",
     1002,
     {"Welcome Back", "다시 만나 반가워요", "おかえりなさい", "欢迎回来"},
     {"The garden has missed you.", "정원이 당신을 기다렸어요.", "庭のみんなが\n待っていました。",
      "花园一直在想念你。"}},
};

constexpr std::int64_t EventSeconds = 14 * TimeManager::DaySecond;
constexpr std::int32_t DaysAwayToBeMissed = 7;

/// The board's run, which begins now if it is due; null while there is none.
BoardRun* RunOf(Call& call, const Board& board) {
    std::vector<BoardRun>& runs = call.Own<Attendance>().runs;
    auto run = std::ranges::find(runs, board.id(), [](const BoardRun& each) { return each.state.attendanceId; });
    if (run != runs.end() && call.now < run->end) return &*run;

    if (board.look == Look::Event_AType && run != runs.end()) return nullptr;
    if (board.look == Look::ReturnUser && call.Own<Visits>().daysAway < DaysAwayToBeMissed) return nullptr;
    if (run == runs.end()) run = runs.emplace(run);
    const Calendar calendar = Calendar::At(call.now);
    const std::int64_t today = calendar.midnight - TimeManager::DaySecond;
    *run = {.state = {.attendanceId = board.id()},
            .start = board.look == Look::Monthly ? calendar.monthStart : today,
            .end = board.look == Look::Monthly ? calendar.monthEnd : today + EventSeconds};
    return &*run;
}

/// False if today is filled in already, or the board is full.
bool Attend(Call& call, UserAttendanceState& state, const std::vector<const THLoginBonus*>& days) {
    const auto day = std::ranges::find(days, state.attendCount + 1, &THLoginBonus::day);
    if (day == days.end() || state.rewardDate >= Calendar::At(call.now).midnight - TimeManager::DaySecond) return false;
    ++state.attendCount;
    state.rewardDate = call.now;

    const THLoginBonus& row = **day;
    const auto mail = [&](Call::ItemType type, std::int32_t id, std::int32_t quantity) {
        SendMail(call, call.userNo(),
                 {.type = TableEnum::PostType::RewardLoginBonus,
                  .message = std::string(row.mailMsg) + "." + std::to_string(row.day),
                  .itemType = type,
                  .itemID = id,
                  .quantity = quantity});
    };
    mail(row.itemType, row.itemValue, row.itemQty);
    if (row.bonusItemValue != 0) mail(row.bonusItemType, row.bonusItemValue, row.bonusItemQty);
    return true;
}

AttendanceInfo Describe(Call& call, const Board& board, const BoardRun& run, const THLoginBonus& lastDay) {
    AttendanceInfo info;
    info.attendanceId = info.rewardId = info.prefabType = info.sort = board.id();
    info.category = lastDay.category;
    info.attendRequireCount = lastDay.day;
    info.startDate = info.displayDate = run.start;
    info.endDate = run.end - 1;
    info.rewardType = static_cast<std::int32_t>(lastDay.bonusItemType);
    info.rewardValue = lastDay.bonusItemValue;
    info.rewardQty = lastDay.bonusItemQty;
    info.attendanceIcon = board.icon;
    info.fennikId = board.host;
    info.attendanceTitle = Spoken(call, board.title);
    info.attendanceNote = Spoken(call, board.note);
    return info;
}

void GetAttendanceInfo(Call& call, const GetAttendanceInfoRequest&, GetAttendanceInfoResponse& reply) {
    for (const Board& board : Boards) {
        const auto days =
            call.tables.Where<THLoginBonus>([&](const THLoginBonus& row) { return row.rewardID == board.id(); });
        BoardRun* run = days.empty() ? nullptr : RunOf(call, board);
        if (!run) continue;

        if (Attend(call, run->state, days))
            reply.userAttendanceList.push_back(std::make_shared<UserAttendanceState>(run->state));
        reply.displayAttendList.push_back(std::make_shared<AttendanceInfo>(Describe(call, board, *run, *days.back())));
        for (const THLoginBonus* day : days)
            reply.rewardAttendList.push_back(std::make_shared<AttendanceDailyRewardInfo>(
                AttendanceDailyRewardInfo{board.id(), day->day, day->specialDay,
                                          static_cast<std::int32_t>(day->itemType), day->itemValue, day->itemQty}));
    }
    reply.unreadMailCount = UnreadMailCount(call);
}

void TellAttendance(Call& call, const LoginRequest&, LoginResponse& reply) {
    for (const BoardRun& run : call.Own<Attendance>().runs)
        reply.userAttendanceInfo.push_back(std::make_shared<UserAttendanceState>(run.state));
}

} // namespace

void AddAttendanceHandlers(Handlers& handlers) {
    handlers.Add(GetAttendanceInfo);
    handlers.Add(TellAttendance);
}

} // namespace standin
