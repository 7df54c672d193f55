/*
 * Reads templates and tables from text and writes them back, to prove that nothing is lost on
 * either way and that damage is told instead of half accepted. A test first writes files, then
 * loads them through Resources, and compares the objects or what TextForm::Write makes of them.
 * Damaged text must give an empty reference and at least one problem. TakeProblems hands over the
 * problems gathered so far and leaves none behind, so each text is judged alone.
 */
#include "engine/content/text/TextForm.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Layers.h"
#include "engine/objects/Scenes.h"
#include "tests/engine/content/ContentFixture.h"

namespace engine {

namespace {

using TextFormTest = ContentTest;

// The text is compared letter by letter with what is written, so any change to it must keep the
// writer's own order, indents and quotes. Several values sit at an edge: -128 is the lowest int8,
// 18446744073709551615 is 2^64 - 1, and 638448912012345671 lies above 2^53, so a detour through
// double would change it. Close Button stands before Title, so its references point to labels that
// come later in the text.
constexpr const char* Everything = R"(object Everything {
    layer UI
    hideFlags 4
    position (1, 0.5, -2)
    rotation (0, 90, 0)
    Sample {
        m_enabled = false
        m_flag = true
        m_byte = -128
        m_large = 18446744073709551615
        m_ticks = 638448912012345671
        m_speed = 0.1
        m_exact = 1e+300
        m_text = "Two\nlines, a \"quote\" and 한글"
        m_note = none
        m_size = Large
        m_offset = (0.1, 2, 3)
        m_turn = (0, 0.6, 0, 0.8)
        m_color = #FF8000
        m_curve = { keys = [(0, 0), (1, 2, 0.5, 1)], before = Hold, after = Loop }
        m_price = { m_count = 5 }
        m_bonus = { m_note = "", m_next = {} }
        m_grid = [[1, 2], [], [3]]
        m_prices = { gold = { m_count = 7 }, "two words" = {} }
        m_object = @/
        m_labels = [@Title:Label, @Title:Label[1], none]
        m_table = "Table/Prices"
        m_template = "UI/Small"
    }
    object "Close Button" {
        active false
        Label {
            m_onTap = [@Title:Label.Show(7), @Title:Label[1].ShowSize(Large), @Title:Label.ShowNothing]
        }
    }
    object Title {
        Label {
            m_onTap = [@Title:Label[1].ShowTable("Table/Prices")]
        }
        Label {
            m_text = "second"
        }
    }
}
)";

TEST_F(TextFormTest, EveryKindOfValueIsReadAndWrittenAlike) {
    // The template says "layer UI", so a layer must bear that name before the text is read.
    Layers::SetName(5, "UI");
    Write("Table/Prices.asset", "Table { m_rows = [{ m_count = 3 }, {}] }");
    Write("UI/Small.prefab", "object Small { Sample {} }");
    Write("UI/Everything.prefab", Everything);
    const Ref<GameObject> root = Resources::Load<GameObject>("UI/Everything");
    ASSERT_TRUE(root);
    EXPECT_EQ(TextForm::Write(*root), Everything);

    // Not only the text comes back: some values as they are in memory, and inner references in a copy.
    const Ref<GameObject> copy = Instantiate(root);
    const Ref<Sample> sample = copy->GetComponent<Sample>();
    EXPECT_EQ(sample->m_ticks, 638448912012345671);
    EXPECT_FALSE(sample->IsEnabled());
    EXPECT_EQ(sample->m_prices["gold"].m_count, 7);
    // "@/" means the root of the template; in a copy it must lead to the copy's root, not back to
    // the loaded one.
    EXPECT_EQ(sample->m_object, copy);
    // This reference leads out of the template, so copying leaves it at the shared asset.
    EXPECT_EQ(sample->m_template, Resources::Load<Sample>("UI/Small"));
    EXPECT_EQ(sample->m_table->m_rows[0].m_count, 3);
    EXPECT_EQ(sample->m_table->Name(), "Prices");
    const Ref<Label> second = sample->m_labels[1];
    // One tap makes three calls. The middle one goes to Title:Label[1], which is the second Label
    // since places count from 0, and shows Large there.
    copy->FindByName("Close Button")->GetComponent<Label>()->m_onTap.Call();
    EXPECT_EQ(second->m_shown, "Large");
    // Title's first Label has one call, ShowTable on the second Label, and Prices has two rows,
    // the empty one included.
    sample->m_labels[0]->m_onTap.Call();
    EXPECT_EQ(second->m_shown, "2 rows");
}

