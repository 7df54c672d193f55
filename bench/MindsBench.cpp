#include "bench/Bench.h"

#include "tests/battle/BattleFixture.h"
#include "triggers/ai/QZAITriggerSystem.h"

namespace {

using namespace game;

/// Ten against ten with the sample's scripts; nobody dies.
class Brawl : public BattleFixture {
public:
    Brawl() {
        constexpr std::int32_t Line[] = {Embercub, Tideling, Mosshorn, Lumipip,  Capling,
                                         Gnarloak, Fernling, Lumipip,  Tideling, Embercub};
        float x = -9.0f;
        for (const std::int32_t character : Line) {
            m_units.push_back(Ally(character, {x, 0, -6}, Mind::On));
            m_units.push_back(Enemy(character, {x, 0, 6}, Mind::On));
            x += 2.0f;
        }
    }

    /// The seconds that the scripts' updates take, with the commands that they give. They are held during the engine's
    /// frame, so that they can be timed apart from it.
    double Frame() {
        for (const Actor& unit : m_units) {
            StatusOf(unit).hp = StatusOf(unit).maxHp * 0.65f;
            unit->aiBase()->triggerSystem()->pauseProcess = true;
        }
        Steps();

        const auto start = std::chrono::steady_clock::now();
        for (const Actor& unit : m_units) {
            QZAITriggerSystem& script = *unit->aiBase()->triggerSystem();
            script.pauseProcess = false;
            script.Update();
        }
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }

private:
    void TestBody() override {}

    QZActor::Actors m_units;
};

} // namespace

void MeasureMinds() {
    const std::string name = "a frame of the AI of 20 units, over 30 s of a fight";
    if (!bench::IsWanted(name)) return;

    constexpr int Frames = 900;
    Brawl brawl;
    double seconds = 0.0;
    for (int frame = 0; frame < Frames; ++frame)
        seconds += brawl.Frame();
    bench::Value(name, "ms", bench::InUnit(seconds / Frames, "ms"), {.atMost = 0.1});
}
