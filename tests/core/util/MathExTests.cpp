#include "core/util/CHRandom.h"
#include "core/util/MathEx.h"
#include "engine/base/Error.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using engine::Vector3;

TEST(MathEx, RoundsUpAboveFourTenths) {
    const struct {
        float value, rounded;
    } cases[] = {{2.4f, 2}, {2.41f, 3}, {5.4f, 5}, {0.41f, 1}, {0, 0}, {-2.5f, -2}, {-2.6f, -3}};
    for (const auto& [value, rounded] : cases) {
        EXPECT_EQ(MathEx::Round(value), rounded) << value;
        EXPECT_EQ(MathEx::RoundToInt(value), static_cast<int>(rounded)) << value;
    }
}

TEST(MathEx, ReadsVectorsAndRanges) {
    EXPECT_EQ(MathEx::StrtoVect3("1, 2.5,-3,9"), (Vector3{1, 2.5f, -3}));
    EXPECT_EQ(MathEx::StrtoVect3("1,2"), Vector3{});
    EXPECT_EQ(MathEx::StrtoVect3("1,b,3"), Vector3{});

    EXPECT_EQ(MathEx::MinMaxInteger::ToMinMaxInteger("5").value(), 0);
    EXPECT_THROW(MathEx::MinMaxFloat::ToMinMaxFloat("1,x"), engine::Error);
    const auto range = MathEx::MinMaxInteger::ToMinMaxInteger("3,5");
    std::array<int, 6> counts{};
    for (int draw = 0; draw < 200; ++draw)
        ++counts.at(static_cast<std::size_t>(range.value()));
    EXPECT_TRUE(counts[3] && counts[4] && counts[5]);
}

TEST(MathEx, MovesWithinSpeedLimits) {
    float speed = 0;
    EXPECT_FLOAT_EQ(MathEx::CalcMovement(speed, 1, 5, 0, 10), 375);
    EXPECT_EQ(speed, 5);
    EXPECT_FLOAT_EQ(MathEx::CalcMovement(speed, 1, 5, 0, -10), 125);
    EXPECT_EQ(speed, 0);
    EXPECT_FLOAT_EQ(MathEx::CalcMovement(speed, 0.5f, 5, 0, 2), 25);
    EXPECT_EQ(speed, 1);

    speed = 0;
    EXPECT_FLOAT_EQ(MathEx::CalcMovementToTargetTime(speed, 1, 5, 10), 125);
    EXPECT_EQ(speed, 5);
}

TEST(MathEx, ResistanceCoversTheDistance) {
    EXPECT_FLOAT_EQ(MathEx::CalcResistance(4, 2, 100, -100, 4), -2);
    // Standing still after 2.25 seconds leaves less time to cover the distance in.
    EXPECT_NEAR(MathEx::CalcResistance(4, 3, 100, 0, 4), -1.97531f, 1e-5f);
}

TEST(MathEx, HomesIn) {
    const Vector3 start{1, 2, 3}, target{5, 0, -3}, view{0, 10, 0};
    EXPECT_EQ(MathEx::CalcHoming(2, 0, start, target, view), start);
    EXPECT_LT(Distance(MathEx::CalcHoming(2, 2, start, target, view), target), 1e-5f);
}

TEST(MathEx, EasesAndBounces) {
    EXPECT_EQ(MathEx::GetVelocityFactor(-1), 0);
    EXPECT_NEAR(MathEx::GetVelocityFactor(0.5f), 0.5f, 1e-6f);
    EXPECT_NEAR(MathEx::GetVelocityFactor(2), 1, 1e-6f);
    for (const float border : {0.363636f, 0.727272f, 0.90909f, 1.0f}) {
        EXPECT_NEAR(MathEx::BounceLogic(border - 1e-5f), 1, 1e-3f);
        EXPECT_NEAR(MathEx::BounceLogic(border), 1, 1e-3f);
    }
}

TEST(MathEx, ALookRisesByItsAngle) {
    using engine::Vector3;
    for (const auto& [angle, look] :
         {std::pair(0.0f, Vector3{0, 0, 1}), {30.0f, {0, 0.5f, 0.866025f}}, {-90.0f, {0, -1, 0}}})
        EXPECT_LT(Distance(MathEx::RotateVector3(Vector3::Forward(), Vector3::Up(), angle), look), 1e-5f) << angle;
}

TEST(MathEx, TurnedBoxMeetsSphere) {
    const Vector3 size{2, 2, 10};
    const Vector3 sideways{0, 90, 0};
    EXPECT_TRUE(MathEx::TestObb2Sphere({}, size, sideways, {5.5f, 0, 0}, 1, false));
    EXPECT_FALSE(MathEx::TestObb2Sphere({}, size, sideways, {0, 0, 5.5f}, 1, false));
    EXPECT_FALSE(MathEx::TestObb2Sphere({}, size, sideways, {4, 50, 0}, 1, false));
    EXPECT_TRUE(MathEx::TestObb2Sphere({}, size, sideways, {4, 50, 0}, 1, true));
}

TEST(MathEx, NearPowerOfTwo) {
    EXPECT_EQ(MathEx::GetNearPowerOfTwo(0), 4);
    EXPECT_EQ(MathEx::GetNearPowerOfTwo(64), 64);
    EXPECT_EQ(MathEx::GetNearPowerOfTwo(1000), 1024);
}

TEST(CHRandom, RepeatsItsStream) {
    // The reference generator starts 3499211612, 581869302 from this seed; the first is out of range.
    CHRandom random(5489);
    EXPECT_EQ(random.Range(0, 1 << 30), 581869302);
    random.LockSeed();
    const int next = random.Range(-7, 1000);
    random.Range(0.0f, 1.0f);
    random.UnlockSeed();
    EXPECT_EQ(random.Range(1000, -7), next);
    EXPECT_EQ(random.Seed(), 5489);
}

TEST(CHRandom, StaysInRange) {
    CHRandom random(1);
    std::array<int, 8> counts{};
    for (int draw = 0; draw < 500; ++draw)
        ++counts.at(static_cast<std::size_t>(random.Range(7, 2)));
    EXPECT_EQ(counts[7], 0);
    for (std::size_t value = 2; value < 7; ++value)
        EXPECT_GT(counts[value], 50);

    const int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    EXPECT_LT(random.Range(lowest, highest), highest);
}

} // namespace
} // namespace game
