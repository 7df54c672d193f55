/*
 * Holds 2D pictures for OpenGL ES 3 and moves them to the graphics device as late as possible. The
 * pixels of a texture wait as an undecoded file in m_packed or as raw rows in m_bytes; OnDevice
 * uploads them when the texture is first wanted and then drops that copy. SetPixels and ReadPixels
 * work in each of these states. Wrap, filter and mipmap settings live in members, so they can be
 * set before an upload and are applied again after it. A RenderTexture gets its pixels from
 * drawing instead: BeginDrawing makes the framebuffers when needed, and EndDrawing brings the
 * result into the texture.
 */
#include "engine/draw/assets/Texture.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/draw/device/GraphicsDevice.h"

#include <GLES3/gl3.h>

namespace engine {

CLASS_TABLE(Texture)
ENUM_TABLE(TextureWrap, MEMBER(Repeat), MEMBER(Clamp), MEMBER(Mirror))
ENUM_TABLE(TextureFilter, MEMBER(Point), MEMBER(Bilinear), MEMBER(Trilinear))

namespace {

size_t BytesPerPixel(TextureFormat format) {
    return format == TextureFormat::Color ? 4 : 1;
}

// The span points into the picture's own storage, so the picture has to outlive it.
std::span<const uint8_t> BytesOf(const Picture& picture) {
    return {reinterpret_cast<const uint8_t*>(picture.Pixels().data()), picture.Pixels().size() * sizeof(Color32)};
}

// Trilinear blends between two mipmap levels, so without mipmaps it comes out the same as
// Bilinear. A filter that reads mipmap levels must not be chosen while they are off, because
// OpenGL treats a texture with missing levels as incomplete and doesn't sample its picture.
GLint MinifyingFilter(TextureFilter filter, Mipmaps mipmaps) {
    if (mipmaps == Mipmaps::Off) return filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    switch (filter) {
    case TextureFilter::Point:
        return GL_NEAREST_MIPMAP_NEAREST;
    case TextureFilter::Bilinear:
        return GL_LINEAR_MIPMAP_NEAREST;
    case TextureFilter::Trilinear:
        return GL_LINEAR_MIPMAP_LINEAR;
    }
    return GL_LINEAR;
}

GLint WrapValue(TextureWrap wrap) {
    switch (wrap) {
    case TextureWrap::Repeat:
        return GL_REPEAT;
    case TextureWrap::Clamp:
        return GL_CLAMP_TO_EDGE;
    case TextureWrap::Mirror:
        return GL_MIRRORED_REPEAT;
    }
    return GL_REPEAT;
}

/// What the device holds in a framebuffer, bottom row first.
Picture ReadFrame(uint32_t framebuffer, int width, int height) {
    Picture picture(width, height);
    // The binding is remembered and put back, so reading in the middle of a drawing doesn't
    // redirect what is drawn next.
    GLint bound = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels().data());
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(bound));
    return picture;
}

} // namespace

int Texture::SizeLimit() {
    return GraphicsDevice::GetLimits().textureSize;
}

// Checks before it stores anything, so a refused size leaves the texture as it was. It only notes
// the size and format; making storage for the pixels is left to the callers and to OnDevice.
void Texture::SetUp(int width, int height, TextureFormat format, Mipmaps mipmaps) {
    if (width < 1 || height < 1 || width > SizeLimit() || height > SizeLimit())
        throw Error("a texture can't have " + std::to_string(width) + " by " + std::to_string(height) + " pixels");
    m_width = width;
    m_height = height;
    m_format = format;
    m_mipmaps = mipmaps;
}

Ref<Texture> Texture::Make(int width, int height, TextureFormat format, Mipmaps mipmaps) {
    const Ref<Texture> texture = new Texture;
    texture->SetUp(width, height, format, mipmaps);
    return texture;
}

Ref<Texture> Texture::Make(const Picture& picture, Mipmaps mipmaps) {
    const Ref<Texture> texture = new Texture;
    texture->SetUp(picture.Width(), picture.Height(), TextureFormat::Color, mipmaps);
    const std::span<const uint8_t> bytes = BytesOf(picture);
    // With a device the pixels go there straight from the picture, without a copy in memory.
    if (GraphicsDevice::Exists())
        texture->MoveToDevice(bytes.data());
    else
        texture->m_bytes.assign(bytes.begin(), bytes.end());
    return texture;
}

