/// The XML form of a trigger file, as the loader and the converter see it.
///
///     <TriggerSystem Group="Stage">
///       <CustomValue Name="wave" Type="UserValue.Integer" Default="0"/>
///       <CustomValue Name="CV2V_1" Type="UserValue.Integer" Default="1"/>
///       <EventArea Name="Gate" Type="Sphere" Position="0,0,4" Direction="0,0,-1" Size="2"/>
///       <PreloadData Type="SystemValue.GameObject" Name="Assets/Resources/Effect/Dust.prefab"/>
///       <Trigger Name="First wave" Repeat="False">
///         <Event Type="OnGameStart"/>
///         <Condition Type="CheckReplay" OrGroupName="Watched"/>
///         <Action Type="SendEvent" EventID="CustomValue.Integer:CV2V_1"/>
///       </Trigger>
///     </TriggerSystem>
///
/// Elements count at any depth, in the order of the text. A constant in the place of a variable is a custom value too;
/// those with "CV2V_" in their names are one variable where type and default are the same.
#pragma once

#include "triggers/engine/core/TriggerComponent.h"
#include "triggers/engine/core/TriggerEventArea.h"
#include "triggers/engine/core/TriggerVariable.h"

namespace pugi {
class xml_document;
struct xml_node_struct;
} // namespace pugi

namespace game {

/// The texts that it gives live as long as it does. A missing or malformed attribute raises an Error.
class TriggerXml {
public:
    class Element {
    public:
        explicit Element(pugi::xml_node_struct* node) : m_node(node) {}

        std::vector<Element> Descendants(std::string_view tag) const;
        std::string_view Required(const char* attribute) const;
        std::string_view Optional(const char* attribute, std::string_view otherwise) const;

        // What each kind of element says.

        TriggerCustomVariable AsCustomValue() const;
        /// Custom values with the same key are one variable; empty for one that isn't shared.
        std::string SharingKey() const;
        TriggerEventArea AsEventArea() const;
        /// Reads those of an event, a condition or an action; they take the place of what `parameters` held.
        void GetParameters(TriggerParameters& parameters) const;

    private:
        pugi::xml_node_struct* m_node;
    };

    /// The elements of a trigger's components, in the order of TriggerComponent::ComponentType.
    static constexpr std::array<const char*, 3> ComponentTags = {"Event", "Condition", "Action"};

    /// Raises an Error for what is no XML or has another root. Document types and their entities are passed over.
    explicit TriggerXml(std::string_view bytes);
    ~TriggerXml();

    Element Root() const;

private:
    std::unique_ptr<pugi::xml_document> m_document;
};

/// A parameter's text, "Kind.SubKind:value", taken apart.
struct TriggerValueText {
    /// None for a text that doesn't begin with a kind word. Raises an Error for one that lacks its other parts.
    static std::optional<TriggerValueText> Parse(std::string_view text);

    /// None for a word that is no kind of a system value's.
    std::optional<TriggerSystemVariable::SystemType> systemType() const;
    /// Unknown for a word that is no kind of a literal's.
    TriggerUserVariable::UserType userType() const;
    /// The value of a literal. Unlike a variable's default, it can't be an empty number.
    TriggerUserVariable::Stored Literal() const;

    TriggerVariable::VariableType kind{};
    std::string_view subKind;
    std::string_view value;
};

/// From hexadecimal digits; white for anything else.
engine::Color TriggerColorIn(std::string_view digits);

} // namespace game
