/*
 * Checks two components that react to the screen's size: one switches frames on for listed sizes,
 * the other moves its object to a point of the screen. The display is created before the screen,
 * so both see 41 by 60 from their start.
 */
#include "engine/content/Resources.h"
#include "engine/draw/device/Display.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "ui/framework/fitting/SetFrameForTargetResolution.h"

#include <gtest/gtest.h>

namespace game {

using engine::GameObject;
using engine::Ref;

TEST(ScreenSize, DecidesOnFramesAndPlaces) {
    engine::Classes::RegisterListed();
    TemporaryFolder folder;
    // One matching size is enough: (1, 1) fails, but (40.6, 60) is accepted for a width of 41. The
    // second entry lists no sizes and so never matches.
    folder.Write("Screen.prefab", R"(object Screen {
        SetFrameForTargetResolution { m_Data = [{ m_Frame = @Own, m_TargetScreenSizes = [(1, 1), (40.6, 60)] }, {}] }
        object Own {}
        object Edge { Anchor { pivot = Top } }
        object Middle { position (3, 4, 5), Anchor { pivot = Center } }
    })");
    engine::Resources::SetFolders({folder.Path()});
    engine::Engine engine;
    const engine::Display display(engine, {.width = 41, .height = 60});
    const Ref<GameObject> screen = engine::Instantiate(engine::Resources::Load<GameObject>("Screen"));
    EXPECT_FALSE(screen->FindByName("Own")) << "the template's frames go";
    for (auto& data : screen->GetComponent<SetFrameForTargetResolution>()->data()) {
        // The frame named in the prefab is already gone, so a new one is needed before Set can
        // switch it.
        data.m_Frame = GameObject::Make("Frame", screen);
        EXPECT_EQ(data.Set(), !data.m_TargetScreenSizes.empty());
        EXPECT_EQ(data.m_Frame->IsActive(), !data.m_TargetScreenSizes.empty());
    }
    engine.RunFrame();
    // 30 is half the height of 60, and 20 is half of 41 in whole units.
    EXPECT_EQ(screen->FindByName("Edge")->LocalPosition(), engine::Vector3(20, 30, 0));
    // The anchor replaces x and y, 3 and 4, but keeps the depth of 5.
    EXPECT_EQ(screen->FindByName("Middle")->LocalPosition(), engine::Vector3(0, 0, 5));
}

} // namespace game
