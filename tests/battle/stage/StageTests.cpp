#include "battle/actors/control/MAMovementBase.h"
#include "camera/rig/SimpleCameras.h"
#include "engine/draw/scene/ImageEffects.h"
#include "engine/objects/Layers.h"
#include "engine/objects/Scenes.h"
#include "engine/physics/Rays.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "tests/battle/BattleFixture.h"

namespace game {
namespace {

class StageTest : public BattleFixture {
protected:
    StageTest() { engine::DestroyNow(&Stage().Owner()); }

    /// A stage with that template, whose id is 1.
    void AddStage(const std::string& body) {
        Serve({{"Own.prefab", "object Own { " + body + " }"}});
        AddRows("StageTable", "99,Own,,");
        AddRows("StageList", "1,1,0,0,0,0,99,0,,1,,,0,0,0,0,,0,0,,0,0,0,0", "area");
    }
    /// The depths of the stage's cameras that draw; the one that clears has a star.
    static std::string Drawing() {
        std::string depths;
        for (const engine::Ref<engine::Camera>& camera : Stage().stageCameraList())
            if (camera->IsActiveAndEnabled())
                depths +=
                    engine::Format("{0}{1} ", camera->Depth(), camera->Clear() == engine::ClearMode::Color ? "*" : "");
        return depths;
    }

