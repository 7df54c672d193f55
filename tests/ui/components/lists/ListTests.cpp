/*
 * Runs the list components against real templates in a temporary folder and looks at the cells
 * they make. A test writes its screen through Make or MakeGrid, hands over numbered records, then
 * scrolls, clicks, refills or hides the list and compares the keys that Shown reads from the
 * visible cells. The lists that use the pool share it under the name "Cell", so several tests pass
 * cells from one list to another and check that no mark, highlight or animation goes along. Layout
 * tests compare positions and sizes in a window of 700 by 300, with cells of 100 by 100.
 */
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/objects/Instantiate.h"
#include "tests/ui/framework/making/ViewFixture.h"
#include "tests/ui/framework/views/RecordingViews.h"
#include "triggers/tutorial/HighlightButtonComponent.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/ListSelect.h"
#include "ui/components/lists/ListWithItemParents.h"
#include "ui/components/lists/ToggleList_Legacy.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/motion/AnimationPlayer.h"

using engine::GameObject;
using engine::Ref;
using engine::Vector2;

namespace game {
namespace {

struct Pebble : ComponentItemData {
    std::string_view prefix() const override { return "Pebble"; }
};
using Pebbles = ItemListOf<Pebble>;
using Keys = std::vector<int>;

// The lists under test are class templates, so each needs a concrete class with a class table
// before a template's text can name it. Those tables are registered in the constructor of
// ListTest; a new list class has to be added there too.
class PebbleGrid : public GridList<Pebble> {
    ENGINE_CLASS(PebbleGrid, GridList<Pebble>)

public:
    // Gives a click a member without arguments to call, which fills the whole grid anew while the
    // click is still being handled.
    void SortAgain() { RefreshAllViews(); }
};
CLASS_TABLE(PebbleGrid, LIST_EVENTS)

class PebbleHeap : public FreeListWithType<Pebble> {
    ENGINE_CLASS(PebbleHeap, FreeListWithType<Pebble>)
};
CLASS_TABLE(PebbleHeap)

using PebbleToggle = ListToggle<ListItemToggle, Pebble>;
class PebbleSelect : public PebbleToggle {
    ENGINE_CLASS(PebbleSelect, PebbleToggle)
};
CLASS_TABLE(PebbleSelect, LIST_TOGGLE_MEMBERS)

class PebbleRow : public ToggleList_Legacy<Pebble> {
    ENGINE_CLASS(PebbleRow, ToggleList_Legacy<Pebble>)

public:
    // The list asks for its records here, and the tests change the vector directly. Such a change
    // is seen when the views are next created or refreshed.
    const ItemList& Items() const override { return items; }
    ItemList items;
};
CLASS_TABLE(PebbleRow, FIELD(maxSelectableCount), FIELD(isToggleMode))

class PebbleLine : public AbstractListWithType<Pebble> {
    ENGINE_CLASS(PebbleLine, AbstractListWithType<Pebble>)

public:
    const ItemList& Items() const override { return items; }
    ItemList items;
};
CLASS_TABLE(PebbleLine)

/// Each cell comes after the one before it.
class SlowPlayer : public AnimationPlayer {
    ENGINE_CLASS(SlowPlayer, AnimationPlayer)

public:
    // Lasts one frame and sets no pose. With waitForPlay this leaves frames between the cells, in
    // which a test can hide a list that is half shown.
    engine::Routine PlayForwardByCoroutine() override { co_await engine::NextFrame(); }
    engine::Routine PlayReverseByCoroutine() override { co_await engine::NextFrame(); }
};
CLASS_TABLE(SlowPlayer)

class PebbleSlots : public ListWithItemParents<Pebble> {
    ENGINE_CLASS(PebbleSlots, ListWithItemParents<Pebble>)
};
CLASS_TABLE(PebbleSlots)

class ListTest : public ViewTest {
protected:
    ListTest() {
        static const engine::ClassTable* const classes[] = {
            &PebbleGrid::Class(), &PebbleSelect::Class(),   &PebbleRow::Class(),  &PebbleSlots::Class(),
            &PebbleHeap::Class(), &TwoFramePlayer::Class(), &PebbleLine::Class(), &SlowPlayer::Class()};
        engine::Classes::Register(classes);
        // Each child that begins inactive is the mark of one component: One and Many of the
        // toggle, Down of the press, Chosen of the cell itself, Checked of the older toggle.
        // Because they begin switched off, finding one active proves that its component switched
        // it on.
        m_folder.Write("Content/UI/Cell.prefab", R"(object Cell {
            CanvasRect { m_sizeDelta = (100, 100) }
            Canvas { m_mode = World }
            ListItemView { selected = @Chosen }
            ViewPoolName { poolName = "Cell" }
            ListItemToggle { selected = @One, multiSelected = @Many }
            ListItemPress { pressed = @Down }
            ToggleListItem_Legacy { toggleCheck = @Checked }
            object One { active false }
            object Many { active false }
            object Down { active false }
            object Chosen { active false }
            object Checked { active false }
        })");
    }

