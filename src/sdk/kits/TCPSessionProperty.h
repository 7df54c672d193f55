/// A named value that belongs to the SDK's lasting connection.
#pragma once

#include "engine/content/json/JsonValue.h"

namespace game::ZanthorS {

/// The derived classes only fill it, so a list of this class holds any of them.
struct TCPSessionProperty {
    static constexpr std::int32_t KeyOnly = 0, KeyWithValue = 1;
    static constexpr std::int32_t OfText = 0, OfInt = 1, OfLong = 2, OfBool = 3;

    TCPSessionProperty(engine::NullableText key, engine::NullableText stringValue, std::int32_t intValue,
                       std::int64_t longValue, bool boolValue, std::int32_t propertyType, std::int32_t valueType);
    /// From what `toDictionary` makes. Raises an Error for a value that can't be read as its field's type.
    explicit TCPSessionProperty(const engine::JsonValue& dictionary);

    engine::JsonValue toDictionary() const;
    std::string ToString() const;
    bool operator==(const TCPSessionProperty&) const = default;

    engine::NullableText Key;
    engine::NullableText StringValueProperty;
    std::int32_t IntValueProperty = 0;
    std::int64_t LongValueProperty = 0;
    bool BoolValueProperty = false;
    std::int32_t PropertyType = KeyOnly;
    std::int32_t ValueType = OfText; ///< which of the four values counts
};

struct TCPSessionKeyOnlyProperty : TCPSessionProperty {
    explicit TCPSessionKeyOnlyProperty(engine::NullableText key)
        : TCPSessionProperty(std::move(key), "", 0, 0, false, KeyOnly, OfText) {}
};

struct TCPSessionStringProperty : TCPSessionProperty {
    TCPSessionStringProperty(engine::NullableText key, engine::NullableText value)
        : TCPSessionProperty(std::move(key), std::move(value), 0, 0, false, KeyWithValue, OfText) {}
};

struct TCPSessionIntProperty : TCPSessionProperty {
    TCPSessionIntProperty(engine::NullableText key, std::int32_t value)
        : TCPSessionProperty(std::move(key), "", value, 0, false, KeyWithValue, OfInt) {}
};

struct TCPSessionLongProperty : TCPSessionProperty {
    TCPSessionLongProperty(engine::NullableText key, std::int64_t value)
        : TCPSessionProperty(std::move(key), "", 0, value, false, KeyWithValue, OfLong) {}
};

struct TCPSessionBoolProperty : TCPSessionProperty {
    TCPSessionBoolProperty(engine::NullableText key, bool value)
        : TCPSessionProperty(std::move(key), "", 0, 0, value, KeyWithValue, OfBool) {}
};

} // namespace game::ZanthorS
