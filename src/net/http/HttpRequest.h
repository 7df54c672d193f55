/// Sends commands to the game server, one after the other.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"

namespace game {

class HttpRequest : public ComponentEx, public ComponentSingleton<HttpRequest> {
    ENGINE_CLASS(HttpRequest, ComponentEx)

public:
    /// Gives up the request that is under way and those that wait. Nobody is called back.
    void Initialize() {}
};

} // namespace game
