/*
 * Gathers parts that stand still into one mesh, with positions, normals and lightmap coordinates
 * already transformed. `Suits` tells from a shader's text whether that is possible. `Join` then
 * compares each part with the last picture and rebuilds as little as it can: vertices when a still
 * part isn't held yet, otherwise only the indices, when the visible parts or their order have
 * changed. `m_held` and `m_order` describe what is in `m_mesh` and must change along with it.
 */
#include "engine/draw/scene/JoinedMesh.h"

namespace engine {

namespace {

/// A larger mesh is worth a call of its own.
constexpr size_t JoinedVertexLimit = 2500;

/// Whether the code names the input only as the argument of that function.
bool IsOnlyPassedTo(std::string_view function, std::string_view input, std::string_view code) {
    const std::string call = std::string(function) + '(';
    // The text has to match to the letter: `ToClip(a_position)` passes, while `a_position.x` or a
    // space inside the brackets counts as another use. An input that is never named passes too.
    for (size_t place = code.find(input); place != code.npos; place = code.find(input, place + 1))
        if (!code.substr(0, place).ends_with(call) || !code.substr(place + input.size()).starts_with(')')) return false;
    return true;
}

/// Whether the code passes nothing else to the function.
bool TakesOnly(std::string_view function, std::string_view input, std::string_view code) {
    const std::string opening = std::string(function) + '(';
    const std::string call = opening + std::string(input) + ')';
    // Refuses calls such as `ToClip(a_position + offset)`, where the offset is meant in the
    // object's own coordinates, which joined vertices no longer have.
    for (size_t place = code.find(opening); place != code.npos; place = code.find(opening, place + 1))
        if (!code.substr(place).starts_with(call)) return false;
    return true;
}

/// Turns normals as the shaders' NormalToWorld does, but for their length.
struct NormalTurn {
    // Cross products of the columns give the inverse transpose times the determinant, without a
    // division. With a scale of (2, 1, 1) the normal (1, 1, 0) becomes (1, 2, 0), still upright on
    // the stretched surface.
    explicit NormalTurn(const Matrix4& toWorld)
        : x(Cross(toWorld.Column(1).XYZ(), toWorld.Column(2).XYZ())),
          y(Cross(toWorld.Column(2).XYZ(), toWorld.Column(0).XYZ())),
          z(Cross(toWorld.Column(0).XYZ(), toWorld.Column(1).XYZ())) {}
    Vector3 operator()(const Vector3& normal) const { return x * normal.x + y * normal.y + z * normal.z; }

