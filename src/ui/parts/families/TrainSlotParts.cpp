#include "ui/parts/families/TrainSlotParts.h"

namespace game {

CLASS_TABLE(SetByTrainSlot)
CLASS_TABLE(SetToAllTrainSlotComponents)

} // namespace game
