// The components that look at views and open them.
#include "core/scene/CurrentScene.h"
#include "engine/animation/Animator.h"
#include "engine/objects/Instantiate.h"
#include "tests/triggers/components/ComponentCases.h"
#include "tests/ui/framework/making/ViewFixture.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

// A view with one property for each case that the components tell apart: static or not, with or
// without a setter, of several types, and one without access.
class Dial : public ViewControllerInModal {
    ENGINE_CLASS(Dial, ViewControllerInModal)

public:
    static bool IsDue() { return isDue; }
    // The static values outlive a test, so the fixture sets them back.
    static inline bool isDue = false;
    static inline bool isLocked = false;

    // This tells several open dials apart when a script has to choose one.
    std::int32_t slot = 0;
    std::int32_t number = 0;
    float angle = 0.0f;
    bool isLit = false;
    bool isAnswered = false;
    std::string caption;
    std::int32_t secret = 0;
    // A test can put something here that happens in the middle of the opening.
    Action onWillAppear;

protected:
    void OnViewWillAppear(bool first) override {
        ViewControllerInModal::OnViewWillAppear(first);
        // It runs after the base class has done its part. Tests that don't set it still come
        // through here.
        onWillAppear();
    }
};
// Each TRIGGER_ACCESS belongs to the property before it. The last one, secret, has none, so
// scripts can't find it.
CLASS_TABLE(Dial, READ_ONLY_PROPERTY(IsDue), TRIGGER_ACCESS, VARIABLE_PROPERTY(isLocked), TRIGGER_ACCESS,
            VARIABLE_PROPERTY(slot), TRIGGER_ACCESS, VARIABLE_PROPERTY(number), TRIGGER_ACCESS,
            VARIABLE_PROPERTY(angle), TRIGGER_ACCESS, VARIABLE_PROPERTY(isLit), TRIGGER_ACCESS,
            VARIABLE_PROPERTY(isAnswered), TRIGGER_ACCESS, VARIABLE_PROPERTY(caption), TRIGGER_ACCESS,
            VARIABLE_PROPERTY(secret))

class Sundial : public Dial {
    ENGINE_CLASS(Sundial, Dial)
};
// The table is empty on purpose: what is found by the name of Sundial comes from Dial.
CLASS_TABLE(Sundial)

namespace {

// Scripts name the prefab under Assets, while the fixture writes it under Content/UI. The two meet
// by the name Dial, not by the folder.
const std::string OfDial = " UIViewObject='SystemValue.GameObject:Assets/Dial.prefab'";
const std::string OfUnknown = " UIViewObject='SystemValue.GameObject:Assets/Unknown.prefab'";

// The second argument is the attribute that receives the property, for actions that take more than
// one, such as DiffPropertyName or waitForClose.
std::string Property(const std::string& name, const std::string& parameter = "PropertyName") {
    return " " + parameter + "='SystemValue.Property:Dial." + name + "'";
}

class ViewComponents : public ViewTest, public ComponentCases {
protected:
    ViewComponents() {
        // The statics may still hold what an earlier test wrote, and several tests count on both
        // being false.
        Dial::isDue = Dial::isLocked = false;
        // The array is static so that the list of tables lives on after the constructor.
        static const engine::ClassTable* const classes[] = {&Dial::Class(), &Sundial::Class()};
        engine::Classes::Register(classes);
        // The two buttons let the tests see that a component listens to the child it names and not
        // to its neighbour.
        m_folder.Write("Content/UI/Dial.prefab", R"(object Dial {
            Dial { transparent = true }
            object Turn { Button {} }
            object Stop { Button {} }
        })");
        engine::Resources::SetFolders({m_folder.Path() + "/Content"});
    }

    // The dial is kept when it closes, so a test can still ask it about its state. Without a tween
    // there is no animation to wait for.
    static engine::Ref<Dial> OpenDial(std::int32_t slot = 0) {
        const engine::Ref<Dial> dial = CreateUIView<Dial>();
        dial->slot = slot;
        dial->SetDestroyWhenClose(false);
        dial->Open(Tween::No);
        return dial;
    }
    static engine::Ref<Dial> Shown() { return UI::Manager::GetPlaying<Dial>(); }
    // Views that scripts open come after some frames, unlike those from OpenDial.
    void AwaitDial() {
        WaitUntil([] { return static_cast<bool>(Shown()); });
    }
};

