/*
 * Draws one picture into another: `Letterbox` into the part of a camera's image that fits its
 * proportions, `CopyPicture` over a whole texture.
 */
#include "engine/draw/scene/Letterbox.h"

#include "engine/draw/scene/CameraImage.h"

namespace engine {

CLASS_TABLE(Letterbox)

void Letterbox::Apply(const CameraImage& image) {
    if (m_picture) image.Fitting(m_picture->Width(), m_picture->Height()).Draw(*m_picture, ImagePass::Copy);
}

void CopyPicture(RenderTexture& source, RenderTexture& target) {
    if (!GraphicsDevice::Exists()) return;
    CameraImage(target).Draw(source, ImagePass::Copy);
    target.EndDrawing();
}

} // namespace engine