    // Replaces the common cell by one with an animation of two frames and without marks. Call it
    // before the list is made, because Make sets the folders again and so has them read anew.
    void UseCellsThatMove() {
        m_folder.Write("Content/UI/Cell.prefab", R"(object Cell {
            CanvasRect { m_sizeDelta = (100, 100) }
            Canvas { m_mode = World }
            TwoFramePlayer {}
            ListItemView {}
            ViewPoolName { poolName = "Cell" }
        })");
    }

    Ref<GameObject> Make(const std::string& text) {
        // Each screen gets a name of its own, such as Screen1 and then Screen2, so a test can make
        // several without loading an earlier one again.
        const std::string name = "Screen" + std::to_string(++m_made);
        m_folder.Write("Content/" + name + ".prefab", text);
        engine::Resources::SetFolders({m_folder.Path() + "/Content"});
        return engine::Instantiate(engine::Resources::Load<GameObject>(name));
    }
    /// In a window of 700 by 300.
    Ref<PebbleGrid> MakeGrid(const std::string& fields, const std::string& beside = "") {
        // The content is stretched across the direction of scrolling and grows along it: a
        // vertical list takes the window's width, a horizontal one its height. The direction is
        // found by looking for the word in the fields, so it must be spelled there as the template
        // spells it.
        const std::string content = fields.find("Horizontal") == std::string::npos
                                        ? "m_anchorMin = (0, 1), m_anchorMax = (1, 1)"
                                        : "m_anchorMin = (0, 0), m_anchorMax = (0, 1)";
        return Make("object List { CanvasRect { m_sizeDelta = (700, 300) } ScrollView { m_content = @Content } " +
                    beside + " PebbleGrid { baseObjects = [\"UI/Cell\"], " + fields +
                    " } object Content { CanvasRect { m_pivot = (0, 1), m_sizeDelta = (0, 0), " + content + " } } }")
            ->GetComponent<PebbleGrid>();
    }
    static std::shared_ptr<Pebbles> MakePebbles(int count) {
        auto pebbles = std::make_shared<Pebbles>();
        // Keys count up from 0, so at first a record's key is also its index. Once a test reorders
        // the records, the key still tells which record a cell shows.
        for (int key = 0; key < count; ++key)
            pebbles->emplace_back(std::make_shared<Pebble>())->key = key;
        return pebbles;
    }
    static engine::CanvasRect& Content(const Ref<PebbleGrid>& grid) { return *grid->scrollArea()->Content(); }
    /// The keys of the cells that are drawn and have the part of that name switched on.
    static Keys Shown(const Ref<engine::Component>& list, std::string_view part = "Cell") {
        Keys keys;
        // Cells that have left the window may stay below the list with their canvas switched off,
        // so being a child is not enough to count. The keys are sorted because the order of reused
        // cells among their siblings says nothing about the order of the records.
        for (const Ref<ListItemView>& cell : list->Owner().GetComponentsInChildren<ListItemView>())
            if (cell->canvas()->IsEnabled() && cell->Owner().FindByName(part)->IsActive())
                keys.push_back(cell->Data()->key);
        std::ranges::sort(keys);
        return keys;
    }

    int m_made = 0;
};

TEST_F(ListTest, AHighlightStaysWithItsRecordWhileCellsAreUsedAgain) {
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    grid->SetItems(MakePebbles(40));
    // Inactive objects are searched as well, so a highlight left on a hidden cell would be found.
    // The key comes from the record that the cell shows at that moment.
    const auto highlighted = [&] {
        Keys keys;
        for (const auto& found :
             grid->Owner().GetComponentsInChildren<HighlightButtonComponent>(engine::Search::WithInactive))
            keys.push_back(
                found->Owner().GetComponentInParents<ListItemView>(engine::Search::WithInactive)->Data()->key);
        return keys;
    };
    const auto scrollTo = [&](float height) {
        Content(grid).SetAnchoredPosition({0, height});
        grid->ShowAndHideViews(Tween::No);
    };
    const Ref<GameObject> part = grid->GetView(0, 1)->Owner().FindByName("One");
    part->SetActive(true);
    // The highlight sits on a part of the cell, and the carrier keeps it for the record while no
    // cell shows that record. Destroying the carrier at the end of the test therefore ends the
    // highlight for good.
    const auto [highlight, carrier] =
        HighlightButtonComponent::AttachHighlight(*part->AddComponent<engine::Button>(), {});

    // Row 1 lies between 100 and 200, far above a window that begins at 2000. Its cell serves
    // another record by then, and the highlight must not show there.
    scrollTo(2000);
    EXPECT_EQ(highlighted(), Keys{});
    scrollTo(0);
    EXPECT_EQ(highlighted(), Keys{1});
    grid->RemoveAllViews();
    const Ref<PebbleGrid> other = MakeGrid("column = 1"); // takes the cells out of the pool
    other->SetItems(MakePebbles(3));
    EXPECT_FALSE(other->Owner().GetComponentInChildren<HighlightButtonComponent>(engine::Search::WithInactive));
    other->RemoveAllViews();
    grid->RefreshAllViews();
    EXPECT_EQ(highlighted(), Keys{1});
    engine::DestroyNow(carrier);
    EXPECT_EQ(highlighted(), Keys{});
}

