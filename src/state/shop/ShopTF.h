/// What the shop offers and what the player has bought; the purchase of goods, and of more room in the inventories.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/server/ShopRecords.h"
#include "records/server/WealthRecords.h"

#include <functional>

namespace game {

struct BuyGoodsResponse;
struct BuyPopupData;
struct GetGoodsListResponse;
struct LoginResponse;
struct ShopPopupResponse;
struct THInvenExtend;

class ShopTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(ShopTF, ListeningComponent)

public:
    using GoodsRef = std::shared_ptr<ShopGoodsInfo>;
    using Package = std::vector<std::shared_ptr<ShopPackageInfo>>;
    using Callback = std::function<void()>;

    // The lists. What isn't in them is null.

    /// Within the request's cool-time nothing is sent, unless `forcibly`, and the callback hears false. Either way
    /// RefreshShop is raised.
    void RequestGoodsList(bool forcibly, std::function<void(bool succeeded)> callback = nullptr);
    /// Sends nothing before the player has entered the lobby; nor within the cool-time, unless `forcibly`.
    static void RequestCheckRMReward(bool forcibly);
    const std::string& goodsListVersion() const { return m_goodsListVersion; }
    const std::string& noticeCoinListVersion() const { return m_noticeCoinListVersion; }
    const RecordList<ShopGoodsInfo>& goodsList() const { return m_goodsList; }
    const RecordList<NoticeCoinInfo>& noticeCoinList() const { return m_noticeCoinList; }
    const RecordList<ShopBonusInfo>& bonusList() const { return m_bonusList; }
    /// The personal offers.
    const RecordList<ShopPopupInfo>& popupGoods() const { return m_popupGoods; }

    std::vector<GoodsRef> GetShopGoodsListForDisplay(TableEnum::GoodsCategory category) const;
    GoodsRef GetShopGoodsInfo(std::int32_t goodsId) const;
    /// Holds until the next list of goods.
    const Package* GetShopPackageList(std::int32_t packageID) const;
    std::shared_ptr<ShopPopupInfo> GetPopupItem(std::int32_t goodsId) const;
    /// The offer that ends first, of those that hold. The offers stay in that order.
    std::shared_ptr<ShopPopupInfo> GetPopupItemByRemainTime();
    std::shared_ptr<ShopBonusInfo> GetBonusItem(std::int32_t bonusId) const;

    std::shared_ptr<PurchaseHistoryInfo> GetPurchaseHistory(std::int32_t goodsId) const;
    bool ExistPurchaseHistory(std::int32_t goodsId) const { return GetPurchaseHistory(goodsId) != nullptr; }
    /// How often they were bought since their limit was last reset.
    std::int32_t GetShopGoodsBuyCount(const GoodsRef& goods) const;
    /// The seconds until it is reset again; 0 where the calendar doesn't say.
    static std::int64_t GetResetRemainTime(const GoodsRef& goods);

    // Checks. Null goods fail them.

    /// Goods whose sale starts later today are listed already.
    bool CheckShopGoodsForDisplay(const GoodsRef& goods) const;
    bool CheckShopGoodsForBuying(const GoodsRef& goods, bool showPopup) const;
    static bool CheckPrice(const GoodsRef& goods, bool showPopup);
    /// The callback runs when the player closes the popup.
    static bool CheckSaleTime(const GoodsRef& goods, bool showPopup, Callback callback = {});
    static bool CheckEventStartTime(const GoodsRef& goods);
    static bool CheckEventEndTime(const GoodsRef& goods);
    static bool IsSaleToday(const GoodsRef& goods);
    bool CheckBuyCount(const GoodsRef& goods) const;
    /// Whether there is room for them. If there isn't, the player is always told.
    static bool CheckEnableReward(const GoodsRef& goods);
    bool CheckBuyPersonalItem(std::int32_t goodsId) const;
    /// True when the goods hold a daily delivery that the account has already.
    bool CheckDuplicateTermServer(const GoodsRef& goods) const;
    // Season points are sold until the season is complete, and only to those who have the premium pass.
    static bool CheckBuySeasonPassPoint(const GoodsRef& goods);
    static bool CheckBuySeasonPremiumPass(const GoodsRef& goods);

