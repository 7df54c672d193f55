/// Bodies to model with. A solid tells how far a point is outside of it; the space is the engine's, with z in front.
#pragma once

#include "Shapes.h"
#include "engine/math/Quaternion.h"

using engine::Quaternion;
using engine::Vector3;

struct Solid {
    /// Negative inside. It may be less than the true distance, never much more.
    std::function<float(const Vector3& point)> distance;
    Vector3 low; ///< With `high` a box that holds all of it.
    Vector3 high;

    Vector3 NormalAt(const Vector3& point) const;
    /// Where a ray first meets it.
    std::optional<Vector3> Hit(Vector3 from, const Vector3& direction) const;

    Solid Moved(const Vector3& way) const;
    Solid Turned(const Quaternion& rotation, const Vector3& pivot = {}) const;
    Solid Turned(const Vector3& degrees, const Vector3& pivot = {}) const;
    Solid Grown(float by) const;
    /// Its image on the other side of x = 0.
    Solid Mirrored() const;
    Solid BothSides() const;
    /// Edges are rounded over about `softness`.
    Solid With(const Solid& other, float softness = 0.0f) const;
    Solid Without(const Solid& hole, float softness = 0.0f) const;
    Solid Within(const Solid& limit, float softness = 0.0f) const;
};

/// A place on a tube, and how thick the tube is there.
struct Knot {
    Vector3 center;
    float radius = 0.0f;
};

Solid Ball(const Vector3& center, float radius);
Solid Egg(const Vector3& center, const Vector3& radii);
Solid Block(const Vector3& center, const Vector3& halfSize, float corner);
/// A cylinder or cone that stands upright on `base`.
Solid Drum(const Vector3& base, float height, float lowerRadius, float upperRadius, float corner);
/// A ring that lies flat.
Solid Hoop(const Vector3& center, float radius, float thickness);
/// Straight between two knots, in a smooth curve through more.
Solid Tube(const std::vector<Knot>& knots);
/// Flat towards `facing`, to which its middle bulges by `arch`.
Solid Leaf(const Vector3& stalk, const Vector3& tip, float halfWidth, const Vector3& facing, float arch = 0.0f);
/// A flat shape of at most `reach` around the origin, stuffed along z. It thins out over `rim` towards its edge.
Solid Cushion(Shape outline, float reach, float halfThickness, float rim);

// Endless solids, to cut and to paint with.

Solid Above(float height);
Solid Below(float height);
/// All that lies from the point on in the direction.
Solid Beyond(const Vector3& point, const Vector3& direction);
/// Slices across the direction, as thick as the gaps between them; one is centred on the point.
Solid Stripes(const Vector3& point, const Vector3& direction, float period);
/// A flat shape, drawn from z = 0 forward.
Solid Stencil(Shape outline);

/// The smaller of two distances, with the crease between them filled over about `softness`.
float Melt(float one, float other, float softness);
/// A level direction of length 1; 0 degrees is forward, 90 right.
Vector3 Around(float degrees);