TEST_F(ViewComponents, OnlyMarkedPropertiesAreFound) {
    EXPECT_TRUE(ViewProperty::Find("Dial.number"));
    // What stands before the class name is ignored, and a derived class leads to the very property
    // of its base.
    EXPECT_EQ(ViewProperty::Find("Some.Space.Sundial.number"), ViewProperty::Find("Dial.number"));
    // In order: a property without access, one that doesn't exist, an unknown class, no class, and
    // nothing at all. The last shows that a static property isn't reached through a derived class,
    // although number is.
    for (const char* name : {"Dial.secret", "Dial.missing", "Nobody.number", "number", "", "Sundial.isLocked"})
        EXPECT_FALSE(ViewProperty::Find(name)) << name;
}

// A property that is renamed, unmarked or of another type fails no build; scripts just stop reaching it.
TEST_F(ViewComponents, TheGamesViewsOfferWhatScriptsName) {
    for (const char* name : {"MyItemSimple.charTableID",
                             "MyItemSimple.ownerUsn",
                             "MyItemSimple.itemTableID",
                             "MyItemSimple.slotIndex",
                             "BattleTimeHUD.remainTime",
                             "BattleUnitHUD.attachActorTriggerUnitGroupID",
                             "BossGaugeHUD.attachActorTriggerGroupID",
                             "BossGaugeHUD.gaugeMode",
                             "BossNameUI.attachActorTriggerMobID",
                             "CardHUD.slot1DeckIndex",
                             "CardHUD.slot3DeckIndex",
                             "InfiltrationHUD.attachActorTriggerUnitGroupID",
                             "InfiltrationHUD.gaugeMaxValue",
                             "InfiltrationHUD.gaugeCurrentValue",
                             "PhaseAlarmUI.phaseCount",
                             "LobbyNavigationItem.naviType",
                             "UserCharacterTooltipBalloonUI.targetActorID",
                             "HushelTooltipBalloonUI.attachActorID",
                             "InventoryUI.selectTab",
                             "InventoryUI.sortType",
                             "InventoryUI.selectItemIndex",
                             "UpgradeUI.tabType",
                             "UpgradeUI.sortType",
                             "FusionRecipeItem.slotIndex"})
        EXPECT_TRUE(ViewProperty::Find(name).Holds<std::int32_t>()) << name;
    for (const char* name : {"CardHUD.slot1Enable", "CardHUD.slot3Visible", "StageClearResultUI.completeNextPhaseEvent",
                             "FriendLobbyUI.changeLayer", "UserCharacterTooltipBalloonUI.showBalloon",
                             "UserCharacterTooltipBalloonUI.UpdateBalloon", "UpgradeUI.refreshInventory"})
        EXPECT_TRUE(ViewProperty::Find(name).Holds<bool>()) << name;
    // These are read through the class, without any view, so a value must come back even when
    // nothing is open.
    for (const char* name : {"UpgradeUI.IsRankUp", "UpgradeUI.IsSkillLevelUp"})
        EXPECT_TRUE(ViewProperty::Find(name).ReadOfClass<bool>().has_value()) << name;
    // Being static lets a script reach these while no view of that class is there.
    for (const char* name : {"LobbyUI.LobbyEntered", "LobbyUI.DoingEntryAction", "InventoryUI.ignoreLoadModel"})
        EXPECT_TRUE(ViewProperty::Find(name).Holds<bool>() && ViewProperty::Find(name).IsStatic()) << name;
    EXPECT_TRUE(ViewProperty::Find("InfiltrationHUD.attachActorUniqueID").Holds<unique::id>());
    EXPECT_TRUE(ViewProperty::Find("BackgroundImageUI.imageName").Holds<std::string>());
}

