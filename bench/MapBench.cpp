// The screens of the map, and the way from the start button into the battle. Frames are laid out, but not drawn.

#include "bench/Bench.h"
#include "screens/stage/StageUI.h"
#include "tests/screens/stage/ModesFixture.h"

#include <ctime>

namespace {

using namespace game;

class Traveller : public ModesFixture {
public:
    void Measure() {
        ListWantedDungeons(20);
        MeasureOpening("WorldMapUI", 101);
        MeasureOpening("ChapterMapUI", 102);
        MeasureOpening("EventStageUI", 101);
        MeasureOpening("WeeklyDungeonUI", 201);
        MeasureOpening("WantedDungeonUI", WantedChapter);
        MeasureOpening("MurrowTrainUI", 401, TrainReply(4));
        Holder<StageTF>().SetStageID(BossStage);
        MeasureOpening("StageUI", 102);
        MeasureStart();
    }

private:
    /// With the server's answer and the two frames in which the lists are filled.
    engine::Ref<ViewController> OpenAndAnswer(const std::string& viewName, const std::string& reply = "{}") {
        const engine::Ref<ViewController> screen = Open(viewName);
        if (!m_server.Posted().empty()) m_server.Reply(reply);
        Steps(2);
        if (!screen || !screen->IsShowingOrShown()) throw engine::Error(viewName + " hasn't opened");
        return screen;
    }

    void MeasureOpening(const std::string& viewName, std::int32_t chapterID, const std::string& reply = "{}") {
        Holder<StageTF>().SetChapterID(chapterID);
        engine::Ref<ViewController> screen;
        const auto close = [&] {
            screen->Close(Tween::No);
            Steps(2);
        };
        const double seconds = bench::SecondsBetweenTidying(1, [&] { screen = OpenAndAnswer(viewName, reply); }, close);
        bench::Value("map: " + viewName + " opens", "ms", bench::InUnit(seconds, "ms"), {.atMost = 16});
    }

    /// The first battle of the process, with the time of all its threads.
    void MeasureStart() {
        const engine::Ref<StageUI> screen = OpenAndAnswer("StageUI")->As<StageUI>();
        const std::clock_t start = std::clock();
        if (!screen->StartGame(false)) throw engine::Error("the stage doesn't start");
        m_server.Reply(R"({"gameKey": 77, "stageID": 1020101})");
        WaitUntil([] { return BattleFrame::Instance() && BattleFrame::Instance()->isGameStarted(); });
        bench::Value("map: from the start button to the battle's first frame", "s",
                     static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC, {.atMost = 1});
    }

    void TestBody() override {}
};

} // namespace

void MeasureMap() {
    if (bench::IsWanted("map")) Traveller().Measure();
}
