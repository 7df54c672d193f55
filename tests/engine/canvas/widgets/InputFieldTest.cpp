/*
 * Types into a text field through scripted touches, keys and keyboard events, and checks its text,
 * its label, its caret and the order of its events. The fixture writes those events into one
 * string: "is" for a change, "submit" for Return and "end" for the close of an edit. Keyboard
 * input comes in through the shared InputState and takes effect when a frame runs, so scripts wait
 * a frame after each step. The last test works on a TextEditor alone, without field or frames.
 */
#include "engine/canvas/widgets/InputField.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/input/InputState.h"
#include "tests/engine/canvas/widgets/WidgetStage.h"

namespace engine {
namespace {

class InputFieldTest : public WidgetStage {
protected:
    InputFieldTest() {
        // Set before the label is made, which names no font of its own.
        FontAsset::SetDefault(FontAsset::Make("Test", {FontFace::FromFile(NanumPath)}));
        field = AddWidget<InputField>({0.0f, 20.0f, 60.0f, 20.0f});
        label = Add<Label>(&field->Owner(), {0.0f, 0.0f, 60.0f, 20.0f});
        // Otherwise the label, which covers the whole field, would take the touches meant for it.
        label->SetTakesTouches(false);
        label->SetFontSize(10.0f);
        field->SetLabel(label);
        const auto record = [this](BoundEvent<std::string>& event, const char* name) {
            event.Add(BoundEvent<std::string>::Listener(
                [=, this](std::string text) { heard += std::string(name) + ":" + text + " "; }));
        };
        record(field->ValueChanged(), "is");
        record(field->Submitted(), "submit");
        record(field->EditEnded(), "end");
    }
    // An edit still open is closed here, while `heard` exists, because the listeners write to it
    // when the end is told. The check is needed because a test may already have destroyed the
    // field.
    ~InputFieldTest() override {
        if (field) field->EndEdit();
    }

    std::string HeardOf(const std::string& script) {
        Play(script);
        return std::exchange(heard, {});
    }

