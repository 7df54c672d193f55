// What the sample's servers and templates don't bring about: a friend who is online, a notice with a picture, and
// the parts that wait for a template.

#include "client/script/ObjectQuery.h"
#include "engine/canvas/Image.h"
#include "engine/objects/Instantiate.h"
#include "net/chat/ChatTF.h"
#include "sample/servers/StandInServer.h"
#include "screens/mail/PostNoticePopup.h"
#include "screens/profile/ProfileParts.h"
#include "screens/social/CommunityUI.h"
#include "screens/social/ranking/RankingPopup.h"
#include "state/Holder.h"
#include "tables/localize/StringMng.h"
#include "tests/client/PlayerFixture.h"
#include "ui/parts/lists/FriendInvenMedals.h"

namespace game {
namespace {

class Social : public PlayerFixture {
protected:
    // Turns prefab text into a live object. The file has to be written before ServeContent and
    // loaded after it.
    engine::Ref<engine::GameObject> Make(const std::string& text) {
        m_folder.Write("Content/Piece.prefab", text);
        ServeContent();
        return engine::Instantiate(engine::Resources::Load<engine::GameObject>("Piece"));
    }
    /// Waits for the oldest request, which must be that one.
    void Answer(const std::string& command, std::string_view json = "{}") {
        WaitUntil([&] { return !m_server.Posted().empty(); });
        // A failed assertion leaves only this helper, so the request stays unanswered while the
        // calling test runs on.
        ASSERT_EQ(m_server.Commands().front(), command);
        m_server.Reply(json);
    }
};

TEST_F(Social, ANoticeShowsItsPictureFromTheWebAndFromNowhereElse) {
    standin::Server web;
    // Answers with success only if the query arrives intact. The picture is 6 wide, which is how
    // the test knows it again below.
    web.Handle("/poster.png", [](const standin::Request& request) {
        return standin::Response{request.query == "v=2" ? 200 : 404, engine::Picture(6, 3).ToPng(), {}};
    });
    const auto show = [&](const std::string& address) {
        const auto notice = std::make_shared<PostData>();
        notice->message = "Look!";
        notice->remainTime = ServerNow() + 3600;
        notice->isAlreadyRead = true;
        notice->imageURL = notice->link = address;
        Run(PostNoticePopup::OpenMine(notice));
        Play("wait for PostNoticePopup/Message\nwait 1s");
    };

    show(web.Url("/poster.png?v=2"));
    Play("wait for With/TextPicture\nwait for With/NoticeLink");
    const auto picture = ObjectQuery::Find("With/TextPicture").front()->GetComponent<engine::RawImage>();
    WaitUntil([&] { return picture->GetTexture() && picture->GetTexture()->Width() == 6; });
    Play("touch PostNoticePopup/Close\nwait gone PostNoticePopup");

    // A file address, and a web address with markup in it, must give neither picture nor link. The
    // notice's own text still shows.
    for (const std::string& address : {std::string("file:///etc/hostname"), web.Url("/poster.png><link=http://a")}) {
        show(address);
        Play("expect no With/TextPicture\nexpect no With/NoticeLink\ntouch PostNoticePopup/Close\nwait gone "
             "PostNoticePopup");
    }
    // Only the first notice may have fetched the picture. The second web address has the same
    // beginning, so a request cut off at the markup would be counted here.
    EXPECT_EQ(web.RequestCount("/poster.png"), 1);
}

TEST_F(Social, ARowTellsAtOnceThatItsFriendHasComeOnline) {
    Run(CommunityUI::OpenMine());
    // The screen asks for its three lists in a fixed order, and Answer insists on it. Friend 1002
    // was here later than 1001, so Bob's row comes first.
    Answer("FriendList", R"({"friends": [{"userNo": 1001, "nick": "QW5u", "lastLoginTime": 1699747200},
                                          {"userNo": 1002, "nick": "Qm9i", "lastLoginTime": 1700006000}]})");
    Answer("RecommendFriendList");
    Answer("FriendRequestList");
    Play("expect CommunityItem#1/Name Bob\nexpect CommunityItem=Ann/Seen $COMMU_FRND_LOGIN");

