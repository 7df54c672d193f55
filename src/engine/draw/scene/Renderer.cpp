/*
 * Looks after a renderer's materials and its entry in the draw list. Materials stay shared until
 * `Materials` is asked for, which puts copies in their places. `m_ownMaterials` tells which need
 * no further copy, `m_copies` which ones `OnDestroy` has to deal with.
 */
#include "engine/draw/scene/Renderer.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/scene/DrawList.h"

namespace engine {

// A pool that puts a copy aside must not cost it its materials.
CLASS_TABLE(Renderer, MARK("DestroyedOnce", nullptr, 0, 0), FIELD(m_materials), FIELD(m_sortingOrder),
            FIELD(m_lightmapIndex), FIELD(m_lightmapPlace))

void Renderer::SetSharedMaterials(const std::vector<Ref<Material>>& materials) {
    m_materials.assign(materials.begin(), materials.end());
    // From now on all count as shared, so the next `Materials` copies them again; earlier copies
    // stay in `m_copies` until the end.
    m_ownMaterials.clear();
}

void Renderer::SetSharedMaterial(const Ref<Material>& material) {
    std::vector<Ref<Material>> materials(m_materials.begin(), m_materials.end());
    if (materials.empty()) materials.emplace_back();
    materials.front() = material;
    SetSharedMaterials(materials);
}

void Renderer::SetMaterials(const std::vector<Ref<Material>>& materials) {
    m_materials.assign(materials.begin(), materials.end());
    m_ownMaterials = materials;
}

std::vector<Ref<Material>> Renderer::Materials() {
    for (AssetRef<Material>& material : m_materials) {
        // Skipping its own makes a second call return the same materials.
        if (!material || std::ranges::find(m_ownMaterials, material) != m_ownMaterials.end()) continue;
        material = material->Copy();
        m_ownMaterials.push_back(material);
        m_copies.push_back(material);
    }
    return {m_materials.begin(), m_materials.end()};
}

Ref<Material> Renderer::OwnMaterial() {
    const std::vector<Ref<Material>> materials = Materials();
    return materials.empty() ? nullptr : materials.front();
}

void Renderer::OnEnable() {
    DrawList::Add(*this);
}

void Renderer::OnDisable() {
    DrawList::Remove(*this);
}

void Renderer::OnDestroy() {
    // Both lists let go first, so that `holds` no longer counts this renderer's references; a copy
    // still held elsewhere survives.
    m_materials.clear();
    const std::vector<Ref<Material>> copies(m_copies.begin(), m_copies.end());
    m_copies.clear();
    // Another renderer may have taken one over, or be a copy of this one.
    for (const Ref<Material>& copy : copies)
        if (copy && !detail::g_objectSlots[copy.Slot()].holds) DestroyNow(copy);
}

} // namespace engine
