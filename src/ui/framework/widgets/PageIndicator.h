/// A dot for each page, of which the current one is lit.
#pragma once

#include "core/ComponentEx.h"
#include "engine/objects/BoundEvent.h"

namespace game {

class InteractableOrNotButton;
class PairTransformIcon;

class PageIndicatorItem : public ComponentEx {
    ENGINE_CLASS(PageIndicatorItem, ComponentEx)

public:
    void SetToggle(bool isOn);

private:
    engine::Ref<PairTransformIcon> toggle;
};

class PageIndicator : public ComponentEx {
    ENGINE_CLASS(PageIndicator, ComponentEx)

public:
    void Initialize(int count, int firstIndex);
    void Select(int index);

private:
    engine::Routine CreateItems(int count);
    void DestroyItems();

    engine::Ref<engine::GameObject> indicatorRoot; // what the dots stand below: its own object unless set

    std::vector<engine::Ref<PageIndicatorItem>> m_items;
    engine::RoutineHandle m_creating;
    int m_selected = 0;
};

/// With buttons for the page before and the next one.
class PageIndicatorWithButton : public engine::Component {
    ENGINE_CLASS(PageIndicatorWithButton, engine::Component)

public:
    /// Gets the page's index.
    using PageChangeEvent = engine::BoundEvent<int>;

    void Initialize(int maxCount, int firstIndex);

    // For the buttons.

    void OnClickPrev() { Turn(-1); }
    void OnClickNext() { Turn(1); }

private:
    void Turn(int pages);
    void SetButtons();

    PageChangeEvent pageChangeEvent;
    engine::Ref<PageIndicator> indicator;
    engine::Ref<InteractableOrNotButton> prevButton;
    engine::Ref<InteractableOrNotButton> nextButton;

    int m_curIndex = 0;
    int m_maxIndex = 0;
};

} // namespace game
