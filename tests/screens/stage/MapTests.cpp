// The rules of the maps that the sample's journeys don't reach.

#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Instantiate.h"
#include "records/server/StageRecords.h"
#include "screens/stage/StageUI.h"
#include "screens/stage/StageUIParts.h"
#include "screens/stage/map/AreaItems.h"
#include "screens/stage/map/ChapterItemsInWorldMap.h"
#include "screens/stage/map/NavigationButtons.h"
#include "screens/stage/map/StageItems.h"
#include "screens/stage/map/WorldMapButtons.h"
#include "screens/stage/map/WorldMapLimitScroll.h"
#include "state/Holder.h"
#include "tests/client/PlayerFixture.h"
#include "ui/components/lists/ListItemSelect.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/stages/TabContentsFromStageType.h"

namespace game {
namespace {

// Lets a test write prefab text and get a live object from it, open views by name and speak for
// the server. A test first sets the player's progress, through Holder<StageTF> or a delivered
// message, then makes a view or a component and checks what it shows or answers.
class Maps : public PlayerFixture {
protected:
    engine::Ref<engine::GameObject> Make(const std::string& text) {
        // The name is the same at every call, so a second Make in one test writes over the first.
        // The file has to be written and served before the load, which looks it up by that name.
        m_folder.Write("Content/Piece.prefab", text);
        ServeContent();
        return engine::Instantiate(engine::Resources::Load<engine::GameObject>("Piece"));
    }
    static void Unlock(std::int32_t kind, std::int32_t id) {
        // The kind says how the id is read: 101 with OpenStage::Chapter is a chapter, 10101 with
        // OpenStage::Area is an area.
        Holder<StageTF>().UnlockStage(kind, id);
        Holder<StageTF>().RefreshCleared();
    }
    static engine::Ref<ViewController> Open(const std::string& viewName) {
        const engine::Ref<ViewController> screen = CreateUIView<ViewController>(viewName);
        screen->Open(Tween::No);
        return screen;
    }
    void TellOfQuests(const std::string& quests) {
        // The argument is the inside of the qInfo array, so several quests are passed as objects
        // with commas between them.
        m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [)" + quests + "]}}");
    }
    /// At night the map asks for them before it appears.
    void AnswerWithoutWantedDungeons() {
        // A reply answers a request, so one has to be posted before Reply is called.
        WaitUntil([this] { return !m_server.Posted().empty(); });
        m_server.Reply(R"({"wantedStageList": []})");
    }
};

TEST_F(Maps, TheMapStaysWithinItsBoundsInAnyWindow) {
    // The land is 1000 wide in a window of 897.5, which leaves -102.5 to share between both sides.
    // That is rounded to -102 and halved, hence -51. Inner is 960 wide and so leaves a margin of
    // 20 on either side of the land.
    const auto window = Make(R"(object Window {
        CanvasRect { m_pivot = (0, 0.5), m_sizeDelta = (897.5, 100) }
        WorldMapLimitScroll { scrollRect = @/, content = @Land, inner = @Inner }
        object Land {
            CanvasRect { m_anchorMin = (0, 0.5), m_anchorMax = (0, 0.5), m_pivot = (0, 0.5), m_sizeDelta = (1000, 100) }
            object Inner { CanvasRect { m_sizeDelta = (960, 100) } }
        }
    })");
    WorldMapLimitScroll& scroll = *window->GetComponent<WorldMapLimitScroll>();
    const auto land = window->FindByName("Land");
    EXPECT_EQ(land->LocalPosition().x, -51.0f) << "102.5 rounds to the even 102";

    // A pin at 10 moves the land from -51 to -61. A pin at -400 would bring it to 349, but it
    // stops at -20, where Inner's left edge meets the window's. A pin at 400 would bring it to
    // -451, but it stops at 897.5 - 980 = -82.5, where the right edges meet.
    for (const auto& [pin, x] : {std::pair{10.0f, -61.0f}, {-400.0f, -20.0f}, {400.0f, -82.5f}}) {
        scroll.ScrollByItemPosition({pin, 0});
        scroll.OnScroll();
        EXPECT_EQ(land->LocalPosition().x, x) << pin;
    }

    // Now the window is wider than the land, so there is nothing to scroll and the land is
    // centred: (1400 - 1000) / 2 = 200. The second event shows that the correction doesn't add up
    // when it is applied again.
    engine::CanvasRect::Of(*window).SetSize({1400, 100});
    for (int event = 0; event < 2; ++event) {
        scroll.OnScroll();
        EXPECT_EQ(land->LocalPosition().x, 200.0f);
    }
}

