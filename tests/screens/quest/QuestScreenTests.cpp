#include "engine/animation/ClipPlayer.h"
#include "engine/objects/Instantiate.h"
#include "screens/quest/QuestItem.h"
#include "screens/quest/QuestItemHeader_Weekly.h"
#include "screens/quest/QuestItems.h"
#include "screens/quest/QuestListPreLoad.h"
#include "screens/quest/QuestUI.h"
#include "screens/quest/achievements/AchievementUI.h"
#include "screens/season/SeasonUI.h"
#include "tests/screens/quest/QuestScreenFixture.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/ViewInFront.h"

namespace game {
namespace {

class QuestScreens : public QuestScreenFixture {
protected:
    static std::int32_t TabOf(const engine::Ref<ViewController>& screen) {
        return screen->Owner().GetComponentInChildren<TabView>()->selectedIndex;
    }
    template <class List>
    static engine::Ref<List> ListOf(const engine::Ref<ViewController>& screen) {
        return screen->Owner().GetComponentInChildren<List>(engine::Search::WithInactive);
    }
};

TEST_F(QuestScreens, ChooseTheirTabByWhatThereIs) {
    Give(Event, QuestClearState::Cleared);
    const auto screen = Open<QuestUI>();
    EXPECT_EQ(TabOf(screen), QuestUI::EventTab);

    Give(Story);
    QuestUI::OpenView(QuestUI::FirstWithQuests);
    EXPECT_EQ(TabOf(screen), QuestUI::StoryTab);
    Give(Mission, QuestClearState::Cleared);
    QuestUI::OpenView(QuestUI::FirstWithReward);
    EXPECT_EQ(TabOf(screen), QuestUI::MissionTab);

    EXPECT_TRUE(QuestUI::HasCompleteQuest());
    const auto afterStage = CreateUIView<QuestUI>();
    afterStage->SetOpenByStageClear(true);
    afterStage->Open(Tween::No);
    Steps();
    EXPECT_EQ(TabOf(afterStage), QuestUI::MissionTab);

    Give(Daily);
    const auto season = Open<SeasonUI>();
    EXPECT_EQ(TabOf(season), SeasonUI::DailyTab);
    SeasonUI::OpenView(SeasonUI::WeeklyTab);
    EXPECT_EQ(TabOf(season), SeasonUI::WeeklyTab);
}

TEST_F(QuestScreens, TwoQuickRequestsMakeOneScreen) {
    QuestUI::OpenView(QuestUI::MissionTab);
    QuestUI::OpenView(QuestUI::EventTab);
    Play("wait for QuestUI\nwait 1s");

    const auto screens = UI::Manager::GetAllPlaying(QuestUI::Class());
    ASSERT_EQ(screens.size(), 1u);
    EXPECT_EQ(TabOf(screens.front()), QuestUI::MissionTab);

    SeasonUI::OpenView(SeasonUI::WeeklyTab);
    SeasonUI::OpenView(SeasonUI::DailyTab);
    Play("wait for SeasonUI\nwait 1s");
    ASSERT_EQ(UI::Manager::GetAllPlaying(SeasonUI::Class()).size(), 1u);
    EXPECT_EQ(TabOf(UI::Manager::GetPlaying<SeasonUI>()), SeasonUI::WeeklyTab);
}

TEST_F(QuestScreens, WhoWaitsForFreshListsIsToldOnce) {
    const auto preload = Open<QuestUI>()->GetComponent<QuestUIPreLoad>();
    QuestUIPreLoad::lastLoadedTime = 0;
    m_server.Posted().clear();
    int told = 0;
    for (const bool mustAsk : {true, false}) {
        const int before = told;
        preload->Wait(true, [&] { ++told; });
        EXPECT_EQ(m_server.Commands(), std::vector<std::string>(mustAsk, "GetQuestList"));
        if (mustAsk) m_server.Reply();
        EXPECT_EQ(told, before + 1);
    }
}

TEST_F(QuestScreens, ACoveredOneStaysAndANewOneOpensInFront) {
    const auto covered = Open<QuestUI>();
    Open<SeasonUI>();
    ASSERT_FALSE(UI::FindViewInFront<QuestUI>());

    QuestUI::OpenView(QuestUI::EventTab);
    Play("wait for QuestUI\nwait 1s");
    const auto front = UI::FindViewInFront<QuestUI>();
    ASSERT_TRUE(front);
    EXPECT_EQ(TabOf(front), QuestUI::EventTab);
    EXPECT_TRUE(covered->IsHidden());

    CreateUIView<ViewController>("MovePopup")->Open(Tween::No); // which doesn't cover it
    EXPECT_EQ(UI::FindViewInFront<QuestUI>(), front);
}

TEST_F(QuestScreens, AListShowsASecondChangeWithinOneSecond) {
    Give(Event);
    const auto list = ListOf<EventQuests>(Open<QuestUI>());
    Give(Event, QuestClearState::Playing, 1);
    Holder<QuestTF>().OnRefreshCallback();
    EXPECT_EQ(list->ItemCount(), 2);
}

TEST_F(QuestScreens, TheCategoriesCountWhatWasAchievedWhileTheyWereCovered) {
    Give(Achievement);
    Open<AchievementUI>();
    const engine::Ref<ViewController> above = Open<QuestUI>();
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 5501, "qst": 1}]}})");
    above->Close(Tween::No);
    Play("expect Sum/Progress \"1/*\"");
}

