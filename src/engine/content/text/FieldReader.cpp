/*
 * Fills an instance from the parsed nodes of a text document, guided by its class table.
 * ReadFields takes a block pair by pair and hands each value to ReadValue, which picks a reader by
 * the kind of the type and returns to ReadFields for nested records. Faults are exceptions with
 * the position of a node; ReadFields notes them in m_faults field by field, so one pass can report
 * several. Objects are looked up at once in m_scope, which must hold them by then, while assets
 * are only promised to AssetLinks.
 */
#include "engine/content/text/FieldReader.h"
#include "engine/content/AssetLinks.h"
#include "engine/content/EnumValue.h"
#include "engine/content/ReferenceWalk.h"
#include "engine/content/text/TextFault.h"

#include <bit>
#include <charconv>
#include <cstring>

namespace engine {

using Kind = TextDocument::Kind;

/// A reference taken apart: `@PATH:Class[1]`, for an event with `.Method` behind it.
struct WrittenReference {
    // A copy of its own, with quotes and escapes resolved. The class name and the method are views
    // into the text that was taken apart and must not outlive it.
    std::string path;
    std::string_view className;
    size_t componentIndex = 0;
    std::string_view method;
};

namespace {

enum class WithMethod { No, Yes };

WrittenReference TakeApart(std::string_view source, WithMethod withMethod) {
    source.remove_prefix(1); // the @
    // Signs in quotes belong to a name.
    size_t colon = std::string_view::npos, dot = std::string_view::npos;
    bool isQuoted = false;
    // The last colon and the last dot outside quotes win. Within quotes a backslash skips the sign
    // behind it, so an escaped quote doesn't end the name.
    for (size_t position = 0; position < source.size(); ++position) {
        if (isQuoted && source[position] == '\\')
            ++position;
        else if (source[position] == '"')
            isQuoted = !isQuoted;
        else if (!isQuoted && source[position] == ':')
            colon = position;
        else if (!isQuoted && source[position] == '.')
            dot = position;
    }

    WrittenReference written;
    if (withMethod == WithMethod::Yes && dot != std::string_view::npos) {
        written.method = source.substr(dot + 1);
        source = source.substr(0, dot);
    }
    // The colon was found in the whole source. If it lay behind the dot, it went away with the
    // method, and its position is now past the end.
    if (colon != std::string_view::npos && colon < source.size()) {
        written.className = source.substr(colon + 1);
        source = source.substr(0, colon);
        // from_chars stops at the closing bracket; without a number behind the opening one the
        // index stays 0.
        if (const size_t bracket = written.className.find('['); bracket != std::string_view::npos) {
            std::from_chars(written.className.data() + bracket + 1, written.className.data() + written.className.size(),
                            written.componentIndex);
            written.className = written.className.substr(0, bracket);
        }
    }
    std::string quoted;
    // Quotes are dropped, but a backslash is copied together with the sign behind it, so that an
    // escaped quote survives until Unescape.
    for (size_t position = 0; position < source.size(); ++position) {
        if (source[position] == '"') continue;
        quoted += source[position];
        if (source[position] == '\\') quoted += source[++position];
    }
    written.path = Unescape(quoted);
    return written;
}

// The index counts down only at components of the right class, as && doesn't reach it otherwise:
// index 1 passes over the first match and gives the second. Null if there are too few.
Component* FindComponent(const GameObject& object, const ClassTable& componentClass, size_t index) {
    for (Component* component : object.Components())
        if (component->GetClass().Is(componentClass) && index-- == 0) return component;
    return nullptr;
}

} // namespace

// A fault costs only the field it lies in, and the next pair is still read. Once MostNotedFaults
// are noted, the next fault is thrown on, through the enclosing ReadFields as well, since the list
// stays full. A fault of ForEachPair itself, such as a missing =, isn't caught here and ends this
// block.
void FieldReader::ReadFields(const Node& block, const ClassTable& table, void* instance) const {
    ForEachPair(block, [&](const Node& name, const Node& value) {
        const std::string fieldName = m_document.TextOf(name);
        const Member* field = table.FindField(fieldName);
        try {
            if (!field)
                Fail(name, std::string(table.name) + " has no field " + fieldName +
                               NearestMember(fieldName, table, Member::Kind::Field));
            ReadValue(value, *field->type, field->In(instance));
        } catch (const TextFault& fault) {
            if (m_faults.size() >= MostNotedFaults) throw;
            m_faults.push_back(fault);
        }
    });
}

// Takes the children in threes: name, = and value. Each pair is visited as soon as it is whole, so
// the pairs before a broken one have already taken effect.
void FieldReader::ForEachPair(const Node& block, const PairVisitor& visit) const {
    for (const Node* name = m_document.First(block); name;) {
        if (name->kind != Kind::Word && name->kind != Kind::Text) Fail(*name, "a name is missing before this");
        const Node* equals = m_document.Next(*name);
        if (!equals || equals->kind != Kind::Equals) Fail(*name, "a = is missing behind " + m_document.TextOf(*name));
        const Node* value = m_document.Next(*equals);
        if (!value || value->kind == Kind::Equals) Fail(*equals, "a value is missing behind this =");
        visit(*name, *value);
        name = m_document.Next(*value);
    }
}

std::string_view FieldReader::Word(const Node& node, const ValueType& type) const {
    if (node.kind != Kind::Word) FailKind(node, type);
    return m_document.Source(node);
}

void FieldReader::Fail(const Node& node, std::string message) {
    throw TextFault{node.start, std::move(message)};
}

void FieldReader::FailKind(const Node& node, const ValueType& type) {
    // Picked by the number of the node's kind, so the entries must keep the order of Kind, and a
    // new kind needs one here.
    constexpr std::string_view Written[] = {"a word", "a text", "a reference", "a =", "( )", "[ ]", "{ }"};
    Fail(node, "here stands a value of the kind \"" + std::string(type.name) + "\", not " +
                   std::string(Written[static_cast<size_t>(node.kind)]));
}

void FieldReader::ReadValue(const Node& node, const ValueType& type, void* to) const {
    switch (type.kind) {
    case ValueKind::Opaque:
        Fail(node, "this field holds what no file can say");
    case ValueKind::Bool: {
        const std::string_view word = Word(node, type);
        if (word != "true" && word != "false") Fail(node, "here stands true or false");
        *static_cast<bool*>(to) = word == "true";
        return;
    }
    case ValueKind::Int8:
        return ReadNumber<int8_t>(node, type, to);
    case ValueKind::Int16:
        return ReadNumber<int16_t>(node, type, to);
    case ValueKind::Int32:
        return ReadNumber<int32_t>(node, type, to);
    case ValueKind::Int64:
        return ReadNumber<int64_t>(node, type, to);
    case ValueKind::UInt8:
        return ReadNumber<uint8_t>(node, type, to);
    case ValueKind::UInt16:
        return ReadNumber<uint16_t>(node, type, to);
    case ValueKind::UInt32:
        return ReadNumber<uint32_t>(node, type, to);
    case ValueKind::UInt64:
        return ReadNumber<uint64_t>(node, type, to);
    case ValueKind::Float:
        return ReadNumber<float>(node, type, to);
    case ValueKind::Double:
        return ReadNumber<double>(node, type, to);
    case ValueKind::Text:
        if (node.kind != Kind::Text) FailKind(node, type);
        *static_cast<std::string*>(to) = m_document.TextOf(node);
        return;
    case ValueKind::NullableText:
        // The bare word none means no text, while "none" in quotes is a text like others.
        if (node.kind != Kind::Text && !IsNone(node)) FailKind(node, type);
        *static_cast<std::optional<std::string>*>(to) =
            IsNone(node) ? std::nullopt : std::optional(m_document.TextOf(node));
        return;
    case ValueKind::Enumeration:
        return ReadEnumeration(node, type, to);
    case ValueKind::Floats:
        return ReadFloats(node, type, static_cast<float*>(to));
    case ValueKind::Curve:
        *static_cast<Curve*>(to) = ReadCurve(node, type);
        return;
    case ValueKind::Record:
        if (node.kind != Kind::Block) FailKind(node, type);
        return ReadFields(node, type.table(), to);
    case ValueKind::SharedRecord: {
        if (IsNone(node)) return type.shared->clear(to);
        // A record that is already there is filled further, so fields the block doesn't name keep
        // their values. Only an absent one is made.
        void* const record = type.shared->get(to);
        return ReadValue(node, *type.element, record ? record : type.shared->make(to));
    }
    case ValueKind::List:
        return ReadList(node, type, to);
    case ValueKind::Map:
        if (node.kind != Kind::Block) FailKind(node, type);
        type.map->clear(to);
        return ForEachPair(node, [&](const Node& name, const Node& value) {
            ReadValue(value, *type.element, type.map->add(to, m_document.TextOf(name)));
        });
    case ValueKind::Reference:
    case ValueKind::AssetReference:
        return SetReference(type.kind, *static_cast<AnyRef*>(to), ReadReference(node, type));
    case ValueKind::Event:
        return ReadEvent(node, type, *static_cast<AnyEvent*>(to));
    }
}

bool FieldReader::IsNone(const Node& node) const {
    return node.kind == Kind::Word && m_document.Source(node) == "none";
}

// The whole word must be used up: 12x is refused, and so is 12.5 for a whole number. 300 for an
// int8_t gets the message about the range.
template <class Number>
void FieldReader::ReadNumber(const Node& node, const ValueType& type, void* to) const {
    std::string_view word = Word(node, type);
    const std::string written(word);
    // from_chars takes no leading plus. The copy made before keeps it for the message.
    if (word.starts_with('+')) word.remove_prefix(1);
    Number value{};
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error == std::errc::result_out_of_range) Fail(node, written + " doesn't fit into " + type.name);
    if (error != std::errc() || end != word.data() + word.size()) Fail(node, written + " is no " + type.name);
    // Copying bytes asks nothing of the target's alignment; ReadArgument passes a plain byte
    // array.
    std::memcpy(to, &value, sizeof(value));
}

