/// What says how large it would like to be: graphics, layouts and layout elements. Any component may.
#pragma once

#include "engine/canvas/CanvasRect.h"

namespace engine {

/// Lengths below 0 say nothing.
struct LayoutSize {
    float minimum = -1.0f;
    float preferred = -1.0f;
    float flexible = -1.0f; ///< Its share of room that is left over.
};

class LayoutSource {
public:
    virtual ~LayoutSource() = default;

    /// The height may depend on the width, which is settled first.
    virtual LayoutSize GetLayoutSize(Axis axis) const = 0;
    /// Of several on one object the highest that says something counts; among equal ones the largest size.
    virtual int LayoutPriority() const { return 0; }
};

} // namespace engine
