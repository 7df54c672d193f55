#include "ui/framework/making/PrefabPartsTable.h"

namespace game {

CLASS_TABLE_NAMED("PrefabPartsTable.Fields", PrefabPartsTable::Fields, FIELD(prefabName), FIELD(templateObject))
CLASS_TABLE(PrefabPartsTable, FIELD(fields))

engine::Ref<engine::GameObject> PrefabPartsTable::GetPrefabParts(std::string partsScriptName) const {
    constexpr std::string_view suffix = "PrefabParts";
    for (size_t place = 0; (place = partsScriptName.find(suffix, place)) != std::string::npos;)
        partsScriptName.erase(place, suffix.size());
    const auto found = std::ranges::find(fields, partsScriptName, &Fields::prefabName);
    return found == fields.end() ? nullptr : found->templateObject;
}

} // namespace game
