/// The languages that the platform SDK knows.
#pragma once

#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game::ZanthorS {

enum class Language : std::int32_t {
    None,
    Korean,
    Japanese,
    English,
    Thai,
    SimplifiedChinese,
    TraditionalChinese,
    Turkish,
    Arabic,
    French,
    Italian,
    German,
    Spanish,
    Portuguese,
    Indonesian,
    Russian,
    Dutch,
    Vietnamese,
};
ENGINE_ENUM(Language)

} // namespace game::ZanthorS