    engine::Ref<engine::Camera> m_mainCamera = GCamera::main()->cameraBase();
};

TEST_F(StageTest, BothWaysOfMakingItGiveGroundMusicAndMobs) {
    engine::Ref<QZStage> stage;
    for (const bool atOnce : {true, false}) {
        if (atOnce)
            stage = QZStage::CreateStage(FirstStage);
        else
            Run(QZStage::CreateStageAsync(FirstStage, [&](engine::Ref<QZStage> made) { stage = made; }));
        ASSERT_TRUE(stage);
        Steps();
        EXPECT_NEAR(stage->GetTerrainHeight({0, 3, 0}), 0.005f, 0.0001f);
        EXPECT_EQ(stage->GetTerrainHeight({0, 9.5f, 0}), 9.5f);
        EXPECT_TRUE(stage->GetReserveBGM(0) && stage->GetReserveBGM(1) && !stage->GetReserveBGM(2));
        EXPECT_EQ(stage->monsterControl().GetCharListTableIDByTriggerMobID(2), Capling);
        const auto step = stage->OriginateAttributeEvent(stage->Owner(), TableEnum::UnitAttributeType::Normal,
                                                         AttributeEventType::Walk);
        EXPECT_EQ(static_cast<bool>(step.soundLoaded), atOnce) << "the two ways read different rows";
        const auto playing = [] {
            return std::ranges::count_if(engine::Scenes::Find<engine::AudioSource>(), &engine::AudioSource::IsPlaying,
                                         [](const auto& source) -> const engine::AudioSource& { return *source; });
        };
        const auto before = playing();
        stage->OriginateAttributeEvent(stage->Owner(), TableEnum::UnitAttributeType::Normal, AttributeEventType::Walk,
                                       {}, engine::Vector3::One());
        EXPECT_EQ(playing() - before, atOnce ? 1 : 0);
        engine::DestroyNow(&stage->Owner());
    }
}

TEST_F(StageTest, WhatIsMissingLeavesNoHalfMadeStage) {
    AddStage("QZStage {}");
    const ExpectedErrors expected("lacks");
    EXPECT_FALSE(QZStage::CreateStage(1));
    EXPECT_FALSE(QZStage::CreateStage(2));
    int calls = 0;
    Run(QZStage::CreateStageAsync(1, [&](engine::Ref<QZStage> made) { calls += made ? 10 : 1; }));
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(QZStage::currentStage());
}

TEST_F(StageTest, ALayersCameraRunsWhileTheLayerHasUsers) {
    const auto bloom = m_mainCamera->Owner().AddComponent<engine::Bloom>();
    const std::uint32_t maskBefore = m_mainCamera->LayerMask();
    AddStage("QZStage {} QZTriggerSystem {}");
    QZStage::CreateStage(1);
    Steps();
    EXPECT_EQ(Drawing(), "1* 3 ");
    EXPECT_EQ(m_mainCamera->LayerMask(), 0u);
    EXPECT_TRUE(Stage().GetCameraCullingMask(CameraIndex::Actor) & engine::Rays::MaskOf({"Effect"}));

    Stage().RemoveUsingLayerCount(engine::Layers::Find("EffectLayer0"), 5);
    for (const char* layer : {"EffectLayer0", "Terrain_Transparent", "Effect_Exclusive", "PostUIObject"})
        Stage().AddUsingLayerCount(engine::Layers::Find(layer), 1);
    Steps();
    EXPECT_EQ(Drawing(), "0* 1 3 4 6 11 ");

    Stage().SetActiveCamera(CameraIndex::All, false);
    Stage().SetActiveCamera(CameraIndex::Actor, true);
    Stage().SetActiveCamera(CameraIndex::All, true);
    EXPECT_TRUE(bloom->IsForcedOff()) << "one camera was active already";
    Stage().SetActiveCamera(CameraIndex::All, false);
    Stage().SetActiveCamera(CameraIndex::All, true);
    EXPECT_FALSE(bloom->IsForcedOff());

    Stage().SetActiveCamera(CameraIndex::All, false);
    engine::DestroyNow(&Stage().Owner());
    EXPECT_FALSE(bloom->IsForcedOff());
    EXPECT_EQ(m_mainCamera->Owner().ChildCount(), 0u);
    EXPECT_EQ(m_mainCamera->LayerMask(), maskBefore);
    EXPECT_EQ(QZStage::GetUsingLayerObjectCount("EffectLayer0"), 0);
}

TEST_F(StageTest, TransparentTerrainSortsWithEffectsAndMakesWayForTheLayerAboveIt) {
    AddStage("QZStage {} QZTriggerSystem {} object Mist { layer Terrain_Transparent, MeshRenderer {} }");
    const auto mist = QZStage::CreateStage(1)->Owner().FindByName("Mist");
    Steps();
    EXPECT_EQ(Stage().GetCameraCullingMask(CameraIndex::EffectAndTerrainTransparent),
              engine::Rays::MaskOf({"Terrain_Transparent", "Effect"}));
    EXPECT_EQ(QZStage::GetUsingLayerObjectCount("Terrain_Transparent"), 1);

    Stage().CalculateStageEffectLayer(QZStage::CheckVisible::No); // in the frame in which an effect begins
    Stage().AddUsingLayerCount(engine::Layers::Find("EffectLayer1"), 1);
    Steps();
    EXPECT_EQ(engine::Layers::Name(mist->Layer()), "Terrain");
    EXPECT_EQ(Drawing(), "1* 2 3 4 ");
    Stage().RemoveUsingLayerCount(engine::Layers::Find("EffectLayer1"), 1);
    Steps();
    EXPECT_EQ(engine::Layers::Name(mist->Layer()), "Terrain_Transparent");
}

TEST_F(StageTest, ADefinedCameraGivesTheRigItsPose) {
    QZStage::CreateStage(FirstStage);
    EXPECT_FALSE(Stage().ActiveDefineCamera("Nowhere", ActiveCameraEffect::None, 0));
    EXPECT_TRUE(Stage().ActiveDefineCamera("Close", ActiveCameraEffect::None, 0));
    Steps(2);
    EXPECT_LT(Distance(m_mainCamera->Owner().Position(), Stage().GetDefineCamera("Close")->Owner().Position()), 0.001f);
    EXPECT_EQ(Stage().stageCameraList()[3]->FieldOfView(), m_mainCamera->FieldOfView());
}

TEST_F(StageTest, MobsComeFromTheFirstSoundRowOfTheirId) {
    AddStage("QZStage {} QZTriggerSystem {}");
    AddRows("StageBalance",
            "1,1,4040,1,1,1,10000,10000,10000,10000,0,1,0,1,1,false\n"
            "2,1,1001,1,1,1,30000,10000,10000,10000,0,2,0,1,1,false\n"
            "3,1,1002,1,3,1,10000,10000,10000,10000,0,1,0,1,1,false\n"
            "4,1,1003,2,3,1,10000,10000,10000,10000,0,1,0,1,1,false",
            "stageID");
    const QZStageMonsterControl& mobs = QZStage::CreateStage(1)->monsterControl();
    const Actor mob = mobs.CreateActorByTriggerMobID(1, OtherTeam);
    EXPECT_EQ(mob->charListTableID(), Embercub);
    EXPECT_EQ(mob->triggerMobID, 1);
    EXPECT_EQ(mob->stateBase()->scaleFactor, 2.0f);
    EXPECT_NEAR(StatusOf(mob).maxHp, 3 * StatusOf(Ally(Embercub)).maxHp, 3);
    EXPECT_TRUE(mob->needBattleUnitHUD);
    EXPECT_FALSE(mobs.CreateActorByTriggerMobID(2, OtherTeam)->needBattleUnitHUD);
    EXPECT_EQ(mobs.GetMonsterInfoByMobType(TableEnum::mobType::lastBoss)->charTableID, Mosshorn);
    EXPECT_FALSE(mobs.CreateActorByTriggerMobID(3, OtherTeam));

    Stage().SetActorLimitVelocity(2, -5);
    Stage().ApplyActorVelocity(mob, {0, 0, 9}, {0, 0, -8}, engine::Vector3::Forward());
    EXPECT_EQ(mob->movementBase()->GetVelocity().z, 2.0f);
    EXPECT_EQ(mob->movementBase()->GetVelocityResistance().z, -5.0f);
}

/// A preset adds the bloom after the stage has made its cameras.
TEST_F(StageTest, BloomRestsWhileTheStageIsCovered) {
    const auto stage = QZStage::CreateStage(FirstStage);
    Steps(2);
    const auto bloom = GCamera::main()->GetComponent<engine::Bloom>();
    ASSERT_TRUE(bloom);
    stage->SetActiveCamera(CameraIndex::All, false);
    EXPECT_TRUE(bloom->IsForcedOff());
    stage->SetActiveCamera(CameraIndex::All, true);
    EXPECT_FALSE(bloom->IsForcedOff());
}

} // namespace
} // namespace game
