/// One reward item, with the buttons by which the player takes it or goes to buy the pass that gives it.
#pragma once

#include "ui/framework/making/OpenAndWait.h"

namespace game {

class InteractableOrNotButton;
class LocalizeText;
class MyItemSimplePrefabParts;
class RewardItemData;
class SetToAllRewardItemComponents;

class RewardDetailPopup : public ViewControllerInModal {
    ENGINE_CLASS(RewardDetailPopup, ViewControllerInModal)

public:
    /// The popup looks the same for both.
    enum class ButtonViewType : std::int32_t { Normal = 0, SeasonPass = 1 };

    struct AddOnViewTypeSeasonPass {
        ENGINE_RECORD(AddOnViewTypeSeasonPass)
        engine::Ref<InteractableOrNotButton> receivedButton;
        engine::Ref<engine::GameObject> gotoShopButton;
        Action OnClickCallback;
        Action gotoShopCallback;
    };

    /// Ends when the popup is closed.
    static std::shared_ptr<OpenAndWaitViewControllerAsyncOperation<RewardDetailPopup>>
    OpenAndWaitAsyncOperation(std::shared_ptr<RewardItemData> itemData, ButtonViewType type, Action receivedCallback,
                              Action gotoShopCallback);

    /// Without its action the button that takes is grey, and the one for the shop is hidden.
    void SetData(const std::shared_ptr<RewardItemData>& itemData, ButtonViewType type, Action receivedCallback,
                 Action gotoShopCallback);

    // For the template's buttons.

    void OnClickSeasonPassReceiveReward() { CloseBy(seasonPassParts.OnClickCallback); }
    void OnClickSeasonPassGotoShop() { CloseBy(seasonPassParts.gotoShopCallback); }

private:
    void CloseBy(Action callback);

    engine::Ref<SetToAllRewardItemComponents> setToAllItem;
    engine::Ref<MyItemSimplePrefabParts> item;
    engine::Ref<LocalizeText> titleText;
    AddOnViewTypeSeasonPass seasonPassParts;
};

} // namespace game