void FieldReader::ReadEnumeration(const Node& node, const ValueType& type, void* to) const {
    const std::string_view word = Word(node, type);
    // Without a table of names only numbers are accepted. A name is tried first, and a number must
    // fill the whole word and fit the type.
    const EnumTable* table = type.enumeration ? &type.enumeration() : nullptr;
    std::optional<int64_t> value = table ? table->Find(word) : std::nullopt;
    if (!value) {
        int64_t number = 0;
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
        const bool isNumber = error == std::errc() && end == word.data() + word.size();
        if (isNumber && FitsEnum(type, number)) value = number;
    }
    if (!value) {
        std::vector<std::string_view> names;
        if (table)
            for (const EnumMember& member : table->members)
                names.push_back(member.name);
        Fail(node, std::string(word) + " is no " + (table ? table->name : "number of an enumeration") +
                       NearestOf(word, names));
    }
    SetEnumValue(type, to, *value);
}

// Colours and quaternions share the kind Floats with other types, so they are told by the address
// of their description. Three numbers are Euler angles for a quaternion, four its components; the
// colour (1, 0.5, 0) gets 1 as its fourth number.
void FieldReader::ReadFloats(const Node& node, const ValueType& type, float* to) const {
    if (&type == TypeOf<Color>() && node.kind == Kind::Word && m_document.Source(node).starts_with('#')) {
        const std::optional<Color32> color = Color32::FromHtml(m_document.Source(node));
        if (!color) Fail(node, "a colour has 3, 4, 6 or 8 digits from 0 to f behind its #");
        *reinterpret_cast<Color*>(to) = static_cast<Color>(*color);
        return;
    }
    if (node.kind != Kind::Row) FailKind(node, type);
    std::vector<float> numbers = ReadRow(node);
    if (&type == TypeOf<Quaternion>() && numbers.size() == 3) {
        *reinterpret_cast<Quaternion*>(to) = Quaternion::Euler(numbers[0], numbers[1], numbers[2]);
        return;
    }
    if (&type == TypeOf<Color>() && numbers.size() == 3) numbers.push_back(1.0f);
    const size_t count = type.size / sizeof(float);
    // Must come before the copy, which writes as many floats as stand in the file, whatever room
    // the target has.
    if (numbers.size() != count)
        Fail(node, "here stand " + std::to_string(count) + " numbers, not " + std::to_string(numbers.size()));
    std::ranges::copy(numbers, to);
}