Ref<Texture> Texture::FromBytes(std::string_view bytes, std::string name, int largestSide) {
    std::string reason;
    // The smaller of both limits holds: with 2048 from the caller and 4096 from the device, a side
    // of 3000 is refused.
    const std::optional<Picture> picture = Picture::FromBytes(bytes, std::min(largestSide, SizeLimit()), &reason);
    if (!picture) {
        Log::Warning("The picture \"" + name + "\" can't be used: " + reason);
        return nullptr;
    }
    const Ref<Texture> texture = Make(*picture);
    texture->SetName(std::move(name));
    return texture;
}

// The size has to be that of the picture in the PNG, because MoveToDevice takes m_width times
// m_height pixels from what is decoded later.
Ref<Texture> Texture::Packed(std::string png, Picture::Size size, std::string name) {
    const Ref<Texture> texture = Make(size.width, size.height);
    texture->m_packed = std::move(png);
    texture->SetName(std::move(name));
    return texture;
}

// Leaves m_packed alone, so callers that keep the result elsewhere clear it themselves. A file
// that can't be decoded gives a blank picture of the noted size, which lets an upload go on with
// enough bytes.
Picture Texture::Unpacked() const {
    std::string reason;
    if (std::optional<Picture> picture = Picture::FromBytes(m_packed, SizeLimit(), &reason)) return std::move(*picture);
    Log::Error("The picture \"" + Name() + "\" can't be used: " + reason);
    return {m_width, m_height};
}

Ref<Texture> Texture::White() {
    static AssetRef<Texture> white;
    if (!white) white = Make(Picture(4, 4, {255, 255, 255}));
    return white;
}

Ref<Texture> Texture::Missing() {
    static AssetRef<Texture> missing;
    if (!missing) missing = Make(Picture(4, 4, {255, 0, 255}));
    return missing;
}

// SetUp comes first because it can throw; the old pixels are dropped only once the new size is
// accepted.
void Texture::Resize(int width, int height) {
    SetUp(width, height, m_format, m_mipmaps);
    m_bytes = {};
    m_packed = {};
    m_device = {};
}

void Texture::MoveToDevice(const uint8_t* bytes) {
    m_device = DeviceObject(DeviceObjectKind::Texture);
    GraphicsDevice::BindTexture(GraphicsDevice::UploadUnit, m_device.Name());
    const bool isColor = m_format == TextureFormat::Color;
    glTexImage2D(GL_TEXTURE_2D, 0, isColor ? GL_RGBA8 : GL_R8, m_width, m_height, 0, isColor ? GL_RGBA : GL_RED,
                 GL_UNSIGNED_BYTE, bytes);
    // Only level 0 was filled, so the smaller levels have to be made from it before the next use.
    m_mipmapsAreOld = true;
    // A new texture object starts with OpenGL's defaults, whose minifying filter expects mipmaps,
    // so the settings must be given to it each time.
    ApplySampling();
}

// Call this before sampling, not just for the name: it also uploads waiting pixels and brings the
// mipmaps up to date. A packed file is decoded first; the second step then finds a device object
// and is skipped.
uint32_t Texture::OnDevice() {
    if (!m_device && GraphicsDevice::Exists() && !m_packed.empty()) {
        MoveToDevice(BytesOf(Unpacked()).data());
        m_packed = {};
    }
    if (!m_device && GraphicsDevice::Exists()) {
        // Nothing was set yet, or it went with the device before.
        m_bytes.resize(static_cast<size_t>(m_width) * static_cast<size_t>(m_height) * BytesPerPixel(m_format));
        MoveToDevice(m_bytes.data());
        m_bytes = {};
    }
    // Waiting until here means that many SetPixels calls in a row cost one round of mipmaps.
    if (m_mipmapsAreOld) MakeMipmaps();
    return m_device.Name();
}

// The mark is cleared even when there is nothing to do. That loses nothing, since both an upload
// and a change of the mipmap setting raise it again.
void Texture::MakeMipmaps() {
    m_mipmapsAreOld = false;
    if (m_mipmaps == Mipmaps::Off || !m_device) return;
    GraphicsDevice::BindTexture(GraphicsDevice::UploadUnit, m_device.Name());
    glGenerateMipmap(GL_TEXTURE_2D);
}

