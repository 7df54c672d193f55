/// Stands in for the CDN: serves a folder made by PublishContent and fails on demand.
///
/// Faults are switched by name, in code or by a GET of "/control":
///
///     /control?of=tables&fault=cut&bytes=1000&times=1      the next download of that bundle ends early
///     /control?of=/dev/zoneConfig_android.json&fault=404
///     /control?of=/dev/zoneConfig_android.json&fault=maintenance
///     /control                                             all is well again
///
/// Faults are "404" and "500" (with a page as body), "cut", "stall" and "slow" (with a number of bytes), "refuse", and
/// "damage", which changes a byte of the file. The zone's file also knows "maintenance", "update" and "recommend" (an
/// update that players may put off): each is the file of that name in a folder beside it.
#pragma once

#include "sample/servers/StandInServer.h"

#include <string>
#include <string_view>

namespace standin {

class ContentServer {
public:
    explicit ContentServer(std::string folder, int port = Server::AnyFreePort);

    /// Sets the fault of a path, or of a bundle by its full name. False when there is no such fault or bundle.
    bool SetFault(std::string_view of, std::string_view fault, std::size_t bytes = 0, int times = Fault::Always);

    Server& server() { return m_server; }

private:
    Response Control(const Request& request);
    Response Thumbnail(std::string_view below) const;

    std::string m_folder;
    Server m_server;
};

} // namespace standin
