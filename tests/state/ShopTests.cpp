/*
 * These tests drive the shop's state holder through a fake server: the fixture's constructor
 * answers one goods list, and the tests then list, refuse or buy from it. A purchase runs from the
 * popup through the local checks to a BuyGoods request, and its reply changes the money that the
 * next purchase is checked against. Time matters throughout, since sale periods, personal offers
 * and purchase limits are all compared with the fixture's clock. Message boxes are read as
 * "title/message", and an empty command list shows that a refusal never reached the server.
 */
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "tests/state/HoldersFixture.h"

namespace game {
namespace {

class Shop : public HoldersFixture {
protected:
    // The name is used twice, as the popup to load and as the head of its layout text, so a
    // derived fixture can swap the popup and keep the same button. The body can already use
    // m_shop, because the member's initializer runs after the base constructor and before it.
    explicit Shop(const std::string& popup = "BuyPopup")
        : HoldersFixture(popup, popup + R"( { positiveButton = @Buy, positiveButtonText = @Buy }
                                           object Buy { Label {} LocalizeMeshText {} })") {
        m_shop->RequestGoodsList(true);
        // The goods differ in what decides whether they are listed. 2 starts at 1700010000, later
        // the same day, while 3 starts on the next one; 4 has ended. 5 and 6 have callType 1 and
        // depend on their popupGoods entry, whose vlt has run out for 6 but not for 5. 8 finds its
        // contents through goodsValue 70, the packID of two rows.
        m_server.Reply(R"({"shopVersion": "v1", "shopGoods": [
            {"goodsId": 1, "category": 4, "sort": 9, "name": "Purse", "goodsType": 400, "goodsValue": 2,
             "priceType": 1, "price": 5000, "priceSale": 600, "startTime": 978274800, "endTime": 4102412400},
            {"goodsId": 2, "category": 4, "sort": 1, "priceType": 1, "startTime": 1700010000, "endTime": 1800000000},
            {"goodsId": 3, "category": 4, "priceType": 1, "startTime": 1700100000, "endTime": 1800000000},
            {"goodsId": 4, "category": 4, "priceType": 1, "startTime": 1, "endTime": 1700006400},
            {"goodsId": 5, "category": 4, "sort": 5, "callType": 1, "startTime": 1, "endTime": 1800000000},
            {"goodsId": 6, "category": 4, "callType": 1, "startTime": 1, "endTime": 1800000000},
            {"goodsId": 7, "category": 3, "goodsType": 600, "priceType": 1, "startTime": 1, "endTime": 1800000000},
            {"goodsId": 8, "category": 7, "name": "Club", "goodsType": 1000, "goodsValue": 70, "priceType": 1,
             "startTime": 1, "endTime": 1800000000}],
            "packItemList": [{"packID": 70, "itemType": 400}, {"packID": 70, "itemType": 801, "itemValue": 9021}],
            "popupGoods": [{"gID": 5, "vlt": 1700007000}, {"gID": 6, "vlt": 1700006400}]})");
    }

    Numbers Shown() const {
        return Each(m_shop->GetShopGoodsListForDisplay(TableEnum::GoodsCategory::Item), &ShopGoodsInfo::goodsId);
    }
    /// Opens the popup and presses its button. Tells its title.
    std::string Buy(std::int32_t goodsId) {
        m_shop->ShowBuyPopup(m_shop->GetShopGoodsInfo(goodsId), nullptr, nullptr, true);
        Pass(1.0);
        // The wait before this gives the popup time to open. A purchase that is stopped earlier
        // leaves none, and "-" tells the two apart.
        const engine::Ref<MessageBox> popup = MessageBox::openedView();
        if (!popup) return "-";
        // Copied before the click, which may close the popup.
        const std::string title = popup->title();
        popup->OnClickPositiveButton();
        return title;
    }

    const engine::Ref<ShopTF> m_shop = FindHolder<ShopTF>();
};

TEST_F(Shop, ListsWhatIsOnSaleTodayAndKeepsWhatAReplyLeavesOut) {
    // The order follows sort, not the ID: 1 for goods 2, 5 for goods 5 and 9 for goods 1.
    EXPECT_EQ(Shown(), (Numbers{2, 5, 1}));
    m_shop->RequestGoodsList(true);
    EXPECT_EQ(m_server.LastBody(), R"({"shopVersion":"v1","coinVersion":""})");
    // A reply without shopGoods or packItemList keeps the old ones, but one without popupGoods
    // ends the personal offers, so 5 disappears.
    m_server.Reply(R"({"shopVersion": "v2"})");
    EXPECT_EQ(Shown(), (Numbers{2, 1})) << "only the personal offers go";
    EXPECT_TRUE(m_shop->GetShopPackageList(70));
}

