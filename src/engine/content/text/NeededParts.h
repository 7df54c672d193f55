/// Which of the fields that a class lists as NEEDED_FIELD a template has left unbound.
#pragma once

#include "engine/classes/ClassTable.h"

#include <string>
#include <vector>

namespace engine {

/// Records among the fields are looked into: "title", "tabs[2].button".
std::vector<std::string> UnboundParts(const ClassTable& table, void* instance);

} // namespace engine
