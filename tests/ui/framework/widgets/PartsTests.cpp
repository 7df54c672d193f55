/*
 * Checks how a holder puts a prefab's piece below itself and how a record set on a holder reaches
 * the components in that piece. Prefabs are written as text, loaded and instantiated, and the
 * tests then look at the resulting tree. The second test uses a component of its own that keeps
 * the name from the last record it was given.
 */
#include "engine/canvas/TextHolder.h"
#include "engine/objects/Instantiate.h"
#include "tests/ui/framework/notices/NoticeFixture.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/framework/widgets/TopTitle.h"

using engine::GameObject;
using engine::Ref;

namespace game {

class NameData : public ComponentItemData {
public:
    explicit NameData(std::string name) : name(std::move(name)) {}
    std::string_view prefix() const override { return "Name"; }
    std::string name;
};

class SetToAllNames : public SetToAllComponentItemDataComponentsWithType<NameData> {
    ENGINE_CLASS(SetToAllNames, SetToAllComponentItemDataComponentsWithType<NameData>)

public:
    std::string shown = "-";

protected:
    // Data is null when there is no record of the wanted type. The old name then stays, and the
    // result tells that nothing was set.
    bool Set() override {
        if (Data()) shown = Data()->name;
        return Data() != nullptr;
    }
};
CLASS_TABLE(SetToAllNames)

class PartsTest : public NoticeTest {
protected:
    PartsTest() {
        // The constructor runs for each test, but the static lets the registration happen once. It
        // has to come before a prefab that names SetToAllNames is loaded.
        static const bool isRegistered = [] {
            static const engine::ClassTable* const classes[] = {&SetToAllNames::Class()};
            engine::Classes::Register(classes);
            return true;
        }();
        EXPECT_TRUE(isRegistered);
    }

    Ref<GameObject> Make(const std::string& name, const std::string& text) {
        m_folder.Write("Content/" + name + ".prefab", text);
        ServeContent();
        return engine::Instantiate(engine::Resources::Load<GameObject>(name));
    }
};

TEST_F(PartsTest, AHolderMakesItsPieceOnceAndFillsIt) {
    m_folder.Write("Content/Title.prefab", R"(object Title {
        TopTitle { titleText = @Text:LocalizeText }
        StretchIfParentIsPrefabParts {}
        CanvasRect {}
        object Text { Label {} LocalizeMeshText {} }
    })");
    const auto view = Make("View", R"(object View {
        object Holder { CanvasRect { m_sizeDelta = (300, 80) } TopTitleBarPrefabParts { m_Parts = "Title" } }
        object Full { PrefabParts { m_Parts = "Title" } object Child {} }
        object Inner { PrefabParts { m_InternalParts = @Full } }
    })");
    EXPECT_FALSE(view->FindByName("Holder")->GetComponent<TopTitleBarPrefabParts>()->PartsComponent())
        << "a title without a bar";
    const auto piece = view->FindByName("Title(Parts)");
    ASSERT_TRUE(piece);
    // The title has no size of its own in its text, so 300 by 80 can only come from stretching to
    // the holder.
    EXPECT_EQ(engine::CanvasRect::Of(*piece).Size(), (engine::Vector2{300.0f, 80.0f}));
    m_engine.RunFrame();
    // Asking for the part and running a frame have left a single piece. Full already had a child
    // and gets none, and Inner takes Full itself as its piece.
    EXPECT_EQ(view->FindByName("Holder")->ChildCount(), 1U);
    EXPECT_EQ(view->FindByName("Full")->ChildCount(), 1U);
    EXPECT_EQ(view->FindByName("Inner")->GetComponent<PrefabParts>()->partsObject(), view->FindByName("Full"));
}

TEST_F(PartsTest, ARecordReachesTheCellsOwnPartsAlone) {
    m_folder.Write("Content/Cell.prefab", R"(object Cell {
        ListItemView {}
        SetToAllNames {}
        object Plain { active false SetToAllNames {} }
        object Marked {
            IgnoreGetComponentSetByComponentItemData {}
            SetToAllNames {}
            object Deep { SetToAllNames {} }
        }
    })");
    // With m_SetOnce off a second record replaces the first, as the step from "a" to "b" shows.
    const auto view =
        Make("View", R"(object View { PrefabPartsWithListItemView { m_Parts = "Cell", m_SetOnce = false } })");
    const auto holder = view->GetComponent<PrefabPartsWithListItemView>();
    const auto shown = [&] {
        std::string all;
        for (const auto& part : view->GetComponentsInChildren<SetToAllNames>(engine::Search::WithInactive))
            all += part->shown + " ";
        return all;
    };
    holder->Set(std::make_shared<NameData>("a"));
    // In order: the cell, the inactive Plain, Marked and Deep. The mark shuts out what lies below
    // its object but not the component beside it, so Deep keeps its "-".
    EXPECT_EQ(shown(), "a a a - ");
    holder->Set(std::make_shared<NameData>("b"));
    EXPECT_EQ(shown(), "b b b - ");

    int clicks = 0;
    holder->OnClickEvent().Add(
        ListItemView::Event::Listener(std::function<void(Ref<ListItemView>)>([&](Ref<ListItemView>) { ++clicks; })));
    // A click on the piece is passed on to those who listen at the holder.
    holder->PartsComponent()->OnClick();
    EXPECT_EQ(clicks, 1);
}

} // namespace game
