/*
 * Keeps the last reading set in one global, which every read returns unchanged.
 */
#include "engine/input/Accelerometer.h"

namespace engine {

namespace {

Vector3 g_acceleration;

} // namespace

Vector3 Accelerometer::Read() {
    return g_acceleration;
}

void Accelerometer::SetReading(const Vector3& reading) {
    g_acceleration = reading;
}

} // namespace engine
