/*
 * Keeps the lists of a triangle mesh in memory, checks them as they are set and sends the changed
 * ones to OpenGL when the mesh is about to draw. Setters replace a list and call MarkChanged,
 * which raises the version and sets the list's bit; UseOnDevice binds the vertex array and lets
 * MoveToDevice upload what is marked. Vertices go in first, since counts and indices are checked
 * against them. The built-in shapes pass through the same setters.
 */
#include "engine/draw/assets/Mesh.h"
#include "engine/base/Error.h"
#include "engine/draw/device/GraphicsDevice.h"

#include <GLES3/gl3.h>

namespace engine {

CLASS_TABLE(Mesh)

namespace {

/// One face of a cube or a quad: its corners from the lower left on, clockwise as seen from the front.
void AddFace(Mesh& mesh, const Vector3& center, const Vector3& right, const Vector3& up) {
    // Copied out before anything is set, since SetVertices drops the uv when the count changes.
    // Indices would throw on a mesh that has no sub-mesh yet.
    std::vector<Vector3> vertices = mesh.Vertices();
    std::vector<Vector2> uv = mesh.Uv();
    std::vector<uint32_t> indices = mesh.SubMeshCount() ? mesh.Indices() : std::vector<uint32_t>();
    const auto first = static_cast<uint32_t>(vertices.size());
    for (const Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}}) {
        vertices.push_back(center + right * (corner.x - 0.5f) + up * (corner.y - 0.5f));
        uv.push_back(corner);
    }
    for (const uint32_t index : {0u, 1u, 2u, 0u, 2u, 3u})
        indices.push_back(first + index);
    mesh.SetVertices(std::move(vertices));
    mesh.SetUv(std::move(uv));
    mesh.SetIndices(std::move(indices));
}

Ref<Mesh> MakeQuad() {
    const Ref<Mesh> mesh = Mesh::Make("Quad");
    AddFace(*mesh, {}, Vector3::Right(), Vector3::Up());
    mesh->RecalculateNormals();
    return mesh;
}

Ref<Mesh> MakeCube() {
    const Ref<Mesh> mesh = Mesh::Make("Cube");
    const Vector3 x = Vector3::Right();
    const Vector3 y = Vector3::Up();
    const Vector3 z = Vector3::Forward();
    // Right and up are picked so that Cross(up, right) points out of the cube, which makes the
    // corners clockwise from outside. The faces share no vertices, 24 in all, so the edges stay
    // hard.
    AddFace(*mesh, -z * 0.5f, x, y);
    AddFace(*mesh, z * 0.5f, -x, y);
    AddFace(*mesh, -x * 0.5f, -z, y);
    AddFace(*mesh, x * 0.5f, z, y);
    AddFace(*mesh, y * 0.5f, x, z);
    AddFace(*mesh, -y * 0.5f, x, -z);
    mesh->RecalculateNormals();
    return mesh;
}

Ref<Mesh> MakeSphere() {
    constexpr uint32_t Rings = 16;
    constexpr uint32_t Segments = 32;
    std::vector<Vector3> vertices;
    std::vector<Vector3> normals;
    std::vector<Vector2> uv;
    std::vector<uint32_t> indices;
    // From the bottom pole at v = 0 to the top pole, both ends included: 17 rings of 33 vertices,
    // 561 in all. The last vertex of a ring lies on its first but has u = 1 instead of 0, so the
    // texture doesn't run backwards across the seam.
    for (uint32_t ring = 0; ring <= Rings; ++ring) {
        const float v = static_cast<float>(ring) / Rings;
        for (uint32_t segment = 0; segment <= Segments; ++segment) {
            const float u = static_cast<float>(segment) / Segments;
            const float height = -std::cos(v * Pi);
            const float radius = std::sin(v * Pi);
            const Vector3 normal{radius * std::cos(u * 2.0f * Pi), height, radius * std::sin(u * 2.0f * Pi)};
            vertices.push_back(normal * 0.5f);
            normals.push_back(normal);
            uv.push_back({u, v});
            if (ring == Rings || segment == Segments) continue;
            // Ring 1, segment 2 gives 1 * 33 + 2 = 35 below and 68 above, so the triangles are 35,
            // 68, 69 and 35, 69, 36.
            const uint32_t below = ring * (Segments + 1) + segment;
            const uint32_t above = below + Segments + 1;
            for (const uint32_t index : {below, above, above + 1, below, above + 1, below + 1})
                indices.push_back(index);
        }
    }
    const Ref<Mesh> mesh = Mesh::Make("Sphere");
    mesh->SetVertices(std::move(vertices));
    mesh->SetNormals(std::move(normals));
    mesh->SetUv(std::move(uv));
    mesh->SetIndices(std::move(indices));
    return mesh;
}

