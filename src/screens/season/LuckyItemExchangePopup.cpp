#include "screens/season/LuckyItemExchangePopup.h"

#include "core/util/GameConfig.h"
#include "net/packets/EventPackets.h"
#include "records/items/ItemData.h"
#include "records/medals/MedalData.h"
#include "screens/gacha/GachaInfoTapPopup.h"
#include "screens/season/TreasurePassUI.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "state/inventory/MedalInven.h"
#include "state/season/SeasonPassTF.h"
#include "state/shop/ShopTF.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/newmark/NewMarkEventManager.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/popups/RewardPopup.h"

namespace game {

CLASS_TABLE(LuckyItemExchangePopup, NEEDED_FIELD(pointItemPrefabParts), NEEDED_FIELD(exchangeItemPrefabParts),
            FIELD(guideText), FIELD(exchangeMedalCountText), FIELD(notEnoughText), NEEDED_FIELD(exchangeButton),
            FIELD(showHasExchangeCount), FIELD(hideHasExchangeCount), FIELD(showPossibleToExchange),
            FIELD(hidePossibleToExchange), FIELD(showPossibleToGrade), FIELD(hidePossibleToGrade), METHOD(SetUI),
            METHOD(OnClickDecreaseUsed), METHOD(OnClickIncreaseUsed), METHOD(OnClickSetUsedMax),
            METHOD(OnClickOpenGachaInfoPopup), METHOD(OnClickExchange))

namespace {

bool IsLuckyMedal(const std::shared_ptr<PostReward>& reward) {
    return reward && static_cast<TableEnum::ItemType>(reward->aType) == TableEnum::ItemType::Char;
}

/// An empty record for what isn't known.
std::shared_ptr<BaseItemData> LuckyItemOf(const std::shared_ptr<PostReward>& reward) {
    if (IsLuckyMedal(reward)) {
        const auto character = std::make_shared<CharacterData>();
        character->SetCharacterID(reward->aID);
        return character;
    }
    const auto item = std::make_shared<RewardItemData>();
    if (!reward) return item;
    if (static_cast<TableEnum::ItemType>(reward->aType) != TableEnum::ItemType::Shop_Bonus)
        item->Set(reward->aID, 0, reward->aQty);
    else if (const auto bonus = Holder<ShopTF>().GetBonusItem(reward->aID))
        item->Set(bonus->itemValue, 0, bonus->totalQty());
    return item;
}

/// A cell has a label for each kind of record.
void WriteAmountOn(MyItemSimplePrefabParts& icon, const std::string& text) {
    for (const auto& label : icon.Owner().GetComponentsInChildren<Parts::Quantity>(engine::Search::WithInactive))
        label->Set(text);
}

} // namespace

engine::Routine LuckyItemExchangePopup::Open(Action onRefresh) {
    const engine::Ref<LuckyItemExchangePopup> popup =
        co_await CreateUIViewAsyncOperation<LuckyItemExchangePopup>::Start();
    if (!popup) co_return;
    popup->onRefresh = std::move(onRefresh);
    popup->SetUI();
    popup->Open();
}

void LuckyItemExchangePopup::SetUI() {
    SPASS_FULLRANK_POINT = SundriesFunc::GetGameConfigInt("SPASS_FULLRANK_POINT", SPASS_FULLRANK_POINT);
    SetPrefabParts();
}

void LuckyItemExchangePopup::SetPrefabParts() {
    const SeasonPassTF& season = Holder<SeasonPassTF>();
    pointItemData = ExchangePointsAsReward();
    exchangeItemData = LuckyItemOf(season.exchangeRewardInfo());
    ShowEitherObjects(season.seasonComplete(), showPossibleToGrade, hidePossibleToGrade);
    Refresh(0);
}

void LuckyItemExchangePopup::Refresh(std::int32_t count) {
    // Past the holders: they would set their record again in their first frame, over the amounts written here.
    pointItemPrefabParts->PartsComponent()->SetData(pointItemData);
    exchangeItemPrefabParts->PartsComponent()->SetData(exchangeItemData);
    SetMaxExchangeItemCount();
    SetExchangeItemCount(count);
}

void LuckyItemExchangePopup::SetMaxExchangeItemCount() {
    const SeasonPassTF& season = Holder<SeasonPassTF>();
    const std::int32_t room = IsLuckyMedal(season.exchangeRewardInfo()) ? InvenTF::Medals()->GetEmptySpace()
                                                                        : InvenTF::Items()->GetEmptySpace();
    const std::int32_t affordable = SPASS_FULLRANK_POINT > 0 ? season.userExchangePoint() / SPASS_FULLRANK_POINT : 0;
    maxItemCount = std::max(0, std::min(affordable, room));

    ShowEitherObjects(maxItemCount > 0, showPossibleToExchange, hidePossibleToExchange);
    if (room == 0)
        Parts::SetTextKey(notEnoughText, "SPASS_INVEN_FULL_MSG");
    else if (maxItemCount == 0)
        Parts::SetTextKey(notEnoughText, "SPASS_NOT_ENOUGH", {SPASS_FULLRANK_POINT - season.userExchangePoint()});
}

void LuckyItemExchangePopup::SetExchangeItemCount(std::int32_t count) {
    exchangeMedalCount = std::clamp(count, std::min(1, maxItemCount), maxItemCount);

    const std::int32_t points = Holder<SeasonPassTF>().userExchangePoint();
    WriteAmountOn(*pointItemPrefabParts,
                  points >= SPASS_FULLRANK_POINT
                      ? engine::Format("{0}/{1}", points, SPASS_FULLRANK_POINT * exchangeMedalCount)
                      : engine::Format("<color=#ff0000>{0}</color>/{1}", points, SPASS_FULLRANK_POINT));
    WriteAmountOn(*exchangeItemPrefabParts, std::to_string(exchangeMedalCount));
    Parts::SetText(exchangeMedalCountText, std::to_string(exchangeMedalCount));
    Parts::SetTextKey(guideText, "SPASS_FULLRANK_MSG", {SPASS_FULLRANK_POINT});

    ShowEitherObjects(exchangeMedalCount > 0, showHasExchangeCount, hideHasExchangeCount);
    exchangeButton->SetInteractable(exchangeMedalCount > 0);
}

void LuckyItemExchangePopup::OnClickOpenGachaInfoPopup() {
    const auto item = std::dynamic_pointer_cast<RewardItemData>(exchangeItemData);
    if (!BaseItemData::Has(item)) return;
    engine::AsyncStepExecutor::Start(
        GachaInfoTapPopup::OpenView(item->ItemID(), std::string(item->ItemListData()->name)));
}

void LuckyItemExchangePopup::OnClickExchange() {
    if (exchangeMedalCount < 1) return;
    const auto onReply = [self = engine::Ref<LuckyItemExchangePopup>(this)](
                             bool succeeded, const ExchangeSeasonPointResponse& response) {
        if (!self) return;
        if (succeeded)
            self->OnExchanged(response);
        else
            self->Close();
    };
    Holder<SeasonPassTF>().RequestExchangeSeasonPoint(exchangeMedalCount, onReply);
}

void LuckyItemExchangePopup::OnExchanged(const ExchangeSeasonPointResponse& response) {
    const auto onConfirmed = [this] {
        SetUI();
        onRefresh();
        NewMarkEventManager::Dispatch();
    };
    RewardPopup::ShowRewards("", "", response.rewards, {this, onConfirmed}, {});
}

} // namespace game
