/*
 * Finds misspelt names in the elements of one parsed trigger file. The constructor walks the tree
 * once and gathers the variables and areas that the Slip methods and ValueOf later look up, so a
 * use may stand before its declaration. SlipInParameter passes a value on to SlipInValue once the
 * component's type and the parameter are known. Area names are views into the parsed document,
 * which must outlive the object.
 */
#include "devtools/packing/TriggerNames.h"

#include "engine/base/NumberFormat.h"
#include "engine/content/text/TextFault.h"
#include "triggers/engine/core/TriggerRecord.h"
#include "triggers/engine/files/TriggerComponentReader.h"
#include "triggers/engine/files/TriggerXml.h"

#include <pugixml.hpp>

namespace game {

namespace {

// The position of the tag is cast to the enumeration, so ComponentTags must keep the order of
// ComponentType. Other elements give nothing.
std::optional<TriggerComponent::ComponentType> KindOf(const pugi::xml_node& element) {
    const auto tag = std::ranges::find(TriggerXml::ComponentTags, std::string_view(element.name()));
    if (tag == TriggerXml::ComponentTags.end()) return std::nullopt;
    return static_cast<TriggerComponent::ComponentType>(tag - TriggerXml::ComponentTags.begin());
}

std::string SlipInName(std::string_view what, std::string_view name, const std::vector<std::string_view>& names) {
    // Authors leave a parameter unset by these two names.
    if (name.empty() || name == "None" || std::ranges::find(names, name) != names.end()) return {};
    return engine::Format("there is no {0} {1}{2}", what, name, engine::NearestOf(name, names));
}

template <class Enumeration>
std::string SlipInMember(std::string_view what, std::string_view name) {
    // The enumeration's value serves only to select the overload of EnumTableOf.
    std::vector<std::string_view> names;
    for (const engine::EnumMember& member : EnumTableOf(Enumeration{}).members)
        names.push_back(member.name);
    return SlipInName(what, name, names);
}

} // namespace

TriggerNames::TriggerNames(const pugi::xml_node& root) {
    // Reserved variables of the file's group go in first, with an empty default, which a
    // CustomValue of the same name then replaces.
    for (const TriggerSystemReserveVariable::Entry& reserved : TriggerSystemReserveVariable::listReserveVariable())
        if (reserved.IsFor(root.attribute("Group").value())) m_variables[reserved.variable->keyName];
    // The predicate returns false throughout, for true would end pugixml's walk at that element.
    root.find_node([this](const pugi::xml_node& element) {
        const char* const name = element.attribute("Name").value();
        if (element.name() == std::string_view("CustomValue")) m_variables[name] = element.attribute("Default").value();
        if (element.name() == std::string_view("EventArea")) m_areas.emplace_back(name);
        return false;
    });
    // Listed from the finished map, so that a name declared twice appears once. The views point at
    // the map's own keys.
    for (const auto& [name, value] : m_variables)
        m_variableNames.push_back(name);
}

std::string TriggerNames::SlipInType(const pugi::xml_node& element) const {
    const std::string_view type = element.attribute("Type").value();
    // Without a dot, find gives npos, and adding 1 wraps to 0, which keeps the whole text.
    if (element.name() == std::string_view("CustomValue"))
        return SlipInMember<TriggerUserVariable::UserType>("UserValue", type.substr(type.find('.') + 1));
    const auto kind = KindOf(element);
    return kind ? TriggerComponentReader::SlipInType(*kind, type) : "";
}

std::string TriggerNames::SlipInParameter(const pugi::xml_node& element, const pugi::xml_attribute& parameter) const {
    const auto kind = KindOf(element);
    const std::string_view name = parameter.name();
    if (!kind || name == "attr") return {};
    const auto* const record = TriggerComponentReader::FindRecordClass(*kind, element.attribute("Type").value());
    // An unknown type is left to SlipInType, or it would be told again for each parameter.
    if (!record) return {};
    if (std::string slip = TriggerComponentReader::SlipInParameter(*record, name); !slip.empty()) return slip;
    // Type holds a component's name rather than a Kind.SubKind:value, so it must not reach
    // SlipInValue.
    if (name == "Type" || !record->FindField(name)) return {};
    const std::string slip = SlipInValue(parameter.value());
    return slip.empty() ? "" : engine::Format("{0}: {1}", name, slip);
}

std::string TriggerNames::SlipInValue(std::string_view text) const {
    using Kind = TriggerVariable::VariableType;
    using System = TriggerSystemVariable::SystemType;
    try {
        const std::optional<TriggerValueText> value = TriggerValueText::Parse(text);
        if (!value) return engine::Format("\"{0}\" isn't written as Kind.SubKind:value", text);
        if (value->kind == Kind::CustomValue) return SlipInName("CustomValue", value->value, m_variableNames);
        if (value->kind == Kind::SystemValue) {
            if (value->systemType() == System::EventArea) return SlipInName("EventArea", value->value, m_areas);
            if (value->systemType() == System::Operator)
                return SlipInMember<TriggerOperatorType>("operator", value->value);
            // For the other system values only the SubKind is checked, not what follows the colon.
            return SlipInMember<System>("SystemValue", value->subKind);
        }
        // This must precede Literal, whose result is dropped: it is called for the error it may
        // throw, which becomes the slip's text.
        if (value->userType() == TriggerUserVariable::UserType::Unknown)
            return SlipInMember<TriggerUserVariable::UserType>("UserValue", value->subKind);
        (void)value->Literal();
    } catch (const engine::Error& error) {
        return error.what();
    }
    return {};
}

// With a variable "a" whose default is "3", "CustomValue.X:a" gives "3"; if "a" isn't declared it
// gives "a".
std::string TriggerNames::ValueOf(const pugi::xml_attribute& parameter) const {
    const std::string_view written = parameter.value();
    const std::string_view value = written.substr(written.find(':') + 1);
    const auto variable = written.starts_with("CustomValue") ? m_variables.find(value) : m_variables.end();
    return variable == m_variables.end() ? std::string(value) : variable->second;
}

} // namespace game
