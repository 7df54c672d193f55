#include "assets/loader/AssetLoads.h"
#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/control/MAMods.h"
#include "battle/actors/control/MAWalkMovement.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/actors/looks/MAPartsBody.h"
#include "battle/flow/MABattleLog.h"
#include "battle/hits/HitResults.h"
#include "battle/hits/MAHitMaterial.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/TileAttribute.h"
#include "camera/rig/GUseSkillFrontAngleCamera.h"
#include "camera/rig/SimpleCameras.h"
#include "effects/materials/MaterialChanger.h"
#include "effects/shadows/ActorShadowControl.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Layers.h"
#include "engine/objects/Scenes.h"
#include "engine/physics/CapsuleMover.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "records/UserPartsData.h"
#include "screens/battle/QuestDropItemUI.h"
#include "tests/battle/BattleFixture.h"
#include "tests/effects/TemplateText.h"
#include "tests/triggers/TriggerFixture.h"
#include "triggers/ai/QZAITriggerSystem.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/framework/widgets/FollowWorld.h"

namespace game {
namespace {

using engine::Vector3;
using TableEnum::SkillType;
using SameAction = QZActor::SameAction;

class ActorTest : public BattleFixture, public TriggerScripts {
protected:
    static constexpr std::int32_t Trial = 8801;

    static Vector3 At(const Actor& actor) { return actor->Owner().Position(); }
    static float Apart(const Actor& a, const Actor& b) { return Distance(At(a), At(b)); }
    static int PoolOf(std::string_view name) { return ObjectPoolMng::Instance().GetPoolCapacity(name); }
    static std::string LayerOf(const Actor& actor) { return engine::Layers::Name(actor->Owner().Layer()); }

