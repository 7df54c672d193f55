/// What changes a camera's picture once that is drawn. Effects stand on the camera's object and work in the order of
/// its components; one that is switched off costs nothing and holds no texture.
#pragma once

#include "engine/draw/assets/Texture.h"
#include "engine/objects/GameObject.h"

namespace engine {

class CameraImage;

class ImageEffect : public Component {
    ENGINE_CLASS(ImageEffect, Component)

public:
    /// A second switch, over that of the component, which others go on setting and reading as they like.
    bool IsForcedOff() const { return m_isForcedOff; }
    void SetForcedOff(bool isForcedOff);

    /// Runs the effects of a camera's object. For this folder's drawing.
    static void ApplyAll(const GameObject& object, const CameraImage& image);

protected:
    ImageEffect() = default;
    ~ImageEffect() override = default;

    void OnDisable() override;

    /// One of the effect's own textures, as large as the picture divided by `divisor`.
    RenderTexture& WorkTexture(size_t index, const CameraImage& image, int divisor);
    /// Whether that texture still holds what was drawn into it for a picture of this size.
    bool HasWorkTexture(size_t index, const CameraImage& image, int divisor) const;

private:
    virtual void Apply(const CameraImage& image) = 0;
    void FreeWorkTextures();

    bool m_isForcedOff = false;
    std::array<AssetRef<RenderTexture>, 2> m_workTextures;
};

/// Lets what is bright glow into its surroundings.
class Bloom : public ImageEffect {
    ENGINE_CLASS(Bloom, ImageEffect)

public:
    /// What is darker than this doesn't glow.
    float Threshold() const { return m_threshold; }
    void SetThreshold(float threshold) { m_threshold = threshold; }
    float Intensity() const { return m_intensity; }
    void SetIntensity(float intensity) { m_intensity = intensity; }
    float BlurSize() const { return m_blurSize; }
    void SetBlurSize(float size) { m_blurSize = size; }

private:
    void Apply(const CameraImage& image) override;

    float m_threshold = 0.25f;
    float m_intensity = 0.75f;
    float m_blurSize = 1.0f;
};

/// Lets earlier frames linger.
class MotionBlur : public ImageEffect {
    ENGINE_CLASS(MotionBlur, ImageEffect)

public:
    /// The share that the earlier frames have in the picture.
    void SetBlurAmount(float amount) { m_blurAmount = amount; }
    /// Whether the trails also grow softer from frame to frame.
    void SetExtraBlur(bool extraBlur) { m_extraBlur = extraBlur; }

private:
    void Apply(const CameraImage& image) override;

    float m_blurAmount = 0.8f;
    bool m_extraBlur = false;
};

/// Sends each channel through a curve from 0 to 1; one without keys leaves its channel as it is.
class ColorCurves : public ImageEffect {
    ENGINE_CLASS(ColorCurves, ImageEffect)

public:
    void SetCurves(Curve red, Curve green, Curve blue);

protected:
    void OnDisable() override;

private:
    void Apply(const CameraImage& image) override;
    void MakeTable();

    Curve m_red;
    Curve m_green;
    Curve m_blue;
    float m_saturation = 1.0f; ///< 0 is grey.
    AssetRef<Texture> m_table;
};

/// Fills the picture with another one, for a camera that draws before all others.
class Backdrop : public ImageEffect {
    ENGINE_CLASS(Backdrop, ImageEffect)

public:
    void SetPicture(const Ref<RenderTexture>& picture) { m_picture = picture; }

private:
    void Apply(const CameraImage& image) override;

    Ref<RenderTexture> m_picture;
};

} // namespace engine
