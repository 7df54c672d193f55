/// The canvas's own shader: images and texts with several textures and clip rectangles in one draw call. For the
/// sources of this folder.
#pragma once

#include "engine/draw/device/ShaderProgram.h"

namespace engine {

class CanvasProgram {
public:
    static constexpr size_t TextureLimit = 8;
    static constexpr size_t ClipLimit = 32;

    enum class Looks { ImagesOnly, All };

    /// Made for so many textures, since some devices read them all for each pixel.
    static CanvasProgram& For(size_t textureCount, Looks looks);

    CanvasProgram(size_t textureCount, Looks looks);

    void Use(const Matrix4& matrix, std::span<const AssetRef<Texture>> textures, std::span<const Vector4> clips);

private:
    DeviceProgram m_program;
    int m_objectToWorld;
    int m_clips;
    int m_sizes;
};

} // namespace engine
