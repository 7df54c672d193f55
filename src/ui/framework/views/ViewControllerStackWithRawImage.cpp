#include "ui/framework/views/ViewControllerStackWithRawImage.h"

#include "engine/canvas/Image.h"
#include "engine/draw/device/Screen.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(ViewControllerStackWithRawImage, FIELD(root), FIELD(rawImage))

void ViewControllerStackWithRawImage::PushViews(std::vector<ViewRef> views, const ViewControllerDataList& data,
                                                const ViewParameters& parameters, Tween tween, PushPlace place,
                                                Action end) {
    if (rawImage && !m_picture && !UI::Manager::IsRenderModeOverlay()) {
        if (const engine::Picture screen = engine::Screen::TakePicture(); !screen.IsEmpty()) {
            m_picture = engine::Texture::Make(screen);
            rawImage->SetTexture(m_picture);
            rawImage->Owner().SetActive(true);
        }
    }
    ViewControllerStack::PushViews(std::move(views), data, parameters, tween, place, std::move(end));
}

void ViewControllerStackWithRawImage::OnFrame() {
    ViewControllerStack::OnFrame();
    // Asked here, not told by the view: one that is closed while it comes in would leave the picture standing.
    if (!m_picture || IsPushing()) return;
    if (rawImage) rawImage->Owner().SetActive(false);
    engine::Destroy(std::exchange(m_picture, nullptr));
}

} // namespace game
