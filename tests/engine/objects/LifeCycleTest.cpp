/*
 * Checks when objects get their create, enable, disable and destroy steps, above all when a step
 * itself changes the objects being worked on. Recorders note each step under their label, hooks
 * from Recorder::s_hooks interfere in the middle of one, and the list from TakeSteps shows the
 * resulting order. Templates give no steps themselves; Instantiate copies them and starts the copy
 * once it is complete. Frames of 0.001 seconds bring no fixed step here, those of 0.02 do.
 */
#include "engine/objects/Instantiate.h"
#include "engine/objects/Scenes.h"
#include "tests/engine/objects/Recorder.h"

using namespace engine;

namespace {

using LifeCycleTest = ObjectsTest;

class Failing : public Component {
    ENGINE_CLASS(Failing, Component)

public:
    Failing() { throw Error("on purpose"); }
};
CLASS_TABLE(Failing)

TEST_F(LifeCycleTest, ACopyIsWholeBeforeItsFirstStep) {
    const Ref<GameObject> source = MakeTemplate("a");
    source->SetName("Source");
    // The copy is inactive like its source, which holds back its steps until SetActive.
    source->SetActive(false);
    const Ref<Recorder> first = source->GetComponent<Recorder>();
    const Ref<Recorder> second = MakeRecorder("b", source);
    const Ref<Recorder> outside = MakeRecorder("outside");
    // Each refers to the other, so in the copy both must point at copies; outside isn't part of
    // the tree and stays the target it was.
    first->m_friend = second;
    second->m_friend = first;
    second->m_onNumber.SetBindings({{first.Get(), "OnNumber", int64_t{7}}, {outside.Get(), "OnNumber", {}}});
    first->m_onNumber.Add<&Recorder::OnNumber>(first.Get()); // not saved, so not copied
    TakeSteps();

    const Ref<GameObject> copy = Instantiate(source);
    EXPECT_EQ(TakeSteps(), Steps());
    // Runs in the first of the copy's steps, when b has had none yet, and still finds b's fields,
    // references and active state in place.
    Recorder::s_hooks["a create"] = [](Recorder& recorder) {
        EXPECT_EQ(recorder.m_friend->m_label, "b");
        EXPECT_EQ(recorder.m_friend->m_friend, Ref<Recorder>(&recorder));
        EXPECT_EQ(recorder.GetComponent<Recorder>(), Ref<Recorder>(&recorder));
        EXPECT_TRUE(recorder.m_friend->Owner().IsActive());
    };
    copy->SetActive(true);
    // Both are created before either is enabled. On destruction below, a is finished before b
    // starts.
    EXPECT_EQ(TakeSteps(), (Steps{"a create", "b create", "a enable", "b enable"}));
    EXPECT_EQ(copy->Name(), "Source");
    const Ref<Recorder> copied = copy->GetComponent<Recorder>();
    EXPECT_EQ(copied->m_onNumber.AddedCount(), 0u);
    // The first binding has the fixed 7 and the second none, so only outside receives the event's
    // 1.
    copied->m_friend->m_onNumber.Call(1);
    EXPECT_EQ(TakeSteps(), (Steps{"a number 7", "outside number 1"}));

    DestroyNow(copy);
    EXPECT_EQ(TakeSteps(), (Steps{"a disable", "a destroy", "b disable", "b destroy"}));
    EXPECT_THROW(copied->m_label.clear(), AbsentObjectError);
}

TEST_F(LifeCycleTest, ACopyOfAComponentIsThatComponentWhateverItsFirstStepDoes) {
    const Ref<GameObject> source = MakeTemplate("a");
    const Ref<Recorder> second = source->AddComponent<Recorder>();
    second->m_label = "b";
    const Ref<GameObject> parent = GameObject::Make("Parent");
    // a removes itself before b is even created, which leaves b alone in the list; the result must
    // still be b, wherever it stands by then. a was never enabled, so it has no disable step.
    Recorder::s_hooks["a create"] = [](Recorder& recorder) { DestroyNow(&recorder); };
    TakeSteps();
    const Ref<Recorder> copy = Instantiate(second, parent);
    EXPECT_EQ(copy->m_label, "b");
    EXPECT_EQ(copy->Owner().Parent(), parent);
    EXPECT_EQ(copy->Owner().Components().size(), 1u);
    EXPECT_EQ(TakeSteps(), (Steps{"a create", "a destroy", "b create", "b enable", "b parent"}));
}

TEST_F(LifeCycleTest, CreationStepsMayChangeWhatIsActive) {
    const Ref<GameObject> source = MakeTemplate("a");
    const Ref<GameObject> hidden = MakeTemplate("hidden");
    hidden->SetActive(false);
    hidden->SetParent(source);
    MakeRecorder("b", source);
    TakeSteps();

    // hidden and the added component get both steps inside a's create step, before a is enabled.
    // The added one gets its label only after AddComponent returns, hence the steps that start
    // with a blank.
    Recorder::s_hooks["a create"] = [](Recorder& recorder) {
        recorder.Owner().FindByName("hidden")->SetActive(true);
        recorder.Owner().AddComponent<Recorder>()->m_label = "added";
    };
    // b goes off before its turn to be enabled, so the list has no enable step for it.
    Recorder::s_hooks["b create"] = [](Recorder& recorder) { recorder.Owner().SetActive(false); };
    const Ref<GameObject> copy = Instantiate(source);
    EXPECT_EQ(TakeSteps(),
              (Steps{"a create", "hidden create", "hidden enable", " create", " enable", "b create", "a enable"}));

    // Off and on again inside a step, and a switch that has its value already.
    Recorder::s_hooks = {{"b enable", [](Recorder& recorder) {
                              // Without this, the enable step caused below would run the hook
                              // again.
                              Recorder::s_hooks.clear();
                              recorder.SetEnabled(false);
                              recorder.SetEnabled(true);
                              recorder.SetEnabled(true);
                          }}};
    copy->FindByName("b")->SetActive(true);
    copy->FindByName("b")->SetActive(true);
    EXPECT_EQ(TakeSteps(), (Steps{"b enable", "b disable", "b enable"}));
    m_engine.RunFrame(0.001);
    EXPECT_EQ(std::ranges::count(TakeSteps(), "b first"), 1);
}

TEST_F(LifeCycleTest, AnObjectThatIsSwitchedBackOnWhileItGoesOffStaysWhole) {
    const Ref<Recorder> a = MakeRecorder("a");
    const Ref<Recorder> b = a->Owner().AddComponent<Recorder>();
    b->m_label = "b";
    MakeRecorder("child", &a->Owner());
    m_engine.RunFrame(0.001);
    // Cuts the switching off short after a, before it has reached b and child, so those two hear
    // nothing of it. a itself leaves the frame list and comes back at its end, hence the new order
    // below.
    Recorder::s_hooks["a disable"] = [](Recorder& recorder) { recorder.Owner().SetActive(true); };
    TakeSteps();
    a->Owner().SetActive(false);
    EXPECT_EQ(TakeSteps(), (Steps{"a disable", "a enable"}));
    m_engine.RunFrame(0.001);
    EXPECT_EQ(TakeSteps(), (Steps{"b frame", "child frame", "a frame", "b late", "child late", "a late"}));
}

TEST_F(LifeCycleTest, AnObjectMayDestroyItselfInAnyStep) {
    // Three ways in eight steps make 24 rounds, each with two neighbours that must not miss a
    // frame.
    const std::map<std::string, std::function<void(Recorder&)>> ways{
        {"the object now", [](Recorder& recorder) { DestroyNow(&recorder.Owner()); }},
        {"the component now", [](Recorder& recorder) { DestroyNow(&recorder); }},
        {"at the frame's end", [](Recorder& recorder) { Destroy(&recorder.Owner()); }}};
    for (const auto& [way, destroy] : ways)
        for (const char* step : {"create", "enable", "first", "fixed", "frame", "late", "disable", "destroy"}) {
            SCOPED_TRACE(way + " in " + step);
            Recorder::s_hooks = {{std::string("a ") + step, [&destroy](Recorder& recorder) {
                                      destroy(recorder);
                                      recorder.m_label = "a"; // its memory is still there
                                      recorder.Owner().SetActive(false);
                                  }}};
            MakeRecorder("before");
            const Ref<GameObject> a = Instantiate(MakeTemplate("a"));
            MakeRecorder("after");
            m_engine.RunFrame(0.02);
            m_engine.RunFrame(0.02);
            // a reads as false if the hook has already destroyed it. For disable and destroy, this
            // call is what first brings the step about, and the frame after it carries out a
            // destruction put off to the frame's end.
            if (a) DestroyNow(a);
            m_engine.RunFrame(0.02);

            const Steps taken = TakeSteps();
            Steps ofA;
            std::ranges::copy_if(taken, std::back_inserter(ofA), [](const auto& one) { return one.starts_with("a "); });
            EXPECT_EQ(ofA.front(), "a create");
            EXPECT_EQ(ofA.back(), "a destroy");
            for (const char* once : {"a create", "a destroy"})
                EXPECT_EQ(std::ranges::count(ofA, once), 1) << once;
            // Either both are missing, as after destruction in the create step, or they come in
            // pairs.
            EXPECT_EQ(std::ranges::count(ofA, "a enable"), std::ranges::count(ofA, "a disable"));
            for (const char* other : {"before frame", "after frame"})
                EXPECT_EQ(std::ranges::count(taken, other), 3);
            // The neighbours go too, so the next round doesn't find them in the scene.
            for (const Ref<GameObject>& root : Scenes::Active().Roots())
                DestroyNow(root);
            TakeSteps();
        }
}

TEST_F(LifeCycleTest, ListsBearDestructionWhileTheyAreWalked) {
    std::map<std::string, Ref<Recorder>> made;
    for (const char* label : {"a", "b", "c", "d"})
        made[label] = MakeRecorder(label);
    m_engine.RunFrame(0.001);
    // a has had its turn and c hasn't: c gets no frame step, d behind it isn't skipped, and e
    // comes too late for this walk but in time for the first-frame and late steps.
    Recorder::s_hooks["b frame"] = [&](Recorder&) {
        DestroyNow(&made["a"]->Owner());
        DestroyNow(&made["c"]->Owner());
        made["e"] = MakeRecorder("e");
    };
    TakeSteps();
    m_engine.RunFrame(0.001);
    EXPECT_EQ(TakeSteps(), (Steps{"a frame", "b frame", "a disable", "a destroy", "c disable", "c destroy", "e create",
                                  "e enable", "d frame", "e first", "b late", "d late", "e late"}));

    // A dying parent: one child is taken out and lives, one comes late and dies with it, a new one is never created.
    Recorder::s_hooks = {{"b destroy", [&](Recorder& recorder) {
                              made["d"]->Owner().SetParent(nullptr);
                              made["e"]->Owner().SetParent(&recorder.Owner());
                              MakeRecorder("new", &recorder.Owner());
                          }}};
    made["d"]->Owner().SetParent(&made["b"]->Owner());
    TakeSteps();
    DestroyNow(&made["b"]->Owner());
    // d leaves before the children are dealt with and gets no disable step; e is disabled on
    // coming under the dying b and then destroyed with it.
    EXPECT_EQ(TakeSteps(), (Steps{"b disable", "b destroy", "d parent", "e disable", "e parent", "e destroy"}));
    EXPECT_TRUE(made["d"]->Owner().IsActive());
    EXPECT_EQ(made["e"], nullptr);
}

TEST_F(LifeCycleTest, DestructionWaitsForTheFramesEndOrItsTime) {
    const Ref<Recorder> later = MakeRecorder("later");
    const Ref<Recorder> timed = MakeRecorder("timed");
    Destroy(&later->Owner());
    DestroyAfter(&timed->Owner(), 0.5f);
    // The destruction is only scheduled, so the object can still be found until the frame has run.
    EXPECT_EQ(Scenes::FindObject("later"), Ref<GameObject>(&later->Owner()));
    m_engine.RunFrame(0.25);
    EXPECT_FALSE(later);
    EXPECT_TRUE(timed);
    // Twice 0.25 reaches 0.5 exactly, so the object goes in this frame and not the next.
    m_engine.RunFrame(0.25);
    EXPECT_FALSE(timed);
}

TEST_F(LifeCycleTest, APoolStartsAnObjectAnew) {
    MakeRecorder("a");
    m_engine.RunFrame(0.001);
    TakeSteps();
    // In a frame of its own: the first-frame step comes a frame later, and before the others.
    Recorder::s_hooks["a frame"] = [](Recorder& recorder) {
        Recorder::s_hooks.clear();
        recorder.Owner().RepeatDestroy();
        recorder.Owner().RepeatCreate();
        recorder.RepeatFirstFrame();
    };
    m_engine.RunFrame(0.001);
    // With its first-frame step due again, a gets no late step in this frame. Destruction and
    // creation are repeated without a disable or enable step.
    EXPECT_EQ(TakeSteps(), (Steps{"a frame", "a destroy", "a create"}));
    m_engine.RunFrame(0.001);
    EXPECT_EQ(TakeSteps(), (Steps{"a first", "a frame", "a late"}));
}

TEST_F(LifeCycleTest, AnErrorInAConstructorLeavesNothingBehind) {
    const Ref<GameObject> object = GameObject::Make("Object");
    EXPECT_THROW(object->AddComponent<Failing>(), Error);
    EXPECT_TRUE(object->Components().empty());
    // The half-built component must be neither in the object's list nor among those the scenes can
    // find.
    EXPECT_TRUE(Scenes::Find<Component>().empty());
    // The base class itself can't be added, even when it is named by its class object.
    EXPECT_THROW(object->AddComponent(Component::Class()), Error);
}

} // namespace
