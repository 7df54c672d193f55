/// A line or more of text that the player types.
///
///     InputField { m_label = @Text m_placeholder = @Hint m_characterLimit = 12 m_onEndEdit = [@/:NameView.OnName] }
#pragma once

#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/Control.h"
#include "engine/canvas/widgets/TextEditor.h"
#include "engine/objects/BoundEvent.h"

namespace engine {

class ScrollView;
class TextMarks;
struct TextInputEvent;

/// Which characters may be typed, and how they show.
enum class TextContent {
    Standard,
    WholeNumber,
    DecimalNumber,
    Alphanumeric,
    Name, ///< No blank at the beginning, and no two together.
    EmailAddress,
    Password, ///< Shows as stars and can't be copied.
    Pin,      ///< Digits that show as stars and can't be copied.
};
ENGINE_ENUM(TextContent)

enum class LineMode {
    Single,
    MultiSubmit, ///< Return ends the input, with Shift it begins a new line.
    Multi,
};
ENGINE_ENUM(LineMode)

class InputField : public Control,
                   public IPointerClick,
                   public IPotentialDrag,
                   public IBeginDrag,
                   public IDrag,
                   public IEndDrag {
    ENGINE_CLASS(InputField, Control)

public:
    const std::string& Text() const { return m_text; }
    void SetText(const std::string& text, ChangeEvent event);
    void SetText(const std::string& text) { SetText(text, ChangeEvent::Raised); }
    /// Shows the text.
    void SetLabel(const Ref<Label>& label);

    /// In UTF-16 units; 0 for none.
    void SetCharacterLimit(int units);
    TextContent Content() const { return m_content; }
    void SetContent(TextContent content);
    LineMode Lines() const { return m_lineMode; }
    void SetLines(LineMode mode) { m_lineMode = mode; }

    /// Gets the text so far, the unit at which a character is to be inserted, and the character. What it answers is
    /// inserted; 0 refuses. All are asked, in order, and the last one's answer counts. With any, the content's own rule
    /// isn't asked.
    using Validator = std::function<char32_t(const std::string& text, int place, char32_t character)>;
    void AddValidator(const AnyRef& owner, Validator validator);
    void RemoveValidators(const AnyRef& owner);

    /// Each change, whoever made it.
    BoundEvent<std::string>& ValueChanged() { return m_onValueChanged; }
    /// Return was pressed in a field that it ends.
    BoundEvent<std::string>& Submitted() { return m_onSubmit; }
    /// The player is done, in whatever way.
    BoundEvent<std::string>& EditEnded() { return m_onEndEdit; }

    /// Opens the keyboard, with the caret at the text's end. Only one field is edited at a time.
    void BeginEdit();
    void EndEdit();
    bool IsEditing() const;
    /// Caret and selection, while it is edited.
    const TextEditor& Editor() const { return m_editor; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnPotentialDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

protected:
    bool IsSelected() const override { return IsEditing(); }

    // Overriding classes call these.
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    struct OwnedValidator {
        AnyRef owner;
        Validator validator;
    };

    bool IsHidden() const { return m_content == TextContent::Password || m_content == TextContent::Pin; }
    std::string Cut(const std::string& text) const;
    char32_t Validate(char32_t character) const;

    void Take(const TextInputEvent& event);
    void TakeKey(const TextInputEvent& event);
    void TakeShortcut(const TextInputEvent& event);
    void Type(std::string_view text);
    void TypeComposition();
    void TakeEdited();
    void Submit();
    void OpenKeyboard() const;
    bool IsTouchedElsewhere() const;

    /// The text as it shows: with what is being composed, and stars for passwords.
    std::string ShownText() const;
    void PrepareLabel();
    void ShowText();
    void ShowMarks();
    void KeepCaretInSight(const Rect& caret);
    /// At a unit of the shown text, in the label's space.
    Rect CaretAt(size_t place) const;
    size_t PlaceAt(const Vector2& screenPoint) const;
    size_t PlaceOnLine(size_t line, float x) const;
    size_t LineOf(size_t place) const;

    Ref<Label> m_label;
    Ref<Graphic> m_placeholder; // shows while there is no text
    std::string m_text;
    int m_characterLimit = 0;
    TextContent m_content = TextContent::Standard;
    LineMode m_lineMode = LineMode::Single;
    bool m_readOnly = false;
    Color m_caretColor{0.2f, 0.2f, 0.2f, 1.0f};
    float m_caretWidth = 2.0f;
    Color m_selectionColor{0.66f, 0.81f, 1.0f, 0.5f};
    BoundEvent<std::string> m_onValueChanged;
    BoundEvent<std::string> m_onSubmit;
    BoundEvent<std::string> m_onEndEdit;

    std::vector<OwnedValidator> m_validators;
    TextEditor m_editor;
    std::string m_composition; // still being composed by the system, at the caret
    std::string m_textBefore;  // what Escape brings back
    Ref<TextMarks> m_marks;
    double m_caretMoved = 0.0;
    Vector2 m_shift; // of the label, to keep the caret in sight
    Ref<ScrollView> m_scroll;
};

} // namespace engine
