/*
 * Reads the XML form of actions. Open parses the whole text and accepts it by its root element;
 * preload entries and actions are then gathered from the parsed tree. Each value element becomes
 * an XmlValue, which is parsed by its type word and handed to SignalValues for the record's field
 * of the same name. Names and texts are views into the parsed document, so they must not be kept
 * beyond the reader. The order of the values matters: the one that counts a list has to stand
 * before the list.
 */
#include "battle/actions/files/XmlActions.h"

#include "battle/actions/signals/SignalEnums.h"
#include "core/text/StringExtension.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/content/text/TextFault.h"

#include <pugixml.hpp>

namespace game {

using engine::Error;
using pugi::xml_node;
using StringExtension::Split;

namespace {

/// At any depth, in the order of the text.
std::vector<xml_node> Descendants(xml_node node, std::string_view name) {
    std::vector<xml_node> found;
    // The search would stop at the first node for which the test gives true. The constant false
    // makes it visit the whole tree below the node, while the matches are gathered on the side.
    node.find_node([&](xml_node descendant) {
        if (descendant.type() == pugi::node_element && descendant.name() == name) found.push_back(descendant);
        return false;
    });
    return found;
}

// Only a missing attribute raises an Error; one that is there but empty gives an empty text.
std::string_view Required(xml_node node, const char* attribute) {
    if (!node.attribute(attribute)) throw Error(std::string(node.name()) + " lacks its " + attribute);
    return node.attribute(attribute).value();
}

ActionNames NamesIn(pugi::xml_attribute attribute) {
    const std::vector<std::string_view> names = Split(attribute.value(), ',');
    return {names.begin(), names.end()};
}

// Single values

template <class T>
T Parsed(const std::optional<T>& value, std::string_view text, std::string_view expected) {
    // The parsers report failure as an empty optional; here it becomes an Error that quotes the
    // text, such as "abc" is no number.
    if (!value) throw Error('"' + std::string(text) + "\" is no " + std::string(expected));
    return *value;
}

template <class Integer = int32_t>
Integer IntegerIn(std::string_view text) {
    // The text is read as 32 bits and then tested against the narrower type: "300" is a valid
    // int32_t but doesn't fit uint8_t, so it raises an Error instead of being cut to 44.
    const std::optional<int32_t> value = engine::ParseInt32(text);
    const bool fits = value && std::in_range<Integer>(*value);
    return static_cast<Integer>(Parsed(fits ? value : std::nullopt, text, "whole number within its range"));
}

bool FlagIn(std::string_view text) {
    return Parsed(engine::ParseBool(text), text, "flag");
}

/// Empty unless their number passes the test.
template <class CountTest>
std::vector<float> NumbersIn(std::string_view text, CountTest isRightCount) {
    const std::vector<std::string_view> parts = Split(text, ',');
    std::vector<float> numbers;
    // The count is tested before anything is parsed. A wrong count therefore gives an empty list
    // without an Error, while a right count with an unreadable part raises one.
    if (!isRightCount(parts.size())) return numbers;
    for (const std::string_view part : parts)
        numbers.push_back(static_cast<float>(Parsed(engine::ParseDouble(part), part, "number")));
    return numbers;
}

template <class Floats>
Floats FloatsIn(std::string_view text, Floats floats = {}) {
    // Floats must consist of nothing but floats. For a Vector3 of 12 bytes, "1,2,3" fits with 3 *
    // 4 bytes, whereas "1,2" has 8 and leaves the given default.
    const std::vector<float> numbers =
        NumbersIn(text, [](size_t count) { return count * sizeof(float) == sizeof(Floats); });
    if (!numbers.empty()) std::memcpy(&floats, numbers.data(), sizeof(Floats));
    return floats;
}

int32_t NumberInPairs(std::string_view name, std::string_view pairs) {
    std::map<std::string_view, int32_t> numbers;
    // With the pairs "Left=0;Right=1" the name "Right" gives 1. A part without "=" is passed over.
    // All pairs are read before the lookup, so a name that stands twice raises an Error even if
    // another one is asked for.
    for (const std::string_view pair : Split(pairs, ';'))
        if (const std::vector<std::string_view> parts = Split(pair, '=');
            parts.size() >= 2 && !numbers.emplace(parts[0], IntegerIn(parts[1])).second)
            throw Error(std::string(parts[0]) + " stands twice in " + std::string(pairs));
    if (!numbers.contains(name)) throw Error(std::string(name) + " is none of " + std::string(pairs));
    return numbers[name];
}

SignalValue NumberOfName(std::string_view name, std::string_view custom) {
    // A dot without a semicolon marks the name of an enumeration; any other text is taken as pairs
    // of name and number.
    if (custom.find('.') == custom.npos || custom.find(';') != custom.npos) return NumberInPairs(name, custom);
    const engine::EnumTable* enumeration = FindSignalEnum(custom);
    if (!enumeration) return {};
    // The fallback is the member with the lowest value, wherever it stands: values 2, 0, 1 give 0.
    // An unknown enumeration gives no value instead, and the field stays as it is.
    const int64_t first = std::ranges::min(enumeration->members, {}, &engine::EnumMember::value).value;
    return static_cast<int32_t>(enumeration->Find(name).value_or(first));
}

SignalValue AssetIn(std::string_view path, std::string_view custom, SignalValues::Assets assets) {
    const engine::ClassTable* assetClass = SignalValues::AssetClassOf(custom);
    if (!assetClass) return {};
    // In preload mode the path is kept as written, because PreloadData::Load makes the text for
    // scripts and XML paths and Find asks for it by that path.
    if (assets != SignalValues::Assets::Preloaded) {
        if (custom == "TextAsset") return SignalValues::ScriptOrTextAsset(path);
        if (custom == "TextAssetPath" && path.find(".xml") != path.npos) return std::string(engine::AssetNameOf(path));
    }
    return SignalAssetName{std::string(path), assetClass};
}

/// One Value, SharedValue or SharedExValue.
struct XmlValue {
    // The first attribute is the field's name and its text, so it has to stand before the others:
    // speed="3" followed by Type="Int" gives the name "speed" and the text "3".
    explicit XmlValue(xml_node node)
        : name(node.first_attribute().name()),
          text(node.first_attribute().value()),
          typeWord(node.attribute("Type").value()),
          custom(node.attribute("Custom").value()),
          arrayName(node.attribute("Array").value()) {}