std::vector<float> FieldReader::ReadRow(const Node& node) const {
    std::vector<float> numbers;
    for (const Node* number = m_document.First(node); number; number = m_document.Next(*number))
        numbers.push_back(Read<float>(*number));
    return numbers;
}

Curve FieldReader::ReadCurve(const Node& node, const ValueType& type) const {
    Curve curve;
    if (node.kind == Kind::List) {
        for (const Node* row = m_document.First(node); row; row = m_document.Next(*row)) {
            std::vector<float> numbers = ReadRow(*row);
            if (row->kind != Kind::Row || (numbers.size() != 2 && numbers.size() != 4))
                Fail(*row, "a curve's key is (time, value) or (time, value, inTangent, outTangent)");
            // Missing tangents become 0: (1, 2) gives the key 1, 2, 0, 0.
            numbers.resize(4);
            curve.AddKey({numbers[0], numbers[1], numbers[2], numbers[3]});
        }
        return curve;
    }
    if (node.kind != Kind::Block) FailKind(node, type);
    // The ends are set only after the loop, because "keys" replaces the whole curve and would wipe
    // out ends that were set before it. An end that isn't named is Hold.
    CurveEnd before = CurveEnd::Hold, after = CurveEnd::Hold;
    ForEachPair(node, [&](const Node& name, const Node& value) {
        const std::string part = m_document.TextOf(name);
        if (part == "keys")
            curve = ReadCurve(value, type);
        else if (part == "before")
            before = ReadCurveEnd(value);
        else if (part == "after")
            after = ReadCurveEnd(value);
        else
            Fail(name, "a curve has no " + part + NearestOf(part, {"keys", "before", "after"}));
    });
    curve.SetEnds(before, after);
    return curve;
}

