/*
 * Loads scenes from a source made up in the fixture and checks when old objects go, when new ones
 * come and how loads queue. The source hands out templates as roots and the scene gets copies, so
 * hooks and steps go by the templates' labels. Asking for a load just queues it; the change
 * happens inside a frame, after the callbacks of that frame, so a test runs a frame before it
 * looks at the outcome.
 */
#include "engine/objects/Scenes.h"
#include "tests/engine/objects/Recorder.h"

using namespace engine;

namespace {

/// Scenes of one root, which has the scene's name; "Slow" takes three questions to read over frames.
class SceneTest : public ObjectsTest {
protected:
    SceneTest() {
        for (const char* name : {"One", "Two", "Slow"})
            m_templates[name] = MakeTemplate(name);
        Scenes::SetSource([this](const std::string& name, bool overFrames) {
            if (name == "Broken") throw Error("damaged");
            Scenes::SceneContent content;
            // An unknown name is ready but not found, unlike "Broken", which throws.
            content.found = name == "Pair" || m_templates.contains(name);
            // The count goes up for "Slow" read over frames alone, as || stops at the first true
            // part; the third question finds it ready.
            content.ready = name != "Slow" || !overFrames || ++m_asked == 3;
            if (!content.ready)
                content.progress = 0.5f;
            else if (name == "Pair")
                content.roots = {m_templates["One"], m_templates["Two"]};
            else if (content.found)
                content.roots = {m_templates[name]};
            return content;
        });
    }

    std::map<std::string, Ref<GameObject>> m_templates;
    int m_asked = 0;
};

TEST_F(SceneTest, AllOfTheOldGoesBeforeAnyOfTheNewComes) {
    MakeRecorder("old");
    const Ref<Recorder> child = MakeRecorder("kept child", &MakeRecorder("kept")->Owner());
    // Asked of the child, it keeps the whole tree: the root found in Kept below is the parent.
    child->Owner().KeepAcrossScenes();
    // Runs while the old scene is going: neither the object being destroyed nor one made now gets
    // into the new scene.
    Recorder::s_hooks["old destroy"] = [](Recorder& recorder) {
        recorder.Owner().KeepAcrossScenes(); // too late as well
        MakeRecorder("made too late");
    };
    Recorder::s_hooks["One create"] = [](Recorder& recorder) {
        EXPECT_EQ(Scenes::Active().Name(), "One");
        // The new scene is already active while its objects are created, so this one becomes its
        // second root.
        EXPECT_EQ(GameObject::Make("made")->GetScene(), &Scenes::Active());
        EXPECT_EQ(recorder.Owner().Name(), "One");
    };
    const auto load = Scenes::Load("One");
    TakeSteps();
    m_engine.RunFrame(0.001);
    const Steps steps = TakeSteps();
    // The frame first notes callbacks of the old and kept objects; the comparison starts where the
    // change does.
    const auto end = std::ranges::find(steps, "old disable");
    EXPECT_EQ(Steps(end, steps.end()), (Steps{"old disable", "old destroy", "One create", "One enable"}));
    EXPECT_TRUE(load->Succeeded());
    EXPECT_FALSE(load->keepWaiting());
    EXPECT_EQ(Scenes::FindObject("made too late"), nullptr);
    EXPECT_EQ(Scenes::Active().Roots().size(), 2u);
    EXPECT_EQ(Scenes::Kept().Roots(), (std::vector{child->Owner().Parent()}));

    // Out of a kept tree, an object stays kept; below an object of the scene, it goes with that.
    child->Owner().SetParent(nullptr);
    EXPECT_EQ(Scenes::Kept().Roots().size(), 2u);
    child->Owner().SetParent(Scenes::FindObject("One"));
    EXPECT_EQ(child->Owner().GetScene(), &Scenes::Active());
}

TEST_F(SceneTest, ItsRootsAreCopiedAsOne) {
    const Ref<Recorder> one = m_templates["One"]->GetComponent<Recorder>();
    const Ref<Recorder> two = m_templates["Two"]->GetComponent<Recorder>();
    // References across two roots lead to the copies only if both roots are copied together.
    one->m_friend = two;
    two->m_friend = one;
    Recorder::s_hooks["One create"] = [](Recorder& recorder) {
        EXPECT_EQ(recorder.m_friend->m_friend, Ref<Recorder>(&recorder));
        // The second root is active already, though its create step is yet to come.
        EXPECT_TRUE(recorder.m_friend->Owner().IsActive());
    };
    Scenes::Load("Pair");
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), (Steps{"One create", "Two create", "One enable", "Two enable"}));
}

TEST_F(SceneTest, LoadsFollowEachOtherInOrder) {
    std::vector<std::shared_ptr<SceneLoad>> loads{Scenes::LoadOverFrames("Slow"), Scenes::Load("One"),
                                                  Scenes::Load("Nowhere"), Scenes::Load("Broken"), Scenes::Load("Two")};
    // Requested in the middle of a change, this load has to wait for the next frame.
    Recorder::s_hooks["Two create"] = [&](Recorder&) { loads.push_back(Scenes::Load("One")); };
    // "Slow" needs a third question; until then it holds up "One" behind it, though that is ready.
    m_engine.RunFrames(2);
    EXPECT_EQ(TakeSteps(), Steps());
    EXPECT_FLOAT_EQ(loads[0]->Progress(), 0.5f);
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), (Steps{"Slow create", "Slow enable", "Slow disable", "Slow destroy", "One create",
                                  "One enable", "One disable", "One destroy", "Two create", "Two enable"}));
    EXPECT_EQ(TakeErrors().size(), 3u); // no such scene; the damage, and that it isn't loaded
    EXPECT_TRUE(loads[4]->Succeeded());
    EXPECT_FALSE(loads[2]->keepWaiting() || loads[2]->Succeeded() || loads[3]->keepWaiting());
    EXPECT_TRUE(loads[5]->keepWaiting());
    m_engine.RunFrame();
    EXPECT_EQ(Scenes::Active().Name(), "One");
}

TEST_F(SceneTest, DroppedLoadsAreOver) {
    const std::shared_ptr<SceneLoad> slow = Scenes::LoadOverFrames("Slow");
    m_engine.RunFrame();
    // Without this the unfinished load would hold up the next one. A dropped load stops waiting,
    // so whoever awaits it can go on.
    Scenes::DropLoads();
    Scenes::Load("One");
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), (Steps{"One create", "One enable"}));
    EXPECT_FALSE(slow->keepWaiting() || slow->Succeeded());
}

TEST_F(SceneTest, SearchesGiveTheOldestFirst) {
    const Ref<Recorder> first = MakeRecorder("same");
    const Ref<Recorder> second = MakeRecorder("same");
    MakeRecorder("off")->Owner().SetActive(false);
    DestroyNow(&MakeRecorder("gone")->Owner());
    const Ref<Recorder> third = MakeRecorder("third"); // in the slots of the one that has gone
    // Inactive and destroyed objects are left out, whereas FindObject finds inactive ones too.
    EXPECT_EQ(Scenes::Find<Recorder>(), (std::vector{first, second, third}));
    EXPECT_EQ(Scenes::FindObject("same"), Ref<GameObject>(&first->Owner()));
    EXPECT_TRUE(Scenes::FindObject("off"));
    EXPECT_FALSE(Scenes::FindObject("One")); // a template
}

} // namespace
