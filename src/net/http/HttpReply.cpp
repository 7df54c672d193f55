#include "net/http/HttpReply.h"

#include "engine/base/Log.h"
#include "engine/content/json/RecordJson.h"

namespace game {

struct HttpReply::Content {
    const engine::JsonValue json;
    Records records;
};

HttpReply::HttpReply(engine::JsonValue json) : m_content(std::make_shared<Content>(std::move(json))) {}

HttpReply HttpReply::Parse(std::string_view text) {
    std::optional<engine::JsonValue> json = engine::JsonValue::Parse(text, nullptr, MostMemory);
    return json && json->IsObject() ? HttpReply(std::move(*json)) : HttpReply();
}

std::string HttpReply::Text() const {
    return m_content ? m_content->json.ToText() : "";
}

std::shared_ptr<void> HttpReply::As(const engine::ClassTable& recordClass) const {
    if (!m_content) return nullptr;
    if (const auto shared = m_content->records.find(&recordClass); shared != m_content->records.end())
        return shared->second;
    std::shared_ptr<void> record(recordClass.make(), recordClass.destroy);
    return ReadInto(recordClass, record.get()) ? record : nullptr;
}

void HttpReply::Keep(Records records) const {
    if (m_content) m_content->records = std::move(records);
}

bool HttpReply::ReadInto(const engine::ClassTable& recordClass, void* record) const {
    if (!m_content) return false;
    const engine::JsonReading reading = engine::FromJson(m_content->json, recordClass, record);
    if (reading) return true;
    // Only the place is logged: the value may be a key.
    engine::Log::Warning("A reply is no " + std::string(recordClass.name) + " at " +
                         reading.problem.substr(0, reading.problem.find(':')));
    return false;
}

} // namespace game
