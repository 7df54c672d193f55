#include "screens/medal/upgrade/UpgradePopups.h"

#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(BuyPopupWithStatChange, FIELD(statDiff))
CLASS_TABLE(BuyPopupWithUpgrade, NEEDED_FIELD(itemDiff))
CLASS_TABLE(MedalUpgradeResultPopup, FIELD(statDiff))

// Before paying

engine::Routine BuyPopupWithStatChange::Create(BuyPopupData popupData, Record beforeItemData, Record afterItemData,
                                               std::function<void(BuyPopupWithStatChange&)> viewCallback,
                                               PartTypes hideSpecificTypes) {
    const engine::Ref<BuyPopupWithStatChange> popup =
        co_await CreateUIViewAsyncOperation<BuyPopupWithStatChange>::Start();
    if (!popup) co_return;
    popup->Set(std::make_shared<BuyPopupData>(std::move(popupData)));
    popup->HideSpecificType(hideSpecificTypes);
    popup->SetStatDiff(beforeItemData, afterItemData);
    popup->Open();
    if (viewCallback && popup) viewCallback(*popup);
}

engine::Routine BuyPopupWithStatChange::CreateFor(std::string requester, BuyPopupData popupData, Record beforeItemData,
                                                  Record afterItemData, PartTypes hideSpecificTypes) {
    LoadingIndicatorHold indicator(requester);
    indicator.Begin();
    co_await Create(popupData, beforeItemData, afterItemData, nullptr, hideSpecificTypes);
}

void BuyPopupWithStatChange::SetStatDiff(const Record& before, const Record& after) {
    if (statDiff) statDiff->SetData(before, after);
}

void BuyPopupWithStatChange::HideSpecificType(const PartTypes& types) {
    for (const engine::ClassTable* type : types)
        if (statDiff && type) statDiff->HideSpecificType(*type);
}

engine::Routine BuyPopupWithUpgrade::Create(BuyPopupData popupData, Record beforeItemData, Record afterItemData) {
    const engine::Ref<BuyPopupWithUpgrade> popup = co_await CreateUIViewAsyncOperation<BuyPopupWithUpgrade>::Start();
    if (!popup) co_return;
    popup->Set(std::make_shared<BuyPopupData>(std::move(popupData)));
    popup->SetItemDiff(beforeItemData, afterItemData);
    popup->Open();
}

// Afterwards

engine::Routine MedalUpgradeResultPopup::OpenMine(std::string title, Record beforeItemData, Record curItemData,
                                                  std::function<void(MedalUpgradeResultPopup&)> callback) {
    const engine::Ref<MedalUpgradeResultPopup> popup =
        co_await CreateUIViewAsyncOperation<MedalUpgradeResultPopup>::Start();
    if (!popup) co_return;
    popup->SetTitle(title);
    popup->SetItemData(curItemData);
    popup->SetStatDiff(beforeItemData, curItemData);
    popup->SetPositiveButton();
    popup->Open();
    if (callback && popup) callback(*popup);
}

void MedalUpgradeResultPopup::SetStatDiff(const Record& before, const Record& after) {
    if (statDiff) statDiff->SetData(before, after);
}

void MedalUpgradeResultPopup::HideSpecificType(const engine::ClassTable& partClass) {
    if (statDiff) statDiff->HideSpecificType(partClass);
}

engine::Ref<ViewControllerStack> MedalUpgradeResultPopup::ViewStack() const {
    return UI::Manager::modal();
}

} // namespace game
