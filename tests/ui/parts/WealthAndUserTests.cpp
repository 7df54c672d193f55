/*
 * Checks the parts for money, popups, routes, opponents, players and quest icons by building them
 * from a text description and driving them through their own methods. Objects are found again by
 * the name they have in the description, and their text, colour or active flag is compared;
 * without a name the lookup takes the part on the thing itself. Changes of the player's wealth
 * come in as server replies, and the parts follow them with time, so Pass stands between such a
 * reply and the check. Pictures come from a local server and are awaited with WaitUntil.
 */
#include "client/script/ObjectQuery.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "engine/canvas/Canvas.h"
#include "engine/draw/assets/Picture.h"
#include "sample/servers/StandInServer.h"
#include "state/Holder.h"
#include "state/wealth/WealthTF.h"
#include "tables/rows/StageRuleRows.h"
#include "tests/ui/components/ComponentFixture.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/parts/common/QuestIcons.h"
#include "ui/parts/families/OpponentParts.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/popups/BuyPopup.h"
#include "ui/parts/popups/MovePopup.h"
#include "ui/parts/wealth/IconAndText.h"
#include "ui/parts/wealth/WealthItem.h"

using namespace game;
using engine::Ref;

namespace {

using SharedPartsTest = ComponentFixture;

// The names of the objects are used for the lookups in the test. The format applies when there is
// a maximum; without one the amount stands alone.
constexpr const char* AmountPieces = R"(
    WealthItem { valueGauge = @Gauge, valueText = @Value, timeRoot = @Time, format = "{0} of {1}" }
    object Gauge { Image {} }
    object Value { Label {} LocalizeMeshText {} }
    object Time { object Text { Label {} LocalizeMeshText {} } })";

TEST_F(SharedPartsTest, AnAmountShowsItsMaximumItsCapAndItsCountdown) {
    struct Case {
        std::int64_t value, maximum, cap, chargeIn;
        std::string text, countdown;
        float fill;
    };
    Make(AmountPieces);
    // 15 of 20 fills 0.75, and 125 seconds read as 2:05. A time already past stops at 0:00, and a
    // full amount shows no countdown even with 125 seconds left. 9,500,000 lies above the cap of
    // 9,000,000 and is cut to it with a plus sign. One item serves all cases, so nothing of the
    // case before may remain.
    for (const Case& amount : {Case{15, 20, 0, 125, "15 of 20", "2:05", 0.75f},
                               {15, 30, 0, -65, "15 of 30", "0:00", 0.5f},
                               {30, 30, 0, 125, "30 of 30", "", 1.0f},
                               {9500000, 0, 9000000, 0, "9,000,000+", "", 1.0f},
                               {0, 0, 0, 0, "0", "", 0.0f}}) {
        // The clock is set back for each case, so the time spent on the earlier ones does not
        // shorten the countdown.
        SetClock(Now);
        Part<WealthItem>()->UpdateValue(amount.value, amount.maximum, amount.cap, Animate::Yes, Forcibly::No);
        Part<WealthItem>()->UpdateTime(Now + amount.chargeIn);
        EXPECT_EQ(Text("Value"), amount.text);
        // A hidden countdown may still hold an old text, so it counts as empty when its object is
        // off.
        EXPECT_EQ(Object("Time")->IsActive() ? Text("Text") : "", amount.countdown) << amount.text;
        EXPECT_EQ(Part<engine::Image>("Gauge")->FillAmount(), amount.fill) << amount.text;
    }
}

