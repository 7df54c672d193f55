#include "camera/input/Gestures.h"
#include "camera/input/InputHandler.h"
#include "camera/input/TouchReceiver.h"
#include "camera/rig/LobbyCameras.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/Pointer.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "engine/input/Accelerometer.h"
#include "engine/input/InputState.h"
#include "engine/objects/Layers.h"
#include "tests/core/ClientFixture.h"
#include "tests/effects/TemplateText.h"

using namespace game;
using engine::GameObject;
using engine::Ref;
using engine::Vector2;
using Kind = engine::InputEvent::Kind;

namespace {

std::string g_told;

/// Notes its messages as "down@distance".
class Touched : public engine::Component {
    ENGINE_CLASS(Touched, engine::Component)

public:
    void OnTouchDown(const engine::RayHit& hit) {
        Note("down", hit);
        TouchReceiver::disableCurrentFrame = takes;
    }
    void OnTouchUp(const engine::RayHit& hit) { Note("up", hit); }

private:
    void Note(const char* what, const engine::RayHit& hit) const {
        g_told += std::string(what) + '@' + std::to_string(std::lround(hit.distance)) + ' ';
    }

    bool takes = false;
};
CLASS_TABLE(Touched, FIELD(takes), METHOD(OnTouchDown), METHOD(OnTouchUp))

class InputTest : public ClientFixture {
protected:
    InputTest() {
        const engine::ClassTable* const classes[] = {&Touched::Class()};
        engine::Classes::Register(classes);
        engine::Input::Join(*m_engine);
        engine::Pointer::Join(*m_engine);
        engine::Screen::SetSize(400, 400);
        engine::Layers::SetName(9, "PostUIObject");
        InstantiateText("object Eye { Camera { m_role = Main, m_nearPlane = 0.01 } GCamera {} }");
    }

    static void ListenToGestures() {
        const auto point = [](const char* name) {
            return engine::Callback<Vector2>([name](Vector2) { g_told += std::string(name) + ' '; });
        };
        const auto drag = [](const char* name) {
            return engine::Callback<DragInfo>([name](DragInfo drag) {
                g_told += name + std::to_string(std::lround(drag.delta.x)) + (drag.isFlick ? "! " : " ");
            });
        };
        InputHandler::AddTouchDownEvent(point("down"));
        InputHandler::AddTouchUpEvent(point("up"));
        InputHandler::AddShortTapEvent(point("tap"));
        InputHandler::AddLongTapEvent(InputHandler::LongTapHandler([](TapInfo) { g_told += "long "; }));
        InputHandler::AddDraggingStartEvent(drag("start"));
        InputHandler::AddDraggingEvent(drag("drag"));
        InputHandler::AddDraggingEndEvent(drag("end"));
    }