TEST_F(ListTest, AHighlightEndsWithItsPressEvenIfThatFillsTheListAnew) {
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    const auto pebbles = MakePebbles(2);
    // With equal keys, a highlight that looked for its record by key could move to the wrong one
    // of the two.
    pebbles->back()->key = pebbles->front()->key; // two of one kind
    grid->SetItems(pebbles);
    const auto button = [&](int index) {
        return SundriesFunc::AddComponent<engine::Button>(*grid->GetView(0, index)->Owner().FindByName("One"));
    };
    const auto isHighlighted = [&] {
        return !!grid->Owner().GetComponentInChildren<HighlightButtonComponent>(engine::Search::WithInactive);
    };
    // Each button refills the grid when it is pressed, and this is added before any highlight is
    // attached. The press thus changes the cells while the highlight is about to end. The helper
    // is called again for the same cells later and relies on getting the same button back, with
    // this listener on it.
    for (int index : {0, 1})
        button(index)->Clicked().Add<&PebbleGrid::SortAgain>(grid.Get());
    // The first round presses a highlight on the cell where it was attached; the second lets it
    // pass through a refill first. In both it has to be gone after the press, and a further refill
    // must not bring it back.
    for (const bool isCarried : {false, true}) {
        HighlightButtonComponent::AttachHighlight(*button(0), {});
        if (isCarried) grid->SortAgain();
        EXPECT_TRUE(isHighlighted());
        button(0)->Clicked().Call();
        EXPECT_FALSE(isHighlighted()) << isCarried;
        grid->SortAgain();
        EXPECT_FALSE(isHighlighted()) << isCarried;
    }
}

TEST_F(ListTest, TwoHighlightsOfAListKnowNothingOfEachOther) {
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    grid->SetItems(MakePebbles(3));
    const auto button = [&](int index) {
        return SundriesFunc::AddComponent<engine::Button>(*grid->GetView(0, index)->Owner().FindByName("One"));
    };
    const auto isHighlighted = [&](int index) { return !!button(index)->GetComponent<HighlightButtonComponent>(); };
    for (const int index : {0, 1, 2}) // each cell has one, whichever record it will show
        button(index);
    // Only the carriers are kept, as the refill may put the highlights on other cells. After the
    // press on the first record, its carrier must have ended while the second still carries its
    // highlight.
    const auto first = HighlightButtonComponent::AttachHighlight(*button(0), {}).list;
    const auto second = HighlightButtonComponent::AttachHighlight(*button(1), {}).list;
    grid->SortAgain();
    EXPECT_TRUE(isHighlighted(0) && isHighlighted(1) && !isHighlighted(2));
    button(0)->Clicked().Call();
    grid->SortAgain();
    EXPECT_TRUE(!isHighlighted(0) && isHighlighted(1));
    EXPECT_TRUE(!first && second->Carried());
}

