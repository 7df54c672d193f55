/// The id by which a phone's system lets advertisers tell devices apart.
#pragma once

#include <functional>
#include <string>

namespace engine::AdvertisingId {

struct Answer {
    std::string id = {};
    bool isTrackingAllowed = false;
    std::string error = {};
};
using Handler = std::function<void(const Answer&)>;

/// The system's service, which answers each handler once, on the main thread. A desktop has none.
inline std::function<void(Handler)> service;

/// False where nobody can be asked; the handler is never called then.
inline bool Request(Handler handler) {
    if (!service) return false;
    service(std::move(handler));
    return true;
}

} // namespace engine::AdvertisingId
