// The shop and the gacha. The odds that players are told are worked out from the weights that the draws use.
//
// In the table, a sale's start and end are empty for goods that are always there, or else count hours from the
// beginning of the week, in which such a sale is held anew. A personal offer is made once, to a player who buys the
// goods that its `callValue` names. While it holds, the first login of a day shows it; with `callType` 1 the arena does
// so too, once.

#include "engine/base/NumberParse.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/PvpPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/ShopPackets.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Draws.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/DoubledPurchase.h"
#include "sample/servers/game/rules/RunningEffects.h"
#include "sample/servers/game/rules/SeasonPass.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/ShopRows.h"

namespace standin {

using namespace game;

namespace {

// Lists the shop's goods and the odds of its draws, sells the goods, and keeps each player's
// purchases and personal offers. The lists are sent again only when the client's version differs
// from the one made from the week, and a purchase must name the current version. BuyGoods checks
// the offer, version and time of sale, then makes new offers, counts the purchase, takes the price
// and delivers. Purchases is the state that these steps share with the handlers for login and
// arena, which tell the player of counts and offers.
constexpr const char* GoodsListOutOfDate = "E0042000";
constexpr const char* GoodsNotOnSale = "SHOP_BUY_FAIL_4";
constexpr const char* GoodsSoldOut = "SHOP_DAILY_BUY_COUNT_3";
constexpr std::int32_t OfferForArena = 1;

// The history has one entry for each of the goods, with a count, and loses it when the limit is
// reset. Offers stay in their list for good, since MakeOffers knows by them what has been offered
// before.
struct Purchases {
    ENGINE_RECORD(Purchases)

