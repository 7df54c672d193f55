/*
 * Plays the shop, the gacha, the limited offers and the medal collection through scripts, and
 * checks both what the screens show and which commands reach the server. A test usually lists its
 * goods with Offer, opens a screen, and lets Play touch and await objects by name. Account changes
 * arrive through m_server.Deliver, mostly as the body of a BuyGoods reply. Where one test opens a
 * screen several times, it closes it after each round, so that names like ShopUI/Empty meet one
 * screen only. Counters that callbacks take by reference show how often a caller was told.
 */
#include "client/script/ObjectQuery.h"
#include "engine/objects/Instantiate.h"
#include "screens/collection/DictionaryUI.h"
#include "screens/collection/LegendaryCollectionUI.h"
#include "screens/gacha/GachaCoinPickPopup.h"
#include "screens/gacha/GachaInfoTapPopup.h"
#include "screens/gacha/GachaList.h"
#include "screens/shop/ShopBannerPopup.h"
#include "screens/shop/ShopUI.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/InvenTF.h"
#include "state/wealth/WealthTF.h"
#include "tests/screens/shop/ShopFixture.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {
namespace {

using enum TableEnum::GoodsCategory;
using engine::AsyncStepExecutor;
using ShopScreens = ShopFixture;

// With the fixture's 1,000 gold, a price of 1000 is just affordable and 1001 just isn't. The third
// case could be paid for, but its button is off. The expected count is the same for every key, so
// "back" too must buy at 1000.
TEST_F(ShopScreens, AKeyBuysOnlyWhatTheButtonWouldAndASecondTouchNothing) {
    const struct {
        std::int64_t price;
        bool isButtonOn;
        int purchases;
    } cases[] = {{1000, true, 1}, {1001, true, 0}, {1000, false, 0}};
    for (const char* key : {"key P", "key Return", "back"})
        for (const auto& [price, isButtonOn, purchases] : cases) {
            int bought = 0;
            BuyPopup::Show({.popupType = MessageBox::PopupType::Confirm,
                            .priceType = WealthType::Gold,
                            .price = price,
                            .confirmCallback = [&] { ++bought; },
                            .buyButtonInteratable = isButtonOn});
            Play("wait for BuyPopup\n wait 1s");
            // Taken before the key is pressed, because the popup may be closing afterwards and the
            // second press below still needs it.
            const engine::Ref<MessageBox> popup = MessageBox::openedView();
            Play(key);
            // The second confirmation goes straight to the popup, past any touch handling, and
            // must leave the count at 1.
            if (bought > 0 && popup) popup->OnClickPositiveButton();
            Pass(1.0);
            EXPECT_EQ(bought, purchases) << key << " at " << price;
            // Too high a price brings up a second box, whatever the key. It has to be declined
            // before the next round starts.
            if (price > 1000) Play("touch MessageBoxWithIcon/Negative\n wait gone MessageBoxWithIcon");
            // confirmCallback refers to the local counter of this round, so the popup must not
            // stay open into the next one.
            if (popup) popup->Close(Tween::No);
        }
}

TEST_F(ShopScreens, DoubleTouchesAskOnceAndBuyOnce) {
    Offer({Goods(1, Package)});
    OpenScreen("ShopUI");
    // The first round opens the purchase popup from the cell, the second confirms it.
    for (const std::string path : {"ShopCell", "BuyPopup/Positive"}) {
        Play("wait for " + path + "\n wait 1s");
        // In the second round this also proves that the double touch on the cell opened one popup
        // and not two.
        ASSERT_EQ(ObjectQuery::Find(path).size(), 1u);
        // The place is worked out once, so the second touch lands on the same spot even if the
        // first has already changed what lies there.
        const engine::Vector2 point = ObjectQuery::ReachFor(*ObjectQuery::Find(path).front()).point.value();
        m_player.Feed(engine::Format("touch {0} {1} for 1\n touch {0} {1} for 1", point.x, point.y));
    }
    Play("wait gone BuyPopup");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"BuyGoods"});
}