CurveEnd FieldReader::ReadCurveEnd(const Node& node) const {
    const std::string_view word = m_document.Source(node);
    if (word != "Hold" && word != "Loop") Fail(node, "a curve's end is Hold or Loop");
    return word == "Loop" ? CurveEnd::Loop : CurveEnd::Hold;
}

// Counts first, so that the list has its full size before an item is read. A fault that leaves an
// item ends the list, and the items behind it stay as resize made them.
void FieldReader::ReadList(const Node& node, const ValueType& type, void* to) const {
    if (node.kind != Kind::List) FailKind(node, type);
    size_t count = 0;
    for (const Node* item = m_document.First(node); item; item = m_document.Next(*item))
        ++count;
    type.list->resize(to, 0); // so that no item keeps what it had
    type.list->resize(to, count);
    size_t index = 0;
    for (const Node* item = m_document.First(node); item; item = m_document.Next(*item))
        ReadValue(*item, *type.element, type.list->at(to, index++));
}

// References

AnyRef FieldReader::ReadReference(const Node& node, const ValueType& type) const {
    // The way of writing decides where the target is sought: a text names an asset, an @ an object
    // of this file.
    if (IsNone(node)) return {};
    const ClassTable& expected = type.table();
    if (node.kind == Kind::Text) return PromiseAsset(node, expected);
    if (node.kind != Kind::Reference) FailKind(node, type);
    return &ResolveObject(node, TakeApart(m_document.Source(node), WithMethod::No), expected);
}

// The place is worked out only if absent assets are to be reported, and is empty otherwise.
AnyRef FieldReader::PromiseAsset(const Node& node, const ClassTable& assetClass) const {
    std::string place;
    if (m_source.reportsAbsent) place = m_source.path + ":" + m_document.PlaceOf(node.start);
    return AssetLinks::Promise({m_document.TextOf(node), &assetClass, m_source.find, std::move(place)});
}

Object& FieldReader::ResolveObject(const Node& node, const WrittenReference& written,
                                   const ClassTable& expected) const {
    if (m_scope.roots.empty()) Fail(node, "a data asset has no objects to refer to");
    GameObject* object = FindObject(m_scope, written.path);
    if (!object) Fail(node, "there is no object " + written.path + " in this file");

    // Without a written class the expected one decides: a field for a component gets the first
    // match on the object, another field the object itself. A written class takes precedence and
    // may be a different one, hence the check against expected at the end.
    const ClassTable* componentClass = expected.Is(Component::Class()) ? &expected : nullptr;
    if (!written.className.empty()) {
        componentClass = Classes::Find(written.className);
        if (!componentClass)
            Fail(node, "there is no component " + std::string(written.className) + " with a class table" +
                           NearestClass(written.className, Component::Class()));
    }
    Object* found = componentClass ? FindComponent(*object, *componentClass, written.componentIndex) : nullptr;
    if (!componentClass) found = object;
    if (!found) Fail(node, "\"" + object->Name() + "\" has no such " + componentClass->name);
    if (!found->GetClass().Is(expected))
        Fail(node, std::string("here stands a ") + expected.name + ", not a " + found->GetClass().name);
    return *found;
}

