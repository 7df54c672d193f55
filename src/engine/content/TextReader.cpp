/*
 * Turns a parsed text file into game objects or a data asset, and can also list the assets it
 * refers to without making anything. Reading goes through ReadFile, which logs the first TextFault
 * and leaves the result empty. For objects a TextReader works in two passes: it first makes the
 * objects and components and puts the components' blocks aside, then fills the fields, so that a
 * reference may point to an object further down. It owns what it makes until the end and destroys
 * it after a fault. ReferenceLister walks the same document by the same class tables.
 */
#include "engine/base/Log.h"
#include "engine/content/AssetLinks.h"
#include "engine/content/EnumValue.h"
#include "engine/content/ObjectPath.h"
#include "engine/content/ReferenceWalk.h"
#include "engine/content/TextDocument.h"
#include "engine/content/TextForm.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Layers.h"

#include <bit>
#include <charconv>
#include <cstring>

namespace engine {

namespace {

using Kind = TextDocument::Kind;
using Node = TextDocument::Node;

// Thrown while reading and caught in ReadFile; start is a position in the text, which PlaceOf
// turns into the place in the log line.
struct TextFault {
    uint32_t start;
    std::string message;
};

char ToLowerAscii(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + ('a' - 'A')) : letter;
}

// Counts the letters to insert, remove or replace, regardless of case, with a single row of the
// usual table: after each round row[n] is the distance from the letters of `from` met so far to
// the first n letters of `to`. From "ab" to "b" the row goes [0, 1], [1, 1], [2, 1], so the
// distance is 1.
size_t EditDistance(std::string_view from, std::string_view to) {
    std::vector<size_t> row(to.size() + 1);
    for (size_t column = 0; column <= to.size(); ++column) row[column] = column;
    for (size_t line = 0; line < from.size(); ++line) {
        size_t diagonal = std::exchange(row[0], line + 1);
        for (size_t column = 0; column < to.size(); ++column) {
            const size_t replaced = diagonal + (ToLowerAscii(from[line]) != ToLowerAscii(to[column]));
            // Keeps the value of the round before, which the next column needs as its diagonal,
            // before it is overwritten.
            diagonal = row[column + 1];
            row[column + 1] = std::min({replaced, diagonal + 1, row[column] + 1});
        }
    }
    return row.back();
}

/// "; m_color comes near", or nothing if no name does.
std::string NearestOf(std::string_view written, const std::vector<std::string_view>& names) {
    std::string_view nearest;
    // Longer names may differ more: the 8 letters of m_colour give 8 / 3 + 2 = 4, so a name must
    // be within 3 changes, and m_color is 1 away. Of equally near names the first wins.
    size_t least = written.size() / 3 + 2;
    for (std::string_view name : names)
        if (const size_t distance = EditDistance(written, name); distance < least) {
            nearest = name;
            least = distance;
        }
    return nearest.empty() ? "" : "; " + std::string(nearest) + " comes near";
}

std::string NearestClass(std::string_view written, const ClassTable& base) {
    std::vector<std::string_view> names;
    for (const ClassTable* table : Classes::DerivedFrom(base)) names.push_back(table->name);
    return NearestOf(written, names);
}

std::string NearestMember(std::string_view written, const ClassTable& table, Member::Kind kind) {
    std::vector<std::string_view> names;
    // Goes up through the base classes, so that inherited names are offered too; the kind keeps
    // methods out of the hints for fields.
    for (const ClassTable* part = &table; part; part = part->Base())
        for (const Member& member : part->members)
            if (member.kind == kind) names.push_back(member.name);
    return NearestOf(written, names);
}

/// A reference taken apart: `@PATH:Class[1]`, for an event with `.Method` behind it.
struct WrittenReference {
    std::string path;
    // A view into the document's text, like method, so it must not outlive the document; path is a
    // copy, as its quotes and escapes are resolved.
    std::string_view className;
    size_t componentIndex = 0;
    std::string_view method;
};

// Yes splits off what is behind the last dot; with No a dot stays where it is, since names may
// hold dots.
enum class WithMethod { No, Yes };

// The source has to start with @. "@Menu:Tabs[1].Select" with a method is cut from behind: Select
// goes first, then Tabs[1] at the colon, which is split into Tabs and index 1, and Menu is left as
// the path.
WrittenReference TakeApart(std::string_view source, WithMethod withMethod) {
    source.remove_prefix(1); // the @
    // Signs in quotes belong to a name.
    size_t colon = std::string_view::npos, dot = std::string_view::npos;
    bool isQuoted = false;
    for (size_t position = 0; position < source.size(); ++position) {
        // An escaped quote mark doesn't end the quoted part, so the sign behind a backslash is
        // skipped.
        if (isQuoted && source[position] == '\\') ++position;
        else if (source[position] == '"') isQuoted = !isQuoted;
        else if (!isQuoted && source[position] == ':') colon = position;
        else if (!isQuoted && source[position] == '.') dot = position;
    }

    WrittenReference written;
    if (withMethod == WithMethod::Yes && dot != std::string_view::npos) {
        written.method = source.substr(dot + 1);
        source = source.substr(0, dot);
    }
    // A colon behind the dot was cut off with the method and doesn't count.
    if (colon != std::string_view::npos && colon < source.size()) {
        written.className = source.substr(colon + 1);
        source = source.substr(0, colon);
        if (const size_t bracket = written.className.find('['); bracket != std::string_view::npos) {
            // Stops at the closing bracket; if no number stands there, the index keeps its 0.
            std::from_chars(written.className.data() + bracket + 1,
                            written.className.data() + written.className.size(), written.componentIndex);
            written.className = written.className.substr(0, bracket);
        }
    }
    std::string quoted;
    for (size_t position = 0; position < source.size(); ++position) {
        // Quote marks go, but a backslash stays together with the sign behind it, for Unescape to
        // resolve.
        if (source[position] == '"') continue;
        quoted += source[position];
        if (source[position] == '\\') quoted += source[++position];
    }
    written.path = Unescape(quoted);
    return written;
}

// Derived classes count as well. The index goes down only at components that match, so index 1 is
// the second match, whatever stands between.
Component* FindComponent(const GameObject& object, const ClassTable& componentClass, size_t index) {
    for (Component* component : object.Components())
        if (component->GetClass().Is(componentClass) && index-- == 0) return component;
    return nullptr;
}

/// Fills objects from one file. Raises a TextFault at the first thing that is wrong.
class TextReader {
public:
    TextReader(const AssetSource& source, const TextDocument& document) : m_source(source), m_document(document) {}