TEST_F(QuestScreens, ARenewedListStaysInSight) {
    Give(Story);
    const auto list = ListOf<StoryQuests>(Open<QuestUI>());
    WaitUntil([&] { return list->GetView(0, 0) && list->GetView(0, 0)->IsShown(); });
    Give(Story, QuestClearState::Playing, 1);
    Holder<QuestTF>().OnRefreshCallback();
    WaitUntil([&] {
        EXPECT_TRUE(list->GetView(0, 0) && list->GetView(0, 0)->IsShown());
        return list->ItemCount() == 2;
    });
}

TEST_F(QuestScreens, AListThatIsLeftWhileItMeasuresFillsWhenItComesBack) {
    const QuestRef quest = Give(Story);
    const auto list = ListOf<StoryQuests>(Open<QuestUI>());
    ASSERT_EQ(list->ItemCount(), 0);

    QuestUI::OpenView(QuestUI::EventTab);
    Steps(10);
    QuestUI::OpenView(QuestUI::StoryTab);
    Steps(10);
    EXPECT_EQ(list->ItemCount(), 1);
    EXPECT_GT(quest->rect.height, list->GetRectOfBaseObject(0)->Height()); // by its story
}

TEST_F(QuestScreens, TheWeeksGaugeTurnsItsPageAfterTenMissions) {
    const auto header = ListOf<QuestItemHeader_Weekly>(Open<QuestUI>({{"tabIndex", "2"}}));
    const auto least = header->Owner().FindByPath("Numbers/Least")->GetComponent<LocalizeText>();
    const auto point = header->Owner().FindByPath("Point")->GetComponent<engine::CanvasRect>();

    struct Case {
        std::int32_t count;
        const char* least;
        float x;
    };
    for (const Case& each : {Case{0, "0", -290}, {10, "0", 150}, {11, "10", -246}, {99, "10", 150}}) {
        header->SetCleared(each.count);
        EXPECT_EQ(least->text(), each.least) << each.count;
        EXPECT_FLOAT_EQ(point->AnchoredPosition().x, each.x) << each.count;
    }
}

TEST_F(QuestScreens, ARowOfSignsGrowsAndMovesAsItsHolderSays) {
    m_folder.Write("Content/Signs.prefab", R"(object Signs {
        CanvasRect {}, QuestIcons {}
        object Sign { CanvasRect {}, ClipPlayer { m_clips = ["UI/Motion/PopIn"], m_clip = "UI/Motion/PopIn" } }
    })");
    m_folder.Write(
        "Content/Still.prefab",
        R"(object Still { QuestIconsPrefabParts { m_Parts = "Signs", pivotX = 1, playAnimation = false } })");
    m_folder.Write("Content/Moving.prefab", R"(object Moving { QuestIconsPrefabParts { m_Parts = "Signs" } })");
    ServeContent();
    for (const auto& [name, pivot, moves] : {std::tuple{"Still", 0.0f, false}, {"Moving", 0.5f, true}}) {
        const auto holder = engine::Instantiate(engine::Resources::Load<engine::GameObject>(name));
        engine::GameObject& row = holder->GetComponent<QuestIconsPrefabParts>()->PartsComponent()->Owner();
        EXPECT_EQ(engine::CanvasRect::Of(row).Pivot().x, pivot) << name;
        EXPECT_EQ(row.Child(0)->GetComponent<engine::ClipPlayer>()->IsPlaying(), moves) << name;
    }
}

} // namespace
} // namespace game
