/// How the device is pushed. A desktop has no such sensor: there is a reading only where one is put in.
#pragma once

#include "engine/math/Vector3.h"

namespace engine::Accelerometer {

/// Along the device's own axes, gravity included, which is 1. Zero on a device that has none.
Vector3 Read();

/// For the platform and for tests.
void SetReading(const Vector3& reading);

} // namespace engine::Accelerometer
