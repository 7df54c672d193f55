/// A row, column or grid of cells that a view shows and hides with itself.
#pragma once

#include "engine/objects/Routine.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/framework/Tween.h"

namespace game {

class AbstractList : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractList, BindFiendsByViewTableEditor)

public:
    /// Whether the list comes and goes with the view around it.
    virtual bool PlayAutomatically() const = 0;
    // These end when all cells are there, or gone.

    virtual engine::Routine CreateAndShowViews(Tween tween) = 0;
    virtual engine::Routine HideViews() = 0;
    virtual void HideViewsWithoutTween() = 0;
};

} // namespace game
