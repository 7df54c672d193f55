#include "screens/medal/inventory/ChoiceItemPopup.h"

#include "engine/draw/assets/Sprite.h"
#include "engine/draw/scene/Renderer.h"
#include "net/http/SessionManager.h"
#include "net/packets/ItemPackets.h"
#include "records/server/PacketUtility.h"
#include "screens/medal/inventory/BoxRewards.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/ShopRows.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageBoxWithIcon.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/lists/MyItems.h"

#include <filesystem>

namespace game {

using engine::Ref;

CLASS_TABLE_NAMED("ChoiceItemBoxEffect.IconPair", ChoiceItemBoxEffect::IconPair, FIELD(sprite), FIELD(texture))
CLASS_TABLE(ChoiceItemBoxEffect, FIELD(iconPair))
CLASS_TABLE(MyItemsFromChoiceItem)
CLASS_TABLE(ChoiceItemPopup, NEEDED_FIELD(itemParts), NEEDED_FIELD(choiceItemBox), NEEDED_FIELD(itemsFrom),
            NEEDED_FIELD(items), NEEDED_FIELD(effectWithHighRankItems), NEEDED_FIELD(effectWithNormalItems),
            METHOD(SetItems), METHOD(OnClickRewardItem), METHOD(OnClickConfirm))
CLASS_TABLE(OpenChoiceItem, METHOD(Do))

namespace {

constexpr std::int32_t HighestPlainGrade = 4; // of items, and of medals' ranks

std::vector<const THRandomPick*> ChoicesOf(std::int32_t boxItemID) {
    return GTableMng::Instance().Value2Items<THRandomPick>("pickID", boxItemID);
}

} // namespace

void ChoiceItemBoxEffect::Set(std::string_view iconPath) {
    const std::string name = std::filesystem::path(iconPath).stem().string();
    const auto pair = std::ranges::find_if(
        iconPair, [&](const IconPair& each) { return each.sprite && each.sprite->Name() == name; });
    const Ref<engine::Renderer> model = GetComponent<engine::Renderer>();
    if (pair == iconPair.end() || !model) return;
    if (const Ref<engine::Material> material = model->OwnMaterial()) material->SetMainTexture(pair->texture);
}

const ItemListOf<BaseItemData>& MyItemsFromChoiceItem::GetItems() {
    m_items.clear();
    if (useItemID < 1) return m_items;
    for (const THRandomPick* row : ChoicesOf(useItemID)) {
        m_items.push_back(BaseItemData::GetRewardData(static_cast<TableEnum::ItemType>(row->resultType),
                                                      row->resultValue, row->resultQty));
        m_items.back()->viewType = ChoiceItemPopup::IsValuableItem(*row) ? ValuableViewType : PlainViewType;
    }
    return m_items;
}

// What the popup shows

void OpenChoiceItem::Do(std::shared_ptr<MyItemData> box) {
    if (BaseItemData::Has(box)) engine::AsyncStepExecutor::Start(ChoiceItemPopup::OpenMine(box->QZItem()));
}

engine::Routine ChoiceItemPopup::OpenMine(Ref<QZItem> box) {
    const Ref<ChoiceItemPopup> popup = co_await CreateUIViewAsyncOperation<ChoiceItemPopup>::Start();
    if (!popup) co_return;
    popup->SetData(box);
    popup->Open();
}

bool ChoiceItemPopup::IsValuableItem(const THRandomPick& row) {
    const auto type = static_cast<TableEnum::ItemType>(row.resultType);
    if (QZMedal::IsQZMedalType(type)) {
        const THCharList* character = Parts::RowOf<THCharList>(row.resultValue);
        return character && static_cast<std::int32_t>(character->rank) > HighestPlainGrade;
    }
    const THItemList* item = QZItem::IsQZItemType(type) ? Parts::RowOf<THItemList>(row.resultValue) : nullptr;
    return item && item->grade > HighestPlainGrade;
}

void ChoiceItemPopup::SetData(const Ref<QZItem>& box) {
    const auto record = std::make_shared<MyItemData>();
    if (!box || !record->SetUniqueID(box->uniqueID())) return;
    m_useItem = box->uniqueID();
    itemsFrom->useItemID = box->itemID();
    itemParts->Set(record);
    choiceItemBox->Set(record->ItemListData()->icon);
    SetAnimationEffectType(box->itemID());
}

void ChoiceItemPopup::SetAnimationEffectType(std::int32_t itemID) {
    const bool holdsValuable =
        std::ranges::any_of(ChoicesOf(itemID), [](const THRandomPick* row) { return IsValuableItem(*row); });
    effectWithHighRankItems->SetActive(holdsValuable);
    effectWithNormalItems->SetActive(!holdsValuable);
}

void ChoiceItemPopup::SetItems() {
    items->SortAndSet();
}

// Choosing

void ChoiceItemPopup::OnClickRewardItem(std::shared_ptr<BaseItemData> reward) {
    if (BaseItemData::Has(reward)) m_selectedItem = std::move(reward);
}

void ChoiceItemPopup::OnClickConfirm() {
    if (!m_selectedItem) return;
    const TableEnum::ItemType type = m_selectedItem->ItemType();
    const std::int32_t itemID = m_selectedItem->ItemID();
    const std::int32_t quantity = m_selectedItem->Quantity();
    if (!QZItem::IsQZItemType(type) && !InvenTF::CheckInventoryToGetItem(type, itemID, quantity, true)) return;
    MessageBoxWithIcon::ShowWithItem({.type = MessageBox::PopupType::Selection,
                                      .title = "",
                                      .message = StringMng::Get("CHOICE_CONFIRM_POP"),
                                      .okButton = StringMng::Get("CHOICE_POP_OK"),
                                      .onClickOK = {this, [this] { RequestChoiceItem(); }},
                                      .noButton = StringMng::Get("CHOICE_POP_CANCEL")},
                                     type, itemID, quantity);
}

void ChoiceItemPopup::RequestChoiceItem() {
    if (!m_selectedItem) return;
    ChoiceItemRequest request;
    request.item = PacketUtility::PairToStringWithToken(m_useItem.osn, 1, '-');
    request.selectedItem =
        PacketUtility::TripleToStringWithToken(static_cast<std::int32_t>(m_selectedItem->ItemType()),
                                               m_selectedItem->rawID(), m_selectedItem->Quantity(), '-');
    SessionManager::Instance().RequestHttpPost<ChoiceItemResponse>(
        request, [self = Ref(this)](bool result, const ChoiceItemResponse& response) {
            if (result && response.IsSuccess())
                ShowBoxRewards(self, response.rewards);
            else if (self)
                self->Close();
        });
}

} // namespace game
