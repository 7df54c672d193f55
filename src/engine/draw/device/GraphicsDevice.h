/// What the graphics device is set to; asks it only for changes. For the sources of this folder.
#pragma once

#include "engine/draw/assets/Shader.h"
#include "engine/draw/device/Display.h"

#include <cstdint>

namespace engine::GraphicsDevice {

/// Takes the context that is current. Everything else here needs it.
void Start();
void End();
bool Exists();
/// Tells one device from the next; 0 without one.
uint32_t Generation();

struct Limits {
    int textureSize = 4096;
    int samples = 1;
};
const Limits& GetLimits();

void UseProgram(uint32_t program);
/// Textures are changed on a unit that nothing draws with.
inline constexpr int UploadUnit = 15;
void BindTexture(int unit, uint32_t texture);
void BindVertexArray(uint32_t vertexArray);
void SetBlend(BlendMode blend);
void SetCull(CullMode cull);
void SetDepth(DepthMode depth);

/// Where to draw: a framebuffer, and the part of it in pixels.
struct Target {
    uint32_t framebuffer = 0;
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
};
void SetTarget(const Target& target);

enum class ClearDepth { No, Yes };
/// Clears the part that is drawn to.
void Clear(const Color* color, ClearDepth depth);

void DrawTriangles(uint32_t firstIndex, uint32_t indexCount);

/// Since the frame's start; the display reads and resets it.
DrawCounts& Counts();

} // namespace engine::GraphicsDevice
