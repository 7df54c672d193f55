/*
 * Loads materials, shaders, meshes, sprites and prefabs from files and checks that they find each
 * other by path, up to the drawn pixel. The fixture registers the classes and owns a temporary
 * folder. A test writes its files there, points Resources at the folder with UseFolder, and then
 * lets LoadOverFrames run frames until the prefab is complete.
 */
#include "tests/engine/draw/Stage.h"

#include "engine/content/Resources.h"
#include "engine/content/text/TextForm.h"
#include "engine/draw/assets/SpriteAtlas.h"
#include "engine/objects/Instantiate.h"

#include <chrono>
#include <filesystem>
#include <thread>

namespace engine {
namespace {

/// Shows a sprite, as images on canvases do.
class Sign : public Component {
    ENGINE_CLASS(Sign, Component)

public:
    AssetRef<Sprite> m_sprite;
};
CLASS_TABLE(Sign, FIELD(m_sprite))

/// A folder of built-in content, gone with the test.
class DrawnContentTest : public Stage {
protected:
    // The process number keeps test runs that go on at the same time out of each other's folders.
    DrawnContentTest() : m_folder(testing::TempDir() + "/drawn-content-" + std::to_string(getpid())) {
        Classes::RegisterListed();
        RegisterDrawAssets();
        static const ClassTable* const tables[] = {&Sign::Class()};
        Classes::Register(tables);
        // A run that broke off may have left files behind, because its destructor never came to
        // clean up.
        std::filesystem::remove_all(m_folder);
    }
    ~DrawnContentTest() override { std::filesystem::remove_all(m_folder); }

    void Write(const std::string& path, std::string_view bytes) {
        const std::string file = m_folder + "/" + path;
        // A failed ASSERT leaves only this helper; the test that called it goes on, with the
        // failure noted.
        ASSERT_TRUE(Files::MakeFolders(std::filesystem::path(file).parent_path()));
        ASSERT_TRUE(Files::Write(file, bytes));
    }

    void UseFolder() const { Resources::SetFolders({m_folder}); }

    /// Files are read beside the frames, however fast those go by.
    Ref<GameObject> LoadOverFrames(std::string_view path) {
        const std::shared_ptr<AssetLoad> load = Resources::LoadOverFrames(path, GameObject::Class());
        // Each round sleeps at least a millisecond, so a load gets about five seconds or more
        // before the wait ends. The bound keeps a load that never finishes from hanging the test.
        for (int frame = 0; frame < 5000 && !load->IsDone(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            engine.RunFrame(0.001);
        }
        return load->Get<GameObject>();
    }

private:
    std::string m_folder;
};

TEST_F(DrawnContentTest, AMaterialFindsItsTextureAndShaderOverFrames) {
    Write("Stage/Ground.png", Picture(4, 4, Green).ToPng());
    Write("Stage/Ground.mat", "shader \"Stage/Half\"\n_MainTex \"Stage/Ground.png\" repeat\n");
    Write("Shaders/Stage/Half.shader", R"(
shader "Stage/Half"
property _MainTex texture white
vertex
    void main() { v_uv = a_uv; gl_Position = ToClip(a_position); }
fragment
    void main() { o_color = vec4(texture(_MainTex, v_uv).rgb * 0.2, 1.0); }
)");
    // The prefab starts a chain: it names a mesh and a material, and the material names the shader
    // and the texture.
    Write("Stage/Box.prefab", "object Box {\n    scale (4, 4, 4)\n    MeshRenderer {\n        m_mesh = \"Stage/Cube\"\n"
                              "        m_materials = [\"Stage/Ground\"]\n    }\n}\n");
    Write("Stage/Cube.mesh", "Cube\n");
    UseFolder();

    const Ref<GameObject> box = LoadOverFrames("Stage/Box");
    ASSERT_TRUE(box);
    AddCamera();
    Instantiate(box);
    // The shader takes a fifth of the texture's colour, and 255 * 0.2 is 51. Plain green would
    // mean another shader, and an equal grey the white that stands in for a texture.
    EXPECT_EQ(Draw().At(32, 32), Color32(0, 51, 0));
}

TEST_F(DrawnContentTest, TemplatesShowSpritesOfAnAtlasByTheirPath) {
    Write("UI/Icons.png", Picture(4, 4, Green).ToPng());
    Write("UI/Icons.atlas", "texture \"UI/Icons.png\"\nsprite Coin 0 0 2 2\nsprite Gem 2 0 2 4\n");
    Write("UI/Gem.prefab", "object Gem { Sign { m_sprite = \"UI/Icons/Gem\" } }");
    UseFolder();

    const Ref<GameObject> gem = LoadOverFrames("UI/Gem");
    ASSERT_TRUE(gem);
    // No file has the path UI/Icons/Gem; the sprite comes out of the atlas. It must be the very
    // same object, not just an equal one.
    EXPECT_EQ(gem->GetComponent<Sign>()->m_sprite, Resources::Load<SpriteAtlas>("UI/Icons")->GetSprite("Gem"));
    EXPECT_NE(TextForm::Write(*gem).find("\"UI/Icons/Gem\""), std::string::npos);
    EXPECT_FALSE(Resources::Load<Sprite>("UI/Icons/Ruby"));

    const Ref<GameObject> shown = Instantiate(gem);
    Resources::UnloadUnused();
    // The local reference doesn't keep the template loaded. The sprite stays, because the copy in
    // the scene still uses it.
    EXPECT_FALSE(gem);
    EXPECT_EQ(shown->GetComponent<Sign>()->m_sprite, Resources::Load<SpriteAtlas>("UI/Icons")->GetSprite("Gem"));
}

} // namespace
} // namespace engine
