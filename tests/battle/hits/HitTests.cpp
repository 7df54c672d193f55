/*
 * Checks how a blow travels from a signal to the target's state. Fire runs a shape through the
 * target search and the damage or ability calculation, Strike skips the search and applies a hit
 * of a given size, and ReceiveFromPeer hands over a hit that the other side of a match has already
 * counted. The fixture keeps lists of whom the signal has touched, and these decide whether a
 * second Fire can reach anyone again. Certain odds and fighters with 1000 HP and an attack of 100
 * make the results exact numbers. The last test turns the same signals on a breakable stage prop.
 */
#include "assets/loader/AssetLoads.h"
#include "battle/actions/signals/SignalHashContainer.h"
#include "battle/actors/QZActorFormula.h"
#include "battle/flow/MABattleLog.h"
#include "battle/hits/MAHitMaterial.h"
#include "battle/hits/QZStageProp.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "engine/base/Random.h"
#include "net/tcp/PacketHelper.h"
#include "tests/battle/abilities/AbilityRows.h"
#include "tests/battle/hits/HitsFixture.h"

using namespace game;
using engine::Ref;
using engine::Vector3;
using TableEnum::AbilityID;

namespace {

template <class Record>
std::shared_ptr<ISignalStructure> Shape(std::function<void(Record&)> fill) {
    const auto record = std::make_shared<Record>();
    fill(*record);
    return record;
}

class HitTest : public HitsFixture {
protected:
    HitTest() {
        // Certain odds and no reaction, so that a test sees luck or a reaction only where it asks
        // for them.
        m_damage->damageProb = 1.0f;
        m_damage->hitActionType = HitActionType::NoAction;
        m_ability->skillType = TableEnum::SkillType::Active;
        m_ability->valueProb = 1.0f;
        m_ability->skillAbilityIndex = {SkillAbilityIndex::SkillAbilityID1};
    }

    /// Fires a signal of either kind for the hitter, who remembers whom it has touched.
    bool Fire(const std::shared_ptr<ISignalStructure>& shape) {
        ActionSignal signal;
        signal.signalStructure = shape;
        const HitSource source{.hitter = m_hitter,
                               .hitterState = StatusOf(m_hitter),
                               .transOffset = m_hitter->Owner(),
                               .targetActor = m_foe};
        // The ability calculation runs only if the damage one has reached nobody, which is how a
        // single call serves both kinds of shape. The result tells whether either reached someone.
        return MBHitableObject::CalculateDamage(source, AbilitiesOf(m_hitter), signal, m_reached, m_damaged,
                                                m_damage.get()) ||
               MBHitableObject::CalculateAbility(source, signal, m_reached, m_touched, m_ability.get());
    }
    // Forgets whom the signal has touched, as a new swing would; a plain Fire skips them.
    bool FireAnew(const std::shared_ptr<ISignalStructure>& shape) {
        m_damaged.clear();
        m_touched.clear();
        return Fire(shape);
    }
    // The record type picks the path: the default is a damage shape, while the ability records
    // take effect in the ability calculation.
    template <class Record = HitRangeCircleSignal>
    static std::shared_ptr<ISignalStructure> Circle(float radius = 5.0f) {
        return Shape<Record>([=](Record& circle) { circle.radius = radius; });
    }

    HitResult Strike(float damage, HitActionType type = HitActionType::NoAction) {
        HitResult hit(*m_damage);
        hit.attacker = m_hitter->hitBase();
        hit.damage = damage;
        hit.skillAttackRatio = 1.0f;
        hit.hitActionType = type;
        // OnDamage applies what CalculateDamage has worked out, so the order is fixed, and the
        // returned hit shows which defences took effect.
        m_foe->CalculateDamage(hit);
        m_foe->OnDamage(hit);
        return hit;
    }
    void ReceiveFromPeer(const HitResult& hit, float resultHp) {
        // The arguments are position, direction, the HP after the hit as counted by the peer, and
        // the hit itself.
        m_foe->Owner().SendMessage("OnDamage", Vector3{1, 0, 1}, Vector3::Right(), resultHp, hit);
    }
    // Gives the actor an ability made from table rows and lets a frame pass so that it takes hold.
    // The ASSERT leaves only this helper, so a test goes on even if it fails.
    void Give(const Actor& actor, const AbilityRows& rows) {
        const AbilityPtr ability = rows.Make();
        ability->CalculateHitAbility(actor, 1.0f, &StatusOf(actor));
        ASSERT_TRUE(AbilitiesOf(actor).AddAbilityData(ability));
        Steps();
    }

