#include "screens/gacha/GachaUI.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "battle/actors/QZActor.h"
#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "engine/base/NumberParse.h"
#include "engine/canvas/widgets/Button.h"
#include "net/packets/ShopPackets.h"
#include "records/RecordLists.h"
#include "screens/gacha/GachaCoinInfoPopup.h"
#include "screens/gacha/GachaCoinPickPopup.h"
#include "screens/gacha/directing/GachaDirectingUI.h"
#include "screens/gacha/directing/QZGachaStage.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "state/wealth/WealthTF.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/parts/Pieces.h"

#include <ranges>

namespace game {

CLASS_TABLE(GachaUI::SelectButtonUI, FIELD(priceText), FIELD(buttonText), FIELD(priceImage), NEEDED_FIELD(button))
CLASS_TABLE(GachaUI::TitleUI, NEEDED_FIELD(titleRoot), FIELD(titleText), FIELD(descText), FIELD(bannerImg),
            FIELD(eventRoot), FIELD(eventTimeText))
// clang-format off
CLASS_TABLE(GachaUI,
    FIELD(gachaButtonUI), FIELD(chainButtonUI), FIELD(coinButtonUI), FIELD(stepupButtonUI), FIELD(normalTitleUI),
    FIELD(stepUpTitleUI), FIELD(emptyObject),
    METHOD(OnClickPrevGroup), METHOD(OnClickNextGroup), METHOD(OnClickGacha), METHOD(OnClickChainGacha),
    METHOD(OnClickStepUpGacha), METHOD(OnClickCoinGacha), METHOD(OnClickOpenGachaInfomation), METHOD(OnClickClose),
    METHOD(OnRefreshShop), CUSTOM_EVENT(RefreshShop, First),
    METHOD(OnRecvBuyGoods), PROTOCOL_METHOD("BuyGoods", First))
// clang-format on

namespace {

bool IsEnableItem(const ShopGoodsInfo& goods) {
    return goods.isInfinityEvent() || (ServerNow() >= goods.startTime && ServerNow() < goods.endTime);
}

void ShowPrice(const GachaUI::SelectButtonUI& button, bool isShown) {
    if (button.priceText) Parts::Show(button.priceText->Owner().Parent(), isShown);
}

} // namespace

// Its pieces

bool GachaUI::GachaGroup::AddList(const GoodsRef& goods) {
    isStepUp = goods->stepUp > 0;
    if (Parts::Contains(gachaList, goods)) return false;
    gachaList.push_back(goods);
    SortRecords(gachaList,
                [this](const GoodsRef& each) { return std::pair(isStepUp ? 0 : each->goodsQty, each->goodsId); });
    return true;
}

void GachaUI::GachaGroup::SetColor(std::string_view hex) {
    constexpr std::size_t Digits = 8;
    if (hex.size() < 2 * Digits) return;
    titleColor1 = SundriesFunc::HexToColor(hex.substr(0, Digits));
    titleColor2 = SundriesFunc::HexToColor(hex.substr(Digits, Digits));
}

void GachaUI::SelectButtonUI::Set(const ShopGoodsInfo& goods) const {
    Parts::SetText(priceText, goods.GetPriceString());
    if (priceImage) priceImage->LoadAndSetPortrait(WealthTF::GetWealthIconPath(goods.priceTypeAsEnum()));
    Parts::Show(button, true);
}

engine::Ref<InteractableOrNotButton> GachaUI::SelectButtonUI::userButton() const {
    return button->GetComponent<InteractableOrNotButton>();
}

// Coming and going

engine::Routine GachaUI::Open() {
    if (const engine::Ref<GachaUI> view = co_await CreateUIViewAsyncOperation<GachaUI>::Start()) view->Open(Tween::Yes);
}

void GachaUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    SetGroupIndex(GetIntParameter(parameters, "groupIndex").value_or(currentPageIndex));
    SetDeepLinkGoodsID(GetIntParameter(parameters, "deepLinkGoodsID").value_or(deepLinkGoodsID));
    if (const auto osn = engine::ParseInt64(GetStringParameter(parameters, "coinOSN").value_or(""))) SetCoinOSN(*osn);
}

