/*
 * Converts trigger files between XML and the pooled asset. Towards the asset, one writer walks the
 * parsed elements, puts each value into the pool of its type and keeps only the index. Custom
 * values and event areas go in before the triggers, because parameters refer to them by place.
 * Towards XML, the other writer follows the indexes back to texts and builds a document from them.
 * Errors aren't caught here, so a conversion ends with either a whole result or an exception.
 */
#include "triggers/engine/files/TriggerFileConverter.h"

#include "engine/base/ExactText.h"
#include "triggers/engine/core/TriggerSystem.h"
#include "triggers/engine/core/TriggerTexts.h"
#include "triggers/engine/files/TriggerXml.h"

#include <sstream>

#include <pugixml.hpp>

namespace game {

namespace {

// Fills the asset it refers to, which must outlive it. Indexes already handed out are positions,
// so pools may only grow at the end; sorting or erasing entries would make earlier references
// point at other values.
class TriggerAssetWriter {
public:
    using Asset = TriggerDataAsset;
    using Index = Asset::Index;
    using Element = TriggerXml::Element;
    using SystemType = TriggerSystemVariable::SystemType;
    using UserType = TriggerUserVariable::UserType;

    explicit TriggerAssetWriter(Asset& asset) : m_asset(asset) {}

    void Write(const Element& root) {
        m_asset.groupName = root.Required("Group");
        // Reserved variables come first because AddCustomValue keeps the first value of a key: a
        // file that declares one of these names again doesn't replace it.
        for (const TriggerSystemReserveVariable::Entry& reserved : TriggerSystemReserveVariable::listReserveVariable())
            if (reserved.IsFor(m_asset.groupName)) AddCustomValue(*reserved.variable, "");
        for (const Element& element : root.Descendants("CustomValue"))
            AddCustomValue(element.AsCustomValue(), element.SharingKey());
        for (const Element& element : root.Descendants("EventArea"))
            AddArea(element.AsEventArea());
        for (const Element& element : root.Descendants("PreloadData"))
            AddPreload(element.Required("Type"), element.Required("Name"));
        // Repeat has to be given, while a trigger without Enable is read as "True". By now the
        // custom values and areas are complete, which the name lookups for its parameters depend
        // on.
        for (const Element& element : root.Descendants("Trigger"))
            m_asset.triggers.push_back({.key = std::string(element.Optional("Name", "Unknown")),
                                        .repeat = TriggerTexts::ToBool(element.Required("Repeat")),
                                        .enable = TriggerTexts::ToBool(element.Optional("Enable", "True")),
                                        .events = Components(element, "Event"),
                                        .conditions = Components(element, "Condition"),
                                        .actions = Components(element, "Action")});
    }

private:
    /// The place of an equal value, which is added when there is none.
    template <class T>
    static Index Pooled(std::vector<T>& pool, std::type_identity_t<T> value) {
        // T is deduced from the pool alone, which lets callers pass a braced list as the value.
        // When nothing is found the distance equals the size, and that is the place push_back then
        // fills: in a pool of 4 and 7, the value 7 gives 1, while 9 gives 2 and is added. Records
        // with a near-equality take the place of the first near entry.
        const auto index = static_cast<Index>(std::ranges::find(pool, value) - pool.begin());
        if (index == std::ssize(pool)) pool.push_back(std::move(value));
        return index;
    }

    // Gives the first record with that key, or None when no record has it.
    template <class T>
    static Index IndexOfKey(const std::vector<T>& records, std::string_view key) {
        const auto found = std::ranges::find(records, key, &T::key);
        return found == records.end() ? Asset::None : static_cast<Index>(found - records.begin());
    }

    Index Text(std::string_view text) { return Pooled(m_asset.strings, std::string(text)); }

