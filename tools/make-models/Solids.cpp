/*
 * Builds solids from distance functions and combines them. A solid is a function that is negative
 * inside and positive outside, with a box from `low` to `high` that bounds it. The shapes at the
 * end make such functions; the methods wrap a copy of one in a new one, so a solid keeps working
 * after its sources are gone, and most of the combining comes down to `Melt`. Some distances are
 * estimates that are right at the skin but not far from it, which `Hit` allows for by taking
 * shortened steps.
 */
#include "Solids.h"

namespace {

// Stands for no limit in the boxes of unbounded solids. Swapped, as low = Endless and high =
// -Endless, it makes an empty box that the first point sets.
constexpr Vector3 Endless = {1000, 1000, 1000};

Vector3 Least(const Vector3& a, const Vector3& b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}

Vector3 Most(const Vector3& a, const Vector3& b) {
    return -Least(-a, -b);
}

Vector3 All(float value) {
    return {value, value, value};
}

float Flat(float a, float b) {
    return std::sqrt(a * a + b * b);
}

/// The distance to the skin that is stretched over two balls.
float DistanceToLink(const Vector3& point, const Knot& from, const Knot& to) {
    // Two knots in the same place would otherwise divide by zero.
    const float length = std::max(Distance(from.center, to.center), 0.00001f);
    const Vector3 axis = (to.center - from.center) / length;
    const float along = Dot(point - from.center, axis);
    const float across = Length(point - from.center - axis * along);
    // The sine of the angle at which the skin widens. Kept below 1 because one ball may swallow
    // the other, and the root below would then be zero or of a negative number.
    const float slope = engine::Clamp((to.radius - from.radius) / length, -0.999f, 0.999f);
    // Slides along the axis to the ball whose skin is nearest, which lies towards the thicker end.
    // With radii 0.1 and 0.3 at a length of 1, a point 0.5 beside the first centre gets a share of
    // 0.10 and a distance of 0.39, not 0.4. The clamp gives the link its round ends.
    const float share = engine::Clamp01((along + across * slope / std::sqrt(1 - slope * slope)) / length);
    return Flat(along - share * length, across) - engine::Lerp(from.radius, to.radius, share);
}

template <class Value>
Value Spline(const Value& before, const Value& from, const Value& to, const Value& after, float t) {
    // A Catmull-Rom curve: it passes through `from` at 0 and `to` at 1, and the outer two values
    // only set the direction there.
    return from + ((to - before) + (before * 2 - from * 5 + to * 4 - after) * t +
                   (from * 3 - before - to * 3 + after) * (t * t)) *
                      (t / 2);
}

std::vector<Knot> Smoothed(const std::vector<Knot>& knots) {
    // Two knots make a straight link, which more steps would not change.
    if (knots.size() < 3) return knots;
    constexpr int Steps = 6;
    std::vector<Knot> fine;
    for (size_t index = 0; index + 1 < knots.size(); ++index) {
        // At both ends the missing neighbour is replaced by the end knot itself. Three knots
        // become 2 * 6 + 1 = 13, the last one added after the loop.
        const Knot& before = knots[index ? index - 1 : 0];
        const Knot& from = knots[index];
        const Knot& to = knots[index + 1];
        const Knot& after = knots[std::min(index + 2, knots.size() - 1)];
        for (int step = 0; step < Steps; ++step) {
            const float t = static_cast<float>(step) / Steps;
            fine.push_back({Spline(before.center, from.center, to.center, after.center, t),
                            Spline(before.radius, from.radius, to.radius, after.radius, t)});
        }
    }
    fine.push_back(knots.back());
    return fine;
}

} // namespace

float Melt(float one, float other, float softness) {
    // Also keeps the division below from meeting a zero.
    if (softness <= 0.0f) return std::min(one, other);
    // Runs from 0, when the distances differ by the softness or more, to 1 when they are equal.
    // Two distances of 0.1 with a softness of 0.06 give 0.1 - 0.015 = 0.085, the most that a melt
    // can add.
    const float near = std::max(softness - std::abs(one - other), 0.0f) / softness;
    return std::min(one, other) - near * near * softness / 4;
}

