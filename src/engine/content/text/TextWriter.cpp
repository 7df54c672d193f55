/*
 * Writes living objects and data assets as text. ObjectText goes down the tree, BlockText writes a
 * component or an asset, and FieldTexts asks ValueText for each field and drops those that read
 * the same in a new instance. FreshInstance makes one such instance for each class and keeps it
 * until the writer is destroyed. References become paths within the file where the target hangs
 * below one of the writer's roots, and asset paths otherwise. What can't be expressed is written
 * as `none` or left out, in some cases with a warning.
 */
#include "engine/base/ExactText.h"
#include "engine/base/Log.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/EnumValue.h"
#include "engine/content/Resources.h"
#include "engine/content/text/ObjectPath.h"
#include "engine/content/text/TextDocument.h"
#include "engine/content/text/TextForm.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/Layers.h"

#include <cmath>
#include <unordered_map>

namespace engine {

namespace {

// Where Brackets begins to put each item on a line of its own.
constexpr size_t LineLength = 110;

std::string NameText(std::string_view name) {
    // An empty name needs the check of its own, since all_of is true for no letters; it is written
    // as quotes with nothing between them.
    return !name.empty() && std::ranges::all_of(name, IsWordLetter) ? std::string(name) : QuotedText(name);
}

std::string Row(std::span<const float> numbers) {
    std::string row = "(";
    for (const float number : numbers)
        row += (row.size() > 1 ? ", " : "") + ExactText(number);
    return row + ")";
}

std::string VectorText(const Vector3& vector) {
    return Row({{vector.x, vector.y, vector.z}});
}

/// In degrees if those that a person would have written give the very same rotation.
std::string RotationText(const Quaternion& rotation) {
    Vector3 degrees = rotation.EulerAngles();
    // Rounds to thousandths of a degree, so that 29.999998 becomes 30. Adding 0.0f turns a
    // negative zero into a plain one, which would otherwise show its sign in the text.
    for (float* angle : {&degrees.x, &degrees.y, &degrees.z})
        *angle = std::round(*angle * 1000.0f) / 1000.0f + 0.0f;
    if (Quaternion::Euler(degrees) == rotation) return VectorText(degrees);
    // The rounded degrees would turn the object a little differently, so the quaternion's own four
    // numbers are written.
    return Row({{rotation.x, rotation.y, rotation.z, rotation.w}});
}

std::string ColorText(const Color& color) {
    const Color32 bytes(color);
    // Digits are used only if the colour survives the way through bytes. A channel of 0.5 lies
    // between 127 / 255 and 128 / 255, so such a colour is written as a row. Full alpha is left
    // out of the digits.
    if (static_cast<Color>(bytes) != color) return Row({{color.r, color.g, color.b, color.a}});
    return "#" + (bytes.a == 255 ? bytes.ToHtmlRgb() : bytes.ToHtmlRgba());
}

/// `[a, b]` in one line, or with an item on each line.
std::string Brackets(char open, const std::vector<std::string>& items, char close, int indent) {
    if (items.empty()) return {open, close};
    // Counts the margin and each item with its separator; what the caller puts in front isn't
    // known here. At indent 2, ten items of 8 letters make 8 + 10 * 10 = 108 and stay in one line,
    // while eleven make 118 and are broken up.
    size_t length = 4 * static_cast<size_t>(indent);
    bool isLong = false;
    for (const std::string& item : items) {
        length += item.size() + 2;
        // An item that already has several lines forces the long form, however short it is.
        isLong |= item.find('\n') != std::string::npos;
    }
    std::string text(1, open);
    if (!isLong && length <= LineLength) {
        if (open == '{') text += ' ';
        for (const std::string& item : items)
            text += item + (&item == &items.back() ? "" : ", ");
        if (open == '{') text += ' ';
        return text + close;
    }
    const std::string margin(4 * static_cast<size_t>(indent), ' ');
    // Only an item's first line gets its margin here. Its further lines have theirs already, since
    // callers write nested values with an indent one deeper.
    for (const std::string& item : items)
        text += "\n" + margin + "    " + item;
    return text + "\n" + margin + close;
}

class TextWriter {
public:
    // The roots are where paths within the file may start. Without any, as for a data asset, each
    // reference has to be an asset's.
    explicit TextWriter(std::span<const Ref<GameObject>> roots = {}) {
        for (const Ref<GameObject>& root : roots)
            m_scope.roots.push_back(root.Get());
    }
    // Components go with the object that holds them, so the loop passes over them. Other objects
    // are destroyed as such, and plain records through their class table. Classes of which no
    // instance was made have a null entry.
    ~TextWriter() {
        DestroyNow(m_freshComponents);
        for (const auto& [table, instance] : m_fresh) {
            if (!instance || table->Is(Component::Class())) continue;
            if (table->Is(Object::Class()))
                DestroyNow(static_cast<Object*>(instance));
            else
                table->destroy(instance);
        }
    }

