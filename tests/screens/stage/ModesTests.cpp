// The states of the train and the wanted dungeons that the sample's journeys don't come to.

#include "tests/screens/stage/ModesFixture.h"

#include "screens/pvp/stored/PVPStageUI.h"
#include "screens/stage/StageUI.h"
#include "screens/stage/train/MurrowTrainItems.h"
#include "screens/stage/wanted/WantedDungeonUI.h"
#include "screens/stage/wanted/WantedDungeons.h"
#include "state/Holder.h"
#include "triggers/engine/ViewProperty.h"

namespace game {
namespace {

using Modes = ModesFixture;

// With four stages won, the first train is done with its three and the second has one, 4010251.
// The next stage is 4010252, so the cards of the second train read cleared, current and locked,
// and the board names that train until the player drags back to the first.
TEST_F(Modes, TheTrainShowsTheCardOfTheNextStage) {
    Open("MurrowTrainUI");
    m_server.Reply(TrainReply(4));
    Play(R"(expect Board/Name $TRAIN_2
            wait for TrainCard=$TRAIN_2/First/Cleared
            wait for TrainCard=$TRAIN_2/Second/Current
            expect no TrainCard=$TRAIN_2/Second/Locked
            wait for TrainCard=$TRAIN_2/Third/Locked
            expect TrainCard=$TRAIN_2/Third $STAGE_4010253
            drag Trains by 0 700
            expect Board/Name $TRAIN_1)");
    // The suffix goes before the extension. The dot in v1.2 belongs to a folder, so that path has
    // no extension and the suffix goes at its end.
    EXPECT_EQ(MurrowTrainItem::GoldPicture("bg/train01.png"), "bg/train01_gold.png");
    EXPECT_EQ(MurrowTrainItem::GoldPicture("v1.2/train"), "v1.2/train_gold");
}

TEST_F(Modes, AFinishedRunStartsNothingAndTheFormerSeasonIsToldOnce) {
    const engine::Ref<ViewController> first = Open("MurrowTrainUI");
    // The record of the former season comes with this reply, but the view is closed before the
    // message about it appears.
    m_server.Reply(TrainReply(0, R"(, "seasonFirst": 1,
        "prevRecord": {"prevOrderID": 1, "level": 3, "cTime": 125, "honorRank": 5, "allClear": 1})"));
    Play("wait for MurrowTrainUI\nwait 0.2s\nexpect no MessageBox\nexpect no TrainCard");
    first->Close(Tween::No);

    Open("MurrowTrainUI");
    // This reply has no record, so the message that follows must come from the one kept from the
    // first opening. All seven stages are won, which leaves the run at its last stage, in the
    // third train.
    m_server.Reply(TrainReply(7));
    Play(R"(expect MessageBox/Message $MURROW_LAST_RESULT_POP_INFO2
            touch MessageBox/Positive
            expect Board/Name $TRAIN_3
            wait gone MessageAlarmUI
            touch Start=$MURROW_BTN_FINISH
            expect MessageAlarmUI $MURROW_ALL_CLEAR_MSG)");
    // Touching Start in a finished run shows a message and sends nothing.
    EXPECT_TRUE(m_server.Posted().empty());
}

TEST_F(Modes, AWeakMedalBoardsTheTrainOnlyAfterAWarning) {
    Holder<StageTF>().MoveToStage(4010101, 0);
    WaitUntil([this] { return !m_server.Posted().empty(); });
    m_server.Reply(R"({"stageID": 4010101, "hpInfo": "1-29", "deckInfo": {"deckID": 14, "slot_1_medal_no": 1,
        "slot_2_medal_no": 2, "slot_3_medal_no": 3, "slot_4_medal_no": 4, "slot_5_medal_no": 5, "slot_6_medal_no": 6}})");
    Play("wait for StageUI\nwait 1s");
    // The property is set through its name, on the view that is open now.
    ViewProperty::Find("StageUI.OpenByTrainAttack").Write(UI::Manager::GetPlaying<StageUI>(), true);
    // The tutorial covers the view and has to be finished before Start can be touched. The second
    // of waiting at the end gives a request time to show up, if refusing the warning were to send
    // one.
    Play("expect OutGameTutorialUI/Title $TRAIN_TIP_WOUNDS\ntouch OutGameTutorialUI/Next\n"
         "touch OutGameTutorialUI/Done\nwait gone OutGameTutorialUI\n"
         "touch StageUI/Start\ntouch MessageBox/Negative\nwait gone MessageBox\nwait 1s");
    EXPECT_TRUE(m_server.Posted().empty());
    Play("touch StageUI/Start\ntouch MessageBox/Positive\nwait gone MessageBox");
    // The whole list is compared, so accepting the warning sends this one command and no other.
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"MurrowTrainStart"});
}