TEST_F(ListTest, ACellTakesNoHighlightToAnotherRecord) {
    const auto slots = Make("object Days { ItemParent {} PebbleSlots { baseObjects = [\"UI/Cell\"], itemRoot = @/ } }");
    const auto line = Make("object Line { PebbleLine { baseObject = \"UI/Cell\", useViewPool = true } }");
    const auto deck = Make("object Deck { CanvasRect {} ListItemView {} PebbleHeap { baseObjects = [\"UI/Cell\"] } }");
    const auto days = slots->GetComponent<PebbleSlots>();
    const auto simple = line->GetComponent<PebbleLine>();
    const auto inner = deck->GetComponent<PebbleHeap>();
    const auto pebbles = MakePebbles(2);
    const auto fillSimple = [&] {
        simple->items = *pebbles;
        Run(simple->CreateAndShowViews(Tween::No));
        return simple->GetView(0);
    };
    // Each case fills a list and returns a cell, which then gets a highlight, and useAgain takes
    // the cell away from its record by another route: emptying the list, reordering the records or
    // changing the record around an inner list.
    const struct {
        const char* name;
        std::function<Ref<ListItemView>()> fill;
        std::function<void()> useAgain;
    } cases[] = {
        {"a list with places",
         [&] {
             days->SetDatas(pebbles);
             return days->ItemViews().front();
         },
         [&] { days->RemoveAllViews(); }},
        {"a simple list that is emptied", fillSimple, [&] { simple->RemoveViews(); }},
        {"a simple list in another order", fillSimple,
         [&] {
             std::ranges::reverse(simple->items);
             simple->RefreshViews();
         }},
        {"a list in a cell",
         [&] {
             // The inner list keeps the same pebbles throughout; what changes is the record of the
             // cell around it. A highlight set while the outer cell showed the first record must
             // not appear under the second.
             deck->GetComponent<ListItemView>()->SetIndexAndData(0, pebbles->front());
             inner->SetItems(pebbles);
             return inner->GetView(0, 0);
         },
         [&] {
             deck->GetComponent<ListItemView>()->SetIndexAndData(0, pebbles->back());
             inner->RefreshAllViews();
         }},
    };
    for (const auto& [name, fill, useAgain] : cases) {
        const Ref<GameObject> part = fill()->Owner().FindByName("One");
        HighlightButtonComponent::AttachHighlight(*SundriesFunc::AddComponent<engine::Button>(*part), {});
        useAgain();
        // The pool is searched too, because a cell given back with its highlight would bring it to
        // the next list.
        for (const Ref<GameObject>& root : {slots, line, deck, Ref<GameObject>(&ViewPool::Instance()->Owner())})
            EXPECT_FALSE(root->GetComponentInChildren<HighlightButtonComponent>(engine::Search::WithInactive)) << name;
    }
}

TEST_F(ListTest, GridsPlaceTheirRecords) {
    // The expected points are the middles of the last cells. In the first case (680 + 20) / 120
    // gives 5 columns, 580 wide, and half of the 100 left over goes before them: 10 + 50 + 50 =
    // 110. The sixth record opens the second row, at -150. In the second case three columns share
    // 640, 213 whole units each, so the middle is 10 + 106.5, and the third row lies at 5 + 2 *
    // 110 + 50 = 275.
    const struct {
        std::string fields;
        int count;
        Vector2 last;
        Vector2 content;
    } cases[] = {
        {"spacing = (20, 0), padding = { left = 10, right = 10 }", 6, {110, -150}, {700, 200}},
        {"column = 3, spacing = (20, 10), padding = { left = 10, right = 10, top = 5, bottom = 5 }",
         7,
         {116.5f, -275},
         {700, 330}},
        {"spacing = (20, 0), padding = { left = 10, right = 10 }, alignCenterIfNotEnough = true",
         2,
         {410, -50},
         {700, 100}},
        {"direction = Horizontal, spacing = (10, 20), padding = { left = 5, right = 7 }", 3, {165, -90}, {222, 300}},
    };
    // In the third case two cells and a gap take 220 of 680, so they begin at 10 + 230 and the
    // second has its middle at 410. The horizontal case fits two rows and fills downwards, so the
    // third record opens the second column: 5 + 110 + 50 = 165 across and 40 + 50 = 90 down. Its
    // content is 5 + 210 + 7 = 222 wide.
    for (const auto& [fields, count, last, content] : cases) {
        const Ref<PebbleGrid> grid = MakeGrid(fields);
        grid->SetItems(MakePebbles(count));
        EXPECT_EQ(grid->GetView(0, count - 1)->cellRect().AnchoredPosition(), last) << fields;
        EXPECT_EQ(Content(grid).Size(), content) << fields;
    }
}

TEST_F(ListTest, HeaderAndFooterStandAroundTheRecordsAndBehindThem) {
    const Ref<PebbleGrid> grid =
        MakeGrid("column = 1, spacing = (0, 10), padding = { left = 20, right = 20, top = 5 }");
    const auto makeBand = [&](float height) {
        const Ref<GameObject> band = Make("object Band { CanvasRect {} }");
        band->SetParent(&Content(grid).Owner(), engine::KeepPlace::Local);
        engine::CanvasRect::Of(*band).SetSize({1, height});
        return engine::CanvasRect::Find(*band);
    };
    const Ref<engine::CanvasRect> header = makeBand(40), footer = makeBand(60);
    grid->SetHeader(header);
    grid->SetFooter(footer);
    grid->SetItems(MakePebbles(2));
    // The header fills 5 to 45, so its middle is at 25, and it is as wide as the window without
    // the padding, 700 - 40. After a gap of 10 the first cell fills 55 to 155 and the second 165
    // to 265. The footer's middle is at 265 + 30 = 295.
    EXPECT_EQ(header->AnchoredPosition(), Vector2(0, -25));
    EXPECT_EQ(header->Size(), Vector2(660, 40));
    EXPECT_EQ(grid->GetView(0, 0)->cellRect().AnchoredPosition(), Vector2(350, -105));
    EXPECT_EQ(footer->AnchoredPosition(), Vector2(0, -295));
    EXPECT_EQ(grid->totalHeight(), 335);
    EXPECT_EQ(Content(grid).Owner().Children().front(), Ref<GameObject>(&footer->Owner()));
}

