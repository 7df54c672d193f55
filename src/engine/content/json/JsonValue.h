/// A JSON value as a tree: members stay in the order in which they were added, whole numbers are exact up to 64 bits.
///
///     JsonValue request = JsonValue::Object();
///     request["command"] = "Login";
///     request["cKey"] = 638448912012345671;
///     send(request.ToText());
#pragma once

#include "engine/base/NullableText.h"
#include "engine/base/OrderedMap.h"

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

enum class JsonLayout { Compact, Indented };

class JsonValue {
public:
    using Items = std::vector<JsonValue>;
    using Members = OrderedMap<std::string, JsonValue>;

    /// Null.
    JsonValue() = default;
    JsonValue(std::nullptr_t) {}
    JsonValue(std::same_as<bool> auto value) : m_value(value) {}
    template <std::integral Number>
        requires(!std::same_as<Number, bool>)
    JsonValue(Number value) {
        if (std::is_signed_v<Number> || static_cast<uint64_t>(value) <= static_cast<uint64_t>(INT64_MAX))
            m_value = static_cast<int64_t>(value);
        else
            m_value = static_cast<uint64_t>(value);
    }
    JsonValue(double value) : m_value(value) {}
    /// The double that is written with the same digits: 0.1f is 0.1, not 0.10000000149011612.
    JsonValue(float value);
    JsonValue(std::string value) : m_value(std::move(value)) {}
    JsonValue(std::string_view value) : m_value(std::string(value)) {}
    JsonValue(const char* value) : m_value(std::string(value)) {}
    JsonValue(const NullableText& value) {
        if (value) m_value = *value;
    }
    static JsonValue List(Items items = {});
    static JsonValue Object();

    JsonValue(const JsonValue& other);
    JsonValue(JsonValue&& other) noexcept;
    JsonValue& operator=(JsonValue other) noexcept;
    ~JsonValue();

    /// None for a text that is no JSON; `problem` then says what is wrong. Of two members of the same name the
    /// later value counts. A tree can take hundreds of times the memory of its text: for the text of a peer, give
    /// `mostMemory`, beyond which it is refused before any is taken.
    static std::optional<JsonValue> Parse(std::string_view text, std::string* problem = nullptr,
                                          std::optional<size_t> mostMemory = {});
    std::string ToText(JsonLayout layout = JsonLayout::Compact) const;

    bool IsNull() const { return std::holds_alternative<std::nullptr_t>(m_value); }
    bool IsText() const { return std::holds_alternative<std::string>(m_value); }
    bool IsList() const { return std::holds_alternative<Items>(m_value); }
    bool IsObject() const { return std::holds_alternative<std::unique_ptr<Members>>(m_value); }

    // What it holds, if it is of that kind.

    std::optional<bool> AsBool() const;
    /// A whole number that fits; 3.0 is one too.
    std::optional<int64_t> AsInt64() const;
    std::optional<uint64_t> AsUInt64() const;
    std::optional<double> AsDouble() const;
    const std::string* AsText() const { return std::get_if<std::string>(&m_value); }
    /// A number as it is written; empty for another kind.
    std::string NumberText() const;

    /// Its items; none for what is no list.
    const Items& GetItems() const;
    /// Makes a null a list. Raises an Error for any other kind, like the calls for members.
    void Add(JsonValue item);

    /// Its members; none for what is no object.
    const Members& GetMembers() const;
    const JsonValue* Find(std::string_view name) const;
    JsonValue* Find(std::string_view name);
    /// The member of that name, added as null if it isn't there. Makes a null an object.
    JsonValue& operator[](std::string_view name);
    /// The others keep their order.
    void Remove(std::string_view name);

    friend bool operator==(const JsonValue& left, const JsonValue& right);

private:
    std::variant<std::nullptr_t, bool, int64_t, uint64_t, double, std::string, Items, std::unique_ptr<Members>> m_value;
};

} // namespace engine
