// The components that make units, command them, and ask about them.
#include "battle/abilities/MAAbilityState.h"
#include "battle/actors/control/MAMods.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/skills/MASkillBase.h"
#include "screens/battle/BattleUnitGaugeHUD.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/UserInfoTF.h"
#include "tests/battle/BattleFixture.h"
#include "tests/triggers/components/ComponentCases.h"
#include "triggers/ai/QZAITriggerSystem.h"
#include "triggers/ai/autoplay/QZUserAITriggerSystem.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"

namespace game {

namespace {

using engine::Vector3;
using TableEnum::SkillType;

// It begins with a space so that it can be appended straight to an action's name or last
// attribute. Group 5 is the one most checks read back through Group(5).
const std::string AtHill = " AreaName='@Hill' GroupID='#5'";

// The tests put units into numbered trigger groups, run small scripts against a group, and then
// read the units themselves. Event 1 sets off the script's actions, so a later Send(1) repeats the
// action that ran last.
class UnitComponents : public BattleFixture, public ComponentCases {
protected:
    // Both places repeat the Position values in the declarations below and must be changed
    // together with them.
    static constexpr Vector3 Hill{10, 5, -2};
    static constexpr Vector3 InGate{0, 0, 8};

    // The declarations must be filled before a script is made. Both areas have the direction
    // 1,0,0, which is what FacesRight looks for once a unit has been placed.
    UnitComponents() {
        declarations = "<EventArea Name='Hill' Type='Sphere' Position='10,5,-2' Direction='1,0,0' Size='2'/>"
                       "<EventArea Name='Gate' Type='Box' Position='0,0,8' Direction='1,0,0' Size='4,2,2'/>";
        Script("");
    }

