/*
 * Registers the hook classes with empty tables: the abstract ones leave their behaviour to
 * subclasses, and the two Block classes have no code and count by their presence alone.
 */
#include "ui/components/lifecycle/ViewHooks.h"

namespace game {

CLASS_TABLE(AbstractOnViewWillAppear)
CLASS_TABLE(AbstractOnViewWillAppearFirst)
CLASS_TABLE(AbstractOnViewDidAppear)
CLASS_TABLE(AbstractOnViewDidAppearFirst)
CLASS_TABLE(AbstractOnViewWillDisappear)
CLASS_TABLE(AbstractOnViewDidDisappear)
CLASS_TABLE(AbstractWaitForView)
CLASS_TABLE(AbstractWaitViewTweenPlay)
CLASS_TABLE(AbstractWaitViewAppear)
CLASS_TABLE(AbstractSetParameters)
CLASS_TABLE(AbstractOnBackPressed)
CLASS_TABLE(BlockViewLifecycleEvent)
CLASS_TABLE(BlockViewTriggerEvent)

} // namespace game
