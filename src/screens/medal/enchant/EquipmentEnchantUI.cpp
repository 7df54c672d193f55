#include "screens/medal/enchant/EquipmentEnchantUI.h"

#include "core/util/GameConfig.h"
#include "engine/animation/Animator.h"
#include "net/http/ForShow.h"
#include "net/http/SessionManager.h"
#include "net/packets/ItemPackets.h"
#include "records/server/PacketUtility.h"
#include "screens/medal/enchant/EquipmentEnchantBuyPopup.h"
#include "state/inventory/QZItem.h"
#include "tables/localize/StringMng.h"
#include "triggers/tutorial/CheckPlayingAnimation.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/MyQZItems.h"

namespace game {

using engine::Ref;

ENUM_TABLE(EquipmentEnchantUI::Prob, MEMBER(CHAR_EQUIP_UPGRADE_PROB_1), MEMBER(CHAR_EQUIP_UPGRADE_PROB_2),
           MEMBER(CHAR_EQUIP_UPGRADE_PROB_3), MEMBER(CHAR_EQUIP_UPGRADE_PROB_4), MEMBER(CHAR_EQUIP_UPGRADE_PROB_5),
           MEMBER(Max))
CLASS_TABLE(EquipmentEnchantUI, NEEDED_FIELD(detailInfo), FIELD(enchantReadyEffects), FIELD(enchantReadyAnimtor),
            NEEDED_FIELD(enchantButton), NEEDED_FIELD(myEquipItemsPrefabParts), NEEDED_FIELD(myConsumeItemsPrefabParts),
            NEEDED_FIELD(effectAnimatorRoot), NEEDED_FIELD(emptyObject), NEEDED_FIELD(successRateText),
            NEEDED_FIELD(successRateBg), NEEDED_FIELD(successRateBgList), NEEDED_FIELD(effectSwitch),
            NEEDED_FIELD(targetEquipSlotUI), NEEDED_FIELD(materialSlots), METHOD(OnClickItem), METHOD(OnClickSlot),
            METHOD(OnPressSlot), METHOD(OnPressView_Equip), METHOD(OnPressView_Consume), METHOD(OnClickUpgradeButton),
            METHOD(OnRecvRequestCreateSoul), FOR_SHOW, PROTOCOL_METHOD("EnchantItem", Last))
CLASS_TABLE(OpenEquipmentEnchantUI, METHOD(OpenUI))

namespace {

std::string KeyOfChance(std::size_t grade) {
    return std::string(engine::EnumText(static_cast<EquipmentEnchantUI::Prob>(grade)));
}

} // namespace

// Opening

void OpenEquipmentEnchantUI::OpenUI(std::shared_ptr<MyItemData> item) {
    engine::AsyncStepExecutor::Start(MakeAndOpen(std::move(item)));
}

engine::Routine OpenEquipmentEnchantUI::MakeAndOpen(std::shared_ptr<MyItemData> item) {
    const Ref<EquipmentEnchantUI> screen = co_await CreateUIViewAsyncOperation<EquipmentEnchantUI>::Start();
    if (!screen) co_return;
    screen->SetData(std::make_shared<EquipmentEnchantUIViewData>(std::move(item)));
    screen->Open();
}

void EquipmentEnchantUI::OnFirstFrame() {
    Base::OnFirstFrame();
    m_updateInventoryComps.Collect(Owner());
}

void EquipmentEnchantUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    first ? Initialize() : TakeUpChoice();
}

void EquipmentEnchantUI::Initialize() {
    for (std::size_t grade = 0; grade < GradeCount; ++grade)
        m_successProbData[grade] = SundriesFunc::GetGameConfigInt(KeyOfChance(grade));
    ClearAllSlots();
    AddToTargetSlot(GetDefinedData().itemData);
    UpdateCurrentInfo();
    m_isFirst = false;
}