// Goods 1 is named by an event, which gives it the double mark, and grants ability 9021. One
// delivery then uses up the event and starts that ability, so the mark must go and the cell must
// say why it can't be bought.
TEST_F(ShopScreens, ACellKnowsOfADoubleRewardAndOfAnAbilityThatRunsAlready) {
    Offer({Goods(1, Package, R"("goodsType": 801, "goodsValue": 9021)")});
    // exVal is JSON within a JSON string, hence the escaped quotes. Its goodsID has to match the
    // goods offered above.
    m_server.Deliver("RenewTime", R"({"events": {"events": [{"eNo": 1, "eType": 6, "eTime": 4102412400, "eHour": 23,
        "eMin": 59, "exVal": "[{\"goodsID\": 1}]"}]}, "midnight": )" +
                                      std::to_string(ServerNow() + 3600) + "}");
    OpenScreen("ShopUI");
    Play("wait for ShopCell/Double\n wait for ShopCell/OnSale");
    // bCnt 1 records one purchase under event 1, and id 9021 is the goodsValue of the cell. Both
    // changes must reach a screen that is already open.
    m_server.Deliver("BuyGoods", R"({"eventSt": [{"eNo": 1, "exVal": "[{\"gID\": 1, \"bCnt\": 1}]"}],
        "userPeriodSkillList": [{"id": 9021, "expireTime": 4102412400}]})");
    Play("expect ShopCell/Why SPASS_KEY_BUY_TAG_2\n expect no ShopCell/Double");
}

// The player stands at 3950 points. Goods 1 adds 50 and reaches 4000, which still shows the plain
// description; goods 2 adds 51 and reaches 4001, which brings the warning.
TEST_F(ShopScreens, SeasonPointsThatGoPastTheLastGradeAreSoldAfterAWarning) {
    const std::string points = R"("goodsType": 400, "goodsValue": 8, "goodsQty": )";
    Offer({Goods(1, Package, points + "50"), Goods(2, Package, points + "51")});
    m_server.Deliver("BuyGoods", R"({"sp": {"spNo": 1, "spGrp": 1},
        "spInfo": {"nowSpNo": 1, "spNo": 1, "spPnt": 3950, "lastGrd": 110, "buyYN": 1}})");
    OpenScreen("ShopUI");
    Play(R"(touch ShopCell#1
            expect BuyPopup/Message GOODS_PICNIC_DESC
            touch BuyPopup/Negative
            wait gone BuyPopup
            touch ShopCell#2
            expect BuyPopup/Message POINT_BOOST_ALT_MSG
            expect BuyPopup/Negative POINT_BOOST_CANCEL)");
    // Neither declining the first popup nor reading the warning may send anything. The purchase
    // goes out only after Positive.
    EXPECT_TRUE(m_server.Commands().empty());
    Play("touch BuyPopup/Positive\n wait gone BuyPopup");
    EXPECT_EQ(m_server.LastBody(), R"({"goodsId":2,"shopVersion":""})");
}

TEST_F(ShopScreens, ALinkChoosesTheShopAndItsShelf) {
    Offer({});
    // Shop types are understood by name or by number, and an unknown one falls back to Lobby. In
    // the fourth row itemType 600 wins over the category Crystal and leads to Medal. An unknown
    // itemType ends at Item, while no parameters at all end at Package.
    const std::tuple<ViewParameters, ShopType, TableEnum::GoodsCategory> links[] = {
        {{}, ShopType::Lobby, Package},
        {{{"shopType", "PVP"}}, ShopType::PVP, Pvp},
        {{{"shopType", "3"}, {"category", "Item"}}, ShopType::Battle, Item},
        {{{"shopType", "?"}, {"category", "Crystal"}, {"itemType", "600"}}, ShopType::Lobby, Medal},
        {{{"itemType", "Shop_Bonus"}}, ShopType::Lobby, Package},
        {{{"itemType", "?"}}, ShopType::Lobby, Item},
    };
    for (const auto& [parameters, shopType, category] : links) {
        const engine::Ref<ShopUI> shop = OpenScreen("ShopUI", parameters)->As<ShopUI>();
        EXPECT_EQ(shop->GetDefinedData().curShopType, shopType);
        EXPECT_EQ(shop->GetDefinedData().curCategory, category);
        // Nothing was offered, so whichever shelf the link chose must say that it is empty.
        Play("expect ShopUI/Empty SHOP_EMPTY");
        shop->Close(Tween::No);
    }
}

