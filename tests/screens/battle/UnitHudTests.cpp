/*
 * Checks what the battle draws for single units: health bars, rings, buffs, boss gauges, damage
 * numbers, alarms, cut-ins and arrows. Actors are created and changed directly, frames are
 * stepped, and the views that have opened or followed are looked up and read. Several views come
 * from pools or are replaced when an actor dies, rises or changes its body, so many tests count
 * the views or compare references to show that one actor keeps one of each. The numbers of steps
 * matter, since they place a check within or after an animation.
 */
#include "battle/abilities/kinds/BarrierAbility.h"
#include "battle/actors/control/MAMods.h"
#include "effects/objects/EffectHolders.h"
#include "screens/battle/AbilityAlarmHUD.h"
#include "screens/battle/BattleUnitGaugeHUD.h"
#include "screens/battle/BattleUnitHUD.h"
#include "screens/battle/BossGaugeHUD.h"
#include "screens/battle/BuffIconsHUD.h"
#include "screens/battle/DamageTextHUD.h"
#include "screens/battle/DieUnitHUD.h"
#include "screens/battle/InfiltrationHUD.h"
#include "screens/battle/QuestDropItemUI.h"
#include "screens/battle/SkillCutsceneEffect.h"
#include "tests/screens/battle/HudFixture.h"
#include "tests/triggers/TriggerFixture.h"
#include "ui/framework/widgets/FollowWorld.h"

namespace game {

namespace {

using engine::Ref;

class UnitHudTest : public HudFixture {
protected:
    // Rows of SkillAbility.
    static constexpr std::int32_t AttackUp = 2011;
    static constexpr std::int32_t Shield = 2031;