    m_server.Deliver("GetLoginHash", R"({"chatServerList": [{"host": "127.0.0.1", "port": 1, "httpPort": 1}]})");
    Holder<ChatTF>().RequestOnlineState(1001);
    Answer("httpChatReqOnlineUser", R"({"onlineUserList": [1001]})");
    // Ann's row changes its text without a new list, but the order is settled only when the tab is
    // entered again. Then being online puts her before Bob.
    Play(R"(expect CommunityItem=Ann/Seen $R_PVP_CONNECTING
            expect CommunityItem=Bob/Seen $COMMU_FRND_LOGIN_TODAY
            touch CommunityUI/RequestsTab
            touch CommunityUI/FriendsTab
            expect CommunityItem#1/Name Ann)");
}

TEST_F(Social, WhoWasHereLastNightWasHereADayAgo) {
    StringMng::Instance().InitializationPost(); // the sample's own texts, for their numbers
    Run(CommunityUI::OpenMine());
    // One second before the last midnight. At nine in the morning that is only nine hours ago, yet
    // the row must say one day, since calendar days count and not spans of 24 hours.
    Answer("FriendList", engine::Format(R"({{"friends": [{{"userNo": 1001, "lastLoginTime": {0}}}]}})",
                                        TimeManager::Instance()->prevMidnight() - 1));
    Answer("RecommendFriendList");
    Answer("FriendRequestList");
    Play("expect CommunityItem/Seen *1*");
}

TEST_F(Social, AnOpenListSendsPointsAgainOnceTheDayHasTurned) {
    Run(CommunityUI::OpenMine());
    // Ann can be sent points again in three seconds. Until then sending to all is refused with a
    // message.
    Answer("FriendList",
           engine::Format(R"({{"friends": [{{"userNo": 1001, "nick": "QW5u", "ngTime": {0}}}]}})", ServerNow() + 3));
    Answer("RecommendFriendList");
    Answer("FriendRequestList");
    Play(R"(touch CommunityUI/SendAll
            expect MessageBox/Message $COMMU_FRND_MSG_ALL_POINT_RESET
            touch MessageBox/Positive
            wait 4s
            touch CommunityItem=Ann/Send)");
    // The answer holds no new time for Ann, so she stays open to points and sending to all works
    // right after.
    Answer("SendFriendshipPoint");
    Play("touch CommunityUI/SendAll");
    Answer("SendFriendshipPoint");
}

TEST_F(Social, SentPointsAreToldOfOnceThoughTheFriendsAreOpenTwice) {
    // Opens the screen a second time over the first, so two of them hear of the same reply.
    for (int screen = 0; screen < 2; ++screen) {
        Run(CommunityUI::OpenMine());
        Answer("FriendList", R"({"friends": [{"userNo": 1001, "nick": "QW5u"}]})");
        Answer("RecommendFriendList");
        Answer("FriendRequestList");
        Play("wait for CommunityItem=Ann\nwait 1s");
    }
    Play("touch CommunityUI/SendAll");
    Answer("SendFriendshipPoint", R"({"sendList": [{"userNo": 1001, "ngTime": 4000000000}]})");
    // One touch must clear everything. A second box from the screen beneath would still be there
    // after the wait.
    Play("touch MessageBox/Positive\nwait 1s\nexpect no MessageBox");
}

TEST_F(Social, TheFavouriteMedalsAreAskedForAgainWhenTheyAreCountedAnew) {
    // Drops the requests made so far, because Answer looks at the oldest one.
    m_server.Posted().clear();
    engine::AsyncStepExecutor::Start(RankingPopup::OpenMine({{FirstStage}}, FirstStage, {}));
    Answer("StageRankingView");
    Play("touch RankingPopup/MedalsTab");
    // Each reply names a next count two seconds ahead. Nothing is touched between the rounds, so
    // the second request must come from the popup itself once that time has passed.
    for (const int percent : {50, 25}) {
        Answer("StageUsageStatView",
               engine::Format(R"({{"nct": {0}, "usageStat": [{{"fennikID": 1001, "per": {1}0000, "cRank": 1}}]}})",
                              ServerNow() + 2, percent));
        Play(engine::Format("expect Favourite/Percent {0}.0%", percent));
    }
}

TEST_F(Social, AChangeOfTheRepresentativeMedalBecomesAnEvent) {
    const auto relay =
        Make("object Piece { OnChangeUserRepresentativeMedal {} }")->GetComponent<OnChangeUserRepresentativeMedal>();
    std::vector<unique::id> told;
    int failures = 0;
    relay->onChangeUserRepresentativeMedal.Add({relay, [&](unique::id medal) { told.push_back(medal); }});
    relay->onFailedChangeUserRepresentativeMedal.Add({relay, [&] { ++failures; }});
    // Medal 3 is told as the player's own, medal 0 as the zero id and not as number 0 of this
    // player. The error reaches the failure event alone.
    for (const char* reply : {R"({"medalNo": 3})", R"({"medalNo": 0})", R"({"err": 1, "desc": "W0060021"})"})
        m_server.Deliver("ChangeUserRepresentativeMedal", reply);
    EXPECT_EQ(told, (std::vector<unique::id>{{UserNo, 3}, unique::id::zero}));
    EXPECT_EQ(failures, 1);
}

TEST_F(Social, TheHolderOfAFriendsMedalPassesClicksOn) {
    // The holder's onClick switches on the icon's mark, so whether Mark is active tells if a click
    // came through from the inner cell.
    const engine::Ref<engine::GameObject> piece = Make(R"(object Piece {
        FriendInvenItemSimplePrefabParts { m_InternalParts = @Cell, onClick = [@/:PairTransformIcon.SetSwitch(true)] }
        PairTransformIcon { onObjects = [@Mark] }
        object Mark { active false }
        object Cell { CanvasRect {}, FriendInvenItemSimple { root = @Cell } }
    })");
    const auto cell = piece->GetComponent<FriendInvenItemSimplePrefabParts>()->PartsComponent();
    // A long press must not count as a click.
    cell->OnLongPress();
    EXPECT_FALSE(piece->Child(0)->IsActive());
    cell->OnClick();
    EXPECT_TRUE(piece->Child(0)->IsActive());
}

} // namespace
} // namespace game
