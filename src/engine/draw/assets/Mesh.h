/// A shape of triangles, from a model, made at run time or built in. Clockwise faces are front.
#pragma once

#include "engine/draw/device/DeviceObject.h"
#include "engine/math/Bounds.h"
#include "engine/math/Color.h"
#include "engine/objects/Asset.h"

#include <array>
#include <span>
#include <vector>

namespace engine {

/// The bones that move a vertex, by their places in the renderer's list. The weights add up to 1.
struct BoneWeights {
    std::array<uint16_t, 4> bones{};
    std::array<float, 4> weights{1.0f, 0.0f, 0.0f, 0.0f};
};

class Mesh : public Asset {
    ENGINE_CLASS(Mesh, Asset)

public:
    static Ref<Mesh> Make(std::string name = {});

    // Shapes of size 1 around the origin, shared: copy one to change it.

    /// Upright, its face towards whoever looks forward; uv 0 to 1 from the lower left.
    static Ref<Mesh> Quad();
    static Ref<Mesh> Cube();
    static Ref<Mesh> Sphere();
    /// One of these by its name, "Quad", "Cube" or "Sphere"; none for another.
    static Ref<Mesh> BuiltIn(std::string_view name);
    Ref<Mesh> Copy() const;

    void Clear();

    /// Vertices come first; the other lists hold one value for each vertex or none at all.
    const std::vector<Vector3>& Vertices() const { return m_vertices; }
    void SetVertices(std::vector<Vector3> vertices);
    const std::vector<Vector3>& Normals() const { return m_normals; }
    void SetNormals(std::vector<Vector3> normals);
    const std::vector<Color32>& Colors() const { return m_colors; }
    void SetColors(std::vector<Color32> colors);
    const std::vector<Vector2>& Uv() const { return m_uv; }
    void SetUv(std::vector<Vector2> uv);
    /// For lightmaps.
    const std::vector<Vector2>& SecondUv() const { return m_secondUv; }
    void SetSecondUv(std::vector<Vector2> uv);

    const std::vector<BoneWeights>& Weights() const { return m_weights; }
    /// For each bone, from the mesh's space to that of the bone at rest.
    const std::vector<Matrix4>& BindPoses() const { return m_bindPoses; }
    /// For each bone the box, in its own space, around the vertices that it moves.
    const std::vector<Bounds>& BoneBounds() const { return m_boneBounds; }
    /// A weight of a bone without a bind pose raises an Error.
    void SetSkin(std::vector<BoneWeights> weights, std::vector<Matrix4> bindPoses);

    /// Three indices for each triangle. Each sub-mesh is drawn with the renderer's material of the same place. An index
    /// without a vertex raises an Error.
    size_t SubMeshCount() const { return m_indices.size(); }
    const std::vector<uint32_t>& Indices(size_t subMesh = 0) const;
    void SetIndices(std::vector<uint32_t> indices, size_t subMesh = 0);

    /// Kept up to date with the vertices.
    const Bounds& GetBounds() const { return m_bounds; }
    void RecalculateBounds();
    /// From the faces; vertices that share a place but not an index keep hard edges.
    void RecalculateNormals();

    // For meshes that change in every frame: the lists are written in place, and the bounds stay as they are.

    struct Surface {
        std::span<Vector3> vertices;
        std::span<Vector3> normals;
    };
    Surface EditSurface();
    /// Four corners for each quad: lower left, upper left, upper right, lower right.
    struct Quads {
        std::span<Vector3> vertices;
        std::span<Color32> colors;
        std::span<Vector2> uv;
    };
    /// For a mesh that holds nothing else: makes it that many quads.
    Quads EditQuads(size_t count);

    /// Counts up with every change; for those who keep something made from it.
    uint32_t Version() const { return m_version; }

    /// Brings it to the device if needed and makes it the one that draws. For this folder's drawing.
    void UseOnDevice();
    struct IndexRange {
        uint32_t first = 0;
        uint32_t count = 0;
    };
    /// Past the last sub-mesh: all of them.
    IndexRange RangeOf(size_t subMesh) const;

protected:
    Mesh() = default;
    ~Mesh() override = default;

private:
    /// Each has a buffer of its own on the device. The lists of the vertices stand in the order of the shaders' inputs.
    enum List { VertexList, NormalList, ColorList, UvList, SecondUvList, IndexList, ListCount };

    void MarkChanged(std::initializer_list<List> lists);
    void MarkAllChanged();
    void CheckCount(size_t count, const char* what) const;
    void MoveToDevice();

    std::vector<Vector3> m_vertices;
    std::vector<Vector3> m_normals;
    std::vector<Color32> m_colors;
    std::vector<Vector2> m_uv;
    std::vector<Vector2> m_secondUv;
    std::vector<std::vector<uint32_t>> m_indices;
    std::vector<BoneWeights> m_weights;
    std::vector<Matrix4> m_bindPoses;
    std::vector<Bounds> m_boneBounds;
    Bounds m_bounds;
    uint32_t m_version = 0;
    uint32_t m_changedLists = 0; // a bit for each that has changed since the device got it
    DeviceObject m_vertexArray;
    std::array<DeviceObject, ListCount> m_buffers;
};

} // namespace engine