void GachaUI::SetCoinOSN(std::int64_t osn) {
    coinOSN = osn;
    openCoinSelect = true;
}

void GachaUI::OnViewWillAppear(bool first) {
    // This is the scene's first view. A stack that must have one would ask to quit at the back key.
    if (UI::Manager::curSceneName() == "GachaScene") ViewStack()->SetNeedsToHaveFirstView(false);
    CustomEventManager::Instance()->AddListener(*this);
    if (first) ReturnFromDraw();
    m_asksForCoin = openCoinSelect && !GachaCoinPickPopup::OwnedCoins().empty();
    m_listener = std::make_unique<MessageListener>(*this);
    Holder<ShopTF>().RequestGoodsList(false);
    Base::OnViewWillAppear(first);
}

void GachaUI::ReturnFromDraw() {
    const engine::Ref<QZGachaStage> stage = QZGachaStage::Current();
    m_drawnGoodsID = stage ? stage->TakeDrawnGoodsID() : 0;
    const GoodsRef drawn = Holder<ShopTF>().GetShopGoodsInfo(m_drawnGoodsID);
    if (drawn && drawn->goodsTypeAsEnum() == TableEnum::ItemType::Shop_RandomTicket) openCoinSelect = true;
}

void GachaUI::OnViewDidDisappear(bool last) {
    try {
        DestroyModels();
        updateTime.Stop();
        gachaGroupList.clear();
        gachaGroupDic.clear();
        m_listener.reset();
    } catch (const std::exception& error) {
        Plugins::zanthorS().LogHandledException(error);
    }
    Base::OnViewDidDisappear(last);
}

void GachaUI::OnDestroy() {
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    updateTime.Stop();
    m_listener.reset();
    Base::OnDestroy();
}

void GachaUI::OnClickClose() {
    UI::Manager::LoadSceneAsync(
        "LobbyScene", {.viewControllerData = UI::Manager::lastViewControllerData().Get("LobbyScene", DeepLink::Main)});
}

// Building the pages

void GachaUI::Initialize() {
    // A covered screen asks for the list again when it comes back.
    if (!Owner().IsActive() || IsClosing()) return;
    DestroyModels();
    m_initializing.Stop();
    m_initializing = StartRoutine(InitializeAsync());
}

engine::Routine GachaUI::InitializeAsync() {
    do
        co_await engine::EndOfFrame();
    while (!QZGachaStage::Current());
    SetGachaList();
    SetGacha();
    // Before the list is there, no machine would take the coin.
    if (std::exchange(m_asksForCoin, false)) OnClickCoinGacha();
}

void GachaUI::DestroyModels() {
    for (const std::shared_ptr<GachaGroup>& group : std::views::reverse(gachaGroupList))
        if (group->goodsPrefabObject) engine::DestroyNow(&group->goodsPrefabObject->Owner());
}

void GachaUI::SetGachaList() {
    DestroyModels(); // of a page that was turned to since the list came
    gachaGroupDic.clear();
    gachaGroupList.clear();
    pageList.clear();
    gachaList = Holder<ShopTF>().GetShopGoodsListForDisplay(TableEnum::GoodsCategory::RandomPick);
    for (const GoodsRef& goods : gachaList) {
        if (!IsEnableItem(*goods)) continue;
        std::shared_ptr<GachaGroup>& group = gachaGroupDic[goods->sort];
        if (!group) {
            group = gachaGroupList.emplace_back(std::make_shared<GachaGroup>());
            pageList.push_back(goods->sort);
        }
        group->AddList(goods);
    }
    SetStepUpInfo();
    ChoosePage();
}

void GachaUI::SetStepUpInfo() {
    for (const std::shared_ptr<GachaGroup>& group : gachaGroupList) {
        if (!group->isStepUp) continue;
        const std::vector<GoodsRef>& steps = group->gachaList;
        for (const GoodsRef& step : steps) {
            if (Holder<ShopTF>().GetShopGoodsBuyCount(step) == 0) continue; // or it was bought in a week that is over
            if (!group->isEnd && step->stepUpNextBuyGoodsID == 0) {
                group->isEnd = true;
                continue;
            }
            const auto next = std::ranges::find(steps, step->stepUpNextBuyGoodsID, &ShopGoodsInfo::goodsId);
            group->currentStep = next == steps.end() ? 0 : static_cast<std::size_t>(next - steps.begin());
        }
        if (!group->isEnd) continue;
        gachaGroupDic.erase(steps.front()->sort);
        std::erase(pageList, steps.front()->sort);
    }
}

