#include "camera/input/TouchReceiver.h"

#include "camera/input/InputHandler.h"
#include "core/scene/SceneObjects.h"
#include "engine/canvas/widgets/Taps.h"
#include "engine/draw/scene/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/CapsuleMover.h"

namespace game {

CLASS_TABLE(TouchReceiver, FIELD(autoDetectCollider), FIELD(listCollider), FIELD(receiver), FIELD(detectNearestOnly))

void TouchReceiver::OnEnable() {
    InputHandler::AddShortTapEvent(InputHandler::ShortTapHandler::To<&Self::OnShortTab>(this));
    InputHandler::AddLongTapEvent(InputHandler::LongTapHandler::To<&Self::OnLongTab>(this));
    InputHandler::AddTouchDownEvent(InputHandler::TouchDownHandler::To<&Self::OnTouchDownEvent>(this));
    InputHandler::AddTouchUpEvent(InputHandler::TouchUpHandler::To<&Self::OnTouchUpEvent>(this));
}

void TouchReceiver::OnDisable() {
    doTouchDown = false; // it won't hear of the release
    InputHandler::RemoveShortTapEvent(InputHandler::ShortTapHandler::To<&Self::OnShortTab>(this));
    InputHandler::RemoveLongTapEvent(InputHandler::LongTapHandler::To<&Self::OnLongTab>(this));
    InputHandler::RemoveTouchDownEvent(InputHandler::TouchDownHandler::To<&Self::OnTouchDownEvent>(this));
    InputHandler::RemoveTouchUpEvent(InputHandler::TouchUpHandler::To<&Self::OnTouchUpEvent>(this));
}

void TouchReceiver::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    RefreshCollider();
}

void TouchReceiver::RefreshCollider() {
    if (!autoDetectCollider) return;
    listCollider = SundriesFunc::GetComponentsInChildren<engine::Collider>(Owner());
    std::erase_if(listCollider,
                  [](const auto& collider) { return &collider->GetClass() == &engine::CapsuleMover::Class(); });
}

bool TouchReceiver::IsTapStray() {
    return std::ranges::any_of(engine::Input::Touches(), &engine::Taps::IsStray, &engine::Touch::fingerId);
}

void TouchReceiver::OnLongTab(TapInfo tap) {
    OnTouchCollisionEvent(tap.pos, "OnLongTouch");
}

void TouchReceiver::OnTouchCollisionEvent(const engine::Vector2& pos, std::string_view eventName) {
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (disableAllReceiver || disableCurrentFrame || listCollider.empty() || !camera) return;
    if (!doTouchDown && IsTapStray()) return;

    const engine::Ray ray = camera->RayThroughScreen(pos);
    std::vector<engine::RayHit> hits;
    for (const engine::Ref<engine::Collider>& collider : listCollider)
        if (const auto hit = collider ? collider->Cast(ray, 100.0f) : std::nullopt) hits.push_back(*hit);
    if (detectNearestOnly && !hits.empty()) hits = {std::ranges::min(hits, {}, &engine::RayHit::distance)};
    // Whoever was told of a press hears of its end, wherever that is.
    if (hits.empty() && doTouchDown && eventName == "OnTouchUp") hits.emplace_back();

    const engine::Ref<TouchReceiver> self = this;
    for (const engine::RayHit& hit : hits)
        if (self) SendTouchMessage(eventName, hit);
}

void TouchReceiver::SendTouchMessage(std::string_view message, const engine::RayHit& hit) {
    if (message == "OnTouchDown") doTouchDown = true;
    if (message == "OnTouchUp") doTouchDown = false;
    (receiver ? *receiver : Owner()).SendMessage(message, hit);
}

} // namespace game
