/// What the tests of objects share: a component that writes its steps down, and does in them what a test asks for.
#pragma once

#include "engine/base/ErrorWatch.h"
#include "engine/base/Log.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/Engine.h"
#include "engine/objects/GameObject.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <string>
#include <vector>

using Steps = std::vector<std::string>;

void Note(const std::string& step);
/// What was noted since the last call.
Steps TakeSteps();

class Recorder : public engine::Component {
    ENGINE_CLASS(Recorder, engine::Component)

public:
    std::string m_label;
    engine::Ref<Recorder> m_friend;
    engine::BoundEvent<int> m_onNumber;

    /// By "label step"; copies share them with their template.
    static inline std::map<std::string, std::function<void(Recorder&)>> s_hooks;

    void OnNumber(int number) { Step("number " + std::to_string(number)); }
    engine::Routine Count(int frames);

protected:
    void OnCreate() override { Step("create"); }
    void OnEnable() override { Step("enable"); }
    void OnFirstFrame() override { Step("first"); }
    void OnFixedStep() override { Step("fixed"); }
    void OnFrame() override { Step("frame"); }
    void OnLateFrame() override { Step("late"); }
    void OnDisable() override { Step("disable"); }
    void OnDestroy() override { Step("destroy"); }
    void OnParentChanged() override { Step("parent"); }
    void OnFocus(bool gained) override { Step(gained ? "focus" : "blur"); }
    void OnPause(bool paused) override { Step(paused ? "pause" : "resume"); }
    void OnQuit() override { Step("quit"); }

private:
    void Step(const std::string& step);
};

/// An engine with a clean record. Whatever the log gets as an error must be taken, or the test fails.
class ObjectsTest : public testing::Test {
protected:
    ObjectsTest();
    ~ObjectsTest() override;

    static engine::Ref<Recorder> MakeRecorder(const std::string& label,
                                              const engine::Ref<engine::GameObject>& parent = nullptr);
    /// An object with a recorder that is in no scene, to be copied.
    static engine::Ref<engine::GameObject> MakeTemplate(const std::string& label);

    Steps TakeErrors() { return m_errors.Take(); }

    engine::Engine m_engine;

private:
    engine::ErrorWatch m_errors;
};
