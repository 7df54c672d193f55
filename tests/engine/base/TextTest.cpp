/*
 * Strings here are UTF-8, while lengths and positions count UTF-16 units. The tests check the
 * conversions both ways, what takes the place of invalid input, and changes of case.
 */
#include <gtest/gtest.h>

#include "engine/base/TextCase.h"
#include "engine/base/Utf16.h"

namespace engine {

// The units are a at 0, é at 1, 한 at 2, the emoji's pair at 3 and 4, and b at 5. Two units from 2
// would end inside the pair, and that half is dropped. A start beyond the end gives an empty text.
TEST(Utf16, CountsConvertsAndCutsByUnits) {
    const std::string text = "aé한😀b";
    EXPECT_EQ(Utf16Length(text), 6u);
    EXPECT_EQ(ToUtf16(text), u"aé한😀b");
    EXPECT_EQ(ToUtf8(u"aé한😀b"), text);
    EXPECT_EQ(Utf16Substring(text, 1, 2), "é한");
    EXPECT_EQ(Utf16Substring(text, 2, 2), "한") << "the pair is cut behind its first half";
    EXPECT_EQ(Utf16Substring(text, 4), "b") << "the part starts inside the pair";
    EXPECT_EQ(Utf16Substring(text, 9, 3), "");
}

TEST(Utf16, ReplacesWhatIsInvalid) {
    const struct {
        std::string bytes;
        std::u16string units;
    } cases[] = {
        {"a\x80z", u"a\uFFFDz"},
        {"\xE2\x82", u"\uFFFD"},                           // cut short
        {"\xE2\x82z", u"\uFFFDz"},                         // the next character survives
        {"\xC0\xAF", u"\uFFFD\uFFFD"},                     // "/" in too long a form
        {"\xED\xA0\x80", u"\uFFFD\uFFFD\uFFFD"},           // half a pair
        {"\xF4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"}, // beyond the last code point
    };
    for (const auto& each : cases)
        EXPECT_EQ(ToUtf16(each.bytes), each.units);

    const std::u16string halves = {u'a', 0xD83D, u'b', 0xDE00};
    EXPECT_EQ(ToUtf8(halves), "a\uFFFDb\uFFFD");
}

// × and ÷ lie among the accented letters and differ by the same 32 as a letter's two cases, so
// shifting the whole range would turn one into the other. ß and İ stay as they are, and both small
// sigmas share one capital.
TEST(TextCase, ChangesCaseWithoutTheLocale) {
    EXPECT_EQ(ToLower("LightMain ÀÞ× ŸŽ ΆΣ ЁЖҐ Ｚ İ"), "lightmain àþ× ÿž άσ ёжґ ｚ İ");
    EXPECT_EQ(ToUpper("lightmain àþ÷ß ÿž άσς ёжґ ｚ 한"), "LIGHTMAIN ÀÞ÷ß ŸŽ ΆΣΣ ЁЖҐ Ｚ 한");
    EXPECT_TRUE(EqualsIgnoreCase("Élan", "éLAN"));
    EXPECT_FALSE(EqualsIgnoreCase("a", "ab"));
}

} // namespace engine