    void AddCustomValue(const TriggerCustomVariable& variable, const std::string& sharingKey) {
        if (IndexOfKey(m_asset.customValues, variable.keyName) != Asset::None) return;
        // The value is pooled first and the record keeps its type and place. Values with the same
        // sharing key get the same indexOfCV2V, which is how the reader knows them for one
        // variable; an empty key gives None.
        m_asset.customValues.push_back({variable.keyName,
                                        {variable.userType, UserIndex(variable.userType, variable.userValue)},
                                        sharingKey.empty() ? Asset::None : Pooled(m_asset.keysOfCV2V, sharingKey)});
    }

    void AddArea(const TriggerEventArea& area) {
        std::vector<engine::Vector3>& vectors = m_asset.vector3s;
        // Equal vectors share an entry, also within one area: if direction and rotation are the
        // same, both indexes are the same.
        m_asset.eventAreas.push_back({area.keyName, area.areaType, Pooled(vectors, area.position),
                                      Pooled(vectors, area.direction), Pooled(vectors, area.rotation),
                                      Pooled(vectors, area.size)});
    }

    void AddPreload(std::string_view type, std::string_view path) {
        // The one type text is read twice, for the kind of variable and for the kind of asset. If
        // the system value can't be placed its index is None, and such an entry is passed over
        // when preloads are read or written.
        m_asset.preloadData.push_back({Text(path), TriggerVariable::GetVariableType(type),
                                       SystemValue(TriggerSystemVariable::GetSystemType(type), path)});
    }

    std::vector<Asset::TriggerSub> Components(const Element& trigger, std::string_view tag) {
        std::vector<Asset::TriggerSub> components;
        TriggerParameters parameters;
        for (const Element& element : trigger.Descendants(tag)) {
            Asset::TriggerSub& component = components.emplace_back();
            component.type = element.Required("Type");
            element.GetParameters(parameters);
            for (const auto& [name, text] : parameters.entries) {
                // Every parameter goes in here as plain text, and one with a colon goes into the
                // bound list too. So "a:b" stands in both lists and "ab" only in this one. The
                // pools take copies, as they outlive the parsed document.
                component.indexesOfExtraKeyValuePair.push_back(
                    Pooled(m_asset.extraKeyValuePairs, {std::string(name), std::string(text)}));
                if (text.find(':') != std::string_view::npos)
                    component.indexesOfKeyValuePair.push_back(Pooled(m_asset.keyValuePairs, Bound(name, text)));
            }
        }
        return components;
    }

    // Pairs are compared by key and text only, not by type and index. That works because the
    // custom values and areas are fixed before the first trigger, so the same text is bound to the
    // same place each time.
    Asset::KeyValuePairWithVariable Bound(std::string_view name, std::string_view text) {
        const std::optional<TriggerValueText> parts = TriggerValueText::Parse(text);
        // A text may have a colon and still be no variable; it keeps its text, with the default
        // type and the index None.
        if (!parts) return {std::string(name), std::string(text)};
        return {std::string(name), std::string(text), parts->kind, ValueIndex(*parts)};
    }

    Index ValueIndex(const TriggerValueText& text) {
        // A custom value is only referred to, never created here, so a name that wasn't declared
        // gives None.
        if (text.kind == TriggerVariable::VariableType::CustomValue)
            return IndexOfKey(m_asset.customValues, text.value);
        if (text.kind == TriggerVariable::VariableType::SystemValue)
            return text.systemType() ? SystemValue(*text.systemType(), text.value) : Asset::None;
        // Returns before Literal is asked for a value of an unknown type.
        if (text.userType() == UserType::Unknown) return Asset::None;
        // Two places are involved: UserIndex gives the one in the pool of the type, and the result
        // is the one in userValues. If a float lies at 3 in floats, the record {Float, 3} is
        // pooled and its own place is returned.
        return Pooled(m_asset.userValues, {{text.userType(), UserIndex(text.userType(), text.Literal())}});
    }

    Index SystemValue(SystemType type, std::string_view text) {
        const Index index = SystemIndex(type, text);
        // Nothing is added for a text that has no place, so systemValues never gets an entry whose
        // index is None from here.
        return index == Asset::None ? Asset::None : Pooled(m_asset.systemValues, {{type, index}});
    }

