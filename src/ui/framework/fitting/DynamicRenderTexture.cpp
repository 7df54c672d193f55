/*
 * Gives a camera a texture to draw into and hands that texture to an image on a view.
 * SetDynamicRenderTexture drives this: it passes the image's area to DynamicRenderTexture, which
 * makes the texture and sets up the camera, and then puts the texture on the image. It repeats the
 * attempt each frame until the area has a size. Separately, OffstageStudio instances share a set
 * of taken spots to stand apart from each other, and UpdateCameraAspect matches a camera to an
 * image's shape.
 */
#include "ui/framework/fitting/DynamicRenderTexture.h"

#include "core/prefs/GameOption.h"
#include "engine/base/Saturate.h"
#include "engine/draw/device/Screen.h"

namespace game {

using engine::Ref;

ENUM_TABLE(DynamicRenderTexture::AnchorZoom, MEMBER(None), MEMBER(Vertical))
CLASS_TABLE(DynamicRenderTexture, FIELD(targetRect), FIELD(cam), FIELD(anchorZoom), FIELD(cameraSize),
            FIELD(predefineTextureSize), FIELD(targetTextureSize))
CLASS_TABLE(SetDynamicRenderTexture, FIELD(rawImage), FIELD(target), FIELD(refreshOnEnable), METHOD(Refresh))
CLASS_TABLE(OffstageStudio, LATE_ORDER(100), FIELD(m_scale))
CLASS_TABLE(UpdateCameraAspect, FIELD(image), FIELD(targetCamera), METHOD(UpdateAspect))

void DynamicRenderTexture::OnCreate() {
    // A texture made here keeps its size: SetTarget, called later, finds it and makes no other.
    if (predefineTextureSize)
        SetRenderTexture(engine::ToInt32(targetTextureSize.x), engine::ToInt32(targetTextureSize.y));
}

void DynamicRenderTexture::OnDestroy() {
    if (m_renderTexture) engine::Destroy(m_renderTexture);
}

bool DynamicRenderTexture::SetRenderTexture(int width, int height, bool forceNew) {
    if (width < 1 || height < 1) return false;
    // The reference is emptied along with the destruction, so that the next step sees no texture
    // and makes a new one.
    if (forceNew && m_renderTexture) engine::Destroy(std::exchange(m_renderTexture, nullptr));
    if (!m_renderTexture) {
        const bool isSmooth = static_cast<int>(GameOption::Instance().antiAlias()) > 0;
        m_renderTexture = engine::RenderTexture::Make(
            width, height, {.depth = engine::DepthBits::Bits16, .samples = isSmooth ? 2 : 1});
    }
    return true;
}

bool DynamicRenderTexture::SetTarget(const Ref<engine::CanvasRect>& rect) {
    // The area is remembered even if it is still too small for a texture; false then tells the
    // caller to try again.
    targetRect = rect;
    return rect && SetRenderTexture(engine::ToInt32(rect->Width()), engine::ToInt32(rect->Height()));
}

void DynamicRenderTexture::ApplySetting() {
    if (!cam || !targetRect || targetRect->Width() <= 0.0f || targetRect->Height() <= 0.0f) return;
    constexpr float WidestScreen = 0.56f;
    cam->SetAspect(targetRect->Width() / targetRect->Height());
    cam->SetTarget(m_renderTexture);
    if (anchorZoom != AnchorZoom::Vertical) return;
    const engine::Vector2 screen = engine::Screen::Size();
    // Narrow screens get a smaller size, and the ratio counts as 0.56 at most. With a camera size
    // of 1, a screen of 1080 by 2400 gives 0.45 * 2 = 0.9, and one of 1080 by 1920 (0.5625) gives
    // 1.12.
    cam->SetOrthographicSize(std::min(screen.x / screen.y, WidestScreen) * cameraSize * 2.0f);
}

void SetDynamicRenderTexture::OnEnable() {
    // Hidden until Show has a texture for it.
    if (rawImage) rawImage->SetEnabled(false);
    if (refreshOnEnable) Refresh();
}

void SetDynamicRenderTexture::SetRawImage(const Ref<engine::RawImage>& image) {
    rawImage = image;
    Refresh();
}

void SetDynamicRenderTexture::SetTargetDynamicRT(const Ref<engine::GameObject>& object) {
    target = object;
    Refresh();
}

void SetDynamicRenderTexture::Refresh() {
    // Ends an earlier wait first, so that two routines never work on the same image. An inactive
    // object starts none.
    m_refreshing.Stop();
    if (Owner().IsActive()) m_refreshing = StartRoutine(RefreshUntilShown());
}

engine::Routine SetDynamicRenderTexture::RefreshUntilShown() {
    while (!Show())
        co_await engine::NextFrame();
}

/// False when it is too early.
bool SetDynamicRenderTexture::Show() {
    const auto source =
        target ? target->GetComponentInChildren<DynamicRenderTexture>(engine::Search::WithInactive) : nullptr;
    // Without a source or an image there is nothing to wait for, so true ends the routine although
    // nothing is shown.
    if (!source || !rawImage) return true;
    if (!source->SetTarget(&rawImage->Place())) return false;
    source->ApplySetting();
    rawImage->SetEnabled(true);
    rawImage->SetTexture(source->renderTexture());
    return true;
}

void OffstageStudio::OnEnable() {
    // Takes the lowest free number, as insert fails for a taken one: with 0 and 1 in use it is 2,
    // which puts the studio at x = 80.
    for (m_spot = 0; !s_takenSpots.insert(m_spot).second;)
        ++m_spot;
    // Places the studio at once instead of leaving it where it was until the late part of the
    // frame.
    OnLateFrame();
}

void OffstageStudio::OnLateFrame() {
    const engine::Vector3 above = Owner().Parent()->WorldScale();
    // A parent scaled to zero on some axis can't be evened out by division, so the studio keeps
    // its last placing for now.
    if (above.x == 0.0f || above.y == 0.0f || above.z == 0.0f) return;
    // Cancels the scale from above: under a parent at 0.5, an m_scale of 1 needs a local scale of
    // 2.
    Owner().SetLocalScale({m_scale / above.x, m_scale / above.y, m_scale / above.z});
    Owner().SetRotation({});
    Owner().SetPosition({40.0f * static_cast<float>(m_spot), -400.0f, 0.0f});
}

void OffstageStudio::OnDisable() {
    // Frees the number for the next studio that is enabled.
    s_takenSpots.erase(m_spot);
}

void UpdateCameraAspect::UpdateAspect() {
    if (image && targetCamera && image->Place().Height() > 0.0f)
        targetCamera->SetAspect(image->Place().Width() / image->Place().Height());
}

} // namespace game
