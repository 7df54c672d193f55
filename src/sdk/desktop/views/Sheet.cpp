/*
 * Shows a page that slides up from below, or a dialog that fades in at the middle, in front of the
 * game. ShowPage and ShowDialog both go through Show, which sets up the canvas, shade and card and
 * then builds the parts once from the content. A touch runs through OnTouch to Leave, which lets
 * one answer through and starts the way out. OnFrame moves m_shown between 0 and 1, ShowMotion
 * turns it into places and alphas, and at 0 the sheet is destroyed. The disc texture and the
 * sprites cut from it belong to the sheet.
 */
#include "sdk/desktop/views/Sheet.h"

#include "client/MainFrame.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasScaler.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectMask.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/content/Resources.h"
#include "engine/input/BackKey.h"
#include "engine/objects/Clock.h"
#include "sdk/desktop/views/SheetTexts.h"

namespace game::Desktop {

CLASS_TABLE(Sheet)

namespace {

namespace SheetLook {

constexpr engine::Color Paper = engine::Color::White();
constexpr engine::Color Well{0.94f, 0.945f, 0.96f};
constexpr engine::Color Line{0.82f, 0.83f, 0.86f};
constexpr engine::Color Ink{0.11f, 0.12f, 0.14f};
constexpr engine::Color FaintInk{0.40f, 0.42f, 0.46f};

constexpr float Width = 720.0f;
constexpr float LeastHeight = 900.0f; // of the canvas, for a screen that lies on its side
constexpr float Margin = 40.0f;
constexpr float Radius = 36.0f;
constexpr float ButtonHeight = 84.0f;
constexpr float Gap = 20.0f;
// AddBox takes half of this as the border of its slices, so the disc has to fill the whole
// picture.
constexpr int DiscSize = 96;
constexpr int FrontOfEverything = 30000;
constexpr float MotionSeconds = 0.2f;

} // namespace SheetLook

using SheetPart = engine::Ref<engine::GameObject>;

/// White with a smooth rim. Sliced at its middle, it gives rounded corners of any radius.
engine::Picture PaintDisc() {
    constexpr float Middle = SheetLook::DiscSize / 2.0f;
    engine::Picture disc(SheetLook::DiscSize, SheetLook::DiscSize);
    for (int y = 0; y < disc.Height(); ++y)
        for (int x = 0; x < disc.Width(); ++x) {
            // Measured from the middle of the pixel, hence the half added to x and y.
            const float distance =
                std::hypot(static_cast<float>(x) + 0.5f - Middle, static_cast<float>(y) + 0.5f - Middle);
            // The rim fades over 1.5 pixels: alpha is 1 at a distance of 47.25, 0.5 at 48 and 0 at
            // 48.75. Near the middle the formula gives about 32, so the conversion has to limit
            // it.
            disc.Set(x, y, engine::Color32(engine::Color::White().WithAlpha((Middle - distance) / 1.5f + 0.5f)));
        }
    return disc;
}

SheetPart AddPart(const SheetPart& parent, std::string name) {
    const SheetPart part = engine::GameObject::Make(std::move(name), parent);
    // Fills the parent until Pin, Hang or new offsets place it elsewhere; a button's label stays
    // that way.
    engine::CanvasRect::Of(*part).SetAnchors({0.0f, 0.0f}, {1.0f, 1.0f});
    engine::CanvasRect::Of(*part).SetSizeDelta({});
    return part;
}

/// Its middle lies `offset` from a point of the parent.
const SheetPart& Pin(const SheetPart& part, engine::Vector2 anchor, engine::Vector2 offset, engine::Vector2 size) {
    // With both anchors at one point, the size delta is the size itself. The result refers to the
    // argument, so if that is a temporary, it may be used only within the same expression.
    engine::CanvasRect& place = engine::CanvasRect::Of(*part);
    place.SetAnchors(anchor, anchor);
    place.SetAnchoredPosition(offset);
    place.SetSizeDelta(size);
    return part;
}

/// Across the parent, `top` below its upper edge.
void Hang(const SheetPart& part, float top, float height, float inset = SheetLook::Margin) {
    engine::CanvasRect& place = engine::CanvasRect::Of(*part);
    place.SetAnchors({0.0f, 1.0f}, {1.0f, 1.0f});
    // Offsets count upwards from the parent's upper edge, hence the minus signs: top 36 and height
    // 68 reach from -104 to -36.
    place.SetOffsets({inset, -top - height}, {-inset, -top});
}

struct SheetType {
    float size = 28.0f;
    engine::Color color = SheetLook::Ink;
    engine::FontWeight weight = engine::FontWeight::Normal;
    engine::HorizontalAlignment alignment = engine::HorizontalAlignment::Center;
    engine::TextWrapping wrapping = engine::TextWrapping::Off;
};

SheetPart AddText(const SheetPart& parent, std::string name, std::string_view text, const SheetType& type) {
    const SheetPart part = AddPart(parent, std::move(name));
    const auto label = part->AddComponent<engine::Label>();
    // Without markup, tags in a caller's text show as they are written.
    label->SetMarkup(engine::TextMarkup::Off);
    label->SetFont(engine::Resources::Load<engine::FontAsset>(std::string(SheetTexts::Font)));
    label->SetText(text);
    label->SetFontSize(type.size);
    label->SetColor(type.color);
    label->SetWeight(type.weight);
    label->SetAlignment(type.alignment, engine::VerticalAlignment::Middle);
    label->SetWrapping(type.wrapping);
    label->SetOverflow(engine::TextOverflow::Ellipsis);
    return part;
}

/// Hangs a wrapped text at `top`, and gives the place below it.
float HangParagraph(const SheetPart& text, float top, float width) {
    constexpr float Highest = 400.0f; // the buttons must stay on the screen
    // The width is passed in because the parent gets its size only later, from the heights found
    // here. It must be the parent's width less a margin on each side, as Hang uses, or the lines
    // break differently than measured. A preferred height of 101.3 at top 40 gives 104 and returns
    // 144; a text beyond 400 ends in an ellipsis.
    const float height =
        std::min(std::ceil(text->GetComponent<engine::Label>()->PreferredHeight(width)) + 2.0f, Highest);
    Hang(text, top, height);
    return top + height;
}

} // namespace

engine::Ref<Sheet> Sheet::ShowPage(SheetContent content) {
    return Show(Form::Page, std::move(content));
}

engine::Ref<Sheet> Sheet::ShowDialog(SheetContent content) {
    return Show(Form::Dialog, std::move(content));
}

engine::Ref<Sheet> Sheet::Show(Form form, SheetContent content) {
    static int s_sheetsShown = 0;

    const Part root = engine::GameObject::Make("Sheet");
    root->KeepAcrossScenes();
    // The count never goes back, so a later sheet lies in front of an earlier one that is still
    // open.
    root->AddComponent<engine::Canvas>()->SetSortingOrder(SheetLook::FrontOfEverything + ++s_sheetsShown);
    const auto scaler = root->AddComponent<engine::CanvasScaler>();
    scaler->SetReferenceSize({SheetLook::Width, SheetLook::LeastHeight});
    scaler->SetFit(engine::CanvasFit::Expand);

    const engine::Ref<Sheet> sheet = root->AddComponent<Sheet>();
    // Remembered so that OnFrame can tell when this game goes away. If none was there yet, the
    // sheet doesn't wait for one.
    sheet->m_game = MainFrame::Instance();
    sheet->m_form = form;
    sheet->m_content = std::move(content);
    // Has to exist before the first box with a radius is added, as AddBox cuts its sprites from
    // it.
    sheet->m_disc = engine::Texture::Make(PaintDisc(), engine::Mipmaps::On);
    sheet->m_shade = sheet->AddBox(root, "Shade", engine::Color::Black())->GetComponent<engine::Graphic>();
    sheet->m_card = AddPart(root, "Card");
    sheet->m_card->AddComponent<engine::CanvasGroup>();
    form == Form::Page ? sheet->BuildPage() : sheet->BuildDialog();
    // Applies the starting state at once, so the finished layout isn't seen before the first step
    // of the motion.
    sheet->ShowMotion();
    engine::BackKey::Claim(sheet);
    return sheet;
}

// A page

void Sheet::BuildPage() {
    using namespace SheetLook;
    engine::CanvasRect& card = engine::CanvasRect::Of(*m_card);
    // The card reaches from the screen's lower edge to 88% of its height. Its anchors meet in x,
    // so the size delta gives the width there, while in y it adds nothing.
    card.SetAnchors({0.5f, 0.0f}, {0.5f, 0.88f});
    card.SetSizeDelta({Width, 0.0f});
    // The lower corners lie below the screen.
    engine::CanvasRect::Of(*AddBox(m_card, "Paper", Paper, Radius)).SetOffsets({0.0f, -Radius}, {});
    // On a page a touch beside the card closes it. A dialog gives its shade no answer, so it needs
    // one of its buttons or the back key.
    OnTouch(&m_shade->Owner(), m_content.onClose);
    m_shade->GetComponent<engine::Button>()->SetLook(engine::ControlLook::None);
    BuildHeader();

    // Has to match what BuildHeader adds: the title ends at 104, and the address field reaches
    // from 116 to 172.
    const float headerHeight = m_content.address.empty() ? 124.0f : 196.0f;
    Hang(AddBox(m_card, "Stroke", m_content.accent), headerHeight - 3.0f, 3.0f, 0.0f);
    const Part body = AddBox(m_card, "Body", Well);
    engine::CanvasRect::Of(*body).SetOffsets({}, {0.0f, -headerHeight});
    // Rows take precedence: a page that has any shows neither its text nor its buttons.
    m_content.rows.empty() ? BuildMessage(body) : BuildList(body);
}

void Sheet::BuildHeader() {
    using namespace SheetLook;
    Pin(AddBox(m_card, "Grip", Line, 4.0f), {0.5f, 1.0f}, {0.0f, -18.0f}, {72.0f, 8.0f});
    // The inset of 112 keeps the title clear of the close button, which covers 28 to 92 from the
    // right edge. Both have their middle 70 below the top.
    Hang(AddText(m_card, "Title", m_content.title, {.size = 32.0f, .weight = engine::FontWeight::Bold}), 36.0f, 68.0f,
         112.0f);

    const Part close = AddBox(m_card, "Close", Well, 32.0f);
    Pin(close, {1.0f, 1.0f}, {-60.0f, -70.0f}, {64.0f, 64.0f});
    // Two bars turned against each other make the cross.
    for (const float angle : {45.0f, -45.0f})
        Pin(AddBox(close, "Bar", FaintInk, 2.0f), {0.5f, 0.5f}, {}, {30.0f, 4.0f})
            ->SetLocalEulerAngles({0.0f, 0.0f, angle});
    OnTouch(close, m_content.onClose);

    if (m_content.address.empty()) return;
    const Part field = AddBox(m_card, "Field", Well, 28.0f);
    Hang(field, 116.0f, 56.0f, 28.0f);
    Hang(AddText(field, "Address", m_content.address, {.size = 23.0f, .color = FaintInk}), 0.0f, 56.0f, 24.0f);
}

void Sheet::BuildMessage(const Part& body) {
    using namespace SheetLook;
    const Part message = AddPart(body, "Message");

    const Part picture = AddBox(message, "Picture", Paper, 20.0f); // of a page with a few lines
    // An offset of half the height puts the picture's upper edge on that of the message. It ends
    // at 152, which leaves 32 to the text.
    Pin(picture, {0.5f, 1.0f}, {0.0f, -76.0f}, {124.0f, 152.0f});
    Hang(AddBox(picture, "Heading", m_content.accent, 8.0f), 22.0f, 40.0f, 20.0f);
    for (const float top : {78.0f, 98.0f, 118.0f})
        Hang(AddBox(picture, "Line", Line, 4.0f), top, 8.0f, 20.0f);

    const Part text =
        AddText(message, "Text", m_content.text, {.color = FaintInk, .wrapping = engine::TextWrapping::On});
    constexpr float MessageWidth = 600.0f;
    float height = HangParagraph(text, 184.0f, MessageWidth - 2.0f * Margin) + Gap;
    for (const SheetButton& button : m_content.buttons) {
        // `height` is the lower edge of what has been placed so far. A text 104 high ends at 288,
        // which makes 308 with the gap; the first button then hangs at 328, and `height` becomes
        // 412.
        Hang(AddButton(message, button), height + Gap, ButtonHeight, 2.0f * Margin);
        height += Gap + ButtonHeight;
    }
    // Placed last, since the height is known only now. The parts hang from the upper edge, so they
    // keep their places when the size changes.
    Pin(message, {0.5f, 0.55f}, {}, {MessageWidth, height});
}

void Sheet::BuildList(const Part& body) {
    using namespace SheetLook;
    using enum engine::HorizontalAlignment;
    constexpr float RowHeight = 92.0f;
    const Part list = AddPart(body, "List");
    float height = Gap;
    for (const SheetRow& row : m_content.rows) {
        const Part box = AddBox(list, "Row", Paper, 20.0f);
        Hang(box, height, RowHeight, 28.0f);
        // The label ends 220 from the right edge. The value, 184 wide around a point 120 from that
        // edge, begins at 212, so the two don't meet.
        engine::CanvasRect::Of(*AddText(box, "Label", row.label, {.alignment = Left}))
            .SetOffsets({28.0f, 0.0f}, {-220.0f, 0.0f});
        Pin(AddText(box, "Value", row.value, {.color = FaintInk, .alignment = Right}), {1.0f, 0.5f}, {-120.0f, 0.0f},
            {184.0f, RowHeight});
        // Rows are 102 apart: they start at 20, 122 and 224, and three of them make a list 346
        // high with the gap at its end.
        height += RowHeight + Gap / 2.0f;
    }
    engine::CanvasRect::Of(*list).SetPivot({0.5f, 1.0f});
    Hang(list, 0.0f, height + Gap, 0.0f);

    // Cuts off the rows that are scrolled beyond the body, which would otherwise cover the header.
    body->AddComponent<engine::RectMask>();
    const auto scrolling = body->AddComponent<engine::ScrollView>();
    scrolling->SetContent(&engine::CanvasRect::Of(*list));
    scrolling->SetScrolls(engine::Axis::Horizontal, false);
}

// A dialog

void Sheet::BuildDialog() {
    using namespace SheetLook;
    using enum engine::TextWrapping;
    constexpr float DialogWidth = 580.0f;
    constexpr float Inside = DialogWidth - 2.0f * Margin;
    AddBox(m_card, "Paper", Paper, Radius);

    const Part title =
        AddText(m_card, "Title", m_content.title, {.size = 34.0f, .weight = engine::FontWeight::Bold, .wrapping = On});
    const Part text = AddText(m_card, "Text", m_content.text, {.color = FaintInk, .wrapping = On});
    const float top = HangParagraph(text, HangParagraph(title, Margin, Inside) + Gap / 2.0f, Inside) + Margin;

    // Each share includes one gap, and the last gap falls into the margin. Two buttons get 260
    // each, so they are 240 wide and reach from 40 to 280 and from 300 to 540. The lower limit of
    // 1 avoids a division by zero without buttons.
    const float share = (Inside + Gap) / static_cast<float>(std::max<size_t>(m_content.buttons.size(), 1));
    float left = Margin;
    for (const SheetButton& button : m_content.buttons) {
        const engine::Vector2 size{share - Gap, ButtonHeight};
        Pin(AddButton(m_card, button), {0.0f, 1.0f}, {left + size.x / 2.0f, -top - size.y / 2.0f}, size);
        left += share;
    }
    Pin(m_card, {0.5f, 0.5f}, {}, {DialogWidth, top + ButtonHeight + Margin});
}

// Parts of both

Sheet::Part Sheet::AddBox(const Part& parent, std::string name, const engine::Color& color, float radius) {
    const Part part = AddPart(parent, std::move(name));
    const auto image = part->AddComponent<engine::Image>();
    image->SetColor(color);
    // Square corners need no sprite.
    if (radius <= 0.0f) return part;

    constexpr float Half = SheetLook::DiscSize / 2.0f;
    // The density scales the border of 48 pixels to the radius. For 36 it is 133.3 pixels to a
    // unit, which makes the border 0.36 units, or 36 on a canvas with 100 to the unit. The sprite
    // is kept in m_corners so that OnDestroy can free it.
    m_corners.push_back(engine::Sprite::Make(
        m_disc, std::nullopt, {.border = {Half, Half, Half, Half}, .pixelsPerUnit = 100.0f * Half / radius}));
    image->SetSprite(m_corners.back());
    image->SetType(engine::ImageType::Sliced);
    return part;
}

Sheet::Part Sheet::AddButton(const Part& parent, const SheetButton& button) {
    using namespace SheetLook;
    // The last button is the main one. It is found by its address, so `button` has to be the
    // element of m_content.buttons itself; a copy would never match.
    const bool isMain = &button == &m_content.buttons.back();
    const Part part = AddBox(parent, button.name, isMain ? Ink : Well, ButtonHeight / 2.0f);
    AddText(part, "Label", button.text, {.color = isMain ? Paper : Ink, .weight = engine::FontWeight::Bold});
    OnTouch(part, button.onTouch);
    return part;
}

void Sheet::OnTouch(const Part& part, std::function<void()> answer) {
    part->AddComponent<engine::Button>()->Clicked().Add({this, [this, answer = std::move(answer)] { Leave(answer); }});
}

// Coming and going

void Sheet::Leave(std::function<void()> answer) {
    // The flag is set before the answer runs, so a second touch during the way out, or from within
    // the answer, does nothing.
    if (std::exchange(m_isLeaving, true)) return;
    if (answer) answer();
}

void Sheet::OnFrame() {
    // An empty reference alone isn't enough: it is also empty if no game was there when the sheet
    // opened.
    const bool isGameGone = m_game.WasSet() && !m_game;
    if (isGameGone || engine::BackKey::WasPressedFor(this)) Close();
    // Unscaled time keeps the sheet moving while the game's clock is stopped. A frame of 0.02
    // seconds is a step of 0.1, so the way in takes ten of them.
    const float step = engine::Clock::UnscaledDelta() / SheetLook::MotionSeconds;
    const float shown = engine::Clamp01(m_shown + (m_isLeaving ? -step : step));
    if (std::exchange(m_shown, shown) != shown) ShowMotion();
    // The exact comparison works because Clamp01 stops at 0 itself.
    if (m_isLeaving && m_shown == 0.0f) engine::Destroy(&Owner());
}

void Sheet::ShowMotion() {
    // Squared, so that the card slows down as it arrives: halfway, a page is still a quarter of
    // its height too low, and a dialog has an alpha of 0.75 and a scale of 1.02.
    const float away = (1.0f - m_shown) * (1.0f - m_shown);
    m_shade->SetAlpha(0.5f * m_shown);
    if (m_form == Form::Page) {
        engine::CanvasRect& card = engine::CanvasRect::Of(*m_card);
        card.SetAnchoredPosition({0.0f, -away * card.Height()});
    } else {
        m_card->GetComponent<engine::CanvasGroup>()->SetAlpha(1.0f - away);
        m_card->SetLocalScale(engine::Vector3::One() * (1.0f + 0.08f * away));
    }
}

void Sheet::OnDestroy() {
    // These were made while running and belong to this sheet alone, so they would pile up with
    // each sheet shown. The sprites go before the texture that they use.
    for (const engine::Ref<engine::Sprite>& corner : m_corners)
        engine::Destroy(corner);
    engine::Destroy(m_disc);
}

} // namespace game::Desktop
