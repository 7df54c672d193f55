#include "triggers/engine/files/TriggerXml.h"

#include "engine/base/NumberFormat.h"
#include "triggers/engine/core/TriggerTexts.h"

#include <pugixml.hpp>

namespace game {

TriggerXml::TriggerXml(std::string_view bytes) : m_document(std::make_unique<pugi::xml_document>()) {
    const pugi::xml_parse_result parsed = m_document->load_buffer(bytes.data(), bytes.size());
    if (!parsed) {
        const auto line = 1 + std::ranges::count(bytes.substr(0, static_cast<std::size_t>(parsed.offset)), '\n');
        throw engine::Error(engine::Format("line {0} is no XML: {1}", line, parsed.description()));
    }
    if (m_document->document_element().name() != std::string_view("TriggerSystem"))
        throw engine::Error("its root isn't TriggerSystem");
}

TriggerXml::~TriggerXml() = default;

TriggerXml::Element TriggerXml::Root() const {
    return Element(m_document->document_element().internal_object());
}

std::vector<TriggerXml::Element> TriggerXml::Element::Descendants(std::string_view tag) const {
    std::vector<Element> found;
    pugi::xml_node(m_node).find_node([&](pugi::xml_node node) {
        if (node.name() == tag) found.emplace_back(node.internal_object());
        return false;
    });
    return found;
}

std::string_view TriggerXml::Element::Required(const char* attribute) const {
    const pugi::xml_node node(m_node);
    const pugi::xml_attribute found = node.attribute(attribute);
    if (!found) throw engine::Error(engine::Format("a {0} lacks its {1}", node.name(), attribute));
    return found.value();
}

std::string_view TriggerXml::Element::Optional(const char* attribute, std::string_view otherwise) const {
    const pugi::xml_attribute found = pugi::xml_node(m_node).attribute(attribute);
    return found ? found.value() : otherwise;
}

TriggerCustomVariable TriggerXml::Element::AsCustomValue() const {
    return {std::string(Required("Name")), Required("Type"), Required("Default")};
}

std::string TriggerXml::Element::SharingKey() const {
    if (!TriggerCustomVariable::IsSharedName(Required("Name"))) return {};
    return std::string(Required("Type")).append(".").append(Required("Default"));
}

TriggerEventArea TriggerXml::Element::AsEventArea() const {
    return TriggerEventArea::FromTexts({.name = Required("Name"),
                                        .type = Required("Type"),
                                        .position = Required("Position"),
                                        .direction = Required("Direction"),
                                        .size = Required("Size"),
                                        .rotation = Optional("Rotation", "0,0,0")});
}

void TriggerXml::Element::GetParameters(TriggerParameters& parameters) const {
    parameters.entries.clear();
    for (const pugi::xml_attribute attribute : pugi::xml_node(m_node).attributes())
        if (const std::string_view name = attribute.name(); name != "attr")
            parameters.entries.push_back({name, attribute.value()});
}

std::optional<TriggerValueText> TriggerValueText::Parse(std::string_view text) {
    const std::string_view kindPart = text.substr(0, text.find(':'));
    const auto kind = engine::EnumFromText<TriggerVariable::VariableType>(kindPart.substr(0, kindPart.find('.')));
    if (!kind) return std::nullopt;

    const std::optional<std::string_view> subKind = TriggerTexts::SecondPiece(kindPart, '.');
    const std::optional<std::string_view> value = TriggerTexts::SecondPiece(text, ':');
    if (!value || (!subKind && kind != TriggerVariable::VariableType::CustomValue))
        throw engine::Error(engine::Format("\"{0}\" isn't written as Kind.SubKind:value", text));
    return TriggerValueText{*kind, subKind.value_or(""), *value};
}

std::optional<TriggerSystemVariable::SystemType> TriggerValueText::systemType() const {
    return engine::EnumFromText<TriggerSystemVariable::SystemType>(subKind);
}

// A literal timer tells its clock by its word, where a variable has a flag in its default.
TriggerUserVariable::UserType TriggerValueText::userType() const {
    using Type = TriggerUserVariable::UserType;
    if (subKind == "RealtimeTimer" || subKind == "ScaledTimer") return Type::Timer;
    return subKind == "Timer" ? Type::Unknown : engine::EnumFromText<Type>(subKind).value_or(Type::Unknown);
}

TriggerUserVariable::Stored TriggerValueText::Literal() const {
    using Type = TriggerUserVariable::UserType;
    switch (const Type type = userType()) {
    case Type::Float:
        return TriggerTexts::ToFloat(value);
    case Type::Integer:
        return TriggerTexts::ToInteger(value);
    case Type::Boolean:
        return TriggerTexts::ToBool(value);
    case Type::Timer:
        return DeltaImp(TriggerTexts::ToFloat(value), VariationType::Decrease, subKind == "RealtimeTimer");
    case Type::Color:
    case Type::AnimationCurve:
        return std::string(value);
    default:
        return TriggerUserVariable::MakeValue(type, value);
    }
}

engine::Color TriggerColorIn(std::string_view digits) {
    return engine::Color(engine::Color32::FromHtml(digits).value_or(engine::Color32(255, 255, 255)));
}

} // namespace game
