// The literal bytes of messages and frames are protoc's; those of relay commands are worked out by hand.
#include "engine/base/Error.h"
#include "engine/base/NullableText.h"
#include "net/http/MessageListener.h"
#include "net/packets/ChatPackets.h"
#include "net/packets/RelayPackets.h"
#include "net/tcp/NetworkUtility.h"
#include "net/tcp/PacketCompress.h"
#include "net/tcp/TcpFrames.h"
#include "records/server/InventoryRecords.h"

#include <gtest/gtest.h>
#include <random>

namespace game {
namespace {

using engine::TypeOf;
using engine::Vector3;

// Reads two hex digits for each byte. Blanks may stand between pairs to set fields apart, but one
// inside a pair would shift the reading of what follows.
std::string Bytes(std::string_view hex) {
    std::string bytes;
    for (size_t place = 0; place < hex.size(); place += hex[place] == ' ' ? 1 : 2)
        if (hex[place] != ' ') bytes += static_cast<char>(std::stoi(std::string(hex.substr(place, 2)), nullptr, 16));
    return bytes;
}

// Compares bytes in both directions, so the message types need no comparison of their own. The
// ASSERT leaves this helper but not the test that called it.
template <class Message>
void ExpectForm(const Message& message, std::string_view hex) {
    EXPECT_EQ(ProtoBuf::Encode(message), Bytes(hex)) << Message::Class().name;
    const std::optional<Message> read = ProtoBuf::Decode<Message>(Bytes(hex));
    ASSERT_TRUE(read) << hex;
    EXPECT_EQ(ProtoBuf::Encode(*read), Bytes(hex));
}

TEST(ProtoBuf, MessagesHaveTheBytesOfTheReferenceCompiler) {
    // 08 is field 1, and ac02 is 300 in groups of seven bits, lowest first: 44 + 2 * 128. The
    // empty nick is still written as 1200, and so is field 4 as 2000, though it was not set here.
    ExpectForm(ChatReqLogin{.userNo = 300, .nick = "", .key = "k", .pid = "p"}, "08ac0212001a016b20002a0170");
    ExpectForm(ChatResDenyFriendlyMatch{.targetUserNo = 7}, "0807");
    // A negative number is widened to 64 bits before it is written, so -1 takes ten bytes. In the
    // line above, the reason that was not set leaves no trace.
    ExpectForm(ChatResDenyFriendlyMatch{.targetUserNo = 7, .reason = -1}, "080710ffffffffffffffffff01");
    // The list is packed: one key, a length of 3 bytes, then 1 as 01 and 128 as 8001. An empty
    // list writes nothing at all.
    ExpectForm(ChatResOnlineUser{.userNo = {1, 128}}, "0a03018001");
    ExpectForm(ChatResOnlineUser{}, "");
    ExpectForm(ChatResSystemNotice{.noticeType = 1,
                                   .localeMessage = {{.locale = "a", .message = ""}, {.locale = "b", .message = "c"}}},
               "080112050a0161120012060a0162120163");
}

TEST(ProtoBuf, SkipsWhatItDoesNotKnowAndRefusesWhatIsAmiss) {
    // 7a is field 15 with a length, which the message does not have; it is stepped over by its
    // length and roomNo is still found behind it.
    EXPECT_EQ(ProtoBuf::Decode<ChatResJoinRoom>(Bytes("7a0161 0805")).value().roomNo, 5);
    EXPECT_EQ(ProtoBuf::Decode<ChatResOnlineUser>(Bytes("0801 0802")).value().userNo.size(), 2u) << "not packed";
    // In order: roomNo is missing, its value is missing, its value breaks off, it has a length
    // where a number belongs, an unknown field claims 5 bytes that are not there, and a field has
    // the number 0.
    for (const char* amiss : {"", "08", "0880", "0a0161", "0805 7a05", "00"})
        EXPECT_FALSE(ProtoBuf::Decode<ChatResJoinRoom>(Bytes(amiss))) << amiss;
}

TEST(TcpFrames, AreFoundHoweverTheStreamIsCut) {
    const std::string frame = MakeFrame("Chat", Bytes("010203"), "ke");
    // 0f counts the 15 bytes behind it: 8 for the header with the command and 7 for the body.
    // Texts are XORed with the key, which starts anew for each of them: 'C' ^ 'k' is 43 ^ 6b = 28,
    // and the body's 01 ^ 6b is 6a.
    EXPECT_EQ(frame, Bytes("0f 0a060a04280d0a11 12050a036a6768"));

    // "kk" scrambles to a byte 0, and the long one has a prefix of two bytes.
    const std::string stream = frame + MakeFrame("kk", "", "ke") + MakeFrame("Long", std::string(300, 'x'), "ke");
    // Single bytes also cut the long frame's prefix in two, so the parser has to keep an
    // unfinished length from one call to the next.
    for (const size_t chunk : {size_t(1), size_t(7), stream.size()}) {
        FrameParser parser("ke");
        std::vector<ProtoBufPacket> packets;
        for (size_t start = 0; start < stream.size(); start += chunk)
            ASSERT_TRUE(parser.Parse(std::string_view(stream).substr(start, chunk), packets));
        ASSERT_EQ(packets.size(), 3u) << chunk;
        EXPECT_EQ(packets[0].body.datas, Bytes("010203"));
        EXPECT_EQ(packets[1].header.command, "kk");
        EXPECT_EQ(packets[2].body.datas, std::string(300, 'x'));
    }
}

TEST(TcpFrames, ADamagedOneIsDroppedAndAnImpossibleLengthEndsTheConnection) {
    std::vector<ProtoBufPacket> packets;
    FrameParser parser("ke");
    // The first frame has a sound length of 2 but an empty header, so it is dropped without ending
    // the connection. The whole frame A behind it waits in the parser and comes out with B on the
    // next call, which makes two packets.
    EXPECT_TRUE(parser.Parse(Bytes("02 0a00") + MakeFrame("A", "", "ke"), packets));
    EXPECT_TRUE(packets.empty());
    EXPECT_TRUE(parser.Parse(MakeFrame("B", "", "ke"), packets));
    EXPECT_EQ(packets.size(), 2u);
    // The first is 1 + 64 * 16384 = 1048577, one more than a mebibyte; the second is 2147483647,
    // the largest signed 32-bit number; the third has five bytes that each promise another.
    for (const char* prefix : {"818040", "ffffffff07", "8080808080"})
        EXPECT_FALSE(FrameParser("ke").Parse(Bytes(prefix), packets)) << prefix;
}

enum class Element : std::int32_t { Fire = 5 };

// The base part of Hit. On the wire it stands behind Hit's own fields; element arrives, while size
// is not sent and reads back as 0.
struct Blow {
    ENGINE_RECORD(Blow)
    Element element{};
    std::int32_t size = 0;
};
CLASS_TABLE(Blow, FIELD(element), FIELD(size))

struct Hit : Blow {
    // Brings the special cases of the relay's form together: a compressed field, a field that is
    // not sent, a list with absent texts, and attacker, which is missing from the table and
    // travels through the two packet functions instead.
    ENGINE_DERIVED_RECORD(Hit, Blow)
    float ratio = 0;
    float stiffness = 0;
    std::vector<engine::NullableText> words;
    std::uint16_t attacker = 0;

