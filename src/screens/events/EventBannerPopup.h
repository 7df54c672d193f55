/// The popup with the banners of running events. It asks the server again when one of them begins or ends.
#pragma once

#include "net/http/Listening.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/Pieces.h"

namespace game {

class EventBannerItems;
struct EventBannerInfo;
struct EventBannerResponse;

class EventBannerPopup : public Listening<ViewControllerInMain> {
    ENGINE_CLASS(EventBannerPopup, Listening<ViewControllerInMain>)

public:
    /// Hears whether a banner has led the player out of the lobby.
    using OnCloseEventBannerPopup = std::function<void(bool moveOutOfLobby)>;

    /// `onClose` runs once, also if the popup can't be made, or is taken away without being closed. `claimTurn` is
    /// asked when the popup is there: it doesn't open at a false.
    static engine::Routine OpenView(OnCloseEventBannerPopup onClose, std::function<bool()> claimTurn = {});
    void Close(Tween tween = Tween::Yes) override;
    void ClosePopupByItemClick(bool leavesLobby);
    bool TakesEachTap() const override { return true; }

    void UpdateList();
    /// Goes where the banner leads.
    void Follow(const EventBannerInfo& banner);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDestroy() override;

private:
    static constexpr std::int64_t Never = std::numeric_limits<std::int64_t>::max();

    static engine::Routine MoveByDeepLink(engine::Ref<EventBannerPopup> popup, std::string deepLink);
    void MoveToScene(const std::string& link);
    void TellOpener(bool hasLeft);
    engine::Routine WaitAndRefresh();
    void OnReceiveGetEventBanner(const EventBannerResponse& response);

    engine::Ref<EventBannerItems> Items;
    std::int64_t firstRefreshTime = Never;
    engine::RoutineHandle m_refreshing;
    bool moveOutOfLobby = false;
    OnCloseEventBannerPopup onClose;
};

struct EventBannerViewItem : ComponentItemData {
    std::string_view prefix() const override { return "EventBannerItem"; }

    std::shared_ptr<EventBannerInfo> bannerInfo;
    engine::Ref<EventBannerPopup> popup;
};

/// The banners in promotion, in the server's order.
class EventBannerItems : public GridList<EventBannerViewItem> {
    ENGINE_CLASS(EventBannerItems, GridList<EventBannerViewItem>)

public:
    using ViewItem = EventBannerViewItem;

    using GridList::SetItems;
    void SetItems();

private:
    engine::Ref<EventBannerPopup> popup;
};

class EventBannerItem : public SetToAllComponentItemDataComponents {
    ENGINE_CLASS(EventBannerItem, SetToAllComponentItemDataComponents)

public:
    void OnClickBannerItem();

protected:
    bool Set() override;

private:
    Parts::ObjectRef titleBG;
    Parts::TextRef title;
    Parts::TextRef desc;
    engine::Ref<LoadSpriteInSpriteAtlasImage> banner;
    std::shared_ptr<EventBannerViewItem> bannerData;
};

} // namespace game
