#include "sample/servers/game/rules/GuideNews.h"

#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/rules/DoubledPurchase.h"
#include "sample/servers/game/rules/Mail.h"
#include "sample/servers/game/rules/Players.h"
#include "sample/servers/game/rules/WantedDungeon.h"

namespace standin {

using namespace game;

namespace {

std::vector<ChatHushel> AllForGuide(Call& call) {
    using enum TableEnum::HushelGuideType;
    std::vector<ChatHushel> all;
    const auto tell = [&all](TableEnum::HushelGuideType kind, std::int64_t value, std::int64_t endTime = 0) {
        all.push_back({static_cast<std::int32_t>(kind), value, endTime});
    };
    tell(NewFriend, std::ssize(call.Own<Friendships>().askedBy));
    // The client asks for the list of dungeons then, and needs no word for the one that the player has just found.
    std::int64_t lastEnd = 0;
    for (const UserNo finder : FindersOfOpenDungeons(call))
        if (finder != call.userNo()) lastEnd = std::max(lastEnd, call.Of<WantedDungeon>(finder).until);
    if (lastEnd > 0) tell(WantedEvent, 0, lastEnd);
    for (const PostInfo& mail : Mails(call))
        if (mail.mType == static_cast<std::int32_t>(TableEnum::PostType::RewardWeeklyPvp))
            tell(PvpReward, mail.no, mail.kt);
    for (const std::int32_t goodsID : DoubledGoods(call))
        tell(ShopEvent, goodsID, Calendar::At(call.now).weekEnd);
    return all;
}

bool IsSame(const ChatHushel& one, const ChatHushel& other) {
    return one.type == other.type && one.value == other.value && one.endTime == other.endTime;
}

} // namespace

std::vector<ChatHushel> NewsForGuide(Call& call) {
    const std::vector<ChatHushel> all = AllForGuide(call);
    const std::vector<ChatHushel> told = std::exchange(call.world.sessions.at(call.userNo()).toldGuide, all);
    std::vector<ChatHushel> news = all;
    std::erase_if(news,
                  [&told](const ChatHushel& each) { return std::ranges::any_of(told, std::bind_front(IsSame, each)); });
    return news;
}

std::vector<ChatHushel> NewsWhilePlaying(Call& call) {
    std::vector<ChatHushel> news = NewsForGuide(call);
    std::erase_if(news, [](const ChatHushel& each) {
        return each.type == static_cast<std::int32_t>(TableEnum::HushelGuideType::WantedEvent);
    });
    return news;
}

} // namespace standin
