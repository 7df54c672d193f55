/// Whole battles against a stored deck, and their replays.
#pragma once

#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "state/Holder.h"
#include "tables/rows/StageRows.h"
#include "tests/battle/WholeBattleFixture.h"

namespace game {

class StoredMatchFixture : public WholeBattleFixture {
protected:
    static constexpr std::int64_t Stranger = 1500;

    /// The battles to come are over after that time.
    static void ShortenStage(std::int32_t seconds) {
        const_cast<THStageList*>(GTableMng::Instance().Key2Item<THStageList>(9010101))->time = seconds;
    }

    /// Medals 1 to `count` as the player has them, each in the slot of its number.
    static std::string DeckJson(std::int64_t owner, std::int32_t count, const std::string& moreMedals = "") {
        std::string medals;
        for (std::int32_t number = 1; number <= count; ++number) {
            const auto rank =
                static_cast<std::int32_t>(GTableMng::Instance().Key2Item<THCharList>(1000 + number)->rank);
            medals += (number == 1 ? "{" : ", {") +
                      engine::Format(R"("slot": {0}, "medalNo": {0}, "fennikID": {1}, "bRank": {2}, "rank": {2}, )"
                                     R"("lv": 1, "skills": "{1}01.{1}11.{1}21")",
                                     number, 1000 + number, rank) +
                      "}";
        }
        return R"({"userNo": )" + std::to_string(owner) + R"(, "items": [], "medals": [)" + medals + moreMedals + "]}";
    }

    /// With the player's six, up to the first frame of the game.
    void Attack(const std::string& defence) {
        PseudoRandom::seedSource = [seeds = engine::Random(1)]() mutable { return seeds.Range(0, 1'000'000); };
        m_server.Deliver("NonSyncPVPEnterLobby", R"({"nsMatchList": {"userNo": 1500, "stageID": 9010101, "userAI": 2,
                                                     "nsTargetDetail": )" +
                                                     defence + "}}");
        DeckTF::Deck medals;
        for (std::int32_t number = 1; number <= BattleDeckTF::deckCount; ++number)
            medals.push_back({UserNo, number});
        Holder<DeckTF>().SetDeckInfo(DeckTF::GetCurrentDeckType(), medals, true);
        m_server.Posted().clear();
        Holder<AsyncPvPTF>().RequestStartAsyncPvP();
        EXPECT_NE(m_server.LastBody().find(R"("targetUserNo":1500,"medalNo1":1)"), std::string::npos);
        m_server.Reply(R"({"gameKey": 77, "stageID": 9010101})");
        WaitForStart();
    }
    void WaitForStart() {
        WaitUntil([] { return UI::Manager::doSceneLoading(); });
        WaitUntil([] {
            SessionManager::Instance().Update(); // as the client does in each frame: new units begin to hear
            engine::Random::Shared().Seed(1);    // however many frames the loading takes
            return !UI::Manager::doSceneLoading() && BattleFrame::Instance()->isGameStarted();
        });
    }
    /// Gives the record that goes to the server.
    std::string FightAndRecord(const std::function<void()>& eachFrame = [] {}) {
        const auto isFinish = [](const HttpRequestData& request) { return request.command == "NonSyncPVPFinish"; };
        for (int frame = 0; frame < 200 * 30; ++frame, eachFrame(), Steps())
            if (const auto finish = std::ranges::find_if(m_server.Posted(), isFinish);
                finish != m_server.Posted().end())
                return *finish->jsonDatas.Find("replayData")->AsText();
        throw engine::Error("the battle doesn't end");
    }

    void DeliverReplay(const std::string& attack, const std::string& defence, const std::string& record) {
        m_server.Deliver("NonSyncPVPGetReplayData", R"({"nsReplayData": {"stageID": 9010101, "attakUserDetail": )" +
                                                        attack + R"(, "defenceUserDetail": )" + defence +
                                                        R"(, "replayData": ")" + record + "\"}}");
    }
    /// False if it hasn't ended when the stage's time is over.
    bool WatchToTheEnd() {
        for (int frame = 0; frame < 200 * 30 && !Rules().battleEndInTrigger; ++frame)
            Steps();
        Steps(30);
        return Rules().battleEndInTrigger;
    }
};

} // namespace game
