/// The names in a trigger file: those that it declares, and what is wrong with those that its components use. Its
/// reader tells most of that too, but only where the script runs, and without the line.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace pugi {
class xml_attribute;
class xml_node;
} // namespace pugi

namespace game {

class TriggerNames {
public:
    explicit TriggerNames(const pugi::xml_node& root);

    // Empty where there is no slip.

    /// In the word for what the element is.
    std::string SlipInType(const pugi::xml_node& element) const;
    std::string SlipInParameter(const pugi::xml_node& element, const pugi::xml_attribute& parameter) const;
    /// The parameter's value, or that of the variable which it names.
    std::string ValueOf(const pugi::xml_attribute& parameter) const;

private:
    std::string SlipInValue(std::string_view text) const;

    std::map<std::string, std::string, std::less<>> m_variables; // with their defaults
    std::vector<std::string_view> m_variableNames;
    std::vector<std::string_view> m_areas;
};

} // namespace game