TEST_F(Maps, AMapThatIsSeenAgainAfterARewardShowsWhereToGoNow) {
    Unlock(OpenStage::Chapter, 101);
    TellOfQuests(R"({"qID": 1502})");
    Open("WorldMapUI");
    // Both have to be there at the start, or their absence at the end would prove nothing.
    Play("wait for CloudsOverHollow\nwait for Chapter:101/Glow");
    const engine::Ref<ViewController> quests = Open("EventStageUI");
    // The reward and the new list arrive while the other view is open. After it closes, the map
    // has to show the state of now: the glow has moved from chapter 101 to 102, and the clouds
    // have gone.
    m_server.Deliver("GetQuestReward", R"({"openStages": [{"openType": 2, "openVal": 10201}]})");
    TellOfQuests(R"({"qID": 1502, "qst": 2}, {"qID": 1503})");
    quests->Close(Tween::No);
    Play("wait for Chapter:102/Glow\nwait gone CloudsOverHollow\nexpect no Chapter:101/Glow");

    const engine::Ref<ViewController> later = Open("EventStageUI");
    // With 1503 at the same state that 1502 had when the glow left chapter 101, the glow leaves
    // chapter 102 as well.
    TellOfQuests(R"({"qID": 1503, "qst": 2})");
    later->Close(Tween::No);
    AnswerWithoutWantedDungeons(); // the quest has opened the night
    Play("wait gone Chapter:102/Glow");
}

TEST_F(Maps, AMapThatIsSeenAgainHasThePictureOfItsHalfOfTheDay) {
    m_server.Deliver(
        "GetQuestList",
        R"({"quest": {"qInfo": [{"qID": 1503, "qcnt": 1, "qst": 2}], "comIDs": [1503]}})"); // it opens the night
    Open("WorldMapUI");
    AnswerWithoutWantedDungeons();
    Play("wait for ToNight\nwait 1s");
    const engine::Ref<ViewController> above = Open("EventStageUI");
    // The half of the day changes while the map is covered, so the map can't rely on what it
    // showed when it was opened.
    StageTF::SetWorldType(TableEnum::WorldMode::Night);
    Pass(1.0);
    above->Close(Tween::No);
    // The map asks again when it is seen again. Without this second answer it would not appear.
    AnswerWithoutWantedDungeons();
    Play("wait for Land/Night\nexpect no ToNight");
}

TEST_F(Maps, EachWorldHasAButtonThatChoosesTheGroupOfItsKey) {
    m_folder.Write("Content/UI/WorldMapButtons.prefab",
                   "object WorldMapButtons { CanvasRect {}, WorldMapButtons { root = @/ } }");
    m_folder.Write("Content/UI/WorldMapButton.prefab",
                   "object WorldMapButton { CanvasRect {}, Button {}, WorldMapButton {}, SetWorld {} }");
    // This table lists just the two views that the test makes, each with the path of a prefab
    // written above.
    m_folder.Write("Content/Table/ViewTable.asset", R"(ViewTable { m_Views = [
        { m_ItemName = "WorldMapButtons", m_ResourcePath = "UI/WorldMapButtons", m_IsBuiltIn = true }
        { m_ItemName = "WorldMapButton", m_ResourcePath = "UI/WorldMapButton", m_IsBuiltIn = true }
    ] })");
    ServeContent();
    // The present manager was made before the new table was served. It is destroyed at once, not
    // at some later time, so that the next call to Instance makes another.
    engine::DestroyNow(&UI::Manager::Instance()->Owner());
    UI::Manager::Instance();
    const auto worlds = CreateUIView<WorldMapButtons>();
    const auto buttons = worlds->Owner().GetComponentsInChildren<engine::Button>();
    ASSERT_EQ(buttons.size(), 2U);
    // A button's name carries the key of its world after the colons, and ParseStringID reads it
    // back. Clicking the second button therefore chooses group 2, while a name without a number,
    // such as World::seven, gives 0.
    EXPECT_EQ(buttons[0]->Owner().Name(), "World::1");
    buttons[1]->Clicked().Call();
    EXPECT_EQ(Holder<StageTF>().worldGroup(), 2);
    EXPECT_EQ(WorldMapButton::ViewData::ParseStringID("World::seven"), 0);
}

