#include "ui/parts/lists/InventoryDetailConsumable.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/scene/SceneObjects.h"
#include "state/inventory/InvenTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/widgets/ContentsBlock.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;

CLASS_TABLE_NAMED("InventoryDetailConsumable.ShowAndHideByItemType", InventoryDetailConsumable::ShowAndHideByItemType,
                  FIELD(itemTypes), FIELD(showClosePopupOnly), FIELD(showObjects), FIELD(hideObjects))
CLASS_TABLE(InventoryDetailConsumable, OWNED_ITEM_PANEL_FIELDS, FIELD(toggleButtonBlock), FIELD(titleText),
            FIELD(showSellObjects), FIELD(showAndHideByItemType), FIELD(showSellOrUseCount), FIELD(otherButtons),
            FIELD(onAskExchangeWantedMarkEvent), FIELD(onAskAddExpEvent), FIELD(onAskSkillLevelupEvent),
            FIELD(onAskRankUpEvent), FIELD(onAskGachaEvent), FIELD(onSetPartsCompleteEvent),
            FIELD(onAskChargeBatteryEvent), FIELD(onAskAbilityActivateEvent), FIELD(onAskRandomPickItemEvent),
            FIELD(onAskChoiceItemEvent), FIELD(onEquipUpgradeItemEvent), FIELD(checkRankUpQuestID),
            FIELD(checkSkillLvUpQuestID), FIELD(failRankUpDescription), FIELD(failSkillLvUpDescription),
            METHOD(OnClickDoButtonWithData))
CLASS_TABLE(InventoryDetailConsumableResult, FIELD(iconImages), FIELD(seconds))

// What it shows

void InventoryDetailConsumable::Set(const MedalRef& medalData, const ItemRef& itemData) {
    ShowRecords(medalData, itemData, titleText);
    const bool hasItem = BaseItemData::Has(itemData);
    if (hasItem && itemData->ItemType() == TableEnum::ItemType::Char_Skill_Lvup)
        SundriesFunc::SetActive(toggleButtonBlock, ContentsBlock::CheckQuestClear(checkSkillLvUpQuestID));
    if (hasItem && itemData->ItemType() == TableEnum::ItemType::Char_Rankup)
        SundriesFunc::SetActive(toggleButtonBlock, ContentsBlock::CheckQuestClear(checkRankUpQuestID));
    if (showSellOrUseCount) ShowAll(showSellObjects, hasItem && itemData->ItemListData()->sellPrice != 0);
    if (const ShowAndHideByItemType* entry = GetShowAndHide()) {
        ShowAll(entry->showObjects, true);
        ShowAll(entry->hideObjects, false);
    }
}

bool InventoryDetailConsumable::SetTitle(std::string key) {
    if (!titleText) return false;
    if (StringMng::Instance().FindString(key))
        titleText->SetTextByTableID(std::move(key));
    else
        titleText->SetText(std::move(key));
    return true;
}

void InventoryDetailConsumable::ShowCloseButtonOnly(bool isOnly) {
    SundriesFunc::SetActive(otherButtons, !isOnly);
}

const InventoryDetailConsumable::ShowAndHideByItemType* InventoryDetailConsumable::GetShowAndHide() const {
    const ItemRef itemData = myItemData();
    for (const ShowAndHideByItemType& entry : showAndHideByItemType)
        if (itemData && std::ranges::count(entry.itemTypes, itemData->ItemType()) > 0) return &entry;
    return nullptr;
}

bool InventoryDetailConsumable::IsShowCloseButtonOnlyType() const {
    const ShowAndHideByItemType* entry = GetShowAndHide();
    return entry && entry->showClosePopupOnly;
}

bool InventoryDetailConsumable::ShowAndHide(bool possible) {
    ShowPossible(possible);
    return true;
}

void InventoryDetailConsumable::SetDefaultSellCount() {
    const ItemRef itemData = myItemData();
    SetSellOrUseCount(itemData && itemData->ItemType() == TableEnum::ItemType::Char_Exp ? MIN : OwnedQuantity());
}

void InventoryDetailConsumable::SetSellOrUseCount(std::int32_t count) {
    m_sellOrUseCount = std::max(MIN, std::min(count, OwnedQuantity()));
    if (showSellOrUseCount) ShowCount("{0}/{1}", m_sellOrUseCount);
    ShowAndHide(count != 0);
}

// Using the item

bool InventoryDetailConsumable::CheckPrivateItem(const MedalRef& medalData, const ItemRef& itemData) {
    const Ref<QZItem> live = itemData ? QZItem::Search(itemData->UniqueID()) : nullptr;
    if (!live) return true;
    const std::int32_t characterID = live->itemBase()->privateCharID;
    return characterID != 0 && (!medalData || medalData->ItemID() != characterID);
}