    /// A character with the looks of that actor row, which can turn into `form`.
    void AddCharacter(std::int32_t id, std::int32_t actorRow, std::int32_t form = 0) {
        AddRows("CharList", engine::Format("{0},CHAR,{1},101,1,2,3,1,9500,12000,8500,3.5,900,0.5,0,1001,,{2},0,1,0", id,
                                           actorRow, form));
    }
    /// The character Trial: an Embercub that has only "Stand" and a "Try" of ten frames with those signals. Its script,
    /// and the one of its infiltration mod, have those triggers.
    void AddTrial(const std::string& signals, const std::string& script = "", const std::string& modScript = "") {
        const auto action = [](const std::string& name, const std::string& body) {
            return "<Action UsingGroup='Battle' Name='" + name +
                   "' LinkAni='Stand' NextAction='Stand' Length='10' "
                   "BlendFrame='0' NextActionFrame='0'>" +
                   body + "</Action>";
        };
        Serve({{"Trial/Trial_Action.xml",
                "<?xml version='1.0'?><Actions>" + action("Stand", "") + action("Try", signals) + "</Actions>"},
               {"Trial/Mind.xml", TriggerFileText(script, "AI")},
               {"Trial/Guard.xml", TriggerFileText(modScript, "AI")}});
        AddRows("ActorTable", "8801,Actor/Embercub/Embercub,Assets/Resources/Trial/Trial_Action.xml,0.5,10,720,1.4,"
                              "Assets/Resources/Trial/Mind.xml,,,Assets/Resources/Trial/Guard.xml,,"
                              "Actor/Embercub/Embercub_RootMotion,1,,10000,0");
        AddCharacter(Trial, Trial);
    }
    static std::string Signal(const std::string& name, int from, int to, const std::string& values = "",
                              const std::string& shared = "") {
        return engine::Format("<Signal Name='{0}' StartFrame='{1}' EndFrame='{2}' Order='0' FixedFrameCheck='False' "
                              "CheckOutRange='True'",
                              name, from, to) +
               (shared.empty() ? "" : " SharedSignal='" + shared + "'") + ">" + values + "</Signal>";
    }
    static std::string Value(const std::string& name, const std::string& text, const std::string& type = "Float",
                             const std::string& more = "") {
        return engine::Format("<Value {0}='{1}' Type='{2}' {3}/>", name, text, type, more);
    }
    static engine::Ref<engine::Material> SkinOf(const Actor& actor) {
        return actor->Owner().GetComponentInChildren<engine::SkinnedRenderer>()->SharedMaterial();
    }
    static std::string NoteAt(const std::string& event, const std::string& text) {
        return Trigger("<Event Type='" + event + "'/><Action Type='Note' Text='=" + text + "'/>");
    }
};

// Creation and pools

TEST_F(ActorTest, AFighterIsMadeFromItsRowsAndFoundByIdAndPlace) {
    const Actor boss = QZActor::CreateActor(Gnarloak, 1, {.usingType = UsingType::Battle, .scaleFactor = 2.0f});
    boss->Owner().SetPosition({5, 0, 0});
    boss->aiBase()->EnableAI(false);
    Steps(2);

    EXPECT_EQ(boss->GetCurrentAction(), "Stand");
    EXPECT_TRUE(boss->hitable && boss->shadowBase() && !boss->IsDie());
    EXPECT_FLOAT_EQ(boss->ccBase()->Radius(), 2.6f);
    EXPECT_GT(StatusOf(boss).rawCriticalDamage, 1.0f) << "its critical hits would do no more than plain ones";
    EXPECT_NEAR(At(boss).y, 0.0f, 0.05f);
    EXPECT_EQ(QZActor::Search(boss->uniqueID()), boss);
    EXPECT_EQ(QZActor::SearchByShort(boss->shortUniqueID()), boss);
    EXPECT_EQ(QZActor::SearchByNearest({}, 3.0f), boss);
    EXPECT_FALSE(QZActor::SearchByNearest({}, 2.0f));
    EXPECT_FALSE(QZActor::CreateActor(4711, 1, {}));
}

// The units that a client numbers itself have its player's own number, as that player's medals do.
TEST_F(ActorTest, AUnitIsFoundByItsIdWhateverNumbersTheMedalsHave) {
    QZActor::Actors units{DeckUnit(5, DeckStatus::Active)};
    for (int foe = 0; foe < 8; ++foe)
        units.push_back(Enemy());
    units.push_back(DeckUnit(2, DeckStatus::Bench)); // it comes late
    for (const Actor& unit : units)
        EXPECT_EQ(QZActor::Search(unit->uniqueID()), unit) << unit->uniqueID().ToString();
}

// A picture of what it did before would flash up, and the first frames would be blended from that.
TEST_F(ActorTest, WhoComesIsSeenInItsFirstActionFromTheFirstPictureOn) {
    const Actor unit = DeckUnit(0, DeckStatus::Active);
    const auto weightOf = [&](const char* clip) {
        const auto state = unit->aniBase()->animationBase()->FindState(clip);
        return state && state->IsEnabled() ? state->Weight() : 0.0f;
    };
    for (const char* action : {"Appear", "Tag"}) {
        unit->CmdAction(action);
        Steps();
        EXPECT_EQ(weightOf(action), 1.0f);
        EXPECT_EQ(weightOf("Stand"), 0.0f);
        Steps(60);
        unit->ChangeUsingType(UsingType::None);
        Steps();
        unit->ChangeUsingType(UsingType::Battle);
    }
}

TEST_F(ActorTest, TheUseDecidesWhetherItCanDieWalksAndStands) {
    const struct {
        UsingType use;
        bool isDead, isDeadWithoutHp, walks;
        const char* action;
    } cases[] = {{UsingType::None, true, true, false, ""},        {UsingType::Exhibit, true, true, false, ""},
                 {UsingType::Cutscene, false, true, false, ""},   {UsingType::UI, false, true, false, "Stand"},
                 {UsingType::Lobby, false, false, true, "Stand"}, {UsingType::Battle, false, true, true, "Stand"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(static_cast<int>(one.use));
        const Actor actor = QZActor::CreateActor(Embercub, 1, {.usingType = one.use});
        EXPECT_EQ(actor->IsDie(), one.isDead);
        EXPECT_EQ(actor->movementBase()->IsEnabled(), one.walks);
        EXPECT_EQ(actor->GetCurrentAction(), one.action);
        EXPECT_EQ(actor->Owner().IsActive(), one.use != UsingType::None);
        StatusOf(actor).hp = 0;
        EXPECT_EQ(actor->IsDie(), one.isDeadWithoutHp);
    }
}

TEST_F(ActorTest, ACopyFromThePoolRemembersNothingOfItsLastUse) {
    const Actor first = Ally();
    const unique::id firstID = first->uniqueID();
    first->isPlayableActor = first->dontDestroyImmediate = true;
    Steps(2);
    first->AddHitStiff(1, 5);
    first->ApplyTintColor(engine::Color::Black());
    first->SetActorActive(false);
    SundriesFunc::DestroyImmediate(engine::Ref<engine::Component>(first));
    EXPECT_FALSE(IsInPlay(first) || QZActor::Search(firstID));

    const Actor second = Enemy(Embercub);
    ASSERT_EQ(second, first);
    EXPECT_NE(second->uniqueID(), firstID);
    EXPECT_FALSE(second->isPlayableActor || second->dontDestroyImmediate);
    EXPECT_TRUE(second->Owner().FindByName("Model")->IsActive());
    EXPECT_EQ(second->actionBase()->fps(), 30.0f);
    EXPECT_EQ(SkinOf(second)->GetFloat("_ColorFactor"), 0.0f);

    const Actor cub = Ally(Capling, {0, 0, 1});
    Steps(2);
    second->aiBase()->SetTargetActor(cub);
    second->CmdAction("Atk");
    Steps(20);
    EXPECT_LT(StatusOf(cub).hp, StatusOf(cub).maxHp) << "its signals are heard again";
}

TEST_F(ActorTest, CachingFillsThePoolsOfFormsThatTurnIntoEachOther) {
    AddCharacter(8801, Mosshorn, 8802);
    AddCharacter(8802, Lumipip, 8801);
    for (int round = 0; round < 5; ++round)
        QZActor::CachedActor(8801, UsingType::Battle);
    Run(QZActor::CachedActorAsync(8801, UsingType::Battle));
    Steps(2);
    EXPECT_EQ(PoolOf("Mosshorn"), 3);
    EXPECT_EQ(ObjectPoolMng::Instance().GetRemainCapacity("Lumipip"), 3);

    // What is cached comes within the call.
    Actor made;
    engine::AsyncStepExecutor::Start(QZActor::CreateActorAsync(Mosshorn, 1, {.usingType = UsingType::Battle},
                                                               [&](const Actor& actor) { made = actor; }));
    EXPECT_TRUE(made && made->initializeComplete);
    EXPECT_EQ(PoolOf("Mosshorn"), 3);
}

TEST_F(ActorTest, ACreationThatIsStoppedAtAnyFrameLeavesNoActorBehind) {
    AddCharacter(8801, Mosshorn, Lumipip);
    const UserPartsData parts = UserPartsData::FromText("1.71021.72011.73011.74011.75011.0.0");
    Actor made;
    const auto take = [&](const Actor& actor) { made = actor; };
    const std::function<engine::Routine()> creations[] = {
        [&] { return QZActor::CreateActorAsync(8801, 1, {.usingType = UsingType::Battle}, take); },
        [&] { return QZActor::CreateUserCharacterAsync(parts, {.usingType = UsingType::Lobby}, take); }};

    for (const auto& create : creations) {
        int frames = 0;
        for (; !made && frames < 200; ++frames) {
            ASSERT_TRUE(Association<QZActor>::listObject.empty()) << "stopped after " << frames - 1;
            engine::RoutineHandle creation = engine::AsyncStepExecutor::Start(create());
            Steps(frames);
            creation.Stop();
            Steps();
        }
        EXPECT_GT(frames, 1);
        ASSERT_TRUE(IsInPlay(made));
        EXPECT_EQ(made->GetCurrentAction(), "Stand");
        SundriesFunc::DestroyImmediate(&std::exchange(made, nullptr)->Owner());
    }
}

TEST_F(ActorTest, AnAvatarComesInItsPartsWithOnlyTheActionsAskedFor) {
    UserPartsData parts;
    parts.charID = 2;
    Actor avatar;
    Run(QZActor::CreateUserCharacterAsync(parts, {.usingType = UsingType::Lobby, .listForcePieceElement = {"Walk"}},
                                          [&](const Actor& actor) { avatar = actor; }));
    ASSERT_TRUE(avatar);
    Steps(2);
    EXPECT_EQ(avatar->Name(), "TravellerGirl");
    EXPECT_EQ(LayerOf(avatar), "Actor");
    EXPECT_EQ(avatar->actionBase()->GetElementCount(), 2);
    EXPECT_EQ(avatar->GetCurrentAction(), "Stand");
}

// Movement

TEST_F(ActorTest, WalksAroundAWallAndStandsAtItsGoal) {
    UseGrid({"........", "........", "...##...", "...##...", "...##...", "...##...", "...##...", "...##..."});
    const Actor cub = Ally(Embercub, {3, 0, -2});
    cub->readyBattleRun = true;
    cub->CmdMove("Walk", {-3, 0, -2}, {0, 0, -1});
    EXPECT_EQ(cub->GetCurrentAction(), "RunBattle");
    for (int frame = 0; frame < 300 && cub->IsState(ActionState::Move); ++frame) {
        Steps();
        ASSERT_FALSE(std::abs(At(cub).x) < 0.8f && At(cub).z < 1.8f)
            << At(cub).x << " " << At(cub).z << " is in the wall";
    }
    EXPECT_LT(Distance(At(cub), {-3, 0, -2}), 0.05f);
    EXPECT_NEAR(cub->Owner().Forward().z, -1.0f, 1e-4f);
    EXPECT_EQ(cub->GetCurrentAction(), "Stand");
    EXPECT_FALSE(cub->readyBattleRun);
}

TEST_F(ActorTest, StopsShortOfAnActorAndGivesItUpForAPlace) {
    const Actor cub = Ally(Embercub, {0, 0, -4});
    const Actor foe = Enemy(Capling, {0, 0, 4});
    cub->CmdMove("Walk", foe, 1.0f);
    Steps(120);
    EXPECT_NEAR(Apart(cub, foe), 1.0f + 0.45f + 0.5f, 0.15f);

    cub->CmdWarp({0, 0, -4});
    cub->CmdMove("Walk", foe, 1.0f);
    Steps(3);
    cub->CmdMove("Walk", Vector3{});
    Steps(120);
    EXPECT_LT(Length(At(cub)), 0.05f) << "the origin is a place like any other";
}

TEST_F(ActorTest, TurnsByItsRotateSpeedTheShorterWay) {
    const Actor cub = Ally();
    Steps();
    cub->CmdLook(Vector3{-3, 0, 0}, Immediate::No);
    Steps();
    EXPECT_NEAR(cub->Owner().LocalEulerAngles().y, 360.0f - 720.0f / 30, 0.01f);
    Steps(3);
    EXPECT_NEAR(cub->Owner().Forward().x, -1.0f, 1e-5f);
}

TEST_F(ActorTest, AThrownActorRisesFallsAndLands) {
    const Actor cub = Ally();
    Steps(2);
    cub->movementBase()->SetVelocity({0, 0.06f, 0.03f}, {0, -0.2f, -0.1f}, Vector3::Right());
    float top = 0;
    for (int frame = 0; frame < 60 && cub->GetCurrentAction() != "Air_Fall"; ++frame) {
        Steps();
        top = std::max(top, At(cub).y);
    }
    EXPECT_EQ(cub->GetCurrentAction(), "Air_Fall");
    EXPECT_NEAR(top, 0.9f, 0.05f); // v² / 2a, in hundredths
    EXPECT_NEAR(At(cub).x, 0.45f, 0.01f);
    EXPECT_NEAR(At(cub).y, 0.0f, 0.05f);
}

TEST_F(ActorTest, TheHeavierPushesAtOnceAndEqualsGiveWayToEachOther) {
    const Actor heavy = Ally(Mosshorn, {});
    const Actor light = Ally(Embercub, {0.5f, 0, 0});
    const Actor left = Ally(Embercub, {-0.2f, 0, 8});
    const Actor right = Ally(Embercub, {0.2f, 0, 8});
    Steps(4);
    EXPECT_NEAR(At(heavy).x, 0.0f, 1e-4f);
    EXPECT_NEAR(At(light).x, 0.7f + 0.45f, 0.01f);
    EXPECT_LT(Apart(left, right), 0.6f);
    Steps(90);
    EXPECT_NEAR(Apart(left, right), 0.9f, 0.02f);
}

TEST_F(ActorTest, WhoIsPushedAgainstAWallSlidesAlongIt) {
    UseGrid({"........", "########", "........", "........", "........", "........", "........", "........"});
    Ally(Mosshorn, {0, 0, 1.3f});
    const Actor light = Ally(Embercub, {0.3f, 0, 1.9f});
    Steps(30);
    EXPECT_LT(At(light).z, 2.0f);
    EXPECT_GT(At(light).x, 0.8f);
}

TEST_F(ActorTest, AWalkerThatIsHeldUpFindsAWayAroundMoreThanOnce) {
    Ally(Mosshorn, {0, 0, -2});
    Ally(Mosshorn, {0, 0, 6});
    const Actor cub = Ally(Embercub, {0, 0, -5});
    for (const float goal : {2.0f, 10.0f}) {
        cub->CmdMove("Walk", {0, 0, goal});
        Steps(200);
        EXPECT_LT(Distance(At(cub), {0, 0, goal}), 0.05f);
    }
}

TEST_F(ActorTest, MagnetismEndsBesideTheTargetWithItsMassBack) {
    const Actor cub = Ally(Embercub, {0, 0, -5});
    const Actor foe = Enemy(Capling, {0, 0, 1});
    cub->CmdMagnetism(foe, 0.5f);
    EXPECT_FALSE(cub->stateBase()->enableMass);
    Steps(17);
    EXPECT_NEAR(Apart(cub, foe), 0.95f, 0.02f);
    EXPECT_TRUE(cub->stateBase()->enableMass);
}

// Lives and bodies

TEST_F(ActorTest, ASummonEndsWithItsTimeOrItsParent) {
    const Actor parent = Ally();
    const Actor brief = Ally(Capling, {3, 0, 0});
    const Actor lasting = Ally(Capling, {-3, 0, 0});
    brief->SetSummonInfo(parent, 0.2f);
    lasting->SetSummonInfo(parent, 100.0f);
    Steps(10);
    EXPECT_TRUE(brief->IsDie());
    EXPECT_FALSE(lasting->IsDie());
    parent->CmdDie({});
    Steps();
    EXPECT_EQ(lasting->GetCurrentAction(), "Die");
    Steps(60);
    EXPECT_FALSE(IsInPlay(lasting)) << "nobody can revive it";
    EXPECT_TRUE(IsInPlay(parent));
}

TEST_F(ActorTest, AUnitFallsWithItsLastSkillOnlyIfThatIsReady) {
    constexpr std::int32_t Ready = 8891;
    constexpr std::int32_t Charging = 8892;
    AddRows("CharSkill", "8891,0,0,1,4,0,1,7,Happy,0,0,0,0,,0,0,0,0,,,\n"
                         "8892,0,0,1,4,30,1,7,Happy,0,0,0,0,,0,0,0,0,,,");
    for (const auto& [skill, action] : {std::pair{Ready, "Happy"}, {Charging, "Die"}}) {
        const Actor unit = QZActor::CreateActor({.charListTableID = Capling, .skillList = {skill}},
                                                {.usingType = UsingType::Battle, .defaultTeam = OtherTeam});
        Steps();
        unit->CmdDie({});
        Steps();
        EXPECT_EQ(unit->GetCurrentAction(), action);
    }
}

TEST_F(ActorTest, ABodyChangeKeepsTheFighter) {
    Actor body = DeckUnit(0, DeckStatus::Active, {1, 0, 2});
    const Actor foe = Enemy(Capling, {5, 0, 5});
    Steps(60);
    const unique::id id = body->uniqueID();
    const std::uint16_t shortID = body->shortUniqueID();
    foe->aiBase()->SetTargetActor(body);
    StatusOf(body).hp = StatusOf(body).maxHp / 2;
    body->battleLogBase()->totalGiveDamage = 77;
    EXPECT_FALSE(body->ChangeBody(4711, {}));

    for (const auto& [character, firstBody] : {std::pair{Mosshorn, +Embercub}, {Lumipip, +Embercub}, {Embercub, 0}}) {
        const Actor old = body;
        body = old->ChangeBody(character, {.actionName = "Happy"});
        EXPECT_FALSE(IsInPlay(old));
        EXPECT_EQ(body->stateBase()->originalTransActorCharListTableID, firstBody);
        EXPECT_FLOAT_EQ(StatusOf(body).hp, StatusOf(body).maxHp / 2);
        EXPECT_EQ(body->GetCurrentAction(), "Happy");
        Steps(2);
        for (const Actor& found : {QZActor::Search(id), QZActor::SearchByShort(shortID), Deck().GetDeckActor(0),
                                   foe->aiBase()->targetActor()})
            EXPECT_EQ(found, body);
    }
    EXPECT_EQ(body->battleLogBase()->totalGiveDamage, 77);
    EXPECT_FALSE(body->aiBase()->IsEnabled());
}

TEST_F(ActorTest, AMobsNewBodyHasItsStagesSizeAndBalance) {
    constexpr std::int32_t LastBoss = 2;
    AddRows("CharList", "8802,CHAR,1003,101,1,2,3,99,9500,12000,8500,3.5,900,0.5,0,1001,,0,0,1,0"); // without stats
    const Actor boss = Stage().monsterControl().CreateActorByTriggerMobID(LastBoss, OtherTeam);
    const MBStateBase own = StatusOf(boss);
    EXPECT_FALSE(boss->ChangeBody(8802, {}));

    const Actor same = boss->ChangeBody(Fernling, {.maintainOrigStatus = true});
    QZActor::Actors found;
    QZActor::Search({}, 50.0f, found);
    EXPECT_EQ(found, std::vector{same}) << "though none of them has had a frame yet";
    EXPECT_EQ(StatusOf(same).attack, own.attack);
    EXPECT_EQ(StatusOf(same).hp, own.maxHp);
    EXPECT_EQ(same->stateBase()->scaleFactor, 1.9f);
    EXPECT_EQ(same->triggerMobID, LastBoss);
    EXPECT_FALSE(same->needBattleUnitHUD);

    Steps(2);
    const Actor stronger = same->ChangeBody(Fernling, {});
    EXPECT_NEAR(StatusOf(stronger).rawAtk, own.rawAtk * 1.2f, 0.01f);
}

TEST_F(ActorTest, AFormWithoutASkillOfItsOwnKeepsTheCooldownForTheWayBack) {
    AddRows("CharList", "8802,CHAR,1003,101,1,2,3,1,9500,12000,8500,3.5,900,0.5,0,0,,0,0,1,0");
    const Actor cub = Ally();
    Steps();
    cub->skillBase()->ResetCooltime(SkillType::Active, 0, 0.25f);
    const Actor form = cub->ChangeBody(8802, {.preserveActiveCooltime = true});
    const Actor back = form->ChangeBody(Embercub, {.preserveActiveCooltime = true});
    EXPECT_FLOAT_EQ(back->skillBase()->GetSkillInfo(SkillType::Active, 0)->coolTime.ratio(), 0.25f);
}

TEST_F(ActorTest, AMobDropsAnItemByItsChanceAndOnlyForAQuestThatWantsIt) {
    AddRows("StageBalance", "101010109,1010101,1003,9,1,1,10000,10000,10000,10000,10000,1,0,1,1,false", "stageID");
    AddRows("GoalTable", "920,20,0,0,0,0,0,0,0");
    AddRows("QuestList", "1599,1,0,0,0,1,,1010101,0,920,0,0,5,20,1,,,,,,,0,0,,UI/Icon/Gem,,,0,,0,0,0,0,0,0,0,0,");
    const auto dropsOf = [&](std::int32_t character) {
        Enemy(character)->CmdDie({});
        return Rules().questItems.Count();
    };
    EXPECT_EQ(dropsOf(Mosshorn), 0);
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 1599}]}})");
    EXPECT_EQ(dropsOf(Fernling), 0);
    EXPECT_EQ(dropsOf(Mosshorn), 1);
    WaitUntil([] { return !UI::Manager::GetAllPlaying(QuestDropItemUI::Class()).empty(); });
}