    SignalValueType GetTypeFromString() const {
        using enum SignalValueType;
        static constexpr std::pair<std::string_view, SignalValueType> Words[] = {
            {"Int", Int},         {"IntMinMax", Int},     {"StringToInt", Int},
            {"Float", Float},     {"FloatMinMax", Float}, {"FloatMinMaxRange", Float},
            {"Bool", Bool},       {"Boolean", Bool},      {"String", String},
            {"Vector2", Vector2}, {"Vector3", Vector3},   {"Vector4", Vector4},
            {"Color", Color},     {"HdrColor", Color},    {"AnimationCurve", AnimationCurve}};
        // For "Object" the custom word decides. The custom word "Object" counts as an asset too,
        // though AssetIn finds no class for it and gives no value. Other unknown words lead to
        // None.
        if (typeWord == "Object") return SignalValues::AssetClassOf(custom) || custom == "Object" ? Asset : None;
        for (const auto& [word, valueType] : Words)
            if (word == typeWord) return valueType;
        return None;
    }

    /// The whole text, or one entry of a list.
    SignalValue Parse(std::string_view part, SignalValues::Assets assets) const {
        switch (GetTypeFromString()) {
        case SignalValueType::Int:
            return typeWord == "StringToInt" ? NumberOfName(part, custom) : IntegerIn(part);
        case SignalValueType::Float:
            return Parsed(engine::ParseFloat(part), part, "number");
        case SignalValueType::Bool:
            return FlagIn(part);
        case SignalValueType::String:
            // For the names of actions and bones "None" means no name and becomes empty; in any
            // other string it is ordinary text.
            return std::string(part == "None" && (custom == "ActionName" || custom == "BoneName") ? "" : part);
        case SignalValueType::Vector2:
            return FloatsIn<engine::Vector2>(part);
        case SignalValueType::Vector3:
            return FloatsIn<engine::Vector3>(part);
        case SignalValueType::Vector4:
            return FloatsIn<engine::Vector4>(part);
        case SignalValueType::Color:
            // Without exactly as many numbers as a colour has, the colour is white.
            return FloatsIn(part, engine::Color::White());
        case SignalValueType::AnimationCurve:
            // A count that isn't a multiple of four gives no numbers, from which MakeCurve makes
            // the curve that stays at 1.
            return SignalValues::MakeCurve(NumbersIn(part, [](size_t count) { return count % 4 == 0; }));
        case SignalValueType::Asset:
            return AssetIn(part, custom, assets);
        default:
            return {};
        }
    }

    std::vector<SignalValue> ParseList(const SignalValue& length, SignalValues::Assets assets) const {
        const std::vector<std::string_view> parts = Split(text, '|');
        const int32_t* count = std::get_if<int32_t>(&length);
        // The count may be lower than the number of parts but not higher: 2 with "5|7|9" takes 5
        // and 7, while 4 raises an Error. So does a length that was not parsed as a whole number.
        if (!count || *count < 0 || std::cmp_greater(*count, parts.size()))
            throw Error(std::string(name) + " hasn't the entries that " + std::string(arrayName) + " counts");
        // A single value of unknown type is passed over, but a list would be resized and then keep
        // entries without values, so it raises an Error.
        if (GetTypeFromString() == SignalValueType::None) throw Error(std::string(name) + " is a list without a type");
        std::vector<SignalValue> entries;
        for (const std::string_view part : std::span(parts).first(*count))
            entries.push_back(Parse(part, assets));
        return entries;
    }

