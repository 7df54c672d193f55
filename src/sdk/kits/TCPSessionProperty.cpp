#include "sdk/kits/TCPSessionProperty.h"

#include "engine/base/Error.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "sdk/core/CallbackMessage.h"

namespace game::ZanthorS {

TCPSessionProperty::TCPSessionProperty(engine::NullableText key, engine::NullableText stringValue,
                                       std::int32_t intValue, std::int64_t longValue, bool boolValue,
                                       std::int32_t propertyType, std::int32_t valueType)
    : Key(std::move(key)),
      StringValueProperty(std::move(stringValue)),
      IntValueProperty(intValue),
      LongValueProperty(longValue),
      BoolValueProperty(boolValue),
      PropertyType(propertyType),
      ValueType(valueType) {}

TCPSessionProperty::TCPSessionProperty(const engine::JsonValue& dictionary) {
    const auto take = [&dictionary](auto& field, const char* key, auto read) {
        if (dictionary.Find(key)) field = read(dictionary, key);
    };
    const auto getLong = [](const engine::JsonValue& data, const char* key) {
        const auto value = engine::ParseInt64(DicExtension::GetString(data, key).value_or("0"));
        if (!value) throw engine::Error("\"LongValue\" of a session's property is no 64-bit number");
        return *value;
    };
    take(Key, "Key", DicExtension::GetString);
    take(StringValueProperty, "StringValue", DicExtension::GetString);
    take(IntValueProperty, "IntValue", DicExtension::GetInt);
    take(LongValueProperty, "LongValue", getLong);
    take(BoolValueProperty, "BooleanValue", DicExtension::GetBool);
    take(PropertyType, "PropertyType", DicExtension::GetInt);
    take(ValueType, "ValueType", DicExtension::GetInt);
}

engine::JsonValue TCPSessionProperty::toDictionary() const {
    engine::JsonValue dictionary;
    if (Key) dictionary["Key"] = Key;
    if (StringValueProperty) dictionary["StringValue"] = StringValueProperty;
    dictionary["IntValue"] = IntValueProperty;
    dictionary["LongValue"] = LongValueProperty;
    dictionary["BooleanValue"] = BoolValueProperty;
    dictionary["PropertyType"] = PropertyType;
    dictionary["ValueType"] = ValueType;
    return dictionary;
}

std::string TCPSessionProperty::ToString() const {
    return engine::Format("[TCPSessionProperty] Key({0}), StringValueProperty({1}), IntValueProperty({2}), "
                          "LongValueProperty({3}), BoolValueProperty({4}), PropertyType({5}), ValueType({6})",
                          Key, StringValueProperty, IntValueProperty, LongValueProperty, BoolValueProperty,
                          PropertyType, ValueType);
}

} // namespace game::ZanthorS