    Index SystemIndex(SystemType type, std::string_view text) {
        switch (type) {
        case SystemType::EventArea:
            return IndexOfKey(m_asset.eventAreas, text);
        case SystemType::GameObject:
        case SystemType::AudioClip:
        case SystemType::TextAsset:
        case SystemType::Texture:
            // Only the path is recorded; the object's index stays None.
            return Pooled(m_asset.objectOrPaths, {Text(text), Asset::None});
        case SystemType::Property: {
            // The last point divides the text, so a class name may have points itself: "A.B.c"
            // gives "A.B" and "c". Without a point there is no property and the result is None.
            const std::size_t point = text.rfind('.');
            if (point == std::string_view::npos) return Asset::None;
            return Pooled(m_asset.properties, {Text(text.substr(0, point)), Text(text.substr(point + 1))});
        }
        default:
            return Text(text);
        }
    }

    // The alternative held must fit the type, otherwise std::get throws.
    // TriggerDataAsset::StoredValueOf is the way back, so a new type needs a case in both.
    Index UserIndex(UserType type, const TriggerUserVariable::Stored& value) {
        switch (type) {
        case UserType::Unknown:
            break;
        case UserType::Float:
            return Pooled(m_asset.floats, std::get<float>(value));
        case UserType::Integer:
            return Pooled(m_asset.ints, std::get<std::int32_t>(value));
        case UserType::Boolean:
            // The flag becomes 1 or 0, so this pool never gets more than two entries here.
            return Pooled(m_asset.bools, std::get<bool>(value));
        case UserType::String:
            return Text(std::get<std::string>(value));
        case UserType::Color:
            return Pooled(m_asset.colors, TriggerColorIn(std::get<std::string>(value)));
        case UserType::AnimationCurve:
            return Pooled(m_asset.animationCurves,
                          {TriggerSystem::GetAnimationFloatArray(std::get<std::string>(value))});
        case UserType::IntegerRandom: {
            const auto& range = std::get<MathEx::MinMaxInteger>(value);
            return Pooled(m_asset.integerRandoms, {range.min, range.max});
        }
        case UserType::FloatRandom: {
            const auto& range = std::get<MathEx::MinMaxFloat>(value);
            return Pooled(m_asset.floatRandoms, {range.min, range.max});
        }
        case UserType::Timer: {
            const auto& timer = std::get<DeltaImp>(value);
            // Takes the full length of the timer and not how far it has run.
            return Pooled(m_asset.timers, {timer.maxValue(), timer.ignoreFps()});
        }
        }
        return Asset::None;
    }

    Asset& m_asset;
};

// Only reads the asset, which must outlive the writer. The document is local to Write, and its
// text is the sole result.
class TriggerXmlWriter {
public:
    using Asset = TriggerDataAsset;

    explicit TriggerXmlWriter(const Asset& asset) : m_asset(asset) {}

    std::string Write() {
        pugi::xml_document document;
        const pugi::xml_node root = Add(document, "TriggerSystem", {{"Group", m_asset.groupName}});
        for (const Asset::CustomValue& value : m_asset.customValues)
            AddCustomValue(root, value);
        for (const Asset::EventArea& area : m_asset.eventAreas)
            AddArea(root, m_asset.AreaOf(area));
        for (const Asset::PreloadData& preload : m_asset.preloadData)
            AddPreload(root, preload);
        for (const Asset::Trigger& trigger : m_asset.triggers) {
            const pugi::xml_node node =
                Add(root, "Trigger",
                    {{"Name", trigger.key}, {"Repeat", Flag(trigger.repeat)}, {"Enable", Flag(trigger.enable)}});
            AddComponents(node, "Event", trigger.events);
            AddComponents(node, "Condition", trigger.conditions);
            AddComponents(node, "Action", trigger.actions);
        }
        std::ostringstream text;
        document.save(text, "  ");
        return text.str();
    }

private:
    static pugi::xml_node Add(pugi::xml_node parent, const char* tag,
                              std::initializer_list<std::pair<const char*, std::string>> attributes) {
        // pugixml copies names and texts, so the temporary strings in the list need to live only
        // for this call.
        pugi::xml_node node = parent.append_child(tag);
        for (const auto& [name, text] : attributes)
            node.append_attribute(name) = text.c_str();
        return node;
    }