// A level direction of length 1: 0 degrees points along z, 90 along x.
Vector3 Around(float degrees) {
    return {std::sin(engine::Radians(degrees)), 0, std::cos(engine::Radians(degrees))};
}

Vector3 Solid::NormalAt(const Vector3& point) const {
    constexpr float Step = 0.004f;
    // Compares the distance on both sides of the point along each axis. It grows outwards, so the
    // normal points out of the solid, for points inside as well.
    const auto slope = [&](const Vector3& axis) {
        return distance(point + axis * Step) - distance(point - axis * Step);
    };
    return Normalize(Vector3{slope(Vector3::Right()), slope(Vector3::Up()), slope(Vector3::Forward())} / Step);
}

// Walks along the ray by the distance that is left, which cannot jump the skin if the distance is
// true; the factor of 0.7 leaves room for estimates. `direction` should have length 1. A start
// inside the solid is a hit at once.
std::optional<Vector3> Solid::Hit(Vector3 from, const Vector3& direction) const {
    for (int step = 0; step < 300; ++step) {
        const float left = distance(from);
        if (left < 0.0003f) return from;
        if (left > Endless.x) break;
        from += direction * (left * 0.7f);
    }
    return std::nullopt;
}

Solid Solid::Moved(const Vector3& way) const {
    return {[inner = distance, way](const Vector3& point) { return inner(point - way); }, low + way, high + way};
}

Solid Solid::Turned(const Quaternion& rotation, const Vector3& pivot) const {
    // The point is turned back instead of the solid being turned forward, hence the inverse.
    Solid turned = {[inner = distance, back = Inverse(rotation), pivot](const Vector3& point) {
                        return inner(back * (point - pivot) + pivot);
                    },
                    Endless, -Endless};
    // The new box holds the eight turned corners of the old one, each bit of `corner` choosing a
    // side on one axis. It can be looser than the solid needs, and more so after several turns.
    for (int corner = 0; corner < 8; ++corner) {
        const Vector3 before = {corner & 1 ? low.x : high.x, corner & 2 ? low.y : high.y, corner & 4 ? low.z : high.z};
        const Vector3 after = rotation * (before - pivot) + pivot;
        turned.low = Least(turned.low, after);
        turned.high = Most(turned.high, after);
    }
    return turned;
}

Solid Solid::Turned(const Vector3& degrees, const Vector3& pivot) const {
    return Turned(Quaternion::Euler(degrees), pivot);
}

Solid Solid::Grown(float by) const {
    return {[inner = distance, by](const Vector3& point) { return inner(point) - by; }, low - All(by), high + All(by)};
}

Solid Solid::Mirrored() const {
    // The x limits swap as well as change sign, to keep low below high: 0.1 to 0.3 becomes -0.3 to
    // -0.1.
    return {[inner = distance](const Vector3& point) { return inner({-point.x, point.y, point.z}); },
            {-high.x, low.y, low.z},
            {-low.x, high.y, high.z}};
}

Solid Solid::BothSides() const {
    return With(Mirrored());
}

Solid Solid::With(const Solid& other, float softness) const {
    return {[one = distance, two = other.distance, softness](const Vector3& point) {
                return Melt(one(point), two(point), softness);
            },
            Least(low, other.low), Most(high, other.high)};
}

Solid Solid::Without(const Solid& hole, float softness) const {
    // What is outside the hole is a solid without limits, so the box stays that of the solid being
    // cut.
    return Within({[inner = hole.distance](const Vector3& point) { return -inner(point); }, -Endless, Endless},
                  softness);
}

Solid Solid::Within(const Solid& limit, float softness) const {
    return {[one = distance, two = limit.distance, softness](const Vector3& point) {
                // Melting the negated distances gives a soft maximum, which rounds the edge where
                // the two skins cross. With both at 0 and a softness of 0.06 the result is 0.015,
                // so the sharp edge itself is trimmed off.
                return -Melt(-one(point), -two(point), softness);
            },
            Most(low, limit.low), Least(high, limit.high)};
}

