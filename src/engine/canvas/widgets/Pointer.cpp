#include "engine/canvas/widgets/Pointer.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/widgets/TapRun.h"
#include "engine/draw/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/objects/Engine.h"

namespace engine {

namespace {

constexpr float ThresholdCentimetres = 0.5f;
constexpr float CentimetresPerInch = 2.54f;

/// A finger from its press to its release.
struct Press {
    PointerEvent event;
    Tap tap;
    std::optional<Tap> met; ///< What has come up under the finger since, as when a long press shows a popup.
    std::shared_ptr<TapRun> run;
    Ref<GameObject> pressed; ///< What took the press.
    Ref<GameObject> clicked; ///< What a click is for.
    Ref<GameObject> dragged;
    std::vector<Ref<GameObject>> entered; ///< The object under the finger and all above it.
    bool isStray = false;
    bool hasMissed = false;
    bool isOver = false; ///< Kept for the rest of the frame, for those who ask whose release it was.

    /// Whoever has taken the targets calls them; what is called may turn touches off or ask about the press meanwhile.
    Press TakeTargets() {
        Press taken = *this;
        pressed = clicked = dragged = nullptr;
        entered.clear();
        event.isDragging = false;
        return taken;
    }
};

struct State {
    std::vector<Press> presses;
    std::vector<int> takenClicks;              ///< Their fingers.
    double seconds = 0.0;                      ///< That the player could see.
    std::vector<std::shared_ptr<TapRun>> runs; ///< The last one first.
    Pointer::CanvasTouches touches = Pointer::CanvasTouches::On;
    std::optional<int> dragThreshold;
    Taps::MeaningOf meaningOf = nullptr;
};

State g_state;

template <class Interface>
using Method = void (Interface::*)(const PointerEvent&);

template <class Interface>
bool Takes(const GameObject& object) {
    return std::ranges::any_of(object.Components(), [](Component* component) {
        return component->IsActiveAndEnabled() && dynamic_cast<Interface*>(component);
    });
}

template <class Interface>
Ref<GameObject> NearestWith(Ref<GameObject> object) {
    while (object && !Takes<Interface>(*object))
        object = object->Parent();
    return object;
}

TapTarget TargetOf(const Ref<GameObject>& object) {
    return {object, object && g_state.meaningOf ? g_state.meaningOf(*object) : Taps::Meaning()};
}

TapTarget TargetAt(const Ref<GameObject>& hit) {
    Ref<GameObject> object = hit;
    while (object && !Takes<IPointerClick>(*object) && !Takes<IPointerDown>(*object))
        object = object->Parent();
    return TargetOf(object ? object : hit);
}

template <class Interface>
void Send(const Ref<GameObject>& object, Method<Interface> method, const PointerEvent& event) {
    if (!object) return;
    const auto components = object->Components();
    for (const Ref<Component>& component : std::vector<Ref<Component>>(components.begin(), components.end())) {
        if (!component || !component->IsActiveAndEnabled()) continue;
        auto* taker = dynamic_cast<Interface*>(component.Get());
        if (!taker) continue;
        const std::string className = component->GetClass().name;
        try {
            (taker->*method)(event);
        } catch (...) {
            Log::CurrentException(className + " at a touch");
        }
    }
}

Ref<GameObject> ObjectAt(const Vector2& position) {
    if (g_state.touches == Pointer::CanvasTouches::Off) return nullptr;
    const std::vector<Ref<Graphic>> graphics = Canvas::GraphicsAt(position);
    return graphics.empty() ? nullptr : Ref<GameObject>(&graphics.front()->Owner());
}

void Hover(Press& press, const Ref<GameObject>& object) {
    std::vector<Ref<GameObject>> now;
    for (Ref<GameObject> at = object; at; at = at->Parent())
        now.push_back(at);
    const std::vector<Ref<GameObject>> before = std::exchange(press.entered, now);
    const auto isIn = [](const std::vector<Ref<GameObject>>& objects, const Ref<GameObject>& one) {
        return std::ranges::find(objects, one) != objects.end();
    };
    for (const Ref<GameObject>& left : before)
        if (left && !isIn(now, left)) Send(left, &IPointerExit::OnPointerExit, press.event);
    for (const Ref<GameObject>& entered : now)
        if (!isIn(before, entered)) Send(entered, &IPointerEnter::OnPointerEnter, press.event);
}

Tap TapAt(const Vector2& place, const Ref<GameObject>& hit) {
    // The finger may roll before it lifts.
    const float reach = Tap::FarthestToNext * Screen::Density() + static_cast<float>(Pointer::DragThreshold());
    const Rect around = {place.x - reach, place.y - reach, 2.0f * reach, 2.0f * reach};
    std::vector<Tap::Sight> sights;
    for (const Canvas::Shown& shown : Canvas::GraphicsIn(around))
        sights.push_back({TargetAt(&shown.graphic->Owner()), shown.place, shown.isClosed});
    return {.time = g_state.seconds,
            .place = place,
            .pressed = TargetAt(hit),
            .isOnButton = NearestWith<IPointerDown>(hit) || NearestWith<IPointerClick>(hit),
            .around = std::move(sights)};
}

std::shared_ptr<TapRun> RunAt(const Vector2& place) {
    const auto goesOn = [&place](const auto& run) { return run->GoesOnAt(place); };
    const auto found = std::ranges::find_if(g_state.runs, goesOn);
    return found != g_state.runs.end() ? *found : std::make_shared<TapRun>();
}

auto FindPress(int fingerId) {
    return std::ranges::find(g_state.presses, fingerId, [](const Press& press) { return press.event.fingerId; });
}

/// Once a press is stray, it stays so. Those who are called ask for it by its finger.
void Judge(Press& press, bool isStray) {
    press.isStray = press.isStray || isStray;
    if (const auto asked = FindPress(press.event.fingerId); asked != g_state.presses.end())
        asked->isStray = press.isStray;
}

void Begin(Press& press) {
    press.event.target = press.event.hit;
    press.tap = TapAt(press.event.position, press.event.hit);
    press.run = RunAt(press.event.position);
    Judge(press, !press.run->Counts(press.tap));
    Hover(press, press.event.hit);
    press.pressed = NearestWith<IPointerDown>(press.event.hit);
    press.clicked = NearestWith<IPointerClick>(press.event.hit);
    press.dragged = NearestWith<IDrag>(press.event.hit);
    Send(press.pressed, &IPointerDown::OnPointerDown, press.event);
    if (!press.pressed) press.pressed = press.clicked;
    Send(press.dragged, &IPotentialDrag::OnPotentialDrag, press.event);
}

void Move(Press& press) {
    Hover(press, press.event.hit);
    if (!press.dragged) return;
    if (!press.event.isDragging) {
        const float distance = Distance(press.event.position, press.event.pressPosition);
        if (distance < static_cast<float>(Pointer::DragThreshold())) return;
        press.event.isDragging = true;
        press.clicked = nullptr;
        if (press.pressed != press.dragged)
            Send(std::exchange(press.pressed, nullptr), &IPointerUp::OnPointerUp, press.event);
        Send(press.dragged, &IBeginDrag::OnBeginDrag, press.event);
    }
    Send(press.dragged, &IDrag::OnDrag, press.event);
}

void NoteTap(const Press& press) {
    const PointerEvent& event = press.event;
    const bool hasMoved = Distance(event.position, event.pressPosition) >= static_cast<float>(Pointer::DragThreshold());
    std::erase(g_state.runs, press.run);
    if (event.isDragging || hasMoved) return; // a drag is no tap, and ends them
    press.run->Add(press.tap, g_state.seconds, event.position, press.isStray, press.met);
    g_state.runs.insert(g_state.runs.begin(), press.run);
}

void End(Press& press, TouchPhase phase) {
    const TapTarget& target = press.tap.pressed;
    const bool isFilledAnew = target != TargetOf(target.object);
    Judge(press, isFilledAnew);
    if (phase == TouchPhase::Ended) NoteTap(press);

    const auto isClick = [&] {
        return phase == TouchPhase::Ended && press.clicked && press.event.hit && !press.isStray &&
               NearestWith<IPointerClick>(press.event.hit) == press.clicked;
    };
    // A target that takes no clicks, as a medal's grip in its cell, has answered the release itself.
    const bool isMissed = press.clicked.WasSet() && press.clicked == target.object && !isClick();
    Send(press.pressed, &IPointerUp::OnPointerUp, press.event);
    const bool isTaken = std::ranges::count(g_state.takenClicks, press.event.fingerId) > 0;
    if (isMissed && !isTaken) press.hasMissed = true;
    if (isClick() && !isTaken) Send(press.clicked, &IPointerClick::OnPointerClick, press.event);
    if (press.event.isDragging) Send(press.dragged, &IEndDrag::OnEndDrag, press.event);
    Hover(press, nullptr);
    press.TakeTargets();
}

void Follow(const Touch& touch) {
    auto found = FindPress(touch.fingerId);
    if (found == g_state.presses.end()) {
        if (touch.phase != TouchPhase::Began) return;
        std::erase(g_state.takenClicks, touch.fingerId);
        found = g_state.presses.emplace(found);
        found->event.fingerId = touch.fingerId;
        found->event.pressPosition = touch.position;
    }
    Press press = found->TakeTargets();
    press.event.position = touch.position;
    press.event.delta = touch.delta;
    const Ref<GameObject> lastHit = std::exchange(press.event.hit, ObjectAt(touch.position));
    const bool isUp = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
    if (touch.phase == TouchPhase::Began) {
        found->event.target = press.event.hit;
        Begin(press);
    } else {
        if (press.event.hit != lastHit && !isUp && !press.event.isDragging)
            press.met = TapAt(touch.position, press.event.hit);
        // The last step of a drag may come with the release.
        if (touch.delta != Vector2() && touch.phase != TouchPhase::Cancelled)
            Move(press);
        else if (!isUp)
            Hover(press, press.event.hit);
        if (isUp) End(press, touch.phase);
    }
    if (g_state.touches == Pointer::CanvasTouches::Off) End(press, TouchPhase::Cancelled);
    press.isOver = isUp;
    found = FindPress(touch.fingerId);
    if (found != g_state.presses.end()) *found = std::move(press);
}

void TurnWheel() {
    const Vector2 wheel = Input::Wheel();
    if (wheel == Vector2()) return;
    PointerEvent event;
    event.position = event.pressPosition = Input::PointerPosition();
    event.hit = event.target = ObjectAt(event.position);
    event.wheel = wheel;
    Send(NearestWith<IPointerWheel>(event.hit), &IPointerWheel::OnPointerWheel, event);
}

void Step() {
    std::erase_if(g_state.presses, &Press::isOver);
    g_state.seconds += Input::SeenSeconds();
    std::erase_if(g_state.runs, [](const auto& run) { return run->IsOver(g_state.seconds); });
    const std::span<const Touch> touches = Input::Touches();
    for (const Touch& touch : std::vector<Touch>(touches.begin(), touches.end()))
        Follow(touch);
    TurnWheel();
}

} // namespace

void Pointer::Join(Engine& engine) {
    g_state = State();
    engine.Join(FramePoint::Input, &Step);
}

void Pointer::SetCanvasTouches(CanvasTouches touches) {
    if (touches == g_state.touches) return;
    g_state.touches = touches;
    if (touches == CanvasTouches::On) return;
    std::vector<Press> ended;
    for (Press& press : g_state.presses)
        ended.push_back(press.TakeTargets());
    for (Press& press : ended) {
        End(press, TouchPhase::Cancelled);
        if (const auto found = FindPress(press.event.fingerId); found != g_state.presses.end())
            found->hasMissed = press.hasMissed;
    }
}

Pointer::CanvasTouches Pointer::GetCanvasTouches() {
    return g_state.touches;
}

Ref<GameObject> Pointer::PressedObject(int fingerId) {
    const auto found = FindPress(fingerId);
    return found == g_state.presses.end() ? nullptr : found->event.target;
}

bool Pointer::IsOnCanvas(int fingerId) {
    const auto found = FindPress(fingerId);
    return found != g_state.presses.end() && found->event.target.WasSet();
}

void Pointer::TakeClick(int fingerId) {
    g_state.takenClicks.push_back(fingerId);
}

void Taps::SetMeaningOf(MeaningOf meaningOf) {
    g_state.meaningOf = meaningOf;
}

bool Taps::IsStray(int fingerId) {
    const auto found = FindPress(fingerId);
    return found != g_state.presses.end() && found->isStray;
}

bool Taps::HasMissed(int fingerId) {
    const auto found = FindPress(fingerId);
    return found != g_state.presses.end() && found->isOver && found->hasMissed;
}

int Pointer::DragThreshold() {
    return g_state.dragThreshold.value_or(
        static_cast<int>(Screen::Density() * ThresholdCentimetres / CentimetresPerInch));
}

void Pointer::SetDragThreshold(int pixels) {
    g_state.dragThreshold = std::max(pixels, 0);
}

} // namespace engine