    ~TextReader() {
        // What hasn't been taken belongs to a damaged file.
        for (GameObject* root : m_scope.roots) DestroyNow(root);
        if (m_asset) DestroyNow(m_asset);
    }

    std::vector<Ref<GameObject>> ReadObjects() {
        for (const Node* node = m_document.First(); node;) {
            const std::string_view word = m_document.Source(*node);
            if (node->kind != Kind::Word || (word != "object" && word != "copy"))
                Fail(*node, "here stands object NAME { } or copy \"PATH\" { }");
            node = ReadObject(*node, nullptr);
        }
        // Only now do all objects exist. For each block the root is set to the top of its own
        // tree, because a path with a leading / starts there and a scene may have several trees.
        for (const Filling& filling : m_fillings) {
            m_scope.root = &filling.component->Owner();
            while (m_scope.root->Parent()) m_scope.root = m_scope.root->Parent().Get();
            ReadFields(*filling.block, filling.component->GetClass(), filling.component);
        }
        for (GameObject* root : m_scope.roots) AssetLinks::NoteMade(*root);
        // Taking the roots out of the scope hands them to the caller; the destructor would destroy
        // what is still listed there.
        const std::vector<GameObject*> roots = std::exchange(m_scope.roots, {});
        return {roots.begin(), roots.end()};
    }

    Ref<DataAsset> ReadDataAsset() {
        const Node* name = m_document.First();
        const Node* block = name ? m_document.Next(*name) : nullptr;
        if (!name || !block || block->kind != Kind::Block) Fail(name, "a data asset is one block: Class { }");
        if (const Node* more = m_document.Next(*block)) Fail(*more, "a data asset ends with its first block");
        const std::string className = m_document.TextOf(*name);
        const ClassTable* table = Classes::Find(className);
        // Without make the class is only a base of others, so no asset can be made of it.
        if (!table || !table->Is(DataAsset::Class()) || !table->make)
            Fail(*name, "there is no data asset " + className + NearestClass(className, DataAsset::Class()));
        // Held in the member rather than in a local, so that the destructor destroys it if a field
        // is wrong.
        m_asset = static_cast<DataAsset*>(table->make());
        ReadFields(*block, *table, m_asset);
        AssetLinks::NoteMade(*m_asset);
        return std::exchange(m_asset, nullptr);
    }

private:
    struct Filling {
        Component* component;
        const Node* block;
    };

