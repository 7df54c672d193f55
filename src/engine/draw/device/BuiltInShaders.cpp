// The shaders that are always there, in the form of ".shader" files.

#include "engine/draw/device/BuiltInShaders.h"

namespace engine {

namespace {

// In Canvas/Text, a sample of 0.5 is the glyph's edge and the result is measured in texels. A
// sample of 0.25 gives (0.25 - 0.5) * 12 = -3, outside the glyph. At one texel per pixel the face
// is then 0, but with v_effect.x at 4 the outline gets 1 + 0.5, clamped to 1, so the pixel shows
// the outline alone. A larger v_effect.y softens the outer edge, and 0.0001 prevents a division by
// zero where the coordinates don't change. The outline's alpha is multiplied by that of _Color, so
// both fade together.
constexpr const char* Texts[] = {
    R"(
shader "Missing"
cull Off
vertex
    void main() { gl_Position = ToClip(a_position); }
fragment
    void main() { o_color = vec4(1.0, 0.0, 1.0, 1.0); }
)",
    R"(
shader "Unlit"
property _MainTex texture white
property _Color color 1 1 1 1
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        v_color = a_color * _Color;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() { o_color = vec4(Fogged((texture(_MainTex, v_uv) * v_color).rgb), 1.0); }
)",
    R"(
shader "Lit"
property _MainTex texture white
property _Color color 1 1 1 1
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        v_color = a_color * _Color;
        v_normal = NormalToWorld(a_normal);
        gl_Position = ToClip(a_position);
    }
fragment
    void main() { o_color = vec4(Fogged((texture(_MainTex, v_uv) * v_color).rgb * LightOn(v_normal)), 1.0); }
)",
    R"(
shader "Lightmapped"
property _MainTex texture white
property _Color color 1 1 1 1
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        v_secondUv = LightmapUv(a_secondUv);
        v_color = a_color * _Color;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() { o_color = vec4(Fogged((texture(_MainTex, v_uv) * v_color).rgb * Lightmap(v_secondUv)), 1.0); }
)",
    R"(
shader "Additive"
queue Transparent
blend Add
cull Off
depth Test
property _MainTex texture white
property _Color color 1 1 1 1
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        v_color = a_color * _Color;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() { o_color = texture(_MainTex, v_uv) * v_color; }
)",
    R"(
shader "Transparent"
queue Transparent
blend Alpha
cull Off
depth Test
property _MainTex texture white
property _Color color 1 1 1 1
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        v_color = a_color * _Color;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        vec4 color = texture(_MainTex, v_uv) * v_color;
        o_color = vec4(Fogged(color.rgb), color.a);
    }
)",
    R"(
shader "Fill"
queue Transparent
blend Alpha
cull Off
depth Test
property _Color color 1 1 1 1
vertex
    void main() { gl_Position = ToClip(a_position); }
fragment
    void main() { o_color = _Color; }
)",
    R"(
shader "Canvas/Image"
queue Transparent
blend Alpha
cull Off
depth Test
property _MainTex texture white
property _Color color 1 1 1 1
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        v_color = a_color * _Color;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() { o_color = texture(_MainTex, v_uv) * v_color; }
)",
    // The distance field of GlyphAtlas: 12 texels from 0 to 1, positive inside.
    R"(
shader "Canvas/Text"
queue Transparent
blend Alpha
cull Off
depth Test
property _MainTex texture black
property _Color color 1 1 1 1
vertex
    out vec4 v_outline;
    out vec2 v_effect;
    void main() {
        v_uv = a_uv;
        v_color = a_color * _Color;
        v_outline = a_effectColor * vec4(1.0, 1.0, 1.0, _Color.a);
        v_effect = a_effect;
        gl_Position = ToClip(a_position);
    }
fragment
    in vec4 v_outline;
    in vec2 v_effect;
    void main() {
        float texels = max(max(length(dFdx(v_uv)), length(dFdy(v_uv))), 0.0001);
        float inside = (texture(_MainTex, v_uv / vec2(textureSize(_MainTex, 0))).r - 0.5) * 12.0;
        float face = clamp(inside / texels + 0.5, 0.0, 1.0);
        float whole = clamp((inside + v_effect.x) / max(texels, v_effect.y) + 0.5, 0.0, 1.0);
        o_color = v_effect.x > 0.0 ? mix(vec4(v_outline.rgb, v_outline.a * whole), v_color, face)
                                   : vec4(v_color.rgb, v_color.a * face);
    }
)",
};

} // namespace

// The span covers a constant array, so it and the texts stay valid for the whole run of the
// program and nobody frees them. Its length comes from the array: a further text there is handed
// out without a change here. The texts aren't complete GLSL: they use names such as a_position,
// o_color and ToClip without declaring them, so whoever compiles them has to put those
// declarations in front. Tiled_MainTex carries the name of the property _MainTex, so renaming that
// property means changing both.
std::span<const char* const> BuiltInShaderTexts() {
    return Texts;
}

} // namespace engine