TEST_F(SharedPartsTest, AGroupShowsItsCurrenciesAndEachFollowsThePlayersWealth) {
    // The group lists both currencies, but its holder asks for Cash alone, so Gold starts hidden.
    // The cost of 1001 is more than the player's gold at first and is written in red.
    Make(R"(WealthGroupPrefabParts { m_InternalParts = @Group, showWealthList = [Cash] }
        object Group {
            WealthGroup { wealthObjs = [{ wealthType = Gold, targetObject = @Gold }, { wealthType = Cash, targetObject = @Cash }] }
        }
        object Gold { Label {} LocalizeMeshText {} WealthItem { valueText = @Gold } WealthItemWithGold {} }
        object Cash { Label {} LocalizeMeshText {} WealthItem { valueText = @Cash } WealthItemWithCash {} }
        object Cost { Label {} LocalizeMeshText {} CostText { wealthType = Gold, cost = 1001, formatKey = "x{0}" } })");
    Pass(0.2);
    EXPECT_FALSE(Object("Gold")->IsActive());
    EXPECT_EQ(Text("Cash"), "35");
    EXPECT_EQ(Text("Cost"), "x1001");
    EXPECT_EQ(Part<LocalizeText>("Cost")->color(), engine::Color(1, 0, 0, 1));

    m_server.Deliver("SellItem", R"({"gold": 1001})");
    // Gold was hidden when its amount changed. Showing it must bring the text up to date at once,
    // so no time passes before the check.
    Part<WealthGroupPrefabParts>()->SetWealth({WealthType::Gold});
    EXPECT_FALSE(Object("Cash")->IsActive());
    EXPECT_EQ(Text("Gold"), "1,001") << "at once, though it changed while it was hidden";
    // The gold is now exactly the cost, and that is enough to pay: the colour goes from red to
    // white.
    Part<CostText>("Cost")->SetCost(WealthType::Gold, 1001);
    EXPECT_EQ(Part<LocalizeText>("Cost")->color(), engine::Color::White());

    m_server.Deliver("SellItem", R"({"gold": 1500})");
    Pass(0.2);
    EXPECT_EQ(Text("Gold"), "1,500");
}

TEST_F(SharedPartsTest, AHolderDecidesOnTheGroundAndTheButtonOfItsAmount) {
    // The holder passes its two flags to the amount inside it: the ground is off, and a click does
    // nothing until the button is switched on.
    Make(
        R"(object Amount { WealthItem { background = @Ground, onClickCallback = [@/:EventDiary.Note("clicked")] } object Ground {} }
        WealthItemPrefabParts { m_InternalParts = @Amount, backgroundActive = false, buttonActive = false })");
    EXPECT_FALSE(Object("Ground")->IsActive());
    Part<WealthItem>("Amount")->OnClickButton();
    EXPECT_EQ(Notes(), "");
    Part<WealthItem>("Amount")->SetButtonActive(true);
    Part<WealthItem>("Amount")->OnClickButton();
    EXPECT_EQ(Notes(), "<clicked>");
}

TEST_F(SharedPartsTest, MoreSeasonPointsThanThePassTakesAreOfferedWithAWarning) {
    const auto goods = std::make_shared<ShopGoodsInfo>();
    goods->name = "Purse";
    // The title comes from the goods, while the message and the cancel text are the warning's own.
    // Comparing them as one tuple reports all three on a mismatch.
    const auto offer = BuyPopupData::SeasonPassPointUICreate(goods, {}, {});
    EXPECT_EQ(std::tuple(offer->title, offer->message, offer->cancelText),
              std::tuple("Purse", "POINT_BOOST_ALT_MSG", "POINT_BOOST_CANCEL"));
}

TEST_F(SharedPartsTest, APopupOffersWhatThePlayerCanPayOnceTheGoldHasCome) {
    Make(R"(object Popup {
        BuyPopup { myWealth = @Mine, iconAndPrice = @Price, positiveButton = @Buy, positiveButtonText = @Buy }
        object Mine { Label {} LocalizeMeshText {} MyWealth { text = @Mine } }
        object Price { Label {} LocalizeMeshText {} IconAndPrice { text = @Price } }
        object Buy { Label {} LocalizeMeshText {} }
    })");
    int bought = 0;
    const Ref<BuyPopup> popup = Part<BuyPopup>("Popup");
    // The price is above what the player owns at first, so the same popup is seen both refusing
    // and accepting.
    popup->Set(std::make_shared<BuyPopupData>(
        BuyPopupData{.priceType = WealthType::Gold, .price = 3000, .confirmCallback = [&] { ++bought; }}));
    popup->Open();
    const Ref<LocalizeText> price = popup->Owner().FindByName("Price")->GetComponent<LocalizeText>();
    EXPECT_EQ(price->text(), "3,000");
    EXPECT_EQ(price->color(), engine::Color(1, 0, 0, 1));

    // Too little gold must not run the callback or close the popup. Decline returns "-" when
    // nothing was told, so another answer means a message appeared.
    popup->OnClickPositiveButton();
    EXPECT_NE(Decline(), "-") << "the lack is told";
    EXPECT_EQ(bought, 0);
    ASSERT_TRUE(popup && popup->IsShown());

    m_server.Deliver("SellItem", R"({"gold": 3500})");
    Pass(0.2);
    EXPECT_EQ(price->color(), engine::Color::White());
    // Two clicks in a row stand for a hasty player: the first one buys, and the second must not
    // buy again.
    popup->OnClickPositiveButton();
    popup->OnClickPositiveButton();
    EXPECT_EQ(bought, 1);
}

