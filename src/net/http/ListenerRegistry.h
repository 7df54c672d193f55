/// Knows who listens to which command, and calls them in their order. It is a part of SessionManager.
#pragma once

#include "net/http/MessageListener.h"

#include <cstdint>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

namespace game {

class ListenerRegistry {
public:
    /// False if it is registered already, or wasn't.
    bool AddListener(MessageListener& listener);
    bool RemoveListener(MessageListener& listener);
    bool ContainListener(const IMessageListener& owner) const;

    /// Lets the listeners that were added since the last call hear, and those that were removed no longer.
    void RefreshSortedInvokeMethodInfo();
    void RefreshRemoveInvokeMethodInfo();

    /// Null for a command that never had a handler. The first handler's marks hold for the process.
    const std::vector<const engine::Member*>* GetMethodAttributes(std::string_view command) const;

    /// The first command of a hash keeps it.
    void MakeCmdStringHash(std::string_view command);
    /// 0 for a command without a hash.
    std::int32_t CmdStringToHash(std::string_view command) const;
    /// Empty for a hash without a command.
    std::string CmdHashToString(std::int32_t hash) const;

    // The objects that the handlers of the present reply share. Null stands for a type that the reply doesn't fit.

    bool HasCachedHttpInvokeParam(const engine::ClassTable& type, std::shared_ptr<void>& param) const;
    void AddCachedHttpInvokeParam(const engine::ClassTable& type, std::shared_ptr<void> param);
    void ClearCachedHttpInvokeParam() { m_cachedHttpInvokeParams.clear(); }

    // While a ReserveListener lives, the registry notes who takes part in each dispatch.

    void AddReserveListener() { ++m_reserveListenerCount; }
    void RemoveReserveListener();
    bool needCollectAdvanceListener() const { return m_reserveListenerCount > 0; }
    const std::vector<MessageListener::Link>& GetCollectAdvanceListener() const { return m_advanceListeners; }

protected:
    enum class Dispatched { ToNobody, ToAll, SomeListenerLeft };

    bool HasListeners() const { return !m_listeners.empty(); }
    void ClearListeners();
    /// Callbacks of that command read its replies as that type.
    void NoteReader(const std::string& command, const engine::ClassTable& type) {
        m_typesOfCallbacks[command].insert(&type);
    }
    /// Reads a reply for all who keep or show what it says, and tells whether each of them can take it. The dispatch
    /// that follows hands out what was read, and leaves it with the reply for the request's callback.
    bool ReadAhead(const std::string& command, const engine::JsonValue& reply);
    void DispatchHttpReply(const std::shared_ptr<HttpResponsePacket>& header, const HttpReply& reply);
    Dispatched DispatchSocketPacket(const std::shared_ptr<const ProtoBufPacket>& packet);

private:
    struct Handler {
        MessageListener::Link listener;
        const MethodForm* form;
        eMethodSequence sequence;
    };
    /// In the order of the calls. A dispatch keeps the list that it began with.
    using Handlers = std::shared_ptr<const std::vector<Handler>>;
    using Commands = std::set<std::string_view>;

    Handlers BeginDispatch(std::string_view command);
    void CalculateCollectAdvanceListener(const std::vector<Handler>& handlers);
    void Rebuild(Commands& commands);

    std::vector<MessageListener*> m_listeners;
    Commands m_commandsOfAdded;
    Commands m_commandsOfRemoved;
    // These keys are the texts of the class tables' marks.
    std::unordered_map<std::string_view, Handlers> m_handlers;
    std::unordered_map<std::string_view, std::vector<const engine::Member*>> m_methodAttributes;

    std::unordered_map<std::string, std::set<const engine::ClassTable*>> m_typesOfCallbacks; // by command

    std::unordered_map<std::int32_t, std::string> m_commandsByHash;
    HttpReply::Records m_cachedHttpInvokeParams;
    int m_reserveListenerCount = 0;
    std::vector<MessageListener::Link> m_advanceListeners;
};

} // namespace game