    std::string ObjectText(const GameObject& object, int indent) {
        const std::string margin(4 * static_cast<size_t>(indent), ' ');
        const std::string inside = margin + "    ";
        std::string text = margin + "object " + NameText(object.Name()) + " {\n";
        // Like the settings below, the layer is written only where it differs from what a new
        // object has. A layer without a name is written as its number.
        if (object.Layer() != 0) {
            const std::string& layer = Layers::Name(object.Layer());
            text += inside + "layer " + (layer.empty() ? std::to_string(object.Layer()) : NameText(layer)) + "\n";
        }
        if (!object.IsActiveSelf()) text += inside + "active false\n";
        if (object.HideFlags() != 0) text += inside + "hideFlags " + std::to_string(object.HideFlags()) + "\n";
        if (object.LocalPosition() != Vector3())
            text += inside + "position " + VectorText(object.LocalPosition()) + "\n";
        if (object.LocalRotation() != Quaternion())
            text += inside + "rotation " + RotationText(object.LocalRotation()) + "\n";
        if (object.LocalScale() != Vector3::One()) text += inside + "scale " + VectorText(object.LocalScale()) + "\n";
        for (Component* component : object.Components())
            text += inside + BlockText(component->GetClass(), component, indent + 1) + "\n";
        for (size_t index = 0; index < object.ChildCount(); ++index)
            text += ObjectText(*object.Child(index), indent + 1);
        // Still ending in the opening brace means that nothing was added, so the object closes in
        // the same line: `object Title {}`.
        if (text.ends_with("{\n")) return text.substr(0, text.size() - 1) + "}\n";
        return text + margin + "}\n";
    }

    /// `Class { ... }` with a line for each field that isn't as in a new instance.
    std::string BlockText(const ClassTable& table, const void* instance, int indent) {
        const std::vector<std::string> fields = FieldTexts(table, instance, FreshInstance(table), indent);
        if (fields.empty()) return std::string(table.name) + " {}";
        const std::string margin(4 * static_cast<size_t>(indent), ' ');
        std::string text = std::string(table.name) + " {\n";
        for (const std::string& field : fields)
            text += margin + "    " + field + "\n";
        return text + margin + "}";
    }

    std::string RecordText(const ClassTable& table, const void* record, const void* fresh, int indent) {
        return Brackets('{', FieldTexts(table, record, fresh, indent), '}', indent);
    }

    const void* FreshInstance(const ClassTable& table) {
        // The entry is made with null first, so a class that can't be made is remembered as well
        // and isn't tried again. Callers have to expect null.
        const auto [entry, isNew] = m_fresh.try_emplace(&table, nullptr);
        if (!isNew || !table.make) return entry->second;
        // A component can't stand alone, so all fresh ones share one hidden object, which is made
        // when the first is needed.
        if (table.Is(Component::Class())) {
            if (!m_freshComponents) m_freshComponents = new GameObject;
            // Of the other classes, only those are made that the destructor knows how to destroy.
            entry->second = m_freshComponents->AddComponent(table).Get();
        } else if (table.destroy || table.Is(Object::Class()))
            entry->second = table.make();
        return entry->second;
    }

private:
    std::vector<std::string> FieldTexts(const ClassTable& table, const void* instance, const void* fresh, int indent) {
        std::vector<std::string> texts;
        for (const Member* field : table.Fields()) {
            if (field->type->kind == ValueKind::Opaque) continue;
            const void* value = field->In(instance);
            // Without a fresh instance there is nothing to compare with, and every field is
            // written.
            const void* untouched = fresh ? field->In(fresh) : nullptr;
            // Values are compared by their text, so no type needs a comparison of its own. Both
            // texts are written with the same indent, so that their lines break alike.
            const std::string text = ValueText(*field->type, value, untouched, indent + 1);
            // A record that says only what is new compares with one that says nothing.
            const bool isUntouched =
                untouched && text == (field->type->kind == ValueKind::Record
                                          ? "{}"
                                          : ValueText(*field->type, untouched, untouched, indent + 1));
            if (!isUntouched) texts.push_back(std::string(field->name) + " = " + text);
        }
        return texts;
    }