void GachaUI::ChoosePage() {
    const std::int32_t wantedID = deepLinkGoodsID >= 1 ? deepLinkGoodsID : m_drawnGoodsID;
    const auto wanted = std::ranges::find_if(gachaList, [this, wantedID](const GoodsRef& goods) {
        return (openCoinSelect && goods->goodsTypeAsEnum() == TableEnum::ItemType::Shop_RandomTicket) ||
               (wantedID >= 1 && goods->goodsId == wantedID);
    });
    if (wanted != gachaList.end())
        currentPageIndex = static_cast<std::int32_t>(std::ranges::find(pageList, (*wanted)->sort) - pageList.begin());
    if (currentPageIndex < 0 || currentPageIndex > lastPageIndex()) currentPageIndex = 0;
    openCoinSelect = false;
    m_drawnGoodsID = 0;
}

// Showing a page

std::shared_ptr<GachaUI::GachaGroup> GachaUI::CurrentGroup() const {
    if (!SundriesFunc::IsValid(pageList, currentPageIndex)) return nullptr;
    const auto found = gachaGroupDic.find(pageList[static_cast<std::size_t>(currentPageIndex)]);
    return found == gachaGroupDic.end() ? nullptr : found->second;
}

void GachaUI::TurnPage(std::int32_t index) {
    const std::shared_ptr<GachaGroup> group = CurrentGroup();
    if (!group) return;
    Parts::Show(group->goodsPrefabObject, false);
    currentPageIndex = index;
    SetGacha();
}

void GachaUI::SetGacha() {
    for (const TitleUI* ui : {&normalTitleUI, &stepUpTitleUI})
        Parts::Show(ui->titleRoot, false);
    for (const SelectButtonUI* ui : {&gachaButtonUI, &chainButtonUI, &coinButtonUI, &stepupButtonUI})
        Parts::Show(ui->button, false);
    ShowPrice(stepupButtonUI, false);

    const std::shared_ptr<GachaGroup> group = CurrentGroup();
    Parts::Show(emptyObject, !group);
    if (!group) return;
    SetButtons(*group);
    if (const auto stage = QZGachaStage::Current())
        stage->SetGachaSlot(group->currentGachaInfo()->actorID, group->goodsPrefabObject);
    SetGachaTitleUI(group->isStepUp ? stepUpTitleUI : normalTitleUI, group->currentGachaInfo());
    if (group->isStepUp) SetStepUp(*group);
}

void GachaUI::SetButtons(const GachaGroup& group) {
    using enum TableEnum::ItemType;
    const ShopGoodsInfo& first = *group.gachaList.front();
    if (first.goodsTypeAsEnum() == Shop_RandomID) gachaButtonUI.Set(first);
    if (first.goodsTypeAsEnum() == Shop_RandomTicket) coinButtonUI.Set(first);
    if (first.goodsTypeAsEnum() == Shop_RandomPickStepUp) stepupButtonUI.Set(*group.currentGachaInfo());
    const GoodsRef second = SundriesFunc::SafeGet(group.gachaList, 1);
    if (second && second->goodsTypeAsEnum() == Shop_RandomID) chainButtonUI.Set(*second);
}

void GachaUI::SetStepUp(const GachaGroup& group) {
    const ShopGoodsInfo& current = *group.currentGachaInfo();
    const auto lastStep = static_cast<std::int32_t>(
        std::ranges::count(group.gachaList, current.stepUpGroupID, &ShopGoodsInfo::stepUpGroupID));
    for (const GoodsRef& step : group.gachaList)
        if (step->stepUpGroupID == current.stepUpGroupID) step->lastStep = lastStep;
    ShowPrice(stepupButtonUI, true);
    Parts::SetTextKey(stepupButtonUI.buttonText, "STEP_UP_BTN", {current.stepUp, lastStep});
    if (const auto userButton = stepupButtonUI.userButton()) userButton->SetInteractable(true);
}

