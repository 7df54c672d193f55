#include "devtools/aids/PlayerIdentifier.h"

#include "engine/base/Error.h"

#include <algorithm>
#include <climits>
#include <memory>

#include <arpa/inet.h>
#include <netdb.h>
#include <unistd.h>

namespace game {

PlayerIdentifier::IPInfo::IPInfo(std::string name, std::string address)
    : Name(std::move(name)), IPString(std::move(address)) {
    if (inet_pton(AF_INET, IPString.c_str(), &IPAddr) != 1) throw engine::Error(IPString + " is no IPv4 address");
}

std::string PlayerIdentifier::FindMyID() const {
    char host[HOST_NAME_MAX + 1] = {};
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    addrinfo* first = nullptr;
    if (gethostname(host, HOST_NAME_MAX) != 0 || getaddrinfo(host, nullptr, &wanted, &first) != 0) return {};
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> addresses(first, freeaddrinfo);
    for (const addrinfo* each = first; each; each = each->ai_next) {
        const std::uint32_t address = reinterpret_cast<const sockaddr_in*>(each->ai_addr)->sin_addr.s_addr;
        if (const auto known = std::ranges::find(InfoList, address, &IPInfo::IPAddr); known != InfoList.end())
            return known->Name;
    }
    return {};
}

} // namespace game
