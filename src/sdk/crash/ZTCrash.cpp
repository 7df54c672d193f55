/*
 * Forwards each call unchanged to ZTCrashAndroid, so that callers needn't name a platform. The
 * checks are made there: until Init has succeeded, the other calls end without reaching the crash
 * library.
 */
#include "sdk/crash/ZTCrash.h"

#include "sdk/crash/ZTCrashAndroid.h"

namespace game {

void ZTCrash::Init(std::string_view gameCode, const std::optional<ZTCrashConfig>& config) {
    ZTCrashAndroid::Init(gameCode, config);
}

void ZTCrash::SetUserKey(std::string_view userKey) {
    ZTCrashAndroid::SetUserKey(userKey);
}

void ZTCrash::LogHandledException(const std::exception& error) {
    ZTCrashAndroid::LogHandledException(error);
}

void ZTCrash::LeaveBreadcrumb(std::string_view breadcrumb) {
    ZTCrashAndroid::LeaveBreadcrumb(breadcrumb);
}

void ZTCrash::ReportCustomLog(std::string_view logName, std::string_view logDescription) {
    ZTCrashAndroid::ReportCustomLog(logName, logDescription);
}

} // namespace game
