/*
 * Bends a skinned mesh on the processor. BentMesh keeps a private copy of the mesh at rest,
 * ReadPose works out one matrix for each bind pose, and Bend writes the blended vertices and
 * normals into the copy. The copy is made anew when the mesh or its version changes, and bent
 * again when ReadPose finds another pose. GetBounds needs no bending: it joins boxes that the
 * bones move.
 */
#include "engine/draw/scene/SkinnedRenderer.h"

#include <cstring>

namespace engine {

CLASS_TABLE(SkinnedRenderer, FIELD(m_mesh), FIELD(m_rootBone), FIELD(m_bones))

namespace {

/// A matrix's column in one register.
using Lanes = float __attribute__((vector_size(16)));

Lanes ColumnOf(const Matrix4& matrix, size_t column) {
    Lanes lanes;
    std::memcpy(&lanes, &matrix.values[column * 4], sizeof(lanes));
    return lanes;
}

void Bend(const Mesh& mesh, std::span<const Matrix4> pose, const Mesh::Surface& bent) {
    const std::span vertices(mesh.Vertices());
    const std::span normals(mesh.Normals());
    const std::span allWeights(mesh.Weights());
    for (size_t index = 0; index < vertices.size(); ++index) {
        const auto& [bones, weights] = allWeights[index];
        const auto blend = [&](size_t column) {
            // The weights are taken as they are, so they have to add up to 1: with a sum of 0.5
            // the vertex would land halfway to the object's origin.
            return ColumnOf(pose[bones[0]], column) * weights[0] + ColumnOf(pose[bones[1]], column) * weights[1] +
                   ColumnOf(pose[bones[2]], column) * weights[2] + ColumnOf(pose[bones[3]], column) * weights[3];
        };
        const Lanes x = blend(0), y = blend(1), z = blend(2);
        const Lanes vertex = x * vertices[index].x + y * vertices[index].y + z * vertices[index].z + blend(3);
        bent.vertices[index] = {vertex[0], vertex[1], vertex[2]};
        if (normals.empty()) continue;
        const Lanes normal = x * normals[index].x + y * normals[index].y + z * normals[index].z;
        bent.normals[index] = {normal[0], normal[1], normal[2]};
    }
}

} // namespace

void SkinnedRenderer::SetMesh(const Ref<Mesh>& mesh) {
    m_mesh = mesh;
    if (!mesh) DestroyNow(m_bent);
}

Bounds SkinnedRenderer::GetBounds() const {
    if (!m_mesh) return Bounds::Nothing();
    const Mesh& mesh = *m_mesh;
    if (mesh.Weights().empty()) return mesh.GetBounds().Transformed(Owner().LocalToWorld());

    Bounds bounds = Bounds::Nothing();
    std::optional<size_t> present; // the last bone that is there
    for (size_t index = 0; index < mesh.BoneBounds().size(); ++index) {
        if (BoneAt(index)) present = index;
        const Bounds& moved = mesh.BoneBounds()[index];
        if (moved.IsNothing()) continue;
        if (present == index) {
            bounds.Merge(moved.Transformed(BoneAt(index)->LocalToWorld()));
            continue;
        }
        // With bone 1 of three absent, its vertices follow bone 0. Their own box is in the space
        // of the absent bone, so the box of the whole mesh at rest stands in, moved as bone 0
        // moves the mesh.
        const Matrix4 restToWorld =
            present ? BoneAt(*present)->LocalToWorld() * mesh.BindPoses()[*present] : Owner().LocalToWorld();
        bounds.Merge(mesh.GetBounds().Transformed(restToWorld));
    }
    return bounds;
}

bool SkinnedRenderer::ReadPose() {
    const std::vector<Matrix4>& bindPoses = m_mesh->BindPoses();
    const Matrix4 worldToObject = Inverse(Owner().LocalToWorld());
    bool hasChanged = m_pose.size() != bindPoses.size();
    m_pose.resize(bindPoses.size());
    // Declared outside the loop, so that an absent bone takes over the matrix of the last one
    // present.
    Matrix4 matrix;
    for (size_t index = 0; index < bindPoses.size(); ++index) {
        if (const GameObject* bone = BoneAt(index)) matrix = worldToObject * bone->LocalToWorld() * bindPoses[index];
        hasChanged = hasChanged || m_pose[index] != matrix;
        m_pose[index] = matrix;
    }
    return hasChanged;
}

Ref<Mesh> SkinnedRenderer::BentMesh() {
    if (!m_mesh || m_mesh->Weights().empty()) return m_mesh;
    if (!m_bent || m_bentSource != m_mesh || m_bentVersion != m_mesh->Version()) {
        DestroyNow(m_bent);
        m_bent = m_mesh->Copy();
        m_bent->SetSkin({}, {});
        m_bentSource = m_mesh;
        m_bentVersion = m_mesh->Version();
        // An empty m_pose differs in size from the bind poses, so ReadPose reports a change and
        // the fresh copy gets bent.
        m_pose.clear();
    }
    if (ReadPose()) Bend(*m_mesh, m_pose, m_bent->EditSurface());
    return m_bent;
}

void SkinnedRenderer::OnDestroy() {
    Renderer::OnDestroy();
    // The bent copy is this renderer's own, while m_mesh may be shared and is left alone.
    DestroyNow(m_bent);
}

} // namespace engine