    Actor m_hitter = Fighter(OwnTeam);
    Actor m_foe = Fighter(OtherTeam, {0, 0, 2});
    std::shared_ptr<DamageCommonSignal> m_damage = std::make_shared<DamageCommonSignal>();
    std::shared_ptr<AbilityCommonSignal> m_ability = std::make_shared<AbilityCommonSignal>();
    // Whom the last signal reached, and below it the memories for damage and abilities, which last
    // from one Fire to the next.
    HitableObjects m_reached;
    DamageIgnoreLists m_damaged;
    AbilityIgnoreLists m_touched;
};

template <class Record>
std::shared_ptr<ISignalStructure> Box(float angle = 0.0f) {
    return Shape<Record>([=](Record& box) { box.size = {1, 2, 8}, box.angle = angle; });
}

// The angle is measured to either side of the middle line, so 90 covers half a circle.
template <class Record = HitRangeSectorSignal>
std::shared_ptr<ISignalStructure> Sector(float angle, float centerAngle = 0.0f, float minDistance = 0.0f,
                                         Vector3 offset = {}) {
    return Shape<Record>([=](Record& sector) {
        sector.maxDistance = 5.0f;
        sector.minDistance = minDistance;
        sector.angle = angle;
        sector.centerAngle = centerAngle;
        sector.offset = offset;
    });
}

} // namespace

TEST_F(HitTest, ShapesReachWhatTheyCover) {
    const float body = m_foe->stateBase()->unitSize();
    struct Case {
        const char* what;
        std::shared_ptr<ISignalStructure> shape;
        Vector3 foe;
        bool isReached;
        float scale = 1.0f;
    };
    // Aimed shapes add the bodies of both sides to the radius, 3 + 2 * body, and ignore height;
    // circles add just the target's and grow with the hitter, so 3 becomes 6 at scale 2. A foe at
    // {2, 0, 2} stands at 45 degrees, inside 46 but outside 44, and inside 20 around 30, which
    // spans 10 to 50. At scale 2 the damage sector's offset of 2 becomes 4, which puts its centre
    // beyond the foe at 3, while the ability sector stays centred at 2 and reaches it.
    const Case cases[] = {{"aimed, between the bodies", Circle<HitTargetSignal>(3), {0, 9, 2.99f + 2 * body}, true},
                          {"aimed, too far", Circle<HitTargetSignal>(3), {0, 0, 3.01f + 2 * body}, false},
                          {"circle, by the body's edge", Circle(3), {2.99f + body, 0, 0}, true},
                          {"circle, too far", Circle(3), {3.01f + body, 0, 0}, false},
                          {"circle, grown with the hitter", Circle(3), {5.9f, 0, 0}, true, 2},
                          {"box, along it", Box<HitRangeBoxSignal>(), {0, 0, 3.9f}, true},
                          {"box, beside it", Box<HitRangeBoxSignal>(), {2.5f, 0, 2.5f}, false},
                          {"box, turned right", Box<HitRangeBoxSignal>(45), {2.5f, 0, 2.5f}, true},
                          {"box, turned away", Box<HitRangeBoxSignal>(45), {-2.5f, 0, 2.5f}, false},
                          {"damage box, above it", Box<HitRangeBoxSignal>(), {0, 3, 0}, true},
                          {"ability box, above it", Box<AbilityRangeBoxSignal>(), {0, 3, 0}, false},
                          {"ability box, within", Box<AbilityRangeBoxSignal>(), {0, 0, 3}, true},
                          {"sector, within", Sector(46), {2, 0, 2}, true},
                          {"sector, beside", Sector(44), {2, 0, 2}, false},
                          {"sector, turned right", Sector(20, 30), {2, 0, 2}, true},
                          {"sector, never turned left", Sector(20, -30), {-2, 0, 2}, false},
                          {"sector, too near", Sector(45, 0, 2.1f), {0, 0, 2}, false},
                          {"sector, straight behind", Sector(180), {0, 0, -2}, true},
                          {"sector, on its centre", Sector(90), {}, true},
                          {"narrow sector, on its centre", Sector(89), {}, false},
                          {"damage sector, offset grown", Sector(45, 0, 0, {0, 0, 2}), {0, 0, 3}, false, 2},
                          {"ability sector, offset as written",
                           Sector<AbilityRangeSectorSignal>(45, 0, 0, {0, 0, 2}),
                           {0, 0, 3},
                           true,
                           2}};
    for (const Case& test : cases) {
        // Refilled for each case, as the hits of the whole table would kill the foe.
        StatusOf(m_foe).hp = 1000;
        m_hitter->stateBase()->scaleFactor = test.scale;
        Put(m_foe, test.foe);
        EXPECT_EQ(FireAnew(test.shape), test.isReached) << test.what;
    }
}

TEST_F(HitTest, AnAimedAbilityWithoutATargetTakesTheNearestThatWasFound) {
    const Actor near = Fighter(OtherTeam, {0, 0, -1.5f});
    const Actor farther = Fighter(OtherTeam, {2, 0, 0});
    // With the foe gone, Fire passes no target either, so the search list is all that's left to
    // choose from.
    SundriesFunc::DestroyImmediate(&m_foe->Owner());
    m_hitter->aiBase()->SetTargetActor(nullptr);
    m_hitter->aiBase()->listSearchTarget = {farther, near};
    const auto aim = [](bool findAgain) {
        return Shape<AbilityTargetSignal>([=](AbilityTargetSignal& record) {
            record.radius = 9.0f;
            record.findAgain = findAgain;
        });
    };
    EXPECT_FALSE(Fire(aim(false)));
    ASSERT_TRUE(Fire(aim(true)));
    EXPECT_EQ(m_reached, HitableObjects{near->hitBase()});
}

