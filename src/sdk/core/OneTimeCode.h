/// What the SDK tells about the one-time codes that move a player id to another device.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/classes/NullableList.h"

#include <cstdint>

namespace game::ZanthorS {

/// One earlier use of a code.
struct OTPAuthenticationHistory {
    engine::NullableText GameCode;
    engine::NullableText PlayerID;
    engine::NullableText CreationData; ///< a date, in the native side's form

    std::string ToString() const;
};

/// What a code stands for.
struct OTPInfo {
    engine::NullableText OTP;
    engine::NullableText PlayerID;
    engine::NullableText Region;
    engine::NullableList<OTPAuthenticationHistory> OTPAuthenticationHistoryList;

    /// Without the code.
    std::string ToString() const;
};

struct RestrictOTPInput {
    std::int32_t FailCount = 0;
    engine::NullableText RetryDateTime; ///< when a code may be entered again

    std::string ToString() const;
};

} // namespace game::ZanthorS
