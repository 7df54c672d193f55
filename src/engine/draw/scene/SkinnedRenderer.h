/// Draws a mesh that bones bend. Bones are ordinary objects; the mesh is bent only for a camera that sees it.
#pragma once

#include "engine/draw/assets/Mesh.h"
#include "engine/draw/scene/Renderer.h"

namespace engine {

class SkinnedRenderer : public Renderer {
    ENGINE_CLASS(SkinnedRenderer, Renderer)

public:
    /// The mesh at rest, which other renderers may share.
    Ref<Mesh> GetMesh() const { return m_mesh; }
    void SetMesh(const Ref<Mesh>& mesh);

    /// In the order of the mesh's bind poses. The vertices of an absent bone go with the one before it in the list.
    const std::vector<Ref<GameObject>>& Bones() const { return m_bones; }
    void SetBones(std::vector<Ref<GameObject>> bones) { m_bones = std::move(bones); }
    /// The top of its skeleton; may be absent.
    Ref<GameObject> RootBone() const { return m_rootBone; }
    void SetRootBone(const Ref<GameObject>& bone) { m_rootBone = bone; }

    /// Follows the pose.
    Bounds GetBounds() const override;
    /// The mesh in the present pose, in the object's space. It is bent anew only if the pose has changed.
    Ref<Mesh> BentMesh();

protected:
    void OnDestroy() override;

private:
    Ref<Mesh> MeshToDraw(const Camera&) override { return BentMesh(); }
    GameObject* BoneAt(size_t index) const { return index < m_bones.size() ? m_bones[index].Get() : nullptr; }
    /// Brings m_pose up to date, and tells whether that changed it.
    bool ReadPose();

    AssetRef<Mesh> m_mesh;
    Ref<GameObject> m_rootBone;
    std::vector<Ref<GameObject>> m_bones;

    std::vector<Matrix4> m_pose; // for each bone, from the mesh at rest to the object's space
    AssetRef<Mesh> m_bent;
    Ref<Mesh> m_bentSource; // what m_bent is a copy of, and in which version
    uint32_t m_bentVersion = 0;
};

} // namespace engine
