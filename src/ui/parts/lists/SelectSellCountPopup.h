/// Asks how many of a stack the player wants to sell.
#pragma once

#include "ui/framework/making/OpenAndWait.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/parts/lists/OwnedItemPanel.h"

namespace engine {
class Slider;
} // namespace engine

namespace game {

class SelectSellCountPopup : public MessageBox, public OwnedItemPanel {
    ENGINE_CLASS(SelectSellCountPopup, MessageBox)

public:
    static constexpr std::int32_t MIN = 0;
    /// Read `view()->sellCount` when it has ended.
    class OpenAndWaitAsyncOperation;

    void Set(const MedalRef& medalData, const ItemRef& itemData) { ShowRecords(medalData, itemData, m_title); }
    /// Held to what the player has and the caller allows.
    void SetSellOrUseCount(std::int32_t count);
    void SetDefaultSellCount() { SetSellOrUseCount(MIN); }
    /// False without a slider.
    bool SetSliderValue(std::int32_t value);
    bool ShowAndHide(bool possible);

    // For the template's controls.

    void OnClickMinus() { MoveTo(sellCount - 1); }
    void OnClickPlus() { MoveTo(sellCount + 1); }
    void OnClickMax() { MoveTo(OwnedQuantity()); }
    void OnChangeSliderValue(float value);
    void OnClickNegativeButtonWithData() { sellCount = MIN; }
    void OnClickPositiveButtonWithData() { OnClickPositiveButton(); }

    std::int32_t maxSellCount = 0;
    std::int32_t sellCount = MIN; ///< The answer; 0 for none.

private:
    void MoveTo(std::int32_t count);

    engine::Ref<engine::Button> minusButton;
    engine::Ref<engine::Button> plusButton;
    engine::Ref<engine::Slider> slider;
    std::vector<engine::Ref<InteractableOrNotButton>> interactableOrNotButtons; // for a count above 0
};

class SelectSellCountPopup::OpenAndWaitAsyncOperation
    : public OpenAndWaitViewControllerAsyncOperation<SelectSellCountPopup> {
public:
    static std::shared_ptr<OpenAndWaitAsyncOperation> Start(MedalRef medalData, ItemRef itemData,
                                                            std::int32_t maxSellCount);

private:
    void SetBeforeOpen(SelectSellCountPopup& popup) override;
    void SetAfterOpen(SelectSellCountPopup& popup) override { popup.SetDefaultSellCount(); }

    MedalRef m_myMedalData;
    ItemRef m_myItemData;
    std::int32_t m_maxSellCount = 0;
};

} // namespace game