TEST_F(ShopScreens, AShopThatLayOverABattleClosesAfterIt) {
    Offer({});
    // Pushed on the modal stack directly, without OpenScreen and with no other screen opened
    // first. Back must still be able to close it.
    UI::Manager::modal()->PushView(CreateUIView<ShopUI>(), Tween::No, ShowNow::Yes);
    Play("touch ShopUI/Back\n wait gone ShopUI within 5s");
}

TEST_F(ShopScreens, ACellFollowsTheTimesOfItsSale) {
    // Both goods turn at this one moment, three seconds ahead: the first begins its sale and the
    // second ends it.
    const std::int64_t start = TimeManager::Instance()->now() + 3;
    // Members given here replace the defaults of Goods. The second keeps the default startTime,
    // which is long past, so it is on sale when the screen opens.
    Offer({Goods(1, Package, engine::Format(R"("startTime": {0}, "endTime": {1})", start, start + 3600)),
           Goods(2, Package, engine::Format(R"("endTime": {0})", start))});
    OpenScreen("ShopUI");
    // Once the second cell has lost its end time, the shared moment has passed, so the first must
    // by then count towards its end and open the popup. The screen is never reopened in between.
    Play(R"(expect ShopCell#1/Why SHOP_DAILY_BUY_COUNT_5
            expect ShopCell#1/Until SHOP_TIME_START
            expect ShopCell#2/Until SHOP_TIME_END
            wait gone ShopCell#2/Until within 10s
            expect ShopCell#1/Until SHOP_TIME_END
            touch ShopCell#1
            wait for BuyPopup)");
}

// The count is the smallest 32-bit integer. Taken from the limit of 1 it would give 2147483649,
// which no longer fits in 32 bits, yet the cell must go on showing its limit text.
TEST_F(ShopScreens, ACellBearsAnyCountOfPurchases) {
    m_server.Deliver("BuyGoods", R"({"purHisInfo": {"purHis": [{"goodsId": 1, "buyCount": -2147483648}]}})");
    Offer({Goods(1, Package, R"("buyCount": 1)")});
    OpenScreen("ShopUI");
    Play("expect ShopCell/Limit SHOP_DAILY_BUY_COUNT_1");
}

TEST_F(ShopScreens, AnOfferThatIsLeftSaysWhereItWaitsUnlessItHasRunOut) {
    Offer({Goods(1, Package)});
    // With 600 seconds left, both ways of declining lead to the message about where the offer
    // waits. With 0 seconds left, Buy leads to the failure message instead.
    const struct {
        std::int64_t secondsLeft;
        const char* touches;
        const char* message;
    } cases[] = {
        {600, "touch ShopBannerPopup/Close", "POP_GOODS_INFO_MSG"},
        {600, "touch ShopBannerPopup/Buy\n touch BuyPopup/Negative", "POP_GOODS_INFO_MSG"},
        {0, "touch ShopBannerPopup/Buy", "SHOP_BUY_FAIL_4"},
    };
    for (const auto& [secondsLeft, touches, message] : cases) {
        int closings = 0;
        const ShopPopupInfo offer{1, ServerNow() + secondsLeft, "UI/BigPortrait/Noctuft"};
        AsyncStepExecutor::Start(ShopBannerPopup::Show(std::make_shared<ShopPopupInfo>(offer), [&] { ++closings; }));
        Play(touches);
        Play(std::string("expect MessageBox/Message ") + message);
        // While the offer still runs, the caller is told only after the message is dismissed. For
        // one that has run out, the caller has been told already when the message shows. Either
        // way the total below is 1.
        EXPECT_EQ(closings, secondsLeft > 0 ? 0 : 1);
        Play("touch MessageBox/Positive\n wait gone MessageBox\n expect no ShopBannerPopup");
        EXPECT_EQ(closings, 1);
    }
    EXPECT_TRUE(m_server.Commands().empty());
}