    [[noreturn]] void Fail(const Node& node, std::string message) const { throw TextFault{node.start, message}; }
    // An empty file has no node to point at, so the fault is then placed at the start.
    [[noreturn]] void Fail(const Node* node, std::string message) const {
        throw TextFault{node ? node->start : 0, message};
    }

    // Objects

    /// `node` is the word "object" or "copy"; gives what follows the object.
    const Node* ReadObject(const Node& node, GameObject* parent) {
        const bool isCopy = m_document.Source(node) == "copy";
        const Node* path = isCopy ? m_document.Next(node) : nullptr;
        if (isCopy && (!path || path->kind != Kind::Text))
            Fail(path ? *path : node, "the copied template's path stands in quotes");
        const Node* name = m_document.Next(isCopy ? *path : node);
        const bool hasName = name && (name->kind == Kind::Word || name->kind == Kind::Text);
        // Without a name, as in copy "UI/Frame" { }, the node behind the path is already the
        // block.
        const Node* block = hasName ? m_document.Next(*name) : name;
        if (!isCopy && !hasName) Fail(name ? *name : node, "the object's name stands here");
        if (!block || block->kind != Kind::Block) Fail(block ? *block : node, "here begins the object's block with a {");

        GameObject& object = isCopy ? Copy(*path, parent) : *new GameObject;
        if (hasName) object.SetName(m_document.TextOf(*name));
        // A root is listed before its body is read, so that the destructor finds it if the body
        // has a fault. Copy has already put a copy below its parent, so only a new object needs
        // SetParent.
        if (!parent) m_scope.roots.push_back(&object);
        else if (!isCopy) object.SetParent(parent, KeepPlace::Local);
        ReadBody(*block, object);
        return m_document.Next(*block);
    }

    GameObject& Copy(const Node& node, GameObject* parent) {
        const std::string path = m_document.TextOf(node);
        const Ref<Object> found = m_source.find ? m_source.find(path, GameObject::Class()) : nullptr;
        if (!found)
            Fail(node, "\"" + path + "\" can't be copied: it is missing or damaged, or it is a copy of this very file");
        const Ref<GameObject> copied = static_cast<GameObject*>(found.Get());
        if (parent) return *Instantiate(copied, parent);

        // A copy without a parent would stand in the scene.
        const Ref<GameObject> holder = new GameObject;
        // The holder is a parent for the moment only. The copy has to leave it, with its local
        // place kept, before the holder is destroyed.
        GameObject& copy = *Instantiate(copied, holder);
        copy.SetParent(nullptr, KeepPlace::Local);
        DestroyNow(holder);
        return copy;
    }

    // Serves new objects, copies and the inner objects of a change. Settings, children and
    // components take effect at once, in the order written; only the components' blocks wait in
    // m_fillings.
    void ReadBody(const Node& block, GameObject& object) {
        std::vector<const ClassTable*> met; // which component a block means depends on those of its class before it
        for (const Node* node = m_document.First(block); node;) {
            if (node->kind != Kind::Word && node->kind != Kind::Text) Fail(*node, "a word is missing before this");
            const std::string word = m_document.TextOf(*node);
            const Node* value = m_document.Next(*node);
            if (word == "object" || word == "copy") {
                node = ReadObject(*node, &object);
                continue;
            }
            if (word == "change") {
                node = ReadChange(*node, object);
                continue;
            }
            if (!value) Fail(*node, "something is missing behind " + word);
            // Settings are tried first, so their words can't name a component. What is no setting
            // must be a class name with a block.
            if (!ReadSetting(word, *value, object)) {
                if (value->kind != Kind::Block)
                    Fail(*node, word + " is no setting of an object" +
                                    NearestOf(word, {"layer", "active", "hideFlags", "position", "rotation", "scale"}));
                m_fillings.push_back({&TakeComponent(*node, word, object, met), value});
            }
            node = m_document.Next(*value);
        }
    }

