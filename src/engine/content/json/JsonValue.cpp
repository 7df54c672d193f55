/*
 * Reads JSON text into a tree of values and writes such a tree as text again. Parsing lets
 * simdjson build its own document, weighs that against the caller's memory limit and only then
 * copies it into JsonValues. Writing walks the tree recursively and appends to a single string. A
 * value holds one alternative of a variant; the getters answer with nullopt, null or an empty
 * container if it holds another kind, while adding to a wrong kind raises an Error. A null value
 * turns into a list or an object when it is first added to.
 */
#include "engine/content/json/JsonValue.h"
#include "engine/base/Error.h"
#include "engine/base/ExactText.h"

#include <charconv>
#include <cmath>
#include <simdjson.h>

namespace engine {

namespace {

/// Deeper texts are no data but an attack on the stack of whoever walks the tree.
constexpr size_t DeepestNesting = 500;

/// About what its tree takes, without the texts.
size_t MemoryOf(const simdjson::dom::element& read) {
    // Rough sizes: {"a":1} counts as two values, 800 for the object and 56 for the name.
    constexpr size_t ForObject = 800;
    constexpr size_t ForName = 56;
    size_t memory = sizeof(JsonValue);
    if (read.is_array()) {
        for (const simdjson::dom::element item : simdjson::dom::array(read))
            memory += MemoryOf(item);
    } else if (read.is_object()) {
        memory += ForObject;
        for (const auto& [name, member] : simdjson::dom::object(read))
            memory += ForName + MemoryOf(member);
    }
    return memory;
}

// Copies everything, texts included, because simdjson's elements point into the parser, which is
// gone once `Parse` returns. The recursion goes no deeper than `DeepestNesting`, which the parser
// has enforced by then.
JsonValue TreeOf(const simdjson::dom::element& read) {
    using simdjson::dom::element_type;
    switch (read.type()) {
    case element_type::ARRAY: {
        JsonValue list = JsonValue::List();
        for (const simdjson::dom::element item : simdjson::dom::array(read))
            list.Add(TreeOf(item));
        return list;
    }
    case element_type::OBJECT: {
        JsonValue object = JsonValue::Object();
        // If a name comes twice, the later value replaces the earlier one.
        for (const auto& [name, member] : simdjson::dom::object(read))
            object[name] = TreeOf(member);
        return object;
    }
    case element_type::INT64:
        return int64_t(read);
    // simdjson reports this kind only for whole numbers too large for int64, so smaller ones
    // arrive as int64.
    case element_type::UINT64:
        return uint64_t(read);
    case element_type::DOUBLE:
        return double(read);
    case element_type::STRING:
        return std::string_view(read);
    case element_type::BOOL:
        return bool(read);
    // JSON's null ends up here and becomes an empty value.
    default:
        return {};
    }
}

// Serves for one text: `Write` appends to `m_text`, and `Take` moves it out.
class TextMaker {
public:
    explicit TextMaker(JsonLayout layout) : m_isIndented(layout == JsonLayout::Indented) {}

    void Write(const JsonValue& value) {
        // The kinds are tried in turn, and what is none of them must be a number.
        if (const std::string* text = value.AsText())
            WriteText(*text);
        else if (const auto flag = value.AsBool())
            m_text += *flag ? "true" : "false";
        else if (value.IsNull())
            m_text += "null";
        else if (value.IsList())
            WriteAll('[', value.GetItems(), ']', [this](const JsonValue& item) { Write(item); });
        else if (value.IsObject())
            WriteAll('{', value.GetMembers(), '}', [this](const auto& member) {
                // Names go through the same escaping as texts.
                WriteText(member.first);
                m_text += m_isIndented ? ": " : ":";
                Write(member.second);
            });
        else
            m_text += value.NumberText();
    }

    std::string Take() { return std::move(m_text); }

private:
    template <class Range, class WriteOne>
    void WriteAll(char open, const Range& range, char close, WriteOne&& writeOne) {
        m_text += open;
        ++m_depth;
        bool isFirst = true;
        for (const auto& one : range) {
            // Puts a comma before every item but the first; `isFirst` also tells afterwards
            // whether there was any item.
            if (!std::exchange(isFirst, false)) m_text += ',';
            BreakLine();
            writeOne(one);
        }
        --m_depth;
        // The depth is lowered before, so the closing sign lines up with the line that opened. An
        // empty list gets no break and stays "[]", while [1] becomes "[", "    1" and "]" on three
        // lines when indented.
        if (!isFirst) BreakLine();
        m_text += close;
    }

