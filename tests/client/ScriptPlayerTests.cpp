#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/assets/Picture.h"
#include "engine/draw/scene/Camera.h"
#include "engine/input/Input.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Instantiate.h"
#include "engine/platform/PeerTraffic.h"
#include "tests/ExpectedErrors.h"
#include "tests/client/RunningClient.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewController.h"

namespace game {
namespace {

class ScriptPlayerTest : public RunningClient {
protected:
    ScriptPlayerTest() {
        m_folder.Write("Content/Stall.prefab", R"(object Stall {
            Canvas {}
            object Cell { CanvasRect {} Label { m_text = "<b>100</b>\ncoins", m_takesTouches = false } }
            object Cell { CanvasRect {} Label { m_text = "Yes", m_takesTouches = false } }
            object Hidden { CanvasRect {} CanvasGroup { m_alpha = 0 } }
            object Covered { CanvasRect { m_sizeDelta = (100, 100) } Image {} }
            object Cover { CanvasRect { m_sizeDelta = (200, 200) } Image {} }
            object Grey {
                CanvasRect { m_anchoredPosition = (0, -300), m_sizeDelta = (100, 100) }
                Image { m_sprite = "UI/Kit/Mail" }
                Button { m_interactable = false }
            }
            object Far { CanvasRect { m_anchoredPosition = (2000, 0), m_sizeDelta = (100, 100) } Image {} }
            copy "UI/Parts/InputField" Field { CanvasRect { m_anchoredPosition = (0, 300) } }
        })");
        ServeContent();
        engine::Instantiate(engine::Resources::Load<engine::GameObject>("Stall"));
    }

    std::string FailureOf(std::string_view script) {
        try {
            Play(script);
            m_player.Finish();
            return "";
        } catch (const engine::Error& error) {
            return error.what();
        }
    }
};

TEST_F(ScriptPlayerTest, ALineFailsUnlessItComesTrue) {
    const std::pair<const char*, const char*> cases[] = {
        {"touch Stall/Cover", ""},
        {"touch Nothing", "after 10 s there is no Nothing"},
        {"touch Stall/Cvoer", "after 10 s there is no Stall/Cvoer; Cover comes near"},
        {"touch Grey", "after 10 s Grey can't be touched: it is grey"},
        {"touch Grey though grey", ""},
        {"expect Grey picture UI/Kit/Mail", ""},
        {"expect Grey picture UI/Kit/Coin", "after 10 s Grey shows \"UI/Kit/Mail\""},
        {"touch Covered", "after 10 s Covered can't be touched: a finger there meets Stall/Cover"},
        {"touch Far", "after 10 s Far can't be touched: it is off the screen"},
        {"wait for Hidden within 1s", "after 1 s there is no Hidden"},
        {"wait gone Cover within 1s", "after 1 s Cover is still there"},
        {"expect no Cover/Stall", ""},
        {"expect no Cell=Yes", "Cell=Yes is there"},
        {"expect Cell#1 \"100 coins\"", ""},
        {"expect Cell#1 1*s", ""},
        {"expect Cell#1 10 within 1s", "after 1 s Cell#1 shows \"100 coins\""},
        {"expect Cell#2 $BUILT_IN_EXIT_BTN_YES", ""},
        {"touch Field\ntype \"Mia 2\"\nkey Return\nexpect Field \"Mia 2\"", ""},
        {"wait 2", "line 1: the time is written as 1.5s, not as \"2\""},
        {"\ntuoch Cover", "line 2: there is no verb \"tuoch\"; touch comes near"},
        {"expect error rain", "no error with \"rain\" was logged"},
    };
    for (const auto& [script, failure] : cases)
        EXPECT_EQ(FailureOf(script), failure) << script;
}

TEST_F(ScriptPlayerTest, ATouchIsRepeatedOnceWhenSomethingComesBetweenPressAndRelease) {
    m_folder.Write("Content/Bell.prefab", R"(object Bell {
        Canvas {}
        object Rope { CanvasRect { m_anchoredPosition = (0, -500), m_sizeDelta = (100, 100) } Image {} Button {} }
        object Veil { CanvasRect { m_anchoredPosition = (0, -500), m_sizeDelta = (200, 200) } Image {} }
    })");
    ServeContent();
    const auto bell = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Bell"));
    int rings = 0;
    bell->GetComponentInChildren<engine::Button>()->Clicked().Add(engine::BoundEvent<>::Listener([&] { ++rings; }));
    int timesVeiled = 0;
    m_player.afterFrame = [&, veil = bell->FindByName("Veil")] {
        const std::span<const engine::Touch> touches = engine::Input::Touches();
        veil->SetActive(!touches.empty() && timesVeiled > 0);
        if (!touches.empty() && touches.front().phase == engine::TouchPhase::Ended) --timesVeiled;
    };
    for (const auto& [times, failure] :
         {std::pair{0, ""}, {1, ""}, {2, "twice something came between press and release of Rope"}}) {
        timesVeiled = times;
        EXPECT_EQ(FailureOf("wait 0.1s\ntouch Rope"), failure);
    }
    EXPECT_EQ(rings, 2);
}