    // Runs at once, so it finds only inner objects that exist by then: those of the copied
    // template and the children written above it.
    const Node* ReadChange(const Node& node, GameObject& object) {
        const Node* path = m_document.Next(node);
        const Node* block = path ? m_document.Next(*path) : nullptr;
        if (!block || block->kind != Kind::Block || (path->kind != Kind::Word && path->kind != Kind::Text))
            Fail(path ? *path : node, "here stands change \"PATH\" { }");
        // Both kinds of path stay inside the object: with a leading / they start at the object
        // itself, else at its children.
        PathScope scope{{}, &object};
        for (const Ref<GameObject>& child : object.Children()) scope.roots.push_back(child.Get());
        GameObject* inner = FindObject(scope, m_document.TextOf(*path));
        if (!inner) Fail(*path, "\"" + object.Name() + "\" has no inner object " + m_document.TextOf(*path));
        ReadBody(*block, *inner);
        return m_document.Next(*block);
    }

    // Say the object was copied with two Labels. The first Label block finds none in met and takes
    // the first Label, the next finds one and takes the second, and a third finds two, runs past
    // both and adds a component. Only the very class counts here, not those derived from it.
    Component& TakeComponent(const Node& node, const std::string& className, GameObject& object,
                             std::vector<const ClassTable*>& met) {
        const ClassTable* table = Classes::Find(className);
        if (!table || !table->Is(Component::Class()))
            Fail(node, "there is no component " + className + NearestClass(className, Component::Class()));
        auto before = std::ranges::count(met, table);
        met.push_back(table);
        for (Component* component : object.Components())
            if (&component->GetClass() == table && before-- == 0) return *component;
        if (!table->make) Fail(node, className + " is only the base of others");
        return *object.AddComponent(*table);
    }

    bool ReadSetting(std::string_view word, const Node& value, GameObject& object) {
        if (word == "layer") object.SetLayer(ReadLayer(value));
        else if (word == "active") object.SetActive(Read<bool>(value));
        else if (word == "hideFlags") object.SetHideFlags(Read<int32_t>(value));
        else if (word == "position") object.SetLocalPosition(Read<Vector3>(value));
        else if (word == "rotation") object.SetLocalRotation(Read<Quaternion>(value));
        else if (word == "scale") object.SetLocalScale(Read<Vector3>(value));
        else return false;
        return true;
    }

    // A name goes before a number, so a layer that is named "5" is found by that name. If no
    // number can be read, the -1 stays and fails the range of 0 to 31.
    int ReadLayer(const Node& node) {
        const std::string name = m_document.TextOf(node);
        if (const int layer = Layers::Find(name); layer >= 0) return layer;
        int layer = -1;
        std::from_chars(name.data(), name.data() + name.size(), layer);
        if (layer < 0 || layer > 31) Fail(node, "there is no layer " + name);
        return layer;
    }

    // Fields

    template <class T>
    T Read(const Node& node) {
        T value{};
        ReadValue(node, *TypeOf<T>(), &value);
        return value;
    }

    // The instance has to be of the table's class, since the offsets count from its start. Fields
    // that aren't named aren't touched, which lets a copy keep its template's values.
    void ReadFields(const Node& block, const ClassTable& table, void* instance) {
        ForEachPair(block, [&](const Node& name, const Node& value) {
            const std::string fieldName = m_document.TextOf(name);
            const Member* field = table.FindField(fieldName);
            if (!field)
                Fail(name, std::string(table.name) + " has no field " + fieldName +
                               NearestMember(fieldName, table, Member::Kind::Field));
            ReadValue(value, *field->type, static_cast<char*>(instance) + field->offset);
        });
    }

