#include "engine/canvas/widgets/InputField.h"
#include "engine/base/Utf16.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/canvas/widgets/TextMarks.h"
#include "engine/input/Input.h"

namespace engine {

ENUM_TABLE(TextContent, MEMBER(Standard), MEMBER(WholeNumber), MEMBER(DecimalNumber), MEMBER(Alphanumeric),
           MEMBER(Name), MEMBER(EmailAddress), MEMBER(Password), MEMBER(Pin))
ENUM_TABLE(LineMode, MEMBER(Single), MEMBER(MultiSubmit), MEMBER(Multi))
CLASS_TABLE(InputField, FIELD(m_label), FIELD(m_placeholder), FIELD(m_text), FIELD(m_characterLimit), FIELD(m_content),
            FIELD(m_lineMode), FIELD(m_readOnly), FIELD(m_caretColor), FIELD(m_caretWidth), FIELD(m_selectionColor),
            FIELD(m_onValueChanged), FIELD(m_onSubmit), FIELD(m_onEndEdit), OVERLOAD(SetText, void, const std::string&),
            METHOD(BeginEdit), METHOD(EndEdit))

namespace {

constexpr double BlinkSeconds = 1.2;

Ref<InputField> g_edited;

bool IsDigit(char32_t character) {
    return character >= '0' && character <= '9';
}
bool IsLetter(char32_t character) {
    return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
}

/// The character, or 0 where the content can't have it.
char32_t CheckContent(TextContent content, const std::string& text, size_t place, char32_t character) {
    const auto isIn = [&](std::string_view signs) {
        return character < 0x80 && signs.find(static_cast<char>(character)) != std::string_view::npos;
    };
    const auto has = [&](char sign) { return text.find(sign) != std::string::npos; };
    const bool isBeforeMinus = place == 0 && text.starts_with('-');
    bool fits = true;
    switch (content) {
    case TextContent::Standard:
    case TextContent::Password:
        break;
    case TextContent::DecimalNumber:
        fits = !isBeforeMinus &&
               (IsDigit(character) || (character == '.' && !has('.')) || (character == '-' && place == 0));
        break;
    case TextContent::WholeNumber:
        fits = !isBeforeMinus && (IsDigit(character) || (character == '-' && place == 0));
        break;
    case TextContent::Alphanumeric:
        fits = IsDigit(character) || IsLetter(character);
        break;
    case TextContent::Name: {
        const std::u16string units = ToUtf16(text);
        const bool isBesideBlank =
            place == 0 || units[place - 1] == u' ' || (place < units.size() && units[place] == u' ');
        fits = character != ' ' || !isBesideBlank;
        break;
    }
    case TextContent::EmailAddress:
        fits = IsDigit(character) || IsLetter(character) || isIn("!#$%&'*+-/=?^_`{|}~.") ||
               (character == '@' && !has('@'));
        break;
    case TextContent::Pin:
        fits = IsDigit(character);
        break;
    }
    return fits ? character : 0;
}

} // namespace

// The text

std::string InputField::Cut(const std::string& text) const {
    return m_characterLimit > 0 ? Utf16Substring(text, 0, static_cast<size_t>(m_characterLimit)) : text;
}

void InputField::SetText(const std::string& text, ChangeEvent event) {
    std::string cut = Cut(text);
    if (cut == m_text) return;
    m_text = std::move(cut);
    m_editor.SetText(m_text);
    m_composition.clear();
    ShowText();
    if (event == ChangeEvent::Raised) m_onValueChanged.Call(m_text);
}

void InputField::SetCharacterLimit(int units) {
    m_characterLimit = units;
    SetText(m_text);
}

void InputField::SetContent(TextContent content) {
    m_content = content;
    ShowText();
}

void InputField::AddValidator(const AnyRef& owner, Validator validator) {
    m_validators.push_back({owner, std::move(validator)});
}

void InputField::RemoveValidators(const AnyRef& owner) {
    std::erase_if(m_validators, [&](const OwnedValidator& each) { return each.owner == owner; });
}

char32_t InputField::Validate(char32_t character) const {
    const size_t place = m_editor.SelectionStart();
    const std::string text = m_editor.Unselected(); // the character takes the selection's place
    if (m_validators.empty()) return CheckContent(m_content, text, place, character);
    char32_t answer = 0;
    for (const OwnedValidator& each : std::vector(m_validators))
        if (each.owner || !each.owner.WasSet()) answer = each.validator(text, static_cast<int>(place), character);
    return answer;
}

// Editing

bool InputField::IsEditing() const {
    return g_edited.Get() == this;
}

void InputField::BeginEdit() {
    if (IsEditing() || !IsActiveAndEnabled() || !IsInteractable()) return;
    if (g_edited) g_edited->EndEdit();
    g_edited = this;
    m_textBefore = m_text;
    m_editor.SetText(m_text);
    m_editor.MoveTo(Utf16Length(m_text));
    m_caretMoved = Clock::UnscaledNow();
    OpenKeyboard();
}

void InputField::OpenKeyboard() const {
    Canvas* canvas = Canvas::Around(Owner());
    if (!canvas) return Input::BeginText({});
    const std::array<Vector3, 4> corners = CanvasRect::Of(Owner()).WorldCorners();
    const Vector2 lower = canvas->WorldToScreen(corners[0]), upper = canvas->WorldToScreen(corners[2]);
    Input::BeginText(Rect::FromEdges(lower.x, lower.y, upper.x, upper.y));
}

void InputField::EndEdit() {
    if (!IsEditing()) return;
    TypeComposition();
    if (!IsEditing()) return; // a listener has ended it
    g_edited = nullptr;
    Input::EndText();
    m_editor.MoveTo(0);
    ShowText();
    ShowMarks();
    m_onEndEdit.Call(m_text);
}

void InputField::Take(const TextInputEvent& event) {
    switch (event.kind) {
    case TextInputEvent::Kind::Typed:
        m_composition.clear();
        return Type(event.text);
    case TextInputEvent::Kind::Composition:
        if (m_readOnly) return;
        m_composition = event.text;
        return ShowText();
    case TextInputEvent::Kind::Key:
        return TakeKey(event);
    }
}

void InputField::Type(std::string_view text) {
    if (m_readOnly) return;
    const size_t selected = m_editor.SelectionEnd() - m_editor.SelectionStart();
    size_t length = Utf16Length(m_editor.Text()) - selected;
    const bool isChecked =
        !m_validators.empty() || (m_content != TextContent::Standard && m_content != TextContent::Password);
    std::string typed;
    for (char32_t character : CodePoints(text)) {
        if (character == '\r') continue;
        const bool isControl = character < 0x20 || character == 0x7F;
        if (isControl && (character != '\n' || m_lineMode == LineMode::Single)) continue;
        if (isChecked && character != '\n') {
            if (!typed.empty()) m_editor.Insert(std::exchange(typed, {})); // rules look at the text so far
            character = Validate(character);
            if (character == 0) continue;
        }
        length += Utf16Units(character);
        if (m_characterLimit > 0 && length > static_cast<size_t>(m_characterLimit)) break;
        AppendUtf8(typed, character);
    }
    if (!typed.empty()) m_editor.Insert(typed);
    TakeEdited();
}

/// What the system still composes counts as typed.
void InputField::TypeComposition() {
    if (const std::string rest = std::exchange(m_composition, {}); !rest.empty()) Type(rest);
}

void InputField::TakeEdited() {
    m_caretMoved = Clock::UnscaledNow();
    if (m_editor.Text() == m_text) return ShowText();
    m_text = m_editor.Text();
    ShowText();
    m_onValueChanged.Call(m_text);
}

void InputField::TakeKey(const TextInputEvent& event) {
    using enum TextEditor::Selecting;
    const auto selecting = event.modifiers.shift ? Yes : No;
    const auto step = event.modifiers.control ? TextEditor::Step::Word : TextEditor::Step::Character;
    const size_t caret = m_editor.Caret();
    const size_t line = LineOf(caret);
    m_caretMoved = Clock::UnscaledNow();
    switch (event.key) {
    case Key::Left:
        if (selecting == No && m_editor.HasSelection()) return m_editor.MoveTo(m_editor.SelectionStart());
        return m_editor.MoveTo(m_editor.Before(caret, step), selecting);
    case Key::Right:
        if (selecting == No && m_editor.HasSelection()) return m_editor.MoveTo(m_editor.SelectionEnd());
        return m_editor.MoveTo(m_editor.Behind(caret, step), selecting);
    case Key::Up:
        return m_editor.MoveTo(line == 0 ? 0 : PlaceOnLine(line - 1, CaretAt(caret).x), selecting);
    case Key::Down:
        return m_editor.MoveTo(PlaceOnLine(line + 1, CaretAt(caret).x), selecting);
    case Key::Home:
        return m_editor.MoveTo(PlaceOnLine(line, std::numeric_limits<float>::lowest()), selecting);
    case Key::End:
        return m_editor.MoveTo(PlaceOnLine(line, std::numeric_limits<float>::max()), selecting);
    case Key::Backspace:
        if (m_readOnly) return;
        m_editor.Erase(m_editor.Before(caret, step));
        return TakeEdited();
    case Key::Delete:
        if (m_readOnly) return;
        m_editor.Erase(m_editor.Behind(caret, step));
        return TakeEdited();
    case Key::Return:
        if (m_lineMode == LineMode::Multi || (m_lineMode == LineMode::MultiSubmit && event.modifiers.shift))
            return Type("\n");
        return Submit();
    case Key::Escape:
        m_composition.clear();
        SetText(m_textBefore);
        return EndEdit();
    default:
        if (event.modifiers.control) TakeShortcut(event);
    }
}

void InputField::TakeShortcut(const TextInputEvent& event) {
    if (event.key == Key::A) return m_editor.SelectAll();
    if (event.key == Key::V) return Type(Clipboard::Text());
    if ((event.key != Key::C && event.key != Key::X) || IsHidden() || !m_editor.HasSelection()) return;
    Clipboard::SetText(m_editor.Selected());
    if (event.key == Key::C || m_readOnly) return;
    m_editor.Insert({});
    TakeEdited();
}

void InputField::Submit() {
    const Ref<InputField> self = this;
    m_onSubmit.Call(m_text);
    if (self) EndEdit();
}

// How it shows

std::string InputField::ShownText() const {
    if (!IsEditing() || m_composition.empty()) return IsHidden() ? std::string(Utf16Length(m_text), '*') : m_text;
    std::string text = Utf16Substring(m_text, 0, m_editor.SelectionStart()) + m_composition +
                       Utf16Substring(m_text, m_editor.SelectionEnd());
    return IsHidden() ? std::string(Utf16Length(text), '*') : text;
}

void InputField::SetLabel(const Ref<Label>& label) {
    m_label = label;
    m_shift = {};
    if (m_marks) Destroy(&m_marks->Owner());
    m_marks = nullptr;
    PrepareLabel();
    ShowText();
}

void InputField::PrepareLabel() {
    if (!m_label) return;
    m_label->SetMarkup(TextMarkup::Off); // players' signs are no tags
    if (m_label->Wrapping() == TextWrapping::Off) return;
    m_label->SetWrapping(m_lineMode == LineMode::Single ? TextWrapping::Off : TextWrapping::Full);
}

void InputField::ShowText() {
    const std::string shown = ShownText();
    if (m_label) m_label->SetText(shown);
    if (m_placeholder) m_placeholder->SetEnabled(shown.empty());
}

Rect InputField::CaretAt(size_t place) const {
    if (!m_label) return {};
    const TextLayout& layout = m_label->Placed();
    const size_t line = LineOf(place);
    if (layout.Units().empty() || layout.Lines().empty()) {
        // An empty text has no line to stand on.
        const Rect box = m_label->Place().Rectangle();
        const float height = std::min(m_label->FontSize() * 1.2f, box.height);
        const float x = m_label->Horizontal() == HorizontalAlignment::Left     ? box.Left()
                        : m_label->Horizontal() == HorizontalAlignment::Center ? box.Center().x
                                                                               : box.Right() - m_caretWidth;
        const float y = m_label->Vertical() == VerticalAlignment::Top      ? box.Top() - height
                        : m_label->Vertical() == VerticalAlignment::Middle ? box.Center().y - height / 2.0f
                                                                           : box.Bottom();
        return {x, y, m_caretWidth, height};
    }
    const TextUnit& unit = layout.Units()[std::min(place, layout.Units().size() - 1)];
    const TextLine& on = layout.Lines()[line];
    return {unit.x, on.bottom, m_caretWidth, on.top - on.bottom};
}

size_t InputField::LineOf(size_t place) const {
    if (!m_label) return 0;
    const std::vector<TextLine>& lines = m_label->Placed().Lines();
    const auto next =
        std::ranges::upper_bound(lines, place, {}, [](const TextLine& line) { return size_t{line.start}; });
    return next == lines.begin() ? 0 : static_cast<size_t>(next - lines.begin()) - 1;
}

size_t InputField::PlaceOnLine(size_t line, float x) const {
    const size_t end = Utf16Length(m_text);
    if (!m_label) return end;
    const TextLayout& layout = m_label->Placed();
    if (line >= layout.Lines().size() || layout.Units().size() <= end) return end;
    const bool isLast = line + 1 == layout.Lines().size();
    const size_t lineEnd = isLast ? end : layout.Lines()[line].end - 1; // behind the last sign the next line begins
    size_t place = layout.Lines()[line].start;
    while (place < lineEnd && layout.Units()[place].x + layout.Units()[place].width / 2.0f < x)
        ++place;
    return place;
}

size_t InputField::PlaceAt(const Vector2& screenPoint) const {
    const std::optional<Vector2> point = m_label ? Canvas::ScreenToLocal(m_label->Owner(), screenPoint) : std::nullopt;
    if (!point) return Utf16Length(m_text);
    const std::vector<TextLine>& lines = m_label->Placed().Lines();
    size_t line = 0;
    while (line + 1 < lines.size() && point->y < lines[line].bottom)
        ++line;
    return PlaceOnLine(line, point->x);
}

void InputField::ShowMarks() {
    if (!m_label) return;
    if (!IsEditing()) {
        if (m_marks) m_marks->Show({}, m_caretColor);
        KeepCaretInSight(CaretAt(0));
        return;
    }
    if (!m_marks) m_marks = TextMarks::Make(m_label->Place());
    const size_t place =
        m_composition.empty() ? m_editor.Caret() : m_editor.SelectionStart() + Utf16Length(m_composition);
    const Rect caret = CaretAt(place);
    KeepCaretInSight(caret);
    if (!m_editor.HasSelection() || !m_composition.empty()) {
        const double time = std::fmod(Clock::UnscaledNow() - m_caretMoved, BlinkSeconds);
        m_marks->Show(time < BlinkSeconds / 2.0 ? std::vector{caret} : std::vector<Rect>(), m_caretColor);
        return;
    }
    std::vector<Rect> areas;
    const TextLayout& layout = m_label->Placed();
    for (const TextLine& line : layout.Lines()) {
        const size_t start = std::max<size_t>(line.start, m_editor.SelectionStart());
        const size_t end = std::min<size_t>(line.end, m_editor.SelectionEnd());
        if (start >= end) continue;
        const TextUnit& last = layout.Units()[end - 1];
        areas.push_back(Rect::FromEdges(layout.Units()[start].x, line.bottom, last.x + last.width, line.top));
    }
    m_marks->Show(std::move(areas), m_selectionColor);
}

/// Moves the label behind its surroundings' mask when the text is longer than its place.
void InputField::KeepCaretInSight(const Rect& caret) {
    const Rect box = m_label->Place().Rectangle();
    const auto shiftFor = [](float shift, float low, float high, float boxLow, float boxHigh) {
        if (high + shift > boxHigh) shift = boxHigh - high;
        return low + shift < boxLow ? boxLow - low : shift;
    };
    Vector2 shift;
    if (IsEditing() && m_label->PreferredWidth() > box.width)
        shift.x = shiftFor(m_shift.x, caret.Left(), caret.Right(), box.Left(), box.Right());
    if (IsEditing() && m_lineMode != LineMode::Single && m_label->PreferredHeight(box.width) > box.height)
        shift.y = shiftFor(m_shift.y, caret.Bottom(), caret.Top(), box.Bottom(), box.Top());
    if (shift == m_shift) return;
    CanvasRect& place = m_label->Place();
    place.SetAnchoredPosition(place.AnchoredPosition() + shift - m_shift);
    m_shift = shift;
}

// Touches: a field that isn't edited leaves drags to the list that it is in.

void InputField::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!IsEditing()) return;
    if (!m_composition.empty()) { // the system would go on composing at the new place
        TypeComposition();
        Input::EndText();
        OpenKeyboard();
    }
    m_editor.MoveTo(PlaceAt(event.position));
    m_caretMoved = Clock::UnscaledNow();
}

