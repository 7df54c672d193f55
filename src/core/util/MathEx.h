/// The game's own formulas: rounding, the ground plane, easing, motion and hit tests.
///
/// Both sides of a match compute them, so their constants and the order of their steps stay as they are.
#pragma once

#include "engine/math/Matrix4.h"
#include "engine/objects/Ref.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {
class GameObject;
} // namespace engine

namespace game::MathEx {

using engine::Vector2;
using engine::Vector3;

/// With 3.1415 for pi, as all of the game's angle tests count on.
constexpr float Deg2Rad(float degree) {
    return degree * 0.017452778f;
}
constexpr float Rad2Deg(float radian) {
    return radian * 57.29747f;
}

/// Up when the fraction exceeds 0.4: 2.4 gives 2, 2.41 gives 3.
inline float Round(float value) {
    return std::ceil(value - 0.4f);
}
std::int32_t RoundToInt(float value);

constexpr Vector3 Vec2toVec3(const Vector2& vector) {
    return {vector.x, 0.0f, vector.y};
}
constexpr Vector2 Vec3toVec2(const Vector3& vector) {
    return {vector.x, vector.z};
}
constexpr Vector3 IgnoreYAxis(const Vector3& vector) {
    return {vector.x, 0.0f, vector.z};
}
constexpr Vector3 IgnoreXZAxis(const Vector3& vector) {
    return {0.0f, vector.y, 0.0f};
}

/// Reads "x,y,z"; what isn't three numbers gives the zero vector.
Vector3 StrtoVect3(std::string_view text);
std::string Vec3toStr(const Vector3& vector);

/// Turns from `look` towards `up`, which stand at right angles.
Vector3 RotateVector3(const Vector3& look, const Vector3& up, float angle);

/// An offset along the axes of something that looks along `forward`: x to its right, y up, z ahead.
Vector3 AddOffsetToDirection(const Vector3& forward, const Vector3& offset);

/// The direction turned and scaled by the matrix, but not moved.
Vector3 TransformNormal(const Vector3& normal, const engine::Matrix4& matrix);

/// A place in the world along the object's own axes, whatever its scale. Of two numbers, y is ahead.
Vector3 AddOffsetToTransform(const engine::GameObject& object, const Vector2& offset);
Vector3 AddOffsetToTransform(const engine::GameObject& object, const Vector3& offset);

/// The first active object of the tree with that name, in any letter case.
engine::Ref<engine::GameObject> GetBoneTransform(engine::GameObject& object, std::string_view boneName);

/// Eases in and out: 0 at 0, 1 at 1, flat at both.
float GetVelocityFactor(float value);

/// Runs to 1 at 1, bouncing off it on the way.
float BounceLogic(float value);

/// The smallest power of two that is at least `value`, and at least 4.
std::int32_t GetNearPowerOfTwo(std::int32_t value);

/// Where something is that left `start` with the velocity `view` and will reach `target` after `totalTime`.
Vector3 CalcHoming(float totalTime, float elapsedTime, const Vector3& start, const Vector3& target,
                   const Vector3& view);

/// Speeds up or down for one step, within the limits. Gives a hundred times the distance covered.
float CalcMovement(float& speed, float elapsedTime, float maxSpeed, float minSpeed, float acceleration);

/// Like `CalcMovement`, but the way ends where the target speed is reached.
float CalcMovementToTargetTime(float& speed, float elapsedTime, float targetSpeed, float acceleration);

/// The acceleration that covers the distance in the time, with a speed limit met on the way taken into account.
float CalcResistance(float speed, float elapsedTime, float maxSpeed, float minSpeed, float distance);

/// The square of the distance from a point to a box along the axes, 0 inside it.
float SqrtPoint2AABB(const Vector3& point, const Vector3& boxCenter, const Vector3& boxSize, bool ignoreYAxis);

/// Whether a sphere touches a box that is turned by Euler angles.
bool TestObb2Sphere(const Vector3& boxCenter, const Vector3& boxSize, const Vector3& euler, const Vector3& sphereCenter,
                    float sphereRadius, bool ignoreYAxis);

/// A range that trigger files write as "min,max".
struct MinMaxFloat {
    float min = 0.0f;
    float max = 0.0f;

    /// Fewer than two parts give 0 to 0. Throws when a part is no number.
    static MinMaxFloat ToMinMaxFloat(std::string_view text);

    /// A new random number at each call; both bounds included.
    float value() const;
    std::string ToString() const;
};

struct MinMaxInteger {
    std::int32_t min = 0;
    std::int32_t max = 0;

    static MinMaxInteger ToMinMaxInteger(std::string_view text);

    std::int32_t value() const;
    std::string ToString() const;
};

} // namespace game::MathEx
