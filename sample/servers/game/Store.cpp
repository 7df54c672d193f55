/*
 * Loads the save file into JSON records by owner and lets a transaction change them as typed
 * structs. Open decodes a record once and keeps it, Set holds ready JSON, and Remove only notes
 * the player. Commit gathers all three into a new map, writes the file and only then hands the map
 * to the store, so a failed write leaves the store's records as they were.
 */
#include "sample/servers/game/Store.h"

#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/NumberParse.h"
#include "engine/content/json/RecordJson.h"

namespace standin {

using engine::JsonValue;

JsonValue RecordToJson(const engine::ClassTable& recordClass, const void* record) {
    return engine::ToJson(recordClass, record, {.absentRecord = engine::JsonAbsentRecord::LeftOut});
}

Store::Store(std::string file) : m_file(std::move(file)) {
    if (!engine::Files::Exists(m_file)) return;
    const engine::FileResult<std::string> text = engine::Files::Read(m_file);
    const std::optional<JsonValue> json = text ? JsonValue::Parse(*text) : std::nullopt;
    if (!json || !json->IsObject()) throw engine::Error(m_file + " is damaged; without it the game server starts anew");
    for (const auto& [owner, records] : json->GetMembers())
        m_owners[engine::ParseInt64(owner).value_or(Everybody)] = std::make_shared<Records>(records);
}

void Transaction::ReadStored(UserNo owner, const engine::ClassTable& recordClass, void* record) const {
    const auto records = m_store.m_owners.find(owner);
    const JsonValue* stored =
        records == m_store.m_owners.end() ? nullptr : records->second->byClass.Find(recordClass.name);
    // Without a stored record, the caller's keeps its initial values.
    if (!stored) return;
    if (const engine::JsonReading reading = engine::FromJson(*stored, recordClass, record); !reading)
        throw engine::Error(m_store.m_file + ": " + recordClass.name + "." + reading.problem);
}

void* Transaction::Open(UserNo owner, const engine::ClassTable& recordClass) {
    const std::pair key(owner, &recordClass);
    // A second request for the same record gets the same object, so changes made through either
    // reference add up.
    if (const auto found = m_open.find(key); found != m_open.end()) return found->second.get();
    const std::shared_ptr<void> record(recordClass.make(), recordClass.destroy);
    // Reading comes before the record is listed, so one that fails to decode is never left for
    // Commit to save.
    ReadStored(owner, recordClass, record.get());
    m_open.emplace(key, record);
    return record.get();
}

void Transaction::Set(UserNo owner, const std::string& className, JsonValue record) {
    m_set[{owner, className}] = std::move(record);
}

std::set<UserNo> Transaction::Users() const {
    std::set<UserNo> users;
    for (const auto& [owner, records] : m_store.m_owners)
        users.insert(owner);
    // A new player counts as soon as a record of theirs is opened, even before the commit.
    for (const auto& [key, record] : m_open)
        users.insert(key.first);
    std::erase_if(users, [this](UserNo user) { return user == Everybody || m_removed.contains(user); });
    return users;
}

void Transaction::Remove(UserNo user) {
    m_removed.insert(user);
}

void Transaction::Commit() {
    // Copies only the pointers; the records themselves stay shared with the store until put
    // replaces one.
    auto owners = m_store.m_owners;
    const auto put = [&owners](UserNo owner, const std::string& className, JsonValue record) {
        std::shared_ptr<Store::Records>& records = owners[owner];
        const JsonValue* stored = records ? records->byClass.Find(className) : nullptr;
        if (stored && *stored == record) return;
        // A count above one means that the store still holds this object, so the change goes into
        // a copy. The copy's empty text makes the loop below encode it anew.
        if (!records || records.use_count() > 1)
            records = std::make_shared<Store::Records>(records ? records->byClass : JsonValue::Object());
        records->byClass[className] = std::move(record);
    };
    for (const auto& [key, record] : m_open)
        put(key.first, key.second->name, RecordToJson(*key.second, record.get()));
    // Comes after the opened records, so that for the same owner and class the one from Set wins.
    for (const auto& [key, record] : m_set)
        put(key.first, key.second, record);
    // Comes last, or records opened for a removed player would bring them back.
    for (const UserNo user : m_removed)
        owners.erase(user);
    // Compares pointers, not contents: put leaves the pointer alone for an equal record, so a
    // transaction that changed nothing writes no file.
    if (owners == m_store.m_owners) return;

    std::string text;
    for (const auto& [owner, records] : owners) {
        if (records->text.empty()) records->text = records->byClass.ToText(engine::JsonLayout::Indented);
        text += (text.empty() ? "{\n\"" : ",\n\"") + std::to_string(owner) + "\": " + records->text;
    }
    const auto written = engine::Files::Write(m_store.m_file, text.empty() ? "{}" : text + "\n}");
    if (!written) throw engine::Error(written.error().message);
    m_store.m_owners = std::move(owners);
}

} // namespace standin
