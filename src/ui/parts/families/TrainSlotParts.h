/// The family of the stages of the train.
#pragma once

#include "records/stages/TrainSlotData.h"
#include "ui/parts/Binding.h"

namespace game {

NAMED_CLASS(SetByTrainSlot, SetBy<TrainSlotData>)
template <class T>
using SetToAllTrainSlotComponentsWithType = ForRecord<T, SetToAll<SetByTrainSlot>>;
NAMED_CLASS(SetToAllTrainSlotComponents, SetToAllTrainSlotComponentsWithType<TrainSlotData>)

} // namespace game
