// What every shader finds declared before its own code.

#include "engine/draw/device/ShaderProgram.h"

namespace engine {

namespace {

// Leads both stages, since the version line must come before everything else. The Frame block is
// filled with the bytes of FrameValues as they lie, so its members must keep the same order and
// std140 layout there and here.
constexpr const char* Common = R"(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;

layout(std140) uniform Frame {
    mat4 u_worldToClip;
    mat4 u_worldToView;     // z is the distance in front of the camera
    vec4 u_cameraPosition;
    vec4 u_targetSize;      // width, height, one by each
    vec4 u_time;            // seconds of game time, of real time, of the last frame
    vec4 u_ambient;
    vec4 u_toLight;
    vec4 u_lightColor;
    vec4 u_fogColor;
    vec4 u_fog;             // mode, what is clear at the camera, how much less by distance, density
};
uniform mat4 u_objectToWorld;
)";

// ToClip also writes v_world, which Fogged reads; vertex code that goes without it must set
// v_world itself. NormalToWorld multiplies by the cross products of the matrix's columns, which
// needs no inverse. Stretched by 2 along x, they scale by (1, 2, 2), so the normal (1, 1, 0) leans
// to (1, 2, 0) before it is normalized. Mirroring would turn the result inside out; the sign of
// the determinant turns it back.
constexpr const char* Vertex = R"(
layout(location = 0) in vec3 a_position;
layout(location = 1) in vec3 a_normal;
layout(location = 2) in vec4 a_color;
layout(location = 3) in vec2 a_uv;
layout(location = 4) in vec2 a_secondUv;
layout(location = 5) in vec2 a_effect;      // of batches
layout(location = 6) in vec4 a_effectColor;

out vec3 v_world;
out vec3 v_normal;
out vec4 v_color;
out vec2 v_uv;
out vec2 v_secondUv;

vec4 ToClip(vec3 position) {
    vec4 world = u_objectToWorld * vec4(position, 1.0);
    v_world = world.xyz;
    return u_worldToClip * world;
}

uniform vec4 u_lightmapPlace;
vec2 LightmapUv(vec2 secondUv) {
    return secondUv * u_lightmapPlace.xy + u_lightmapPlace.zw;
}

// Right for stretched and mirrored objects too.
vec3 NormalToWorld(vec3 normal) {
    mat3 m = mat3(u_objectToWorld);
    vec3 x = cross(m[1], m[2]);
    return normalize(mat3(x, cross(m[2], m[0]), cross(m[0], m[1])) * normal) * sign(dot(m[0], x));
}
)";

// Without CURVED_FOG the clearness falls evenly: with u_fog.y 1.5 and u_fog.z 0.05 it is 1 at
// distance 10 and 0 at 30. The curved kind falls with the thickness in mode 2, otherwise with its
// square.
constexpr const char* Fragment = R"(
in vec3 v_world;
in vec3 v_normal;
in vec4 v_color;
in vec2 v_uv;
in vec2 v_secondUv;

layout(location = 0) out vec4 o_color;

vec3 LightOn(vec3 normal) {
    return u_ambient.rgb + u_lightColor.rgb * max(dot(normalize(normal), u_toLight.xyz), 0.0);
}

uniform sampler2D u_lightmap;
vec3 Lightmap(vec2 uv) {
    return texture(u_lightmap, uv).rgb;
}

vec3 Fogged(vec3 color) {
    float depth = distance(v_world, u_cameraPosition.xyz);
#ifdef CURVED_FOG
    float thickness = depth * u_fog.w;
    float clear = exp(u_fog.x == 2.0 ? -thickness : -thickness * thickness);
#else
    float clear = u_fog.y - depth * u_fog.z;
#endif
    return mix(u_fogColor.rgb, color, clamp(clear, 0.0, 1.0));
}
)";

// Batches are clipped to a rectangle, whatever the shader does.

constexpr const char* ClippedVertexStart = "out vec2 v_flat;\n#define main OwnMain\n";
// The define has renamed the shader's main to OwnMain, so it must be undone before the real main.
// The position is taken before u_objectToWorld, which keeps the clip in the batch's own
// coordinates.
constexpr const char* ClippedVertexEnd = R"(
#undef main
void main() {
    v_flat = a_position.xy;
    OwnMain();
}
)";
constexpr const char* ClippedFragmentStart = "in vec2 v_flat;\nuniform vec4 u_clip;\n#define main OwnMain\n";
// Lower edges belong to the rectangle and upper ones don't, so two that touch never both show the
// same point.
constexpr const char* ClippedFragmentEnd = R"(
#undef main
void main() {
    if (any(lessThan(v_flat, u_clip.xy)) || any(greaterThanEqual(v_flat, u_clip.zw))) discard;
    OwnMain();
}
)";

} // namespace

std::string ShaderProgram::CompleteVertexCode(const std::string& declarations, const std::string& code, ShaderUse use) {
    const bool isClipped = use == ShaderUse::Batch;
    return std::string(Common) + Vertex + declarations + (isClipped ? ClippedVertexStart : "") + code +
           (isClipped ? ClippedVertexEnd : "");
}

std::string ShaderProgram::CompleteFragmentCode(const std::string& declarations, const std::string& code, ShaderUse use,
                                                FogCurve fog) {
    const bool isClipped = use == ShaderUse::Batch;
    // CURVED_FOG must stand after the version line in Common but before Fragment, which tests it.
    return std::string(Common) + (fog == FogCurve::Exponential ? "#define CURVED_FOG\n" : "") + Fragment +
           declarations + (isClipped ? ClippedFragmentStart : "") + code + (isClipped ? ClippedFragmentEnd : "");
}

} // namespace engine
