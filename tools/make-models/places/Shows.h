/// What the cutscenes need beside their casts:
///
///     Cutscene/Gacha/Gacha_Model.glb   the machine's parts in each colour, the capsules, and the cloud that it stands
///     on Cutscene/Opening/*.bytes         the paths of the opening's actors
#pragma once

#include "Order.h"

void WriteShows(const Order& order);
