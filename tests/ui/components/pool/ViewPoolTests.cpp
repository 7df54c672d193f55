/*
 * Follows views through the pool that lends them out: made ahead, taken, returned on Destroy,
 * taken again and finally destroyed. The pool keeps views by name and remembers which are in use,
 * in the order they were taken. The same cycle is run with direct calls, with operations spread
 * over frames and with a view that was made outside the pool. Names that can't be loaded must
 * still let their operation end.
 */
#include "tests/ui/framework/making/ViewFixture.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/components/pool/ViewPoolName.h"
#include "ui/framework/making/CreateUIView.h"

using namespace game;
using engine::Ref;

namespace {

class ViewPoolTest : public ViewTest {
protected:
    // Fetched once the ViewTest base is complete, because base classes are constructed before
    // members.
    ViewPool& m_pool = *ViewPool::Instance();
};

TEST_F(ViewPoolTest, ViewsComeBackToThePoolTheyAreFrom) {
    // Its views are of the class Room.
    EXPECT_TRUE(m_pool.Add("Attic", 2));
    // A name can be added once; the second call is refused.
    EXPECT_FALSE(m_pool.Add("Attic", 2));
    const Ref<View> first = m_pool.AddOrGet("Attic");
    const Ref<View> second = m_pool.AddOrGet("Attic");
    // Two views were made ahead, so the third request goes beyond the stock and gets a further
    // view.
    const Ref<View> third = m_pool.AddOrGet("Attic");
    EXPECT_EQ(third->Name(), "Attic");
    EXPECT_TRUE(third->IsHidden());
    // Of several views in use, the one taken last is returned.
    EXPECT_EQ(m_pool.AddOrGetUsing("Attic"), third);
    EXPECT_EQ(m_pool.GetUsingList("Attic"), (std::vector{first, second, third}));

    second->Show();
    // For a pooled view Destroy means going back: its object is switched off, it leaves the list
    // of those in use, and the next request gets the same view.
    second->Destroy();
    EXPECT_FALSE(second->Owner().IsActive());
    EXPECT_EQ(m_pool.GetUsingList("Attic"), (std::vector{first, third}));
    EXPECT_EQ(m_pool.AddOrGet("Attic"), second);

    // This flag overrides the return to the pool. The object is gone after the next frame, and the
    // reference then tests as false.
    second->SetDestroyWhenClose(true);
    second->Destroy();
    m_engine.RunFrame();
    EXPECT_FALSE(second);
    EXPECT_EQ(m_pool.GetUsingList("Attic"), (std::vector{first, third}));
    // Clear also destroys views that are still in use, and does so without waiting for a frame.
    m_pool.Clear();
    EXPECT_FALSE(first);
    EXPECT_TRUE(m_pool.GetUsingList("Attic").empty());
}

TEST_F(ViewPoolTest, ViewsThatAreMadeAheadLieStill) {
    m_folder.Write("Content/UI/Cell.prefab", "object Cell { Canvas {} View {} }");
    engine::Resources::SetFolders({m_folder.Path() + "/Content"});
    ASSERT_TRUE(m_pool.Add("Cell", 1));
    // The search has to include inactive objects, or it would miss the very view that is expected
    // to be switched off.
    EXPECT_FALSE(m_pool.Owner().GetComponentInChildren<View>(engine::Search::WithInactive)->Owner().IsActive());
}

TEST_F(ViewPoolTest, IsMadeAheadAndTakesInWhatWasMadeWithoutIt) {
    EXPECT_TRUE(ViewPool::AddOperation("Attic", 1).baseObject());
    EXPECT_FALSE(ViewPool::AddOperation("Nowhere", 1).baseObject());
    const auto adding = ViewPool::AddAsyncOperation::Start("Popup", 2);
    Wait(adding);
    EXPECT_TRUE(adding->baseObject());
    Ref<View> taken;
    Run(m_pool.GetAsync("Popup", [&](const Ref<View>& view) { taken = view; }));
    EXPECT_EQ(m_pool.GetUsingList("Popup"), std::vector{taken});
    // Two popups were made and one is taken, which the status writes into the object's name as
    // 1/2.
    m_pool.SetStatus();
    EXPECT_TRUE(m_pool.Owner().FindByName("Popup (1/2)"));

    const Ref<View> room = CreateUIView<Room>();
    // The view must survive its closing, otherwise Destroy below would remove it and the pool
    // would have nothing to hand out again.
    room->SetDestroyWhenClose(false);
    EXPECT_TRUE(m_pool.AddToPool(room));
    // A view taken in from outside counts as in use at once; Destroy then makes it available to
    // Get.
    EXPECT_EQ(m_pool.GetUsing("Room"), room);
    room->Destroy();
    EXPECT_EQ(m_pool.Get("Room"), room);
}

TEST_F(ViewPoolTest, TakesAViewOverFramesOrEndsWithoutOne) {
    // Both operations are started before either is waited for, so they overlap and must still end
    // with different views.
    const auto taking = ViewPool::AddOrGetAsyncOperation::Start("Popup");
    const auto again = ViewPool::AddOrGetAsyncOperation::Start("Popup");
    Wait(taking);
    Wait(again);
    EXPECT_TRUE(taking->uiView());
    EXPECT_TRUE(again->uiView());
    EXPECT_NE(taking->uiView(), again->uiView());
    for (const char* name : {"Nowhere", "Ruin", ""}) {
        const auto missing = ViewPool::AddOrGetAsyncOperation::Start(name);
        Wait(missing);
        EXPECT_FALSE(missing->uiView());
    }
    // One problem for each of the three names.
    EXPECT_EQ(TakeProblems().size(), 3U);
}

} // namespace
