/*
 * Drives gauges, number texts and reward rows by building a cell from prefab text, calling a
 * part's setter and comparing the state that Seen prints. Several gauges are animated, and for
 * these a test first uses WaitUntil to catch an early or extreme state and then Pass to reach the
 * end state. The order matters, because the early state is gone once the longer time has passed.
 */
#include "core/sound/SoundMng.h"
#include "engine/sound/AudioSource.h"
#include "tables/rows/RewardRows.h"
#include "tests/ui/parts/PartsFixture.h"
#include "ui/parts/common/BuffIcons.h"
#include "ui/parts/common/LevelAndProgressUpdate.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/common/Stats.h"
#include "ui/parts/families/RemainHpParts.h"

namespace game {

/// The levels 1 to 4 of this character end at 150, 450, 900 and 1500.
class GaugeTest : public PartsFixture {
protected:
    static constexpr std::int32_t Cub = 1001;
    static constexpr std::int32_t Rank = 2;
};

// The current value is held at the maximum, so 12 of 10 fills the bar and also prints as 10/10. A
// maximum of 0 gives an empty bar instead of a division by zero.
TEST_F(GaugeTest, ProgressStaysWithinItsBar) {
    const ObjectRef cell = Make("Progress { progress = @F, progressText = @T }");
    for (const auto& [current, max, seen] :
         {std::tuple(3, 12, "F=0.25 T=3/12"), {12, 10, "F=1 T=10/10"}, {0, 0, "F=0 T=0/0"}}) {
        PartOf<Parts::Progress>(cell)->Set(current, max);
        EXPECT_EQ(Seen(cell), seen);
    }
}

TEST_F(GaugeTest, ASmallBonusHasANumberButNoArrow) {
    const ObjectRef cell = Make("ExtraArrow { up = @A, down = @B, valueText = @T }");
    const auto arrow = PartOf<Parts::ExtraArrow>(cell);
    arrow->Set(-1234);
    EXPECT_EQ(Seen(cell), "B T=1,234");
    // The arrow follows the rounded value: -0.4% becomes 0% and lights neither side, while 14.5%
    // becomes 15% and points up. The text has no sign, so only the arrow tells a loss from a gain.
    arrow->SetPercent(-0.004f);
    EXPECT_EQ(Seen(cell), "T=0%");
    arrow->SetPercent(0.145f);
    EXPECT_EQ(Seen(cell), "A T=15%");
    arrow->Set(-1234, -0.056f);
    EXPECT_EQ(Seen(cell), "B T=1,234 (6%)");
}

TEST_F(GaugeTest, AGainClimbsThroughItsLevelsEachTimeItIsShown) {
    // The bonus has a bar of its own, or runs up the only one.
    for (const auto& [bars, end] : {std::pair("levelProgress = @F, extraProgress = @G", "F=0.2 G=0.5 T=3 U=225/450"),
                                    {"levelProgress = @F", "F=0.5 T=3 U=225/450"}}) {
        const ObjectRef cell = Make(engine::Format(
            "active false LevelAndProgress {{ isLevelValue = true, level = @T, levelValue = @U, {0} }}", bars));
        const auto gauge = PartOf<Parts::LevelAndProgress>(cell);
        // The gain runs from 30 points at level 1 to 675 at level 3, or to 540 without the bonus.
        // Level 3 spans 450 to 900, so the plain bar ends at (540 - 450) / 450 = 0.2 and the one
        // with the bonus at (675 - 450) / 450 = 0.5.
        gauge->SetUpdateExp({{Cub, Rank, 3, 540, 675, 30, 1}});
        // The second showing must start at level 1 again, although the first one left the gauge at
        // level 3.
        for (int showing = 0; showing < 2; ++showing) {
            gauge->ShowLevel(true);
            WaitUntil([&] { return Seen(cell).ends_with("T=1 U=30/150"); });
            Pass(1.5);
            EXPECT_EQ(Seen(cell), end);
            gauge->ShowLevel(false);
        }
    }
}

TEST_F(GaugeTest, AGainIsHeardWhileItClimbs) {
    const ObjectRef cell =
        Make("active false LevelAndProgress { levelProgress = @F, updatExpAudioClip = \"Sound/Reward\" }");
    const auto gauge = PartOf<Parts::LevelAndProgress>(cell);
    const auto isHeard = [] {
        const auto sources = SoundMng::rootHierarchy()->GetComponentsInChildren<engine::AudioSource>();
        return std::ranges::any_of(sources, [](const auto& source) { return source->IsPlaying(); });
    };
    gauge->SetUpdateExp({{Cub, Rank, 3, 540, 675, 30, 1}});
    gauge->ShowLevel(true);
    WaitUntil(isHeard);
    Pass(1.5);
    EXPECT_FALSE(isHeard());
}

TEST_F(GaugeTest, ABonusReachesItsLevelInFewFramesAndGoesWithItsRecord) {
    const ObjectRef cell = Make("active false LevelAndProgressWithExtra { isLevelValue = true, showProgressTime = 0, "
                                "level = @T, levelValue = @U, levelProgress = @F, extraProgress = @G }");
    const auto gauge = PartOf<Parts::LevelAndProgress>(cell);
    // Level 4 spans 900 to 1500, so 1200 points stand at 300/600. The 60 points without the bonus
    // lie in level 1, which leaves the plain bar off while level 4 is shown.
    gauge->SetUpdateExp({{Cub, Rank, 4, 60, 1200, 30, 1}});
    gauge->ShowLevel(true);
    Pass(1.0);
    EXPECT_EQ(Seen(cell), "G=0.5 T=4 U=300/600");

    gauge->SetLevelAndProgress(Cub, 1, Rank, 30);
    EXPECT_EQ(Seen(cell), "F=0.2 G=0 T=1 U=30/150");
}

TEST_F(GaugeTest, AnotherRecordEndsAGain) {
    const ObjectRef cell = Make("active false MedalLevelAndProgress { m_UseUpdateExp = true } "
                                "LevelAndProgress { isLevelValue = true, level = @T }",
                                "SetToAllMyMedalComponents");
    const auto result = std::make_shared<MyMedalDataWithExtra>();
    result->Set(QZMedal::Search({7, 1}), LastMedalInfo{.level = 1, .exp = 5}, 490);
    Give(cell, result);
    PartOf<Parts::LevelAndProgress>(cell)->ShowLevel(true);
    WaitUntil([&] { return Seen(cell) == "T=1"; });
    // The next record arrives while the climb is still at level 1. After more time than a climb
    // takes, the text must be the new medal's 40, so no late step of the old climb may write over
    // it.
    Give(cell, Medal(3));
    Pass(1.5);
    EXPECT_EQ(Seen(cell), "T=40");
}

TEST_F(GaugeTest, ThePreviewRunsUpAndBackAndStopsAtTheTop) {
    const ObjectRef cell =
        Make("LevelAndProgressUpdate { showPreviewGauge = true, isLevelValue = true, "
             "curLevelProgress = @F, previewLevelProgress = @G, originalLevel = @T, level = @U, levelValue = @V }");
    const auto gauge = PartOf<Parts::LevelAndProgressUpdate>(cell);
    // The start of 180 points is 30 of the 300 in level 2, a bar of 0.1. That bar is empty once
    // the previewed level is a higher one, as with 1200 points in level 4. The huge target stops
    // at level 15 with a full bar and no points text.
    gauge->Initialize(Cub, Rank, 2, 180, false);
    for (const auto& [target, seen] : {std::pair(300, "F=0.1 G=0.5 T=2 U=2 V=150/300"),
                                       {1200, "F=0 G=0.5 T=2 U=4 V=300/600"},
                                       {99'999'999, "F=0 G=1 T=2 U=15 V="},
                                       {180, "F=0.1 G=0.1 T=2 U=2 V=30/300"}}) {
        gauge->UpdateExp(target, false);
        // Read before the animation gets any time: the target level is known at once and must
        // equal the level of the resulting medal.
        const std::int32_t targetLevel = gauge->GetTargetLevel();
        Pass(1.1);
        EXPECT_EQ(Seen(cell), seen);
        EXPECT_EQ(gauge->GetAffterMedarData()->Medal()->level, targetLevel);
    }
}

TEST_F(GaugeTest, HitPointsFallByTheLossAndThenRiseByTheBonus) {
    const ObjectRef cell =
        Make("MyMedalRemainHP { showTypes = [Train], gaugeImages = [@F, @G, @H] } MyMedalRemainHPProgress {}",
             "SetToAllMyMedalComponents");
    const auto missing = cell->FindByName("F")->GetComponent<engine::Image>();
    // The 70 at the end already contains the bonus of 20, so the loss first goes from 80 down to
    // 50. F is the lost share: it grows to 0.5 and then falls to 0.3, while H takes the 0.2 of the
    // bonus.
    PartOf<Parts::Medals::MyMedalRemainHPProgress>(cell)->Set(80, 70, 20);
    WaitUntil([&] { return missing->FillAmount() >= 0.5f; });
    EXPECT_EQ(Seen(cell), "F=0.5 H=0");
    Pass(0.5);
    EXPECT_EQ(Seen(cell), "F=0.3 H=0.2");

    const auto next = Medal(2);
    next->UsingStageType = TableEnum::StageType::Train;
    next->remainHpRatio = 90;
    Give(cell, next);
    EXPECT_EQ(Seen(cell), "F=0.1 H=0");
}

TEST_F(GaugeTest, ARowOfRewardsUsesItsCellsAgain) {
    const std::string reward = Keep(
        "object Reward { MyItemSimple {} SetToAllRewardItemComponents {} Label {} LocalizeMeshText {} ItemName {} }");
    const ObjectRef cell = Make("Rewards { baseObject = \"" + reward + "\" }");
    const auto rewards = PartOf<Parts::Rewards>(cell);
    constexpr auto Quest = TableEnum::rewardType::REWARD_QUEST;

    EXPECT_TRUE(rewards->Set(Quest, 1501, 40));
    EXPECT_EQ(Seen(cell), reward + "= " + reward + "=ITEM_GOLD");
    // Asking for the same quest and count again reports false, while a different request reports
    // true.
    EXPECT_FALSE(rewards->Set(Quest, 1501, 40));

    THRewardList row = *Parts::RowOf<THRewardList>(201502);
    row.key = 1502; // a row's number says nothing about the quest of that number
    EXPECT_TRUE(rewards->Set(&row));
    EXPECT_EQ(Seen(cell), reward + "=ITEM_BERRY");
    EXPECT_TRUE(rewards->Set(Quest, 1502, 0));
    // The lists after the first one are shorter, yet its two cells are still there: spare cells
    // are hidden and kept, not destroyed.
    EXPECT_EQ(rewards->Owner().ChildCount(), 2u);
}

TEST_F(GaugeTest, APeriodSkillGoesWhenItsTimeIsOver) {
    const auto icon = PartOf<Parts::PeriodSkillIcon>(Make("Image {} PeriodSkillIcon {}"));
    icon->Set(SkillViewData{"Stronger", {9001}}, 4102412400, 3);
    EXPECT_EQ(icon->GetDescription(), "Stronger\n\nFIXED_TERM_COUNT");

    // The new end time replaces the earlier one. The icon still exists after 1.5 seconds and is
    // destroyed by 2.5, when the reference itself tests false.
    icon->Set(SkillViewData{"Stronger", {9001}}, Now + 2, 0);
    Pass(1.5);
    EXPECT_TRUE(icon);
    Pass(1.0);
    EXPECT_FALSE(icon);
}

TEST_F(GaugeTest, AFeverShowsWhileItHasEvents) {
    const ObjectRef cell = Make("Fever { objects = [@A] }");
    const auto fever = PartOf<Parts::Fever>(cell);
    const auto event = [](const char* title) {
        return std::make_shared<SimpleEventInfo>(SimpleEventInfo{.title = Base64String::FromText(title)});
    };
    fever->SetSimpleFeverEvents({event("Gold"), event("Berries")});
    EXPECT_EQ(Seen(cell), "A");
    EXPECT_EQ(fever->description(), "Gold\nBerries");
    fever->RemoveFeverEvents();
    EXPECT_EQ(Seen(cell), "");
}

} // namespace game