TEST_F(Shop, TellsWhyGoodsCantBeBought) {
    // Goods 2 are listed all day but can't be bought before their hour, so being listed doesn't
    // mean being for sale.
    const std::pair<std::int32_t, const char*> refusals[] = {{2, "SHOP_CASH_BUY_POP_TITLE/SHOP_DAILY_BUY_COUNT_5"},
                                                             {4, "SHOP_CASH_BUY_POP_TITLE/SHOP_BUY_FAIL_4"},
                                                             {7, "BUY_POP_TITLE/INVEN_FULL_MSG_QZ"}};
    for (const auto& [goodsId, box] : refusals) {
        m_shop->OnConfirmBuyPopup(m_shop->GetShopGoodsInfo(goodsId));
        // The box about the full inventory offers a choice and has to be declined; the other two
        // are merely acknowledged.
        EXPECT_EQ(goodsId == 7 ? Decline() : Answer(), box);
    }
    EXPECT_EQ(m_server.Commands(), Commands{});
}

TEST_F(Shop, LimitsAreResetByTheCalendar) {
    // 1699920000 is exactly one day before 1700006400, the moment at which goods 4 ended.
    m_server.Deliver("BuyGoods",
                     R"({"purHisInfo": {"purHis": [{"goodsId": 1, "buyCount": 2, "lastBuyTime": 1699920000}]}})");
    const auto goods = m_shop->GetShopGoodsInfo(1);
    // The two purchases in the history meet a limit of two, so the answer depends on whether the
    // reset type has already cleared them. Type 1 has by the next day; 7, 30 and 60 have not.
    goods->buyCount = 2;
    for (const auto& [resetType, mayBuy] : {std::pair{1, true}, {7, false}, {30, false}, {60, false}}) {
        goods->resetType = resetType;
        EXPECT_EQ(m_shop->CheckBuyCount(goods), mayBuy) << "bought yesterday, reset type " << resetType;
    }
}

TEST_F(Shop, APurchaseAsksPaysAndTells) {
    EXPECT_EQ(Buy(1), "Purse");
    EXPECT_EQ(m_server.LastBody(), R"({"goodsId":1,"shopVersion":"v1"})");
    // This leaves 400 gold, less than even the sale price of 600, so the next purchase ends in a
    // box and sends nothing.
    m_server.Reply(R"({"gold": 400})");
    EXPECT_EQ(Answer(), "Purse/SHOP_COMPLETE_2");

    Buy(1);
    EXPECT_EQ(Decline(), "SHOP_BUY_LACK_TITLE/SHOP_BUY_LACK_1");
    EXPECT_EQ(m_server.Commands(), Commands{});
}

class ShopOfPackages : public Shop {
protected:
    ShopOfPackages() : Shop("ShopPackagePopup") {}
};

TEST_F(ShopOfPackages, AGuestIsWarnedOnceOfATimedEffect) {
    Buy(8);
    EXPECT_EQ(m_server.Commands(), Commands{});
    // Declining to connect the account doesn't cancel the purchase: it sends the first BuyGoods.
    // The second Buy sends its own without another warning, which makes two.
    EXPECT_EQ(Decline(), "ACCOUNT_CONNECT_GUEST_POP_TITLE/ACCOUNT_CONNECT_GUEST_POP_MSG");
    Buy(8);
    EXPECT_EQ(m_server.Commands(), (Commands{"BuyGoods", "BuyGoods"}));

    EXPECT_FALSE(m_shop->CheckDuplicateTermServer(m_shop->GetShopGoodsInfo(8)));
    // 9021 is the itemValue of a row in package 70. Once the reply lists it as running, the
    // package counts as a duplicate.
    m_server.Reply(R"({"userPeriodSkillList": [{"id": 9021}]})");
    EXPECT_TRUE(m_shop->CheckDuplicateTermServer(m_shop->GetShopGoodsInfo(8)));
}

TEST_F(Shop, AFullInventoryOffersItsNextStepIfThereIsOne) {
    for (const auto& [type, capacity] : {std::pair{1, "maxMedalCnt"}, {2, "maxInvenCnt"}}) {
        const auto extensionTo = [&](int size) {
            // Doubled braces are literal ones for Format. The first round gives {"invenType": 1,
            // "maxMedalCnt": 50, "gold": 1000}.
            return engine::Format(R"({{"invenType": {0}, "{1}": {2}, "gold": 1000}})", type, capacity, size);
        };
        int extensions = 0;
        const auto tellFull = [&] {
            ShopTF::ShowInventoryFullPopup(static_cast<TableEnum::InvenType>(type), nullptr, [&] { ++extensions; });
        };
        m_server.Deliver("ExpandInventory", extensionTo(50));
        tellFull();
        // The extra button leads to a second box, and accepting that one sends the request. The
        // callback has to wait for the reply, so the count is still 0 in between.
        Answer(&MessageBox::CloseByExtraButton);
        EXPECT_TRUE(Answer().starts_with("QZ_INVEN_TITLE_ADD/"));
        EXPECT_EQ(m_server.LastBody(), engine::Format(R"({{"invenType":{0}}})", type));
        EXPECT_EQ(extensions, 0);
        m_server.Reply(extensionTo(100));
        EXPECT_EQ(extensions, 1);

        tellFull();
        Pass(1.0);
        // At 100 there is no further step, so the extra button has nothing to do and returns
        // false.
        EXPECT_FALSE(MessageBox::openedView()->CloseByExtraButton());
        // The box is still open and would otherwise be found by the next round.
        MessageBox::Clear();
    }
}

} // namespace
} // namespace game
