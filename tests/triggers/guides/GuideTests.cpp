// The guides with the sample's templates: what the journeys of the tutorial don't use, and what must not go wrong.
#include "battle/flow/GameTimerTF.h"
#include "camera/input/TouchReceiver.h"
#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "core/sound/SoundMng.h"
#include "effects/objects/EffectHolders.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Layers.h"
#include "screens/battle/cards/Medal.h"
#include "screens/shop/ShopPackagePopup.h"
#include "state/Holder.h"
#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "tests/SpendProcess.h"
#include "tests/battle/BattleFixture.h"
#include "tests/triggers/components/ComponentCases.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/tutorial/BlockButtonsExceptOne.h"
#include "triggers/tutorial/DragInduceUI.h"
#include "triggers/tutorial/FocusUIComponent.h"
#include "triggers/tutorial/HighlightButtonComponent.h"
#include "triggers/tutorial/OutGameTutorialUI.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

using engine::GameObject;
using engine::Ref;
using engine::Vector3;
using TableEnum::TutorialScene;

// These pieces are attributes for an action's markup. All but the bare path and Ring begin with a
// space, so they can be put right behind an action's name or another attribute.
const std::string Offer = "SystemValue.GameObject:Assets/Resources/UI/Tutorial/LobbyTutorialUI.prefab";
const std::string InOffer = " UIViewObject='" + Offer + "'";
const std::string FromOffer = " FromUIViewObject='" + Offer + "' FromChildName='=Follow'";
const std::string AcrossOffer = FromOffer + " ToUIViewObject='" + Offer + "' ToChildName='=Skip' Duration='=1.0'";
const std::string Ring = "'SystemValue.GameObject:Assets/Resources/Effect/UI/Guide/GuideRing.prefab'";

/// The guides point at the buttons Follow and Skip of a popup, which here only note their presses.
class GuideTest : public BattleFixture, public ComponentCases {
protected:
    // The popup has to be open before a script names it. The empty script gives the stage a
    // trigger system without triggers.
    GuideTest() {
        OpenOffer();
        Script("");
    }

    // Can be called again after the popup was closed: m_offer then refers to the new view, and
    // Part and IsLifted follow it.
    void OpenOffer() {
        m_offer = CreateUIView<ViewController>("LobbyTutorialUI");
        m_offer->Open(Tween::No);
        Steps();
        for (const char* name : {"Follow", "Skip"}) {
            engine::BoundEvent<>& clicked = Part(name)->GetComponent<engine::Button>()->Clicked();
            // The popup's own handlers go, so that a press does nothing but leave a note. The
            // captured name is a pointer to a literal and stays valid as long as the button.
            clicked.RemoveAll();
            clicked.Add(engine::Callback<>([name] { Note(name); }));
        }
    }

    Ref<GameObject> Part(std::string_view name) const { return m_offer->Owner().FindByName(name); }
    // A guide lifts an element by giving it a canvas. For an element that already has one, this
    // tells nothing and its sorting has to be looked at instead.
    bool IsLifted(std::string_view name) const { return static_cast<bool>(Part(name)->GetComponent<engine::Canvas>()); }
    template <class T>
    static Ref<T> Shown() {
        return UI::Manager::GetPlaying<T>();
    }
    // Needs a drag guide on the screen, since the view is dereferenced at once.
    static Ref<GameObject> Finger() { return Shown<DragInduceUI>()->Owner().FindByName("Lifted"); }
    /// With all ordinary input off, only a guide keeps touches on.
    bool IsForcingTouches() {
        // Switches the event system off for the trigger layer, looks, and switches it on again,
        // with a step after each change so that it takes effect. It must therefore not be called
        // in the middle of counted steps.
        UI::Manager::EnableEventSystem(UI::EventSystemLayer::Trigger, false);
        Steps();
        const bool takesTouches = UI::Manager::IsEnableTouch();
        UI::Manager::EnableEventSystem(UI::EventSystemLayer::Trigger, true);
        Steps();
        return takesTouches;
    }
    // Sets the group on the unit and also raises the creation event, so that the stage's scripts
    // find the unit by its group. Returns the unit, so the call can wrap the one that makes it.
    static Actor Join(std::int32_t group, const Actor& unit) {
        unit->triggerUnitGroupID = group;
        QZTriggerSystem::OnEvent(EventType::OnUnitCreate, {group, std::vector{unit->uniqueID()}, true});
        return unit;
    }

    Ref<ViewController> m_offer;
};

TEST_F(GuideTest, ATargetThatNeverComesEndsItsActionAndBlocksNothing) {
    const std::string inClosedView = " UIViewObject='SystemValue.GameObject:Assets/Resources/UI/Map/StageUI.prefab'";
    const std::string ofNoCell = " PropertyName='SystemValue.Property:MyItemSimple.slotIndex' Value='#3'" + InOffer;
    // The trailing std::string() makes a literal into a string, because a braced list in a range
    // loop needs one type. PauseAction would hold the script until the guide ends, so a guide that
    // waited for its missing target would show as an unfinished script.
    for (const std::string& action : {
             "BlockButtonsExceptOne ChildName='=Nothing'" + InOffer,
             "BlockButtonsExceptOne ChildName='=Message'" + InOffer, // no button
             "BlockButtonsExceptOne ChildName='=Start'" + inClosedView,
             "BlockButtonsExceptOne UIViewObject='SystemValue.GameObject:Assets/Unknown.prefab'" + std::string(),
             "BlockButtonsExceptOneByProperty" + ofNoCell,
             "BlockButtonsExceptOneByParentName ParentChildName='=Follow' UIParentViewObject='" + Offer + "'" + InOffer,
             "FocusUIView ChildName='=Follow/Nothing'" + InOffer,
             "FocusUIViewByProperty" + ofNoCell,
             "FocusUIObject ObjectName=" + Ring, // the stage has no such thing
             "QuestHighlightUIButton ChildName='=Start'" + inClosedView,
             "QuestHighlightUIButtonByProperty" + ofNoCell,
         })
        EXPECT_TRUE(Start({action + " PauseAction='=True'"})) << action;
    // No unit is in group 5, and the first two name no target for the drag. With Loop the action
    // would last as long as its rounds, so ending at once means that no drag has begun.
    for (const std::string& action : {
             "QuestDragInduceUItoUI Block='=True'" + FromOffer,
             "QuestDragInduceUItoUISync" + FromOffer,
             "QuestDragInduceUItoUnit GroupID='#5'" + FromOffer,
             "QuestDragInduceUnittoForceTagArea GroupID1='#5' GroupID2='#5' AreaKey='#1'" + std::string(),
         })
        EXPECT_TRUE(Start({action + " Loop='=1' ShowBack='=True'"})) << action;

    Steps(5);
    // The popup is still the topmost view, so no invisible overlay was left above it to swallow
    // touches.
    EXPECT_EQ(UI::Manager::modal()->GetLastView(), m_offer);
    EXPECT_TRUE(UI::Manager::IsEnableTouch() && !TouchReceiver::disableAllReceiver);
}