struct Shape {
    const char* name;
    Ref<Mesh> (*make)();
    AssetRef<Mesh> mesh;
};

} // namespace

Ref<Mesh> Mesh::Make(std::string name) {
    auto* mesh = new Mesh;
    mesh->SetName(std::move(name));
    return mesh;
}

Ref<Mesh> Mesh::BuiltIn(std::string_view name) {
    static Shape shapes[] = {{"Quad", &MakeQuad, {}}, {"Cube", &MakeCube, {}}, {"Sphere", &MakeSphere, {}}};
    for (Shape& shape : shapes) {
        if (name != shape.name) continue;
        // Made at the first request and kept, so later calls return the same mesh.
        if (!shape.mesh) shape.mesh = shape.make();
        return shape.mesh;
    }
    return nullptr;
}

Ref<Mesh> Mesh::Quad() {
    return BuiltIn("Quad");
}

Ref<Mesh> Mesh::Cube() {
    return BuiltIn("Cube");
}

Ref<Mesh> Mesh::Sphere() {
    return BuiltIn("Sphere");
}

// Leaves out the version and the device objects. The copy has no vertex array, so its first
// UseOnDevice uploads its lists to buffers of its own.
Ref<Mesh> Mesh::Copy() const {
    const Ref<Mesh> copy = Make(Name());
    copy->m_vertices = m_vertices;
    copy->m_normals = m_normals;
    copy->m_colors = m_colors;
    copy->m_uv = m_uv;
    copy->m_secondUv = m_secondUv;
    copy->m_indices = m_indices;
    copy->m_weights = m_weights;
    copy->m_bindPoses = m_bindPoses;
    copy->m_boneBounds = m_boneBounds;
    copy->m_bounds = m_bounds;
    return copy;
}

void Mesh::Clear() {
    m_vertices.clear();
    m_normals.clear();
    m_colors.clear();
    m_uv.clear();
    m_secondUv.clear();
    m_indices.clear();
    SetSkin({}, {});
    m_bounds = {};
    MarkAllChanged();
}

// With no lists it still raises the version: SetSkin needs that, as the skin has no buffer here.
void Mesh::MarkChanged(std::initializer_list<List> lists) {
    ++m_version;
    for (const List list : lists)
        m_changedLists |= 1u << list;
}

void Mesh::MarkAllChanged() {
    MarkChanged({VertexList, NormalList, ColorList, UvList, SecondUvList, IndexList});
}

// Zero passes, so an empty list takes that attribute away.
void Mesh::CheckCount(size_t count, const char* what) const {
    if (count != 0 && count != m_vertices.size())
        throw Error("the mesh \"" + Name() + "\" has " + std::to_string(m_vertices.size()) + " vertices, not " +
                    std::to_string(count) + " " + what);
}

// With the same count the other lists stay. With another they no longer fit and are dropped, but a
// sub-mesh survives if its indices do: going from 8 vertices to 4, one with 0, 1, 2 stays and one
// that uses 7 is emptied whole. Its slot remains, so later sub-meshes keep their places and
// materials.
void Mesh::SetVertices(std::vector<Vector3> vertices) {
    const bool isOtherCount = vertices.size() != m_vertices.size();
    m_vertices = std::move(vertices);
    if (isOtherCount) {
        m_normals.clear();
        m_colors.clear();
        m_uv.clear();
        m_secondUv.clear();
        SetSkin({}, {});
        MarkAllChanged();
        // Triangles whose vertices are gone must not reach the device.
        for (std::vector<uint32_t>& indices : m_indices)
            if (std::ranges::any_of(indices, [&](uint32_t index) { return index >= m_vertices.size(); }))
                indices.clear();
    }
    RecalculateBounds();
    MarkChanged({VertexList});
}

