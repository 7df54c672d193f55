/// When layouts are worked out: once a frame for what changed, or at once on request.
#pragma once

#include "engine/canvas/LayoutSource.h"

namespace engine::Layout {

/// Sizes and places everything on and below the rectangle now. The parents' layouts aren't asked.
void Rebuild(CanvasRect& rect);
/// Everything that has changed, on all canvases, now.
void RebuildChanged();

/// Has the layouts around the rectangle worked out again at the frame's layout point.
void MarkChanged(const CanvasRect& rect);

/// While off, only `Rebuild` lays anything out; changes are kept for later.
enum class Automatic { Off, On };
void SetAutomatic(Automatic automatic);
Automatic GetAutomatic();

/// What the components of an object ask for together.
LayoutSize SizeOf(const CanvasRect& rect, Axis axis);
float PreferredSize(const CanvasRect& rect, Axis axis);

} // namespace engine::Layout