TEST_F(GuideTest, TargetsAreFoundByPropertyParentStageAndTag) {
    // Knob sits in a view inside the prefab and carries a tag, so it can be looked for by its
    // parent's name and by its tag.
    m_folder.Write("Content/Holder.prefab", R"(object Holder {
        CanvasRect {}  PrefabParts { m_InternalParts = @Inner }
        object Inner { CanvasRect {}  View {}  object Knob { CanvasRect {}  Button {}  BlockButtonsExceptOneComponent { buttonTag = "knob" } } }
    })");
    // Content written by the test comes first, and the sample's folder is kept for the prefabs
    // that the test doesn't write.
    engine::Resources::SetFolders(
        {m_folder.Path() + "/Content", m_folder.Path() + "/joined", "sample/content/Resources"});
    engine::Instantiate(engine::Resources::Load<GameObject>("Holder"), &m_offer->Owner());
    // Two cells from the pool that differ in their index, so a search by slotIndex has a wrong one
    // to pick.
    std::vector<Ref<ListItemView>> cells;
    for (const int index : {0, 1}) {
        cells.push_back(ViewPool::Instance()->AddOrGet("ItemCell")->As<ListItemView>());
        cells.back()->SetParent(&m_offer->Owner());
        cells.back()->SetIndexAndData(index, nullptr);
        cells.back()->Show(Tween::No);
    }
    // The object in the stage has the name of the prefab that Ring points to, and that name is how
    // it is found.
    const Ref<GameObject> prop = GameObject::Make("GuideRing", &Stage().Owner());
    const std::string cell = "='SystemValue.GameObject:Assets/Resources/UI/Cells/ItemCell.prefab' ";
    const std::string slot = "='SystemValue.Property:MyItemSimple.slotIndex' ";
    // The cell expected is the one whose slot equals 1, although slot 0 is the one below 1: the
    // operator given here doesn't choose the cell.
    const std::string secondCell = " UIViewObject" + cell + "PropertyName" + slot + "Value='#1' Operator='?LessThan'";
    // The cells have canvases of their own, so being lifted shows in the sorting mode and not in
    // the presence of a canvas.
    const auto isLifted = [&](int index) { return cells[index]->canvas()->Sorting() == engine::CanvasSorting::Own; };

    // In the drag between cells both are lifted, the one it starts from above the other. With
    // BlockRootChildName the named root is lifted in place of the button inside it.
    const std::pair<std::string, std::function<bool()>> cases[] = {
        {"FocusUIViewByProperty" + secondCell, [&] { return isLifted(1) && !isLifted(0); }},
        {"QuestHighlightUIButtonByProperty" + secondCell,
         [&] { return static_cast<bool>(cells[1]->GetComponent<HighlightButtonComponent>()); }},
        {"QuestDragInduceUItoUIByProperty ShowBack='=True' FromUIViewObject" + cell + "FromPropertyName" + slot +
             "FromValue='#1' ToUIViewObject" + cell + "ToPropertyName" + slot + "ToValue='#0'",
         [&] { return isLifted(0) && cells[1]->canvas()->SortingOrder() > cells[0]->canvas()->SortingOrder(); }},
        {"BlockButtonsExceptOneByParentName ParentChildName='=Holder' ChildName='=Knob' UIParentViewObject='" + Offer +
             "'" + InOffer,
         [&] { return IsLifted("Knob"); }},
        {"BlockButtonsExceptOne ChildName='=Knob' BlockRootChildName='=Holder'" + InOffer,
         [&] { return IsLifted("Holder") && !IsLifted("Knob"); }},
        {"FocusUIObject ObjectName=" + Ring, [&] { return prop->Layer() == engine::Layers::Find("PostUIObject"); }},
    };
    for (const auto& [action, hasFound] : cases) {
        Start({action});
        WaitUntil(IsDone);
        EXPECT_TRUE(hasFound()) << action;
        // Closes whatever the action has opened above the popup, so the next case starts with
        // nothing lifted.
        UI::Manager::PopModalViewStackWithoutTarget(m_offer->GetClass());
        Steps();
    }

    // The same block opened by tag: an unknown tag ends the wait without an overlay, and a known
    // one lifts the button that carries it.
    Run(BlockButtonsExceptOne::OpenAndWait("nobody", {}, {}));
    EXPECT_FALSE(Shown<BlockButtonsExceptOne>());
    Run(BlockButtonsExceptOne::OpenAndWait("knob", {}, {}));
    EXPECT_TRUE(IsLifted("Knob"));
}

TEST_F(GuideTest, AnInterruptedGuideLeavesItsTargetAndTheInputAsTheyWere) {
    // Skip has a canvas before any guide comes, with an order that a guide wouldn't choose by
    // chance. Follow has none, so both ways of restoring are covered: removing an added canvas and
    // resetting an existing one.
    const Ref<engine::Canvas> own = Part("Skip")->AddComponent<engine::Canvas>();
    own->SetSortingOrder(7);
    for (const std::string& action : {"BlockButtonsExceptOne PauseAction='=True' ChildName='=Follow'" + InOffer,
                                      "BlockButtonsExceptOne PauseAction='=True' ChildName='=Skip'" + InOffer,
                                      "FocusUIView PauseAction='=True' ChildName='=Follow'" + InOffer,
                                      "QuestDragInduceUItoUI Loop='=9' ShowBack='=True'" + AcrossOffer,
                                      "QuestDragInduceUItoUI Loop='=9' ShowBack='=True' Block='=True'" + AcrossOffer,
                                      "QuestDragInduceUItoUISync Loop='=9' ShowBack='=True'" + AcrossOffer}) {
        EXPECT_FALSE(Start({action}));
        // The overlay may take frames to load. Interrupting before it is there would test nothing.
        WaitUntil([&] { return UI::Manager::modal()->GetLastView() != m_offer; });
        EXPECT_TRUE(IsForcingTouches()) << action;
        EXPECT_TRUE(IsLifted("Follow") || own->Sorting() == engine::CanvasSorting::Own) << action;

        // Takes the overlay away from outside, without the press or the rounds it was waiting for.
        // The script must still get on.
        UI::Manager::PopModalViewStackWithoutTarget(m_offer->GetClass());
        Steps(2);
        EXPECT_TRUE(IsDone()) << action;
        EXPECT_FALSE(IsForcingTouches() || IsLifted("Follow")) << action;
        EXPECT_TRUE(UI::Manager::IsEnableTouch() && !TouchReceiver::disableAllReceiver) << action;
        // The canvas must be the same component, and both its mode and its order must be back.
        EXPECT_TRUE(own && own->Sorting() == engine::CanvasSorting::Inherited && own->SortingOrder() == 7) << action;
        EXPECT_EQ(Notes(), "") << action;
    }
}

