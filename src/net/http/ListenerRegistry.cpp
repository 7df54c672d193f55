#include "net/http/ListenerRegistry.h"

#include "core/text/Hashing.h"
#include "engine/base/Log.h"
#include "engine/base/StableSort.h"
#include "engine/content/json/RecordJson.h"
#include "net/http/ForShow.h"
#include "net/http/HttpPackets.h"

#include <algorithm>

namespace game {

namespace {

std::vector<const engine::Member*> ParameterAttributesOf(const MethodForm& form) {
    std::vector<const engine::Member*> attributes;
    for (int index = 0; index < form.Method->parameterCount; ++index) {
        const engine::Member* first = nullptr;
        form.DeclaringClass->ForEachMark(form.Method, "FieldCompress", [&](const engine::Member& mark) {
            if (!first && mark.number == index) first = &mark;
        });
        if (!first || std::string_view(first->text) != "HidePacket") attributes.push_back(first);
    }
    return attributes;
}

/// The record as which the handler must be able to read a reply. Null for one that looks at its head alone, for a log,
/// and for what is only shown.
const engine::ClassTable* TypeThatMatters(const MethodForm& form, eMethodSequence sequence) {
    const bool isLog = sequence == eMethodSequence::ZTLogPre || sequence == eMethodSequence::ZTLogPost;
    if (isLog || form.DeclaringClass->HasMark(*form.Method, ForShowMark)) return nullptr;
    const auto types = form.ParamTypes();
    if (types.size() != 1 || types[0]->kind != engine::ValueKind::Record) return nullptr;
    const engine::ClassTable& type = types[0]->table();
    return &type == &HttpResponsePacket::Class() ? nullptr : &type;
}

/// Null if a member is of the wrong kind.
std::shared_ptr<void> ReadRecord(const engine::JsonValue& reply, const engine::ClassTable& type) {
    std::shared_ptr<void> record(type.make(), type.destroy);
    const engine::JsonReading reading = engine::FromJson(reply, type, record.get());
    if (reading) return record;
    // Only the place is logged: the value may be a key.
    engine::Log::Warning("A reply can't be taken as " + std::string(type.name) + ": " +
                         reading.problem.substr(0, reading.problem.find(':')) + " is of the wrong kind");
    return nullptr;
}

} // namespace

// Who listens

bool ListenerRegistry::AddListener(MessageListener& listener) {
    if (ContainListener(listener.Owner())) return false;
    m_listeners.push_back(&listener);
    for (const auto& [command, forms] : listener.GetMethods())
        m_commandsOfAdded.insert(command);
    return true;
}

bool ListenerRegistry::RemoveListener(MessageListener& listener) {
    if (std::erase(m_listeners, &listener) == 0) return false;
    for (const auto& [command, forms] : listener.GetMethods())
        m_commandsOfRemoved.insert(command);
    return true;
}

bool ListenerRegistry::ContainListener(const IMessageListener& owner) const {
    return std::ranges::any_of(m_listeners, [&](MessageListener* listener) { return &listener->Owner() == &owner; });
}

void ListenerRegistry::ClearListeners() {
    m_listeners.clear();
    m_commandsOfAdded.clear();
    m_commandsOfRemoved.clear();
    m_handlers.clear();
    m_typesOfCallbacks.clear();
}

void ListenerRegistry::RefreshSortedInvokeMethodInfo() {
    Rebuild(m_commandsOfAdded);
}

void ListenerRegistry::RefreshRemoveInvokeMethodInfo() {
    Rebuild(m_commandsOfRemoved);
}

void ListenerRegistry::Rebuild(Commands& commands) {
    for (const std::string_view command : commands) {
        std::vector<Handler> handlers;
        for (const MessageListener* listener : m_listeners)
            if (const auto* forms = listener->GetMethodList(command))
                for (const auto& [sequence, form] : *forms)
                    handlers.push_back({listener->GetLink(), &form, sequence});
        if (!handlers.empty() && !m_methodAttributes.contains(command))
            m_methodAttributes[command] = ParameterAttributesOf(*handlers.front().form);
        engine::StableSort(handlers, [](const Handler& a, const Handler& b) { return a.sequence < b.sequence; });
        m_handlers[command] = std::make_shared<const std::vector<Handler>>(std::move(handlers));
    }
    commands.clear();
}

const std::vector<const engine::Member*>* ListenerRegistry::GetMethodAttributes(std::string_view command) const {
    const auto found = m_methodAttributes.find(command);
    return found == m_methodAttributes.end() ? nullptr : &found->second;
}

// Hashes of commands

void ListenerRegistry::MakeCmdStringHash(std::string_view command) {
    m_commandsByHash.try_emplace(SundriesFunc::MakeStringHash(command), command);
}

std::int32_t ListenerRegistry::CmdStringToHash(std::string_view command) const {
    const auto found = m_commandsByHash.find(SundriesFunc::MakeStringHash(command));
    return found != m_commandsByHash.end() && found->second == command ? found->first : 0;
}

std::string ListenerRegistry::CmdHashToString(std::int32_t hash) const {
    const auto found = m_commandsByHash.find(hash);
    return found == m_commandsByHash.end() ? "" : found->second;
}

// Dispatch

bool ListenerRegistry::HasCachedHttpInvokeParam(const engine::ClassTable& type, std::shared_ptr<void>& param) const {
    const auto found = m_cachedHttpInvokeParams.find(&type);
    if (found == m_cachedHttpInvokeParams.end()) return false;
    param = found->second;
    return true;
}

void ListenerRegistry::AddCachedHttpInvokeParam(const engine::ClassTable& type, std::shared_ptr<void> param) {
    m_cachedHttpInvokeParams[&type] = std::move(param);
}

void ListenerRegistry::RemoveReserveListener() {
    m_reserveListenerCount = std::max(0, m_reserveListenerCount - 1);
    if (m_reserveListenerCount == 0) m_advanceListeners.clear();
}

void ListenerRegistry::CalculateCollectAdvanceListener(const std::vector<Handler>& handlers) {
    if (!needCollectAdvanceListener()) return;
    m_advanceListeners.clear();
    for (const Handler& handler : handlers)
        m_advanceListeners.push_back(handler.listener);
}

ListenerRegistry::Handlers ListenerRegistry::BeginDispatch(std::string_view command) {
    const auto found = m_handlers.find(command);
    if (found == m_handlers.end()) return nullptr;
    CalculateCollectAdvanceListener(*found->second);
    return found->second;
}

bool ListenerRegistry::ReadAhead(const std::string& command, const engine::JsonValue& reply) {
    ClearCachedHttpInvokeParam();
    const auto canTake = [&](const engine::ClassTable* type) {
        const auto [entry, isNew] = m_cachedHttpInvokeParams.try_emplace(type);
        if (isNew) entry->second = ReadRecord(reply, *type);
        return entry->second != nullptr;
    };
    bool canAll = std::ranges::all_of(m_typesOfCallbacks[command], canTake);
    if (const auto handlers = m_handlers.find(command); canAll && handlers != m_handlers.end())
        canAll = std::ranges::all_of(*handlers->second, [&](const Handler& handler) {
            const engine::ClassTable* type =
                *handler.listener ? TypeThatMatters(*handler.form, handler.sequence) : nullptr;
            return !type || canTake(type);
        });
    if (!canAll) ClearCachedHttpInvokeParam();
    return canAll;
}

void ListenerRegistry::DispatchHttpReply(const std::shared_ptr<HttpResponsePacket>& header, const HttpReply& reply) {
    // This reply came while another was being handed out. The records kept so far were read from that one.
    if (m_cachedHttpInvokeParams.contains(&HttpResponsePacket::Class())) ClearCachedHttpInvokeParam();
    AddCachedHttpInvokeParam(HttpResponsePacket::Class(), header);
    if (const Handlers handlers = BeginDispatch(header->command))
        for (const Handler& handler : *handlers)
            if (MessageListener* listener = *handler.listener) listener->HttpInvoke(*handler.form, header, reply);
    reply.Keep(std::exchange(m_cachedHttpInvokeParams, {}));
}

ListenerRegistry::Dispatched
ListenerRegistry::DispatchSocketPacket(const std::shared_ptr<const ProtoBufPacket>& packet) {
    RefreshSortedInvokeMethodInfo(); // the packet before may have made the unit that this one is for
    const Handlers handlers = BeginDispatch(packet->header.command);
    if (!handlers) return Dispatched::ToNobody;
    const auto* attributes = GetMethodAttributes(packet->header.command);
    Dispatched outcome = Dispatched::ToAll;
    for (const Handler& handler : *handlers) {
        if (!*handler.listener) continue;
        (*handler.listener)->Invoke(*handler.form, packet, attributes ? *attributes : ParameterAttributes());
        if (!*handler.listener) outcome = Dispatched::SomeListenerLeft;
    }
    return outcome;
}

} // namespace game