/// A player who went to the shop for gold finds the pieces in their places, as far as no other screen has spent them.
void EquipmentEnchantUI::TakeUpChoice() {
    // A record goes on showing an item that has been removed until the item's object is used again.
    const auto isOwned = [](const Ref<EnchantMaterialSlot>& slot) {
        return !slot->isEmpty() && QZItem::Search(slot->data()->itemData->UniqueID());
    };
    std::vector<ItemRef> materials;
    for (const Ref<EnchantMaterialSlot>& slot : materialSlots)
        if (isOwned(slot)) materials.push_back(slot->data()->itemData);
    std::map<std::int64_t, ItemRef> stacks = m_selectedStackItemDic;
    SetData(std::make_shared<EquipmentEnchantUIViewData>(isOwned(targetEquipSlotUI) ? m_targetItemData : nullptr));
    Initialize();
    for (const ItemRef& item : materials)
        if (IsPossibleToSelectInEquipmentEnchantUI(item, false) && CountInMaterialSlots(item) < item->QZItem()->qty())
            AddToMaterialSlot(item);
    m_selectedStackItemDic = std::move(stacks);
    UpdateCurrentInfo();
}

// The slots

bool EquipmentEnchantUI::AddToTargetSlot(const ItemRef& item) {
    if (!BaseItemData::Has(item) || !QZItem::IsEquipItemType(item->ItemType()) || !targetEquipSlotUI->isEmpty())
        return false;
    m_targetItemData = item;
    const std::optional<EquipmentEnchantItem> target = EquipmentEnchantItem::Create(item, false);
    if (target) targetEquipSlotUI->Set(*target);
    return target.has_value();
}

bool EquipmentEnchantUI::AddToMaterialSlot(const ItemRef& item) {
    if (!BaseItemData::Has(item) || item->QZItem()->locked) return false;
    if (!QZItem::IsEquipItemType(item->ItemType()) && !QZItem::IsEquipUpgradeItemType(item->ItemType())) return false;
    const auto slot = std::ranges::find_if(materialSlots, &EnchantMaterialSlot::isEmpty);
    if (slot == materialSlots.end()) return false;
    const std::optional<EquipmentEnchantItem> material = EquipmentEnchantItem::Create(item, true);
    if (material) (*slot)->Set(*material);
    return material.has_value();
}

void EquipmentEnchantUI::RemoveMaterialSlot(const ItemRef& item) {
    const auto slot = std::ranges::find_if(materialSlots, [&](const auto& each) { return each->IsSame(item); });
    if (slot != materialSlots.end()) (*slot)->Clear();
}

void EquipmentEnchantUI::RemoveAllMaterialSlots() {
    for (const Ref<EnchantMaterialSlot>& slot : materialSlots)
        slot->Clear();
    for (const auto& [serial, stack] : std::exchange(m_selectedStackItemDic, {}))
        stack->selectCount = 0;
}

void EquipmentEnchantUI::ClearAllSlots() {
    targetEquipSlotUI->Clear();
    RemoveAllMaterialSlots();
}

std::int32_t EquipmentEnchantUI::CountInMaterialSlots(const ItemRef& item) const {
    return static_cast<std::int32_t>(
        std::ranges::count_if(materialSlots, [&](const auto& slot) { return slot->IsSame(item); }));
}

// Picking

bool EquipmentEnchantUI::IsPossibleToSelectInEquipmentEnchantUI(const ItemRef& item, bool showAlert) const {
    if (!BaseItemData::Has(item)) return false;
    const auto refuse = [showAlert](std::string_view reason) {
        if (showAlert) MessageAlarmUI::Refuse(reason);
        return false;
    };
    const bool hasTarget = !targetEquipSlotUI->isEmpty();
    if (QZItem::IsEquipUpgradeItemType(item->ItemType())) return hasTarget || refuse("ALERT_INVALID_TARGET_SELECT");
    if (!QZItem::IsEquipItemType(item->ItemType())) return false;
    return !hasTarget || IsExistsInMainSlot(item) || !item->QZItem()->isEquipped || refuse("MATERIAL_EQUIP_MSG");
}

void EquipmentEnchantUI::OnClickItem(ItemRef item) {
    AddOrRemoveSlot(item);
    UpdateCurrentInfo(MessageAlarmUI::Tone::Refusal);
}

void EquipmentEnchantUI::AddOrRemoveSlot(const ItemRef& item) {
    if (!BaseItemData::Has(item)) return;
    if (QZItem::IsEquipItemType(item->ItemType()))
        AddOrRemoveEquipment(item);
    else if (QZItem::IsEquipUpgradeItemType(item->ItemType()))
        AddOrRemoveEnhancement(item);
}

