#include "camera/rig/AnimationCameras.h"
#include "camera/rig/LobbyCameras.h"
#include "camera/rig/SimpleCameras.h"
#include "effects/camera/CameraEffects.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "tests/core/ClientFixture.h"
#include "tests/effects/TemplateText.h"

using namespace game;
using engine::Ref;

namespace {

/// Counts its frames, and is over after so many.
class CountedEffect : public CEBase {
public:
    CountedEffect(std::string& told, char name, int frames)
        : CEBase(0.0f, VariationType::Decrease, nullptr), m_told(told), m_name(name), m_frames(frames) {}

    void Process() override {
        m_told += m_name;
        destroy = --m_frames == 0;
    }
    void Deactive(GCameraBase&) override { m_told += '.'; }

private:
    std::string& m_told;
    char m_name;
    int m_frames;
};

/// Not all of its settings are numbers.
class SignpostCamera : public GCameraBase {
    ENGINE_CLASS(SignpostCamera, GCameraBase)

public:
    std::string sign;
    std::vector<std::string> places;
    engine::BoundEvent<> onRead;
};
CLASS_TABLE(SignpostCamera, FIELD(sign), FIELD(places), FIELD(onRead))

class CameraTest : public ClientFixture {
protected:
    CameraTest() {
        engine::Screen::SetSize(1080, 1920);
        m_rig = InstantiateText("object Eye { Camera { m_role = Main } GCamera {} }")->GetComponent<GCamera>();
    }

    void SwitchToTen(ActiveCameraEffect effect, float seconds) {
        const auto design =
            InstantiateText("object Design { position (10, 0, 0) Camera { m_fieldOfView = 60 } GStaticCamera {} }");
        m_rig->SetActive<GStaticCamera>(effect, seconds)->Clone(*design->GetComponent<GCameraBase>());
    }
    float XAfter(double seconds) {
        RunFrame(seconds);
        return m_rig->Owner().Position().x;
    }

