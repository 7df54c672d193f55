/// Beside an owned list: has it drawn again after the server's replies that change medals or items.
#pragma once

#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

// TODO: listen to the replies, and raise the subclass's event while the view is showing.
class OnUpdateItems : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OnUpdateItems, BindFiendsByViewTableEditor)

public:
    bool blockInvoke = false;
};

} // namespace game
