#include "camera/input/InputHandler.h"

#include "camera/rig/GCamera.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/Pointer.h"
#include "engine/draw/scene/Camera.h"
#include "engine/input/Input.h"
#include "engine/objects/Clock.h"
#include "engine/physics/Rays.h"

namespace game {

CLASS_TABLE(TapInfo)
CLASS_TABLE(DragInfo)
CLASS_TABLE(InputHandler, SINGLETON_DESTROYABLE, FIELD(allowMultiTouch), FIELD(debug))

namespace {

// Squares of pixels, and seconds of real time.
constexpr float maxTapDisplacementAllowance = 144.0f;
constexpr float minDragDistance = 225.0f;
constexpr float shortTapTime = 0.2f;
constexpr float longTapTime = 0.8f;
constexpr float flickTime = 0.5f;

} // namespace

float InputHandler::MouseOrTouch::deltaTime() const {
    return static_cast<float>(engine::Clock::UnscaledNow() - pressTime);
}

void InputHandler::Enable() {
    if (IsCreated()) Instance()->SetEnabled(true);
}

void InputHandler::Disable() {
    if (IsCreated()) Instance()->SetEnabled(false);
}

void InputHandler::ResetInputAxes() {
    if (const engine::Ref<InputHandler> instance = Instance()) instance->ClearAll();
}

void InputHandler::ClearAll() {
    activeTouches.clear();
}

void InputHandler::OnFrame() {
    const std::span<const engine::Touch> touches = engine::Input::Touches();
    const size_t count = allowMultiTouch ? touches.size() : std::min<size_t>(touches.size(), 1);
    for (size_t index = 0; index < count; ++index)
        ProcessFinger(touches[index], static_cast<int>(index));
    if (!std::exchange(skipFirstFrame, !touches.empty()) && touches.empty()) ProcessMouse();
}

void InputHandler::ProcessFinger(const engine::Touch& touch, int index) {
    using enum engine::TouchPhase;
    const Change change = touch.phase == Began                               ? Change::Pressed
                          : touch.phase == Ended || touch.phase == Cancelled ? Change::Released
                                                                             : Change::None;
    ProcessTouch(allowMultiTouch ? touch.fingerId : 1, index, touch.position, change);
}

void InputHandler::ProcessMouse() {
    for (int button = 0; button < 3; ++button) {
        const int id = -1 - button;
        const Change change = engine::Input::WasButtonPressed(button)    ? Change::Pressed
                              : engine::Input::WasButtonReleased(button) ? Change::Released
                                                                         : Change::None;
        // A mouse moves on after a release that wasn't seen, and that must not become a drag or a long tap.
        if (change == Change::None && !engine::Input::IsButtonHeld(button)) RemoveTouch(id);
        ProcessTouch(id, button, engine::Input::PointerPosition(), change);
    }
}

void InputHandler::ProcessTouch(int id, int index, const engine::Vector2& position, Change change) {
    if (change == Change::Pressed) {
        RemoveTouch(id); // Its release may have come while the handler was switched off.
        if (CheckUI(position)) return;
        activeTouches.push_back(std::make_shared<MouseOrTouch>(
            MouseOrTouch{.id = id, .index = index, .pos = position, .pressTime = engine::Clock::UnscaledNow()}));
        return onTouchDownE.Call(position);
    }

    const auto found = std::ranges::find(activeTouches, id, &MouseOrTouch::id);
    if (found == activeTouches.end()) return;
    const Press touch = *found;
    touch->index = index;
    touch->delta = position - std::exchange(touch->pos, position);
    if (change == Change::Released) {
        RemoveTouch(id);
        return ProcessRelease(*touch);
    }
    ProcessMove(*touch);
    ProcessLongTab(*touch);
}

void InputHandler::ProcessRelease(MouseOrTouch& touch) {
    if (touch.dragStarted) {
        DragInfo drag = touch.Drag();
        drag.isFlick = touch.deltaTime() < flickTime;
        onDraggingEndE.Call(drag);
    } else if (touch.deltaTime() <= shortTapTime && LengthSquared(touch.delta) < maxTapDisplacementAllowance) {
        onShortTapE.Call(touch.pos);
    }
    onTouchUpE.Call(touch.pos);
}

void InputHandler::ProcessMove(MouseOrTouch& touch) {
    if (touch.delta == engine::Vector2{}) return;
    touch.totalDelta += touch.delta;
    if (touch.dragStarted) return onDraggingE.Call(touch.Drag());
    if (LengthSquared(touch.totalDelta) <= minDragDistance) return;
    touch.dragStarted = true;
    touch.delta = touch.totalDelta;
    onDraggingStartE.Call(touch.Drag());
}

void InputHandler::ProcessLongTab(MouseOrTouch& touch) {
    if (touch.longTap || touch.dragStarted || touch.deltaTime() <= longTapTime) return;
    if (LengthSquared(touch.totalDelta) >= maxTapDisplacementAllowance) return;
    touch.longTap = true;
    onLongTapE.Call({.pos = touch.pos, .index = touch.index});
}

void InputHandler::RemoveTouch(int id) {
    std::erase_if(activeTouches, [id](const Press& touch) { return touch->id == id; });
}

bool InputHandler::CheckUI(const engine::Vector2& position) {
    if (engine::Pointer::GetCanvasTouches() == engine::Pointer::CanvasTouches::Off) return false;
    if (engine::Canvas::GraphicsAt(engine::Input::PointerPosition()).empty()) return false;
    if (!GCamera::main()) return true;
    // A guide lifts things of the scene above the interface.
    const engine::Ray ray = GCamera::main()->cameraBase()->RayThroughScreen(position);
    return !engine::Rays::Nearest(ray, 100.0f, engine::Rays::MaskOf({"PostUIObject"}));
}

} // namespace game