void EquipmentEnchantUI::AddOrRemoveEquipment(const ItemRef& item) {
    if (targetEquipSlotUI->isEmpty()) {
        ClearAllSlots();
        AddToTargetSlot(item);
    } else if (IsExistsInMainSlot(item)) {
        ClearAllSlots();
    } else if (IsExistInMaterialSlot(item)) {
        RemoveMaterialSlot(item);
    } else {
        AddToMaterialSlot(item);
    }
}

void EquipmentEnchantUI::AddOrRemoveEnhancement(const ItemRef& item) {
    if (targetEquipSlotUI->isEmpty()) return;
    if (IsExistInMaterialSlot(item)) return RemoveMaterialSlot(item);
    if (QZItem::GetStackType(item->ItemType(), item->ItemID()) != QZItem::StackItemType::Stack) {
        AddToMaterialSlot(item);
        return;
    }
    for (std::int32_t left = item->QZItem()->qty(); left > 0; --left) {
        const auto unit = std::make_shared<MyItemData>();
        unit->Set(item->QZItem());
        unit->SetUseCustomQuantity(1);
        if (!AddToMaterialSlot(unit)) break;
    }
    m_selectedStackItemDic.emplace(item->UniqueID().osn, item);
}

void EquipmentEnchantUI::OnClickSlot(Ref<EnchantMaterialSlot> slot) {
    slot->Clear();
    UpdateCurrentInfo();
}

// An item in detail

void EquipmentEnchantUI::OnPressSlot(int index) {
    const bool isTarget = index == TargetSlotIndex;
    const Ref<EnchantMaterialSlot> slot = isTarget ? targetEquipSlotUI : SundriesFunc::SafeGet(materialSlots, index);
    if (!slot || slot->isEmpty()) return;
    const ItemRef item = slot->data()->itemData;
    if (!QZItem::IsEquipItemType(item->ItemType())) return;
    StartRoutine(ShowPopupAsync(item, isTarget ? IsExist(item) : IsExistInMaterialSlot(item)));
}

void EquipmentEnchantUI::OnPressView_Equip(int, ItemRef item) {
    if (item) StartRoutine(ShowPopupAsync(item, IsExist(item)));
}

engine::Routine EquipmentEnchantUI::ShowPopupAsync(ItemRef item, bool selected) {
    const Ref<EquipmentEnchantUI> self(this);
    co_await InventoryDetailEquip::OpenToSelectAsyncOperation::Start(
        item,
        [self](InventoryDetailEquip::ButtonAction action, const ItemRef& data) {
            if (self) self->OnSelectedInPopup(action, data);
        },
        [self](const ItemRef& data, bool showAlert) {
            return self && self->IsPossibleToSelectInEquipmentEnchantUI(data, showAlert);
        },
        selected, [self](const ItemRef& data) { return self && self->IsExist(data); });
}

// What it shows

void EquipmentEnchantUI::UpdateCurrentInfo(MessageAlarmUI::Tone tone) {
    const bool isAtLastGrade = !targetEquipSlotUI->isEmpty() && targetEquipSlotUI->data()->prob < 1;
    const bool hasTarget = !targetEquipSlotUI->isEmpty() && !isAtLastGrade;
    if (!hasTarget) ClearAllSlots();
    if (isAtLastGrade && !m_isFirst) MessageAlarmUI::ShowAlarm("EQUIP_UPGREAD_WARNING_MAXLEVEL", {.tone = tone});

    Parts::Show(detailInfo, hasTarget);
    if (hasTarget) detailInfo->Set(m_targetItemData);
    enchantButton->SetInteractable(hasTarget);
    if (hasTarget)
        ShowSuccessRate();
    else
        Parts::SetText(successRateText, "");
    emptyObject->SetActive(!hasTarget);

    const auto leadingCount =
        std::ranges::find_if(materialSlots, &EnchantMaterialSlot::isEmpty) - materialSlots.begin();
    effectSwitch->Show(hasTarget ? 1 + static_cast<int>(leadingCount) : 0);

    for (const auto& [serial, stack] : m_selectedStackItemDic)
        stack->selectCount = CountInMaterialSlots(stack);
    myEquipItemsPrefabParts->RefreshActiveViews();
    myConsumeItemsPrefabParts->RefreshActiveViews();
}