    /// So far to the right of the screen's middle, and then a frame of that length.
    void Finger(Kind kind, float right, double seconds = 0.05) {
        engine::InputState::Get().Push({.kind = kind, .position = {200.0f + right, 200.0f}});
        RunFrame(seconds);
    }
    std::string Tap() {
        Finger(Kind::FingerDown, 0);
        Finger(Kind::FingerUp, 0);
        return std::exchange(g_told, {});
    }
};

TEST_F(InputTest, TellsTapsFromDrags) {
    ListenToGestures();
    struct Case {
        std::vector<float> places; // one for each frame between the press and the release
        double frameSeconds;
        const char* told;
    };
    const Case cases[] = {
        {{}, 0.05, "down tap up "},
        {{0, 0, 0, 0}, 0.1, "down up "},
        {{0, 5, 5, 5, 5}, 0.25, "down long up "},
        {{14, 14, 14, 14}, 0.25, "down up "},
        {{10, 16, 16, 20}, 0.05, "down start16 drag4 end0! up "},
        {{30, 30, 30, 30}, 0.25, "down start30 end0 up "},
    };
    for (const Case& one : cases) {
        Finger(Kind::FingerDown, 0);
        for (const float place : one.places)
            Finger(Kind::FingerMove, place, one.frameSeconds);
        Finger(Kind::FingerUp, one.places.empty() ? 0 : one.places.back(), one.frameSeconds);
        EXPECT_EQ(std::exchange(g_told, {}), one.told);
    }
}

TEST_F(InputTest, AnInterruptedPressLeavesNothingToTheNext) {
    ListenToGestures();
    Finger(Kind::FingerDown, 0);
    InputHandler::ResetInputAxes();
    Finger(Kind::FingerUp, 0);
    EXPECT_EQ(std::exchange(g_told, {}), "down ");

    Finger(Kind::FingerDown, 0);
    InputHandler::Disable();
    Finger(Kind::FingerUp, 0, 2.0);
    InputHandler::Enable();
    EXPECT_EQ(Tap(), "down down tap up ");

    const auto rightButton = [&](Kind kind) {
        RunFrame();
        engine::InputState::Get().Push({.kind = kind, .number = 1});
        RunFrame();
    };
    rightButton(Kind::ButtonDown);
    InputHandler::Disable();
    rightButton(Kind::ButtonUp);
    InputHandler::Enable();
    Finger(Kind::Pointer, 50);
    EXPECT_EQ(g_told, "down ") << "the mouse moves on with no button held";
}

TEST_F(InputTest, TheInterfaceTakesPressesUnlessAThingIsLiftedAboveIt) {
    ListenToGestures();
    InstantiateText("object Canvas { Canvas {} object Panel { CanvasRect { m_sizeDelta = (100, 100) } Image {} } }");
    RunFrame();
    EXPECT_EQ(Tap(), "");
    InstantiateText("object Lifted { layer PostUIObject, position (0, 0, 5) BoxCollider {} }");
    EXPECT_EQ(Tap(), "down tap up ");
}

TEST_F(InputTest, ReceiversTellWhatWasHit) {
    const Ref<GameObject> both = InstantiateText(R"(object Both {
        Touched {} TouchReceiver {}
        object Far { position (0, 0, 7.5) BoxCollider {} }
        object Near { position (0, 0, 5.5) BoxCollider {} }
        object Walker { position (0, 0, 2) CapsuleMover {} }
        object OutOfReach { position (0, 0, 101) BoxCollider {} }
    })");
    RunFrame();
    EXPECT_EQ(Tap(), "down@7 down@5 up@7 up@5 ");

    both->GetComponent<TouchReceiver>()->detectNearestOnly = true;
    Finger(Kind::FingerDown, 0);
    Finger(Kind::FingerUp, 150);
    EXPECT_EQ(std::exchange(g_told, {}), "down@5 up@0 ") << "a press ends also beside the thing";

    Finger(Kind::FingerDown, 0);
    both->SetActive(false);
    both->SetActive(true); // as another one, out of a pool
    Finger(Kind::FingerUp, 150);
    EXPECT_EQ(std::exchange(g_told, {}), "down@5 ");

    TouchReceiver::disableAllReceiver = true;
    EXPECT_EQ(Tap(), "");
}

TEST_F(InputTest, AReceiverMayKeepAPressToItself) {
    InstantiateText("object First { position (0, 0, 3.5) BoxCollider {} Touched { takes = true } TouchReceiver {} }");
    InstantiateText("object Second { position (0, 0, 6.5) BoxCollider {} Touched {} TouchReceiver {} }");
    RunFrame();
    EXPECT_EQ(Tap(), "down@3 up@3 up@6 ");
}

TEST_F(InputTest, TappingOnWhereAPopupHasClosedTouchesNothingBehindIt) {
    InstantiateText("object Thing { position (0, 0, 5.5) BoxCollider {} Touched {} TouchReceiver {} }");
    const Ref<GameObject> canvas = InstantiateText(
        "object Canvas { Canvas {} object Popup { CanvasRect { m_sizeDelta = (100, 100) } Image {} Button {} } }");
    const Ref<GameObject> popup = canvas->Child(0);
    popup->GetComponent<engine::Button>()->Clicked().Add(
        engine::BoundEvent<>::Listener([&] { engine::Destroy(popup); }));
    RunFrame();
    EXPECT_EQ(Tap() + Tap() + Tap(), "");
    EXPECT_FALSE(popup);
    for (int frame = 0; frame < 10; ++frame)
        RunFrame(0.05);
    EXPECT_EQ(Tap() + Tap(), "down@5 up@5 down@5 up@5 ");
}

