/// Pictures that materials, sprites and canvases draw with, and textures that cameras draw into.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/draw/assets/Picture.h"
#include "engine/draw/device/DeviceObject.h"
#include "engine/objects/Asset.h"

#include <span>

namespace engine {

enum class TextureWrap { Repeat, Clamp, Mirror };
ENGINE_ENUM(TextureWrap)
enum class TextureFilter { Point, Bilinear, Trilinear };
ENGINE_ENUM(TextureFilter)
enum class Mipmaps { Off, On };

/// Coverage has one byte a pixel, read by shaders as red: for glyphs.
enum class TextureFormat { Color, Coverage };

/// Lies on the graphics device while there is one, else in memory until there is.
class Texture : public Asset {
    ENGINE_CLASS(Texture, Asset)

public:
    /// Raises an Error for a side that is zero or above `SizeLimit`. Transparent black until pixels are set.
    static Ref<Texture> Make(int width, int height, TextureFormat format = TextureFormat::Color,
                             Mipmaps mipmaps = Mipmaps::Off);
    static Ref<Texture> Make(const Picture& picture, Mipmaps mipmaps = Mipmaps::Off);
    /// From a PNG or JPEG file of a server. None, and one warning with `name`, for damaged bytes and for a picture with
    /// a longer side: a few kilobytes can hold one that takes gigabytes.
    static Ref<Texture> FromBytes(std::string_view bytes, std::string name, int largestSide);
    /// Reads no more of the PNG file than its head, until somebody wants its pixels.
    static Ref<Texture> Packed(std::string png, Picture::Size size, std::string name);
    static Ref<Texture> White();
    /// What is shown in place of textures that can't be found: magenta.
    static Ref<Texture> Missing();

    /// The longest side that the device takes; 4096 without one.
    static int SizeLimit();

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    TextureFormat Format() const { return m_format; }

    TextureWrap Wrap() const { return m_wrap; }
    void SetWrap(TextureWrap wrap);
    TextureFilter Filter() const { return m_filter; }
    void SetFilter(TextureFilter filter);
    void SetMipmaps(Mipmaps mipmaps);

    void SetPixels(const Picture& picture);
    /// For atlases that grow: another size, with transparent black until pixels are set.
    virtual void Resize(int width, int height);
    /// Replaces a part, row 0 at the bottom: 4 bytes a pixel, or 1 for coverage. `bytesPerRow` 0 means without gaps.
    void SetPixels(int x, int y, int width, int height, std::span<const uint8_t> bytes, size_t bytesPerRow = 0);
    /// Reads back what it holds. Coverage becomes white with that alpha.
    virtual Picture ReadPixels() const;

    /// The device's name for it; 0 without a device. For this folder's drawing.
    uint32_t OnDevice();

protected:
    Texture() = default;
    ~Texture() override = default;

    void SetUp(int width, int height, TextureFormat format, Mipmaps mipmaps);
    /// Tells the device about wrap and filter.
    void ApplySampling();
    void MakeMipmaps();

    DeviceObject m_device;

private:
    void MoveToDevice(const uint8_t* bytes);
    Picture Unpacked() const;

    int m_width = 0;
    int m_height = 0;
    TextureFormat m_format = TextureFormat::Color;
    TextureWrap m_wrap = TextureWrap::Clamp;
    TextureFilter m_filter = TextureFilter::Bilinear;
    Mipmaps m_mipmaps = Mipmaps::Off;
    bool m_mipmapsAreOld = false;
    std::vector<uint8_t> m_bytes; // only while there is no device
    std::string m_packed;         // the file that the pixels are still to be read from
};

/// How precise the depth of a render texture is; None draws in the order of drawing.
enum class DepthBits { None = 0, Bits16 = 16, Bits24 = 24 };

/// Color565 takes half the memory, and has no alpha.
enum class RenderFormat { Color, Color565 };

struct RenderTextureOptions {
    DepthBits depth = DepthBits::Bits24;
    int samples = 1; ///< For smooth edges; the device's own limit holds.
    RenderFormat format = RenderFormat::Color;
    Mipmaps mipmaps = Mipmaps::Off; ///< Made anew after each drawing.
};

/// A texture to give to a camera as its target. Whoever makes one destroys it.
class RenderTexture final : public Texture {
    ENGINE_CLASS(RenderTexture, Texture)

public:
    static Ref<RenderTexture> Make(int width, int height, const RenderTextureOptions& options = {});

    const RenderTextureOptions& Options() const { return m_options; }
    Picture ReadPixels() const override;
    void Resize(int width, int height) override;

    // For this folder's drawing.

    /// The framebuffer to draw to; 0 without a device.
    uint32_t BeginDrawing();
    /// Brings what was drawn into the texture.
    void EndDrawing();

private:
    RenderTexture() = default;
    ~RenderTexture() override = default;

    void MakeFrames();
    int Samples() const;

    RenderTextureOptions m_options;
    DeviceObject m_frame; // draws into the texture itself
    DeviceObject m_depth;
    DeviceObject m_sampledFrame; // with several samples, drawn to first
    DeviceObject m_sampledColor;
};

} // namespace engine
