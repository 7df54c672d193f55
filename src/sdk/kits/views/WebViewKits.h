/// The kits of the SDK's web views. The members in capitals give locations for `UIView::Show`; all are 0 where there is
/// no native side. A configuration holds for the kit's next view.
#pragma once

#include "sdk/kits/views/UIView.h"
#include "sdk/kits/views/ViewConfigurations.h"

namespace game::ZanthorS {

class Coupon {
public:
    static constexpr const char* VERSION = "1.4.1.4002.3";
    static std::int32_t COUPON();
    static void SetViewConfiguration(const CouponViewConfiguration& configuration);
};

class CustomerSupport {
public:
    static constexpr const char* VERSION = "1.4.1.4000.1";
    static std::int32_t HOME();
    static std::int32_t FAQ();
    static std::int32_t INQUIRY();
    static std::int32_t GUIDE();
    static std::int32_t INQUIRY_HISTORY();
    static void SetViewConfiguration(const CustomerSupportViewConfiguration& configuration);
};

class GameGuide {
public:
    static constexpr const char* VERSION = "1.4.1.4000.1";
    static std::int32_t GAME_GUIDE();
    static void Show(const engine::NullableText& menuID, UIView::UIViewDelegate callback);
    static void SetViewConfiguration(const GameGuideViewConfiguration& configuration);
};

/// Shows any address.
class CommonWebView {
public:
    static constexpr const char* VERSION = "1.4.1.4000.1";
    static std::int32_t COMMON_WEBVIEW();
    static void Show(const engine::NullableText& url, UIView::UIViewDelegate callback);
    static void Show(const engine::NullableText& url, const CommonWebViewConfiguration& configuration,
                     UIView::UIViewDelegate callback);
};

class Notice {
public:
    static constexpr const char* VERSION = "1.4.1.4100.1";
    static std::int32_t INTRO();
    static std::int32_t INGAME();
    static void SetViewConfiguration(const NoticeViewConfiguration& configuration);
};

class Promotion {
public:
    static constexpr const char* VERSION = "2.1.3.4000.1";
    static std::int32_t BASE();
    static std::int32_t UPPER();
    static std::int32_t MAIN();
    static std::int32_t EVENT();
    static std::int32_t ETC();
    static std::int32_t MONITORING();
    static void SetViewConfiguration(const PromotionViewConfiguration& configuration);
};

/// Asks for a rating in the store.
class Review {
public:
    static constexpr const char* VERSION = "1.1.0.4000.1";
    static std::int32_t REVIEW();
    static void SetViewConfiguration(const ReviewViewConfiguration& configuration);
};

/// Asks whether to quit.
class Exit {
public:
    static constexpr const char* VERSION = "1.4.1.4000.1";
    /// Also 0 in an application that was built without this kit.
    static std::int32_t EXIT();
};

} // namespace game::ZanthorS
