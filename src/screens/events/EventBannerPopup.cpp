#include "screens/events/EventBannerPopup.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/time/TimeManager.h"
#include "engine/base/Log.h"
#include "engine/platform/SystemFacts.h"
#include "net/http/SessionManager.h"
#include "net/packets/EventPackets.h"
#include "screens/lobby/LobbyUI.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/ViewInFront.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/widgets/ContentsBlock.h"

namespace game {

CLASS_TABLE(EventBannerPopup, FIELD(Items), METHOD(UpdateList), METHOD(OnReceiveGetEventBanner),
            PROTOCOL_METHOD("GetEventBanner", Last))
CLASS_TABLE(EventBannerItems, NEEDED_FIELD(popup), LIST_EVENTS)
CLASS_TABLE(EventBannerItem, FIELD(titleBG), FIELD(title), FIELD(desc), FIELD(banner), METHOD(OnClickBannerItem))

namespace {

bool IsWebPage(std::string_view address) {
    if (address.starts_with("https://") || address.starts_with("http://")) return true;
    engine::Log::Warning("A banner leads to \"" + std::string(address) + "\", which is no web page");
    return false;
}

} // namespace

// Opening and closing

engine::Routine EventBannerPopup::OpenView(OnCloseEventBannerPopup onClose, std::function<bool()> claimTurn) {
    const engine::Ref<EventBannerPopup> popup = co_await CreateUIViewAsyncOperation<EventBannerPopup>::Start();
    // The lobby's button may be pressed just before the day's greeting brings the banners.
    if (popup && !UI::FindViewInFront<EventBannerPopup>() && (!claimTurn || claimTurn())) {
        popup->Open();
        popup->onClose = std::move(onClose);
        co_return;
    }
    if (popup) popup->Destroy();
    if (onClose) onClose(false);
}

void EventBannerPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    UpdateList();
}

void EventBannerPopup::OnViewDestroy() {
    m_refreshing.Stop();
    TellOpener(true); // a deep link or another scene takes the popup away without closing it
    Base::OnViewDestroy();
}

void EventBannerPopup::Close(Tween tween) {
    TellOpener(moveOutOfLobby);
    Base::Close(tween);
}

void EventBannerPopup::TellOpener(bool hasLeft) {
    if (const OnCloseEventBannerPopup tell = std::exchange(onClose, nullptr)) tell(hasLeft);
}

void EventBannerPopup::ClosePopupByItemClick(bool leavesLobby) {
    moveOutOfLobby = leavesLobby;
    Close();
}

// Staying current

void EventBannerPopup::UpdateList() {
    if (!Items) return;
    Items->SetItems();

    const std::int64_t now = ServerNow();
    firstRefreshTime = Never;
    for (const auto& banner : Holder<EventTF>().bannerList())
        if (banner->startTime != 0 && banner->endTime != 0 && banner->endTime >= now)
            firstRefreshTime =
                std::min(firstRefreshTime, banner->startTime <= now ? banner->endTime : banner->startTime);

    m_refreshing.Stop();
    if (Owner().IsActive()) m_refreshing = StartRoutine(WaitAndRefresh());
}

engine::Routine EventBannerPopup::WaitAndRefresh() {
    while (ServerNow() <= firstRefreshTime)
        co_await engine::WaitSeconds{1.0f};

    GetEventBannerRequest request;
    request.hideIndicator = request.doNotRetry = true; // the player goes on meanwhile, and it is asked again here
    if (const engine::Ref<EventTF> events = FindHolder<EventTF>())
        request.eventBannerVersion = events->eventBannerVersion();
    // An answer ends this routine: it updates the list.
    for (float pause = 10.0f;; pause *= 2.0f) {
        co_await SessionManager::Instance().RequestHttpPostAsync(request);
        co_await engine::WaitSeconds{pause};
    }
}

void EventBannerPopup::OnReceiveGetEventBanner(const EventBannerResponse& response) {
    if (response.IsSuccess())
        UpdateList();
    else if (!response.HasError(ClientError::NotRetried))
        m_refreshing.Stop(); // the player has been told, and once is enough
}

// Links

void EventBannerPopup::Follow(const EventBannerInfo& banner) {
    switch (static_cast<TableEnum::UILinkType>(banner.UILinkType)) {
        using enum TableEnum::UILinkType;
    case UI:
        engine::AsyncStepExecutor::Start(MoveByDeepLink(this, banner.directBtn));
        break;
    case Scene:
        MoveToScene(banner.directBtn);
        break;
    case Webview:
        if (IsWebPage(banner.directBtn)) Plugins::zanthorS().ShowCommonWebView(banner.directBtn, nullptr);
        break;
    case WebpageLink:
        if (IsWebPage(banner.directBtn)) engine::OpenWebAddress(banner.directBtn);
        break;
    case Coupon:
        Plugins::zanthorS().ShowCouponKit();
        break;
    case GuideKit:
        Plugins::zanthorS().ShowGuideView();
        break;
    case None:
        break;
    }
}

engine::Routine EventBannerPopup::MoveByDeepLink(engine::Ref<EventBannerPopup> popup, std::string deepLink) {
    co_await DeepLinkManager::MoveWithDeepLinkByCoroutine(std::move(deepLink), Tween::Yes);

    const engine::Ref<LobbyUI> lobby = UI::Manager::GetPlaying<LobbyUI>();
    if (popup && (!lobby || !lobby->IsShowingOrShown())) popup->ClosePopupByItemClick(true);
}

/// "LobbyScene/LobbyUI/ShopUI": the scene, and from the first slash on its deep link.
void EventBannerPopup::MoveToScene(const std::string& link) {
    const std::size_t slash = std::min(link.find('/'), link.size());
    UI::Manager::LoadSceneAsync(link.substr(0, slash), {.deepLink = link.substr(slash)});
    ClosePopupByItemClick(true);
}

// The list and its cell

void EventBannerItems::SetItems() {
    ItemList items;
    for (const auto& banner : Holder<EventTF>().bannerList()) {
        if (!banner->IsPromotion()) continue;
        ViewItem& item = *items.emplace_back(std::make_shared<ViewItem>());
        item.bannerInfo = banner;
        item.popup = popup;
    }
    SetItems(std::move(items), ShowItems::Now, Tween::Yes);
}

bool EventBannerItem::Set() {
    bannerData = std::dynamic_pointer_cast<EventBannerViewItem>(Data());
    if (!bannerData) return false;
    const EventBannerInfo& info = *bannerData->bannerInfo;
    Parts::Show(titleBG, !info.name.empty());
    Parts::SetTextKey(title, info.name);
    Parts::SetTextKey(desc, info.desc);
    Parts::SetPicture(banner, info.bannerImg);
    return true;
}

void EventBannerItem::OnClickBannerItem() {
    if (!bannerData || !bannerData->popup) return;
    const std::shared_ptr<EventBannerInfo> info = bannerData->bannerInfo;
    const engine::Ref<EventBannerPopup> popup = bannerData->popup;

    if (ContentsBlock::CheckQuestClear(info->questID)) return MessageAlarmUI::Refuse("EVENT_BANNER_LINK_MSG");
    if (info->IsPromotion()) return popup->Follow(*info);
    const auto update = [popup] {
        if (popup) popup->UpdateList();
    };
    MessageBox::Refuse(StringMng::Get("MSG_FAIL_TITLE"), StringMng::Get("EVENT_BANNER_POP_MSG"), update);
}

} // namespace game
