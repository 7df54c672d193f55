/*
 * Holds the packet format against bytes that were made outside this code, so that an encoder and a
 * decoder that share a mistake can't agree with each other. Encode and Decode wrap the codec for
 * one command, and an empty optional means that it refused. The session ID and key are static
 * members, so what a test sets applies to the packets it codes afterwards.
 */
#include "net/http/PacketCodec.h"

#include "engine/content/json/JsonValue.h"
#include "tests/core/ClientFixture.h"

namespace game {
namespace {

// The literal bytes come from `openssl enc -aes-128-cbc -K KEY -iv KEY`; headers and the Snappy block were laid out by
// hand.
constexpr const char* SessionKey = "0123456789abcdef";

// Takes two digits for a byte, so the text needs an even number of them. Zero bytes are kept.
std::string FromHex(std::string_view hex) {
    std::string bytes;
    for (std::size_t at = 0; at < hex.size(); at += 2)
        bytes += static_cast<char>(std::stoi(std::string(hex.substr(at, 2)), nullptr, 16));
    return bytes;
}

std::optional<std::string> Encode(const char* command, std::string_view json) {
    return HTTPPacketEncoder(command).EncodePacket(engine::JsonValue::Parse(json).value());
}

// The command matters for reading too: it decides whether a reply is unpacked after decryption, as
// for Login, or not, as for RenewTime.
std::optional<std::string> Decode(const char* command, std::string_view bytes) {
    return HTTPPacketDecoder::DecodePacket(HTTPPacketEncoder(command), bytes);
}

using PacketCodecTest = ClientFixture;

TEST_F(PacketCodecTest, WritesRequestsByteForByte) {
    EXPECT_EQ(Encode("GetVersion", R"({"ver":"1.0.0"})"),
              FromHex("b1953fbdfab23dcd26d46b0a3c74ec543b7e36fbfb5e7743fcdac6611c349e77e7e0f14da2b293163a03f0a4d9332d17"
                      "0a0d0a0d83dff04aa60bac13c129ae8fd83a31f7"));
    EXPECT_EQ(Encode("Login", "{}"), std::nullopt) << "there is no session key yet";

    HTTPPacketEncoder::sessID = "S1";
    HTTPPacketEncoder::aesKey = SessionKey;
    EXPECT_EQ(Encode("Login", R"({"pID":"Ann"})"),
              FromHex("c898725d2a7ec96da7a551f55f06fcfa0a0d0a0d07ecb3bf1a5405360d41ff3e866e0fb6"));
}

TEST_F(PacketCodecTest, TheHeaderHoldsThreeBytesOfLengthUpToTheLimit) {
    HTTPPacketEncoder::sessID = "S";
    const HTTPPacketEncoder encoder("");
    // The length stands at the end with its lowest byte first: 0x012345 becomes 45 23 01.
    EXPECT_EQ(HTTPPacketDecoder::AESDecrypt(encoder.MakeHeader(0x012345).value(), HTTPPacketEncoder::promisedKey()),
              FromHex("fc015300452301"));
    // The two lengths are 16 bytes apart, one AES block: the first still fits, the next doesn't.
    EXPECT_TRUE(encoder.MakeHeader(0xFA300));
    EXPECT_FALSE(encoder.MakeHeader(0xFA310));
}

TEST_F(PacketCodecTest, ReadsReplies) {
    HTTPPacketEncoder::aesKey = SessionKey;
    const std::string encrypted = FromHex("91216c82eec72ec84a8a2e8cbffbd2fb");
    const std::string compressed = FromHex("22d9160e7076bf0b0b3b88980551e399");
    EXPECT_EQ(Decode("RenewTime", encrypted), R"({"err":0})");
    EXPECT_EQ(Decode("Login", compressed), R"({"a":"xxxxxxxxx"})");
    // Readable JSON is passed on as it stands, even for a command whose replies are otherwise
    // encrypted and compressed.
    EXPECT_EQ(Decode("Login", R"({"err":1})"), R"({"err":1})");
    EXPECT_EQ(Decode("Login", encrypted), std::nullopt) << "this one isn't compressed";

    // The key now has 24 characters instead of 16. Replies can still be read, but requests are
    // refused.
    HTTPPacketEncoder::aesKey += "and more";
    EXPECT_EQ(Decode("RenewTime", encrypted), R"({"err":0})");
    EXPECT_EQ(Encode("RenewTime", "{}"), std::nullopt);
}

TEST_F(PacketCodecTest, RefusesAReplyThatUnpacksBeyondTheLimit) {
    HTTPPacketEncoder::aesKey = SessionKey;
    // A sound block of 16 MiB and one byte: a letter, and copies of 64 bytes.
    std::string block = FromHex("818080080078");
    // 262,144 copies of 64 bytes make 16 MiB, and the letter before them is the byte too many. The
    // block itself takes three bytes per copy. The 3 must be given, because append would otherwise
    // stop at the zero byte.
    for (int copy = 0; copy < 16 * 1024 * 1024 / 64; ++copy)
        block.append("\xfe\x01\x00", 3);
    EXPECT_FALSE(Decode("Login", HTTPPacketEncoder::AESEncrypt(block, SessionKey).value()));
}

} // namespace
} // namespace game