TEST_F(ListTest, APanelShrinksToItsListWhichScrollsOnlyWhenItIsFull) {
    const Ref<GameObject> panel = Make(R"(object Panel {
        CanvasRect { m_sizeDelta = (700, 380) }
        GridListSizeFitter { m_Root = @/, m_RootOfItems = @List, m_List = @List:PebbleGrid }
        object List {
            CanvasRect { m_anchorMin = (0, 0), m_anchorMax = (1, 1), m_sizeDelta = (0, -80) }
            ScrollView { m_content = @Content, m_horizontal = false }
            PebbleGrid { baseObjects = ["UI/Cell"], column = 1, onRefreshViews = [@/:GridListSizeFitter.SetMaxHeight] }
            object Content {
                CanvasRect { m_anchorMin = (0, 1), m_anchorMax = (1, 1), m_pivot = (0, 1), m_sizeDelta = (0, 0) }
            }
        }
    })");
    const Ref<PebbleGrid> grid = panel->GetComponentInChildren<PebbleGrid>();
    grid->SetItems(MakePebbles(1));
    m_engine.RunFrame();
    // The panel is 80 higher than its list, so one row makes it 100 + 80 = 180. Nine rows would
    // need 980, and it stops at the 380 it had in the template. The list's window is then 300 high
    // and has to scroll.
    EXPECT_EQ(engine::CanvasRect::Of(*panel).Height(), 180);
    EXPECT_FALSE(grid->scrollArea()->Scrolls(engine::Axis::Vertical));

    grid->SetItems(MakePebbles(9));
    m_engine.RunFrame();
    EXPECT_EQ(engine::CanvasRect::Of(*panel).Height(), 380);
    EXPECT_EQ(Shown(grid), (Keys{0, 1, 2, 3}));
    EXPECT_TRUE(grid->scrollArea()->Scrolls(engine::Axis::Vertical));
    EXPECT_FALSE(grid->scrollArea()->Scrolls(engine::Axis::Horizontal));
}

TEST_F(ListTest, AFreeListMayBeFilledBeforeItIsActiveAndGivesItsCellsBackWhenItEnds) {
    const Ref<GameObject> root = Make(R"(object Heap {
        active false
        CanvasRect {}
        PebbleHeap { baseObjects = ["UI/Cell"], emptyView = @Empty }
        object Empty {}
    })");
    const Ref<PebbleHeap> heap = root->GetComponent<PebbleHeap>();
    // The root is still inactive here, so the list has to remember that it is empty and show its
    // empty view after it is switched on.
    heap->SetItems(Pebbles());
    root->SetActive(true);
    EXPECT_TRUE(root->FindByName("Empty")->IsActive());

    heap->SetItems(MakePebbles(1));
    const Ref<ListItemView> cell = heap->GetView(0, 0);
    // The frame lets the destruction take effect. The grid made afterwards must receive the very
    // same cell, which shows that the cell went back to the pool and did not end with its list.
    engine::Destroy(root);
    m_engine.RunFrame();
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    grid->SetItems(MakePebbles(1));
    EXPECT_EQ(Shown(grid), Keys{0});
    EXPECT_EQ(grid->GetView(0, 0), cell);
}

TEST_F(ListTest, ScrollingUsesTheSameFewCellsAgain) {
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    grid->SetItems(MakePebbles(1000));
    // Three rows fill the window of 300, and the fourth counts because it touches the lower edge.
    EXPECT_EQ(Shown(grid), (Keys{0, 1, 2, 3}));
    for (const int index : {500, 20, 999}) {
        grid->MoveToSelectedPosition(index);
        m_engine.RunFrame();
    }
    EXPECT_EQ(Shown(grid), (Keys{996, 997, 998, 999}));
    // Somewhere in the middle a row touches each edge, so five cells are needed. At the end four
    // are visible, and the fifth is kept in use without being drawn.
    EXPECT_EQ(ViewPool::Instance()->GetUsingList("Cell").size(), 5U);

    grid->SetItems(MakePebbles(2)); // the window doesn't stay behind the shorter list's end
    EXPECT_EQ(Shown(grid), (Keys{0, 1}));
}