TEST_F(SharedPartsTest, AMedalsLocksAreListedFromTheHighestBitDown) {
    // The bits 1, 2, 8 and 16 are set. The routes come out as 8, 2, 1, because 16 has no route of
    // its own and is left out.
    EXPECT_EQ(Each(MovePopupToUnlockMedal::GetViewData(1 | 2 | 8 | 16), [](const auto& route) { return route->key; }),
              Numbers({8, 2, 1}));
    EXPECT_TRUE(MovePopupToUnlockMedal::GetViewData(0).empty());
}

TEST_F(SharedPartsTest, ARoutesCellTakesOneRecordAfterAnotherAndTellsWhyItsWayIsClosed) {
    // Counts the refusals in the record itself, which shows which of the two records the button's
    // click reached.
    struct Route : MoveButton::ViewData {
        void InvokeImpossible() override { ++refusals; }
        int refusals = 0;
    };
    Make(R"(MoveButton { m_TopDescriptionText = @Above, m_TitleText = @Name, m_GoButton = @Go }
        object Above { Label {} LocalizeMeshText {} }
        object Name { Label {} LocalizeMeshText {} }
        object Go { Button {} InteractableOrNotButton { m_OnClickNotInteractable = [@/:MoveButton.OnClickImpossible] } })");
    // Without a top description and with showGoButton left alone, both objects must be off; the
    // second record then has to turn them on again.
    const auto plain = std::make_shared<Route>();
    plain->title = "BTN_OK";
    Part<MoveButton>()->Set(plain);
    EXPECT_FALSE(Object("Above")->IsActive());
    EXPECT_FALSE(Object("Go")->IsActive());

    const auto closed = std::make_shared<Route>();
    closed->title = closed->topDescription = "BTN_CLOSE";
    closed->showGoButton = true;
    Part<MoveButton>()->Set(closed);
    EXPECT_TRUE(Object("Above")->IsActive());
    EXPECT_TRUE(Object("Go")->IsActive());
    // The button is not interactable, so its click goes to OnClickImpossible, which passes it to
    // the record the cell holds now. The record given before must hear nothing.
    Part<InteractableOrNotButton>("Go")->OnClick();
    EXPECT_EQ(closed->refusals, 1);
    EXPECT_EQ(plain->refusals, 0);
}

TEST_F(SharedPartsTest, AnOpponentsMarksGoByItsKind) {
    using enum TableEnum::mobType;
    Make(R"(SetBossColor {
            normalColor = #00ff00, bossColor = #ff0000, images = [@Frame]
            normalColorMobTypes = [normal, boss], bossColorMobTypes = [boss]
        }
        object Frame { Image {} }
        object Crown { active false ShowBoss {} })");
    const engine::Color green(0, 1, 0, 1), red(1, 0, 0, 1);
    THStageBalance row{};
    const auto opponent = std::make_shared<OpponentData>();
    opponent->stageBalanceItem = &row;
    // The last boss is in neither colour list and comes first, while the image still has its own
    // white. A boss is in both lists, and the boss colour wins.
    for (const auto& [kind, color] : {std::pair{lastBoss, engine::Color::White()}, {boss, red}, {normal, green}}) {
        // The record points to this row, so changing the kind here is enough before it is set
        // again.
        row.type = kind;
        Part<SetByOpponent>()->Set(opponent);
        // Crown starts inactive, and its part must still take the record and switch its own object
        // on.
        Part<SetByOpponent>("Crown")->Set(opponent);
        EXPECT_EQ(Part<engine::Image>("Frame")->GetColor(), color);
        EXPECT_EQ(Object("Crown")->IsActive(), kind == lastBoss);
    }
}

