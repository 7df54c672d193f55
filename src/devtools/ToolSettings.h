/// The addresses and accounts of the developers' tools, from the content file "Developer/ToolSettings.json".
///
/// It lies in a folder of its own, which only development builds and tools are given: what players get holds no keys.
/// A tool whose settings are empty is off, and says so in the log.
#pragma once

#include "engine/classes/ClassTable.h"

#include <initializer_list>
#include <string>
#include <string_view>

namespace game {

struct ToolSettings {
    ENGINE_RECORD(ToolSettings)

    std::string logUploadURL;
    std::string logUploadKey;

    std::string testFileName;   ///< what the test uploads send, from the application's data folder
    std::string ftpTestAddress; ///< of the file: "ftp://host/folder/name"
    std::string ftpTestUser;
    std::string ftpTestPassword;
    std::string sftpTestHost;
    std::string sftpTestUser;
    std::string sftpTestPassword;
    std::string knownHostsFile; ///< empty for the user's own

    std::string purgeProgram = "../Tools/PurgeToolForEditor/dist/vantor_purge_for_editor.exe";
    std::string purgeURL;
    std::string purgeClientToken;
    std::string purgeAccessToken;
    std::string purgeSecret;
    std::string cdnHost; ///< the base address of the product's files
    std::string cdnUser;
    std::string cdnPassword;

    std::string bugTrackingURL; ///< without a path, as is the next address
    std::string translationURL;
    std::string bugTestAccessToken;
    std::string bugTestGameCode;

    /// On the main thread. A damaged file raises an Error.
    static ToolSettings Load();

    /// False, with a warning that names the tool, when one of its settings is empty.
    static bool AreSet(std::string_view tool, std::initializer_list<std::string_view> settings);
};

} // namespace game