    // `fresh` is the same value in a new instance, or null if there is none to compare with. Only
    // records make use of it, to leave out fields that are unchanged.
    std::string ValueText(const ValueType& type, const void* value, const void* fresh, int indent) {
        switch (type.kind) {
        case ValueKind::Opaque:
            return "none";
        case ValueKind::Bool:
            return *static_cast<const bool*>(value) ? "true" : "false";
        case ValueKind::Int8:
            return ExactText(*static_cast<const int8_t*>(value));
        case ValueKind::Int16:
            return ExactText(*static_cast<const int16_t*>(value));
        case ValueKind::Int32:
            return ExactText(*static_cast<const int32_t*>(value));
        case ValueKind::Int64:
            return ExactText(*static_cast<const int64_t*>(value));
        case ValueKind::UInt8:
            return ExactText(*static_cast<const uint8_t*>(value));
        case ValueKind::UInt16:
            return ExactText(*static_cast<const uint16_t*>(value));
        case ValueKind::UInt32:
            return ExactText(*static_cast<const uint32_t*>(value));
        case ValueKind::UInt64:
            return ExactText(*static_cast<const uint64_t*>(value));
        case ValueKind::Float:
            return ExactText(*static_cast<const float*>(value));
        case ValueKind::Double:
            return ExactText(*static_cast<const double*>(value));
        case ValueKind::Text:
            return QuotedText(*static_cast<const std::string*>(value));
        case ValueKind::NullableText: {
            const auto& text = *static_cast<const std::optional<std::string>*>(value);
            return text ? QuotedText(*text) : "none";
        }
        case ValueKind::Enumeration: {
            // A number that no member of the enumeration has is written as it is, so it isn't
            // lost.
            const int64_t number = GetEnumValue(type, value);
            const char* name = type.enumeration ? type.enumeration().NameOf(number) : nullptr;
            return name ? name : ExactText(number);
        }
        case ValueKind::Floats:
            // Colours and rotations are rows of floats too, but have shorter forms of their own,
            // so they are picked out by type first. The rest get as many numbers as fit their
            // size: three for a type of 12 bytes.
            if (&type == TypeOf<Color>()) return ColorText(*static_cast<const Color*>(value));
            if (&type == TypeOf<Quaternion>()) return RotationText(*static_cast<const Quaternion*>(value));
            return Row({static_cast<const float*>(value), type.size / sizeof(float)});
        case ValueKind::Curve:
            return CurveText(*static_cast<const Curve*>(value), indent);
        case ValueKind::Record:
            // A record in a list or map has no counterpart in a new instance, so it is compared
            // with a fresh one of its own class.
            return RecordText(type.table(), value, fresh ? fresh : FreshInstance(type.table()), indent);
        case ValueKind::SharedRecord:
            return SharedText(type, value, fresh, indent);
        // A list that is written replaces the old one when read, so it is written whole, and its
        // items get no `fresh` value. The same goes for maps.
        case ValueKind::List: {
            std::vector<std::string> items;
            for (size_t index = 0, size = type.list->size(value); index < size; ++index)
                items.push_back(
                    ValueText(*type.element, type.list->at(const_cast<void*>(value), index), nullptr, indent + 1));
            return Brackets('[', items, ']', indent);
        }
        case ValueKind::Map: {
            std::vector<std::string> items;
            for (size_t index = 0, size = type.map->size(value); index < size; ++index)
                items.push_back(
                    NameText(type.map->keyAt(value, index)) + " = " +
                    ValueText(*type.element, type.map->at(const_cast<void*>(value), index), nullptr, indent + 1));
            return Brackets('{', items, '}', indent);
        }
        case ValueKind::Reference:
        case ValueKind::AssetReference:
            return ReferenceText(*static_cast<const AnyRef*>(value));
        case ValueKind::Event:
            return EventText(*static_cast<const AnyEvent*>(value), indent);
        }
        return "none";
    }