TEST_F(ViewComponents, WhatActionsHaveOpenedOrAddedGoesByItsName) {
    TriggerSystem& script = Script("");
    const engine::Ref<Dial> gone = OpenDial();
    script.AddCreateUIInfo("Hint", gone);
    gone->Close(Tween::No);
    // The first view is destroyed while its entry still exists. Adding the next one under the same
    // name must leave one entry and not two.
    engine::DestroyNow(engine::Ref<engine::GameObject>(&gone->Owner()));
    const engine::Ref<Dial> hint = OpenDial();
    script.AddCreateUIInfo("Hint", hint);
    EXPECT_EQ(script.GetCreateUIInfo("Hint")->size(), 1u);
    // Another name must not close it.
    script.CloseCreateUIInfo("Other");
    EXPECT_TRUE(hint->IsShowingOrShown());
    script.CloseCreateUIInfo("Hint");
    EXPECT_FALSE(hint->IsShowingOrShown());
    // The list for the name stays and is merely empty, so it can still be asked for.
    EXPECT_TRUE(script.GetCreateUIInfo("Hint")->empty());

    const engine::Ref<engine::GameObject> object = engine::GameObject::Make("Marked");
    const engine::Ref<engine::Component> glow = object->AddComponent<engine::Animator>();
    script.AddCreateComponentInfo("Glow", glow);
    // The same component is entered twice and destroyed once. It goes, while the object that
    // carried it remains.
    script.AddCreateComponentInfo("Glow", glow);
    script.DestroyCreateComponentInfo("Glow");
    EXPECT_TRUE(object && !glow);
    EXPECT_TRUE(script.GetCreateComponentInfo("Glow")->empty());
}

TEST_F(ViewComponents, ConditionsAskWhetherAViewIsOpen) {
    // Nothing is open yet. For a view that doesn't exist CheckOpenCloseUI says that it is closed,
    // but QuestCheckShowUI is false even when asked for a hidden one.
    Expect({
        {"CheckOpenCloseUI ShowHide='=False'" + OfDial, true},
        {"CheckOpenCloseUI ShowHide='=False'" + OfUnknown, true},
        {"CheckShowHideState ShowState='=True'" + OfDial, false},
        {"QuestCheckShowUI Show='=False'" + OfDial, true},
        {"QuestCheckShowUI Show='=False'" + OfUnknown, false},
        {"CheckUIViewStackCurrent" + OfDial, false},
    });
    OpenDial();
    Expect({
        {"CheckOpenCloseUI ShowHide='=True'" + OfDial, true},
        {"CheckShowHideState ShowState='=True'" + OfDial, true},
        {"QuestCheckShowUI Show='=True'" + OfDial, true},
        {"CheckUIViewStackCurrent" + OfDial, true},
    });
    // The dial is still open beneath the popup, but it is no longer the current view.
    CreateUIView<Popup>()->Open(Tween::No);
    Expect({{"CheckUIViewStackCurrent" + OfDial, false}});
}

TEST_F(ViewComponents, PropertiesAreReadAndWrittenWithTheirExactType) {
    // No dial is open here. A static property can be written all the same.
    Do("ModifyUIViewPropertyBool Value='#True'" + OfDial + Property("isLocked"));
    Dial::isDue = true;
    // A static property with a setter is found even when the prefab is unknown, but not when no
    // view is named at all.
    Expect({
        {"CheckUIViewPropertyBool Value='#True' Operator='?Equal'" + OfUnknown + Property("isLocked"), true},
        {"CheckUIViewPropertyBool Value='#True' Operator='?Equal'" + Property("isLocked"), false},
        // Without a setter it is reached through a view, which the pool lends.
        {"CheckUIViewPropertyBool Value='#True' Operator='?Equal'" + OfUnknown + Property("IsDue"), false},
        {"CheckUIViewPropertyBool Value='#True' Operator='?Equal'" + OfDial + Property("IsDue"), true},
    });
    // A view that was borrowed just to read a property must not appear on the screen.
    EXPECT_FALSE(Shown());

    const engine::Ref<Dial> dial = OpenDial();
    Do("ModifyUIViewProperty Value='#4'" + OfDial + Property("number"));
    Do("ModifyUIViewPropertyFloat Value='#1.5'" + OfDial + Property("angle"));
    Do("ModifyUIViewPropertyString Value='#noon'" + OfDial + Property("caption"));
    // The property holds an integer, so a float isn't written to it. The checks below still find
    // the 4.
    Do("ModifyUIViewPropertyFloat Value='#9.0'" + OfDial + Property("number"));
    EXPECT_EQ(dial->caption, "noon");
    // The last row asks a bool as an integer. That is false even for "not equal", since there is
    // nothing to compare.
    Expect({
        {"CheckUIViewProperty Value='#3' Operator='?GreatThan'" + OfDial + Property("number"), true},
        {"CheckUIViewProperty Value='#4' Operator='?NotEqual'" + OfDial + Property("number"), false},
        {"CheckUIViewPropertyFloat Value='#1.5' Operator='?Equal'" + OfDial + Property("angle"), true},
        {"CheckUIViewProperty Value='#3' Operator='?NotEqual'" + OfDial + Property("isLit"), false},
    });
}

