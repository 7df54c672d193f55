/*
 * Moves typed values between the variant that file readers produce and the raw memory of record
 * fields. A SignalField pairs a type with an address; Store checks the value against that type
 * before it writes, and Fetch reads the same memory back. Assets take their own way: by mode they
 * come from the preloaded ones, are loaded at once and kept, or are merely remembered by field
 * address. Such names can be fetched only through the instance that stored them, and only while
 * the record stays where it is.
 */
#include "battle/actions/files/SignalValues.h"

#include "battle/actions/ActionCoreMng.h"
#include "core/log/WarnOnce.h"
#include "effects/objects/EffectTable.h"
#include "engine/content/ReferenceWalk.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Mesh.h"

namespace game {

using engine::ClassTable;
using engine::Error;
using engine::TypeOf;
using TextRef = ISignalStructure::TextRef;

ENUM_TABLE(SignalValueType, MEMBER(None), MEMBER(Vector2), MEMBER(Vector3), MEMBER(Vector4), MEMBER(AnimationCurve),
           MEMBER(Color), MEMBER(Bool), MEMBER(Float), MEMBER(Int), MEMBER(String), MEMBER(Asset), MEMBER(AssetObject))

namespace {

struct AssetWord {
    std::string_view word;
    const ClassTable& (*assetClass)();
};

// Two words share the class of text assets. WordFor returns the first match, so "TextAsset" has to
// stand before "TextAssetPath" to be the word that is given back.
constexpr AssetWord AssetWords[] = {
    {"GameObject", &engine::GameObject::Class},   {"Texture", &engine::Texture::Class},
    {"AudioClip", &engine::AudioClip::Class},     {"Mesh", &engine::Mesh::Class},
    {"Material", &engine::Material::Class},       {"TextAsset", &engine::TextAsset::Class},
    {"TextAssetPath", &engine::TextAsset::Class},
};

template <class T>
SignalValue ValueAt(const SignalField& field) {
    // The copy takes as many bytes as T has, so T must match the field in size. valueType sees to
    // this by calling an enumeration Int only when it is 32 bits wide.
    T value;
    if constexpr (std::is_trivially_copyable_v<T>)
        std::memcpy(&value, field.address, sizeof(T)); // an enumeration is read as its number
    else
        value = *static_cast<const T*>(field.address);
    return value;
}

/// Such a number would spread to the places, sounds and damage that are worked out from it.
template <class T>
bool HasNotANumber(const T& value) {
    const auto isNotANumber = [](float number) { return std::isnan(number); };
    // A curve is tested key by key; a key, vector, colour or float is viewed as an array of
    // floats, so a Vector3 gives three numbers to test. Integers must stay out: the bits of -1,
    // read as a float, are not a number.
    if constexpr (std::is_same_v<T, engine::Curve>)
        return std::ranges::any_of(value.Keys(), HasNotANumber<engine::CurveKey>);
    else if constexpr (std::is_trivially_copyable_v<T> && alignof(T) == alignof(float) && !std::is_integral_v<T>)
        return std::ranges::any_of(std::bit_cast<std::array<float, sizeof(T) / sizeof(float)>>(value), isNotANumber);
    else
        return false;
}

[[noreturn]] void RaiseUnsuitable(const SignalField& field, std::string_view given) {
    throw Error(std::string(field.name) + " takes " + (field.IsList() ? "a list of " : "") +
                engine::EnumText(field.valueType()) + ", not " + std::string(given));
}

/// An effect that the player's choice of quality leaves out isn't missing.
void ReportMissingAsset(const std::string& assetPath) {
    const engine::Ref<EffectTable> effectTable = ResMng::Instance().effectTable();
    // Without an effect table nothing can be excused, and the warning goes out.
    if (effectTable && effectTable->CheckIgnoreByAssetPath(assetPath)) return;
    WarnOnce("Actions go without " + assetPath + ", which is missing");
}

} // namespace

// Fields

SignalField SignalField::Of(ISignalStructure& record, const engine::Member& member) {
    // The address points into the record, so the field must not be used after the record is gone
    // or has moved.
    return {member.name, member.type, member.In(&record)};
}

// Resizing may move the entries, so fields taken with At before it must be taken anew.
void SignalField::Resize(size_t count) const {
    if (!IsList()) RaiseUnsuitable(*this, "a list");
    type->list->resize(address, count);
}

// The index isn't checked here and must be below Count. The entry keeps the list's name, so an
// Error about it names the field in the record.
SignalField SignalField::At(size_t index) const {
    if (!IsList()) RaiseUnsuitable(*this, "a list");
    return {name, type->element, type->list->at(address, index)};
}

std::vector<SignalField> SignalField::Entries() const {
    if (!IsList()) return {*this};
    std::vector<SignalField> entries;
    for (size_t index = 0; index < Count(); ++index)
        entries.push_back(At(index));
    return entries;
}

// A list answers for its entries: a list of floats gives Float, and IsList tells the two apart.
// Enumerations and asset references are recognised by kind, as each has a type of its own; the
// rest by the address of their type description.
SignalValueType SignalField::valueType() const {
    static constexpr std::pair<const engine::ValueType*, SignalValueType> Types[] = {
        {TypeOf<float>(), SignalValueType::Float},
        {TypeOf<int32_t>(), SignalValueType::Int},
        {TypeOf<bool>(), SignalValueType::Bool},
        {TypeOf<std::string>(), SignalValueType::String},
        {TypeOf<engine::Vector2>(), SignalValueType::Vector2},
        {TypeOf<engine::Vector3>(), SignalValueType::Vector3},
        {TypeOf<engine::Vector4>(), SignalValueType::Vector4},
        {TypeOf<engine::Color>(), SignalValueType::Color},
        {TypeOf<engine::Curve>(), SignalValueType::AnimationCurve},
        {TypeOf<TextRef>(), SignalValueType::AssetObject}};
    const engine::ValueType& entry = EntryType();
    // An enumeration of another size ends as None. Treated as Int, it would be read and written
    // with four bytes, past the end of a smaller field.
    if (entry.kind == engine::ValueKind::Enumeration && entry.size == sizeof(int32_t)) return SignalValueType::Int;
    if (entry.kind == engine::ValueKind::AssetReference) return SignalValueType::Asset;
    for (const auto& [known, valueType] : Types)
        if (known == &entry) return valueType;
    return SignalValueType::None;
}

// From files into fields, and back

void SignalValues::Store(const SignalField& field, SignalValue value) {
    // The alternatives of the variant stand in the order of the enumeration, so the index is the
    // type: a float has index 7, which is Float. AssetObject has no alternative; a field can want
    // it, but no value is given as it.
    const auto given = static_cast<SignalValueType>(value.index());
    const SignalValueType wanted = field.valueType();
    // This comes before the test for a list, so that a missing value leaves even a list alone
    // instead of raising an Error.
    if (given == SignalValueType::None) return;
    if (field.IsList()) RaiseUnsuitable(field, "one value");
    if (given == SignalValueType::Asset) return StoreAsset(field, std::get<SignalAssetName>(value));

    if (given == SignalValueType::String && wanted == SignalValueType::AssetObject) {
        *static_cast<TextRef*>(field.address) = std::get<std::string>(std::move(value));
        return;
    }
    // A whole number may stand for a float: 3 is stored as 3.0f. The other way round, a float for
    // an Int field raises an Error.
    if (given == SignalValueType::Int && wanted == SignalValueType::Float)
        value = static_cast<float>(std::get<int32_t>(value));
    else if (given != wanted)
        RaiseUnsuitable(field, engine::EnumText(given));
    // From here on the held type is the field's own, so the copy has the right size. The test for
    // numbers runs before the write, so the field keeps its old value when it raises.
    std::visit(
        [&]<class T>(T& held) {
            if (HasNotANumber(held)) throw Error(std::string(field.name) + " is no number");
            if constexpr (std::is_trivially_copyable_v<T>)
                std::memcpy(field.address, &held, sizeof(T));
            else
                *static_cast<T*>(field.address) = std::move(held);
        },
        value);
}

void SignalValues::StoreAsset(const SignalField& field, const SignalAssetName& name) {
    const SignalValueType wanted = field.valueType();
    // An Asset field takes its own class and those derived from it; an AssetObject field takes
    // what the later checks let through. The outcome is only used once there is something to
    // store, so an empty path passes without an Error.
    const bool suits = wanted == SignalValueType::Asset ? name.assetClass->Is(field.type->table())
                                                        : wanted == SignalValueType::AssetObject;
    if (name.path.empty()) return;
    // The field itself isn't written. Its address is the key under which Fetch looks the path up.
    if (m_assets == Assets::NamesOnly) {
        if (!suits) RaiseUnsuitable(field, name.assetClass->name);
        m_names[field.address] = name.path;
        return;
    }

    const TextRef found = Find(name);
    // A preloaded script or XML path comes as text. Store takes it for a String or AssetObject
    // field and raises an Error for others.
    if (const auto* text = std::get_if<std::string>(&found)) return Store(field, *text);
    const auto* asset = std::get_if<engine::AssetRef<engine::Object>>(&found);
    if (!asset || !*asset) return ReportMissingAsset(AssetPathOf(name.path));
    // The loaded object is checked too, since its class may differ from the one that the name
    // claims.
    if (!suits || !(*asset)->GetClass().Is(*name.assetClass)) RaiseUnsuitable(field, (*asset)->GetClass().name);
    if (wanted == SignalValueType::AssetObject)
        *static_cast<TextRef*>(field.address) = found;
    else
        engine::SetReference(field.type->kind, *static_cast<engine::AnyRef*>(field.address), *asset);
}

TextRef SignalValues::Find(const SignalAssetName& name) {
    // Names marked as not preloaded are loaded below even in this mode.
    if (m_assets == Assets::Preloaded && name.isPreloaded) return ActionCoreMng::Instance().GetPreloadData(name.path);
    // The class is part of the key, because one path may be asked for as two classes. A load that
    // gave null stays in the map as null and isn't repeated.
    const auto [entry, isNew] = m_loaded.try_emplace({name.path, name.assetClass});
    if (isNew) entry->second = SundriesFunc::LoadObject(AssetPathOf(name.path), *name.assetClass, {});
    return entry->second;
}

// Expects a single field or one entry. For a list, valueType speaks of the entries while the
// address is that of the list, so lists have to go through Entries first.
SignalValue SignalValues::Fetch(const SignalField& field) const {
    const auto named = [&](const ClassTable& assetClass) -> SignalValue {
        // Names are there only after a Store in NamesOnly mode; otherwise an asset field gives no
        // value.
        const auto found = m_names.find(field.address);
        return found == m_names.end() ? SignalValue() : SignalAssetName{found->second, &assetClass};
    };
    switch (field.valueType()) {
    case SignalValueType::None:
        return {};
    case SignalValueType::Vector2:
        return ValueAt<engine::Vector2>(field);
    case SignalValueType::Vector3:
        return ValueAt<engine::Vector3>(field);
    case SignalValueType::Vector4:
        return ValueAt<engine::Vector4>(field);
    case SignalValueType::AnimationCurve:
        return ValueAt<engine::Curve>(field);
    case SignalValueType::Color:
        return ValueAt<engine::Color>(field);
    case SignalValueType::Bool:
        return ValueAt<bool>(field);
    case SignalValueType::Float:
        return ValueAt<float>(field);
    case SignalValueType::Int:
        return ValueAt<int32_t>(field);
    case SignalValueType::String:
        return ValueAt<std::string>(field);
    case SignalValueType::Asset:
        return named(field.type->table());
    case SignalValueType::AssetObject:
        break;
    }
    // The script's text is turned back into a path, "Arrow" into "Assets/Script/Arrow.cs", from
    // which ScriptOrTextAsset makes "Arrow" again.
    if (const auto* script = std::get_if<std::string>(static_cast<const TextRef*>(field.address)))
        return SignalAssetName{std::string(ScriptFolder) + *script + ".cs", &engine::TextAsset::Class()};
    return named(engine::TextAsset::Class());
}

// What the forms have in common

SignalValue SignalValues::ScriptOrTextAsset(std::string_view path) {
    if (path.starts_with(ScriptFolder) && path.find(".cs") != std::string_view::npos)
        return std::string(engine::AssetNameOf(path));
    // The false makes Find load the asset directly rather than ask for a preloaded one.
    return SignalAssetName{std::string(path), &engine::TextAsset::Class(), false};
}

engine::Curve SignalValues::MakeCurve(std::span<const float> numbers) {
    // Zero is a multiple of four, so an empty span needs its own test. Eight numbers make two
    // keys, each with time, value, incoming and outgoing tangent; six make the flat curve.
    if (numbers.empty() || numbers.size() % 4 != 0) return {{0.0f, 1.0f}, {1.0f, 1.0f}};
    std::vector<engine::CurveKey> keys;
    for (size_t at = 0; at < numbers.size(); at += 4)
        keys.push_back({numbers[at], numbers[at + 1], numbers[at + 2], numbers[at + 3]});
    return engine::Curve(std::move(keys));
}

// Writes the four numbers of a key in the order in which MakeCurve reads them, so a curve with two
// keys gives eight numbers.
std::vector<float> SignalValues::NumbersOf(const engine::Curve& curve) {
    std::vector<float> numbers;
    for (const engine::CurveKey& key : curve.Keys())
        numbers.insert(numbers.end(), {key.time, key.value, key.inTangent, key.outTangent});
    return numbers;
}

const ClassTable* SignalValues::AssetClassOf(std::string_view word) {
    const auto found = std::ranges::find(AssetWords, word, &AssetWord::word);
    return found == std::end(AssetWords) ? nullptr : &found->assetClass();
}

std::string_view SignalValues::WordFor(const ClassTable& assetClass) {
    // Classes are compared by the address of their table, so a derived class doesn't match its
    // base and comes out as "Object". AssetClassOf has no class for that word.
    for (const AssetWord& known : AssetWords)
        if (&known.assetClass() == &assetClass) return known.word;
    return "Object";
}

std::string SignalValues::AssetPathOf(std::string_view name) {
    // Two dots anywhere are refused, even within a name such as "a..b".
    if (name.find("..") != std::string_view::npos) throw Error('"' + std::string(name) + "\" leads out of the content");
    return SundriesFunc::GetAssetPath(name, "");
}

} // namespace game