TEST_F(GuideTest, AGuideWhoseTargetGoesLeavesThePlayerFree) {
    // Message is no button, which a focus accepts, unlike a block.
    EXPECT_FALSE(Start({"FocusUIView PauseAction='=True' ChildName='=Message'" + InOffer}));
    Steps(8);
    engine::DestroyNow(Part("Message"));
    // With the target gone, a touch on the overlay must close it, though no such option was asked
    // for.
    Play("touch FocusUIComponent\nwait gone FocusUIComponent");
    Steps();
    EXPECT_TRUE(IsDone());

    // Both ends are looked up when the lambda is called. An object destroyed between that and the
    // run leaves the routine with a reference to something gone.
    const auto drag = [this](std::string_view from) {
        return DragInduceUI::OpenAndWait({.duration = 1.0f, .showBack = true}, DragInduceUI::Block::Yes,
                                         [](const Ref<DragInduceUI>& guide) { Note(guide ? "open" : "none"); },
                                         {Part(from), Part("Skip")});
    };
    const Ref<GameObject> first = GameObject::Make("First", &m_offer->Owner());
    const Ref<GameObject> second = GameObject::Make("Second", &m_offer->Owner());
    // The start of the drag goes before the routine has run: the callback gets no guide, and the
    // block on touches isn't left behind.
    engine::Routine opening = drag("First");
    engine::DestroyNow(first);
    Run(std::move(opening));
    Steps();
    EXPECT_EQ(Notes(), "none");
    EXPECT_TRUE(UI::Manager::IsEnableTouch() && !TouchReceiver::disableAllReceiver);

    // Here the guide is already open when its start goes. The drag was blocking, so the press on
    // Follow shows that the block was lifted.
    Run(drag("Second"));
    engine::DestroyNow(second);
    Play("touch Follow");
    EXPECT_EQ(Notes(), "open Follow");
}

/// Each word of the server on a quest's progress begins its script anew.
class QuestGuideTest : public GuideTest {
protected:
    // The body of this destructor runs before m_quest is destroyed, so the manager lets go of the
    // quest while its row still exists.
    ~QuestGuideTest() override { Quests().Finalization(); }

    static QZQuestTriggerManager& Quests() { return QZQuestTriggerManager::Instance(); }
    void Write(const std::string& triggers) {
        m_quest.triggerName = "Own/Lesson";
        Serve({{"Own/Lesson.xml", TriggerFileText(triggers, "Quest")}});
    }
    // Adding the quest again replaces its script, as the server's reports do in the game. The
    // update lets the manager finish the change before the test goes on.
    void TellProgress() {
        Quests().AddQuestTrigger(&m_quest, false);
        Quests().Update();
    }
    static void Tell(std::int32_t eventID) { QZQuestTriggerManager::OnEvent(EventType::OnRecvEvent, {eventID}); }

    // A copy of the row, so the trigger name can be changed without touching the shared table.
    THQuestList m_quest = *GTableMng::Instance().Key2Item<THQuestList>(1502);
};

TEST_F(QuestGuideTest, AGuideStaysWhenItsQuestMovesOnUntilItIsAnsweredOrTheQuestIsOver) {
    Write(On(1, Element("Action", "FocusUIView ChildName='=Follow'" + InOffer)) +
          On(2, Element("Action", "CloseFocusUI")));
    // Ends the guide in two ways: by event 2, which the newer script answers for a guide that the
    // older one opened, and by removing the quest.
    for (const bool isAnswered : {true, false}) {
        TellProgress();
        Tell(1);
        // The script that opened the guide is replaced here, and the guide has to outlive it.
        TellProgress();
        Pass(1.0);
        EXPECT_TRUE(Shown<FocusUIComponent>());

        isAnswered ? Tell(2) : Quests().RemoveQuestTrigger(m_quest.key, true, false);
        Quests().Update();
        Pass(1.0);
        EXPECT_FALSE(Shown<FocusUIComponent>()) << isAnswered;
    }
}

TEST_F(QuestGuideTest, TheNewestScriptGoesOnWithWhatIsOnTheScreen) {
    const std::string highlight = Element("Action", "QuestHighlightUIButton ChildName='=Follow'" + InOffer);
    // Event 1 highlights at once and event 5 after 0.2 seconds, so that a script can be replaced
    // before its highlight has appeared. Events 2 and 4 close what the others open.
    Write(Noting("OnClickButton ChildName='=Skip'" + InOffer, "heard") + On(1, highlight) +
          On(2, Element("Action", "QuestCloseHighlightUI")) +
          On(3, Element("Action", "FocusUIView ChildName='=Follow'" + InOffer)) +
          On(4, Element("Action", "CloseFocusUI")) + On(5, Element("Action", "Delay Delay='=0.2'") + highlight));
    // The press leaves "Skip" from the button's own handler and "heard" from a script. A second
    // "heard" would mean that a replaced script still listens.
    const auto click = [this] {
        Part("Skip")->GetComponent<engine::Button>()->Clicked().Call();
        return Notes();
    };
    TellProgress();
    for (const std::int32_t event : {1, 5}) {
        Tell(event);
        // Replaced twice, so there are two older scripts that could wrongly answer.
        TellProgress();
        TellProgress();
        EXPECT_EQ(click(), "Skip heard");
        // Ten rounds of 0.1 seconds go well past the delay of 0.2, so the highlight of event 5 is
        // up although its script has been replaced meanwhile.
        for (int frame = 0; frame < 10; ++frame, Pass(0.1))
            Quests().Update();
        EXPECT_TRUE(Part("Follow")->GetComponent<HighlightButtonComponent>()) << event;
        // The closing action comes from the newest script, while the highlight came from an
        // earlier one.
        Tell(2);
        EXPECT_FALSE(Part("Follow")->GetComponent<HighlightButtonComponent>()) << event;
    }

    // While an earlier one's guide is open, the player answers that one.
    Tell(3);
    TellProgress();
    TellProgress();
    EXPECT_EQ(click(), "Skip heard");
    // Once the guide is closed the newest script has to take over, again with one answer for one
    // press.
    Tell(4);
    Pass(1.0);
    Quests().Update();
    EXPECT_EQ(click(), "Skip heard");
}

