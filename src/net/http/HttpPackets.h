/// What every command of the game server is made of: a request and its reply.
///
///     struct SellItemRequest : HttpRequestPacket {
///         HTTP_REQUEST(SellItemRequest, "SellItem", .hideIndicator = true)
///         std::int64_t itemNo = 0;
///     };
///     struct SellItemResponse : HttpResponsePacket {
///         HTTP_RESPONSE(SellItemResponse)
///         std::int64_t gold = 0;
///     };
///     // In the source, one line each. Fields travel in this order, after those of the bases.
///     CLASS_TABLE(SellItemRequest, FIELD(itemNo))
///     CLASS_TABLE(SellItemResponse, FIELD(gold))
#pragma once

#include "engine/classes/ClassTable.h"
#include "records/Base64String.h"

#include <cstdint>
#include <string>
#include <string_view>

/// First thing in a request: its command, then those RequestOptions that differ from the default.
#define HTTP_REQUEST(Type, commandName, ...)                                                                           \
    ENGINE_DERIVED_RECORD(Type, ::game::HttpRequestPacket)                                                             \
    static constexpr const char* NAME = commandName;                                                                   \
    Type() : HttpRequestPacket(NAME, {__VA_ARGS__}) {}                                                                 \
    const ::engine::ClassTable& PacketClass() const override {                                                         \
        return Class();                                                                                                \
    }

#define HTTP_RESPONSE(Type) ENGINE_DERIVED_RECORD(Type, ::game::HttpResponsePacket)

namespace game {

/// How often SessionManager::RequestHttpPostWithCooltime lets a command through.
enum class CooltimeType {
    None,
    Time, ///< after the seconds of the game's setting "REQUEST_COOLTIME_" + command
    OnceADay,
};

/// How a request is sent. None of it travels.
struct RequestOptions {
    bool hideIndicator = false;
    bool doNotRetry = false; ///< a failure ends it at once, and the player isn't told
    CooltimeType cooltimeType = CooltimeType::None;
};

/// The codes of the failures that the client makes itself.
namespace ClientError {
inline constexpr const char* GivenUp = "E9999999";
inline constexpr const char* Unreadable = "E9999998";
inline constexpr const char* NotRetried = "E1234567";
} // namespace ClientError

struct HttpPacketHeader {
    ENGINE_RECORD(HttpPacketHeader)

    HttpPacketHeader() = default;
    explicit HttpPacketHeader(std::string name) : command(std::move(name)) {}
    HttpPacketHeader(const HttpPacketHeader&) = default;
    HttpPacketHeader(HttpPacketHeader&&) = default;
    HttpPacketHeader& operator=(const HttpPacketHeader&) = default;
    HttpPacketHeader& operator=(HttpPacketHeader&&) = default;
    virtual ~HttpPacketHeader() = default;

    std::string command;
};

struct HttpRequestPacket : HttpPacketHeader, RequestOptions {
    ENGINE_DERIVED_RECORD(HttpRequestPacket, HttpPacketHeader)

    HttpRequestPacket() = default;
    explicit HttpRequestPacket(std::string name, RequestOptions options = {})
        : HttpPacketHeader(std::move(name)), RequestOptions(options) {}

    /// The table by which the request is written.
    virtual const engine::ClassTable& PacketClass() const { return Class(); }

    // The session replaces the first two once it exists, and the last always.
    std::string sessID;
    std::int64_t userNo = 0;
    std::string cKey;
};

struct HttpResponsePacket : HttpPacketHeader {
    ENGINE_DERIVED_RECORD(HttpResponsePacket, HttpPacketHeader)

    std::int32_t err = 0; ///< -1 where the client made the reply itself
    std::string desc;     ///< the code of a failure, which is also the id of its text
    std::int64_t now = 0; ///< the server's time, seconds since 1970

    /// Why the account is blocked, for the player.
    const std::string& blockMsg() const { return m_blockMsg.Get(); }
    void SetBlockMsg(const std::string& text) { m_blockMsg.Set(text); }

    bool IsSuccess() const { return err == 0; }
    bool IsFail() const { return err != 0; }
    bool IsAccountBlocked() const { return !blockMsg().empty(); }
    bool HasError(std::string_view errorDesc) const { return desc == errorDesc; }

private:
    Base64String m_blockMsg;
};

} // namespace game
