/*
 * Drives small object trees through creation, copying, frames, messages and destruction, and
 * checks the exact order of their callbacks. Each recorder appends its label and step to one
 * shared list, so the order between objects shows as well as that within one. TakeSteps hands the
 * list over and empties it; a comparison therefore covers just what happened since the take before
 * it.
 */
#include "engine/objects/BoundEvent.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Scenes.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

std::vector<std::string> g_steps;

class Recorder : public Component {
    ENGINE_CLASS(Recorder, Component)

public:
    std::string m_label;
    Ref<Recorder> m_friend;
    BoundEvent<int> m_onNumber;

    void OnNumber(int number) { Note("number " + std::to_string(number)); }
    Routine Count(int frames) {
        for (int frame = 1; frame <= frames; ++frame) {
            Note("count " + std::to_string(frame));
            co_await NextFrame();
        }
        Note("counted");
    }

protected:
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnFirstFrame() override { Note("first"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }

private:
    void Note(const std::string& step) const { g_steps.push_back(m_label + " " + step); }
};

// The event's binding and SendMessage reach their methods by name, and the copy test needs these
// fields carried into a copy.
CLASS_TABLE(Recorder, FIELD(m_label), FIELD(m_friend), FIELD(m_onNumber), METHOD(OnNumber), METHOD(Count))

std::vector<std::string> TakeSteps() {
    return std::exchange(g_steps, {});
}

using Steps = std::vector<std::string>;

class ObjectsTest : public testing::Test {
protected:
    Engine m_engine;
};

TEST_F(ObjectsTest, ACopyIsWholeBeforeItsFirstStep) {
    const Ref<GameObject> source = GameObject::Make("Source");
    // Inactive before it gets components, so that no callback runs while labels and references are
    // still being set.
    source->SetActive(false);
    const Ref<GameObject> child = GameObject::Make("Child", source);
    const Ref<Recorder> first = source->AddComponent<Recorder>();
    const Ref<Recorder> second = child->AddComponent<Recorder>();
    first->m_label = "a";
    second->m_label = "b";
    first->m_friend = second;
    second->m_friend = first;
    // The bound 7 wins over the number given to Call: Call(1) further down notes "number 7".
    second->m_onNumber.SetBindings({{first.Get(), "OnNumber", int64_t{7}}});
    EXPECT_EQ(TakeSteps(), Steps());

    const Ref<GameObject> copy = Instantiate(source);
    EXPECT_EQ(TakeSteps(), Steps());
    copy->SetActive(true);
    // Both creates come before the first enable, parent ahead of child.
    EXPECT_EQ(TakeSteps(), (Steps{"a create", "b create", "a enable", "b enable"}));
    const Ref<Recorder> copied = copy->GetComponent<Recorder>();
    EXPECT_EQ(copy->Name(), "Source");
    EXPECT_EQ(copied->m_friend, copy->Child(0)->GetComponent<Recorder>());
    EXPECT_EQ(copied->m_friend->m_friend, copied);

    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), (Steps{"a first", "b first", "a frame", "b frame", "a late", "b late"}));
    copied->m_friend->m_onNumber.Call(1);
    EXPECT_EQ(TakeSteps(), (Steps{"a number 7"}));
    DestroyNow(copy);
    // The Ref is still held, but equals null once its object is destroyed, and using it throws.
    EXPECT_EQ(copied, nullptr);
    EXPECT_EQ(TakeSteps(), (Steps{"a disable", "a destroy", "b disable", "b destroy"}));
    EXPECT_THROW(copied->m_label.clear(), AbsentObjectError);
}

TEST_F(ObjectsTest, RoutinesGoOnFrameByFrameAndEndWithTheirObject) {
    const Ref<Recorder> recorder = GameObject::Make("Runner")->AddComponent<Recorder>();
    m_engine.RunFrame();
    TakeSteps();
    RoutineHandle routine = recorder->StartRoutine(recorder->Count(1));
    EXPECT_EQ(TakeSteps(), (Steps{" count 1"}));
    m_engine.RunFrame();
    // Count(1) leaves its wait between the frame and late callbacks. The label is empty, hence the
    // leading spaces.
    EXPECT_EQ(TakeSteps(), (Steps{" frame", " counted", " late"}));
    EXPECT_FALSE(routine.IsRunning());

    const int times = 3;
    recorder->Owner().SendMessage("Count", times);
    // Going inactive drops the routine at its wait, so "count 2" isn't noted.
    recorder->Owner().SetActive(false);
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), (Steps{" count 1", " disable"}));
}

} // namespace