    Vector3 x, y, z;
};

/// A mirrored part shows the other side of its triangles.
bool CanBeJoined(const JoinedMesh::Part& part) {
    // This product is the determinant: a scale of (-1, 1, 1) gives -1 and is refused, and so is a
    // part flattened to 0.
    const bool isUpright = Dot(part.toWorld.Column(0).XYZ(), NormalTurn(part.toWorld).x) > 0.0f;
    return isUpright && part.mesh->Vertices().size() <= JoinedVertexLimit;
}

template <class Value>
Value ValueOr(const std::vector<Value>& list, size_t index, const Value& constant) {
    // A joined mesh needs a value for every vertex, even from parts whose mesh lacks that list.
    return list.empty() ? constant : list[index];
}

} // namespace

bool JoinedMesh::Suits(const Shader& shader) {
    // Without blending and with depth written, the nearest surface wins in whatever order the
    // parts come.
    if (shader.Blend() != BlendMode::Off || shader.Depth() != DepthMode::TestWrite) return false;
    const std::string code = shader.VertexCode() + shader.FragmentCode();
    // The first two differ between objects but would be one value for the whole joined mesh;
    // joining also shifts the vertex numbers.
    for (const char* own : {"u_objectToWorld", "u_lightmapPlace", "gl_VertexID"})
        if (code.find(own) != code.npos) return false;
    constexpr std::pair<const char*, const char*> Placings[] = {
        {"ToClip", "a_position"}, {"NormalToWorld", "a_normal"}, {"LightmapUv", "a_secondUv"}};
    return std::ranges::all_of(Placings, [&](const auto& placing) {
        return IsOnlyPassedTo(placing.first, placing.second, code) && TakesOnly(placing.first, placing.second, code);
    });
}

Ref<Mesh> JoinedMesh::Join(std::span<Part> parts) {
    std::map<Key, Look> seen;
    std::vector<Part*> still;
    for (Part& part : parts) {
        if (!CanBeJoined(part)) continue;
        const Look look = LookOf(part);
        const auto last = m_lastSeen.find(KeyOf(part));
        // A moved part sits out one picture and joins in the next if it has stayed put. One whose
        // vertices are already held joins at once, even when it was out of sight in the last
        // picture.
        if (Holds(part) || (last != m_lastSeen.end() && last->second == look)) still.push_back(&part);
        seen.emplace(KeyOf(part), look);
    }
    m_lastSeen = std::move(seen);
    // The parts keep `isJoined` false and are left to be drawn singly; the mesh stays for later
    // pictures.
    if (still.size() < 2) return nullptr;

    // `TakeVertices` empties `m_order`, so the comparison after it fails and the indices are made
    // anew as well.
    if (!std::ranges::all_of(still, [this](const Part* part) { return Holds(*part); })) TakeVertices(still);
    if (!std::ranges::equal(still, m_order, {}, [](const Part* part) { return KeyOf(*part); })) TakeIndices(still);
    for (Part* part : still)
        part->isJoined = true;
    return m_mesh;
}

// The maps may stay, since `Holds` asks for the mesh first.
void JoinedMesh::Release() {
    DestroyNow(m_mesh);
}

JoinedMesh::Look JoinedMesh::LookOf(const Part& part) {
    return {part.mesh->InstanceId(), part.mesh->Version(), part.toWorld, part.lightmapPlace};
}

bool JoinedMesh::Holds(const Part& part) const {
    const auto held = m_held.find(KeyOf(part));
    return m_mesh && held != m_held.end() && held->second.look == LookOf(part);
}

void JoinedMesh::TakeVertices(std::span<const Part* const> parts) {
    std::vector<Vector3> vertices, normals;
    std::vector<Color32> colors;
    std::vector<Vector2> uv, secondUv;
    m_held.clear();
    m_order.clear();
    for (const Part* part : parts) {
        // The size before adding is the part's first vertex: after a part of 100 vertices the next
        // starts at 100, and its index 3 becomes 103.
        m_held[KeyOf(*part)] = {LookOf(*part), static_cast<uint32_t>(vertices.size())};
        const Mesh& mesh = *part->mesh;
        const NormalTurn turn(part->toWorld);
        const Vector4& place = part->lightmapPlace;
        for (size_t index = 0; index < mesh.Vertices().size(); ++index) {
            vertices.push_back(part->toWorld.Point(mesh.Vertices()[index]));
            normals.push_back(turn(ValueOr(mesh.Normals(), index, {})));
            colors.push_back(ValueOr(mesh.Colors(), index, {255, 255, 255}));
            uv.push_back(ValueOr(mesh.Uv(), index, {}));
            const Vector2 second = ValueOr(mesh.SecondUv(), index, {});
            // Worked in here because one draw call has a single lightmap place: (0.5, 0.5, 0.25,
            // 0) takes (1, 1) to (0.75, 0.5).
            secondUv.push_back({second.x * place.x + place.z, second.y * place.y + place.w});
        }
    }
    if (!m_mesh) m_mesh = Mesh::Make("Joined");
    m_mesh->Clear();
    m_mesh->SetVertices(std::move(vertices));
    m_mesh->SetNormals(std::move(normals));
    m_mesh->SetColors(std::move(colors));
    m_mesh->SetUv(std::move(uv));
    m_mesh->SetSecondUv(std::move(secondUv));
}

void JoinedMesh::TakeIndices(std::span<const Part* const> parts) {
    std::vector<uint32_t> indices;
    m_order.clear();
    for (const Part* part : parts) {
        // `at` throws for a part that isn't held, so its vertices must have been taken before.
        const uint32_t firstVertex = m_held.at(m_order.emplace_back(KeyOf(*part))).firstVertex;
        const size_t count = part->mesh->SubMeshCount();
        for (size_t subMesh = 0; subMesh < count; ++subMesh) {
            if (part->subMesh < count && subMesh != part->subMesh) continue; // past the last: all of them
            for (const uint32_t index : part->mesh->Indices(subMesh))
                indices.push_back(firstVertex + index);
        }
    }
    m_mesh->SetIndices(std::move(indices));
}

} // namespace engine