    static std::string CurveText(const Curve& curve, int indent) {
        std::vector<std::string> keys;
        for (const CurveKey& key : curve.Keys()) {
            // Flat tangents needn't be written: time and value are enough for such a key.
            if (key.inTangent == 0.0f && key.outTangent == 0.0f)
                keys.push_back(Row({{key.time, key.value}}));
            else
                keys.push_back(Row({{key.time, key.value, key.inTangent, key.outTangent}}));
        }
        const std::string list = Brackets('[', keys, ']', indent);
        // Hold at both ends is what a bare list of keys means. Any other end needs the longer
        // form, which names both.
        if (curve.Before() == CurveEnd::Hold && curve.After() == CurveEnd::Hold) return list;
        const auto endText = [](CurveEnd end) { return std::string(end == CurveEnd::Loop ? "Loop" : "Hold"); };
        return Brackets('{',
                        {"keys = " + list, "before = " + endText(curve.Before()), "after = " + endText(curve.After())},
                        '}', indent);
    }

    std::string SharedText(const ValueType& type, const void* value, const void* fresh, int indent) {
        const void* record = type.shared->get(value);
        if (!record) return "none";
        // Looks only at the records that are being written around this one. A record that two
        // fields share is simply written twice; one that contains itself would never come to an
        // end.
        if (std::ranges::find(m_around, record) != m_around.end()) {
            Log::Warning("A record that is a part of itself can't be written");
            return "none";
        }
        m_around.push_back(record);
        // If a new instance has no record here, the fresh value is null, and ValueText compares
        // with a new record instead. An unchanged record then gives "{}", which differs from the
        // "none" of the new instance, so the field is still written.
        const std::string text = ValueText(*type.element, record, fresh ? type.shared->get(fresh) : nullptr, indent);
        m_around.pop_back();
        return text;
    }

    // References

    std::string ReferenceText(const AnyRef& reference) {
        Object* target = reference.GetObject();
        if (!target) return "none";
        auto* component = target->As<Component>();
        GameObject* object = component ? &component->Owner() : target->As<GameObject>();
        // A component is named through its owner: `@Title:Label[1]`. An empty path means that the
        // object isn't below this file's roots, so it is written as an asset.
        if (const std::string path = object ? PathWithin(*object) : ""; !path.empty())
            return "@" + path + (component ? ":" + ClassWithIndex(*component) : "");
        return AssetText(*target, object);
    }

    /// The shortest path that leads to an object of this file; empty for one of another.
    std::string PathWithin(GameObject& object) const {
        const GameObject* root = &object;
        auto place = std::ranges::find(m_scope.roots, root);
        // Climbs until it meets one of the roots; running out of parents means that the object
        // belongs elsewhere.
        while (place == m_scope.roots.end()) {
            root = root->Parent().Get();
            if (!root) return "";
            place = std::ranges::find(m_scope.roots, root);
        }
        // The bare name is tried first and holds only if looking it up leads back to this very
        // object. If another of that name is found earlier, the full path from the root is taken.
        std::string path = object.Name();
        if (&object == root && m_scope.roots.size() == 1)
            path = "/";
        else if (!CanBeStep(path) || FindObject(m_scope, path) != &object) {
            path = PathFromRoot(*root, object);
            // With several roots the path begins with the root's index: "[2]" for the third root
            // itself, "[2]/Body" for its child.
            if (m_scope.roots.size() > 1)
                path = "[" + std::to_string(place - m_scope.roots.begin()) + "]" + (path == "/" ? "" : path);
        }
        // Brackets, blanks and the like would end a bare path, so a path with any of them goes in
        // quotes.
        const bool isPlain =
            std::ranges::all_of(path, [](char letter) { return IsWordLetter(letter) || letter == '/'; });
        return isPlain ? path : QuotedText(path);
    }

