/// Sends one HTTP request that a plain record describes, and hands the reply's text to its callback.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"
#include "engine/platform/Http.h"

#include <functional>
#include <string>

namespace game::Vantor {

struct NetworkRequest {
    using OnNetworkRequestSuccess = std::function<void(const NetworkRequest& requestData, const std::string& result)>;
    using OnNetworkRequestFail = std::function<void(const NetworkRequest& requestData)>;

    engine::HttpMethod methods = engine::HttpMethod::Get;
    engine::OrderedMap<std::string, std::string> headers;
    std::string uri;
    engine::OrderedMap<std::string, std::string> form; ///< for the callbacks to read: it isn't sent
    std::string data;                                  ///< the body
    OnNetworkRequestSuccess OnSuccess;                 ///< a reply came, whatever its status
    OnNetworkRequestFail OnFail;                       ///< none came

    /// The body, with the headers of its type and length.
    void SetJson(std::string json);
};

class NetworkManager : public engine::Component {
    ENGINE_CLASS(NetworkManager, engine::Component)

public:
    using OnNetworkResponse = std::function<void(const std::string& result)>;

    void Send(NetworkRequest requestData) { StartRoutine(SendRoutine(std::move(requestData))); }
    engine::Routine SendRoutine(NetworkRequest requestData);
};

} // namespace game::Vantor
