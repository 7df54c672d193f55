/*
 * Compares curves and HTML colours with values worked out by hand, including what lies outside a
 * curve's keys or a colour's range.
 */
#include "engine/math/Color.h"
#include "engine/math/Curve.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Curve, JoinsKeysByCubicPieces) {
    // Keys without tangents are flat, which gives 3t² - 2t³: at 0.25 that is 0.1875 - 0.03125.
    const Curve eased{{0, 0}, {1, 1}};
    EXPECT_FLOAT_EQ(eased.Evaluate(0.25f), 0.15625f);
    EXPECT_FLOAT_EQ(eased.Evaluate(-1), 0);
    EXPECT_FLOAT_EQ(eased.Evaluate(2), 1);

    const Curve straight = Curve::Linear(1, 10, 3, 20);
    EXPECT_FLOAT_EQ(straight.Evaluate(1.5f), 12.5f);

    // A falling tangent into a key lifts the curve above both values.
    const Curve overshooting{{0, 1}, {0.2f, 1, -1, -1}, {1, 0}};
    // Halfway through a piece 0.2 long, the incoming tangent of -1 adds 0.125 * 0.2 = 0.025.
    EXPECT_FLOAT_EQ(overshooting.Evaluate(0.1f), 1.025f);
    EXPECT_FLOAT_EQ(Curve().Evaluate(1), 0);
}

TEST(Curve, LoopsWhereAsked) {
    // The keys are given out of order and have to be sorted. The loop is 2 long, from 1 to 3, so 8
    // falls on 2, while 3 itself still gives the last key.
    const Curve curve({{3, 1, 1, 0}, {1, 0, 0, 0.5f}}, CurveEnd::Hold, CurveEnd::Loop);
    EXPECT_FLOAT_EQ(curve.Evaluate(0), 0);
    EXPECT_FLOAT_EQ(curve.Evaluate(3), 1);
    EXPECT_FLOAT_EQ(curve.Evaluate(3.5f), curve.Evaluate(1.5f));
    EXPECT_FLOAT_EQ(curve.Evaluate(8), curve.Evaluate(2));
}

TEST(Color, ReadsAndWritesHtml) {
    EXPECT_EQ(Color32::FromHtml("#FF9412"), Color32(255, 148, 18));
    EXPECT_EQ(Color32::FromHtml("ff000080"), Color32(255, 0, 0, 128));
    EXPECT_EQ(Color32::FromHtml("#f0c"), Color32(255, 0, 204));
    for (const char* wrong : {"", "#", "#12345", "#12 456", "#-12345", "#GG0000"}) {
        EXPECT_EQ(Color32::FromHtml(wrong), std::nullopt) << wrong;
    }
    EXPECT_EQ(Color32(1, 171, 255, 16).ToHtmlRgba(), "01ABFF10");
    // 0.5 * 255 = 127.5 rounds up, values out of range are clamped, and NaN becomes 0.
    EXPECT_EQ(Color32(Color(0.5f, 2, -1, std::nanf(""))), Color32(128, 255, 0, 0));
}

} // namespace
} // namespace engine
