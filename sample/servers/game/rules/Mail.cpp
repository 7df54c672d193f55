#include "sample/servers/game/rules/Mail.h"

#include "records/items/PostData.h"

namespace standin {

using namespace game;

namespace {

struct Mailbox {
    ENGINE_RECORD(Mailbox)
    std::vector<PostInfo> mails;
    std::int64_t lastNumber = 0;
};
CLASS_TABLE(Mailbox, FIELD(mails), FIELD(lastNumber))

PostData::FriendPointType PointTypeOf(TableEnum::PostType type) {
    using enum PostData::FriendPointType;
    if (type == TableEnum::PostType::FriendPointSend) return Present;
    return type == TableEnum::PostType::FriendPointHelp ? Adventure : None;
}

} // namespace

void SendMail(Call& call, UserNo receiver, const Mail& mail) {
    Mailbox& box = call.Of<Mailbox>(receiver);
    std::erase_if(box.mails, [&](const PostInfo& old) { return old.kt <= call.now; });
    PostInfo sent{.no = ++box.lastNumber,
                  .sNo = mail.sender,
                  .nm = mail.sender == Everybody ? Base64String::FromText("MAIL_SENDER_KEEPER")
                                                 : call.Of<Account>(mail.sender).info.nick,
                  .msgText = Base64String::FromText(mail.message),
                  .mType = static_cast<std::int32_t>(mail.type),
                  .aType = static_cast<std::int32_t>(mail.itemType),
                  .aID = mail.itemID,
                  .aQty = mail.quantity,
                  .st = call.now,
                  .kt = call.now + mail.keptSeconds,
                  .fsPntType = static_cast<std::int32_t>(PointTypeOf(mail.type))};
    // Friendship points are asked for by sender and type, so those that still wait join the new ones.
    const auto waiting = std::ranges::find_if(box.mails, [&](const PostInfo& old) {
        return sent.fsPntType != 0 && old.sNo == sent.sNo && old.fsPntType == sent.fsPntType;
    });
    if (waiting != box.mails.end()) {
        sent.aQty += waiting->aQty;
        box.mails.erase(waiting);
    }
    box.mails.push_back(std::move(sent));
}

std::vector<PostInfo>& Mails(Call& call) {
    std::vector<PostInfo>& mails = call.Own<Mailbox>().mails;
    std::erase_if(mails, [&](const PostInfo& mail) { return mail.kt <= call.now; });
    return mails;
}

std::int32_t UnreadMailCount(Call& call) {
    return static_cast<std::int32_t>(Mails(call).size());
}

} // namespace standin