TEST_F(Maps, ALinkLightsTheQuestButtonOfTheViewThatItNames) {
    const auto screen = Make(R"(object Screen {
        View {}
        object Quests { QuestButtonInNavigationButtons { selected = @Mark }, object Mark { active false } }
    })");
    // The name has to match that of the View component, including its capital; the object itself
    // is called Screen. The case that lights the mark comes last, because nothing in the loop puts
    // the mark out again.
    for (const auto& [lastUI, lights] : {std::pair{"WorldMapUI", false}, {"view", false}, {"View", true}}) {
        ViewParameters parameters;
        parameters["showQuestFocusEffect"] = "true";
        parameters["lastUI"] = lastUI;
        QuestButtonInNavigationButtons::SetShowQuestFocusEffect(parameters, *screen->GetComponent<View>());
        EXPECT_EQ(screen->FindByName("Mark")->IsActiveSelf(), lights) << lastUI;
    }
}

TEST_F(Maps, APlaceIsPointedAtOnceTheLoadingScreenHasGone) {
    const auto pin = Make(R"(object Pin {
        CanvasRect { m_sizeDelta = (100, 100) }
        ListItemSelect { selected = @Mark, rectTrans = @/ }
        object Mark { active false }
    })");
    pin->SetParent(UI::Manager::childTransformOfCanvas(), engine::KeepPlace::Local);
    const auto select = pin->GetComponent<ListItemSelect>();
    // In the first round the pin stays chosen until the loading screen has gone, and is then
    // pointed at. In the second it is given up before that, and the pointing that was put off must
    // not come after all.
    for (const bool isStillChosen : {true, false}) {
        UI::Manager::loadingManager()->ShowLoadingScreen("LobbyScene");
        Play("wait for LoadingScreen");
        // The mark lights at once, even under the loading screen. The pointing is the part that
        // waits.
        select->SetSelected(true);
        EXPECT_TRUE(pin->FindByName("Mark")->IsActive());
        Play("wait 1s\nexpect no FocusUIComponent");
        if (!isStillChosen) select->SetSelected(false);
        UI::Manager::loadingManager()->HideLoadingScreen();
        Play(isStillChosen ? "wait for FocusUIComponent"
                           : "wait gone LoadingScreen\nwait 1s\nexpect no FocusUIComponent");
        // Leaves the pin unchosen and the pointer gone, as the next round expects to find them.
        select->SetSelected(false);
        Play("wait gone FocusUIComponent");
    }
}

TEST_F(Maps, FixedCellsAreFilledForLockedAreasToo) {
    const auto cells = Make(R"(object Cells {
        StageItems_Fixed { listFixedItems = [{ item = @Brook, areaID = 10102 }] }
        object Brook { StageItem {} }
    })");
    Holder<StageTF>().SetChapterID(101);
    // Makes sure that the area is locked, since otherwise the test would not show what its name
    // says.
    ASSERT_FALSE(Holder<StageTF>().IsAreaUnlocked(10102));
    cells->GetComponent<StageItems_Fixed>()->SetItems();
    // The cell gets stage 1010201, whose number is that of area 10102 followed by 01.
    EXPECT_EQ(cells->GetComponentInChildren<StageItem>()->Data()->stageID, 1010201);
}

TEST_F(Maps, TabsTakeTheContentsOfTheStagesTypeOrThoseForAll) {
    // The entry for All stands first on purpose of the check: an entry for the stage's own type
    // has to win over it wherever it stands in the list.
    const auto tabs = Make(R"(object Tabs {
        TabContentsFromStageType { datas = [{ stageType = All, contents = [@Any] }, { stageType = Event, contents = [@Fair] }] }
        object Any {}, object Fair {}
    })");
    TabContentsFromStageType& contents = *tabs->GetComponent<TabContentsFromStageType>();
    for (const auto& [stageID, name] : {std::pair{1010301, "Fair"}, {FirstStage, "Any"}}) {
        const auto stage = std::make_shared<StageData>();
        stage->SetStageID(stageID);
        contents.Set(stage);
        EXPECT_EQ(contents.GetContents(0)->Name(), name);
        // Set picks the contents but leaves them inactive, and an index past the end, here 1 in a
        // list of one, gives null.
        EXPECT_FALSE(contents.GetContents(0)->IsActiveSelf());
        EXPECT_FALSE(contents.GetContents(1));
    }
}

