#include "engine/draw/device/CanvasProgram.h"
#include "engine/draw/device/GraphicsDevice.h"

#include <GLES3/gl3.h>

namespace engine {

namespace {

constexpr const char* VertexDeclarations = R"(
layout(location = 7) in uvec4 a_kind;   // texture, look, clip rectangle
uniform vec4 u_clips[32];
uniform vec2 u_sizes[8];
flat out ivec2 v_kind;
flat out vec4 v_clip;
out vec2 v_flat;
out vec2 v_texel;
out vec4 v_effectColor;
out vec2 v_effect;
)";

constexpr const char* VertexCode = R"(
void main() {
    v_kind = ivec2(a_kind.xy);
    v_clip = u_clips[a_kind.z];
    v_flat = a_position.xy;
    v_texel = a_uv;
    v_uv = a_kind.y == 1u ? a_uv / u_sizes[a_kind.x] : a_uv;
    v_color = a_color;
    v_effectColor = a_effectColor;
    v_effect = a_effect;
    gl_Position = ToClip(a_position);
}
)";

constexpr const char* FragmentDeclarations = R"(
flat in ivec2 v_kind;
flat in vec4 v_clip;
in vec2 v_flat;
in vec2 v_texel;
in vec4 v_effectColor;
in vec2 v_effect;
)";

constexpr const char* ImageCode = R"(
void main() {
    if (any(lessThan(v_flat, v_clip.xy)) || any(greaterThanEqual(v_flat, v_clip.zw))) discard;
    o_color = Read() * v_color;
}
)";

// The distance field of GlyphAtlas: 12 texels from 0 to 1, positive inside.
constexpr const char* AllCode = R"(
void main() {
    float texels = max(max(length(dFdx(v_texel)), length(dFdy(v_texel))), 0.0001);
    if (any(lessThan(v_flat, v_clip.xy)) || any(greaterThanEqual(v_flat, v_clip.zw))) discard;
    vec4 texel = Read();
    if (v_kind.y == 0) {
        o_color = texel * v_color;
    } else if (v_kind.y == 2) {
        o_color = vec4(v_color.rgb, v_color.a * texel.r);
    } else {
        float inside = (texel.r - 0.5) * 12.0;
        float face = clamp(inside / texels + 0.5, 0.0, 1.0);
        float whole = clamp((inside + v_effect.x) / max(texels, v_effect.y) + 0.5, 0.0, 1.0);
        o_color = v_effect.x > 0.0 ? mix(vec4(v_effectColor.rgb, v_effectColor.a * whole), v_color, face)
                                   : vec4(v_color.rgb, v_color.a * face);
    }
}
)";

/// Samplers can't be picked by a number that varies, so each gets its own line.
std::string ReadFunction(size_t textureCount) {
    std::string samplers;
    std::string lines;
    for (size_t index = 0; index < textureCount; ++index) {
        const std::string number = std::to_string(index);
        samplers += "uniform sampler2D u_texture" + number + ";\n";
        if (index + 1 < textureCount) lines += "    if (v_kind.x == " + number + ") ";
        lines += "    return texture(u_texture" + number + ", v_uv);\n";
    }
    return samplers + "vec4 Read() {\n" + lines + "}\n";
}

} // namespace

CanvasProgram& CanvasProgram::For(size_t textureCount, Looks looks) {
    static std::unique_ptr<CanvasProgram> programs[TextureLimit + 1][2];
    std::unique_ptr<CanvasProgram>& program = programs[textureCount][static_cast<size_t>(looks)];
    if (!program || !program->m_program.IsAlive()) program = std::make_unique<CanvasProgram>(textureCount, looks);
    return *program;
}

CanvasProgram::CanvasProgram(size_t textureCount, Looks looks)
    : m_program(ShaderProgram::CompleteVertexCode(VertexDeclarations, VertexCode, ShaderUse::Mesh),
                ShaderProgram::CompleteFragmentCode(FragmentDeclarations + ReadFunction(textureCount),
                                                    looks == Looks::ImagesOnly ? ImageCode : AllCode, ShaderUse::Mesh)),
      m_objectToWorld(m_program.FindUniform("u_objectToWorld")),
      m_clips(m_program.FindUniform("u_clips")),
      m_sizes(m_program.FindUniform("u_sizes")) {
    for (size_t index = 0; index < textureCount; ++index)
        m_program.SetUnit("u_texture" + std::to_string(index), static_cast<int>(index));
}

void CanvasProgram::Use(const Matrix4& matrix, std::span<const AssetRef<Texture>> textures,
                        std::span<const Vector4> clips) {
    m_program.Use();
    std::array<Vector2, TextureLimit> sizes{};
    for (size_t unit = 0; unit < textures.size(); ++unit) {
        Texture& texture = textures[unit] ? *textures[unit] : *Texture::White();
        GraphicsDevice::BindTexture(static_cast<int>(unit), texture.OnDevice());
        sizes[unit] = {static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
    }
    glUniform2fv(m_sizes, static_cast<GLsizei>(textures.size()), &sizes[0].x);
    glUniform4fv(m_clips, static_cast<GLsizei>(clips.size()), &clips[0].x);
    glUniformMatrix4fv(m_objectToWorld, 1, GL_FALSE, matrix.values.data());
}

} // namespace engine