TEST_F(ShopScreens, WhoGoesForMoreCrystalsIsDoneWithTheOfferOnTheWayBack) {
    Offer({Goods(1, Package)});
    // Lies beneath the offer, so that the second way back has a screen to return to by its path.
    CreateUIView<ViewController>("EmptyBackgroundUI")->Open();
    for (const std::string wayBack : {"back", "open /EmptyBackgroundUI"}) {
        int closings = 0;
        const ShopPopupInfo offer{1, ServerNow() + 600, "UI/BigPortrait/Noctuft"};
        AsyncStepExecutor::Start(ShopBannerPopup::Show(std::make_shared<ShopPopupInfo>(offer), [&] { ++closings; }));
        Play("touch ShopBannerPopup/Buy\n wait for BuyPopup\n wait 1s");
        // Leaves for the shop while the purchase popup is still open. The offer counts as
        // unfinished for as long as the shop shows.
        WealthTF::MoveToCashShop();
        Play("wait for ShopUI\n wait 1s");
        EXPECT_EQ(closings, 0);
        Play(wayBack + "\n wait gone ShopUI\n wait 1s");
        // Both ways back, the key and the path, must finish the offer exactly once.
        EXPECT_EQ(closings, 1) << wayBack;
    }
}

// The waiting offer is used up when the popup opens by trigger: CheckOpen is true before and false
// after. The open popup must still know its goods, as its title and the purchase show.
TEST_F(ShopScreens, ATriggerShowsTheOfferThatWaitsOnce) {
    Offer({Goods(1, Package)});
    Holder<ShopTF>().openPopupInfo =
        std::make_shared<ShopPopupInfo>(ShopPopupInfo{1, ServerNow() + 600, "UI/BigPortrait/Noctuft"});
    ASSERT_TRUE(ShopBannerPopup::CheckOpen());
    const engine::Ref<ShopBannerPopup> popup = CreateUIView<ShopBannerPopup>();
    popup->SetOpenByTrigger(true);
    popup->Open();
    EXPECT_FALSE(ShopBannerPopup::CheckOpen());
    Play("expect ShopBannerPopup/Title GOODS_PICNIC\n touch ShopBannerPopup/Buy\n touch BuyPopup/Positive");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"BuyGoods"});
}

TEST_F(ShopScreens, TheListOfCharactersShowsOneRankMarkForEach) {
    // The row holds all six marks, so a list that failed to switch off the others would show six
    // for each character.
    m_folder.Write("Content/Row.prefab", R"(object Row {
        CanvasRect {}, ListItemView {}
        GachaListItem { portrait = @/, rankParent = @Ranks, directoryOfPortraitAssetPath = "UI/Portrait" }
        Image {}
        object Ranks { object E {}, object D {}, object C {}, object B {}, object A {}, object S {} }
    })");
    m_folder.Write("Content/Rows.prefab", R"(object Rows { CanvasRect {}, GachaList { baseObject = "Row" } })");
    ServeContent();
    const auto list =
        engine::Instantiate(engine::Resources::Load<engine::GameObject>("Rows"))->GetComponent<GachaList>();
    Run(list->CreateAndShowViews(Tween::No));
    ASSERT_EQ(list->Views().size(), list->Items().size());
    // Rank 6 belongs to S. The marks found must equal the characters of that rank; the check below
    // keeps 0 from passing as equal to 0.
    EXPECT_EQ(ObjectQuery::Find("Row/Ranks/S").size(), std::ranges::count(list->Items(), 6, &GachaListItemData::rank));
    EXPECT_FALSE(ObjectQuery::Find("Row/Ranks/S").empty());
}

