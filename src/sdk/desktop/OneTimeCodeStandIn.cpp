// The native side of the one-time codes, among the device's local players. A code is stored as its digest alone.

#include "core/time/DateTime.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/ConfigurationStandIn.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/desktop/KeyStore.h"
#include "sdk/desktop/StandIns.h"

#include <ctime>

namespace game::Desktop {

// Times are seconds since 1970.

struct IssuedCode {
    ENGINE_RECORD(IssuedCode)
    std::string digest;
    std::string playerId;
    std::int64_t expires = 0;
    std::int64_t used = 0; ///< 0 while it isn't
};

// failCount and restrictedUntil belong to the device, not to a player, so switching players
// doesn't lift a restriction.
struct OneTimeCodesState {
    ENGINE_RECORD(OneTimeCodesState)
    static constexpr const char* Section = "oneTimeCodes";
    // Used codes stay, as CodeHistory is drawn from them; a player's unused one goes when the next
    // is issued.
    std::vector<IssuedCode> codes;
    std::int32_t failCount = 0;
    std::int64_t restrictedUntil = 0;
};

CLASS_TABLE_NAMED("Desktop.IssuedCode", IssuedCode, FIELD(digest), FIELD(playerId), FIELD(expires), FIELD(used))
CLASS_TABLE_NAMED("Desktop.OneTimeCodesState", OneTimeCodesState, FIELD(codes), FIELD(failCount),
                  FIELD(restrictedUntil))

namespace {

using ZanthorS::Result;

constexpr std::int32_t MostWrongCodes = 5;
constexpr std::int64_t RestrictionSeconds = 600;

std::string CodeDateText(std::int64_t seconds) {
    return DateTime::FromSeconds(seconds).ToText("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}");
}

// Lists the player's codes that were used within the period, 30 days unless set otherwise;
// creationDate holds the time of use. An unused code has 0 there and is left out by a test of its
// own, whatever the period.
engine::JsonValue CodeHistory(const OneTimeCodesState& state, const std::string& playerId) {
    const SdkSettings& settings = SdkSettings::Current();
    const std::int64_t since = std::time(nullptr) - settings.otpHistoryPeriod * DaySeconds;
    engine::JsonValue history = engine::JsonValue::List();
    for (const IssuedCode& code : state.codes)
        if (code.playerId == playerId && code.used != 0 && code.used >= since)
            history.Add(Keys(
                {{"gameCode", settings.gameCode}, {"playerId", playerId}, {"creationDate", CodeDateText(code.used)}}));
    return history;
}

// Gives the player a new code in place of an unused one, so at most one is open per player. The
// plain code goes into the reply alone; the state gets its digest.
void IssueCode(std::int32_t handlerNum) {
    const SdkSettings& settings = SdkSettings::Current();
    // Without the digits and letters that look alike.
    const std::string otp = RandomText(std::clamp(settings.otpLength, 4, 32), "23456789ABCDEFGHJKLMNPQRSTUVWXYZ");
    // With a life of 24 hours the code expires 86400 seconds from now; the 64-bit factor keeps a
    // large setting from overflowing.
    const IssuedCode issued{KeyFor("code " + otp), Accounts::PlayerId(),
                            std::time(nullptr) + settings.otpLifeCycle * std::int64_t{3600}};
    DeviceState::Change<OneTimeCodesState>([&](OneTimeCodesState& state) {
        std::erase_if(state.codes,
                      [&](const IssuedCode& code) { return code.playerId == issued.playerId && !code.used; });
        state.codes.push_back(issued);
        Reply(handlerNum, Success(),
              Keys({{"otp", otp}, {"otpAuthenticationHistoryList", CodeHistory(state, issued.playerId)}}));
    });
}

/// The entered code, if it is good. Otherwise this answers the call, and counts a wrong one.
IssuedCode* EnterCode(OneTimeCodesState& state, const std::string& otp, std::int32_t handlerNum) {
    const std::int64_t now = std::time(nullptr);
    const auto refuse = [&](std::int32_t code, const char* message, std::int32_t detailCode) {
        // Worked out when refusing, so the reply to the fifth wrong code already names the retry
        // time.
        const NativeText retry = now < state.restrictedUntil ? CodeDateText(state.restrictedUntil) : NativeText();
        Reply(handlerNum, Failure(code, message, detailCode),
              Keys({{"restrictOTPInput", Keys({{"failCount", state.failCount}, {"retryDateTime", retry}})}}));
        return nullptr;
    };
    // While the restriction lasts, even a right code is refused, and nothing is counted.
    if (now < state.restrictedUntil)
        return refuse(Result::OTP_INPUT_RESTRICT, "Too many wrong codes", Result::DETAIL_OTP_INPUT_RESTRICTED);

    // KeyFor gives the same digest for the same text, so an entered code is found without the
    // plain one being stored. The "code " prefix has to match that of IssueCode.
    const auto code = std::ranges::find(state.codes, KeyFor("code " + otp), &IssuedCode::digest);
    if (code == state.codes.end() || code->used) {
        // The count goes on after a restriction, so wrong codes 5, 10 and 15 each bring 600
        // seconds; UseCode sets it back to 0. An expired code isn't counted.
        if (++state.failCount % MostWrongCodes == 0) state.restrictedUntil = now + RestrictionSeconds;
        return refuse(Result::OTP_IS_NOT_VALID, "The code is not valid", Result::DETAIL_OTP_INVALID);
    }
    if (now >= code->expires)
        return refuse(Result::OTP_WAS_EXPIRED, "The code has expired", Result::DETAIL_OTP_WAS_EXPIREXD);
    // Points into state.codes, so it holds only within the caller's Change and while the list
    // keeps its elements.
    return &*code;
}

void TellAboutCode(const std::string& otp, std::int32_t handlerNum) {
    DeviceState::Change<OneTimeCodesState>([&](OneTimeCodesState& state) {
        const IssuedCode* code = EnterCode(state, otp, handlerNum);
        // Leaving early still saves the record, and with it the count that EnterCode raised.
        if (!code) return;
        const engine::JsonValue info = Keys({{"otp", otp},
                                             {"playerId", code->playerId},
                                             {"region", Accounts::Region},
                                             {"otpAuthenticationHistoryList", CodeHistory(state, code->playerId)}});
        Reply(handlerNum, Success(), Keys({{"otpInfo", info}}));
    });
}

void UseCode(const std::string& otp, std::int32_t handlerNum) {
    DeviceState::Change<OneTimeCodesState>([&](OneTimeCodesState& state) {
        IssuedCode* code = EnterCode(state, otp, handlerNum);
        if (!code) return;
        code->used = std::time(nullptr);
        state.failCount = 0;
        // The accounts are another section, so this nested change isn't overwritten when the outer
        // one writes its record.
        Accounts::SwitchTo(code->playerId);
        Reply(handlerNum);
    });
}

} // namespace

void AddOneTimeCodes(NativeRegistry& natives) {
    natives.Class(NativeNames::Kit("Session"))
        .Static("ztg_session_issueOTP", &IssueCode)
        .Static("ztg_session_requestOTPInfo", &TellAboutCode)
        .Static("ztg_session_copyPlayerIdWithOTP", &UseCode);
}

} // namespace game::Desktop
