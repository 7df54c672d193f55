/// Records, lists and maps to JSON and back, by their class tables: members in the order of the fields, the base class
/// first.
///
///     const std::string text = ToJsonText(catalogue);
///     if (const JsonReading read = FromJsonText(text, catalogue); !read) Log::Warning(read.problem);
///
/// Enumerations are written as numbers, and also read by name. Missing members keep the value of the field, unknown
/// ones are skipped. A member of the wrong kind fails the whole, and nothing of it is read. A field marked
/// "NonJsonMember" is never written, but is read. A NullableList of records drops the entries that are null.
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/content/json/JsonValue.h"

#include <string>
#include <string_view>

/// First in a class table: the record is one JSON text, that of the named text property.
#define JSON_AS_TEXT(property) MARK("JsonAsText", property, 0, 0)

namespace engine {

/// Properties go by their field's name without "m_" and with a small first letter: m_GroupName is "groupName".
enum class JsonNames { OfFields, OfProperties };

/// What is written for an absent text.
enum class JsonAbsentText { Null, Empty };

/// What is written for a member that is an absent record or list.
enum class JsonAbsentRecord { Null, LeftOut };

/// Whether "12", "True" and 12 are read alike where a number, flag or text must come.
enum class JsonKinds { Exact, TextFormsToo };

struct JsonOptions {
    JsonNames names = JsonNames::OfFields;
    JsonAbsentText absentText = JsonAbsentText::Null;
    JsonKinds kinds = JsonKinds::Exact;
    JsonAbsentRecord absentRecord = JsonAbsentRecord::Null;
};

/// True if all went well.
struct JsonReading {
    std::string problem; ///< "allPatchInfo[3].version: 12.5 is no int"
    explicit operator bool() const { return problem.empty(); }
};

// By a description, for whom the C++ type is unknown. A failed reading leaves the value half read.

JsonValue ToJson(const ValueType& type, const void* value, const JsonOptions& options = {});
JsonValue ToJson(const ClassTable& recordClass, const void* record, const JsonOptions& options = {});
JsonReading FromJson(const JsonValue& json, const ValueType& type, void* value, const JsonOptions& options = {});
JsonReading FromJson(const JsonValue& json, const ClassTable& recordClass, void* record,
                     const JsonOptions& options = {});

template <class T>
JsonValue ToJson(const T& value, const JsonOptions& options = {}) {
    return ToJson(*TypeOf<T>(), &value, options);
}

template <class T>
std::string ToJsonText(const T& value, const JsonOptions& options = {}) {
    return ToJson(value, options).ToText();
}

template <class T>
JsonReading FromJson(const JsonValue& json, T& value, const JsonOptions& options = {}) {
    T read = value;
    JsonReading reading = FromJson(json, *TypeOf<T>(), &read, options);
    if (reading) value = std::move(read);
    return reading;
}

template <class T>
JsonReading FromJsonText(std::string_view text, T& value, const JsonOptions& options = {}) {
    JsonReading reading;
    const std::optional<JsonValue> json = JsonValue::Parse(text, &reading.problem);
    return json ? FromJson(*json, value, options) : reading;
}

} // namespace engine
