/*
 * Lets units fight with the scripts their own rows name and checks the visible outcome: who is
 * hit, who is targeted, which skill is spent. A unit made with Mind::On thinks for itself, and the
 * others serve as targets. Tests arrange positions and hp first, then run frames with Within until
 * something happens or the time is up. The two boss tests also host a stage script that notes the
 * events the boss sends.
 */
#include "battle/abilities/MAAbilityState.h"
#include "battle/skills/MASkillBase.h"
#include "tests/triggers/ai/MindFixture.h"

namespace game {
namespace {

/// The units have the scripts that their rows name.
class SampleMindTest : public MindFixture {
protected:
    // The space between the edges of the two units, so it turns negative when they overlap.
    static float Gap(const Actor& one, const Actor& other) {
        return Distance(one->Owner().Position(), other->Owner().Position()) - one->stateBase()->unitSize() -
               other->stateBase()->unitSize();
    }
    static bool IsHurt(const Actor& unit) { return StatusOf(unit).hp < StatusOf(unit).maxHp; }
    // Fills the gauge of the first active skill. A gauge that is no longer full later shows that
    // the skill was used.
    static void Charge(const Actor& unit) { unit->skillBase()->ResetCooltime(SkillType::Active, 0, 1.0f); }
};

TEST_F(SampleMindTest, AFighterBeatsTheNearestFoeThenTheNextAndRests) {
    const Actor fighter = Ally(Embercub, {0, 0, -4}, Mind::On);
    // The near foe is 5 away and the far one about 11.7, so the order of the deaths shows the
    // order of the choices.
    const Actor far = Enemy(Fernling, {6, 0, 6}), near = Enemy(Capling, {0, 0, 1});
    StatusOf(far).hp = StatusOf(near).hp = 1;
    fighter->isPlayableActor = true;
    Charge(fighter);

    ASSERT_TRUE(Within(3, [&] { return near->IsDie(); }));
    EXPECT_FALSE(far->IsDie());
    ASSERT_TRUE(Within(5, [&] { return far->IsDie(); }));
    // One and a half seconds for the last blow to end, so that the fighter can be back in its
    // resting action.
    Steps(45);
    EXPECT_EQ(fighter->GetCurrentAction(), "Stand");
    EXPECT_TRUE(fighter->skillBase()->IsEnoughCooltime(SkillType::Active, 0)) << "its skill is the player's to use";
}

TEST_F(SampleMindTest, AShooterKeepsItsDistanceAndPicksTheWeakest) {
    const Actor shooter = Enemy(Lumipip, {0, 0, 9}, Mind::On);
    // The weak one is slightly farther away, about 9.1 against 9, so a script that picked by
    // distance would choose the other.
    const Actor sound = Ally(Mosshorn, {0, 0, 0}), weak = Ally(Mosshorn, {1.5f, 0, 0});
    StatusOf(weak).hp *= 0.9f;
    const float weakHp = StatusOf(weak).hp;

    ASSERT_TRUE(Within(8, [&] { return StatusOf(weak).hp < weakHp; }));
    EXPECT_EQ(TargetOf(shooter), weak);
    EXPECT_GT(Gap(shooter, sound), 3.0f);
}

TEST_F(SampleMindTest, AHealerKeepsItsSkillForAHurtFriendAndThenFightsOn) {
    const Actor healer = Enemy(Tideling, {0, 0, 4}, Mind::On);
    const Actor patient = Enemy(Mosshorn, {9, 0, 4}), foe = Ally(Mosshorn, {0, 0, 0});
    Charge(healer);
    ASSERT_TRUE(Within(3, [&] { return IsHurt(foe); }));
    // Nobody on its side is hurt yet, so the healer must have struck the foe without spending its
    // charged skill.
    EXPECT_TRUE(healer->skillBase()->IsEnoughCooltime(SkillType::Active, 0));

    // Lowers the hp and keeps the lowered value, so any rise above it is healing.
    const float hurtHp = StatusOf(patient).hp *= 0.3f;
    ASSERT_TRUE(Within(7, [&] { return StatusOf(patient).hp > hurtHp; }));
    EXPECT_TRUE(Within(3, [&] { return TargetOf(healer) == foe; }));
}

TEST_F(SampleMindTest, ABossGoesThroughItsPhasesAndTellsTheStage) {
    // Hosted before the boss appears, so the stage is already listening when the phases begin.
    Host(On(902, Say("guard")) + On(903, Say("rage")));
    const Actor boss = Enemy(Gnarloak, {0, 0, 2}, Mind::On);
    boss->OnAIEvent(EventType::OnRecvEvent, {901});
    const Actor hero = Ally(Embercub, {0, 0, -1}, Mind::On);
    hero->CmdInvincibility(true);
    // One blow is worth a hundred times the boss's whole hp, so stopping at 0.6 and then at 0.3
    // must be the work of its phases.
    StatusOf(hero).attack = StatusOf(boss).maxHp * 100;
    const auto hpShare = [&] { return StatusOf(boss).hp / StatusOf(boss).maxHp; };
    const auto& abilities = *boss->stateBase()->abilityStateBase;

    ASSERT_TRUE(Within(5, [&] { return IsHurt(boss); }));
    EXPECT_NEAR(hpShare(), 0.6f, 0.001f);
    EXPECT_EQ(Notes(), "guard");
    EXPECT_TRUE(abilities.IsApplyAbility(TableEnum::AbilityID::Shield));

    // The limit lies just under the 0.6 of the first stop, so the wait ends with the next loss of
    // hp.
    ASSERT_TRUE(Within(10, [&] { return hpShare() < 0.59f; }));
    EXPECT_NEAR(hpShare(), 0.3f, 0.001f);
    EXPECT_EQ(Notes(), "rage");
    EXPECT_TRUE(abilities.IsApplyAbility(MightID));
    EXPECT_TRUE(Within(10, [&] { return boss->IsDie(); }));
}

TEST_F(SampleMindTest, ABossAmongThePlayersMedalsHasNoPhasesAndUsesItsSkillOnAutoPlay) {
    Host(On(902, Say("guard")));
    const Actor own = Ally(Gnarloak, {0, 0, -1}, Mind::On);
    own->isPlayableActor = true;
    const Actor foe = Enemy(Mosshorn, {0, 0, 2});
    foe->CmdInvincibility(true);
    // Takes the boss to half its hp, below the 0.6 at which the enemy boss tells the stage, and
    // here nothing may be told.
    own->stateBase()->HpProcess(nullptr, -0.5f * StatusOf(own).maxHp);
    EXPECT_EQ(Notes(), "");

    const auto isCharged = [&] { return own->skillBase()->IsEnoughCooltime(SkillType::Active, 0); };
    Charge(own);
    // The full four seconds must pass with the skill still charged. It is event 910 that permits
    // its use afterwards.
    EXPECT_FALSE(Within(4, [&] { return !isCharged(); }));
    own->OnAIEvent(EventType::OnRecvEvent, {910});
    EXPECT_TRUE(Within(4, [&] { return !isCharged(); }));
}

} // namespace
} // namespace game
