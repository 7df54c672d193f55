/// Shows what a camera sees on a view: medals, avatars and other things from the 3D world.
#pragma once

#include "engine/canvas/Image.h"
#include "engine/draw/scene/Camera.h"

#include <set>

namespace game {

/// Keeps the texture and lets the camera draw into it.
class DynamicRenderTexture : public engine::Component {
    ENGINE_CLASS(DynamicRenderTexture, engine::Component)

public:
    /// How what the camera sees follows the screen's shape.
    enum class AnchorZoom : std::int32_t { None = 0, Vertical = 2 };

    /// Makes the texture if there is none yet; its size then stays. False for an area below one pixel.
    bool SetRenderTexture(int width, int height, bool forceNew = false);
    /// Makes a texture as large as the area that it will be shown in.
    bool SetTarget(const engine::Ref<engine::CanvasRect>& rect);
    void ApplySetting();

    engine::Ref<engine::RenderTexture> renderTexture() const { return m_renderTexture; }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    engine::Ref<engine::CanvasRect> targetRect;
    engine::Ref<engine::Camera> cam;
    AnchorZoom anchorZoom = AnchorZoom::Vertical;
    float cameraSize = 1.0f;
    bool predefineTextureSize = false;
    engine::Vector2 targetTextureSize{512.0f, 512.0f};

    engine::Ref<engine::RenderTexture> m_renderTexture;
};
ENGINE_ENUM(DynamicRenderTexture::AnchorZoom)

/// Brings it onto an image of the view.
class SetDynamicRenderTexture : public engine::Component {
    ENGINE_CLASS(SetDynamicRenderTexture, engine::Component)

public:
    /// Tries again in the next frame while the image has no size yet.
    void Refresh();
    void SetRawImage(const engine::Ref<engine::RawImage>& image);
    void SetTargetDynamicRT(const engine::Ref<engine::GameObject>& object);

protected:
    void OnEnable() override;

private:
    engine::Routine RefreshUntilShown();
    bool Show();

    engine::Ref<engine::RawImage> rawImage;
    engine::Ref<engine::GameObject> target; // it, or something below it, has the texture
    bool refreshOnEnable = true;

    engine::RoutineHandle m_refreshing;
};

/// Keeps a view's camera and what it films far from the scene and from other studios, upright and of one size, however
/// the view moves and scales.
class OffstageStudio : public engine::Component {
    ENGINE_CLASS(OffstageStudio, engine::Component)

protected:
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    static inline std::set<int> s_takenSpots;

    float m_scale = 1.0f; // in the world
    int m_spot = 0;
};

/// Fits a camera to the image that shows it.
class UpdateCameraAspect : public engine::Component {
    ENGINE_CLASS(UpdateCameraAspect, engine::Component)

public:
    void UpdateAspect();

protected:
    void OnFirstFrame() override { UpdateAspect(); }

private:
    engine::Ref<engine::RawImage> image;
    engine::Ref<engine::Camera> targetCamera;
};

} // namespace game
