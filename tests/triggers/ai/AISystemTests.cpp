/*
 * Checks how AI scripts are loaded, cached and handed out, and how a loaded script behaves on its
 * unit. The container tests ask for scripts by file or name and look at what the cache still knows
 * afterwards. The system tests give a unit a script, send events or let frames pass, and compare
 * the words it said with the expected ones. The order of those words matters, since it shows which
 * script or trigger was served first.
 */
#include "battle/actors/control/MAMods.h"
#include "battle/hits/HitResults.h"
#include "battle/skills/MASkillBase.h"
#include "tests/triggers/ai/MindFixture.h"

namespace game {
namespace {

class AIContainerTest : public MindFixture {
protected:
    using PoolType = DontDestroyManager::PoolType;
    static constexpr const char* Melee = "Assets/Resources/Trigger/AI/MeleeAI.xml";
    static constexpr const char* Boss = "Assets/Resources/Trigger/AI/BossAI.xml";

    QZAITriggerContainer& m_container = QZAITriggerContainer::Instance();
};

// The script counts in its variable n, which exposes shared state: a request that got a used copy
// would start above 0.
TEST_F(AIContainerTest, EachRequestGetsAScriptOfItsOwnThatOutlivesTheCache) {
    const auto file =
        ScriptFile("Counter", On(1, Do("ModifyCustomValueInteger Value='$n=0' ModifyValue='#1' Operator='=1'")));
    m_container.AllocCloneAI(file);
    // Preparing copies doesn't load a script, so a name that is not in the cache yet stays
    // unknown.
    EXPECT_FALSE(m_container.ExistAI("Counter"));

    const auto first = m_container.LoadAI(file, 2);
    first->OnEvent(EventType::OnRecvEvent, {1});
    // The folder differs from that of the file, and the script is found by its bare name.
    m_container.AllocCloneAI("Some/Folder/Counter.xml");
    for (int request = 0; request < 3; ++request) {
        const auto next = m_container.LoadAI(ScriptFile("Counter", "")); // it isn't read again
        EXPECT_EQ(Variable("n", *next).Int(), 0);
        next->OnEvent(EventType::OnRecvEvent, {1});
        // Giving a copy back empties it. The next round must still get a full script with n at 0,
        // so neither the event nor the return may touch what the cache holds.
        m_container.FreeAI(next);
        EXPECT_TRUE(next->listTriggers.empty());
    }

    m_container.Free("Counter");
    EXPECT_FALSE(m_container.ExistAI("Counter"));
    // The first copy was at 1 before the cache let go of the script. It still works on its own and
    // counts to 2.
    first->OnEvent(EventType::OnRecvEvent, {1});
    EXPECT_EQ(Variable("n", *first).Int(), 2);
}

// Callers get a system without triggers instead of null, from the direct and the asynchronous load
// alike. The name stays free, so a good file of the same name is read later and gives its one
// trigger.
TEST_F(AIContainerTest, ADamagedScriptGivesAnEmptySystemAndIsNotRemembered) {
    const engine::ErrorWatch errors;
    const auto damaged = engine::TextAsset::Make("Guard", "<TriggerSystem");
    EXPECT_TRUE(m_container.LoadAI(damaged)->listTriggers.empty());
    QZAITriggerContainer::System handedOut;
    const auto take = [&](const auto& system) { handedOut = system; };
    Run(m_container.LoadAIAsync(damaged, take));
    ASSERT_TRUE(handedOut);
    EXPECT_TRUE(handedOut->listTriggers.empty());
    EXPECT_FALSE(m_container.ExistAI("Guard"));

    Run(m_container.LoadAIAsync(ScriptFile("Guard", On(1, Say("mended"))), take));
    EXPECT_EQ(handedOut->listTriggers.size(), 1u);
}

// Two loads are started one after the other and the first is stopped halfway. The second has to
// finish, and the stopped one must not appear in the cache.
TEST_F(AIContainerTest, ALoadThatIsStoppedDoesNotHoldUpTheNext) {
    auto stopped =
        engine::AsyncStepExecutor::Start(m_container.LoadAIAsync(Boss, PoolType::None, ResMng::Keep::No, nullptr));
    bool isLoaded = false;
    engine::AsyncStepExecutor::Start(m_container.LoadAIAsync(
        Melee, PoolType::None, ResMng::Keep::No, [&](const auto& system) { isLoaded = system->isLoaded(); }));
    // If the first load had already ended, stopping it would prove nothing, so the test gives up
    // here.
    ASSERT_TRUE(stopped.IsRunning());
    stopped.Stop();
    WaitUntil([&] { return isLoaded; });
    EXPECT_FALSE(m_container.ExistAI(Boss));
}

// Both scripts go to the same pool and differ only in Keep. ResetPool drops the one without it,
// and the other goes when its pool is freed.
TEST_F(AIContainerTest, AKeptScriptStaysUntilItsFileIsGivenUp) {
    m_container.LoadAI(Melee, PoolType::AITrigger, ResMng::Keep::Yes);
    m_container.LoadAI(Boss, PoolType::AITrigger, ResMng::Keep::No);
    m_container.ResetPool();
    EXPECT_TRUE(m_container.ExistAI(Melee));
    EXPECT_FALSE(m_container.ExistAI(Boss));
    DontDestroyManager::Instance().Free(PoolType::AITrigger);
    EXPECT_FALSE(m_container.ExistAI(Melee));
}

class AISystemTest : public MindFixture {
protected:
    const std::string m_tick = Trigger(Event("AIOnGameTime Time='=0'") + Say("tick"));
    Actor m_unit = Ally();
    Actor m_foe = Enemy();
};

TEST_F(AISystemTest, ATickLooksForATargetFirst) {
    QZAITriggerSystem& script =
        Script(m_unit, m_tick + Trigger(Event("AIOnGameTimeByCustomValue Time='#2'") + Say("slow")) +
                           Trigger(Event("AIOnEmptyTarget") + Say("empty")));
    // Update tells whether a tick took place. The notes are read only then, so "none" stands for
    // no tick and not for a silent one.
    const auto tickAfter = [&](int frames) {
        Steps(frames);
        return script.Update() ? Notes() : "none";
    };
    // Without a target the last trigger speaks twice, before the tick's own word and after it. The
    // first answer comes from the look for a target that opens the tick.
    EXPECT_EQ(tickAfter(31), "empty tick empty");
    m_unit->aiBase()->SetTargetActor(m_foe);
    EXPECT_EQ(tickAfter(29), "none");
    // The 29 frames before and these two make one more interval. The slow trigger needs 2 seconds,
    // so it joins at the second tick, and nothing is empty now that a target is set.
    EXPECT_EQ(tickAfter(2), "tick slow");

    // Seven frames fall short of 0.25 seconds and the eighth reaches it.
    script.ResetInterval(0.25f);
    EXPECT_EQ(tickAfter(7), "none");
    EXPECT_EQ(tickAfter(1), "tick");
}

TEST_F(AISystemTest, APausedScriptLosesEventsAndADeadUnitHearsOnlyOfDeaths) {
    QZAITriggerSystem& script =
        Script(m_unit, m_tick + On(1, Say("heard")) + On(2, Do("AIOnOffBaseAI OnOff='=False'") + Say("paused")) +
                           Trigger(Event("AIOnUnitDead ObjectType='=0'") + Say("died")));
    // The trigger that pauses the script still finishes, so "paused" is heard. Event 1 comes
    // during the pause and is lost, not kept for later.
    script.OnEvent(EventType::OnRecvEvent, {2});
    script.OnEvent(EventType::OnRecvEvent, {1});
    Steps(40);
    EXPECT_FALSE(script.Update());
    script.isActive = true;
    // More than an interval went by during the pause, so the first update after it ticks at once.
    EXPECT_TRUE(script.Update());
    EXPECT_EQ(Notes(), "paused tick");

    m_unit->CmdDie("");
    script.OnEvent(EventType::OnRecvEvent, {1});
    EXPECT_EQ(Notes(), "died");
}

// The script is empty, so it is the system itself that lets go of the target. Battle and Exhibit
// clear it, Lobby keeps it. For a death the unit's ID in the event is enough, as the foe is in
// fact still alive.
TEST_F(AISystemTest, TheTargetIsDroppedByADeathAndOnEnteringABattle) {
    QZAITriggerSystem& script = Script(m_unit, "");
    const auto keepsTarget = [&](EventType event, const TriggerArguments& arguments) {
        m_unit->aiBase()->SetTargetActor(m_foe);
        script.OnEvent(event, arguments);
        return TargetOf(m_unit) == m_foe;
    };
    EXPECT_TRUE(keepsTarget(EventType::AIOnChangeUsingType, {UsingType::Lobby}));
    EXPECT_FALSE(keepsTarget(EventType::AIOnChangeUsingType, {UsingType::Battle}));
    EXPECT_FALSE(keepsTarget(EventType::AIOnChangeUsingType, {UsingType::Exhibit}));
    EXPECT_FALSE(keepsTarget(EventType::AIOnUnitDead, {m_foe->uniqueID()}));
}

// The touched unit is known to conditions only while the event is handled. The search puts the foe
// on the list twice, and the random choice among equal entries still gives the foe.
TEST_F(AISystemTest, ATouchedUnitIsACandidateTwiceAndIsForgottenAfterTheEvent) {
    QZAITriggerSystem& script =
        Script(m_unit,
               Trigger(Event("AIOnUnitTouch") + If("AISearchTargetConditionTouch; AICheckTouchUnitIsMe IsMe='=False'") +
                       Do("AIDetectTargetByRandom")) +
                   Trigger(Event("AIOnUnitTouchMe") + If("AICheckTouchUnitIsMe IsMe='=True'") + Say("me")));
    script.OnEvent(EventType::AIOnUnitTouch, {m_foe});
    EXPECT_EQ(m_unit->aiBase()->listSearchTarget, (QZActor::Actors{m_foe, m_foe}));
    EXPECT_EQ(TargetOf(m_unit), m_foe);
    EXPECT_FALSE(script.lastTouchUnit);
    script.OnEvent(EventType::AIOnUnitTouchMe, {m_unit});
    EXPECT_EQ(Notes(), "me");
}

// The wish to end is noted and carried out later, so the actions behind it still run and "last" is
// said.
TEST_F(AISystemTest, AUnitMayEndItselfAfterTheRestOfItsTrigger) {
    Steps();
    Think(m_unit, Do("AIDestroyImmediate; SendEvent EventID='#2'") + Say("last"));
    Steps();
    EXPECT_EQ(Notes(), "last");
    EXPECT_FALSE(IsInPlay(m_unit));

    // The AI of the next unit is on and gets more than a second of frames, time enough for a
    // leftover wish to take effect.
    const Actor next = Ally(Embercub, {}, Mind::On);
    Steps(40);
    EXPECT_TRUE(IsInPlay(next)) << "the body comes from the pool, but not the wish to end";
}

TEST_F(AISystemTest, AModeScriptPausesTheBaseScriptAndItself) {
    Rules().InitBattleRule(BattleRuleType::Defence, 1);
    const Actor raider = Enemy(Fernling, {4, 0, 4}, Mind::On);
    Script(raider, On(9, Say("base")));
    // Loading the script here puts it into the cache, where the unit's mode part then finds it
    // under its name without a file on disk.
    QZAITriggerContainer::Instance().LoadAI(
        ScriptFile("Mode", On(9, Say("mode")) + On(1, Do("AIOnOffBaseAI OnOff='=False'")) +
                               On(2, Do("AIOnOffBaseAI OnOff='=True'; AIOnOffModeAI OnOff='=False'") + Say("last"))));
    raider->modBase()->LoadAI("Mode.xml", DontDestroyManager::PoolType::None, ResMng::Keep::No);
    Steps(2);
    // Each round sends one event and then 9, to which both scripts answer if they listen. Event 0
    // means nothing and shows the start. After event 2 the mode script is off, so the second event
    // 1 goes unheard and can't pause the base script again.
    for (const auto& [eventID, heard] : {std::pair(0, "base mode"), {1, "mode"}, {2, "last base"}, {1, "base"}}) {
        raider->OnAIEvent(EventType::OnRecvEvent, {eventID});
        raider->OnAIEvent(EventType::OnRecvEvent, {9});
        EXPECT_EQ(Notes(), heard) << eventID;
    }
}

// The argument that must not match is sent first, so a trigger that answers to anything is caught.
// Most of the wrong arguments differ in a single part, such as the index or the kind of skill.
TEST_F(AISystemTest, EventsMatchByTheirParameters) {
    struct Case {
        const char* event;
        EventType type;
        TriggerArguments matching, other;
    };
    const TriggerArguments secondActive{SkillType::Active, 1}, firstActive{SkillType::Active, 0};
    const TriggerArguments secondNormal{SkillType::Normal, 1};
    // The ability event carries the ability's ID, while the script names the number 104. MightID
    // matches and a plain 104 does not, so the two are not compared directly.
    const Case cases[] = {
        {"AIOnChargeSkillCooltime SkillType='=1' Index='#1'", EventType::AIOnChargeSkillCooltime, secondActive,
         firstActive},
        {"AIOnUseSkill SkillType='=1' Index='#1'", EventType::AIOnUseSkill, secondActive, secondNormal},
        {"AIOnFinishSkill SkillType='=1' Index='#1'", EventType::AIOnFinishSkill, secondActive, firstActive},
        {"AIOnHitUnitBySkillType SkillType='=1' Index='#1'", EventType::AIOnHitUnitBySkillType, secondActive,
         secondNormal},
        {"AIOnChangeAction ActionName='#Atk'", EventType::AIOnChangeAction, {"Atk"}, {"Run"}},
        {"AIOnAddMixedAction MixedActionName='#Buff'", EventType::AIOnAddMixedAction, {"Buff"}, {"Debuff"}},
        {"AIOnChangeUsingType UsingType='=3'", EventType::AIOnChangeUsingType, {UsingType::Lobby}, {UsingType::UI}},
        {"AIOnHitUnit HitType='=2'", EventType::AIOnHitUnit, {HitActionType::Down}, {HitActionType::Normal}},
        {"AIOnAddAbility AbilityID='=104'", EventType::AIOnAddAbility, {MightID}, {104}},
        {"AIOnUnitDead ObjectType='=0'", EventType::AIOnUnitDead, {m_unit->uniqueID()}, {m_foe->uniqueID()}},
    };
    for (const Case& one : cases) {
        QZAITriggerSystem& script = Script(m_unit, Trigger(Event(one.event) + Say("heard")));
        script.OnEvent(one.type, one.other);
        EXPECT_EQ(Notes(), "") << one.event;
        script.OnEvent(one.type, one.matching);
        EXPECT_EQ(Notes(), "heard") << one.event;
    }
    // With HitType 8192 the trigger answers even to a hit of type None, which the other values
    // would leave out.
    Script(m_unit, Trigger(Event("AIOnHitUnit HitType='=8192'") + Say("any")))
        .OnEvent(EventType::AIOnHitUnit, {HitActionType::None});
    EXPECT_EQ(Notes(), "any");
}

// The unit's script speaks in small letters and the stage's in capitals, so the notes show who
// heard what and in which order. The stage listens for group 5, which the unit has to join before
// anything happens to it.
TEST_F(AISystemTest, WhatAUnitGoesThroughReachesItsScriptAndTheStages) {
    const auto hear = [](const std::string& event, const std::string& word) {
        return Trigger(Event(event) + Say(word));
    };
    const std::string activeSkill = " SkillType='=1' Index='#0'";
    Host(hear("OnUseSkillByGroupID GroupID='#5'" + activeSkill, "SKILL") + hear("OnHitUnit GroupID='#5'", "HIT") +
         hear("OnAddAbility GroupID='#5' AbilityType='=104'", "ABILITY") +
         hear("OnAddAbilityByBuffType GroupID='#5' BuffType='=1'", "BUFF") + hear("OnUnitDead GroupID='#5'", "DEATH"));
    const Actor unit = Ally(Embercub, {4, 0, 0}, Mind::On);
    unit->triggerUnitGroupID = 5;
    Script(unit, hear("AIOnUseSkill" + activeSkill, "skill") + hear("AIOnFinishSkill" + activeSkill, "finish") +
                     hear("AIOnHitUnit HitType='=1'", "hit") +
                     hear("AIOnHitUnitBySkillType SkillType='=2' Index='#1'", "tag") +
                     hear("AIOnAddAbility AbilityID='=104'", "ability") +
                     hear("AIOnUnitDead ObjectType='=0'", "death"));
    Steps(2);

    // The skill has to be charged, or the command would be refused and the test would stop at the
    // check below.
    unit->skillBase()->ResetCooltime(SkillType::Active, 0, 1.0f);
    ASSERT_TRUE(unit->CmdUseSkill(SkillType::Active, 0, QZActor::LookTarget::No));
    EXPECT_EQ(Notes(), "skill SKILL");
    Steps(2);
    // Changing to Stand ends the skill. Only the unit's script has a trigger for that.
    unit->CmdAction("Stand");
    Steps(2);
    EXPECT_EQ(Notes(), "finish");

    AbilityHitResult gift;
    gift.attacker = m_unit->hitBase();
    unit->OnAbility(QZAbility::CreateAbility(Might, 100.0f, SkillType::Normal), &gift);
    EXPECT_EQ(Notes(), "ability ABILITY BUFF");

    HitResult blow;
    blow.attacker = m_foe->hitBase();
    blow.damage = 1.0f;
    blow.hitActionType = HitActionType::Normal;
    blow.skillType = SkillType::Tag;
    blow.skillIndex = 1;
    unit->OnDamage(blow);
    // For a hit the stage is told before the unit, the other way round from skills, abilities and
    // deaths. The tag trigger needs both the skill type and the index 1 set above.
    EXPECT_EQ(Notes(), "HIT hit tag");

    unit->CmdDie("");
    EXPECT_EQ(Notes(), "death DEATH");
}

// A stage has no unit of its own. Conditions about one fail there, even the one that asks for
// absence with Exist false, and delays that would wait for a unit's action end at once, so "done"
// follows without a frame in between.
TEST_F(AISystemTest, ComponentsOfUnitsAndDecksDoNotPassOrWaitInAStagesScript) {
    const ExpectedErrors expected("trigger");
    Host(On(1, If("AIIsState") + Say("unit")) + On(1, If("UserExistDetectEventUnit Exist='=False'") + Say("deck")) +
         On(1, Do("AIDelayByCurrentAction; UserDelayEventUnitByCurrentActionState") + Say("done")));
    Send(1);
    EXPECT_EQ(Notes(), "done");
}

} // namespace
} // namespace game
