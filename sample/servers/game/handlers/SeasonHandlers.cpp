// The season pass and the attendance boards.

#include "net/packets/AccountPackets.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/SeasonPass.h"

namespace standin {

using namespace game;

namespace {

struct Attendance {
    ENGINE_RECORD(Attendance)
    std::vector<UserAttendanceState> boards;
};
CLASS_TABLE(Attendance, FIELD(boards))

void TellSeason(Call& call, const LoginRequest&, LoginResponse& reply) {
    reply.sp = std::make_shared<SeasonPassData>(CurrentSeason(call));
    reply.spInfo = std::make_shared<SeasonPassInfo>(SeasonInfoOf(call));
}

void TellAttendance(Call& call, const LoginRequest&, LoginResponse& reply) {
    reply.userAttendanceInfo = Shared(call.Own<Attendance>().boards);
}

} // namespace

// TODO: the commands of the season's screen and "AttendanceInfo", which counts the days.
void AddSeasonHandlers(Handlers& handlers) {
    handlers.Add(TellSeason);
    handlers.Add(TellAttendance);
}

} // namespace standin
