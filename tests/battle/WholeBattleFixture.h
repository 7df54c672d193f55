/// The sample's stages as a player gets them: the battle scene, the stage's script, the HUD and a deck of six.
#pragma once

#include "battle/flow/BattleFrame.h"
#include "battle/flow/PseudoRandom.h"
#include "client/script/ObjectQuery.h"
#include "engine/base/Random.h"
#include "engine/content/ReadAhead.h"
#include "engine/platform/ThreadPool.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "tests/battle/BattleFixture.h"

namespace game {

class WholeBattleFixture : public BattleFixture {
protected:
    /// Gnarloak's, the first with a boss that has phases of its own.
    static constexpr std::int32_t BossStage = 1020101;

    explicit WholeBattleFixture(engine::Drawing drawing = engine::Drawing::Nothing)
        : BattleFixture(Field::None, drawing) {
        // Scripts and skills wait for their views and effects, so a battle would depend on the machine's speed.
        engine::ReadAhead::isRationed = false;
        engine::ThreadPool::frameWaitsForJobs = true;
    }
    ~WholeBattleFixture() override {
        PseudoRandom::seedSource = nullptr;
        engine::ReadAhead::isRationed = true;
        engine::ThreadPool::frameWaitsForJobs = false;
    }

    /// Loads the stage, up to the first frame of its game.
    void Begin(std::int32_t stageID, std::uint64_t seed = 1) {
        PseudoRandom::seedSource = [this] { return m_seeds.Range(0, 1'000'000); };
        Holder<StageTF>().SetStageID(stageID);
        DeckTF::Deck medals;
        for (const std::int64_t number : m_deck)
            medals.push_back({UserNo, number});
        Holder<DeckTF>().SetDeckInfo(DeckTF::GetCurrentDeckType(), medals, true);
        m_server.Deliver("StartStage", R"({"gameKey": 77, "stageID": )" + std::to_string(stageID) + "}");
        UI::Manager::LoadSceneAsync("BattleScene");
        WaitUntil([] { return UI::Manager::doSceneLoading(); });
        WaitUntil([this, seed] {
            engine::Random::Shared().Seed(seed); // however many frames the loading takes
            m_seeds.Seed(seed);
            return !UI::Manager::doSceneLoading() && BattleFrame::Instance()->isGameStarted();
        });
    }
    /// For the battles to come.
    static void RaiseMedalsTo(std::int32_t level) {
        for (std::int32_t number = 1; number <= BattleDeckTF::deckCount; ++number)
            QZMedal::Search({UserNo, number})->data()->level = level;
    }
    void SwitchToAutoPlay() { Play("touch AutoPlayHUD/Auto"); }

    bool IsFinishPosted() const {
        return std::ranges::any_of(m_server.Commands(), [](const std::string& command) {
            return command == "FinishStage" || command == "MurrowTrainFinish";
        });
    }
    /// The server has been told of the end, or the party has fallen.
    bool IsDecided() const {
        const auto hasFallen = [](const Actor& unit) { return unit->IsDie(); };
        return IsFinishPosted() || std::ranges::all_of(Deck().listActiveActor(), hasFallen);
    }
    /// The stages' clocks run out before this does.
    void FightToTheEnd() {
        for (int frame = 0; frame < 300 * 30 && !IsDecided(); ++frame)
            Steps();
    }
    bool IsWon() const { return m_server.LastBody().find(R"("finished":0)") != std::string::npos; }

    /// To an empty scene, by the road that a result screen takes to the lobby.
    void Leave() {
        m_server.Posted().clear();
        UI::Manager::LoadSceneAsync("LoadingScene");
        WaitUntil([] { return !BattleFrame::Instance() && !UI::Manager::doSceneLoading(); });
        Pass(1.0);
    }

    std::vector<std::int64_t> m_deck = {1, 2, 3, 4, 5, 6}; ///< The numbers of the medals that fight.

private:
    engine::Random m_seeds; ///< For the units' own dice.
};

} // namespace game