void GachaUI::SetGachaTitleUI(const TitleUI& ui, const GoodsRef& goods) {
    Parts::SetTextKey(ui.titleText, goods->bannerName);
    Parts::SetTextKey(ui.descText, goods->bannerDesc);
    Parts::SetPicture(ui.bannerImg, goods->bannerImg);
    updateTime.Stop();
    updateTime = engine::AsyncStepExecutor::Start(UpdateEventTime(ui, goods));
    Parts::Show(ui.titleRoot, true);
}

engine::Routine GachaUI::UpdateEventTime(TitleUI ui, GoodsRef goods) {
    if (!ui.eventRoot || !ui.eventTimeText) co_return;
    ui.eventRoot->SetActive(!goods->isInfinityEvent());
    if (goods->isInfinityEvent()) co_return;
    while (true) {
        const std::int64_t remaining = goods->endRemainingTime();
        Parts::SetText(ui.eventTimeText, TimeUtility::GetShortTimeString(remaining, TimeUtility::Digits::Two));
        if (remaining < 1) co_return;
        co_await engine::WaitRealSeconds(1.0f);
    }
}

// Drawing

void GachaUI::OnClickGacha() {
    if (const auto group = CurrentGroup()) ShowGachaItemDetailPopup(group->gachaList.front());
}

void GachaUI::OnClickChainGacha() {
    if (const auto group = CurrentGroup()) ShowGachaItemDetailPopup(SundriesFunc::SafeGet(group->gachaList, 1));
}

void GachaUI::OnClickStepUpGacha() {
    if (const auto group = CurrentGroup()) ShowGachaItemDetailPopup(group->currentGachaInfo());
}

void GachaUI::ShowGachaItemDetailPopup(const GoodsRef& goods) {
    if (!ShopTF::CheckSaleTime(goods, true, [] { Holder<ShopTF>().RequestGoodsList(true); })) return;
    Holder<ShopTF>().ShowBuyPopup(goods, Action(this, [this] { SetBlockBackPressed(true); }),
                                  Action(this, [this] { SetBlockBackPressed(false); }), true);
}

void GachaUI::OnClickCoinGacha() {
    engine::AsyncStepExecutor::Start(
        GachaCoinPickPopup::OpenView(coinOSN, {this, [this](const GoodsRef& goods) { RequestCoinGacha(goods); }}));
}

void GachaUI::RequestCoinGacha(const GoodsRef& goods) {
    if (!goods) return MessageAlarmUI::Refuse("GACHA_COIN_NOT_TAKEN");
    SetBlockBackPressed(true);
    Holder<ShopTF>().RequestBuyGoods(goods->goodsId);
    openCoinSelect = true;
}

void GachaUI::OnClickOpenGachaInfomation() {
    if (const auto group = CurrentGroup())
        engine::AsyncStepExecutor::Start(GachaCoinInfoPopup::OpenView(group->currentGachaInfo()->goodsId));
}

void GachaUI::OnRecvBuyGoods(const BuyGoodsResponse& response) {
    if (response.IsFail()) return Holder<ShopTF>().RequestGoodsList(true);
    const GoodsRef goods = Holder<ShopTF>().GetShopGoodsInfo(response.goodsId);
    if (goods && goods->categoryAsEnum() == TableEnum::GoodsCategory::RandomPick && response.medals.IsPresent())
        engine::AsyncStepExecutor::Start(StartGachaDirecting(response));
}

engine::Routine GachaUI::StartGachaDirecting(BuyGoodsResponse response) {
    const engine::Ref<GachaUI> self = this;
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGachaDirecting, {response});
    co_await engine::AsyncStepExecutor::Start(GachaDirectingUI::Open(nullptr));
    if (!self) co_return;
    if (SundriesFunc::FindUIView("GachaDirectingUI")) {
        m_initializing.Stop(); // it would put a machine into the show
        co_return Close();
    }
    // Only the overlay can end a show.
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnDestroyGachaDirecting);
    SetBlockBackPressed(false);
}

} // namespace game
