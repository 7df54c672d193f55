/*
 * These tests check the user's profile: how replies fill it, what it tells the server and
 * opponents, and when a new level is shown. A reward records the previous level beside the new
 * one; CheckLevelUpAndShowUI compares them, and then either goes on at once or opens a screen
 * whose closing runs the callback. If the scene ends first, the callback is dropped but the rise
 * stays pending for the next reward. Simulated time must pass before a screen opens or closes.
 */
#include "core/scene/CurrentScene.h"
#include "core/time/TimeManager.h"
#include "net/packets/PvpPackets.h"
#include "records/stages/QuestData.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tests/ExpectedErrors.h"
#include "tests/state/HoldersFixture.h"
#include "tests/state/InventoryFixture.h"

namespace game {
namespace {

using Commands = std::vector<std::string>;
using UserInfoTest = InventoryFixture;

TEST_F(UserInfoTest, LoginBringsTheProfileAndTheLobby) {
    m_server.Deliver("Login",
                     R"({"accountInfo": {"userNo": 7, "nick": "Um9iaW4=", "level": 3, "exp": 300, "userType": 2,
        "avatarInfo": "1.71011.72011", "lobbyData": "{\"Wall\": 4, \"floor\": \"oak\", \"tier\": 9}"}})");

    // The nick is sent in Base64 and held decoded.
    EXPECT_EQ(m_user->userName(), "Robin");
    EXPECT_EQ(m_user->userType(), UserInfoTF::UserType::Return);
    // 300 lies between the bounds of level 3, which runs from 240 to 420.
    EXPECT_EQ(m_user->prevExperience(), 240);
    EXPECT_EQ(m_user->nextExperience(), 420);
    // The login sent three numbers; the missing places are filled with 0 up to eight.
    EXPECT_EQ(m_user->userPartsData().ToString(), "1.71011.72011.0.0.0.0.0");
    EXPECT_TRUE(ItemInven::CheckPartsItemIsValidToUser(71021));
    EXPECT_FALSE(ItemInven::CheckPartsItemIsValidToUser(71022)) << "for the other body";
    // Keys are put in lower case, and "floor" is dropped because its value isn't a number. The
    // sent tier 9 gives way to 0, as this login brings no rank.
    EXPECT_EQ(m_user->lobbyDeco(), (LobbyDeco{{"wall", 4}, {"tier", 0}})) << "the rank alone says the tier";
}

TEST_F(UserInfoTest, AnUnchangedLevelShowsNothingAndGoesOnAtOnce) {
    m_user->SetUserLevel(3, 300);
    m_server.Deliver("GetQuestReward", R"({"lvInfo": {"level": 4, "exp": 430}})");
    EXPECT_EQ(m_user->prevLevel(), 3);
    // The second reward repeats level 4, so the previous level catches up and no rise is left to
    // show.
    m_server.Deliver("GetQuestReward", R"({"lvInfo": {"level": 4, "exp": 450}})");

    bool hasGoneOn = false;
    EXPECT_FALSE(m_user->CheckLevelUpAndShowUI([&] { hasGoneOn = true; }));
    EXPECT_TRUE(hasGoneOn);
    EXPECT_EQ(m_user->experience(), 450);
}