TEST_F(Maps, AListOfStagesHasOneForEachOpenArea) {
    const auto list = Make("object Stages { StageItems { initialChapterID = 101 } }")->GetComponent<StageItems>();
    const auto stages = [&] {
        std::vector<std::int32_t> ids;
        // The list is filled anew at each call, so the ids follow what has been unlocked since the
        // last one.
        list->SetItems();
        for (const std::shared_ptr<StageData>& stage : list->Items())
            ids.push_back(stage->stageID);
        return ids;
    };
    Unlock(OpenStage::Area, 10101);
    EXPECT_EQ(stages(), std::vector{1010101});
    Unlock(OpenStage::Area, 10102);
    // The outer parentheses keep the macro from taking the comma between the ids as the end of an
    // argument.
    EXPECT_EQ(stages(), (std::vector{1010101, 1010201}));
}

TEST_F(Maps, ScriptsAskWhereTheMainQuestLeads) {
    Unlock(OpenStage::Chapter, 101);
    Unlock(OpenStage::Area, 10101);
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 1501}]}})");
    const auto pin = Make("object Pin { AreaItem {}, ChapterItemInWorldMap {} }");
    const auto screen = CreateUIView<StageUI>();
    // Quest 1501 leads to area 10101 in chapter 101, and to stage 1010101. The second row has
    // another area, chapter and stage, so all three answers turn to false together.
    for (const auto& [areaID, chapterID, stageID, leads] :
         {std::tuple{10101, 101, 1010101, true}, {10102, 102, 1010201, false}}) {
        const auto area = std::make_shared<AreaData>();
        const auto chapter = std::make_shared<ChapterData>();
        area->Set(GTableMng::Instance().Key2Item<THAreaTable>(areaID));
        chapter->Set(GTableMng::Instance().Key2Item<THChapterTable>(chapterID));
        pin->GetComponent<AreaItem>()->Set(area);
        pin->GetComponent<ChapterItemInWorldMap>()->Set(chapter);
        // The screen is given no stage of its own and is never opened here; its answer follows the
        // stage held in StageTF.
        Holder<StageTF>().SetStageID(stageID);
        EXPECT_EQ(pin->GetComponent<AreaItem>()->HasMainQuest(), leads);
        EXPECT_EQ(pin->GetComponent<ChapterItemInWorldMap>()->HasMainQuest(), leads);
        EXPECT_EQ(screen->IsMainQuest(), leads);
    }
}

TEST_F(Maps, TheStagesTypeMovesPartsOfItsScreen) {
    const auto screen = Make(R"(object Screen {
        NavigationButtonPrefabParts { m_InternalParts = @Shortcuts }
        RefreshNavigationButtonsByStage { refresh = [{ type = Event, showQuestButton = true }] }
        object Card { CanvasRect {}, MovePositionByStageType { searchList = [{ stageType = Event, targetTransform = @Aside }] } }
        object Aside { CanvasRect { m_anchoredPosition = (40, 8) } }
        object Shortcuts {
            NavigationButtons { questButton = @Quests, seasonButton = @Season }
            object Quests { QuestButtonInNavigationButtons {} }
            object Season { SeasonButtonInNavigationButtons {} }
        }
    })");
    // The first stage has no entry in either list: the card stays at 0 and the quest button is
    // hidden. Stage 1010301 is of the type Event, so the card moves to Aside's 40 and the button
    // is shown. The expected x thus also tells which state the button should have.
    for (const auto& [stageID, x] : {std::pair{FirstStage, 0.0f}, {1010301, 40.0f}}) {
        const auto stage = std::make_shared<StageData>();
        stage->SetStageID(stageID);
        screen->GetComponent<RefreshNavigationButtonsByStage>()->Set(stage);
        screen->GetComponentInChildren<MovePositionByStageType>()->Set(stage);
        EXPECT_EQ(screen->FindByName("Quests")->IsActiveSelf(), x != 0.0f);
        EXPECT_EQ(engine::CanvasRect::Of(*screen->FindByName("Card")).AnchoredPosition().x, x);
    }
}

} // namespace
} // namespace game
