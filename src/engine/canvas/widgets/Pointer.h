/// Brings touches to what they hit on the canvases.
///
/// A call goes to the frontmost object under the finger: to every switched-on component on it that has the call's
/// interface, or else to those of the nearest object above it that has any. What takes the press gets the release too,
/// wherever that is. A drag begins when the finger has moved by the threshold; it takes the press away from what isn't
/// dragged itself, and there is no click any more.
///
///     class DragButton : public Component, public IPointerDown, public IPointerUp { ... };
#pragma once

#include "engine/math/Vector2.h"
#include "engine/objects/GameObject.h"

namespace engine {

class Engine;

/// All positions are pixels of the screen from the lower left.
struct PointerEvent {
    int fingerId = 0;
    Vector2 pressPosition;
    Vector2 position;
    Vector2 delta;          ///< Since the last frame.
    Ref<GameObject> hit;    ///< The frontmost object under the finger now; none beside everything.
    Ref<GameObject> target; ///< The frontmost object where the press began.
    bool isDragging = false;
    Vector2 wheel; ///< Notches, in calls of the wheel alone.
};

// What components may take. They are called at the frame's beginning, and may hand their calls on to others.

class IPointerDown {
public:
    virtual void OnPointerDown(const PointerEvent& event) = 0;

protected:
    ~IPointerDown() = default;
};

class IPointerUp {
public:
    virtual void OnPointerUp(const PointerEvent& event) = 0;

protected:
    ~IPointerUp() = default;
};

/// After the release, if it is over the object that was pressed and no drag came between.
class IPointerClick {
public:
    virtual void OnPointerClick(const PointerEvent& event) = 0;

protected:
    ~IPointerClick() = default;
};

/// A pressing finger came onto the object or onto something below it. These two reach all objects above the hit one.
class IPointerEnter {
public:
    virtual void OnPointerEnter(const PointerEvent& event) = 0;

protected:
    ~IPointerEnter() = default;
};

/// The finger went away from the object, or up.
class IPointerExit {
public:
    virtual void OnPointerExit(const PointerEvent& event) = 0;

protected:
    ~IPointerExit() = default;
};

/// What has this one is dragged; the other three are for its object's components alone.
class IDrag {
public:
    /// In each frame in which the finger moved.
    virtual void OnDrag(const PointerEvent& event) = 0;

protected:
    ~IDrag() = default;
};

/// A press that may become a drag.
class IPotentialDrag {
public:
    virtual void OnPotentialDrag(const PointerEvent& event) = 0;

protected:
    ~IPotentialDrag() = default;
};

class IBeginDrag {
public:
    virtual void OnBeginDrag(const PointerEvent& event) = 0;

protected:
    ~IBeginDrag() = default;
};

class IEndDrag {
public:
    virtual void OnEndDrag(const PointerEvent& event) = 0;

protected:
    ~IEndDrag() = default;
};

class IPointerWheel {
public:
    virtual void OnPointerWheel(const PointerEvent& event) = 0;

protected:
    ~IPointerWheel() = default;
};

namespace Pointer {

/// In every frame from now on, after input was read: join `Input` first.
void Join(Engine& engine);

/// With `Off` no canvas is touched. Presses that are under way end without a click.
enum class CanvasTouches { Off, On };
void SetCanvasTouches(CanvasTouches touches);
CanvasTouches GetCanvasTouches();

/// Whether the finger's press began on a canvas. The others are for the 3D scene.
bool IsOnCanvas(int fingerId);
/// Where the finger's press began; none for one that is up, or began beside everything.
Ref<GameObject> PressedObject(int fingerId);

/// The finger's press makes no click any more: it was an answer to something else.
void TakeClick(int fingerId);

/// Pixels; half a centimetre of the screen unless set.
int DragThreshold();
void SetDragThreshold(int pixels);

} // namespace Pointer

} // namespace engine
