#include "screens/medal/inventory/SellMyBaseItems.h"

#include "core/util/GameConfig.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/widgets/Button.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;
using SundriesFunc::GetGameConfigInt;

CLASS_TABLE(AbstractSellMyItems, FIELD(maxCountKey), FIELD(animationForSell), FIELD(showWhenSell), FIELD(hideWhenSell),
            FIELD(normalTopBar), FIELD(sellTopBar), FIELD(sellButton), FIELD(sellTitleText), FIELD(cancelButton),
            FIELD(onAskSell), FIELD(onSell), FIELD(onCancelSell), METHOD(OnClickToggle), METHOD(OnClickAskSell),
            METHOD(OnClickSell), METHOD(OnClickCancel), METHOD(ClickCancel))
CLASS_TABLE(SellMyMedals, METHOD(OnSelectedMultiData), METHOD(OnDeselectedAll))
CLASS_TABLE(SellMyItems, FIELD(inventoryType), METHOD(OnSelectedMultiData), METHOD(OnDeselectedAll))
CLASS_TABLE(SellMyItems_Consumable)
CLASS_TABLE(SellMyItems_Equip)

// The mode

void AbstractSellMyItems::OnCreate() {
    m_maxCount = GetGameConfigInt(maxCountKey);
}

/// Another tab or screen has taken its place.
void AbstractSellMyItems::OnDisable() {
    if (m_IsSellMode) MessageAlarmUI::EndAlarm(keyOfAlarm());
}

void AbstractSellMyItems::SetUseToggle(bool use, bool first) {
    m_IsSellMode = use;
    if (first || m_showForSell != use) {
        if (!first) PlayAnimationWhenSell(use);
        ShowAndHideWhenSell(use);
    }
    Parts::Show(normalTopBar, !use);
    Parts::Show(sellTopBar, use);
    SetSellTitleTextAndButton();
    if (use)
        MessageAlarmUI::ShowAlarm(keyOfAlarm(), {.priorityLevel = MessageAlarmUI::PriorityLevel::Normal});
    else if (!first)
        MessageAlarmUI::EndAlarm(keyOfAlarm());
}

bool AbstractSellMyItems::PlayAnimationWhenSell(bool show) {
    return animationForSell && animationForSell->Play(show ? "Inventory_Sell_Show" : "Inventory_Sell_Hide");
}

bool AbstractSellMyItems::ShowAndHideWhenSell(bool show) {
    ShowEitherObjects(show, showWhenSell, hideWhenSell);
    return std::exchange(m_showForSell, show) != show;
}

void AbstractSellMyItems::SetSellTitleTextAndButton() {
    SetSellTitleText();
    SetSellButton();
}

void AbstractSellMyItems::SetSellTitleText() {
    if (!sellTitleText) return;
    const Ref<MedalInven> medals = InvenTF::Medals();
    const std::int32_t limit = m_maxCount == 0 && medals ? medals->maxMedalCount() : m_maxCount;
    sellTitleText->SetTextByFormat({GetSelectedCount(), limit});
}

void AbstractSellMyItems::SetSellButton() {
    if (sellButton) sellButton->SetInteractable(GetSelectedCount() != 0);
}

void AbstractSellMyItems::ClickCancel() {
    if (cancelButton) cancelButton->Click();
}

void AbstractSellMyItems::OnClickSell() {
    if (GetSelectedCount() != 0) ConfirmSell();
}

// Medals

namespace {

bool IsThemeMedal(const MedalData& medal) {
    return medal.CharListItem()->limitedType == TableEnum::limitedType::Theme;
}

} // namespace

std::int64_t SellMyMedals::GetSellPrice(std::int32_t selectedCount) const {
    return std::int64_t{selectedCount} * GetGameConfigInt("MEDAL_SELL_PRICE");
}

bool SellMyMedals::NeedRankWarning() const {
    const std::int32_t rank = GetGameConfigInt("INVEN_SELL_RANK_CHAR");
    return IsAnySelected(
        [rank](const MedalData& medal) { return !IsThemeMedal(medal) && medal.Medal()->curRank >= rank; });
}

bool SellMyMedals::NeedThemeWarning() const {
    return IsAnySelected(IsThemeMedal);
}

void SellMyMedals::ConfirmSell() {
    m_selectedCount = GetSelectedCount();
    m_sellPrice = GetSellPrice(m_selectedCount);
    if (NeedRankWarning()) return Ask("INVEN_POP_SELL_CHAR_RANK", &SellMyMedals::OnConfirmGradeWarning);
    Ask(NeedThemeWarning() ? "INVEN_POP_SELL_CHAR_THEME" : "INVEN_POP_SELL_CHAR", &SellMyMedals::RequestSell);
}