TEST_F(ActorTest, AForcedLossNeverKills) {
    const Actor cub = Ally();
    cub->ForceUpdateHPByRatio(-0.5f, QZActor::RatioOf::Current, QZActor::ShowNumber::No);
    EXPECT_FLOAT_EQ(StatusOf(cub).hp, StatusOf(cub).maxHp / 2);
    cub->ForceUpdateHPByRatio(-2.0f, QZActor::RatioOf::Maximum, QZActor::ShowNumber::Yes);
    EXPECT_FLOAT_EQ(StatusOf(cub).hp, StatusOf(cub).maxHp / 100);
}

TEST_F(ActorTest, ATagPutsTheBenchUnitWhereItCanStand) {
    UseGrid({"......##", "......##", "......##", "......##"});
    const Actor leaving = DeckUnit(0, DeckStatus::Active, {-2, 0, 0});
    const Actor incoming = DeckUnit(3, DeckStatus::Bench);
    Steps(60);
    leaving->stateBase()->enableSkill = false;
    Deck().dropPickPosition = {3.5f, 0, 0};
    leaving->CmdTag(3);

    EXPECT_EQ(Deck().GetDeck(0)->status, DeckStatus::Bench);
    EXPECT_EQ(Deck().listActiveActor(), std::vector{incoming});
    EXPECT_NEAR(At(incoming).x, 1.5f, 0.51f);
    EXPECT_FALSE(incoming->stateBase()->enableSkill);
    EXPECT_EQ(Rules().tagSkillCount, 1);
}

