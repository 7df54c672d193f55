/*
 * Checks that compressing and Base64 encoding can be undone, and that input which can't be handled
 * gives an empty result instead of an exception.
 */
#include "core/text/CompressUtil.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(CompressUtil, BlocksComeBack) {
    const std::string bytes(1000, 'x');
    const auto block = CompressUtil::Compress(bytes);
    ASSERT_TRUE(block);
    EXPECT_LT(block->size(), 100u);
    EXPECT_EQ(CompressUtil::Decompress(*block), bytes);
    EXPECT_EQ(CompressUtil::Base64DecodingAndDecompress(*CompressUtil::CompressAndBase64Encoding(bytes)), bytes);
}

TEST(CompressUtil, RefusesWhatGrows) {
    // A single byte would take more room compressed, and that counts as failure.
    EXPECT_FALSE(CompressUtil::Compress("x"));
    EXPECT_FALSE(CompressUtil::CompressAndBase64Encoding(""));
}

TEST(CompressUtil, RefusesDamagedBlocks) {
    const std::string huge = "\xFF\xFF\xFF\xFF\x0F"
                             "abc"; // promises 4 GB
    for (const std::string& block : {std::string(), std::string("random bytes"), huge}) {
        EXPECT_FALSE(CompressUtil::Decompress(block)) << block;
    }
}

TEST(CompressUtil, Base64) {
    // The literal is split because "a" is a hexadecimal digit and would be read as part of the
    // escape. The first three bytes are four groups of six bits, each 62, hence "++++".
    const std::string bytes = "\xFB\xEF\xBE"
                              "a";
    EXPECT_EQ(CompressUtil::Base64Encode(bytes), "++++YQ==");
    // Spaces stand for plus signs, padding may be missing and line breaks are skipped.
    for (const char* text : {"++++YQ==", "    YQ==", "++++YQ", "++++\r\nYQ==\n"}) {
        EXPECT_EQ(CompressUtil::Base64Decode(text), bytes) << text;
    }
    // Among these are a single leftover character, text after the padding and the "-" of the URL
    // alphabet.
    for (const char* wrong : {"", "\n", "YWJjZ", "YQ==YQ==", "Y===", "YW!j", "YWJj----"}) {
        EXPECT_FALSE(CompressUtil::Base64Decode(wrong)) << wrong;
    }
}

} // namespace
} // namespace game
