/*
 * Checks how UI objects are found by name, both for the fields of a view and by path from the
 * canvas. Each test makes its own Engine before it makes objects. The registry comes from a single
 * Instance, so the tests that initialise it also call Finalization while their engine still lives.
 */
#include "engine/base/Error.h"
#include "engine/content/Resources.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Scenes.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "ui/framework/manager/UIMng.h"
#include "ui/framework/views/View.h"

#include <gtest/gtest.h>

namespace game {

using engine::GameObject;
using engine::Ref;

class Shelf : public View {
    ENGINE_CLASS(Shelf, View)

public:
    Ref<GameObject> box;
    Ref<View> label;
    // No object gets this name, so a lookup for it comes back empty, or throws when Raise is asked
    // for.
    Ref<View> missing;
};
CLASS_TABLE(Shelf, FIELD(box), FIELD(label), FIELD(missing))

TEST(UIMng, FillsFieldsWithWhatIsCalledLikeThem) {
    engine::Engine engine;
    const Ref<Shelf> shelf = GameObject::Make("Shelf")->AddComponent<Shelf>();
    const Ref<GameObject> box = GameObject::Make("box", &shelf->Owner());
    // The label is a child of box and a grandchild of the shelf, so matching must look deeper than
    // one level.
    const Ref<View> label = GameObject::Make("label", box)->AddComponent<View>();
    shelf->MatchUI();
    EXPECT_EQ(shelf->box, box);
    EXPECT_EQ(shelf->label, label);
    EXPECT_FALSE(UIMng::MatchingUIComponent(*shelf, "missing"));
    EXPECT_FALSE(UIMng::MatchingUIComponent(*shelf, "unknown"));
    EXPECT_THROW(UIMng::MatchingUIComponent(*shelf, "missing", UIMng::WhenMissing::Raise), engine::Error);
}

TEST(UIMng, KeepsItsCanvasAndTakesInThatOfTheNextScene) {
    engine::Engine engine;
    const Ref<GameObject> canvas = GameObject::Make("Canvas", GameObject::Make("UIRoot"));
    UIMng& registry = UIMng::Instance();
    engine::AsyncStepExecutor::Start(registry.InitializationAsync());
    ASSERT_EQ(registry.canvasRoot(), canvas);

    TemporaryFolder folder;
    folder.Write("Scenes/Next.scene", "object UIRoot { object Canvas { object A {} object B {} object C {} } }");
    engine::Resources::SetFolders({folder.Path()});
    engine::Resources::ServeScenes();
    engine::Scenes::Load("Next");
    engine.RunFrames(2);
    // After this update and one more frame, A, B and C hang under the first canvas and the new
    // scene has no roots left.
    registry.Update();
    engine.RunFrame();
    EXPECT_EQ(canvas->ChildCount(), 3U);
    EXPECT_TRUE(engine::Scenes::Active().Roots().empty());
    registry.Finalization();
}

TEST(UIMng, FindsThingsByTheirPathFromTheCanvas) {
    engine::Engine engine;
    const Ref<GameObject> canvas = GameObject::Make("Canvas", GameObject::Make("UIRoot"));
    const Ref<GameObject> popup = GameObject::Make("Popup", canvas);
    const Ref<GameObject> button = GameObject::Make("Button", popup);
    UIMng& registry = UIMng::Instance();
    registry.Initialization();
    EXPECT_EQ(registry.FindUI("Canvas/Popup/Button"), button);
    EXPECT_EQ(registry.FindUI("Popup/Button"), button);
    // A path may start at the canvas or at one of its children; Button lies one level deeper, so
    // its bare name finds nothing.
    EXPECT_FALSE(registry.FindUI("Button"));
    registry.Finalization();
    EXPECT_FALSE(popup);
}

} // namespace game