TEST_F(ActorTest, AShortTouchUsesAReadySkillAndALongOneOnlyExplainsIt) {
    const Actor cub = Ally();
    cub->isPlayableActor = true;
    const auto touch = [&](int frames) {
        cub->Owner().SendMessage("OnTouchDown", engine::RayHit{});
        Steps(frames);
        cub->Owner().SendMessage("OnTouchUp", engine::RayHit{});
        return Rules().activeSkillCount;
    };
    cub->skillBase()->ResetCooltime(SkillType::Active, 0, 0.0f);
    EXPECT_EQ(touch(1), 0);
    cub->skillBase()->ResetCooltime(SkillType::Active, 0, 1.0f);
    EXPECT_EQ(touch(60), 0);
    EXPECT_EQ(touch(1), 1);
    cub->skillBase()->ResetCooltime(SkillType::Active, 0, 1.0f);
    cub->skillUsable = false; // as while it leaps in
    EXPECT_EQ(touch(1), 1);
    Play("expect MessageAlarmUI $WARRING_ACTIVE1");
}

// Signals

TEST_F(ActorTest, WhatSignalsChangeEndsWithTheirRangeOrWithTheActor) {
    AddTrial(
        Signal("Exclusive", 1, 6) + Signal("MaxMass", 1, 6) + Signal("IgnoreCollision", 1, 6) +
        Signal("FaceControl", 1, 6, "<Value faceName='Sad' Type='String'/><Value setIdleOnEnd='True' Type='Bool'/>") +
        Signal("TimeControl", 1, 6,
               "<Value controlType='ExceptMe' Type='StringToInt' Custom='All=0;ExceptMe=1'/>"
               "<Value speed='0.5' Type='Float'/>"));
    const Actor actor = Ally(Trial);
    const auto changes = [&] {
        return engine::Format("{0} {1} {2} {3} {4} {5}", LayerOf(actor), actor->stateBase()->massLevel,
                              actor->ccBase()->Radius(), actor->faceControlBase()->GetFaceName(),
                              engine::Clock::TimeScale(), actor->actionBase()->fps());
    };
    Steps();
    actor->CmdAction("Try");
    Steps(4);
    EXPECT_EQ(changes(), "Actor_Exclusive 100 0 Sad 0.5 60");
    Steps(10);
    EXPECT_EQ(changes(), "Actor 10 0.5 Idle 1 30");

    actor->CmdAction("Try");
    Steps(4);
    SundriesFunc::DestroyImmediate(engine::Ref<engine::Component>(actor));
    Steps();
    EXPECT_EQ(engine::Clock::TimeScale(), 1.0f);
    EXPECT_EQ(QZStage::GetUsingLayerObjectCount("Actor_Exclusive"), 0);
}