TEST_F(ShopScreens, TheGachaHasAPageForEachSaleThatRuns) {
    // The page number serves as goodsId, sort and price, so the price on the button tells which
    // page is showing.
    const auto draw = [](std::int32_t page, std::string more = "") {
        return Goods(page, RandomPick,
                     engine::Format(R"("goodsType": 501, "actorID": 8001, "sort": {0}, "price": {0})", page) + more);
    };
    MakeGachaStage();
    Offer({draw(1), draw(2, R"(, "startTime": 1, "endTime": 2)"), draw(3), draw(4)});
    // Page 2 ended long ago, which leaves 1, 3 and 4. groupIndex counts these from zero, so 2
    // means page 4 and 3 is past the end. A link to an ended or absent page lands on the first.
    const std::pair<ViewParameters, const char*> links[] = {{{{"deepLinkGoodsID", "3"}}, "3"},
                                                            {{{"deepLinkGoodsID", "2"}}, "1"},
                                                            {{{"groupIndex", "2"}}, "4"},
                                                            {{{"groupIndex", "3"}}, "1"}};
    for (const auto& [parameters, price] : links) {
        const engine::Ref<ViewController> screen = OpenScreen("GachaUI", parameters);
        Play(std::string("expect GachaUI/One/Value ") + price);
        screen->Close(Tween::No);
    }
    OpenScreen("GachaUI");
    // From the first page, Previous wraps round to the last.
    Play("touch GachaUI/Previous\n expect GachaUI/One/Value 4");

    // A sale may end while its page shows.
    const std::int64_t end = TimeManager::Instance()->now() + 3;
    Offer({draw(5, engine::Format(R"(, "startTime": 1, "endTime": {0})", end))});
    // Waits one second past the end of the sale before touching. The draw must then ask for the
    // list anew and send no purchase.
    Play("expect GachaUI/One/Value 5\n wait 4s\n touch GachaUI/One\n touch MessageBox/Positive");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"GetGoodsList"});
    Offer({});
    // With no pages left, Next and Odds are touched to see that they bear an empty list.
    Play("wait for GachaUI/Empty\n expect no GachaUI/One\n touch GachaUI/Next\n touch GachaUI/Odds");
}

TEST_F(ShopScreens, ADrawsPageComesBackThoughTheGoodsWereListedAnewBeforeItsShow) {
    const std::vector<std::string> goods = {
        Goods(1, RandomPick, R"("goodsType": 501, "actorID": 8001, "price": 1)"),
        Goods(2, RandomPick, R"("goodsType": 501, "actorID": 8001, "price": 2, "sort": 1)")};
    MakeGachaStage();
    Offer(goods);
    OpenScreen("GachaUI", {{"groupIndex", "1"}});
    Play("expect GachaUI/One/Value 2");
    // The draw's result arrives first and the list is renewed right after it, before the show is
    // awaited. The new list must not make the screen forget which page was drawn from.
    m_server.Deliver("BuyGoods", R"({"goodsId": 2, "medals": [{"medalNo": 9, "fennikID": 1001}]})");
    Offer(goods);
    Play("wait for GachaDirectingUI\n wait gone GachaUI");
    // Opened without parameters, where the first page, with price 1, would otherwise be expected.
    OpenScreen("GachaUI");
    Play("expect GachaUI/One/Value 2");
}