TEST_F(TextFormTest, AReferenceReachesAnObjectOfAnyName) {
    const Ref<GameObject> root = GameObject::Make("Root");
    const Ref<Sample> sample = root->AddComponent<Sample>();
    const Ref<GameObject> shelf = GameObject::Make("Shelf", root);
    // The names are repeated, empty, or hold the very signs that references are built from: slash,
    // colon and brackets.
    for (const char* name : {"Twin", "Twin", "", "one/two", "World:1", "[2]", "x]", "Twin"})
        sample->m_labels.push_back(GameObject::Make(name, shelf)->AddComponent<Label>());
    Write("Names.prefab", TextForm::Write(*root));

    const Ref<GameObject> again = Resources::Load<GameObject>("Names");
    ASSERT_TRUE(again);
    const std::vector<Ref<Label>>& labels = again->GetComponent<Sample>()->m_labels;
    ASSERT_EQ(labels.size(), sample->m_labels.size());
    // Labels were gathered in the order their owners were made, so label n belongs to child n of
    // the shelf. Owners are compared, not names, because the three Twins can't be told apart by
    // name.
    for (size_t place = 0; place < labels.size(); ++place)
        EXPECT_TRUE(labels[place] && &labels[place]->Owner() == again->Child(0)->Child(place).Get()) << place;
}

TEST_F(TextFormTest, CopiesNestAndChange) {
    Write("Label.prefab", "object Label { Label { text = \"by its former name\" m_color = #102030 } }");
    // The first copy is given the name First. The second keeps the name of its template, Label,
    // and only gets another position.
    Write("Frame.prefab", R"(
        object Frame {
            object Body { copy "Label" First {} copy "Label" { position (1, 1, 1) } }
            Sample { m_labels = [@First] m_price = { m_count = 4 } }
        })");
    // Blocks in a copy change what is there and add what isn't. Sample keeps m_count = 4 and gains
    // m_note, while Label {} finds no Label on the frame's root and becomes a new one. Under
    // "Body/Label" the first block changes the copied Label, and the second adds another.
    Write("Window.prefab", R"(
        copy "Frame" Window { // a template that is a changed other one
            Sample { m_price = { m_note = "kept count" } }
            Label {}
            change "Body/Label" { Label { m_text = "changed" } Label { m_text = "added" } }
            change Body { object Extra {} }
        })");
    const Ref<GameObject> window = Resources::Load<GameObject>("Window");
    ASSERT_TRUE(window);
    // The copy is written out in full, without any copy or change line. Fields follow the writer's
    // order, m_price before m_labels, although Frame's text has them the other way round, and the
    // short @First comes back as @First:Label.
    EXPECT_EQ(TextForm::Write(*window), R"(object Window {
    Sample {
        m_price = { m_count = 4, m_note = "kept count" }
        m_labels = [@First:Label]
    }
    Label {}
    object Body {
        object First {
            Label {
                m_text = "by its former name"
                m_color = #102030
            }
        }
        object Label {
            position (1, 1, 1)
            Label {
                m_text = "changed"
                m_color = #102030
            }
            Label {
                m_text = "added"
            }
        }
        object Extra {}
    }
}
)");
    // The copied template itself is as it was.
    EXPECT_EQ(Resources::Load<GameObject>("Frame")->Child(0)->ChildCount(), 2u);
}

TEST_F(TextFormTest, ALetterMayBeWrittenByItsNumber) {
    Write("Sign.prefab", R"(object Sign { Label { m_text = "\u0041\uD55c\u00a0" } })");
    EXPECT_EQ(Resources::Load<Label>("Sign")->m_text, "A한\u00a0");
}

TEST_F(TextFormTest, AssetsMayReferToEachOther) {
    Write("A.asset", "Table { m_rows = [{}] m_other = \"B\" }");
    Write("B.asset", "Table { m_rows = [{}, {}] m_other = \"A\" }");
    // Reading A leads to B, and B leads back to A before A is finished; both must end up as one
    // pair of objects, not as an endless chain.
    const Ref<Table> table = Resources::Load<Table>("A");
    EXPECT_EQ(table->m_other->m_other, table);
    EXPECT_EQ(table->m_loadedRows, 2u);

    // The frame refers to a dialog that is a copy of the frame.
    Write("Frame.prefab", "object Frame { Sample { m_template = \"Dialog\" } }");
    Write("Dialog.prefab", "copy \"Frame\" { Label {} }");
    const Ref<Sample> frame = Resources::Load<Sample>("Frame");
    ASSERT_TRUE(frame->m_template);
    // Dialog takes over Frame's m_template, which says "Dialog", so the Sample in Dialog refers to
    // itself.
    EXPECT_EQ(frame->m_template->m_template, frame->m_template);
}