TEST_F(QuestGuideTest, AGuideOfAnEarlierScriptIsAnsweredAlsoInAViewThatHasOpenedMeanwhile) {
    Write(Noting("OnClickButton ChildName='=Skip'" + InOffer, "heard") +
          On(1,
             Element("Action", "Delay Delay='=0.5'") + Element("Action", "FocusUIView ChildName='=Follow'" + InOffer)));
    // The popup is closed when the script starts, so its click trigger has no button to listen to
    // yet.
    m_offer->Close(Tween::No);
    Steps();
    TellProgress();
    Tell(1);
    TellProgress();
    // Opened during the delay of 0.5 seconds, after the script was replaced. Both the guide and
    // the click trigger now have to find the new view.
    OpenOffer();
    // Waits for the guide, which comes after the delay and its loading, but gives up after 60
    // rounds so that a guide that never comes can't hang the test.
    for (int frame = 0; frame < 60 && !Shown<FocusUIComponent>(); ++frame, Pass(0.1))
        Quests().Update();
    Quests().Update();
    Part("Skip")->GetComponent<engine::Button>()->Clicked().Call();
    EXPECT_EQ(Notes(), "Skip heard");
}

TEST_F(GuideTest, AnElementStaysLiftedUntilTheLastOfItsGuidesEnds) {
    // Two guides share one lifted element. If the first to close took the canvas away, the second
    // would go on pointing at an element that can't be pressed.
    const auto first = FocusUIComponent::Open(Part("Follow"), {});
    const auto second = FocusUIComponent::Open(Part("Follow"), {});
    first->Close(Tween::No);
    EXPECT_TRUE(IsLifted("Follow")) << "it lies under the dimming, and can't be touched";
    second->Close(Tween::No);
    EXPECT_FALSE(IsLifted("Follow"));
}

TEST_F(GuideTest, AGuideThatClosesLeavesTouchesOnForTheNext) {
    const auto focus = FocusUIComponent::Open(Part("Follow"), {});
    const auto block = BlockButtonsExceptOne::Open(Part("Skip")->GetComponent<engine::Button>(), {});
    // The tween makes the first guide close over time, while the second is already open. A guide
    // that simply switched touches off at its end would lock the player out of the second.
    focus->Close(Tween::Yes);
    Pass(1.0);
    EXPECT_TRUE(!focus && IsForcingTouches());
    block->Close(Tween::No);
    EXPECT_FALSE(IsForcingTouches());
}

// Block and focus

TEST_F(GuideTest, ABlockLetsOnePressThroughAfterItsEvent) {
    // The event is what the script hears when the block ends, and the pause holds the script until
    // then.
    const std::string block = "BlockButtonsExceptOne ChildName='=Follow' EventID='#2' PauseAction='=True'" + InOffer;
    const std::string closed = Noting("OnRecvEvent EventID='#2'", "closed");
    EXPECT_FALSE(Start({block}, closed));
    // The back key brings up a message box over the block. Declining it must lead back to the
    // block, with the script still held.
    Play("touch BlockButtonsExceptOne/Dimming\nback\ntouch MessageBox_Build/Negative\nwait gone MessageBox_Build");
    EXPECT_FALSE(IsDone());

    const auto cover = CreateUIView<ViewController>("SeasonTutorialUI");
    // An opaque view hides the popup below it, and the lifted button must not shine through. It is
    // lifted again once the cover has gone.
    cover->SetTransparent(false);
    cover->Open(Tween::No);
    EXPECT_FALSE(IsLifted("Follow"));
    cover->Close(Tween::No);
    EXPECT_EQ(Notes(), "") << "neither the dimming, nor the back key, nor another popup is a press";
    EXPECT_TRUE(IsLifted("Follow"));

    Play("touch BlockButtonsExceptOne/Target\nwait gone BlockButtonsExceptOne");
    // The event comes before the button's own press, so a script can prepare for what the press
    // brings about.
    EXPECT_EQ(Notes(), "closed Follow");
    EXPECT_TRUE(IsDone());

    // With BlockTouchEvent the press isn't handed on to the button. Here event 3 closes the block,
    // and the closing event is still raised.
    Start({block + " BlockTouchEvent='=True'"}, closed + On(3, Element("Action", "CloseFocusUI")));
    Steps(3);
    Send(3);
    Steps();
    EXPECT_EQ(Notes(), "closed");
}

TEST_F(GuideTest, ThePathOfAFrameRunsClockwiseFromTheTop) {
    using enum FocusUIBase::EffectType;
    // With margins of 20 the frame measures 400 by 200, so its edges lie 200 and 100 from the
    // centre, as the points below expect.
    engine::CanvasRect::Of(*Part("Follow")).SetSize({380, 180});
    const struct {
        FocusUIBase::EffectType type;
        float angle;
        Vector3 point;
    } cases[] = {{Square, 0, {0, 100, 0}},    {Square, 90, {200, 0, 0}},   {Square, 180, {0, -100, 0}},
                 {Square, -90, {-200, 0, 0}}, {Square, -270, {200, 0, 0}}, {Circle, 0, {0, 100, 0}},
                 {Circle, 90, {200, 0, 0}},   {NoEffect, 90, {}}};
    for (const auto& [type, angle, point] : cases) {
        const auto focus = FocusUIComponent::Open(
            Part("Follow"),
            {.marginWidth = 20, .marginHeight = 20, .effectType = type, .showArrow = true, .arrowAngle = angle});
        EXPECT_LT(Distance(focus->CalculateLengthByAngle(angle), point), 0.01f) << angle;
        const Vector3 arrow = focus->Owner().FindByName("GuideArrow")->LocalPosition();
        // The arrow stands 80 further out than the path, in the same direction. With the point at
        // the centre there is no direction, and the arrow stays there too.
        EXPECT_LT(Distance(arrow, point + Normalize(point) * 80.0f), 0.01f) << angle;
        if (type == Square) EXPECT_NEAR(focus->GetRoundSpeed(), 2.425f, 0.001f);
        focus->Close(Tween::No);
    }
}

