#include "triggers/tutorial/GuideParts.h"

#include "camera/input/TouchReceiver.h"
#include "core/util/Overrides.h"
#include "engine/canvas/Image.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

struct PlaceInOrder {
    engine::CanvasSorting sorting = engine::CanvasSorting::Inherited;
    int order = 0;
};

struct LiftedElement {
    engine::Ref<engine::GameObject> element;
    engine::Ref<engine::Canvas> canvas;
    bool isCanvasMade = false; // for an element that had none
    Overrides<PlaceInOrder> place;

    void Apply() const {
        if (!canvas) return;
        if (isCanvasMade && !place.IsChanged()) return engine::DestroyNow(canvas);
        canvas->SetSorting(place.value().sorting);
        canvas->SetSortingOrder(place.value().order);
    }
};

std::vector<LiftedElement> g_liftedElements;

LiftedElement& FindOrAddElement(const engine::Ref<engine::GameObject>& element) {
    std::erase_if(g_liftedElements, [](const LiftedElement& lifted) { return !lifted.canvas; });
    const auto found = std::ranges::find(g_liftedElements, element, &LiftedElement::element);
    if (found != g_liftedElements.end()) return *found;
    const auto own = element->GetComponent<engine::Canvas>();
    const PlaceInOrder ownPlace = own ? PlaceInOrder{own->Sorting(), own->SortingOrder()} : PlaceInOrder();
    return g_liftedElements.emplace_back(element, own ? own : element->AddComponent<engine::Canvas>(), !own,
                                         Overrides(ownPlace));
}

} // namespace

void LiftedTarget::Lift(const engine::Ref<engine::GameObject>& target, int sortingOrder) {
    Lower();
    if (!target || !engine::Canvas::Around(*target)) return;
    LiftedElement& lifted = FindOrAddElement(target);
    lifted.place.Change(this, {engine::CanvasSorting::Own, sortingOrder});
    lifted.Apply();
}

void LiftedTarget::Lower() {
    for (LiftedElement& lifted : g_liftedElements) {
        if (!lifted.place.IsChangedBy(this)) continue;
        lifted.place.End(this);
        lifted.Apply();
    }
    std::erase_if(g_liftedElements, [](const LiftedElement& lifted) { return !lifted.place.IsChanged(); });
}

// Touches

void BlockedTouches::Take() {
    if (!std::exchange(m_isTaken, true)) ++s_takenCount;
    UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, false);
    TouchReceiver::disableAllReceiver = true;
}

void BlockedTouches::GiveBack() {
    if (!std::exchange(m_isTaken, false) || --s_takenCount > 0) return;
    UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, true);
    if (!TouchReceiver::isHeldByScript) TouchReceiver::disableAllReceiver = false;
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
