// The SDK's own views, as the game opens them.

#include "core/config/Config.h"
#include "logs/MarketingLogManager.h"
#include "sdk/channels/ChannelConnect.h"
#include "sdk/core/Kit.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/kits/views/WebViewKits.h"
#include "state/shop/ShopTF.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using ZanthorS::UIViewState;

namespace {

// Showing and hiding must use the same key, or the indicator would stay up.
constexpr const char* ViewLoadingKey = "ZanthorSView";

/// For one view. Once that has ended, a doubled or late report of it must not end the next one.
ZanthorS::UIView::UIViewDelegate ReportTo(QZZanthorS& facade) {
    // The flag is shared because a std::function may be copied, and all copies must agree on
    // whether the view has ended. The facade is held by reference and has to outlive every view.
    return [&facade, hasEnded = std::make_shared<bool>(false)](UIViewState state) {
        // A reward may still arrive after the end, as it touches neither the callback nor the open
        // state. For CLOSED, CLOSED, REWARDED the first and third reports pass and the second is
        // dropped.
        if (*hasEnded && state != UIViewState::REWARDED) return;
        // Set before the facade is told, since its callback may open another view before this call
        // returns.
        if (state == UIViewState::CLOSED || state == UIViewState::FAILED) *hasEnded = true;
        facade.OnViewCallback(state);
    };
}

std::unique_ptr<ZanthorS::CouponViewConfiguration> MakeCouponConfiguration() {
    auto configuration = std::make_unique<ZanthorS::CouponViewConfiguration>();
    configuration->useDim = true;
    configuration->useTitleBar = true;
    configuration->useControllerBar = false;
    // A new bar has all of its buttons.
    configuration->controllerBarConfiguration =
        std::make_shared<ZanthorS::ViewConfiguration::ControllerBarConfiguration>();
    configuration->useProgressBar = true;
    configuration->useNotShowToday = false;
    return configuration;
}

} // namespace

// A callback still held for an earlier view is replaced without being called. In the editor or
// without a native side, the new one runs with true before this returns, and the caller must not
// show anything.
bool QZZanthorS::BeginView(CloseWebViewCallback onViewClose) {
    m_onViewClose = std::move(onViewClose);
    if (Config::isEditor() || !ZanthorS::ClassLoader::HasNativeSide()) {
        OnViewCallback(UIViewState::CLOSED);
        return false;
    }
    // Set before the caller asks for the view, so that a report coming during that very call finds
    // the state in place and can clear it.
    m_webViewOpened = true;
    return true;
}

// OPENED and REWARDED leave the view open and its callback held; only CLOSED and FAILED go on to
// the clean-up below.
void QZZanthorS::OnViewCallback(UIViewState viewState) {
    if (viewState == UIViewState::OPENED) SetLoadingIndicatorShown(true);
    if (viewState == UIViewState::REWARDED) ShopTF::RequestCheckRMReward(true);
    if (viewState != UIViewState::CLOSED && viewState != UIViewState::FAILED) return;

    SetLoadingIndicatorShown(false);
    // The callback comes last, since it may ask for the next view.
    m_webViewOpened = false;
    // The member is emptied before the call, so a callback that opens the next view can store its
    // own there without losing it afterwards.
    if (const auto onViewClose = std::exchange(m_onViewClose, nullptr)) onViewClose(viewState == UIViewState::CLOSED);
}

void QZZanthorS::SetLoadingIndicatorShown(bool isShown) {
    const auto loading = UI::Manager::loadingManager();
    // The new state is recorded first, and the manager is called only on a change. A view that
    // fails before it opened goes from false to false and hides nothing.
    if (std::exchange(m_showsLoadingIndicator, isShown) == isShown || !loading) return;
    if (isShown)
        loading->ShowLoadingIndicator(ViewLoadingKey);
    else
        loading->HideLoadingIndicator(ViewLoadingKey);
}

// True even where no view can be shown; by then the callback has already been told of a close.
bool QZZanthorS::ShowUIView(std::int32_t location, CloseWebViewCallback onViewClose) {
    if (BeginView(std::move(onViewClose))) ZanthorS::UIView::Show(location, ReportTo(*this));
    return true;
}

// A guide page is asked for by its menu id; the overload without one goes through ShowUIView with
// the guide's location.
void QZZanthorS::ShowGuideView(const std::string& menuID, CloseWebViewCallback onViewClose) {
    if (BeginView(std::move(onViewClose))) ZanthorS::GameGuide::Show(menuID, ReportTo(*this));
}

bool QZZanthorS::ShowCommonWebView(const std::string& url, CloseWebViewCallback onViewClose) {
    if (BeginView(std::move(onViewClose))) ZanthorS::CommonWebView::Show(url, ReportTo(*this));
    return true;
}