TEST_F(GuideTest, AFocusLiftsAUnitAndClosesInRealTime) {
    const Actor unit = Ally();
    const int layer = unit->Owner().Layer();
    // The stage's time stands still from here on, so the focus can only close if it counts real
    // time.
    GameTimerTF::Instance()->ChangeRootTimeScale(TimerType::Stage, 0.0f, 0.0f);
    const auto focus = FocusUIComponent::Open(&unit->Owner(), {.autoCloseDuration = 1.0f}); // a frame of no size
    // At 30 steps a second, 28 steps are just short of the one second until it closes, and the 15
    // that follow go past it.
    Steps(28);
    EXPECT_EQ(unit->Owner().Layer(), engine::Layers::Find("PostUIObject"));
    // The stage counts the objects on this layer, and the count must fall back to 0 along with the
    // unit's own layer.
    EXPECT_EQ(QZStage::GetUsingLayerObjectCount("PostUIObject"), 1);
    EXPECT_EQ(focus->Owner().FindByName("GuideLight")->LocalPosition(), Vector3());
    Steps(15);
    EXPECT_FALSE(focus);
    EXPECT_EQ(unit->Owner().Layer(), layer);
    EXPECT_EQ(QZStage::GetUsingLayerObjectCount("PostUIObject"), 0);
}

TEST_F(GuideTest, OverlaysCloseByThemselvesForADeveloperWhoSkipsDialogs) {
    SpendProcess(); // the system stays a developer's
    // Skipping dialogs takes both a debug build and the preference that is set below.
    engine::SystemFacts facts = engine::SystemFacts::Current();
    facts.isDebugBuild = true;
    engine::SystemFacts::Use(facts);
    Config::Instance().testConfig().skipAllDialogsPref.SetValue(true);

    // The second word is the note expected. A plain block presses its button for the developer; a
    // block that keeps the press back, and a focus, close without pressing.
    for (const auto& [action, pressed] : {std::pair{"BlockButtonsExceptOne", "Follow"},
                                          {"BlockButtonsExceptOne BlockTouchEvent='=True'", ""},
                                          {"FocusUIView", ""},
                                          {"FocusUIView TouchClose='=True'", ""}}) {
        EXPECT_FALSE(Start({action + InOffer + " ChildName='=Follow' PauseAction='=True'"})) << action;
        Pass(1.0);
        EXPECT_TRUE(IsDone()) << action;
        EXPECT_EQ(Notes(), pressed) << action;
    }
}

TEST_F(GuideTest, AFocusThatIsLoadedOverFramesOpensOnlyOnATargetThatIsStillThere) {
    const auto open = [this](const char* name) {
        return FocusUIComponent::OpenAndWait(
            Part(name)->GetComponent<engine::Button>(), {.touchClose = true, .hideBackground = true},
            [](const Ref<FocusUIComponent>& overlay) { Note(overlay ? "open" : "none"); });
    };
    Run(open("Follow"));
    EXPECT_EQ(Notes(), "open");
    EXPECT_TRUE(IsLifted("Follow")) << "this form always dims";
    Play("touch FocusUIComponent\nwait gone FocusUIComponent");

    // The button is found now and destroyed before the routine runs, so the load ends with nothing
    // to point at. The callback still comes, without an overlay.
    engine::Routine opening = open("Skip");
    engine::DestroyNow(Part("Skip"));
    Run(std::move(opening));
    EXPECT_EQ(Notes(), "none");
    EXPECT_EQ(UI::Manager::modal()->GetLastView(), m_offer);
}

TEST_F(GuideTest, AMessageBoxCanBeAnsweredOverAFocusThatTakesAllTouches) {
    const auto focus = FocusUIComponent::Open(Part("Follow"), {.touchClose = true});
    // Touches outside the box would close the focus because of touchClose. The answer to the box
    // must not count as such a touch.
    Play("wait 1s\nback\ntouch MessageBox_Build/Negative\nwait gone MessageBox_Build within 2s");
    EXPECT_TRUE(focus && focus->IsShown());
}

// Highlights

TEST_F(GuideTest, AHighlightSwingsUntilItsButtonIsPressedOrItIsClosed) {
    // The curve rises evenly from 0 to 1, so the button turns at a steady rate between the two
    // angles.
    const std::string highlight = "QuestHighlightUIButton ChildName='=Follow' Width='=1' duration='=1.0' "
                                  "startAngle='=10.0' endAngle='=-10.0' "
                                  "Curve='UserValue.AnimationCurve:0,0,1,1,1,1,1,1' Effect=" +
                                  Ring + InOffer;
    EXPECT_FALSE(Start({highlight + " PauseAction='=True'"}));
    // Width 1 is to show as a scale of 2 across, while the height, which isn't given, stays at 1.
    EXPECT_EQ(Part("GuideRing")->LocalScale(), Vector3(2, 1, 1));
    Steps(24);
    EXPECT_NEAR(Part("Follow")->LocalEulerAngles().z, 6.0f, 0.1f);
    Play("touch Follow");
    Steps();
    // The button's own handler still runs when the highlight is answered by the press, and the
    // ring goes with it.
    EXPECT_EQ(Notes(), "Follow");
    EXPECT_TRUE(IsDone());
    EXPECT_FALSE(Part("GuideRing"));

    // Without the pause the script goes straight on to the closing action. The swing may have
    // turned the button by then, so its rotation has to be set back.
    EXPECT_TRUE(Start({highlight, "QuestCloseHighlightUI"}));
    EXPECT_FALSE(Part("GuideRing") || Part("Follow")->GetComponent<HighlightButtonComponent>());
    EXPECT_EQ(Part("Follow")->LocalRotation(), engine::Quaternion());
}