void FieldReader::ReadEvent(const Node& node, const ValueType& type, AnyEvent& event) const {
    if (node.kind != Kind::List) FailKind(node, type);
    std::vector<Binding> bindings;
    // A listener takes one node, or two if a row with its argument follows: [@Door.Open (1)
    // @Lamp.Off] gives two bindings, the first with an argument. An empty row counts as no
    // argument.
    for (const Node* item = m_document.First(node); item;) {
        if (item->kind != Kind::Reference) Fail(*item, "a listener is @Path:Class.Method");
        const WrittenReference written = TakeApart(m_document.Source(*item), WithMethod::Yes);
        Binding binding;
        binding.target = &ResolveObject(*item, written, Object::Class());
        binding.method = written.method;
        const ClassTable& table = binding.target->GetClass();
        if (!table.FindMethod(binding.method))
            Fail(*item, std::string(table.name) + " has no method " + binding.method +
                            NearestMember(binding.method, table, Member::Kind::Method));
        const Node* argument = m_document.Next(*item);
        if (argument && argument->kind == Kind::Row) {
            if (const Node* value = m_document.First(*argument))
                binding.argument = ReadArgument(*value, table, binding.method);
            argument = m_document.Next(*argument);
        }
        item = argument;
        bindings.push_back(std::move(binding));
    }
    // Set only at the end, so a fault in one listener leaves the event with the bindings it had.
    event.SetBindings(std::move(bindings));
}

/// Whatever an overload of the method takes as its only parameter.
FixedArgument FieldReader::ReadArgument(const Node& node, const ClassTable& table, std::string_view method) const {
    // Tries the class before its bases and takes the first overload that can read the node. If one
    // for an int comes before one for a text, "a" fails at the first and is taken by the second.
    // If none fits, the last fault is thrown. The kinds read here don't go through ReadFields, so
    // failed tries leave nothing in m_faults.
    std::optional<TextFault> fault;
    for (const ClassTable* part = &table; part; part = part->Base())
        for (const Member& member : part->members) {
            if (member.kind != Member::Kind::Method || method != member.name || member.parameterCount != 1) continue;
            try {
                return ReadArgument(node, *member.parameters[0]);
            } catch (const TextFault& other) {
                fault = other;
            }
        }
    if (fault) throw *fault;
    Fail(node, std::string(table.name) + "." + std::string(method) + " takes no single argument");
}

FixedArgument FieldReader::ReadArgument(const Node& node, const ValueType& type) const {
    switch (type.kind) {
    case ValueKind::Bool:
        return Read<bool>(node);
    case ValueKind::Int8:
    case ValueKind::Int16:
    case ValueKind::Int32:
    case ValueKind::Int64:
    case ValueKind::UInt8:
    case ValueKind::UInt16:
    case ValueKind::UInt32:
    case ValueKind::UInt64: {
        // This reading only checks the range of the parameter's own type: 300 for an int8_t fails
        // here, though it would fit the int64_t that is kept.
        std::byte fitting[sizeof(int64_t)];
        ReadValue(node, type, fitting); // complains if it doesn't fit
        return Read<int64_t>(node);
    }
    case ValueKind::Float:
    case ValueKind::Double:
        return Read<double>(node);
    case ValueKind::Text:
        return Read<std::string>(node);
    case ValueKind::Enumeration: {
        int64_t value = 0;
        ReadEnumeration(node, type, &value);
        // A value written by name is passed on as that name, not as its number.
        if (type.enumeration && type.enumeration().Find(m_document.Source(node)))
            return std::string(m_document.Source(node));
        return value;
    }
    case ValueKind::Reference:
    case ValueKind::AssetReference:
        // Takes over the bits alone, which compiles only while both types have the same size and
        // are trivially copyable.
        return std::bit_cast<Ref<Object>>(ReadReference(node, type));
    default:
        Fail(node, std::string("no file can give an argument of the kind \"") + type.name + "\"");
    }
}

} // namespace engine
