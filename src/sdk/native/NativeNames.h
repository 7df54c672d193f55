/// The names of the maker's native classes, which both sides go by.
#pragma once

#include <string>
#include <string_view>

namespace game::NativeNames {

/// The class of a kit of the SDK: `Kit("Session")`.
inline std::string Kit(std::string_view kit) {
    return "zanthor.sdk.bridge.ZTG" + std::string(kit);
}

/// A class of the utility plug-ins: `Plugin("BatteryInfo")`.
inline std::string Plugin(std::string_view name) {
    return "zanthor.plugins." + std::string(name);
}

inline constexpr const char* CommonLog = "zanthor.sdk.bridge.log.ZTGLog";
inline constexpr const char* Exit = "zanthor.sdk.view.Exit";
/// Knows which kits the application was built with.
inline constexpr const char* Player = "zanthor.sdk.bridge.ZTGPlayer";
inline constexpr const char* MainActivity = "zanthor.sdk.bridge.ZTGActivity";

} // namespace game::NativeNames
