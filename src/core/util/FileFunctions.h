/// Whole files, written without an error getting out. Reading, copying and deleting are engine::Files' own.
#pragma once

#include <string>
#include <string_view>

namespace game::SundriesFunc {

/// Whether a full disk is logged, told to the player and ends in a reset to the title.
enum class DiskFullAlert { No, Yes };

bool SaveAllBytes(const std::string& filename, std::string_view content, DiskFullAlert alert = DiskFullAlert::No);
/// With the mark that says UTF-8 before the text.
bool SaveAllText(const std::string& filename, std::string_view content);

} // namespace game::SundriesFunc
