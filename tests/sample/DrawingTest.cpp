// Journeys run without a graphics context: only here does a driver read the sample's shaders, and somebody look.

#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Instantiate.h"
#include "tests/client/RunningClient.h"

namespace game {
namespace {

class DrawingTest : public RunningClient {
protected:
    /// A figure in the sun, in front of the camera.
    DrawingTest() {
        m_folder.Write("Content/Glade.prefab", R"(object Glade {
            object Camera {
                position (0, 3.7, -9), rotation (22, 0, 0)
                Camera { m_role = Main, m_fieldOfView = 46, m_clearColor = #aee3ee, m_farPlane = 200 }
            }
            object Sun { rotation (48, 38, 0), Light { m_color = #fff8e8 } }
            copy "Actor/Fernling/Fernling_Figure" Fernling {
                rotation (0, 170, 0), scale (1.6, 1.6, 1.6)
                change "Model" { ClipPlayer { m_clip = "Actor/Fernling/Ani/Stand" } }
            }
        })");
        UseSampleResources(m_folder, {m_folder.Path() + "/Content", "sample/content/Assets/Resources"});
        m_glade = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Glade"));
        Pass(0.1);
    }

    static int Brightness(const engine::Color32& color) { return color.r + color.g + color.b; }

    engine::Ref<engine::GameObject> m_glade;
};

TEST_F(DrawingTest, AFigureIsLitFromItsSideAndItsFaceLiesOverItsBody) {
    const engine::Picture screen = engine::Screen::TakePicture();
    const engine::Color32 lit = screen.At(400, 1280 - 490), shaded = screen.At(272, 1280 - 560);
    EXPECT_GT(lit.g, lit.r);
    EXPECT_GT(lit.r, lit.b);
    EXPECT_GT(Brightness(lit), Brightness(shaded) + 60);
    EXPECT_LT(Brightness(screen.At(330, 1280 - 537)), 200) << "the left eye";
}

TEST_F(DrawingTest, EveryShaderSuitsTheDriver) {
    const std::filesystem::path folder = "sample/content/Resources/Shaders";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".shader") continue;
        const std::string name = file.path().lexically_relative(folder).replace_extension();
        const auto quad = engine::GameObject::Make(name, m_glade)->AddComponent<engine::MeshRenderer>();
        quad->SetMesh(engine::Mesh::Quad());
        quad->SetSharedMaterials({engine::Material::Make(name)});
        EXPECT_EQ(quad->SharedMaterial()->ShaderName(), name);
    }
    EXPECT_FALSE(engine::Screen::TakePicture().IsEmpty()); // a shader that doesn't compile is an error in the log
}

} // namespace
} // namespace game
