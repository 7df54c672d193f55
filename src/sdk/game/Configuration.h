/// Settings of the platform SDK.
#pragma once

#include <string>

namespace game::ZanthorS {

class Configuration {
public:
    /// "dev" or "real".
    static const std::string& GetZone() { return s_zone; }
    static void SetZone(std::string zone) { s_zone = std::move(zone); }
    /// Whether the SDK writes to the log.
    static bool GetUseLog() { return s_useLog; }
    static void SetUseLog(bool use) { s_useLog = use; }

private:
    static inline std::string s_zone;
    static inline bool s_useLog = true;
};

} // namespace game::ZanthorS