TEST_F(ListTest, AGridFollowsItsWidthAndTheSizesOfItsRecords) {
    const Ref<PebbleGrid> grid = MakeGrid("column = 0");
    const auto pebbles = MakePebbles(8);
    grid->SetItems(pebbles);
    (*pebbles)[1]->rect.height = 250;
    grid->GetView(0, 1)->OnResized();
    // Seven cells fit into 700, so the 8 records make two rows. A row is as high as its highest
    // record: 250 + 100 = 350. At a width of 200 two cells fit, and the four rows make 250 + 3 *
    // 100 = 550.
    EXPECT_EQ(grid->totalHeight(), 350);

    engine::CanvasRect::Of(grid->Owner()).SetSize({200, 300});
    m_engine.RunFrame();
    EXPECT_EQ(grid->totalHeight(), 550);
}

TEST_F(ListTest, AListThatChangesUnannouncedNeverReportsAnotherRecord) {
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    const auto pebbles = MakePebbles(3);
    grid->SetItems(pebbles);
    Keys clicked;
    grid->OnClickView().Add({grid, [&](int, std::shared_ptr<Pebble> pebble) { clicked.push_back(pebble->key); }});

    // The first cell still shows record 0 while the list now has record 2 in that place. The first
    // click finds the difference and reports nothing, but it brings the cell up to date, so the
    // second click reports key 2.
    std::swap((*pebbles)[0], (*pebbles)[2]);
    grid->GetView(0, 0)->OnClick();
    EXPECT_EQ(clicked, Keys());
    grid->GetView(0, 0)->OnClick();
    EXPECT_EQ(clicked, Keys{2});

    // The records are now 1 and 0, two rows of 100.
    pebbles->erase(pebbles->begin());
    grid->RefreshActiveViews();
    EXPECT_EQ(Shown(grid), (Keys{0, 1}));
    EXPECT_EQ(grid->totalHeight(), 200);
    EXPECT_EQ(TakeProblems().size(), 2U); // one for each change
}

TEST_F(ListTest, ATemplateThatNoViewTableKnowsIsLoggedOnce) {
    // This cell has no ViewPoolName, so no cells can come from the pool. Three records are set,
    // yet one problem is expected, not one for each record.
    m_folder.Write("Content/UI/Stray.prefab", "object Stray { CanvasRect {} ListItemView {} }");
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    grid->SetBaseObject(engine::Resources::Load<GameObject>("UI/Stray"));
    grid->SetItems(MakePebbles(3));
    EXPECT_EQ(TakeProblems().size(), 1U);
    EXPECT_EQ(Shown(grid), Keys());
}

TEST_F(ListTest, CellsThatCouldNotBeLoadedComeWithTheNextRecords) {
    // The text is written to Sketch, but its pool name is Ruin, and no file of that name exists
    // yet. The first attempt therefore fails, and the same records asked for again must succeed
    // once Ruin is there.
    const std::string cell = R"(object Ruin { CanvasRect {} ListItemView {} ViewPoolName { poolName = "Ruin" } })";
    m_folder.Write("Content/UI/Sketch.prefab", cell);
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    grid->SetBaseObject(engine::Resources::Load<GameObject>("UI/Sketch"));
    grid->SetItems(MakePebbles(1));
    EXPECT_FALSE(TakeProblems().empty());

    m_folder.Write("Content/UI/Ruin.prefab", cell);
    Make("object Other {}"); // reads the folder again
    grid->SetItems(MakePebbles(1));
    EXPECT_TRUE(grid->GetView(0, 0));
}

TEST_F(ListTest, MarksFollowTheSelection) {
    // The two bindings join the grid to its selection: a click changes the selection, and each
    // cell that is set asks for its mark. Without onSetView the marks would not come back after a
    // refill.
    const Ref<PebbleGrid> grid =
        MakeGrid("onClickView = [@/:PebbleSelect.OnClickView], onSetView = [@/:PebbleSelect.OnSetView]",
                 "PebbleSelect { maxMultiSelectCount = 2 }");
    grid->SetItems(MakePebbles(4));
    grid->Click(3);
    EXPECT_EQ(Shown(grid, "One"), Keys{3});

    grid->GetComponent<PebbleSelect>()->SetToggleMode(true);
    // The second click on 0 comes too soon and is ignored; had it counted, 0 would be off and 2
    // would have found room. As it is, 0 and 1 use up the maximum of two and 2 is refused.
    for (const int index : {0, 0, 1, 2}) // a double click, and one too many
        grid->Click(index);
    EXPECT_EQ(Shown(grid, "Many"), (Keys{0, 1}));
    // Lets 0.6 seconds pass, so the next click on 0 is no double click. It takes 0 out of the
    // selection and makes room for 2.
    for (int frame = 0; frame < 6; ++frame)
        m_engine.RunFrame(0.1);
    grid->Click(0);
    grid->Click(2);
    grid->RefreshAllViews();
    EXPECT_EQ(Shown(grid, "Many"), (Keys{1, 2}));

    // A list without a selection gets the same cells.
    grid->GetView(0, 1)->GetComponent<ListItemPress>()->SetPressed(true);
    // The cells go to the pool with two selected and one pressed. The plain list has nothing that
    // would clear those marks, so the cells must arrive without them.
    grid->RemoveAllViews();
    const Ref<PebbleGrid> plain = MakeGrid("column = 1");
    plain->SetItems(MakePebbles(4));
    EXPECT_EQ(Shown(plain, "Many"), Keys());
    EXPECT_EQ(Shown(plain, "Down"), Keys());
}

