/// The devices that can't record the screen, as listed in the template "Setting/DeviceException".
#pragma once

#include "engine/objects/GameObject.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// One row of the list. An empty text matches everything.
struct DeviceInfo {
    ENGINE_RECORD(DeviceInfo)

    std::string deviceName;       ///< for people
    std::string containModelName; ///< a part of the model's name, in any letter case
    std::string minVersion;       ///< of the system, inclusive
    std::string maxVersion;
};

class DeviceException : public engine::Component {
    ENGINE_CLASS(DeviceException, engine::Component)

public:
    /// Loads the template at the first call; absent when there is none.
    static engine::Ref<DeviceException> instance();
    static bool Ensure();
    static bool IsCreated();
    static void Destroy();

    static bool IsRecordingUnsupportDevice();
    static const DeviceInfo* FindRecordingUnsupportDevice(std::string_view modelName, std::string_view systemVersion);
    static const DeviceInfo* FindUnsupportDevice(const std::vector<DeviceInfo>& list, std::string_view modelName,
                                                 std::string_view systemVersion);
    /// A number to compare: "4.4.2" is 4040200. Parts after the fourth don't count, and what is no number is 0.
    static std::int32_t GetVersionValue(std::string_view version);

private:
    std::vector<DeviceInfo> recordingUnsupportList;
};

} // namespace game
