#include "engine/input/Gyroscope.h"

namespace engine {

namespace {

bool g_isGyroscopeEnabled = false;
std::optional<Gyroscope::Reading> g_gyroscopeReading;

} // namespace

bool Gyroscope::IsSupported() {
    return g_gyroscopeReading.has_value();
}

void Gyroscope::SetEnabled(bool enabled) {
    g_isGyroscopeEnabled = enabled;
}

std::optional<Gyroscope::Reading> Gyroscope::Read() {
    return g_isGyroscopeEnabled ? g_gyroscopeReading : std::nullopt;
}

void Gyroscope::SetReading(const std::optional<Reading>& reading) {
    g_gyroscopeReading = reading;
}

} // namespace engine
