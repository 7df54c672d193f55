/// Sends a log file to the developers.
#pragma once

#include <string>
#include <string_view>

namespace game::UploadLog {

/// "Model_userTag_1.0.0_1614827000_CUR.log"
std::string GetLogFileName(std::string_view tag);

/// False when there is no such file, or it didn't arrive.
bool PostLogFile(const std::string& fileName, const std::string& filePath);

} // namespace game::UploadLog