TEST_F(ShopScreens, NewOddsReplaceTheOldWithTheirSums) {
    // 10,000 stands for one percent, so 35,000 shows as 3.5% and 900,000 as 90%. Sums carried over
    // from the first round would show 93.5% in the second.
    for (const auto& [prob, shown] : {std::pair{35'000, "3.5%"}, {900'000, "90%"}}) {
        AsyncStepExecutor::Start(GachaInfoTapPopup::OpenView(5101, "GACHA_PICK_5101"));
        Play("wait for GachaInfoTapPopup");
        m_server.Reply(R"({"pickID": 5101, "pNotices": [{"labTy": 1, "gr": 6, "prob": )" + std::to_string(prob) +
                       "}]}");
        Play(std::string("expect Ranks/S ") + shown);
        // The reply names rank 6 only, so E must read 0% and not stay blank.
        Play("expect Ranks/E 0%\n touch GachaInfoTapPopup/Close\n wait gone GachaInfoTapPopup");
    }
}

TEST_F(ShopScreens, ACoinIsSpentOnceHoweverOftenTheButtonIsTouched) {
    // Two coins, so that the second touch could still be paid for and only the popup itself can
    // hold it back.
    InvenTF::Items()->Add(QZItem::Create(UserNo, {.isn = 50, .itemID = 50001, .qty = 2, .opt = {}}, false));
    // Only goods 8 names the coin, so the draw must pick it and pass over 7.
    Offer({Goods(7, RandomPick), Goods(8, RandomPick, R"("coinItemID": 50001)")});
    std::vector<std::int32_t> draws;
    AsyncStepExecutor::Start(
        GachaCoinPickPopup::OpenView(0, [&](const ShopTF::GoodsRef& goods) { draws.push_back(goods->goodsId); }));
    Play("expect GachaCoinPickPopup/Coins 2");
    const auto popup = ObjectQuery::Find("GachaCoinPickPopup").at(0)->GetComponent<GachaCoinPickPopup>();
    // Called twice with no frame between, so the popup has had no time to close.
    popup->OnClickUseCoin();
    popup->OnClickUseCoin();
    EXPECT_EQ(draws, std::vector{8});
}

// Medals 1009 to 1011 fill cells 9 to 11. All three are marked as collected beforehand, yet a cell
// must look missing until its own turn comes, shine during it, and count as had afterwards.
TEST_F(ShopScreens, NewMedalsTakeTheirSlotsOneAfterTheOther) {
    const DictionaryTF::Ids medals = {1009, 1010, 1011};
    Holder<DictionaryTF>().SetCollected(medals, true);
    bool isDone = false;
    AsyncStepExecutor::Start(DictionaryTF::ShowNewMedalListAsync(medals, false, [&] { isDone = true; }));
    Play("wait for CollectionCell#9/Shine\n wait for CollectionCell#10/Missing");
    Play("touch GeneralCollectionAlarmPopup/Positive\n wait 1s");
    Play("wait for CollectionCell#10/Shine\n wait for CollectionCell#9/Had\n wait for CollectionCell#11/Missing");
    Play("touch GeneralCollectionAlarmPopup/Positive\n wait 1s\n wait for CollectionCell#11/Shine");
    // The third medal is still on show, so the caller must not have been told yet.
    EXPECT_FALSE(isDone);

    // A popup that is swept away with its stack doesn't keep the caller waiting.
    UI::Manager::modal()->PopViewStackWithoutTarget(ShopUI::Class());
    WaitUntil([&] { return isDone; });
}

