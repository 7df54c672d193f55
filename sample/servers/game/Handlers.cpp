#include "sample/servers/game/Handlers.h"

#include "engine/content/json/RecordJson.h"

namespace standin {

using engine::JsonValue;

/// The build writes it from the names of the files.
void AddListedHandlers(Handlers& handlers);

Handlers::Handlers() {
    AddListedHandlers(*this);
}

namespace {

/// Several replies may each have a reading of their own of one member, as of "events".
void Merge(const JsonValue& value, JsonValue& member) {
    if (!value.IsObject() || !member.IsObject()) {
        member = value;
        return;
    }
    for (const auto& [name, part] : value.GetMembers())
        member[name] = part;
}

} // namespace

JsonValue Handlers::Run(const std::string& command, Call& call, const JsonValue& body) const {
    const auto [first, end] = m_handlers.equal_range(command);
    Require(first != end, Code::UnknownCommand);
    JsonValue reply = JsonValue::Object();
    for (auto handler = first; handler != end; ++handler)
        handler->second(call, body, reply);
    return reply;
}

void Handlers::ReadRequest(const JsonValue& body, const engine::ClassTable& requestClass, void* request) {
    // "cKey" is declared as a text and sent as a number.
    Require(
        static_cast<bool>(engine::FromJson(body, requestClass, request, {.kinds = engine::JsonKinds::TextFormsToo})));
}

void Handlers::AddToReply(const JsonValue& members, const JsonValue& untouched, JsonValue& reply) {
    for (const auto& [name, value] : members.GetMembers())
        if (const JsonValue* first = untouched.Find(name); !first || *first != value) Merge(value, reply[name]);
}

} // namespace standin
