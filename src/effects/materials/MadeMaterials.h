/// Materials that a component makes for itself. They last through its stays in a pool, and go with its memory.
#pragma once

#include "engine/draw/assets/Material.h"

#include <vector>

namespace game {

class MadeMaterials {
public:
    MadeMaterials() = default;
    MadeMaterials(const MadeMaterials&) = delete;
    MadeMaterials& operator=(const MadeMaterials&) = delete;
    ~MadeMaterials() { Clear(); }

    /// Makes a material with all properties of `source`, if there is one.
    engine::Ref<engine::Material> Make(const engine::Ref<engine::Shader>& shader,
                                       const engine::Ref<engine::Material>& source = nullptr) {
        const engine::Ref<engine::Material> material = engine::Material::Make(shader);
        if (source) material->CopyPropertiesFrom(*source);
        m_materials.push_back(material);
        return material;
    }

    void Clear() {
        for (const engine::Ref<engine::Material>& material : std::exchange(m_materials, {}))
            if (material) engine::Destroy(material);
    }

    const std::vector<engine::Ref<engine::Material>>& All() const { return m_materials; }

private:
    std::vector<engine::Ref<engine::Material>> m_materials;
};

} // namespace game