    void BreakLine() {
        if (m_isIndented) m_text += "\n" + std::string(4 * m_depth, ' ');
    }

    void WriteText(std::string_view text) {
        m_text += '"';
        // Start of the letters not yet copied. They are added in whole runs: for a"b the quote at
        // 1 adds "a" and its escape, the start moves to 2, and the end adds "b".
        size_t plainStart = 0;
        for (size_t place = 0; place < text.size(); ++place) {
            const char letter = text[place];
            // Without the cast, bytes from 0x80 on, as in UTF-8, could be negative and be taken
            // for control characters.
            if (static_cast<unsigned char>(letter) >= 0x20 && letter != '"' && letter != '\\') continue;
            m_text += text.substr(plainStart, place - plainStart);
            WriteEscape(letter);
            plainStart = place + 1;
        }
        m_text += text.substr(plainStart);
        m_text += '"';
    }

    void WriteEscape(char letter) {
        // The two go by the same place: a line feed is at 4 in the first, and 4 in the second is
        // 'n'.
        constexpr std::string_view Escaped = "\"\\\b\f\n\r\t", Escapes = "\"\\bfnrt";
        if (const size_t place = Escaped.find(letter); place != std::string_view::npos)
            (m_text += '\\') += Escapes[place];
        else
            (m_text += letter < 0x10 ? "\\u000" : "\\u001") += "0123456789ABCDEF"[letter & 0xF];
    }