TEST_F(GuideTest, AHighlightHoldsItsScriptAlsoWhenItsListIsFilledAnew) {
    // The list takes its cells from the pool by the name given in the cell, so a refresh can hand
    // the same cell to another record.
    m_folder.Write("Content/Basket.prefab", R"(object Basket {
        CanvasRect { m_sizeDelta = (700, 300) }  ShopPackageItems { baseObjects = [@Cell] }
        object Cell { CanvasRect {}  ViewPoolName { poolName = "ItemCell" } }
    })");
    engine::Resources::SetFolders(
        {m_folder.Path() + "/Content", m_folder.Path() + "/joined", "sample/content/Resources"});
    const Ref<ShopPackageItems> basket =
        engine::Instantiate(engine::Resources::Load<GameObject>("Basket"), &m_offer->Owner())
            ->GetComponent<ShopPackageItems>();
    // The records differ in their key. The highlight is asked for at slot 0, which holds this one.
    const auto marked = std::make_shared<BaseItemData>();
    const auto other = std::make_shared<BaseItemData>();
    other->key = 1;
    basket->SetItems(ShopPackageItems::ItemList{marked, other});
    const auto press = [&](int index) { basket->GetView(0, index)->GetComponent<engine::Button>()->Clicked().Call(); };
    EXPECT_FALSE(Start({"QuestHighlightUIButtonByProperty PauseAction='=True' Value='#0' "
                        "PropertyName='SystemValue.Property:MyItemSimple.slotIndex' "
                        "UIViewObject='SystemValue.GameObject:Assets/Resources/UI/Cells/ItemCell.prefab'"}));
    // Filling the list anew must not end the highlight, which belongs to the record and not to the
    // cell object.
    basket->RefreshAllViews();
    Steps();
    EXPECT_FALSE(IsDone());
    press(1); // the other record has the cell now
    Steps();
    EXPECT_FALSE(IsDone());
    // The marked record is still first in the list, whichever cell shows it now, and pressing it
    // lets the script go on.
    press(0);
    Steps();
    EXPECT_TRUE(IsDone());
    EXPECT_FALSE(basket->Owner().GetComponentInChildren<HighlightButtonComponent>());
}

// Drags

TEST_F(GuideTest, ADragWithRoundsHoldsItsTriggerForThem) {
    // With Loop 2 the action lasts for two strokes of one second and the pauses around them, so it
    // is still running after 86 steps and has ended after 101.
    EXPECT_FALSE(Start({"QuestDragInduceUItoUI Loop='=2' Block='=True'" + AcrossOffer}));
    WaitUntil([] { return static_cast<bool>(Shown<DragInduceUI>()); });
    EXPECT_TRUE(TouchReceiver::disableAllReceiver);
    // Only the height is compared, so the two buttons must lie at different heights for this to
    // tell them apart.
    const auto away = [&](const char* name) { return std::abs(Finger()->Position().y - Part(name)->Position().y); };
    Steps(4);
    EXPECT_LT(away("Follow"), 0.01f);
    Steps(32);
    EXPECT_LT(away("Skip"), 0.01f);
    EXPECT_TRUE(Finger()->IsActive()) << "it rests lifted";
    Steps(50);
    EXPECT_FALSE(IsDone());
    Steps(15);
    EXPECT_TRUE(IsDone() && !Shown<DragInduceUI>());
    EXPECT_TRUE(UI::Manager::IsEnableTouch() && !TouchReceiver::disableAllReceiver);
}

TEST_F(GuideTest, ABlockingDragLeavesTheSceneToTheScriptThatHoldsIt) {
    for (const bool blocks : {true, false}) {
        // '=False' turns the receivers off, so the script holds the scene before the drag begins.
        Do("QuestBlockTouch Block='=False'");
        Start({std::string("QuestDragInduceUItoUI Block='=") + (blocks ? "True'" : "False'") + AcrossOffer});
        WaitUntil([] { return static_cast<bool>(Shown<DragInduceUI>()); });
        EXPECT_EQ(TouchReceiver::disableAllReceiver, blocks) << "the player is to make the drag";
        Shown<DragInduceUI>()->Close(Tween::No);
        // Closing the drag must not touch the state: the script's hold stays after a blocking
        // drag, and a drag that had freed the scene doesn't lock it again.
        EXPECT_EQ(TouchReceiver::disableAllReceiver, blocks);
        Do("QuestBlockTouch Block='=True'");
        EXPECT_FALSE(TouchReceiver::disableAllReceiver);
    }
}

TEST_F(GuideTest, ADragFromThePoolStopsWithTheGameAndGivesItsFingerBack) {
    // The effect takes the place of the usual finger in a view that goes back to the pool.
    Do("QuestDragInduceUItoUISync TouchEffect=" + Ring + AcrossOffer);
    Steps(15);
    EXPECT_TRUE(Finger()->IsActive() && Finger()->FindByName("GuideRing"));
    // This drag follows the stage's time, so the finger stops where it is when that time stands
    // still.
    GameTimerTF::Instance()->ChangeRootTimeScale(TimerType::Stage, 0.0f, 0.0f);
    Steps();
    const Vector3 place = Finger()->Position();
    Steps(5);
    EXPECT_EQ(Finger()->Position(), place);
    // Time has to run again before the next drag, which moves by the same clock.
    GameTimerTF::Instance()->ChangeRootTimeScale(TimerType::Stage, 1.0f, 0.0f);
    Shown<DragInduceUI>()->Close(Tween::No);

    Start({"QuestDragInduceUItoUISync" + AcrossOffer}, On(2, Element("Action", "QuestCloseDragInduce")));
    Steps(3);
    // The second drag asks for no effect, so the usual finger must be back in the reused view.
    EXPECT_TRUE(Finger()->FindByName("GuideFinger"));
    Send(2);
    WaitUntil([] { return !Shown<DragInduceUI>(); });
}