Solid Ball(const Vector3& center, float radius) {
    return {[=](const Vector3& point) { return Distance(point, center) - radius; }, center - All(radius),
            center + All(radius)};
}

Solid Egg(const Vector3& center, const Vector3& radii) {
    const Vector3 shrink = {1 / radii.x, 1 / radii.y, 1 / radii.z};
    return {[=](const Vector3& point) {
                const Vector3 round = Scale(point - center, shrink);
                const float length = Length(round);
                const float slope = Length(Scale(round, shrink));
                // Scales the egg to a ball of radius 1 and divides by how fast that length
                // changes. On an axis this is exact: a radius of 0.3 and a point at 0.45 give 1.5
                // * 0.5 / 5 = 0.15. In the very centre the slope is 0, so the smallest radius is
                // used. No radius may be 0.
                return slope > 0.0001f ? length * (length - 1) / slope : -std::min({radii.x, radii.y, radii.z});
            },
            center - radii, center + radii};
}

Solid Block(const Vector3& center, const Vector3& halfSize, float corner) {
    return {[=](const Vector3& point) {
                // Measures from an inner block that is smaller by `corner` on each side, then
                // takes `corner` off again to round the edges. So `corner` should not exceed the
                // smallest half size.
                const Vector3 out = Most(point - center, center - point) - halfSize + All(corner);
                return Length(Most(out, {})) + std::min(std::max({out.x, out.y, out.z}), 0.0f) - corner;
            },
            center - halfSize, center + halfSize};
}

Solid Drum(const Vector3& base, float height, float lowerRadius, float upperRadius, float corner) {
    const float slope = (upperRadius - lowerRadius) / height;
    const float widest = std::max(lowerRadius, upperRadius);
    return {[=](const Vector3& point) {
                const Vector3 local = point - base;
                // The gap to the wall is measured level, and the division turns it into the
                // distance square to the slanted wall. `height` must not be 0, since the slope is
                // divided by it.
                const float side = (Flat(local.x, local.z) - lowerRadius - slope * local.y) / Flat(1, slope);
                return -Melt(-side, -(std::abs(local.y - height / 2) - height / 2), corner * 2);
            },
            base - Vector3{widest, 0, widest}, base + Vector3{widest, height, widest}};
}

Solid Hoop(const Vector3& center, float radius, float thickness) {
    const Vector3 reach = {radius + thickness, thickness, radius + thickness};
    return {[=](const Vector3& point) {
                const Vector3 local = point - center;
                // The inner `Flat` gives the distance from the upright axis, the outer one that
                // from the ring in the level plane.
                return Flat(Flat(local.x, local.z) - radius, local.y) - thickness;
            },
            center - reach, center + reach};
}

Solid Tube(const std::vector<Knot>& knots) {
    const std::vector<Knot> fine = Smoothed(knots);
    Solid tube = {[fine](const Vector3& point) {
                      // Needs two knots or more: without a link this value stands, and it is large
                      // enough for `Hit` to give up at once.
                      float nearest = Endless.x * 2;
                      for (size_t index = 1; index < fine.size(); ++index)
                          nearest = std::min(nearest, DistanceToLink(point, fine[index - 1], fine[index]));
                      return nearest;
                  },
                  Endless, -Endless};
    // Uses the smoothed knots, as the curve can swing out past the given ones.
    for (const Knot& knot : fine) {
        tube.low = Least(tube.low, knot.center - All(knot.radius));
        tube.high = Most(tube.high, knot.center + All(knot.radius));
    }
    return tube;
}