    // Pairs ahead of a faulty one have been visited by then. Nothing is undone here, as the reader
    // destroys all it made after a fault.
    template <class Visitor>
    void ForEachPair(const Node& block, Visitor&& visit) {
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

    std::string_view Word(const Node& node, const ValueType& type) const {
        if (node.kind != Kind::Word) FailKind(node, type);
        return m_document.Source(node);
    }

    [[noreturn]] void FailKind(const Node& node, const ValueType& type) const {
        // Indexed by the node's kind, so the order has to be that of TextDocument::Kind.
        constexpr std::string_view Written[] = {"a word", "a text", "a reference", "a =", "( )", "[ ]", "{ }"};
        Fail(node, "here stands a value of the kind \"" + std::string(type.name) + "\", not " +
                       std::string(Written[static_cast<size_t>(node.kind)]));
    }

    // `to` has to point to a living value of the type. Lists, maps and records lead back here for
    // what they hold, down to single words. Fail never returns, which is why a case can end with
    // it.
    void ReadValue(const Node& node, const ValueType& type, void* to) {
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
            // A bare none means no text at all; "none" in quotes is a text of four letters.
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
            // A record that is there already is changed in place and keeps its other fields; a new
            // one is made only where there is none.
            void* const record = type.shared->get(to);
            return ReadValue(node, *type.element, record ? record : type.shared->make(to));
        }
        case ValueKind::List:
            return ReadList(node, type, to);
        case ValueKind::Map:
            if (node.kind != Kind::Block) FailKind(node, type);
            // Cleared first, so entries that came from a template and aren't written again are
            // gone, unlike the fields of a record.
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

    bool IsNone(const Node& node) const { return node.kind == Kind::Word && m_document.Source(node) == "none"; }

    template <class Number>
    void ReadNumber(const Node& node, const ValueType& type, void* to) const {
        std::string_view word = Word(node, type);
        const std::string written(word);
        // from_chars takes a minus but no plus.
        if (word.starts_with('+')) word.remove_prefix(1);
        Number value{};
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
        if (error == std::errc::result_out_of_range) Fail(node, written + " doesn't fit into " + type.name);
        // The whole word has to be used up: for a whole number "1.5" stops at the dot and "12px"
        // at the p, and both fail. 300 for a uint8_t has already failed as out of range.
        if (error != std::errc() || end != word.data() + word.size()) Fail(node, written + " is no " + type.name);
        std::memcpy(to, &value, sizeof(value));
    }

    void ReadEnumeration(const Node& node, const ValueType& type, void* to) const {
        const std::string_view word = Word(node, type);
        const EnumTable* table = type.enumeration ? &type.enumeration() : nullptr;
        // Names go first. If the type has no table or the word is no member, a number that fits
        // the type is the only other way.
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
                for (const EnumMember& member : table->members) names.push_back(member.name);
            Fail(node, std::string(word) + " is no " + (table ? table->name : "number of an enumeration") +
                           NearestOf(word, names));
        }
        SetEnumValue(type, to, *value);
    }

    void ReadFloats(const Node& node, const ValueType& type, float* to) {
        // The type is told by its address, so that other rows of floats don't take a # word or the
        // short forms with three numbers.
        if (&type == TypeOf<Color>() && node.kind == Kind::Word && m_document.Source(node).starts_with('#')) {
            const std::optional<Color32> color = Color32::FromHtml(m_document.Source(node));
            if (!color) Fail(node, "a colour has 3, 4, 6 or 8 digits from 0 to f behind its #");
            *reinterpret_cast<Color*>(to) = static_cast<Color>(*color);
            return;
        }
        if (node.kind != Kind::Row) FailKind(node, type);
        std::vector<float> numbers;
        for (const Node* number = m_document.First(node); number; number = m_document.Next(*number))
            numbers.push_back(Read<float>(*number));
        if (&type == TypeOf<Quaternion>() && numbers.size() == 3) {
            *reinterpret_cast<Quaternion*>(to) = Quaternion::Euler(numbers[0], numbers[1], numbers[2]);
            return;
        }
        // A colour without alpha is opaque: (1, 0.5, 0) becomes (1, 0.5, 0, 1).
        if (&type == TypeOf<Color>() && numbers.size() == 3) numbers.push_back(1.0f);
        // The type's size tells how many numbers belong here: the 12 bytes of three floats ask for
        // 3.
        const size_t count = type.size / sizeof(float);
        if (numbers.size() != count)
            Fail(node, "here stand " + std::to_string(count) + " numbers, not " + std::to_string(numbers.size()));
        std::ranges::copy(numbers, to);
    }

