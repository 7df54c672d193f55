#include "ui/parts/popups/BuyPopup.h"

#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/QuestRows.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/wealth/IconAndText.h"

namespace game {

CLASS_TABLE(BuyPopup, FIELD(myWealth), FIELD(iconAndPrice), FIELD(decoImage), FIELD(rewardX2Mark),
            FIELD(buyButtonInteractableOrNot), METHOD(OnRefreshGoods), CUSTOM_EVENT(RefreshGoods, First))

namespace {

std::string UnlockQuestion(WealthType wealthType, bool hasChangeCost) {
    std::string question;
    if (wealthType == WealthType::Cash || wealthType == WealthType::CashPay)
        question = StringMng::Get("PARTS_UNLOCK_CRYSTAL_POP_MSG");
    else if (wealthType == WealthType::Gold)
        question = StringMng::Get("PARTS_UNLOCK_GOLD_POP_MSG");
    if (hasChangeCost) question += "\n" + StringMng::Get("PARTS_CHANGE_PRICE_GUIDE_MSG");
    return question;
}

} // namespace

// Opening

void BuyPopup::Show(BuyPopupData data) {
    engine::AsyncStepExecutor::Start(Create(std::make_shared<BuyPopupData>(std::move(data))));
}

engine::Routine BuyPopup::Create(std::shared_ptr<BuyPopupData> data, std::string viewName,
                                 std::function<void(BuyPopup&)> viewCallback) {
    const engine::Ref<BuyPopup> popup = co_await CreateUIViewAsyncOperation<BuyPopup>::Start(viewName);
    if (!popup) co_return;
    popup->Set(std::move(data));
    popup->Open();
    if (viewCallback && popup) viewCallback(*popup);
}

bool BuyPopup::TryUnlockItem(TableEnum::unlockType unlockType, std::int32_t itemID, WealthType wealthType,
                             std::int64_t wealthValue, std::int32_t questID, bool hasChangeCost,
                             BuyPopupData::Callback confirmCallback) {
    if (unlockType == TableEnum::unlockType::QUEST) {
        const THQuestList* quest = Parts::RowOf<THQuestList>(questID);
        MessageAlarmUI::RefuseByText(
            StringMng::Instance().GetFormattedString("PARTS_UNLOCK_QUEST", quest ? StringMng::Get(quest->title) : "?"));
        return false;
    }
    if (unlockType != TableEnum::unlockType::GOODS) {
        MessageAlarmUI::Refuse("PARTS_MSG_UNLOCK_SPECIAL");
        return false;
    }
    const THItemList* item = Parts::RowOf<THItemList>(itemID);
    if (!item) return false;
    Show({.priceType = wealthType,
          .price = wealthValue,
          .title = StringMng::Get(item->name),
          .message = UnlockQuestion(wealthType, hasChangeCost),
          .rewardType = item->itemType,
          .rewardValue = itemID,
          .confirmText = StringMng::Get("BTN_BUY"),
          .confirmCallback = std::move(confirmCallback)});
    return true;
}

engine::Ref<ViewControllerStack> BuyPopup::ViewStack() const {
    return UI::Manager::modal();
}

void BuyPopup::OnCreate() {
    Base::OnCreate();
    if (const auto events = CustomEventManager::Instance()) events->AddListener(*this);
}

void BuyPopup::OnDestroy() {
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    Base::OnDestroy();
}

// Filling

void BuyPopup::ResetUI() {
    Base::ResetUI();
    Parts::Show(decoImage, false);
    Parts::Show(rewardX2Mark, false);
}

void BuyPopup::Set(std::shared_ptr<BuyPopupData> data) {
    mBuyPopupData = data;
    SetTitle(data->title).SetMessage(data->message);
    SetButtons(data->popupType, data->confirmText, data->confirmCallback, data->cancelText, data->cancelCallback);
    SetTitleIcon(data->rewardIconPath, data->rewardType, data->rewardValue, data->rewardQty);
    SetMyWealth(data->priceType);
    SetIconAndPrice(*data);
    SetEvent(data->eventType);
    SetBuyButton(data->buyButtonInteratable);
    SetUnasked(data->isUnasked);
}

void BuyPopup::SetMyWealth(WealthType wealthType) {
    if (Parts::Show(myWealth, true)) myWealth->SetWealth(wealthType);
}

void BuyPopup::SetIconAndPrice(const BuyPopupData& data) {
    if (iconAndPrice)
        iconAndPrice->SetPrice(data.priceType, data.price, data.displayPrice(), IconAndPrice::ApplyColor::Yes);
}

void BuyPopup::SetEvent(EventInfo::Type eventType) {
    Parts::Show(rewardX2Mark, eventType == EventInfo::Type::ShopFirstRewardX2);
}

void BuyPopup::SetBuyButton(bool interactable) {
    if (buyButtonInteractableOrNot) buyButtonInteractableOrNot->SetInteractable(interactable);
}

void BuyPopup::SetDecoImage(const engine::Ref<engine::Sprite>& sprite) {
    Parts::Show(decoImage, Parts::SetSprite(decoImage, sprite));
}

void BuyPopup::OnRefreshGoods() {
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    if (!wealth || !mBuyPopupData || !myWealth || !myWealth->Owner().IsActiveSelf()) return;
    if (myWealth->amount() == wealth->GetWealth(mBuyPopupData->priceType)) return;
    SetMyWealth(mBuyPopupData->priceType);
    SetIconAndPrice(*mBuyPopupData);
}

// Confirming

void BuyPopup::OnClickPositiveButton() {
    const engine::Ref<ShopTF> shop = FindHolder<ShopTF>();
    const std::shared_ptr<BuyPopupData> data = mBuyPopupData;
    // Keys come here too: also while the button refuses, or lies under another box.
    if (!shop || !data || openedView().Get() != this) return;
    if (buyButtonInteractableOrNot && !buyButtonInteractableOrNot->interactable()) return;
    const Action confirm{this, [this] { MessageBox::OnClickPositiveButton(); }};
    if (shop->EnableBuy(*data, true, confirm)) confirm();
}

} // namespace game
