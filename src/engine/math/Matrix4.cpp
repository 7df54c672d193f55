/*
 * Builds, multiplies and inverts matrices for column vectors. In a product a * b, b acts first, so
 * projection times view takes a world point to clip space. The projections start from the identity
 * that a new Matrix4 holds and set only the entries that differ.
 */
#include "engine/math/Matrix4.h"

namespace engine {

Matrix4 Matrix4::Transform(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    // The columns are where the three axes end up. Scaling them before they are put together makes
    // the scale act along the object's own axes.
    const Vector3 right = rotation * Vector3::Right() * scale.x;
    const Vector3 up = rotation * Vector3::Up() * scale.y;
    const Vector3 forward = rotation * Vector3::Forward() * scale.z;
    return {{right.x, right.y, right.z, 0.0f, up.x, up.y, up.z, 0.0f, forward.x, forward.y, forward.z, 0.0f, position.x,
             position.y, position.z, 1.0f}};
}

// The near plane must be above 0 and differ from the far one. At 0 the depths in front of the
// camera would all come out as 1.
Matrix4 Matrix4::Perspective(float fieldOfView, float aspect, float nearPlane, float farPlane) {
    const float zoom = 1.0f / std::tan(Radians(fieldOfView) / 2.0f);
    const float depth = farPlane - nearPlane;
    Matrix4 result;
    result.At(0, 0) = zoom / aspect;
    result.At(1, 1) = zoom;
    // Together with the next entry this maps near to -1 and far to 1 after the division by w. For
    // planes at 1 and 3 the entries are 2 and -3: z = 1 gives -1 / 1, and z = 3 gives 3 / 3.
    result.At(2, 2) = (farPlane + nearPlane) / depth;
    result.At(2, 3) = -2.0f * farPlane * nearPlane / depth;
    // Makes w the distance ahead, positive because z points forward; the identity's 1 in the
    // corner has to go.
    result.At(3, 2) = 1.0f;
    result.At(3, 3) = 0.0f;
    return result;
}

// Maps each pair of limits to -1 and 1: from 0 to 10, x is scaled by 0.2 and moved by -1. The two
// limits of a pair must differ. The last row stays as it is, so w remains 1.
Matrix4 Matrix4::Orthographic(float left, float right, float bottom, float top, float nearPlane, float farPlane) {
    Matrix4 result;
    result.At(0, 0) = 2.0f / (right - left);
    result.At(1, 1) = 2.0f / (top - bottom);
    result.At(2, 2) = 2.0f / (farPlane - nearPlane);
    result.At(0, 3) = -(right + left) / (right - left);
    result.At(1, 3) = -(top + bottom) / (top - bottom);
    result.At(2, 3) = -(farPlane + nearPlane) / (farPlane - nearPlane);
    return result;
}

Vector4 operator*(const Matrix4& a, const Vector4& b) {
    return a.Column(0) * b.x + a.Column(1) * b.y + a.Column(2) * b.z + a.Column(3) * b.w;
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
    Matrix4 result;
    for (int column = 0; column < 4; ++column) {
        // A column of the product is `a` applied to that column of `b`.
        const Vector4 product = a * b.Column(column);
        result.At(0, column) = product.x;
        result.At(1, column) = product.y;
        result.At(2, column) = product.z;
        result.At(3, column) = product.w;
    }
    return result;
}

Matrix4 Inverse(const Matrix4& a) {
    // In doubles: a far plane of thousands against a near plane of centimetres would lose its digits otherwise.
    const auto at = [&a](int row, int column) { return static_cast<double>(a.At(row, column)); };
    // Takes two rows and two columns and gives the determinant of the four entries where they
    // cross.
    const auto minor = [&at](int upper, int lower, int left, int right) {
        return at(upper, left) * at(lower, right) - at(upper, right) * at(lower, left);
    };
    // The 2 by 2 determinants of the upper and the lower two rows.
    const double u01 = minor(0, 1, 0, 1), u02 = minor(0, 1, 0, 2), u03 = minor(0, 1, 0, 3);
    const double u12 = minor(0, 1, 1, 2), u13 = minor(0, 1, 1, 3), u23 = minor(0, 1, 2, 3);
    const double l01 = minor(2, 3, 0, 1), l02 = minor(2, 3, 0, 2), l03 = minor(2, 3, 0, 3);
    const double l12 = minor(2, 3, 1, 2), l13 = minor(2, 3, 1, 3), l23 = minor(2, 3, 2, 3);

    // Pairs each upper determinant with the lower one of the other two columns. The same twelve
    // numbers serve again for the entries below.
    const double determinant = u01 * l23 - u02 * l13 + u03 * l12 + u12 * l03 - u13 * l02 + u23 * l01;
    Matrix4 result;
    // Only an exact zero counts as flat; a tiny determinant is still divided by. Infinite or NaN
    // entries end here too.
    if (determinant == 0.0 || !std::isfinite(determinant)) {
        // Needed because a new Matrix4 is the identity, not zero.
        result.values.fill(0.0f);
        return result;
    }

    // Divides while still in doubles and rounds to float once. The first two columns of the result
    // use the lower determinants, the last two the upper ones.
    const auto set = [&](int row, int column, double value) {
        result.At(row, column) = static_cast<float>(value / determinant);
    };
    set(0, 0, at(1, 1) * l23 - at(1, 2) * l13 + at(1, 3) * l12);
    set(0, 1, -at(0, 1) * l23 + at(0, 2) * l13 - at(0, 3) * l12);
    set(0, 2, at(3, 1) * u23 - at(3, 2) * u13 + at(3, 3) * u12);
    set(0, 3, -at(2, 1) * u23 + at(2, 2) * u13 - at(2, 3) * u12);
    set(1, 0, -at(1, 0) * l23 + at(1, 2) * l03 - at(1, 3) * l02);
    set(1, 1, at(0, 0) * l23 - at(0, 2) * l03 + at(0, 3) * l02);
    set(1, 2, -at(3, 0) * u23 + at(3, 2) * u03 - at(3, 3) * u02);
    set(1, 3, at(2, 0) * u23 - at(2, 2) * u03 + at(2, 3) * u02);
    set(2, 0, at(1, 0) * l13 - at(1, 1) * l03 + at(1, 3) * l01);
    set(2, 1, -at(0, 0) * l13 + at(0, 1) * l03 - at(0, 3) * l01);
    set(2, 2, at(3, 0) * u13 - at(3, 1) * u03 + at(3, 3) * u01);
    set(2, 3, -at(2, 0) * u13 + at(2, 1) * u03 - at(2, 3) * u01);
    set(3, 0, -at(1, 0) * l12 + at(1, 1) * l02 - at(1, 2) * l01);
    set(3, 1, at(0, 0) * l12 - at(0, 1) * l02 + at(0, 2) * l01);
    set(3, 2, -at(3, 0) * u12 + at(3, 1) * u02 - at(3, 2) * u01);
    set(3, 3, at(2, 0) * u12 - at(2, 1) * u02 + at(2, 2) * u01);
    return result;
}

} // namespace engine