TEST_F(HitTest, FiltersChooseTheSideAndASignalTouchesEachOnce) {
    const Actor ally = Fighter(OwnTeam, {2, 0, 0});
    using enum HitTargetFilter;
    const std::pair<HitTargetFilter, std::vector<Actor>> cases[] = {{Enemy, {m_foe}},
                                                                    {Alliance, {ally}},
                                                                    {AllianceWithMyself, {m_hitter, ally}},
                                                                    {Everything, {m_hitter, ally, m_foe}},
                                                                    {Myself, {m_hitter}}};
    for (const auto& [filter, expected] : cases) {
        m_damage->applyTargetFilter = filter;
        EXPECT_TRUE(FireAnew(Circle()));
        std::vector<Actor> reached;
        std::ranges::transform(m_reached, std::back_inserter(reached), MBHitableObject::ActorOf);
        EXPECT_TRUE(std::ranges::is_permutation(reached, expected)) << static_cast<int>(filter);
        // The same signal again finds everyone on its lists already, so nobody is reached.
        EXPECT_FALSE(Fire(Circle()));
    }
}

TEST_F(HitTest, OneRollServesAllTargetsAndDrawsInAFixedOrder) {
    const Actor other = Fighter(OtherTeam, {2, 0, 0});
    GameOption::Instance().RDM_DMG = 0.3f;
    StatusOf(m_hitter).rawCritical = 1.0f;
    StatusOf(m_hitter).rawCriticalDamage = 2.0f;
    m_damage->volumeRangeMax = m_damage->pitchRangeMax = 1.0f;

    // A second generator with the same seed repeats the draws in the order in which the blow makes
    // them: volume, pitch, then damage. One draw more or fewer before the damage would change the
    // number.
    engine::Random expected(5);
    expected.Range(0.0f, 1.0f); // the sound's volume
    expected.Range(0.0f, 1.0f); // and its pitch
    // A roll of 0.1034 gives 110.34, less 0.4 and rounded up 110, and the critical hit doubles it
    // to 220.
    const float damage = 2.0f * std::ceil((expected.Range(-0.3f, 0.3f) + 1.0f) * 100.0f - 0.4f);
    engine::Random::Shared().Seed(5);
    ASSERT_TRUE(Fire(Circle()));
    EXPECT_EQ(HP(m_foe), 1000 - damage);
    EXPECT_EQ(HP(other), 1000 - damage);
    EXPECT_EQ(m_hitter->battleLogBase()->totalGiveDamage, 2 * damage);
    EXPECT_EQ(Rules().damages.Total(), 2 * damage);
}

TEST_F(HitTest, DefenceCountsInWholePercent) {
    GameOption::Instance().DMG_DEF_BASE_FACTOR = 2;
    struct Case {
        float defence, damage, skillRatio, critical, p;
        std::int32_t lands;
    };
    // Defence 1 gives 1 / (1 + 2), cut to 33 percent, which leaves 670 of 1000; defence 198 gives
    // 99 percent. Damage is rounded up after taking off 0.4, so 5.4 lands as 5 and 5.41 as 6. The
    // remaining factors multiply, as in 100 * 2 * 1.5 * 0.5 = 150, where a critical factor below 1
    // and a share p above 1 both count as 1. What lands is at least 1, unless p is 0.
    for (const Case& test : std::initializer_list<Case>{{0, 5.4f, 1, 0, 1, 5},
                                                        {0, 5.41f, 1, 0, 1, 6},
                                                        {2, 100, 1, 0, 1, 50},
                                                        {1, 1000, 1, 0, 1, 670},
                                                        {0, 100, 2, 1.5f, 0.5f, 150},
                                                        {0, 100, 1, 0.5f, 7, 100},
                                                        {198, 100, 1, 0, 0.001f, 1},
                                                        {0, 100, 1, 0, 0, 0}}) {
        StatusOf(m_foe).defence = test.defence;
        EXPECT_EQ(m_foe->ReductionDamage(test.damage, test.skillRatio, test.critical, test.p), test.lands);
    }
}

TEST_F(HitTest, ImmunityInvincibilityAndBarrierWardOffInThatOrder) {
    Give(m_foe, {AbilityID::Barrier, {1}});
    m_foe->stateBase()->enableInvincibility = true;
    AbilitiesOf(m_foe).damageImmune.Set(0, 1.0f);
    EXPECT_TRUE(Strike(100).immuneActionApply);

    // Half an immunity no longer wards off, so the invincibility gets its turn. It comes before
    // the barrier, whose single charge must still be there for the next strike.
    AbilitiesOf(m_foe).damageImmune.Set(0, 0.5f);
    const HitResult onInvincible = Strike(100);
    EXPECT_FALSE(onInvincible.immuneActionApply || onInvincible.barrierBlockActionApply);

    m_foe->stateBase()->enableInvincibility = false;
    EXPECT_TRUE(Strike(100).barrierBlockActionApply);
    EXPECT_EQ(HP(m_foe), 1000);
    // Nothing but the half immunity is left, which lets 50 of 100 through.
    Strike(100);
    EXPECT_EQ(HP(m_foe), 950);
}

