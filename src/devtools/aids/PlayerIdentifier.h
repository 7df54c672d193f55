/// Tells whose machine of the developers' test network the client runs on.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace game {

class PlayerIdentifier {
public:
    struct IPInfo {
        /// Raises an Error for what is no IPv4 address.
        IPInfo(std::string name, std::string address);

        std::string Name;
        std::string IPString;
        std::uint32_t IPAddr = 0; ///< In the network's byte order.
    };

    /// The handle for the first address of this host's name that the list knows; empty for none.
    std::string FindMyID() const;
    void Dispose() { InfoList.clear(); }

    std::vector<IPInfo> InfoList = {{"alder", "192.168.10.11"}, {"birch", "192.168.10.12"}, {"cedar", "192.168.10.13"},
                                    {"hazel", "192.168.10.14"}, {"larch", "192.168.10.15"}, {"rowan", "192.168.10.16"}};
};

} // namespace game
