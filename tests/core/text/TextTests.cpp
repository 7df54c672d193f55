/*
 * Pins the results of the text helpers: CSV, splitting, hashing, number and enumeration parsing,
 * escaping and JSON lookup. The functions keep no state between tests, so each case is an input
 * with its exact output. Many cases are about bad input, where the helpers differ: some drop the
 * part, some return an empty or default value, and some throw engine::Error.
 */
#include "core/text/Csv.h"
#include "core/text/Hashing.h"
#include "core/text/JsonValues.h"
#include "core/text/StringExtension.h"
#include "core/text/TextFunctions.h"
#include "core/util/IntExtention.h"
#include "core/util/NetworkStatics.h"
#include "engine/base/Error.h"

#include <numeric>

#include <gtest/gtest.h>

namespace game {

// The small underlying type and the gap between 0 and 3 are used below for numbers that don't fit
// and numbers without a member.
enum class Fruit : std::int8_t { Apple = 0, Pear = 3 };
ENGINE_ENUM(Fruit)
ENUM_TABLE(Fruit, MEMBER(Apple), MEMBER(Pear))

namespace {

using namespace std::chrono_literals;

struct Harvest {
    ENGINE_RECORD(Harvest)
    engine::NullableText farmer;
    Fruit fruit = Fruit::Apple;
    float weight = 0.0f;
    bool isRipe = false;
};
CLASS_TABLE(Harvest, FIELD(farmer), FIELD(fruit), FIELD(weight), FIELD(isRipe))

TEST(Csv, WritesALineForEachRecord) {
    const std::vector<Harvest> harvests = {{"Ada", Fruit::Pear, 1.5f, true}, {}};
    // A missing text becomes an empty cell, an enumeration its member's name, and the last line
    // ends with a line break too.
    EXPECT_EQ(SundriesFunc::ToCsv(harvests), "farmer,fruit,weight,isRipe\nAda,Pear,1.5,True\n,Apple,0,False\n");
}

TEST(NetworkStatics, ShuffleKeepsEveryItem) {
    std::vector<int> items(30);
    std::iota(items.begin(), items.end(), 0);
    const std::vector<int> shuffled = NetworkCommon::Statics::Shuffle(items);
    // Would also fail if the items were shuffled in place. With 30 of them, the old order coming
    // up by chance is practically impossible.
    EXPECT_NE(shuffled, items);
    EXPECT_TRUE(std::ranges::is_permutation(shuffled, items));
}

TEST(StringExtension, SplitsLists) {
    using Numbers = std::vector<std::int32_t>;
    // Parts that aren't numbers are dropped, a space and a plus sign are accepted. Passing false
    // drops zeros as well.
    EXPECT_EQ(StringExtension::SplitAsIntArray("1,0,x, +3,", ','), (Numbers{1, 0, 3}));
    EXPECT_EQ(StringExtension::SplitAsIntArray("1,0,x,3", ',', false), (Numbers{1, 3}));
    EXPECT_TRUE(StringExtension::SplitAsLongArray("", ',').empty());

    const std::vector<std::pair<std::string, std::string>> pairs{{"a", "1"}, {"c", "2"}};
    // "b" has no value and is left out; of "c:2:9" the third part is ignored.
    EXPECT_EQ(StringExtension::SplitToPairValueInArray("a:1,b,c:2:9", ',', ':'), pairs);
    EXPECT_EQ(StringExtension::ToStringWithToken(Numbers{1, -2, 3}, "/"), "1/-2/3");
}

TEST(StringExtension, TakesParts) {
    // Negative positions count from the end. In SplitJoin both ends are included, so 1 to -2 of
    // four parts is "b" and "c". Positions outside throw.
    EXPECT_EQ(StringExtension::SplitTake("a/b/c", '/', -1), "c");
    EXPECT_THROW(StringExtension::SplitTake("a/b/c", '/', 3), engine::Error);
    EXPECT_EQ(StringExtension::SplitJoin("a/b/c/d", '/', "/", 1, -1), "b/c/d");
    EXPECT_EQ(StringExtension::SplitJoin("a/b/c/d", '/', "-", 1, -2), "b-c");
    EXPECT_EQ(StringExtension::SplitJoin("a/b", '/', "/", 0, 0), "a");
    EXPECT_THROW(StringExtension::SplitJoin("a/b", '/', "/", 1, 2), engine::Error);
    EXPECT_EQ(StringExtension::SubstringWithIndex("a/b/c", '/'), "b/c");
    EXPECT_EQ(StringExtension::SubstringWithLastIndex("a/b/c", '/'), "c");
    // Without the separator the result is empty, not the whole text.
    EXPECT_EQ(StringExtension::SubstringWithIndex("abc", '/'), "");
}

TEST(StringExtension, ComparesTexts) {
    // Two missing texts don't count as equal, unlike with the comparison of std::optional; two
    // empty ones do.
    EXPECT_FALSE(StringExtension::CustomEquals(std::nullopt, std::nullopt));
    EXPECT_TRUE(StringExtension::CustomEquals("", engine::NullableText("")));
    EXPECT_TRUE(StringExtension::Contains("Medal Box", "BOX", true));
    EXPECT_FALSE(StringExtension::Contains("Medal Box", "BOX", false));
}

TEST(IntExtention, TenThousandths) {
    EXPECT_FLOAT_EQ(IntExtention::MillionPercent(2500), 0.25f);
    // 12345 ten-thousandths are 1.2345, shown with two decimals.
    EXPECT_EQ(IntExtention::ToStringPercent(12345), "1.23");
}

TEST(NetworkStatics, ReadsDurations) {
    const struct {
        const char* text;
        std::chrono::milliseconds duration;
    } cases[] = {{"1D 12H", 36h}, {"1d2h30m", 26h + 30min}, {"90m", 90min}, {"0.5h", 30min}, {"7 2h 30", 2h}, {"", 0h}};
    for (const auto& [text, duration] : cases) {
        EXPECT_EQ(NetworkCommon::Statics::StringToTimeSpan(text), duration) << text;
    }
    EXPECT_THROW(NetworkCommon::Statics::StringToTimeSpan("xd"), engine::Error);
}

TEST(NetworkStatics, Lists) {
    EXPECT_EQ(NetworkCommon::Statics::MakeStringArray(std::vector<std::int64_t>{0, 5, 0, 7}), "5,7");
    // 1 * 65536 + 2: the first number goes above the lower 16 bits.
    EXPECT_EQ(NetworkCommon::Statics::MakeKey(1, 2), 65538);
    EXPECT_TRUE(NetworkCommon::Statics::AnyDuplicates(std::vector{1, 2, 1}));
    EXPECT_FALSE(NetworkCommon::Statics::AnyDuplicates(std::vector{1, 2}));
}

TEST(Hashing, TextHashes) {
    const std::pair<const char*, std::int32_t> cases[] = {
        {"abc", 3027024}, {"ABC", 2038608}, {"a.b", 27846104}, {"", 0}};
    for (const auto& [text, hash] : cases)
        EXPECT_EQ(SundriesFunc::MakeStringHash(text), hash) << text;
    // Past the 32nd character the shift starts again; the sum wraps.
    EXPECT_EQ(SundriesFunc::MakeStringHash(std::string(33, '1')), 5717712);

    // 23 * 31 + 97 = 810. The accented letter below counts as one character, 0xE9, not as its two
    // UTF-8 bytes.
    EXPECT_EQ(StringExtension::HashString("a"), 810u);
    EXPECT_EQ(StringExtension::HashString("\u00E9"), 23u * 31 + 0xE9);
}

TEST(Hashing, Md5AsHexadecimalText) {
    EXPECT_EQ(SundriesFunc::MD5Hash("abc"), "900150983cd24fb0d6963f7d28e17f72");
    // Each of the 16 bytes gives two digits, so leading zeros stay.
    EXPECT_EQ(SundriesFunc::HashBytes16ToHexString({}), std::string(32, '0'));
}

TEST(Hashing, ScramblingTwiceGivesTheBytesBack) {
    std::string bytes = "player one";
    SundriesFunc::XORByteArray(bytes, "\x01\x02\xFF");
    // 0x70 ^ 0x01 is "q", 0x6C ^ 0x02 is "n" and 0x61 ^ 0xFF is 0x9E. The key of three bytes
    // starts again for the rest.
    EXPECT_EQ(bytes.substr(0, 3), "qn\x9E");
    SundriesFunc::XORByteArray(bytes, "\x01\x02\xFF");
    EXPECT_EQ(bytes, "player one");
    // A byte 0x9E alone isn't valid UTF-8, so the text form yields the replacement character and
    // can't be turned back.
    EXPECT_EQ(SundriesFunc::XORString("a", "\xFF"), "\uFFFD");
}

TEST(TextFunctions, FormatsWithoutFailing) {
    EXPECT_EQ(SundriesFunc::SafeStringFormat("{0}/{1}", 3, "x"), "3/x");
    // A missing or null argument empties the whole result, not just its place.
    EXPECT_EQ(SundriesFunc::SafeStringFormat("{0} {1}", 3), "");
    EXPECT_EQ(SundriesFunc::SafeStringFormat("a{0}", engine::NullableText()), "");
    EXPECT_EQ(SundriesFunc::GetSafeString(std::nullopt, "none"), "none");
}

TEST(TextFunctions, TellsNumbers) {
    // Looks at the characters rather than at the value: "1.2.3" passes, while a sign or a leading
    // "e" doesn't.
    for (const char* number : {"12", "1.5", "1e5", "1.2.3"})
        EXPECT_TRUE(SundriesFunc::IsNumber(number)) << number;
    for (const char* other : {"", "-1", "e5", "12a"})
        EXPECT_FALSE(SundriesFunc::IsNumber(other)) << other;
}

TEST(TextFunctions, ReadsEnumerations) {
    EXPECT_EQ(SundriesFunc::ParseEnum<Fruit>("Pear"), Fruit::Pear);
    // A number is accepted without a member for it, as long as it fits. 300 exceeds the 8 bits,
    // and names must match in case. IsEnum, by contrast, wants a member.
    EXPECT_EQ(SundriesFunc::ParseEnum<Fruit>("99"), static_cast<Fruit>(99));
    for (const char* wrong : {"", "pear", "1.5", "-1", "300"}) {
        EXPECT_EQ(SundriesFunc::ParseEnum<Fruit>(wrong), std::nullopt) << wrong;
    }
    EXPECT_TRUE(SundriesFunc::IsEnum<Fruit>(3));
    EXPECT_FALSE(SundriesFunc::IsEnum<Fruit>(1));
}

TEST(TextFunctions, EscapesAndDecodes) {
    EXPECT_EQ(SundriesFunc::GetCustomEscapedText("a b+c/\u00E9~"), "a%20b%2Bc%2F%C3%A9~");
    EXPECT_EQ(SundriesFunc::ConvertByteArrayToUTF8String("\xEF\xBB\xBF"
                                                         "A"),
              "A");
    // The byte order mark is dropped in front of text but kept when it is all there is.
    EXPECT_EQ(SundriesFunc::ConvertByteArrayToUTF8String("\xEF\xBB\xBF"), "\uFEFF");
    EXPECT_EQ(SundriesFunc::ConvertByteArrayToUTF8String("a\xFFz"), "a\uFFFDz");
}

TEST(JsonValues, FindsTheFirstProperty) {
    const std::string json =
        R"({"a": {"id": "7", "x": [1, {"deep": -12.50}]}, "id": 8, "on": true, "no": null, "o": {}})";
    // The search goes in the order of the text and into nested objects and arrays, so the inner
    // "7" comes before the outer 8. Null, objects and missing names all give an empty text.
    const std::pair<const char*, const char*> cases[] = {{"id", "7"}, {"deep", "-12.5"}, {"on", "True"}, {"no", ""},
                                                         {"o", ""},   {"a", ""},         {"missing", ""}};
    for (const auto& [property, value] : cases)
        EXPECT_EQ(SundriesFunc::GetJsonValue(json, property), value) << property;

    // The first match decides even if it is null; the 5 further in isn't tried.
    EXPECT_EQ(SundriesFunc::GetJsonValue(R"({"id": null, "sub": {"id": 5}})", "id"), "");
    // The whole text has to be valid, even behind the value that is sought.
    EXPECT_EQ(SundriesFunc::GetJsonValue(R"({"id": 5, broken})", "id"), "");
    // Nesting this deep must be refused without exhausting the stack.
    EXPECT_EQ(SundriesFunc::GetJsonValue(std::string(1'000'000, '['), "id"), "");
    EXPECT_EQ(SundriesFunc::GetJsonValue("", "id"), "");
}

TEST(JsonValues, ReadsThemAsNumbers) {
    const std::string json =
        R"({"big": 9007199254740993, "text": "12", "f": 0.25, "yes": "yes", "one": 1, "off": "FALSE"})";
    // This is 2^53 + 1, which a double can't hold, so the number must not pass through one. It
    // doesn't fit 32 bits either, and reading it as an int gives 0.
    EXPECT_EQ(SundriesFunc::GetJsonValueLong(json, "big"), 9007199254740993);
    EXPECT_EQ(SundriesFunc::GetJsonValueInt(json, "big"), 0);
    EXPECT_EQ(SundriesFunc::GetJsonValueInt(json, "text"), 12);
    EXPECT_EQ(SundriesFunc::GetJsonValueFloat(json, "f"), 0.25f);
    EXPECT_TRUE(SundriesFunc::GetJsonValueBool(json, "one"));
    // A text that is no truth value counts as false, while the number 1 is true.
    EXPECT_FALSE(SundriesFunc::GetJsonValueBool(json, "yes"));
    EXPECT_FALSE(SundriesFunc::GetJsonValueBool(json, "off"));
}

} // namespace
} // namespace game
