/*
 * Checks effects through a whole round: a template is registered from text, copied by
 * SundriesFunc::Instantiate or by a holder component, run through simulated time and handed back.
 * The tests about reuse go on with the same object after its return, because what an earlier use
 * leaves behind, such as a shrunken scale, a spent trail or a tied rope, shows up in the next one.
 * A template has to be registered before a holder or a call asks for it. Comparing a Ref with an
 * earlier one tells whether a copy came out of the pool.
 */
#include "assets/pools/ObjectPoolMng.h"
#include "battle/flow/GameTimerTF.h"
#include "core/scene/SceneObjects.h"
#include "effects/environment/LightmapToPrefab.h"
#include "effects/lines/LineRopeEffect.h"
#include "effects/lines/TimeBaseTrailRenderer.h"
#include "effects/objects/EffectHolders.h"
#include "effects/objects/EffectLifetimes.h"
#include "effects/objects/EffectTable.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Scenes.h"
#include "engine/particles/ParticleSystem.h"
#include "tests/effects/EffectFixture.h"
#include "ui/framework/views/ViewController.h"

namespace {

using namespace engine;
using namespace game;

class EffectObjectTest : public EffectFixture {};

TEST_F(EffectObjectTest, AnEffectGoesBackToItsPoolWhenItHasPlayed) {
    // Serves as the limit of the wait and as an expected result: a loop that reaches 6 seconds
    // with the effect still active ends with this very value, so "does not end" can be compared
    // like a lifetime.
    constexpr double Never = 6;
    // The longest part decides. In the last case the delay of 1 is followed by particles that may
    // live 2 seconds more, which gives 3. In the first, the child outlasts the root's duration of
    // 2. A looping child keeps the effect from ending.
    const std::pair<const char*, double> cases[] = {
        {"AutoDestroyObject {} ParticleSystem { m_duration = 2 }"
         "object Late { ParticleSystem { m_lifetime = (1, 2) m_delay = (0, 0.5) } }",
         3.5},
        {"AutoDestroyObject {} ParticleSystem {} object Glow { ParticleSystem { m_loop = true } }", Never},
        {"AutoDestroyObject {}", Never},
        {"AutoDestroyObject { referenceType = Animator }", 3},
        {"AutoDestroyObject { referenceType = Auto m_destroyDuration = 1 }", 1},
        {"DelayDestroyObject { delay = 1 }", 1},
        {"DelayDestroyObject { delay = 1 } ParticleSystem { m_loop = true m_lifetime = (1, 2) }", 3},
    };
    int number = 0;
    for (const auto& [body, lifetime] : cases) {
        const Ref<GameObject> source = Template("Effect" + std::to_string(++number), body);
        // An effect that ended in the first round is handed out again in the second, so its timers
        // have to start afresh for the same lifetime to come out.
        for (const char* use : {"new", "from its pool"}) {
            const Ref<GameObject> effect = SundriesFunc::Instantiate(source);
            double seconds = 0;
            // Steps of 0.125 add up without rounding in binary; the tolerance below allows for two
            // of them.
            for (; effect->IsActive() && seconds < Never; seconds += 0.125)
                Pass(0.125);
            EXPECT_NEAR(seconds, lifetime, 0.25) << body << ", " << use;
        }
    }
}

TEST_F(EffectObjectTest, WhatHasShrunkAwayComesBackInFullSize) {
    const Ref<GameObject> source = Template("Marker", "scale (2, 2, 2) DestroyWithScaling {}");
    const Ref<GameObject> marker = SundriesFunc::Instantiate(source);
    RunFrame();
    marker->GetComponent<DestroyWithScaling>()->Destroy(0);
    Pass(0.25);
    // A quarter of a second takes the scale from 2 to 1, so the half second that follows is more
    // than the rest of the shrinking needs.
    EXPECT_EQ(marker->LocalScale().x, 1);
    Pass(0.5);
    EXPECT_EQ(SundriesFunc::Instantiate(source), marker);
    // Time passes before the scale is read again, since a shrink still running from the first use
    // would have made the marker smaller by now.
    Pass(0.25);
    EXPECT_EQ(marker->LocalScale().x, 2);
}

TEST_F(EffectObjectTest, LowerQualityHidesMore) {
    m_folder.Write("content/Table.asset", R"(EffectTable { ignoreMidList = [{ effectName = "Mist" }]
                                                           ignoreLowList = [{ resourcePath = "Dust.prefab" }] })");
    const auto decorated = Make("Garden", "QualityVisiblity { hideLowObjects = [@Moths] } object Moths {}");
    const Ref<EffectTable> table = Resources::Load<EffectTable>("Table");
    for (const auto level : {QualityLevelEnum::High, QualityLevelEnum::Mid, QualityLevelEnum::Low}) {
        GameOption::Instance().SetQualityLevel(level);
        // The lists add up as quality falls: Mid ignores the mid list, Low ignores both. One entry
        // is matched by name and the other by path, each through its own lookup.
        EXPECT_EQ(table->CheckIgnoreByEffectName("Mist"), level != QualityLevelEnum::High);
        EXPECT_EQ(table->CheckIgnoreByAssetPath("Dust.prefab"), level == QualityLevelEnum::Low);
    }
    // Quality stays at Low from the loop above, so the option alone makes the difference here. On
    // comes first so that Off has to bring the child back.
    for (const auto hide : {HideLowQualityObjectEnum::On, HideLowQualityObjectEnum::Off}) {
        GameOption::Instance().SetHideLowQualityObject(hide);
        EXPECT_EQ(decorated->Child(0)->IsActive(), hide == HideLowQualityObjectEnum::Off);
    }
}