    std::string_view name, text, typeWord, custom, arrayName;
};

// Records, signals and actions

class XmlActionReader : public ActionReader {
public:
    explicit XmlActionReader(const engine::TextAsset& asset) : ActionReader(asset.Name()) {
        const std::string& text = asset.Bytes();
        // The parser works on its own copy of the buffer, so the asset's bytes aren't needed
        // afterwards.
        const pugi::xml_parse_result result = m_document.load_buffer(text.data(), text.size());
        if (result) return;
        const auto line = 1 + std::ranges::count(std::string_view(text).substr(0, result.offset), '\n');
        RaiseDamaged(result.description() + (" in line " + std::to_string(line)));
    }

    std::string_view RootName() const { return m_document.document_element().name(); }

private:
    using ValuesSoFar = std::map<std::string_view, SignalValue>;

    std::vector<PreloadData> LoadPreloadData() override {
        std::vector<PreloadData> entries;
        // The values follow the order of the members in PreloadData, with Name as the key. The two
        // lists of users may be missing, the first three attributes may not.
        for (const xml_node node : Descendants(m_document, "PreloadData"))
            entries.push_back({std::string(Required(node, "Type")), std::string(Required(node, "Custom")),
                               std::string(Required(node, "Name")), NamesIn(node.attribute("UsingGroup")),
                               NamesIn(node.attribute("UsingElement"))});
        return entries;
    }

    void LoadElements(SignalValues& values, const ActionFilter& filter) override {
        for (const xml_node node : Descendants(m_document, "Action")) {
            const std::string_view group = Required(node, "UsingGroup");
            const std::string_view name = Required(node, "Name");
            // Group and name are needed for the filter, so they are required of every action. The
            // remaining attributes are read only for actions that are wanted, and a fault in a
            // skipped one goes unnoticed.
            if (!filter.wantsElement(group, name)) continue;

            ActionElement& element = AddElement(group, name);
            element.linkAniName = NameOrNone(Required(node, "LinkAni"));
            element.nextActionName = NameOrNone(Required(node, "NextAction"));
            element.length = IntegerIn(Required(node, "Length"));
            element.blendFrame = IntegerIn(Required(node, "BlendFrame"));
            element.nextActionFrame = IntegerIn(Required(node, "NextActionFrame"));
            const std::vector<xml_node> signals = Descendants(node, "Signal");
            // The place counts the skipped signals as well: if the second of three isn't wanted,
            // the others get the places 0 and 2.
            for (size_t place = 0; place < signals.size(); ++place)
                if (filter.wantsSignal(Required(signals[place], "Name")))
                    LoadSignal(signals[place], AddSignal(element, place), values);
        }
    }

    void LoadSignal(xml_node node, ActionSignal& signal, SignalValues& values) const {
        signal.signalName = Required(node, "Name");
        // Frames and the group have 16 bits and the order has 8, so a start frame of 40000 raises
        // an Error instead of wrapping round.
        signal.startFrame = IntegerIn<int16_t>(Required(node, "StartFrame"));
        signal.endFrame = IntegerIn<int16_t>(Required(node, "EndFrame"));
        signal.order = IntegerIn<uint8_t>(Required(node, "Order"));
        signal.fixedFrameCheck = FlagIn(Required(node, "FixedFrameCheck"));
        // The attributes from here on may be missing, and their defaults stand for no shared
        // signal, no range check and group 0.
        signal.sharedSignalName = node.attribute("SharedSignal").as_string(NoneWord);
        signal.sharedExSignalName = node.attribute("SharedExSignal").as_string(NoneWord);
        signal.checkOutRange = FlagIn(node.attribute("CheckOutRange").as_string("False"));
        signal.groupID = IntegerIn<int16_t>(node.attribute("GroupID").as_string("0"));
        signal.nickName = node.attribute("Nick").value();

        // A kind that this client doesn't know does no harm while it has no values.
        const std::vector<XmlValue> own = ValuesOf(node, "Value");
        signal.signalStructure =
            own.empty() ? ISignalStructure::CreateSignalStructure(signal.signalName) : MakeRecord(signal.signalName);
        if (signal.signalStructure) Fill(*signal.signalStructure, own, values);

        // Gives true when no shared kind is named or its record was made, and false when the kind
        // is unknown.
        const auto loadShared = [&](const std::string& kind, const char* valueName, auto& record) {
            if (kind.empty() || kind == NoneWord) return true;
            record = ISignalStructure::CreateSignalStructure(kind);
            if (record) Fill(*record, ValuesOf(node, valueName), values);
            return record != nullptr;
        };
        // An unknown shared kind also keeps the second one from being loaded, but a first one of
        // "None" doesn't.
        if (loadShared(signal.sharedSignalName, "SharedValue", signal.sharedSignalStructure))
            loadShared(signal.sharedExSignalName, "SharedExValue", signal.sharedExSignalStructure);
    }