TEST_F(HitTest, AShieldTakesWhatItCanAndOnlyTheRestShocksAndFeeds) {
    Give(m_foe, {AbilityID::Shock_Damage, {0, 7}});
    AbilitiesOf(m_hitter).absorbHP.Set(0, 0.5f);
    StatusOf(m_hitter).hp = 500;
    StatusOf(m_foe).shieldPoint = 50;

    // The shield goes from 50 to 20 and takes it all, so there is neither a shock nor HP for the
    // hitter.
    EXPECT_EQ(Strike(30).shieldPoint, 20);
    EXPECT_EQ(HP(m_foe), 1000);
    EXPECT_EQ(HP(m_hitter), 500);

    const HitResult breaking = Strike(50);
    EXPECT_TRUE(breaking.shieldBreakActionApply && breaking.shockDamageActionApply);
    // Below zero is what the shield couldn't take: 20 - 50 = -30. The foe loses these 30 and 7 by
    // the shock, while the hitter gets half of the 30 and nothing for the shock.
    EXPECT_EQ(breaking.shieldPoint, -30);
    EXPECT_EQ(HP(m_foe), 963);
    EXPECT_EQ(HP(m_hitter), 515);

    Strike(100, HitActionType::Burn);
    EXPECT_EQ(HP(m_foe), 863);
    EXPECT_EQ(HP(m_hitter), 515);
}

TEST_F(HitTest, ReflectionIsCappedByDefenceAndCanKillTheHitterInMidSwing) {
    GameOption::Instance().REFLECT_DAMAGE_MAX_VALUE = 2.0f;
    StatusOf(m_foe).defence = 5; // less than a percent
    AbilitiesOf(m_foe).reflectDamage.Set(3, 0.5f);
    EXPECT_TRUE(Strike(100).reflectActionApply);
    // Half of 100 would be 50, but the cap is 2 times the defence of 5. With the fixed 3 on top
    // the hitter loses 13.
    EXPECT_EQ(HP(m_hitter), 987);

    const Actor other = Fighter(OtherTeam, {0, 0, 3});
    StatusOf(m_hitter).hp = 1;
    // The hitter dies by the reflection, yet the swing still lands on both.
    EXPECT_TRUE(Fire(Circle()));
    EXPECT_TRUE(m_hitter->IsDie());
    EXPECT_EQ(HP(m_foe), 800);
    EXPECT_EQ(HP(other), 900);
}

TEST_F(HitTest, AHoldCatchesOneHit) {
    using enum HoldingHPRecoveryType;
    // The first blow leaves 600 and the second would leave 100, below the held quarter of 250.
    // Holding stops at 250, SkipLastDamage drops the second blow and Nothing lets it through. A
    // further blow of 50 lands in full, even below 250, as the hold is used up.
    for (const auto& [type, held] : {std::pair{Holding, 250.0f}, {SkipLastDamage, 600.0f}, {Nothing, 100.0f}}) {
        StatusOf(m_foe).hp = 1000;
        m_foe->CmdHoldingHP(0.25f, type, -1);
        Strike(400);
        Strike(500);
        EXPECT_EQ(HP(m_foe), held);
        Strike(50);
        EXPECT_EQ(HP(m_foe), held - 50);
    }
}

TEST_F(HitTest, TheTargetFlashesTurnsIsPushedAndReacts) {
    const Ref<engine::Material> skin = m_foe->hitMatBase()->rendererBase->OwnMaterial();
    const engine::Color atRest = skin->GetColor("_MainColor");
    m_damage->lookHitDirection = true;
    m_damage->velocity = {0, 0, 300};
    m_damage->resistance = {0, 0, -600};
    using enum HitActionType;
    // Burn has no reaction of its own, yet the target still flashes, turns and is pushed.
    for (const auto& [type, action] :
         {std::pair{Normal, "Hit01"}, {Down, "Hit_Down"}, {Air, "Hit_Air"}, {Burn, "Stand"}}) {
        m_foe->SetAction("Stand", QZActor::SameAction::Restart);
        Put(m_foe, {0, 0, 2});
        m_damage->hitActionType = type;
        ASSERT_TRUE(FireAnew(Circle())) << action;
        EXPECT_EQ(m_foe->GetCurrentAction(), action);
        Steps(2);
        EXPECT_NE(skin->GetColor("_MainColor"), atRest);
        EXPECT_LT(m_foe->Owner().Forward().z, -0.99f);
        EXPECT_GT(m_foe->Owner().Position().z, 2.05f);
        Steps(120);
        EXPECT_EQ(skin->GetColor("_MainColor"), atRest);
    }
}

TEST_F(HitTest, ABlowDrivesNobodyFromOpenGroundIntoAWall) {
    UseGrid({"........", "########", "........", "........", "........", "........", "........", "........"});
    m_damage->lookHitDirection = true;
    m_damage->velocity = {0, 0, 3};
    m_damage->resistance = {0, 0, -6};
    using enum HitActionType;
    for (const HitActionType type : {Normal, Down, Air}) {
        const auto endOfBlow = [&](float start) {
            m_foe->SetAction("Stand", QZActor::SameAction::Restart);
            Put(m_foe, {0, 0, start});
            m_damage->hitActionType = type;
            EXPECT_TRUE(FireAnew(Circle()));
            Steps(60);
            return m_foe->Owner().Position().z;
        };
        // From 2.1 such a blow carries more than 0.4, which from 1.7 would lead past 2.01. The foe
        // moves, but stops at the wall.
        const float end = endOfBlow(1.7f);
        EXPECT_TRUE(end > 1.8f && end < 2.01f) << end << " after a blow of the kind " << static_cast<int>(type);
        EXPECT_GT(endOfBlow(2.1f), 2.5f) << "who is within it already isn't held there";
    }
}

