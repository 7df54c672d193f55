/// Brings batches to the device and draws them. For the sources of this folder.
#pragma once

#include "engine/draw/device/DrawBatch.h"

namespace engine {

/// Where a batch is shown.
struct BatchPlace {
    enum class Kind { Hidden, Screen, World };

    Kind kind = Kind::Hidden;
    int order = 0;
    Matrix4 matrix;
    int layer = 0;
    Ref<Camera> camera;
    bool isForOneCamera = false;
};

class BatchDrawer {
public:
    /// In the order of showing.
    static const std::vector<DrawBatch*>& Shown();
    static const BatchPlace& PlaceOf(const DrawBatch& batch);

    static void Draw(DrawBatch& batch, DepthMode depth);
    /// The screen's own, from the lowest order on.
    static void DrawOnScreen();
};

} // namespace engine