void Mesh::SetNormals(std::vector<Vector3> normals) {
    CheckCount(normals.size(), "normals");
    m_normals = std::move(normals);
    MarkChanged({NormalList});
}

void Mesh::SetColors(std::vector<Color32> colors) {
    CheckCount(colors.size(), "colours");
    m_colors = std::move(colors);
    MarkChanged({ColorList});
}

void Mesh::SetUv(std::vector<Vector2> uv) {
    CheckCount(uv.size(), "texture places");
    m_uv = std::move(uv);
    MarkChanged({UvList});
}

void Mesh::SetSecondUv(std::vector<Vector2> uv) {
    CheckCount(uv.size(), "lightmap places");
    m_secondUv = std::move(uv);
    MarkChanged({SecondUvList});
}

void Mesh::SetSkin(std::vector<BoneWeights> weights, std::vector<Matrix4> bindPoses) {
    CheckCount(weights.size(), "bone weights");
    // Built aside and moved in at the end, so that an unknown bone throws while the old skin is
    // still whole. A bone that moves no vertex keeps Bounds::Nothing().
    std::vector<Bounds> boneBounds(bindPoses.size(), Bounds::Nothing());
    for (size_t vertex = 0; vertex < weights.size(); ++vertex) {
        for (size_t slot = 0; slot < weights[vertex].bones.size(); ++slot) {
            const uint16_t bone = weights[vertex].bones[slot];
            // Slots of weight 0 are checked too, so an unused slot must also name an existing
            // bone.
            if (bone >= bindPoses.size())
                throw Error("the mesh \"" + Name() + "\" has no bone " + std::to_string(bone));
            if (weights[vertex].weights[slot] > 0.0f)
                boneBounds[bone].Enclose(bindPoses[bone].Point(m_vertices[vertex]));
        }
    }
    m_weights = std::move(weights);
    m_bindPoses = std::move(bindPoses);
    m_boneBounds = std::move(boneBounds);
    MarkChanged({});
}

Mesh::Surface Mesh::EditSurface() {
    // Marked before the caller writes, because the upload waits for the next UseOnDevice; the
    // writing must be done by then. The spans look into the lists themselves and are void once
    // those are resized.
    MarkChanged({VertexList, NormalList});
    return {m_vertices, m_normals};
}

Mesh::Quads Mesh::EditQuads(size_t count) {
    m_vertices.resize(count * 4);
    m_colors.resize(count * 4);
    m_uv.resize(count * 4);
    MarkChanged({VertexList, ColorList, UvList});

    m_indices.resize(1);
    std::vector<uint32_t>& indices = m_indices.front();
    if (indices.size() != count * 6) MarkChanged({IndexList});
    // Begins at the first quad without indices: going from 2 quads to 3 appends 8, 9, 10, 8, 10,
    // 11. With fewer quads the loop is skipped and the resize cuts the tail.
    for (size_t quad = indices.size() / 6; quad < count; ++quad)
        for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u})
            indices.push_back(static_cast<uint32_t>(quad * 4) + corner);
    indices.resize(count * 6);
    return {m_vertices, m_colors, m_uv};
}

const std::vector<uint32_t>& Mesh::Indices(size_t subMesh) const {
    if (subMesh >= m_indices.size()) throw Error("the mesh \"" + Name() + "\" has no part " + std::to_string(subMesh));
    return m_indices[subMesh];
}

void Mesh::SetIndices(std::vector<uint32_t> indices, size_t subMesh) {
    if (indices.size() % 3) throw Error("the mesh \"" + Name() + "\" needs three indices for each triangle");
    for (const uint32_t index : indices)
        if (index >= m_vertices.size())
            throw Error("the mesh \"" + Name() + "\" has no vertex " + std::to_string(index));
    // A place past the end also creates the ones before it, empty: setting 2 on a new mesh leaves
    // 0 and 1 without triangles.
    if (subMesh >= m_indices.size()) m_indices.resize(subMesh + 1);
    m_indices[subMesh] = std::move(indices);
    MarkChanged({IndexList});
}

void Mesh::RecalculateBounds() {
    if (m_vertices.empty()) {
        m_bounds = {};
        return;
    }
    m_bounds = Bounds::Nothing();
    for (const Vector3& vertex : m_vertices)
        m_bounds.Enclose(vertex);
}

