#include "core/log/DeviceException.h"

#include "assets/loader/AssetLoads.h"
#include "core/text/StringExtension.h"
#include "engine/base/NumberParse.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"

namespace game {

namespace {

engine::Ref<DeviceException> g_instance;

} // namespace

CLASS_TABLE(DeviceInfo, FIELD(deviceName), FIELD(containModelName), FIELD(minVersion), FIELD(maxVersion))
CLASS_TABLE(DeviceException, FIELD(recordingUnsupportList))

engine::Ref<DeviceException> DeviceException::instance() {
    Ensure();
    return g_instance;
}

bool DeviceException::Ensure() {
    if (IsCreated()) return true;
    const auto loaded = SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/Setting/DeviceException.prefab");
    if (loaded) g_instance = loaded->GetComponent<DeviceException>();
    return IsCreated();
}

bool DeviceException::IsCreated() {
    return static_cast<bool>(g_instance);
}

void DeviceException::Destroy() {
    if (g_instance) engine::Destroy(&g_instance->Owner());
    g_instance = nullptr;
}

bool DeviceException::IsRecordingUnsupportDevice() {
    const NativeUtilityBase& device = Plugins::utility();
    return FindRecordingUnsupportDevice(device.GetModelName(), device.GetSystemVersion()) != nullptr;
}

const DeviceInfo* DeviceException::FindRecordingUnsupportDevice(std::string_view modelName,
                                                                std::string_view systemVersion) {
    return Ensure() ? FindUnsupportDevice(g_instance->recordingUnsupportList, modelName, systemVersion) : nullptr;
}

const DeviceInfo* DeviceException::FindUnsupportDevice(const std::vector<DeviceInfo>& list, std::string_view modelName,
                                                       std::string_view systemVersion) {
    if (modelName.empty() || systemVersion.empty()) return nullptr;
    const std::int32_t version = GetVersionValue(systemVersion);
    for (const DeviceInfo& row : list) {
        const bool isOtherModel = !StringExtension::Contains(modelName, row.containModelName, true);
        const bool isOlder = !row.minVersion.empty() && version < GetVersionValue(row.minVersion);
        const bool isNewer = !row.maxVersion.empty() && version > GetVersionValue(row.maxVersion);
        if (!isOtherModel && !isOlder && !isNewer) return &row;
    }
    return nullptr;
}

std::int32_t DeviceException::GetVersionValue(std::string_view version) {
    std::uint32_t value = 0; // wraps around for numbers that are no version
    std::uint32_t weight = 1'000'000;
    for (const std::string_view part : StringExtension::Split(version, '.')) {
        value += weight * static_cast<std::uint32_t>(engine::ParseInt32(part).value_or(0));
        weight /= 100;
    }
    return static_cast<std::int32_t>(value);
}

} // namespace game