void SellMyMedals::OnConfirmGradeWarning() {
    if (NeedThemeWarning()) return Ask("INVEN_POP_SELL_CHAR_THEME", &SellMyMedals::RequestSell);
    RequestSell();
}

void SellMyMedals::Ask(std::string_view messageKey, void (SellMyMedals::*next)()) {
    ShowConfirmPopup(StringMng::Instance().GetFormattedString(messageKey, m_selectedCount, m_sellPrice),
                     {this, [this, next] { (this->*next)(); }});
}

void SellMyMedals::ShowConfirmPopup(const std::string& message, Action onOK) const {
    MessageBox::ShowSelection(StringMng::Get("QZ_INVEN_TITLE_SELL"), message, StringMng::Get("QZ_INVEN_BTN_SELL"),
                              std::move(onOK));
}

void SellMyMedals::RequestSell() {
    if (m_selectedList.empty()) return;
    std::vector<unique::id> medals;
    for (const std::shared_ptr<MedalData>& medal : m_selectedList)
        medals.push_back(medal->UniqueID());
    InvenTF::Medals()->RequestSell(medals, [self = Ref(this)](bool result) {
        if (!result) return;
        MessageAlarmUI::ShowAlarm("INVEN_SELL_COMPLETE_CHAR");
        if (self) self->onSell.Call();
    });
}

// Items

std::int64_t SellMyItems::GetSellPrice(std::int32_t) const {
    std::int64_t price = 0;
    for (const std::shared_ptr<MyItemData>& item : m_selectedList)
        if (BaseItemData::Has(item))
            price += std::int64_t{item->ItemListData()->sellPrice} * item->Reward()->selectCount;
    return price;
}

std::string SellMyItems::FormatMessage(std::string_view key) const {
    const std::int32_t count = GetSelectedCount();
    return StringMng::Instance().GetFormattedString(key, count, GetSellPrice(count));
}

void SellMyItems::ShowConfirmPopup(std::string_view titleKey, const std::string& message) {
    const std::string title = StringMng::Get(titleKey);
    MessageBox::ShowSelection(title, message, title, {this, [this] { RequestSell(); }});
}

void SellMyItems::RequestSell() {
    ItemInven::Amounts amounts;
    for (const std::shared_ptr<MyItemData>& item : m_selectedList)
        if (BaseItemData::Has(item)) amounts.emplace_back(item->UniqueID(), item->Reward()->selectCount);
    if (amounts.empty()) return;
    InvenTF::Items()->RequestSell(inventoryType, amounts, [self = Ref(this)](bool result) {
        if (!result || !self) return;
        self->OnRequestComplete();
        self->onSell.Call();
    });
}

std::int32_t SellMyItems_Consumable::GetSelectedCount() const {
    std::int32_t units = 0;
    for (const std::shared_ptr<MyItemData>& item : m_selectedList)
        if (BaseItemData::Has(item)) units += item->Reward()->selectCount;
    return units;
}

bool SellMyItems_Consumable::NeedGradeWarning() const {
    const std::int32_t grade = GetGameConfigInt("INVEN_SELL_GRADE_ITEM");
    return IsAnySelected([grade](const MyItemData& item) { return item.ItemListData()->grade >= grade; });
}

std::string SellMyItems_Consumable::GetMessage() const {
    return FormatMessage(NeedGradeWarning() ? "INVEN_POP_SELL_ITEM_GRADE" : "INVEN_POP_SELL_ITEM");
}

void SellMyItems_Consumable::OnRequestComplete() {
    MessageAlarmUI::ShowAlarm("INVEN_SELL_COMPLETE_ITEM");
}

SellMyItems_Equip::GradeWarning SellMyItems_Equip::NeedGradeWarning() const {
    const auto hasPrecious = [this](TableEnum::ItemType type, std::string_view gradeKey) {
        const std::int32_t grade = GetGameConfigInt(gradeKey);
        return IsAnySelected(
            [=](const MyItemData& item) { return item.ItemType() == type && item.ItemListData()->grade >= grade; });
    };
    return {.uniqueWarning = hasPrecious(TableEnum::ItemType::Equip_Unique, "INVEN_SELL_GRADE_EQUIP_UNIQUE"),
            .normalWarning = hasPrecious(TableEnum::ItemType::Equip, "INVEN_SELL_GRADE_EQUIP")};
}

std::string SellMyItems_Equip::GetMessage() const {
    const GradeWarning warning = NeedGradeWarning();
    if (warning.uniqueWarning) return FormatMessage("INVEN_POP_SELL_EQUIP_UNIQUE_GRADE");
    return FormatMessage(warning.normalWarning ? "INVEN_POP_SELL_EQUIP_GRADE" : "INVEN_POP_SELL_EQUIP");
}

void SellMyItems_Equip::OnRequestComplete() {
    MessageAlarmUI::ShowAlarm("INVEN_SELL_COMPLETE_EQUIP");
}

} // namespace game