TEST_F(Modes, AStageThatWasMissingIsNotPaidForAgain) {
    // The error is expected from here to the end of the test, so this object has to exist before
    // the scene is loaded.
    const ExpectedErrors expected("lacks its template");
    // Row 99 names the template Stage/Gone, which isn't there, and stage 1010109 below refers to
    // that row.
    AddRows("StageTable", "99,Stage/Gone,Trigger/Stage/Waves,Preset1");
    AddRows("StageList", "1010109,1,10101,9,5,0,99,20,,1,,,2,0,0,180,,1,0,,0,0,0,0", "area");
    Holder<StageTF>().SetStageID(1010109);
    UI::Manager::LoadSceneAsync("BattleScene");
    // Waits for the loading to begin and then to end. The second wait alone could be met before
    // the loading has begun.
    WaitUntil([] { return UI::Manager::doSceneLoading(); });
    WaitUntil([] { return !UI::Manager::doSceneLoading(); });
    ASSERT_EQ(UI::Manager::curSceneName(), "LobbyScene");

    m_server.Deliver("PossibleStage", R"({"stageID": 1010109})");
    CreateUIView<StageUI>()->Open(Tween::No);
    // Drops what opening the view has sent, so that what is checked below comes from touching
    // Start.
    m_server.Posted().clear();
    Play("touch StageUI/Start\nexpect MessageAlarmUI $LOCKED_MSG_CHAPTER");
    EXPECT_EQ(std::ranges::count(m_server.Commands(), "StartStage"), 0);

    UI::Manager::GetPlaying<StageUI>()->Close(Tween::No);
    // The arena shows the same message, so the first one has to be gone or it would satisfy the
    // check below.
    Play("wait gone MessageAlarmUI");
    const auto arena = CreateUIView<PVPStageUI>();
    arena->SetData(std::make_shared<PVPStageUI::ViewData>(1500, TableEnum::StageDeck::PVE, 1010109));
    arena->Open(Tween::No);
    Play("touch PVPStageUI/Start\nexpect MessageAlarmUI $LOCKED_MSG_CHAPTER");
}

TEST_F(Modes, OfTwoFillsOfTheWantedListTheSecondHoldsAndItsCellsAreMeasured) {
    // This cell is measured. The sample's, whose height is fixed, is shown.
    m_folder.Write("Content/Cell.prefab", R"(object Cell {
        CanvasRect { m_sizeDelta = (120, 100) }
        ListItemView {}
        ViewPoolName { poolName = "WantedCell" }
        QuestItem_Wanted { verticalLayoutGroup = @Texts }
        object Texts {
            CanvasRect { m_anchorMin = (0, 0), m_anchorMax = (1, 1), m_sizeDelta = (0, 0) }
            VerticalLayout { m_controlWidth = true, m_controlHeight = true }
            object Name { CanvasRect {}, Label { m_text = "-", m_fontSize = 40 }, LocalizeMeshText {}, WantedDungeonName {} }
        }
    })");
    m_folder.Write("Content/List.prefab", R"(object List {
        CanvasRect { m_sizeDelta = (120, 900) }
        Canvas {}
        ScrollView { m_content = @Content }
        WantedDungeonsByFriend { baseObjects = ["Cell"], column = 1, checkHeight = true }
        object Content { CanvasRect {} }
    })");
    ServeContent();
    const auto list = engine::Instantiate(engine::Resources::Load<engine::GameObject>("List"))
                          ->GetComponent<WantedDungeonsByFriend>();
    // The first fill is for two dungeons and the second for four. If the first one held, the count
    // would be 2, and if both were added it would be 6.
    ListWantedDungeons(2);
    list->SetItems();
    Steps();
    ListWantedDungeons(4);
    list->SetItems();
    WaitUntil([&] { return list->ItemCount() > 0; });
    Steps();
    ASSERT_EQ(list->ItemCount(), 4);
    // The template's cell is 100 high. At a width of 120 and a font size of 40 the name wraps, and
    // the measured height has to grow with it.
    EXPECT_GT(list->Items().back()->rect.height, 130.0f) << "the name takes several lines";
    EXPECT_EQ(list->Owner().ChildCount(), 1) << "the measuring cells have gone";
    Play("wait gone Indicator");
}

TEST_F(Modes, ThePostersOpenAtTheCurrentOwnerAndCloseWithoutADungeon) {
    Holder<StageTF>().SetChapterID(WantedChapter);
    Open("WantedDungeonUI");
    // No dungeon has been listed yet, so the view has nothing to show and doesn't stay open.
    Play("wait 1s\nexpect no WantedDungeonUI");

    ListWantedDungeons(3);
    // Of the owners 1, 2 and 3 the last is current. Next therefore stays at 3, and Previous goes
    // to 2, whose wantedID is 1 + 2 % 2 = 1.
    Holder<StageTF>().SetStageIDWithOwnerUserNo(3010201, 3);
    Holder<StageTF>().SetChapterID(WantedChapter);
    const auto posters = Open("WantedDungeonUI")->As<WantedDungeonUI>();
    const auto owner = [&] { return posters->selectedWantedDungeon()->wantedStageInfo->userNo; };
    Play("wait for WantedDungeonUI\ntouch Next");
    EXPECT_EQ(owner(), 3);
    Play("touch Previous\nexpect Poster/Name $CHAR_RUMBLEWHALE");
    EXPECT_EQ(owner(), 2);
}

} // namespace
} // namespace game