void Texture::ApplySampling() {
    if (!m_device) return;
    GraphicsDevice::BindTexture(GraphicsDevice::UploadUnit, m_device.Name());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, MinifyingFilter(m_filter, m_mipmaps));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, m_filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, WrapValue(m_wrap));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, WrapValue(m_wrap));
}

void Texture::SetWrap(TextureWrap wrap) {
    if (std::exchange(m_wrap, wrap) != wrap) ApplySampling();
}

void Texture::SetFilter(TextureFilter filter) {
    if (std::exchange(m_filter, filter) != filter) ApplySampling();
}

void Texture::SetMipmaps(Mipmaps mipmaps) {
    if (std::exchange(m_mipmaps, mipmaps) == mipmaps) return;
    m_mipmapsAreOld = true;
    ApplySampling();
}

void Texture::SetPixels(const Picture& picture) {
    SetPixels(0, 0, picture.Width(), picture.Height(), BytesOf(picture));
}

void Texture::SetPixels(int x, int y, int width, int height, std::span<const uint8_t> bytes, size_t bytesPerRow) {
    if (width < 1 || height < 1) return;
    const size_t pixelSize = BytesPerPixel(m_format);
    const size_t rowSize = static_cast<size_t>(width) * pixelSize;
    if (!bytesPerRow) bytesPerRow = rowSize;
    // Subtracting on the right avoids an overflow of x + width. In a texture 100 wide, a part 30
    // wide may start at 70 at most.
    if (x < 0 || y < 0 || x > m_width - width || y > m_height - height)
        throw Error("these pixels lie outside the texture \"" + Name() + "\"");
    // The last row needs no gap after it. Three rows of 4 color pixels with 24 bytes per row need
    // 24 * 2 + 16 = 64 bytes. A row must be a whole number of pixels because OpenGL counts its
    // length in pixels.
    if (bytesPerRow < rowSize || bytesPerRow % pixelSize ||
        bytes.size() < bytesPerRow * static_cast<size_t>(height - 1) + rowSize)
        throw Error("there are too few bytes for these pixels of the texture \"" + Name() + "\"");

    // OnDevice first uploads what the texture held so far, so the pixels around the part are kept.
    if (OnDevice()) {
        GraphicsDevice::BindTexture(GraphicsDevice::UploadUnit, m_device.Name());
        glPixelStorei(GL_UNPACK_ROW_LENGTH, static_cast<GLint>(bytesPerRow / pixelSize));
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, m_format == TextureFormat::Color ? GL_RGBA : GL_RED,
                        GL_UNSIGNED_BYTE, bytes.data());
        // The setting is global to the context; left in place, it would make later uploads without
        // gaps read their rows from wrong places.
        glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
        m_mipmapsAreOld = true;
        return;
    }
    // Without a device the part is written into m_bytes, so a packed file has to be decoded now or
    // the rest of its picture would be lost.
    if (!m_packed.empty()) {
        const Picture whole = Unpacked();
        m_bytes.assign(BytesOf(whole).begin(), BytesOf(whole).end());
        m_packed = {};
    }
    // Fills with zeros on the first call and changes nothing when the bytes are already there.
    m_bytes.resize(static_cast<size_t>(m_width) * static_cast<size_t>(m_height) * pixelSize);
    for (int row = 0; row < height; ++row) {
        const size_t target = static_cast<size_t>(y + row) * static_cast<size_t>(m_width) + static_cast<size_t>(x);
        std::memcpy(m_bytes.data() + target * pixelSize, bytes.data() + static_cast<size_t>(row) * bytesPerRow,
                    rowSize);
    }
}

Picture Texture::ReadPixels() const {
    Picture picture(m_width, m_height);
    if (m_device) {
        // OpenGL ES can't read a texture's pixels directly, so it is attached to a framebuffer
        // made for this one call.
        const DeviceObject frame(DeviceObjectKind::Framebuffer);
        GLint bound = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
        glBindFramebuffer(GL_FRAMEBUFFER, frame.Name());
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_device.Name(), 0);
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(bound));
        picture = ReadFrame(frame.Name(), m_width, m_height);
        // Coverage comes back in the red channel and is moved to alpha.
        if (m_format == TextureFormat::Coverage)
            for (Color32& pixel : picture.Pixels())
                pixel = {255, 255, 255, pixel.r};
        return picture;
    }
    if (!m_packed.empty()) return Unpacked();
    if (m_bytes.empty()) return picture;
    for (size_t index = 0; index < picture.Pixels().size(); ++index) {
        Color32& pixel = picture.Pixels()[index];
        if (m_format == TextureFormat::Color)
            std::memcpy(&pixel, m_bytes.data() + index * sizeof(Color32), sizeof(Color32));
        else
            pixel = {255, 255, 255, m_bytes[index]};
    }
    return picture;
}