TEST_F(ListTest, CellsThatComeUnseenAreThereWhenTheListIsSeen) {
    UseCellsThatMove();
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    grid->Owner().SetActive(false);
    // Drops the steps recorded so far, so that what follows is due to the cells made while the
    // list is inactive.
    TakeSteps();
    grid->SetItems(MakePebbles(1), ShowItems::Now, Tween::Yes);
    grid->Owner().SetActive(true);
    EXPECT_EQ(TakeSteps(), (std::vector<std::string>{"at hidden pose", "at shown pose"}));
}

TEST_F(ListTest, ACellThatIsParkedWhileItAppearsStaysOutOfSight) {
    UseCellsThatMove();
    const Ref<PebbleGrid> grid = MakeGrid("column = 1");
    // Five cells are needed around row 20 but four at the start, so going back at once parks a
    // cell whose animation is still running. The end of that animation must not switch its canvas
    // on again, which is why several frames pass before the drawn cells are counted.
    grid->SetItemsAndMoveToSelectedPosition(MakePebbles(40), 20, Tween::Yes); // where more cells are needed
    grid->MoveToFirstPosition();
    grid->ShowAndHideViews(Tween::No);
    m_engine.RunFrames(4);
    std::ptrdiff_t drawn = 0;
    for (const Ref<ListItemView>& cell : grid->Owner().GetComponentsInChildren<ListItemView>())
        drawn += cell->canvas()->IsEnabled();
    EXPECT_EQ(drawn, 4);

    grid->MoveToSelectedPosition(20);
    grid->ShowAndHideViews(Tween::No);
    EXPECT_EQ(Shown(grid).size(), 5u) << "they are taken out again";
}

TEST_F(ListTest, OnlyAScreenThatClosesFreesItsCellsAndTheirPool) {
    const Ref<PebbleGrid> grid = MakeGrid(
        "column = 1", "View {} RemoveAllListItemViewsOnViewDidDisappear {} RemoveViewPoolWhenRemoveListItemViews {}");
    const Ref<View> screen = grid->GetComponent<View>();
    grid->SetItems(MakePebbles(2));
    const Ref<ListItemView> cell = grid->GetView(0, 0);
    // A plain hide may be followed by another showing, so the cells stay. With last set, the cell
    // is destroyed and the pool forgets its template as well.
    screen->Hide(Tween::No);
    EXPECT_EQ(grid->GetView(0, 0), cell);
    screen->Hide(Tween::No, {.last = true});
    EXPECT_FALSE(cell);
    EXPECT_FALSE(ViewPool::Instance()->GetBaseObject("Cell"));
}

TEST_F(ListTest, ASimpleListComesTogglesAndGoes) {
    const auto row = Make(R"(object Row { PebbleRow {
        baseObject = "UI/Cell", showSelected = true, isToggleMode = true, maxSelectableCount = 2 } })")
                         ->GetComponent<PebbleRow>();
    row->items = *MakePebbles(3);
    Run(row->CreateAndShowViews(Tween::Yes));
    EXPECT_EQ(Shown(row), (Keys{0, 1, 2}));
    // 0 and 1 are chosen, 2 is refused because the maximum is two, and the second click on 0 takes
    // it out again, which leaves 1.
    for (const int index : {0, 1, 2, 0})
        row->GetView(index)->OnClick();
    EXPECT_EQ(row->SelectedItems(), Pebbles{row->items[1]});
    EXPECT_EQ(Shown(row, "Checked"), Keys{1});
    Run(row->HideViews());
    EXPECT_EQ(Shown(row), Keys());
}

TEST_F(ListTest, ASimpleListHasItsCellsOnceHoweverItIsShownAndHiddenMeanwhile) {
    for (const std::string pools : {"false", "true"}) {
        const auto line = Make("object Line { PebbleLine { baseObject = \"UI/Cell\", useViewPool = " + pools + " } }")
                              ->GetComponent<PebbleLine>();
        line->items = *MakePebbles(3);
        // The second showing begins while the first is still under way, and together they must
        // make three cells, not six. The extra frames give the overtaken routine time to do harm
        // if it still could.
        engine::AsyncStepExecutor::Start(line->CreateAndShowViews(Tween::Yes));
        Run(line->CreateAndShowViews(Tween::Yes));
        m_engine.RunFrames(5);
        EXPECT_EQ(Shown(line), (Keys{0, 1, 2})) << pools;

        // Here a hiding is overtaken by a showing. Its remaining steps must not take away the
        // cells that were just shown.
        engine::AsyncStepExecutor::Start(line->HideViews());
        Run(line->CreateAndShowViews(Tween::No));
        m_engine.RunFrames(5);
        EXPECT_EQ(Shown(line), (Keys{0, 1, 2})) << pools;
        line->HideViewsWithoutTween();
        EXPECT_EQ(Shown(line), Keys()) << pools;
    }
}

