/// A part of a texture, which image effects read and draw over. For the sources of this folder.
#pragma once

#include "engine/draw/device/GraphicsDevice.h"

namespace engine {

/// The programs that go over a whole picture. Each reads "_Setting" in its own way.
enum class ImagePass { Copy, Mix, Add, Bright, Blur, Curves };

class CameraImage {
public:
    CameraImage(RenderTexture& texture, const GraphicsDevice::Target& part) : m_texture(&texture), m_part(part) {}
    /// All of it.
    CameraImage(RenderTexture& texture);

    int Width() const { return m_part.width; }
    int Height() const { return m_part.height; }

    /// The largest part in its middle that has those proportions.
    CameraImage Fitting(int width, int height) const;

    /// Draws another texture's picture over this one. The depth stays as it is.
    void Draw(const CameraImage& source, ImagePass pass, const Vector4& setting = {},
              const Ref<Texture>& table = nullptr) const;

private:
    RenderTexture* m_texture;
    GraphicsDevice::Target m_part;
};

} // namespace engine
