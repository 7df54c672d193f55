/*
 * Draws the render camera once into a texture of its own when it is created, and shows that still
 * picture in the raw image beside it. A change of the screen's size doesn't draw it anew but tints
 * it black. The texture and the listener last as long as the component.
 */
#include "ui/framework/views/TransparentBackground.h"

#include "engine/canvas/Image.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "ui/framework/fitting/CheckChangeScreenSize.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerGroup.h"

namespace game {

CLASS_TABLE(TransparentBackground)

void TransparentBackground::OnCreate() {
    const auto manager = UI::Manager::hasInstance() ? UI::Manager::Instance() : nullptr;
    if (manager) m_checkChangeScreenSize = manager->Owner().GetComponentInChildren<CheckChangeScreenSize>();
    // Without the watcher no picture is taken, as nothing would tell when it no longer fits.
    if (!m_checkChangeScreenSize) return;
    TakePicture();
    m_checkChangeScreenSize->onChangeScreenSize().Add<&TransparentBackground::OnChangeScreenSize>(this);
}

void TransparentBackground::TakePicture() {
    const auto image = GetComponent<engine::RawImage>();
    const engine::Ref<engine::Camera> camera = UI::Manager::renderCamera();
    if (!image || !camera) return;
    // Half of each side: 1920 x 1080 becomes 960 x 540. The lower bound keeps a side of 1 from
    // becoming 0.
    m_renderTexture = engine::RenderTexture::Make(std::max(engine::Screen::Width() / 2, 1),
                                                  std::max(engine::Screen::Height() / 2, 1));
    // The camera's own target is put back after the one drawing, or it would go on drawing into
    // the picture.
    const engine::Ref<engine::RenderTexture> target = camera->Target();
    camera->SetTarget(m_renderTexture);
    camera->Draw();
    camera->SetTarget(target);
    image->SetTexture(m_renderTexture);

    // The picture shows the whole screen, the view only the part without notches.
    const auto group = UI::Manager::viewControllerGroup();
    const engine::CanvasRect* rect = group && group->root ? engine::CanvasRect::Find(*group->root) : nullptr;
    // Both upper anchors are divisors below.
    if (!rect || rect->AnchorMax().x <= 0.0f || rect->AnchorMax().y <= 0.0f) return;
    image->Place().SetAnchors({-rect->AnchorMin().x, -rect->AnchorMin().y},
                              {1.0f / rect->AnchorMax().x, 1.0f / rect->AnchorMax().y});
}

void TransparentBackground::OnChangeScreenSize() {
    if (const auto image = GetComponent<engine::RawImage>()) image->SetColor(engine::Color::Black());
}

void TransparentBackground::OnDestroy() {
    if (m_checkChangeScreenSize)
        m_checkChangeScreenSize->onChangeScreenSize().Remove<&TransparentBackground::OnChangeScreenSize>(this);
    // The texture was made here, so it is destroyed here.
    if (m_renderTexture) engine::Destroy(m_renderTexture);
}

} // namespace game
