/*
 * Lets a camera draw into a texture that is shown by an image, with the texture's size following
 * the image. The setter connects the two: it is given the object with the camera and holds the
 * image. While the image has no size it stays disabled, and once it has one, the camera's target
 * and aspect are derived from it over the next frames.
 */
#include "engine/canvas/Canvas.h"
#include "engine/content/Resources.h"
#include "engine/draw/device/Display.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "ui/framework/fitting/DynamicRenderTexture.h"

#include <gtest/gtest.h>

namespace game {

using engine::GameObject;
using engine::Ref;

TEST(DynamicRenderTexture, ReachesItsImageOnceThatHasASize) {
    // The component names in the prefab text can be resolved only after their classes are
    // registered.
    engine::Classes::RegisterListed();
    TemporaryFolder folder;
    folder.Write("Screen.prefab", R"(object Screen {
        object Model { Camera { m_projection = Orthographic } DynamicRenderTexture { cam = @Model:Camera } }
        object Picture {
            CanvasRect { m_sizeDelta = (0, 0) }
            RawImage {}
            SetDynamicRenderTexture { rawImage = @Picture:RawImage }
        }
    })");
    engine::Resources::SetFolders({folder.Path()});
    engine::Engine engine;
    const Ref<GameObject> screen = engine::Instantiate(engine::Resources::Load<GameObject>("Screen"));
    const Ref<engine::RawImage> image = screen->FindByPath("Picture")->GetComponent<engine::RawImage>();
    const auto setter = image->GetComponent<SetDynamicRenderTexture>();
    setter->SetTargetDynamicRT(screen->FindByPath("Model"));
    engine.RunFrames(2);
    // The model is already set, but an area of 0 by 0 allows no texture, so the image is kept from
    // drawing.
    EXPECT_FALSE(image->IsEnabled());

    image->Place().SetSize({300, 200});
    engine.RunFrames(2);
    EXPECT_TRUE(image->IsEnabled());
    const auto camera = screen->FindByPath("Model")->GetComponent<engine::Camera>();
    EXPECT_EQ(image->GetTexture(), camera->Target());
    EXPECT_EQ(camera->Target()->Width(), 300);
    // 300 / 200 = 1.5, taken from the image and not from the screen.
    EXPECT_EQ(camera->Aspect(), 1.5f);

    const auto other = GameObject::Make("Other", screen)->AddComponent<engine::RawImage>();
    other->Place().SetSize({200, 200});
    // Changing the image takes effect without a frame in between: the new one has the texture at
    // once, and the aspect is 200 / 200 = 1.
    setter->SetRawImage(other);
    EXPECT_EQ(other->GetTexture(), camera->Target());
    EXPECT_EQ(camera->Aspect(), 1.0f);
}

} // namespace game