TEST_F(EffectObjectTest, HoldersAddAndTakeTheirPoolSlots) {
    Template("Glow",
             "ParticleSystem { m_loop = true m_duration = 3 } object Dust { ParticleSystem { m_duration = 2 } }");
    const auto card = Make("Card", R"(MUEffect { effectLoaded = "Glow" preCreateWhenAwake = true })");
    const auto lamp = Make("Lamp", R"(EffectPrefab { effectLoaded = "Glow" playAutomatically = true })");
    const Ref<MUEffect> glow = card->GetComponent<MUEffect>();
    // A holder that already has its copy returns it instead of taking another.
    EXPECT_EQ(glow->CreateEffect(), glow->CreateEffect());
    // The root's 3 seconds outweigh the child's 2.
    EXPECT_EQ(glow->GetDurationTime(), 3);
    // Each of the two holders has added one slot. Each takes its own away when it is destroyed,
    // and the pool goes with the last.
    EXPECT_EQ(ObjectPoolMng::Instance().GetPoolCapacity("Glow"), 2);
    RunFrame();
    DestroyNow(card);
    EXPECT_EQ(ObjectPoolMng::Instance().GetPoolCapacity("Glow"), 1);
    DestroyNow(lamp);
    EXPECT_FALSE(ObjectPoolMng::Instance().IsPoolObject("Glow"));
}

TEST_F(EffectObjectTest, AHolderLeavesACopyAloneThatServesAnotherByNow) {
    Template("Spark", "AutoDestroyObject { referenceType = Auto m_destroyDuration = 0.5 }");
    const auto first = Make("First", R"(MUEffect { effectLoaded = "Spark" })")->GetComponent<MUEffect>();
    const auto second = Instantiate(first);
    const Ref<GameObject> spark = first->CreateEffect();
    // The copy lasts 0.5 seconds, so by now it is back in the pool although the first holder has
    // been told nothing.
    Pass(1);
    // Asserted, because the check at the end means nothing unless both holders have had the same
    // object.
    ASSERT_EQ(second->CreateEffect(), spark);
    RunFrame();
    first->ShowEffect(false);
    EXPECT_TRUE(second->show());
}

TEST_F(EffectObjectTest, AViewThatComesBackWithoutMotionShowsItsEffectInFullSwing) {
    // A lifetime of 9 seconds outlasts the test, so no particle dies and the count equals what was
    // emitted.
    Template("Stars", "ParticleSystem { m_loop = true m_duration = 2 m_rate = 8 m_lifetime = (9, 9) }");
    const auto card = Make("Card", R"(ViewControllerInMain { tweenFirstOnly = true }
                                      object Frame { MUEffect { effectLoaded = "Stars" playAutomatically = true } })");
    const auto view = card->GetComponent<ViewController>();
    view->Show(Tween::No);
    const auto stars = card->GetComponentInChildren<ParticleSystem>();
    EXPECT_EQ(stars->ParticleCount(), 0u);

    view->Hide(Tween::No);
    card->SetActive(false);
    view->Show(Tween::No);
    // The effect starts one full loop ahead: 8 a second over a duration of 2 makes 16. The next
    // second adds 8 more, so it keeps emitting from there.
    EXPECT_NEAR(static_cast<double>(stars->ParticleCount()), 16, 1);
    Pass(1);
    EXPECT_NEAR(static_cast<double>(stars->ParticleCount()), 24, 1);
}

