// The mailbox.

#include "net/packets/AccountPackets.h"
#include "net/packets/ResponseBundles.h"
#include "records/server/MailRecords.h"
#include "sample/servers/game/Handlers.h"

namespace standin {

using namespace game;

namespace {

struct Mailbox {
    ENGINE_RECORD(Mailbox)
    std::vector<PostInfo> mails;
};
CLASS_TABLE(Mailbox, FIELD(mails))

void TellMailCount(Call& call, const LoginRequest&, UnreadMailCountResponseBundle& reply) {
    std::vector<PostInfo>& mails = call.Own<Mailbox>().mails;
    std::erase_if(mails, [&](const PostInfo& mail) { return mail.kt <= call.now; });
    reply.unreadMailCount = static_cast<std::int32_t>(mails.size());
}

} // namespace

// TODO: the commands of the mailbox's screen.
void AddMailHandlers(Handlers& handlers) {
    handlers.Add(TellMailCount);
}

} // namespace standin