TEST_F(UserInfoTest, TheServerHearsOnceADayThatThePlayerIsThere) {
    const auto askAt = [&](std::int64_t now) {
        TimeManager::Instance()->SetServerNow(now);
        // Rounds up to the end of the day: 1800014400 is 43200 seconds into its day, which puts
        // the next midnight at 1800057600.
        TimeManager::Instance()->SetNextMidnight(now - now % 86'400 + 86'400);
        m_user->RequestIamAlive();
        // The repeated call must add nothing, even while the first request is still unanswered.
        m_user->RequestIamAlive();
        return m_server.Commands();
    };
    constexpr std::int64_t Noon = 1'800'014'400;
    ASSERT_EQ(askAt(Noon), Commands{"IamAlive"});
    m_server.Reply();
    EXPECT_EQ(askAt(Noon + 600), Commands{});
    EXPECT_EQ(askAt(Noon + 86'400), Commands{"IamAlive"});
}

TEST_F(UserInfoTest, DescribesItselfAsAnOpponentWithGapsWhereItsDeckHasThem) {
    const auto detail = m_user->CreateLocalUserCurrentUserDetailInfo();

    ASSERT_GE(detail->medals.size(), 3u);
    ASSERT_TRUE(detail->medals[0]);
    EXPECT_EQ(detail->medals[0]->skills, "100101.100115.100123");
    // Empty slots stay in the list as null, so that an index still means a place in the deck.
    EXPECT_FALSE(detail->medals[1]);
    EXPECT_FALSE(detail->medals[2]);
    ASSERT_EQ(detail->items.size(), 1u);
    EXPECT_EQ(detail->items[0]->opt, "4011.4021");
}

using Profile = HoldersFixture;

TEST_F(Profile, TheRankGivesTheLobbyItsTierAndGoesToOpponents) {
    m_server.Deliver("Login", R"({"accountInfo": {"userNo": 7}, "nsMyRankInfo": {"tier": 3}, "quest": {"qInfo": []}})");
    EXPECT_EQ(Holder<UserInfoTF>().GetLobbyDecoId("tier"), 3);

    m_server.Deliver("NonSyncPVPGetTopRankList", R"({"nsMyRankInfo": {"tier": 4}})");
    // This lobby names no tier, yet the tier 4 of the last rank must survive the replacement.
    m_server.Deliver("CustomUserLobby", R"({"lobbyData": "{\"wall\": 2}"})");
    EXPECT_EQ(Holder<UserInfoTF>().lobbyDeco(), (LobbyDeco{{"wall", 2}, {"tier", 4}}));
    const auto rank = Holder<UserInfoTF>().CreateLocalUserCurrentPvPInfo()->rankInfo;
    EXPECT_TRUE(rank && rank->tier == 4);
}

TEST_F(Profile, WhatFollowsANewLevelRunsAlsoWithoutItsScreen) {
    // This fixture is given no level-up screen. Opening it reports an error, and the callback has
    // to run all the same, or whatever waits for it would never continue.
    const ExpectedErrors expected("WatchLevelupUI");
    int followed = 0;
    Holder<UserInfoTF>().SetUserLevel(2, 100);
    EXPECT_TRUE(Holder<UserInfoTF>().CheckLevelUpAndShowUI([&] { ++followed; }));
    Pass(1.0);
    EXPECT_EQ(followed, 1);
}

class LevelUp : public HoldersFixture {
protected:
    LevelUp() : HoldersFixture("WatchLevelupUI") {}
};

TEST_F(LevelUp, WhatFollowsWaitsUntilTheScreenIsClosed) {
    int followed = 0;
    m_server.Deliver("GetQuestReward", R"({"lvInfo": {"level": 2, "exp": 100}})");
    EXPECT_TRUE(Holder<UserInfoTF>().CheckLevelUpAndShowUI([&] { ++followed; }));
    Pass(2.0);
    const auto screen = UI::Manager::GetPlaying<ViewControllerInModal>();
    ASSERT_TRUE(screen);
    // The screen is open, so the callback is still waiting.
    EXPECT_EQ(followed, 0);

    screen->Close();
    Pass(2.0);
    EXPECT_EQ(followed, 1);

    // A reward without lvInfo must not bring back a rise that was already shown.
    m_server.Deliver("GetQuestReward", "{}");
    EXPECT_FALSE(Holder<UserInfoTF>().CheckLevelUpAndShowUI()) << "the player has seen this level";
}

TEST_F(LevelUp, ALevelThatWentWithItsSceneComesWithTheNextReward) {
    int followed = 0;
    m_server.Deliver("GetQuestReward", R"({"lvInfo": {"level": 2, "exp": 100}})");
    Holder<UserInfoTF>().CheckLevelUpAndShowUI([&] { ++followed; });
    Pass(2.0);
    // Ends the scene under an open screen. Removing the views isn't the player's closing, so the
    // callback must not run.
    CurrentScene::End();
    UI::Manager::modal()->RemoveAllViews();
    Pass(2.0);
    EXPECT_EQ(followed, 0);

    m_server.Deliver("GetQuestReward", R"({"lvInfo": {"level": 2, "exp": 110}})");
    // Level 2 comes a second time, but its screen was cut short, so the previous level stays at 1
    // and the rise can be shown again.
    EXPECT_EQ(Holder<UserInfoTF>().prevLevel(), 1);
    EXPECT_TRUE(Holder<UserInfoTF>().CheckLevelUpAndShowUI([&] { ++followed; }));
    CurrentScene::End(); // before the screen is made
    Pass(2.0);
    EXPECT_FALSE(UI::Manager::GetPlaying<ViewControllerInModal>());
    EXPECT_EQ(followed, 0);

    QuestData achievement;
    achievement.SetQuestID(5501, false);
    ASSERT_TRUE(QuestTF::GetReward(achievement));
    // The reply still raises the level to 3, with no scene left to show it. The reward after it
    // repeats level 3 and must leave that rise pending.
    CurrentScene::End(); // before the reply
    m_server.Reply(R"({"lvInfo": {"level": 3, "exp": 260}})");
    m_server.Deliver("GetQuestReward", R"({"lvInfo": {"level": 3, "exp": 270}})");
    EXPECT_TRUE(Holder<UserInfoTF>().CheckLevelUpAndShowUI());
}

TEST(UserPartsDataTest, ReadsWhatServersWriteAndChangesOnePlaceAtATime) {
    UserPartsData parts = UserPartsData::FromText("2.11.12.13.14.15.0.17");
    const std::int32_t hash = parts.GetHashCode();
    // The first number is the body; the parts follow, each in a fixed place, so the place of 13
    // alone tells that it is a top.
    EXPECT_EQ(parts.GetParts(13), TableEnum::Parts::Top);

    // Fills the seventh number, which was 0, and leaves the others as they were. The hash has to
    // follow the change.
    parts.SetParts(TableEnum::Parts::Cap, 16);
    EXPECT_EQ(parts.ToString(), "2.11.12.13.14.15.16.17");
    EXPECT_NE(parts.GetHashCode(), hash);
    EXPECT_TRUE(UserPartsData::FromText("").IsEmpty());
}

} // namespace
} // namespace game