TEST_F(SharedPartsTest, APlayersPartsKnowWhoseRecordItIsAndShowANameAsItIsWritten) {
    Make(R"(SetToAllUserInfoComponents {}
        object Name { Label {} LocalizeMeshText {} UserInfoName {} }
        object Mine { UserInfoShowOrHide {} }
        object Once { UserInfoShowOrHide { showType = None } })");
    // The player's own number is 7. The plain part follows each record, but the one with showType
    // None stays hidden once user 8 has hidden it, even when user 7 returns.
    for (const auto& [userNo, mine, once] : {std::tuple{7, true, true}, {8, false, false}, {7, true, false}}) {
        const auto user = std::make_shared<UserInfoData>();
        user->SetData(userNo, "<size=99>{0}", "", 1, "", 0, 0, "", 0);
        Part<SetToAllUserInfoComponents>()->Set(user);
        EXPECT_EQ(Object("Mine")->IsActive(), mine);
        EXPECT_EQ(Object("Once")->IsActive(), once);
    }
    // The name looks like markup with a placeholder, and it must appear letter for letter, neither
    // formatted nor read as a tag.
    EXPECT_TRUE(ObjectQuery::Shows(*Object("Name"), "<size=99>{0}"));
}

TEST_F(SharedPartsTest, AReusedThumbnailNeverShowsItsFormerPlayer) {
    standin::Server server;
    for (const int body : {1, 2})
        server.Handle(engine::Format("/{0}/", body), [body](const standin::Request&) {
            return standin::Response{200, engine::Picture(body * 4, 4).ToPng(), {}};
        });
    const auto config = std::make_shared<CDNConfig>();
    config->avatarThumbnailRootURL = server.Url("");
    // The root address has to be in place before the thumbnail is set, since the pictures are
    // requested from there.
    Config::Instance().SetCdnConfig(config);
    Make("UserAvatarThumbnail { img = @Picture, loadingImage = @Wait } object Picture { RawImage {} } object Wait {}");

    // Three requests follow each other without waiting, the last two for the same player. Whatever
    // order the answers come in, the 8 pixel picture of body 2 must be the one that stays.
    for (const int body : {1, 2, 2})
        Part<UserAvatarThumbnail>()->Set({.charID = body}, 0, ThumbnailTF::Quality::Low);
    WaitUntil([&] { return Object("Picture")->IsActive(); });
    EXPECT_EQ(Part<engine::RawImage>("Picture")->GetTexture()->Width(), 8);
    WaitUntil([&] { return !Object("Wait")->IsActive(); });

    // Below another screen, whose end drops its request.
    Part<UserAvatarThumbnail>()->Set({.charID = 1}, 0, ThumbnailTF::Quality::Low);
    m_thing->SetActive(false);
    // With the cache emptied, the picture has to be loaded anew once the object is active again;
    // otherwise a stored copy could hide a lost request.
    Holder<ThumbnailTF>().ClearCache();
    m_thing->SetActive(true);
    WaitUntil([&] { return Object("Picture")->IsActive(); });
    EXPECT_EQ(Part<engine::RawImage>("Picture")->GetTexture()->Width(), 4);
}

TEST_F(SharedPartsTest, TheFirstKindOfQuestStandsLast) {
    using enum TableEnum::QuestType;
    Make(R"(QuestIcons { types = [
            { m_QuestType = Limited_Quest, m_Canvas = @Limited }
            { m_QuestType = Main_Quest, m_Canvas = @Main }
            { m_QuestType = Sub_Quest, m_Canvas = @Sub }
        ] }
        object Limited { Canvas {} } object Main { Canvas {} } object Sub { Canvas {} })");
    // Joins the names of the enabled icons in the order of the children, so it checks both which
    // icons show and how they are sorted.
    const auto shown = [&] {
        std::string names;
        for (const auto& icon : m_thing->Children())
            if (icon->GetComponent<engine::Canvas>()->IsEnabled()) names += icon->Name();
        return names;
    };
    // Scene has no entry in the list, so 2 of the 3 kinds are shown. The first kind asked for,
    // Limited_Quest, moves behind Main_Quest although it is described before it.
    EXPECT_EQ(Part<QuestIcons>()->ShowQuestIcons({Limited_Quest, Scene, Main_Quest}), 2);
    EXPECT_EQ(shown(), "MainLimited");
    // An area that leads to no quest answers false and must also take away the icons shown before.
    EXPECT_FALSE(Part<QuestIcons>()->SetIconByAreaID(999));
    EXPECT_EQ(shown(), "");
}

} // namespace
