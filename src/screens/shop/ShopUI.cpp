#include "screens/shop/ShopUI.h"

#include "battle/flow/BattleRuleTF.h"
#include "logs/ZTLogManager.h"
#include "net/packets/ShopPackets.h"
#include "screens/shop/ShopItems.h"
#include "state/Holder.h"
#include "state/season/SeasonPassTF.h"
#include "state/shop/ShopTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/wealth/WealthItem.h"

namespace game {

using TableEnum::GoodsCategory;

CLASS_TABLE(ShopTab, FIELD(category), NEEDED_FIELD(toggle), FIELD(onClick), METHOD(OnClick))
// clang-format off
CLASS_TABLE(ShopUI,
    FIELD(root), FIELD(titleText), FIELD(gridView), FIELD(wealthGroup), FIELD(shopTabs), FIELD(shopTypeSelector),
    FIELD(goodsCategorySelector),
    METHOD(OnClickSwitchTab), METHOD(OnClickItem), METHOD(RefreshGridView),
    METHOD(OnDayChanged), CUSTOM_EVENT(DayChanged, First),
    METHOD(OnRefreshShop), CUSTOM_EVENT(RefreshShop, First),
    METHOD(OnRecvBuyGoods), PROTOCOL_METHOD("BuyGoods", Last))
// clang-format on

namespace {

template <class Enumeration>
std::optional<Enumeration> GetEnumParameter(const ViewParameters& parameters, std::string_view key) {
    if (const auto number = GetIntParameter(parameters, key)) return static_cast<Enumeration>(*number);
    return engine::EnumFromText<Enumeration>(GetStringParameter(parameters, key).value_or(""));
}

GoodsCategory CategoryThatSells(std::optional<TableEnum::ItemType> itemType) {
    if (itemType == TableEnum::ItemType::Char) return GoodsCategory::Medal;
    return itemType == TableEnum::ItemType::Shop_Bonus ? GoodsCategory::None : GoodsCategory::Item;
}

} // namespace

void ShopTab::SetToggle(GoodsCategory current) {
    toggle->SetSwitch(category == current);
}

// Coming and going

engine::Routine ShopUI::Open(ShopType shopType, GoodsCategory category) {
    const engine::Ref<ShopUI> view = co_await CreateUIViewAsyncOperation<ShopUI>::Start();
    if (!view) co_return;
    view->Set(shopType, category);
    view->Open();
    ZTLogManager::Instance().ShopFirstOpen();
}

void ShopUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    if (parameters.empty()) return;
    const GoodsCategory category =
        GetStringParameter(parameters, "itemType")
            ? CategoryThatSells(GetEnumParameter<TableEnum::ItemType>(parameters, "itemType"))
            : GetEnumParameter<GoodsCategory>(parameters, "category").value_or(GoodsCategory::None);
    Set(GetEnumParameter<ShopType>(parameters, "shopType").value_or(ShopType::Lobby), category);
}

void ShopUI::Set(ShopType shopType, GoodsCategory category) {
    SetData(std::make_shared<ShopUIData>(shopType, category));
}

engine::Ref<ViewControllerStack> ShopUI::ViewStack() const {
    // The battle may end while the shop lies over it, which must still find its stack to be closed.
    if (const auto modal = UI::Manager::modal(); modal && modal->GetPlaying(Class()).Get() == this) return modal;
    const engine::Ref<BattleRuleTF> rule = UI::Manager::isBattleScene() ? FindHolder<BattleRuleTF>() : nullptr;
    return rule && !rule->completeBattle() ? UI::Manager::modal() : UI::Manager::main();
}

void ShopUI::OnViewCreate() {
    Base::OnViewCreate();
    CustomEventManager::Instance()->AddListener(*this);
}

void ShopUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    Parts::Show(root, false);
    SetShopType(GetDefinedData().curShopType); // the head needn't wait for the goods
    Holder<ShopTF>().RequestGoodsList(false);
}

void ShopUI::OnDestroy() {
    Base::OnDestroy();
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
}

// Filling

void ShopUI::SetView() {
    Parts::Show(root, true);
    SetShopType(GetDefinedData().curShopType);
    SetCategory(GetDefinedData().curCategory);
}

void ShopUI::SetShopType(ShopType shopType) {
    shopTypeSelector.Set(shopType);
    const ShopTypeSelectorData* entry = shopTypeSelector.GetData(shopType);
    if (!entry) return;
    Parts::SetTextKey(titleText, entry->title);
    if (wealthGroup) wealthGroup->SetWealth(entry->wealthList);
}

void ShopUI::SetCategory(GoodsCategory category) {
    const ShopType shopType = GetDefinedData().curShopType;
    if (category == GoodsCategory::None) {
        const ShopTypeSelectorData* entry = shopTypeSelector.GetData(shopType);
        category = entry ? entry->defaultCategory : GoodsCategory::Crystal;
    }
    Set(shopType, category);
    goodsCategorySelector.Set(category);
    for (const engine::Ref<ShopTab>& tab : shopTabs)
        if (tab && tab->Owner().IsActive()) tab->SetToggle(category);
    RefreshGridView();
}

void ShopUI::RefreshGridView() {
    if (gridView) gridView->SetItems(GetDefinedData().curCategory);
}

// Buying

void ShopUI::OnClickSwitchTab(GoodsCategory category) {
    if (category != GetDefinedData().curCategory) SetCategory(category);
}

void ShopUI::OnClickItem(int index, std::shared_ptr<ShopGoodsInfo> data) {
    if (!data) return;
    const bool wastesPoints = data->goodsTypeAsEnum() == TableEnum::ItemType::Goods &&
                              static_cast<WealthType>(data->goodsValue) == WealthType::SeasonPassPoint &&
                              !Holder<SeasonPassTF>().CheckNeedPoint(data->goodsQty, true);
    if (wastesPoints)
        Holder<ShopTF>().ShowBuySeasonPassPointPopup(data, nullptr, nullptr, true);
    else
        Holder<ShopTF>().ShowBuyPopup(data, nullptr, nullptr, true);
}

void ShopUI::OnRecvBuyGoods(const BuyGoodsResponse& response) {
    if (response.IsSuccess()) RefreshGridView();
}

} // namespace game
