/// Trades the points that were earned after the season's last grade for its lucky item.
#pragma once

#include "ui/framework/views/ViewController.h"
#include "ui/parts/Pieces.h"

namespace game {

class BaseItemData;
class InteractableOrNotButton;
class MyItemSimplePrefabParts;
struct ExchangeSeasonPointResponse;

class LuckyItemExchangePopup : public ViewControllerInModal {
    ENGINE_CLASS(LuckyItemExchangePopup, ViewControllerInModal)

public:
    using ViewControllerInModal::Open;
    /// `onRefresh` runs after each exchange.
    static engine::Routine Open(Action onRefresh);
    void SetUI();

    // For the template's buttons.
    void OnClickDecreaseUsed() { SetExchangeItemCount(exchangeMedalCount - 1); }
    void OnClickIncreaseUsed() { SetExchangeItemCount(exchangeMedalCount + 1); }
    void OnClickSetUsedMax() { SetExchangeItemCount(maxItemCount); }
    void OnClickOpenGachaInfoPopup();
    void OnClickExchange();

private:
    using Group = std::vector<Parts::ObjectRef>;

    void SetPrefabParts();
    void Refresh(std::int32_t count);
    void SetMaxExchangeItemCount();
    void SetExchangeItemCount(std::int32_t count);
    void OnExchanged(const ExchangeSeasonPointResponse& response);

    engine::Ref<MyItemSimplePrefabParts> pointItemPrefabParts;
    engine::Ref<MyItemSimplePrefabParts> exchangeItemPrefabParts;
    Parts::TextRef guideText;
    Parts::TextRef exchangeMedalCountText;
    Parts::TextRef notEnoughText;
    engine::Ref<InteractableOrNotButton> exchangeButton;
    Group showHasExchangeCount;
    Group hideHasExchangeCount;
    Group showPossibleToExchange;
    Group hidePossibleToExchange;
    Group showPossibleToGrade; // the season is complete
    Group hidePossibleToGrade;

    Action onRefresh;
    std::int32_t SPASS_FULLRANK_POINT = 99; // the price of one
    std::shared_ptr<BaseItemData> pointItemData;
    std::shared_ptr<BaseItemData> exchangeItemData;
    std::int32_t exchangeMedalCount = 0;
    std::int32_t maxItemCount = 0;
};

} // namespace game