TEST_F(ActorTest, AUnitThatIsLiftedDuringASkillIsOnItsOwnLayerAfterwards) {
    const std::string toGhosts = "<Value layer='Actor_Ghost' Type='String'/>";
    AddTrial(Signal("Exclusive", 1, 7) + Signal("ChangeLayer", 5, 9, toGhosts));
    const Actor actor = Ally(Trial);
    LayerChange focus;
    for (const int focusedAfter : {4, 8}) {
        Steps();
        actor->CmdAction("Try");
        Steps(focusedAfter);
        EXPECT_NE(LayerOf(actor), "Actor");
        focus.Begin(&actor->Owner(), engine::Layers::Find("PostUIObject"));
        Steps(12);
        EXPECT_EQ(LayerOf(actor), "PostUIObject");
        focus.End();
        EXPECT_EQ(LayerOf(actor), "Actor") << focusedAfter;
        for (const char* layer : {"Actor_Exclusive", "Actor_Ghost", "PostUIObject"})
            EXPECT_EQ(QZStage::GetUsingLayerObjectCount(layer), 0) << layer;
    }
}

TEST_F(ActorTest, OfSeveralSignalsForALayerTheLatestHoldsUntilItsEnd) {
    AddTrial(Signal("ChangeLayer", 1, 5, Value("layer", "Actor_Ghost", "String")) +
             Signal("ChangeLayer", 3, 8, Value("layer", "Effect", "String")));
    const Actor actor = Ally(Trial);
    Steps();
    actor->CmdAction("Try");
    std::string layers;
    for (const int frames : {2, 2, 3, 4}) {
        Steps(frames);
        layers += LayerOf(actor) + " ";
    }
    EXPECT_EQ(layers, "Actor_Ghost Effect Effect Actor ");
}