TEST_F(ScriptPlayerTest, TheBackKeyWaitsForAViewThatIsStillComing) {
    m_folder.Write("Content/Fall.anim",
                   "AnimationClip { m_curves = [{ field = \"position.y\" keys = [(0, 900), (2, 0)] }] }");
    m_folder.Write("Content/Curtain.prefab", R"(object Curtain {
        CanvasRect {}
        ClipPlayer { m_clips = ["Fall", "Fall"] m_playAutomatically = false }
        AnimationPlayer {}
        ViewControllerInModal {}
    })");
    ServeContent();
    UI::Manager::Instance();
    Pass(0.1);
    engine::Instantiate(engine::Resources::Load<engine::GameObject>("Curtain"))->GetComponent<ViewController>()->Open();
    EXPECT_EQ(FailureOf("back\nwait gone Curtain within 3s"), "");
}

TEST_F(ScriptPlayerTest, AnObjectOfTheSceneIsTouchedWhereTheCameraShowsIt) {
    m_folder.Write("Content/Yard.prefab", R"(object Yard {
        object Camera { Camera { m_role = Main } }
        object Stone { position (1, -2, 10) }
        object Well { position (0, 0, 10) }
        object Gate { position (0, 0, -10) }
    })");
    ServeContent();
    engine::Instantiate(engine::Resources::Load<engine::GameObject>("Yard"));

    Play("touch Stone");
    const engine::Vector3 seen = engine::Camera::Main()->WorldToScreen({1.0f, -2.0f, 10.0f});
    EXPECT_LT(Distance(engine::Input::PointerPosition(), {seen.x, seen.y}), 1.0f);
    EXPECT_EQ(FailureOf("touch Well"), "after 10 s Well can't be touched: a finger there meets Stall/Cover");
    EXPECT_EQ(FailureOf("touch Gate"), "after 10 s Gate can't be touched: it is off the screen");
}

TEST_F(ScriptPlayerTest, APictureShowsTheWholeScreen) {
    Pass(0.1);
    const std::string file = m_folder.Path() + "/stall.png";
    ScriptPlayer::WritePicture(file);
    const std::optional<engine::Picture> picture = engine::Picture::FromBytes(*engine::Files::Read(file));
    ASSERT_TRUE(picture);
    EXPECT_EQ(std::pair(picture->Width(), picture->Height()), std::pair(720, 1280));
    EXPECT_NE(picture->At(360, 640), picture->At(360, 900)) << "the stall's cover and what is above it";
    EXPECT_THROW(ScriptPlayer::WritePicture(file + "/below.png"), engine::Error);
}

TEST_F(ScriptPlayerTest, AKeyThatTheSampleLacksIsAnError) {
    const ExpectedErrors expected("no text for the key");
    EXPECT_EQ(StringMng::Get("CHAR_DESC_1002"), "CHAR_DESC_1002");
    EXPECT_EQ(expected.Count(), 0u);
    StringMng::Get("CHAR_DESC_NOBODY");
}

TEST_F(ScriptPlayerTest, OnlyAnErrorThatIsExpectedMayBeLogged) {
    m_player.FailAtLoggedErrors();
    Play("expect error rain");
    engine::Log::Error("it rains");
    EXPECT_EQ(FailureOf("wait 1s"), "");
    engine::Log::SetEnabled(false);
    engine::Log::Error("it snows");
    EXPECT_EQ(FailureOf("wait 1s"), "an error was logged: it snows");
}

TEST_F(ScriptPlayerTest, TheClockDoesntOutrunAPeer) {
    Pass(0.1);
    const double start = engine::Clock::RealSinceStart();
    engine::PeerTraffic::Sent();
    Pass(0.5);
    EXPECT_GT(engine::Clock::RealSinceStart() - start, 0.4);
}

} // namespace
} // namespace game