    // Searches the open HUDs for the one attached to this actor. It gives null when there is none,
    // which the tests use to show that a HUD has gone.
    static Ref<BattleUnitHUD> HudOf(const Actor& actor) {
        for (const Ref<ViewController>& view : UI::Manager::GetAllPlaying(BattleUnitHUD::Class()))
            if (view->GetComponent<BattleUnitHUD>()->attachActor() == actor) return view->GetComponent<BattleUnitHUD>();
        return nullptr;
    }
    /// "AttackUp*2 Shielded"
    static std::string Buffs(const engine::Component& view) {
        // Reads the five places in order and skips those without a visible sprite. The count is
        // added only where it shows, so a sprite without "*" has its counter switched off.
        std::string row;
        for (const std::string place : {"Buff1", "Buff2", "Buff3", "Buff4", "Buff5"}) {
            if (SpriteOf(view, place).empty()) continue;
            row += (row.empty() ? "" : " ") + SpriteOf(view, place);
            if (Part(view, place + "/Count").IsActive()) row += "*" + TextOf(view, place + "/Count");
        }
        return row;
    }
    /// The sprites that show, from the left.
    static std::string Drawn(const DamageTextHUD& number) {
        std::string sprites;
        for (const Ref<engine::Image>& image : number.Owner().GetComponentsInChildren<engine::Image>())
            sprites += (sprites.empty() ? "" : " ") + image->GetSprite()->Name();
        return sprites;
    }
};

TEST_F(UnitHudTest, TheBarJumpsAndItsTrailFadesInRealTime) {
    const Actor cub = DeckUnit(0, DeckStatus::Active);
    const Actor foe = Enemy();
    Steps(40);
    const Ref<BattleUnitHUD> hud = HudOf(cub);
    // Both HUDs must exist, as they are dereferenced below. The actor's side decides which of the
    // fills is enabled.
    ASSERT_TRUE(hud && HudOf(foe));
    EXPECT_TRUE(ImageOf(*hud, "Own/Fill").IsEnabled());
    EXPECT_FALSE(ImageOf(*hud, "Enemy/Fill").IsEnabled());
    EXPECT_TRUE(ImageOf(*HudOf(foe), "Enemy/Fill").IsEnabled());
    EXPECT_EQ(ImageOf(*hud, "Heartbeat").Alpha(), 0.0f);

    StatusOf(cub).hp = StatusOf(cub).maxHp * 0.1f;
    // Scaled time stands still from here, so the fading of the trail can come only from real time.
    engine::Clock::SetTimeScale(0.0f);
    Steps(15);
    EXPECT_FLOAT_EQ(FillOf(*hud, "Own/Fill"), 0.1f);
    // The trail keeps its old length of 1 and loses only its alpha, about half of it after 15
    // steps, while the bar itself is at 0.1 already.
    EXPECT_EQ(FillOf(*hud, "Own/Trail"), 1.0f);
    EXPECT_NEAR(ImageOf(*hud, "Own/Trail").Alpha(), 0.5f, 0.05f);
    EXPECT_GE(ImageOf(*hud, "Heartbeat").Alpha(), 0.39f);
}

TEST_F(UnitHudTest, AReadySkillShowsItsRingBelowAllHudsUntilTheHudGoes) {
    const Actor cub = DeckUnit(0, DeckStatus::Active);
    ChargeSkill(cub, 0.5f);
    Steps(5);
    const Ref<BattleUnitHUD> hud = HudOf(cub);
    // The ring is no child of the HUD: it lies under the first child of the root, so what comes
    // after it is drawn on top.
    const Ref<engine::Image> ring = UI::Manager::inGame()->Root()->Child(0)->GetComponentInChildren<engine::Image>();
    EXPECT_NEAR(FillOf(*hud, "Charge"), 0.5f, 0.04f);
    EXPECT_FALSE(ring->IsActiveAndEnabled());
    ChargeSkill(cub, 1.0f);
    Steps(2);
    // A full charge is drawn as 0.91 of the circle, not as 1.
    EXPECT_FLOAT_EQ(FillOf(*hud, "Charge"), 0.91f);
    EXPECT_TRUE(ring->IsActiveAndEnabled());

    // The HUDs are removed without being closed, and the ring elsewhere in the tree must still go
    // out.
    UI::Manager::inGame()->ClearViewStack();
    Steps();
    // The ring may be destroyed or merely switched off; either will do.
    EXPECT_FALSE(ring && ring->IsActiveAndEnabled());
}

TEST_F(UnitHudTest, SilenceMarksAReadySkillAndDimsItsRing) {
    AddRows("AbilityList", "205,0,,2,,1,,0");
    // Ability 99205 refers to kind 205 of the row above.
    AddRows("SkillAbility", "99205,205,1,1,0,0,0,0,0");
    const Actor cub = DeckUnit(0, DeckStatus::Active);
    ChargeSkill(cub, 1.0f);
    Steps(5);
    const Ref<BattleUnitHUD> hud = HudOf(cub);
    const Ref<engine::Image> ring = UI::Manager::inGame()->Root()->Child(0)->GetComponentInChildren<engine::Image>();
    // Reads the silence mark, the shine and the ring's alpha together, afresh at each call.
    const auto look = [&] {
        return std::tuple(ImageOf(*hud, "Silence").IsActiveAndEnabled(),
                          Part(*hud, "Shine").GetComponent<MUEffect>()->show(), ring->Alpha());
    };
    // The silence lasts one second: five steps later it is in force, and after 40 more it has run
    // out.
    GiveAbility(cub, 99205, 1);
    Steps(5);
    EXPECT_EQ(look(), std::tuple(true, false, 0.7f));
    Steps(40);
    EXPECT_EQ(look(), std::tuple(false, true, 1.0f));
}

TEST_F(UnitHudTest, ASummonShowsHowLongItStays) {
    const Actor master = Ally();
    // The stay of 2 seconds is handed over through a callback while the actor is being created, so
    // that the HUD can know of it from the start.
    const auto setUp = [&](QZActor& actor) { actor.SetSummonInfo(master, 2.0f); };
    const Actor summon = QZActor::CreateActor(
        Capling, 1, {.usingType = UsingType::Battle, .defaultTeam = OwnTeam, .justBeforeByPostAction = setUp});
    Steps(30);
    const Ref<BattleUnitHUD> hud = HudOf(summon);
    EXPECT_TRUE(ImageOf(*hud, "Helper/Fill").IsEnabled());
    EXPECT_TRUE(Part(*hud, "Life").IsActive());
    // Thirty steps use up about one of the two seconds, which leaves half of the bar.
    EXPECT_NEAR(FillOf(*hud, "Life/Fill"), 0.5f, 0.05f);
    EXPECT_FALSE(Part(*HudOf(master), "Life").IsActive());
}

TEST_F(UnitHudTest, AFallenMedalShowsItsNameUntilItRises) {
    const Actor cub = DeckUnit(0, DeckStatus::Active);
    Steps(10);
    cub->CmdDie("Die");
    // This gives the HUD of the living unit time to go and the one with the name time to open.
    Steps(90);
    EXPECT_FALSE(HudOf(cub));
    ASSERT_TRUE(Playing<DieUnitHUD>());
    EXPECT_EQ(TextOf(*Playing<DieUnitHUD>(), "Name"), cub->stateBase()->actorName);
    // A HUD that is made over several frames takes the place of the one that is there.
    Run(cub->CreateDieUnitHUDAsync());
    Steps(30);
    EXPECT_EQ(UI::Manager::GetAllPlaying(DieUnitHUD::Class()).size(), 1u);
    // The arrow has to belong to the HUD that stayed, not to the one that was replaced.
    EXPECT_EQ(cub->followArrowHUD, Playing<DieUnitHUD>()->followArrowHUD);
    cub->CmdRevive(1.0f, 0.0f);
    Steps(90);
    EXPECT_FALSE(Playing<DieUnitHUD>());
    EXPECT_TRUE(HudOf(cub));

    // The same holds for the HUD of a living unit: a second one replaces the first, and the arrow
    // goes with it.
    Run(cub->CreateBattleUnitHUDAsync(ShowNow::Yes));
    Steps(30);
    EXPECT_EQ(UI::Manager::GetAllPlaying(BattleUnitHUD::Class()).size(), 1u);
    EXPECT_EQ(cub->followArrowHUD, HudOf(cub)->followArrowHUD);
}

TEST_F(UnitHudTest, BuffsAreGroupedAndLeaveWithTheirClip) {
    const Ref<BattleUnitHUD> hud = [&] {
        const Actor foe = Enemy();
        Steps(5);
        return HudOf(foe);
    }();
    BuffIconsHUD& row = *hud->buffIcons();
    // Clears the row, sets the given abilities and draws once at the end. Redraw::Later keeps the
    // steps between from being drawn, so the row compares only the old set with the new.
    const auto show = [&](std::initializer_list<std::int32_t> abilities) {
        row.ClearBuffIcons(BuffIconsHUD::Redraw::Later);
        for (const std::int32_t ability : abilities)
            row.SetBuffIcon(QZAbility::CreateAbilityOutGame(ability, 5), BuffIconsHUD::Redraw::Later);
        row.UpdateBuffIcons();
        return Buffs(*hud);
    };
    constexpr std::int32_t WithoutIcon = 1001;
    // The second AttackUp joins the first icon instead of taking a place, and the ability without
    // an icon leaves no gap.
    EXPECT_EQ(show({AttackUp, WithoutIcon, Shield, AttackUp}), "AttackUp*1 Shielded"); // the stack's limit is 1
    EXPECT_EQ(show({Shield}), "Shielded");                                             // several stacks go at once
    // The leaving icon still plays its clip, so the row reads as before; ten steps later the new
    // one has taken its place.
    EXPECT_EQ(show({AttackUp}), "Shielded");
    Steps(10);
    EXPECT_EQ(Buffs(*hud), "AttackUp");
}

TEST_F(UnitHudTest, TheBossGaugeGlidesAndMeasuresWhatMustBeWornDownNext) {
    const Actor boss = Enemy(Gnarloak);
    // The view is only created here; OpenUI then gives it its actor and opens it.
    const Ref<BossGaugeHUD> gauge = CreateUIView<BossGaugeHUD>();
    gauge->OpenUI(boss);
    Steps(60);
    StatusOf(boss).hp = StatusOf(boss).maxHp * 0.6f;
    Steps(6);
    // Unlike the bar above a unit, this one glides: from 1 towards 0.6 it has covered 0.16 of 0.4
    // after six steps.
    EXPECT_NEAR(FillOf(*gauge, "Health"), 0.84f, 0.01f);
    // The trail waits at its full length and alpha while the bar is still gliding.
    EXPECT_EQ(FillOf(*gauge, "HealthTrail"), 1.0f);
    EXPECT_EQ(ImageOf(*gauge, "HealthTrail").Alpha(), 1.0f);

    GiveAbility(boss, Shield, 10);
    Steps(20);
    // With a shield up, the gauge measures the shield, which starts full, and hides the health
    // with its sign.
    EXPECT_EQ(gauge->gaugeMode(), BossGaugeHUD::GaugeMode::shield);
    EXPECT_EQ(FillOf(*gauge, "Shield"), 1.0f);
    EXPECT_FALSE(ImageOf(*gauge, "Health").IsEnabled());
    EXPECT_EQ(ImageOf(*gauge, "HealthSign").Tint().a, 0.0f);
    // Both watch the same actor, and neither takes the news from the other.
    EXPECT_EQ(Buffs(*gauge), "Shielded");
    EXPECT_EQ(Buffs(*HudOf(boss)), "Shielded");

    boss->CmdDie("Die");
    // The gauge closes by itself after the boss has died.
    Steps(60);
    EXPECT_FALSE(gauge);
}

TEST_F(UnitHudTest, ABarrierIsCountedInHitsAndGoesBeforeAShield) {
    AddRows("AbilityList", "118,0,,1,,1,,0");
    // Ability 99118 is a barrier that takes 4 hits.
    AddRows("SkillAbility", "99118,118,1,10,0,4,0,0,0");
    const Actor boss = Enemy(Gnarloak);
    const Ref<BossGaugeHUD> gauge = CreateUIView<BossGaugeHUD>();
    gauge->OpenUI(boss);
    GiveAbility(boss, Shield, 10);
    // The boss carries both now; the gauge must show the barrier first and turn to the shield when
    // the barrier is used up.
    GiveAbility(boss, 99118, 10);
    const auto barrier =
        boss->stateBase()->abilityStateBase->GetUpdateAbility<BarrierAbility>(TableEnum::AbilityID::Barrier);
    barrier->Block(1);
    Steps(30);
    EXPECT_TRUE(ImageOf(*gauge, "Barrier").IsEnabled());
    // One of 4 hits is blocked, so 3 / 4 are left.
    EXPECT_EQ(FillOf(*gauge, "Barrier"), 0.75f);
    barrier->Block(3);
    // Called by hand, since no real hit is dealt in this test.
    barrier->OnDamageRoutine();
    Steps(30);
    EXPECT_EQ(gauge->gaugeMode(), BossGaugeHUD::GaugeMode::shield);
}

TEST_F(UnitHudTest, TriggersNameTheBossByItsGroupAndItsMob) {
    const Actor boss = Enemy(Gnarloak);
    // It must be a reference: the units added below have to reach the script's own table.
    auto& group = TriggerScripts::Host("").dicCreateUnitGroupInfo[5];
    group.Add({UserNo, 999}); // has gone
    // The boss comes after an ID that belongs to no actor, so the search must go on past the first
    // entry.
    group.Add(boss->uniqueID());
    const Ref<BossGaugeHUD> gauge = Open<BossGaugeHUD>();
    Set(*gauge, "attachActorTriggerGroupID", 5);
    // Group 6 has no units, and setting it must not take the boss away from the gauge.
    Set(*gauge, "attachActorTriggerGroupID", 6);
    Steps(5);
    EXPECT_EQ(gauge->attachActor(), boss);

    const Ref<BossNameUI> banner = Open<BossNameUI>();
    Set(*banner, "attachActorTriggerMobID", 2);
    // No unit is found for 77, so the name that 2 brought stays.
    Set(*banner, "attachActorTriggerMobID", 77);
    EXPECT_EQ(TextOf(*banner, "Name"), StringMng::Get("CHAR_CAPLING"));
    WaitUntil([&] { return !banner; });
}

TEST_F(UnitHudTest, GaugesGoOnWithAnActorThatChangesItsBody) {
    const Actor foe = Enemy();
    const Ref<BossGaugeHUD> gauge = CreateUIView<BossGaugeHUD>();
    gauge->OpenUI(foe);
    foe->CreateBattleUnitGaugeHUD("BattleUnitGaugeHUD");
    Steps(10);
    // ChangeBody returns another actor; the gauges were opened for the old one and have to move
    // over to it.
    const Actor changed = foe->ChangeBody(Gnarloak, {});
    Steps(10);
    // Only the new body is charged, so the fill below proves that the gauge reads from it.
    ChargeSkill(changed, 0.5f);
    Steps();
    EXPECT_EQ(gauge->attachActor(), changed);
    const Ref<BattleUnitGaugeHUD> charge = Playing<BattleUnitGaugeHUD>();
    ASSERT_TRUE(charge);
    EXPECT_NEAR(FillOf(*charge, "Fill"), 0.5f, 0.02f);
    // Its place on the screen must follow the new body too, not only its value.
    EXPECT_TRUE(charge->GetComponent<MUFollowWorldTransform>()->AttachTransform()->IsDescendantOf(changed->Owner()));
}

TEST_F(UnitHudTest, NumbersAreDrawnInTheirStyle) {
    using enum DamageTextType;
    // Each case gives the sprites from left to right. Digits are drawn one by one, and 123456 is
    // held at 99999. Marks such as the critical burst come before the number, and the added damage
    // follows in digits of its own, so 7 with 20 ends in "Dealt7 Added2 Added0". Healing comes in
    // as -4 and is drawn with a plus. A damage of 0 has no digit, so only the poison's mark
    // remains.
    const struct {
        std::int32_t damage;
        DamageTextType type;
        std::int32_t added;
        const char* drawn;
    } cases[] = {
        {105, Alliance, 0, "Hurt1 Hurt0 Hurt5"},
        {123456, Enemy, 0, "Dealt9 Dealt9 Dealt9 Dealt9 Dealt9"},
        {7, Enemy | Critical | Burn, 20, "CriticalBurst BurnMark Dealt7 Added2 Added0"},
        {-4, Heal | HealCritical, 0, "HealBurst HealedPlus Healed4"},
        {0, Alliance | Poison, 0, "PoisonMark"},
    };
    const Ref<engine::GameObject> place = engine::GameObject::Make("Place");
    for (const auto& [damage, type, added, drawn] : cases) {
        DamageTextHUD::CreateDamageText(damage, place, type, added);
        // The number created last is at the end of the list of those in use.
        EXPECT_EQ(Drawn(*DamageTextPoolUI::Instance()->listUsed().back()), drawn);
    }
}

TEST_F(UnitHudTest, NumbersOfOneActorStackAndComeBackToTheirPool) {
    const Actor foe = Enemy();
    const DamageTextPoolUI& pool = *DamageTextPoolUI::Instance();
    DamageTextHUD::CreateDamageText(1, foe, DamageTextType::Enemy);
    const engine::GameObject& first = pool.listUsed().front()->Owner();
    const float start = first.LocalPosition().y;
    DamageTextHUD::CreateDamageText(1, foe, DamageTextType::Heal);
    Steps();
    // A number of healing does not push up one of damage.
    EXPECT_EQ(first.LocalPosition().y, start);
    for (int hit = 0; hit < 19; ++hit)
        DamageTextHUD::CreateDamageText(1, foe, DamageTextType::Enemy);
    Steps();
    // Each of the 19 further hits lifts the first number by 34, which makes 646.
    EXPECT_NEAR(first.LocalPosition().y - start, 19 * 34, 0.1f);
    Steps(30);
    // All have come back: the first hit, the healing and the 19 hits make 21.
    EXPECT_EQ(pool.listUnused().size(), 21U);

    // The pool is destroyed while the actor lives on, and the next number has to appear
    // nonetheless. The references pool and first must not be used after this line.
    engine::DestroyNow(&pool.Owner());
    DamageTextHUD::CreateDamageText(1, foe, DamageTextType::Enemy);
}

TEST_F(UnitHudTest, AnAlarmOpensAboveThoseThatRun) {
    const Actor foe = Enemy();
    // Opens an alarm and returns the height at which it starts, read from the newest one in use.
    const auto open = [&](std::int32_t aniType) {
        AbilityAlarmHUD::CreateAbilityAlarm(aniType, foe, "BATTLE_TAG", engine::Color::White(), engine::Color::Black());
        return AbilityAlarmPoolUI::Instance()
            ->listUsed()
            .back()
            ->GetComponent<MUFollowWorldTransform>()
            ->PivotOffset()
            .y;
    };
    EXPECT_EQ(open(0), 0.0f);
    Steps(20);
    // One alarm is still running, so this one starts 34 higher.
    EXPECT_EQ(open(1), 34.0f);
    Steps(20);
    // The first alarm has ended by now and only the second runs, so the height is 34 again and not
    // 68.
    EXPECT_EQ(open(0), 34.0f);
    Steps(40);
    // The count on the actor must fall back to 0, or later alarms would open too high.
    EXPECT_EQ(foe->activeAbilityAlarmCount, 0);
    EXPECT_TRUE(AbilityAlarmPoolUI::Instance()->listUsed().empty());
}

TEST_F(UnitHudTest, AGuardShowsHowAlarmedItIs) {
    using enum MAModInfiltration::AlertState;
    Rules().InitBattleRule(BattleRuleType::Infiltration, 1);
    const Actor guard = Enemy();
    Steps(5);
    MAModInfiltration& mode = *guard->GetComponent<MAModInfiltration>();
    // A warned guard gets the wary sign, but no gauge yet.
    mode.ChangeAlertState(Warning);
    Steps(5);
    const Ref<InfiltrationHUD> hud = Playing<InfiltrationHUD>();
    ASSERT_TRUE(hud);
    EXPECT_EQ(Part(*hud, "Wary").ChildCount(), 1U);
    EXPECT_FALSE(Part(*hud, "Gauge").IsActive());

    mode.ChangeAlertState(Exposure);
    // The limit is set before the value, and 5 of 10 fill half of the gauge.
    Set(*hud, "gaugeMaxValue", 10);
    Set(*hud, "gaugeCurrentValue", 5);
    Steps(10);
    EXPECT_TRUE(Part(*hud, "Gauge").IsActive());
    EXPECT_EQ(FillOf(*hud, "Gauge/Fill"), 0.5f);
    // Back on patrol, the gauge has to be gone after two steps.
    mode.ChangeAlertState(Patrol);
    Steps(2);
    EXPECT_FALSE(Part(*hud, "Gauge").IsActive());
}

TEST_F(UnitHudTest, ASkillPlaysItsCutIn) {
    const Actor cub = DeckUnit(0, DeckStatus::Active);
    Enemy();
    Steps(30);
    ChargeSkill(cub, 1.0f);
    cub->skillBase()->UseSkill(TableEnum::SkillType::Active, 0, MASkillBase::Cooltime::Ignore);
    WaitUntil([] { return IsInPlay(SkillCutsceneEffect::activedEffect()); });
    const Ref<SkillCutsceneEffect> cutIn = SkillCutsceneEffect::activedEffect();
    EXPECT_EQ(TextOf(*cutIn, "Name"), StringMng::Get("SKILL_EMBERCUB"));
    Steps(120);
    EXPECT_FALSE(IsInPlay(cutIn));
    // Skill 1 has no cut-in, so nothing is created and the reference is empty.
    EXPECT_FALSE(SkillCutsceneEffect::Create(cub, 1, SkillCutsceneEffect::AllocOnly::No));

    const std::int32_t skill = cub->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0)->skillTableID;
    std::vector<bool> came;
    // The callback has to come in both cases; without an effect it gets an empty reference and
    // notes false.
    const auto note = [&](const Ref<SkillCutsceneEffect>& effect) { came.push_back(bool(effect)); };
    for (const std::int32_t id : {skill, 1})
        WaitUntil([&, loading = SkillCutsceneEffect::CreateAsync(cub, id, SkillCutsceneEffect::AllocOnly::No, note)] {
            return !loading.IsRunning();
        });
    EXPECT_EQ(came, (std::vector{true, false}));
    // The second request, which found nothing, must not end the cut-in that the first one started.
    EXPECT_TRUE(IsInPlay(SkillCutsceneEffect::activedEffect()));
}

TEST_F(UnitHudTest, ADroppedItemShowsForAWhile) {
    const Actor foe = Enemy();
    Run(QuestDropItemUI::Show("UI/Portrait/Capling", &foe->Owner()));
    // After 60 steps the item is showing, and after 70 more it has closed by itself.
    Steps(60);
    const Ref<QuestDropItemUI> drop = Playing<QuestDropItemUI>();
    ASSERT_TRUE(drop);
    EXPECT_EQ(SpriteOf(*drop, "Item"), "Capling");
    Steps(70);
    EXPECT_FALSE(drop);
}

/// The stages' script names the boss first, and opens the gauge then.
TEST_F(UnitHudTest, ABossGaugeShowsTheBuffsThatTheBossHasAlready) {
    const Actor boss = Enemy(Gnarloak);
    // The buff is there before the gauge exists, so the gauge cannot learn of it from a later
    // change and has to read what the boss already carries.
    GiveAbility(boss, AttackUp, 60);
    const Ref<BossGaugeHUD> gauge = CreateUIView<BossGaugeHUD>();
    // The actor is attached before the view is opened, with frames in between.
    gauge->AttachActor(boss);
    Steps(5);
    gauge->Open(Tween::Yes);
    Steps(10);
    EXPECT_EQ(Buffs(*gauge), "AttackUp");
}

TEST_F(UnitHudTest, AUnitThatComesBackToTheBattleHasOneHud) {
    const Actor unit = DeckUnit(0, DeckStatus::Active);
    Steps(10);
    // The unit leaves the battle for a cutscene and returns; exactly one HUD must be left, neither
    // none nor a second.
    for (const UsingType use : {UsingType::Cutscene, UsingType::Battle}) {
        unit->ChangeUsingType(use);
        Steps(10);
    }
    EXPECT_EQ(UI::Manager::GetAllPlaying(BattleUnitHUD::Class()).size(), 1u);
}

/// The arrow comes from a pool with the HUD.
TEST_F(UnitHudTest, AnArrowPointsAtOneUnit) {
    const Actor first = DeckUnit(0, DeckStatus::Active);
    Steps(10);
    const auto arrow = first->followArrowHUD;
    // Hiding the HUD gives its arrow back to the pool, from where the next unit gets the same one.
    first->ShowBattleUnitHUD(false, Tween::No);
    Steps(10);
    const Actor next = DeckUnit(1, DeckStatus::Active);
    Steps(10);
    ASSERT_EQ(next->followArrowHUD, arrow);
    // The first unit must have let go of the arrow, or two units would hold one.
    EXPECT_FALSE(first->followArrowHUD);
}

} // namespace

} // namespace game
