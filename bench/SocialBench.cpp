// The screens of a player with 500 friends and 500 mails. Frames are laid out, but not drawn.

#include "bench/Bench.h"

#include "screens/mail/PostItems.h"
#include "screens/mail/PostUI.h"
#include "screens/social/CommunityUI.h"
#include "state/FriendsInfoTF.h"
#include "tests/client/PlayerFixture.h"
#include "ui/framework/making/CreateUIView.h"

namespace {

using namespace game;

// Fills the state of the client directly, as if the server had already sent it, and then times
// screens that read from it.
class Popular : public PlayerFixture {
public:
    void Measure() {
        for (std::int32_t number = 0; number < Count; ++number) {
            const auto player = std::make_shared<FriendInfo>();
            player->userNo = 2000 + number;
            player->nick = Base64String::FromText("Friend " + std::to_string(number));
            // 7919 shares no factor with 500, so the times are 0 to 499, each once and out of
            // order: friend 1 has 419, friend 2 has 338. The list doesn't arrive sorted.
            player->lastLoginTime = number * 7919 % Count;
            player->medal = std::make_shared<MedalInfo>();
            player->medal->fennikID = Embercub + number % 12;
            player->medal->rank = player->medal->bRank = player->medal->lv = 1;
            Holder<FriendsInfoTF>().GetTypedFriendsList(FriendType::MyFriend).push_back(player);
        }
        // Nothing has to be prepared between openings here, since the friends were added once
        // above.
        MeasureOpening(
            "social: the friends open, with their first frame", [] {},
            [] {
                const engine::Ref<CommunityUI> screen = CreateUIView<CommunityUI>();
                screen->Open(Tween::No);
                return screen;
            });
        MeasureOpening("social: the mailbox opens, with its first page", FillMailbox, [] {
            const engine::Ref<PostUI> screen = CreateUIView<PostUI>();
            screen->Open(Tween::No);
            // The page is asked for explicitly, within the timed step, so its cost is part of the
            // figure.
            screen->Owner().GetComponentInChildren<PostItems>()->RefreshPostItems();
            return screen;
        });
    }

private:
    static constexpr std::int32_t Count = 500;

    static void FillMailbox() {
        PostTF::Posts& mails = Holder<PostTF>().GetPostItemsByType(PostTF::PostTab::MAIL_TYPE_NORMAL);
        PostInfo mail;
        mail.msgText = Base64String::FromText("MAIL_BERRIES.10");
        mail.aType = static_cast<std::int32_t>(TableEnum::ItemType::Goods);
        mail.aID = mail.aQty = 1;
        // Taken from the server's clock at each filling, so the time lies ahead however long the
        // runs before have lasted.
        mail.kt = ServerNow() + 100'000;
        // The number of the mail is itself the counter, from 1 to 500; the mails are equal in
        // everything else.
        for (mail.no = 1; mail.no <= Count; ++mail.no)
            mails.push_back(std::make_shared<PostData>(mail));
    }

    // `prepare` runs once before the first opening and then at the end of each `close`, so that an
    // opening finds its data ready and the preparation isn't timed. `open` may return a Ref to any
    // kind of ViewController.
    void MeasureOpening(std::string_view name, const auto& prepare, const auto& open) {
        engine::Ref<ViewController> screen;
        const auto show = [&] {
            screen = open().Get();
            Steps();
        };
        const auto close = [&] {
            // Requests that the screen has sent are answered before it closes, so that none
            // carries over into the next run. The loop ends when nothing is posted, so it needs an
            // error that isn't sent again.
            while (!m_server.Posted().empty())
                m_server.Refuse(ClientError::NotRetried);
            screen->Close(Tween::No);
            Steps();
            prepare();
        };
        prepare();
        bench::Value(name, "ms", bench::InUnit(bench::SecondsBetweenTidying(1, show, close), "ms"), {.atMost = 16});
    }

    void TestBody() override {}
};

} // namespace

void MeasureSocial() {
    if (bench::IsWanted("social")) Popular().Measure();
}