    static std::string ClassWithIndex(const Component& component) {
        size_t before = 0;
        for (const Component* other : component.Owner().Components()) {
            if (other == &component) break;
            // Components of derived classes count too. The first that fits needs no index, the
            // second gets [1].
            before += other->GetClass().Is(component.GetClass());
        }
        return component.GetClass().name + (before ? "[" + std::to_string(before) + "]" : "");
    }

    static std::string AssetText(const Object& target, const GameObject* object) {
        // For a component or game object the path is that of the object, for anything else its
        // own.
        std::string path = Resources::PathOf(object ? *object : target);
        if (path.empty()) {
            Log::Warning("A reference to \"" + target.Name() + "\" (" + target.GetClass().name +
                         ") can't be written: it has no path");
            return "none";
        }
        // True if no loader for this extension makes the target's class, so the target is a part
        // of the file and its name goes behind the path. This has to be settled while the path
        // still has its extension.
        const bool isPart = !object && !AssetLoaders::LoaderClassFor(ExtensionOf(path), target.GetClass());
        path.resize(path.size() - ExtensionOf(path).size());
        if (isPart) path += "/" + target.Name();
        return QuotedText(WithoutAssetRoot(path));
    }

    std::string EventText(const AnyEvent& event, int indent) {
        std::vector<std::string> items;
        for (const Binding& binding : event.Bindings()) {
            const std::string target = ReferenceText(binding.target);
            // A listener is written as a reference with @, which only objects of this file have.
            // Those with other targets, or with none, are left out.
            if (!target.starts_with('@')) continue;
            items.push_back(target + "." + binding.method + ArgumentText(binding));
        }
        return Brackets('[', items, ']', indent);
    }

    std::string ArgumentText(const Binding& binding) {
        if (const auto* flag = std::get_if<bool>(&binding.argument)) return *flag ? "(true)" : "(false)";
        if (const auto* number = std::get_if<int64_t>(&binding.argument)) return "(" + ExactText(*number) + ")";
        if (const auto* number = std::get_if<double>(&binding.argument)) return "(" + ExactText(*number) + ")";
        // An object goes the same way as a field's reference, so it may become a path in the file,
        // an asset or `none`.
        if (const auto* object = std::get_if<Ref<Object>>(&binding.argument)) return "(" + ReferenceText(*object) + ")";
        // Members of enumerations are kept as text in the binding. They are written bare, while a
        // real text gets quotes, so `(Large)` and `("Large")` stay apart.
        if (const auto* text = std::get_if<std::string>(&binding.argument))
            return "(" + (IsMember(binding, *text) ? *text : QuotedText(*text)) + ")";
        // Without a fixed argument there are no parentheses, and the method takes the event's own.
        return "";
    }

    /// Whether the method takes an enumeration that has such a member.
    static bool IsMember(const Binding& binding, std::string_view text) {
        // The target must not be null here. EventText sees to that, as it passes over bindings
        // whose target gives no path with @.
        for (const ClassTable* table = &binding.target->GetClass(); table; table = table->Base())
            for (const Member& member : table->members) {
                // The search goes on behind a method that doesn't fit, since another of the same
                // name may take the enumeration.
                if (member.kind != Member::Kind::Method || binding.method != member.name || member.parameterCount != 1)
                    continue;
                const ValueType& type = *member.parameters[0];
                if (type.kind == ValueKind::Enumeration && type.enumeration && type.enumeration().Find(text))
                    return true;
            }
        return false;
    }

    PathScope m_scope;
    std::unordered_map<const ClassTable*, void*> m_fresh; // an instance of each class as its constructor leaves it
    Ref<GameObject> m_freshComponents;                    // holds those that are components
    std::vector<const void*> m_around;                    // the shared records that are being written
};

} // namespace

std::string TextForm::Write(const GameObject& root) {
    // The scope holds references to objects that aren't const, hence the cast; writing only reads
    // from them.
    const Ref<GameObject> roots[] = {const_cast<GameObject*>(&root)};
    return TextWriter(roots).ObjectText(root, 0);
}

std::string TextForm::Write(const DataAsset& asset) {
    // BlockText ends with the closing brace, so the file's last line end is added here.
    return TextWriter().BlockText(asset.GetClass(), &asset, 0) + "\n";
}

} // namespace engine
