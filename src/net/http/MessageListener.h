/// Lets an object handle what the servers send: it marks a method for each command and keeps a MessageListener.
///
///     void OnBuyGoods(const BuyGoodsResponse& response); // or without a parameter
///     CLASS_TABLE(ShopTF, METHOD(OnBuyGoods), PROTOCOL_METHOD("BuyGoods", First))
///
/// Handlers hear failed replies too. Those of one reply that take the same type share one object.
#pragma once

#include "core/IMessageListener.h"
#include "core/MethodSequence.h"
#include "engine/classes/ClassTable.h"
#include "engine/objects/Component.h"
#include "net/http/HttpReply.h"
#include "net/tcp/PacketHelper.h"
#include "net/tcp/ProtoBufPacket.h"

#include <map>
#include <memory>
#include <span>
#include <string_view>

// Marks that follow METHOD(...) in a class table.

/// The method handles that command, in that place of the order. A method may have several.
#define PROTOCOL_METHOD(command, methodSequence)                                                                       \
    MARK("ProtocolMethod", command, 0, static_cast<int32_t>(::game::eMethodSequence::methodSequence))
/// Classes that derive from this one don't have the handler.
#define NOT_INHERITED MARK("NotInherited", nullptr, 0, 0)
/// The parameter of that index travels over the relay in the named compressor's form.
#define COMPRESSED_PARAMETER(index, compressor) MARK("FieldCompress", #compressor, index, 0)
/// The parameter of that index has no entry among the command's attributes.
#define HIDDEN_PARAMETER(index) COMPRESSED_PARAMETER(index, HidePacket)

namespace game {

class MessageListener;
struct HttpResponsePacket;

/// One handler of one command.
struct MethodForm {
    std::string_view Key;
    const engine::Member* Method = nullptr;
    const engine::ClassTable* DeclaringClass = nullptr; ///< where the method's marks are

    std::span<const engine::ValueType* const> ParamTypes() const { return Method->Parameters(); }
};

/// The handlers of a class, by command and in the order of their calls.
using MethodTable = std::map<std::string_view, std::map<eMethodSequence, MethodForm>>;

/// Registers its owner, who hears the next packet, and replies from the next frame on. After Finalization it may still
/// hear for the rest of the frame; once the listener is gone, nothing. Nor does a component that is destroyed or in its
/// pool, whatever its own destruction step has left behind.
class MessageListener {
public:
    /// Stands for a listener in lists that may outlive it: holds null once it is gone.
    using Link = std::shared_ptr<MessageListener*>;

    /// Raises an Error for a class with two handlers of one command in one place of the order.
    explicit MessageListener(IMessageListener& owner) : MessageListener(owner, owner.GetClass()) {}
    MessageListener(IMessageListener& owner, const engine::ClassTable& listenerType);
    MessageListener(const MessageListener&) = delete;
    MessageListener& operator=(const MessageListener&) = delete;
    virtual ~MessageListener();

    /// Registers the owner again, with the handlers of that class.
    void Refresh(const engine::ClassTable& listenerType);
    void Finalization();

    /// Calls one handler. What it lets out is logged.
    virtual void HttpInvoke(const MethodForm& form, const std::shared_ptr<HttpResponsePacket>& header,
                            const HttpReply& data);
    virtual void Invoke(const MethodForm& form, const std::shared_ptr<const ProtoBufPacket>& packet,
                        ParameterAttributes listAttributes);

    IMessageListener& Owner() const { return m_owner; }
    const Link& GetLink() const { return m_link; }
    const MethodTable& GetMethods() const { return *m_methods; }
    /// Null for a command without handlers.
    const MethodTable::mapped_type* GetMethodList(std::string_view command) const;

    // What the owner was last called with; empty at first.

    const ProtoBufPacket& socketPacket() const;
    const HttpResponsePacket& httpHeader() const;
    const HttpReply& httpReply() const { return m_httpReply; }
    std::string httpJsonText() const { return m_httpReply.Text(); }

private:
    void Call(const MethodForm& form, const void* const* arguments);
    bool IsOwnerGone() const;

    IMessageListener& m_owner;
    engine::Ref<engine::Component> m_component; // the owner, if it is one
    Link m_link;
    const MethodTable* m_methods = nullptr;
    std::shared_ptr<const ProtoBufPacket> m_socketPacket;
    std::shared_ptr<HttpResponsePacket> m_httpHeader;
    HttpReply m_httpReply;
};

} // namespace game