    Ref<GCamera> m_rig;
};

TEST_F(CameraTest, NarrowScreensWidenTheView) {
    SwitchToTen(ActiveCameraEffect::None, 0.0f);
    for (const auto& [height, degrees] : {std::pair(600, 60.0f), {1800, 60.0f}, {1920, 62.42f}, {2340, 70.09f}}) {
        engine::Screen::SetSize(1080, height);
        RunFrame();
        EXPECT_NEAR(m_rig->cameraBase()->FieldOfView(), degrees, 0.01f) << height;
    }
}

TEST_F(CameraTest, AKindGlidesInOrHoldsTheOldPose) {
    m_rig->SetEmptyCamera();
    RunFrame();
    SwitchToTen(ActiveCameraEffect::MovePosition, 1.0f);
    EXPECT_NEAR(XAfter(0.25), 0.91f, 0.01f);
    EXPECT_NEAR(XAfter(0.25), 5.0f, 0.01f);
    XAfter(0.25);
    EXPECT_EQ(XAfter(0.25), 10.0f);
    EXPECT_FALSE(m_rig->activeCamera()->DoActiveEffect());

    m_rig->SetEmptyCamera();
    EXPECT_EQ(m_rig->activeCamera()->targetFov, 60.0f);
    m_rig->Owner().SetPosition({2, 0, 0});
    m_rig->SetActive<GStaticCamera>(ActiveCameraEffect::Fade, 0.5f);
    EXPECT_EQ(XAfter(0.25), 2.0f);
    EXPECT_EQ(XAfter(0.25), 2.0f);
    EXPECT_NEAR(m_rig->cameraBase()->FieldOfView(), 62.42f, 0.01f);
    EXPECT_EQ(XAfter(0.25), 10.0f);
    EXPECT_EQ(m_rig->Owner().GetComponents<GCameraBase>().size(), 2u);
}

TEST_F(CameraTest, AKindKeepsTheTextsOfATemplateThatHasGone) {
    const std::string sign = "To the landing, past the old lantern";
    const auto design = InstantiateText("object Design { Camera {} }");
    const auto settings = design->AddComponent<SignpostCamera>();
    settings->sign = sign;
    settings->places = {"landing", "lantern"};
    settings->onRead.SetBindings({{.target = m_rig, .method = sign, .argument = {}}});
    settings->onRead.Add(engine::Callback<>([] {}));
    const Ref<SignpostCamera> kind = m_rig->SetActive<SignpostCamera>();
    kind->Clone(*settings);
    engine::DestroyNow(design);
    RunFrame();
    EXPECT_EQ(kind->sign, sign);
    EXPECT_EQ(kind->places.size(), 2u);
    EXPECT_EQ(kind->onRead.Bindings().at(0).method, sign);
    EXPECT_EQ(kind->onRead.AddedCount(), 0u) << "who listens to the template doesn't listen to its copy";
}

TEST_F(CameraTest, EffectsEndWithTheirKindUnlessTheyAreKept) {
    std::string told;
    const Ref<GCameraBase> kind = m_rig->SetActive<GStaticCamera>();
    kind->AddEffect(std::make_unique<CountedEffect>(told, 'a', 1));
    kind->AddEffect(std::make_unique<CountedEffect>(told, 'b', 9));
    RunFrame();
    m_rig->SetActive(GEmptyCamera::Class(), ActiveCameraEffect::None, 0.0f, DeactiveEffects::Keep);
    RunFrame();
    EXPECT_EQ(told, "a.b");
    m_rig->SetActive<GStaticCamera>();
    RunFrame();
    m_rig->SetEmptyCamera();
    EXPECT_EQ(told, "a.bb.");
}

TEST_F(CameraTest, AFlightTellsOnceWhenItIsNear) {
    int told = 0;
    m_rig->SetActive<GLobbyZoomInCamera>()->SetTarget(
        {12, 0, 0}, 2.0f, {.seconds = 1.0f, .transparentFactor = 0.3f, .transitionEnd = [&] { ++told; }});
    XAfter(0.25);
    EXPECT_NEAR(XAfter(0.25), 5.0f, 0.01f);
    EXPECT_EQ(told, 0);
    XAfter(0.25);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(XAfter(0.25), 10.0f);
    EXPECT_EQ(told, 1);
    m_rig->SetActive<GLobbyZoomInCamera>()->SetTarget({22, 0, 0}, 2.0f, {});
    EXPECT_EQ(XAfter(0.25), 20.0f);
}

TEST_F(CameraTest, WhoeverBorrowsTheCameraLastHasItAndTheChosenKindIsBackAfterAll) {
    const int one = 0, other = 0;
    m_rig->SetActive<GStaticCamera>();
    m_rig->Lend(&one);
    m_rig->ChangeClipPlanes(&one, {1, 50});
    m_rig->Lend(&other);
    m_rig->ChangeClipPlanes(&other, {2, 60});
    m_rig->GiveBack(&one);
    m_rig->RestoreClipPlanes(&one);
    EXPECT_TRUE(m_rig->IsActive<GEmptyCamera>());
    EXPECT_EQ(m_rig->cameraBase()->FarPlane(), 60);
    m_rig->SetActive<GLobbyRootCamera>(); // a script's choice
    m_rig->Lend(&other);
    m_rig->GiveBack(&other);
    m_rig->RestoreClipPlanes(&other);
    EXPECT_TRUE(m_rig->IsActive<GLobbyRootCamera>());
    EXPECT_GT(m_rig->cameraBase()->FarPlane(), 60);
}

TEST_F(CameraTest, AFlightThatHasArrivedHoldsItsPlaceAndView) {
    m_rig->SetActive<GLobbyZoomInCamera>()->SetTarget({10, 0, 0}, {1, 0, 0}, {.seconds = 0.25f});
    const float fieldOfView = m_rig->cameraBase()->FieldOfView();
    XAfter(0.5);
    const Ref<MixAniToCamera> mix = m_rig->Owner().AddComponent<MixAniToCamera>();
    mix->Initialize(InstantiateText("object Rig { object Node { position (1, 0, 0) } }"));
    mix->Play("", false);
    XAfter(0.25);
    EXPECT_EQ(XAfter(0.25), 11.0f) << "the clip's way adds up";
    mix->Stop();

    m_rig->Lend(this);
    m_rig->Owner().SetPosition({0, 5, 0});
    m_rig->activeCamera()->targetFov = 20;
    RunFrame();
    m_rig->GiveBack(this, ActiveCameraEffect::MovePosition, 0.5f);
    XAfter(0.25);
    EXPECT_EQ(XAfter(0.25), 10.0f);
    EXPECT_EQ(m_rig->cameraBase()->FieldOfView(), fieldOfView);
}

TEST_F(CameraTest, TheEmptyKindStaysWhereItIsPut) {
    m_rig->SetEmptyCamera();
    m_rig->Owner().SetPosition({3, 4, 5});
    m_rig->activeCamera()->AddEffect(std::make_unique<CEQuake>(1.0f, 0.1f, 0.9f, 2.0f, nullptr));
    bool wasShaken = false;
    for (int frame = 0; frame < 10; ++frame)
        wasShaken |= XAfter(0.125) != 3.0f;
    EXPECT_TRUE(wasShaken);
    EXPECT_EQ(m_rig->Owner().Position(), (engine::Vector3{3, 4, 5}));
}

TEST_F(CameraTest, ARigMovesAKindAndPlacesTheEmptyOne) {
    const Ref<MixAniToCamera> mix = m_rig->Owner().AddComponent<MixAniToCamera>();
    m_rig->SetEmptyCamera();
    mix->Initialize(InstantiateText("object Rig { object Node { position (1, 0, 0) } }"));
    mix->Play("", false);
    XAfter(0.25);
    EXPECT_EQ(XAfter(0.25), 1.0f);
    SwitchToTen(ActiveCameraEffect::None, 0.0f);
    XAfter(0.25);
    EXPECT_EQ(XAfter(0.25), 11.0f);
}

TEST_F(CameraTest, ALeavingCameraDoesNotTakeItsSuccessorAlong) {
    const auto successor = InstantiateText("object Next { Camera {} GCamera {} }");
    engine::DestroyNow(&m_rig->Owner());
    EXPECT_EQ(GCamera::main(), successor->GetComponent<GCamera>());
}

} // namespace
