/*
 * Tests the script that plays a player's deck by itself: hearing battle events, choosing a unit on
 * the field, on the bench and behind the event, and swapping units. The deck's own aiTriggerSystem
 * is the script under test, so its remembered choices and filtered lists are the state shared by
 * all helpers. Most tests load a small script through Play or Load, raise an event, then read the
 * notes the script left or the slots it chose. The last two load the sample scripts by table id
 * and judge them by who stands on the field.
 */
#include "core/util/GameConfig.h"
#include "tests/triggers/ai/MindFixture.h"
#include "triggers/ai/autoplay/QZUserAITriggerSystem.h"

namespace game {
namespace {

/// Slots 0 and 1 on the field, 2 to 4 on the bench; by their roles a striker, a helper, a guard, a helper, a striker.
class AutoPlayTest : public MindFixture {
protected:
    // The members below are already built when this body runs, so the units exist. Both fielded
    // units have half their hp, 500 of 1000 and 300 of 600, so slot 1 is lower in hp while the
    // shares are equal.
    AutoPlayTest() {
        Steps(2);
        SetHp(m_slots[0], 500, 1000);
        SetHp(m_slots[1], 300, 600);
        Deck().ResetTagCooltime(1.0f);
    }

    // Hands the deck and its team to the script before loading, and reports a script that fails to
    // load as a test failure.
    QZUserAITriggerSystem& Load(const std::string& body) {
        m_script.SetBattleDeckTF(&Deck(), OwnTeam);
        EXPECT_TRUE(m_script.Load(TriggerFile(body, "UserAI")));
        return m_script;
    }
    /// Runs these conditions and actions once, with the foe as the event unit and slots 0 and 2 chosen.
    void Play(const std::string& parts) {
        // The choices are written after loading and before the event, so that the actions begin
        // from them. On(1, ...) reacts to event 1, which the last line of this method sends.
        Load(On(1, parts));
        m_script.expectEventTarget = m_foe;
        m_script.expectActiveTarget = m_slots[0];
        m_script.expectBenchTarget = m_slots[2];
        m_script.OnEvent(EventType::OnRecvEvent, {1});
    }
    static std::string SlotsOf(const QZActor::Actors& units) {
        std::string slots;
        // A unit adds one digit and an empty choice adds "-", so slot 1 followed by nothing reads
        // "1-".
        for (const Actor& unit : units)
            slots += unit ? std::to_string(Deck().GetDeckIndex(unit)) : "-";
        return slots;
    }
    static std::string OnField() { return SlotsOf(Deck().listActiveActor()); }

