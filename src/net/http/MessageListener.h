/// Lets an object handle the server's answers: it marks a method for each command and keeps a MessageListener.
///
///     CLASS_TABLE(ShopTF, METHOD(OnBuyGoods), PROTOCOL_METHOD("BuyGoods", First))
#pragma once

#include "core/MethodSequence.h"
#include "engine/classes/ClassTable.h"

#include <string_view>

/// After METHOD(...) in a class table: the method handles the answer to that command, in that place of the order.
#define PROTOCOL_METHOD(command, methodSequence)                                                                       \
    MARK("ProtocolMethod", command, 0, static_cast<int32_t>(::game::eMethodSequence::methodSequence))

namespace game {

class MessageListener;

class IMessageListener {
public:
    virtual const engine::ClassTable& GetClass() const = 0;
    virtual MessageListener* Listener() = 0;
    /// Asked before each handler of a relayed packet: whether it concerns this object, and how many of its bytes come
    /// before the handler's arguments.
    virtual bool IsSuitableProtocol(std::string_view command, int& parameterSkipSize) { return true; }

protected:
    ~IMessageListener() = default;
};

/// Registers its owner for as long as it lives.
class MessageListener {
public:
    explicit MessageListener(IMessageListener& owner) : m_owner(owner) {}
    MessageListener(const MessageListener&) = delete;
    MessageListener& operator=(const MessageListener&) = delete;

    IMessageListener& Owner() const { return m_owner; }

private:
    IMessageListener& m_owner;
};

} // namespace game
