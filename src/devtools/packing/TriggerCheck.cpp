#include "devtools/packing/TriggerCheck.h"

#include "devtools/packing/XmlElements.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/text/TextFault.h"
#include "net/http/HttpPackets.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/engine/ViewProperty.h"
#include "triggers/engine/core/TriggerAssets.h"
#include "triggers/engine/core/TriggerRecord.h"
#include "triggers/engine/core/TriggerTexts.h"
#include "triggers/engine/files/TriggerComponentReader.h"
#include "triggers/engine/files/TriggerXml.h"
#include "ui/framework/views/View.h"

#include <pugixml.hpp>

namespace game {

namespace {

/// The parameters whose texts are more than a word of the script's own.
constexpr std::string_view NamingParameters[] = {"StringTableID", "CaptionName", "SceneName", "DeepLink"};

std::optional<TriggerComponent::ComponentType> KindOf(const pugi::xml_node& element) {
    const auto tag = std::ranges::find(TriggerXml::ComponentTags, std::string_view(element.name()));
    if (tag == TriggerXml::ComponentTags.end()) return std::nullopt;
    return static_cast<TriggerComponent::ComponentType>(tag - TriggerXml::ComponentTags.begin());
}

/// Authors leave a parameter unset by these two names.
bool IsUnset(std::string_view name) {
    return name.empty() || name == "None";
}

std::string SlipInName(std::string_view what, std::string_view name, const std::vector<std::string_view>& names) {
    if (IsUnset(name) || std::ranges::find(names, name) != names.end()) return {};
    return engine::Format("there is no {0} {1}{2}", what, name, engine::NearestOf(name, names));
}

template <class Enumeration>
std::string SlipInMember(std::string_view what, std::string_view name) {
    std::vector<std::string_view> names;
    for (const engine::EnumMember& member : EnumTableOf(Enumeration{}).members)
        names.push_back(member.name);
    return SlipInName(what, name, names);
}

std::string SlipInProperty(std::string_view name) {
    if (IsUnset(name) || ViewProperty::Find(name)) return {};
    const std::string_view className = name.substr(0, name.rfind('.'));
    const engine::ClassTable* const viewClass = engine::Classes::Find(className);
    if (!viewClass)
        return engine::Format("there is no view {0}{1}", className, engine::NearestClass(className, View::Class()));
    std::vector<std::string_view> offered;
    for (const engine::ClassTable* part = viewClass; part; part = part->Base())
        for (const engine::Member& member : part->members)
            if (FindTriggerProperty(*viewClass, member.name)) offered.push_back(member.name);
    const std::string_view property = name.substr(name.rfind('.') + 1);
    return engine::Format("{0} offers no property {1} to triggers{2}", className, property,
                          engine::NearestOf(property, offered));
}

/// The client takes commas for those of thousands: 0,5 is 5, and 1,500 is meant so.
std::string SlipInDecimals(std::string_view kind, std::string_view value) {
    const size_t comma = value.find(',');
    if (!kind.ends_with("Float") || comma == std::string_view::npos) return {};
    const bool partsThousands = !value.starts_with("0,") && (value.substr(0, value.find('.')).size() - comma) % 4 == 0;
    if (partsThousands) return {};
    return engine::Format("\"{0}\" has a comma where a point parts the decimals", value);
}

/// For one of these the client drops the whole file.
std::string SlipInHead(const pugi::xml_node& node) {
    const TriggerXml::Element element(node.internal_object());
    const std::string_view tag = node.name();
    try {
        if (tag == "EventArea") (void)element.AsEventArea();
        if (tag == "Trigger") {
            (void)TriggerTexts::ToBool(element.Required("Repeat"));
            (void)TriggerTexts::ToBool(element.Optional("Enable", "True"));
        }
        if (tag != "CustomValue") return {};
        (void)element.AsCustomValue();
        return SlipInDecimals(element.Required("Type"), element.Required("Default"));
    } catch (const engine::Error& error) {
        return error.what();
    }
}

/// The names that a file declares, and what is wrong with those that its components use. Empty where nothing is.
class DeclaredNames {
public:
    explicit DeclaredNames(const pugi::xml_node& root) {
        for (const TriggerSystemReserveVariable::Entry& reserved : TriggerSystemReserveVariable::listReserveVariable())
            if (reserved.IsFor(root.attribute("Group").value())) m_variables[reserved.variable->keyName];
        root.find_node([this](const pugi::xml_node& element) {
            const char* const name = element.attribute("Name").value();
            if (element.name() == std::string_view("CustomValue"))
                m_variables[name] = element.attribute("Default").value();
            if (element.name() == std::string_view("EventArea")) m_areas.emplace_back(name);
            NoteFilledVariable(element);
            return false;
        });
        for (const auto& [name, value] : m_variables)
            m_variableNames.push_back(name);
    }

    /// In the word for what the element is.
    static std::string SlipInType(const pugi::xml_node& element) {
        const std::string_view type = element.attribute("Type").value();
        if (element.name() == std::string_view("CustomValue"))
            return SlipInMember<TriggerUserVariable::UserType>("UserValue", type.substr(type.find('.') + 1));
        const auto kind = KindOf(element);
        return kind ? TriggerComponentReader::SlipInType(*kind, type) : "";
    }

