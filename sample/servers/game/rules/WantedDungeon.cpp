/*
 * Lists the caller, then the friends, and drops those whose dungeon has run out; without one,
 * until is 0 and drops out too.
 */
#include "sample/servers/game/rules/WantedDungeon.h"

#include "sample/servers/game/rules/Players.h"

namespace standin {

CLASS_TABLE(WantedDungeon, FIELD(wantedID), FIELD(until), FIELD(guests))

std::vector<UserNo> FindersOfOpenDungeons(Call& call) {
    std::vector<UserNo> finders = FriendsOf(call);
    finders.insert(finders.begin(), call.userNo());
    std::erase_if(finders, [&call](UserNo finder) { return call.Of<WantedDungeon>(finder).until <= call.now; });
    return finders;
}

} // namespace standin
