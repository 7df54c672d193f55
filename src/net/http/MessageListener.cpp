#include "net/http/MessageListener.h"

#include "core/ComponentEx.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "net/http/SessionManager.h"

#include <unordered_map>

namespace game {

namespace {

void AddHandler(MethodTable& table, const MethodForm& form, eMethodSequence sequence) {
    const auto [entry, isNew] = table[form.Key].try_emplace(sequence, form);
    const MethodForm& first = entry->second;
    const bool isOverridden =
        first.DeclaringClass != form.DeclaringClass && std::string_view(first.Method->name) == form.Method->name;
    if (!isNew && !isOverridden)
        throw engine::Error("Duplicated Method Sequence : " + std::string(form.Key) + ", " +
                            engine::EnumText(sequence));
}

MethodTable CollectHandlers(const engine::ClassTable& type) {
    MethodTable table;
    for (const engine::ClassTable* declaring = &type; declaring; declaring = declaring->Base()) {
        for (const engine::Member& member : declaring->members) {
            if (member.kind != engine::Member::Kind::Method) continue;
            bool isLeftOut = false;
            declaring->ForEachMark(&member, "NotInherited", [&](const auto&) { isLeftOut = declaring != &type; });
            if (isLeftOut) continue;
            declaring->ForEachMark(&member, "ProtocolMethod", [&](const engine::Member& mark) {
                SessionManager::Instance().MakeCmdStringHash(mark.text);
                AddHandler(table, {mark.text, &member, declaring}, static_cast<eMethodSequence>(mark.sequence));
            });
        }
    }
    return table;
}

const MethodTable& HandlersOf(const engine::ClassTable& type) {
    // For the process: listeners that are statics use their table until the very end.
    static auto& tables = *new std::unordered_map<const engine::ClassTable*, MethodTable>;
    if (const auto found = tables.find(&type); found != tables.end()) return found->second;
    return tables.emplace(&type, CollectHandlers(type)).first->second;
}

/// Null for a reply that doesn't fit the type.
std::shared_ptr<void> SharedParameter(const engine::ClassTable& type, const HttpReply& reply) {
    SessionManager& session = SessionManager::Instance();
    std::shared_ptr<void> parameter;
    if (session.HasCachedHttpInvokeParam(type, parameter)) return parameter;
    parameter = reply.As(type);
    session.AddCachedHttpInvokeParam(type, parameter);
    return parameter;
}

std::string PlaceOf(const MethodForm& form) {
    return std::string(form.DeclaringClass->name) + "." + form.Method->name + " for " + std::string(form.Key);
}

} // namespace

MessageListener::MessageListener(IMessageListener& owner, const engine::ClassTable& listenerType)
    : m_owner(owner),
      m_component(dynamic_cast<engine::Component*>(&owner)),
      m_link(std::make_shared<MessageListener*>(this)) {
    Refresh(listenerType);
}

MessageListener::~MessageListener() {
    Finalization();
    *m_link = nullptr;
}

void MessageListener::Refresh(const engine::ClassTable& listenerType) {
    const MethodTable& methods = HandlersOf(listenerType);
    if (m_methods && m_methods != &methods) Finalization();
    m_methods = &methods;
    SessionManager::Instance().AddListener(*this);
}

void MessageListener::Finalization() {
    SessionManager::Instance().RemoveListener(*this);
}

const MethodTable::mapped_type* MessageListener::GetMethodList(std::string_view command) const {
    const auto found = m_methods->find(command);
    return found == m_methods->end() ? nullptr : &found->second;
}

const ProtoBufPacket& MessageListener::socketPacket() const {
    static const ProtoBufPacket none;
    return m_socketPacket ? *m_socketPacket : none;
}

const HttpResponsePacket& MessageListener::httpHeader() const {
    static const HttpResponsePacket none;
    return m_httpHeader ? *m_httpHeader : none;
}

void MessageListener::HttpInvoke(const MethodForm& form, const std::shared_ptr<HttpResponsePacket>& header,
                                 const HttpReply& data) {
    m_httpHeader = header;
    m_httpReply = data;
    const auto types = form.ParamTypes();
    if (types.empty()) return Call(form, nullptr);
    if (types.size() > 1 || types[0]->kind != engine::ValueKind::Record)
        return engine::Log::Error(PlaceOf(form) + " can't take a reply");

    const std::shared_ptr<void> parameter = SharedParameter(types[0]->table(), data);
    if (!parameter) return;
    const void* const arguments[] = {parameter.get()};
    Call(form, arguments);
}

void MessageListener::Invoke(const MethodForm& form, const std::shared_ptr<const ProtoBufPacket>& packet,
                             ParameterAttributes listAttributes) {
    m_socketPacket = packet;
    int parameterSkipSize = 0;
    if (!m_owner.IsSuitableProtocol(form.Key, parameterSkipSize)) return;
    if (form.ParamTypes().empty()) return Call(form, nullptr);
    PacketArguments arguments;
    try {
        if (!PacketHelper::ToPacket(form.ParamTypes(), packet->body.datas, static_cast<size_t>(parameterSkipSize),
                                    listAttributes, arguments))
            return engine::Log::Warning(PlaceOf(form) + " got a packet that can't be read");
    } catch (...) {
        return engine::Log::CurrentException(PlaceOf(form));
    }
    Call(form, arguments.Addresses());
}

bool MessageListener::IsOwnerGone() const {
    if (!m_component.WasSet()) return false;
    const auto* pooled = m_component ? m_component->As<ComponentEx>() : nullptr;
    return !m_component || (pooled && pooled->IsInPool());
}

void MessageListener::Call(const MethodForm& form, const void* const* arguments) {
    if (IsOwnerGone()) return;
    // The handler may destroy this listener: nothing of it is touched afterwards.
    try {
        form.Method->call(dynamic_cast<void*>(&m_owner), arguments, nullptr);
    } catch (...) {
        engine::Log::CurrentException(PlaceOf(form));
    }
}

} // namespace game