TEST_F(GuideTest, AForcedTagAreaHasAMarkerThatADragLeadsTo) {
    // Two units join group 5, and only the one in the deck can have a tag area. The actions have
    // to pick it out of the group.
    const Actor unit = Join(5, DeckUnit(0, DeckStatus::Active, {1, 0, 1}));
    Join(5, Ally()); // of no deck
    const Actor foe = Join(6, Enemy(Capling, {-2, 0, 3}));
    const std::string force =
        "QuestForceTagAreaAndEffect GroupID='#5' AreaKey='#1' OffsetSpace='=1' DistRatio='=50' AreaRadius='=1.0' "
        "ObjectScale='=4.0' "
        "ObjectName='SystemValue.GameObject:Assets/Resources/Effect/0_Prefab_Common/16_Teg_area.prefab'";
    Do(force + " Angle='=90'");
    // An area with key 1 exists already, so this call changes nothing. The marker is expected at
    // 90 degrees, along X, and not on the other side.
    Do(force + " Angle='=270'"); // the key is taken
    const Ref<GameObject> marker = Deck().GetRestrictiveTagArea(0, 1)->effectObject;
    // A ratio of 50 means half of the greatest tag distance, measured from the unit at (1, 0, 1).
    EXPECT_LT(Distance(marker->Position(), Vector3{1 + Medal::maxTagDistance / 2, 0, 1}), 0.01f);

    const auto onScreen = [](const Vector3& point) {
        return Guides::ProjectOnInterface(engine::Camera::Main(), point);
    };
    // Drags point at a unit's head: its position raised by its height and then projected on the
    // interface.
    const auto headOf = [&](const Actor& actor) {
        return onScreen(actor->Owner().Position() + Vector3::Up() * actor->stateBase()->height);
    };
    const Vector3 button = Part("Follow")->Position();
    const Vector3 area = onScreen(marker->Position());
    // The strokes tell how many steps to wait. The drag by way of the unit to the area has two,
    // the others one.
    const struct {
        std::string action;
        Vector3 from, to;
        int strokes = 1;
    } drags[] = {
        {"QuestDragInduceUItoUnitAndForceTagArea GroupID='#5' AreaKey='#1'" + FromOffer, button, area, 2},
        {"QuestDragInduceUItoForceTagArea GroupID='#5' AreaKey='#1'" + FromOffer, button, area},
        {"QuestDragInduceUnittoUnit GroupID1='#6' GroupID2='#5'", headOf(foe), headOf(unit)},
        {"QuestDragInduceUnittoForceTagArea GroupID1='#6' GroupID2='#5' AreaKey='#1'", headOf(foe), area},
    };
    for (const auto& [action, from, to, strokes] : drags) {
        Start({action + " Duration='=1.0' ShowBack='=True'"});
        WaitUntil(IsDone);
        // Shortly after the start the finger still rests at the beginning. One stroke of one
        // second then takes 30 steps, and 3 more bring the finger surely to the end.
        Steps(3);
        EXPECT_LT(Distance(Finger()->Position(), from), 0.01f) << action;
        Steps(30 * strokes + 3);
        EXPECT_LT(Distance(Finger()->Position(), to), 0.01f) << action;
        Shown<DragInduceUI>()->Close(Tween::No);
    }
    EXPECT_EQ(unit->Owner().Position(), Vector3(1, 0, 1)) << "what is on no canvas isn't lifted";

    // Key -1 removes the unit's areas whatever their keys are.
    Do("QuestRemoveForceTagArea GroupID='#5' AreaKey='#-1'");
    Steps(2);
    // The marker may be destroyed or merely switched off, so either counts as gone.
    EXPECT_FALSE(Deck().HasRestrictiveTagArea(0) || (marker && marker->IsActive()));
}

// Pages and the movie

TEST_F(GuideTest, PagesComeInTheOrderOfTheirStepsAndAreSeenOnceClosed) {
    // The rows are out of order on purpose. By their third number the pages are 9002, 9003 and
    // 9001, so the titles begin with HELP_TAG.
    AddRows("Tutorial", "9001,19,3,HELP_RANK,HELP_RANK_DESC,,42\n9002,19,1,HELP_TAG,HELP_TAG_DESC,,42\n"
                        "9003,19,2,HELP_LEVEL,HELP_LEVEL_DESC,,42");
    using enum TutorialManager::ShowSeen;
    const auto show = [](std::int32_t contents, TutorialManager::ShowSeen seen) {
        return TutorialManager::ShowTutorialPopup(TutorialScene::QuestClear, contents, seen, [] { Note("closed"); });
    };
    EXPECT_TRUE(show(42, No));
    Play("expect OutGameTutorialUI/Title $HELP_TAG\nexpect no Done\ntouch OutGameTutorialUI/Next\n"
         "expect OutGameTutorialUI/Title $HELP_LEVEL\ntouch OutGameTutorialUI/Next\nwait for Done\nexpect no Next\n"
         "touch Previous\nexpect OutGameTutorialUI/Title $HELP_LEVEL\nback\nwait gone OutGameTutorialUI");
    EXPECT_EQ(Notes(), "closed");
    EXPECT_TRUE(TutorialManager::IsSeenTutorial(TutorialScene::QuestClear, 0));
    EXPECT_FALSE(TutorialManager::IsSeenTutorial(TutorialScene::QuestClear, 43));

    // Seen pages aren't shown again, and the call says so by false. The callback still comes, at
    // once, so a caller that waits for it isn't left hanging.
    EXPECT_FALSE(show(42, No));
    EXPECT_EQ(Notes(), "closed");
    EXPECT_TRUE(show(42, Yes));
    Play("touch OutGameTutorialUI/Close\nwait gone OutGameTutorialUI");
    // Without pages nothing opens, yet the call answers true and the callback comes later. With
    // the popup closed above, that makes two notes.
    EXPECT_TRUE(show(43, No)); // it has no pages
    Pass(2.0);
    EXPECT_EQ(Notes(), "closed closed");
    // One entry stands for the whole set, the id of its first page. The empty set 43 leaves none.
    EXPECT_EQ(TutorialManager::GetSeenTutorialList(), std::vector<std::int32_t>{9002});
}

