/*
 * Drives a PostTF with canned server replies and checks what its tabs and unread count then hold.
 * A test either runs the list request's routine through Fetch or delivers a reply under its
 * command name, then reads the tabs back as mail numbers. State builds up within a test, so the
 * order of the replies matters.
 */
#include "state/Holder.h"
#include "state/mail/PostTF.h"
#include "tests/state/HoldersFixture.h"

namespace game {
namespace {

using enum PostTF::PostTab;

class Mail : public HoldersFixture {
protected:
    void Fetch() {
        const engine::RoutineHandle fetching = engine::AsyncStepExecutor::Start(m_post->RequestGetPostList());
        m_server.Reply(R"({"mailList": [
            {"no": 1, "mType": 14, "kt": 1700009000}, {"no": 2, "mType": 14, "kt": 1700008000},
            {"no": 3, "mType": 14, "kt": 1700009000}, {"no": 4, "mType": 14, "kt": 1700006400},
            {"no": 5, "mType": 1, "sNo": 123, "kt": 1700007000}, {"no": 6, "mType": 16, "kt": 1700009000}],
            "friendMailList": [{"no": 7, "mType": 2, "sNo": 123, "kt": 1700009000}]})");
        // The reply alone doesn't end the routine. The tabs are settled only after the wait below.
        EXPECT_TRUE(fetching.IsRunning());
        WaitUntil([&] { return !fetching.IsRunning(); });
    }
    Numbers Tab(PostTF::PostTab tab) { return Each(m_post->GetPostItemsByType(tab), &PostData::no); }

    const engine::Ref<PostTF> m_post = FindHolder<PostTF>();
};

TEST_F(Mail, IsSortedIntoTabsHoweverOftenItIsFetched) {
    Fetch();
    Fetch();
    // The earlier kt comes first and, at equal kt, the higher number: 2 (1700008000), then 3 and 1
    // (both 1700009000). Mail 4 has run out and isn't listed.
    EXPECT_EQ(Tab(MAIL_TYPE_NORMAL), (Numbers{2, 3, 1}));
    EXPECT_EQ(Tab(MAIL_TYPE_FRIENDS), (Numbers{5, 7}));
    EXPECT_EQ(Tab(MAIL_TYPE_NOTICE), Numbers{6});
    SetClock(1700008000);
    EXPECT_TRUE(m_post->GetPostData(2)) << "until its tab is read";
    // A mail whose kt equals the clock counts as run out, so 2 goes now.
    EXPECT_EQ(Tab(MAIL_TYPE_NORMAL), (Numbers{3, 1}));
}

TEST_F(Mail, TwoFetchesAtOnceListEachMailOnce) {
    const auto first = engine::AsyncStepExecutor::Start(m_post->RequestGetPostList());
    const auto second = engine::AsyncStepExecutor::Start(m_post->RequestGetPostList());
    m_server.Reply(R"({"mailList": [{"no": 1, "kt": 1700009000}, {"no": 2, "kt": 1700009000}]})");
    m_server.Reply(R"({"mailList": [{"no": 2, "kt": 1700009000}, {"no": 3, "kt": 1700009000}]})");
    WaitUntil([&] { return !first.IsRunning() && !second.IsRunning(); });
    // Mail 1 goes because the later list lacks it.
    EXPECT_EQ(Tab(MAIL_TYPE_NORMAL), (Numbers{3, 2}));
}

TEST_F(Mail, WhatIsTakenGoes) {
    Fetch();
    m_server.Deliver("AcquireMailItem", R"({"mailNos": [3, 99], "unreadMailCount": 5})");
    // A friend's mail is named by sNo and mType: "123:1" is mail 5, while mail 7 has mType 2 and
    // stays. Entries without that form are passed over.
    m_server.Deliver("AcquireFriendshipPoint", R"({"friendMailNos": ["123:1", "junk", ""], "unreadMailCount": 4})");
    m_server.Deliver("AcquireFriendshipPoint", R"({"err": 1, "desc": "E0000002", "friendMailNos": ["123:2"]})");
    m_server.Deliver("BuyGoods");
    EXPECT_EQ(std::tuple(Tab(MAIL_TYPE_NORMAL), Tab(MAIL_TYPE_FRIENDS), m_post->unreadCount()),
              std::tuple(Numbers{2, 1}, Numbers{7}, 4));
}

TEST_F(Mail, ANoticeCountsAsReadOnce) {
    m_server.Deliver("AccessReward", R"({"unreadNoticeCnt": 3})");
    m_server.Deliver(
        "GetNoticeList",
        R"({"noticeList": [{"no": 1, "et": 1700009000}, {"no": 2, "et": 1700009000}, {"no": 3, "et": 1700009000}]})");
    // The steps build on one another. Read notices move behind the unread ones. E0140012 counts as
    // read, E0140011 removes the notice and leaves the count, and E0000002 changes nothing.
    const std::tuple<const char*, Numbers, int> steps[] = {
        {R"({"noticeNo": 3})", {2, 1, 3}, 2},
        {R"({"noticeNo": 3})", {2, 1, 3}, 2},
        {R"({"noticeNo": 2, "err": 1, "desc": "E0000002"})", {2, 1, 3}, 2},
        {R"({"noticeNo": 2, "err": 1, "desc": "E0140012"})", {1, 3, 2}, 1},
        {R"({"noticeNo": 1, "err": 1, "desc": "E0140011"})", {3, 2}, 1},
    };
    for (const auto& [reply, notices, unread] : steps) {
        m_server.Deliver("ReadNotice", reply);
        EXPECT_EQ(std::tuple(Tab(MAIL_TYPE_NOTICE), m_post->unreadCount()), std::tuple(notices, unread)) << reply;
    }
}

} // namespace
} // namespace game