TEST_F(HitTest, AnEffectThatHangsOnTheTargetEndsWithItsUse) {
    m_damage->hitEffectPrefab =
        SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/Effect/Hit/Hit_Gloam.prefab");
    m_damage->hitEffectParentBone = "parent";
    Strike(1);
    Steps();
    ASSERT_EQ(m_foe->listAttachedHitEffect.size(), 1u);
    const Ref<engine::GameObject> effect = m_foe->listAttachedHitEffect[0];
    EXPECT_TRUE(effect->IsActive());
    m_foe->ChangeUsingType(UsingType::Exhibit, QZActor::ActiveSelf::Keep);
    EXPECT_FALSE(effect->IsActive());
}

TEST_F(HitTest, AKilledActorIsCountedAndComesBack) {
    Give(m_foe, {AbilityID::Stun});
    Strike(5000);
    EXPECT_EQ(m_foe->GetCurrentAction(), "Die");
    EXPECT_EQ(m_foe->dieSort, 1);
    EXPECT_EQ(Rules().killedOpponents.GetKeyAndCountArrayString(), "1001-1");
    // Even a blow that ignores whether its target can be hit doesn't reach the dead.
    m_damage->ignoreTargetHitableState = true;
    EXPECT_FALSE(Fire(Circle()));
    Steps(2);
    EXPECT_FALSE(AbilitiesOf(m_foe).IsApplyAbility(AbilityID::Stun));

    ASSERT_TRUE(m_foe->IsPossibleRevive());
    m_foe->CmdRevive(0.25f, 0.0f);
    EXPECT_EQ(HP(m_foe), 250);
    EXPECT_EQ(m_foe->GetCurrentAction(), "Revive");
    EXPECT_FALSE(m_foe->IsPossibleRevive());

    // For a while nothing harms it.
    Steps(80);
    EXPECT_TRUE(Strike(100).immuneActionApply);
    // After 80 frames the protection still holds, after 100 it has ended.
    Steps(20);
    Strike(100);
    EXPECT_EQ(HP(m_foe), 150);
}

TEST_F(HitTest, ATransformedActorDiesInItsOwnBody) {
    for (const bool isHit : {true, false}) {
        m_foe = Fighter(OtherTeam, {0, 0, 2});
        const unique::id id = m_foe->uniqueID();
        m_foe->stateBase()->transActorCharListTableID = {Mosshorn, 0};
        Give(m_foe, {AbilityID::TransActor1});
        // The change puts another actor in place under the same unique ID, so the handle has to be
        // looked up anew.
        m_foe = QZActor::Search(id);
        ASSERT_EQ(m_foe->charListTableID(), Mosshorn);

        if (isHit) {
            Strike(50000);
        } else { // as when its player has left the match
            StatusOf(m_foe).hp = 0;
            m_foe->OnDie({.unconditional = true});
        }
        const Actor body = QZActor::Search(id);
        EXPECT_EQ(body->charListTableID(), Embercub);
        EXPECT_EQ(body->GetCurrentAction(), "Die");
        // Deaths are numbered across the battle, so the second round gives 2, and both count for
        // the own body's 1001.
        EXPECT_EQ(body->dieSort, isHit ? 1 : 2);
    }
    EXPECT_EQ(Rules().killedOpponents.GetKeyAndCountArrayString(), "1001-2");
}

/// By the condition skills that their texts tell of.
TEST_F(HitTest, MosshornStunsAndAcornetWeakensArmour) {
    constexpr std::int32_t Acornet = 1007;
    for (const auto& [character, id] : {std::pair(+Mosshorn, AbilityID::Stun), {Acornet, AbilityID::Armor_Down}}) {
        const Actor hero = Even(MakeActor(character, OwnTeam));
        const Actor foe = Fighter(OtherTeam, {0, 0, 1});
        const auto& knacks = hero->skillBase()->conditionSkillBase()->myConditionAbilityList();
        ASSERT_EQ(knacks.size(), 1u);
        knacks[0]->rate = 1; // no luck is needed
        hero->aiBase()->SetTargetActor(foe);
        bool hasLanded = false;
        for (int frame = 0; frame < 120; ++frame) {
            if (frame % 40 == 0) {
                // An attack every 40 frames, with the cooldown cleared so that it doesn't hold the
                // next one back.
                hero->skillBase()->ResetCooltime(TableEnum::SkillType::Normal, 0, 1);
                hero->CmdUseSkill(TableEnum::SkillType::Normal, 0, QZActor::LookTarget::Yes);
            }
            Steps();
            // Gathers over the frames, as the ability may run out before the loop does.
            hasLanded |= AbilitiesOf(foe).IsApplyAbility(id);
        }
        EXPECT_TRUE(hasLanded) << engine::EnumText(id);
        SundriesFunc::DestroyImmediate(engine::Ref<engine::Component>(hero));
        SundriesFunc::DestroyImmediate(engine::Ref<engine::Component>(foe));
    }
}

