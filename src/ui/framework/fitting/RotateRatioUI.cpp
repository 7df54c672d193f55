/*
 * Lists the dial's fields and method in the class table; a start of 90 and a range of 180 give 0
 * at ratio 0.5.
 */
#include "ui/framework/fitting/RotateRatioUI.h"

namespace game {

CLASS_TABLE(RotateRatioUI, FIELD(startAngle), FIELD(rotateAngle), METHOD(SetRatio))

} // namespace game
