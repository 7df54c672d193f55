/// The things that places are furnished with. Each stands on the origin and shows its front towards -z.
#pragma once

#include "Surface.h"

struct Prop {
    std::string name;
    /// Vertices without alpha shine by themselves.
    Surface surface;
    /// How much ground it takes; 0 for what can be walked through.
    float radius = 0.0f;
    /// Where it gives light at night, and of which colour; a clear one for none.
    Vector3 lamp = {};
    Color lampColor = {};

    float Height() const;
    /// How far it spreads from its middle.
    float Reach() const;

    /// Where most of its surface is.
    struct Bulk {
        Vector3 middle;
        float spread; ///< The surface's distance from there, as the root of its mean square.
    };
    Bulk GetBulk() const;
};

class Sculpture;
/// The sculpture together with what shines on it.
Surface Lit(const Sculpture& body, const Sculpture& lights, float tolerance);

/// Sculpted at the first call.
const std::vector<Prop>& AllProps();
/// Raises an Error for an unknown name.
const Prop& PropNamed(std::string_view name);
