#include "sdk/crash/ZTCrash.h"

namespace game {

// TODO: these bodies wait for the native layer.
void ZTCrash::Init(std::string_view gameCode, const std::optional<ZTCrashConfig>& config) {}
void ZTCrash::SetUserKey(std::string_view userKey) {}
void ZTCrash::LogHandledException(const std::exception& error) {}
void ZTCrash::LeaveBreadcrumb(std::string_view breadcrumb) {}
void ZTCrash::ReportCustomLog(std::string_view logName, std::string_view logDescription) {}

} // namespace game