TEST_F(ViewComponents, OneOfSeveralViewsIsChosenAndKept) {
    const engine::Ref<Dial> dials[] = {OpenDial(1), OpenDial(3), OpenDial(5)};
    // Of the slots 1, 3 and 5 both 3 and 5 are greater than 2, and the first match is taken.
    const std::string choice = OfDial + Property("slot", "DiffPropertyName") + " DiffValue='#2' Operator='?GreatThan'";
    Do("ModifyUIViewPropertyConditionFloat Value='#2.5'" + choice + Property("angle"));
    // A float must not get into the integer slot, which therefore stays 3.
    Do("ModifyUIViewPropertyConditionFloat Value='#2.5'" + choice + Property("slot"));
    Do("ModifyUIViewPropertyConditionBool Value='#True'" + choice + Property("isLit"));
    Do("ModifyUIViewPropertyCondition Value='$v=7'" + choice + Property("number"));
    EXPECT_EQ(std::tuple(dials[1]->slot, dials[1]->number, dials[1]->angle, dials[1]->isLit),
              std::tuple(3, 7, 2.5f, true));

    // The first dial would now match as well and comes earlier. The action has already chosen,
    // though, so the new value 8 goes to the second dial again.
    dials[0]->slot = 9;
    Variable("v").Write(8);
    Send(1);
    EXPECT_EQ(std::tuple(dials[0]->number, dials[1]->number, dials[2]->number), std::tuple(0, 8, 0));
}

TEST_F(ViewComponents, ViewsTellOfTheirComingAndOfClicks) {
    Script(Noting("QuestOnOpenCloseUI ShowHide='=True' IsDid='=False' Timing='=1'" + OfDial, "first") +
           Noting("QuestOnOpenCloseUI ShowHide='=False' IsDid='=True'" + OfDial, "hidden") +
           Noting("OnUIViewStackCurrent isPushView='=True'" + OfDial, "current") +
           Noting("OnClickButton ChildName='=Turn'" + OfDial, "turn") +
           Noting("QuestOnRefreshListByUI ChildName='=Stop'" + OfDial, "list"));
    // The popup is opened under the same triggers and must leave no note.
    CreateUIView<Popup>()->Open(Tween::No);
    const engine::Ref<Dial> dial = OpenDial();
    const auto button = [&](const char* name) {
        return dial->Owner().FindByName(name)->GetComponent<engine::Button>();
    };
    const std::string opening = Notes();
    // The two events come with the same opening, and their order is left open.
    EXPECT_TRUE(opening == "first current" || opening == "current first") << opening;

    // Showing what is already shown must not add a second listener. Otherwise the click below
    // would be noted twice.
    dial->Show(Tween::No);
    // The trigger for Stop hears of list refreshes and not of clicks, so this press leaves no
    // note.
    button("Stop")->Click();
    button("Turn")->Click();
    EXPECT_EQ(Notes(), "turn");
    QZTriggerSystem::OnEvent(EventType::QuestOnRefreshListByUI, {dial, button("Turn")});
    QZTriggerSystem::OnEvent(EventType::QuestOnRefreshListByUI, {dial, button("Stop")});
    EXPECT_EQ(Notes(), "list");

    dial->Hide(Tween::No);
    EXPECT_EQ(Notes(), "hidden");
    // A hidden view has no listeners of the script left on its button.
    EXPECT_EQ(button("Turn")->Clicked().AddedCount(), 0u);
    dial->Show(Tween::No);
    // Here the view stays open and it is the script that goes. Its listeners have to go with it.
    Script("");
    EXPECT_EQ(button("Turn")->Clicked().AddedCount(), 0u);
}

