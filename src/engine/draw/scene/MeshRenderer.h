/// Draws a mesh at its object's place.
#pragma once

#include "engine/draw/assets/Mesh.h"
#include "engine/draw/scene/Renderer.h"

namespace engine {

class MeshRenderer : public Renderer {
    ENGINE_CLASS(MeshRenderer, Renderer)

public:
    Ref<Mesh> GetMesh() const { return m_mesh; }
    void SetMesh(const Ref<Mesh>& mesh) { m_mesh = mesh; }

    Bounds GetBounds() const override;

private:
    // Every camera gets the same mesh, whatever its place or distance; while none is set, the
    // renderer draws nothing and its bounds are empty.
    Ref<Mesh> MeshToDraw(const Camera&) override { return m_mesh; }

    AssetRef<Mesh> m_mesh;
};

} // namespace engine
