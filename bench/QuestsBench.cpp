// The screens of quests for a player who has 500 in the list that they open on. Frames are laid out, but not drawn.

#include "bench/Bench.h"

#include "screens/quest/QuestUI.h"
#include "screens/quest/achievements/AchievementUI.h"
#include "screens/season/SeasonUI.h"
#include "tests/screens/quest/QuestScreenFixture.h"

namespace {

// Borrows a test fixture for its client and its ways to open screens, and fills it with quests
// before any screen is opened.
class Errands : public game::QuestScreenFixture {
public:
    void Measure() {
        constexpr std::int32_t Count = 500;
        std::int32_t id = 1'000'000;
        // The ids run on across the rows in this order: missions have 1,000,001 to 1,000,500,
        // achievements 1,000,501 to 1,001,000, and dailies follow. Within a row the clear state
        // alternates between 0 and 1.
        for (const std::int32_t row : {Mission, Achievement, Daily})
            for (std::int32_t number = 0; number < Count; ++number)
                Give(row, static_cast<game::QuestClearState>(number % 2), ++id);

        MeasureOpening<game::QuestUI>("quests: the missions open, with their first frame", {});
        // The parameter names the first achievement, 1,000,501, so it depends on the order of the
        // rows above.
        MeasureOpening<game::AchievementUI>("quests: the achievements open, with their first frame",
                                            {{"achievementID", std::to_string(1'000'000 + Count + 1)}});
        MeasureOpening<game::SeasonUI>("quests: the season's missions open, with their first frame", {});
    }

private:
    template <class Screen>
    void MeasureOpening(std::string_view name, const game::ViewParameters& parameters) {
        engine::Ref<Screen> screen;
        // Closes the screen that the timed step has just stored, so it must run after it.
        const auto close = [&] {
            screen->Close(game::Tween::No);
            Steps();
        };
        const double seconds = bench::SecondsBetweenTidying(1, [&] { screen = Open<Screen>(parameters); }, close);
        bench::Value(name, "ms", bench::InUnit(seconds, "ms"), {.atMost = 16});
    }

    // GoogleTest leaves this pure virtual; without a body, the class couldn't be created outside a
    // test run.
    void TestBody() override {}
};

} // namespace

void MeasureQuests() {
    if (bench::IsWanted("quests")) Errands().Measure();
}
