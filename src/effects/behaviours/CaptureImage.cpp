/*
 * Draws one camera into a render texture and copies the result into a new texture.
 */
#include "effects/behaviours/CaptureImage.h"

namespace game {

engine::Ref<engine::Texture> CaptureImage::CaptureTarget(engine::Camera& camera,
                                                         const engine::Ref<engine::RenderTexture>& target) {
    camera.SetTarget(target);
    camera.Draw();
    camera.SetTarget(nullptr);
    const engine::Picture picture = target->ReadPixels();
    // If no pixels could be read, the caller still gets a texture of the target's size.
    return picture.IsEmpty() ? engine::Texture::Make(target->Width(), target->Height())
                             : engine::Texture::Make(picture);
}

} // namespace game
