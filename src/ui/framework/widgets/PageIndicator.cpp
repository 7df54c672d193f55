/*
 * Shows which page is current with a row of dots, and optionally turns pages with two buttons. The
 * dots are made from a prefab that loads asynchronously, so a page may be selected before they
 * exist; the selection is remembered and applied once they are there. The version with buttons
 * keeps its own index within range and passes it on to the dots.
 */
#include "ui/framework/widgets/PageIndicator.h"

#include "assets/loader/AssetLoads.h"
#include "core/scene/SceneObjects.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/widgets/Switches.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(PageIndicatorItem, NEEDED_FIELD(toggle))
CLASS_TABLE(PageIndicator, FIELD(indicatorRoot))
CLASS_TABLE(PageIndicatorWithButton, FIELD(pageChangeEvent), FIELD(indicator), FIELD(prevButton), FIELD(nextButton),
            METHOD(OnClickPrev), METHOD(OnClickNext))

void PageIndicatorItem::SetToggle(bool isOn) {
    toggle->SetSwitch(isOn);
}

void PageIndicator::Initialize(int count, int firstIndex) {
    // Stopped first, or a load still under way could add its dots to the new ones.
    m_creating.Stop();
    DestroyItems();
    m_selected = firstIndex;
    m_creating = engine::AsyncStepExecutor::Start(CreateItems(count));
}

void PageIndicator::DestroyItems() {
    for (const Ref<PageIndicatorItem>& item : std::exchange(m_items, {}))
        SundriesFunc::DestroyImmediate(item);
}

engine::Routine PageIndicator::CreateItems(int count) {
    // The component may be destroyed during the load. This reference shows that afterwards, which
    // a bare this could not.
    const Ref<PageIndicator> self = this;
    const auto loaded = co_await LoadAssetAsyncOperation<GameObject>::Start(
        "Assets/Resources/UI/OutGame/Common/Views/PageIndicatorItem.prefab");
    if (!self || !loaded) co_return;
    for (int page = 0; page < count; ++page) {
        const Ref<GameObject> dot = SundriesFunc::Instantiate(loaded);
        if (!dot) co_return;
        dot->SetParent(indicatorRoot ? indicatorRoot : Ref<GameObject>(&Owner()), engine::KeepPlace::Local);
        if (const auto item = dot->GetComponent<PageIndicatorItem>()) m_items.push_back(item);
    }
    // Uses the latest selection, not the first index: started at 0 and turned to 2 while loading,
    // the third dot lights.
    Select(m_selected);
}

void PageIndicator::Select(int index) {
    m_selected = index;
    for (int page = 0; page < static_cast<int>(m_items.size()); ++page)
        if (const Ref<PageIndicatorItem>& item = m_items[static_cast<size_t>(page)]) item->SetToggle(page == index);
}

void PageIndicatorWithButton::Initialize(int maxCount, int firstIndex) {
    m_curIndex = firstIndex;
    // Without pages this is -1, so from index 0 both buttons are off and Turn refuses either step.
    m_maxIndex = maxCount - 1;
    if (indicator) indicator->Initialize(maxCount, firstIndex);
    SetButtons();
}

void PageIndicatorWithButton::SetButtons() {
    if (prevButton) prevButton->SetInteractable(m_curIndex > 0);
    if (nextButton) nextButton->SetInteractable(m_curIndex < m_maxIndex);
}

void PageIndicatorWithButton::Turn(int pages) {
    const int index = m_curIndex + pages;
    // With 3 pages, a step forward from index 2 gives 3, beyond the maximum of 2, and is dropped
    // without an event.
    if (index < 0 || index > m_maxIndex) return;
    m_curIndex = index;
    if (indicator) indicator->Select(index);
    // Index and dots are already up to date for listeners. The buttons follow from the fields
    // afterwards, so they also fit if a listener calls Initialize.
    pageChangeEvent.Call(index);
    SetButtons();
}

} // namespace game
