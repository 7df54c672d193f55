/// What the routines that present an upgrade share. The guards give back what they took on every way out.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/ViewControllerMaker.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

/// Its action must raise no error.
class AtRoutineEnd {
public:
    explicit AtRoutineEnd(Action action) : m_action(std::move(action)) {}
    ~AtRoutineEnd() { m_action(); }
    AtRoutineEnd(const AtRoutineEnd&) = delete;
    AtRoutineEnd& operator=(const AtRoutineEnd&) = delete;

private:
    Action m_action;
};

/// The view ignores the back key.
class BackKeyBlock : AtRoutineEnd {
public:
    explicit BackKeyBlock(const engine::Ref<ViewController>& view);
};

/// The interface takes no touches.
class TouchBlock : AtRoutineEnd {
public:
    TouchBlock();
};

/// A popup that waits out of sight until its result has played; absent when it can't be made.
template <class Popup>
engine::Ref<Popup> CreateWaitingPopup() {
    const engine::Ref<Popup> popup = CreateUIView<Popup>();
    if (popup) ViewControllerMaker::Instance()->Park(popup);
    return popup;
}

/// Starts the clip, and gives the wait for its end.
engine::WaitSeconds PlayResultClip(const engine::Ref<engine::ClipPlayer>& player,
                                   const engine::Ref<engine::AnimationClip>& clip);

} // namespace game
