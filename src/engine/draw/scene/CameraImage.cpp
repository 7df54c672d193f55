/*
 * Runs image passes: each draws a quad over one part of a texture while reading a part of another.
 * ShaderOf wraps the short text of a pass in a common shader on its first use and keeps the
 * result. Draw hands the source's part to that shader as tiling and offset, sets the device's
 * state and draws. It doesn't put the state back, so whoever draws next has to set its own.
 */
#include "engine/draw/scene/CameraImage.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/device/ShaderProgram.h"

namespace engine {

namespace {

struct PassText {
    const char* name;
    const char* blend;
    const char* color; // the body of a function; Read takes an offset in the source's pixels
};

// In the order of ImagePass.
constexpr PassText PassTexts[] = {
    {"Copy", "Off", "return Read(vec2(0.0));"},
    {"Mix", "Alpha", "return vec4(Read(vec2(0.0)).rgb, _Setting.x);"},
    {"Add", "Add", "return vec4(Read(vec2(0.0)).rgb, 1.0);"},
    {"Bright", "Off", R"(
        vec4 sum = Read(vec2(-1.0, -1.0)) + Read(vec2(1.0, -1.0)) + Read(vec2(-1.0, 1.0)) + Read(vec2(1.0, 1.0));
        return max(sum / 4.0 - _Setting.x, 0.0) * _Setting.y;)"},
    // Nine texels of a bell curve in five readings, each between two texels.
    {"Blur", "Off", R"(
        vec2 inner = _Setting.xy * 1.3846, outer = _Setting.xy * 3.2308;
        return Read(vec2(0.0)) * 0.227 + (Read(inner) + Read(-inner)) * 0.3162 + (Read(outer) + Read(-outer)) * 0.0703;)"},
    {"Curves", "Off", R"(
        vec4 old = Read(vec2(0.0));
        vec3 at = (old.rgb * 255.0 + 0.5) / 256.0;
        vec3 color = vec3(texture(_Table, at.rr).r, texture(_Table, at.gg).g, texture(_Table, at.bb).b);
        return vec4(mix(vec3(dot(color, vec3(0.299, 0.587, 0.114))), color, _Setting.x), old.a);)"},
};

// The pass serves as index into both arrays, so a new ImagePass needs its text at the same place
// in PassTexts.
Shader& ShaderOf(ImagePass pass) {
    static std::array<AssetRef<Shader>, std::size(PassTexts)> shaders;
    AssetRef<Shader>& shader = shaders[static_cast<size_t>(pass)];
    if (shader) return *shader;
    const PassText& text = PassTexts[static_cast<size_t>(pass)];
    const std::string name = std::string("Image/") + text.name;
    // Read divides its offset by the texture's size, so 1.0 is one texel, and reads the largest
    // level. The vertex code uses no camera matrix: doubling the position takes a quad that
    // reaches from -0.5 to 0.5 to the edges of clip space.
    shader = Shader::FromText("shader \"" + name + "\"\nblend " + text.blend + R"(
property _MainTex texture black
property _Table texture white
property _Setting vector 0 0 0 0
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        gl_Position = vec4(a_position * 2.0, 1.0);
    }
fragment
    vec4 Read(vec2 offset) { return textureLod(_MainTex, v_uv + offset / vec2(textureSize(_MainTex, 0)), 0.0); }
    vec4 Pass() { )" + text.color +
                                  R"( }
    void main() { o_color = Pass(); }
)",
                              name);
    return *shader;
}

} // namespace

CameraImage::CameraImage(RenderTexture& texture)
    : CameraImage(texture, {texture.BeginDrawing(), 0, 0, texture.Width(), texture.Height()}) {}

// Whichever side is too long is cut, and the rest is split evenly. For 4 by 3 in 1920 by 1080, the
// width becomes min(1920, 1440) and the height min(1080, 1440), so 1440 by 1080, moved right by
// 240. Neither argument may be 0, since both are divisors.
CameraImage CameraImage::Fitting(int width, int height) const {
    GraphicsDevice::Target part = m_part;
    part.width = std::min(Width(), Height() * width / height);
    part.height = std::min(Height(), Width() * height / width);
    part.x += (Width() - part.width) / 2;
    part.y += (Height() - part.height) / 2;
    return {*m_texture, part};
}

void CameraImage::Draw(const CameraImage& source, ImagePass pass, const Vector4& setting,
                       const Ref<Texture>& table) const {
    static const PropertyName MainTexture("_MainTex"), Table("_Table"), Setting("_Setting");
    // Drawing into the source has to be ended before the pass reads it.
    source.m_texture->EndDrawing();
    const auto share = [](int part, int whole) { return static_cast<float>(part) / static_cast<float>(whole); };
    const int width = source.m_texture->Width(), height = source.m_texture->Height();
    PropertyValues values;
    values.SetTexture(MainTexture, source.m_texture);
    // Tiling first, then offset, as shares of the whole texture: the right half of 1920 by 1080
    // gives 0.5, 1, 0.5, 0.
    values.SetVector(MainTexture.TilingAndOffset(), {share(source.Width(), width), share(source.Height(), height),
                                                     share(source.m_part.x, width), share(source.m_part.y, height)});
    values.SetTexture(Table, table);
    values.SetVector(Setting, setting);

    Shader& shader = ShaderOf(pass);
    // The only layer, so neither a material's nor the global values have a say in a pass.
    const PropertyValues* const layers[] = {&values};
    shader.ProgramFor(ShaderUse::Mesh).Use(layers);
    GraphicsDevice::SetTarget(m_part);
    GraphicsDevice::SetBlend(shader.Blend());
    GraphicsDevice::SetDepth(DepthMode::Off);
    // The quad is drawn whichever way its triangles face.
    GraphicsDevice::SetCull(CullMode::Off);
    const Ref<Mesh> quad = Mesh::Quad();
    quad->UseOnDevice();
    GraphicsDevice::DrawTriangles(0, quad->RangeOf(0).count);
}

} // namespace engine
