/*
 * Keeps one list of steps for all recorders and lets a test run its own code inside a step, found
 * by label and step.
 */
#include "tests/engine/objects/Recorder.h"

using namespace engine;

namespace {

Steps g_steps;

} // namespace

void Note(const std::string& step) {
    g_steps.push_back(step);
}

Steps TakeSteps() {
    return std::exchange(g_steps, {});
}

CLASS_TABLE(Recorder, FIELD(m_label), FIELD(m_friend), FIELD(m_onNumber), METHOD(OnNumber), METHOD(Count))

void Recorder::Step(const std::string& step) {
    const std::string named = m_label + " " + step;
    // Noted ahead of the hook, so whatever the hook causes is listed after the step.
    Note(named);
    const auto hook = s_hooks.find(named);
    if (hook != s_hooks.end()) hook->second(*this);
}

Routine Recorder::Count(int frames) {
    for (int frame = 1; frame <= frames; ++frame) {
        Step("count " + std::to_string(frame));
        co_await NextFrame();
    }
    Step("counted");
}

ObjectsTest::ObjectsTest() {
    TakeSteps();
}

ObjectsTest::~ObjectsTest() {
    EXPECT_EQ(TakeErrors(), Steps());
    // The engine is a member and ends after this body, so steps at its end find no hook that
    // refers to a test's dead locals.
    Recorder::s_hooks.clear();
}

Ref<Recorder> ObjectsTest::MakeRecorder(const std::string& label, const Ref<GameObject>& parent) {
    const Ref<GameObject> object = GameObject::Make(label, parent);
    // Inactive until the label is set; otherwise the create step would be noted without it.
    object->SetActive(false);
    const Ref<Recorder> recorder = object->AddComponent<Recorder>();
    recorder->m_label = label;
    object->SetActive(true);
    return recorder;
}

Ref<GameObject> ObjectsTest::MakeTemplate(const std::string& label) {
    const Ref<GameObject> object = new GameObject;
    object->SetName(label);
    object->AddComponent<Recorder>()->m_label = label;
    return object;
}