TEST_F(HitTest, SeveralCirclesWidenATargetToTheirSpan) {
    Put(m_foe, {0, 0, 6.5f});
    EXPECT_FALSE(Fire(Circle(1.0f)));
    auto& circles = m_foe->hitBase()->listHitInfo;
    circles = {{.radius = 2, .offset = {4, 0, 0}}, {.radius = 2}};
    for (MBHitableObject::HitInfo& circle : circles)
        circle.AttachBone(m_foe->Owner());
    Steps(2);
    // The outer circle reaches 4 + 2 = 6 from the middle. The foe counts with this radius along z
    // too, so the blow of radius 1 reaches 7 and finds it at 6.5, though the circles lie along the
    // x axis.
    EXPECT_FLOAT_EQ(m_foe->quadBase()->GetRadius(), 6.0f);
    EXPECT_TRUE(Fire(Circle(1.0f)));
}

TEST_F(HitTest, AbilitiesLandByTheStateOfTheirTargetAndAnAuraTriesAgain) {
    m_foe->abilityHitable = AbilityHitableState::Debuff; // the skill's ability is a buff
    // The foe counts as touched although its state keeps the buff out and its attack stays at 100.
    // The next plain signal therefore skips it, even though buffs would now land.
    EXPECT_TRUE(Fire(Circle<AbilityTargetSignal>()));
    m_foe->abilityHitable = AbilityHitableState::Buff;
    EXPECT_FALSE(Fire(Circle<AbilityTargetSignal>()));
    EXPECT_EQ(StatusOf(m_foe).attack, 100);

    m_foe->abilityHitable = AbilityHitableState::None;
    // An aura remembers a target only once its ability has landed, so the second try works and the
    // third finds nobody new.
    EXPECT_TRUE(FireAnew(Circle<AuraAbilityRangeCircleSignal>()));
    m_foe->abilityHitable = AbilityHitableState::Buff;
    EXPECT_TRUE(Fire(Circle<AuraAbilityRangeCircleSignal>()));
    EXPECT_GT(StatusOf(m_foe).attack, 100);
    EXPECT_FALSE(Fire(Circle<AuraAbilityRangeCircleSignal>()));

    // Only the plain kinds fall back on the skill that is in use.
    m_ability->skillType = TableEnum::SkillType::None;
    EXPECT_TRUE(FireAnew(Circle<AbilityRangeCircleSignal>()));
    EXPECT_FALSE(FireAnew(Circle<CastAuraAbilitySignal>()));
}

TEST_F(HitTest, RecordsTravelInTheirFixedForm) {
    m_hitter->SetShortUniqueID(0x0102);
    m_damage->stiffDelta = 0.25f;
    // The receiver looks the signal up in this container, so it must be registered before the
    // record is read.
    ASSERT_TRUE(SignalHashContainer<DamageCommonSignal>::AddSignal("File", "Atk", 0, m_damage));
    HitResult hit(*m_damage);
    hit.attacker = m_hitter->hitBase();
    hit.damage = 2.0f;
    hit.skillAttackRatio = 1.257f;
    hit.attackPos = {3, 0, 4};
    hit.attackDir = {0, 0, -1};
    hit.skillType = TableEnum::SkillType::None;
    hit.skillIndex = 300;
    hit.hitRandomSeed = 0x0304;
    hit.reflectActionApply = hit.isPoison = true;
    hit.addDamage = 9;
    hit.shieldPoint = -99.9f;
    hit.criticalDamage = 1.5f;

    const std::string bytes = PacketHelper::ToBytes({}, std::array{PacketValue(hit)});
    using namespace std::string_literals;
    // The zeros inside need a literal that knows its length; a plain one would end at its first
    // zero. The four bytes between this part and the tail aren't compared.
    EXPECT_EQ(bytes.substr(0, 43), "\0\0\x80\x3f\0\0\0\x40\x7d\0\0\xcc\x4c\0\0\x65\x66\xf4\x01\0\0\0\0\x01\x80"
                                   "\0\xe7\x2c\x04\x03\0\0\x01\0\0\0\x01\x09\0\x9d\xff\x01\0"s);
    EXPECT_EQ(bytes.substr(47), "\x02\x01");

    PacketArguments values;
    ASSERT_TRUE(PacketHelper::ToPacket(std::array{engine::TypeOf<HitResult>()}, bytes, 0, {}, values));
    const auto& arrived = *static_cast<const HitResult*>(values.Addresses()[0]);
    EXPECT_EQ(arrived.attackerActor(), m_hitter);
    EXPECT_EQ(arrived.stiffDelta, 0.25f) << "from the receiver's own signal";

    AbilityHitResult ability(*m_ability);
    ability.signalHashCode = 7;
    EXPECT_EQ(PacketHelper::ToBytes({}, std::array{PacketValue(ability)}), "\x64\0\x07\0\0\0\0\0"s);
}