// RenderTexture

CLASS_TABLE(RenderTexture)

Ref<RenderTexture> RenderTexture::Make(int width, int height, const RenderTextureOptions& options) {
    const Ref<RenderTexture> texture = new RenderTexture;
    texture->SetUp(width, height, TextureFormat::Color, options.mipmaps);
    texture->m_options = options;
    return texture;
}

void RenderTexture::Resize(int width, int height) {
    SetUp(width, height, TextureFormat::Color, m_options.mipmaps);
    m_frame = {}; // all of it is made anew for the next drawing
    m_sampledFrame = {};
    m_device = {};
}

// Asking for 8 samples on a device that allows 4 gives 4.
int RenderTexture::Samples() const {
    return std::min(m_options.samples, GraphicsDevice::GetLimits().samples);
}

// Builds the texture, its framebuffer and, for several samples, a second framebuffer to draw into.
// The order matters: depth is attached to whichever framebuffer was bound last, which is the one
// that BeginDrawing returns.
void RenderTexture::MakeFrames() {
    m_frame = {};
    m_depth = {};
    m_device = DeviceObject(DeviceObjectKind::Texture);
    GraphicsDevice::BindTexture(GraphicsDevice::UploadUnit, m_device.Name());
    const GLenum colorFormat = m_options.format == RenderFormat::Color565 ? GL_RGB565 : GL_RGBA8;
    // Counts halvings of the longer side down to 1: 256 by 64 gives 9 levels. The storage can't
    // grow afterwards, so they are reserved here.
    int levels = 1;
    if (m_options.mipmaps == Mipmaps::On)
        while ((std::max(Width(), Height()) >> levels) > 0)
            ++levels;
    glTexStorage2D(GL_TEXTURE_2D, levels, colorFormat, Width(), Height());
    ApplySampling();

    const int samples = Samples();
    m_frame = DeviceObject(DeviceObjectKind::Framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_frame.Name());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_device.Name(), 0);
    if (samples > 1) {
        m_sampledColor = DeviceObject(DeviceObjectKind::Renderbuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, m_sampledColor.Name());
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, colorFormat, Width(), Height());
        m_sampledFrame = DeviceObject(DeviceObjectKind::Framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, m_sampledFrame.Name());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_sampledColor.Name());
    }
    if (m_options.depth != DepthBits::None) {
        m_depth = DeviceObject(DeviceObjectKind::Renderbuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, m_depth.Name());
        const GLenum depthFormat = m_options.depth == DepthBits::Bits16 ? GL_DEPTH_COMPONENT16 : GL_DEPTH_COMPONENT24;
        // The depth buffer needs as many samples as the color it is used with, or the framebuffer
        // is incomplete.
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, depthFormat, Width(), Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, m_depth.Name());
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw Error("the graphics device can't draw into the texture \"" + Name() + "\"");
}

uint32_t RenderTexture::BeginDrawing() {
    if (!GraphicsDevice::Exists()) return 0;
    if (!m_frame) MakeFrames();
    return m_sampledFrame ? m_sampledFrame.Name() : m_frame.Name();
}

void RenderTexture::EndDrawing() {
    if (m_sampledFrame) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, m_sampledFrame.Name());
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_frame.Name());
        // A blit is cut by the scissor rectangle, so a smaller one left from drawing would leave
        // part of the texture old.
        glScissor(0, 0, Width(), Height());
        glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
    // Needed after each drawing, since drawing doesn't mark the mipmaps as old.
    MakeMipmaps();
}

// Reads the texture's own framebuffer, so with several samples it shows the state of the last
// EndDrawing.
Picture RenderTexture::ReadPixels() const {
    if (!m_frame) return Picture(Width(), Height());
    return ReadFrame(m_frame.Name(), Width(), Height());
}

} // namespace engine
