/*
 * The tests read numbers and booleans from text and convert floating-point values to integers.
 * Parsing gives an empty optional when the text as a whole is not a value in range, while the
 * conversions hold a value at the nearest limit instead of failing.
 */
#include "engine/base/NumberParse.h"

#include <limits>

#include <gtest/gtest.h>

#include "engine/base/Saturate.h"

namespace engine {

// Blanks around the number and one sign are accepted, but nothing may be left over, as in "5a" or
// "1 2". 2147483648 is one too many for 32 bits and is refused, not wrapped.
TEST(NumberParse, ReadsWholeNumbersInRange) {
    EXPECT_EQ(ParseInt32(" +12\t"), 12);
    EXPECT_EQ(ParseInt32("-2147483648"), std::numeric_limits<std::int32_t>::min());
    EXPECT_EQ(ParseInt64("638448912012345671"), 638448912012345671);
    for (const char* text : {"", " ", "+", "+-5", "-+5", "2147483648", "1.0", "1 2", "0x10", "5a"}) {
        EXPECT_EQ(ParseInt32(text), std::nullopt) << text;
    }
}

// Too small and too large are treated differently: 1e-60 becomes zero as a float, but 1e40 is
// refused. Commas may group digits before the point, yet not lead the number or follow the point.
TEST(NumberParse, ReadsFloats) {
    EXPECT_EQ(ParseFloat(" +0.5 "), 0.5f);
    EXPECT_EQ(ParseFloat("1.614827E+09"), 1.614827E+09f);
    EXPECT_EQ(ParseDouble("-1,234,567.5"), -1234567.5);
    EXPECT_EQ(ParseFloat(".5"), 0.5f);
    EXPECT_EQ(ParseFloat("5."), 5.0f);
    EXPECT_EQ(ParseFloat("1e-60"), 0.0f);
    EXPECT_EQ(ParseDouble("1e-400"), 0.0);
    EXPECT_EQ(ParseDouble("-Infinity"), -std::numeric_limits<double>::infinity());
    for (const char* text : {"", "-", ".", "1e40", "inf", "nan(1)", "0x1p3", ",5", "1.2.3", "1.0,5", "1f"}) {
        EXPECT_EQ(ParseFloat(text), std::nullopt) << text;
    }
}

TEST(NumberParse, ReadsBooleansInAnyCase) {
    EXPECT_EQ(ParseBool(" True "), true);
    EXPECT_EQ(ParseBool("FALSE"), false);
    EXPECT_EQ(ParseBool("1"), std::nullopt);
}

// Conversion cuts towards zero, so -2.9 gives -2. As a double, 9223372036854775807.0 is really
// 2^63, one above the largest 64-bit integer, and a plain cast would be undefined behaviour. NaN
// has no nearest limit and gives 0.
TEST(Saturate, HoldsFloatsInRange) {
    EXPECT_EQ(ToInt32(-2.9f), -2);
    EXPECT_EQ(ToInt32(2147483647.0), 2147483647);
    EXPECT_EQ(ToInt32(1e20f), std::numeric_limits<std::int32_t>::max());
    EXPECT_EQ(ToInt64(9223372036854775807.0), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(ToInt64(-std::numeric_limits<float>::infinity()), std::numeric_limits<std::int64_t>::min());
    EXPECT_EQ(ToInt32(std::numeric_limits<float>::quiet_NaN()), 0);
    EXPECT_EQ(RoundHalfToEven(2.5f), 2.0f);
    EXPECT_EQ(RoundHalfToEven(-3.5), -4.0);
}

} // namespace engine