TEST_F(ViewComponents, ATriggerHearsOfAViewThatAPopupHasOvertaken) {
    Script(Noting("OnUIViewStackCurrent isPushView='=True'" + OfDial, "pushed"));
    const engine::Ref<ViewControllerStack> stack = UI::Manager::main();
    const engine::Ref<Dial> dial = CreateUIView<Dial>();
    const engine::Ref<Popup> popup = CreateUIView<Popup>();
    // While the dial is coming up, the popup is pushed on top of it. By the time the push is over,
    // the popup is the current view, and the trigger must still have heard of the dial.
    dial->onWillAppear = {popup, [&] { stack->PushView(popup, Tween::No, ShowNow::Yes); }};
    stack->PushView(dial, Tween::No, ShowNow::Yes);
    EXPECT_EQ(Notes(), "pushed");
    EXPECT_EQ(stack->CurrentView(), popup);
}

TEST_F(ViewComponents, ATriggerStillHearsOfAButtonThatAnotherHasDoneWith) {
    const std::string press = Element("Event", "OnClickButton ChildName='=Turn'" + OfDial);
    // Both triggers listen to the same button. At the first click step is 1, so the second
    // trigger's condition fails and just the first one is used up.
    Script(Once(press + "<Action Type='Note' Text='=first'/>") +
           Once(press + "<Condition Type='OperatorCustomValueInteger' Value1='$step=1' Value2='#2' Operator='?Equal'/>"
                        "<Action Type='Note' Text='=second'/>"));
    const engine::Ref<Dial> dial = OpenDial();
    const auto turn = dial->Owner().FindByName("Turn")->GetComponent<engine::Button>();
    turn->Click();
    EXPECT_EQ(Notes(), "first");
    // Hiding and showing makes the triggers let go of the button and take hold of it again. The
    // one that is used up must not keep the other from listening.
    dial->Hide(Tween::No);
    dial->Show(Tween::No);
    Variable("step").Write(2);
    turn->Click();
    EXPECT_EQ(Notes(), "second");
}

TEST_F(ViewComponents, AScriptWaitsForTheViewThatItOpens) {
    // A view that doesn't exist must not hold up the script.
    Do("OpenAndWaitUIView" + OfUnknown);
    EXPECT_FALSE(Start({"OpenAndWaitUIView" + OfDial}));
    // The first pass looks at the opening from Start, the second at the one from the Send(1) at
    // the end of the first. In both the view isn't there at once, and the script is over one frame
    // after the view is closed.
    for (int run = 0; run < 2; ++run) {
        EXPECT_FALSE(Shown());
        AwaitDial();
        m_engine.RunFrames(3, 0.01);
        EXPECT_FALSE(IsDone());
        Shown()->Close();
        m_engine.RunFrame();
        EXPECT_TRUE(IsDone());
        Send(1);
    }
    // The last Send(1) has begun a third opening. Ending the scene gives it up: the view doesn't
    // come, and the script doesn't wait for it.
    CurrentScene::End(); // before the view is there
    m_engine.RunFrames(3, 0.01);
    EXPECT_FALSE(Shown());
    EXPECT_TRUE(IsDone());
}

TEST_F(ViewComponents, AViewIsOpenedOnlyWhenItsClassSaysSo) {
    // The first property decides whether the view is opened at all. The second is set to true on
    // the view that opens.
    const std::string checked = OfDial + Property("IsDue") + " Value='#True'" + Property("isLit", "PropertyName2");
    // isDue is false, so both actions finish without opening anything.
    Do("OpenOrCloseUIViewCheckProperty OpenOrClose='=True'" + checked);
    Do("OpenAndWaitUIViewCheckProperty" + checked + Property("isAnswered", "waitForClose"));

    Dial::isDue = true;
    // This repeats the second action, whose condition now holds.
    Send(1);
    AwaitDial();
    const engine::Ref<Dial> dial = Shown();
    EXPECT_TRUE(dial->isLit);
    // With waitForClose given, closing isn't enough. The script goes on when isAnswered becomes
    // true.
    dial->Close();
    m_engine.RunFrames(3, 0.01);
    EXPECT_FALSE(IsDone());
    dial->isAnswered = true;
    m_engine.RunFrame();
    EXPECT_TRUE(IsDone());
}

