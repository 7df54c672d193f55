/// A shape of triangles, made at run time or built in. Clockwise faces are front.
#pragma once

#include "engine/draw/DeviceObject.h"
#include "engine/math/Bounds.h"
#include "engine/math/Color.h"
#include "engine/objects/Asset.h"

#include <vector>

namespace engine {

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

    /// Three indices for each triangle. Each sub-mesh is drawn with the renderer's material of the same place. An index
    /// without a vertex raises an Error.
    size_t SubMeshCount() const { return m_indices.size(); }
    const std::vector<uint32_t>& Indices(size_t subMesh = 0) const;
    void SetIndices(std::vector<uint32_t> indices, size_t subMesh = 0);

    /// Kept up to date with the vertices, unless set.
    const Bounds& GetBounds() const { return m_bounds; }
    void SetBounds(const Bounds& bounds) { m_bounds = bounds; }
    void RecalculateBounds();
    /// From the faces; vertices that share a place but not an index keep hard edges.
    void RecalculateNormals();

    /// Brings it to the device if needed and makes it the one that draws. For this folder's drawing.
    void UseOnDevice();
    struct IndexRange {
        uint32_t first = 0;
        uint32_t count = 0;
    };
    IndexRange RangeOf(size_t subMesh) const;

protected:
    Mesh() = default;
    ~Mesh() override = default;

private:
    void CheckCount(size_t count, const char* what) const;
    void MoveToDevice();

    std::vector<Vector3> m_vertices;
    std::vector<Vector3> m_normals;
    std::vector<Color32> m_colors;
    std::vector<Vector2> m_uv;
    std::vector<Vector2> m_secondUv;
    std::vector<std::vector<uint32_t>> m_indices;
    Bounds m_bounds;
    bool m_changed = true; // since the device got it
    DeviceObject m_vertexArray;
    DeviceObject m_vertexBuffer;
    DeviceObject m_indexBuffer;
};

} // namespace engine
