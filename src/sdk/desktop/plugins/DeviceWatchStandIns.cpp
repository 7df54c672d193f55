// A desktop answers as a phone that lies fully charged beside its router. Since nothing changes, a check reports once,
// at its start.

#include "engine/base/NumberFormat.h"
#include "sdk/desktop/StandIns.h"
#include "sdk/plugins/BatteryInfo.h"
#include "sdk/plugins/NetworkInfo.h"

namespace game::Desktop {

namespace {

// Answers the battery and network plugins with fixed values. Each value is a Reading that
// registers two calls, one that returns it and one that posts it as text; AddDeviceWatch adds
// these to a class beside the calls that both plugins share. An instance holds just the host's
// name and the checking flag, so setCallback has to come before a call that posts, or the message
// goes out with an empty host.
struct DeviceWatchPlugin : NativeInstance {
    std::string host;
    bool isChecking = false;
};

/// One value, with the calls that read it at once and by message, and that message's name.
template <class Value>
struct Reading {
    const char* read;
    const char* readAsync;
    const char* message;
    Value value;

    void Report(const DeviceWatchPlugin& plugin) const {
        PostEngineMessage(plugin.host, message, engine::ToText(static_cast<NativeForm<Value>>(value)));
    }
    void AddTo(NativeRegistry::Members& members) const {
        // The lambdas copy the Reading, since the one they are made from is a parameter of
        // AddDeviceWatch and is gone once that returns.
        members.Method(read, [*this](DeviceWatchPlugin&) { return value; });
        members.Method(readAsync, [*this](DeviceWatchPlugin& plugin) { Report(plugin); });
    }
};

void AddDeviceWatch(NativeRegistry::Members& members, auto... readings) {
    // The readings report in the order in which they were passed, so the battery's status comes
    // before its level.
    const auto reportAll = [=](DeviceWatchPlugin& plugin) { (readings.Report(plugin), ...); };
    (readings.AddTo(members), ...);
    members.Constructor([] { return std::make_shared<DeviceWatchPlugin>(); })
        .Method("initialize", [](DeviceWatchPlugin&) {})
        .Method("setCallback", [](DeviceWatchPlugin& plugin, const std::string& host) { plugin.host = host; })
        .Method("isChecking", [](DeviceWatchPlugin& plugin) { return plugin.isChecking; })
        .Method("startCheck",
                [=](DeviceWatchPlugin& plugin) {
                    // A second start isn't held back: it posts the readings again.
                    plugin.isChecking = true;
                    reportAll(plugin);
                })
        .Method("stopCheck", [](DeviceWatchPlugin& plugin) { plugin.isChecking = false; })
        .Method("getAllInfoAsync", reportAll);
}

} // namespace

void AddBatteryAndNetwork(NativeRegistry& natives) {
    using namespace Zanthor::Utilities;
    AddDeviceWatch(
        natives.Class(NativeNames::Plugin("BatteryInfo")),
        Reading{"getBatteryStatus", "getBatteryStatusAsync", "OnGetBatteryStatusAsText", BatteryStatus::Full},
        Reading{"getBatteryLevel", "getBatteryLevelAsync", "OnGetBatteryLevelAsText", 1.0f});
    // The literal picks the type: 1.0 makes the signal strength a double, while the battery
    // level's 1.0f makes a float.
    AddDeviceWatch(
        natives.Class(NativeNames::Plugin("NetworkInfo")),
        Reading{"getNetworkType", "getNetworkTypeAsync", "OnGetNetworkTypeAsText", NetworkType::Wifi},
        Reading{"getNetworkConnection", "getConnectionAsync", "OnGetNetworkConnectionAsText",
                NetworkConnection::Connected},
        Reading{"getNetworkSignalStrength", "getSignalStrengthAsync", "OnGetNetworkSignalStrengthAsText", 1.0});
}

} // namespace game::Desktop
