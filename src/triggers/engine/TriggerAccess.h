/// Which properties of views and cells a trigger file may read and write: those that their class marks.
///
///     CLASS_TABLE(PhaseAlarmUI, WRITE_ONLY_PROPERTY(phaseCount, SetPhaseCount), TRIGGER_ACCESS)
#pragma once

#include "engine/classes/ClassTable.h"

/// Marks the property before it.
#define TRIGGER_ACCESS MARK(::game::TriggerAccessMark, nullptr, 0, 0)

namespace game {

inline constexpr const char* TriggerAccessMark = "TriggerAccess";

/// Null for a property that neither the class nor a base of it offers to triggers.
inline const engine::Member* FindTriggerProperty(const engine::ClassTable& viewClass, std::string_view name) {
    const engine::Member* property = viewClass.FindProperty(name);
    return property && viewClass.HasMark(*property, TriggerAccessMark) ? property : nullptr;
}

} // namespace game