TEST_F(EffectObjectTest, APlainEffectIsThereWhileItsHolderIsOnAndTakesNoLightmap) {
    Template("Flame", "MeshRenderer {}");
    const auto yard = Make("Yard", R"(object Torch { MSEffect { effectLoaded = "Flame" } }
                                      object Wall { MeshRenderer {} })");
    const auto torch = yard->GetComponentInChildren<MSEffect>();
    const auto flame = torch->objInst();
    ASSERT_TRUE(flame);
    // The yard holds two renderers, the wall's and the flame's; the one under the effect holder is
    // left out.
    EXPECT_EQ(LightmapToPrefab::CalculateLightmapRendererList(*yard).size(), 1u);
    yard->SetActive(false);
    // Switching the holder off destroys its copy, which empties this Ref. Switching it on makes a
    // new one, and a single child shows that nothing was left over.
    EXPECT_FALSE(flame);
    yard->SetActive(true);
    EXPECT_EQ(torch->Owner().Children().size(), 1u);
}

TEST_F(EffectObjectTest, ParticlesOfTheInterfaceMoveWhileTheStageStandsStill) {
    const auto timers = GameObject::Make("Timers")->AddComponent<GameTimerTF>();
    // The stage timer and the global clock are both stopped, so 8 particles in one second can come
    // only from unscaled time.
    timers->ChangeRootTimeScale(TimerType::Stage, 0, 0);
    Clock::SetTimeScale(0);
    Template("Stars", "ParticleSystem { m_loop = true m_rate = 8 m_lifetime = (9, 9) }");
    const auto stars = Make("Hud", R"(MUEffect { effectLoaded = "Stars" playAutomatically = true })")
                           ->GetComponentInChildren<ParticleSystem>();
    Pass(1);
    EXPECT_NEAR(static_cast<double>(stars->ParticleCount()), 8, 1);
    timers->Reset();
    Clock::SetTimeScale(0.5f);
    Pass(1);
    // A clock at half speed would have added 4 particles; the 8 that are added stand for a full
    // second.
    EXPECT_NEAR(static_cast<double>(stars->ParticleCount()), 16, 1);
}

TEST_F(EffectObjectTest, ATrailThatHasRunOutDrawsAgainInItsNextUse) {
    const auto source = Template("Streak", "TimeBaseTrailRenderer { emitTime = 0.5 }");
    for (const char* use : {"new", "from its pool"}) {
        const Ref<GameObject> streak = SundriesFunc::Instantiate(source);
        // The trail is drawn by a root object of its own, so it is picked up as the last root
        // before anything else can be added.
        const Ref<GameObject> strip = Scenes::Active().Roots().back();
        for (int step = 0; step < 4; ++step) {
            streak->SetPosition({static_cast<float>(step), 0, 5});
            RunFrame(0.05);
        }
        EXPECT_FALSE(strip->GetComponent<MeshRenderer>()->GetMesh()->Vertices().empty()) << use;
        // Three seconds outlast the emit time of 0.5, so the trail is spent when it goes back to
        // the pool.
        Pass(3);
        SundriesFunc::DestroyImmediate(streak);
        RunFrame();
    }
}

TEST_F(EffectObjectTest, ARopeFromThePoolIsUnseenUntilItIsTied) {
    const auto source = Template("Vine", "MeshRenderer {} LineRopeEffect { duration = 1 }");
    const auto one = GameObject::Make("One"), two = GameObject::Make("Two");
    two->SetPosition({4, 0, 0});
    const Ref<GameObject> vine = SundriesFunc::Instantiate(source);
    // Runs a frame first so that the rope can react to its anchors. The mesh may be null, so it is
    // tested before its vertices are read.
    const auto isSeen = [&] {
        RunFrame();
        const auto renderer = vine->GetComponent<MeshRenderer>();
        return renderer->IsEnabled() && renderer->GetMesh() && !renderer->GetMesh()->Vertices().empty();
    };
    for (const char* use : {"new", "from its pool"}) {
        EXPECT_FALSE(isSeen()) << use;
        vine->GetComponent<LineRopeEffect>()->InitAnchor(one, two);
        EXPECT_TRUE(isSeen()) << use;
        SundriesFunc::DestroyImmediate(vine);
        // The next round relies on this being the same object, and its first check fails if the
        // old rope is still drawn.
        ASSERT_EQ(SundriesFunc::Instantiate(source), vine);
    }
}

} // namespace
