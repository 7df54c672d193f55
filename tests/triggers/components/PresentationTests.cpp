/*
 * Runs trigger actions against a battle, a lobby or a small hand-made stage and checks what the
 * player would see or hear: effects, cameras, music, fades, views, light and props. A test puts
 * its objects in the scene first, since scripts name them by path, then hands the action text to
 * the shared helpers and lets steps pass before it reads the result. Do serves actions that are
 * expected to end, while Start also reports whether the script ended at once, which the waiting
 * actions must not. Loading an empty script stands for leaving the stage, and the tests use it to
 * see what is undone then.
 */
#include "assets/loader/AssetLoads.h"
#include "camera/rig/LobbyCameras.h"
#include "camera/rig/SimpleCameras.h"
#include "effects/environment/CharacterLighting.h"
#include "effects/environment/IntegratedEnvironment.h"
#include "effects/reflection/PlanarReflection.h"
#include "engine/canvas/Image.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Scenes.h"
#include "engine/sound/AudioClip.h"
#include "screens/battle/stage/BattleMenu.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "screens/lobby/QZLobbyStage.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tests/battle/BattleFixture.h"
#include "tests/effects/TemplateText.h"
#include "tests/triggers/components/ComponentCases.h"
#include "triggers/actions/units/UnitActions.h"
#include "triggers/tutorial/FocusUIComponent.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/motion/Fade.h"
#include "ui/framework/views/ViewControllerGroup.h"

namespace game {
namespace {

class PresentationTest : public BattleFixture, public ComponentCases {
protected:
    explicit PresentationTest(Field field = Field::Flat) : BattleFixture(field) {
        // Hill's centre lies 5 above the ground and its direction runs along x, so a test can tell
        // an object set on the ground from one set at the centre, and a turned object from an
        // untouched one.
        declarations = "<EventArea Name='Hill' Type='Sphere' Position='10,5,-2' Direction='1,0,0' Size='2'/>";
    }