TEST_F(HitTest, ThePeersHitEndsOnThePeersNumbers) {
    HitResult hit(*m_damage);
    hit.damage = 80;
    hit.shieldPoint = -30;
    hit.shieldBreakActionApply = true;
    // The peer's 700 is taken as it is, not counted anew from the damage of 80.
    ReceiveFromPeer(hit, 700);
    EXPECT_EQ(HP(m_foe), 700);
    EXPECT_EQ(m_foe->Owner().Position(), (Vector3{1, 0, 1}));
    // A value that is no number leaves the HP alone, and one above the maximum is cut to it.
    ReceiveFromPeer(hit, std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(HP(m_foe), 700);
    ReceiveFromPeer(hit, 1e9f);
    EXPECT_EQ(HP(m_foe), 1000);
}

/// The peer doesn't ask for this side's copy, and goes on from what it has counted.
TEST_F(HitTest, AUnitThatHasBecomeUntouchableIsSparedTheFallButNotTheLoss) {
    Give(m_foe, {AbilityID::Shield, {0.2f}});
    StatusOf(m_foe).hp = 500;
    StatusOf(m_foe).shieldPoint = StatusOf(m_foe).maxShieldPoint = 200;
    m_foe->hitable = false;
    m_damage->hitActionType = HitActionType::Down;
    struct Case {
        const char* what;
        float damage, shieldAfter, resultHp, expectedShield;
        bool isAbility;
    };
    // Each case goes on from the one before. The poison of 80 takes the shield from 200 to 120,
    // the blow of 150 breaks it with 30 to spare, so 800 becomes 770, and the last 70 go from the
    // HP alone.
    for (const Case& test : std::initializer_list<Case>{{"a heal, which meets no shield", -300, 0, 800, 200, true},
                                                        {"poison", 80, 120, 800, 120, true},
                                                        {"a blow that breaks the shield", 150, -30, 770, 0, false},
                                                        {"a blow that is warded off", 0, 0, 770, 0, false},
                                                        {"a blow", 70, 0, 700, 0, false}}) {
        HitResult hit;
        if (!test.isAbility) hit.SetSignal(m_damage.get(), ClearFirst::Yes);
        hit.damage = test.damage;
        hit.shieldPoint = test.shieldAfter;
        hit.shieldBreakActionApply = test.shieldAfter < 0;
        hit.isFixedDamage = test.isAbility;
        ReceiveFromPeer(hit, test.resultHp);
        EXPECT_EQ(HP(m_foe), test.resultHp) << test.what;
        EXPECT_EQ(StatusOf(m_foe).shieldPoint, test.expectedShield) << test.what;
        EXPECT_EQ(m_foe->GetCurrentAction(), "Stand") << test.what;
    }
    Steps();
    EXPECT_FALSE(AbilitiesOf(m_foe).IsApplyAbility(AbilityID::Shield));

    m_damage->ignoreTargetHitableState = true;
    ASSERT_TRUE(SignalHashContainer<DamageCommonSignal>::AddSignal("File", "Pounce", 0, m_damage));
    ReceiveFromPeer(HitResult(*m_damage), 690);
    EXPECT_EQ(m_foe->GetCurrentAction(), "Hit_Down") << "that blow strikes whoever is there";
}

TEST_F(HitTest, WhatWasOnItsWayWhenAUnitFellNeitherKillsItAgainNorHealsIt) {
    m_foe->hitable = false;
    HitResult hit;
    hit.isFixedDamage = true;
    // The first hit kills. The second must not count another death, and the heal with 50 as its
    // result must not bring HP back to the dead.
    for (const auto& [damage, resultHp] : {std::pair(80.0f, 0.0f), {80.0f, 0.0f}, {-50.0f, 50.0f}}) {
        hit.damage = damage;
        ReceiveFromPeer(hit, resultHp);
        EXPECT_EQ(m_foe->GetCurrentAction(), "Die");
        EXPECT_EQ(HP(m_foe), 0);
    }
    EXPECT_EQ(Rules().killedOpponents.GetKeyAndCountArrayString(), "1001-1");
}

TEST_F(HitTest, ABarrierIsSpentOnBothSidesOfAMatch) {
    Give(m_foe, {AbilityID::Barrier, {2}});
    HitResult hit(*m_damage);
    // The flag alone spends a charge: the first of two messages leaves one, the second ends the
    // ability.
    hit.barrierBlockActionApply = true;
    for (const bool isLeft : {true, false}) {
        ReceiveFromPeer(hit, 1000);
        Steps();
        EXPECT_EQ(AbilitiesOf(m_foe).IsApplyAbility(AbilityID::Barrier), isLeft);
    }
}

TEST_F(HitTest, StatsComeFromRawValuesThenItemsThenAbilities) {
    MAState& state = *m_foe->stateBase();
    state.equipStatus.emplace().maxHp = 0.1f;
    AbilitiesOf(m_foe).maxHp.Add(100, 0.5f);
    AbilitiesOf(m_foe).shield.Add(0, 0.5f);
    state.status.rawShieldPoint = 1.0f;
    state.RefreshState(false, 1.0f);
    // 1000 raw HP plus a tenth from the item makes 1100; the ability adds 100 and then half,
    // giving (1100 + 100) * 1.5 = 1800. The current HP doesn't rise with it.
    EXPECT_EQ(state.status.maxHp, 1800);
    EXPECT_EQ(state.status.maxShieldPoint, 500) << "sized by the raw HP";
    EXPECT_EQ(state.status.hp, 1000);

    state.HpProcess(nullptr, 200);
    state.HpProcess(nullptr, -50);
    state.notCallHpProcess = true;
    state.HpProcess(nullptr, -50);
    EXPECT_EQ(state.status.hp, 1150);

    // Here 10000 stands for a factor of 1: HP doubles, attack triples to 300 and cooldowns halve.
    // The 0.75 is the floor, so the halved attack of 150 is raised to 0.75 * 300 = 225.
    AddRows("StageBalance", "9001,1,1001,1,0,1,20000,30000,10000,5000,0,1,0,0.75,1,true", "stageID");
    const auto skill = m_hitter->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0);
    const float coolTime = skill->coolTime.maxValue();
    m_hitter->stateBase()->RefreshCorrection(MAState::StateCorrectionType::StageMonster, 9001);
    EXPECT_EQ(HP(m_hitter), 2000);
    EXPECT_EQ(skill->coolTime.maxValue(), coolTime / 2);
    Give(m_hitter, {AbilityID::Atk_Down, {0.5f}});
    EXPECT_EQ(StatusOf(m_hitter).attack, 225) << "the stage's floor holds";
}

