// The mailbox.

#include "net/packets/AccountPackets.h"
#include "net/packets/ResponseBundles.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/Mail.h"

namespace standin {

using namespace game;

namespace {

void TellMailCount(Call& call, const LoginRequest&, UnreadMailCountResponseBundle& reply) {
    reply.unreadMailCount = UnreadMailCount(call);
}

} // namespace

// TODO: the commands of the mailbox's screen.
void AddMailHandlers(Handlers& handlers) {
    handlers.Add(TellMailCount);
}

} // namespace standin
