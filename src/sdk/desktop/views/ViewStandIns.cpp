// The native side of the SDK's views: each is a Sheet, which reports OPENED and then CLOSED. The two that ask a
// question report CLOSED for a yes and FAILED for a no.

#include "engine/platform/SystemFacts.h"
#include "sdk/channels/Google.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/ConfigurationStandIn.h"
#include "sdk/desktop/StandIns.h"
#include "sdk/desktop/views/Sheet.h"
#include "sdk/desktop/views/SheetTexts.h"
#include "sdk/kits/views/UIView.h"

namespace game::Desktop {

namespace {

using ZanthorS::UIViewState;

enum class ViewForm { Page, Connect, Review, Exit };

struct NativeView {
    std::string_view kit;
    std::string_view locationMethod;
    SheetText title;
    SheetText text;
    const char* path = "";
    ViewForm form = ViewForm::Page;
};

/// A view's location is its place in this table, from 1.
constexpr NativeView NativeViews[] = {
    {"Coupon", "ztg_coupon_get_location", SheetTexts::Coupon, SheetTexts::NoCoupons, "coupons"},
    {"CustomerSupport", "ztg_cs_get_home", SheetTexts::Support, SheetTexts::SupportText, "support"},
    {"CustomerSupport", "ztg_cs_get_faq", SheetTexts::Questions, SheetTexts::QuestionsText, "support/questions"},
    {"CustomerSupport", "ztg_cs_get_inquiry", SheetTexts::Inquiry, SheetTexts::InquiryText, "support/inquiry"},
    {"CustomerSupport", "ztg_cs_get_guide", SheetTexts::Support, SheetTexts::SupportText, "support/guide"},
    {"CustomerSupport", "ztg_cs_get_inquiryHistory", SheetTexts::Inquiries, SheetTexts::NoInquiries,
     "support/inquiries"},
    {"GameGuide", "ztg_gameGuide_get_location", SheetTexts::Guide, SheetTexts::GuideText, "guide"},
    {"CommonWebView", "ztg_commonWebView_getLocation", SheetTexts::WebPage, SheetTexts::OnAPhone},
    {"Notice", "ztg_notice_get_intro", SheetTexts::Notices, SheetTexts::NoNotices, "notices/intro"},
    {"Notice", "ztg_notice_get_ingame", SheetTexts::Notices, SheetTexts::NoNotices, "notices"},
    {"Promotion", "ztg_promotion_get_base", SheetTexts::Promotion, SheetTexts::PromotionText, "promotions"},
    {"Promotion", "ztg_promotion_get_upper", SheetTexts::Promotion, SheetTexts::PromotionText, "promotions/upper"},
    {"Promotion", "ztg_promotion_get_main", SheetTexts::Promotion, SheetTexts::PromotionText, "promotions/main"},
    {"Promotion", "ztg_promotion_get_event", SheetTexts::Promotion, SheetTexts::PromotionText, "promotions/event"},
    {"Promotion", "ztg_promotion_get_etc", SheetTexts::Promotion, SheetTexts::PromotionText, "promotions/other"},
    {"Promotion", "ztg_promotion_get_monitoring", SheetTexts::Promotion, SheetTexts::PromotionText,
     "promotions/monitoring"},
    {"ChannelConnect", "ztg_channel_connect_get_default_popup", SheetTexts::Account, SheetTexts::WhyConnect, "account",
     ViewForm::Connect},
    {"ChannelConnect", "ztg_channel_connect_get_guest_popup", SheetTexts::Account, SheetTexts::WhyConnect,
     "account/guest", ViewForm::Connect},
    {"ChannelConnect", "ztg_channel_connect_get_link_popup", SheetTexts::Account, SheetTexts::WhyConnect,
     "account/link", ViewForm::Connect},
    {"Review", "ztg_review_getLocation", SheetTexts::ReviewTitle, SheetTexts::ReviewText, "", ViewForm::Review},
    {"Exit", "", SheetTexts::ExitTitle, SheetTexts::ExitText, "", ViewForm::Exit},
};

/// The kits that have a configuration, each with its word in the names of methods.
constexpr std::pair<const char*, const char*> ConfiguredViewKits[] = {
    {"Coupon", "coupon"},
    {"CustomerSupport", "cs"},
    {"GameGuide", "gameGuide"},
    {"CommonWebView", "commonWebView"},
    {"Notice", "notice"},
    {"Promotion", "promotion"},
    {"ChannelConnect", "channel_connect"},
    {"Review", "review"},
};

/// The last configuration of each kit. Of its options, a sheet has only the colour of the frame.
std::map<std::string_view, std::string> g_viewConfigurations;

const NativeView& ViewOfKit(std::string_view kit) {
    return *std::ranges::find(NativeViews, kit, &NativeView::kit);
}

std::int32_t LocationOf(const NativeView& view) {
    return static_cast<std::int32_t>(&view - NativeViews) + 1;
}

void ReportView(std::int32_t handlerNum, UIViewState state) {
    Reply(handlerNum, Success(), Keys({{"uiviewState", static_cast<std::int32_t>(state)}}));
}

std::function<void()> Reporting(std::int32_t handlerNum, UIViewState state) {
    return [=] { ReportView(handlerNum, state); };
}

std::optional<engine::Color32> StrokeColorOf(std::string_view configuration) {
    const std::optional<engine::JsonValue> options = engine::JsonValue::Parse(configuration);
    const engine::JsonValue* color = options ? options->Find("strokeColor") : nullptr;
    return color && color->IsText() ? engine::Color32::FromHtml(*color->AsText()) : std::nullopt;
}

SheetContent PageOf(const NativeView& view, std::string_view configuration, std::int32_t handlerNum) {
    SheetContent page{.title = view.title,
                      .text = view.text,
                      .onClose = Reporting(handlerNum, UIViewState::CLOSED),
                      .address =
                          "portal.example/" + SdkSettings::Current().gameCode.value_or("game") + "/" + view.path};
    if (const std::optional<engine::Color32> color = StrokeColorOf(configuration)) page.accent = engine::Color(*color);
    return page;
}

/// Offers the device's game account. A conflict is left to the game's own screens.
SheetContent WithConnectButton(SheetContent page) {
    constexpr std::int32_t Channel = ZanthorS::Google::CHANNEL_CODE;
    if (!Accounts::ConnectedChannels().empty()) {
        page.text = SheetTexts::IsConnected;
    } else if (!Accounts::DeviceAccount(Channel).playerId.empty()) {
        page.text = SheetTexts::IsTaken;
    } else {
        page.buttons.push_back({"Connect", SheetTexts::Connect, [closed = page.onClose] {
                                    Accounts::Connect(Channel);
                                    closed();
                                }});
    }
    return page;
}

SheetContent QuestionOf(const NativeView& view, std::int32_t handlerNum) {
    const std::function<void()> yes = Reporting(handlerNum, UIViewState::CLOSED);
    const std::function<void()> no = Reporting(handlerNum, UIViewState::FAILED);
    if (view.form == ViewForm::Review)
        return {view.title, view.text, {{"Later", SheetTexts::Later, no}, {"Rate", SheetTexts::Rate, yes}}, no};
    return {view.title, view.text, {{"Stay", SheetTexts::Stay, no}, {"Quit", SheetTexts::Quit, yes}}, no};
}

void ShowViewAt(std::int32_t location, std::int32_t handlerNum) {
    if (location < 1 || location > std::ssize(NativeViews)) return ReportView(handlerNum, UIViewState::FAILED);
    const NativeView& view = NativeViews[location - 1];
    if (view.form == ViewForm::Review || view.form == ViewForm::Exit) {
        Sheet::ShowDialog(QuestionOf(view, handlerNum));
    } else {
        const SheetContent page = PageOf(view, g_viewConfigurations[view.kit], handlerNum);
        Sheet::ShowPage(view.form == ViewForm::Connect ? WithConnectButton(page) : page);
    }
    ReportView(handlerNum, UIViewState::OPENED);
}

void ShowGuideMenu(const std::string& menuID, std::int32_t handlerNum) {
    SheetContent page = PageOf(ViewOfKit("GameGuide"), g_viewConfigurations["GameGuide"], handlerNum);
    page.address += "/" + menuID;
    Sheet::ShowPage(std::move(page));
    ReportView(handlerNum, UIViewState::OPENED);
}

void ShowWebAddress(const std::string& url, const std::string& configuration, std::int32_t handlerNum) {
    SheetContent page = PageOf(ViewOfKit("CommonWebView"), configuration, handlerNum);
    page.address = url;
    if (url.starts_with("http://") || url.starts_with("https://"))
        page.buttons.push_back({"Browser", SheetTexts::OpenInBrowser, [url, closed = page.onClose] {
                                    engine::OpenWebAddress(url);
                                    closed();
                                }});
    Sheet::ShowPage(std::move(page));
    ReportView(handlerNum, UIViewState::OPENED);
}

} // namespace

void AddViews(NativeRegistry& natives) {
    const auto classOf = [&](std::string_view kit) -> auto& { return natives.Class(NativeNames::Kit(kit)); };
    for (const NativeView& view : NativeViews)
        if (view.form != ViewForm::Exit)
            classOf(view.kit).Static(view.locationMethod, [&view] { return LocationOf(view); });
    for (const auto& [kit, word] : ConfiguredViewKits) {
        const std::string prefix = "ztg_" + std::string(word);
        classOf(kit)
            .Field("VERSION", Version)
            .Static(prefix + "_getDefaultValue", [] { return NativeText(); })
            .Static(prefix + "_setViewConfiguration",
                    [kit](const std::string& text) { g_viewConfigurations[kit] = text; });
    }

    natives.Class(NativeNames::Exit).Field("EXIT", LocationOf(ViewOfKit("Exit")));
    classOf("UIView").Static("ztg_uiview_show", &ShowViewAt);
    classOf("GameGuide").Static("ztg_gameGuide_show", &ShowGuideMenu);
    classOf("CommonWebView")
        .Static("ztg_commonWebView_show", &ShowWebAddress)
        .Static("ztg_commonWebView_show",
                [](const std::string& url, std::int32_t handlerNum) { ShowWebAddress(url, "", handlerNum); });
    // A sheet never turns a window by itself.
    classOf("CustomerSupport").Static("ztg_cs_setUseOrientation", [](bool) {});
    classOf("ChannelConnect").Static("ztg_channel_connect_getPortal2Rotation", [] { return false; });
}

} // namespace game::Desktop