    void EncodePacket(std::string& bytes) const { PacketConverter::ConvertToBytes(attacker, bytes); }
    void DecodePacket(BytesBuffer& buffer) { attacker = buffer.Take<std::uint16_t>(); }
    void OnHit(std::int32_t index, const std::string& name, const Hit& hit) {}
};
// A mark belongs to the member before it, so the order of these entries carries meaning. The
// fixture also relies on the parameter's mark standing directly behind OnHit.
CLASS_TABLE(Hit, FIELD(ratio), COMPRESSED_FIELD(PacketCompressFloatToShort2Decimal), FIELD(stiffness), NO_ENCODE_PACKET,
            FIELD(words), METHOD(EncodePacket), ENCODE_PACKET_FUNC, METHOD(DecodePacket), DECODE_PACKET_FUNC,
            METHOD(OnHit), COMPRESSED_PARAMETER(0, PacketCompressIntegerToShort))

class RelayCommand : public testing::Test {
protected:
    bool Decode(std::string_view bytes, PacketArguments& values) const {
        // The arguments begin at byte 6, behind a 16-bit number and a float.
        return PacketHelper::ToPacket(m_handler->Parameters(), bytes, 6, m_attributes, values);
    }

    const engine::Member* m_handler = Hit::Class().FindMethod("OnHit");
    const engine::Member* m_attributes[3] = {m_handler + 1};
    // After those 6 bytes come index 3 as a short, "ab" behind its length, and the Hit: ratio 1.5
    // as 150, then 3 places for words of which 1 is filled, "a", the element 5 in four bytes, and
    // attacker 9 last.
    const std::string m_bytes = Bytes("0700 0000c03f 0300 02006162 9600 03000100 010061 05000000 0900");
};

TEST_F(RelayCommand, TravelsWithoutAWordOfItsTypes) {
    Hit hit;
    hit.element = Element::Fire;
    hit.size = 1;
    hit.ratio = 1.5f;
    hit.stiffness = 2;
    hit.words = {"a", std::nullopt, "b"};
    hit.attacker = 9;
    const std::int32_t index = 3;
    const std::string name = "ab";
    const PacketValue arguments[] = {index, name, hit};
    const auto encode = [&](PacketValues sent) {
        return PacketHelper::ToBytes(m_attributes, std::initializer_list<PacketValue>{std::uint16_t(7), 1.5f, sent});
    };
    EXPECT_EQ(encode(arguments), m_bytes);
    // With two arguments for three parameters the marks are not applied, so index takes four bytes
    // instead of two.
    EXPECT_EQ(encode(PacketValues(arguments).first(2)), Bytes("0700 0000c03f 03000000 02006162"))
        << "not as many: plain";
    const ChatResJoinRoom message;
    EXPECT_THROW(PacketHelper::ToBytes({}, std::initializer_list<PacketValue>{message}), engine::Error)
        << "it has another form";

    PacketArguments values;
    ASSERT_TRUE(Decode(m_bytes, values));
    EXPECT_EQ(*static_cast<const std::int32_t*>(values.Addresses()[0]), 3);
    EXPECT_EQ(*static_cast<const std::string*>(values.Addresses()[1]), "ab");
    const Hit& read = *static_cast<const Hit*>(values.Addresses()[2]);
    // stiffness was 2 and size was 1 when sent; neither is on the wire, so both keep their
    // defaults.
    EXPECT_EQ(std::tuple(read.ratio, read.stiffness, read.element, read.size, read.attacker),
              std::tuple(1.5f, 0.0f, Element::Fire, 0, std::uint16_t(9)));
    // Writing stops at the first absent text. The \"b\" behind it is lost, but the list keeps its
    // length of 3.
    EXPECT_EQ(read.words, (std::vector<engine::NullableText>{"a", std::nullopt, std::nullopt}));
}

TEST_F(RelayCommand, WhatAPeerSendsNeverReachesPastItsEnd) {
    for (size_t length = 0; length < m_bytes.size(); ++length) {
        PacketArguments values;
        EXPECT_FALSE(Decode(m_bytes.substr(0, length), values)) << length;
    }
    PacketArguments overfull;
    // Sound in its lengths, but words announces 1 place and then 2 texts, so the second would be
    // written behind the list's end.
    EXPECT_FALSE(Decode(Bytes("0700 0000c03f 0300 0000 9600 01000200 0000 0000 05000000 0900"), overfull));

    // The sanitizers judge these.
    ResJoinRoom room;
    room.roomUsers.emplace_back().medals.resize(2);
    // A fixed seed repeats the same damage on each run. The results are ignored because damaged
    // bytes may still be readable.
    std::mt19937 random(1);
    for (int round = 0; round < 3000; ++round) {
        std::string bytes[] = {m_bytes, ProtoBuf::Encode(room), MakeFrame("Chat", m_bytes, "ke")};
        for (std::string& damaged : bytes)
            for (int count = 0; count < 2; ++count)
                damaged[random() % damaged.size()] = static_cast<char>(random());
        PacketArguments values;
        std::vector<ProtoBufPacket> packets;
        Decode(bytes[0], values);
        ProtoBuf::Decode<ResJoinRoom>(bytes[1]);
        FrameParser("ke").Parse(bytes[2], packets);
    }
}

// Checks the bytes, then decodes them over the original value, so what is returned is what a
// receiver would hold.
template <class T>
T ThroughCompressor(const std::string& form, T value, std::string_view hex) {
    const FieldCompress& compressor = FieldCompress::For("PacketCompress" + form, *TypeOf<T>());
    std::string bytes;
    compressor.encode(&value, bytes);
    EXPECT_EQ(bytes, Bytes(hex)) << form;
    BytesBuffer buffer(bytes);
    compressor.decode(buffer, &value);
    return value;
}

TEST(PacketCompress, CutsTowardsZeroAndWraps) {
    // 40000 is 9c40, low byte first; as a signed short that is 40000 - 65536 = -25536.
    EXPECT_EQ(ThroughCompressor("FloatToShort", 40000.0f, "409c"), -25536.0f);
    EXPECT_EQ(ThroughCompressor("FloatToShort", -1.9f, "ffff"), -1.0f);
    EXPECT_EQ(ThroughCompressor("FloatToShort", std::nanf(""), "0000"), 0.0f);
    EXPECT_EQ(ThroughCompressor("FloatToShort1Decimal", 12.34f, "7b00"), 123 * 0.1f);
    // The float product of 0.29f and 100 rounds to 29. In double it would be 28.999999 and be cut
    // to 28.
    EXPECT_EQ(ThroughCompressor("FloatToShort2Decimal", 0.29f, "1d00"), 29 * 0.01f);
    EXPECT_EQ(ThroughCompressor("IntegerToShort", -2, "feff"), -2);
    EXPECT_EQ(ThroughCompressor("IntegerToByte", -1, "ff"), 255);
    EXPECT_EQ(ThroughCompressor("IntegerToByte", Element::Fire, "05"), Element::Fire);
    // fffe is 65534, twice the largest short, which a signed short holds as -2. So the result is
    // not expected to equal the vector.
    ThroughCompressor("Vector3ToNormalize", Vector3(2, 0, 0), "feff00000000");
    EXPECT_EQ(ThroughCompressor("Vector3ToPosition", Vector3(), "0000000000000000"), Vector3());
    // The position is a direction and a length: 0.6 and 0.8 of 32767 are 4ccc and 6665, and 01f4
    // is 500 for a length of 5. The angles 16380 and 49140 are 90 and 270 degrees at 182 steps
    // each, so one to the left is sent as 270 and not as -90.
    for (const auto& [form, value, hex] : {std::tuple("Vector3ToPosition", Vector3(3, 0, 4), "cc4c00006566f401"),
                                           std::tuple("Vector3ToYAngle", Vector3(1, 0, 0), "fc3f"),
                                           std::tuple("Vector3ToYAngle", Vector3(-1, 0, 0), "f4bf")})
        EXPECT_LT(engine::Distance(ThroughCompressor(form, value, hex), value), 0.001f) << hex;
    EXPECT_THROW(FieldCompress::For("PacketCompressFloatToShort", *TypeOf<std::string>()), engine::Error);
}

TEST(NetworkUtility, TheRelaysRecordsBecomeTheClients) {
    // The values differ from each other, so two members swapped on the way would show.
    const stMedalInfo sent{.slot = 1,
                           .medalNo = 2,
                           .fennikID = 3,
                           .rank = 4,
                           .lv = 5,
                           .exp = 6,
                           .eSlot = 7,
                           .sSlot = 8,
                           .costumeID = 9,
                           .skills = "1.2",
                           .skillp = 10};
    auto back = NetworkUtility::ReplaceProtoBufPacketToClass<stMedalInfo>(
        NetworkUtility::ReplaceProtoBufPacketToClass<MedalInfo>(sent));
    // slot does not survive the way there and back, so it is put back before the bytes are
    // compared.
    back.slot = sent.slot;
    EXPECT_EQ(ProtoBuf::Encode(back), ProtoBuf::Encode(sent));
    const stItemInfo item{.isn = 1, .itemID = 2, .qty = 3, .grade = 4, .encLv = 5, .opt = "6"};
    EXPECT_EQ(ProtoBuf::Encode(NetworkUtility::ReplaceProtoBufPacketToClass<stItemInfo>(
                  NetworkUtility::ReplaceProtoBufPacketToClass<ItemInfo>(item))),
              ProtoBuf::Encode(item));
}

} // namespace
} // namespace game
