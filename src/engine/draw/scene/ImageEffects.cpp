/*
 * Runs the effects of a camera's object over its drawn picture, one after another, each writing
 * back into the same image. `ApplyAll` finds the active ones and calls their `Apply`. Passes that
 * need an intermediate result draw it into work textures, which are made on first use, kept from
 * frame to frame and made again when the picture's size changes. Switching an effect off, by
 * either switch, destroys them.
 */
#include "engine/draw/scene/ImageEffects.h"
#include "engine/draw/device/Quality.h"
#include "engine/draw/scene/CameraImage.h"

namespace engine {

CLASS_TABLE(ImageEffect)
CLASS_TABLE(Bloom, FIELD(m_threshold), FIELD(m_intensity), FIELD(m_blurSize))
CLASS_TABLE(MotionBlur, FIELD(m_blurAmount), FIELD(m_extraBlur))
CLASS_TABLE(ColorCurves, FIELD(m_red), FIELD(m_green), FIELD(m_blue), FIELD(m_saturation))

namespace {

constexpr int FullSize = 1;
constexpr int QuarterSize = 4;

// The floor of 1 keeps a tiny picture's texture valid: 1080 / 4 gives 270, but 3 / 4 would give 0.
int Divided(int pixels, int divisor) {
    return std::max(pixels / divisor, 1);
}

} // namespace

void ImageEffect::ApplyAll(const GameObject& object, const CameraImage& image) {
    for (Component* component : object.Components()) {
        auto* effect = component->As<ImageEffect>();
        if (effect && effect->IsActiveAndEnabled() && !effect->m_isForcedOff) effect->Apply(image);
    }
}

void ImageEffect::SetForcedOff(bool isForcedOff) {
    m_isForcedOff = isForcedOff;
    if (isForcedOff) FreeWorkTextures();
}

void ImageEffect::OnDisable() {
    FreeWorkTextures();
}

void ImageEffect::FreeWorkTextures() {
    for (const AssetRef<RenderTexture>& texture : m_workTextures)
        DestroyNow(texture);
}

bool ImageEffect::HasWorkTexture(size_t index, const CameraImage& image, int divisor) const {
    const AssetRef<RenderTexture>& texture = m_workTextures[index];
    return texture && texture->Width() == Divided(image.Width(), divisor) &&
           texture->Height() == Divided(image.Height(), divisor);
}

// A newly made texture holds nothing of earlier frames, so a caller that builds on old contents
// must ask `HasWorkTexture` first.
RenderTexture& ImageEffect::WorkTexture(size_t index, const CameraImage& image, int divisor) {
    AssetRef<RenderTexture>& texture = m_workTextures[index];
    if (HasWorkTexture(index, image, divisor)) return *texture;
    DestroyNow(texture);
    texture = RenderTexture::Make(Divided(image.Width(), divisor), Divided(image.Height(), divisor),
                                  {.depth = DepthBits::None});
    return *texture;
}

void Bloom::Apply(const CameraImage& image) {
    const CameraImage glow = WorkTexture(0, image, QuarterSize), between = WorkTexture(1, image, QuarterSize);
    glow.Draw(image, ImagePass::Bright, {m_threshold, m_intensity, 0.0f, 0.0f});
    // Fewer rounds take wider steps, so that the glow keeps its size.
    const float step = m_blurSize / std::sqrt(static_cast<float>(Quality::BlurRounds()));
    // The spread of repeated blurs grows with the square root of their number: four rounds at step
    // 0.5 reach as far as one at 1.0. Each round ends in `glow`, which the last pass reads.
    for (int round = 0; round < Quality::BlurRounds(); ++round) {
        between.Draw(glow, ImagePass::Blur, {step, 0.0f, 0.0f, 0.0f});
        glow.Draw(between, ImagePass::Blur, {0.0f, step, 0.0f, 0.0f});
    }
    image.Draw(glow, ImagePass::Add);
}

void MotionBlur::Apply(const CameraImage& image) {
    constexpr float MostBlur = 0.92f; // with more, rounding to 8 bits leaves trails that never fade
    // Asked before `WorkTexture`, which makes the texture and would turn the answer into yes.
    const bool hasTrails = HasWorkTexture(0, image, FullSize);
    const CameraImage trails = WorkTexture(0, image, FullSize);
    // With no trails yet, the picture only starts them and stays as it is.
    if (!hasTrails) return trails.Draw(image, ImagePass::Copy);
    if (m_extraBlur) {
        const CameraImage small = WorkTexture(1, image, QuarterSize);
        small.Draw(trails, ImagePass::Copy);
        trails.Draw(small, ImagePass::Copy);
    }
    // At the default amount of 0.8 the new picture gets a share of 0.2; the clamp leaves it at
    // least 0.08.
    trails.Draw(image, ImagePass::Mix, {1.0f - Clamp(m_blurAmount, 0.0f, MostBlur), 0.0f, 0.0f, 0.0f});
    image.Draw(trails, ImagePass::Copy);
}

void ColorCurves::SetCurves(Curve red, Curve green, Curve blue) {
    m_red = std::move(red);
    m_green = std::move(green);
    m_blue = std::move(blue);
    // `Apply` makes the table only when there is none, so dropping it brings in the new curves.
    DestroyNow(m_table);
}

void ColorCurves::OnDisable() {
    ImageEffect::OnDisable();
    DestroyNow(m_table);
}

void ColorCurves::MakeTable() {
    // One entry for each 8-bit level: level 51 stands for 51 / 255 = 0.2.
    Picture table(256, 1);
    for (int level = 0; level < table.Width(); ++level) {
        const float value = static_cast<float>(level) / 255.0f;
        const auto through = [&](const Curve& curve) { return curve.Keys().empty() ? value : curve.Evaluate(value); };
        table.Set(level, 0, Color32(Color(through(m_red), through(m_green), through(m_blue))));
    }
    m_table = Texture::Make(table);
}

void ColorCurves::Apply(const CameraImage& image) {
    if (!m_table) MakeTable();
    // The pass can't read the image it is drawing into, so it reads a copy.
    const CameraImage copy = WorkTexture(0, image, FullSize);
    copy.Draw(image, ImagePass::Copy);
    image.Draw(copy, ImagePass::Curves, {m_saturation, 0.0f, 0.0f, 0.0f}, m_table);
}

CLASS_TABLE(Backdrop)

void Backdrop::Apply(const CameraImage& image) {
    if (m_picture) image.Draw(*m_picture, ImagePass::Copy);
}

} // namespace engine
