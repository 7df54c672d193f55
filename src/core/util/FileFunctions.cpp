/*
 * Writes whole files and turns each failed write into false, with an optional reset for a full
 * disk; text takes the same path as bytes.
 */
#include "core/util/FileFunctions.h"

#include "core/util/DiskFullMessage.h"
#include "engine/base/Files.h"
#include "logs/ZTLogManager.h"

namespace game {

bool SundriesFunc::SaveAllBytes(const std::string& filename, std::string_view content, DiskFullAlert alert) {
    const engine::FileResult<> written = engine::Files::Write(filename, content);
    if (written) return true;
    if (alert == DiskFullAlert::Yes && written.error().code == engine::FileErrorCode::DiskFull) {
        ZTLogManager::Instance().FailedPatch(filename);
        ShowDiskFullMessageAndReset();
    }
    return false;
}

bool SundriesFunc::SaveAllText(const std::string& filename, std::string_view content) {
    // The alert stays at No here, so a text that meets a full disk only gives false.
    return SaveAllBytes(filename, "\xEF\xBB\xBF" + std::string(content));
}

} // namespace game
