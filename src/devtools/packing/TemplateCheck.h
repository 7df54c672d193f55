/// The slips in templates, scenes and saved data with which a screen shows a text's key, or nothing at all.
#pragma once

#include "devtools/packing/ContentNames.h"

namespace game {

/// Logs a warning for each, and notes the parts that scripts may name. Passes over a damaged file.
void CheckTemplate(const std::string& path, const std::string& text, ContentNames& names);

} // namespace game