    Curve ReadCurve(const Node& node, const ValueType& type) {
        Curve curve;
        if (node.kind == Kind::List) {
            for (const Node* row = m_document.First(node); row; row = m_document.Next(*row)) {
                std::vector<float> numbers;
                for (const Node* number = m_document.First(*row); number; number = m_document.Next(*number))
                    numbers.push_back(Read<float>(*number));
                if (row->kind != Kind::Row || (numbers.size() != 2 && numbers.size() != 4))
                    Fail(*row, "a curve's key is (time, value) or (time, value, inTangent, outTangent)");
                // Tangents that aren't written become 0: (0.5, 1) gives the key 0.5, 1, 0, 0.
                numbers.resize(4);
                curve.AddKey({numbers[0], numbers[1], numbers[2], numbers[3]});
            }
            return curve;
        }
        if (node.kind != Kind::Block) FailKind(node, type);
        CurveEnd before = CurveEnd::Hold, after = CurveEnd::Hold;
        ForEachPair(node, [&](const Node& name, const Node& value) {
            const std::string part = m_document.TextOf(name);
            if (part == "keys") curve = ReadCurve(value, type);
            else if (part == "before") before = ReadCurveEnd(value);
            else if (part == "after") after = ReadCurveEnd(value);
            else Fail(name, "a curve has no " + part + NearestOf(part, {"keys", "before", "after"}));
        });
        // Set last, because keys replaces the whole curve and may stand behind before and after.
        curve.SetEnds(before, after);
        return curve;
    }

    CurveEnd ReadCurveEnd(const Node& node) const {
        const std::string_view word = m_document.Source(node);
        if (word != "Hold" && word != "Loop") Fail(node, "a curve's end is Hold or Loop");
        return word == "Loop" ? CurveEnd::Loop : CurveEnd::Hold;
    }

    void ReadList(const Node& node, const ValueType& type, void* to) {
        if (node.kind != Kind::List) FailKind(node, type);
        // Counted beforehand, so the list gets its length once and doesn't grow while its items
        // are filled.
        size_t count = 0;
        for (const Node* item = m_document.First(node); item; item = m_document.Next(*item)) ++count;
        type.list->resize(to, 0); // so that no item keeps what it had
        type.list->resize(to, count);
        size_t index = 0;
        for (const Node* item = m_document.First(node); item; item = m_document.Next(*item))
            ReadValue(*item, *type.element, type.list->at(to, index++));
    }

    // References

    AnyRef ReadReference(const Node& node, const ValueType& type) {
        // The way it is written decides: none is empty, a text in quotes is an asset's path, and @
        // leads to an object of this file.
        if (IsNone(node)) return {};
        const ClassTable& expected = type.table();
        if (node.kind == Kind::Text) return PromiseAsset(node, expected);
        if (node.kind != Kind::Reference) FailKind(node, type);
        return &ResolveObject(node, TakeApart(m_document.Source(node), WithMethod::No), expected);
    }

    AnyRef PromiseAsset(const Node& node, const ClassTable& assetClass) {
        std::string place;
        // The place, such as UI/OptionView.prefab:12:9, is worked out here, where the document is
        // at hand, and only if the source asks for it.
        if (m_source.reportsAbsent) place = m_source.path + ":" + m_document.PlaceOf(node.start);
        return AssetLinks::Promise({m_document.TextOf(node), &assetClass, m_source.find, std::move(place)});
    }

    // If a component is expected, "@Title" means the first one of that class on Title, and a class
    // in the reference takes the expected one's place in the search. If another class is expected,
    // such as GameObject, or Object for events, a path without a class means the game object
    // itself.
    Object& ResolveObject(const Node& node, const WrittenReference& written, const ClassTable& expected) {
        // Fields are read only after the file's objects are made, so an empty list means a data
        // asset.
        if (m_scope.roots.empty()) Fail(node, "a data asset has no objects to refer to");
        GameObject* object = FindObject(m_scope, written.path);
        if (!object) Fail(node, "there is no object " + written.path + " in this file");

        const ClassTable* componentClass = expected.Is(Component::Class()) ? &expected : nullptr;
        if (!written.className.empty()) {
            componentClass = Classes::Find(written.className);
            if (!componentClass)
                Fail(node, "there is no component " + std::string(written.className) +
                               NearestClass(written.className, Component::Class()));
        }
        Object* found = componentClass ? FindComponent(*object, *componentClass, written.componentIndex) : nullptr;
        if (!componentClass) found = object;
        if (!found) Fail(node, "\"" + object->Name() + "\" has no such " + componentClass->name);
        // Still needed after the search, as the written class needn't fit the field: @Title:Label
        // may be found, but a field for an Image can't take it.
        if (!found->GetClass().Is(expected))
            Fail(node, std::string("here stands a ") + expected.name + ", not a " + found->GetClass().name);
        return *found;
    }

