#include "sdk/kits/views/WebViewKits.h"

#include "sdk/kits/views/ViewKit.h"

namespace game::ZanthorS {

namespace {

struct IGameGuide : IViewKit {
    virtual void Show(const NativeText& menuID, UIView::UIViewDelegate callback) {}
};

struct ICommonWebView : IViewKit {
    virtual void Show(const NativeText& url, UIView::UIViewDelegate callback) {}
    virtual void Show(const NativeText& url, const std::string& configuration, UIView::UIViewDelegate callback) {}
};

struct ExitBase : KitImplementation {
    // Stays 0 unless ExitAndroid finds the native class.
    std::int32_t EXIT = 0;
};

// Has a type of its own only to report this version text. Locations are 0 and configurations are
// ignored, as in IViewKit.
struct CouponPlatform final : IViewKit {
    std::string VERSION() const override { return "0.0.0.0000.0"; }
};

// The name in the list has to match the string that the facade passes to Location, which looks it
// up with `at` and throws std::out_of_range for an unknown one.
struct CouponAndroid final : ViewKitAndroid<> {
    CouponAndroid()
        : ViewKitAndroid("Coupon", {{"COUPON", "ztg_coupon_get_location"}}, "ztg_coupon_setViewConfiguration") {}
};

struct CustomerSupportAndroid final : ViewKitAndroid<> {
    CustomerSupportAndroid()
        : ViewKitAndroid("CustomerSupport",
                         {{"HOME", "ztg_cs_get_home"},
                          {"FAQ", "ztg_cs_get_faq"},
                          {"INQUIRY", "ztg_cs_get_inquiry"},
                          {"GUIDE", "ztg_cs_get_guide"},
                          {"INQUIRY_HISTORY", "ztg_cs_get_inquiryHistory"}},
                         "ztg_cs_setViewConfiguration") {
        // Runs once per instance, after the base constructor has read the five locations.
        Call("ztg_cs_setUseOrientation", false);
    }
};

struct GameGuideAndroid final : ViewKitAndroid<IGameGuide> {
    GameGuideAndroid()
        : ViewKitAndroid("GameGuide", {{"GAME_GUIDE", "ztg_gameGuide_get_location"}},
                         "ztg_gameGuide_setViewConfiguration") {}

    // Registers the callback without a location, so the states are passed on but the screen's
    // orientation isn't freed or restored, unlike with UIView::Show.
    void Show(const NativeText& menuID, UIView::UIViewDelegate callback) override {
        Call("ztg_gameGuide_show", menuID, UIViewCallback::SetUIViewCallback(std::move(callback)));
    }
};

struct CommonWebViewAndroid final : ViewKitAndroid<ICommonWebView> {
    // Names no configuring method, so SetViewConfiguration isn't for this kit; a configuration
    // goes along with a single Show instead.
    CommonWebViewAndroid() : ViewKitAndroid("CommonWebView", {{"COMMON_WEBVIEW", "ztg_commonWebView_getLocation"}}) {}

    void Show(const NativeText& url, UIView::UIViewDelegate callback) override {
        Call("ztg_commonWebView_show", url, UIViewCallback::SetUIViewCallback(std::move(callback)));
    }
    // Uses the same native name as the shorter Show; the configuration's JSON goes between the
    // address and the handler number.
    void Show(const NativeText& url, const std::string& configuration, UIView::UIViewDelegate callback) override {
        Call("ztg_commonWebView_show", url, configuration, UIViewCallback::SetUIViewCallback(std::move(callback)));
    }
};

struct NoticeAndroid final : ViewKitAndroid<> {
    NoticeAndroid()
        : ViewKitAndroid("Notice", {{"INTRO", "ztg_notice_get_intro"}, {"INGAME", "ztg_notice_get_ingame"}},
                         "ztg_notice_setViewConfiguration") {}
};

struct PromotionAndroid final : ViewKitAndroid<> {
    PromotionAndroid()
        : ViewKitAndroid("Promotion",
                         {{"BASE", "ztg_promotion_get_base"},
                          {"UPPER", "ztg_promotion_get_upper"},
                          {"MAIN", "ztg_promotion_get_main"},
                          {"EVENT", "ztg_promotion_get_event"},
                          {"ETC", "ztg_promotion_get_etc"},
                          {"MONITORING", "ztg_promotion_get_monitoring"}},
                         "ztg_promotion_setViewConfiguration") {}
};

struct ReviewAndroid final : ViewKitAndroid<> {
    ReviewAndroid()
        : ViewKitAndroid("Review", {{"REVIEW", "ztg_review_getLocation"}}, "ztg_review_setViewConfiguration") {}
};

// Derives straight from ExitBase, as it has no native method to call: it reads one constant field
// when it is made and keeps the value.
class ExitAndroid final : public ExitBase {
public:
    ExitAndroid() {
        // Tested before the class is used. Without it EXIT stays 0 and the version empty, and the
        // warning tells why.
        if (!ClassLoader::ContainsKit(NativeNames::Exit)) {
            Log::Warning("[ExitAndroid] Android ExitKit is not included");
            return;
        }
        m_version = Exit::VERSION;
        EXIT = NativeClass(NativeNames::Exit).Field<std::int32_t>("EXIT");
    }

