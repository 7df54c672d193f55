/*
 * Holds the class tables of the test views and their helpers.
 */
#include "tests/ui/framework/views/RecordingViews.h"

namespace game {

CLASS_TABLE(RecordingView)
CLASS_TABLE(TwoFramePlayer)
CLASS_TABLE(TwoFrameWait)
CLASS_TABLE(TwoFrameWaitToMove)
CLASS_TABLE(TestScreen)

} // namespace game