void EquipmentEnchantUI::ShowSuccessRate() {
    std::int64_t total = targetEquipSlotUI->data()->prob;
    for (const Ref<EnchantMaterialSlot>& slot : materialSlots)
        if (!slot->isEmpty()) total += slot->data()->prob;

    std::size_t grade = 0;
    while (grade < GradeCount - 1 && total < m_successProbData[grade])
        ++grade;
    Parts::SetSprite(successRateBg, SundriesFunc::SafeGet(successRateBgList, static_cast<int>(grade)));
    Parts::SetTextKey(successRateText, KeyOfChance(grade));
}

// Enchanting

void EquipmentEnchantUI::OnClickUpgradeButton() {
    if (blockBackPressed() || targetEquipSlotUI->isEmpty()) return;
    const auto question = std::make_shared<BuyPopupData>();
    question->priceType = WealthType::Gold;
    question->price = targetEquipSlotUI->data()->upgradeGold;
    question->confirmText = StringMng::Get("LOBBY_MENU_UPGRADE");
    question->confirmCallback = Action(this, [this] { RequestEnchantEquip(); });
    StartRoutine(EquipmentEnchantBuyPopup::Create(question, m_targetItemData));
}

void EquipmentEnchantUI::RequestEnchantEquip() {
    if (targetEquipSlotUI->isEmpty()) return;
    std::vector<ListForms::NumberPair> materials;
    for (const Ref<EnchantMaterialSlot>& slot : materialSlots) {
        if (slot->isEmpty()) continue;
        const ItemRef& item = slot->data()->itemData;
        const ListForms::NumberPair counted(item->UniqueID().osn, CountInMaterialSlots(item));
        if (!Parts::Contains(materials, counted)) materials.push_back(counted);
    }
    EnchantItemRequest request;
    request.targetItemIsn = targetEquipSlotUI->data()->itemData->UniqueID().osn;
    request.items = PacketUtility::PairsToStringWithToken(',', '-', materials);
    SessionManager::Instance().RequestHttpPost(request);
}

void EquipmentEnchantUI::OnRecvRequestCreateSoul(const EnchantItemResponse& response) {
    if (response.IsFail() || !Owner().IsActive()) return;
    StartRoutine(PlayEnchant(response.enchantSuccess > 0, unique::id::Create(response.item ? response.item->isn : 0)));
}

engine::Routine EquipmentEnchantUI::PlayEnchant(bool succeeded, unique::id enchanted) {
    m_updateInventoryComps.Block();
    SetBlockBackPressed(true);
    ShowReadyEffects(true);
    co_await engine::EndOfFrame();

    m_checkPlayingAnimatorComponent =
        effectAnimatorRoot->GetComponentInChildren<CheckPlayingAnimatorComponent>(engine::Search::WithInactive);
    co_await engine::EndOfFrame();

    const Ref<engine::Animator> result =
        m_checkPlayingAnimatorComponent ? m_checkPlayingAnimatorComponent->GetAnimator() : nullptr;
    if (result) {
        result->SetFlag("success", succeeded);
        result->SetEnabled(true);
        result->Restart();
    }
    RemoveAllMaterialSlots();
    while (result && m_checkPlayingAnimatorComponent->IsPlaying(0))
        co_await engine::WaitSeconds(0.1f);
    EndEnchantShow();

    const auto item = std::make_shared<MyItemData>();
    item->Set(QZItem::Search(enchanted));
    SetData(std::make_shared<EquipmentEnchantUIViewData>(item));
    Initialize();
    SetBlockBackPressed(false);
}

void EquipmentEnchantUI::ShowReadyEffects(bool shows) {
    for (const Ref<engine::GameObject>& effect : enchantReadyEffects)
        Parts::Show(effect, shows);
    for (const Ref<engine::Animator>& animator : enchantReadyAnimtor)
        if (Parts::Enable(animator, shows) && shows) animator->Restart();
}

void EquipmentEnchantUI::EndEnchantShow() {
    ShowReadyEffects(false);
    m_updateInventoryComps.Release();
    if (m_checkPlayingAnimatorComponent) Parts::Enable(m_checkPlayingAnimatorComponent->GetAnimator(), false);
}

void EquipmentEnchantUI::OnDisable() {
    Base::OnDisable();
    // A screen that is covered loses its routine, and must not come back blocked.
    if (!blockBackPressed()) return;
    EndEnchantShow();
    SetBlockBackPressed(false);
}

} // namespace game
