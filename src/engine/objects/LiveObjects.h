/// Every living object, for those who look after all of them.
#pragma once

#include "engine/objects/Object.h"

#include <functional>

namespace engine {

/// Templates and assets too. Nothing may be made or destroyed meanwhile.
void VisitLiveObjects(const std::function<void(Object&)>& visit);

/// Objects that are made from now on have higher ids.
int32_t LatestInstanceId();

} // namespace engine
