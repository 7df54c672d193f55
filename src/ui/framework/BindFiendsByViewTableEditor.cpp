/*
 * Registers the common base component, which adds no fields or methods.
 */
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

CLASS_TABLE(BindFiendsByViewTableEditor)

} // namespace game
