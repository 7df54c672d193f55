/*
 * Checks the byte format from both sides: values written by ByteWriter must come back in the same
 * order from ByteReader, and damaged input must be refused. A failed read throws, names the byte
 * where it began and leaves the position there.
 */
#include <gtest/gtest.h>

#include "engine/base/ByteReader.h"
#include "engine/base/ByteWriter.h"

namespace engine {

TEST(Bytes, ReadsWhatWasWritten) {
    // A length of 300 does not fit into one byte, so the longer form of the length is used too.
    const std::string longText(300, 'x');
    ByteWriter writer;
    writer.WriteInt32(-2);
    writer.WriteUInt16(0x1234);
    writer.WriteFloat(0.5f);
    writer.WriteInt64(638448912012345671);
    writer.WriteText("é");
    writer.WriteText(longText);
    // The first number fills bytes 0 to 3, so byte 4 starts the second.
    EXPECT_EQ(writer.bytes()[4], 0x34) << "the low byte comes first";

    ByteReader reader(writer.bytes());
    EXPECT_EQ(reader.ReadInt32(), -2);
    EXPECT_EQ(reader.ReadUInt16(), 0x1234);
    EXPECT_EQ(reader.ReadFloat(), 0.5f);
    EXPECT_EQ(reader.ReadInt64(), 638448912012345671);
    EXPECT_EQ(reader.ReadText(), "é");
    EXPECT_EQ(reader.ReadText(), longText);
    EXPECT_EQ(reader.bytesLeft(), 0u);
}

TEST(Bytes, RefusesLengthsThatCannotBeTrue) {
    using namespace std::string_view_literals;
    const auto readInt = [](ByteReader& reader) { reader.ReadInt32(); };
    const auto readText = [](ByteReader& reader) { reader.ReadText(); };
    const auto readCount = [](ByteReader& reader) { reader.ReadCount(4); };
    const struct {
        std::string_view bytes;
        void (*read)(ByteReader&);
    } cases[] = {
        {"?\1\2\3"sv, readInt},
        {"?\5abcd"sv, readText},
        {"?\xFF"sv, readText},
        {"?\xFF\xFF\xFF\xFF\xFF\xFF\xFF"sv, readText},
        {"?\xFF\xFF\xFF\x7F"sv, readCount},
        {"?\xFF\xFF\xFF\xFF"sv, readCount},
        {"?\2\0\0\0abcdefg"sv, readCount},
    };
    for (const auto& each : cases) {
        ByteReader reader(each.bytes);
        reader.ReadUInt8();
        try {
            each.read(reader);
            ADD_FAILURE() << "read " << testing::PrintToString(each.bytes);
        } catch (const ByteReadError& error) {
            EXPECT_NE(std::string(error.what()).find("At byte 1 "), std::string::npos) << error.what();
            EXPECT_EQ(reader.position(), 1u);
        }
    }
}

} // namespace engine
