/// One reward item, with the buttons by which the player takes it or goes to buy the pass that gives it.
#pragma once

#include "ui/framework/making/OpenAndWait.h"
#include "ui/parts/popups/AddOnViewTypeSeasonPass.h"

namespace game {

class LocalizeText;
class MyItemSimplePrefabParts;
class RewardItemData;
class SetToAllRewardItemComponents;

class RewardDetailPopup : public ViewControllerInModal {
    ENGINE_CLASS(RewardDetailPopup, ViewControllerInModal)

public:
    /// The popup looks the same for both.
    enum class ButtonViewType : std::int32_t { Normal = 0, SeasonPass = 1 };

    /// Ends when the popup is closed.
    static std::shared_ptr<OpenAndWaitViewControllerAsyncOperation<RewardDetailPopup>>
    OpenAndWaitAsyncOperation(std::shared_ptr<RewardItemData> itemData, ButtonViewType type, Action receivedCallback,
                              Action gotoShopCallback);

    /// The actions decide on the popup's buttons.
    void SetData(const std::shared_ptr<RewardItemData>& itemData, ButtonViewType type, Action receivedCallback,
                 Action gotoShopCallback);

    // For the template's buttons.

    void OnClickSeasonPassReceiveReward() { seasonPassParts.RunAndClose(seasonPassParts.OnClickCallback, *this); }
    void OnClickSeasonPassGotoShop() { seasonPassParts.RunAndClose(seasonPassParts.gotoShopCallback, *this); }

private:
    engine::Ref<SetToAllRewardItemComponents> setToAllItem;
    engine::Ref<MyItemSimplePrefabParts> item;
    engine::Ref<LocalizeText> titleText;
    AddOnViewTypeSeasonPass seasonPassParts;
};

} // namespace game