TEST_F(ViewComponents, AViewIsOpenedAgainAndMadeAnewOnceItIsGone) {
    // One script holds three steps for three events, so the test can open, close and wait in any
    // order.
    Start({"OpenOrCloseUIView OpenOrClose='=True'" + OfDial},
          On(2, Element("Action", "OpenOrCloseUIView OpenOrClose='=False'" + OfDial)) +
              On(3, Element("Action", "WaitUIView" + OfDial) + Element("Action", "Note Text='=gone'")));
    AwaitDial();
    const engine::Ref<Dial> dial = Shown();
    // The view is open, so the wait isn't over and the note has to stay away until the view
    // closes.
    Send(3);
    EXPECT_EQ(Notes(), "");
    Send(2);
    m_engine.RunFrame();
    EXPECT_EQ(Notes(), "gone");

    Send(1);
    // The closed dial still exists, so it is the one opened again, and without any waiting.
    EXPECT_EQ(Shown(), dial);
    EXPECT_TRUE(dial->Owner().IsActive());
    EXPECT_NE(ViewPool::Instance()->Get("Dial"), dial) << "the pool gives away what is open";
    Send(2);
    // Now the dial is really gone. The same action has to make a new one, which takes some frames.
    engine::DestroyNow(engine::Ref(&dial->Owner()));
    Send(1);
    AwaitDial();
}

TEST_F(ViewComponents, ADeepLinkIsFollowedWithoutWaitingForIt) {
    // The link comes from a variable with the start value /Room. The action is over after one
    // frame, while the path itself may change later.
    EXPECT_FALSE(Start({"OpenUIViewByDeeplink DeepLink='$link=/Room'"}));
    m_engine.RunFrame();
    EXPECT_TRUE(IsDone());
    WaitUntil([] { return MainPath() == "/Room"; });
}

TEST_F(ViewComponents, AScriptWaitsForTaggedAnimations) {
    engine::RegisterAnimationAssets();
    engine::ClipPlayer::Join(m_engine);
    // The keys run from 0 to 1, so the clip lasts one second.
    m_folder.Write("Content/Spin.anim",
                   R"(AnimationClip { m_curves = [{ field = "position.y" keys = [(0, 0), (1, 1)] }] })");
    m_folder.Write("Content/Spinning.asset", R"(AnimatorController { m_states = [{ name = "Spin" clip = "Spin" }] })");
    m_folder.Write("Content/Wheels.prefab", R"(object Wheels {
        object Played { ClipPlayer { m_clips = ["Spin"] }  CheckPlayingAnimationComponent { animationTag = "wheel" } }
        object Planned { Animator { m_controller = "Spinning" }  CheckPlayingAnimatorComponent { animatorTag = "wheel" } }
    })");
    engine::Resources::SetFolders({m_folder.Path() + "/Content"});

    for (const char* action : {"WaitAnimation AnimationTag='=wheel' AnimationName='=Spin'",
                               "WaitAnimation AnimationTag='=wheel'", "WaitAnimator AnimatorTag='=wheel'"}) {
        // Each action gets fresh wheels, since those of the round before have played to their end.
        // The clip is started by hand, while the animator plays its one state by itself.
        const auto wheels = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Wheels"));
        wheels->GetComponentInChildren<engine::ClipPlayer>()->Play("Spin");
        // A clip that isn't playing and a tag that nobody carries are no reason to wait.
        Do("WaitAnimation AnimationTag='=wheel' AnimationName='=Stop'");
        Do("WaitAnimator AnimatorTag='=door'");
        EXPECT_FALSE(Start({action})) << action;
        // 60 frames of 0.02 are 1.2 seconds, a little longer than the clip.
        m_engine.RunFrames(60, 0.02);
        EXPECT_TRUE(IsDone()) << action;
    }
}

TEST_F(ViewComponents, TheMessageLinesAreSwitched) {
    // The action sets two things, the switch itself and the kind of character that it is for.
    // CharType 1 is OfficialLady.
    Do("OnOffMessageAlarm CharType='=1' OnOff='=False'");
    EXPECT_FALSE(MessageAlarmUI::enableMessageAlarm);
    EXPECT_EQ(MessageAlarmUI::disableCharType, MessageAlarmUI::CharType::OfficialLady);
}

} // namespace

} // namespace game
