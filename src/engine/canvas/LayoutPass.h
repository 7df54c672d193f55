/// One working out of layouts, from a rectangle down. For the sources of this folder.
#pragma once

#include "engine/canvas/CanvasRect.h"

namespace engine {

class LayoutGroup;

class LayoutPass {
public:
    /// The rectangle got another size or pivot; what a running pass does to it is no news.
    static void OnShapeChanged(const CanvasRect& rect);

    /// A rectangle came, went or got another parent: layouts look for children that they don't know yet.
    static void OnTreeChanged();
    static void Add(LayoutGroup& group);
    static void Remove(LayoutGroup& group);
    static void MarkThoseWithOtherChildren();

    /// Widths first, since heights may depend on them. Children are measured before their parents and placed after
    /// them.
    static void Run(CanvasRect& root);

private:
    static void Measure(const GameObject& object, Axis axis);
    static void Arrange(const GameObject& object, Axis axis);
};

} // namespace engine
