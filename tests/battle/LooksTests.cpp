/*
 * Tests how a dressed avatar looks: which hair and cap meshes it ends up with, how a tint reaches
 * its materials, which texture cell its face shows, and which light it starts from. The fixture
 * makes one avatar for each test. SetParts names a part and a build then puts it on the body, so
 * the mesh checks come after a build has ended.
 */
#include "assets/loader/AssetLoads.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/actors/looks/MAPartsBody.h"
#include "effects/environment/CharacterLighting.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "records/UserPartsData.h"
#include "tests/client/PlayerFixture.h"

namespace game {
namespace {

using TableEnum::Parts;

class LooksTest : public PlayerFixture {
protected:
    // None of these is in the text that dresses the avatar below, so putting one on is a real
    // change.
    static constexpr std::int32_t Tousled = 71011, Bob = 71031, Spiky = 71041, StrawHat = 76011;

    LooksTest() {
        ObjectPoolMng::Instance().InitializeActiveScenePool();
        m_avatar = QZActor::CreateUserCharacter(UserPartsData::FromText("1.71021.72011.73011.74011.75011.0.0"),
                                                {.usingType = UsingType::UI});
        m_body = m_avatar->GetComponent<MAPartsBody>();
    }

    /// Whether the part shows the mesh of that model, on the avatar's own bones.
    bool Wears(Parts type, const std::string& model) const {
        const auto shown = m_body->GetParts(type)->smr;
        const auto source =
            SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/Actor/Parts/" + model + ".prefab");
        // The bone check tells a part bound to this avatar's skeleton from one still tied to its
        // prefab's bones, which would have the right mesh but not follow the avatar.
        return shown && shown->Owner().IsActive() && shown->Bones().front()->IsDescendantOf(m_avatar->Owner()) &&
               shown->GetMesh() ==
                   source->GetComponentInChildren<engine::SkinnedRenderer>(engine::Search::WithInactive)->GetMesh();
    }

    engine::Ref<QZActor> m_avatar;
    engine::Ref<MAPartsBody> m_body;
};

TEST_F(LooksTest, HairFitsBelowACap) {
    m_body->SetParts(Parts::Cap, StrawHat);
    m_body->SetParts(Parts::Hair, Bob);
    m_body->SetParts(Parts::Hair, Bob); // said twice, it is still to be built
    m_body->BuildMesh(MAPartsBody::BlockedParts::Skip);
    EXPECT_TRUE(Wears(Parts::Cap, "Cap_Straw"));
    EXPECT_TRUE(Wears(Parts::Hair, "Hair_Bob_Capped"));

    m_body->SetParts(Parts::Cap, 0);
    // The same hair as before must now give another mesh, since the cap decides between
    // Hair_Bob_Capped and Hair_Bob.
    m_body->SetParts(Parts::Hair, Bob);
    m_body->BuildMesh(MAPartsBody::BlockedParts::Skip);
    EXPECT_FALSE(m_body->GetParts(Parts::Cap)->smr->Owner().IsActive());
    EXPECT_TRUE(Wears(Parts::Hair, "Hair_Bob"));
}

TEST_F(LooksTest, ATintColoursEveryPartUntilItIsTakenBack) {
    // Looks the material up at each call, so a material that was swapped by the tint or its
    // removal is seen too.
    const auto material = [&](Parts type) { return m_body->GetParts(type)->smr->Materials().front(); };
    m_body->ApplyTintColor({1, 0, 0, 1});
    for (const Parts type : {Parts::Hair, Parts::Top, Parts::Shoes})
        EXPECT_EQ(std::pair(material(type)->GetColor("_Color"), material(type)->GetFloat("_ColorFactor")),
                  std::pair(engine::Color(1, 0, 0, 1), 1.0f));
    m_avatar->RevertTintColor();
    EXPECT_EQ(material(Parts::Hair)->GetFloat("_ColorFactor"), 0.0f);
}

TEST_F(LooksTest, APartThatArrivesLateDoesNotReplaceANewerOne) {
    m_body->SetParts(Parts::Cap, 0);
    m_body->SetParts(Parts::Hair, Spiky);
    const engine::RoutineHandle late = engine::AsyncStepExecutor::Start(m_body->BuildMeshAsync());
    // If the build had already ended here, nothing would arrive late and the test would prove
    // nothing.
    ASSERT_TRUE(late.IsRunning());
    m_body->SetParts(Parts::Hair, Tousled);
    m_body->BuildMesh(MAPartsBody::BlockedParts::Build);
    WaitUntil([&] { return !late.IsRunning(); });
    EXPECT_TRUE(Wears(Parts::Hair, "Hair_Tousled"));
}

TEST_F(LooksTest, ABuildThatIsStoppedLeavesItsPartToTheNext) {
    m_body->SetParts(Parts::Hair, Spiky);
    engine::RoutineHandle build = engine::AsyncStepExecutor::Start(m_body->BuildMeshAsync());
    ASSERT_TRUE(build.IsRunning());
    build.Stop();
    // Hair is not set again, so Spiky must still count as unbuilt after the stop for this second
    // build to put it on.
    Run(m_body->BuildMeshAsync());
    EXPECT_TRUE(Wears(Parts::Hair, "Hair_Spiky"));
}

TEST_F(LooksTest, AFaceShowsTheCellsOfItsSequence) {
    const auto cell = [&] {
        return m_body->GetParts(Parts::Face)->smr->SharedMaterial()->GetTiling("_MainTex").offset;
    };
    const engine::Vector2 idle{0.0f, 2.0f / 3.0f};
    EXPECT_EQ(cell(), idle);
    m_avatar->faceControlBase()->SetFace("Hurt");
    Steps();
    EXPECT_EQ(cell(), (engine::Vector2{1.0f / 3.0f, 1.0f / 3.0f}));

    m_avatar->faceControlBase()->SetFaceIdle();
    // Counts only steps from the idle cell to another one, so the change back from the hurt face
    // is no blink. One blink could come from a sequence that plays once; two need a loop.
    int blinks = 0;
    for (int frame = 0; frame < 300; ++frame) {
        const bool wasOpen = cell() == idle;
        Steps();
        blinks += wasOpen && cell() != idle;
    }
    EXPECT_GE(blinks, 2) << "the idle sequence loops";
}

TEST_F(LooksTest, TheStandardLightIsThatOfTheDay) {
    // Clears the shared light first, so that the values below can only come from Initialize.
    CharacterViewLight::Set({}, nullptr, 0.0f, 0.0f);
    CharacterViewLight::Initialize();
    EXPECT_EQ(CharacterViewLight::currentRampTexture()->Name(), "Day");
    EXPECT_EQ(CharacterViewLight::currentRampRimIntensity(), 0.5f);
}

} // namespace
} // namespace game
