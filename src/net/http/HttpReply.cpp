#include "net/http/HttpReply.h"

#include "engine/base/Log.h"
#include "engine/content/json/RecordJson.h"

namespace game {

HttpReply::HttpReply(engine::JsonValue json) : m_json(std::make_shared<engine::JsonValue>(std::move(json))) {}

HttpReply HttpReply::Parse(std::string_view text) {
    std::optional<engine::JsonValue> json = engine::JsonValue::Parse(text, nullptr, MostMemory);
    return json && json->IsObject() ? HttpReply(std::move(*json)) : HttpReply();
}

std::string HttpReply::Text() const {
    return m_json ? m_json->ToText() : "";
}

std::shared_ptr<void> HttpReply::As(const engine::ClassTable& recordClass) const {
    std::shared_ptr<void> record(recordClass.make(), recordClass.destroy);
    return ReadInto(recordClass, record.get()) ? record : nullptr;
}

bool HttpReply::ReadInto(const engine::ClassTable& recordClass, void* record) const {
    if (!m_json) return false;
    const engine::JsonReading reading = engine::FromJson(*m_json, recordClass, record);
    if (reading) return true;
    // Only the place is logged: the value may be a key.
    engine::Log::Warning("A reply is no " + std::string(recordClass.name) + " at " +
                         reading.problem.substr(0, reading.problem.find(':')));
    return false;
}

} // namespace game
