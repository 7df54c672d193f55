/*
 * Checks how a logo is blended into a picture and how a screenshot gets from the request to a
 * saved file. Capture only places the request; a later frame calls back with the path or reports
 * the failure. In between, the graphics options are raised, and they have to return to the
 * player's choice afterwards.
 */
#include "core/log/TakeScreenShot.h"

#include "core/prefs/GameOption.h"
#include "engine/base/Files.h"
#include "engine/draw/device/Display.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "tests/ExpectedErrors.h"
#include "tests/core/ClientFixture.h"

using engine::Color;
using engine::Color32;
using engine::Picture;
using game::TakeScreenShot;

namespace {

TEST(WatermarkTest, LiesOverTheUpperRightCorner) {
    Picture picture(4, 4, Color32(0, 0, 255));
    Picture logo(2, 1);
    logo.Set(0, 0, Color32(255, 0, 0, 255));
    logo.Set(1, 0, Color32(255, 0, 0, 51));
    // Row 0 is the lowest, so the logo lands in row 4 - 1 - 0 = 3. It starts in column 4 - 2 - 1 =
    // 1, which leaves one column free on the right.
    TakeScreenShot::MergeWatermark(picture, logo, 1, 0);
    EXPECT_EQ(picture.At(1, 3), Color32(255, 0, 0));
    // An alpha of 51 is a fifth of 255: red becomes 51 and four fifths of the blue, 204, remain.
    EXPECT_EQ(picture.At(2, 3), Color32(51, 0, 204));
    EXPECT_EQ(picture.At(3, 3), Color32(0, 0, 255));
    EXPECT_EQ(picture.At(1, 2), Color32(0, 0, 255));

    // The logo would start in row 4 - 9 - 3 = -8 and so reaches only row 0. What lies outside is
    // cut off, and row 3 keeps its red.
    TakeScreenShot::MergeWatermark(picture, Picture(9, 9, Color32(0, 255, 0)), 0, 3); // larger than the picture
    EXPECT_EQ(picture.At(0, 0), Color32(0, 255, 0));
    EXPECT_EQ(picture.At(1, 3), Color32(255, 0, 0));

    Picture clear(1, 1, {});
    TakeScreenShot::MergeWatermark(clear, Picture(1, 1, Color32(9, 9, 9, 0)), 0, 0);
    EXPECT_EQ(clear.At(0, 0), Color32(0, 0, 0, 0));
}

class TakeScreenShotTest : public ClientFixture {
protected:
    TakeScreenShotTest() {
        // SDL reads this when its video part starts, so it must be set before the display is made.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        m_display.emplace(*m_engine, engine::DisplayOptions{.title = "Test", .width = 60, .height = 100});
        m_camera = engine::GameObject::Make("Eye")->AddComponent<engine::Camera>();
        m_camera->SetClearColor(Color(1.0f, 0.0f, 0.0f));
    }

    void Capture(const engine::Ref<engine::Camera>& camera) {
        // The callbacks hold this fixture, so a frame has to finish the request while the test is
        // still running.
        TakeScreenShot::Instance()->Capture(
            "QZ", camera, [this](const std::string& path) { m_paths.push_back(path); }, [this] { ++m_failures; });
    }
    // Gives an empty picture for a file that is missing or can't be decoded, so a test fails on
    // the size and doesn't crash.
    static Picture Load(const std::string& path) {
        const auto bytes = engine::Files::Read(path);
        return bytes ? Picture::FromBytes(*bytes).value_or(Picture()) : Picture();
    }

    std::optional<engine::Display> m_display;
    engine::Ref<engine::Camera> m_camera;
    std::vector<std::string> m_paths;
    int m_failures = 0;
};

TEST_F(TakeScreenShotTest, SavesTheScreenAtTwiceItsSize) {
    game::GameOption& options = game::GameOption::Instance();
    // Starts from low settings, or neither the raising nor the return could be seen.
    options.SetQualityLevel(game::QualityLevelEnum::Low);
    options.SetResolutionType(game::ResolutionEnum::Low);
    const int width = engine::Screen::Width();
    Capture(nullptr);
    EXPECT_EQ(options.qualityLevel(), game::QualityLevelEnum::High);
    // The options are raised as soon as Capture returns, and the saved picture is twice this
    // width, not twice the player's.
    const int raisedWidth = engine::Screen::Width();
    Capture(m_camera); // while the first is still being taken
    RunFrame();
    ASSERT_EQ(m_paths.size(), 2U);
    const Picture picture = Load(m_paths.front());
    ASSERT_EQ(picture.Width(), 2 * raisedWidth);
    EXPECT_GT(picture.At(5, 5).r, 250);
    EXPECT_EQ(options.qualityLevel(), game::QualityLevelEnum::Low);
    EXPECT_EQ(engine::Screen::Width(), width);
}

TEST_F(TakeScreenShotTest, APictureThatCannotBeSavedHasFailed) {
    const ExpectedErrors expected("Not a directory");
    // A plain file in the folder's place makes it impossible to write anything below it.
    m_folder.Write("persistent/Pictures", "a file where the folder should be");
    Capture(nullptr);
    RunFrame();
    EXPECT_TRUE(m_paths.empty());
    EXPECT_EQ(m_failures, 1);
}

} // namespace