    // The purchase, in the order of its steps.

    /// `confirmCallback` runs before the server has answered. Without `doBuying` the purchase is the caller's.
    void ShowBuyPopup(const GoodsRef& goods, Callback confirmCallback, Callback cancelCallback, bool doBuying);
    void ShowBuySeasonPassPointPopup(const GoodsRef& goods, Callback confirmCallback, Callback cancelCallback,
                                     bool doBuying);
    /// For the popup's button. A guest who is warned may still go on, which runs `nextAction`.
    bool EnableBuy(const BuyPopupData& data, bool showPopup, Callback nextAction) const;
    /// A guest would lose a timed effect with the device. The warning comes once on each device.
    bool NeedGuestWarning(const BuyPopupData& data) const;
    void OnConfirmBuyPopup(const GoodsRef& goods);
    void RequestBuyGoods(std::int32_t goodsId, std::function<void(const BuyGoodsResponse&)> callback = nullptr);
    static void OnCompleteBuy(const GoodsRef& goods, const RecordList<RewardInfo>& rewards);
    static void ShowShopResultPopup(const GoodsRef& goods, const RecordList<RewardInfo>& rewards);
    static std::string GetShopResultMessage(const ShopGoodsInfo& goods, const RecordList<RewardInfo>& rewards);

    // More room in an inventory. The callbacks of an extension run when it has been bought.

    static void ShowInventoryFullPopup(TableEnum::InvenType invenType, Callback onClickMoveToInven = {},
                                       Callback onClickExtend = {}, Callback onClickNo = {});
    /// The next step that can be bought; null when the inventory can't grow.
    static const THInvenExtend* GetExtendTableItem(TableEnum::InvenType invenType);
    static void ShowExtendInventoryPopup(const THInvenExtend* invenExtendData, Callback callback = {});
    static void ShowExtendInventoryDisablePopup();
    /// Tells the player of a lack.
    static bool CheckCost(const THInvenExtend* invenExtendData);
    static void RequestExtendMedalInventory(const THInvenExtend* invenExtendData, Callback callback = {});
    static void RequestExtendItemInventory(const THInvenExtend* invenExtendData, Callback callback = {});

    /// The offer that the shop's banner shows next. Whoever shows it clears it.
    std::shared_ptr<ShopPopupInfo> openPopupInfo;
    /// The odds that the gacha's popup has fetched, by pick id.
    static inline std::unordered_map<std::int32_t, std::shared_ptr<RandomPickNoticeInfoData>> responseData;

protected:
    void OnDestroy() override;

private:
    /// The timed effects, as keys of THSkillAbility, that goods of this type and value hold.
    std::vector<std::int32_t> AbilitiesIn(TableEnum::ItemType type, std::int32_t value) const;
    Callback ConfirmStep(const GoodsRef& goods, Callback confirmCallback, bool doBuying);
    void SetPurchaseHistory(const std::shared_ptr<PurchaseHistoryInfos>& history);

    void OnRecvGoodsList(const GetGoodsListResponse& response);
    void OnRecvBuyGoods(const BuyGoodsResponse& response);
    void OnRecvLogin(const LoginResponse& response);
    void OnRecvShopPopup(const ShopPopupResponse& response);

    std::string m_goodsListVersion;
    std::string m_noticeCoinListVersion;
    RecordList<ShopGoodsInfo> m_goodsList;
    RecordList<NoticeCoinInfo> m_noticeCoinList;
    RecordList<ShopBonusInfo> m_bonusList;
    RecordList<ShopPopupInfo> m_popupGoods;
    std::unordered_map<std::int32_t, Package> m_packageList;
    std::unordered_map<std::int32_t, std::shared_ptr<PurchaseHistoryInfo>> m_purchaseHistoryList;
};

} // namespace game
