// The mailbox: taking what was sent (Mail.h), and the letters and notices of "sample/servers/post.json".

#include "core/time/DateTime.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/json/RecordJson.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/MailPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/ShopPackets.h"
#include "records/server/ListForms.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Mail.h"

namespace standin {

using namespace game;

namespace {

constexpr const char* MailIsGone = "E0140001";
constexpr const char* MailDoesNotFit = "E0140008";
constexpr const char* NoticeIsGone = "E0140011";
constexpr const char* NoticeWasRead = "E0140012";

/// A letter or a notice that every player gets.
struct Circular {
    ENGINE_RECORD(Circular)
    std::int32_t no = 0;
    std::int32_t type = 0;
    std::int32_t day = 1; ///< the player's own day, that of the first login being 1
    std::int32_t keptDays = 7;
    std::vector<PostReward> rewards;
    std::string message; ///< a letter's text, as a Mail has it
    // A notice's texts, by language.
    engine::OrderedMap<std::string, std::string> title;
    engine::OrderedMap<std::string, std::string> text;
    std::string link;
};

struct Circulars {
    ENGINE_RECORD(Circulars)
    std::vector<Circular> letters;
    std::vector<Circular> notices;
};

/// What a player has had of them.
struct CircularsSeen {
    ENGINE_RECORD(CircularsSeen)
    std::int64_t firstDay = 0; ///< when it began
    std::vector<std::int32_t> letters;
    std::vector<std::int32_t> notices;
};

CLASS_TABLE(Circular, FIELD(no), FIELD(type), FIELD(day), FIELD(keptDays), FIELD(rewards), FIELD(message), FIELD(title),
            FIELD(text), FIELD(link))
CLASS_TABLE(Circulars, FIELD(letters), FIELD(notices))
CLASS_TABLE(CircularsSeen, FIELD(firstDay), FIELD(letters), FIELD(notices))

Circulars ReadCirculars(const Call& call) {
    const std::string file = call.world.sampleFolder + "/servers/post.json";
    const engine::FileResult<std::string> text = engine::Files::Read(file);
    if (!text) throw engine::Error(text.error().message);
    Circulars circulars;
    if (const engine::JsonReading reading = engine::FromJsonText(*text, circulars); !reading)
        throw engine::Error(file + ": " + reading.problem);
    return circulars;
}

std::int64_t BeginningOf(Call& call, const Circular& circular) {
    std::int64_t& firstDay = call.Own<CircularsSeen>().firstDay;
    if (firstDay == 0) firstDay = Calendar::At(call.now).midnight - DaySeconds;
    return firstDay + (circular.day - 1) * DaySeconds;
}

/// False, and nothing is granted, unless all that is attached has room.
bool GrantIfItFits(Call& call, const PostInfo& mail) {
    const auto grant = [&mail](Call& receiver) {
        receiver.GrantFor(mail.no, Call::ItemType(mail.aType), static_cast<std::int32_t>(mail.aID), mail.aQty);
    };
    try {
        Call trial(call.world, call.now);
        trial.ActAs(call.userNo());
        trial.account() = call.account();
        grant(trial);
    } catch (const Refusal&) {
        return false;
    }
    grant(call);
    return true;
}

// Mails

void DeliverLetters(Call& call) {
    std::vector<std::int32_t>& delivered = call.Own<CircularsSeen>().letters;
    for (const Circular& letter : ReadCirculars(call).letters) {
        if (call.now < BeginningOf(call, letter) || std::ranges::count(delivered, letter.no) > 0) continue;
        delivered.push_back(letter.no);
        for (const PostReward& reward : letter.rewards)
            SendMail(call, call.userNo(),
                     {.type = TableEnum::PostType(letter.type),
                      .message = letter.message,
                      .itemType = Call::ItemType(reward.aType),
                      .itemID = static_cast<std::int32_t>(reward.aID),
                      .quantity = reward.aQty,
                      .keptSeconds = letter.keptDays * DaySeconds});
    }
}

void TellMailCount(Call& call, const LoginRequest&, UnreadMailCountResponseBundle& reply) {
    DeliverLetters(call);
    reply.unreadMailCount = UnreadMailCount(call);
}

void GetMailList(Call& call, const GetMailListRequest&, GetMailListResponse& reply) {
    DeliverLetters(call);
    reply.mailList = reply.friendMailList = RecordList<PostInfo>::Empty();
    for (const PostInfo& mail : Mails(call))
        (mail.fsPntType == 0 ? reply.mailList : reply.friendMailList).push_back(std::make_shared<PostInfo>(mail));
}

/// False for a mail that has no room, and stays. Refuses the whole request for one that is gone.
bool Take(Call& call, const std::predicate<const PostInfo&> auto& isWanted) {
    std::vector<PostInfo>& mails = Mails(call);
    const auto mail = std::ranges::find_if(mails, isWanted);
    Require(mail != mails.end(), MailIsGone);
    if (!GrantIfItFits(call, *mail)) return false;
    mails.erase(mail);
    return true;
}

void AcquireMailItem(Call& call, const AcquireMailItemRequest& request, AcquireMailItemResponse& reply) {
    for (const std::int64_t number : ListForms::ReadIdList(request.mailNo))
        if (Take(call, [number](const PostInfo& mail) { return mail.no == number; })) reply.mailNos.push_back(number);
    Require(!reply.mailNos.empty(), MailDoesNotFit);
    reply.unreadMailCount = UnreadMailCount(call);
}

void AcquireFriendshipPoint(Call& call, const AcquireFriendshipPointRequest& request,
                            AcquireFriendshipPointResponse& reply) {
    for (const auto& [sender, kind] : ListForms::ReadPairList(request.friendMailNo, ':'))
        if (Take(call, [&](const PostInfo& mail) { return kind != 0 && mail.sNo == sender && mail.fsPntType == kind; }))
            reply.friendMailNos.push_back(engine::Format("{0}:{1}", sender, kind));
    Require(!reply.friendMailNos.empty(), MailDoesNotFit);
    call.Count(Call::Goal::COUNT_FRNDPOINT_RCV, static_cast<std::int32_t>(reply.friendMailNos.size()));
    reply.unreadMailCount = UnreadMailCount(call);
}

// Notices

Base64String InOwnLanguage(Call& call, const engine::OrderedMap<std::string, std::string>& texts) {
    const auto own = texts.find(call.account().language.substr(0, 2));
    return Base64String::FromText(own != texts.end() ? own->second : texts.empty() ? "" : texts.front().second);
}

std::vector<NoticePostInfo> RunningNotices(Call& call) {
    std::vector<NoticePostInfo> running;
    for (const Circular& notice : ReadCirculars(call).notices) {
        const std::int64_t beginning = BeginningOf(call, notice);
        const std::int64_t end = beginning + notice.keptDays * DaySeconds;
        if (call.now < beginning || call.now >= end) continue;
        running.push_back({.no = notice.no,
                           .mType = notice.type,
                           .title = InOwnLanguage(call, notice.title),
                           .msg = InOwnLanguage(call, notice.text),
                           .img = {},
                           .link = notice.link,
                           .nRewards = Shared(notice.rewards),
                           .st = beginning,
                           .et = end,
                           .readYN = std::ranges::count(call.Own<CircularsSeen>().notices, notice.no) > 0});
    }
    return running;
}

void GetNoticeList(Call& call, const GetNoticeListRequest&, GetNoticeListResponse& reply) {
    reply.noticeList = Shared(RunningNotices(call));
}

void ReadNotice(Call& call, const ReadNoticeRequest& request, ReadNoticeResponse& reply) {
    const std::vector<NoticePostInfo> running = RunningNotices(call);
    const auto notice = std::ranges::find(running, request.noticeNo, &NoticePostInfo::no);
    Require(notice != running.end(), NoticeIsGone);
    Require(notice->readYN == 0, NoticeWasRead);
    for (const std::shared_ptr<PostReward>& reward : notice->nRewards)
        call.GrantFor(notice->no, Call::ItemType(reward->aType), static_cast<std::int32_t>(reward->aID), reward->aQty);
    call.Own<CircularsSeen>().notices.push_back(reply.noticeNo = notice->no);
}

void TellUnread(Call& call, const AccessRewardRequest&, AccessRewardResponse& reply) {
    DeliverLetters(call);
    reply.unreadMailCount = UnreadMailCount(call);
    reply.unreadNoticeCnt =
        static_cast<std::int32_t>(std::ranges::count(RunningNotices(call), 0, &NoticePostInfo::readYN));
}

/// No promotion rewards anybody here; what would come of one is a letter.
void CheckRMReward(Call& call, const CheckRMRewardRequest&, CheckRMRewardResponse&) {
    DeliverLetters(call);
}

} // namespace

void AddMailHandlers(Handlers& handlers) {
    handlers.Add(TellMailCount);
    handlers.Add(TellUnread);
    handlers.Add(CheckRMReward);
    handlers.Add(GetMailList);
    handlers.Add(AcquireMailItem);
    handlers.Add(AcquireFriendshipPoint);
    handlers.Add(GetNoticeList);
    handlers.Add(ReadNotice);
}

} // namespace standin