void Mesh::RecalculateNormals() {
    m_normals.assign(m_vertices.size(), {});
    for (const std::vector<uint32_t>& indices : m_indices) {
        for (size_t index = 0; index + 2 < indices.size(); index += 3) {
            const Vector3& corner = m_vertices[indices[index]];
            // Clockwise faces in a left-handed world: this points out of the front. Its length is the face's weight.
            const Vector3 normal =
                Cross(m_vertices[indices[index + 1]] - corner, m_vertices[indices[index + 2]] - corner);
            // A shared vertex sums the normals of its faces, and the cross product is twice the
            // triangle's area long, so large faces pull more.
            for (size_t used = index; used < index + 3; ++used)
                m_normals[indices[used]] += normal;
        }
    }
    for (Vector3& normal : m_normals) {
        const float length = Length(normal);
        // A vertex in no face, or only in faces without area, keeps a zero normal instead of being
        // divided by zero.
        if (length > 0.0f) normal /= length;
    }
    MarkChanged({NormalList});
}

// Counted in indices, in the order in which MoveToDevice joins the sub-meshes. With sub-meshes of
// 6 and 12, place 1 gives {6, 12} and place 2 gives {0, 18}.
Mesh::IndexRange Mesh::RangeOf(size_t subMesh) const {
    uint32_t before = 0;
    for (size_t index = 0; index < std::min(subMesh, m_indices.size()); ++index)
        before += static_cast<uint32_t>(m_indices[index].size());
    if (subMesh >= m_indices.size()) return {0, before};
    return {before, static_cast<uint32_t>(m_indices[subMesh].size())};
}

void Mesh::UseOnDevice() {
    if (!m_vertexArray) {
        m_vertexArray = DeviceObject(DeviceObjectKind::VertexArray);
        m_changedLists = ~0u;
    }
    // Must be bound before MoveToDevice, since the attributes and the index buffer are recorded in
    // the bound vertex array.
    GraphicsDevice::BindVertexArray(m_vertexArray.Name());
    if (m_changedLists) MoveToDevice();
}

void Mesh::MoveToDevice() {
    const uint32_t changed = std::exchange(m_changedLists, 0);
    const auto upload = [&](List list, GLenum kind, const auto& values) {
        const bool isNew = !m_buffers[list];
        if (isNew) m_buffers[list] = DeviceObject(DeviceObjectKind::Buffer);
        const size_t bytes = std::span(values).size_bytes();
        glBindBuffer(kind, m_buffers[list].Name());
        // Replaces the whole store, so the size may differ. The first upload is hinted as static;
        // a list that is sent again is expected to keep changing.
        glBufferData(kind, static_cast<GLsizeiptr>(bytes), values.data(), isNew ? GL_STATIC_DRAW : GL_STREAM_DRAW);
        GraphicsDevice::Counts().uploadedBytes += static_cast<int>(bytes);
    };
    // What a mesh hasn't got is a constant for all its vertices.
    const auto update = [&](List list, const auto& values, GLint size, GLenum type) {
        if (!(changed >> list & 1u)) return;
        if (values.empty()) return glDisableVertexAttribArray(list);
        // Comes first, because glVertexAttribPointer takes the buffer that is bound at that
        // moment.
        upload(list, GL_ARRAY_BUFFER, values);
        glEnableVertexAttribArray(list);
        // The list's enum value is also its attribute location. Bytes are normalized: a colour
        // part of 255 reaches the shader as 1.0.
        glVertexAttribPointer(list, size, type, type == GL_UNSIGNED_BYTE, 0, nullptr);
    };
    update(VertexList, m_vertices, 3, GL_FLOAT);
    update(NormalList, m_normals, 3, GL_FLOAT);
    update(ColorList, m_colors, 4, GL_UNSIGNED_BYTE);
    update(UvList, m_uv, 2, GL_FLOAT);
    update(SecondUvList, m_secondUv, 2, GL_FLOAT);
    if (!(changed >> IndexList & 1u)) return;

    std::vector<uint32_t> all;
    for (const std::vector<uint32_t>& indices : m_indices)
        all.insert(all.end(), indices.begin(), indices.end());
    upload(IndexList, GL_ELEMENT_ARRAY_BUFFER, all);
}

} // namespace engine
