/// How the device is held and turned. A desktop has no such sensor: there is a reading only where one is put in.
#pragma once

#include "engine/math/Quaternion.h"

namespace engine::Gyroscope {

struct Reading {
    Vector3 gravity = {}; ///< In the device's own axes, of length 1.
    Quaternion attitude = {};
    Vector3 rotationRateUnbiased = {}; ///< Radians a second about each axis.
};

bool IsSupported();
/// Off at first, since the sensor costs power.
void SetEnabled(bool enabled);
/// None while it is off, and on a device that has none.
std::optional<Reading> Read();

/// For the platform and for tests.
void SetReading(const std::optional<Reading>& reading);

} // namespace engine::Gyroscope
