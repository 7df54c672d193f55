/// Where the player trades the marks of a wanted creature for its medals.
#pragma once

#include "records/items/ItemData.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/Pieces.h"

namespace game {

class InteractableOrNotButton;
class MyItemSimplePrefabParts;
struct THWantedItem;

class WantedMarkExchangePopup : public ViewControllerInMain {
    ENGINE_CLASS(WantedMarkExchangePopup, ViewControllerInMain)

public:
    using Base::Open;
    /// `count` is of marks. `onRefresh` runs after each exchange, once its reward is confirmed.
    static engine::Routine Open(std::shared_ptr<MyItemData> originalMyItem, std::int32_t count, Action onRefresh);

    void SetOriginalItem(const MyItemData& item, std::int32_t count);
    /// `firstCount` is of medals.
    void Refresh(std::int32_t firstCount);

    void OnClickDecreaseUsed() { SetExchangeItemCount(exchangeMedalCount - 1); }
    void OnClickIncreaseUsed() { SetExchangeItemCount(exchangeMedalCount + 1); }
    void OnClickSetUsedMax() { SetExchangeItemCount(maxItemCount); }
    void OnClickExchange();
    bool CanComeBack() const override { return false; }

private:
    std::int32_t OwnedMarks() const;
    /// 0 for a mark that buys nothing.
    std::int32_t MarksForOne() const;
    void SetMaxExchangeItemCount();
    void SetExchangeItemCount(std::int32_t count);
    void OnRewardConfirmed();

    engine::Ref<MyItemSimplePrefabParts> wantedItemPrefabParts;
    engine::Ref<MyItemSimplePrefabParts> medalPrefabParts;
    Parts::TextRef exchangeMedalCountText;
    Parts::TextRef notEnoughText;
    engine::Ref<InteractableOrNotButton> exchangeButton;
    std::vector<Parts::ObjectRef> showHasExchangeCount;
    std::vector<Parts::ObjectRef> hideHasExchangeCount;
    std::vector<Parts::ObjectRef> showPossibleToExchange;
    std::vector<Parts::ObjectRef> hidePossibleToExchange;

    Action onRefresh;
    std::shared_ptr<RewardItemData> originalItem = std::make_shared<RewardItemData>();
    const THWantedItem* targetItem = nullptr;
    std::int32_t maxItemCount = 0;
    std::int32_t exchangeMedalCount = 0;
};

/// Opens the popup for a template, and tells it of each exchange.
class OpenExchangeWantedMark : public engine::Component {
    ENGINE_CLASS(OpenExchangeWantedMark, engine::Component)

public:
    void Open(std::shared_ptr<MyItemData> item, std::int32_t count);
    void OnRefresh() { onRefresh.Call(); }

private:
    engine::BoundEvent<> onRefresh;
};

} // namespace game
