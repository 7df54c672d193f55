/// The order in which listeners of one message are called: those of the event bus and those of the server's messages.
#pragma once

#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game {

enum class eMethodSequence : int32_t {
    ZTLogPre,
    First,
    Second,
    Third,
    Fourth,
    Fifth,
    Sixth,
    Seventh,
    Eighth,
    Ninth,
    Tenth,
    Last,
    UIEvent,
    RefreshNewMark,
    ZTLogPost,
};
ENGINE_ENUM(eMethodSequence)

} // namespace game