    static std::string Flag(bool value) { return value ? "True" : "False"; }

    static std::string Exact(const engine::Vector3& vector) {
        return engine::ExactText(vector.x) + ',' + engine::ExactText(vector.y) + ',' + engine::ExactText(vector.z);
    }

    void AddCustomValue(pugi::xml_node root, const Asset::CustomValue& value) const {
        const TriggerUserVariable variable(value.indexOfUserType.userType,
                                           m_asset.StoredValueOf(value.indexOfUserType));
        // For a bare float, ExactText writes the number; for any other alternative get_if gives
        // null and StoredText makes the text.
        const float* number = std::get_if<float>(&variable.userValue);
        Add(root, "CustomValue",
            {{"Name", value.key},
             {"Type", "UserValue." + engine::EnumText(variable.userType)},
             {"Default", number ? engine::ExactText(*number) : variable.StoredText()}});
    }

    static void AddArea(pugi::xml_node root, const TriggerEventArea& area) {
        // A sphere is written with one number, size.x, where other shapes get all three.
        const bool isSphere = area.areaType == TriggerEventArea::AreaType::Sphere;
        Add(root, "EventArea",
            {{"Name", area.keyName},
             {"Type", engine::EnumText(area.areaType)},
             {"Position", Exact(area.position)},
             {"Direction", Exact(area.direction)},
             {"Rotation", Exact(area.rotation)},
             {"Size", isSphere ? engine::ExactText(area.size.x) : Exact(area.size)}});
    }

    void AddPreload(pugi::xml_node root, const Asset::PreloadData& preload) const {
        // An entry lacking either index is left out. Without this check, At would raise an Error
        // for None and end the whole conversion.
        if (preload.indexOfAssetPath == Asset::None || preload.indexOfObject == Asset::None) return;
        const auto type = Asset::At(m_asset.systemValues, preload.indexOfObject).indexOfSystemType.systemType;
        // Kind and type are joined by a point into the single Type text that the asset writer
        // reads both from.
        Add(root, "PreloadData",
            {{"Type", engine::EnumText(preload.variableType) + '.' + engine::EnumText(type)},
             {"Name", Asset::At(m_asset.strings, preload.indexOfAssetPath)}});
    }

    void AddComponents(pugi::xml_node trigger, const char* tag, std::span<const Asset::TriggerSub> components) const {
        for (const Asset::TriggerSub& component : components) {
            pugi::xml_node node = Add(trigger, tag, {{"Type", component.type}});
            // A parameter with a colon stands in both lists, so the second time its attribute is
            // already there and is skipped. The first text for a name wins, and Type, written
            // before, can't be replaced by a parameter. Bound parameters therefore come before the
            // plain ones, whatever their order was in the source.
            const auto add = [&node](const auto& pair) {
                if (!node.attribute(pair.key.c_str())) node.append_attribute(pair.key.c_str()) = pair.value.c_str();
            };
            for (const Asset::Index index : component.indexesOfKeyValuePair)
                add(Asset::At(m_asset.keyValuePairs, index));
            for (const Asset::Index index : component.indexesOfExtraKeyValuePair)
                add(Asset::At(m_asset.extraKeyValuePairs, index));
        }
    }

    const Asset& m_asset;
};

} // namespace

engine::Ref<TriggerDataAsset> TriggerFileConverter::ToAsset(std::string name, std::string_view xml) {
    // The document must stay alive until Write has ended, because the elements refer to it.
    const TriggerXml document(xml);
    const engine::Ref<TriggerDataAsset> asset = new TriggerDataAsset;
    asset->SetName(std::move(name));
    TriggerAssetWriter(*asset).Write(document.Root());
    return asset;
}

std::string TriggerFileConverter::ToXml(const TriggerDataAsset& asset) {
    return TriggerXmlWriter(asset).Write();
}

} // namespace game
