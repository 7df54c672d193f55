/// Shows a whole picture in its own proportions over what a camera has drawn; the rest stays as bars.
#pragma once

#include "engine/draw/scene/ImageEffects.h"

namespace engine {

class Letterbox : public ImageEffect {
    ENGINE_CLASS(Letterbox, ImageEffect)

public:
    void SetPicture(const Ref<RenderTexture>& picture) { m_picture = picture; }

private:
    void Apply(const CameraImage& image) override;

    Ref<RenderTexture> m_picture;
};

/// Fills a texture with another one's picture. Does nothing without a graphics device.
void CopyPicture(RenderTexture& source, RenderTexture& target);

} // namespace engine
