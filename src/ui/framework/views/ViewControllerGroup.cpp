#include "ui/framework/views/ViewControllerGroup.h"

#include "devtools/DeveloperButtons.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

CLASS_TABLE(ViewControllerGroup, FIELD(canvas), FIELD(root), FIELD(main), FIELD(inGame), FIELD(common), FIELD(modal),
            FIELD(alert), FIELD(splash), FIELD(developerButtons), FIELD(drag), FIELD(parentOfTouches),
            FIELD(canvasGroup))

} // namespace game