    std::vector<PurchaseHistoryInfo> history;
    std::vector<ShopPopupInfo> offers; ///< also those that have run out
    std::int64_t offersShownUntil = 0; ///< by logins: the end of the day in which one did so
    // Keys of the goods whose offers the arena has already shown.
    std::vector<std::int32_t> offersShownInArena;
    std::int32_t seasonNo = 0; ///< that the limits of a season are counted in
};
CLASS_TABLE(Purchases, FIELD(history), FIELD(offers), FIELD(offersShownUntil), FIELD(offersShownInArena),
            FIELD(seasonNo))

// The lists

/// The lists change with the week.
std::string ShopVersion(const Call& call) {
    // The same text serves as the version of the goods, the picks and the odds, so all three are
    // fetched anew once the week's start has moved.
    return std::to_string(Calendar::At(call.now).weekStart);
}

// A text of "24" gives the week's start plus 86,400 seconds. A text that yields no number, such as
// an empty one, gives `always`, which the caller picks to suit a start or an end.
std::int64_t TimeOfSale(const Call& call, std::string_view hours, std::int64_t always) {
    const std::optional<std::int64_t> count = engine::ParseInt64(hours);
    return count ? Calendar::At(call.now).weekStart + *count * 3600 : always;
}

// BuyGoods uses this description too, so the times and the price it goes by are made in the same
// way as those the client was shown.
ShopGoodsInfo DescribeGoods(const Call& call, const THShop& row) {
    ShopGoodsInfo goods;
    goods.goodsId = row.key;
    goods.category = static_cast<std::int32_t>(row.category);
    goods.icon = row.Icon;
    goods.name = row.name;
    goods.tagName = row.tagName;
    goods.tagBonus = row.tagBonus;
    goods.desc = row.desc;
    goods.goodsType = static_cast<std::int32_t>(row.goodsType);
    goods.goodsValue = row.goodsValue;
    goods.goodsQty = row.goodsQty;
    goods.priceType = row.priceType;
    goods.price = row.price;
    goods.priceSale = row.priceSale;
    goods.coinItemID = row.coinItemID;
    goods.coinItemCount = row.coinItemCount;
    // A count of 0 stands for goods without a limit, as CountPurchase reads it.
    goods.buyCount = row.dailyBuyCount;
    goods.resetType = static_cast<std::int32_t>(row.dailyCount);
    goods.appointPickID = row.appointPickID;
    goods.appointPickCount = row.appointPickCount;
    goods.sellType = row.sellType;
    goods.callType = row.callType;
    goods.sort = row.sort;
    goods.startTime = TimeOfSale(call, row.startTime, ShopGoodsInfo::InfinityEventStartTime);
    goods.endTime = TimeOfSale(call, row.endTime, ShopGoodsInfo::InfinityEventEndTime);
    goods.actorID = row.actorID;
    goods.actionTemplate = row.actionPrefab;
    goods.bannerImg = row.bannerImg;
    goods.stepUpGroupID = row.stepUpGroupID;
    goods.stepUp = row.stepUp;
    goods.stepUpNextBuyGoodsID = row.stepUpNextBuyGoodsID;
    goods.bannerName = row.bannerName;
    goods.bannerDesc = row.bannerDesc;
    return goods;
}

/// Each pick that a draw uses, once.
std::vector<NoticeCoinInfo> PicksOfDraws(const Call& call) {
    std::vector<NoticeCoinInfo> picks;
    for (const THShop* row : call.tables.All<THShop>()) {
        if (row->category != TableEnum::GoodsCategory::RandomPick) continue;
        // Both the ordinary and the guaranteed pick of a draw are listed.
        for (const std::int32_t pickID : {row->goodsValue, row->appointPickID}) {
            // A 0 means that the goods name no such pick. The search through what was gathered so
            // far keeps a pick shared by several goods from being listed twice.
            if (pickID == 0 || std::ranges::count(picks, pickID, &NoticeCoinInfo::pickID) > 0) continue;
            // Taken before the entry is added, so the places run 0, 1, 2 in the order in which the
            // picks first turn up.
            const auto place = static_cast<std::int32_t>(picks.size());
            picks.push_back({pickID, place, "GACHA_PICK_" + std::to_string(pickID), std::string(row->Icon), pickID});
        }
    }
    return picks;
}

RecordList<ShopPopupInfo> OffersThatHold(Call& call) {
    // Works on a copy, because the stored list must keep the offers that have run out. An offer
    // whose end equals the present moment no longer holds, which is how TakeOffer ends one.
    std::vector<ShopPopupInfo> offers = call.Own<Purchases>().offers;
    std::erase_if(offers, [&](const ShopPopupInfo& offer) { return offer.vlt <= call.now; });
    return Shared(offers);
}

void GetGoodsList(Call& call, const GetGoodsListRequest& request, GetGoodsListResponse& reply) {
    reply.shopVersion = reply.coinVersion = ShopVersion(call);
    // Offers are sent whatever version the client has, as they can change within the week.
    reply.popupGoods = OffersThatHold(call);
    if (request.coinVersion != reply.coinVersion) reply.coinList = Shared(PicksOfDraws(call));
    // The two versions are compared apart from each other, so a client may get the picks without
    // the goods or the other way round. Packages go along with the goods.
    if (request.shopVersion == reply.shopVersion) return;

    std::vector<ShopGoodsInfo> goods;
    for (const THShop* row : call.tables.All<THShop>())
        goods.push_back(DescribeGoods(call, *row));
    reply.shopGoods = Shared(goods);
    std::vector<ShopPackageInfo> lines;
    for (const THPackage* row : call.tables.All<THPackage>())
        lines.push_back(
            {row->packID, row->sort, static_cast<std::int32_t>(row->itemType), row->itemValue, row->itemQty});
    reply.packItemList = Shared(lines);
}

// The odds

std::vector<const THRandomPick*> ResultsOfPick(const Call& call, std::int32_t pickID) {
    // Both the odds and the draws take their rows from here, so they speak of the same results.
    return call.tables.Where<THRandomPick>([=](const THRandomPick& row) { return row.pickID == pickID; });
}

/// A line for each result, and for a medal another that adds to its rank.
void GetPickNoticeList(Call& call, const GetPickNoticeListRequest& request, GetPickNoticeListResponse& reply) {
    reply.pickID = request.pickID;
    reply.pNoticeVer = ShopVersion(call);
    if (request.pNoticeVer == reply.pNoticeVer) return;

    const std::vector<const THRandomPick*> results = ResultsOfPick(call, request.pickID);
    double total = 0;
    for (const THRandomPick* result : results)
        total += result->prob;
    // Refuses a pick without results, and keeps the division below from having a total of 0.
    Require(total > 0);
    std::vector<RandomPickNoticeInfo> lines;
    for (const THRandomPick* result : results) {
        const bool isMedal = static_cast<Call::ItemType>(result->resultType) == Call::ItemType::Char;
        RandomPickNoticeInfo line;
        line.nKey = result->key;
        line.pickID = result->pickID;
        line.retTy = result->resultType;
        line.labTy = isMedal ? TableEnum::lableType::Medal : TableEnum::lableType::Item;
        line.gr = isMedal ? static_cast<std::int32_t>(call.RowOf<THCharList>(result->resultValue).rank) : 0;
        line.val = result->resultValue;
        // Weights of 1, 1 and 2 give 250,000, 250,000 and 500,000 millionths. Each line is rounded
        // by itself, so the sum may be slightly off: three equal weights give 333,333 each,
        // 999,999 together.
        line.prob = static_cast<std::int32_t>(std::lround(result->prob * 1'000'000.0 / total));
        line.qty = result->resultQty;
        lines.push_back(line);
        // The line above has been copied into the list already, so this changes only the second
        // copy, which is added for medals alone.
        line.labTy = TableEnum::lableType::Grade;
        if (isMedal) lines.push_back(line);
    }
    reply.pNotices = Shared(lines);
}

// Limits

/// The caller's purchases, without those whose limit has been reset since.
std::vector<PurchaseHistoryInfo>& PurchasesThatCount(Call& call) {
    Purchases& own = call.Own<Purchases>();
    const std::int32_t seasonNo = ProgressInSeason(call).seasonNo;
    // Stores the present season and compares it with the former one in a single step. Only the
    // first call after a change sees a new season, so the purchases limited by season have to be
    // removed in this same call.
    const bool isNewSeason = std::exchange(own.seasonNo, seasonNo) != seasonNo;
    const Calendar today = Calendar::At(call.now);
    std::erase_if(own.history, [&](const PurchaseHistoryInfo& purchase) {
        using enum TableEnum::ShopGoodsResetType;
        const auto* row = call.tables.Find<THShop>(purchase.goodsId);
        // Goods that are no longer in the table count as never reset, so their entries stay.
        const TableEnum::ShopGoodsResetType reset = row ? row->dailyCount : None;
        // The time of the last purchase decides: an entry is dropped whole once its day, week or
        // month is not the present one, and the count then starts from nothing.
        const Calendar then = Calendar::At(purchase.lastBuyTime);
        return (reset == Daily && then.midnight != today.midnight) ||
               (reset == Weekly && then.weekStart != today.weekStart) ||
               (reset == Monthly && then.monthEnd != today.monthEnd) || (reset == Season && isNewSeason);
    });
    return own.history;
}

// Goes through PurchasesThatCount, so the client is not told of counts whose limit has been reset.
std::shared_ptr<PurchaseHistoryInfos> TellOfPurchases(Call& call) {
    return std::make_shared<PurchaseHistoryInfos>(Shared(PurchasesThatCount(call)));
}

/// Refuses goods whose limit is used up, and a step before those that lead to it.
void CountPurchase(Call& call, const THShop& row) {
    std::vector<PurchaseHistoryInfo>& history = PurchasesThatCount(call);
    const auto leadsHere = [&](const THShop& step) { return step.stepUpNextBuyGoodsID == row.key; };
    // Each of the goods that names this one as its next step must be in the history. Goods that no
    // other leads to pass freely. As a reset removes entries, an earlier step whose limit was
    // reset has to be bought again first.
    for (const THShop* step : call.tables.Where<THShop>(leadsHere))
        Require(std::ranges::count(history, step->key, &PurchaseHistoryInfo::goodsId) > 0, GoodsListOutOfDate);
    auto purchase = std::ranges::find(history, row.key, &PurchaseHistoryInfo::goodsId);
    // Inserting may move the entries, so the iterator is taken from what `insert` returns. The new
    // entry starts with a count of 0.
    if (purchase == history.end()) purchase = history.insert(purchase, {.goodsId = row.key});
    // With a limit of 2, counts of 0 and 1 pass and a count of 2 is refused; a limit of 0 is none.
    Require(row.dailyBuyCount == 0 || purchase->buyCount < row.dailyBuyCount, GoodsSoldOut);
    ++purchase->buyCount;
    purchase->lastBuyTime = call.now;
}

// Buying

/// A personal offer ends with its purchase.
void TakeOffer(Call& call, const THShop& bought) {
    // Goods with callType 0 are no personal offer and need none to be bought.
    if (bought.callType == 0) return;
    std::vector<ShopPopupInfo>& offers = call.Own<Purchases>().offers;
    const auto offer = std::ranges::find(offers, bought.key, &ShopPopupInfo::gID);
    Require(offer != offers.end() && offer->vlt > call.now, GoodsNotOnSale);
    // The offer is ended but not removed: OffersThatHold leaves it out from this moment, while
    // MakeOffers still finds it and does not make it a second time.
    offer->vlt = call.now;
}

/// A purchase may bring personal offers.
void MakeOffers(Call& call, const THShop& bought) {
    // The search covers ended offers as well, so buying the same goods again neither renews an
    // offer nor prolongs it.
    std::vector<ShopPopupInfo>& offers = call.Own<Purchases>().offers;
    for (const THShop* row : call.tables.All<THShop>())
        if (row->callType != 0 && row->callValue == bought.key &&
            std::ranges::count(offers, row->key, &ShopPopupInfo::gID) == 0)
            offers.push_back({row->key, call.now + row->limitTime, std::string(row->popupImg), row->callType});
}

/// The last draws are from the guaranteed pick.
void DrawMedals(Call& call, const THShop& row) {
    // `left` counts down, so of ten draws with an appointPickCount of 1, the first nine use
    // goodsValue and only the last, with `left` at 1, uses appointPickID.
    for (std::int32_t left = row.goodsQty; left > 0; --left) {
        const std::int32_t pickID = left <= row.appointPickCount ? row.appointPickID : row.goodsValue;
        const THRandomPick& result = DrawRow(call, ResultsOfPick(call, pickID));
        call.Grant(static_cast<Call::ItemType>(result.resultType), result.resultValue, result.resultQty);
    }
    call.Count(Call::Goal::COUNT_GACHA, row.goodsQty);
}

// The category is looked at before the type, so a draw does not depend on goodsType. Doubling is
// asked for only on the last line, hence draws, the premium pass and effects do not use it up.
void Deliver(Call& call, const THShop& row) {
    if (row.category == TableEnum::GoodsCategory::RandomPick) return DrawMedals(call, row);
    // `exchange` sets the flag and yields its former value, so a player who already has the
    // premium pass in this season is refused.
    if (row.goodsType == Call::ItemType::Seasonpass_Premium)
        return Require(!std::exchange(ProgressInSeason(call).isPremium, true), GoodsSoldOut);
    if (row.goodsType == Call::ItemType::Shop_Ability) return StartEffect(call, row.goodsValue);
    call.Grant(row.goodsType, row.goodsValue, row.goodsQty * (UseDoubling(call, row.key) ? 2 : 1));
}

void BuyGoods(Call& call, const BuyGoodsRequest& request, BuyGoodsResponse& reply) {
    const auto& row = call.RowOf<THShop>(request.goodsId);
    TakeOffer(call, row); // says what is wrong more exactly than the list's age
    Require(request.shopVersion == ShopVersion(call), GoodsListOutOfDate);
    const ShopGoodsInfo goods = DescribeGoods(call, row);
    // The start belongs to the sale and the end does not: a sale that ends at hour 24 refuses a
    // purchase made exactly then.
    Require(call.now >= goods.startTime && call.now < goods.endTime, GoodsNotOnSale);
    MakeOffers(call, row);
    CountPurchase(call, row);
    // Goods that name a coin item are paid for with those tickets alone; the ordinary price
    // applies only to the others.
    if (row.coinItemID != 0)
        call.Pay(Call::ItemType::RandomPick_Ticket, row.coinItemID, row.coinItemCount);
    else
        call.Pay(goods.priceTypeAsEnum(), goods.GetPrice());
    Deliver(call, row);

    reply.goodsId = row.key;
    // Read after the purchase was counted and offers were made, so the reply shows the new count,
    // and the offers below include those this purchase brought.
    reply.purHisInfo = TellOfPurchases(call);
    reply.popupGoods = OffersThatHold(call);
    reply.eventSt = StatesOfDoubling(call);
}

void TellEffects(Call& call, const BuyGoodsRequest&, PeriodSkillInfoResponseBundle& reply) {
    reply.userPeriodSkillList = Shared(EffectsRunningNow(call));
}

void TellPurchases(Call& call, const LoginRequest&, LoginResponse& reply) {
    reply.purHisInfo = TellOfPurchases(call);
    reply.eventSt = StatesOfDoubling(call);
}

void TellOffers(Call& call, const LoginRequest&, ShopPopupResponse& reply) {
    // A reference, so that the assignment below reaches the player's record.
    std::int64_t& shownUntil = call.Own<Purchases>().offersShownUntil;
    if (call.now < shownUntil) return;
    reply.popup = OffersThatHold(call);
    // The day is used up only if there was something to show. After a login without offers, an
    // offer gained later that day still appears at the next login.
    if (!reply.popup.empty()) shownUntil = Calendar::At(call.now).midnight;
}

void TellArenaOffer(Call& call, const NonSyncPVPEnterLobbyRequest&, ShopPopupResponse& reply) {
    const RecordList<ShopPopupInfo> offers = OffersThatHold(call);
    std::vector<std::int32_t>& shown = call.Own<Purchases>().offersShownInArena;
    for (const auto& offer : offers) {
        // Offers of another kind do not set off the display, nor do those shown here before.
        // Without a new one for the arena the reply's popup is not set.
        if (offer->ctype != OfferForArena || std::ranges::count(shown, offer->gID) > 0) continue;
        shown.push_back(offer->gID);
        // One new arena offer is enough to show the whole list that holds, whatever the kind of
        // the others. The loop still runs on, so that all new arena offers are marked as shown
        // together.
        reply.popup = offers;
    }
}

} // namespace

void AddShopHandlers(Handlers& handlers) {
    handlers.Add(GetGoodsList);
    handlers.Add(GetPickNoticeList);
    handlers.Add(BuyGoods);
    // Answers the same request as BuyGoods with a reply of its own, since Deliver may have started
    // an effect. LoginRequest likewise has two handlers here, which fill different replies.
    handlers.Add(TellEffects);
    handlers.Add(TellPurchases);
    handlers.Add(TellOffers);
    handlers.Add(TellArenaOffer);
}

} // namespace standin