TEST_F(ActorTest, AMaterialEffectWaitsForOneOfAHigherOrder) {
    const std::string steady = Value("fadeCurve", "0,1,0,0,1,1,0,0", "AnimationCurve");
    AddTrial(Signal("Object_OutlineEffect", 1, 4, steady + Value("objectEffectOrder", "2", "Int")) +
             Signal("Object_TransparentEffect", 2, 8, steady + Value("objectEffectOrder", "1", "Int")));
    const Actor actor = Ally(Trial);
    const auto own = SkinOf(actor);
    const auto glows = [&] { return actor->materialChangerBase()->GetMaterialData("Object_OutlineEffect")->isApply; };
    Steps();
    actor->CmdAction("Try");
    Steps(4);
    EXPECT_TRUE(glows());
    EXPECT_EQ(SkinOf(actor), own);
    Steps(4);
    EXPECT_FALSE(glows());
    EXPECT_EQ(SkinOf(actor)->ShaderName(), "Extern/Toon/Toony-BodyAlphaOnly");
    Steps(4);
    EXPECT_EQ(SkinOf(actor), own);
}

TEST_F(ActorTest, AnEffectThatIsNeverUndoneShowsAgainInTheCopysNextUse) {
    AddTrial("<Signal Name='Object_DiffuseEffect' StartFrame='1' EndFrame='8' Order='0' FixedFrameCheck='False'>" +
             Value("fadeCurve", "0,1,0,0,1,1,0,0", "AnimationCurve") + "</Signal>");
    Ally(Trial, {5, 0, 0}); // keeps the file, and with it the effect's number
    for (int use = 0; use < 2; ++use) {
        const Actor actor = Enemy(Trial);
        actor->CmdAction("Try");
        Steps(4);
        EXPECT_EQ(SkinOf(actor)->ShaderName(), "Extern/Toon/Toony-BodyOnly") << use;
        SundriesFunc::DestroyImmediate(&actor->Owner());
    }
}

TEST_F(ActorTest, SignalsShakeTheCameraAndSwitchItsLayersForTheirRange) {
    AddTrial(Signal("CameraEffect_Quake", 1, 6, Value("magnitude", "1") + Value("peakEndRatio", "1")) +
             Signal("CameraEffect_MotionBlur", 1, 6, Value("amount", "0.5")) +
             Signal("LookCamera", 1, 6, Value("ignoreYAxis", "True", "Bool")) +
             Signal("DeactiveCamera", 1, 6,
                    Value("indexCount", "1", "Int") + Value("cameraIndex", "1", "Int", "Array='indexCount'")));
    const Actor actor = Ally(Trial);
    const engine::GameObject& rig = GCamera::main()->SetActive<GStaticCamera>()->Owner();
    Steps(2);
    const Vector3 rest = rig.Position();
    actor->CmdAction("Try");
    Steps(4);
    EXPECT_NE(rig.Position(), rest);
    EXPECT_LT(actor->Owner().Forward().z, -0.98f);
    EXPECT_FALSE(Stage().IsActiveCamera(CameraIndex::Terrain));
    Steps(6);
    EXPECT_EQ(rig.Position(), rest);
    EXPECT_TRUE(Stage().IsActiveCamera(CameraIndex::Terrain));

    Steps(3);
    actor->CmdAction("Try");
    Steps(3);
    EXPECT_FALSE(Stage().IsActiveCamera(CameraIndex::Terrain));
    InstantiateText("object Scene { QZCutscene { skipType = Never } MBActionBase {} }");
    Steps();
    EXPECT_TRUE(Stage().IsActiveCamera(CameraIndex::Terrain)) << "a cutscene has the whole picture";
}

TEST_F(ActorTest, SignalsZoomInAndChangeLayerMassAndSurfaceForTheirRange) {
    const std::string steady = "0,1,0,0,1,1,0,0";
    Host(On(3, "<Action Type='Note' Text='=heard'/>"));
    AddTrial(
        Signal("ChangeLayer", 1, 6, Value("layer", "Effect", "String")) + Signal("IgnoreMass", 1, 6) +
        Signal("Actor_SendTriggerEvent", 2, 2, Value("eventID", "3", "Int")) +
        Signal("Object_DistortEffect", 1, 6, Value("fadeCurve", steady, "AnimationCurve")) +
        Signal("CameraEffect_Zoom", 1, 6, Value("zoomLength", "1") + Value("zoomCurve", steady, "AnimationCurve")));
    const Actor actor = Ally(Trial);
    const engine::GameObject& rig = GCamera::main()->SetActive<GStaticCamera>()->Owner();
    const auto changes = [&, rest = rig.Position()] {
        return engine::Format("{0} {1} {2} {3}", LayerOf(actor), actor->stateBase()->massLevel,
                              actor->materialChangerBase()->GetMaterialData("Object_DistortEffect")->isApply,
                              rig.Position() != rest);
    };
    Steps(2);
    actor->CmdAction("Try");
    Steps(4);
    EXPECT_EQ(changes(), "Effect -1 True True");
    EXPECT_EQ(Notes(), "heard");
    Steps(10);
    EXPECT_EQ(changes(), "Actor 10 False False");
}