TEST_F(HitTest, ExperienceThatEqualsALevelsEndPassesIt) {
    const auto rank = static_cast<std::int32_t>(QZActorFormula::GetCharacterTableItem(Embercub)->rank);
    const std::int32_t end = QZActorFormula::GetAccumulatedEXP(Embercub, rank, 2);
    // One point is already there, so a gain of end - 2 stops one short of the limit, and end - 1
    // meets it exactly, which is enough for level 3.
    EXPECT_EQ(QZActorFormula::GetTargetLevel(Embercub, rank, 1, 1, end - 2), 2);
    EXPECT_EQ(QZActorFormula::GetTargetLevel(Embercub, rank, 1, 1, end - 1), 3);
    // An unknown character has no table to climb by, and keeps its level of 4.
    EXPECT_EQ(QZActorFormula::GetTargetLevel(0, rank, 4, 0, end), 4);
}

namespace {

class PropTest : public HitTest {};

} // namespace

TEST_F(PropTest, BreaksAtItsLastHitAndFadesOnItsOwnLayer) {
    const std::string hitable = SignalXml("State", 0, 20, "", "<Value hitable='True' Type='Bool'/>");
    const std::string turn = SignalXml("LockLook", 0, 5, "", "<Value enable='True' Type='Bool'/>");
    Serve(
        {{"Crate.xml", ActionsXml({{"Idle", 20, hitable, "Idle"},
                                   {"Hit", 20, hitable + turn, "Idle"},
                                   {"Die", 20, SignalXml("Object_TransparentEffect", 0, 10, "CheckOutRange='True'")}})},
         {"Barrel.prefab", "object Barrel { QZStageProp {} }"}});
    // Out of reach, so that a true result can only come from the prop.
    Put(m_foe, {0, 0, 12});
    const auto place = engine::GameObject::Make("Crate");
    // Switched off until its fields are set, so that the component finds its paths when it starts
    // up.
    place->SetActive(false);
    place->SetPosition({3, 0, 0});
    const Ref<QZStagePropParts> parts = place->AddComponent<QZStagePropParts>();
    parts->actionPath = "Assets/Resources/Crate.xml";
    parts->initObjectPath = "Assets/Resources/Stage/Furniture/FixtureSignpost.prefab";
    parts->dieCount = 2;
    place->SetActive(true);
    Steps(3);

    EXPECT_FALSE(Fire(Circle<AbilityRangeCircleSignal>()));
    // The crate stands 3 away and counts with a body of about 1: a radius of 1.9 falls short and
    // 2.1 is enough.
    EXPECT_FALSE(Fire(Circle(1.9f)));
    ASSERT_TRUE(Fire(Circle(2.1f)));
    Steps(2);
    EXPECT_EQ(parts->Prop->actionBase->GetCurrentAction(), "Hit");
    EXPECT_LT(parts->Parts->Forward().x, -0.99f);

    // Others may use the layer too, so only the change in the count matters.
    const int users = QZStage::GetUsingLayerObjectCount("Terrain_Transparent");
    ASSERT_TRUE(FireAnew(Circle()));
    // The lists are empty, yet the second hit has broken the crate and it can't be struck again.
    EXPECT_FALSE(FireAnew(Circle()));
    Steps(5);
    EXPECT_EQ(QZStage::GetUsingLayerObjectCount("Terrain_Transparent"), users + 1);
    Steps(10);
    EXPECT_EQ(QZStage::GetUsingLayerObjectCount("Terrain_Transparent"), users);

    parts->GenerateParts("Assets/Resources/Barrel.prefab");
    EXPECT_EQ(parts->Parts->Parent(), place);
    EXPECT_EQ(&parts->Prop->Owner(), parts->Parts.Get());
}