TEST_F(GuideTest, AScriptOpensUnseenPagesByTheirPropertiesAndPointsIntoThem) {
    const std::string popup =
        " UIViewObject='SystemValue.GameObject:Assets/Resources/UI/Tutorial/OutGameTutorialUI.prefab'";
    const auto property = [](const std::string& name) {
        return "='SystemValue.Property:OutGameTutorialUI." + name + "'";
    };
    const std::string no = " Value='CustomValue.Boolean:no'";
    // The scripts below compare with this named value, which is False, so "IsSeen equals no" means
    // that the pages haven't been seen.
    declarations = "<CustomValue Name='no' Type='UserValue.Boolean' Default='False'/>";

    // The area has no row yet, so there is nothing to open. The waiting action must end by itself
    // and not wait for a popup that won't come.
    Start({"OpenAndWaitUIViewCheckProperty PropertyName" + property("IsSeenWeeklyBoss") + " PropertyName2" +
           property("OpenByWeeklyBoss") + no + popup});
    Pass(2.0);
    EXPECT_FALSE(Shown<OutGameTutorialUI>()) << "the area has no pages";
    EXPECT_TRUE(IsDone());
    AddRows("Tutorial", engine::Format("9001,12,1,HELP_WEEKLY_BOSS,,,{0}", Holder<StageTF>().CurrentAreaID()));

    for (const auto& [pages, title] : {std::pair<std::string, std::string>{"TagTutorial", "$HELP_TAG"},
                                       {"ShowSkillInfoTutorial", "$HELP_SKILL_INFO"},
                                       {"WeeklyBoss", "$HELP_WEEKLY_BOSS"}}) {
        // Shared by the opening, the highlight and the focus, so all three depend on the pages
        // being unseen.
        const std::string ifUnseen = popup + " PropertyName" + property("IsSeen" + pages) + no;
        const std::string open = "OpenOrCloseUIViewCheckProperty OpenOrClose='=True'" + ifUnseen + " PropertyName2" +
                                 property("OpenBy" + pages);
        Start({open});
        Play("expect OutGameTutorialUI/Title " + title);
        const Ref<GameObject> close = Shown<OutGameTutorialUI>()->Owner().FindByName("Close");
        // The popup is open but its pages don't count as seen until it is closed, so the condition
        // still holds and the guides find the button.
        Do("QuestHighlightUIButtonByPropertyBool ChildName='=Close'" + ifUnseen);
        EXPECT_TRUE(close->GetComponent<HighlightButtonComponent>()) << pages;
        Do("FocusUIViewByPropertyBool ChildName='=Close' CloseDuration='=0.5'" + ifUnseen);
        EXPECT_TRUE(close->GetComponent<engine::Canvas>()) << pages;
        Play("wait gone FocusUIComponent\ntouch OutGameTutorialUI/Close\nwait gone OutGameTutorialUI");
        // The same action again must open nothing. Otherwise the popup would still be there when
        // the next pages are asked for.
        Do(open); // they are seen now
    }

    // The value 4 is written into the property of the opened popup, and that alone makes it choose
    // its page.
    Start({"OpenOrCloseUIView OpenOrClose='=True'" + popup,
           "ModifyUIViewProperty Value='#4' PropertyName" + property("OpenByTrigger") + popup});
    Play("wait for OutGameTutorialUI/Title=$HELP_LEVEL");
}

TEST_F(GuideTest, AHelpMovieThatIsMissingGivesEverythingBack) {
    // A volume unlike the usual ones, so the check at the end shows that the music came back to
    // the player's setting and not to a default.
    SoundMng::Instance().SetBgmVolume(0.4f);
    EXPECT_FALSE(Start({"OpenAndWaitUIView UIViewObject='SystemValue.GameObject:Assets/Resources/UI/Tutorial/"
                        "TutorialTagHelpMovieUI.prefab'"}));
    WaitUntil(IsDone);
    // The press proves that touches are on again after the movie failed.
    Play("touch Follow");
    EXPECT_EQ(Notes(), "Follow");
    EXPECT_EQ(SoundMng::Instance().bgmVolume(), 0.4f);
}

// Units fall, and their bodies come out of the pool as others

class UnitGuideTest : public GuideTest {
protected:
    // The scripts below name these groups as '#5' and '#6', so the numbers must be changed in both
    // places.
    static constexpr std::int32_t One = 5;
    static constexpr std::int32_t Other = 6;

    void Fall(const Actor& unit) {
        unit->CmdDie("");
        // Falling takes time, and the body goes back to the pool some steps after the unit has
        // left play. The next unit of the kind can then get the same body.
        WaitUntil([&] { return !IsInPlay(unit); });
        Steps(5);
    }
    static std::string LayerOf(const Actor& unit) { return engine::Layers::Name(unit->Owner().Layer()); }
};

/// No touch would close the overlay, which would follow the pool's next unit.
TEST_F(UnitGuideTest, AFocusEndsWithItsUnit) {
    const Actor unit = Join(One, Enemy());
    Do("QuestFocusUnit GroupID='#5' PaddingWidth='=100' PaddingHeight='=100'");
    Steps(15);
    Fall(unit);
    const Actor next = Enemy();
    // The test rests on this: the new unit must wear the body that was focused. With another body,
    // the checks of the layer below would prove nothing.
    ASSERT_EQ(next, unit);
    Steps(5);
    EXPECT_EQ(LayerOf(next), "Actor");
    // The touch closes an overlay that may still be fading. Its end must not move the body, now
    // another unit's, to a wrong layer.
    Play("touch FocusUIComponent");
    Steps(30);
    EXPECT_FALSE(Shown<FocusUIComponent>());
    EXPECT_EQ(LayerOf(next), "Actor");
}

TEST_F(UnitGuideTest, AUnitThatWasFocusedTwiceIsStillSeen) {
    const Actor unit = Join(One, Ally());
    Script(On(1, Element("Action", "QuestFocusUnit GroupID='#5'")) + On(2, Element("Action", "CloseFocusUI")));
    // The second focus finds the unit already on the raised layer. If it took that for the unit's
    // own, closing would leave the unit there for good.
    for (const auto& [event, layer] : {std::pair(1, "PostUIObject"), {1, "PostUIObject"}, {2, "Actor"}}) {
        Send(event);
        Steps(30);
        EXPECT_EQ(LayerOf(unit), layer);
    }
}

TEST_F(UnitGuideTest, ADragNoLongerDimsWhenItsUnitIsGone) {
    Join(One, Ally());
    const Actor foe = Join(Other, Enemy());
    Start({"QuestDragInduceUnittoUnit GroupID1='#5' GroupID2='#6' Duration='=1.0' ShowBack='=True'"});
    // Without Loop the action ends while its drag is still on the screen, so the script being done
    // doesn't mean that the drag is over.
    WaitUntil(IsDone);
    Steps(10);
    const Ref<GameObject> dimming = Shown<DragInduceUI>()->Owner().FindByName("Dimming");
    ASSERT_TRUE(dimming->GetComponent<engine::Image>()->IsEnabled());
    // The drag loses its aim here. The dimming has to go even though the view itself may stay.
    Fall(foe);
    EXPECT_FALSE(dimming->GetComponent<engine::Image>()->IsEnabled());
}

TEST_F(UnitGuideTest, ARepeatedTriggerShowsItsDragAgain) {
    Join(One, Ally());
    Join(Other, Enemy());
    Script(On(1, Element("Action", "QuestDragInduceUnittoUnit GroupID1='#5' GroupID2='#6' Duration='=0.2' Loop='=1'")));
    for (const char* run : {"first", "second"}) {
        Send(1);
        Steps(2);
        // Waits for either the drag or the end of the script, so a second run that skips its drag
        // fails the check below and doesn't hang the test.
        WaitUntil([] { return Shown<DragInduceUI>() || IsDone(); });
        EXPECT_TRUE(Shown<DragInduceUI>()) << run;
        // Both must be over before the event is sent again, or the second round would find the
        // drag of the first.
        WaitUntil([] { return !Shown<DragInduceUI>() && IsDone(); });
    }
}

} // namespace

} // namespace game