    // The leading space lets the result follow an action's other attributes directly.
    static std::string Object(const std::string& path) { return " ObjectName='SystemValue.GameObject:" + path + "'"; }
};

TEST_F(PresentationTest, EffectsOfOneTemplateEndTogether) {
    const std::string effect = "ObjectName='SystemValue.GameObject:Assets/Resources/Effect/Ambient/Fireflies.prefab'";
    // Event 1 makes three effects from one prefab: one on each of the two units of group 5, then
    // one at Gate. Event 2 names nothing but the prefab, so it has to end all three.
    auto& script =
        Host("<EventArea Name='Gate' Type='Sphere' Position='0,0,4' Direction='1,0,0' Size='2'/>" +
             On(1, "<Action Type='CreateEffectByGroupID' GroupID='#5' AttachChild='=True' " + effect + "/>" +
                       "<Action Type='CreateEffectByEventArea' AreaName='@Gate' ScaleY='#2.0' " + effect + "/>") +
             On(2, "<Action Type='DestroyEffect' " + effect + "/>"));
    const Actor cub = Ally();
    // The order of the units matters: the cub comes first, so the first effect made is looked for
    // under it.
    AnnounceUnits(script, 5, {cub->uniqueID(), Enemy()->uniqueID()});
    Send(1);
    // This is a copy, so the effects can still be checked after the script has dropped them from
    // its own list, whose key is the prefab's file name without its extension.
    const std::vector made = script.dicCreateObjectInfo["Fireflies"];
    ASSERT_EQ(made.size(), 3u);
    EXPECT_TRUE(made[0]->IsDescendantOf(cub->Owner()));
    EXPECT_EQ(made[2]->Position(), (engine::Vector3{0, 0, 4}));
    // The action gives ScaleY alone, so x and z stay at 1.
    EXPECT_EQ(made[2]->LocalScale(), (engine::Vector3{1, 2, 1}));

    made[1]->SetActive(false); // it has ended by itself
    // The effect that went inactive must have left the script's list by now, taking it from 3
    // entries to 2, while the running ones stay.
    Pass(1.1);
    EXPECT_EQ(script.dicCreateObjectInfo["Fireflies"].size(), 2u);

    Send(2);
    Steps(2);
    // A destroyed object and an inactive one both count as ended, hence the test of the handle
    // before the call.
    for (const auto& one : made)
        EXPECT_FALSE(one && one->IsActive());
}

TEST_F(PresentationTest, AnObstacleBlocksItsCellsWhileItIsShown) {
    // The middle cell alone carries the mark. The checks below read the attribute at a
    // default-constructed position and expect 1 while the gate is shown and 0 once it is hidden.
    UseGrid({"...", ".G.", "..."});
    const auto gate = engine::GameObject::Make("Gate", &Stage().Owner());
    const std::string action = "<Action Type='ShowHideObject' ObjectName='SystemValue.GameObject:Gate' ShowHide=";
    Host(On(1, action + "'=True'/>") + On(2, action + "'=False'/>"));
    Steps();
    Send(1);
    EXPECT_EQ(Stage().heightBase()->GetAttribute({}), 1);
    Send(2);
    EXPECT_EQ(Stage().heightBase()->GetAttribute({}), 0);
    EXPECT_FALSE(gate->IsActive());
}

TEST_F(PresentationTest, AnObjectIsMovedAlongTheGroundAndTurnedAboutItsOwnAxes) {
    const auto cart = engine::GameObject::Make("Cart", &Stage().Owner());
    Do("MoveObject AreaName='@Hill'" + Object("Cart"));
    // Hill lies at 10, 5, -2, but the cart must end at height 0: x and z come from the area and
    // the height from the ground.
    EXPECT_LT(Distance(cart->Position(), {10, 0, -2}), 0.02f);
    EXPECT_NEAR(cart->Forward().x, 1.0f, 0.001f);
    Do("RotateObject X='=90'" + Object("Cart"));
    // The cart faces along x by now. A quarter turn about its own x axis tips it straight down, so
    // y becomes -1, whereas a turn about the world's x axis would leave its forward as it was.
    EXPECT_NEAR(cart->Forward().y, -1.0f, 0.001f);
}

TEST_F(PresentationTest, AGroupIsTintedAndWaitsForItsMirror) {
    const Actor cub = Ally();
    AnnounceUnits(Script(""), 5, {cub->uniqueID()});
    // Renderer and material are fetched anew at each call, so the reading stays right even if an
    // action replaces the material.
    const auto tint = [&] {
        return cub->Owner().GetComponentInChildren<engine::SkinnedRenderer>()->Materials()[0]->GetFloat("_ColorFactor");
    };
    Do("ApplyActorTintColor GroupID='#5' Color='UserValue.Color:FF0000FF'");
    EXPECT_EQ(tint(), 1.0f);
    Do("RevertActorTintColor GroupID='#5'");
    EXPECT_EQ(tint(), 0.0f);

    const auto pond = engine::GameObject::Make("Pond", &Stage().Owner());
    // The pond has no PlanarReflection yet, so the action must keep the script waiting. Adding the
    // component below is what lets it finish.
    EXPECT_FALSE(Start({"SetReflectedTarget GroupID='#5' ChildName='=None'" + Object("Pond")}));
    pond->AddComponent<PlanarReflection>();
    WaitUntil(IsDone);

    Do("UserAvatarPartsSetting PartsType='=6' Block='=True'");
    // PartsType 6 in the script arrives as Parts::Cap. The block is kept in the user's data,
    // outside the script, so it has to be taken back when the script goes.
    EXPECT_EQ(Holder<UserInfoTF>().blockPartsData(), std::set{TableEnum::Parts::Cap});
    Script(""); // as when the stage is left
    EXPECT_TRUE(Holder<UserInfoTF>().blockPartsData().empty());
}

TEST_F(PresentationTest, CamerasAreSwitchedAndTurned) {
    Do("SetStageActiveCamera CameraIndex='=3' OnOff='=False'");
    EXPECT_FALSE(Stage().IsActiveCamera(CameraIndex::Actor));
    // The second camera is checked too, to show that switching index 3 off leaves the others
    // alone.
    EXPECT_TRUE(Stage().IsActiveCamera(CameraIndex::Terrain));
    Do("SetEmptyCamera");
    EXPECT_TRUE(GCamera::main()->IsActive<GEmptyCamera>());

    const auto camera = GCamera::main()->SetActive<GLobbyRootCamera>();
    Steps(2);
    const float before = camera->Owner().LocalEulerAngles().y;
    Do("RotateLobbyCamera Angle='=20.0'");
    // DeltaAngle takes the shorter way round, so a turn from 350 to 10 degrees reads as 20 and not
    // as -340.
    EXPECT_NEAR(engine::DeltaAngle(before, camera->Owner().LocalEulerAngles().y), 20.0f, 0.01f);
}

TEST_F(PresentationTest, MusicBeginsAndEnds) {
    const std::string sounds = "'SystemValue.AudioClip:Assets/Resources/Sound/";
    // The second entry is spelled out as a std::string because a braced list in a range-for needs
    // elements of a single type.
    for (const std::string& play :
         {"PlayBGM BGMName=" + sounds + "BattleTheme.ogg'", std::string("PlayBGMByStageTable")}) {
        Do(play + " FadeDelta='#0.0' Loop='=True'");
        Steps(2);
        EXPECT_TRUE(SoundMng::Instance().IsPlayingBGM()) << play;
        Do("StopBGM FadeDelta='#0.0'");
        Steps(2);
        EXPECT_FALSE(SoundMng::Instance().IsPlayingBGM()) << play;
    }

    // The script has already begun this clip in the current frame, so the direct call below must
    // be refused, which proves that the action played it. Letting a frame pass between the two
    // would break the check.
    Do("PlaySound SoundName=" + sounds + "Thud.ogg'");
    EXPECT_FALSE(
        SoundMng::Instance().PlaySound(SundriesFunc::LoadAsset<engine::AudioClip>("Assets/Resources/Sound/Thud.ogg")))
        << "a clip begins only once a frame";
}

TEST_F(PresentationTest, TheScreenAndAViewFade) {
    const engine::GameObject& cover = UI::Manager::loadingManager()->fade()->Owner();
    // Type 0 covers the screen and type 1 clears it. Covering comes first so that clearing has
    // something to remove; in the other order an idle cover would pass unnoticed.
    for (const std::string fade : {"FadeInOut", "FadeInOutWithColor Color='UserValue.Color:FFFFFFFF'"})
        for (const bool covers : {true, false}) {
            Do(fade + " Duration='#0.1' FadeType='=" + (covers ? "0'" : "1'"));
            Steps(6);
            EXPECT_EQ(cover.IsActiveSelf(), covers) << fade;
        }
    Do("FadeInOutWithColor Color='UserValue.Color:FFFFFFFF' Duration='#0.1' FadeType='=0'");
    Script(""); // the stage is left before it fades in again
    Steps(3);
    EXPECT_EQ(cover.GetComponentInChildren<engine::Image>()->GetColor().r, 1.0f);
    Pass(1.0);
    // No action asked for the screen to clear, so the cover must go by itself once the script that
    // raised it has been replaced.
    EXPECT_FALSE(cover.IsActiveSelf());

    const engine::Ref<BattleMenuHUD> menu = CreateUIView<BattleMenuHUD>();
    menu->Open(Tween::No);
    // For a view type 0 means hiding, while for the screen it raised the cover. The path names the
    // prefab, yet the copy that is already open is the one that fades.
    Do("FadeInOutUIView Duration='=0.1' FadeType='=0' "
       "UIViewObject='SystemValue.GameObject:Assets/Resources/UI/InGame/Views/BattleMenuHUD.prefab'");
    // The view stays active while it fades and is switched off at the end, after the 0.1 of its
    // duration.
    EXPECT_TRUE(menu->Owner().IsActiveSelf());
    Steps(6);
    EXPECT_FALSE(menu->Owner().IsActiveSelf());
}

TEST_F(PresentationTest, AnEffectOfTheInterfaceLiesBehindTheViewsOfItsStack) {
    Do("CreateUIEffect Stack='=4'" + Object("Assets/Resources/Effect/Ambient/Fireflies.prefab"));
    const auto effect = QZTriggerSystem::Instance()->dicCreateObjectInfo["Fireflies"].at(0);
    EXPECT_TRUE(effect->IsDescendantOf(UI::Manager::modal()->Owner()));
    // Index 0 makes it the first child of the stack, ahead of the views that must cover it.
    EXPECT_EQ(effect->SiblingIndex(), 0);
}

TEST_F(PresentationTest, AnEffectOverAllViewsGoesWithItsScene) {
    Do("CreateUIEffect Stack='=6'" + Object("Assets/Resources/Effect/Ambient/Fireflies.prefab"));
    const auto effect = QZTriggerSystem::Instance()->dicCreateObjectInfo["Fireflies"].at(0);
    Steps(5);
    // The effect must outlast several steps, so that its absence below can be put down to the
    // destroyed view group.
    EXPECT_TRUE(effect && effect->IsActive());
    engine::DestroyNow(&UI::Manager::viewControllerGroup()->Owner()); // as between two scenes
    Steps(2);
    EXPECT_FALSE(effect);
}

TEST_F(PresentationTest, AScriptWaitsForItsHelpPagesButNotForItsFocus) {
    // Closing the page and clearing its whole stack are separate ways out, and either must release
    // the script.
    for (const bool isClosed : {true, false}) { // or its stack is cleared
        EXPECT_FALSE(Start({"ShowPopupTutorial OnOff='=True' TutorialScene='=1'"}));
        // Waiting a second after the page appears shows that the script is really held by the page
        // and not just slow to finish.
        Play("wait for OutGameTutorialUI \n wait 1s");
        EXPECT_FALSE(IsDone());
        const engine::Ref<ViewController> pages = SundriesFunc::FindUIView("OutGameTutorialUI");
        isClosed ? pages->Close() : pages->ViewStack()->ClearViewStack();
        WaitUntil(IsDone);
    }

    AnnounceUnits(Script(""), 5, {Ally()->uniqueID()});
    Do("QuestFocusUnit GroupID='#5' ShowArrow='=True'");
    // The action is over, but the focus it made is still in the scene.
    EXPECT_EQ(engine::Scenes::Find<FocusUIComponent>().size(), 1u);
}

TEST_F(PresentationTest, OnlyPropsWithTheTagPlayTheirClip) {
    // Both props hold the same clip and neither plays it unasked, so the tag alone can explain a
    // difference between them. The clip lifts y from 0 to 5 within 0.1 seconds.
    Serve({{"Own/Rise.anim", R"(AnimationClip { m_curves = [{ field = "position.y", keys = [(0, 0), (0.1, 5)] }] })"},
           {"Own/Props.prefab", R"(object Props {
                object Gate {
                    PlayAnimationComponent { animationTag = "Gate" }
                    ClipPlayer { m_clips = ["Own/Rise"], m_playAutomatically = false }
                }
                object Well {
                    PlayAnimationComponent { animationTag = "Well" }
                    ClipPlayer { m_clips = ["Own/Rise"], m_playAutomatically = false }
                }
            })"}});
    const auto props =
        engine::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/Own/Props.prefab"));
    Do("PlayAnimation AnimationTag='=Gate' AnimationName='=Rise'");
    // Enough steps to run past the last key, so the height can be compared with exactly 5.
    Steps(6);
    EXPECT_EQ(props->FindByName("Gate")->Position().y, 5);
    EXPECT_EQ(props->FindByName("Well")->Position().y, 0);
}

TEST_F(PresentationTest, AwayFromTheGachasStageNoShowComes) {
    EXPECT_FALSE(Start({"CreateGachaDirecting"}));
    EXPECT_FALSE(Start({"DestroyGachaDirecting"}));
    // The result of Start is left unchecked, since the wait below accepts a script that ends at
    // once or a little later.
    Start({"QuestStartPseudoGacha GachaType='=1' CharListTableID1='#1001'"});
    WaitUntil(IsDone);
    Play("wait gone GachaDirectingUI");
}

TEST_F(PresentationTest, WhatHasNothingToShowLetsTheScriptGoOn) {
    // The cart exists, so the MoveObject below lacks nothing but its area. In the same way the
    // focus action names a group to which no unit was announced.
    engine::GameObject::Make("Cart", &Stage().Owner());
    for (const char* action :
         {"ShowPopupTutorial OnOff='=False' TutorialScene='=1'", "MoveObject ObjectName='SystemValue.GameObject:Cart'",
          "QuestFocusUnit GroupID='#5' ShowArrow='=True'", "QuestSendStartLogByQuestID QuestID='#1502'",
          "PauseARSession", "DoARInterruptMode"})
        Do(action);
    // Unlike the actions above, this one holds the script.
    EXPECT_FALSE(Start({"QuestCheckLevelupUI"})) << "no level has been checked yet";
}

class SceneryTest : public PresentationTest {
protected:
    // No field is asked for, because each test here brings its own stage. The main camera and the
    // object pool are therefore set up by hand.
    SceneryTest() : PresentationTest(Field::None) {
        InstantiateText("object Camera { Camera { m_role = Main } GCamera {} }");
        ObjectPoolMng::Instance().InitializeActiveScenePool();
    }
};

TEST_F(SceneryTest, AScriptChangesTheLight) {
    // Moon belongs to the preset itself and Fair to its event 2, so each can be seen to appear at
    // its own moment.
    const auto stage = InstantiateText(R"(object Stage {
        QZStage {}  DefaultEnvironment {}  LightmapToPrefab {}
        IntegratedEnvironment {
            clearListEnv = false
            listEnvironment = [{ presetName = "Night", listVisibleObject = [@Moon]
                                 listEventVisibleObject = [{ eventID = 2, listVisibleObject = [@Fair] }] }]
        }
        object Moon {}
        object Fair {}
    })");
    Do("ChangeStageEnvPreset PresetName='=Night'");
    EXPECT_TRUE(stage->FindByName("Moon")->IsActive());
    EXPECT_FALSE(stage->FindByName("Fair")->IsActive());
    // Value 2 picks an event listed inside Night, so the preset has to be chosen before. The other
    // three changes each take 0.1, which is why steps pass before the checks.
    Start({"ApplyIntegratedEnvironmentPreset Value='#2'",
           "ChangeStageAmbientColor Duration='=0.1' Color='UserValue.Color:FF0000FF'",
           "ChangeCharGlobalColor Duration='=0.1' Color='UserValue.Color:0000FFFF'",
           "ChangeCharGlobalLight Duration='=0.1' Y='=3.0' DiffuseIntensity='#0.25' RimIntensity='#0.75'"});
    Steps(6);
    EXPECT_TRUE(stage->FindByName("Fair")->IsActive());
    EXPECT_EQ(engine::Environment::AmbientLight(), (engine::Color{1, 0, 0}));
    EXPECT_EQ(CharacterTint::currentColor(), (engine::Color{0, 0, 1}));
    // The action gives Y as 3 and no X or Z, and the direction is expected at length 1.
    EXPECT_EQ(CharacterViewLight::currentDirection(), engine::Vector3::Up());
    EXPECT_EQ(CharacterViewLight::currentRampRimIntensity(), 0.75f);
}

TEST_F(SceneryTest, TheLobbysGoodsAndUnitsComeAndGo) {
    engine::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/Stage/Garden/Garden.prefab"));
    const std::string slot = " BuildKey='#goods1'";
    // The area is tied to the key goods1 first, since the goods are then built by that key alone.
    Start({"InitLobbyDeco AreaName='@Hill'" + slot,
           "BuildLobbyDecoGoodsByTable DecoTableID='=90201' ShowHide='=True'" + slot});
    const auto prop = QZLobbyStage::Current()->DecoManager()->GetProp("goods1");
    ASSERT_TRUE(prop && prop->goBuild());
    // Hiding keeps the built object and makes it inactive, while building with ShowHide False,
    // further down, removes it altogether.
    Do("LobbyShowHideDeco ShowHide='=False'" + slot);
    EXPECT_FALSE(prop->goBuild()->IsActive());
    Do("BuildLobbyDecoGoodsByTable ShowHide='=False'" + slot);
    EXPECT_FALSE(prop->goBuild());

    const Actor guest = QZActor::CreateActor(Embercub, 1, {.usingType = UsingType::Lobby});
    AnnounceUnits(Script(""), 5, {guest->uniqueID()});
    // Hiding comes first: a unit that was never hidden would pass the check for being shown
    // without any action having worked.
    for (const bool shows : {false, true}) {
        Do(std::string("LobbyShowHideUnit GroupID='#5' Immediate='#True' ShowHide='=") + (shows ? "True'" : "False'"));
        Steps(2);
        // A hidden unit is known by its running Invisible_Loop action, not by an inactive object.
        EXPECT_EQ(guest->ExistMixedAction("Invisible_Loop"), !shows);
    }
}

} // namespace
} // namespace game
