/*
 * Looks up open views through the UI manager, computes positions on the canvas, and changes
 * buttons, labels, screen orientation, game speed and colours. The functions keep no state of
 * their own: each works on its arguments or on what the manager, the screen, the clock and the
 * options hold. The single-view searches end in the manager or in the first entry of a list, and
 * SetTargetPosition only applies what GetTargetPosition has worked out. Positions go from the
 * world to pixels, then to canvas units, and last to units counted from the middle of the views'
 * area.
 */
#include "ui/framework/ViewFunctions.h"

#include "core/prefs/GameOption.h"
#include "core/text/StringExtension.h"
#include "engine/base/Saturate.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/TextHolder.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/device/Screen.h"
#include "engine/objects/Clock.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

#include <charconv>
#include <cmath>

namespace game {

using engine::CanvasRect;
using engine::Vector2;

// Views

engine::Ref<ViewController> SundriesFunc::FindUIView(std::string_view className) {
    // A name without a class gives null here, just like a class without an open view; FindUIViews
    // keeps those two cases apart.
    const engine::ClassTable* viewClass = engine::Classes::Find(className);
    return viewClass ? UI::Manager::GetPlaying(*viewClass) : nullptr;
}

namespace {

using Views = std::vector<engine::Ref<ViewController>>;

// Turns an empty list into none, so that a caller who gets a list from here can count on at least
// one view in it.
std::optional<Views> NoneIfEmpty(Views views) {
    if (views.empty()) return std::nullopt;
    return views;
}

} // namespace

engine::Ref<ViewController> SundriesFunc::FindUIView(const GameObjectRef& objLoaded) {
    // front() needs a list with something in it. The overload for objects gives either none or at
    // least one view, while the one for names may return an empty list.
    const std::optional<Views> views = FindUIViews(objLoaded);
    return views ? views->front() : nullptr;
}

std::optional<Views> SundriesFunc::FindUIViews(std::string_view className) {
    const engine::ClassTable* viewClass = engine::Classes::Find(className);
    if (!viewClass) return Views();
    return NoneIfEmpty(UI::Manager::GetAllPlaying(*viewClass));
}

std::optional<Views> SundriesFunc::FindUIViews(const GameObjectRef& objLoaded) {
    // The object only supplies the class and the stack to search: the views returned are those
    // playing on that stack, and the object's own view need not be among them. Without an object,
    // a view or a stack the answer is none.
    const engine::Ref<ViewController> view = objLoaded ? objLoaded->GetComponent<ViewController>() : nullptr;
    if (!view || !view->ViewStack()) return std::nullopt;
    return NoneIfEmpty(view->ViewStack()->GetAllPlaying(view->GetClass()));
}

const ViewTable::Item* SundriesFunc::GetViewTable(std::string_view templatePath) {
    return UI::Manager::viewTable().GetViewFromAssetPath(templatePath);
}

bool SundriesFunc::CloseParentViewController(const GameObjectRef& gameObject, Tween tween) {
    const auto view = FindInParents<ViewController>(gameObject);
    if (!view) return false;
    view->Close(tween);
    return true;
}

// Placing

namespace {

/// Where the middle of the views' area lies, seen from the middle of the canvas.
Vector2 ContentCenter(const Vector2& canvasSize) {
    // The anchors are shares of the canvas, so their middle less (0.5, 0.5) is the offset as a
    // share. Anchors from (0, 0) to (1, 0.9) on a canvas of 1000 by 2000 give (0, -0.05), which is
    // (0, -100) in units. Without such an area the offset is zero.
    const auto content = UI::Manager::childTransformOfCanvas();
    const CanvasRect* rect = content ? CanvasRect::Find(*content) : nullptr;
    if (!rect) return {};
    const Vector2 middle = (rect->AnchorMin() + rect->AnchorMax()) * 0.5f - Vector2{0.5f, 0.5f};
    return {middle.x * canvasSize.x, middle.y * canvasSize.y};
}

Vector2 KeepInScreen(const Vector2& position, const engine::GameObject& object, float scaleFactor) {
    const CanvasRect* rect = CanvasRect::Find(object);
    if (!rect) return position;
    const engine::Rect safeArea = engine::Screen::SafeArea();
    // Limits one axis so that both edges of the object stay within the room, with places counted
    // from the room's middle. A size of 200 in a room of 1000 may lie between -400 and 400 with a
    // pivot of 0.5, and between -500 and 300 with a pivot of 0.
    const auto keep = [&](float place, float size, float pivot, float room) {
        return engine::Clamp(place, size * pivot - room / 2.0f, room / 2.0f - size * (1.0f - pivot));
    };
    // The safe area is in pixels and has to be divided by the scale factor to match the canvas
    // units of the rest. The object's own scale counts towards its size.
    return {keep(position.x, rect->Width() * object.LocalScale().x, rect->Pivot().x, safeArea.width / scaleFactor),
            keep(position.y, rect->Height() * object.LocalScale().y, rect->Pivot().y, safeArea.height / scaleFactor)};
}

} // namespace

std::optional<Vector2> SundriesFunc::GetTargetPosition(const GameObjectRef& object, const GameObjectRef& target,
                                                       const Vector2& extraTargetPivot, StayInScreen inScreen) {
    const engine::Ref<engine::Canvas> canvas = UI::Manager::canvas();
    if (!object || !target || !canvas) return std::nullopt;
    const float scaleFactor = canvas->ScaleFactor();
    const engine::Rect pixels = canvas->PixelRect();
    // The target's pivot in canvas units from the middle of the canvas. With a canvas 1080 pixels
    // wide and a scale factor of 2, a target at pixel 740 lies at (740 - 540) / 2 = 100.
    const Vector2 pivot = (canvas->WorldToScreen(target->Position()) - pixels.Center()) / scaleFactor;

    Vector2 position = pivot - ContentCenter(pixels.Size() / scaleFactor);
    if (const CanvasRect* rect = CanvasRect::Find(*target)) {
        // Moves from the target's pivot to the point asked for. For a width of 80 and a pivot of
        // 0.5, an extra pivot of 1 adds 40 and reaches the right edge; 0.5 adds nothing.
        position.x += (extraTargetPivot.x - rect->Pivot().x) * rect->Width();
        position.y += (extraTargetPivot.y - rect->Pivot().y) * rect->Height();
    }
    // Uses the object's size, not the target's, since it is the object that has to fit. Rounding
    // comes afterwards, so the result is in whole units either way.
    if (inScreen == StayInScreen::Yes) position = KeepInScreen(position, *object, scaleFactor);
    return Vector2{std::nearbyint(position.x), std::nearbyint(position.y)};
}

bool SundriesFunc::SetTargetPosition(const GameObjectRef& object, const GameObjectRef& target,
                                     const Vector2& extraTargetPivot, StayInScreen inScreen) {
    const std::optional<Vector2> position = GetTargetPosition(object, target, extraTargetPivot, inScreen);
    if (!position) return false;
    // The object can be dereferenced here because GetTargetPosition gives no position without one.
    CanvasRect::Of(*object).SetAnchoredPosition(*position);
    return true;
}

// Parts

void SundriesFunc::SetButtonInteractable(const engine::Ref<engine::Button>& button, bool interactable,
                                         BlockedLook look) {
    if (!button) return;
    const auto setDisabledColor = [&](const engine::Color& color) {
        // Only a tinted button whose look is to stay unchanged gets another colour; in the other
        // cases both calls below do nothing.
        if (look != BlockedLook::Unchanged || button->Look() != engine::ControlLook::Tint) return;
        engine::ControlColors colors = button->Colors();
        colors.disabled = color;
        button->SetColors(colors);
    };
    // While it can't be pressed, the colour of that state shows: it has to be right all the time.
    if (!interactable) setDisabledColor(engine::Color::White());
    button->SetInteractable(interactable);
    // Restored only once the button can be pressed again, when this colour no longer shows. It is
    // the default of a fresh ControlColors, not a colour remembered from before.
    if (interactable) setDisabledColor(engine::ControlColors().disabled);
}

std::string SundriesFunc::ConvertHeightToBlankString(engine::TextHolder& label, float height) {
    // The label itself serves as the ruler: it holds a single "A" while one line is measured. Its
    // text has to be put back before the check below, which may return early.
    const std::string text = label.Text();
    label.SetText("A");
    const float lineHeight = label.PreferredHeight(label.PreferredWidth());
    label.SetText(text);
    // Written as negated comparisons so that NaN is turned away along with zero and negative
    // heights, before the division and the conversion to a count.
    if (!(lineHeight > 0.0f) || !(height > 0.0f)) return {};
    // Rounds up so that the breaks never make less room than asked for: a height of 50 with lines
    // of 20 gives 2.5 and thus 3 breaks.
    return std::string(static_cast<size_t>(engine::ToInt32(std::ceil(height / lineHeight))), '\n');
}

void SundriesFunc::ChangeScreenOrientation(bool isLandscape) {
    using enum engine::ScreenOrientation;
    const engine::ScreenOrientation orientation = isLandscape ? LandscapeLeft : Portrait;
    // The canvas scaler is left alone too when the screen already has this orientation.
    if (engine::Screen::Orientation() == orientation) return;
    engine::Screen::SetOrientation(orientation);
    UI::Manager::ChangeCanvasScalerRefResolution(isLandscape);
}

engine::Routine SundriesFunc::CheckChangeResolutionEvent(engine::ScreenOrientation current) {
    // If the orientation already differs at the start, the loop ends without waiting for a frame.
    while (engine::Screen::Orientation() == current)
        co_await engine::NextFrame();
    GameOption& options = GameOption::Instance();
    // Sets the option to the value it already has, for the sake of what the setter does with it.
    options.SetResolutionType(options.resolutionType());
}

void SundriesFunc::ChangeFps(float fps) {
    // Changes the speed of game time, not how often frames are drawn: 30 gives a time scale of
    // 0.5, which GetFps reads back as 30.
    engine::Clock::SetTimeScale(fps * (1.0f / 60.0f));
}

float SundriesFunc::GetFps() {
    return engine::Clock::TimeScale() * 60.0f;
}

// Colours

std::string SundriesFunc::ColorToHex(engine::Color32 color) {
    // Alpha is left out: red 255, green 128 and blue 0 give "FF8000".
    return engine::Format("{0:X2}{1:X2}{2:X2}", int{color.r}, int{color.g}, int{color.b});
}

engine::Color SundriesFunc::HexToColor(std::uint32_t hex) {
    // The shift binds tighter than the mask, so each call picks one byte: 0xFF8000 gives 1, about
    // 0.502 and 0. Bits above the lowest 24 are ignored, and alpha is fixed at 1.
    const auto part = [hex](int shift) { return static_cast<float>(hex >> shift & 0xFF) / 255.0f; };
    return {part(16), part(8), part(0), 1.0f};
}

engine::Color SundriesFunc::HexToColor(std::string_view hex) {
    std::string digits(hex);
    StringExtension::ReplaceAll(digits, "0x", "");
    std::erase(digits, '#');
    const auto part = [&](size_t index) {
        unsigned value = 0;
        // The index is capped at the length so that the pointer stays within the text even when it
        // is too short; the length check then raises the error before anything is read.
        const char* first = digits.data() + std::min(index, digits.size());
        // Both characters must be used up as hex digits. For "1G" the parsing stops after the
        // first one, which raises the error.
        if (index + 2 > digits.size() || std::from_chars(first, first + 2, value, 16).ptr != first + 2)
            throw engine::Error("Not a colour: \"" + std::string(hex) + "\"");
        return static_cast<float>(value) / 255.0f;
    };
    // Alpha is read only when there are exactly eight digits: "#FF800080" gives an alpha of 128 /
    // 255, about 0.502.
    return {part(0), part(2), part(4), digits.size() == 8 ? part(6) : 1.0f};
}

} // namespace game
