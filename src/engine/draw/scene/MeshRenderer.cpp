/*
 * Places the mesh's bounds in the world, or gives none without a mesh.
 */
#include "engine/draw/scene/MeshRenderer.h"

namespace engine {

CLASS_TABLE(MeshRenderer, FIELD(m_mesh))

Bounds MeshRenderer::GetBounds() const {
    if (!m_mesh) return Bounds::Nothing();
    return m_mesh->GetBounds().Transformed(Owner().LocalToWorld());
}

} // namespace engine