TEST_F(ListTest, ASimpleListThatGoesWhileItComesLeavesItsPooledCellsAlone) {
    m_folder.Write("Content/UI/Cell.prefab", R"(object Cell {
        CanvasRect {}
        Canvas { m_mode = World }
        SlowPlayer { waitForPlay = true }
        ListItemView {}
        ViewPoolName { poolName = "Cell" }
    })");
    const auto line = Make(R"(object Line { PebbleLine { baseObject = "UI/Cell", useViewPool = true } })")
                          ->GetComponent<PebbleLine>();
    line->items = *MakePebbles(3);
    for (const Tween hiding : {Tween::No, Tween::Yes}) {
        bool hasCome = false;
        const engine::RoutineHandle showing =
            engine::AsyncStepExecutor::Start(line->CreateAndShowViews(Tween::Yes, [&] { hasCome = true; }));
        WaitUntil([&] { return !Shown(line).empty(); });
        // Copied before hiding, because the list lets go of its cells while the test still has to
        // look at them.
        const std::vector<Ref<ListItemView>> cells = line->Views();
        if (hiding == Tween::No)
            line->HideViewsWithoutTween();
        else
            engine::AsyncStepExecutor::Start(line->HideViews());
        // Also stops if the last cell becomes visible, so a showing that wrongly goes on fails the
        // next check at once.
        WaitUntil([&] { return !showing.IsRunning() || cells.back()->IsVisible(); });
        EXPECT_FALSE(hasCome || cells.back()->IsVisible());
        WaitUntil([&] { return line->Views().empty(); });
        for (const Ref<ListItemView>& cell : cells)
            EXPECT_FALSE(cell->IsVisible());
    }
}

TEST_F(ListTest, ASimpleListMarksItsChoiceAlsoOnACellThatWasMadeAnew) {
    const auto line = Make(R"(object Line { PebbleLine { baseObject = "UI/Cell", showSelected = true } })")
                          ->GetComponent<PebbleLine>();
    line->items = *MakePebbles(3);
    // The second round creates the cells again while place 1 is already chosen, and its mark has
    // to appear on the new cell.
    for (int showing = 0; showing < 2; ++showing) {
        Run(line->CreateAndShowViews(Tween::No));
        line->GetView(1)->OnClick();
        EXPECT_EQ(Shown(line, "Chosen"), Keys{1}) << showing;
    }
    std::swap(line->items[0], line->items[1]);
    line->RefreshViews();
    EXPECT_EQ(Shown(line, "Chosen"), Keys{0}) << "the place is chosen";
    line->SetDeselected();
    EXPECT_EQ(Shown(line, "Chosen"), Keys());
}

TEST_F(ListTest, ASimpleListThatIsSwitchedOffWhileItsCellsLoadStillEnds) {
    const auto row =
        Make(R"(object Row { PebbleRow { baseObject = "UI/Cell", useViewPool = true } })")->GetComponent<PebbleRow>();
    row->items = *MakePebbles(3);
    const engine::RoutineHandle showing = engine::AsyncStepExecutor::Start(row->CreateAndShowViews(Tween::No));
    // The test proves something only if loading is still under way when the list is switched off.
    ASSERT_TRUE(showing.IsRunning());
    row->Owner().SetActive(false);
    WaitUntil([&] { return !showing.IsRunning(); });
}

TEST_F(ListTest, SlotsWithoutARecordAreSwitchedOff) {
    const Ref<GameObject> root = Make(R"(object Days {
        PebbleSlots { baseObjects = ["UI/Cell"], itemRoot = @/ }
        object First { ItemParent {} }
        object Second { ItemParent {} }
    })");
    const Ref<PebbleSlots> slots = root->GetComponent<PebbleSlots>();
    slots->SetDatas(MakePebbles(1));
    EXPECT_FALSE(root->FindByName("Second")->IsActive());
    // Two places take the first two of three records and the third gets no cell. The second place,
    // switched off before, has to be switched on again.
    slots->SetDatas(MakePebbles(3));
    EXPECT_EQ(Shown(slots), (Keys{0, 1}));
    EXPECT_EQ(slots->GetView(0, 1)->Owner().Parent(), root->FindByName("Second"));
}

} // namespace
} // namespace game