Solid Leaf(const Vector3& stalk, const Vector3& tip, float halfWidth, const Vector3& facing, float arch) {
    // It is made along z and flat in y, from the lens that two circles have in common.
    const float length = Distance(stalk, tip);
    const float half = length / 2;
    const float blunt = halfWidth * 0.2f;
    const float width = halfWidth - blunt;
    // The radius of a circle through both tips that bulges by `width` between them. A length of 1
    // and a half width of 0.2 give (0.46 * 0.46 + 0.16 * 0.16) / 0.32 = 0.74. The `blunt` margin,
    // added back around the lens, rounds the tips and restores the full size.
    const float circle = ((half - blunt) * (half - blunt) + width * width) / (2 * width);
    const float flatness = engine::Clamp(0.03f / halfWidth, 0.26f, 0.6f);
    const auto spindle = [=](float along, float across) {
        const float fromTip = std::abs(along) - (half - blunt);
        // Beyond the line from the circle's centre through the tip, the tip itself is nearest, not
        // the arc.
        const bool isPastTip = fromTip * (circle - width) > across * (half - blunt);
        return (isPastTip ? Flat(fromTip, across) : Flat(along, across + circle - width) - circle) - blunt;
    };
    const float thickness = halfWidth * flatness;
    const Solid lying = {[=](const Vector3& point) {
                             const float along = point.z - half;
                             // Lifts the middle by `arch` and leaves both ends at 0. The limit of
                             // -1 keeps the bend from running off far beyond the tips.
                             const float up = point.y - arch * std::max(1 - along * along / (half * half), -1.0f);
                             // The first distance is squashed and too small far above the leaf;
                             // the second, from the unsquashed spindle, is better there. That
                             // spindle encloses the leaf, so the larger of the two still has its
                             // skin in the same place.
                             return std::max(spindle(along, Flat(point.x, up / flatness)) * flatness,
                                             spindle(along, Flat(point.x, up)) * 0.8f);
                         },
                         {-halfWidth, std::min(arch, 0.0f) - thickness, 0},
                         {halfWidth, std::max(arch, 0.0f) + thickness, length}};
    // Turned first, while the stalk's end is still at the origin, then moved. If no rotation comes
    // from the two directions, the leaf stays along z.
    return lying.Turned(Quaternion::LookAlong(tip - stalk, facing).value_or(Quaternion{})).Moved(stalk);
}

Solid Cushion(Shape outline, float reach, float halfThickness, float rim) {
    return {[=](const Vector3& point) {
                const float edge = outline(point.XY());
                // Full thickness holds until `rim` inside the outline, then falls in a quarter
                // ellipse to nothing at the outline. Halfway through the rim the half thickness is
                // 0.87 of the full one. `rim` and `halfThickness` must not be 0, and `reach` has
                // to cover the outline.
                const float round = Flat(std::max(edge + rim, 0.0f) / rim, point.z / halfThickness) - 1;
                return round * std::min(rim, halfThickness);
            },
            {-reach, -reach, -halfThickness},
            {reach, reach, halfThickness}};
}

Solid Above(float height) {
    return Beyond({0, height, 0}, Vector3::Up());
}

Solid Below(float height) {
    return Beyond({0, height, 0}, -Vector3::Up());
}

Solid Beyond(const Vector3& point, const Vector3& direction) {
    // Negative on the side that `direction` points to: above a height of 1, a point at 1.5 gets
    // -0.5.
    return {[point, axis = Normalize(direction)](const Vector3& other) { return Dot(point - other, axis); }, -Endless,
            Endless};
}

Solid Stripes(const Vector3& point, const Vector3& direction, float period) {
    return {[=, axis = Normalize(direction)](const Vector3& other) {
                // The remainder is the signed distance to the nearest stripe's middle, at most
                // half a period. Stripes and gaps are equally wide: with a period of 0.4, all
                // within 0.1 of a middle is inside. One stripe is centred on `point`.
                return std::abs(std::remainder(Dot(other - point, axis), period)) - period / 4;
            },
            -Endless, Endless};
}

Solid Stencil(Shape outline) {
    // Only the half with positive z is inside, so paint put on the front does not appear on the
    // back.
    return {[=](const Vector3& point) { return std::max(outline(point.XY()), -point.z); }, -Endless, Endless};
}
