#include "triggers/tutorial/GuideParts.h"

#include "engine/canvas/Image.h"
#include "ui/framework/manager/Manager.h"

namespace game {

void LiftedTarget::Lift(const engine::Ref<engine::GameObject>& target, int sortingOrder) {
    Lower();
    if (!target || !engine::Canvas::Around(*target)) return;
    targetCanvas = target->GetComponent<engine::Canvas>();
    if (targetCanvas) {
        savedOverrideSortingFlag = targetCanvas->Sorting();
        savedSortingOrder = targetCanvas->SortingOrder();
    } else {
        makeCanvas = target->AddComponent<engine::Canvas>();
    }
    engine::Canvas& canvas = targetCanvas ? *targetCanvas : *makeCanvas;
    canvas.SetSorting(engine::CanvasSorting::Own);
    canvas.SetSortingOrder(sortingOrder);
}

void LiftedTarget::Lower() {
    if (const auto made = std::exchange(makeCanvas, nullptr)) engine::DestroyNow(made);
    if (const auto own = std::exchange(targetCanvas, nullptr)) {
        own->SetSorting(savedOverrideSortingFlag);
        own->SetSortingOrder(savedSortingOrder);
    }
}

int Guides::FrontOrder() {
    const engine::Ref<engine::Canvas> main = UI::Manager::canvas();
    return (main ? main->SortingOrder() : 0) + 2;
}

void Guides::FadeIn(engine::Image& dimming) {
    dimming.CrossFadeAlpha(0.0f, 0.0f);
    dimming.CrossFadeAlpha(1.0f, 0.3f, engine::FadeClock::Real);
}

engine::Vector3 Guides::ProjectOnInterface(const engine::Ref<engine::Camera>& mainCamera,
                                           const engine::Vector3& point) {
    if (!mainCamera) return {};
    const engine::Vector3 pixel = mainCamera->WorldToScreen(point);
    if (UI::Manager::IsRenderModeOverlay()) return {pixel.x, pixel.y, 0.0f};
    return UI::Manager::renderCamera()->ScreenToWorld({pixel.x, pixel.y, UI::Manager::canvas()->PlaneDistance()});
}

} // namespace game