TEST_F(ShopScreens, ALegendsPageTakesTouchesAgainAfterItsSequenceWasCovered) {
    Offer({});
    const engine::Ref<ViewController> book = OpenScreen("DictionaryUI");
    book->As<DictionaryUI>()->OnClickLegendaryPageBtn();
    const auto page = book->Owner().GetComponentInChildren<LegendaryCollectionUI>();
    // Starts the sequence with no results. While it runs, the page blocks touches.
    page->StartResultAction(page->curGroupID(), {});
    Play("wait for DictionaryUI/Block within 1s");
    // Covers the book in the middle of the sequence and uncovers it at once. The block must be
    // lifted even though the sequence was interrupted.
    OpenScreen("ShopUI")->Close(Tween::No);
    Play("wait for DictionaryUI/Call\n expect no DictionaryUI/Block");
}

TEST_F(ShopScreens, NewMedalsAreNotPresentedBeyondTheSession) {
    bool isDone = false;
    AsyncStepExecutor::Start(
        DictionaryTF::ShowNewMedalListAsync(DictionaryTF::Ids{1009, 1010}, true, [&] { isDone = true; }));
    Play("wait for NewCharacterPopupUI\n wait 1s");
    // The state goes before the views do, so that when the first popup is swept away there is no
    // collection left to go on with. The second medal must not appear and the caller is not told,
    // unlike when only the stack is swept.
    TFMng::Instance().RemoveTF<DictionaryTF>();
    UI::Manager::modal()->ClearViewStack();
    Play("wait 2s\n expect no NewCharacterPopupUI");
    EXPECT_FALSE(isDone);
}

TEST_F(ShopScreens, AStepUpBeginsAnewWithItsWeek) {
    MakeGachaStage();
    std::vector<std::string> steps;
    // Steps 1 to 3 become goods 21 to 23, each naming the next, and the last naming 0. The price
    // equals the step, so the screen's price tells which step is offered.
    for (const int step : {1, 2, 3})
        steps.push_back(Goods(20 + step, RandomPick,
                              engine::Format(R"("actorID": 8001, "goodsType": 503, "sort": 2, "price": {0},
            "buyCount": 1, "resetType": 7, "stepUpGroupID": 1, "stepUp": {0}, "stepUpNextBuyGoodsID": {1})",
                                             step, step < 3 ? 21 + step : 0)));
    Offer(steps);
    const std::int64_t now = TimeManager::Instance()->now();
    // Eight days back lies in an earlier week whatever today's weekday is.
    const std::int64_t lastWeek = now - 8 * TimeManager::DaySecond;
    const auto bought = [](int step, std::int64_t time) {
        return engine::Format(R"({{"goodsId": {0}, "buyCount": 1, "lastBuyTime": {1}}})", 20 + step, time);
    };
    // Purchases of an earlier week don't count: one or all three of them leave step 1 on offer. In
    // the last case step 1 was bought just now and step 2 last week, so step 2 is next.
    const std::pair<std::string, const char*> cases[] = {
        {bought(1, lastWeek), "1"},
        {bought(1, lastWeek) + "," + bought(2, lastWeek) + "," + bought(3, lastWeek), "1"},
        {bought(1, now) + "," + bought(2, lastWeek), "2"}};
    for (const auto& [purchases, price] : cases) {
        m_server.Deliver("BuyGoods", R"({"purHisInfo": {"purHis": [)" + purchases + "]}}");
        const engine::Ref<ViewController> screen = OpenScreen("GachaUI");
        Play(std::string("expect GachaUI/Step/Cost/Value ") + price);
        screen->Close(Tween::No);
    }
}

TEST_F(ShopScreens, AScriptOpensTheHalfOfTheBookThatItNames) {
    // The half can be named by word or by number, and an unknown name gives General. It is set
    // before the book opens.
    for (const auto& [type, half] : {std::pair("Legendary", "Legendary"), {"1", "Legendary"}, {"?", "General"}}) {
        const engine::Ref<DictionaryUI> book = CreateUIView<DictionaryUI>();
        book->SetCollectionTypeAsString(type);
        book->Open(Tween::No);
        Play(std::string("wait for DictionaryUI/") + half + "Tab/Chosen within 1s");
        book->Close(Tween::No);
    }
}

} // namespace
} // namespace game
