/// A row, column or grid of cells that a view shows and hides with itself.
#pragma once

#include "engine/objects/Routine.h"
#include "ui/framework/Action.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/framework/Tween.h"

namespace game {

class AbstractList : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractList, BindFiendsByViewTableEditor)

public:
    /// Whether the list comes and goes with the view around it.
    virtual bool PlayAutomatically() const = 0;
    virtual engine::Routine CreateAndShowViews(Tween tween, Action callback = {}) = 0;
    virtual engine::Routine HideViews(Action callback = {}) = 0;
    virtual void HideViewsWithoutTween() = 0;
};

} // namespace game