    std::string SlipInParameter(const pugi::xml_node& element, const pugi::xml_attribute& parameter) const {
        const auto kind = KindOf(element);
        const std::string_view name = parameter.name();
        if (!kind || name == "attr") return {};
        const auto* const record = TriggerComponentReader::FindRecordClass(*kind, element.attribute("Type").value());
        if (!record) return {};
        if (std::string slip = TriggerComponentReader::SlipInParameter(*record, name); !slip.empty()) return slip;
        const TriggerField* const field = name == "Type" ? nullptr : record->FindField(name);
        if (!field) return {};
        std::string slip = SlipInValue(parameter.value());
        const bool isCustom = std::string_view(parameter.value()).starts_with("CustomValue");
        if (slip.empty() && isCustom != (field->type == TriggerField::Type::Variable))
            slip = isCustom ? "it takes no CustomValue" : "it takes only a CustomValue";
        return slip.empty() ? "" : engine::Format("{0}: {1}", name, slip);
    }

    /// The parameter's value, or that of the variable which it names. Empty for one that the script fills: its default
    /// is never used.
    std::string ValueOf(const pugi::xml_attribute& parameter) const {
        const std::string_view written = parameter.value();
        const std::string_view value = written.substr(written.find(':') + 1);
        if (!written.starts_with("CustomValue")) return std::string(value);
        if (m_filledVariables.contains(value)) return {};
        const auto variable = m_variables.find(value);
        return variable == m_variables.end() ? std::string(value) : variable->second;
    }

private:
    void NoteFilledVariable(const pugi::xml_node& element) {
        if (element.name() != std::string_view("Action")) return;
        const bool computes =
            std::string_view(element.attribute("Type").value()).find("CustomValue") != std::string::npos;
        pugi::xml_attribute target = element.attribute("TargetValue");
        if (!target && computes) target = element.attribute(element.attribute("CustomValue") ? "CustomValue" : "Value");
        const std::string_view written = target.value();
        if (written.starts_with("CustomValue")) m_filledVariables.emplace(written.substr(written.find(':') + 1));
    }

    std::string SlipInValue(std::string_view text) const {
        using Kind = TriggerVariable::VariableType;
        using System = TriggerSystemVariable::SystemType;
        try {
            const std::optional<TriggerValueText> value = TriggerValueText::Parse(text);
            if (!value) return engine::Format("\"{0}\" isn't written as Kind.SubKind:value", text);
            if (value->kind == Kind::CustomValue) return SlipInName("CustomValue", value->value, m_variableNames);
            if (value->kind == Kind::SystemValue) {
                if (value->systemType() == System::EventArea) return SlipInName("EventArea", value->value, m_areas);
                if (value->systemType() == System::Property) return SlipInProperty(value->value);
                if (value->systemType() == System::Operator)
                    return SlipInMember<TriggerOperatorType>("operator", value->value);
                return SlipInMember<System>("SystemValue", value->subKind);
            }
            if (value->userType() == TriggerUserVariable::UserType::Unknown)
                return SlipInMember<TriggerUserVariable::UserType>("UserValue", value->subKind);
            (void)value->Literal();
            return SlipInDecimals(value->subKind, value->value);
        } catch (const engine::Error& error) {
            return error.what();
        }
        return {};
    }

    std::map<std::string, std::string, std::less<>> m_variables; // with their defaults
    std::vector<std::string_view> m_variableNames;
    std::vector<std::string_view> m_areas;
    Names m_filledVariables;
};

/// What is wrong with a name of something outside the file. Names of objects are noted, to be looked for later.
std::string SlipInOuterName(const pugi::xml_attribute& parameter, const std::string& value, ContentNames& names,
                            const ContentNames::Place& place) {
    const std::string_view name = parameter.name();
    const bool isObject = std::string_view(parameter.value()).starts_with("SystemValue.GameObject:");
    if (isObject && name.ends_with("UIViewObject")) return names.SlipInViewPath(value);
    if (name == "Request" && !IsUnset(value) && !engine::Classes::Find(value))
        return engine::Format("there is no request {0}{1}", value,
                              engine::NearestClass(value, HttpRequestPacket::Class()));
    const bool isPath = TriggerAssets::NamesAnAsset(value) || value.ends_with(".prefab");
    if (isObject && !isPath) names.NoteNamedObjects(name, value, place);
    names.NoteNamedPart(name, value, place);
    const bool isNaming = std::ranges::find(NamingParameters, name) != std::end(NamingParameters);
    if (isNaming || isPath) return names.SlipInText(name, value);
    const std::string slip = names.SlipInNumber(name, value);
    return slip.empty() ? names.SlipInMovie(value) : slip;
}

} // namespace

void CheckTriggerFile(const std::string& path, const std::string& text, ContentNames& names) {
    pugi::xml_document document;
    document.load_string(text.c_str());
    const DeclaredNames declared(document.document_element());
    document.find_node([&](const pugi::xml_node& element) {
        const auto place = [&] { return path + ": " + PlaceOf(element, text); };
        const auto tell = [&](const std::string& slip) {
            if (!slip.empty()) engine::Log::Warning(place() + ": " + slip);
        };
        tell(DeclaredNames::SlipInType(element));
        tell(SlipInHead(element));
        for (const pugi::xml_attribute parameter : element.attributes()) {
            tell(declared.SlipInParameter(element, parameter));
            tell(SlipInOuterName(parameter, declared.ValueOf(parameter), names, place));
        }
        return false;
    });
}

} // namespace game
