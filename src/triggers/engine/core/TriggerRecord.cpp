/*
 * Looks up parameters by name in the record tables and raises the error for a missing one.
 */
#include "triggers/engine/core/TriggerRecord.h"

#include "engine/base/Error.h"

namespace game {

void detail::RaiseMissingParameter(const char* name) {
    throw engine::Error(std::string("the parameter ") + name + " has no value");
}

ITriggerVariableData::~ITriggerVariableData() = default;

std::optional<std::string_view> TriggerField::PathOwner() const {
    if (type != Type::Text || !name.ends_with(POSTFIX_OF_ORIGINAL_FILE_NAME)) return std::nullopt;
    // "Icon_origFileName" has 17 characters; without the 13 of the postfix, "Icon" is left.
    return name.substr(0, name.size() - POSTFIX_OF_ORIGINAL_FILE_NAME.size());
}

const TriggerField* TriggerRecordClass::FindField(std::string_view name) const {
    for (const TriggerField& field : fields)
        if (field.name == name) return &field;
    // The class's own fields come first, so they hide a base's field of the same name.
    return base ? base().FindField(name) : nullptr;
}

} // namespace game
