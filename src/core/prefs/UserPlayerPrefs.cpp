/*
 * Gives each user a separate set of values in the device's store by putting the user's tag before
 * every key. Setters go through Record, which lists the key and returns its store key, while
 * getters only build the store key and leave the list alone. The list is stored as JSON and is
 * what deletion by user goes through. Load has to come first for a user, since everything but
 * DeleteUserPlayerPrefsList works on the current one.
 */
#include "core/prefs/UserPlayerPrefs.h"

#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Settings.h"

#include <algorithm>

namespace game {

namespace {

using Keys = std::vector<std::string>;

/// Whoever is signed in, and the keys that were ever set for them, in that order.
struct User {
    std::string tag;
    Keys keys;
};

// Until Load is called the tag is empty, so values go under their bare keys.
User& Current() {
    static User user;
    return user;
}

std::string ListKey(std::string_view userTag) {
    return "UserPrefsList_" + std::string(userTag);
}

// The tag "7" and the key "Tab" give "7_Tab"; an empty tag gives "Tab".
std::string StoreKey(std::string_view userTag, std::string_view key) {
    return userTag.empty() ? std::string(key) : engine::Format("{0}_{1}", userTag, key);
}

std::string StoreKey(std::string_view key) {
    return StoreKey(Current().tag, key);
}

/// A damaged list counts as empty.
Keys ReadKeys(std::string_view userTag) {
    Keys keys;
    (void)engine::FromJsonText(engine::Settings::GetText(ListKey(userTag)), keys);
    return keys;
}

void WriteKeys() {
    engine::Settings::SetText(ListKey(Current().tag), engine::ToJsonText(Current().keys));
}

/// The store key of a value that is about to be set.
std::string Record(std::string_view key) {
    Keys& keys = Current().keys;
    // A key is listed once, however often it is set, and the list is written only when it grows.
    if (std::find(keys.begin(), keys.end(), key) == keys.end()) {
        keys.emplace_back(key);
        // The list is stored before the value, so a listed key may lack a value, but no value set
        // here lacks its entry.
        WriteKeys();
    }
    return StoreKey(key);
}

} // namespace

ENUM_TABLE(NewState, MEMBER(Old), MEMBER(OldButShowNew), MEMBER(New))

void UserPlayerPrefs::Load(std::string_view userTag) {
    // The former user's keys can be dropped from memory, because each change to them was written
    // at once.
    Current() = {std::string(userTag), ReadKeys(userTag)};
}

void UserPlayerPrefs::Reset() {
    Load("");
}

bool UserPlayerPrefs::HasKey(std::string_view key) {
    return engine::Settings::Has(StoreKey(key));
}

void UserPlayerPrefs::DeleteKey(std::string_view key) {
    // The value is deleted even when the key isn't in the list.
    if (std::erase(Current().keys, key) > 0) WriteKeys();
    engine::Settings::Delete(StoreKey(key));
}

float UserPlayerPrefs::GetFloat(std::string_view key, float defaultValue) {
    return engine::Settings::GetFloat(StoreKey(key), defaultValue);
}

std::int32_t UserPlayerPrefs::GetInt(std::string_view key, std::int32_t defaultValue) {
    return engine::Settings::GetInt(StoreKey(key), defaultValue);
}

std::string UserPlayerPrefs::GetString(std::string_view key, std::string_view defaultValue) {
    return engine::Settings::GetText(StoreKey(key), defaultValue);
}

std::int64_t UserPlayerPrefs::GetLong(std::string_view key, std::int64_t defaultValue) {
    // A long is kept as text, so a missing value and text that isn't a number both end in the
    // default.
    return engine::ParseInt64(GetString(key)).value_or(defaultValue);
}

void UserPlayerPrefs::SetFloat(std::string_view key, float value) {
    engine::Settings::SetFloat(Record(key), value);
}

void UserPlayerPrefs::SetInt(std::string_view key, std::int32_t value) {
    engine::Settings::SetInt(Record(key), value);
}

void UserPlayerPrefs::SetString(std::string_view key, std::string_view value) {
    engine::Settings::SetText(Record(key), value);
}

void UserPlayerPrefs::SetLong(std::string_view key, std::int64_t value) {
    SetString(key, engine::ToText(value));
}

bool UserPlayerPrefs::ReadList(std::string_view key, const engine::ValueType& type, void* list) {
    const std::optional<engine::JsonValue> json = engine::JsonValue::Parse(GetString(key));
    // Text that isn't JSON, or whose JSON isn't a list, fails before anything is put into the
    // list.
    return json && json->IsList() && engine::FromJson(*json, type, list);
}

void UserPlayerPrefs::WriteList(std::string_view key, const engine::ValueType& type, const void* list) {
    SetString(key, engine::ToJson(type, list).ToText());
}

std::optional<std::int64_t> UserPlayerPrefs::ReadEnum(std::string_view key, const engine::EnumTable& table) {
    const std::string text = GetString(key);
    // Names are tried first, then numbers: for NewState, both "New" and "2" give 2.
    const std::optional<std::int64_t> member = table.Find(text);
    return member ? member : engine::ParseInt64(text);
}

void UserPlayerPrefs::DeleteUserPlayerPrefsList(std::string_view userTag) {
    // The keys come from the store rather than from memory, which is why this works for a user who
    // isn't signed in.
    for (const std::string& key : ReadKeys(userTag))
        engine::Settings::Delete(StoreKey(userTag, key));
    engine::Settings::Delete(ListKey(userTag));
    // With the old keys left in memory, Record would take them as listed and store new values
    // without writing the deleted list again.
    if (userTag == Current().tag) Current().keys.clear();
}

} // namespace game
