/*
 * The tests turn single values into text with ToText and whole sentences with Format, and compare
 * the results with fixed strings. A pattern chooses digits, grouping, sign and base; without one,
 * the value's type sets the precision. TryFormat gives nothing for a pattern that cannot be
 * filled, where Format hands back the pattern itself.
 */
#include "engine/base/NumberFormat.h"

#include <cstdint>
#include <limits>

#include <gtest/gtest.h>

namespace engine {

TEST(NumberFormat, WritesNumbersByPattern) {
    // Some rows guard less obvious rules. 0.145f is stored slightly below 0.145 and still becomes
    // 0.15, so rounding starts from the short decimal form. A result of zero loses its minus, as
    // with -0.4f. 638448912012345671 has more digits than a double can hold, so whole numbers must
    // not pass through one. Surplus digits go to the leftmost place, and copied characters are
    // counted from the right: 1234567890 splits into 890, 4567 and 123.
    const struct {
        FormatArgument value;
        const char* pattern;
        const char* text;
    } cases[] = {
        // Without a pattern: at most 7 digits of a float, 15 of a double.
        {1614827000.0f, "", "1.614827E+09"},
        {100.0f / 3, "", "33.33333"},
        {0.15f * 100, "", "15"},
        {0.1 + 0.2, "", "0.3"},
        {1234567.0f, "", "1234567"},
        {1e7f, "", "1E+07"},
        {0.0001f, "", "0.0001"},
        {0.00001f, "", "1E-05"},
        {-0.0f, "", "0"},
        {-2.5, "", "-2.5"},
        {std::numeric_limits<std::int64_t>::min(), "", "-9223372036854775808"},
        {std::numeric_limits<std::uint64_t>::max(), "", "18446744073709551615"},
        {std::numeric_limits<float>::quiet_NaN(), "0", "NaN"},
        // Halves go away from zero, also where the binary value lies just below the half.
        {0.5f, "0", "1"},
        {2.5, "0", "3"},
        {-2.5f, "0", "-3"},
        {0.125f, "N2", "0.13"},
        {0.145f, "0.00", "0.15"},
        {1.25, "F1", "1.3"},
        {99.96f, "0.0", "100.0"},
        {-0.4f, "0", "0"},
        {0.04f, "0.0", "0.0"},
        {638448912012345671, "0", "638448912012345671"},
        // Places, groups and characters to copy.
        {7, "00", "07"},
        {-7, "0000", "-0007"},
        {12345, "00", "12345"},
        {1234567, "#,0", "1,234,567"},
        {999, "#,0", "999"},
        {0, "#,0", "0"},
        {0, "#", ""},
        {1234.5, "#,0.00", "1,234.50"},
        {0.5, "#,###.0", ".5"},
        {1234.56f, "#,###.0", "1,234.6"},
        {1.5, "0.##", "1.5"},
        {2, "0.##", "2"},
        {0.256f, "0.0%", "25.6%"},
        {12, "0 'of #'", "12 of #"},
        {1234567890, "000-0000-000", "123-4567-890"},
        // Short forms.
        {1234567, "N0", "1,234,567"},
        {-1234.567, "N", "-1,234.57"},
        {5, "D2", "05"},
        {-5, "D3", "-005"},
        {255, "X2", "FF"},
        {10, "x2", "0a"},
        {-1, "X8", "FFFFFFFF"},
        {std::int64_t(-2), "x", "fffffffffffffffe"},
        {true, "", "True"},
        {"text", "0.0", "text"},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(ToText(each.value, each.pattern), each.text) << "pattern " << each.pattern;
    }
}

// A placeholder is an index, then an optional width and an optional pattern, and doubled braces
// stand for one. Width 4 pads 12 on the left and -4 on the right, while a width smaller than the
// text cuts nothing. "é" takes two bytes but is padded as one character.
TEST(NumberFormat, FillsTexts) {
    EXPECT_EQ(Format("{0:#,0} of {1}", 1234, "all"), "1,234 of all");
    EXPECT_EQ(Format("{1:00}:{0:00} {{{0}}}", 5, 7), "07:05 {5}");
    EXPECT_EQ(Format("[{0,4}|{0,-4}|{0, 1}|{1,3}]", 12, "é"), "[  12|12  |12|  é]");
    EXPECT_EQ(Format("{0:0}%", 12.5f), "13%");
    EXPECT_EQ(Format("{0}{1}", NullableText(), true), "True");
    EXPECT_EQ(Format("{0}", "{1}%s"), "{1}%s") << "an argument is never read as a pattern";
}

// Whether a pattern is damaged also depends on the arguments: "{1}" fails because there is just
// one, and "{0:D2}" because it is a float. In "a {0} b }" the good placeholder stays unfilled too,
// so the answer is all or nothing.
TEST(NumberFormat, ShowsDamagedPatternsAsTheyStand) {
    for (const char* pattern : {"{", "}", "{0", "{}", "{1}", "{-1}", "{0:D2}", "{0:Z}", "{0:'}", "{0,999999999}",
                                "{0 x}", "{0:{0}}", "{99999999999999999999}", "a {0} b }"}) {
        EXPECT_EQ(TryFormat(pattern, 1.5f), std::nullopt) << pattern;
        EXPECT_EQ(Format(pattern, 1.5f), pattern);
    }
}

} // namespace engine