    std::string m_text;
    size_t m_depth = 0;
    bool m_isIndented;
};

} // namespace

// Goes by way of the float's digits instead of widening it. Widened, 0.1f is 0.10000000149011612,
// and `NumberText` would write that long tail.
JsonValue::JsonValue(float value) : m_value(0.0) {
    const std::string digits = ExactText(value);
    // Works because `m_value` was set to 0.0 above, which makes the variant hold a double.
    double& exact = std::get<double>(m_value);
    // Infinity and NaN are kept as they are; `NumberText` writes them as null.
    if (std::isfinite(value))
        std::from_chars(digits.data(), digits.data() + digits.size(), exact);
    else
        exact = value;
}

JsonValue JsonValue::List(Items items) {
    JsonValue list;
    list.m_value = std::move(items);
    return list;
}

JsonValue JsonValue::Object() {
    JsonValue object;
    // The members are there from the start, even if empty, since `GetMembers` follows the pointer
    // without a test.
    object.m_value = std::make_unique<Members>();
    return object;
}

JsonValue::JsonValue(const JsonValue& other) {
    std::visit(
        [this](const auto& value) {
            // True only for the pointer to the members, which can't be copied itself. The members
            // are copied instead, so the two objects share nothing.
            if constexpr (requires { *value.get(); })
                m_value = std::make_unique<Members>(*value);
            else
                m_value = value;
        },
        other.m_value);
}

JsonValue::JsonValue(JsonValue&& other) noexcept = default;
JsonValue::~JsonValue() = default;

// The parameter is a full value of its own before anything here changes, so a value may be
// assigned to itself or be replaced by one of its own members. The old content goes with the
// parameter.
JsonValue& JsonValue::operator=(JsonValue other) noexcept {
    m_value.swap(other.m_value);
    return *this;
}

std::optional<JsonValue> JsonValue::Parse(std::string_view text, std::string* problem,
                                          std::optional<size_t> mostMemory) {
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    if (text.starts_with(ByteOrderMark)) text.remove_prefix(ByteOrderMark.size());
    simdjson::dom::parser parser;
    simdjson::dom::element root;
    // Allocated by hand because this is where the limit on nesting is set.
    simdjson::error_code error = parser.allocate(std::max<size_t>(text.size(), 64), DeepestNesting);
    if (!error) error = parser.parse(text.data(), text.size()).get(root);
    // Measured on simdjson's document, before the larger tree is built. A size equal to the limit
    // still passes.
    if (!error && mostMemory && MemoryOf(root) > *mostMemory) error = simdjson::CAPACITY;
    if (!error) return TreeOf(root);
    // Written only on failure; after success the caller's text is as it was.
    if (problem) *problem = simdjson::error_message(error);
    return std::nullopt;
}

std::string JsonValue::ToText(JsonLayout layout) const {
    TextMaker maker(layout);
    maker.Write(*this);
    return maker.Take();
}

// Empty for a value that is no number.
std::string JsonValue::NumberText() const {
    if (const auto* value = std::get_if<int64_t>(&m_value)) return ExactText(*value);
    if (const auto* value = std::get_if<uint64_t>(&m_value)) return ExactText(*value);
    const auto* value = std::get_if<double>(&m_value);
    if (!value) return "";
    if (!std::isfinite(*value)) return "null"; // JSON has no word for it
    std::string digits = ExactText(*value);
    // Keeps a double a double when it is read again: the digits "3" become "3.0", while "1e+20"
    // has its mark already.
    if (digits.find_first_of(".e") == std::string::npos) digits += ".0";
    return digits;
}

std::optional<bool> JsonValue::AsBool() const {
    const auto* value = std::get_if<bool>(&m_value);
    return value ? std::optional(*value) : std::nullopt;
}

std::optional<int64_t> JsonValue::AsInt64() const {
    if (const auto* value = std::get_if<int64_t>(&m_value)) return *value;
    const auto* value = std::get_if<double>(&m_value);
    // NaN fails the first comparison, as it equals nothing, and 2.5 does since it has a fraction.
    // The upper bound is excluded because 2^63 doesn't fit an int64, and converting it would be
    // undefined.
    if (!value || *value != std::trunc(*value) || *value < -0x1p63 || *value >= 0x1p63) return std::nullopt;
    return static_cast<int64_t>(*value);
}

std::optional<uint64_t> JsonValue::AsUInt64() const {
    if (const auto* value = std::get_if<uint64_t>(&m_value)) return *value;
    // Whole numbers kept as int64 or double come through here: 7 and 7.0 give 7, -1 gives nothing.
    const std::optional<int64_t> value = AsInt64();
    return value && *value >= 0 ? std::optional(static_cast<uint64_t>(*value)) : std::nullopt;
}

std::optional<double> JsonValue::AsDouble() const {
    if (const auto* value = std::get_if<double>(&m_value)) return *value;
    // Whole numbers beyond 2^53 may be rounded, since a double has no more digits for them.
    if (const auto* value = std::get_if<int64_t>(&m_value)) return static_cast<double>(*value);
    if (const auto* value = std::get_if<uint64_t>(&m_value)) return static_cast<double>(*value);
    return std::nullopt;
}

const JsonValue::Items& JsonValue::GetItems() const {
    // Shared by all values that are no list, so callers can loop over the result without asking
    // first.
    static const Items none;
    const auto* items = std::get_if<Items>(&m_value);
    return items ? *items : none;
}

void JsonValue::Add(JsonValue item) {
    // Lets a fresh value be filled right away; any other kind but a list is refused.
    if (IsNull()) m_value = Items();
    if (!IsList()) throw Error("a JSON value that is no list gets no items");
    std::get<Items>(m_value).push_back(std::move(item));
}

const JsonValue::Members& JsonValue::GetMembers() const {
    static const Members none;
    return IsObject() ? *std::get<std::unique_ptr<Members>>(m_value) : none;
}

const JsonValue* JsonValue::Find(std::string_view name) const {
    const Members& members = GetMembers();
    // Null for a missing name as well as for a value that is no object, whose members count as
    // empty.
    const auto found = members.find(name);
    return found == members.end() ? nullptr : &found.value();
}

JsonValue* JsonValue::Find(std::string_view name) {
    // Casting const away is allowed here, as this value itself isn't const.
    return const_cast<JsonValue*>(std::as_const(*this).Find(name));
}

JsonValue& JsonValue::operator[](std::string_view name) {
    if (IsNull()) *this = Object();
    if (!IsObject()) throw Error("a JSON value that is no object gets no member \"" + std::string(name) + "\"");
    if (JsonValue* member = Find(name)) return *member;
    // A missing name is added with a null value, which the caller then assigns or fills. Use
    // `Find` to look without adding.
    return (*std::get<std::unique_ptr<Members>>(m_value))[std::string(name)];
}

void JsonValue::Remove(std::string_view name) {
    // Nothing happens if the value is no object.
    if (IsObject()) std::get<std::unique_ptr<Members>>(m_value)->erase(name);
}

bool operator==(const JsonValue& left, const JsonValue& right) {
    // Compared by content; the variant's own comparison would compare the pointers, and two equal
    // objects would differ.
    if (left.IsObject() && right.IsObject()) return left.GetMembers() == right.GetMembers();
    // The kind counts as well: 1 as int64 and 1.0 as double are not equal.
    return left.m_value == right.m_value;
}

} // namespace engine
