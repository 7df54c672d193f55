#include "tests/assets/ServeBundle.h"
#include "tests/ui/framework/making/ViewFixture.h"

#include "engine/content/bundles/BundleFile.h"
#include "engine/objects/Instantiate.h"
#include "ui/components/pool/ViewPool.h"

namespace game {
namespace {

using SceneRootsTest = ViewTest;

TEST_F(SceneRootsTest, ABattleKeepsTheViewsThatItBeginsWith) {
    const std::string path = "Assets/Resources/UI/Room.prefab";
    ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/first", {{path, "object Room { Room {} }"}}));
    ServeBundles(m_folder.Path(), {{"first", "first", {path}, {}}});
    m_folder.Write("Content/Battle.prefab", R"(object Battle {
        Canvas {}
        object Popup { Popup { transparent = true } }
        object Root { BattleScene { firstObjects = ["UI/Room"] } }
    })");
    engine::Resources::SetFolders({m_folder.Path() + "/Content"});
    engine::Instantiate(engine::Resources::Load<engine::GameObject>("Battle"));

    const engine::Ref<ViewPool> pool = ViewPool::Instance();
    const engine::Ref<View> room = pool->GetUsing("Room");
    ASSERT_TRUE(room);
    EXPECT_FALSE(UI::Manager::GetPlaying<Room>()) << "it waits to be opened";
    const engine::Ref<Popup> popup = UI::Manager::GetPlaying<Popup>();
    ASSERT_TRUE(popup);
    popup->Close(Tween::No);
    m_engine.RunFrames(2);
    EXPECT_EQ(pool->Get("Popup"), popup);
}

} // namespace
} // namespace game