    std::string VERSION() const override { return m_version; }

private:
    std::string m_version;
};

// A stub that adds nothing to its interface is that interface.
constinit Kit<IViewKit, CouponAndroid, CouponPlatform> couponKit("Coupon", Coupon::VERSION);
// `constinit` makes the compiler refuse an initializer that needs run-time code, so these objects
// are initialized before any dynamic initialization of other globals could use them.
constinit Kit<IViewKit, CustomerSupportAndroid, IViewKit> customerSupportKit("CustomerSupport",
                                                                             CustomerSupport::VERSION);
constinit Kit<IGameGuide, GameGuideAndroid, IGameGuide> gameGuideKit("GameGuide", GameGuide::VERSION);
constinit Kit<ICommonWebView, CommonWebViewAndroid, ICommonWebView> commonWebViewKit("CommonWebView",
                                                                                     CommonWebView::VERSION);
constinit Kit<IViewKit, NoticeAndroid, IViewKit> noticeKit("Notice", Notice::VERSION);
constinit Kit<IViewKit, PromotionAndroid, IViewKit> promotionKit("Promotion", Promotion::VERSION);
constinit Kit<IViewKit, ReviewAndroid, IViewKit> reviewKit("Review", Review::VERSION);
constinit Kit<ExitBase, ExitAndroid, ExitBase> exitKit("Exit", Exit::VERSION);

/// In these kits the version line comes before the line of the first operation.
auto& MadeAndLogged(auto& kit, std::string_view operation) {
    // Called for its effect alone, so the result is dropped. It has to stay ahead of Logged, which
    // writes the operation's line.
    kit.Get();
    return kit.Logged(operation);
}

// Sends the options as they are now. Later changes to the configuration reach the native side only
// with another call.
void ConfigureView(auto& kit, const ViewConfiguration& configuration) {
    MadeAndLogged(kit, "SetViewConfiguration").SetViewConfiguration(configuration.ToJsonString());
}

} // namespace

std::int32_t Coupon::COUPON() {
    return couponKit->Location("COUPON");
}
void Coupon::SetViewConfiguration(const CouponViewConfiguration& configuration) {
    ConfigureView(couponKit, configuration);
}

std::int32_t CustomerSupport::HOME() {
    return customerSupportKit->Location("HOME");
}
std::int32_t CustomerSupport::FAQ() {
    return customerSupportKit->Location("FAQ");
}
std::int32_t CustomerSupport::INQUIRY() {
    return customerSupportKit->Location("INQUIRY");
}
std::int32_t CustomerSupport::GUIDE() {
    return customerSupportKit->Location("GUIDE");
}
std::int32_t CustomerSupport::INQUIRY_HISTORY() {
    return customerSupportKit->Location("INQUIRY_HISTORY");
}
void CustomerSupport::SetViewConfiguration(const CustomerSupportViewConfiguration& configuration) {
    ConfigureView(customerSupportKit, configuration);
}

std::int32_t GameGuide::GAME_GUIDE() {
    return gameGuideKit->Location("GAME_GUIDE");
}
void GameGuide::Show(const NativeText& menuID, UIView::UIViewDelegate callback) {
    MadeAndLogged(gameGuideKit, "Show").Show(menuID, std::move(callback));
}
void GameGuide::SetViewConfiguration(const GameGuideViewConfiguration& configuration) {
    ConfigureView(gameGuideKit, configuration);
}

std::int32_t CommonWebView::COMMON_WEBVIEW() {
    return commonWebViewKit->Location("COMMON_WEBVIEW");
}
void CommonWebView::Show(const NativeText& url, UIView::UIViewDelegate callback) {
    MadeAndLogged(commonWebViewKit, "Show").Show(url, std::move(callback));
}
// The configuration is turned into text before it is handed on, so the caller may change or drop
// it once this returns.
void CommonWebView::Show(const NativeText& url, const CommonWebViewConfiguration& configuration,
                         UIView::UIViewDelegate callback) {
    MadeAndLogged(commonWebViewKit, "Show").Show(url, configuration.ToJsonString(), std::move(callback));
}

std::int32_t Notice::INTRO() {
    return noticeKit->Location("INTRO");
}
std::int32_t Notice::INGAME() {
    return noticeKit->Location("INGAME");
}
void Notice::SetViewConfiguration(const NoticeViewConfiguration& configuration) {
    ConfigureView(noticeKit, configuration);
}

// The six names from here on are keys of the table in PromotionAndroid; renaming one in only one
// of the two places makes the lookup throw on Android.
std::int32_t Promotion::BASE() {
    return promotionKit->Location("BASE");
}
std::int32_t Promotion::UPPER() {
    return promotionKit->Location("UPPER");
}
std::int32_t Promotion::MAIN() {
    return promotionKit->Location("MAIN");
}
std::int32_t Promotion::EVENT() {
    return promotionKit->Location("EVENT");
}
std::int32_t Promotion::ETC() {
    return promotionKit->Location("ETC");
}
std::int32_t Promotion::MONITORING() {
    return promotionKit->Location("MONITORING");
}
void Promotion::SetViewConfiguration(const PromotionViewConfiguration& configuration) {
    ConfigureView(promotionKit, configuration);
}

std::int32_t Review::REVIEW() {
    return reviewKit->Location("REVIEW");
}
void Review::SetViewConfiguration(const ReviewViewConfiguration& configuration) {
    ConfigureView(reviewKit, configuration);
}

// Reads the implementation's field without logging an operation. The value is 0 where the native
// exit class isn't there.
std::int32_t Exit::EXIT() {
    return exitKit->EXIT;
}

} // namespace game::ZanthorS
