#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/device/DeviceObject.h"

#include <GLES3/gl3.h>
#include <malloc.h>

namespace engine {

namespace {

constexpr int UnitCount = 16;

struct State {
    bool exists = false;
    uint32_t generation = 0;
    GraphicsDevice::Limits limits;
    DrawCounts counts;
    bool isSoftware = false;
    uint32_t waitingIndices = 0;

    uint32_t program = 0;
    uint32_t vertexArray = 0;
    std::array<uint32_t, UnitCount> textures{};
    int activeUnit = 0;
    BlendMode blend = BlendMode::Off;
    CullMode cull = CullMode::Off;
    DepthMode depth = DepthMode::Off;
};

State g_state;

void SetSwitch(GLenum what, bool on) {
    if (on)
        glEnable(what);
    else
        glDisable(what);
}

/// A software device takes and frees some megabytes for each frame. When these lie at the heap's end, the system would
/// get them back and hand them out again page by page, which takes longer than the drawing.
void KeepFreedMemory() {
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_MMAP_THRESHOLD, 4 << 20); // would stay at its small start, since it no longer adapts by itself
}

/// A software device begins with the pixels of what it was given only when it is told to. Then other processors work on
/// them while this one prepares the rest of the frame.
constexpr uint32_t IndicesWorthAStart = 3 * 60'000;

} // namespace

void GraphicsDevice::Start() {
    const uint32_t generation = g_state.generation + 1;
    g_state = State();
    g_state.exists = true;
    g_state.generation = generation;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &g_state.limits.textureSize);
    glGetIntegerv(GL_MAX_SAMPLES, &g_state.limits.samples);
    const std::string_view device = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    g_state.isSoftware = device.find("llvmpipe") != std::string_view::npos;
    if (g_state.isSoftware) KeepFreedMemory();

    glFrontFace(GL_CW);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_SCISSOR_TEST);
    constexpr int ColorAttribute = 2;
    glVertexAttrib4f(ColorAttribute, 1.0f, 1.0f, 1.0f, 1.0f); // of meshes without colours
}

void GraphicsDevice::End() {
    g_state.exists = false;
}

bool GraphicsDevice::Exists() {
    return g_state.exists;
}

uint32_t GraphicsDevice::Generation() {
    return g_state.exists ? g_state.generation : 0;
}

const GraphicsDevice::Limits& GraphicsDevice::GetLimits() {
    static const Limits withoutDevice;
    return g_state.exists ? g_state.limits : withoutDevice;
}

DrawCounts& GraphicsDevice::Counts() {
    return g_state.counts;
}

void GraphicsDevice::UseProgram(uint32_t program) {
    if (std::exchange(g_state.program, program) != program) glUseProgram(program);
}

void GraphicsDevice::BindTexture(int unit, uint32_t texture) {
    const bool isBound = std::exchange(g_state.textures[static_cast<size_t>(unit)], texture) == texture;
    // Uploads go to the unit that is active.
    if (isBound && unit != UploadUnit) return;
    if (std::exchange(g_state.activeUnit, unit) != unit) glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    if (isBound) return;
    glBindTexture(GL_TEXTURE_2D, texture);
}

void GraphicsDevice::BindVertexArray(uint32_t vertexArray) {
    if (std::exchange(g_state.vertexArray, vertexArray) != vertexArray) glBindVertexArray(vertexArray);
}

void GraphicsDevice::SetBlend(BlendMode blend) {
    if (g_state.blend == blend) return;
    if (g_state.blend == BlendMode::Off || blend == BlendMode::Off) SetSwitch(GL_BLEND, blend != BlendMode::Off);
    g_state.blend = blend;
    // Alpha adds up as coverage, so that a texture drawn on a clear ground can be laid over other things.
    switch (blend) {
    case BlendMode::Off:
        break;
    case BlendMode::Alpha:
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        break;
    case BlendMode::Premultiplied:
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        break;
    case BlendMode::Add:
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
        break;
    case BlendMode::Multiply:
        glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
        break;
    }
}

void GraphicsDevice::SetCull(CullMode cull) {
    if (g_state.cull == cull) return;
    if (g_state.cull == CullMode::Off || cull == CullMode::Off) SetSwitch(GL_CULL_FACE, cull != CullMode::Off);
    g_state.cull = cull;
    if (cull != CullMode::Off) glCullFace(cull == CullMode::Back ? GL_BACK : GL_FRONT);
}

void GraphicsDevice::SetDepth(DepthMode depth) {
    if (g_state.depth == depth) return;
    SetSwitch(GL_DEPTH_TEST, depth != DepthMode::Off);
    glDepthMask(depth == DepthMode::TestWrite);
    g_state.depth = depth;
}

void GraphicsDevice::SetTarget(const Target& target) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(target.x, target.y, target.width, target.height);
    glScissor(target.x, target.y, target.width, target.height);
}

void GraphicsDevice::Clear(const Color* color, ClearDepth depth) {
    if (depth == ClearDepth::Yes) SetDepth(DepthMode::TestWrite); // the mask holds for clearing too
    if (color) glClearColor(color->r, color->g, color->b, color->a);
    glClear((color ? GL_COLOR_BUFFER_BIT : 0u) | (depth == ClearDepth::Yes ? GL_DEPTH_BUFFER_BIT : 0u));
}

void GraphicsDevice::DrawTriangles(uint32_t firstIndex, uint32_t indexCount) {
    if (!indexCount) return;
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
    ++g_state.counts.drawCalls;
    g_state.counts.triangles += static_cast<int>(indexCount / 3);
    if (!g_state.isSoftware || (g_state.waitingIndices += indexCount) < IndicesWorthAStart) return;
    glFlush();
    g_state.waitingIndices = 0;
}

DeviceObject::DeviceObject(DeviceObjectKind kind) : m_device(GraphicsDevice::Generation()), m_kind(kind) {
    if (!m_device) return;
    switch (kind) {
    case DeviceObjectKind::Texture:
        glGenTextures(1, &m_name);
        break;
    case DeviceObjectKind::Buffer:
        glGenBuffers(1, &m_name);
        break;
    case DeviceObjectKind::VertexArray:
        glGenVertexArrays(1, &m_name);
        break;
    case DeviceObjectKind::Framebuffer:
        glGenFramebuffers(1, &m_name);
        break;
    case DeviceObjectKind::Renderbuffer:
        glGenRenderbuffers(1, &m_name);
        break;
    }
}

uint32_t DeviceObject::Name() const {
    return m_device == GraphicsDevice::Generation() ? m_name : 0;
}

DeviceObject::~DeviceObject() {
    if (!Name()) return;
    switch (m_kind) {
    case DeviceObjectKind::Texture:
        // Deleting unbinds, and the name may come back for another texture.
        for (uint32_t& bound : g_state.textures)
            if (bound == m_name) bound = 0;
        glDeleteTextures(1, &m_name);
        break;
    case DeviceObjectKind::Buffer:
        glDeleteBuffers(1, &m_name);
        break;
    case DeviceObjectKind::VertexArray:
        if (g_state.vertexArray == m_name) g_state.vertexArray = 0;
        glDeleteVertexArrays(1, &m_name);
        break;
    case DeviceObjectKind::Framebuffer:
        glDeleteFramebuffers(1, &m_name);
        break;
    case DeviceObjectKind::Renderbuffer:
        glDeleteRenderbuffers(1, &m_name);
        break;
    }
}

} // namespace engine
