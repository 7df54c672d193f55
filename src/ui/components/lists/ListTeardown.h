/// Frees the cells of a screen's lists when the screen is closed for good, and not just covered.
#pragma once

#include "ui/components/lifecycle/ViewHooks.h"

namespace game {

/// Beside the view: gives the cells of all free lists below it back to their pools.
class RemoveAllListItemViewsOnViewDidDisappear : public AbstractOnViewDidDisappear {
    ENGINE_CLASS(RemoveAllListItemViewsOnViewDidDisappear, AbstractOnViewDidDisappear)

public:
    void Call(bool last) override;
};

/// Beside a free list with heavy cells: their pools go too, with the cells that other lists still show.
class RemoveViewPoolWhenRemoveListItemViews : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(RemoveViewPoolWhenRemoveListItemViews, BindFiendsByViewTableEditor)

public:
    void RemoveViewPool();
};

// These do the same for lists with item parents.

class RemoveAllListWithItemParentsViewsOnViewDidDisappear : public AbstractOnViewDidDisappear {
    ENGINE_CLASS(RemoveAllListWithItemParentsViewsOnViewDidDisappear, AbstractOnViewDidDisappear)

public:
    void Call(bool last) override;
};

class RemoveViewPoolWhenRemoveListWithItemParentsViews : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(RemoveViewPoolWhenRemoveListWithItemParentsViews, BindFiendsByViewTableEditor)

public:
    void RemoveViewPool();
};

} // namespace game
