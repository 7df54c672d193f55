#include "screens/lobby/decorate/DecoLists.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "engine/base/TextCase.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "screens/lobby/decorate/LobbyTrophyUI.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/LobbyRows.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/framework/notices/ToolTipWithUnlock.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemParts.h"

namespace game {

CLASS_TABLE(LobbyCustomizeTypeProp, NEEDED_FIELD(imgIcon), NEEDED_FIELD(txtTotalCnt), NEEDED_FIELD(txtTypeName),
            NEEDED_FIELD(newMark))
CLASS_TABLE(LobbyCustomizeTypeList, LIST_EVENTS)
CLASS_TABLE(LobbyCustomizeItemProp, FIELD(lockObjs), FIELD(equipIcon), NEEDED_FIELD(button), NEEDED_FIELD(newMark),
            NEEDED_FIELD(unlockParts), METHOD(OnLongPressToolTip), METHOD(OnLongPressCancelToolTip))
CLASS_TABLE(LobbyCustomizeItemList, LIST_EVENTS)
CLASS_TABLE(LobbyCustomizeItemPropSelect, FIELD(equipped), NEEDED_FIELD(newMark))
CLASS_TABLE(LobbyCustomizeItemListSelect, LIST_SELECT_MEMBERS, FIELD(onSelectData))
CLASS_TABLE(LobbyTrophyItemList, LIST_EVENTS)
CLASS_TABLE(LobbyTrophyItemPropSelect, NEEDED_FIELD(equipped), NEEDED_FIELD(newMark))
CLASS_TABLE(LobbyTrophyItemListSelect, LIST_SELECT_MEMBERS, FIELD(onSelectData), NEEDED_FIELD(trophyUI))

namespace {

/// The item types of furniture follow the kinds from here on.
constexpr int FurnitureItemTypeOffset = 900;

bool StandsInLobby(std::int32_t itemID) {
    return std::ranges::any_of(Holder<UserInfoTF>().lobbyDeco(),
                               [itemID](const auto& slot) { return slot.second == itemID; });
}

/// `Row` is a row of furniture or of a trophy.
template <class Row>
std::shared_ptr<LobbyDecoItemData> DecoRecordOf(const Row& row) {
    const engine::Ref<QZItem> owned = InvenTF::Items()->SearchByItemID(row.key);
    auto record = std::make_shared<LobbyDecoItemData>();
    record->SetItemID(row.key);
    record->key = row.key;
    record->isEquiped = StandsInLobby(row.key);
    record->isLocked = !owned;
    record->isNew = owned && owned->newState() == NewState::New;
    record->unlockType = row.unlockType;
    record->unlockValue1 = row.unlockValue1;
    record->unlockValue2 = row.unlockValue2;
    return record;
}

int IndexOfEquipped(const ItemListOf<LobbyDecoItemData>& records) {
    const auto found = std::ranges::find_if(records, &LobbyDecoItemData::isEquiped);
    return found == records.end() ? -1 : static_cast<int>(found - records.begin());
}

} // namespace

std::vector<TableEnum::decoType> FurnitureTypes() {
    std::vector<TableEnum::decoType> types;
    for (const engine::EnumMember& member : EnumTableOf(TableEnum::decoType{}).members)
        if (const auto type = TableEnum::decoType(member.value); type != TableEnum::decoType::LobbyItem)
            types.push_back(type);
    return types;
}

std::string FurnitureKey(TableEnum::decoType type) {
    return engine::ToUpper(engine::EnumText(type));
}

// Kinds of furniture

bool LobbyCustomizeTypeProp::Set() {
    const auto data = std::dynamic_pointer_cast<ViewData>(Data());
    if (!data) return false;
    Parts::Show(imgIcon, !data->iconPath.empty());
    if (!data->iconPath.empty()) Parts::SetPicture(imgIcon, data->iconPath);
    txtTotalCnt->SetText(std::to_string(data->totalCnt));
    txtTypeName->SetTextByTableID("LOBBYDECO_" + FurnitureKey(data->type));
    newMark->SetCount(data->newCnt);
    return true;
}

void LobbyCustomizeTypeList::MakeDecoTypes() {
    ItemList listData;
    for (const TableEnum::decoType type : FurnitureTypes()) {
        const Item& kind = listData.emplace_back(std::make_shared<LobbyCustomizeTypeProp::ViewData>());
        kind->type = type;
        kind->key = static_cast<std::int32_t>(type);
        for (const engine::Ref<QZItem>& piece :
             InvenTF::Items()->GetItemsByType(TableEnum::ItemType(FurnitureItemTypeOffset + kind->key))) {
            ++kind->totalCnt;
            if (piece->newState() == NewState::New) ++kind->newCnt;
            const auto* row = Parts::RowOf<THItemList>(piece->itemID());
            if (row && kind->iconPath.empty() && StandsInLobby(row->key)) kind->iconPath = row->icon;
        }
    }
    SetItems(std::move(listData), ShowItems::Now, Tween::Yes);
}

void LobbyCustomizeTypeList::SavePosition() {
    prevPosition = scrollArea()->Content()->AnchoredPosition();
}

void LobbyCustomizeTypeList::RefreshAllViews(WithItems withItems, Tween tween) {
    Base::RefreshAllViews(withItems, tween);
    if (!prevPosition) return;
    scrollArea()->Content()->SetAnchoredPosition(*prevPosition);
    ShowAndHideViews(tween);
}

// Pieces of furniture

bool LobbyCustomizeItemProp::Set() {
    if (!Base::Set()) return false;
    const std::shared_ptr<LobbyDecoItemData> data = Data();
    for (const engine::Ref<engine::GameObject>& lock : lockObjs)
        lock->SetActive(data->isLocked);
    button->SetInteractable(!data->isLocked || data->interactable);
    Parts::Show(unlockParts, data->isLocked);
    if (data->isLocked) unlockParts->SetLockIcon(data->unlockType, data->unlockValue1);
    newMark->SetNew(data->isNew);
    Parts::Show(equipIcon, data->isEquiped);
    return true;
}

void LobbyCustomizeItemProp::OnLongPressToolTip() {
    const std::shared_ptr<LobbyDecoItemData> data = Data();
    const THItemList* row = data ? data->ItemListData() : nullptr;
    if (!row) return;
    const engine::Ref<engine::CanvasRect> cell = GetComponent<engine::CanvasRect>();
    const std::string title = StringMng::Get(row->name);
    const std::string text = StringMng::Get(row->desc);
    if (unlockParts->Owner().IsActiveSelf())
        ToolTipWithUnlock::OpenMine(cell, title, text, {data->unlockType, data->unlockValue1, data->unlockValue2});
    else
        ToolTip::Show(cell, title, text);
}

void LobbyCustomizeItemProp::OnLongPressCancelToolTip() {
    ToolTip::CloseToolTip();
    ToolTipWithUnlock::CloseToolTip();
}

void LobbyCustomizeItemList::MakeDecoItems(TableEnum::decoType type, bool first, std::int32_t chosenID) {
    const auto isOfType = [type](const THLobbyDecoTable& row) { return row.decoType == type; };
    ItemList records;
    for (const THLobbyDecoTable* row : GTableMng::Instance().FindItems<THLobbyDecoTable>(isOfType))
        records.emplace_back(DecoRecordOf(*row))->interactable = true;
    const int index = first ? IndexOfEquipped(records) : -1;
    InitData(std::move(records), index, chosenID);
}

void LobbyCustomizeItemList::InitData(ItemList records, int index, std::int32_t chosenID) {
    if (index == -1)
        SetItems(std::move(records), ShowItems::Now, Tween::Yes);
    else
        SetItemsAndMoveToSelectedPosition(std::move(records), index);
    int clicked = FindRecordIndex(Items(), [chosenID](const Item& piece) { return piece->key == chosenID; });
    if (clicked < 0) clicked = IndexOfEquipped(Items());
    if (clicked >= 0) Click(clicked);
}

void LobbyCustomizeItemPropSelect::SetSelected(bool isSelected) {
    Base::SetSelected(isSelected);
    if (isSelected) newMark->SetNew(false);
}

// Trophies

void LobbyTrophyItemList::MakeItems() {
    ItemList records;
    for (const THTrophyTable* row : GTableMng::Instance().FindItems<THTrophyTable>([](const auto&) { return true; })) {
        records.push_back(DecoRecordOf(*row));
        if (const auto owned = InvenTF::Items()->SearchByItemID(row->key)) owned->SetNewState(NewState::Old);
    }
    std::ranges::sort(records, {},
                      [](const Item& trophy) { return std::tuple(!trophy->isEquiped, trophy->isLocked, trophy->key); });
    SetItemsAndMoveToFirstPosition(std::move(records));
}

void LobbyTrophyItemPropSelect::SetSelected(bool isSelected) {
    Base::SetSelected(false);
    if (isSelected) newMark->SetNew(false);
}

bool LobbyTrophyItemListSelect::SetSelected(const Marker& marker, const Item& data) {
    if (marker) marker->equipped->SetActive(trophyUI->IsEquiped(data->key));
    return Base::SetSelected(marker, data);
}

} // namespace game