TEST_F(TextFormTest, DamageIsToldWithItsPlace) {
    // A problem begins with line and column, both counted from 1. Columns count letters, not
    // bytes: behind "한글" the second m_text stands at 34, while a count of UTF-8 bytes would give
    // 38.
    const struct {
        const char* text;
        const char* problem;
    } Cases[] = {
        {"object X {\n  Lable {}\n}", "2:3: there is no component Lable with a class table; Label comes near"},
        {"object X { Label { m_colour = #fff } }", "1:20: Label has no field m_colour; m_color comes near"},
        {"object X { Label { m_color = #ffg } }", "1:30: a colour has 3, 4, 6 or 8 digits from 0 to f behind its #"},
        {"object X { Sample { m_byte = 128 } }", "1:30: 128 doesn't fit into int8"},
        {"object X { Sample { m_byte = 1x } }", "1:30: 1x is no int8"},
        {"object X { Sample { m_size = large } }", "1:30: large is no Size; Large comes near"},
        {"object X { Sample { m_offset = (1, 2) } }", "1:32: here stand 3 numbers, not 2"},
        {"object X { Sample { m_text = none } }", "1:30: here stands a value of the kind \"text\", not a word"},
        {"object X { Sample { m_labels = [@Y:Label] } }", "1:33: there is no object Y in this file"},
        {"object X { Sample { m_object = @/:Sample } }", "1:32: here stands a GameObject, not a Sample"},
        {"object X { Label { m_onTap = [@/:Label.Shwo] } }", "1:31: Label has no method Shwo; Show comes near"},
        {"object X { Label { m_onTap = [@/:Label.Show(yes)] } }", "1:45: yes is no int"},
        {"object X { Label { m_text = \"한글\" m_text } }", "1:34: a = is missing behind m_text"},
        {"object X { Label { m_text = \"open } }\n}", "1:29: a text without closing quotes in its line"},
        {"object X { Label { m_text = \"\\u12\" } }", "1:30: an unknown escape; a backslash is written \\\\"},
        {"object X {\n  Label {\n}", "1:10: this { is never closed"},
        {"object X { Label ) }", "1:18: a ) where a } must come"},
        {"object X { activ false }", "1:12: activ is no setting of an object; active comes near"},
        {"object X { Component {} }", "1:12: Component is only the base of others"},
        {"object X { copy \"X\" {} }",
         "1:18: \"X\" can't be copied: it is missing or damaged, or it is a copy of this very file"},
        {"object X {} object Y {}", "1:1: a template is one object, and here are 2"},
        {"", "1:1: a template is one object, and here are 0"},
    };
    // The same path is loaded again for each text, so a failed load must not be remembered as the
    // answer for the next one.
    for (const auto& [text, problem] : Cases) {
        Write("X.prefab", text);
        EXPECT_FALSE(Resources::Load<GameObject>("X")) << text;
        EXPECT_EQ(TakeProblems(), std::vector<std::string>{std::string("X.prefab:") + problem});
    }
    // A reader that went one call deeper for each bracket could run out of stack here. One problem
    // must be told, not one for each bracket.
    Write("X.prefab", std::string(100000, '['));
    EXPECT_FALSE(Resources::Load<GameObject>("X"));
    EXPECT_EQ(TakeProblems().size(), 1u);
    // Nothing built before the damage was found may be left in the scene.
    EXPECT_TRUE(Scenes::Active().Roots().empty());
}

TEST_F(TextFormTest, DamageWithoutEndIsToldInTime) {
    // The long name is a trial for the search for a name that comes near, whose cost could grow
    // with the length.
    Write("X.prefab", "object X { " + std::string(60000, 'L') + " {} }");
    EXPECT_FALSE(Resources::Load<GameObject>("X"));
    EXPECT_EQ(TakeProblems().size(), 1u);
    // 50000 damaged components must give just 101 problems, so the list has to be cut.
    std::string text = "object X {";
    for (int count = 0; count < 50000; ++count)
        text += " Lable { m_colour = 1 }";
    Write("X.prefab", text + " }");
    EXPECT_FALSE(Resources::Load<GameObject>("X"));
    EXPECT_EQ(TakeProblems().size(), 101u);
}

TEST_F(TextFormTest, DamagedTextsGiveAllOrNothing) {
    Layers::SetName(5, "UI");
    const std::string whole = Everything;
    // Either there is an object and no problem, or a problem and no object. The reference is empty
    // for damaged texts, so DestroyNow is called with an empty one too.
    const auto tryOut = [this](const std::string& text) {
        const Ref<GameObject> read = TextForm::ReadTemplate({"X.prefab", text, nullptr, nullptr, false});
        EXPECT_EQ(TakeProblems().empty(), static_cast<bool>(read)) << text;
        DestroyNow(read);
    };
    // Places are bytes, so a cut or a change may fall inside a letter of several bytes. Place 0
    // tries the empty text.
    for (size_t place = 0; place < whole.size(); ++place) {
        tryOut(whole.substr(0, place));
        // Some changes leave a good text, such as 9 in place of the 5 in m_count; others break
        // only the value, as -129 no longer fits into int8. Both outcomes must pass the check in
        // tryOut.
        for (const char other : {'{', ']', '"', '@', '/', '9', '\0'}) {
            std::string changed = whole;
            changed[place] = other;
            tryOut(changed);
        }
        m_engine.RunFrame(); // frees what was read
    }
}

} // namespace

} // namespace engine
