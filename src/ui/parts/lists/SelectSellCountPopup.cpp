/*
 * Keeps a chosen count in step with a slider, a text and the buttons. SetSellOrUseCount limits a
 * count and shows it; a click or a drag arrives there through OnChangeSliderValue when there is a
 * slider, and a click goes there directly when there is none. The operation at the end hands its
 * limit and records to the popup before it opens.
 */
#include "ui/parts/lists/SelectSellCountPopup.h"

#include "core/util/MathEx.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/Slider.h"
#include "ui/components/buttons/InteractableOrNotButton.h"

namespace game {

CLASS_TABLE(SelectSellCountPopup, OWNED_ITEM_PANEL_FIELDS, NEEDED_FIELD(minusButton), NEEDED_FIELD(plusButton),
            FIELD(slider), FIELD(interactableOrNotButtons), METHOD(OnClickMinus), METHOD(OnClickPlus),
            METHOD(OnClickMax), METHOD(OnChangeSliderValue), METHOD(OnClickNegativeButtonWithData),
            METHOD(OnClickPositiveButtonWithData))

void SelectSellCountPopup::SetSellOrUseCount(std::int32_t count) {
    // Never below MIN, since clamp needs a lower bound that isn't above the upper one. With 7
    // owned and 5 allowed the limit is 5.
    const std::int32_t limit = std::max(MIN, std::min(maxSellCount, OwnedQuantity()));
    if (slider) slider->SetRange(MIN, static_cast<float>(limit));
    sellCount = std::clamp(count, MIN, limit);
    // Silent, or the slider would report the value and lead back into this method.
    if (slider) slider->SetValue(static_cast<float>(sellCount), engine::ChangeEvent::Silent);
    ShowCount("<color=#ff9412>{0}</color>/{1}", sellCount);
    minusButton->SetInteractable(sellCount > MIN);
    plusButton->SetInteractable(sellCount < limit);
    ShowAndHide(count != 0);
}

bool SelectSellCountPopup::ShowAndHide(bool possible) {
    ShowPossible(possible);
    for (const engine::Ref<InteractableOrNotButton>& button : interactableOrNotButtons)
        if (button) button->SetInteractable(possible);
    return true;
}

bool SelectSellCountPopup::SetSliderValue(std::int32_t value) {
    if (slider) slider->SetValue(static_cast<float>(value));
    return static_cast<bool>(slider);
}

void SelectSellCountPopup::MoveTo(std::int32_t count) {
    // The slider's report sets the count, so it is set here only without a slider.
    if (!SetSliderValue(count)) SetSellOrUseCount(count);
}

void SelectSellCountPopup::OnChangeSliderValue(float value) {
    const std::int32_t count = MathEx::RoundToInt(value);
    // A drag to 2.6 moves the slider to 3; the report of 3 is whole and sets the count.
    if (engine::Approximately(value, static_cast<float>(count)))
        SetSellOrUseCount(count);
    else
        SetSliderValue(count); // which reports again
}

std::shared_ptr<SelectSellCountPopup::OpenAndWaitAsyncOperation>
SelectSellCountPopup::OpenAndWaitAsyncOperation::Start(MedalRef medalData, ItemRef itemData,
                                                       std::int32_t maxSellCount) {
    auto operation = std::make_shared<OpenAndWaitAsyncOperation>();
    operation->m_myMedalData = std::move(medalData);
    operation->m_myItemData = std::move(itemData);
    operation->m_maxSellCount = maxSellCount;
    operation->Execute();
    return operation;
}

void SelectSellCountPopup::OpenAndWaitAsyncOperation::SetBeforeOpen(SelectSellCountPopup& popup) {
    popup.maxSellCount = m_maxSellCount;
    // The title comes first because Set passes m_title on.
    popup.SetTitle(NameOf(m_myItemData));
    popup.Set(m_myMedalData, m_myItemData);
    popup.SetPositiveButton();
    popup.SetNegativeButton({}, {&popup, [&popup] { popup.OnClickNegativeButtonWithData(); }});
}

} // namespace game