    static std::vector<XmlValue> ValuesOf(xml_node signal, std::string_view valueName) {
        std::vector<XmlValue> found;
        // An element needs Type and at least one more attribute. With Type alone, the type would
        // be taken for the field's name.
        for (const xml_node node : Descendants(signal, valueName))
            if (node.attribute("Type") && node.first_attribute().next_attribute()) found.emplace_back(node);
        return found;
    }

    void Fill(ISignalStructure& record, const std::vector<XmlValue>& written, SignalValues& values) const {
        // Each record starts with an empty map, so the same name may occur in the signal's own
        // values and in the shared ones, and a list can't be counted by a value of another record.
        ValuesSoFar dicValue;
        for (const XmlValue& value : written)
            InsertValue(record, value, dicValue, values);
        if (values.assets() == SignalValues::Assets::NamesOnly) WarnOfUnknownNames(record.Kind(), written);
    }

    /// Only tools tell of a name that is neither a field nor counts a list.
    void WarnOfUnknownNames(const engine::ClassTable& kind, const std::vector<XmlValue>& written) const {
        for (const XmlValue& value : written) {
            WarnOfUnknownMembers(value);
            // A name that another value gives as its Array is there to count that list, so it
            // needs no field.
            if (!kind.FindField(value.name) &&
                std::ranges::find(written, value.name, &XmlValue::arrayName) == written.end())
                engine::Log::Warning(
                    engine::Format("{0}: {1} has no {2}{3}", fileName(), kind.name, value.name,
                                   engine::NearestMember(value.name, kind, engine::Member::Kind::Field)));
        }
    }

    /// The client takes the first member for one that the enumeration lacks.
    void WarnOfUnknownMembers(const XmlValue& value) const {
        const engine::EnumTable* const enumeration = FindSignalEnum(value.custom);
        if (!enumeration || value.typeWord != "StringToInt") return;
        std::vector<std::string_view> members;
        for (const engine::EnumMember& member : enumeration->members)
            members.push_back(member.name);
        // A single value has no "|" and is checked as a list of one.
        for (const std::string_view name : Split(value.text, '|'))
            if (!enumeration->Find(name))
                engine::Log::Warning(engine::Format("{0}: {1} can't be {2}{3}", fileName(), value.name, name,
                                                    engine::NearestOf(name, members)));
    }

    /// A name that the record lacks is passed over, but can still count a list.
    static void InsertValue(ISignalStructure& record, const XmlValue& value, ValuesSoFar& dicValue,
                            SignalValues& values) {
        // The length is looked up before the value's own name is entered, so a value can't count
        // itself. If nothing before it has the name in Array, the text is parsed as one value,
        // which Store refuses for a list field.
        const auto length = dicValue.find(value.arrayName);
        const bool isList = length != dicValue.end();
        // The entry is made empty and filled only for single values. A list leaves it empty, so it
        // can't serve as the length of another list.
        const auto [entry, isNew] = dicValue.try_emplace(value.name);
        if (!isNew) throw Error(std::string(value.name) + " is given twice");
        const engine::Member* member = record.Kind().FindField(value.name);

        if (!isList) {
            // Parsed even when the record has no such field, as the value may be the length of a
            // later list; unreadable text therefore raises an Error here too.
            entry->second = value.Parse(value.text, values.assets());
            if (member) values.Store(SignalField::Of(record, *member), entry->second);
            return;
        }
        const std::vector<SignalValue> entries = value.ParseList(length->second, values.assets());
        if (!member) return;
        const SignalField field = SignalField::Of(record, *member);
        // The list gets its final size before At hands out addresses. An entry without a value,
        // such as an asset that is missing, keeps its place with what the resizing put there, so
        // the later entries don't shift.
        field.Resize(entries.size());
        for (size_t index = 0; index < entries.size(); ++index)
            values.Store(field.At(index), entries[index]);
    }

    pugi::xml_document m_document;
};

} // namespace

std::unique_ptr<ActionReader> XmlActions::Open(const engine::TextAsset& textAsset) {
    auto reader = std::make_unique<XmlActionReader>(textAsset);
    // A readable document with another root gives null, whereas damaged text is already reported
    // by the reader's constructor.
    if (reader->RootName() != "Actions" && reader->RootName() != "ActionList") return nullptr;
    return reader;
}

} // namespace game
