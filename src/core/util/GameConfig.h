/// The numbers and texts that tune the game, by their keys ("ENERGY_COOLTIME"). Without the row, or before the tables
/// are loaded, the default counts.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game::SundriesFunc {

std::int32_t GetGameConfigInt(std::string_view key, std::int32_t defaultValue = 0);
float GetGameConfigFloat(std::string_view key, float defaultValue = 0.0f);
std::string GetGameConfigString(std::string_view key, std::string_view defaultValue = "");
/// Stands in the table as a text; one that is no number counts as missing.
std::int64_t GetGameConfigLong(std::string_view key, std::int64_t defaultValue = 0);

/// An amount as players read it: "1,234,567", or "999+" above a `displayMax` that isn't 0.
std::string GetDisplayNumberText(std::int64_t cur, std::int64_t displayMax = 0);

} // namespace game::SundriesFunc
