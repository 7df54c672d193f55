/*
 * Registers the event field of each hook under its name, so that a template can bind listeners to
 * it; the forwarding itself is in the classes.
 */
#include "ui/components/lifecycle/ViewEvents.h"

namespace game {

CLASS_TABLE(OnViewWillAppear, FIELD(onViewWillAppear))
CLASS_TABLE(OnViewWillAppearFirst, FIELD(onViewWillAppearFirst))
CLASS_TABLE(OnViewDidAppear, FIELD(onViewDidAppear))
CLASS_TABLE(OnViewDidAppearFirst, FIELD(onViewDidAppearFirst))
CLASS_TABLE(OnViewWillDisappear, FIELD(onViewWillDisappear))
CLASS_TABLE(OnViewDidDisappear, FIELD(onViewDidDisappear))
CLASS_TABLE(WaitViewTweenPlay, FIELD(onWaitView))
CLASS_TABLE(WaitViewAppear, FIELD(onWaitView))

} // namespace game