    Ref<InputField> field;
    Ref<Label> label;
    std::string heard;
};

TEST_F(InputFieldTest, ATouchOpensItAndReturnSubmits) {
    int backKeys = 0;
    // Counts the frames in which the rest of the program would see Escape pressed. It stays at 0
    // for the Escape that closes the field and goes up with the next one.
    engine.Join(FramePoint::Layout, [&] { backKeys += Input::WasPressed(Key::Escape); });
    EXPECT_EQ(HeardOf("text \"Lost\""), "") << "not open yet";
    EXPECT_EQ(HeardOf("touch 50 30\nwait 1\ntext \"Hi\"\nwait 1\nkey Backspace\nwait 1\ntext \"é\"\nwait 1"),
              "is:Hi is:H is:Hé ");
    EXPECT_EQ(label->Text(), "Hé");
    EXPECT_EQ(HeardOf("key Return\nwait 1"), "submit:Hé end:Hé ");
    EXPECT_FALSE(field->IsEditing());

    // The field covers y from 20 to 40, so a touch at 5 is outside. The edit ends with what was
    // typed, but isn't submitted.
    EXPECT_EQ(HeardOf("touch 50 30\nwait 1\ntext \"!\"\nwait 1\ntouch 5 5\nwait 1"), "is:Hé! end:Hé! ")
        << "a touch elsewhere ends it";
    // Escape goes back to the text the edit began with, so the "?" is withdrawn by a change of its
    // own before the end is told.
    EXPECT_EQ(HeardOf("touch 50 30\nwait 1\ntext \"?\"\nwait 1\nkey Escape\nwait 1"), "is:Hé!? is:Hé! end:Hé! ");
    EXPECT_EQ(backKeys, 0) << "only the keyboard closes";
    Play("key Escape\nwait 1");
    EXPECT_EQ(backKeys, 1);
    // The first call sets the text that is already there, and the second is silent, so nothing is
    // heard; the label follows all the same.
    field->SetText("Hé!");
    field->SetText("Code", ChangeEvent::Silent);
    EXPECT_EQ(std::exchange(heard, {}), "");
    EXPECT_EQ(label->Text(), "Code");

    field->BeginEdit();
    engine.RunFrame();
    DestroyNow(&field->Owner());
    EXPECT_EQ(heard, "end:Code ") << "a screen that closes loses nothing";
    EXPECT_FALSE(Input::IsTextOpen());
}

TEST_F(InputFieldTest, WhatIsStillBeingComposedCountsAsTyped) {
    // Leaves the field in the middle of a composition: `typed` is settled, `composed` still open.
    // The label shows both, but the event tells just the settled part. The tests below then end
    // that state in different ways.
    const auto compose = [&](const std::string& typed, const std::string& composed) {
        field->SetText("", ChangeEvent::Silent);
        field->BeginEdit();
        InputState::Get().PushText({.kind = TextInputEvent::Kind::Typed, .text = typed});
        InputState::Get().PushText({.kind = TextInputEvent::Kind::Composition, .text = composed});
        engine.RunFrame();
        EXPECT_EQ(label->Text(), typed + composed);
        return std::exchange(heard, {});
    };
    EXPECT_EQ(compose("민", "지"), "is:민 ");
    EXPECT_EQ(HeardOf("touch 5 5\nwait 1"), "is:민지 end:민지 ") << "a button elsewhere";

    compose("민", "지");
    // Takes effect in the next frame, whereas a second field that opens, or an object switched
    // off, ends the edit at once without one.
    field->SetInteractable(false);
    EXPECT_EQ(HeardOf("wait 1"), "is:민지 end:민지 ");
    field->SetInteractable(true);

    compose("민", "지");
    const Ref<InputField> other = AddWidget<InputField>({0.0f, 0.0f, 60.0f, 20.0f});
    other->BeginEdit();
    EXPECT_EQ(std::exchange(heard, {}), "is:민지 end:민지 ");
    // The composed part has already been taken into the first field. If this answer were accepted
    // too, it would land in the field that is open now.
    InputState::Get().PushText({.kind = TextInputEvent::Kind::Typed, .text = "지"}); // the keyboard's late answer
    Play("wait 1");
    EXPECT_EQ(other->Text(), "");

    compose("민", "지");
    // x = 1 is in front of the first letter. The composed part is settled at its old place first,
    // and only then does the caret move, so the new letter comes before both.
    EXPECT_EQ(HeardOf("touch 1 30\nwait 1\ntext \"김\"\nwait 1"), "is:민지 is:김민지 ")
        << "it stays where it was when the caret moves";

    compose("민", "지");
    EXPECT_EQ(HeardOf("key Escape\nwait 1"), "is: end: ") << "all is taken back";

    compose("민", "지");
    field->Owner().SetActive(false);
    EXPECT_EQ(heard, "is:민지 end:민지 ") << "its screen closes";
}

TEST_F(InputFieldTest, LimitsCountUtf16Units) {
    field->SetCharacterLimit(4);
    field->BeginEdit();
    // The face is a pair of two units, so a, b and the pair fill the limit of 4 and the c is
    // refused.
    EXPECT_EQ(HeardOf("text \"ab\U0001F600c\"\nwait 1"), "is:ab\U0001F600 ");
    EXPECT_EQ(field->Editor().Caret(), 4u);
    EXPECT_EQ(HeardOf("key Backspace\nwait 1"), "is:ab ") << "the pair goes as one";
    // Three letters and a pair make 5 units. A cut at 4 would halve the pair, so it is left out
    // whole and 3 units remain.
    field->SetText("abc\U0001F600");
    EXPECT_EQ(field->Text(), "abc") << "and is never parted";
}

TEST_F(InputFieldTest, ContentsAndValidatorsRefuseCharacters) {
    struct Case {
        TextContent content;
        const char* typed;
        const char* text;
    };
    // A sign counts only at the beginning, and of several points or @ signs only the first is
    // kept. A name loses its leading space and the second of two in a row, but keeps one at the
    // end. Pin has to stay last, as the check for "**" after the loop looks at what it left
    // behind.
    const Case cases[] = {
        {TextContent::WholeNumber, "-1.2-3a", "-123"},       {TextContent::DecimalNumber, "1.2.3", "1.23"},
        {TextContent::Alphanumeric, "a-1 é", "a1"},          {TextContent::Name, " Al  B ", "Al B "},
        {TextContent::EmailAddress, "a@b@c.d e", "a@bc.de"}, {TextContent::Pin, "12a", "12"},
    };
    field->BeginEdit();
    for (const Case& each : cases) {
        field->SetText("");
        field->SetContent(each.content);
        Play("text \"" + std::string(each.typed) + "\"\nwait 1");
        EXPECT_EQ(field->Text(), each.text);
    }
    EXPECT_EQ(label->Text(), "**");

    field->SetContent(TextContent::WholeNumber);
    field->SetText("-12");
    // Goes from the first letter to 5 units past the last one, which selects the whole text.
    Play("drag 1 30 to " + std::to_string(label->PreferredWidth() + 5.0f) + " 30 in 5\nwait 1");
    ASSERT_EQ(field->Editor().Selected(), "-12");
    Play("text \"-5\"\nwait 1");
    EXPECT_EQ(field->Text(), "-5") << "what is selected no longer counts";
    Play("key Home\nwait 1\ntext \"3\"\nwait 1");
    EXPECT_EQ(field->Text(), "-5") << "nothing goes before a sign";

    // The content is still WholeNumber, yet letters get through: validators decide in its place.
    // The later one is given the typed character and not the x of the first; it lets places 0 and
    // 1 pass and refuses with 0 from place 2 on. Once it is removed by its owner, the first one
    // turns the c into an x.
    field->SetText("");
    field->AddValidator(canvas, [](const std::string&, int, char32_t) { return U'x'; });
    field->AddValidator(field, [](const std::string&, int place, char32_t character) {
        return place < 2 ? character : 0; // the last one decides
    });
    Play("text \"abc\"\nwait 1");
    EXPECT_EQ(field->Text(), "ab");
    field->RemoveValidators(field);
    Play("text \"c\"\nwait 1");
    EXPECT_EQ(field->Text(), "abx");
}

TEST_F(InputFieldTest, TheCaretFollowsTheFinger) {
    // Four equal letters, so a quarter of the width is one letter and places can be given in
    // letters. 1.1 is nearest to the gap after the first and 3.1 to the one after the third; the
    // drag selects the two between them, and the "i" replaces both.
    field->SetText("WWWW");
    const float width = label->PreferredWidth() / 4.0f;
    const auto at = [&](float letters) { return std::to_string(letters * width) + " 30"; };
    Play("touch " + at(1.1f) + "\nwait 1");
    EXPECT_EQ(field->Editor().Caret(), 1u);
    Play("drag " + at(1.1f) + " to " + at(3.1f) + " in 5\nwait 1\ntext \"i\"\nwait 1");
    EXPECT_EQ(field->Text(), "WiW");
    field->EndEdit();

    canvas->Owner().AddComponent<ScrollView>();
    Play("drag 10 30 to 40 30 in 5\nwait 1");
    EXPECT_FALSE(field->IsEditing()) << "a closed field leaves drags to the list around it";
}

TEST_F(InputFieldTest, ALongTextMovesSoThatItsCaretStaysInSight) {
    const auto moved = [&] { return label->Place().AnchoredPosition().x; };
    const float rest = moved();
    Play("touch 5 30\nwait 1\ntext \"WWWWWWWWWWWWWWWW\"\nwait 1");
    // The field is 60 wide, so this much of the text doesn't fit. With the caret at the end, the
    // label has to move left by about that amount.
    const float beyond = label->PreferredWidth() - 60.0f;
    ASSERT_GT(beyond, 10.0f);
    EXPECT_NEAR(rest - moved(), beyond, 3.0f);
    field->EndEdit();
    Play("wait 1");
    EXPECT_EQ(moved(), rest) << "from its beginning again";
}

TEST_F(InputFieldTest, TextIsCopiedCutAndPasted) {
    // Presses a key together with control, lets one frame handle it and returns the text that
    // results.
    const auto press = [this](Key key) {
        InputState::Get().PushText({.kind = TextInputEvent::Kind::Key, .key = key, .modifiers = {.control = true}});
        engine.RunFrame();
        return field->Text();
    };
    field->SetText("Hé");
    field->BeginEdit();
    engine.RunFrame();
    press(Key::A);
    EXPECT_EQ(press(Key::C), "Hé");
    EXPECT_EQ(press(Key::X), "");
    // The cut left the field empty, so two pastes of "Hé" give "HéHé".
    press(Key::V);
    EXPECT_EQ(press(Key::V), "HéHé");

    field->SetContent(TextContent::Pin);
    field->SetText("12");
    press(Key::A);
    // With a Pin neither the text nor the clipboard changes; the latter still holds what was cut
    // before.
    EXPECT_EQ(press(Key::X), "12") << "a hidden text isn't given away";
    EXPECT_EQ(Clipboard::Text(), "Hé");
}

// Positions are UTF-16 units: the face takes 4 and 5, "two" begins at 6, "three" at 11, and the
// text ends at 16, where MoveTo(99) stops. A step never halts inside the pair, and a word step
// forward also passes the spaces behind the word, from 4 to 11.
TEST(TextEditorTest, KeysMoveByCharactersAndWords) {
    TextEditor editor;
    editor.SetText("one \U0001F600two  three");
    editor.MoveTo(99);
    EXPECT_EQ(editor.Caret(), 16u);
    EXPECT_EQ(editor.Before(16, TextEditor::Step::Word), 11u);
    EXPECT_EQ(editor.Before(6), 4u);
    EXPECT_EQ(editor.Behind(4), 6u);
    EXPECT_EQ(editor.Behind(4, TextEditor::Step::Word), 11u);
    editor.MoveTo(4);
    editor.MoveTo(9, TextEditor::Selecting::Yes);
    EXPECT_EQ(editor.Selected(), "\U0001F600two");
    editor.Insert("2");
    EXPECT_EQ(editor.Text(), "one 2  three");
    EXPECT_EQ(editor.Caret(), 5u);
}

} // namespace
} // namespace engine
