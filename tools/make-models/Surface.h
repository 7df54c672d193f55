/// Triangles with all that a model file keeps of them, and how a solid becomes some.
#pragma once

#include "Bones.h"
#include "Solids.h"
#include "engine/math/Matrix4.h"

struct Vertex {
    Vector3 position = {};
    Vector3 normal = {};
    Color color = Color::White();
    Vector2 uv = {};
    Vector2 secondUv = {};
    std::array<Bone, 4> bones = {};
    std::array<float, 4> weights = {1, 0, 0, 0};
};

struct Surface {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> corners; ///< Three a triangle, clockwise as seen from outside.

    /// `place` may move, turn and scale evenly.
    void Append(const Surface& other, const engine::Matrix4& place = {});
    /// The same surface on the other side of x = 0, and on the bones of that side.
    Surface Mirrored() const;

    /// Splits the triangles that the solid's skin crosses, so that each lies on one side of it. Gives for every
    /// triangle the number of the one that it was part of.
    std::vector<size_t> CutAlong(const Solid& solid);
    /// As few triangles as stay within about `tolerance` of these. Borders between doubled vertices are kept.
    void Simplify(float tolerance);
    /// Makes `Simplify` keep the vertex.
    void Pin(uint32_t vertex);
    void DropUnusedVertices();
};

/// The skin of a solid, in triangles of about the size of `cell`. Only positions are filled in.
Surface SkinOf(const Solid& solid, float cell);
