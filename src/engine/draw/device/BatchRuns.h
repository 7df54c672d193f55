/// Sorts the parts of a batch into few draw calls. For the sources of this folder.
///
/// Parts with the same texture go together even if others were added in between, as long as nothing that lies between
/// them overlaps: the pictures of a list's cells are drawn in one call, their labels in the next.
#pragma once

#include "engine/draw/device/DrawBatch.h"

namespace engine {

struct BatchPart {
    AssetRef<Material> material;
    AssetRef<Texture> texture;
    Vector4 clip; ///< Left, bottom, right, top.
    BatchLook look = BatchLook::Image;
    bool hasMaterial = false;
    uint32_t firstVertex = 0;
    uint32_t vertexCount = 0;
    uint32_t firstIndex = 0;
    uint32_t indexCount = 0;
    Vector4 area; ///< What it covers, as the clip; it may move within that without a new arrangement.

    // Where its run has them.
    uint8_t texturePlace = 0;
    uint8_t clipPlace = 0;
};

/// What goes in one draw call.
struct BatchRun {
    AssetRef<Material> material;
    bool hasMaterial = false;
    bool hasTexts = false;
    std::vector<AssetRef<Texture>> textures;
    std::vector<Vector4> clips;
    std::vector<uint32_t> parts;
    uint32_t firstIndex = 0;
    uint32_t indexCount = 0;
};

/// Leaves out what no clip rectangle lets through.
std::vector<BatchRun> ArrangeRuns(std::vector<BatchPart>& parts);

} // namespace engine