TEST_F(ActorTest, SignalsKeepTheTargetInSightAndReplaceTheSoundOfHitsForTheirRange) {
    AddTrial(Signal("LockLook", 1, 9, Value("enable", "True", "Bool")) +
             Signal("ReplaceHitSound", 1, 9,
                    "<SharedValue clipCount='1' Type='Int'/>"
                    "<SharedValue clipName='Sound/Thud.ogg' Type='Object' Custom='AudioClip' Array='clipCount'/>"
                    "<SharedValue volumeRangeMin='1' Type='Float'/><SharedValue volumeRangeMax='1' Type='Float'/>"
                    "<SharedValue pitchRangeMin='1' Type='Float'/><SharedValue pitchRangeMax='1' Type='Float'/>",
                    "Sound"));
    const Actor actor = Ally(Trial);
    const Actor foe = Enemy(Capling, {3, 0, 0});
    HitResult hit;
    hit.hitSoundClip = SundriesFunc::LoadAsset<engine::AudioClip>("Assets/Resources/Sound/Swing.ogg");
    const auto soundOfHit = [&] {
        actor->OnDamage(hit);
        std::string heard;
        for (const auto& source : engine::Scenes::Find<engine::AudioSource>()) {
            if (source->IsPlaying()) heard += source->Clip()->Name();
            source->Stop();
        }
        return heard;
    };
    Steps();
    actor->aiBase()->SetTargetActor(foe);
    actor->CmdAction("Try");
    Steps(7);
    EXPECT_GT(actor->Owner().Forward().x, 0.99f);
    EXPECT_EQ(soundOfHit(), "Thud");

    Steps(12);
    foe->CmdWarp({-3, 0, 0});
    Steps(12);
    EXPECT_GT(actor->Owner().Forward().x, 0.99f);
    EXPECT_EQ(soundOfHit(), "Swing");
}

TEST_F(ActorTest, ACloseUpGivesTheCameraBackAlsoWhenItsActorGoes) {
    AddTrial(Signal("CameraEffect_BlackOut", 1, 9, Value("distanceMin", "3") + Value("distanceMax", "3")));
    const Actor actor = Ally(Trial);
    GCamera& camera = *GCamera::main();
    camera.SetActive<GStaticCamera>();
    for (const bool goes : {false, true}) {
        Steps();
        actor->CmdAction("Try");
        Steps(4);
        EXPECT_TRUE(camera.IsActive<GUseSkillFrontAngleCamera>());
        EXPECT_LT(Distance(camera.Owner().Position(), At(actor)), 5.0f);
        if (goes) SundriesFunc::DestroyImmediate(&actor->Owner());
        Steps(30);
        EXPECT_TRUE(camera.IsActive<GStaticCamera>()) << goes;
    }
}

TEST_F(ActorTest, SignalsRaiseTheGroundsDustAndPinAnObjectToTheScreen) {
    AddTrial(Signal("AttributeEvent", 1, 6, Value("eventType", "1", "Int") + Value("scale", "1,1,1", "Vector3")) +
             "<Signal Name='GameObjectToUI' StartFrame='1' EndFrame='2' Order='0' FixedFrameCheck='True'>" +
             Value("prefabObject", "Effect/Skill/Slash.prefab", "Object", "Custom='GameObject'") + "</Signal>");
    AddRows("StageAttributeEffect", "Ash_Normal,Effect/Hit/Hit_Valor,Sound/Step,,,,,,,,");
    SundriesFunc::DestroyImmediate(&Stage().Owner());
    const auto field = engine::GameObject::Make("Ashes");
    const auto tiles = field->AddComponent<TileAttribute>();
    tiles->attribute.assign(100, 1);
    tiles->listAttrInfo = {{.attr = 1, .name = "Ash"}};
    field->AddComponent<QZStage>()->Initialize(FirstStage);

    const Actor actor = Ally(Trial);
    Steps();
    actor->CmdAction("Try");
    Steps(5);
    EXPECT_TRUE(engine::Scenes::FindObject("Hit_Valor"));
    const auto pinned = UI::Manager::inGame()->Owner().FindByName("Slash");
    ASSERT_TRUE(pinned);
    EXPECT_EQ(engine::Layers::Name(pinned->Layer()), "Effect_UI");
    EXPECT_EQ(pinned->GetComponent<MUFollowWorldTransform>()->AttachTransform().Get(), &actor->Owner());
}

TEST_F(ActorTest, AConditionLetsASignalThroughForItsKindOfUnitOrStageOnly) {
    const auto inStages = [](const std::string& type) {
        return "<SharedValue stageTypeCount='1' Type='Int'/><SharedValue activeStageType='" + type +
               "' Type='StringToInt' Custom='TableEnum.StageType' Array='stageTypeCount'/>";
    };
    AddTrial(Signal("Exclusive", 0, 9, inStages("All"), "ConditionStageType") +
             Signal("IgnoreCollision", 0, 9, inStages("Pvp"), "ConditionStageType") +
             Signal("MaxMass", 0, 9,
                    "<SharedValue activeCondition='EnemyBoss' Type='StringToInt' "
                    "Custom='QZActor.ApplySignalConditionByUnitType'/>",
                    "ConditionUnitType"));
    for (const auto& [team, mob, fires] :
         {std::tuple{OtherTeam, 2, true}, {OtherTeam, 1, false}, {OwnTeam, 2, false}}) {
        const Actor actor = MakeActor(Trial, team);
        actor->triggerMobID = mob;
        actor->CmdAction("Try");
        Steps(3);
        EXPECT_EQ(actor->stateBase()->massLevel == 100, fires) << team << " " << mob;
        EXPECT_EQ(LayerOf(actor), "Actor_Exclusive");
        EXPECT_GT(actor->ccBase()->Radius(), 0.0f);
    }
}

