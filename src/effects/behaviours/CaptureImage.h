/// Keeps what a camera sees as a texture.
#pragma once

#include "engine/draw/scene/Camera.h"

namespace game::CaptureImage {

/// Draws through the render texture, whose size the result has; afterwards the camera draws to the screen.
engine::Ref<engine::Texture> CaptureTarget(engine::Camera& camera, const engine::Ref<engine::RenderTexture>& target);

} // namespace game::CaptureImage
