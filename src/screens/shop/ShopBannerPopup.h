/// Shows a personal offer, for as long as it holds. A player who leaves it is told that it waits in the shop.
#pragma once

#include "records/server/ShopRecords.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LoadTextureAsyncImage;
class LocalizeText;
class RemainingTimeText;

class ShopBannerPopup : public ViewControllerInModal {
    ENGINE_CLASS(ShopBannerPopup, ViewControllerInModal)

public:
    /// `close` runs when the player is done with the offer, bought or not.
    static engine::Routine Show(std::shared_ptr<ShopPopupInfo> info, Action close);
    void SetData(const ShopPopupInfo& info, Action close);

    void Show(Tween tween = Tween::Yes, Action mainViewCallback = {}, Action callback = {}) override;
    void Close(Tween tween = Tween::Yes) override;
    void OnClickClose() { Close(); }
    void OnClickBuy();

    // For triggers.

    /// An offer waits to be shown.
    static bool CheckOpen();
    /// The popup shows that offer.
    void SetOpenByTrigger(bool byTrigger) { openByTrigger = byTrigger; }
    bool waitForClose = false;

private:
    /// What follows when the offer isn't taken. It outlives the popup.
    Action LeaveStep() const;

    engine::Ref<LocalizeText> txtTitle;
    engine::Ref<LocalizeText> txtDesc;
    engine::Ref<LoadTextureAsyncImage> imgMain;
    engine::Ref<RemainingTimeText> remainTime;

    std::shared_ptr<ShopGoodsInfo> currentGoods; // null while the shop's list lacks them
    Action callbackClose;
    bool openByTrigger = false;
    std::int64_t m_validUntil = 0;
};

} // namespace game