TEST_F(ActorTest, ADestroySignalOnlyHidesWhoMayComeBack) {
    AddTrial(Signal("Destroy", 2, 3));
    const Actor kept = Enemy(Trial);
    const Actor gone = Enemy(Trial, {5, 0, 0});
    kept->stateBase()->revivable = true;
    kept->actionState = ActionState::Die;
    kept->CmdAction("Try");
    gone->CmdAction("Try");
    Steps(6);
    EXPECT_FALSE(IsInPlay(gone));
    EXPECT_TRUE(kept->Owner().IsActive());
    EXPECT_FALSE(kept->Owner().FindByName("Model")->IsActive());
}

// Minds

TEST_F(ActorTest, AMindStartsAndStopsAfterItsDelayAndDropsADeadTarget) {
    AddTrial("", NoteAt("AIOnGameStart", "start") + NoteAt("AIOnEmptyTarget", "empty"));
    const Actor actor = Ally(Trial);
    const Actor foe = Enemy();
    MAAIController& mind = *actor->aiBase();
    mind.EnableAI(true, 1.0f);
    mind.SetTargetActor(foe);
    Steps(25);
    EXPECT_EQ(Notes(), "");
    Steps(60);
    EXPECT_EQ(Notes(), "start");
    EXPECT_EQ(foe->aiBase()->targetedMeActor, actor);

    foe->CmdDie({});
    mind.EnableAI(false, 1.2f);
    mind.EnableAI(true);
    Steps(40);
    EXPECT_TRUE(Notes().starts_with("empty"));
    EXPECT_FALSE(mind.IsEnabled() || mind.targetActor() || foe->aiBase()->targetedMeActor);
}

TEST_F(ActorTest, AnInfiltrationGivesTheGuardsASecondMind) {
    AddTrial("", "", NoteAt("AIOnGameStart", "watch"));
    Rules().InitBattleRule(BattleRuleType::Infiltration, 1);
    EXPECT_FALSE(Ally(Trial, {5, 0, 0})->modBase());
    constexpr std::int32_t Plain = 8803; // has no such mind
    AddRows("ActorTable",
            "8803,Actor/Capling/Capling,Assets/Resources/Actor/Capling/Capling_Action.bytes,0.5,10,720,1.2,"
            "Assets/Resources/Trigger/AI/MeleeAI.xml,,,,,Actor/Capling/Capling_RootMotion,1,,10000,0");
    AddCharacter(Plain, Plain);
    const Actor guard = Enemy(Plain);
    const Actor scripted = Enemy(Trial, {-5, 0, 0});
    Steps(2);
    EXPECT_EQ(Notes(), "watch");
    EXPECT_EQ(scripted->modBase()->triggerSystem()->aiBase, scripted->aiBase());
    EXPECT_FALSE(guard->modBase()->triggerSystem());

    MAModInfiltration& mod = *guard->GetComponent<MAModInfiltration>();
    EXPECT_EQ(mod.alertState(), MAModInfiltration::AlertState::Patrol);
    guard->CmdMove("Walk", {8, 0, 8});
    mod.ChangeAlertState(MAModInfiltration::AlertState::Exposure);
    EXPECT_EQ(guard->GetCurrentAction(), "Stand");

    // The shadow that a guard has left goes its own way.
    SundriesFunc::DestroyImmediate(&scripted->Owner());
    const Actor heir = Ally(Capling, {0, 0, -5});
    const Actor again = Enemy(Trial, {-5, 0, 0});
    Steps(2);
    SundriesFunc::DestroyImmediate(&again->Owner());
    EXPECT_TRUE(IsInPlay(heir->shadowBase()));
}

TEST_F(ActorTest, AGuardThatIsStruckAsItComesFightsFromTheNextBlowOn) {
    Rules().InitBattleRule(BattleRuleType::Infiltration, 1);
    const Actor guard = Enemy();
    const auto fightsAfterBlow = [&] {
        guard->OnAIEvent(TriggerEventType::AIOnHitUnit, {HitActionType::Normal});
        Steps(2);
        return guard->aiBase()->triggerSystem()->isActive;
    };
    EXPECT_FALSE(fightsAfterBlow());
    EXPECT_TRUE(fightsAfterBlow());
}

TEST_F(ActorTest, AnAvatarFromThePoolShowsItsTemplatesPartsAgain) {
    const auto hairOf = [this](const char* parts) {
        const Actor avatar = QZActor::CreateUserCharacter(UserPartsData::FromText(parts), {.usingType = UsingType::UI});
        Steps(2);
        const auto mesh = avatar->GetComponent<MAPartsBody>()->GetParts(TableEnum::Parts::Hair)->smr->GetMesh();
        SundriesFunc::DestroyImmediate(&avatar->Owner());
        Steps(2);
        return mesh;
    };
    const auto own = hairOf("1.0.0.0.0.0.0.0");
    EXPECT_NE(hairOf("1.71041.72011.73021.74011.75011.0.0"), own);
    EXPECT_EQ(hairOf("1.0.0.0.0.0.0.0"), own) << "the hair of the avatar before";
}

/// In a battle the ground corrects its colour in each frame; a portrait would stay dark.
TEST_F(ActorTest, ABodyFromThePoolHasLeftTheShadeThatItDiedIn) {
    const Actor foe = Enemy(Embercub);
    Steps();
    foe->hitMatBase()->SetBaseModifyColor(engine::Color::White() * 0.75f);
    SundriesFunc::DestroyImmediate(&foe->Owner());
    const Actor portrait = QZActor::CreateActor(Embercub, 1, {.usingType = UsingType::UI});
    ASSERT_EQ(portrait, foe);
    Steps(2);
    EXPECT_EQ(portrait->hitMatBase()->baseModifyColor(), engine::Color::White());
}

} // namespace
} // namespace game
