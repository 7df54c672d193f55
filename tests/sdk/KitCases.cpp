/*
 * Holds the one test body for all rows of KitCase, and the rows for ciphers, session,
 * configuration and game log. A row calls the SDK and passes one line of text to its report
 * function; the body waits for that line and compares it with the expected one. Rows of other
 * files run through the same body.
 */
#include "tests/sdk/KitCases.h"

#include "sdk/core/Log.h"
#include "sdk/desktop/GameLogStandIn.h"
#include "sdk/game/Configuration.h"

using namespace game;
using namespace game::ZanthorS;
using engine::Format;

TEST_P(KitCases, ReportsOnce) {
    // Shared with the report function, because a callback that is still registered may keep that
    // function after the test has ended.
    const auto reports = std::make_shared<std::vector<std::string>>();
    GetParam().run([reports](std::string seen) { reports->push_back(std::move(seen)); });
    WaitUntil([&] { return !reports->empty(); });
    // Two more frames give a second report the chance to arrive, which would make the list too
    // long.
    m_engine.RunFrames(2);
    EXPECT_EQ(*reports, std::vector<std::string>{GetParam().expected});
}

namespace {

using Report = KitCase::Report;

// The text has 13 bytes in UTF-8. AES pads them to 16 and RC4 keeps 13, which as Base64 makes the
// 24 and 20 characters expected; the keys have 16 and 5 bytes for 128 and 40 bits.
template <CipherType Type>
void RoundTrip(Report report) {
    Cipher cipher = *Session::GetInstance()->GetCipherData(Type);
    const engine::NullableText encrypted = cipher.Encrypt("안녕, world");
    report(Format("{0} {1} {2} {3}", cipher.ToString(), cipher.SecretKey()->size(), encrypted->size(),
                  cipher.Decrypt(encrypted)));
}

const KitCase CoreCases[] = {
    {"CipherAes", &RoundTrip<CipherType::AES_128_CBC>, "[Cipher] CipherType(AES_128_CBC) 16 24 안녕, world"},
    {"CipherRc4", &RoundTrip<CipherType::RC4_40>, "[Cipher] CipherType(RC4_40) 5 20 안녕, world"},
    {"SessionWorld",
     [](Report report) {
         Session& session = *Session::GetInstance();
         session.SetWorld("east");
         // Read before RemoveWorld, to be reported next to the missing one.
         const engine::NullableText world = session.GetWorld();
         session.RemoveWorld();
         report(Format("{0} {1} {2} {3} {4}", world, session.GetWorld().has_value(), session.GetJoinedCountryCode(),
                       std::ranges::count(*session.GetIPAddress(), '.'), session.GetConnectedChannelsByAuthServer()));
     },
     "east False KR 3 {}"},
    {"ConfigurationTexts",
     [](Report report) {
         using C = Configuration;
         // Each setter gets a letter of its own, so a value stored in the wrong place breaks the
         // "abcde".
         C::SetGameCode("a"), C::SetMarket("b"), C::SetCustomLanguage("c"), C::SetPORTAL2Url("d");
         C::SetLocalizedLevel("e"), C::SetLanguage(Language::Thai);
         report(Format("{0}{1}{2}{3}{4} {5} {6}", C::GetGameCode(), C::GetMarket(), C::GetCustomLanguage(),
                       C::GetPORTAL2Url(), C::GetLocalizedLevel(), engine::EnumText(C::GetLanguage()),
                       C::GetSDKVersion()));
     },
     "abcde Thai 1.0.0"},
    {"ConfigurationNumbers",
     [](Report report) {
         using C = Configuration;
         C::SetHttpTimeOutSec(1), C::SetOTPLength(2), C::SetOTPLifeCycle(3), C::SetOTPHistoryPeriod(4);
         report(Format("{0}{1}{2}{3}", C::GetHttpTimeOutSec(), C::GetOTPLength(), C::GetOTPLifeCycle(),
                       C::GetOTPHistoryPeriod()));
     },
     "1234"},
    {"ConfigurationFlags",
     [](Report report) {
         using C = Configuration;
         C::SetUsePush(false), C::SetUseFixedPlayerID(true), C::SetIsHiddenNoticeTitleBar(true);
         C::SetUseFacebookLoginViewInApp(false), C::SetIsInReview(true); // Android has neither
         // The last two come back as True and False, the opposite of what was set.
         report(Format("{0} {1} {2} {3} {4}", C::GetUsePush(), C::GetUseFixedPlayerID(), C::GetIsHiddenNoticeTitleBar(),
                       C::GetUseFacebookLoginViewInApp(), C::GetIsInReview()));
     },
     "False True True True False"},
    {"GameLogWithoutData",
     [](Report report) {
         Log::SendGameLog(1, 2, "7", nullptr);
         const Desktop::GameLog& log = Desktop::GameLogs().back();
         report(Format("{0}/{1} {2} {3}", log.logId, log.detailId, log.pcSeq, log.data.has_value()));
     },
     "1/2 7 False"},
};

} // namespace

// The names of the rows become the names of the tests, so they must be unique and made of letters,
// digits or underscores.
INSTANTIATE_TEST_SUITE_P(Core, KitCases, testing::ValuesIn(CoreCases), testing::PrintToStringParamName());
