// The shop's views that only their templates know.

#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "ui/framework/views/ViewController.h"

namespace game {

/// Leads to the platform's pages with the terms of sale.
class ShopPoliciesdPopup : public ViewControllerInModal {
    ENGINE_CLASS(ShopPoliciesdPopup, ViewControllerInModal)

public:
    void OnClickPolicy1() { Plugins::zanthorS().ShowJpShopPolicyURL1(); }
    void OnClickPolicy2() { Plugins::zanthorS().ShowJpShopPolicyURL2(); }
};

class ShopItemNoticePopup : public ViewControllerInModal {
    ENGINE_CLASS(ShopItemNoticePopup, ViewControllerInModal)
};

/// A bare screen, of whose buttons only the way back works.
class Shop : public ViewControllerInMain {
    ENGINE_CLASS(Shop, ViewControllerInMain)

public:
    void OnClickPop() { Close(); }
    void OnClickPushLobby() {}
    void OnClickPushShop() {}
    void OnClickPushRankup() {}
};

CLASS_TABLE(ShopPoliciesdPopup, METHOD(OnClickPolicy1), METHOD(OnClickPolicy2))
CLASS_TABLE(ShopItemNoticePopup)
CLASS_TABLE(Shop, METHOD(OnClickPop), METHOD(OnClickPushLobby), METHOD(OnClickPushShop), METHOD(OnClickPushRankup))

} // namespace game
