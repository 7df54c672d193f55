/*
 * Turns the one-time code records into single lines of text; the line for a code's information
 * contains those of its history entries.
 */
#include "sdk/core/OneTimeCode.h"

#include "engine/base/NumberFormat.h"

namespace game::ZanthorS {

std::string OTPAuthenticationHistory::ToString() const {
    return engine::Format("[OTPAuthenticationHistory] GameCode({0}), PlayerId({1}), CreationDate({2})", GameCode,
                          PlayerID, CreationData);
}

std::string OTPInfo::ToString() const {
    std::string history;
    // The separator goes before each entry but the first: two entries give "first, second", and an
    // empty list gives "".
    for (const OTPAuthenticationHistory& entry : OTPAuthenticationHistoryList)
        history += (history.empty() ? "" : ", ") + entry.ToString();
    return engine::Format("[OTPInfo] PlayerId({0}), Region({1}), otpAuthenticationHistoryList({2})", PlayerID, Region,
                          history);
}

std::string RestrictOTPInput::ToString() const {
    return engine::Format("[RestrictOTPInput] FailCount({0}), RetryDateTime({1})", FailCount, RetryDateTime);
}

} // namespace game::ZanthorS
