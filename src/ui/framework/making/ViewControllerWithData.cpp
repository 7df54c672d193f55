/*
 * Registers the base classes of screens with a record, and looks up the stack at each call.
 */
#include "ui/framework/making/ViewControllerWithData.h"

namespace game {

CLASS_TABLE(AbstractViewControllerWithData)
CLASS_TABLE(AbstractViewControllerInWithData, FIELD(viewStackType))

engine::Ref<ViewControllerStack> AbstractViewControllerInWithData::ViewStack() const {
    return ViewControllerStackGetter::Get(viewStackType);
}

} // namespace game