void QZZanthorS::ShowCustomerSupportView(CloseWebViewCallback onViewClose) {
    ShowUIView(ZanthorS::CustomerSupport::HOME(), std::move(onViewClose));
}

void QZZanthorS::ShowReviewView(CloseWebViewCallback onViewClose) {
    // The caller's callback is wrapped so that the event is logged before it runs. The result is
    // true for a view that closed, so a failed one logs nothing. The inner check is needed because
    // the wrapper itself is never empty, even if the caller passed none.
    ShowUIView(ZanthorS::Review::REVIEW(), [onViewClose = std::move(onViewClose)](bool result) {
        if (result) MarketingLogManager::Instance().CallEvent(TableEnum::eventLog::rated);
        if (onViewClose) onViewClose(result);
    });
}

void QZZanthorS::ShowPromotionView(CloseWebViewCallback onViewClose) {
    // The setting for fake ads changes the location on iOS only; other platforms get the main
    // promotion.
    const bool isFake = Config::Instance().useFakeAD() && Config::isDevice_IOS();
    ShowUIView(isFake ? FakeADLocation : ZanthorS::Promotion::MAIN(), std::move(onViewClose));
}

void QZZanthorS::ShowNoticeView_Intro(CloseWebViewCallback onViewClose) {
    ShowUIView(ZanthorS::Notice::INTRO(), std::move(onViewClose));
}

void QZZanthorS::ShowNoticeView_InGame(CloseWebViewCallback onViewClose) {
    ShowUIView(ZanthorS::Notice::INGAME(), std::move(onViewClose));
}

void QZZanthorS::ShowGuideView(CloseWebViewCallback onViewClose) {
    ShowUIView(ZanthorS::GameGuide::GAME_GUIDE(), std::move(onViewClose));
}

void QZZanthorS::ShowExitView(CloseWebViewCallback onViewClose) {
    ShowUIView(ZanthorS::Exit::EXIT(), std::move(onViewClose));
}

void QZZanthorS::ShowChannelConnectView(std::int32_t location, CloseWebViewCallback onViewClose) {
    // Made at the first use and then kept. It is handed over before each showing, so it is in
    // place when the view is asked for.
    if (!m_channelConnectViewConfiguration) {
        m_channelConnectViewConfiguration = std::make_shared<ZanthorS::ChannelConnectViewConfiguration>();
        m_channelConnectViewConfiguration->SetUseRotation(false);
    }
    ZanthorS::ChannelConnect::SetViewConfiguration(*m_channelConnectViewConfiguration);
    ShowUIView(location, std::move(onViewClose));
}

// This and the two below go through ShowChannelConnectView, which sets the configuration; calling
// ShowUIView with their locations would skip that.
void QZZanthorS::ShowChannelConnectView_Default(CloseWebViewCallback onViewClose) {
    ShowChannelConnectView(ZanthorS::ChannelConnect::DEFAULT(), std::move(onViewClose));
}

void QZZanthorS::ShowChannelConnectView_Guest(CloseWebViewCallback onViewClose) {
    ShowChannelConnectView(ZanthorS::ChannelConnect::GUEST(), std::move(onViewClose));
}

void QZZanthorS::ShowChannelConnectView_Link(CloseWebViewCallback onViewClose) {
    ShowChannelConnectView(ZanthorS::ChannelConnect::LINK(), std::move(onViewClose));
}

void QZZanthorS::ShowCouponKit(CloseWebViewCallback onViewClose) {
    // Built once and reused, but handed over again before each showing.
    if (!m_couponViewConfiguration) m_couponViewConfiguration = MakeCouponConfiguration();
    ZanthorS::Coupon::SetViewConfiguration(*m_couponViewConfiguration);
    ShowUIView(ZanthorS::Coupon::COUPON(), std::move(onViewClose));
}

// Like the other page methods below, this passes no callback, so one still held for an earlier
// view is dropped. The address is read from Config at each call.
void QZZanthorS::ShowTermsOfServiceWebView() {
    ShowCommonWebView(Config::Instance().termURL());
}

void QZZanthorS::ShowIntroTermsOfServiceWebView() {
    ShowCommonWebView(Config::Instance().introTermURL());
}

void QZZanthorS::ShowPrivacyPolicyWebView() {
    ShowCommonWebView(Config::Instance().policyURL());
}

void QZZanthorS::ShowCommunity() {
    ShowCommonWebView(Config::Instance().communityURL());
}

void QZZanthorS::ShowJpShopPolicyURL1() {
    ShowCommonWebView(Config::Instance().jpShopPolicyURL1());
}

void QZZanthorS::ShowJpShopPolicyURL2() {
    ShowCommonWebView(Config::Instance().jpShopPolicyURL2());
}

} // namespace game