bool InventoryDetailConsumable::MayUseOnMedal() const {
    if (!CheckPrivateItem(myMedalData(), myItemData())) return true;
    MessageAlarmUI::Refuse("ITEM_MSG_PRIVATECHAR");
    return false;
}

bool InventoryDetailConsumable::IsUnlocked(const std::string& questKey, const std::string& failDescription) {
    if (!ContentsBlock::CheckQuestClear(questKey)) return true;
    MessageAlarmUI::Refuse(failDescription);
    return false;
}

void InventoryDetailConsumable::OnClickDoButtonWithData() {
    const MedalRef medalData = myMedalData();
    const ItemRef itemData = myItemData();
    if (!itemData) return;
    using enum TableEnum::ItemType;
    switch (itemData->ItemType()) {
    case Char_Exp:
        if (MayUseOnMedal()) onAskAddExpEvent.Call(medalData, itemData, 1);
        return;
    case Char_Rankup:
        if (IsUnlocked(checkRankUpQuestID, failRankUpDescription) && MayUseOnMedal())
            onAskRankUpEvent.Call(medalData, itemData);
        return;
    case Char_Skill_Lvup:
        if (IsUnlocked(checkSkillLvUpQuestID, failSkillLvUpDescription) && MayUseOnMedal())
            onAskSkillLevelupEvent.Call(medalData, itemData);
        return;
    case Battery_Item:
        return onAskChargeBatteryEvent.Call(itemData, 1);
    case Ability_Item:
        return onAskAbilityActivateEvent.Call(itemData);
    case Choice_Item:
        return onAskChoiceItemEvent.Call(itemData);
    case Train_Revive:
    case Train_Heal:
        MessageAlarmUI::Refuse("MURROW_ITEM_USE_MSG");
        return Close();
    case Upgrade_Item:
        return onEquipUpgradeItemEvent.Call(itemData);
    case RandomPick_Ticket:
        return onAskGachaEvent.Call(itemData);
    case RandomPick_Item:
        return onAskRandomPickItemEvent.Call(itemData);
    case Wanted_Item:
        return onAskExchangeWantedMarkEvent.Call(itemData, 1);
    default:
        return;
    }
}

// Opening it

std::shared_ptr<InventoryDetailConsumable::OpenAndWaitAsyncOperation>
InventoryDetailConsumable::OpenAndWaitAsyncOperation::Start(MedalRef medalData, ItemRef itemData,
                                                            bool showClosePopupOnly) {
    auto operation = std::make_shared<OpenAndWaitAsyncOperation>();
    operation->m_myMedalData = std::move(medalData);
    operation->m_myItemData = std::move(itemData);
    operation->m_showClosePopupOnly = showClosePopupOnly;
    operation->Execute();
    return operation;
}

void InventoryDetailConsumable::OpenAndWaitAsyncOperation::SetBeforeOpen(InventoryDetailConsumable& popup) {
    popup.SetTitle(NameOf(m_myItemData));
    popup.Set(m_myMedalData, m_myItemData);
    popup.ShowCloseButtonOnly(m_showClosePopupOnly || popup.IsShowCloseButtonOnlyType());
    popup.onSetPartsCompleteEvent.Call();
}

OwnedItemPanel::ItemRef InventoryDetailConsumable::OpenAndWaitAsyncOperation::GetBeforeData() const {
    auto worn = std::make_shared<MyItemData>();
    if (BaseItemData::Has(m_myMedalData)) worn->SetUniqueID(m_myMedalData->MyMedal()->equipIsn);
    return worn;
}

// The result

engine::RoutineHandle InventoryDetailConsumableResult::OpenAndClose(std::int32_t itemTableId) {
    return engine::AsyncStepExecutor::Start(ShowForAWhile(itemTableId));
}

engine::Routine InventoryDetailConsumableResult::ShowForAWhile(std::int32_t itemTableId) {
    const Ref<InventoryDetailConsumableResult> view =
        co_await CreateUIViewAsyncOperation<InventoryDetailConsumableResult>::Start();
    if (!view) co_return;
    if (const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(itemTableId))
        for (const Ref<LoadSpriteInSpriteAtlasImage>& image : view->iconImages)
            Parts::SetPicture(image, row->icon);
    view->Open();
    co_await engine::WaitRealSeconds(view->seconds);
    if (view && view->IsShowingOrShown()) view->Close();
}

} // namespace game