    // The unit's field and the system's record of groups are separate, so both are set here: the
    // field directly, the record through the creation event. Without the event, Group would not
    // find the unit. The unit is returned so that it can be made and joined in one expression.
    static Actor Join(std::int32_t group, const Actor& unit) {
        unit->triggerUnitGroupID = group;
        QZTriggerSystem::OnEvent(EventType::OnUnitCreate, {group, std::vector{unit->uniqueID()}, true});
        return unit;
    }
    // This reads the system's record and not the units' own field, which may differ after a group
    // was changed. The order of the record is kept, and checks with back() or an index rely on it.
    static QZActor::Actors Group(std::int32_t group) {
        QZActor::Actors units;
        for (const unique::id& id : QZTriggerSystem::Instance()->dicCreateUnitGroupInfo[group].ToList())
            units.push_back(QZActor::Search(id));
        return units;
    }
    // The height counts too. That is how the tests tell a unit on the ground below the Hill, at y
    // 0, from one at the area's own height of 5.
    static float Away(const Actor& unit, const Vector3& place) { return Length(unit->Owner().Position() - place); }
    static bool FacesRight(const Actor& unit) { return unit->Owner().Forward().x > 0.99f; }
    // This is a share from 0 to 1, while the scripts give percentages: Hp 40 in a script is 0.4
    // here.
    static float HpShare(const Actor& unit) { return StatusOf(unit).hp / StatusOf(unit).maxHp; }
    // The unit must have a first active skill, since the result isn't checked. The reference shows
    // later changes to the skill.
    static MASkillBase::SkillInfo& ActiveSkill(const Actor& unit) {
        return *unit->skillBase()->GetSkillInfo(SkillType::Active, 0);
    }
    /// Gives the unit a mind that notes "heard" at the event 9.
    static void Listen(const Actor& unit) {
        // The 9 must match the EventID that the test passes to SendEventToAI.
        unit->aiBase()->LoadAI(TriggerFile(Noting("OnRecvEvent EventID='#9'", "heard"), "AI"));
        unit->aiBase()->SetEnabled(true);
    }
};

// Making and placing

TEST_F(UnitComponents, CharactersStandOnTheGroundAndAreAnnouncedTogether) {
    // The word is noted once for each event, not for each unit, so the notes show how many
    // announcements there were.
    const std::string created = Noting("OnUnitCreate GroupID='#5'", "created");
    const std::string create = "CreateUnitInArea UnitID='#1005' Count='#3' Team='=1'" + AtHill;
    // Three units come from one action, yet one "created" is expected. The second action already
    // works on the group, so the units must be recorded before the first action is over.
    EXPECT_TRUE(Start({create, "OnOffMass GroupID='#5' OnOff='=False'"}, created));
    EXPECT_EQ(Notes(), "created");
    ASSERT_EQ(Group(5).size(), 3u);
    for (const Actor& unit : Group(5)) {
        // The Hill lies at y 5, but characters are expected on the ground beneath it.
        EXPECT_LT(Away(unit, {10, 0, -2}), 0.02f);
        EXPECT_TRUE(FacesRight(unit));
        EXPECT_EQ(std::tuple(unit->stateBase()->team, unit->triggerUnitGroupID), std::tuple(OwnTeam, 5));
        EXPECT_FALSE(unit->stateBase()->enableMass) << "the next action finds the group";
    }

    // A count of 0 is over by the time Start returns and announces nobody, even in the
    // asynchronous form.
    EXPECT_TRUE(Start({"CreateUnitInAreaAsync UnitID='#1005' Count='#0'" + AtHill}, created));
    EXPECT_EQ(Notes(), "");
    // Made over several frames, each unit is announced by itself, hence two notes. The three from
    // before stay in the group although the script is new: 3 + 0 + 2 = 5. Without a Team the units
    // belong to the other side.
    Start({"CreateUnitInAreaAsync UnitID='#1002' Count='#2' GenRangeType='=1'" + AtHill}, created);
    WaitUntil(IsDone);
    EXPECT_EQ(Notes(), "created created");
    ASSERT_EQ(Group(5).size(), 5u);
    EXPECT_EQ(Group(5).back()->stateBase()->team, OtherTeam);
}

TEST_F(UnitComponents, CreationsOverFramesOutliveTheirScript) {
    // The assertion makes sure that the creation is still under way when the empty script takes
    // over. Otherwise the test would prove nothing.
    ASSERT_FALSE(Start({"CreateUnitInAreaAsync UnitID='#2001' Count='#2'" + AtHill}));
    Script("");
    WaitUntil([] { return Group(5).size() == 2; });
    EXPECT_LT(Away(Group(5).back(), {10, 0, -2}), 1.0f);
}

TEST_F(UnitComponents, MobsKeepTheHeightOfTheirArea) {
    const std::string created = Noting("OnUnitCreate GroupID='#5'", "created");
    // Mob 77 yields no unit, yet the event is still sent once, so a script that waits for the
    // creation isn't stuck.
    Start({"CreateUnitByTriggerMobIDInArea TriggerMobID='#77' Count='#2'" + AtHill}, created);
    EXPECT_EQ(Notes(), "created");
    EXPECT_TRUE(Group(5).empty());

    Start({"CreateUnitByTriggerMobIDInArea TriggerMobID='#1' Count='#1' GenRangeType='=1'" + AtHill,
           "CreateUnitByTriggerMobIDInAreaAndSendEventToAI TriggerMobID='#2' Count='#1' EventID='#9'" + AtHill});
    ASSERT_EQ(Group(5).size(), 2u);
    // With GenRangeType 1 the mob stands 1 from the centre, half of the area's Size of 2. On the
    // ground it would be at least 5 away, so this checks the height as well.
    EXPECT_NEAR(Away(Group(5)[0], Hill), 1.0f, 0.001f);
    EXPECT_LT(Away(Group(5)[1], Hill), 0.02f);
    EXPECT_EQ(Group(5)[0]->charListTableID(), Fernling);
    EXPECT_EQ(Group(5)[1]->triggerMobID, 2);
    EXPECT_EQ(Group(5)[1]->stateBase()->team, OtherTeam);
}

TEST_F(UnitComponents, PreloadingFillsPoolsAndLendsMobsToTheDeck) {
    // The actions hang on event 1, which this test never sends. Whatever is found in the pools and
    // the deck afterwards therefore comes from the caching alone.
    const auto preload = [&](int slot, Character character, int mob) -> TriggerSystem& {
        const auto number = [](int value) { return "'#" + std::to_string(value) + "'"; };
        return Script(
            On(1, Element("Action", "CreateLocalDeckByTriggerMobID TriggerMobID='#2' DeckIndex=" + number(slot)) +
                      Element("Action", "CreateUnitInArea UnitID=" + number(character)) +
                      Element("Action", "CreateUnitByTriggerMobIDInArea TriggerMobID=" + number(mob))));
    };
    // The first script is cached in one go and the second by a routine that is run to its end.
    // They name different slots and characters so that each way is seen by itself: Gnarloak and
    // Fernling for the first, Lumipip for the second. Mob 77, which yields no unit, must not keep
    // the second from preloading the rest.
    preload(2, Gnarloak, 1).CachingTrigger();
    Run(preload(3, Lumipip, 77).CachingTriggerAsync());

    for (const char* pool : {"Gnarloak", "Lumipip", "Fernling"})
        EXPECT_GT(ObjectPoolMng::Instance().GetRemainCapacity(pool), 0) << pool;
    for (const int slot : {2, 3}) {
        // A lent deck entry gets an id made from its slot: 300000 + 2 = 300002 for slot 2. Both
        // slots name mob 2, so the ids are what tells them apart.
        EXPECT_EQ(Deck().GetDeck(slot)->actorUniqueID, unique::id(UserNo, 300000 + slot));
        EXPECT_EQ(Deck().GetDeckActor(slot)->triggerMobID, 2);
    }
}

TEST_F(UnitComponents, DeckUnitsComeOntoTheField) {
    const Actor own = DeckUnit(0, DeckStatus::Bench);
    const Actor other = Holder<AsyncPvPTF>().AddDeck(QZMedal::Search({UserNo, 2}), 1, OtherTeam);
    // Slot 9 holds nobody, and the action has to pass over it.
    Do("DisposePlayerDeckUnit DeckIndex='#9'" + AtHill);
    Do("DisposePlayerDeckUnit DeckIndex='#0'" + AtHill);
    // The other player's unit stays off the field for now, because the battle isn't yet an
    // asynchronous PvP.
    Do("DisposeOtherPlayerDeckUnit DeckIndex='#1'" + AtHill);
    EXPECT_EQ(Group(5), QZActor::Actors{own});
    EXPECT_EQ(Deck().GetDeck(0)->status, DeckStatus::Active);
    // Unlike created characters, a deck unit is put at the exact centre of the area, its height
    // included.
    EXPECT_EQ(Away(own, Hill), 0.0f);
    EXPECT_TRUE(own->isStartActor && FacesRight(own));

    // The rule is the one thing that changes. Send(1) repeats the last action, and this time it
    // brings the other player's unit in, behind the own one.
    Rules().InitBattleRule(BattleRuleType::PvPAsync, 1);
    Send(1);
    EXPECT_EQ(Group(5), (QZActor::Actors{own, other}));
}

TEST_F(UnitComponents, AvatarsAndMedalsArePlacedForTheLobby) {
    Rules().InitBattleRule(BattleRuleType::Lobby, 1);
    Holder<UserInfoTF>().SetUserCustomizeInfo({.charID = 1});
    Holder<LobbyTF>().SetDeck(1, {UserNo, 3});
    // Slot 0 is empty, the friend has no deck, and the two avatar types lead to nobody. Slot 1 is
    // filled, so its asynchronous creation is the case for ClearWaitingCreateActor: after that the
    // group must still be empty.
    for (const char* nobody : {"DisposeLobbyDeckUnit DeckIndex='#0'", "DisposeFriendLobbyDeckUnit DeckIndex='#0'",
                               "DisposeLobbyDeckUnitAsync DeckIndex='#1'", "DisposeAvatarUnitByType AvatarType='=0'",
                               "DisposeAvatarUnitByType AvatarType='=1'"})
        Do(nobody + AtHill);
    Do("ClearWaitingCreateActor");
    EXPECT_TRUE(Group(5).empty());

    Holder<LobbyTF>().SetDeck(2, {UserNo, 4});
    // The action waits for event 1, which isn't sent to these scripts, so the pools are filled by
    // caching. Slot 1 takes the direct way and slot 2 the routine.
    const auto preload = [&](const std::string& slot) -> TriggerSystem& {
        return Script(On(1, Element("Action", "DisposeLobbyDeckUnit DoCaching='=True' DeckIndex='#" + slot + "'")));
    };
    preload("1").CachingTrigger();
    Run(preload("2").CachingTriggerAsync());
    for (const char* pool : {"Mosshorn", "Lumipip"})
        EXPECT_GT(ObjectPoolMng::Instance().GetRemainCapacity(pool), 0) << pool;

    Do("DisposeLobbyDeckUnit DeckIndex='#1' Scale='=0.5'" + AtHill);
    Do("DisposeAvatarUnit" + AtHill);
    Start({"DisposeAvatarUnitAsync" + AtHill});
    WaitUntil(IsDone);
    // The order is that of the three actions: the deck unit, the avatar, and the avatar made over
    // frames. The list is copied so that the first unit can still be asked about after the kill.
    const QZActor::Actors placed = Group(5);
    ASSERT_EQ(placed.size(), 3u);
    EXPECT_EQ(placed[0]->charListTableID(), Mosshorn);
    EXPECT_EQ(placed[0]->stateBase()->scaleFactor, 0.5f);
    // The scale of 0.5 belonged to the deck unit's action. An action without a Scale leaves the
    // unit at 1.
    EXPECT_EQ(placed[1]->stateBase()->scaleFactor, 1.0f);
    EXPECT_EQ(placed[2]->usingType(), UsingType::Lobby);

    Do("KillUnitByGroupID GroupID='#5'");
    Steps(2);
    EXPECT_FALSE(IsInPlay(placed[0]));
}

// Commands

TEST_F(UnitComponents, SwitchesReachTheMembersThatTheyAreFor) {
    // An ally and an enemy share group 5, and another ally is in group 6. They show whether a
    // switch goes by group alone or by side as well.
    const Actor units[] = {Join(5, Ally()), Join(5, Enemy()), Join(6, Ally(Tideling, {3, 0, 0}))};
    Steps();
    // Each case pairs an action with the state it should change. The skill and tag switches leave
    // the enemies in the group as they were.
    const struct {
        std::string action;
        bool (*isOn)(QZActor&);
        bool reachesEnemies = true;
    } cases[] = {
        {"OnOffMass", [](QZActor& unit) { return unit.stateBase()->enableMass; }},
        {"OnOffMetabolism", [](QZActor& unit) { return unit.stateBase()->enableMetabolism; }},
        {"OnOffReviveByGroupID", [](QZActor& unit) { return unit.stateBase()->enableRevive; }},
        {"OnOffSkillByGroupID", [](QZActor& unit) { return unit.stateBase()->enableSkill; }, false},
        {"OnOffTagByGroupID", [](QZActor& unit) { return unit.stateBase()->enableTag; }, false},
        {"InvincibilityByGroupID", [](QZActor& unit) { return unit.stateBase()->enableInvincibility; }},
        {"OnOffGhostMode", [](QZActor& unit) { return unit.isGhostMode(); }},
        {"OnOffAllUnitAIByGroupID", [](QZActor& unit) { return unit.aiBase()->IsEnabled(); }},
        {"PauseUnitAbilityUpdate", [](QZActor& unit) { return unit.stateBase()->abilityStateBase->pauseUpdate(); }},
    };
    for (const auto& [action, isOn, reachesEnemies] : cases) {
        // Units that the switch must not touch are compared with their own state from before, so
        // the cases need not know the default of each switch.
        const bool enemyBefore = isOn(*units[1]);
        const bool strangerBefore = isOn(*units[2]);
        // Going on and then off means that at least one of the two is a real change, whatever the
        // state was at first.
        for (const bool on : {true, false}) {
            Do(action + " GroupID='#5' OnOff='=" + (on ? "True'" : "False'"));
            EXPECT_EQ(isOn(*units[0]), on) << action;
            EXPECT_EQ(isOn(*units[1]), reachesEnemies ? on : enemyBefore) << action;
            EXPECT_EQ(isOn(*units[2]), strangerBefore) << action;
        }
    }
    // Group -1 also reaches the unit in group 6, which the same action left alone when it named
    // group 5.
    Do("InvincibilityByGroupID GroupID='#-1' OnOff='=True'");
    EXPECT_TRUE(units[2]->stateBase()->enableInvincibility);

    // The rule is set before the guard is made, because the guard's mode is read as the
    // infiltration one just below.
    Rules().InitBattleRule(BattleRuleType::Infiltration, 1);
    const Actor guard = Join(5, Enemy(Fernling, {-3, 0, 0}));
    Do("ChangeAlertMode GroupID='#5' State='=2'");
    EXPECT_EQ(guard->modBase()->As<MAModInfiltration>()->alertState(), MAModInfiltration::AlertState::Exposure);

    // What these change is the units' own business; here they must only run.
    for (const char* action :
         {"OnOffIdentifyCircleByGroupID GroupID='#5'", "OnOffUnitHUD GroupID='#5' Immediate='=True'", "OnOffUnitHUD",
          "OnOffMetabolism", "IgnoreDamageByGroupID GroupID='#5' TargetGroupID='#6'", "AllKillProjectile",
          "CheckHitRemainHPRatio GroupID='#5' Ratio='#0.5' HoldHPType='=3'"})
        Do(action);
}

TEST_F(UnitComponents, AMindThatLoadsGivesWayToALaterOne) {
    const Actor unit = Join(5, Ally());
    const engine::Ref<MAAIController> mind = unit->aiBase();
    const engine::Ref<MAModBase> mode = unit->Owner().AddComponent<MAModDefence>();
    // The asset and the note carry the same word, so the note tells which script the mind is
    // running.
    const auto script = [](const std::string& word) {
        return engine::TextAsset::Make(word, TriggerFileText(Noting("OnRecvEvent EventID='#9'", word), "AI"));
    };
    std::vector<bool> isLoaded;
    const auto note = [&](bool loaded) { isLoaded.push_back(loaded); };
    // The event goes straight to the given trigger system, so no other mind's script can answer.
    const auto ask = [](const auto& system) {
        system->OnEvent(EventType::OnRecvEvent, {9});
        return Notes();
    };
    const std::string guard = "Assets/Resources/Trigger/AI/GuardAI.xml",
                      raider = "Assets/Resources/Trigger/AI/RaiderAI.xml";
    // The routines are started but not awaited, so that something else can happen in the middle of
    // a load.
    const engine::RoutineHandle late = engine::AsyncStepExecutor::Start(
        mind->LoadAIAsync(guard, DontDestroyManager::PoolType::None, ResMng::Keep::No, note));
    const engine::RoutineHandle lateMode = engine::AsyncStepExecutor::Start(
        mode->LoadAIAsync(raider, DontDestroyManager::PoolType::None, ResMng::Keep::No));
    ASSERT_TRUE(late.IsRunning() && lateMode.IsRunning());
    // The mind is given another script and the mode is told to have none, both while their first
    // loads are running.
    mind->LoadAI(script("later"));
    mode->FreeAI();
    WaitUntil([&] { return !late.IsRunning() && !lateMode.IsRunning(); });
    // The overtaken loads come to their end without putting their own scripts in place: "later"
    // stays, and the mode stays without a system.
    EXPECT_EQ(ask(mind->triggerSystem()), "later");
    EXPECT_FALSE(mode->triggerSystem());

    // Loads that nobody overtakes do take effect, also for a mode that was freed before.
    Run(mind->LoadAIAsync(script("last"), note));
    Run(mode->LoadAIAsync(raider, DontDestroyManager::PoolType::None, ResMng::Keep::No));
    EXPECT_EQ(ask(mind->triggerSystem()), "last");
    EXPECT_TRUE(mode->triggerSystem() && mode->triggerSystem()->isLoaded());
    // The overtaken load reports false and the undisturbed one true. The direct load in between
    // reports nothing here.
    EXPECT_EQ(isLoaded, (std::vector{false, true}));
}

TEST_F(UnitComponents, OpponentsBeginToThinkOneAfterAnother) {
    QZActor::Actors opponents;
    for (int index = 0; index < 4; ++index) {
        opponents.push_back(Enemy(Capling, {3.0f * index, 0, 0}));
        // Time 0 is due as soon as the mind runs, so the note marks the first moment of thinking.
        opponents.back()->aiBase()->LoadAI(TriggerFile(Noting("AIOnGameTime Time='=0'", "thinks"), "AI"));
    }
    // At 30 frames a second this is one and a half seconds with the minds not yet switched on. The
    // delays below must count from the switch and not from the making of the units.
    Steps(45);
    Do("OnOffAllUnitAI OnOff='=True'");
    std::vector<int> frames;
    for (int frame = 1; frame < 30; ++frame) {
        Steps();
        // Reading the notes empties them. Two opponents that began in the same frame would give
        // "thinks thinks" and not be counted, so four entries mean four separate frames.
        if (Notes() == "thinks") frames.push_back(frame);
    }
    ASSERT_EQ(frames.size(), 4u);
    // The delays are 0.5, 0.625, 0.75 and 0.875 seconds, or about frames 15, 19, 22 and 26. The
    // last still falls within the 29 frames that were watched. The tolerance is about two frames.
    for (size_t index = 0; index < frames.size(); ++index)
        EXPECT_NEAR(frames[index] / 30.0, 0.5 + 0.125 * index, 0.07);

    Do("OnOffAllUnitAI OnOff='=False'");
    EXPECT_FALSE(opponents[0]->aiBase()->IsEnabled());
}

TEST_F(UnitComponents, UnitsMoveAndAct) {
    const Actor unit = Join(5, Ally());
    Steps(2);
    Start({"ReadyBattleRun GroupID='#5'", "MoveUnitToEventArea GroupID='#5' AreaName='@Gate'"});
    Steps(2);
    EXPECT_EQ(unit->GetCurrentAction(), "RunBattle");
    // Nobody is in group 6. The condition is false there even with Bool False, so an empty group
    // doesn't pass for one that is in another state.
    Expect({{"CheckUnitActionState GroupID='#5' State='=2' Bool='=True'", true},
            {"CheckUnitActionState GroupID='#5' State='=2' Bool='=False'", false},
            {"CheckUnitActionState GroupID='#6' State='=2' Bool='=False'", false}});
    // The script is held up as long as the unit is in the state. When it goes on, the unit has
    // arrived at the Gate.
    EXPECT_FALSE(Start({"DelayByCurrentActionState GroupID='#5' State='=2' Bool='=False'"}));
    WaitUntil(IsDone);
    EXPECT_LT(Away(unit, InGate), 0.5f);

    // The run towards z 8 left the unit facing along z. A turn by -90 degrees brings that to -x,
    // the opposite of what FacesRight looks for.
    Do("RotateActorByAngle GroupID='#5' Angle='=-90.0'");
    EXPECT_LT(unit->Owner().Forward().x, -0.99f);
    // Neither warp may move the unit: the first names no area, and the second is for the dead.
    Do("WarpUnitToEventArea GroupID='#5'");
    Do("WarpDieUnitToEventArea" + AtHill);
    EXPECT_LT(Away(unit, InGate), 0.5f);
    // Here x alone is compared, since the unit need not keep the height of the Hill.
    Do("WarpUnitToEventArea" + AtHill);
    EXPECT_NEAR(unit->Owner().Position().x, Hill.x, 0.01f);

    Do("PlayActionByGroupID GroupID='#5' ActionName='#Win01'");
    // A mixed action runs beside the main one. Two frames later Win01 must still be the current
    // action.
    Do("PlayMixedActionByGroupID GroupID='#5' ActionName='#Buff' ForceUpdate='=True'");
    EXPECT_TRUE(unit->ExistMixedAction("Buff"));
    Steps(2);
    EXPECT_EQ(unit->GetCurrentAction(), "Win01");

    Listen(unit);
    Do("SetUnitEventArea ArrayIndex='=2'" + AtHill);
    EXPECT_EQ(unit->aiBase()->GetStageEventArea(2)->keyName, "Hill");
    Do("SendEventToAI GroupID='#5' EventID='#9'");
    EXPECT_EQ(Notes(), "heard");

    Do("CreateUnitGaugeHUD GroupID='#5' "
       "UIViewObject='SystemValue.GameObject:Assets/Resources/UI/InGame/Views/BattleUnitGaugeHUD.prefab'");
    // The gauge is opened over several frames, so it is awaited.
    WaitUntil([] { return static_cast<bool>(UI::Manager::GetPlaying<BattleUnitGaugeHUD>()); });
}

// The heavier would keep the lighter off its place, which would run on the spot, or push it along on its way.
TEST_F(UnitComponents, UnitsThatAreSentToARandomPlaceFindRoomForEach) {
    QZActor::Actors units;
    for (const std::int32_t character : {Embercub, Tideling, Lumipip, Mosshorn})
        units.push_back(Join(5, Ally(character)));
    // The places are random, so one round could succeed by luck.
    for (int round = 0; round < 8; ++round) {
        // The start value is lowered before each use, so the units stand at z 4, 2, 0 and -2, all
        // short of the Gate at 8. The variable begins anew in each round.
        for (float z = 6.0f; const Actor& unit : units)
            unit->Owner().SetPosition({0, 0, z -= 2.0f});
        Steps(2);
        Do("MoveUnitToEventArea GroupID='#5' AreaName='@Gate' GenRangeType='=1' MoveType='=1'");
        std::map<const QZActor*, Vector3> standing;
        // These are 8 seconds at 30 frames a second. try_emplace keeps the first place where a
        // unit stood still and ignores later ones, so a unit that is pushed afterwards shows a
        // distance from it.
        for (int frame = 0; frame < 240; ++frame) {
            Steps();
            for (const Actor& unit : units)
                if (unit->GetCurrentAction() == "Stand") standing.try_emplace(unit.Get(), unit->Owner().Position());
        }
        for (const Actor& unit : units) {
            EXPECT_EQ(unit->GetCurrentAction(), "Stand") << round;
            EXPECT_LT(Away(unit, standing[unit.Get()]), 0.8f) << round;
        }
    }
}

TEST_F(UnitComponents, TheDeadAreReachedOnceTheirWholeGroupIs) {
    const Actor first = Join(5, DeckUnit(0, DeckStatus::Active));
    const Actor second = Join(5, DeckUnit(1, DeckStatus::Active, {3, 0, 0}));
    const std::string revive = "ReviveAllUnitDead GroupID='#5' Hp='=40' SkillCoolTime='=100'";
    Steps(2);
    // One member dies while the other lives, which is the state in which the revival must do
    // nothing.
    first->CmdDie("");
    Steps(2);
    Do(revive);
    EXPECT_TRUE(first->IsDie());
    // One of two is alive. An empty group counts as 0 living members, and the group's HP isn't 0
    // while one member still has some.
    Expect({{"CheckUnitGroupLiveCount GroupID='#5' Value='#1' Operator='?Equal'", true},
            {"CheckUnitGroupLiveCount GroupID='#6' Value='#0' Operator='?Equal'", true},
            {"CheckRemainHPRatioByGroupID GroupID='#5' Value='#0' Operator='?Equal'", false}});

    Do("KillUnitByGroupID GroupID='#5' CheckRevive='=True'");
    Steps(90);
    Expect({{"CheckRemainHPRatioByGroupID GroupID='#5' Value='#0' Operator='?Equal'", true},
            {"CheckUnitActionState GroupID='#5' State='=2' Bool='=True'", true}});
    // The same action left a living unit where it was in the test above. This one is dead, so it
    // is moved.
    Do("WarpDieUnitToEventArea" + AtHill);
    EXPECT_NEAR(first->Owner().Position().x, Hill.x, 0.01f);
    Do(revive);
    Steps(2);
    // Members stay recorded in the group through their death, so the revival can find them. Hp 40
    // gives them 40 percent.
    EXPECT_EQ(Group(5).size(), 2u);
    EXPECT_NEAR(HpShare(second), 0.4f, 0.01f);
}

TEST_F(UnitComponents, OnlyAKillWithoutRevivalIsForGood) {
    const Actor foe = Join(5, Enemy());
    const Actor summon = Enemy(Tideling, {3, 0, 0});
    const Actor bystander = Ally();
    foe->stateBase()->revivable = true;
    summon->SetSummonInfo(foe, 100.0f);
    Steps(2);
    ASSERT_FALSE(summon->IsDie());
    // The second round meets a summoned unit that is already dead. The count of killed opponents
    // must stay at 1, and the ally, whom nobody summoned, is spared both times.
    for (int time = 0; time < 2; ++time) {
        Do("AllKillSummonUnit");
        EXPECT_TRUE(summon->IsDie());
        EXPECT_FALSE(bystander->IsDie());
        EXPECT_EQ(Rules().killedOpponents.Count(), 1) << "its corpse doesn't fall";
    }

    // With CheckRevive the foe dies but may still come back. The second kill meets a dead foe and
    // takes that chance away.
    Do("KillUnitByGroupID GroupID='#5' CheckRevive='=True'");
    Steps(2);
    EXPECT_TRUE(foe->IsDie() && foe->stateBase()->revivable);
    Do("KillUnitByGroupID GroupID='#5' CheckRevive='=False'");
    EXPECT_FALSE(foe->stateBase()->revivable);
}

TEST_F(UnitComponents, HpSkillsAndAbilitiesAreChangedAndAskedAbout) {
    const Actor unit = Join(5, Ally());
    // The offsets 3 and 4 put the enemy 5 away, which the distance checks below enclose with 4.9
    // and 5.1.
    Join(6, Enemy(Capling, {3, 0, 4}));
    Steps(2);
    // Add False takes away: 100 - 60 leaves 40 percent. The relative gain is measured against what
    // is left, so 50 percent of 40 adds 20 and gives the 60 expected below.
    Do("UpdateActorHPByRatio GroupID='#5' Value='#60' Add='=False'");
    Do("UpdateActorHPByRatio GroupID='#5' Value='#50' Add='=True' Relative='=True' ShowHide='=True'");
    EXPECT_NEAR(HpShare(unit), 0.6f, 0.001f);
    // Without any shield the condition is false even for "at least 0".
    Expect({{"CheckShieldByRatio GroupID='#5' Ratio='#0.0' Operator='?GreatThanOrEqual'", false}});
    // A full shield of 100 loses 25, which gives the ratio of 75 asked for below.
    StatusOf(unit).maxShieldPoint = StatusOf(unit).shieldPoint = 100.0f;
    Do("UpdateActorShieldByRatio GroupID='#5' Value='#25' Add='=False'");
    Do("RefreshSkillCooltime GroupID='#5' SkillType='=1' Index='#-1' Value='#50'");
    Do("RefreshSkillCooltime GroupID='#6' SkillType='=1' Index='#0' Value='#100'");
    Do("ChangeSkillCooltimeScale GroupID='#5' SkillType='=1' Value='=300'");
    // A Value of 300 comes out as a timeScale of 2, so it isn't simply divided by 100.
    EXPECT_EQ(ActiveSkill(unit).timeScale, 2.0f);
    // HP and distance are enclosed between two values instead of being compared for equality.
    // Group 5 is half recharged and so not ready, while the enemy was refreshed by 100 and is. The
    // skill with index 7 doesn't exist and fails even when the cooldown need not be over. Group 7
    // is empty, so it has no distance at all.
    Expect({
        {"CheckRemainHPRatioByGroupID GroupID='#5' Value='#61' Operator='?LessThan'", true},
        {"CheckRemainHPRatioByGroupID GroupID='#5' Value='#59' Operator='?LessThan'", false},
        {"CheckShieldByRatio GroupID='#5' Ratio='#75.0' Operator='?Equal'", true},
        {"CheckSkillCooltimeByRatio GroupID='#5' Ratio='#50.0' Operator='?Equal'", true},
        {"CheckChargeSkill GroupID='#5' SkillType='=1' Index='#0' EnoughCootime='=True'", false},
        {"CheckChargeSkill GroupID='#6' SkillType='=1' Index='#0' EnoughCootime='=True'", true},
        {"CheckChargeSkill GroupID='#6' SkillType='=1' Index='#7' EnoughCootime='=False'", false},
        {"CheckUnitTableIDByUnitGruopID GroupID='#6' TableID='#1005' Operator='?Equal'", true},
        {"CheckUnitDistance GroupID1='#5' GroupID2='#6' Value='#5.1' Operator='?LessThan'", true},
        {"CheckUnitDistance GroupID1='#5' GroupID2='#6' Value='#4.9' Operator='?LessThan'", false},
        {"CheckUnitDistance GroupID1='#5' GroupID2='#7' Value='#0.0' Operator='?GreatThan'", false},
    });

    for (const char* dissolve :
         {"DissolveAbility GroupID='#5' AbilityGroupID='#0'", "DissolveBuffDebuff GroupID='#5'"}) {
        // The ability is applied anew in each round, so the second way of dissolving also has
        // something to remove.
        Do("ApplyAbilityByGroupID GroupID='#5' SkillAbilityID='#2011' Duration='=-1.0'");
        Steps(5);
        // The empty group 7 fails even when asked for the absence of the ability.
        Expect({{"CheckApplyAbilityByAbilityType GroupID='#5' AbilityType='=104' Bool='=True'", true},
                {"CheckApplyAbility GroupID='#5' SkillAbilityGroupID='#0' Bool='=True'", true},
                {"CheckApplyAbility GroupID='#7' SkillAbilityGroupID='#0' Bool='=False'", false}});
        Do(dissolve);
        Steps(2);
        Expect({{"CheckApplyAbilityByAbilityType GroupID='#5' AbilityType='=104' Bool='=False'", true}});
    }

    Do("ChangeTeam GroupID='#5' Team='#0'");
    EXPECT_EQ(unit->stateBase()->team, OtherTeam);
}

// Groups and areas

TEST_F(UnitComponents, EventsFindTheGroupOfAUnit) {
    const unique::id member = Join(5, Ally())->uniqueID();
    const Actor stranger = Join(6, Enemy());
    const unique::id other = stranger->uniqueID();
    // Each row has a component, the arguments it must accept and those it must refuse. The tag
    // events go by the first id, so swapping the two units is a refusal. OnPlayerTag also needs
    // its last argument to be true, and the id (9, 9) belongs to no unit.
    ExpectMatches({
        {"OnUnitTouch GroupID='#5'", {member}, {{other}, {unique::id(9, 9)}}},
        {"OnPlayerTagPre GroupID='#5'", {member, other, 5}, {{other, member, 5}}},
        {"OnPlayerTag GroupID='#5'", {member, other, 5, true}, {{member, other, 5, false}}},
        {"OnCompleteCutscene ObjectName='SystemValue.GameObject:Ground'",
         {Stage().Owner().FindByName("Ground")},
         {{&Stage().Owner()}}},
    });

    const auto autoPlay = Loaded<QZUserAITriggerSystem>(
        On(1, "<Condition Type='IsTargetEventUnitTeam'/><Action Type='Note' Text='=own'/>"));
    autoPlay->currentTeam = OtherTeam;
    // The condition compares the target's side with currentTeam, here the other side. No target
    // and a target of the own side both fail, and the enemy passes.
    for (const Actor& target : {Actor(), QZActor::Search(member), stranger}) {
        autoPlay->expectEventTarget = target;
        autoPlay->OnEvent(EventType::OnRecvEvent, {1});
        EXPECT_EQ(Notes(), target == stranger ? "own" : "");
    }
}

TEST_F(UnitComponents, AGroupIsMovedAndPutBack) {
    const Actor native = Join(7, Ally(Tideling, {3, 0, 0}));
    // Group 5 is still empty, so the action waits. It ends once a unit has joined.
    EXPECT_FALSE(Start({"ChangeUnitGroupID GroupID='#5' ChangeGroupID='#7'"},
                       On(2, Element("Action", "RevertReservedUnitGroupID GroupID='#7'"))));
    const Actor moved = Join(5, Ally());
    Steps();
    EXPECT_TRUE(IsDone());
    EXPECT_EQ(Group(7), (QZActor::Actors{native, moved}));
    EXPECT_TRUE(Group(5).empty());
    // The move changes the system's record alone. The unit's own field still names the group that
    // it came from.
    EXPECT_EQ(moved->triggerUnitGroupID, 5);

    // This unit is reserved with the group that it is already in. Putting the group back must
    // leave it there and send just the other one home.
    QZTriggerSystem::Instance()->ReserveUnitGroup(native->uniqueID(), 7);
    Send(2);
    EXPECT_EQ(Group(7), QZActor::Actors{native});
    EXPECT_EQ(Group(5), QZActor::Actors{moved});
    EXPECT_TRUE(QZTriggerSystem::Instance()->listReservedUnitGroupInfo.empty());
    // Nobody is reserved for group 8, so the action isn't over when Start returns.
    EXPECT_FALSE(Start({"RevertReservedUnitGroupID GroupID='#8'"}));
}

TEST_F(UnitComponents, AreasTellWhoEntersStaysAndLeaves) {
    const std::string gate = " GroupID='#5' AreaName='@Gate'";
    const std::string count = "InsideAreaPlayerCount AreaName='@Gate' PlayerCount='=1' Operator='?Equal'";
    const Actor unit = Join(5, Ally());
    const Actor foe = Join(6, Enemy());
    // What has had its turn releases the area, and the others go on watching it.
    Script(Once(Element("Event", "OnInsideEventArea" + gate) + "<Action Type='Note' Text='=first'/>") +
           Noting("OnInsideEventArea" + gate, "in") + Noting("OnOutsideEventArea" + gate, "out") +
           Noting("OnKeepInsideEventArea" + gate, "stays") +
           On(1, Element("Condition", count + " Team='=1'") + "<Action Type='Note' Text='=ally'/>") +
           On(1, Element("Condition", count + " Team='=0'") + "<Action Type='Note' Text='=enemy'/>"));
    const std::string isFoeInside = "<Condition Type='QuestInsideAreaPlayerCountInStage' AreaName='@Gate' Team='=0' "
                                    "PlayerCount='=1' Operator='?Equal'/>";
    // The quest system is loaded apart from the stage's script. It therefore needs the
    // declarations written out, and its events are handed to it directly.
    const auto quest = Loaded<QZQuestTriggerSystem>(
        declarations + On(1, isFoeInside + "<Action Type='Note' Text='=quest'/>") +
        Once("<Event Type='OnRecvEvent' EventID='#1'/>" + isFoeInside + "<Action Type='Note' Text='=once'/>"));
    // The words come in a fixed order: first what the frames brought about, then the counts asked
    // by event 1, then the quest's answers.
    const auto after = [&](int frames) {
        Steps(frames);
        Send(1);
        quest->OnEvent(EventType::OnRecvEvent, {1});
        return Notes();
    };

    unit->CmdWarp(InGate);
    EXPECT_EQ(after(5), "first in ally");
    // A second inside brings "stays". The trigger that noted "first" has had its turn and stays
    // silent from here on.
    EXPECT_EQ(after(30), "stays ally");
    unit->CmdWarp({});
    // The Gate is 4 wide, so 1.5 to the side of its centre is still inside.
    foe->CmdWarp(InGate + Vector3{1.5f, 0, 0});
    EXPECT_EQ(after(5), "out enemy quest once");
    EXPECT_EQ(after(5), "enemy quest");
    foe->CmdWarp({5, 0, 0});
    unit->CmdWarp(InGate);
    EXPECT_EQ(after(5), "in ally");
    // Dying counts as leaving, although nobody moved the unit.
    unit->CmdDie("");
    EXPECT_EQ(after(5), "out");

    // The stage is played again, and has a new script.
    engine::GameObject::Make("Host")->AddComponent<QZTriggerSystem>();
    Script("");
    foe->CmdWarp(InGate);
    // The quest system outlives the change of stage. Its first question to the new stage finds
    // nobody, and the next one, five frames later, counts the foe. Its other trigger is used up,
    // so "once" doesn't come again.
    EXPECT_EQ(after(5), "");
    EXPECT_EQ(after(5), "quest");
}

TEST_F(UnitComponents, ADragThatIsCalledOffLeavesItsAreaInTheNextFrame) {
    constexpr std::int32_t Dragged = TriggerSystemReserveVariable::DraggingTriggerUnitGroupID;
    const Actor unit = Join(Dragged, Ally());
    Script(Noting("OnOutsideEventArea AreaName='@Gate' GroupID='#" + std::to_string(Dragged) + "'", "out"));
    unit->CmdWarp(InGate);
    Steps(5);
    // The unit loses its group before the event is sent, yet the area must still announce the
    // leaving for the group of dragged units, and within a single frame.
    unit->triggerUnitGroupID = -1;
    QZTriggerSystem::OnEvent(EventType::QuestOnCancelTag, {unit->uniqueID(), true});
    Steps(1);
    EXPECT_EQ(Notes(), "out");
}

TEST_F(UnitComponents, AreasMoveTheUnitsOfOneSideIntoAGroup) {
    // Team 0 means the allies here, whereas the counting conditions in the test above use 0 for
    // the enemy. The variable begins as True and opens or shuts all three triggers.
    const std::string allies = " AreaName='@Gate' Team='=0' Condition='$open=True'";
    const Actor unit = Join(5, Ally());
    // The foe is in the same group and the same area from the start, so the side alone keeps it
    // from being moved.
    const Actor foe = Join(5, Enemy(Capling, InGate + Vector3{1.5f, 0, 0}));
    // The groups form a chain. Entering leads from 5 to 6, staying leads from any group to 7, and
    // leaving leads from 7 to 8.
    Script(Noting("OnInsideEventAreaByTeam TargetID='#5' ChangeID='#6'" + allies, "in") +
           Noting("OnKeepInsideEventAreaByTeam TargetID='#-1' ChangeID='#7'" + allies, "stays") +
           Noting("OnOutsideEventAreaByTeam TargetID='#7' ChangeID='#8'" + allies, "out"));
    unit->CmdWarp(InGate - Vector3{1.5f, 0, 0});
    Steps(5);
    EXPECT_EQ(Notes(), "in");
    EXPECT_EQ(Group(6), QZActor::Actors{unit});
    // 60 frames are two seconds, with one note for each.
    Steps(60);
    EXPECT_EQ(Notes(), "stays stays");

    // While the condition is shut, a whole second inside passes without a note. It is opened again
    // before the unit leaves, so "out" is all there is.
    Variable("open").Write(false);
    Steps(30);
    Variable("open").Write(true);
    unit->CmdWarp({});
    Steps(5);
    EXPECT_EQ(Notes(), "out");
    // Unlike ChangeUnitGroupID, these events also change the unit's own field.
    EXPECT_EQ(unit->triggerUnitGroupID, 8);
    EXPECT_EQ(Group(5), QZActor::Actors{foe});
}

} // namespace

} // namespace game
