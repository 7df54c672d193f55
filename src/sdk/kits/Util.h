/// What the platform SDK knows of the device. All is absent while no engine runs, and where there is no native side.
#pragma once

#include "engine/base/NullableText.h"

namespace game::ZanthorS {

class Util {
public:
    static engine::NullableText GetTimeZone();
    /// The SDK's id of this device.
    static engine::NullableText GetZTDeviceKey();
    /// The advertising id, which this kit doesn't give on Android.
    static engine::NullableText GetPlatformADID();
};

} // namespace game::ZanthorS
