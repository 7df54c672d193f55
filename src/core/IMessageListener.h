/// What an object is to the servers' messages: somebody with a `MessageListener`, which calls its marked methods.
#pragma once

#include <string_view>

namespace engine {
struct ClassTable;
}

namespace game {

class MessageListener;

class IMessageListener {
public:
    virtual const engine::ClassTable& GetClass() const = 0;
    /// Without one, the object hears nothing.
    virtual MessageListener* Listener() = 0;
    /// Asked before each handler of a TCP packet: whether it concerns this object, and how many of its bytes come
    /// before the handler's arguments.
    virtual bool IsSuitableProtocol(std::string_view command, int& parameterSkipSize) { return true; }

protected:
    ~IMessageListener() = default;
};

} // namespace game