void InputField::OnPointerClick(const PointerEvent& event) {
    if (IsEditing()) return;
    BeginEdit();
    if (IsEditing()) m_editor.MoveTo(PlaceAt(event.position));
}

void InputField::OnPotentialDrag(const PointerEvent& event) {
    m_scroll = IsEditing() ? nullptr : Owner().GetComponentInParents<ScrollView>();
    if (m_scroll) m_scroll->OnPotentialDrag(event);
}

void InputField::OnBeginDrag(const PointerEvent& event) {
    if (m_scroll) m_scroll->OnBeginDrag(event);
}

void InputField::OnDrag(const PointerEvent& event) {
    if (m_scroll)
        m_scroll->OnDrag(event);
    else if (IsEditing())
        m_editor.MoveTo(PlaceAt(event.position), TextEditor::Selecting::Yes);
}

void InputField::OnEndDrag(const PointerEvent& event) {
    if (m_scroll) m_scroll->OnEndDrag(event);
}

// Steps

void InputField::OnEnable() {
    PrepareLabel();
    m_editor.SetText(m_text);
    ShowText();
    Control::OnEnable();
}

void InputField::OnDisable() {
    EndEdit();
    Control::OnDisable();
}

bool InputField::IsTouchedElsewhere() const {
    return std::ranges::any_of(Input::Touches(), [&](const Touch& touch) {
        if (touch.phase != TouchPhase::Began) return false;
        const Ref<GameObject> pressed = Pointer::PressedObject(touch.fingerId);
        return !pressed || (pressed.Get() != &Owner() && !pressed->IsDescendantOf(Owner()));
    });
}

void InputField::OnFrame() {
    if (!IsEditing()) return;
    if (!IsInteractable()) return EndEdit();
    const std::span<const TextInputEvent> events = Input::TextEvents();
    for (const TextInputEvent& event : std::vector<TextInputEvent>(events.begin(), events.end()))
        if (IsEditing()) Take(event);
    if (IsEditing() && IsTouchedElsewhere()) EndEdit();
}

void InputField::OnLateFrame() {
    Control::OnLateFrame();
    if (IsEditing()) ShowMarks();
}

} // namespace engine