    const QZActor::Actors m_slots{DeckUnit(0, DeckStatus::Active, {0, 0, -12}),
                                  DeckUnit(1, DeckStatus::Active, {0, 0, 9}), DeckUnit(2, DeckStatus::Bench),
                                  DeckUnit(3, DeckStatus::Bench), DeckUnit(4, DeckStatus::Bench)};
    // Stands 3 from slot 1 (z 9) and 24 from slot 0 (z -12), so slot 1 is clearly the nearer one
    // wherever distance to the event unit matters.
    const Actor m_foe = Enemy(Capling, {0, 0, 12});
    QZUserAITriggerSystem& m_script = Deck().aiTriggerSystem();
};

TEST_F(AutoPlayTest, EventsAreToldApartByTeamAndLeaveTheirUnit) {
    Load(Trigger(Event("UserOnDamage Team='=0'") + Say("foe")) + Trigger(Event("UserOnDamage Team='=1'") + Say("own")) +
         Trigger(Event("UserOnDamage Team='=2'") + Say("any") + Do("UserDetectEventUnit")) +
         Trigger(Event("UserOnUseSkill Team='=0' SkillType='=1'") + Say("skill")) +
         Trigger(Event("UserOnAbility Team='=1' AbilityType='=104'") + Say("might")) +
         Trigger(Event("UserOnAbilityByBuffType Team='=2' BuffType='=2'") + Say("debuff")) +
         Trigger(Event("UserOnUseSkillBySlotIndex") + Say("never")) +
         Trigger(Event("UserOnGameTime Time='=2'") + Say("tick")));
    // Reading the notes also empties them, so each answer holds just the words of its own event.
    const auto heard = [&](EventType event, const TriggerArguments& arguments) {
        Deck().OnEvent(event, arguments);
        return Notes();
    };
    // Without a unit and a team not even the trigger for Team 2 answers, though it hears both
    // sides below.
    EXPECT_EQ(heard(EventType::UserOnDamage, {}), "");
    EXPECT_EQ(heard(EventType::UserOnDamage, {m_slots[0], OwnTeam}), "own any");
    EXPECT_EQ(heard(EventType::UserOnDamage, {m_foe, OtherTeam}), "foe any");
    EXPECT_EQ(heard(EventType::UserOnUseSkill, {m_foe, OtherTeam, SkillType::Normal}), "");
    EXPECT_EQ(heard(EventType::UserOnUseSkill, {m_foe, OtherTeam, SkillType::Active}), "skill");
    EXPECT_EQ(heard(EventType::UserOnAbility, {m_slots[1], OwnTeam, MightID}), "might");
    EXPECT_EQ(heard(EventType::UserOnAbilityByBuffType, {m_slots[0], OwnTeam, TableEnum::BuffType::Debuff}), "debuff");
    EXPECT_EQ(heard(EventType::UserOnUseSkillBySlotIndex, {}), "");
    // Left by the UserDetectEventUnit action, which last ran when the foe was the unit of
    // UserOnDamage. The later events ran no such action.
    EXPECT_EQ(m_script.expectEventTarget, m_foe);
    // Comes from the UserOnAbility event. The UserOnAbilityByBuffType event after it carried slot
    // 0 and matched its trigger, yet did not replace this unit.
    EXPECT_EQ(m_script.reserveEventTarget, m_slots[1]);

    // At 30 frames a second this is about 3.3 seconds, enough to pass Time 2, and the single
    // "tick" shows that the trigger does not repeat.
    Steps(100);
    EXPECT_EQ(Notes(), "tick");
    m_script.Free();
    EXPECT_FALSE(m_script.expectEventTarget || m_script.reserveEventTarget);
}

TEST_F(AutoPlayTest, FiltersNarrowTheFieldAndTheBench) {
    // Marks slot 0 alone with an ability and a locked tag, so the ability and tag filters have one
    // unit to tell from the other.
    Give(m_slots[0], Might);
    m_slots[0]->tagable = false;
    // The second text is the slots left on the field, a space, and those left on the bench. A
    // filter on one side leaves the other side whole. Asking for charIndex as a number keeps the
    // bench as it was, while asking as a string narrows it to slot 4.
    const std::pair<const char*, const char*> cases[] = {
        {"UserFilterActiveUnitDistance Distance='#2.1' Operator='?LessThan'", "1 234"},
        {"UserFilterActiveUnitExistAbility AbilityType='=104' Value='#1' Operator='?Equal'", "0 234"},
        {"UserFilterActiveUnitPossibleTag Possible='=False'", "0 234"},
        {"UserFilterActiveUnitTable FieldName='#benchTagType' DiffValue='#1' Operator='?GreatThan'", "1 234"},
        {"UserFilterActiveUnitTableString FieldName='#charIndex' DiffValue='#Capling' Operator='?Equal'", " 234"},
        {"UserFilterBenchUnitTable FieldName='#benchTagType' DiffValue='#2' Operator='?NotEqual'", "01 34"},
        {"UserFilterBenchUnitTable FieldName='#charIndex' DiffValue='#0' Operator='?Equal'", "01 234"},
        {"UserFilterBenchUnitTableString FieldName='#charIndex' DiffValue='#Capling' Operator='?Equal'", "01 4"},
    };
    for (const auto& [filter, left] : cases) {
        Play(If(filter) + Do("UserDetectActiveUnitByRandom; UserDetectBenchUnitByRandom") + Say("passed"));
        EXPECT_EQ(SlotsOf(m_script.listFilterActiveUnit) + " " + SlotsOf(m_script.listFilterBenchUnit), left) << filter;
        // A filter that leaves nobody fails as a condition, so the actions and the note are
        // skipped. The row beginning with a space is that case.
        EXPECT_EQ(Notes().empty(), left[0] == ' ') << filter;
    }
}

TEST_F(AutoPlayTest, ConditionsAskAboutTheChosenUnitsAndTheDeck) {
    // A full gauge counts as 3, so 0.7 of it is 2.1 and counts as 2, which the last row asks for.
    Deck().ResetTagCooltime(0.7f);
    // A dragged unit is off the bench, which leaves slots 2 and 3 as the two that the UserCount 2
    // row looks for.
    Deck().GetDeck(4)->status = DeckStatus::Drag;
    // Conditions joined by ";" must all hold. Slot 0 is the chosen unit and is in State 3, yet the
    // question by slot index about that same slot is answered with no.
    const std::pair<const char*, bool> cases[] = {
        {"UserExistDetectActiveUnit Exist='=True'; UserExistDetectBenchUnit Exist='=True'", true},
        {"UserExistDetectEventUnit Exist='=False'", false},
        {"UserCheckActiveUnitActionState State='=3' Bool='=True'", true},
        {"UserCheckEventUnitActionState State='=4' Bool='=True'", false},
        {"UserCheckSlotUnitActionState Slot='#0' State='=3' Bool='=True'", false},
        {"UserPossibleTagActiveUnit Possible='=True'", true},
        {"UserCheckEventUnitTeam Team='=0'; UserCheckEventUnitTeam Team='=2'", true},
        {"UserCheckEventUnitTeam Team='=1'", false},
        {"UserCheckEventUnitState StateType='=0' DiffValue='#99.0' Operator='?GreatThan'", true},
        {"UserCheckEventUnitTable FieldName='#benchTagType' DiffValue='#1' Operator='?Equal'", true},
        {"UserCheckEventUnitTableString FieldName='#charIndex' DiffValue='#Capling' Operator='?NotEqual'", false},
        {"UserCheckBenchUnitTable FieldName='#benchTagType' DiffValue='#0' Operator='?GreatThan' UserCount='#2'", true},
        {"UserCheckBenchUnitTableString FieldName='#charIndex' DiffValue='#Lumipip' UserCount='#1' "
         "Operator2='?LessThan'",
         false},
        {"UserCheckTagGaugeCooltime Value='#2' Operator='?Equal'", true},
    };
    for (const auto& [condition, answer] : cases) {
        Play(If(condition) + Say("yes"));
        EXPECT_EQ(Notes() == "yes", answer) << condition;
    }
}

TEST_F(AutoPlayTest, DetectActionsReplaceOrKeepTheChoice) {
    // Makes slot 3 the weakest on the bench, so that a choice by state moves away from slot 2.
    SetHp(m_slots[3], 1, 1000);
    // Play begins with slots 0 and 2 chosen, so "02" means that nothing changed and "-" that a
    // choice was dropped. Choosing the nearest needs an event unit: with the foe it finds slot 1,
    // and once the event unit is cleared the old choice stays.
    const std::pair<const char*, const char*> cases[] = {
        {"UserDetectActiveUnitByState StateType='=0' Operation='=0'", "12"},
        {"UserDetectActiveUnitByState StateType='=0' Operation='=2'", "-2"},
        {"UserDetectBenchUnitByState StateType='=1' Operation='=0'", "03"},
        {"UserDetectActiveUnitByNearest", "12"},
        {"UserClearDetectEventUnit; UserDetectActiveUnitByNearest", "02"},
        {"UserClearDetectActiveUnit; UserClearDetectBenchUnit", "--"},
        {"UserDetectActiveUnitBySlotIndex Slot='#1'; UserTagBySlotIndex Slot1='#0' Slot2='#2'", "02"},
        {"UserSetSkillAbilityTableValueToCustomValueFloat Slot='#1' SkillType='=1' AbilityID='=2'", "02"},
        {"UserSetSkillAbilityTableValueToCustomValueInteger Value='$v=1' Index='#0' FieldName='#Param1'", "02"},
    };
    for (const auto& [actions, chosen] : cases) {
        Play(Do(actions));
        EXPECT_EQ(SlotsOf({m_script.expectActiveTarget, m_script.expectBenchTarget}), chosen) << actions;
    }
    // The tag by slot index named slots 0 and 2, but it must not have swapped them.
    EXPECT_EQ(OnField(), "01");
}

TEST_F(AutoPlayTest, AChosenUnitIsGoneWhenItsBodyIsAnothers) {
    // Play would choose and run in one go. Here the unit has to be replaced between the choice and
    // the event, so the steps are written out.
    Load(On(1, If("UserExistDetectEventUnit Exist='=True'") + Say("there")));
    m_script.expectEventTarget = m_foe;
    SundriesFunc::DestroyImmediate(&m_foe->Owner());
    // The reference still compares equal to the new enemy, so comparing actors cannot reveal the
    // change. The script has to notice that the body is another one.
    ASSERT_EQ(Enemy(), m_foe) << "the pool gives another body";
    m_script.OnEvent(EventType::OnRecvEvent, {1});
    EXPECT_EQ(Notes(), "");
}

TEST_F(AutoPlayTest, ATagWaitsForTheUnitAndLeansTowardTheEventUnit) {
    // Two frames let the attack begin before the script asks about the action state. Otherwise
    // there would be nothing to wait for.
    m_slots[0]->CmdAction("Atk");
    Steps(2);
    Play(Do("UserDelayActiveUnitByCurrentActionState State='=1' Bool='=True';"
            "UserTagByEventUnitTargetAroundRandom Ratio='#100'"));
    Steps(5);
    // The tag comes after the delaying action in the same trigger, so the bench unit must still be
    // waiting while the attack goes on.
    EXPECT_EQ(Deck().GetDeck(2)->status, DeckStatus::Bench);
    ASSERT_TRUE(Within(3, [&] { return Deck().GetDeck(2)->status == DeckStatus::Active; }));

    const float radius = SundriesFunc::GetGameConfigFloat("TAG_AREA");
    // With a radius of zero the position check below would also accept a drop right on the unit.
    ASSERT_GT(radius, 0.0f);
    EXPECT_NEAR(Deck().dropPickPosition.x, 0.0f, 0.01f);
    // Slot 0 stands at z -12 and the foe at z 12, so a drop at Ratio 100 lies one whole radius
    // from slot 0 along the z axis, toward the foe.
    EXPECT_NEAR(Deck().dropPickPosition.z, -12 + radius, 0.5f);
}

TEST_F(AutoPlayTest, TheSamplesScriptSendsAGuardInForAUnitInDanger) {
    Deck().userAITableID = 1;
    Deck().InitializeUserAI(OwnTeam);
    Deck().OnEvent(EventType::UserOnDamage, {m_slots[1], OwnTeam});
    // Slot 1 has 300 of 600 hp, a share of 0.5, which is not yet danger for this script.
    EXPECT_EQ(OnField(), "01");

    // A share of about 0.17 brings the swap. Slot 2, the guard, takes the place of slot 1 within
    // the event call, as no frames are run in between.
    SetHp(m_slots[1], 100, 600);
    Deck().OnEvent(EventType::UserOnDamage, {m_slots[1], OwnTeam});
    EXPECT_EQ(OnField(), "02");
    EXPECT_LE(Distance(Deck().dropPickPosition, {0, 0, 9}), SundriesFunc::GetGameConfigFloat("TAG_AREA") * 0.6f + 0.1f);
}

TEST_F(AutoPlayTest, TheSamplesBoldScriptAnswersASkillWithAStriker) {
    Deck().userAITableID = 2;
    Deck().InitializeUserAI(OwnTeam);
    Deck().OnEvent(EventType::UserOnUseSkill, {m_foe, OtherTeam, SkillType::Active});
    // Slot 4 is the only striker on the bench. It replaces slot 1, and the striker already in slot
    // 0 stays.
    EXPECT_EQ(OnField(), "04");
}

} // namespace
} // namespace game
