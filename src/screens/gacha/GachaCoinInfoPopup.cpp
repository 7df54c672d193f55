#include "screens/gacha/GachaCoinInfoPopup.h"

#include "records/RecordLists.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(GachaCoinInfoItem, METHOD(OnClickOpenInfomation))
CLASS_TABLE(GachaCoinInfoItems, OVERLOAD(SetItems, void), OVERLOAD(SetItems, void, bool), METHOD(OnRefreshShop),
            CUSTOM_EVENT(RefreshShop, First))
CLASS_TABLE(GachaCoinInfoItemsView)
CLASS_TABLE(GachaCoinInfoPopup, NEEDED_FIELD(Items))

void GachaCoinInfoItem::OnClickOpenInfomation() {
    if (const std::shared_ptr<GachaGroupData> pick = Data())
        engine::AsyncStepExecutor::Start(GachaInfoTapPopup::OpenView(pick->pickID, pick->nameKey));
}

void GachaCoinInfoItems::Set(std::int32_t pickID) {
    currentPickID = pickID;
    list = GetGachaGroup();
}

GachaCoinInfoItems::ItemList GachaCoinInfoItems::GetGachaGroup() {
    ItemList picks;
    for (const auto& notice : Holder<ShopTF>().noticeCoinList())
        picks.emplace_back(std::make_shared<GachaGroupData>())->Set(*notice);
    SortRecords(picks, &GachaGroupData::sort);
    return picks;
}

void GachaCoinInfoItems::SetItems(bool withTween) {
    Base::SetItems(withTween);
    const int index = FindRecordIndex(list, [this](const Item& pick) { return pick->pickID == currentPickID; });
    if (index >= 0) MoveToSelectedPosition(index);
}

void GachaCoinInfoItems::OnRefreshShop() {
    Set(currentPickID);
    SetItems(false);
}

void GachaCoinInfoItems::OnEnable() {
    Base::OnEnable();
    CustomEventManager::Instance()->AddListener(*this);
}

void GachaCoinInfoItems::OnDisable() {
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    Base::OnDisable();
}

engine::Routine GachaCoinInfoPopup::OpenView(std::int32_t currentPickID) {
    const engine::Ref<GachaCoinInfoPopup> popup = co_await CreateUIViewAsyncOperation<GachaCoinInfoPopup>::Start();
    if (!popup) co_return;
    popup->Items->Set(currentPickID);
    popup->Open();
}

void GachaCoinInfoPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    Items->SetItems(false);
}

} // namespace game
