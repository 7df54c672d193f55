/// Makes a thing in the 3D scene touchable. A touch on its colliders sends "OnTouchDown", "OnTouchUp", "OnTouch" (a
/// short tap) or "OnLongTouch" with the `engine::RayHit`.
#pragma once

#include "core/ComponentEx.h"
#include "engine/physics/Colliders.h"

namespace game {

struct TapInfo;

class TouchReceiver : public ComponentEx {
    ENGINE_CLASS(TouchReceiver, ComponentEx)

public:
    /// A step of a tutorial has taken all touches.
    static inline bool disableAllReceiver = false;
    /// A script has taken them, and only it or the end of its scene gives them back.
    static inline bool isHeldByScript = false;
    /// Whoever has taken a touch keeps the receivers after it quiet.
    static inline bool disableCurrentFrame = false;
    /// Whether a finger taps on where a popup has closed. What stood behind that isn't meant.
    static bool IsTapStray();

    bool autoDetectCollider = true;
    std::vector<engine::Ref<engine::Collider>> listCollider;
    engine::Ref<engine::GameObject> receiver; ///< None is its own object.
    bool detectNearestOnly = false;           ///< Otherwise each collider that is hit sends its message.

    /// Fits the collider to the object's body, after that has changed.
    void RefreshCollider();
    void SendTouchMessage(std::string_view message, const engine::RayHit& hit);

protected:
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnLateFrame() override { disableCurrentFrame = false; }
    void OnDisable() override;

private:
    void OnShortTab(engine::Vector2 pos) { OnTouchCollisionEvent(pos, "OnTouch"); }
    void OnLongTab(TapInfo tap);
    void OnTouchDownEvent(engine::Vector2 pos) { OnTouchCollisionEvent(pos, "OnTouchDown"); }
    void OnTouchUpEvent(engine::Vector2 pos) { OnTouchCollisionEvent(pos, "OnTouchUp"); }
    void OnTouchCollisionEvent(const engine::Vector2& pos, std::string_view eventName);

    bool doTouchDown = false;
};

} // namespace game
