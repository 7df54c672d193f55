/*
 * Turns vectors, eases values, steps speeds, tests boxes against spheres and reads ranges from
 * text. The three speed functions share FindCrossing, which finds where in a step a limit is
 * passed. The box test brings the sphere into the box's own space and leaves the distance to
 * SqrtPoint2AABB.
 */
#include "core/util/MathEx.h"

#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/base/Random.h"
#include "engine/base/Saturate.h"
#include "engine/base/TextCase.h"
#include "engine/math/Quaternion.h"
#include "engine/objects/GameObject.h"

#include <algorithm>
#include <bit>
#include <limits>

namespace game::MathEx {

std::int32_t RoundToInt(float value) {
    return engine::ToInt32(Round(value));
}

Vector3 StrtoVect3(std::string_view text) {
    const std::vector<std::string_view> parts = StringExtension::Split(text, ',');
    if (parts.size() < 3) return {};
    const std::optional<float> x = engine::ParseFloat(parts[0]);
    const std::optional<float> y = engine::ParseFloat(parts[1]);
    const std::optional<float> z = engine::ParseFloat(parts[2]);
    // One bad part discards the others too: "1,x,3" gives the zero vector. Parts after the third
    // are not looked at.
    return x && y && z ? Vector3{*x, *y, *z} : Vector3{};
}

std::string Vec3toStr(const Vector3& vector) {
    return engine::Format("{0}, {1}, {2}", vector.x, vector.y, vector.z);
}

Vector3 RotateVector3(const Vector3& look, const Vector3& up, float angle) {
    const float radian = engine::Radians(angle);
    return up * std::sin(radian) + look * std::cos(radian);
}

Vector3 AddOffsetToDirection(const Vector3& forward, const Vector3& offset) {
    // The order of the factors sets the signs: a forward of (0,0,1) gives (1,0,0) for right and
    // (0,1,0) for up.
    const Vector3 right = Cross(Vector3::Up(), forward);
    const Vector3 up = Cross(forward, right);
    return forward * offset.z + up * offset.y + right * offset.x;
}

Vector3 TransformNormal(const Vector3& normal, const engine::Matrix4& matrix) {
    return matrix.Direction(normal);
}

Vector3 AddOffsetToTransform(const engine::GameObject& object, const Vector2& offset) {
    return object.Position() + object.Forward() * offset.y + object.Right() * offset.x;
}

Vector3 AddOffsetToTransform(const engine::GameObject& object, const Vector3& offset) {
    return object.Position() + object.Forward() * offset.z + object.Up() * offset.y + object.Right() * offset.x;
}

engine::Ref<engine::GameObject> GetBoneTransform(engine::GameObject& object, std::string_view boneName) {
    // An inactive object hides its whole branch, so an active child below it isn't found.
    if (!object.IsActiveSelf()) return nullptr;
    if (engine::EqualsIgnoreCase(object.Name(), boneName)) return &object;
    for (size_t index = 0; index < object.ChildCount(); ++index)
        if (const engine::Ref<engine::GameObject> bone = GetBoneTransform(*object.Child(index), boneName)) return bone;
    return nullptr;
}

float GetVelocityFactor(float value) {
    constexpr float FullTurn = 2.0f * engine::Pi;
    const float x = engine::Clamp01(value);
    // The slope is 1 - cos(2 * pi * x): 0 at both ends and 2 in the middle. An input of 0.25 gives
    // about 0.09.
    return x - std::sin(FullTurn * x) / FullTurn;
}

float BounceLogic(float value) {
    // Each arc is a parabola with its low point at `middle`, and neighbours meet at about 1:
    // 7.5625 * 0.363636 * 0.363636 is 1. The input isn't clamped.
    const auto bounce = [value](float middle, float height) {
        return 7.5625f * (value - middle) * (value - middle) + height;
    };
    if (value < 0.363636f) return bounce(0.0f, 0.0f);
    if (value < 0.727272f) return bounce(0.545454f, 0.75f);
    if (value < 0.90909f) return bounce(0.818181f, 0.9375f);
    return bounce(0.9545454f, 0.984375f);
}

std::int32_t GetNearPowerOfTwo(std::int32_t value) {
    constexpr std::int32_t Largest = 1 << 30;
    // The clamp comes first, since 2^31 would not fit the result: 5 gives 8, a negative number 4,
    // and anything above 2^30 gives 2^30.
    return static_cast<std::int32_t>(std::bit_ceil(static_cast<std::uint32_t>(std::clamp(value, 4, Largest))));
}

Vector3 CalcHoming(float totalTime, float elapsedTime, const Vector3& start, const Vector3& target,
                   const Vector3& view) {
    // Solved from the place at the end of the flight, so `totalTime` must not be 0. On one axis
    // with a time of 2, start 0, view 1 and target 10, this is 4: the place is 3 after one second
    // and 10 after two.
    const Vector3 acceleration = 2.0f / (totalTime * totalTime) * (target - start - totalTime * view);
    return start + elapsedTime * view + 0.5f * elapsedTime * elapsedTime * acceleration;
}

namespace {

float Distance(float speed, float time, float acceleration) {
    return 0.5f * acceleration * time * time + speed * time;
}

/// The moment at which the speed passes a limit, if it does within the step.
struct Crossing {
    float limit = 0.0f;
    float time = 0.0f;
};

// The strict comparison with the end speed keeps both divisors from being 0. A speed already above
// the maximum doesn't count as crossing it. From 8 to 12 in 1 second with a maximum of 10, the
// time is 0.5.
std::optional<Crossing> FindCrossing(float speed, float endSpeed, float time, float maxSpeed, float minSpeed) {
    if (speed <= maxSpeed && maxSpeed < endSpeed) {
        return Crossing{maxSpeed, (maxSpeed - speed) / (endSpeed - speed) * time};
    }
    if (endSpeed < minSpeed && minSpeed <= speed) {
        return Crossing{minSpeed, (speed - minSpeed) / (speed - endSpeed) * time};
    }
    return std::nullopt;
}

} // namespace

float CalcMovement(float& speed, float elapsedTime, float maxSpeed, float minSpeed, float acceleration) {
    const float startSpeed = speed;
    speed += acceleration * elapsedTime;
    const auto crossing = FindCrossing(startSpeed, speed, elapsedTime, maxSpeed, minSpeed);
    if (!crossing) return Distance(startSpeed, elapsedTime, acceleration) * 100.0f;

    speed = crossing->limit;
    // Accelerates up to the crossing, then keeps the limit for the rest. From 8 with acceleration
    // 4, 1 second and a maximum of 10, that is 4.5 before and 5 after, so 950.
    return ((elapsedTime - crossing->time) * speed + Distance(startSpeed, crossing->time, acceleration)) * 100.0f;
}

float CalcMovementToTargetTime(float& speed, float elapsedTime, float targetSpeed, float acceleration) {
    const float startSpeed = speed;
    speed += acceleration * elapsedTime;
    const auto crossing = FindCrossing(startSpeed, speed, elapsedTime, targetSpeed, targetSpeed);
    if (!crossing) return Distance(startSpeed, elapsedTime, acceleration) * 100.0f;

    speed = targetSpeed;
    // The rest of the step adds nothing: the case that gives 950 in CalcMovement gives 450 here.
    return Distance(startSpeed, crossing->time, acceleration) * 100.0f;
}

float CalcResistance(float speed, float elapsedTime, float maxSpeed, float minSpeed, float distance) {
    // Distance() solved for the acceleration, so `elapsedTime` must not be 0: from rest, 10 in 2
    // seconds takes 5. The distance comes without the factor of 100.
    const float acceleration = 2.0f * distance / (elapsedTime * elapsedTime) - 2.0f * speed / elapsedTime;
    const float endSpeed = acceleration * elapsedTime + speed;
    const auto crossing = FindCrossing(speed, endSpeed, elapsedTime, maxSpeed, minSpeed);
    if (!crossing) return acceleration;

    const float time = crossing->time;
    return (distance - (elapsedTime - time) * crossing->limit) * 2.0f / (time * time) - 2.0f * speed / time;
}

float SqrtPoint2AABB(const Vector3& point, const Vector3& boxCenter, const Vector3& boxSize, bool ignoreYAxis) {
    // Only the gap beyond the nearer face counts, and `size` is the full edge: with centre 0 and
    // size 2, a position of 4 is 3 outside and adds 9.
    const auto outside = [](float position, float center, float size) {
        const float low = center - size * 0.5f;
        const float high = center + size * 0.5f;
        float sum = 0.0f;
        if (low > position) sum += (low - position) * (low - position);
        if (high < position) sum += (position - high) * (position - high);
        return sum;
    };
    float sum = outside(point.x, boxCenter.x, boxSize.x);
    if (!ignoreYAxis) sum += outside(point.y, boxCenter.y, boxSize.y);
    return sum + outside(point.z, boxCenter.z, boxSize.z);
}

bool TestObb2Sphere(const Vector3& boxCenter, const Vector3& boxSize, const Vector3& euler, const Vector3& sphereCenter,
                    float sphereRadius, bool ignoreYAxis) {
    Vector3 way = sphereCenter - boxCenter;
    // Flattened before the turn, as a tilted box would otherwise mix the height into x and z.
    if (ignoreYAxis) way.y = 0.0f;
    // The turn back for boxes turned about one axis, as all authored ones are.
    const Vector3 local = engine::Quaternion::Euler(-euler) * way;
    // The turned space has the box at its origin. Both sides are squares, and a mere touch counts.
    return SqrtPoint2AABB(local, {}, boxSize, ignoreYAxis) <= sphereRadius * sphereRadius;
}

namespace {

/// Reads "min,max" with the parser of the numbers' type.
template <class Range, class Parser>
Range ParseRange(std::string_view text, Parser parse) {
    const std::vector<std::string_view> parts = StringExtension::Split(text, ',');
    // Too few parts pass quietly as 0 to 0, while a part that doesn't parse throws. Parts after
    // the second are ignored.
    if (parts.size() < 2) return {};
    const auto min = parse(parts[0]);
    const auto max = parse(parts[1]);
    if (!min || !max) throw engine::Error("Not a range: \"" + std::string(text) + "\"");
    return {*min, *max};
}

} // namespace

MinMaxFloat MinMaxFloat::ToMinMaxFloat(std::string_view text) {
    return ParseRange<MinMaxFloat>(text, engine::ParseFloat);
}

float MinMaxFloat::value() const {
    return engine::Random::Shared().Range(min, max);
}

std::string MinMaxFloat::ToString() const {
    return engine::Format("{0},{1}", min, max);
}

MinMaxInteger MinMaxInteger::ToMinMaxInteger(std::string_view text) {
    return ParseRange<MinMaxInteger>(text, engine::ParseInt32);
}

// The integer draw leaves out its end, so 1 to 3 asks for Range(1, 4). A wider range that ends at
// the largest integer never draws that one.
std::int32_t MinMaxInteger::value() const {
    // The largest integer has none above it to serve as the excluded end.
    const std::int32_t end = max == std::numeric_limits<std::int32_t>::max() ? max : max + 1;
    return engine::Random::Shared().Range(min, end);
}

std::string MinMaxInteger::ToString() const {
    return engine::Format("{0},{1}", min, max);
}

} // namespace game::MathEx
