/// Lets the camera beside it draw the main texture of a material, as the text maker of a name tag does for the tag.
#pragma once

#include "engine/draw/assets/Material.h"
#include "engine/objects/GameObject.h"

namespace game {

class CameraToMaterial : public engine::Component {
    ENGINE_CLASS(CameraToMaterial, engine::Component)

protected:
    void OnCreate() override;
    void OnDestroy() override { engine::DestroyNow(m_picture); }

private:
    engine::AssetRef<engine::Material> m_material;
    std::int32_t m_width = 512;
    std::int32_t m_height = 128;

    engine::AssetRef<engine::RenderTexture> m_picture;
};

} // namespace game
