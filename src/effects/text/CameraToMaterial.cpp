/*
 * Makes one render texture at creation, which the camera draws into and the material shows as its
 * main texture.
 */
#include "effects/text/CameraToMaterial.h"

#include "engine/draw/scene/Camera.h"

namespace game {

CLASS_TABLE(CameraToMaterial, NEEDED_FIELD(m_material), FIELD(m_width), FIELD(m_height))

void CameraToMaterial::OnCreate() {
    m_picture = engine::RenderTexture::Make(m_width, m_height);
    GetComponent<engine::Camera>()->SetTarget(m_picture);
    m_material->SetMainTexture(m_picture);
}

} // namespace game
