/// The slips in trigger files with which a battle never ends, or a script points at nothing. Their reader tells some of
/// that too, but only where the script runs, and without the line.
#pragma once

#include "devtools/packing/ContentNames.h"

namespace game {

/// Logs a warning for each.
void CheckTriggerFile(const std::string& path, const std::string& text, ContentNames& names);

} // namespace game