TEST_F(InputTest, TheLobbyCameraTurnsGlidesAndSpringsBack) {
    const Ref<GLobbyRootCamera> camera = GCamera::main()->SetActive<GLobbyRootCamera>();
    const auto turned = [&] { return -engine::DeltaAngle(0, camera->Owner().LocalEulerAngles().y); };
    const auto settle = [&] {
        for (int frame = 0; frame < 30; ++frame)
            RunFrame(0.1);
    };
    Finger(Kind::FingerDown, 0);
    Finger(Kind::FingerMove, 20);
    Finger(Kind::FingerMove, 60);
    RunFrame(0.05);
    EXPECT_NEAR(turned(), 4.59f, 0.01f); // 40 x 0.017 x 3 x 900 / 400
    Finger(Kind::FingerUp, 60);
    settle();
    EXPECT_NEAR(turned(), 4.59f * 5, 0.01f) << "the glide adds 0.8 + 0.64 + ... of the last step";

    camera->SetRotationAngle({-10, 10});
    Finger(Kind::FingerDown, 0);
    EXPECT_NEAR(turned(), 10.0f, 0.01f);
    Finger(Kind::FingerMove, 20);
    Finger(Kind::FingerMove, 190);
    RunFrame(0.05);
    EXPECT_NEAR(turned(), 13.0f, 0.01f);
    Finger(Kind::FingerUp, 190);
    settle();
    EXPECT_NEAR(turned(), 10.0f, 0.01f);

    camera->SetRotate(-10, 0.5f);
    RunFrame(0.25);
    EXPECT_NEAR(turned(), 0.0f, 0.01f);
    settle();
    TouchReceiver::disableAllReceiver = true;
    for (const auto& [kind, place] :
         {std::pair(Kind::FingerDown, 0), {Kind::FingerMove, 20}, {Kind::FingerMove, 90}, {Kind::FingerUp, 90}})
        Finger(kind, static_cast<float>(place));
    settle();
    EXPECT_NEAR(turned(), -10.0f, 0.01f) << "nor does the glide of an earlier drag come again";

    const Ref<GameObject> toTheLeft = GameObject::Make("Thing");
    toTheLeft->SetPosition(camera->Owner().Position() + engine::Vector3{-3, 0, 3});
    camera->SetTargetRotation(*toTheLeft, 5);
    EXPECT_NEAR(turned(), 50.0f, 0.01f);
    camera->SetTargetRotation(toTheLeft->Position(), 40);
    EXPECT_NEAR(turned(), 5.0f, 0.01f);
    camera->SetTargetRotation(toTheLeft->Position(), 5);
    EXPECT_NEAR(turned(), 10.0f, 0.01f) << "a point is looked at as far as the limits let";
}

TEST_F(InputTest, CirclesAreToldFromStrokes) {
    const auto pad = InstantiateText(R"(object Canvas { Canvas {} object Pad {
        CanvasRect { m_sizeDelta = (400, 400) } Image {}
        CircleGesture {} CircleGestureImmediate { pivotOffset = @Pad, pivotType = BottomLeft }
    } })")
                         ->Child(0);
    float dialled = 0.0f;
    pad->GetComponent<CircleGesture>()->onApplyGesture.Add(
        engine::Callback<bool>([](bool clockwise) { g_told += clockwise ? "right " : "left "; }));
    pad->GetComponent<CircleGestureImmediate>()->onApplyGesture.Add(engine::Callback<bool, float>(
        [&](bool clockwise, float degrees) { dialled += clockwise ? degrees : -degrees; }));
    const auto draw = [&](float degreesEachStep, float height) {
        for (int step = 0; step <= 15; ++step) {
            const float angle = engine::Radians(degreesEachStep * static_cast<float>(step));
            const Kind kind = step == 0 ? Kind::FingerDown : step == 15 ? Kind::FingerUp : Kind::FingerMove;
            engine::InputState::Get().Push(
                {.kind = kind, .position = {200 + 100 * std::sin(angle), 200 + height * std::cos(angle)}});
            RunFrame();
        }
        return std::exchange(g_told, {});
    };
    RunFrame();
    EXPECT_EQ(draw(30, 100), "right ");
    EXPECT_NEAR(dialled, 300.0f, 0.1f) << "the first five steps only gather";
    EXPECT_EQ(draw(-30, 100), "left ");
    EXPECT_NEAR(dialled, 0.0f, 0.1f);
    EXPECT_EQ(draw(30, 20), "");
}

TEST_F(InputTest, AShakeIsTwoOppositeJoltsInQuickSuccession) {
    int shakes = 0;
    GameObject::Make("Phone")->AddComponent<ShakeDetector>()->shakeListener.Add(engine::Callback<>([&] { ++shakes; }));
    const auto jolt = [&](float strength, double seconds) {
        engine::Accelerometer::SetReading({strength, 0, 0});
        RunFrame(seconds);
    };
    jolt(3, 0.1);
    jolt(-3, 0.3);
    jolt(1, 0.05);
    EXPECT_EQ(shakes, 0);
    jolt(3, 0.05);
    EXPECT_EQ(shakes, 1);
}

} // namespace
