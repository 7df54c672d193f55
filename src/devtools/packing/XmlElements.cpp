/*
 * Warns of misspelt elements in trigger and action files, with the line of each. CheckElements
 * picks the list of allowed names by the root element, then walks the whole tree against it, and
 * PlaceOf turns an element's offset into a line.
 */
#include "devtools/packing/XmlElements.h"

#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/text/TextFault.h"

#include <pugixml.hpp>

namespace game {

std::string PlaceOf(const pugi::xml_node& element, std::string_view text) {
    const std::string_view before = text.substr(0, static_cast<size_t>(element.offset_debug()));
    return engine::Format("line {0}", 1 + std::ranges::count(before, '\n'));
}

void CheckElements(const std::string& path, const std::string& text) {
    using Elements = std::vector<std::string_view>;
    static const Elements Kinds[] = {
        {"TriggerSystem", "CustomValue", "EventArea", "PreloadData", "Trigger", "Event", "Condition", "Action"},
        {"Actions", "ActionList", "PreloadData", "Action", "Signal", "Value", "SharedValue", "SharedExValue"}};
    pugi::xml_document document;
    document.load_string(text.c_str());
    const auto knows = [](std::string_view name) {
        return [name](const Elements& elements) { return std::ranges::find(elements, name) != elements.end(); };
    };
    // A root in neither list, or no root at all, leaves the file unchecked.
    const auto kind = std::ranges::find_if(Kinds, knows(document.document_element().name()));
    if (kind == std::end(Kinds)) return;
    document.find_node([&](const pugi::xml_node& node) {
        if (!node.first_attribute() || knows(node.name())(*kind)) return false;
        engine::Log::Warning(engine::Format("{0}: {1}: there is no element {2}{3}", path, PlaceOf(node, text),
                                            node.name(), engine::NearestOf(node.name(), *kind)));
        return false;
    });
}

} // namespace game