    // A fixed argument is a node of its own behind its reference: [@Menu:Tabs.Select(2),
    // @/:OptionView.OnClose] is a reference, a row and a reference.
    void ReadEvent(const Node& node, const ValueType& type, AnyEvent& event) {
        if (node.kind != Kind::List) FailKind(node, type);
        std::vector<Binding> bindings;
        for (const Node* item = m_document.First(node); item;) {
            if (item->kind != Kind::Reference) Fail(*item, "a listener is @Path:Class.Method");
            const WrittenReference written = TakeApart(m_document.Source(*item), WithMethod::Yes);
            Binding binding;
            // Object as the expected class lets any target through; what counts is whether its
            // real class has the method.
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
        event.SetBindings(std::move(bindings));
    }

    /// Whatever an overload of the method takes as its only parameter.
    FixedArgument ReadArgument(const Node& node, const ClassTable& table, std::string_view method) {
        // An overload that can't take the value isn't the end yet: its fault is kept while the
        // others are tried, from the class itself up through its bases. With one Select for a
        // number and one for a text, "Home" fails at the first and is taken by the second. If none
        // fits, the last fault is reported.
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

    FixedArgument ReadArgument(const Node& node, const ValueType& type) {
        switch (type.kind) {
        case ValueKind::Bool:
            return Read<bool>(node);
        case ValueKind::Int32:
            // Read as 32 bits, so that a number too large for the parameter is a fault here, and
            // only then widened.
            return int64_t{Read<int32_t>(node)};
        case ValueKind::Int64:
            return Read<int64_t>(node);
        case ValueKind::Float:
        case ValueKind::Double:
            return Read<double>(node);
        case ValueKind::Text:
            return Read<std::string>(node);
        case ValueKind::Enumeration: {
            int64_t value = 0;
            ReadEnumeration(node, type, &value);
            // A member given by its name is kept as that name, one given by its number as a
            // number.
            if (type.enumeration && type.enumeration().Find(m_document.Source(node)))
                return std::string(m_document.Source(node));
            return value;
        }
        case ValueKind::Reference:
            // bit_cast compiles only while AnyRef and Ref<Object> have the same size and can be
            // copied bytewise. Parameters of the kind AssetReference fall to the default and fail.
            return std::bit_cast<Ref<Object>>(ReadReference(node, type));
        default:
            Fail(node, std::string("no file can give an argument of the kind \"") + type.name + "\"");
        }
    }

    // Source and document are only referred to, so both must outlive the reader.
    const AssetSource& m_source;
    const TextDocument& m_document;
    // Its roots are also what the destructor destroys; its root changes with each block that is
    // filled.
    PathScope m_scope;
    DataAsset* m_asset = nullptr;
    std::vector<Filling> m_fillings; // fields refer to other objects, so they wait until all are made
};

/// Lists the assets that a file's fields refer to, without making anything. What is wrong is left to the reader.
class ReferenceLister {
public:
    explicit ReferenceLister(const TextDocument& document) : m_document(document) {}

    std::vector<AssetPath> List() {
        Blocks(m_document.First());
        return std::move(m_paths);
    }

private:
    // Keeps the last two nodes in sight, because they tell what a block is: behind Label alone it
    // is a component's, behind object Label an object's. A class's block is read by its fields;
    // any other is searched for further blocks, so an unknown class raises no error here.
    void Blocks(const Node* node) {
        const Node* before = nullptr;
        const Node* previous = nullptr;
        for (; node; before = std::exchange(previous, node), node = m_document.Next(*node)) {
            if (node->kind == Kind::Text && previous && m_document.Source(*previous) == "copy")
                m_paths.push_back({m_document.TextOf(*node), &GameObject::Class()});
            if (node->kind != Kind::Block) continue;
            const ClassTable* table =
                previous && !IsObjectName(before, *previous) ? Classes::Find(m_document.Source(*previous)) : nullptr;
            if (table) Fields(*node, *table);
            else Blocks(m_document.First(*node));
        }
    }

    /// An object may have the name of a class.
    bool IsObjectName(const Node* before, const Node& name) const {
        if (name.kind == Kind::Text) return true;
        // A text two nodes back is taken for the path of a copy that has a name: copy "UI/Frame"
        // Frame { }.
        return before && (before->kind == Kind::Text || m_document.Source(*before) == "object" ||
                          m_document.Source(*before) == "change");
    }

    // Goes in steps of name, = and value without checking the =. A step that is cut short ends the
    // walk, and an unknown field is passed over.
    void Fields(const Node& block, const ClassTable& table) {
        for (const Node* name = m_document.First(block); name; name = m_document.Next(*name)) {
            const Node* equals = m_document.Next(*name);
            const Node* value = equals ? m_document.Next(*equals) : nullptr;
            if (!value) return;
            if (const Member* field = table.FindField(m_document.TextOf(*name))) Value(*value, *field->type);
            name = value;
        }
    }

    // Follows records and lists down to the references in them. For a reference only a text in
    // quotes is a path; @ leads to an object of the file and none to nothing, so neither is
    // listed.
    void Value(const Node& node, const ValueType& type) {
        switch (type.kind) {
        case ValueKind::Reference:
        case ValueKind::AssetReference:
            if (node.kind == Kind::Text) m_paths.push_back({m_document.TextOf(node), &type.table()});
            return;
        case ValueKind::Record:
            return Fields(node, type.table());
        case ValueKind::SharedRecord:
            return Value(node, *type.element);
        case ValueKind::List:
            for (const Node* item = m_document.First(node); item; item = m_document.Next(*item))
                Value(*item, *type.element);
            return;
        case ValueKind::Map:
            // Of name, = and value only the value can be what the element's kind asks for.
            for (const Node* item = m_document.First(node); item; item = m_document.Next(*item))
                if (item->kind != Kind::Equals && item->kind != Kind::Word) Value(*item, *type.element);
            return;
        default:
            return;
        }
    }

    const TextDocument& m_document;
    std::vector<AssetPath> m_paths;
};

/// Runs a reading to its end, or to its one log line.
template <class Read>
void ReadFile(const AssetSource& source, Read&& read) {
    // static_pointer_cast checks nothing: prepared has to come from the first function of
    // Preparation(), which makes this very type. Without it the file is parsed here.
    const auto prepared = source.prepared ? std::static_pointer_cast<const TextDocument>(source.prepared)
                                          : std::make_shared<const TextDocument>(std::string(source.bytes));
    AssetLinks::InBatch([&] {
        try {
            // A document with a fault of its own is given up before any object is made.
            if (const auto& fault = prepared->FirstFault()) throw TextFault{fault->start, fault->message};
            read(*prepared);
        } catch (const TextFault& fault) {
            // By now the reader is gone and has destroyed what it still owned.
            Log::Error(source.path + ":" + prepared->PlaceOf(fault.start) + ": " + fault.message);
        }
    });
}

} // namespace

Ref<GameObject> TextForm::ReadTemplate(const AssetSource& source) {
    Ref<GameObject> root;
    ReadFile(source, [&](const TextDocument& document) {
        const std::vector<Ref<GameObject>> roots = TextReader(source, document).ReadObjects();
        if (roots.size() == 1) {
            root = roots.front();
            // The file's name comes in only now; paths inside the file were resolved by the
            // written one.
            root->SetName(std::string(AssetNameOf(source.path)));
            return;
        }
        // The reader has given these roots away, so its destructor no longer takes care of them.
        for (const Ref<GameObject>& each : roots) DestroyNow(each);
        throw TextFault{0, "a template is one object, and here are " + std::to_string(roots.size())};
    });
    return root;
}

std::optional<std::vector<Ref<GameObject>>> TextForm::ReadScene(const AssetSource& source) {
    std::optional<std::vector<Ref<GameObject>>> roots;
    // Assigned only if the reading succeeds, so a file without objects gives an empty list and a
    // damaged one gives none.
    ReadFile(source, [&](const TextDocument& document) { roots = TextReader(source, document).ReadObjects(); });
    return roots;
}

Ref<DataAsset> TextForm::ReadDataAsset(const AssetSource& source) {
    Ref<DataAsset> asset;
    ReadFile(source, [&](const TextDocument& document) {
        asset = TextReader(source, document).ReadDataAsset();
        asset->SetName(std::string(AssetNameOf(source.path)));
    });
    return asset;
}

AssetLoaders::Preparation TextForm::Preparation() {
    // The document gets its own copy of the bytes and so can outlast them. The second function
    // gets that document back without its type and must be given no other.
    return {[](std::string_view bytes) { return std::make_shared<const TextDocument>(std::string(bytes)); },
            [](const void* prepared) { return ReferenceLister(*static_cast<const TextDocument*>(prepared)).List(); }};
}

} // namespace engine
