/// Gestures on the 3D scene: taps, long taps and drags. What begins on the interface belongs to that.
///
///     InputHandler::AddShortTapEvent(InputHandler::ShortTapHandler::To<&Garden::OnTap>(this));
///
/// Each scene has its own handler, made when it is first asked for: a listener that outlives scenes adds itself anew.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "engine/objects/BoundEvent.h"

namespace engine {
struct Touch;
} // namespace engine

namespace game {

// Places and movements are pixels of the screen.

struct TapInfo {
    ENGINE_RECORD(TapInfo)

    engine::Vector2 pos;
    int index = 0; ///< Among the frame's touches, or the mouse button.
};

struct DragInfo {
    ENGINE_RECORD(DragInfo)

    engine::Vector2 pos;
    engine::Vector2 delta; ///< Since the last frame; at the start, since the press.
    bool isFlick = false;  ///< At the end: it was all over within half a second.
    int index = 0;
    int touchId = 0; ///< Tells the fingers apart with multi-touch.
};

class InputHandler : public ComponentEx, public ComponentSingleton<InputHandler> {
    ENGINE_CLASS(InputHandler, ComponentEx)

public:
    using ShortTapHandler = engine::Callback<engine::Vector2>;
    using LongTapHandler = engine::Callback<TapInfo>;
    using DraggingStartHandler = engine::Callback<DragInfo>;
    using DraggingHandler = engine::Callback<DragInfo>;
    using DraggingEndHandler = engine::Callback<DragInfo>;
    using TouchDownHandler = engine::Callback<engine::Vector2>;
    using TouchUpHandler = engine::Callback<engine::Vector2>;

    static void AddShortTapEvent(ShortTapHandler handler) { Add(&Self::onShortTapE, handler); }
    static void RemoveShortTapEvent(ShortTapHandler handler) { Remove(&Self::onShortTapE, handler); }
    static void AddLongTapEvent(LongTapHandler handler) { Add(&Self::onLongTapE, handler); }
    static void RemoveLongTapEvent(LongTapHandler handler) { Remove(&Self::onLongTapE, handler); }
    static void AddDraggingStartEvent(DraggingStartHandler handler) { Add(&Self::onDraggingStartE, handler); }
    static void RemoveDraggingStartEvent(DraggingStartHandler handler) { Remove(&Self::onDraggingStartE, handler); }
    static void AddDraggingEvent(DraggingHandler handler) { Add(&Self::onDraggingE, handler); }
    static void RemoveDraggingEvent(DraggingHandler handler) { Remove(&Self::onDraggingE, handler); }
    static void AddDraggingEndEvent(DraggingEndHandler handler) { Add(&Self::onDraggingEndE, handler); }
    static void RemoveDraggingEndEvent(DraggingEndHandler handler) { Remove(&Self::onDraggingEndE, handler); }
    static void AddTouchDownEvent(TouchDownHandler handler) { Add(&Self::onTouchDownE, handler); }
    static void RemoveTouchDownEvent(TouchDownHandler handler) { Remove(&Self::onTouchDownE, handler); }
    /// Every press that was told ends with this one, after its short tap or the end of its drag.
    static void AddTouchUpEvent(TouchUpHandler handler) { Add(&Self::onTouchUpE, handler); }
    static void RemoveTouchUpEvent(TouchUpHandler handler) { Remove(&Self::onTouchUpE, handler); }

    /// For the handler that the scene has, if it has one.
    static void Enable();
    static void Disable();
    /// Nothing more is heard of the presses that are under way.
    static void ResetInputAxes();

    /// Without it only the first finger counts.
    void SetMultiTouch(bool allow) { allowMultiTouch = allow; }
    void ClearAll();

    bool DebugLog() const { return debug; }
    void SetDebugLog(bool on) { debug = on; }

protected:
    void OnFrame() override;

private:
    struct MouseOrTouch {
        int id = 0;
        int index = 0;
        engine::Vector2 pos;
        engine::Vector2 delta = {};
        engine::Vector2 totalDelta = {};
        double pressTime = 0.0;
        bool dragStarted = false;
        bool longTap = false;

        float deltaTime() const;
        DragInfo Drag() const { return {.pos = pos, .delta = delta, .index = index, .touchId = id}; }
    };
    /// Shared, since a listener may drop the record that it is being told about.
    using Press = std::shared_ptr<MouseOrTouch>;
    enum class Change { None, Pressed, Released };

    template <class T>
    static void Add(engine::BoundEvent<T> InputHandler::* event, const engine::Callback<T>& handler) {
        if (const engine::Ref<InputHandler> instance = Instance()) (instance.Get()->*event).Add(handler);
    }
    /// Makes no handler: listeners remove themselves while their scene is taken down.
    template <class T>
    static void Remove(engine::BoundEvent<T> InputHandler::* event, const engine::Callback<T>& handler) {
        if (IsCreated()) (Instance().Get()->*event).Remove(handler);
    }

    void ProcessFinger(const engine::Touch& touch, int index);
    void ProcessMouse();
    void ProcessTouch(int id, int index, const engine::Vector2& position, Change change);
    void ProcessRelease(MouseOrTouch& touch);
    void ProcessMove(MouseOrTouch& touch);
    void ProcessLongTab(MouseOrTouch& touch);
    void RemoveTouch(int id);
    /// Whether the interface takes a press there.
    static bool CheckUI(const engine::Vector2& position);

    engine::BoundEvent<engine::Vector2> onShortTapE;
    engine::BoundEvent<TapInfo> onLongTapE;
    engine::BoundEvent<DragInfo> onDraggingStartE;
    engine::BoundEvent<DragInfo> onDraggingE;
    engine::BoundEvent<DragInfo> onDraggingEndE;
    engine::BoundEvent<engine::Vector2> onTouchDownE;
    engine::BoundEvent<engine::Vector2> onTouchUpE;
    bool allowMultiTouch = false;
    bool debug = false;
    std::vector<Press> activeTouches; // of fingers and mouse buttons that went down on the scene
    bool skipFirstFrame = true;
};

} // namespace game
