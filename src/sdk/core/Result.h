/// The outcome of an operation of the platform SDK.
#pragma once

#include "engine/base/NullableText.h"

#include <cstdint>

namespace game::ZanthorS {

// Pairs a general code, which decides success, with a finer detail code and a message. No method
// changes a result once it is made; only assigning another one does.
class Result {
public:
    static constexpr const char* ZANTHORS_DOMAIN = "ZANTHORS_DOMAIN";
    static constexpr const char* KAKAO_DOMAIN = "KAKAO_DOMAIN";
    static constexpr const char* GOOGLEPLUS_DOMAIN = "GOOGLEPLUS_DOMAIN";
    static constexpr const char* FACEBOOK_DOMAIN = "FACEBOOK_DOMAIN";
    static constexpr const char* NAVER_DOMAIN = "NAVER_DOMAIN";
    static constexpr const char* MSDK_DOMAIN = "MSDK_DOMAIN";

    static constexpr std::int32_t SUCCESS = 0;
    // In the positive codes the upper 16 bits are a group and the lower 16 a number within it:
    // 0x00060002 is number 2 of group 6.
    static constexpr std::int32_t UNKNOWN = 0x00010001;
    static constexpr std::int32_t SERVICE = 0x00010002;
    static constexpr std::int32_t NETWORK_UNAVAILABLE = 0x00010003;
    static constexpr std::int32_t TIMEOUT = 0x00010004;
    static constexpr std::int32_t USER_CANCELED = 0x00020001;
    static constexpr std::int32_t INVALID_TOKEN = 0x00020002;
    static constexpr std::int32_t NOT_AUTHENTICATED = 0x00030001;
    static constexpr std::int32_t INVALID_PARAM = 0x00030002;
    static constexpr std::int32_t NOT_SUPPORTED = 0x00030003;
    static constexpr std::int32_t PERMISSION = 0x00030004;
    static constexpr std::int32_t JSON_PARSING_FAIL = 0x00030005;
    static constexpr std::int32_t IN_PROGRESS = 0x00030006;
    static constexpr std::int32_t CONNECT_CHANNEL_OPTION_CHANNEL_CONNECTION_MODIFIED = 0x00050001;
    static constexpr std::int32_t CONNECT_CHANNEL_OPTION_USED_CHANNELID = 0x00050002;
    static constexpr std::int32_t CONNECT_CHANNEL_OPTION_NEW_CHANNELID = 0x00050003;
    static constexpr std::int32_t OTP_IS_NOT_VALID = 0x00060001;
    static constexpr std::int32_t OTP_WAS_EXPIRED = 0x00060002;
    static constexpr std::int32_t OTP_INPUT_RESTRICT = 0x00060003;
    // Negative, and so outside the grouping above. It equals DETAIL_PLAYERID_MOVED, so the number
    // alone doesn't tell which of the two fields it came from.
    static constexpr std::int32_t PLAYERID_MOVED = -101104;

    // Values for DetailCode(), not for Code(). They can't be computed from the codes: the one-time
    // code errors run invalid, expired, restricted above, but expired, restricted, invalid here.
    static constexpr std::int32_t DETAIL_PLAYERID_MOVED = -101104;
    static constexpr std::int32_t DETAIL_USED_CHANNELID = -102101;
    static constexpr std::int32_t DETAIL_NEW_CHANNELID = -102102;
    static constexpr std::int32_t DETAIL_OTP_WAS_EXPIREXD = -105100;
    static constexpr std::int32_t DETAIL_OTP_INPUT_RESTRICTED = -105101;
    static constexpr std::int32_t DETAIL_OTP_INVALID = -105102;

    // Counts as a success, since the code starts at 0; a failure needs one of the other
    // constructors.
    Result() = default;
    /// The detail code is 0 for a success and -1 otherwise.
    Result(engine::NullableText domain, std::int32_t code, engine::NullableText message)
        : Result(std::move(domain), code, code == SUCCESS ? 0 : -1, std::move(message)) {}
    // Stores both numbers as given, without checking that they agree: code 0 with detail code
    // -102101 is still a success.
    Result(engine::NullableText domain, std::int32_t code, std::int32_t detailCode, engine::NullableText message)
        : m_domain(std::move(domain)), m_code(code), m_detailCode(detailCode), m_message(std::move(message)) {}

    const engine::NullableText& Domain() const { return m_domain; }
    std::int32_t Code() const { return m_code; }
    std::int32_t DetailCode() const { return m_detailCode; }
    const engine::NullableText& Message() const { return m_message; }

    // Looks at the code alone; domain, detail code and message have no say.
    bool IsSuccess() const { return m_code == SUCCESS; }
    std::string ToString() const;

private:
    engine::NullableText m_domain;
    std::int32_t m_code = 0;
    std::int32_t m_detailCode = 0;
    engine::NullableText m_message;
};

} // namespace game::ZanthorS
