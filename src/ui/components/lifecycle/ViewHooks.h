/// Components beside a view that take part in its steps, so that a template can do more without a class of its own.
///
/// A view calls those of its own object in their order. `first`: it appears for the first time since it was made or
/// came from its pool. `last`: it is being closed, not just covered.
#pragma once

#include "engine/objects/Routine.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/framework/views/ViewParameters.h"

namespace game {

class AbstractOnViewWillAppear : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractOnViewWillAppear, BindFiendsByViewTableEditor)

public:
    virtual void Call(bool first) = 0;
};

class AbstractOnViewWillAppearFirst : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractOnViewWillAppearFirst, BindFiendsByViewTableEditor)

public:
    virtual void Call() = 0;
};

class AbstractOnViewDidAppear : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractOnViewDidAppear, BindFiendsByViewTableEditor)

public:
    virtual void Call(bool first) = 0;
};

class AbstractOnViewDidAppearFirst : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractOnViewDidAppearFirst, BindFiendsByViewTableEditor)

public:
    virtual void Call() = 0;
};

class AbstractOnViewWillDisappear : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractOnViewWillDisappear, BindFiendsByViewTableEditor)

public:
    virtual void Call(bool last) = 0;
};

class AbstractOnViewDidDisappear : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractOnViewDidDisappear, BindFiendsByViewTableEditor)

public:
    virtual void Call(bool last) = 0;
};

/// Holds a view back until some work is done. Views that move in wait for one after another, the others for all at
/// once.
class AbstractWaitForView : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractWaitForView, BindFiendsByViewTableEditor)

public:
    /// Ends when the work is done.
    virtual engine::Routine Wait(bool first) = 0;
};

/// Holds a view back before its animation begins.
class AbstractWaitViewTweenPlay : public AbstractWaitForView {
    ENGINE_CLASS(AbstractWaitViewTweenPlay, AbstractWaitForView)
};

/// Holds a view back after its animation has begun, before it counts as shown.
class AbstractWaitViewAppear : public AbstractWaitForView {
    ENGINE_CLASS(AbstractWaitViewAppear, AbstractWaitForView)
};

/// Hears what a deep link or an opener passes to the view.
class AbstractSetParameters : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractSetParameters, BindFiendsByViewTableEditor)

public:
    virtual void Call(const ViewParameters& parameters) = 0;
};

/// A mode of a screen that the back key ends before it closes the screen. The screen keeps a list of them.
class AbstractOnBackPressed : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractOnBackPressed, BindFiendsByViewTableEditor)

public:
    virtual bool IsPossibleToClose() = 0;
    virtual void Close() = 0;
};

/// The view calls none of its hooks, but still waits for those that hold it back.
class BlockViewLifecycleEvent : public engine::Component {
    ENGINE_CLASS(BlockViewLifecycleEvent, engine::Component)
};

/// Triggers don't hear of the view.
class BlockViewTriggerEvent : public engine::Component {
    ENGINE_CLASS(BlockViewTriggerEvent, engine::Component)
};

} // namespace game
