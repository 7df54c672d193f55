/*
 * Looks up tuning values by key in the THGameConfig table and falls back to the caller's default.
 * Nothing is cached here: each call finds its row anew. 64-bit numbers and display formats go
 * through the string getter.
 */
#include "core/util/GameConfig.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "tables/GTableMng.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace game::SundriesFunc {

namespace {

const THGameConfig* Find(std::string_view key) {
    return GTableMng::Instance().Key2Item<THGameConfig>(key);
}

} // namespace

std::int32_t GetGameConfigInt(std::string_view key, std::int32_t defaultValue) {
    const THGameConfig* row = Find(key);
    // Only a missing row brings the default: a row that holds 0 gives 0.
    return row ? row->valueInt : defaultValue;
}

float GetGameConfigFloat(std::string_view key, float defaultValue) {
    const THGameConfig* row = Find(key);
    return row ? row->valueFloat : defaultValue;
}

std::string GetGameConfigString(std::string_view key, std::string_view defaultValue) {
    const THGameConfig* row = Find(key);
    return std::string(row ? row->valueString : defaultValue);
}

std::int64_t GetGameConfigLong(std::string_view key, std::int64_t defaultValue) {
    return engine::ParseInt64(GetGameConfigString(key)).value_or(defaultValue);
}

std::string GetDisplayNumberText(std::int64_t cur, std::int64_t displayMax) {
    // The maximum itself still shows plainly: with the default formats and a maximum of 999, 999
    // gives "999" and 1000 gives "999+".
    if (displayMax != 0 && cur > displayMax)
        return engine::Format(GetGameConfigString("DISPLAY_MAX_NUMBER_FORMAT", "{0:#,0}+"), displayMax);
    return engine::Format(GetGameConfigString("DISPLAY_NUMBER_FORMAT", "{0:#,0}"), cur);
}

} // namespace game::SundriesFunc
