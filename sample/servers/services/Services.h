/// Stands in for the outside services of the developers' tools. Each checks its key or signature, and keeps what it is
/// sent in a folder:
///
///     logs/TARGET/NAME     uploaded logs
///     storage/KEY          the objects of the bucket
///     invalidations.txt    a path a line, as is the next
///     purges.txt
///     bugs.txt             a report a line
#pragma once

#include "devtools/ToolSettings.h"
#include "sample/servers/StandInServer.h"

#include <string>
#include <string_view>

namespace standin {

/// The sample's accounts with these services. They are worth nothing elsewhere.
namespace ServiceAccount {
inline constexpr const char* LogKey = "135792468";
inline constexpr const char* AccessKeyID = "SAMPLEKEYID";
inline constexpr const char* SecretAccessKey = "sample-storage-secret";
inline constexpr const char* Bucket = "sample-bucket";
inline constexpr const char* Distribution = "SAMPLEDISTRIBUTION";
inline constexpr const char* ClientToken = "sample-client-token";
inline constexpr const char* AccessToken = "sample-access-token";
inline constexpr const char* PurgeSecret = "sample-purge-secret";
inline constexpr const char* BugToken = "sample+bug/token";
} // namespace ServiceAccount

inline constexpr const char* LogUploadPath = "/services/log";
inline constexpr const char* StoragePath = "/services/storage";

void ServeServices(Server& server, const std::string& folder);
/// The bucket and the invalidations alone.
void ServeStorage(Server& server, const std::string& folder);

/// What leads a client's tools to that server.
game::ToolSettings ToolSettingsFor(const Server& server, const std::string& sampleFolder);

/// The decoded value of a query's parameter; empty without one.
std::string QueryValue(std::string_view query, std::string_view name);
/// Adds a line to a list in the folder. Raises an Error when that fails.
void NoteLine(const std::string& folder, std::string_view list, std::string_view line);

} // namespace standin
