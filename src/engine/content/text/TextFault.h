/// What is wrong with a file in text form, said so that it can be mended.
#pragma once

#include "engine/classes/ClassTable.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Raised, it ends the reading of a field, a component or the file.
struct TextFault {
    uint32_t start; ///< in the file's text
    std::string message;
};

/// The next fault of a file ends its reading, since each may cost a search for the name that was meant.
constexpr size_t MostNotedFaults = 100;

/// "; m_color comes near", or nothing if no name does.
std::string NearestOf(std::string_view written, const std::vector<std::string_view>& names);
std::string NearestClass(std::string_view written, const ClassTable& base);
std::string NearestMember(std::string_view written, const ClassTable& table, Member::Kind kind);

} // namespace engine
